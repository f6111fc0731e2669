#pragma once

#include "platform/data/client_dataset.h"

// Changes of a table's columns. The rows stay; each function answers whether it changed anything.

/// The column stands behind another one, or at the end when there is none of that name. Existing
/// rows get the value, if there is one.
bool AdaugaCampCDS(TClientDataSet& dataSet, const TFieldDef& field, const QString& after = {},
                   const QVariant& fill = {});
bool StergeCampCDS(TClientDataSet& dataSet, const QString& fieldName);
bool ModificaDimensiuneCampCDS(TClientDataSet& dataSet, const QString& fieldName, int size);
bool ModificaTipCampuriCDS(TClientDataSet& dataSet, const QStringList& fieldNames, TFieldKind kind,
                           int size = 0);

/// Turns the 8-bit text columns into Unicode ones, but for CampExclusDeLaUnicode, and then writes
/// the file that the table was loaded from.
bool ConvertesteCDSLaUnicode(TClientDataSet& dataSet, const QString& fileName);
/// Columns that hold codes and marks, which stay 8-bit.
bool CampExclusDeLaUnicode(const QString& fieldName);

/// Adds the source's columns behind those that are there.
void CopiazaFieldDefs(TFieldDefs& target, const TFieldDefs& source);
