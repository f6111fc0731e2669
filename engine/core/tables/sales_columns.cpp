/*
 * Defines the columns of the tables for accessories, price calculation, consumption and purchase
 * orders. Two fragments carry most of the shared columns: one for a listed accessory, the other
 * for a line of a price calculation. The functions add their own columns to a fragment or, for
 * consumption and purchases, spell out the whole list.
 */
#include "engine/core/tables/columns.h"

// Accessories, consumption, prices and purchases, as report templates know them.

namespace {

// Cantitate is text for printing and CantitateNum the number to calculate with; Dimensiuni
// likewise stands beside DimX and DimY. Code that fills a row must keep each pair in agreement.
constexpr char ListedAccessory[] =
    "IndexAcc I, CodObiect W100, Amplasare W50, FisierComanda W100, Produs W70, Cod W30, "
    "Denumire W100, Culoare W50, CodCuloare W20, Obs WM, UM W10, Cantitate W50, "
    "CantitateEngleza W50, CantitateNum F, Dimensiuni W25, DimX F, DimY F, "
    "DimensiuniEngleza W20, PretBaza F, Pret F, PretMontaj F, ProcentRabat F, GrupaAcc W50, "
    "CategorieConsum W30, LivrarePeFer S1, DbImage W80, ListaAccScriptIndex I, "
    "ListaAccScriptImage B, DescriereDinScript WM, GreutateKg F, TermenAprovizionare I, "
    "CodUnicElement I, NrOchi W10, PozitieFataDeFer W15, Furnizor W50";

// Lines and totals share a table, told apart by the sw flags, so a sum over Pret has to leave the
// total rows out.
constexpr char PriceLine[] =
    "Pozitie I, Produs W70, CodObiect W50, Amplasare W50, OrdineCategorie I, Categorie W30, "
    "DenCategorie W50, swTotaluri W1, swTotalGeneral W1, swIncepCategorie W1, CodSimplu W20, "
    "Cod_Mag_Initial W30, Cod_Mag_Initial2 W30, Cod_Mag W33, Cod_MagVechi W30, Culoare W200, "
    "CodCuloare W20, Denumire W100, CantitateStr W25, UM W10, Cantitate F, ProcentPierdere F, "
    "Pret F, PretCuTaxe F, PretFaraFormarePret F, Valuta W3, CodAdaus W60, ExpresieAdaus WM, "
    "ExpresieAdausCifre WM, Imagine W20, FisaMontaj W1, MaterialeMontaj W1, IndexAccesoriu I, "
    "FisierComanda W100, CodInternComanda W70";

} // namespace

TFieldDefs AccesoriiProdusColumns() {
    return ColumnsFrom({ListedAccessory});
}

// The added names must not occur in ListedAccessory, or the table would define them twice.
TFieldDefs ComandaAccColumns() {
    return ColumnsFrom({ListedAccessory,
                        "ProdusPrescurtat W50, ApartineDe W50, CodUnicOferta I, OrasLivrare W40"});
}

TFieldDefs FormarePretColumns() {
    return ColumnsFrom({PriceLine});
}

// PozitieFerUsa stands beside the Pozitie that PriceLine brings; they are separate numbers.
TFieldDefs FormarePretFerUsiColumns() {
    return ColumnsFrom({"PozitieFerUsa I", PriceLine});
}

// The first four columns repeat ListedAccessory by hand. Taking both fragments would define
// Cantitate, Pret and others twice, Cantitate even as W50 and as F.
TFieldDefs FormarePretAccColumns() {
    return ColumnsFrom({"ListaAccScriptIndex I, ListaAccScriptImage B, DescriereDinScript WM, "
                        "DbImage W80, DenumireAccBaza W100, EsteAccBaza S1",
                        PriceLine});
}

// Close to PriceLine but not interchangeable: Cod_Mag is W30 instead of W33, FisaMontaj is S1
// instead of W1, and there are no total flags.
TFieldDefs ListareConsumColumns() {
    return ColumnsFrom({
        "FisierComanda W100, Pozitie I, SubPozitie S10, SubPozitie2 S15, Produs W70, "
        "CodObiect W50, Amplasare W50, OrdineCategorie I, Categorie W30, DenCategorie W50, "
        "CodSimplu W20, Cod_Mag_Initial W30, Cod_Mag_Initial2 W30, Cod_Mag W30, "
        "Cod_MagVechi W30, Culoare W200, CodCuloare W20, Denumire W100, DenumireSimpla W100, "
        "UM W10, Marca W20, Furnizor W50, Cantitate F, CantitateStr W25, NrBucati F, "
        "SuprafataVopsire F, Pret F, PretCuTaxe F, PretFaraFormarePret F, Valuta W3, "
        "Imagine W20, FisaMontaj S1, MaterialeMontaj S1, Gramaj I, TermenAprovizionare I, "
        "ProcentPierdere F, ListaAccScriptIndex I, LivrarePeFer S1, RO_TipArticol W20",
    });
}

// Has no order or item columns, so a row can't be traced back to either.
TFieldDefs CentMontajColumns() {
    return ColumnsFrom({
        "Cod WM, DenCategorie W70, DenCategorieRO W70, GrupaDenumire W20, Marca W30, "
        "RO_TipArticol W20, ArticolFeronerie S1, CategorieConsum W30, NrBucati F, Cantitate F, "
        "Cantitate_Opti F, Culoare W200",
    });
}

// CantitateInit sits beside Cantitate, so the quantity before a change can be kept. Valuta is W5
// here, W3 in the price tables.
TFieldDefs ComandaProfileColumns() {
    return ColumnsFrom({
        "OrdineCategorie I, Categorie W30, DenCategorie W50, CodSimplu W20, Cod_Mag W30, "
        "Culoare W200, CodCuloare W20, Denumire W100, UM W10, Marca W20, CantitateInit F, "
        "Cantitate F, BareDinOpti M, PretCuTaxe F, Valuta W5, Impachetare F, LungBara F, "
        "TermenAprovizionare I, Furnizor W50",
    });
}

// Has CantitateStoc where profiles have LungBara and BareDinOpti. Culoare is W50, not W200.
TFieldDefs ComandaFeronerieColumns() {
    return ColumnsFrom({
        "OrdineCategorie I, Categorie W30, DenCategorie W50, Cod_Mag W30, Culoare W50, "
        "Denumire W100, UM W10, Marca W20, CantitateInit F, Cantitate F, CantitateStoc F, "
        "PretCuTaxe F, Valuta W5, Impachetare F, TermenAprovizionare I, Furnizor W50",
    });
}
