#include "foundation/design-tables/internal/columns.h"
#include "foundation/design-tables/tables.h"

using namespace column;

TTableDef TabelStocProfile() {
    TTableDef table = {
        "StocProfile",
        {{"Cod", WideText(30)}},
        {{"ID", "ID"}, {"Cod", "Cod,Culoare,Lung"}, {"IDRest", "IDRest"}},
    };
    AddProfileColour(table);
    return table.Add({
        {"SufixCod", WideText(10).Filled("")},
        {"Lung", Integer()}, // mm
        {"SerieProfile", WideText(30)},
        {"Denumire", WideText(100)},
        {"Bara", Flag().Required().Default("")}, // "X" for whole bars, empty for an offcut
        {"NrBucati", Integer()},
        // An offcut's age, its drawer, and what it came from
        {"VechimeRest", Integer()},
        {"GrupaSertarRest", WideText(10)},
        {"SertarRest", Integer()},
        {"CodCicluProdSertarRest", Integer()},
        {"NrFisierCNCSertarRest", Integer()},
        {"ID", Counter()},
        {"IDRest", Integer()},        // its number in ResturiOpti
        {"RestFolosit", FixedFlag()}, // taken by an optimisation, in that production cycle
        {"FolositInCicluProd", Integer()},
        {"DataCreare", DateTime()},
        // Reserved by an optimisation that runs: the stamp counts for two minutes
        {"OptiTime", DateTime()},
    });
}

TTableDef TabelSetariBarlux() {
    TTableDef table = {
        "SetariBarlux",
        {{"Serie", WideText(30)}, {"Cod", WideText(30)}},
        {{"Cod", "Cod,Culoare", true}},
    };
    AddProfileColour(table);
    return table.Add({
        {"Denumire", WideText(100)},
        {"NrMinimBare", Flag()},
        {"Domeniu2", Integer()},        // upper bound of the length
        {"LungPierdCapeti", Integer()}, // an end up to this length is waste
        {"LungMinCapeti", Integer()},   // an offcut from this length on is kept
        {"OptimizareDubla", Flag()},    // two bars cut at once
        {"OptimizareSimplaPeUltimaBaraDacaIntra", Flag()},
        {"ComandaUtilaje", Flag()},
        {"Grupare", WideText(20)}, // profiles optimised together
        {"GrupaSertarRest", WideText(10)},
        {"swDenProfilDinStoc", Flag().Filled("X")},
        {"IgnoraMsgFolosit", Flag()},
        {"LimitaVechimeRest", Integer().Filled(100)},
        {"ModificatDe", WideText(70)},
        {"CodBacSudura", WideText(20)}, // welding tray
    });
}

TTableDef TabelGrupeSertarRest() {
    return {
        "GrupeSertarRest",
        {{"Grupa", WideText(10)}, {"ProfilePerSertar", Integer()}},
        {{"Grupa", "Grupa", true}},
    };
}

TTableDef TabelStoc() {
    return {
        "Stoc",
        {
            {"NrCrt", Integer()},
            {"Cod", WideText(50).Required().Default("")},
            {"CodCuloare", WideText(20).Required().Default("")},
            {"Culoare", WideText(100)},
            {"Denumire", WideText(100)},
            {"Cantitate", Decimal(20, 3)},
            {"UM", WideText(10)},
            {"Pret", Decimal(10, 3)},
            {"Valuta", WideText(3)},
            {"CantMinima", Decimal(10, 3)},
            {"CantOptima", Decimal(10, 3)},
            {"CantMediePeZi", Decimal(10, 3)}, // on an average day
            {"Furnizor", WideText(30)},
            {"SerieProfile", WideText(30)},
        },
        {{"Cod_Unic", "Cod,CodCuloare", true}, {"NrCrt", "NrCrt,Cod,Culoare"}},
    };
}

TTableDef TabelFisaMagazie() {
    return {
        "FisaMagazie",
        {
            {"Ordine", Counter()},
            {"Cod", WideText(30).Required().Default("")},
            {"CodCuloare", WideText(20).Required().Default("")},
            {"DataOperare", DateTime()},
            {"OperatDe", WideText(20)},
            {"CodIntern", WideText(70)},
            {"Nume", WideText(110)},
            {"Intrare", Decimal(20, 3)}, // in, out, and what is left
            {"Iesire", Decimal(20, 3)},
            {"Sold", Decimal(20, 3)},
        },
        {{"Ordine", "Ordine"}, {"Cod_Unic", "Cod,CodCuloare"}},
    };
}
