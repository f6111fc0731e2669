#pragma once

#include "platform/data/client_dataset.h"

// Changes of a table's columns. The rows stay; each function answers whether it changed anything.

/// How a column is added. Where: behind `After`, or at the end when there is no such column.
struct TCampNou {
    QString Name;
    TFieldKind Kind = TFieldKind::Unknown;
    int Size = 0;
    QString After;
    QVariant Fill; ///< what existing rows get; invalid leaves them null
};

bool AdaugaCampCDS(TClientDataSet& dataSet, const TCampNou& field);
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
