/*
 * Keeps one plan per glass in ListaGeamuri and flattens those plans into four in-memory tables for
 * reports. Loading replaces the list but leaves the tables alone; the two CreazaTabel methods
 * empty the tables and fill them again. IndiceCod and IndiceCoala in the rows are positions in
 * ListaGeamuri and in a glass's Opti, the same indexes Tipareste takes, so rows built before the
 * list changed may point at another sheet. The two CreazaTabel methods also store the display
 * flags that the drawing reads later.
 */
#include "engine/plans/glass/glass_plans.h"

#include "engine/plans/glass/saved_glass_plan.h"
#include "foundation/data/editing.h"
#include "foundation/translation/messages.h"
#include "platform/settings/ini_file.h"

namespace {

using enum TFieldKind;

// Shared by the table of units and the table of panes, so that a row of one can serve as the
// pattern for a row of the other. ListPane gives its values by position, so a column moved or
// inserted here must move there too.
TFieldDefs ColumnsOfPanes() {
    return {{"NrCrt", Int32},
            {"Fata", String, 10},
            {"NumeCom", WideString, 50},
            {"Descriere", WideString, 20},
            {"Descriere2", WideString, 20},
            {"X", Int32},
            {"Y", Int32},
            {"DenTermopan", WideString, 50},
            {"FormaNereg", String, 1},
            {"NrComanda", WideString, 20},
            {"CodCicluProd", Int32},
            {"CodBare", String, 14},
            {"CodDist1", WideString, 30},
            {"CodDist2", WideString, 30},
            {"CodGeam1", WideString, 30},
            {"CodGeam2", WideString, 30},
            {"CodGeam3", WideString, 30}};
}

// Must run before anything is appended, since the columns exist from here on. The change log is
// off: the rows are rebuilt for each listing and have no edits to undo.
void CreateTable(TClientDataSet& table, const TFieldDefs& columns) {
    table.FieldDefs() = columns;
    table.CreateDataSet();
    table.SetLogChanges(false);
}

/// The values stand in the order of the columns.
void AppendPlanRow(TDataSet& table, const QVariantList& values) {
    table.Append();
    // Runs over the values, not the columns: a shorter list leaves the last columns unset, and a
    // longer one would ask for a field that is not there.
    for (int i = 0; i < values.size(); ++i)
        table.Field(i).SetValue(values[i]);
    table.Post();
}

} // namespace

// FRS is kept as a reference, so the texts must outlive this object. The column orders below are
// tied by position to the value lists in ListSheets, ListPane and ListOffcuts.
TPanluxBaza::TPanluxBaza(const TOVTrsStringsV2& texts) : FRS(texts) {
    CreateTable(cdsPanlux, {{"Cod", WideString, 20},
                            {"Denumire", WideString, 50},
                            {"IndiceCod", Int32},
                            {"IndiceCoala", Int32},
                            {"Dimensiuni", WideString, 20},
                            {"CoalaNr", WideString, 20},
                            {"CodRest", WideString, 20},
                            {"NrOpti", Int32},
                            {"Data", DateTime}});
    CreateTable(cdsListaTermopane, ColumnsOfPanes());
    CreateTable(cdsListaGeamuri, ColumnsOfPanes());
    // CodRest is a number here, while in cdsPanlux it is a text that already carries its
    // translated label.
    CreateTable(cdsListaCapeti, {{"X", Int32},
                                 {"Y", Int32},
                                 {"CodRest", Int32},
                                 {"CodGeam", WideString, 30},
                                 {"DenGeam", WideString, 50},
                                 {"IndiceCod", Int32},
                                 {"IndiceCoala", Int32},
                                 {"NrOpti", Int32}});
}

// A glass is recognised by its code alone, so den and sursaGeam count just for the first pane of a
// code and are ignored afterwards. The answer refers into ListaInit; complete it before adding
// another pane, which may move the list's elements.
PanluxBaza::TDeOptimizat& TPanluxBaza::AdaugaGeamLaListaInit(const QString& cod, const QString& den,
                                                             TSursaGeam sursaGeam,
                                                             const PanluxBaza::TDeOptimizat& pane) {
    auto glass = std::ranges::find(ListaGeamuri, cod, &TGeamOpti::Cod);
    if (glass == ListaGeamuri.end()) {
        // Inserting may move the list, which would leave the old iterator dangling, so the one
        // that emplace answers takes its place.
        glass = ListaGeamuri.emplace(glass);
        glass->Cod = cod;
        glass->Denumire = den;
        glass->SursaGeam = sursaGeam;
    }
    return glass->ListaInit.emplace_back(pane);
}

// The entry and its ListaInit stay, so the positions of the other glasses do not shift and the
// panes can be planned again. A position outside the list is ignored.
void TPanluxBaza::FreeListaGeamuriOpti(int pozitie) {
    if (pozitie < 0 || pozitie >= std::ssize(ListaGeamuri))
        return;
    ListaGeamuri[pozitie].Opti.clear();
    ListaGeamuri[pozitie].ClearMeasures();
}

void TPanluxBaza::ClearAll() {
    ListaGeamuri.clear();
    EmptyTables();
    FListaNumereOpti.clear();
}

// Empty content is left out silently, content of an unknown version with a message; both make the
// answer false. Three plans of which one is empty and one unknown give a list of 1, one message
// and false. Positions in ListaGeamuri therefore need not match those in `plans`. When a damaged
// plan raises, the plans read before it stay in the list.
bool TPanluxBaza::IncarcaListaOptimizari(const std::vector<QByteArray>& plans) {
    ListaGeamuri.clear();
    for (const QByteArray& content : plans) {
        if (std::optional<TGeamOpti> glass = ReadOptimizare(content))
            ListaGeamuri.push_back(std::move(*glass));
        else if (!content.isEmpty() && DoShowMessage)
            DoShowMessage("Versiune de optimizare neconoscuta!");
    }
    return ListaGeamuri.size() == plans.size();
}

// Goes through the list loader, so this single plan also replaces the whole list; whether it was
// read shows just in ListaGeamuri being empty or not.
void TPanluxBaza::IncarcaOptimizareaDinTabel(const TDataSet& dataSet) {
    IncarcaListaOptimizari({dataSet.FieldByName("Opti").AsBytes()});
}

void TPanluxBaza::EmptyTables() {
    for (TClientDataSet* table :
         {&cdsPanlux, &cdsListaTermopane, &cdsListaGeamuri, &cdsListaCapeti})
        table->EmptyDataSet();
}

// Callers make sure that the glass exists. Stock sheets and offcuts are numbered apart, while the
// index runs over both: stock, offcut, stock gives the indexes 0, 1, 2 and the numbers 1, 1, 2.
void TPanluxBaza::ListSheets(int glass) {
    const TGeamOpti& geam = ListaGeamuri.at(glass);
    int sheets = 0, offcuts = 0;
    for (const PanluxBaza::TOptimizat& sheet : geam.Opti) {
        // Taken before either counter is raised below, so that it equals the sheet's position in
        // Opti.
        const int index = sheets + offcuts;
        const QString size = QString("%1: %2x%3")
                                 .arg(sheet.Coala ? FRS.rsCoala : FRS.rsRest)
                                 .arg(sheet.X)
                                 .arg(sheet.Y);
        const QString number = sheet.Coala ? FRS.rsNrCoala + QString::number(++sheets)
                                           : FRS.rsNrRest + QString::number(++offcuts);
        const QString code = FRS.rsCodRest + QString("(%1)").arg(sheet.CodRest);
        // A stock sheet gets no offcut code, and a plan without a valid date gets a null rather
        // than an invalid date.
        AppendPlanRow(cdsPanlux, {geam.Cod, geam.Denumire, glass, index, size, number,
                                  sheet.Coala ? QVariant() : code, geam.NrOpti,
                                  geam.DataOpti.isValid() ? geam.DataOpti : QVariant()});
    }
}

// Needs the index on NrCrt that CreazaTabelToateOptimizarile sets. The first pane of a number
// creates the unit's row; later ones just add their letter, so panes A and B of number 7 make one
// row with "AB".
void TPanluxBaza::ListPane(const PanluxBaza::TDeOptimizat& pane) {
    // A null letter becomes an empty text, so that joining it to the others adds no zero
    // character.
    const QString letter = pane.Fata.isNull() ? QString() : QString(pane.Fata);
    if (cdsListaTermopane.FindKey({pane.NrCrt})) {
        TField& letters = cdsListaTermopane.FieldByName("Fata");
        cdsListaTermopane.Edit();
        letters.SetValue(QString(letters.AsString() + letter));
        cdsListaTermopane.Post();
    } else {
        AppendPlanRow(cdsListaTermopane,
                      {pane.NrCrt, letter, pane.NumeCom, pane.Descriere, pane.Descriere2, pane.X,
                       pane.Y, pane.DenTermopan, pane.FormaNereg, pane.NrComanda, pane.CodCicluProd,
                       pane.CodBare, pane.CodDist1, pane.CodDist2, pane.CodGeam1, pane.CodGeam2,
                       pane.CodGeam3});
    }
    // In both branches the unit's row is the current one by now, and the pane's row is made from
    // it with the pane's own letter instead of the collected ones.
    AdaugaInregistrareCopie(cdsListaTermopane, cdsListaGeamuri, {{"Fata", letter}});
}

void TPanluxBaza::ListOffcuts(int glass) {
    const TGeamOpti& geam = ListaGeamuri[glass];
    for (int sheet = 0; sheet < std::ssize(geam.Opti); ++sheet) {
        for (const PanluxBaza::TPasTaiere& step : geam.Opti[sheet].PasTaiere) {
            // A step without a pane is a leftover, and the glass's own settings decide whether it
            // is big enough to keep. The rest is waste and is not listed.
            if (!step.Geam && geam.Setari.IsOffcut(step.X, step.Y)) {
                AppendPlanRow(cdsListaCapeti, {step.X, step.Y, step.CodRest, geam.Cod,
                                               geam.Denumire, glass, sheet, geam.NrOpti});
            }
        }
    }
}

// The flags change nothing in the tables; they wait for Tipareste. An index outside the list
// leaves all four tables empty.
void TPanluxBaza::CreazaTabelOptimizare(int indexLista, bool afiseazaCoord, bool afiseazaDim) {
    swAfiseazaCoord = afiseazaCoord;
    swAfiseazaDim = afiseazaDim;
    EmptyTables();
    if (indexLista >= 0 && indexLista < std::ssize(ListaGeamuri))
        ListSheets(indexLista);
}

void TPanluxBaza::CreazaTabelToateOptimizarile(bool afiseazaCoord, bool afiseazaDim) {
    swAfiseazaCoord = afiseazaCoord;
    swAfiseazaDim = afiseazaDim;
    EmptyTables();
    FListaNumereOpti.clear();
    // FindKey in ListPane searches by the current index, so this has to be set before the first
    // pane is listed.
    cdsListaTermopane.SetIndexFieldNames("NrCrt");
    cdsListaGeamuri.SetIndexFieldNames("NrCrt");
    for (int glass = 0; glass < std::ssize(ListaGeamuri); ++glass) {
        // One number for each glass, repeats included: two glasses planned under 12 give "12,12".
        FListaNumereOpti.append(QString::number(ListaGeamuri[glass].NrOpti));
        ListSheets(glass);
        for (const PanluxBaza::TDeOptimizat& pane : ListaGeamuri[glass].ListaInit)
            ListPane(pane);
        ListOffcuts(glass);
    }
}

// The keys are put together from the name, such as FontDim_Name and FontDim_Size. One that is
// absent falls back to the defaults of TFont, Arial and 8.
void TPanluxBaza::ReadFonts(const QString& listingSettingsFile) {
    const TIniFile settings(listingSettingsFile);
    const auto read = [&](const QString& name) {
        return TFont{settings.ReadString("ListOpti", name + "_Name", TFont().Name),
                     settings.ReadInteger("ListOpti", name + "_Size", TFont().Size)};
    };
    FFontDim = read("FontDim");
    FFontDesc = read("FontDesc");
    FFontDimRotit90 = settings.ReadBool("ListOpti", "FFontDimRotit90", false);
}
