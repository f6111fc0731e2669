/*
 * Writes and reads back how table views look: their options, and for each column its width, place,
 * visibility, grouping, sorting and summaries. Both directions find the views in a widget through
 * ViewsOf and skip those whose dataset is closed. Saving walks the view's columns; restoring walks
 * the dataset's fields, starts from the view's present values and puts a stored one over each
 * where there is one. Keys begin with the view's object name, so two views saved in one section
 * need different names.
 */
#include "desktop/controls/layouts/internal/widget_size.h"
#include "desktop/controls/tableview/table_view.h"
#include "platform/settings/ini_file.h"

namespace {

// Stands in for a missing ".Index", so a column that the file doesn't know goes after those it
// does.
constexpr int AtTheEnd = 10'000;

// These numbers are stored in the files as ".SortOrder"; changing their order would change the
// meaning of layouts already saved.
enum TSavedOrder { NoOrder, Ascending, Descending };

// Ties a part of a key to the members it is kept in, so that SaveView and RestoreView run through
// the same tables and can't drift apart in their keys.
struct TSummaryKey {
    const char* Key; ///< before "Kind" and "Format"
    TSummaryKind TColumnView::*Kind;
    QString TColumnView::*Format;
};
constexpr TSummaryKey SummaryKeys[] = {
    {".Summary.Footer", &TColumnView::Footer, &TColumnView::FooterFormat},
    {".Summary.GroupFooter", &TColumnView::GroupFooter, &TColumnView::GroupFooterFormat},
    {".Summary.Group", &TColumnView::GroupRow, &TColumnView::GroupFormat},
};
constexpr std::pair<const char*, bool TColumnView::*> GroupOrderKeys[] = {
    {".Summary.SortByGroupFooterSummary", &TColumnView::SortByGroupFooterSummary},
    {".Summary.SortByGroupSummary", &TColumnView::SortByGroupSummary},
};

// findChildren looks below the widget but leaves out the widget itself, which may be a view too
// and is then put first.
QList<TTableView*> ViewsOf(const QWidget& grid) {
    QList<TTableView*> views = grid.findChildren<TTableView*>();
    if (auto* view = qobject_cast<TTableView*>(const_cast<QWidget*>(&grid)))
        views.prepend(view);
    return views;
}

// A number outside 0 to last, perhaps from a file edited by hand, counts as missing instead of
// being cast to a value that the enumeration lacks.
template <typename T>
T ReadKind(const TIniFile& ini, const QString& section, const QString& key, T missing, T last) {
    const int kind = ini.ReadInteger(section, key, int(missing));
    return kind < 0 || kind > int(last) ? missing : T(kind);
}

// Nothing is erased here: the keys of a column that the view lacks now stay in the file with their
// old values, ready for when it returns.
void SaveView(const TTableView& view, const QString& section, TIniFile& ini) {
    const QString name = view.objectName();
    const QString options = name + ".OptionsView.";
    ini.WriteBool(section, options + "Footer", view.Options().Footer);
    ini.WriteInteger(section, options + "GridLines", int(view.Options().GridLines));
    ini.WriteBool(section, options + "GroupByBox", view.Options().GroupByBox);
    ini.WriteInteger(section, options + "GroupFooters", view.Options().GroupFooters);
    ini.WriteInteger(section, options + "GroupRowHeight", view.Options().GroupRowHeight);
    ini.WriteInteger(section, options + "GroupRowStyle", view.Options().GroupRowStyle);
    ini.WriteBool(section, options + "GroupFooterMultiSummaries",
                  view.Options().GroupFooterMultiSummaries);
    int index = 0;
    for (const TGridColumn& column : view.Columns()) {
        const TColumnView shown = view.ColumnView(column.FieldName);
        const QString key = name + "Column." + column.FieldName;
        // A grouped column has a direction even without a sort index. With GroupIndex 0, SortIndex
        // -1 and Descending set, 2 is stored; with both indexes at -1 it is 0, whatever Descending
        // says.
        const bool isOrdered = shown.SortIndex >= 0 || shown.GroupIndex >= 0;
        ini.WriteInteger(section, key + ".Width", column.Width);
        ini.WriteString(section, key + ".FieldName", column.FieldName);
        ini.WriteBool(section, key + ".Visible", column.Visible);
        ini.WriteInteger(section, key + ".GroupIndex", shown.GroupIndex);
        ini.WriteInteger(section, key + ".SortIndex", shown.SortIndex);
        ini.WriteInteger(section, key + ".SortOrder",
                         !isOrdered         ? NoOrder
                         : shown.Descending ? Descending
                                            : Ascending);
        // The place comes from the order of Columns(), hidden ones counted as well, so a hidden
        // column also returns to its place.
        ini.WriteInteger(section, key + ".Index", index++);
        for (const TSummaryKey& summary : SummaryKeys) {
            ini.WriteInteger(section, key + summary.Key + "Kind", int(shown.*summary.Kind));
            ini.WriteString(section, key + summary.Key + "Format", shown.*summary.Format);
        }
        for (const auto& [order, isOn] : GroupOrderKeys)
            ini.WriteBool(section, key + order, shown.*isOn);
    }
}

// Works on copies of the options, columns and column views, and hands them to the view together at
// the end.
void RestoreView(TTableView& view, const QString& section, const TIniFile& ini) {
    const QString name = view.objectName();
    const QString optionsKey = name + ".OptionsView.";
    TViewOptions options = view.Options();
    options.Footer = ini.ReadBool(section, optionsKey + "Footer", options.Footer);
    options.GridLines =
        ReadKind(ini, section, optionsKey + "GridLines", options.GridLines, TGridLines::Horizontal);
    options.GroupByBox = ini.ReadBool(section, optionsKey + "GroupByBox", options.GroupByBox);
    // Any stored number but 0 turns the group footers on.
    options.GroupFooters =
        ini.ReadInteger(section, optionsKey + "GroupFooters", options.GroupFooters) != 0;
    options.GroupRowHeight =
        ini.ReadInteger(section, optionsKey + "GroupRowHeight", options.GroupRowHeight);
    options.GroupRowStyle =
        ini.ReadInteger(section, optionsKey + "GroupRowStyle", options.GroupRowStyle);
    options.GroupFooterMultiSummaries = ini.ReadBool(
        section, optionsKey + "GroupFooterMultiSummaries", options.GroupFooterMultiSummaries);

    // The lookup below takes a column for each field for granted, so this has to come before it.
    view.SetColumnsFromFields();
    std::vector<std::pair<int, TGridColumn>> columns;
    QHash<QString, TColumnView> views;
    for (int i = 0; i < view.DataSet()->FieldCount(); ++i) {
        const TField& field = view.DataSet()->Field(i);
        const QString key = name + "Column." + field.Name();
        const auto known =
            std::find_if(view.Columns().begin(), view.Columns().end(),
                         [&](const TGridColumn& column) { return column.Is(field.Name()); });
        TGridColumn column = *known;
        column.Width = ini.ReadInteger(section, key + ".Width", column.Width);
        column.Visible = ini.ReadBool(section, key + ".Visible", column.Visible);
        TColumnView shown = view.ColumnView(field.Name());
        shown.GroupIndex = ini.ReadInteger(section, key + ".GroupIndex", shown.GroupIndex);
        shown.SortIndex = ini.ReadInteger(section, key + ".SortIndex", shown.SortIndex);
        // Only 2 means descending; 0 and 1 both read as not descending. Without a key the present
        // direction stays.
        shown.Descending = ini.ReadInteger(section, key + ".SortOrder",
                                           shown.Descending ? Descending : NoOrder) == Descending;
        for (const TSummaryKey& summary : SummaryKeys) {
            shown.*summary.Kind = ReadKind(ini, section, key + summary.Key + "Kind",
                                           shown.*summary.Kind, TSummaryKind::Average);
            shown.*summary.Format =
                ini.ReadString(section, key + summary.Key + "Format", shown.*summary.Format);
        }
        for (const auto& [order, isOn] : GroupOrderKeys)
            shown.*isOn = ini.ReadBool(section, key + order, shown.*isOn);
        // Has to follow the reading of both indexes: the file may hold a group or sort place for a
        // field that can't be ordered by.
        if (!CanOrder(field.Def()))
            shown.GroupIndex = shown.SortIndex = -1;
        views[field.Name()] = shown;
        columns.emplace_back(ini.ReadInteger(section, key + ".Index", AtTheEnd), column);
    }
    // With B, C, A saved as 0, 1, 2 and a new field D, the pairs (2,A), (0,B), (1,C), (10000,D)
    // become B, C, A, D. Two columns can share an index when one of them was absent at the last
    // save and kept its old number; being stable, the sort then leaves them in the order of the
    // fields.
    std::stable_sort(columns.begin(), columns.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<TGridColumn> ordered;
    for (const auto& [index, column] : columns)
        ordered.push_back(column);
    view.SetColumns(std::move(ordered));
    view.SetColumnViews(views);
    view.SetOptions(options);
}

} // namespace

// The sizes go into the same section as the views, under the widget's own name. Changes are
// gathered in the TMemIniFile and reach the disk with UpdateFile.
void SalveazaSetariCxGrid(const QWidget& grid, const QString& section, const QString& fileName,
                          TGridSizes sizes) {
    if (FolderSetari.isEmpty())
        return;
    TMemIniFile ini = CreeazaIniCuReincercare(LayoutFileName(fileName));
    SaveWidgetSize(grid, grid.objectName() + '.', section, ini, sizes);
    for (const TTableView* view : ViewsOf(grid)) {
        // A view without an open dataset is passed over, which leaves its earlier layout in the
        // file as it was.
        if (view->DataSet() && view->DataSet()->Active())
            SaveView(*view, section, ini);
    }
    ini.UpdateFile();
}

void RefaceSetariCxGrid(QWidget& grid, const QString& section, const QString& fileName,
                        TGridSizes sizes) {
    if (FolderSetari.isEmpty())
        return;
    const TMemIniFile ini = CreeazaIniCuReincercare(LayoutFileName(fileName));
    RestoreWidgetSize(grid, grid.objectName() + '.', section, ini, sizes);
    for (TTableView* view : ViewsOf(grid)) {
        // The fields are what the columns are rebuilt from, so the dataset must be open before the
        // layout is restored.
        if (view->DataSet() && view->DataSet()->Active())
            RestoreView(*view, section, ini);
    }
}
