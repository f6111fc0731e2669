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

    /// How the rows of the dataset, which are ordered by the fields, are grouped.
    struct TGrouping {
        const TDataSet& DataSet;
        std::vector<QString> Fields;
        bool HasFooters;
        /// What groups of a level stand in the order of, the smallest first; none: as they come.
        std::function<double(const TGroup& group)> Rank = {};
    };
    void Build(const TGrouping& grouping);
    void Clear(); ///< which groups are closed is remembered
    bool IsEmpty() const { return Groups.empty(); }

private:
    std::vector<TGroup> Split(const TGrouping& grouping, const TGroup& outer) const;
    void AddContent(const TGrouping& grouping, const TGroup& outer);
};
