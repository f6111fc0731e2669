#include "apps/monitor/grids/element_grid.h"

#include "apps/monitor/grids/columns.h"
#include "apps/monitor/grids/layout_files.h"
#include "desktop/controls/layouts/layouts.h"
#include "tracking/client-core/view/grid_titles.h"

TElementGrid::TElementGrid(const TVistelBaza& view, TDataSet& elements, const QString& objectName,
                           const QString& section)
    : FView(view), FSection(section.isEmpty() ? objectName : section) {
    setObjectName(objectName);
    SetDataSet(&elements);
    OnDrawCell = [this](QPainter& painter, const TGridCell& cell) {
        FView.Deseneaza_Preview_2_PosturiDrawColumnCell(painter, cell.Rectangle, cell.Field,
                                                        cell.Row);
    };
}

void TElementGrid::ShowColumns() {
    if (!DataSet()->Active())
        return;
    QStringList fields;
    for (int i = 0; i < DataSet()->FieldCount(); ++i)
        fields.append(DataSet()->Field(i).Name());
    if (fields == FFields)
        return;
    FFields = fields;
    SetColumnsFromFields();
    SetFirstWidths(*this);
    RefaceSetariDBGrid(*this, FSection, FisierAspect);
    Retitle();
}

void TElementGrid::Retitle() {
    TraduceTitluriColoane(*this);
    std::vector<TGridColumn> columns = Columns();
    RefaceTitluriPosturiInGrid(columns, FView);
    SetColumns(std::move(columns));
}

void TElementGrid::SaveLayout() {
    SalveazaSetariDbGrid(*this, FSection, FisierAspect);
}
