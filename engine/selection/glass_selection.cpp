/*
 * Narrows the catalogue's glass units to those that a profile series and sub-series accept and
 * that the user has ticked or typed, and fills the host's lists with their names and values.
 * UpdateTables opens and completes the tables; InitBeforeShow works out the series' limits and,
 * when something changed, calls RefaceFiltrul, which filters cdsTermopane and refills the lists
 * from it. The methods share that table's filter and cursor, so each reads what the last filter
 * left. Results are kept beside the key they were made for, and clearing the key forces a rebuild.
 */
#include "engine/selection/glass_selection.h"

#include "foundation/cache/folder_cache.h"
#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"
#include "foundation/data/structure.h"
#include "foundation/numbers/rounding.h"
#include "foundation/sql/text.h"
#include "foundation/text/conversions.h"
#include "foundation/text/lists.h"

namespace {

constexpr int maxNumeTermopane = 10000;
constexpr int maxTermopaneTraduse = 20000;
constexpr int nrStraturi = 5;
// Both tests are needed, since a comparison with NULL does not hold in a filter: a record whose
// Ascuns was never filled still counts as visible.
const char* const termopanVizibil = "Ascuns='' OR Ascuns IS NULL";

// The blank entry must go, because an empty set of accepted names means no limit: one blank line
// left in would make the set non-empty and have EsteNepermis refuse the named units.
QSet<QString> NumeDinLinii(const QString& text) {
    const TStringList lines = CreeazaListaDinText(text);
    QSet<QString> names(lines.begin(), lines.end());
    names.remove({});
    return names;
}

QString CampStrat(int layer) {
    return "CodUmplutura" + QString::number(layer);
}

TListaCodDen ListaStraturiGoala() {
    TListaCodDen layers;
    layers.CampCod = "Cod_Mag";
    layers.CampVizibil.clear();
    return layers;
}

} // namespace

// Setting up

TSelectieTermopanBaza::TSelectieTermopanBaza() {
    FValori[Grosime] = {.Camp = "Grosime", .EsteNumar = true};
    FValori[Gaz] = {.Camp = "Gaz"};
    // Gaz is 1 and Furnizor is 8, so this runs for categories 1 to 6 and fills places 2 to 7 with
    // the columns Categorie1 to Categorie6.
    for (size_t category = 1; Gaz + category < Furnizor; ++category)
        FValori[Gaz + category] = {"Categorie" + QString::number(category), ttCat1Termopan};
    FValori[Furnizor] = {.Camp = "Furnizor"};
    ListaStraturi = ListaStraturiGoala();
    // CompleteazaTermopane edits the records in memory only for display and search; without the
    // log those edits are not collected as pending changes.
    cdsTermopane.SetLogChanges(false);
}

void TSelectieTermopanBaza::Initializeaza(const TListeTermopan& lists, bool translated) {
    // Names need somewhere to go, so a missing list is replaced by our own, while value lists may
    // stay null and are then skipped. The pointers are only borrowed: the host's lists must
    // outlive their use here.
    FTerm = lists.Term ? lists.Term : &FTermFaraGazda;
    FValori[Grosime].Afisate = lists.Gros;
    FValori[Gaz].Afisate = lists.Gaz;
    for (size_t i = 0; i < lists.Cat.size(); ++i)
        FValori[Gaz + 1 + i].Afisate = lists.Cat[i];
    FValori[Furnizor].Afisate = lists.Furnizor;
    FTexteTraduse = translated;
}

void TSelectieTermopanBaza::SeteazaDateCache(TFolderCache* cache) {
    DateCache = cache;
    // A closed cdsTermopane sends the next RefaceFiltrul through UpdateTables, where the emptied
    // file keys make the tables count as new.
    for (TZDClientDataSet* table : {&cdsStraturi, &cdsTermopane, &cdsSeriiProfile,
                                    &cdsSetariSeriiProfile, &cdsSipciSiGarnituri})
        table->Close();
    ListaStraturi = ListaStraturiGoala();
    FFisierStraturi = FFisierTermopane = {};
    FSerieProfileFiltru.reset();
    FSubSerieTermPerm.reset();
}

void TSelectieTermopanBaza::SetFiltrareGrupeFiltru(bool follows) {
    FFiltrareGrupeFiltru = follows;
    FRefaceListaTerm = true;
}

void TSelectieTermopanBaza::Reseteaza() {
    SerieProfile.clear();
    FFiltruGrosimeBaghete.clear();
    FurnizorFix.clear();
    FSerieProfileFiltru.reset();
    FSubSerieTermPerm.reset();
    FUltimulFiltru.reset();
}

// What the user has ticked

bool TSelectieTermopanBaza::ExistaSelectiiFiltru() const {
    return !SubStrTermopan.isEmpty() || std::ranges::any_of(FValori, [&](const TListaValori& list) {
        return !list.Bifate.IsEmpty() && EsteValoare(list.Bifate[0]);
    });
}

// Leaves the shown lists with their closing entries only, until UpdateCategories or UpdateTables
// brings values back. It does not filter by itself: the raised flag makes the next RefaceFiltrul
// rewrite the names. StratSel stays as it is.
void TSelectieTermopanBaza::ReseteazaFiltruSelectiiUtilizator() {
    FRefaceListaTerm = true;
    for (TListaValori& list : FValori) {
        list.Bifate.Clear();
        Afiseaza(list, {}, list.Afisate && !list.Afisate->IsEmpty());
    }
    SubStrTermopan.clear();
}

// What the series accepts

void TSelectieTermopanBaza::InitBeforeShow(bool forceRebuild, const TStringList* justTicked) {
    if (!DateCache)
        return;
    // Lowered before the steps below, because they raise it again: a new sub-series does so
    // through ReseteazaFiltruSelectiiUtilizator.
    FRefaceListaTerm = false;
    const QString oldThicknesses = FFiltruGrosimeBaghete;
    RefaceFiltruGrosimeBaghete();
    RefaceTermopanePermise();
    if (std::exchange(FFurnizorFixFiltru, FurnizorFix) != FurnizorFix)
        FRefaceListaTerm = true;
    if (forceRebuild || FRefaceListaTerm || FFiltruGrosimeBaghete != oldThicknesses)
        RefaceFiltrul(justTicked);
}

void TSelectieTermopanBaza::RefaceFiltruGrosimeBaghete() {
    // Worked out once per series. An unset key differs even from an empty series name, so the
    // first call after a reset gets through. On the early returns below the condition stays empty,
    // which means no limit by thickness.
    if (std::exchange(FSerieProfileFiltru, SerieProfile) == SerieProfile)
        return;
    FFiltruGrosimeBaghete.clear();
    DateCache->OpenTable(cdsSeriiProfile, "SeriiProfile.cds", TFisierLipsa::InchideTabelul);
    if (!cdsSeriiProfile.Active() || !cdsSeriiProfile.Locate("Denumire", SerieProfile))
        return;
    const QString code = cdsSeriiProfile.FieldByName("Cod").AsString();
    DateCache->OpenTable(cdsSipciSiGarnituri, code + "SipciSiGarnituri.cds",
                         TFisierLipsa::InchideTabelul);
    if (!cdsSipciSiGarnituri.Active())
        return;
    QStringList thicknesses;
    const QString beads = CombinaConditiiAND("Grosime>0", LOCAL_FiltruZoneOfertare);
    // Each value is turned into a number and written out again because it stands unquoted in the
    // IN list, where a comma separates values.
    for (const QString& value :
         IncarcaValoriDistincte(cdsSipciSiGarnituri, "Grosime", beads, false, "ExVizualizare"))
        thicknesses.append(RealInTextCuPunct(TextInRealCuSetari(value)));
    // Beads for 24 and 28 give ((Grosime IN (24, 28)) OR (Grosime IS NULL)), so a unit without a
    // thickness is not refused for it.
    if (!thicknesses.isEmpty())
        FFiltruGrosimeBaghete =
            "((Grosime IN (" + thicknesses.join(", ") + ")) OR (Grosime IS NULL))";
}

void TSelectieTermopanBaza::RefaceTermopanePermise() {
    const std::pair system{SerieProfile, SubSerieProfile};
    if (std::exchange(FSubSerieTermPerm, system) == system)
        return;
    TZDClientDataSet& settings = cdsSetariSeriiProfile;
    DateCache->OpenTable(settings, "SetariSeriiProfile.cds", TFisierLipsa::InchideTabelul);
    // Without a record for this pair the three texts read below are empty, and the sub-series sets
    // no limits of its own.
    const bool found = settings.Active() &&
                       settings.Locate("SerieProfile;SubSerie", {SerieProfile, SubSerieProfile});
    const auto text = [&](const char* column) {
        return found ? CitesteCampString(settings, column) : QString();
    };
    FFiltruTermopanSubSerie = text("FiltruTermopane").trimmed();
    FTermopanePermise = NumeDinLinii(text("TermopaneAcceptate"));
    FTermopaneNepermise = NumeDinLinii(text("TermopaneNeacceptate"));
    ReseteazaFiltruSelectiiUtilizator();
}

// The table of glass units

bool TSelectieTermopanBaza::UpdateTables() {
    if (!DateCache || !DateCache->FileExists("TipuriUmplutura.cds"))
        return false;
    DateCache->OpenTable(cdsStraturi, "Umpluturi.cds", TFisierLipsa::InchideTabelul);
    DateCache->OpenTable(cdsTermopane, "TipuriUmplutura.cds");
    // The names written below ignore the sub-series' limits, so the last expression is forgotten:
    // RefaceFiltrul then applies its filter as new, even if the text is the same.
    FUltimulFiltru.reset();
    if (std::exchange(FFisierStraturi, cdsStraturi.CachedFile) != cdsStraturi.CachedFile &&
        cdsStraturi.Active())
        ListaStraturi.RefaceListaCodDen(cdsStraturi);

    const bool isNewFile = FFisierTermopane != cdsTermopane.CachedFile;
    if (!isNewFile && FFurnizorFixFiltru == FurnizorFix)
        return true;
    if (isNewFile)
        CompleteazaTermopane();
    FFisierTermopane = cdsTermopane.CachedFile;
    FFurnizorFixFiltru = FurnizorFix;
    cdsTermopane.SetFilter(CombinaConditiiAND(termopanVizibil, ConditieFurnizorFix()));
    cdsTermopane.SetFiltered(true);
    RefaceListaTerm(false);
    for (const TListaValori& list : FValori)
        Afiseaza(list, LiniiDinTabel(list));
    AnuntaListeNoi();
    return true;
}

/// Gives our copy of the table the thicknesses that it leaves to the layers, and translated names.
void TSelectieTermopanBaza::CompleteazaTermopane() {
    // FindKey in GrosimeDinStraturi searches by the current index, so this must be set before the
    // loop.
    cdsStraturi.SetIndexFieldNames("Cod_Mag");
    // The filter of an earlier load would hide records from the loop, and they would be left
    // without a translated name.
    cdsTermopane.SetFiltered(false);
    // With 19999 records the names are translated, with 20000 they are not, and ExpresieFiltru
    // then searches Denumire instead.
    FDenumireTrad = cdsTermopane.RecordCount() < maxTermopaneTraduse;
    if (FDenumireTrad && !cdsTermopane.FindField("DenumireTrad"))
        AdaugaCampCDS(cdsTermopane, {"DenumireTrad", TFieldKind::WideString, 255});
    for (cdsTermopane.First(); !cdsTermopane.Eof(); cdsTermopane.Next()) {
        const bool lacksThickness = CitesteCampString(cdsTermopane, "Ascuns").isEmpty() &&
                                    cdsTermopane.FieldByName("Grosime").AsFloat() == 0;
        if (const int thickness = lacksThickness ? GrosimeDinStraturi() : 0; thickness > 0) {
            PuneInEditare(cdsTermopane);
            cdsTermopane.FieldByName("Grosime").SetValue(thickness);
        }
        if (FDenumireTrad) {
            PuneInEditare(cdsTermopane);
            const QString name = cdsTermopane.FieldByName("Denumire").AsString();
            cdsTermopane.FieldByName("DenumireTrad").SetValue(Tradus(ttTermopan, name));
        }
        SalveazaInregistrare(cdsTermopane);
    }
}

// Works on the current record of cdsTermopane: layers of 4, 16 and 4 give 24. An unknown code adds
// nothing, and with no layer table the result is 0, which the caller does not store.
int TSelectieTermopanBaza::GrosimeDinStraturi() {
    double sum = 0;
    for (int layer = 1; layer <= nrStraturi && cdsStraturi.Active(); ++layer) {
        const QString code = CitesteCampString(cdsTermopane, CampStrat(layer));
        if (!code.isEmpty() && cdsStraturi.FindKey({code}))
            sum += cdsStraturi.FieldByName("Grosime").AsFloat();
    }
    return int(RotunjesteLaIntregBancar(sum));
}

// Filtering

void TSelectieTermopanBaza::RefaceFiltrul(const TStringList* justTicked) {
    if (!cdsTermopane.Active() && !UpdateTables())
        return;
    const QString expression = ExpresieFiltru();
    cdsTermopane.SetFilter(expression);
    cdsTermopane.SetFiltered(true);
    const bool isNew = std::exchange(FUltimulFiltru, expression) != expression;
    if (isNew && FFiltrareGrupeFiltru)
        UpdateCategories(justTicked);
    // The accepted and refused names are not part of the expression. Two sub-series can thus share
    // one filter text and still need different names, which is what the flag is for.
    if (isNew || FRefaceListaTerm)
        RefaceListaTerm(true);
}

QString TSelectieTermopanBaza::ConditieFurnizorFix() const {
    return FurnizorFix.isEmpty() ? QString() : "Furnizor=" + TextPentruFiltru(FurnizorFix);
}

// Holds only what the sub-series sets, so that SubSeriaAcceptaTermopan can use it without the
// user's choices. Some conditions contain OR, so each has to stay a unit when joined.
QString TSelectieTermopanBaza::FiltruSubSerie() const {
    QString filter = termopanVizibil;
    for (const QString& condition :
         {FFiltruGrosimeBaghete, LOCAL_FiltruZoneOfertare, FFiltruTermopanSubSerie})
        AdaugaConditieAND(filter, condition);
    return filter;
}

QString TSelectieTermopanBaza::ExpresieFiltru() const {
    QString filter = FiltruSubSerie();
    for (size_t i = 0; i < FValori.size(); ++i) {
        // A fixed supplier replaces the ticked ones instead of being added to them.
        const bool isFixed = i == Furnizor && !FurnizorFix.isEmpty();
        AdaugaConditieAND(filter, isFixed ? ConditieFurnizorFix() : Conditie(FValori[i]));
    }
    QStringList layers;
    // The code may stand in any of the five layer columns. With no layer chosen the loop does not
    // run and the condition is empty.
    for (int layer = 1; layer <= nrStraturi && !StratSel.isEmpty(); ++layer)
        layers.append(CampStrat(layer) + '=' + TextPentruFiltru(StratSel));
    AdaugaConditieAND(filter, layers.join(" OR "));
    if (!SubStrTermopan.isEmpty()) {
        const QString name = FDenumireTrad ? "Upper(DenumireTrad)" : "Upper(Denumire)";
        const QString pattern = '%' + SubStrTermopan.toUpper() + '%';
        AdaugaConditieAND(filter, name + " LIKE " + TextPentruFiltru(pattern));
    }
    return filter;
}

/// By the sub-series' lists, from which additional glazings are exempt.
bool TSelectieTermopanBaza::EsteNepermis(const TDataSet& glass) const {
    const QString name = glass.FieldByName("Denumire").AsString();
    // Refusal wins over acceptance: with A and B accepted and B refused, only A passes, and C
    // fails for not being listed.
    return (FTermopaneNepermise.contains(name) ||
            (!FTermopanePermise.isEmpty() && !FTermopanePermise.contains(name))) &&
           CitesteCampString(glass, "AditionalGlazing").isEmpty();
}

bool TSelectieTermopanBaza::SubSeriaAcceptaTermopan(const QString& name) {
    // Not a pure query: if the series or sub-series has changed, this also clears the user's ticks
    // and refills the host's lists.
    InitBeforeShow(false);
    if (!cdsTermopane.Active() && !UpdateTables())
        return false;
    TClientDataSet glass;
    // The clone has its own filter and position, so the search leaves those of cdsTermopane alone.
    // Locate must come first below, as EsteNepermis reads the record it finds.
    glass.CloneCursor(cdsTermopane, true);
    glass.SetFilter(FiltruSubSerie());
    glass.SetFiltered(true);
    return glass.Locate("Denumire", name) && !EsteNepermis(glass);
}

// The host's lists

void TSelectieTermopanBaza::RefaceListaTerm(bool onlyAllowed) {
    FTerm->Clear();
    const TField& name = cdsTermopane.FieldByName("Denumire");
    // The limit counts names added, not records read, so refused units take up no room.
    for (cdsTermopane.First(); !cdsTermopane.Eof() && FTerm->Count() < maxNumeTermopane;
         cdsTermopane.Next())
        if (!onlyAllowed || !EsteNepermis(cdsTermopane))
            FTerm->Add(name.AsString());
}

/// The lines for the values that the filtered glass units have.
QStringList TSelectieTermopanBaza::LiniiDinTabel(const TListaValori& list) {
    QStringList lines;
    if (!list.Afisate || !cdsTermopane.FindField(list.Camp))
        return lines;
    for (const QString& value : IncarcaValoriDistincte(cdsTermopane, list.Camp)) {
        // A thickness below 1, or one that is no number, gets no line.
        if (list.EsteNumar ? TextInRealDef(value, 0) >= 1 : !value.isEmpty())
            lines.append(LinieAfisata(list, value));
    }
    lines.removeDuplicates();
    return lines;
}

void TSelectieTermopanBaza::UpdateCategories(const TStringList* justTicked) {
    if (!DateCache || !cdsTermopane.Active())
        return;
    for (const TListaValori& list : FValori) {
        if (!list.Afisate)
            continue;
        const QStringList present = LiniiDinTabel(list);
        QStringList lines = list.Afisate->Lines();
        // If 24 and 28 are shown and 28 and 32 are present, the list becomes 28, 32; the list just
        // ticked in becomes 24, 28, 32. The closing entries are taken out here because Afiseaza
        // adds them again at the end.
        lines.removeIf([&](const QString& line) {
            return !EsteValoare(line) || (list.Afisate != justTicked && !present.contains(line));
        });
        lines += present;
        lines.removeDuplicates();
        Afiseaza(list, lines, !list.Afisate->IsEmpty());
    }
}
