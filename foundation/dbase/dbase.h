#pragma once

#include <QByteArray>

class TDataSet;

/// A dBase III table, and the file of its long texts (`*.dbt`), empty without any.
struct TDBaseFiles {
    QByteArray Table;
    QByteArray Memos;
};

/// The rows of an open dataset. Texts are written in code page 1250, times and bytes as texts;
/// names of fields are cut to their first ten characters.
TDBaseFiles DataSetInDBase(TDataSet& dataSet);
