#pragma once

#include <QStringList>

class TDataSet;

/// Has the program "cds2dbf", which stands beside this one, write the fields as a dBase file.
/// Raises Exception when it is missing or fails.
void ExportaDataSetInDbf(TDataSet& dataSet, const QStringList& fields, const QString& fileName);

/// Names of at most ten characters, each once: "DENUMIREPR", "DENUMIREP1".
QStringList NumeDBase(const QStringList& fieldNames);
