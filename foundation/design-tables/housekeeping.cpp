/*
 * Defines three supporting tables: local settings with their first rows, descriptions of
 * additional order columns, and a log of actions. Each function builds a fresh definition and
 * touches no database. DesignTables collects the results.
 */
#include "foundation/design-tables/tables.h"
#include "foundation/schema/common_tables.h"

using namespace column;

TTableDef TabelSetariDateLoc() {
    TTableDef table = SettingsTable("SetariDateLoc");
    // Each text begins at the column list, so the insert command and the table name have to be put
    // before it. The columns named here must exist in what SettingsTable returns, and values stand
    // in ValBool or ValStr according to their kind.
    table.FirstRows = {
        "(Categorie, Denumire, ValBool) VALUES('Unicode', 'TransformareOK', 'X')",
        "(Categorie, Denumire, ValStr) VALUES('MySQL', 'DefaultENGINE', 'InnoDB')",
        "(Categorie, Denumire, ValStr) VALUES('MySQL', 'CurrentENGINE', 'InnoDB')",
    };
    return table;
}

// A row describes one column by name, type and length, and its flags tell in which order tables it
// is present, copied or editable. The data is thus about columns of other tables, and Nume is the
// key that identifies them.
TTableDef TabelCampuriSupOfCom() {
    return {
        "CampuriSupOfCom",
        {
            {"Nume", KeyText(50)}, // of its column
            {"Descriere", WideText(100)},
            {"Tip", KeyText(30)}, // "String", "Integer", "Decimal", "Date" ...
            {"Lungime", Integer()},
            {"VizibilInOferte", FixedFlag()}, // the tables that have it
            {"VizibilInComenzi", FixedFlag()},
            {"VizibilInComenziEx", FixedFlag()},
            {"SeCopiazaDinOferteInCom", FixedFlag()},
            {"SeCopiazaDinComInComEx", FixedFlag()},
            {"EditabilInOferte", FixedFlag()},
            {"EditabilInCom", FixedFlag()},
            {"EditabilInComEx", FixedFlag()},
            {"ListaValori", Blob(50000)}, // a packet of codes and names
            {"DoarListaValori", FixedFlag()},
            {"SiPentruGalerix", FixedFlag()},
            {"DataSiUserModif", FixedFlag()}, // two more columns tell who changed it, and when
            {"UtilizatoriEditare", WideText(10000)}, // a user on each line
            {"UtilizatoriVizualizare", WideText(10000)},
            // Where its value comes from, and goes to
            {"ParametriAccesorii", WideText(200)},
            {"ListaOptiuniSel", WideText(200)},
            {"VariabilaRaport", WideText(100)},
            {"VarFormarePret", WideText(100)},
            {"FuncPostProcesare", WideText(100)},
        },
        {{"Nume", "Nume", true}},
    };
}

// PeriodOfTable puts this table under Month. The order is named both by number and by
// IDUnicOferta, and both may stay empty, since neither is Required.
TTableDef TabelActiuni() {
    return {
        "Actiuni",
        {
            {"NrInreg", Counter()},
            {"UserName", WideText(70)},
            {"Data", DateTime()},
            {"Actiune", WideText(50)},
            {"CodUnicOferta", Integer()},
            {"CodUnicComanda", Integer()},
            {"IDUnicOferta", KeyText(20)},
            {"CodIntern", WideText(70)},
            {"CodIntern2", WideText(70)},
            {"NumeFisier", WideText(200)},
            {"Obs", WideText(100)},
        },
        {{"NrInreg", "NrInreg", true}},
    };
}
