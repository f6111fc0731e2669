#include "foundation/schema/common_tables.h"
#include "tracking/schema/tables.h"

using namespace column;

namespace {

TTableDef Utilizatori(const QString& name) {
    return {
        name,
        {
            {"ID", Counter()},
            {"UserName", WideText(20).Required()}, // as workstations write it into the read rows
            {"NumeIntreg", WideText(40)},
            // A badge's code is PrefixLogin followed by the password, so a user without a password
            // has no badge. Parola is HMAC-SHA-256 of the whole code under the installation's salt:
            // 64 hexadecimal digits. Anything else is a clear password of an older program, which
            // stays until it is edited.
            {"PrefixLogin", WideText(20)},
            {"Parola", WideText(64)},
            // Columns of the summaries that the user may change, one a line
            {"CampuriModifCentrCicluri", WideMemo(4000)},
            {"CampuriModifCentrComenzi", WideMemo(4000)},
        },
        {{"ID", "ID", true}, {"UserName", "UserName", true}},
        // The administrator's first login is without a password.
        {"(UserName) VALUES ('Admin')"},
    };
}

TTableDef Posturi(const QString& name) {
    TTableDef table = {
        name,
        {
            {"Cod", Integer().Required()}, // the workstation's number, 1 to 20
            {"Nume", WideText(50)},
            {"Culoare", Integer()}, // 0x00BBGGRR
            // What is read here: 0 nothing in particular, 1 windows, 2 frames, 3 single profiles,
            // 4 glass units, 5 accessories
            {"TipCitiri", Integer()},
            {"TipCitiri2", Integer()},
            {"MinuteLogout", Integer()}, // idle minutes before the user is logged off; 0 for never

            // Labour: the articles of the element's consumption that are done here, one a line, or
            // else the minutes of a piece
            {"CoduriManopere", WideMemo(4000)},
            {"MinuteManopera", Number()},
            {"FiltruCitiri", WideText(1000)}, // condition on the rows that the counters count

            {"UtilizatoriPermisi", WideMemo(4000)}, // one a line; empty for all
            {"BlocarePeUtilizator", FixedFlag()},   // "X": a read belongs to its user
            {"TexteDefect", WideMemo(4000)},        // texts for DEFECT1, DEFECT2 ..., one a line

            // What is shown of an element that was read: numbers separated by ",", such as "2,5"
            // for the columns Tab2 and Tab5. Documents are apart for windows, accessories, glass
            // units.
            {"NrImg", AnsiText(100)},
            {"NrTab", AnsiText(100)},
            {"NrText", AnsiText(100)},
            {"NrDocFer", AnsiText(100)},
            {"NrDocAcc", AnsiText(100)},
            {"NrDocTerm", AnsiText(100)},
            {"NrIntreb", AnsiText(100)},       // questions to answer at each read
            {"LocatiiCcvBandou", FixedFlag()}, // "X": also where sashes and mullions lie
            {"CoduriTabPr", WideMemo(4000)},

            // Margins of the documents, a line for each: left, right, top and bottom with blanks
            {"DocFerBorder", WideMemo(4000)},
            {"DocAccBorder", WideMemo(4000)},
            {"DocTermBorder", WideMemo(4000)},
            {"cdsTexteSup", Blob(1000000)}, // texts printed on documents: a dataset packet
        },
        {{"Cod", "Cod", true}},
    };
    for (int i = 1; i <= 3; ++i)
        table.Add(
            {{QString("TextLabel%1").arg(i), WideMemo(4000)},  // a label in a printer's language
             {QString("TipLimbajImpr%1").arg(i), Integer()}}); // which one
    return table;
}

TTableDef IntrebariFormular(const QString& name) {
    return {
        name,
        {
            {"Numar", Integer().Required()}, // 1 to 20: answers go into Raspuns1 ... Raspuns20
            {"Intrebare", WideText(1000)},
            {"Raspunsuri", WideMemo(4000)}, // possible answers, one a line
        },
        {{"Numar", "Numar", true}},
    };
}

TTableDef ConfigClientSrv(const QString& name) {
    return {
        name,
        {
            {"Cod", WideText(20).Required()},
            {"Denumire", WideText(100)},
            {"Post", Integer()},
            {"ExVizualizare", Flag()},    // hidden from choice
            {"Forma", WideMemo(1000000)}, // layout of the page: XML
            {"DoiUtilizatoriSimultan", Flag()},
            {"FisierSunetOK", WideText(200)}, // sound of a registered read
            // Windows read at this earlier workstation and not yet here
            {"BufferFerIntrePosturi_NrPost", Integer()},
            {"BufferFerIntrePosturi_Statie", WideText(20)},
            {"PrefixModifText20", WideText(50)},
            // What the tracking frame shows; workstations shown as final are separated by ","
            {"Urmarire_PosturiFinalFer", WideText(200)},
            {"Urmarire_PosturiFinalAcc", WideText(200)},
            {"Urmarire_ListaOf", Flag()},
            {"Urmarire_ListaDesenFer", Flag()},
            {"Urmarire_DetaliiFer", Flag()},
            {"Urmarire_ListaAcc", Flag()},
            {"RaportOpti_RaportSecundar", Flag()}, // the optimisation's second report
        },
        {{"Cod", "Cod", true}},
    };
}

TTableDef ConfigPocklet(const QString& name) {
    return {
        name,
        {
            {"Cod", WideText(20).Required()},
            {"Denumire", WideText(100)},
            {"Post", Integer()},
            {"ExVizualizare", Flag()}, // hidden from choice
            // The screens that the hand-held offers
            {"InregLocatie", Flag()},
            {"InregLocatieCadru", Flag()},
            {"InregLocatieProfil", Flag()},
            {"CrearePachet", Flag()},
            {"ContinutPachet", Flag()},
            {"LivrareDupaNumar", Flag()},
            {"LivrareDupaGrupa", Flag()},
            {"LocatiiComanda", Flag()},
            {"GestiuneResturiDinOpti", Flag()},
            {"LocatiiTocCcv", Flag()},
        },
        {{"Cod", "Cod", true}},
    };
}

TTableDef DispLivrare(const QString& name) {
    return {
        name,
        {
            {"Numar", Integer().Required()},
            {"Grupa", Integer()}, // delivery orders that are loaded together
            {"Creat", DateTime()},
            {"CreatIn", Integer()},    // the same day as yyyymmdd
            {"CreatDe", WideText(70)}, // user of the design program
            {"Livrat", DateTime()},
            // The transport. An element is loaded when its Locatie is this.
            {"CodTransport", WideText(20)},
            {"AddFromDevice", Flag()}, // hand-helds may add elements that are in no delivery order
            {"Observatii", WideMemo(4000)},
        },
        {{"Numar", "Numar", true}, {"Grupa", "Grupa"}, {"CreatIn", "CreatIn"}},
    };
}

TTableDef IDUnicOferta(const QString& name) {
    return {
        name,
        {
            {"IDUnicOferta", KeyText(20).Required()},
            // Of the order's export: 0 not sent yet, 200 sent, 500 refused by the other server
            {"StareExport", Integer().Required().Default("0")},
        },
        {{"IDUnicOferta", "IDUnicOferta", true}, {"StareExport", "StareExport"}},
    };
}

TTableDef ExportWndCode(const QString& name) {
    return {
        name,
        {
            {"ID", Counter()},
            {"AnOferta", Integer().Required()}, // year of the order's tables
            {"IDUnicOferta", KeyText(20).Required()},
            {"CodUnicElement", Integer().Required()},
        },
        {{"ID", "ID", true}},
    };
}

/// The summaries themselves.
TTableDef ListaCentr(const QString& name) {
    return {
        name,
        {
            {"Numar", Counter()},
            {"DataExecutie", DateTime()},
            {"ID", AnsiText(20)}, // a unique text, by which the number of a new row is read back
            {"UltimulRefresh", DateTime()}, // when the totals of its lines were counted
        },
        {{"Numar", "Numar", true}, {"ID", "ID"}},
    };
}

/// The lines of the summaries; the columns that CampuriCentr tells come behind these.
TTableDef CentrComenzi(const QString& name) {
    return {
        name,
        {
            {"Numar", Integer().Required()}, // of the summary
            {"CodUnicComanda", Integer().Required()},
            {"CodUnicOferta", Integer()},
            {"NumeFisier", WideText(200)},
        },
        {{"Numar", "Numar,CodUnicComanda", true}, {"CodUnicComanda", "CodUnicComanda"}},
    };
}

TTableDef CentrCicluriProd(const QString& name) {
    return {
        name,
        {
            {"Numar", Integer().Required()}, // of the summary
            {"CodCicluProd", Integer().Required()},
        },
        {{"Numar", "Numar,CodCicluProd", true}, {"CodCicluProd", "CodCicluProd"}},
    };
}

/// The columns that an installation adds to the lines of its summaries.
TTableDef CampuriCentr(const QString& name) {
    return {
        name,
        {
            {"Nume", AnsiText(50).Required()}, // of the column
            {"Ordine", Integer()},
            {"Tip", AnsiText(30)}, // String, Binary, Integer, Decimal, Date, DateTime or Boolean
            {"Lungime", Integer()},
            // A column that counts: in Ferestre, Rame, ProfileUnice, Termopan or Accesorii; what,
            // as NumarTotal or OreCititePerTotal; read at which workstation
            {"Contor_TabelSursa", AnsiText(30)},
            {"Contor_Tip", AnsiText(30)},
            {"Contor_Post", Integer()},
            {"Contor_Filtru", WideText(1000)},
        },
        {{"Nume", "Nume", true}},
    };
}

/// One row: major × 1000000 + minor × 1000 + release.
TTableDef Ver(const QString& name) {
    return {name, {{"Ver", Integer().Required()}}, {}};
}

} // namespace

std::vector<TTableDef> FixedTables(const TOVTarkonTableNames& names) {
    return {
        SettingsTable(names.Setari),
        Utilizatori(names.Utilizatori),
        Posturi(names.Posturi),
        IntrebariFormular(names.IntrebariFormular),
        ConfigClientSrv(names.ConfigClientSrv),
        ConfigPocklet(names.ConfigPocklet),
        DispLivrare(names.DispLivrare),
        IDUnicOferta(names.IDUnicOferta),
        ExportWndCode(names.ExportWndCode),
        ListaCentr(names.ListaCentrComenzi),
        CentrComenzi(names.CentrComenzi),
        CampuriCentr(names.CampuriCentrComenzi),
        ListaCentr(names.ListaCentrCicluriProd),
        CentrCicluriProd(names.CentrCicluriProd),
        CampuriCentr(names.CampuriCentrCicluriProd),
        Ver(names.Ver), // the last: a database that has it counts as whole
    };
}
