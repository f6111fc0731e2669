/*
 * Lists the table definitions of the design program and tells by which period or number a table is
 * divided. The two functions are linked only by the base names, so a new table that is divided
 * must be entered in both.
 */
#include "foundation/design-tables/tables.h"

std::vector<TTableDef> DesignTables() {
    return {
        TabelSetariDateLoc(),
        TabelCampuriSupOfCom(),
        TabelCodComandaUnic(),
        TabelCodCicluProd(),
        TabelCodUnicOferta(),
        TabelOferte(),
        TabelOferte2(),
        TabelConsumElement(),
        TabelConsumElementComplet(),
        TabelElemente(),
        TabelComenzi(),
        TabelComenziEx(),
        TabelComenziEx2(),
        TabelFerOptiAnterior(),
        TabelClienti(),
        TabelStocProfile(),
        TabelSetariBarlux(),
        TabelSetariMasini(),
        TabelSetariMasiniCuVar(),
        TabelSetariMasini_Variante(),
        TabelCoduriExProfile(),
        TabelUsersList(),
        TabelUserSettings(),
        TabelVariabile(),
        TabelLogo(),
        TabelIntInc(),
        TabelDealer(),
        TabelDepozitZonal(),
        TabelCentruProductie(),
        TabelFurnizorTermopan(),
        TabelListaDiverse1(),
        TabelLabelType(),
        TabelTipuriFerestre(),
        TabelGrupeSertarRest(),
        TabelResturiOpti(),
        TabelMiscari(),
        TabelStoc(),
        TabelFisaMagazie(),
        TabelSchimbCodGestiune(),
        TabelOptimizari(),
        TabelOptimizari_Detalii(),
        TabelOVVer(),
        TabelActiuni(),
    };
}

// Compares the whole name, case included: "ComenziEx" is yearly, while "Comenzi" is in no list and
// falls through to None. An unknown name also gives None and no error.
TTablePeriod PeriodOfTable(const QString& baseName) {
    const QStringList yearly = {
        "Oferte",    "Oferte2",    "Elemente",       "ConsumElement", "ConsumElementComplet",
        "ComenziEx", "ComenziEx2", "FerOptiAnterior"};
    if (yearly.contains(baseName))
        return TTablePeriod::Year;
    if (QStringList{"Optimizari", "Miscari", "Actiuni"}.contains(baseName))
        return TTablePeriod::Month;
    // Rows of SetariMasini choose among these by number, in NrStoc and NrSetariOpti.
    if (QStringList{"StocProfile", "SetariBarlux"}.contains(baseName))
        return TTablePeriod::Number;
    return TTablePeriod::None;
}
