#pragma once

#include "foundation/records/name_values.h"
#include "foundation/text/string_list.h"
#include "platform/data/dataset.h"

/// Does nothing when the dataset is closed or being edited already.
void PuneInEditare(TDataSet& dataSet);

/// Posts what is being edited. The error of a table of the design data names its file.
void SalveazaInregistrare(TDataSet& dataSet);

/// Appends a copy of the current row and leaves it to be edited further. The values are for the row
/// that was copied, which is posted with them.
void DubleazaInregistrare(TDataSet& dataSet, const QList<TOVNameValuePair>& values = {});

/// Appends a copy of the source's current row to the target, with other values where given.
void AdaugaInregistrareCopie(const TDataSet& source, TDataSet& target,
                             const QList<TOVNameValuePair>& values = {});

/// Stays on the current row when it has the values, and locates one otherwise. Several field names
/// are separated by ";".
bool LocalizeazaInregistrare(TDataSet& dataSet, const QString& fieldNames,
                             const QVariantList& values);

/// What a column holds, each text once and in the order of the rows. A filter chooses the rows;
/// those that have something in the column `exceptField` are left out.
TStringList IncarcaValoriDistincte(TDataSet& dataSet, const QString& fieldName,
                                   const QString& filter = {}, bool withEmptyFirst = false,
                                   const QString& exceptField = {});
