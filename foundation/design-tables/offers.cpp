/*
 * Defines the tables of offers: the main row, its large files, the counter for its number, its
 * elements and their consumption. IDUnicOferta ties the main row to its files and elements, and
 * the counter table supplies CodUnicOferta. Apart from the counter, these tables are yearly in
 * PeriodOfTable, so the rows of one offer are spread over several tables of the same kind of
 * period.
 */
#include "foundation/design-tables/internal/columns.h"
#include "foundation/design-tables/tables.h"
#include "foundation/schema/common_tables.h"

using namespace column;

TTableDef TabelOferte() {
    // IDUnicOferta has 17 digits of time and three more characters, which fill its 20 exactly.
    // CreatIn is cut from it: 20240301094512123AB1 gives 20240301. The cast relies on the first
    // eight characters being digits. The index CreatIn begins with the day and therefore serves
    // searches by day alone as well as by day and user.
    TTableDef table = {
        "Oferte",
        {
            // The day as yyyymmdd, from the first characters of IDUnicOferta
            {"CreatIn", Integer().Required().FilledFrom(
                            "CAST(SUBSTRING(IDUnicOferta, 1, 8) AS DECIMAL(8,0))")},
            {"CreatDe", WideText(70).Required()},
            {"InregistratDe", WideText(20).Required()},
            {"TrimisDe", WideText(30)},
            {"CodUnicOferta", Integer()},
            {"Container", WideText(60)}, // data container it was made with
            {"IDUnicClient", KeyText(20).Required()},
            {"Nume", WideText(100)},
            {"Nume2", WideText(100)},
            {"Nume3", WideText(100)},
            {"NrOferta", Integer()},
            {"Obs", WideMemo(2000)},
            {"DataCreare", DateTime()},
            {"DataInregistrare", DateTime()},
            {"DataModificare", DateTime()},
            {"Salvari", WideText(100000).Required().Default("")}, // a line for each save
            {"DataLivrare", DateTime()},
            {"DataMontaj", DateTime()},
            {"DataCreareMin", DateTime().FilledFrom("DataCreare")},
            // Marks hold the user's name, or "--- " and the name when they were taken back
            {"ComandaFerma", WideText(25)},
            {"DataComandaFerma", DateTime()},
            {"AprobatTehnic", WideText(25)},
            {"DataAprobatTehnic", DateTime()},
            {"TrecutInProductie", FixedFlag()},
            {"TrecutInProdDe", WideText(20)},
            {"DataTrecutInProd", DateTime()},
            {"StradaLivrare", WideText(100)},
            {"CodPostalLivrare", WideText(20)},
            {"OrasLivrare", WideText(40)},
            {"JudetLivrare", WideText(20)},
            {"TaraLivrare", WideText(20)},
            {"TotalSuprafata", Decimal(10)}, // square metres
            {"TotalFerestreUsi", Integer()},
            {"TotalFerestre", Integer()},
            {"TotalUsi", Integer()},
            {"TotalUsiBalcon", Integer()},
            {"TotalTermopane", Integer()},
            {"TotalPaneluri", Integer()},
            {"TotalPret", Number()},
            {"TotalPretVal", WideText(3)}, // its currency
            {"ProcentAdaus", Number()},
            {"ProcentRabat", Number()},
            {"ProcentRabat2", Number()},
            {"CodIntern", WideText(70)},
            {"CodIntern2", WideText(70)},
            // When it was made as yyyymmddhhnnsszzz, two letters and a digit
            {"IDUnicOferta", KeyText(20).Required()},
            {"NumeFisier", WideText(200)},
            {"CaleFisier", WideText(4096)},
            {"TotalRame", Integer()},
            {"CodClient", WideText(20)},
            {"CodPunctOfertare", WideText(20)},
            {"Dealer", WideText(30)},
            {"DZ_Cod", WideText(20)},
            {"CP_Cod", WideText(20)},
            {"FT_Cod", WideText(20)},
            {"Div1_Cod", WideText(20)},
            {"Label_Cod", WideText(20)},
        },
        {
            {"IDUnicOferta", "IDUnicOferta", true},
            {"CreatDe", "CreatDe"},
            {"CreatIn", "CreatIn,CreatDe"},
            {"IDUnicClient", "IDUnicClient"},
            {"CodIntern", "CodIntern"},
        },
    };
    AddColours(table);
    AddGroups(table);
    // The four lists are required and default to an empty text, so an offer without numbers has ""
    // and not null. Each has to fit into 255 characters, separators included.
    table.Add({
        {"DeschisDe", WideText(70)}, // the user who has it open: its lock
        {"DataDeschisDe", DateTime()},
        {"CodSetariMasini", WideText(50)},
        // Numbers separated by ","
        {"NrFisiereCNC", KeyText(255).Required().Default("")},
        {"CoduriUniceComanda", KeyText(255).Required().Default("")},
        {"CoduriCicluProd", KeyText(255).Required().Default("")},
        {"NrDispLivrare", KeyText(255).Required().Default("")},
    });
    return table;
}

// Keeps the bulky contents out of Oferte, so that listing offers does not read them. The row is
// found by the same IDUnicOferta. The limit of 10485760 bytes is 10 * 1024 * 1024, while the ten
// document columns from AddDocuments allow far more.
TTableDef TabelOferte2() {
    TTableDef table = {
        "Oferte2",
        {
            {"IDUnicOferta", KeyText(20).Required()},
            {"Fisier", Blob(10485760)}, // the order file
            {"CaleFisier", WideText(4096)},
            {"VarStatistica", Blob(10485760)},
        },
        {{"IDUnicOferta", "IDUnicOferta", true}},
    };
    AddDocuments(table);
    return table;
}

// Table and counter column share one name. The ID column has 20 characters, the length of
// IDUnicOferta.
TTableDef TabelCodUnicOferta() {
    return CounterTable("CodUnicOferta", "CodUnicOferta");
}

TTableDef TabelElemente() {
    // An element of several pieces takes consecutive codes: with PrimulCodUnicElement 501 and
    // NrBucTotalElement 3 it owns 501, 502 and 503. The first code may be null, the count may not.
    // The index leads with the offer, so the elements of one offer are read together and in the
    // order of their codes. As the largest 32-bit integer, 2147483647 sorts the order's
    // accessories behind every other position.
    return {
        "Elemente",
        {
            {"CodUnicOferta", Integer().Required()},
            {"IDUnicOferta", KeyText(20).Required()},
            {"PrimulCodUnicElement", Integer()}, // of its NrBucTotalElement codes
            {"NrBucTotalElement", Integer().Required()},
            {"PozitieParinteBaza", Integer().Required()}, // 2147483647 for the order's accessories
            {"SubPozitie", WideText(10).Required()},
            {"SubPozitie2", WideText(15).Required()},
            {"PozitieParinte", Integer()},
            {"PozitieElement", Integer()},
            // 1 panel, 2 window, 3 door, 4 balcony door, 5 accessory, 6 profile on a side,
            // 7 coupling profile, 8 glass unit
            {"Tip", Integer()},
            {"Cod_Mag", WideText(50)},
            {"Denumire", WideText(100).Required()},
            {"SerieProfile", WideText(50)},
            {"Culoare", WideText(100)},
            {"Pret", Number()},
            {"PretFinal", Number()},
            {"PretFinalMontaj", Number()},
            {"PretOfertare", Number()},
            {"PretOfertareMontaj", Number()},
            {"PretDesfasurat", Number()},
            {"PretDesfasuratMontaj", Number()},
            {"X", Number()},
            {"Y", Number()},
            {"Z", Number()},
            {"Grupa", WideText(50)},
            {"LivrarePeFer", FixedFlag()}, // delivered mounted on its window
            {"TipGeam", Integer()},
            {"TipImbColt", Integer()},
            {"ParamAcc", WideText(1000000)},
            {"ProcentRabatAcc", Number()},
            {"Obs", WideText(2000)},
            {"Amplasare", WideText(50)},
        },
        {{"IDUnicOferta", "IDUnicOferta,PrimulCodUnicElement"}},
    };
}

// Both consumption tables come from one shared definition and differ only in the name passed here,
// so a column changed there changes in both.
TTableDef TabelConsumElement() {
    return ElementConsumptionTable("ConsumElement");
}
TTableDef TabelConsumElementComplet() {
    return ElementConsumptionTable("ConsumElementComplet");
}
