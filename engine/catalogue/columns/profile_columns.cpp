/*
 * Describes the tables of profiles and of what is chosen with them: prices, colours, gaskets,
 * corner joints, profile sets and strength limits. ProfileColumns picks the layout by kind.
 * Columns that several tables share come from the helpers above it: the colour tables build on
 * AnyColour, two of them through TwoFacedColour, and both tables of sets build on ProfileSet. A
 * column added to a helper therefore appears in each table built on it. For a kind of another
 * topic the result is empty.
 */
#include "engine/catalogue/columns/column_groups.h"

namespace {

// VariantaImplicita is a true Boolean, while the other switches of this table are marks, "X" or
// empty, so the two need different tests. C_OtelMin is a whole number although C_Otel is real, and
// can't hold a fraction. There is no Price() here, because prices have a table of their own,
// tabProfilePreturi.
TFieldDefs ColumnsOfProfiles() {
    using namespace Column;
    return Table({
        Text(30, "Cod_Mag Varianta CategorieCuloare Cod_MagVechi"),
        Of(TFieldKind::Boolean, "VariantaImplicita"),
        Text(10, "SufixCod UM"),
        Text(100, "Denumire"),
        Text(30, "DenumireScurta CodMasina"),
        Ascii(20, "Tip_Profil TipProfilConsDeb Material"),
        // Its section
        Real("C_Total C_Latime C_Int C_Geam C_Buza C_Luft C_LuftJos C_LuftSpreToc C_GarnBuza "
             "C_GarnGeam C_Prag C_Otel C_Bandou C_ActivStulp C_InactivStulp"),
        Text(100, "ListaC_Total"),
        Mark("IntExt BaghetaPeExterior InversareIntExtBlocata"),
        Text(80, "DXF DbImage"),
        Real("Ix Iy TransmitantaSuprafata"),
        // Limits
        Whole("LatimeMax InaltimeMax RazaCurburaMin"),
        Real("SuprafataMaxMP UnghiDebitareMin"),
        // Colours
        Whole("VariantaCodCuloare"),
        Text(100, "FunctieCodCuloare"),
        Mark("PermiteCulAplInt PermiteCulAplExt PermiteCulAplFlt"),
        Text(30, "CodVopsire"),
        Real("PerimetruVopsire CantitateVopsire"),
        // What goes with it
        Lines("Armaturi"),
        Mark("Armatura45gr"),
        Whole("C_OtelMin PasArmatura RegulaPrindereBandou"),
        Nested("PrindereBandou"),
        Text(50, "TipSG TipGBataie"),
        Text(30, "CatCulLacrimar"),
        Lines("PrindereBndProfileEx CodLacrimar Lacrimar_CoduriPrag CoduriLacrimareAcceptate "
              "CoduriTocPermise CoduriSimilare Diverse Functii FunctiiCaAcc"),
        Mark("IgnoraCulBazaDacaNuExista"),
        // Where it is offered
        Mark("ExVizualizare ExVizualizareFer ExVizualizareUsa ExVizualizareUsaBalcon"),
        Text(20, "ZoneOf"),
        // Cutting and buying
        Bars(),
        Real("DeviatieDebitare DeviatieDebitareMMperM Impachetare MinuteNormare"),
        Mark("DeviatieDebitareSiLaSudura ExDebitare ExConsum LivrarePeFer RotunjesteLaImpachetare "
             "UnghiManualCaAcc UnghiDeLaTocCaAcc"),
        Text(100, "FunctieTermenAprovizionare"),
        Text(30, "CodFormarePret CatConsumCaAcc"),
        Reporting(),
    });
}

/// What base colours, claddings and foils share.
Column::TGroup AnyColour() {
    using namespace Column;
    // The blank at the end of "CodCuloare " is needed: without it the first two names would run
    // together as "CodCuloareCodCuloare1". With it there are four codes, the plain one and those
    // numbered 1 to 3.
    return Join({Text(50, "Culoare"), Text(20, "CodCuloare " + Numbered("CodCuloare%1", 1, 3)),
                 Whole("Ordine TermenAprovizionare"), Mark("ExVizualizare"), Text(20, "ZoneOf"),
                 Text(30, Numbered("Categorie%1Filtru", 1, 3)),
                 Text(50, "CuloareFeronerie CuloareFixaFeronerie"),
                 Text(30, "CodPicuratori CuloarePicuratori"), Real("alfa_FactorAbsorbtieExt")});
}

// A colour that may differ between inside and outside, with an RGB value, an image and a colour
// name for each face. tabCuloriApl builds on AnyColour directly, as it has a single RGB and
// DbImage.
Column::TGroup TwoFacedColour() {
    using namespace Column;
    return Join({AnyColour(), Text(100, "Denumire"), Text(30, "CategorieCuloare CategoriePretBaza"),
                 Whole("RGBInterior RGBExterior"), Text(80, "DbImageInt DbImageExt"),
                 Text(50, "CuloareInt CuloareExt CuloareBaza CuloareInversaIntExt"),
                 Text(20, "CodSimilar"), Mark("OptiPtConsum"), Real("MinOrderQty")});
}

/// A profile for each side, chosen together.
Column::TGroup ProfileSet() {
    using namespace Column;
    // Each of the four sides has one code for its profile and one for its reinforcement, eight in
    // all. They are 60 characters wide, twice the width of Cod_Mag in the profile table.
    return Join({Text(50, "Denumire"), Text(30, "SubSerie"), Mark("Usa Implicit"),
                 Text(60, "CodSt CodDr CodSus CodJos"),
                 Text(60, "CodArmaturaSt CodArmaturaDr CodArmaturaSus CodArmaturaJos")});
}

} // namespace

TFieldDefs ProfileColumns(TTabelBazaDate kind) {
    using namespace Column;
    switch (kind) {
    case tabProfile:
        return ColumnsOfProfiles();
    // One profile can have several rows here, told apart by the price categories of its base,
    // inside, outside and foil colours. CategoriePretBaza is as wide as the column of that name in
    // TwoFacedColour.
    case tabProfilePreturi:
        return Table({Text(30, "Cod_Mag CategoriePretBaza CategoriePretInt CategoriePretExt "
                               "CategoriePretFlt"),
                      Price(), Real("PretCulAplDiferite ProcentPierdInCatSeparat"),
                      Text(15, "GrupaPretGramaj"), Mark("OptiPtConsum"),
                      Whole("TermenAprovizionare TermenAprvzCulAplDiferite")});
    case tabCulori:
        return Table({TwoFacedColour(), Whole("TipCuloriApl"), Lines("CulAplPermise")});
    case tabCuloriPlc:
        return Table({TwoFacedColour(), Text(50, "CulBazaCeruta CulBazaCeruta2")});
    case tabCuloriApl:
        return Table({AnyColour(), Text(30, "CategoriePret"), Text(10, "SufixCodCuloare"),
                      Whole("RGB"), Text(80, "DbImage"), Text(50, "CulBazaCeruta CulBazaCeruta2")});
    case tabCuloriAplExOptiPtConsum:
        return Table({Lines("CodProfil CulBaza CulAplInt CulAplExt CulAplFlt")});
    case tabTipGarnituri:
        return Table({Text(50, "TipGarnituri Denumire"), Text(20, "ZoneOf"), Mark("ExVizualizare"),
                      Text(30, "CategorieCuloare GarnituraInt GarnituraMij GarnituraExt")});
    case tabSipciSiGarnituri:
        return Table({Text(30, "CategorieCuloareProfil"), Text(50, "TipSG"), Whole("Grosime"),
                      Text(50, "Denumire"), Text(20, "ZoneOf"), Mark("ExVizualizare"),
                      Text(30, "Bagheta GarnituraSipca Garnitura ProfilSuplimentar "
                               "ProfilSuplimentarExt AdaptorClot CodClot"),
                      Real("CantClotPerLatura DifC_Geam")});
    // A row joins two profiles, and names with 1 and 2 belong to the first and the second. Code
    // that swaps the profiles has to swap their codes, categories, types and all three pairs of
    // measures together.
    case tabImbinariColt:
        return Table({Text(30, "CodProfil1 CatCul1 TipProfil1 CodProfil2 CatCul2 TipProfil2"),
                      Text(40, "IDUnicImbinare"), Text(100, "DenImbinare"), Text(30, "CodImbinare"),
                      Mark("Implicit UnghiIntreg PrindereMec"),
                      Real("Cota1 Cota2 Cota1Desen Cota2Desen CotaOtel1 CotaOtel2"),
                      Lines("Functii")});
    case tabSeturiPrToc:
        return Table({ProfileSet()});
    // Adds a second code for each side, for the inactive sash. These four have no reinforcement
    // codes to match.
    case tabSeturiPrCcv:
        return Table({ProfileSet(), Ascii(10, "Deschidere"), Mark("Stulp"),
                      Text(60, "CodStInactiv CodDrInactiv CodSusInactiv CodJosInactiv")});
    case tabTransmitPrComb:
        return Table({Text(30, "CodPrCcv CodPrOchi"), Real("TransmitantaSuprafata")});
    // Each of the three blobs has its entry in NestedTableColumns and holds a polygon of sizes; in
    // ClasaVant and GrosimeGeam a whole number precedes it. Culoare is a whole number here, not a
    // colour's name as in the colour tables.
    case tabRezistentaCcv:
        return Table({Text(30, "OtelCcv OtelStulp"), Ascii(10, "TipFU"),
                      Lines("CoduriCcv CoduriStulp"), Whole("Culoare GreutateKgMaxGeam"),
                      Nested("LimitaGenerala ClasaVant GrosimeGeam")});
    case tabFunctiiDXF:
        return Table({Text(30, "CodProfilBaza CodProfil"), Ascii(30, "FunctieDXF")});
    default:
        return {};
    }
}
