/*
 * Shows one table at a time and keeps its column layout in a section named by the caller. The old
 * layout must be saved before the grid's data set or FSection changes, and is written only when it
 * differs from FSavedColumns.
 */
#include "apps/workstation/windows/tables/table_window.h"

#include "desktop/controls/grid/column_width.h"
#include "desktop/controls/grid/grid.h"
#include "desktop/controls/layouts/layouts.h"

#include <QVBoxLayout>

TTableWindow::TTableWindow(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), Grid(new TDBGrid), Layout(new QVBoxLayout(this)) {
    Grid->setObjectName("dbgTabel");
    Grid->SetRowSelect(true);
    Layout->setContentsMargins(6, 6, 6, 6);
    Layout->setSpacing(6);
    Layout->addWidget(Grid, 1);
}

// A text such as Nume=150;Cod=80; that changes with a column's width or place, and so tells
// whether there is something to save.
QString TTableWindow::Columns() const {
    QString text;
    for (const TGridColumn& column : Grid->Columns())
        text += column.FieldName + '=' + QString::number(column.Width) + ';';
    return text;
}

void TTableWindow::ShowTable(TDataSet& table, const QString& section) {
    SaveLayout();
    Grid->SetDataSet(&table);
    if (!table.Active())
        return;
    FSection = section;
    Grid->SetColumns({}); // those of another table, or of other values
    Grid->SetColumnsFromFields();
    FitColumnsToValues(*Grid);
    RefaceSetariDBGrid(*Grid, FSection, FisierMachete);
    FSavedColumns = Columns();
}

void TTableWindow::Clear() {
    SaveLayout();
    Grid->SetDataSet(nullptr);
}

void TTableWindow::SaveLayout() {
    const bool isShown = Grid->DataSet() && Grid->DataSet()->Active() && !FSection.isEmpty();
    if (!isShown || Columns() == FSavedColumns)
        return;
    SalveazaSetariDbGrid(*Grid, FSection, FisierMachete);
    FSavedColumns = Columns();
}
