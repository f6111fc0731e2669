#include "foundation/design-tables/internal/columns.h"
#include "foundation/design-tables/tables.h"

using namespace column;

namespace {

void AddOrigin(TTableDef& table) {
    table.Add({
        {"CodUnic", Integer().Required()},
        {"CodUnicOferta", Integer()},
        {"CodIntern", WideText(70)},
        {"CodIntern2", WideText(70)},
        {"CreatDe", WideText(70)},
        {"InregistratDe", WideText(20)},
        {"TrimisDe", WideText(30)},
        {"IDUnicClient", KeyText(20)},
        {"Nume", WideText(100)},
        {"Nume2", WideText(100)},
        {"Nume3", WideText(100)},
        {"NrOferta", Integer()},
        {"Elemente", WideMemo(8000)}, // which positions of the offer the order includes
        {"Obs", WideMemo(2000)},
        {"TrecutInProdDe", WideText(20)},
        {"DataTrecutInProd", DateTime()},
    });
}

void AddTotals(TTableDef& table) {
    table.Add({
        {"CodUnicGrupa", Integer()},
        {"TotalSuprafata", Decimal(10)}, // square metres
        {"TotalFerestreUsi", Integer()},
        {"TotalFerestre", Integer()},
        {"TotalUsi", Integer()},
        {"TotalUsiBalcon", Integer()},
        {"TotalTermopane", Integer()},
        {"TotalPaneluri", Integer()},
        {"TotalGeneralFerUsi", Integer()},
        {"TotalGeneralPret", Number()},
        {"ProcentAdaus", Number()},
        {"ProcentRabat", Number()},
        {"ProcentRabat2", Number()},
        {"NumeFisier", WideText(200)},
    });
}

void AddDescription(TTableDef& table) {
    table.Add({
        {"CodCicluProd", Integer()}, // production cycle
        {"TotalRame", Integer()},
        {"CodClient", WideText(20)},
        {"CodPunctOfertare", WideText(20)},
        {"Dealer", WideText(30)},
        {"OrasLivrare", WideText(40)},
        {"JudetLivrare", WideText(20)},
        {"TaraLivrare", WideText(20)},
        {"DZ_Cod", WideText(20)},
        {"CP_Cod", WideText(20)},
        {"FT_Cod", WideText(20)},
        {"Div1_Cod", WideText(20)},
    });
    AddColours(table);
    table.Add({
        {"CoduriToc", WideText(100)}, // profiles: frames, sashes, mullions, beads, additional ones
        {"CoduriCcv", WideText(100)},
        {"CoduriBndStulp", WideText(100)},
        {"CoduriBagheta", WideText(100)},
        {"CoduriPrSup", WideText(100)},
    });
    AddGroups(table);
}

/// A line for each save.
TColumnType SaveLog() {
    return WideText(100000).Required().Default("");
}

} // namespace

TTableDef TabelComenzi() {
    TTableDef table = {
        "Comenzi",
        {},
        {
            {"CodUnic", "CodUnic", true},
            {"CodCicluProd", "CodCicluProd"},
            {"IDUnicOferta", "IDUnicOferta"},
            {"CodIntern", "CodIntern"},
        },
    };
    AddOrigin(table);
    table.Add({
        {"DataModificare", DateTime()},
        {"Salvari", SaveLog()},
        {"DataLivrareInitiala", DateTime()},
        {"DataLivrare", DateTime()},
        {"DataMontaj", DateTime().FilledFrom("DataLivrare")},
        {"DataDeLansatExec", DateTime()}, // by when to launch it, and when it was
        {"DataLansareExec", DateTime()},
        {"DocumenteListate", WideMemo(10485760)},
        {"ScazutDinStoc", FixedFlag()},
        {"Fisier", Blob(10485760)}, // the order file
        {"Consum", Blob(10485760)},
        {"ConsumEditat", Blob(10485760)},
        {"IDUnicOferta", KeyText(20).Required()},
    });
    AddTotals(table);
    table.Add({{"VarStatistica", Blob(10485760)}});
    AddDescription(table);
    table.Add({
        {"DeschisDe", WideText(70)}, // the user who has it open: its lock
        {"DataDeschisDe", DateTime()},
        {"InLucru", FixedFlag().Filled("")},
        {"CodSetariMasini", WideText(50)},
        {"NrFisiereCNC", KeyText(255).Required().Default("")},
    });
    AddDocuments(table);
    return table;
}

TTableDef TabelComenziEx() {
    TTableDef table = {
        "ComenziEx",
        {},
        {
            {"CodUnic", "CodUnic", true},
            {"CodCicluProd", "CodCicluProd"},
            {"IDUnicOferta", "IDUnicOferta"},
            {"IncheiereExec", "IncheiereExec"},
            {"CodIntern", "CodIntern"},
        },
    };
    AddOrigin(table);
    table.Add({
        {"DataLansareExec", DateTime()},
        {"DataIncheiereExec", DateTime()},
        {"IncheiereExecDe", WideText(20)},
        {"DataLivrareInitiala", DateTime()},
        {"DataLivrare", DateTime()},
        {"DataMontaj", DateTime().FilledFrom("DataLivrare")},
        {"DataModificare", DateTime()},
        {"Salvari", SaveLog()},
        {"IntratInMagazie", FixedFlag()}, // came into the warehouse, left it
        {"IesitDinMagazie", FixedFlag().Filled("")},
        {"DataRealaLivrare", DateTime()},
        {"DocumenteListate", WideMemo(10485760)},
        {"ScazutDinStoc", FixedFlag().Filled("")},
        {"IDUnicOferta", KeyText(20).Required()},
    });
    AddTotals(table);
    AddDescription(table);
    table.Add({
        {"IncheiereExec", KeyText(6).Required()}, // month of DataIncheiereExec as yyyymm
        {"CodSetariMasini", WideText(50)},
        {"NrFisiereCNC", KeyText(255).Required().Default("")},
    });
    return table;
}

TTableDef TabelComenziEx2() {
    TTableDef table = {
        "ComenziEx2",
        {
            {"CodUnic", Integer().Required()},
            {"Fisier", Blob(10485760)}, // the order file
            {"VarStatistica", Blob(10485760)},
        },
        {{"CodUnic", "CodUnic", true}},
    };
    AddDocuments(table);
    return table;
}

TTableDef TabelCodComandaUnic() {
    TTableDef table = CounterTable("CodComandaUnic", "CodUnic");
    table.Columns.insert(table.Columns.begin() + 1, {"TabelComandaEx", KeyText(14)});
    return table;
}

TTableDef TabelCodCicluProd() {
    return CounterTable("CodCicluProd", "CodCicluProd");
}

TTableDef TabelMiscari() {
    return {
        "Miscari",
        {
            {"DataOperare", DateTime()},
            {"OperatDe", WideText(20)},
            {"Tip", KeyText(10)},
            // The order as it was then
            {"CodUnic", Integer()},
            {"CodIntern", WideText(70)},
            {"CreatDe", WideText(70)},
            {"IDUnicClient", KeyText(20)},
            {"Nume", WideText(100)},
            {"NrOferta", Integer()},
            {"Elemente", WideMemo(8000)},
            {"Obs", WideMemo(2000)},
            {"TrecutInProdDe", WideText(20)},
            {"DataTrecutInProd", DateTime()},
            {"Tabel", Blob(10485760)},
            {"IDUnicOferta", KeyText(20)},
            {"NumeFisier", WideText(200)},
            {"ID", KeyText(25)},
        },
        {{"CodUnic", "CodUnic,DataOperare", true}, {"ID", "ID"}},
    };
}
