#include "engine/reports/tables/element_weights.h"

#include "engine/core/tables/columns.h"
#include "engine/design/names/row_filters.h"
#include "engine/design/totals/item_materials.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/reports/tables/rows.h"
#include "foundation/data/copying.h"

TElementWeights::TElementWeights(TComandaCFU& order, const QString& categoryFilter)
    : FCategoryFilter(categoryFilter) {
    if (!order.FConsumElement.Active())
        return;
    FElements.CloneCursor(order.FConsumElement, true);
    FElements.SetIndexFieldNames("Pozitie");
    CreateTable(FOfPosition, ColumnsFrom({"Pozitie I, SubPozitie S10, Categorie W30, Cantitate F, "
                                          "ProcentPierdere F, Gramaj I, TermenAprovizionare I"}));
}

void TElementWeights::Write(TDataSet& table, const TObjComanda& item) {
    using enum TRowsOfItem;
    Write(table, Pozitie_SubPozitie_Obj(item).Pozitie,
          AsPanel(item) ? FiltruSubPozitiiPanou(item)
                        : FiltruSubPozitiiFereastra(item, Own | Glass | GlazingBars | Additions));
}

void TElementWeights::Write(TDataSet& table, const TAccesorii& accessories, int index) {
    Write(table, Pozitie_SubPozitie_Acc(accessories).Pozitie, FiltruAccesoriu(accessories, index));
}

void TElementWeights::Write(TDataSet& table, int position, const QString& elementFilter) {
    if (!FElements.Active())
        return;
    FElements.SetRange({position}, {position});
    CopiazaInregistrariDupaNume(FOfPosition, FElements);
    const QString filter = FCategoryFilter.isEmpty()
                               ? elementFilter
                               : FCategoryFilter + " AND (" + elementFilter + ')';
    int supplyTime = 0;
    const double weight = GreutateKgDinTabelFiltrat(FOfPosition, filter, supplyTime);
    SetCells(table, {{"GreutateKg", weight}, {"TermenAprovizionare", supplyTime}});
}
