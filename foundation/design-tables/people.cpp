#include "foundation/design-tables/tables.h"

using namespace column;

TTableDef TabelClienti() {
    return {
        "Clienti",
        {
            {"CreatDe", WideText(70)},
            {"CodClient", WideText(20).Required().Default("")},
            {"CategorieClient", WideText(20)},
            {"IDUnicClient", KeyText(20).Required().Default("")},
            {"Titlu", WideText(20)},
            {"Nume1", WideText(100).Required().Default("")},
            {"Nume2", WideText(100)},
            {"Nume3", WideText(100)},
            {"Tel", WideText(20)},
            {"Mobil", WideText(20)},
            {"Fax", WideText(20)},
            {"eMail", WideText(100)},
            {"Strada", WideText(100)},
            {"CodPostal", WideText(20)},
            {"Oras", WideText(40)},
            {"Judet", WideText(20)},
            {"Tara", WideText(20)},
            {"DataCreare", DateTime()},
            {"CIF", WideText(20)},             // tax number
            {"NrRegCom", WideText(20)},        // trade-register number
            {"PersoanaJuridica", AnsiText(1)}, // "X": a company
        },
        {
            {"IDUnicClient", "IDUnicClient", true},
            {"CodClient", "CodClient"},
            {"CIF", "CIF"},
            {"Nume1", "Nume1"},
        },
    };
}

TTableDef TabelUsersList() {
    TTableDef table = {
        "UsersList",
        {
            {"Grupa", WideText(20)},
            {"UserName", WideText(70).Required()},
            {"Cod", WideText(10)},
            {"NumeIntreg", WideText(40)},
            {"Prenume", WideText(40)},
            {"Tel", WideText(40)},
            {"email", WideText(100)},
            {"Functie", WideText(30)},
            {"Dealer", WideText(30)},
            {"NrCheieVirtuala", Integer()},
            {"GrupaBazaDate", WideText(30)},
            {"ListaContainere", WideText(1000)}, // data containers
            {"FisierNesalvat", Blob(10485760)},
            {"Password", Blob(10485760)}, // enciphered, as is the one that replaces it
            {"NewPassword", Blob(10485760)},
            {"Dezactivat", Flag().Filled("")}, // may not log in
            {"Rights", Blob(10485760)},        // how older programs kept R0, R1 ...
        },
        {{"UserName", "UserName", true}},
    };
    for (int right = 0; right <= 43; ++right)
        table.Add({{QString("R%1").arg(right), Flag()}});
    return table.Add({
        {"UserNameTarkon", WideText(20)}, // the same person among the users of production tracking
        {"cdsFiltreOferte", Blob(10485760)}, // saved filters
        {"cdsFiltreComenzi", Blob(10485760)},
        {"cdsFiltreComenziEx", Blob(10485760)},
        {"FiltruObligOferte", WideText(200)}, // filters that the user can't switch off
        {"FiltruObligComenzi", WideText(200)},
        {"FiltruObligComenziEx", WideText(200)},
        {"SeriiPermise", WideText(5000)}, // profile series
        {"SetariTarkonWebServer", Blob(1000000)},
    });
}

TTableDef TabelUserSettings() {
    return {
        "UserSettings",
        {
            {"UserName", WideText(70)},
            {"Introducere", Blob(10485760)}, // texts before and behind the user's offers
            {"Incheiere", Blob(10485760)},
            {"Logo", Blob(10485760)},
            {"LogoXmm", Integer()},
            {"LogoYmm", Integer()},
            {"Subsol", WideMemo(4000)}, // footers
            {"Subsol2", WideMemo(4000)},
            {"DataFisLogo", DateTime()},
            {"EmailPersCFU", WideText(100)}, // where order files are sent from
            {"ReplayTo", WideText(40)},
        },
        {{"UserName", "UserName", true}},
    };
}

TTableDef TabelVariabile() {
    return {
        "Variabile",
        {{"Cod", AnsiText(30).Fixed()}, {"Valoare", WideText(250).Fixed()}},
        {{"Cod", "Cod", true}},
    };
}
