#pragma once

#include "platform/data/dataset.h"

// Values of the current row's fields, for tables whose columns differ between installations. The
// default stands for a missing column, and for a null or empty number.

QString CitesteCampString(const TDataSet& dataSet, QAnyStringView fieldName,
                          const QString& defaultValue = {});
int CitesteCampInteger(const TDataSet& dataSet, QAnyStringView fieldName, int defaultValue = 0);
double CitesteCampFloat(const TDataSet& dataSet, QAnyStringView fieldName, double defaultValue = 0);
/// A text field is true when it isn't empty ("X").
bool CitesteCampBoolean(const TDataSet& dataSet, QAnyStringView fieldName,
                        bool defaultValue = false);
/// Null when the column is missing.
QVariant CitesteCampVariant(const TDataSet& dataSet, QAnyStringView fieldName);
