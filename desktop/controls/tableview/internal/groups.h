#pragma once

#include "desktop/controls/tableview/table_view.h"

#include <QSet>

/// Rows whose values agree in the first `Level` + 1 group fields.
struct TGroup {
    int Level;
    int FirstRow;
    int EndRow;   ///< behind the last one
    QString Path; ///< its values, which it is known by while rows come and go
    bool IsOpen;
};

/// The lines of a grouped view: group rows, rows and group footers.
struct TTableView::TGroups {
    struct TLine {
        int Row;   ///< −1 for a line of a group
        int Group; ///< −1 for a row
        bool IsFooter = false;
    };

    std::vector<QString> Fields; ///< by level
    std::vector<TGroup> Groups;
    std::vector<TLine> Lines;
    std::vector<int> LinesOfRows; ///< the group's line for a row that can't be seen
    QSet<QString> Closed;
    QHash<QString, QString> Summaries; ///< texts, made when they are first painted

    /// The rows are ordered by the fields.
    void Build(const TDataSet& dataSet, const std::vector<QString>& fieldNames, bool hasFooters);
    void Clear(); ///< which groups are closed is remembered
    bool IsEmpty() const { return Groups.empty(); }
};
