/*
 * Lists the columns that new tables of accessories, of their colours and of mounting articles get,
 * in the order in which they are created. The layout is picked by kind and put together from the
 * words of Column, so the price, reporting, bar and sheet columns agree with those of other
 * topics. An empty result means that the kind belongs to another topic, and CatalogueColumns then
 * asks the next one.
 */
#include "engine/catalogue/columns/column_groups.h"

TFieldDefs AccessoryColumns(TTabelBazaDate kind) {
    using namespace Column;
    switch (kind) {
    case tabAccesorii:
        // Tabel and ScriptParams are blobs that hold tables. NestedTableColumns knows them by
        // these names, so a blob renamed only here would no longer get any columns.
        return Table(
            {Text(30, "Cod_Mag TabelCulori CategorieCuloare"), Text(100, "Denumire DenumireVeche"),
             Text(50, "Grupa"), Text(10, "UM UMAfisata"), Text(20, "ZoneOf PozitieIntExt"),
             Text(80, "DbImage"),
             Mark("Vizibil ExVizualizare SchimbAutoCuloare LivrarePeFer DimDebitare "
                  "UnghiManualCaAcc UnghiDeLaTocCaAcc"),
             // Its price; the unit tells which of these counts
             Price(), Lines("Expresie Functii"), Nested("Tabel ScriptParams"),
             Lines("ScriptConsDeb ScriptDesen ScriptDescriere ScriptCommonUnit"),
             Of(TFieldKind::DateTime, "DataModifScript"),
             Text(30, "CodFormarePret CatConsumCaMaterial"),
             // Its installation
             Text(30, "CodMagMontaj CatConsMontaj"), Real("ProcentMontaj"),
             Real("C_Total DifC_GeamAccSus"), Whole("TermenAprovizionare"), Reporting(), Bars()});
    case tabAccesoriiComp:
        return Table({Text(30, "Cod_Mag TabelCulori CategorieCuloare"), Text(60, "Denumire"),
                      Text(10, "UM"), Price(), Text(50, "Grupa"), Lines("Functii FunctiiCaAcc"),
                      Real("Impachetare C_Total"), Mark("DimDebitare LivratNemontat"),
                      Text(30, "CodFormarePret CatConsumCaAcc SerieProfile"),
                      Whole("VariantaCodCuloare"), Reporting(), Bars(), Sheets()});
    // OptiPtConsum is named here because this table doesn't take Bars(), which would bring it.
    case tabAccesoriiCulori:
        return Table({Text(20, "CodCuloare " + Numbered("CodCuloare%1", 1, 3)),
                      Text(50, "Culoare CuloareInt CuloareExt"), Text(30, "CategorieCuloare"),
                      Whole("RGBInterior"), Text(80, "DbImageInt"), Whole("RGBExterior"),
                      Text(80, "DbImageExt"), Mark("ExVizualizare"),
                      Real("tau_FactorTransmisieExt rho_FactorReflexieExt"), Mark("OptiPtConsum"),
                      Real("MinOrderQty")});
    // Impachetare is a whole number here, but a real one in tabAccesoriiComp.
    case tabArticoleMontaj:
        return Table({Text(20, "Cod_Mag"), Text(50, "Denumire"), Text(10, "UM"), Price(),
                      Whole("Impachetare"), Lines("Functii FunctiiCaAcc"), Ascii(20, "TipProfil"),
                      Real("C_Total"), Text(30, "CodFormarePret CatConsumCaAcc"), Reporting()});
    default:
        return {};
    }
}
