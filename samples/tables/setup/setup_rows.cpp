/*
 * Fills the tables that configure the workstations, the inspection questions, the browser pages
 * and the hand-helds. Each table has a list of columns, where a function computes the value from a
 * source record, and the writer goes through that list for each record. These rows are only
 * collected, so the caller has to flush the writer. The common settings bypass it and go straight
 * to the connection.
 */
#include "samples/tables/setup/setup_rows.h"

#include "samples/tables/setup/browser_layouts.h"
#include "tracking/schema/settings.h"

namespace sample {

namespace {

// Swaps the red and the blue byte and leaves green in place: 0x123456 becomes 0x563412. The top
// byte isn't masked, so the colour must fit in 24 bits.
int StoredColour(int rgb) {
    return (rgb & 0xFF) << 16 | (rgb & 0xFF00) | rgb >> 16;
}

/// How a workstation is set up. Lists of numbers name the columns Img2, Tab2 ... that it shows.
struct TPostSetup {
    // Also the place in Posts(), counted from 1: name and colour are read at Cod - 1, so that list
    // has to be in the order of the codes, without gaps.
    int Cod;
    // A 5 in either field sets NrDocAcc, and a 4 in the first sets NrDocTerm. PostDepozit, with 1
    // and 5, therefore gets NrDocAcc but no NrDocTerm.
    int TipCitiri, TipCitiri2;
    const char* CoduriManopere;
    // Each workstation in the table below has either codes in CoduriManopere or minutes here, not
    // both.
    double MinuteManopera;
    const char* NrImg;
    const char* NrTab;
    const char* NrText;
    const char* NrDocFer;
    const char* NrIntreb;
};

constexpr TPostSetup Setups[] = {
    {PostDebitare, 1, 0, "MAN.DEB", 0, "1,2", "1,4", "2", "1", ""},
    {PostPrelucrare, 3, 0, "", 4, "2,1", "1", "2", "", ""},
    {PostSudare, 2, 0, "MAN.SUD", 0, "1,2", "1,4", "2", "1", ""},
    {PostDebavurare, 2, 0, "", 3, "1", "", "", "", ""},
    {PostFeronerie, 1, 0, "MAN.FER", 0, "1,3", "2", "1,2", "2,1", ""},
    {PostTermopane, 4, 0, "", 2, "1,4", "5", "3", "", ""},
    {PostGeamuire, 1, 0, "MAN.GEA", 0, "1,4", "5", "1,2,3", "1,3", ""},
    {PostControl, 1, 0, "MAN.CTC", 0, "1,3,4", "2,3", "1,2,3,20", "1,2,3", "1,2,3"},
    {PostAccesorii, 5, 0, "", 6, "1", "3", "1,2", "", ""},
    {PostDepozit, 1, 5, "MAN.AMB", 0, "1", "3", "1,20", "1", ""},
    {PostIncarcare, 1, 5, "", 2, "1", "3", "1", "", ""},
    {PostRemediere, 1, 2, "", 20, "1,2,3,4", "1,2", "1,2,3,20", "1,2", ""},
};

using TSetup = const TPostSetup&;

// Built on the first call and then shared, as WriteSetup asks for it again with each workstation.
// UtilizatoriPermisi gives a null text except at PostControl, which the writer stores as NULL,
// while the "" of other columns stays an empty text.
const TColumnValues<TPostSetup>& PostColumns() {
    static const TColumnValues<TPostSetup> columns = {
        {"Cod", [](TSetup setup) { return setup.Cod; }},
        {"Nume", [](TSetup setup) { return Posts()[setup.Cod - 1].Nume; }},
        {"Culoare", [](TSetup setup) { return StoredColour(Posts()[setup.Cod - 1].Culoare); }},
        {"TipCitiri", [](TSetup setup) { return setup.TipCitiri; }},
        {"TipCitiri2", [](TSetup setup) { return setup.TipCitiri2; }},
        {"MinuteLogout", [](TSetup setup) { return setup.Cod == PostControl ? 10 : 0; }},
        {"CoduriManopere", [](TSetup setup) { return setup.CoduriManopere; }},
        {"MinuteManopera", [](TSetup setup) { return setup.MinuteManopera; }},
        {"UtilizatoriPermisi",
         [](TSetup setup) {
             // Admin has to be on a list like anybody else, to set its workstation up.
             return setup.Cod == PostControl ? InspectorNames().join("\r\n") + "\r\nAdmin"
                                             : QString();
         }},
        {"TexteDefect",
         [](TSetup) {
             // A list in a single value: four lines, the same for every workstation.
             return "Zgârietură pe profil\r\nGeam ciobit\r\nFeronerie lipsă\r\nDimensiune greșită";
         }},
        {"NrImg", [](TSetup setup) { return setup.NrImg; }},
        {"NrTab", [](TSetup setup) { return setup.NrTab; }},
        {"NrText", [](TSetup setup) { return setup.NrText; }},
        {"NrDocFer", [](TSetup setup) { return setup.NrDocFer; }},
        {"NrDocAcc",
         [](TSetup setup) { return setup.TipCitiri == 5 || setup.TipCitiri2 == 5 ? "1" : ""; }},
        {"NrDocTerm", [](TSetup setup) { return setup.TipCitiri == 4 ? "1" : ""; }},
        {"NrIntreb", [](TSetup setup) { return setup.NrIntreb; }},
        {"LocatiiCcvBandou", [](TSetup setup) { return setup.Cod == PostFeronerie ? "X" : ""; }},
    };
    return columns;
}

struct TQuestion {
    // PostControl, the only workstation with a filled NrIntreb, lists these numbers.
    int Numar;
    const char* Intrebare;
    // The possible answers, one on each line.
    const char* Raspunsuri;
};
constexpr TQuestion Questions[] = {
    {1, "Cercevelele se închid ușor?", "Da\r\nReglate acum\r\nNu"},
    {2, "Geamul este curat și fără zgârieturi?", "Da\r\nCurățat acum\r\nNu"},
    {3, "Orificiile de scurgere sunt deschise?", "Da\r\nNu"},
};

void WriteQuestions(TRowWriter& writer, const QString& table) {
    using TRow = const TQuestion&;
    const TColumnValues<TQuestion> columns = {
        {"Numar", [](TRow row) { return row.Numar; }},
        {"Intrebare", [](TRow row) { return row.Intrebare; }},
        {"Raspunsuri", [](TRow row) { return row.Raspunsuri; }},
    };
    for (const TQuestion& question : Questions)
        writer.Add(table, columns, question);
}

/// Each workstation has a page in the browser, under the code of its computer.
void WriteBrowserConfigurations(TRowWriter& writer, const QString& table) {
    using TRow = const TPostInfo&;
    // Flags are "X" or an empty text. Urmarire_ListaAcc compares codes by size, so a workstation
    // numbered after PostDepozit gets it as well.
    const TColumnValues<TPostInfo> columns = {
        {"Cod", [](TRow post) { return "P" + QString::number(post.Cod); }},
        {"Denumire", [](TRow post) { return post.Nume; }},
        {"Post", [](TRow post) { return post.Cod; }},
        {"Forma", [](TRow post) { return BrowserLayout(post.Cod); }},
        {"DoiUtilizatoriSimultan", [](TRow post) { return post.Cod == PostFeronerie ? "X" : ""; }},
        {"BufferFerIntrePosturi_NrPost",
         [](TRow post) { return post.Cod == PostGeamuire ? int(PostFeronerie) : 0; }},
        {"PrefixModifText20", [](TRow post) { return post.Cod == PostControl ? "CTC: " : ""; }},
        {"Urmarire_PosturiFinalFer", [](TRow) { return "1,5,7,8,10,11"; }},
        {"Urmarire_PosturiFinalAcc", [](TRow) { return "9,10"; }},
        {"Urmarire_ListaOf", [](TRow) { return "X"; }},
        {"Urmarire_ListaDesenFer", [](TRow) { return "X"; }},
        {"Urmarire_DetaliiFer", [](TRow) { return "X"; }},
        {"Urmarire_ListaAcc", [](TRow post) { return post.Cod >= PostDepozit ? "X" : ""; }},
    };
    // Goes through Posts() and not Setups, so a workstation gets its page even without a row
    // there.
    for (const TPostInfo& post : Posts())
        writer.Add(table, columns, post);
}

/// What a hand-held is for, with the names of the screens that it offers.
struct THandHeld {
    const char* Cod;
    const char* Denumire;
    int Post;
    // Names have to match the list in WriteHandHelds exactly; one that isn't in it is dropped
    // without an error.
    QStringList Screens;
};

void WriteHandHelds(TRowWriter& writer, const QString& table) {
    // Each of these is also the name of a column in the table, so the table has to have them all.
    const QStringList screens = {"InregLocatie",     "InregLocatieCadru", "InregLocatieProfil",
                                 "CrearePachet",     "ContinutPachet",    "LivrareDupaNumar",
                                 "LivrareDupaGrupa", "LocatiiComanda",    "GestiuneResturiDinOpti",
                                 "LocatiiTocCcv"};
    // TOATE offers every screen. RESTURI gets an "X" under GestiuneResturiDinOpti and an empty
    // text under the other nine.
    const THandHeld handHelds[] = {
        {"TOATE", "Șef de secție", PostDepozit, screens},
        {"DEPOZIT",
         "Depozit produse finite",
         PostDepozit,
         {"InregLocatie", "CrearePachet", "ContinutPachet", "LocatiiComanda"}},
        {"LIVRARE",
         "Încărcare camioane",
         PostIncarcare,
         {"ContinutPachet", "LivrareDupaNumar", "LivrareDupaGrupa"}},
        {"RESTURI", "Resturi de profile", PostDebitare, {"GestiuneResturiDinOpti"}},
        {"SECTIE",
         "Cadre și profile în secție",
         PostSudare,
         {"InregLocatieCadru", "InregLocatieProfil", "LocatiiTocCcv"}},
    };
    using TRow = const THandHeld&;
    TColumnValues<THandHeld> columns = {
        {"Cod", [](TRow row) { return row.Cod; }},
        {"Denumire", [](TRow row) { return row.Denumire; }},
        {"Post", [](TRow row) { return row.Post; }},
    };
    // Adds a column for each screen to the three fixed ones, 13 in all. Every hand-held fills all
    // of them, so its rows share one statement.
    for (const QString& screen : screens)
        columns.push_back(
            {screen, [screen](TRow row) { return row.Screens.contains(screen) ? "X" : ""; }});
    for (const THandHeld& handHeld : handHelds)
        writer.Add(table, columns, handHeld);
}

} // namespace

// PostColumns reads its values from Setups and Posts() together, while the pages and hand-helds
// have sources of their own.
void WriteSetup(TRowWriter& writer, const TOVTarkonTableNames& names) {
    for (const TPostSetup& setup : Setups)
        writer.Add(names.Posturi, PostColumns(), setup);
    WriteQuestions(writer, names.IntrebariFormular);
    WriteBrowserConfigurations(writer, names.ConfigClientSrv);
    WriteHandHelds(writer, names.ConfigPocklet);
}

// Writes at once, so the settings table must already exist when this is called.
void WriteCommonSettings(TDbConnection& connection, const TOVTarkonTableNames& names) {
    const auto write = [&](const QString& name, const QString& value) {
        TTrackingSetting{"TalloxSrv", name}.Write(connection, names, value);
    };
    write("DefaultClientLang", "English");
    // Whoever reads at the second one has passed the first.
    write("ListaPosturiAuto", QString("%1,%2").arg(PostDebavurare).arg(PostFeronerie));
}

} // namespace sample
