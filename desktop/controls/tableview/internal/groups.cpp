#include "desktop/controls/tableview/internal/groups.h"

void TTableView::TGroups::Clear() {
    Fields.clear();
    Groups.clear();
    Lines.clear();
    LinesOfRows.clear();
    Summaries.clear();
}

void TTableView::TGroups::Build(const TDataSet& dataSet, const std::vector<QString>& fieldNames,
                                bool hasFooters) {
    Clear();
    Fields = fieldNames;
    std::vector<int> fields;
    for (const QString& name : fieldNames)
        fields.push_back(dataSet.FieldByName(name).Index());
    if (fields.empty())
        return;
    const int levels = int(fields.size());
    const int count = dataSet.RowCount();
    std::vector<int> current(fields.size(), -1); // the group of each level
    int closedLevel = levels;                    // of the outermost closed group around the row
    int closedLine = 0;

    const auto end = [&](int level, int row) {
        TGroup& group = Groups[size_t(current[size_t(level)])];
        group.EndRow = row;
        if (closedLevel == level)
            closedLevel = levels;
        else if (hasFooters && closedLevel > level)
            Lines.push_back({-1, current[size_t(level)], true});
    };
    const auto begin = [&](int level, int row) {
        const QString value = dataSet.RowAt(row).AsString(fields[size_t(level)]);
        const QString path =
            level == 0 ? value : Groups[size_t(current[size_t(level) - 1])].Path + '\x1F' + value;
        current[size_t(level)] = int(Groups.size());
        Groups.push_back({level, row, row, path, !Closed.contains(path)});
        if (closedLevel < levels)
            return;
        Lines.push_back({-1, current[size_t(level)]});
        if (!Groups.back().IsOpen) {
            closedLevel = level;
            closedLine = int(Lines.size()) - 1;
        }
    };
    const auto firstNewLevel = [&](int row) {
        const TRowView previous = dataSet.RowAt(row - 1);
        const TRowView values = dataSet.RowAt(row);
        int level = 0;
        while (level < levels &&
               previous.Raw(fields[size_t(level)]) == values.Raw(fields[size_t(level)]))
            ++level;
        return level;
    };

    for (int row = 0; row < count; ++row) {
        const int newLevel = row == 0 ? 0 : firstNewLevel(row);
        for (int level = levels - 1; row > 0 && level >= newLevel; --level)
            end(level, row);
        for (int level = newLevel; level < levels; ++level)
            begin(level, row);
        const bool isSeen = closedLevel == levels;
        LinesOfRows.push_back(isSeen ? int(Lines.size()) : closedLine);
        if (isSeen)
            Lines.push_back({row, -1});
    }
    for (int level = levels - 1; count > 0 && level >= 0; --level)
        end(level, count);
}
