#include "apps/monitor/orders/element_grid.h"

#include "apps/monitor/common/layout_files.h"
#include "desktop/controls/layouts/layouts.h"
#include "tracking/client-core/view/grid_titles.h"

namespace {

/// Characters of usual values, which differ too much from order to order to go by the first one.
int UsualLength(const QString& fieldName, TTipCitiri kind) {
    if (kind == TTipCitiri::Termopane && fieldName == "Denumire")
        return 46; // its layers, then its measures
    static const QHash<QString, int> lengths{
        {"Denumire", 30}, {"Locatie", 11}, {"Pachet", 12}, {"Defect_Info", 24}};
    return NrPostDinCampPost(fieldName) > 0 ? 23 : lengths.value(fieldName, 17);
}

} // namespace

TElementGrid::TElementGrid(const TVistelBaza& view, TDataSet& elements, TTipCitiri kind,
                           const QString& objectName, const QString& section)
    : FView(view), FKind(kind), FSection(section.isEmpty() ? objectName : section) {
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
    SaveLayout();
    FFields = fields;
    SetColumnsFromFields();
    ProposeColumns();
    RefaceSetariDBGrid(*this, FSection, FisierAspect);
    Retitle();
}

/// Most workstations never see glass units and accessories: those that are there for them come
/// first.
void TElementGrid::ProposeColumns() {
    std::vector<TGridColumn> columns = Columns();
    for (TGridColumn& column : columns)
        column.Width = column.FirstWidth =
            UsualLength(column.FieldName, FKind) * fontMetrics().horizontalAdvance('0') + 8;
    const auto postOf = [](const TGridColumn& column) {
        return NrPostDinCampPost(column.FieldName);
    };
    if (FKind == TTipCitiri::Termopane || FKind == TTipCitiri::Accesorii)
        std::stable_partition(std::find_if(columns.begin(), columns.end(), postOf), columns.end(),
                              [&](const TGridColumn& column) {
                                  return FView.PostNr(postOf(column)).TipCitiri == FKind;
                              });
    SetColumns(std::move(columns));
}

void TElementGrid::Retitle() {
    TraduceTitluriColoane(*this);
    std::vector<TGridColumn> columns = Columns();
    RefaceTitluriPosturiInGrid(columns, FView);
    SetColumns(std::move(columns));
}

void TElementGrid::SaveLayout() {
    if (!FFields.isEmpty())
        SalveazaSetariDbGrid(*this, FSection, FisierAspect);
}
