/*
 * Turns ordered rows into the lines of a grouped view, level by level. Build starts with an outer
 * group of level −1 that holds all rows. AddContent and Split then work through the levels by
 * recursion until the rows themselves are reached.
 */
#include "desktop/controls/tableview/internal/groups.h"

void TTableView::TGroups::Clear() {
    Fields.clear();
    Groups.clear();
    Lines.clear();
    LinesOfRows.clear();
    Summaries.clear();
}

void TTableView::TGroups::Build(const TGrouping& grouping) {
    Clear();
    Fields = grouping.Fields;
    if (Fields.empty())
        return;
    LinesOfRows.resize(size_t(grouping.DataSet.RowCount()));
    AddContent(grouping, {-1, 0, grouping.DataSet.RowCount(), {}, true});
}

/// The groups of the next level.
std::vector<TGroup> TTableView::TGroups::Split(const TGrouping& grouping,
                                               const TGroup& outer) const {
    const TDataSet& rows = grouping.DataSet;
    const int level = outer.Level + 1;
    const int field = rows.FieldByName(Fields[size_t(level)]).Index();
    std::vector<std::pair<double, TGroup>> ranked;
    for (int first = outer.FirstRow, end = first; first < outer.EndRow; first = end) {
        // Only neighbours are compared, so the rows must be ordered by the group fields. Values A,
        // A, B give the ranges 0–2 and 2–3, the end excluded.
        while (end < outer.EndRow && rows.RowAt(end).Raw(field) == rows.RowAt(first).Raw(field))
            ++end;
        // The separator keeps "a", "bc" apart from "ab", "c".
        const QString path = outer.Path + '\x1F' + rows.RowAt(first).AsString(field);
        const TGroup group{level, first, end, path, !Closed.contains(path)};
        ranked.emplace_back(grouping.Rank ? grouping.Rank(group) : 0, group);
    }
    // Stable, so groups of equal rank keep the order of the dataset.
    std::ranges::stable_sort(ranked, {}, &std::pair<double, TGroup>::first);
    std::vector<TGroup> groups;
    for (const auto& [rank, group] : ranked)
        groups.push_back(group);
    return groups;
}

/// The lines within an open group.
void TTableView::TGroups::AddContent(const TGrouping& grouping, const TGroup& outer) {
    if (outer.Level + 1 == int(Fields.size())) {
        for (int row = outer.FirstRow; row < outer.EndRow; ++row) {
            LinesOfRows[size_t(row)] = int(Lines.size());
            Lines.push_back({row, -1});
        }
        return;
    }
    for (const TGroup& group : Split(grouping, outer)) {
        const int index = int(Groups.size());
        Groups.push_back(group);
        Lines.push_back({-1, index});
        if (!group.IsOpen) {
            // All rows of a closed group lead to its line. With footers, an open group of two rows
            // and a closed one of one row, LinesOfRows is 1, 2, 4.
            std::fill(LinesOfRows.begin() + group.FirstRow, LinesOfRows.begin() + group.EndRow,
                      int(Lines.size()) - 1);
            continue;
        }
        AddContent(grouping, group);
        if (grouping.HasFooters)
            Lines.push_back({-1, index, true});
    }
}
