/*
 * Describes the tables of fillings, of the scripts that price them, and of the bars set on or
 * between panes with their colours. GlassColumns chooses by kind; the widest layout, that of the
 * filling types, is built by a function of its own. Kinds whose tables look alike share one
 * return. A kind of another topic gets an empty set, which sends CatalogueColumns on to the next
 * topic.
 */
#include "engine/catalogue/columns/column_groups.h"

namespace {

// Grosime is a whole number here but a real one in tabUmpluturi, so values copied between the two
// may lose their fraction. OptiPtConsum is named beside Sheets() because that group doesn't bring
// it, while Bars(), which does, isn't taken here.
TFieldDefs ColumnsOfFillingTypes() {
    using namespace Column;
    return Table({
        Text(150, "Denumire DenumireVeche DenumireTrad"),
        Text(30, "Cod_Mag " + Numbered("CodUmplutura%1", 1, 5)),
        Text(20, "Gaz CodAccesoriu CodGeamExport ZoneOf"),
        Whole("Tip Grosime GrosimeSticla Culoare"),
        Text(80, "DbImage"),
        Mark("SchimbClrImg Ascuns AditionalGlazing Cumparat"),
        Text(30, Numbered("Categorie%1", 1, 6)),
        Text(50, "Furnizor"),
        Whole("TermenAprovizionare"),
        // Its price: by area, by the piece, from a script, or that of its layers
        Price(),
        Mark("SwPretLaMP swConsum ArePretLaBuc"),
        Real("SuprafataMinima AdausProcentFormaNereg AdausFixFormaNereg"),
        Text(30, "CodScriptPret CodScriptVerif"),
        Text(5, "UMScript"),
        Lines("Functii"),
        Reporting(),
        // Heat, light and sound
        Real("TransmitantaSuprafata TransmitantaLiniara TransmitantaLiniaraAl Sg_FactorSolar "
             "TransLuminoasa PermLaEnergTotala"),
        Whole("Fonic_Rw Fonic_C Fonic_Ctr"),
        // Its sizes, and the sheets that it is cut from
        Whole("LatimeMinPlaca LatimeMaxPlaca InaltimeMinPlaca InaltimeMaxPlaca"),
        Mark("SePoateRoti OptiPtConsum"),
        Sheets(),
    });
}

} // namespace

TFieldDefs GlassColumns(TTabelBazaDate kind) {
    using namespace Column;
    switch (kind) {
    case tabTipuriUmplutura:
        return ColumnsOfFillingTypes();
    // Takes both Bars() and Sheets(). The two have no name in common, so no column comes twice.
    case tabUmpluturi:
        return Table({Text(30, "Cod_Mag"), Text(100, "Denumire"), Text(10, "UM"),
                      Ascii(20, "Tip_Profil"), Ascii(3, "Consum"), Real("Grosime"), Mark("Vizibil"),
                      Price(), Lines("Functii"), Reporting(), Bars(), Sheets()});
    case tabScriptPretTermopan:
        return Table(
            {Text(30, "Cod"), Text(100, "Denumire"), Lines("Script"), Mark("AditionalGlazing")});
    // PretML is a column besides the Pret that Price() brings. A column added here appears in the
    // tables of both kinds.
    case tabSprosuriAplicateProfile:
    case tabSprosuriInterioareProfile:
        return Table({Text(30, "Cod_Mag CategorieCuloare CodSprVertical"), Text(100, "Denumire"),
                      Text(10, "UM"), Ascii(20, "Tip_Profil"),
                      Real("C_Total CotaImpartireOriz CotaImpartireVert CotaCapat "
                           "CotaCapatImpartire"),
                      Mark("ExVizualizare ExDebitare"), Text(20, "ZoneOf"), Price(), Real("PretML"),
                      Lines("Functii"), Reporting(), Bars()});
    case tabSprosuriAplicateCulori:
    case tabSprosuriInterioareCulori:
        return Table({Text(50, "Culoare"), Text(20, "CodCuloare ZoneOf"),
                      Text(30, "CategorieCuloare"), Whole("Ordine RGB"), Text(80, "DbImage"),
                      Mark("ExVizualizare OptiPtConsum")});
    default:
        return {};
    }
}
