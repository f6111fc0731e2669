#pragma once

#include <QString>

#include <vector>

class TDataSet;

/// Asks the user for an article in place of one that the catalogue no longer has. The current row
/// is the choice.
struct TReplacementQuestion {
    struct TColumn {
        QString Field;
        int Width = 0; ///< in pixels
    };

    QString Caption;
    QString Text;
    QString Heading; ///< above the rows
    std::vector<TColumn> Columns;
    TDataSet& Rows;
};
