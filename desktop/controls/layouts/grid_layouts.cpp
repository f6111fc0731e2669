/*
 * Keeps grid layouts in ini files: sizes, the order and widths of columns, and for filter panels
 * also sorting, hidden columns and whether the filter shows. The panel functions call the grid
 * functions for their grid and then add their own keys to the same section and file. Saving a
 * panel works only after it was restored, which SetariRefacute records.
 */
#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/grid/column_width.h"
#include "desktop/controls/layouts/internal/widget_size.h"
#include "foundation/translation/process_translator.h"
#include "platform/settings/ini_file.h"

// Put in front of file names as it stands, so it must end with a slash. While it is empty, nothing
// is saved or restored.
QString FolderSetari;
QString NumeFisierSetari;

namespace {

struct TColPtSalvare {
    QString Name;
    int Width;
};

std::vector<TColPtSalvare> SavedColumns(const TIniFile& ini, const QString& section,
                                        const QString& gridName) {
    std::vector<TColPtSalvare> columns;
    // No count is stored: columns are numbered from 0, and the first number without a name ends
    // the list.
    for (int i = 0;; ++i) {
        const QString key = gridName + "Column" + QString::number(i);
        const QString name = ini.ReadString(section, key + "FieldName");
        if (name.isEmpty())
            return columns;
        columns.push_back({name, ini.ReadInteger(section, key + "Width", 0)});
    }
}

/// Those that are missing now keep their places.
std::vector<TColPtSalvare> Merged(const std::vector<TGridColumn>& current,
                                  const std::vector<TColPtSalvare>& saved) {
    std::vector<TColPtSalvare> merged;
    for (const TGridColumn& column : current)
        merged.push_back({column.FieldName, column.Width});
    for (size_t i = 0; i < saved.size(); ++i) {
        if (std::none_of(current.begin(), current.end(),
                         [&](const TGridColumn& column) { return column.Is(saved[i].Name); }))
            merged.insert(merged.begin() + ptrdiff_t(std::min(i, merged.size())), saved[i]);
    }
    return merged;
}

/// The saved columns, then those of the other fields. What else was set for a column stays.
void RestoreColumns(TDBGrid& grid, const std::vector<TColPtSalvare>& saved) {
    grid.SetColumnsFromFields();
    std::vector<TGridColumn> others = grid.Columns();
    std::vector<TGridColumn> columns;
    const auto take = [&](std::vector<TGridColumn>::iterator column, int width) {
        const int widest = LatimeUtila(grid) - 80;
        // With a usable width of 500, the limit is 420: a saved 600 becomes 420, and a saved 8
        // becomes 0.
        column->Width = width < 10 ? 0 : std::min(width, widest);
        columns.push_back(*column);
        // The column is copied before this, and erasing makes iterators into the list invalid, so
        // each saved name is searched anew. A name saved twice finds nothing the second time.
        others.erase(column);
    };
    for (const TColPtSalvare& wanted : saved) {
        const auto found =
            std::find_if(others.begin(), others.end(),
                         [&](const TGridColumn& column) { return column.Is(wanted.Name); });
        if (found != others.end())
            take(found, wanted.Width);
    }
    // With nothing saved, all fields come through here, in their own order and with width 0.
    while (!others.empty())
        take(others.begin(), 0);
    grid.SetColumns(std::move(columns));
}

QString Section(const TDBGridFilter& panel, const QString& section) {
    return section.isEmpty() ? panel.objectName() : section;
}

QString PanelFileName(const QString& fileName) {
    return LayoutFileName(fileName.isEmpty() ? NumeFisierSetari + ".ini" : fileName);
}

} // namespace

QString LayoutFileName(const QString& fileName) {
    // Panel file names pass through here twice, the second time from the grid functions. The slash
    // from the folder then keeps it from being added again.
    return fileName.contains('/') || fileName.contains('\\') ? fileName : FolderSetari + fileName;
}

void SalveazaSetariDbGrid(const TDBGrid& grid, const QString& section, const QString& fileName,
                          TGridSizes sizes) {
    if (FolderSetari.isEmpty() || !grid.DataSet() || !grid.DataSet()->Active())
        return;
    TMemIniFile ini = CreeazaIniCuReincercare(LayoutFileName(fileName));
    const QString name = grid.objectName();
    SaveWidgetSize(grid, name, section, ini, sizes);
    int i = 0;
    // The list is complete before the loop starts, so the old entries are read before the first
    // one is overwritten.
    for (const TColPtSalvare& column : Merged(grid.Columns(), SavedColumns(ini, section, name))) {
        const QString key = name + "Column" + QString::number(i++);
        ini.WriteString(section, key + "FieldName", column.Name);
        ini.WriteInteger(section, key + "Width", column.Width);
    }
    ini.UpdateFile();
}

void RefaceSetariDBGrid(TDBGrid& grid, const QString& section, const QString& fileName,
                        TGridSizes sizes, bool restoreColumns) {
    if (FolderSetari.isEmpty() || !grid.DataSet() || !grid.DataSet()->Active())
        return;
    const TMemIniFile ini = CreeazaIniCuReincercare(LayoutFileName(fileName));
    RestoreWidgetSize(grid, grid.objectName(), section, ini, sizes);
    // The labels are set on the fields before the columns are made from them.
    TraduceTitluriColoane(grid);
    RestoreColumns(grid, restoreColumns ? SavedColumns(ini, section, grid.objectName())
                                        : std::vector<TColPtSalvare>());
}

void SalveazaSetariDBGridFilter(TDBGridFilter& panel, const QString& section,
                                const QString& fileName) {
    // One restore allows one save. A panel that was never restored would otherwise put its initial
    // state over the saved layout. An inactive panel keeps its flag.
    if (!panel.Active() || !std::exchange(panel.SetariRefacute, false) || FolderSetari.isEmpty())
        return;
    const QString file = PanelFileName(fileName);
    const QString place = Section(panel, section);
    const QString name = panel.objectName();
    SalveazaSetariDbGrid(panel.DBGrid(), place, file);
    // Opened only after the grid's part has been written, so that this copy contains it when it is
    // written back.
    TMemIniFile ini = CreeazaIniCuReincercare(file);
    ini.WriteString(place, name + "ColOrdonare", panel.IndexFieldNames());
    ini.WriteString(place, name + "UserHidenColumns", panel.GetUserHidenColumns());
    ini.WriteBool(place, name + "_FilterVisible", panel.FilterVisible());
    ini.UpdateFile();
}

void RefaceSetariDBGridFilter(TDBGridFilter& panel, const QString& section,
                              const QString& fileName) {
    if (!panel.Active() || FolderSetari.isEmpty())
        return;
    const QString file = PanelFileName(fileName);
    const QString place = Section(panel, section);
    const QString name = panel.objectName();
    RefaceSetariDBGrid(panel.DBGrid(), place, file);
    const TMemIniFile ini = CreeazaIniCuReincercare(file);
    const QString order = ini.ReadString(place, name + "ColOrdonare");
    // The saved order may name fields that this dataset doesn't have; the present order then
    // stays.
    if (panel.CanOrderBy(order))
        panel.OrderBy(order);
    // Set after the grid's columns have been rebuilt.
    panel.SetUserHidenColumns(ini.ReadString(place, name + "UserHidenColumns"));
    panel.SetFilterVisible(ini.ReadBool(place, name + "_FilterVisible", true));
    panel.SetariRefacute = true;
}

void TraduceTitluriColoane(TDBGrid& grid) {
    const TDataSet* dataSet = grid.DataSet();
    if (!ProcessTranslator() || !dataSet || !dataSet->Active())
        return;
    for (int i = 0; i < dataSet->FieldCount(); ++i)
        dataSet->Field(i).SetDisplayLabel(NumeCampTradus(dataSet->Field(i).Name()));
    // The labels changed on the fields, so the grid is told to repaint.
    grid.viewport()->update();
}
