#include "foundation/design-tables/internal/columns.h"
#include "foundation/design-tables/tables.h"

using namespace column;

TTableDef TabelOptimizari() {
    return {
        "Optimizari",
        {
            {"NrOpti", Counter()},
            {"OptimizatDe", WideText(20)},
            {"Data", DateTime()},
            {"NumeComenzi", WideText(60000)},
            {"CoduriUniceOferta", AnsiText(60000)}, // "|12|13|", to be searched by "%|12|%"
            {"CoduriUniceComanda", AnsiText(60000)},
            {"CodCicluProd", Integer()},
            {"NrFisierCNC", Integer()},
            {"NrStoc", Integer()},                      // of its profile stock
            {"ResturiSterse", FixedFlag().Filled("X")}, // the offcuts it used have left the stock
            {"OptiPrExOpti", FixedFlag().Filled("X")},  // also holds the profiles it left out
            {"EroriOVTarkon", FixedFlag()}, // the export to production tracking had errors
            {"EroriCNC", FixedFlag()},
            {"DenSetariMasini", WideText(70)},
            {"Opti", Blob(10485760)}, // the result, zipped
            // Reports for the workstations, which can ask for the second
            {"Opti_NDR", Blob(104857600)},
            {"Opti2_PDF", Blob(104857600)},
        },
        {{"NrOpti", "NrOpti", true}},
    };
}

TTableDef TabelOptimizari_Detalii() {
    return {
        "Optimizari_Detalii",
        {
            {"FisierOpti", WideText(20)}, // table of the month that has the optimisation
            {"NrOpti", Integer()},
            {"OptimizatDe", WideText(20)},
            {"Data", DateTime()},
            {"NumeComenzi", WideText(100)},
            {"CodCicluProd", Integer()},
            {"NrFisierCNC", Integer()},
            {"NrStoc", Integer()},
            {"DenSetariMasini", WideText(70)},
            {"SerieProfile", WideText(60)},
            {"Cod", WideText(30)},
            {"Culoare", WideText(200)},
            {"SufixCod", WideText(10)},
            {"Denumire", WideText(100)},
            {"CodCuloare", WideText(20)},
            {"Lung", Integer()}, // of the bars, mm
            {"Cantitate", Integer()},
            {"DetO_vLungUtil", Decimal(10)}, // lengths: useful, of offcuts, in all
            {"DetO_vLungCapeti", Decimal(10)},
            {"DetO_vLungTotal", Decimal(10)},
            {"DetO_vNrCapetiIn", Integer()}, // offcuts used, offcuts left, bars
            {"DetO_vNrCapetiOut", Integer()},
            {"DetO_vNrBare", Integer()},
            {"DetO_vProcentPierdere", Decimal(6)},
            {"DetO_vProcentCapeti", Decimal(6)},
            {"DetO_NrExOpti", Integer()}, // pieces left out
        },
        {{"FisierOpti2", "FisierOpti,NrOpti,Cod,Culoare,SufixCod,Lung"}},
    };
}

TTableDef TabelResturiOpti() {
    TTableDef table = {
        "ResturiOpti",
        {{"IDRest", Counter()}, {"Cod", WideText(30)}},
        {{"IDRest", "IDRest"}, {"ID20", "ID20"}},
        {"(Cod) VALUES ('0')"}, // takes the first number
    };
    AddProfileColour(table);
    return table.Add({
        {"SufixCod", WideText(10)},
        {"Lung", Integer()}, // mm
        {"SerieProfile", WideText(30)},
        {"Denumire", WideText(100)},
        {"VechimeRest", Integer()}, // its age
        {"GrupaSertarRest", WideText(10)},
        {"CodCicluProd", Integer()},
        {"NrFisierCNC", Integer()},
        {"NrStocImplicit", Integer()}, // where it belongs
        {"NrSetariCNCImplicit", Integer()},
        {"ID20", AnsiText(20).Fixed()},
    });
}

TTableDef TabelFerOptiAnterior() {
    return {
        "FerOptiAnterior",
        {
            {"CodUnicOferta", Integer().Required()},
            {"CodUnicElement", Integer().Required()},
            {"swSaOptimizat", WideText(10485760)},
        },
        {{"CodUnicOferta", "CodUnicOferta,CodUnicElement", true}},
    };
}
