#include "foundation/design-tables/tables.h"

using namespace column;

namespace {

/// Codes with their names, of which the visible ones are offered for choice.
TTableDef CodeList(const QString& name) {
    return {
        name,
        {{"Cod", WideText(20)}, {"Denumire", WideText(50)}, {"Vizibil", Flag().Filled("X")}},
        {{"Cod", "Cod", true}},
    };
}

TTableDef ColouredCodeList(const QString& name) {
    TTableDef table = CodeList(name);
    table.Columns.insert(table.Columns.end() - 1, {"RGB", Integer()});
    return table;
}

} // namespace

TTableDef TabelDealer() {
    return {
        "Dealer",
        {
            {"NrCheie", KeyText(20)}, // "?" when it has none
            {"CodPunctOfertare", WideText(20)},
            {"Dealer", WideText(30)},
            {"Nume", WideText(40)},
            {"email", WideText(100)},
            {"Tara", WideText(20)},
            {"Oras", WideText(40)},
            {"Adresa", WideText(60)},
            {"Tel", WideText(30)},
            {"Limba", WideText(20)},
            {"ZonaLivrare", WideText(30)},
        },
        {{"NrCheie", "NrCheie", true}},
    };
}

TTableDef TabelDepozitZonal() {
    return ColouredCodeList("DepozitZonal");
}
TTableDef TabelCentruProductie() {
    return ColouredCodeList("CentruProductie");
}
TTableDef TabelFurnizorTermopan() {
    return ColouredCodeList("FurnizorTermopan");
}
TTableDef TabelListaDiverse1() {
    return ColouredCodeList("ListaDiverse1");
}
TTableDef TabelLabelType() {
    return CodeList("LabelType");
}
TTableDef TabelTipuriFerestre() {
    return CodeList("TipuriFerestre");
}

TTableDef TabelLogo() {
    return {
        "Logo",
        {
            {"NrUnic", Integer()},
            {"Denumire", WideText(50)},
            {"Logo", Blob(10485760)},
            {"LogoXmm", Integer()},
            {"LogoYmm", Integer()},
            {"Subsol", WideMemo(4000)}, // footers
            {"Subsol2", WideMemo(4000)},
            {"ID", DateTime()}, // when the row was written
        },
        {{"NrUnic", "NrUnic", true}},
    };
}

TTableDef TabelIntInc() {
    return {
        "IntInc",
        {
            {"NrUnic", Integer()},
            {"Denumire", WideText(50)},
            {"Introducere", Blob(60000)},
            {"Incheiere", Blob(60000)},
        },
        {{"NrUnic", "NrUnic", true}},
    };
}

TTableDef TabelCoduriExProfile() {
    return {"CoduriExProfile", {{"Cod", WideText(30)}}, {{"Cod", "Cod", true}}};
}

TTableDef TabelSchimbCodGestiune() {
    return {
        "SchimbCodGestiune",
        {{"CodVechi", WideText(30)}, {"CodNou", WideText(30)}},
        {{"CodVechi", "CodVechi", true}},
    };
}

TTableDef TabelOVVer() {
    return {"OV_Ver", {{"Ver", Integer()}}, {}}; // major × 1000000 + minor × 1000 + release
}
