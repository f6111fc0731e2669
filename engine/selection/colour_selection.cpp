/*
 * Works out which base colours and foils a profile series offers and writes them into string lists
 * that belong to the host. Initializeaza takes those lists and SeteazaDateCache the source of the
 * tables; after that, setting a series opens its tables and, if anything relevant has changed,
 * refills the lists. Each TLista keeps the colours read, the filter, and an index from the shown
 * lines back to the colours. The chosen base colour matters too, since its row says whether a foil
 * is required and which ones may go on it.
 */
#include "engine/selection/colour_selection.h"

#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/text/lists.h"

namespace {

// Under these rules the foil lists get no empty first line, because going without a foil isn't a
// choice.
bool FoliaEsteObligatorie(TTipCuloriApl rule) {
    using enum TTipCuloriApl;
    return rule == Obligatoriu || rule == ObligIntExtFaraFalt || rule == DoarIntOblig ||
           rule == DoarExtOblig;
}

std::vector<TCuloareCompleta> DoarAcceptate(std::vector<TCuloareCompleta> colours,
                                            const QString& accepted) {
    const TStringList names = CreeazaListaDinText(accepted);
    std::erase_if(colours, [&](const TCuloareCompleta& colour) {
        // An empty list of accepted names means no restriction, not that nothing is accepted.
        return !names.IsEmpty() && !names.Contains(colour.Cul.Culoare);
    });
    return colours;
}

/// The zone filter stays on a table, and another series' table may lack its column.
void DeschideCulori(TFolderCache& cache, TZDClientDataSet& table, const QString& fileName) {
    if (table.CachedFile.Path.compare(fileName, Qt::CaseInsensitive) != 0)
        table.SetFilter({});
    // If the file is missing the table ends up closed, so its readers have to test Active.
    cache.OpenTable(table, fileName, TFisierLipsa::InchideTabelul);
}

} // namespace

// Setting up

void TSelectieCuloriBaza::Initializeaza(const TListeCulori& colours, const TListeCulori& categories,
                                        TCategorieTraducereBazaDate group, bool claddings) {
    // One pointer to member picks the same list from both structures. The lists stay the host's
    // and must outlive this object; either pointer may be null, and that list is then not filled.
    const auto bind = [&](TLista& list, TStringList* TListeCulori::*which) {
        list.Afisate = colours.*which;
        list.Categorii = categories.*which;
    };
    bind(FBaza, &TListeCulori::Baza);
    bind(FInt, &TListeCulori::Int);
    bind(FExt, &TListeCulori::Ext);
    bind(FFlt, &TListeCulori::Flt);
    FTexteTraduse = group;
    FCuloriPlacare = claddings;
}

void TSelectieCuloriBaza::SeteazaDateCache(TFolderCache* cache) {
    DateCache = cache;
    // The tables were opened through the former cache, and dropping the key makes the next
    // UpdateTables fill the lists again even if the same series is set.
    for (TZDClientDataSet* table : {&cdsSeriiPr, &cdsSetariSeriiPr, &cdsCulori, &cdsCuloriApl})
        table->Close();
    FCheie.reset();
}

void TSelectieCuloriBaza::SetLOCAL_FiltruZoneOfertare(const QString& filter) {
    // Stores the filter and takes the old one off the tables. The lists change when RefreshCulori
    // next reads the colours.
    FFiltruZone = filter;
    cdsCulori.SetFilter({});
    cdsCuloriApl.SetFilter({});
}

void TSelectieCuloriBaza::Reseteaza() {
    FSerieProfile.clear();
    FCheie.reset();
}

// The series

bool TSelectieCuloriBaza::SetSerieSiSubSerie(const QString& series, const QString& subSeries) {
    FSerieProfile = series;
    FSubSerieProfile = subSeries;
    return UpdateTables();
}

// Returns true when the lists were changed. False covers both failure and nothing new: no cache,
// an unknown series, a missing file, or the same key as last time. Except for claddings, a missing
// file leaves the old lines in place.
bool TSelectieCuloriBaza::UpdateTables() {
    if (!DateCache)
        return false;
    DateCache->OpenTable(cdsSeriiPr, "SeriiProfile.cds", TFisierLipsa::InchideTabelul);
    if (!cdsSeriiPr.Active() || !cdsSeriiPr.Locate("Denumire", FSerieProfile))
        return false;
    // Read from the row that Locate has just found. The code is the start of the file names: B70
    // leads to B70Culori.cds, or to B70CuloriPlc.cds for claddings.
    const QString code = cdsSeriiPr.FieldByName("Cod").AsString();
    const QString colours = code + (FCuloriPlacare ? "CuloriPlc.cds" : "Culori.cds");
    if (!DateCache->FileExists("SetariSeriiProfile.cds"))
        return false;
    if (!DateCache->FileExists(colours))
        return FCuloriPlacare && GolesteCuloriBaza();

    DateCache->OpenTable(cdsSetariSeriiPr, "SetariSeriiProfile.cds");
    DeschideCulori(*DateCache, cdsCulori, colours);
    DeschideCulori(*DateCache, cdsCuloriApl, code + "CuloriApl.cds");
    // Holds what the lists depend on here: the files, the sub-series and the foil rules of the
    // chosen base colour. Two base colours with the same rules give the same key, so switching
    // between them refills nothing. It can be built only after the tables are open, as it reads
    // them.
    const TCheie key{.Culori = cdsCulori.CachedFile,
                     .CuloriApl = cdsCuloriApl.CachedFile,
                     .Setari = cdsSetariSeriiPr.CachedFile,
                     .SubSerie = FSubSerieProfile,
                     .TipCuloriApl = CuloareBazaTipCuloriApl(),
                     .CulAplPermise = CuloareBazaCulAplPermisePeBaza()};
    if (FCheie == key)
        return false;
    // Stored before the refill, so that a call of UpdateTables made in answer to AnuntaListeNoi
    // finds the same key and stops.
    FCheie = key;
    RefreshCulori();
    return true;
}

// The chosen colour

void TSelectieCuloriBaza::SetCuloare(const TCuloareSimplu& colour) {
    // Must come first, because the rule on the next line is looked up by the base colour in
    // FCuloare. The foil lists aren't refilled here; that takes UpdateTables.
    FCuloare = colour;
    CurataCuloriNeaplicabile(CuloareBazaTipCuloriApl(), FCuloare);
}

bool TSelectieCuloriBaza::LocateCuloareBaza() {
    // Leaves the cursor on the base colour's row, from which the two methods below read their
    // fields.
    return cdsCulori.Active() && cdsCulori.Locate("Culoare", FCuloare.Baza);
}

TTipCuloriApl TSelectieCuloriBaza::CuloareBazaTipCuloriApl() {
    // A base colour that isn't in the table gets the rule with the value 0, and below it gets no
    // restriction on foils.
    return TTipCuloriApl(LocateCuloareBaza() ? CitesteCampInteger(cdsCulori, "TipCuloriApl") : 0);
}

QString TSelectieCuloriBaza::CuloareBazaCulAplPermisePeBaza() {
    return LocateCuloareBaza() ? CitesteCampString(cdsCulori, "CulAplPermise").trimmed() : "";
}

TCuloareSimplu TSelectieCuloriBaza::CuloarePrimaInLista() const {
    // The shown lines are translated and already filtered, so the first one is turned back into
    // the name used in the tables. An empty or absent list gives an empty name.
    const auto first = [&](const TLista& list) {
        const bool hasLine = list.Afisate && !list.Afisate->IsEmpty();
        return hasLine ? Netradus(FTexteTraduse, (*list.Afisate)[0]) : QString();
    };
    // The inner list speaks for all three: a host without it gets a base colour and no foils.
    if (!FInt.Afisate)
        return {first(FBaza), {}, {}, {}};
    return {first(FBaza), first(FInt), first(FExt), first(FFlt)};
}

QString TSelectieCuloriBaza::CuloareCompleta(const QString& base, const QString& inner,
                                             const QString& outer, const QString& rebate) {
    // Empty parts keep their commas: "Alb" without foils gives "Alb, , , ".
    return QStringList{base, inner, outer, rebate}.join(", ");
}

// Narrowing

void TSelectieCuloriBaza::SetFiltru(TLista& list, const QStringList& categories,
                                    const QString& text) {
    list.CatFiltru = categories;
    // Put in capitals once here, since Refresh compares it with the colour's name in capitals.
    list.SubStr = text.toUpper();
    Refresh(list);
}

void TSelectieCuloriBaza::SetFiltruCulBaza(const QStringList& categories, const QString& text) {
    SetFiltru(FBaza, categories, text);
}

void TSelectieCuloriBaza::SetFiltruCulInt(const QStringList& categories, const QString& text) {
    SetFiltru(FInt, categories, text);
}

void TSelectieCuloriBaza::SetFiltruCulExt(const QStringList& categories, const QString& text) {
    SetFiltru(FExt, categories, text);
}

void TSelectieCuloriBaza::SetFiltruCulFlt(const QStringList& categories, const QString& text) {
    SetFiltru(FFlt, categories, text);
}

void TSelectieCuloriBaza::ClearFilters() {
    for (TLista* list : {&FBaza, &FInt, &FExt, &FFlt})
        SetFiltru(*list, {}, {});
}

// Filling the host's lists

void TSelectieCuloriBaza::RefreshCulori() {
    // Without a row for this series and sub-series the settings read as empty, which means no
    // limits.
    const bool hasSettings =
        cdsSetariSeriiPr.Active() &&
        cdsSetariSeriiPr.Locate("SerieProfile;SubSerie", {FSerieProfile, FSubSerieProfile});
    const auto setting = [&](const char* column) {
        return hasSettings ? CitesteCampString(cdsSetariSeriiPr, column) : QString();
    };
    const auto accepted = [&](const char* column) {
        // The lists of accepted colours are for profiles and don't limit claddings.
        return FCuloriPlacare ? QString() : setting(column);
    };

    FBaza.Culori.clear();
    // For claddings, any text in ExcludePlacarea leaves the base list empty.
    if (!FCuloriPlacare || setting("ExcludePlacarea").isEmpty())
        FBaza.Culori = CitesteCulori(cdsCulori, accepted("CuloriAcceptate"), false);
    AfiseazaCategorii(FBaza, false);

    // Read from the table once and then narrowed separately for each side, since the three differ
    // only in what the settings accept.
    const std::vector<TCuloareCompleta> foils = CitesteFolii();
    FInt.Culori = DoarAcceptate(foils, accepted("CuloriAplIntAcceptate"));
    FExt.Culori = DoarAcceptate(foils, accepted("CuloriAplExtAcceptate"));
    FFlt.Culori = DoarAcceptate(foils, accepted("CuloriAplFltAcceptate"));
    for (const TLista* list : {&FInt, &FExt, &FFlt})
        AfiseazaCategorii(*list, true);

    // The filters set earlier stay in force and are applied to the new colours.
    for (TLista* list : {&FBaza, &FInt, &FExt, &FFlt})
        Refresh(*list);
    // Comes last, so that whoever listens finds the four lists already filled.
    AnuntaListeNoi();
}

/// Of a series without claddings. Whether there were any.
bool TSelectieCuloriBaza::GolesteCuloriBaza() {
    // With no key, the next series that has a file is read in full.
    FCheie.reset();
    cdsCulori.Close();
    // Already empty, so the host isn't told of a change that didn't happen.
    if (FBaza.Culori.empty())
        return false;
    FBaza.Culori.clear();
    AfiseazaCategorii(FBaza, false);
    Refresh(FBaza);
    AnuntaListeNoi();
    return true;
}

std::vector<TCuloareCompleta> TSelectieCuloriBaza::CitesteCulori(TDataSet& table,
                                                                 const QString& accepted,
                                                                 bool withEmptyFirst) const {
    const auto group = FCuloriPlacare ? ttCuloriPlacare : ttCuloriProfile;
    return ConstruiesteListaCulori(
        table, {.Sortare = TipSortareCulori,
                .CuPrimaVida = withEmptyFirst,
                .FiltruZone = FFiltruZone,
                .CuloriAcceptate = accepted,
                .Traduce = [&](const QString& name) { return Tradus(group, name); }});
}

/// None when "no foil" would be the only choice.
std::vector<TCuloareCompleta> TSelectieCuloriBaza::CitesteFolii() {
    if (FCuloriPlacare)
        return {};
    // An optional foil puts an empty entry first. With two foils to choose from the list has three
    // entries; with none it has just the empty one, and is cleared.
    const bool isOptional = !FoliaEsteObligatorie(CuloareBazaTipCuloriApl());
    auto foils = CitesteCulori(cdsCuloriApl, CuloareBazaCulAplPermisePeBaza(), isOptional);
    if (isOptional && foils.size() == 1)
        foils.clear();
    return foils;
}

void TSelectieCuloriBaza::AfiseazaCategorii(const TLista& list, bool withEmptyFirst) const {
    if (!list.Categorii)
        return;
    QStringList lines;
    // The empty line at the top lets the user choose no category.
    if (withEmptyFirst)
        lines.append(QString());
    for (const TCuloareCompleta& colour : list.Culori) {
        for (const QString& category : {colour.Cat1Filtru, colour.Cat2Filtru, colour.Cat3Filtru}) {
            // If the host's texts aren't translated, the categories aren't either.
            if (!category.isEmpty())
                lines.append(Tradus(FTexteTraduse == ttNu ? ttNu : ttCatXCuloare, category));
        }
    }
    // Keeps the first of equal lines, so categories appear in the order in which the colours bring
    // them.
    lines.removeDuplicates();
    list.Categorii->Clear();
    list.Categorii->AddStrings(TStringList(lines));
}

void TSelectieCuloriBaza::Refresh(TLista& list) const {
    if (!list.Afisate)
        return;
    list.Afisate->Clear();
    // Index runs parallel to the shown lines, and both must be emptied and filled together.
    list.Index.clear();
    for (size_t i = 0; i < list.Culori.size(); ++i) {
        const TCuloareCompleta& colour = list.Culori[i];
        if (colour.CategoriiFiltruOK(list.CatFiltru) &&
            colour.CuloareTrs.toUpper().contains(list.SubStr)) {
            list.Afisate->Add(Tradus(FTexteTraduse, colour.Cul.Culoare));
            list.Index.push_back(i);
        }
    }
}

// What a line looks like

const TCuloareCompleta* TSelectieCuloriBaza::TLista::Linia(int line) const {
    // Null for a line outside the list, such as -1 when nothing is selected. The pointer is good
    // until the colours are next read.
    return line >= 0 && size_t(line) < Index.size() ? &Culori[Index[size_t(line)]] : nullptr;
}

void TSelectieCuloriBaza::TLista::CuloareFolie(int line, TColor& rgb1, TColor& rgb2) const {
    if (const TCuloareCompleta* colour = Linia(line)) {
        rgb1 = colour->Cul.RGB;
        // A foil has a single colour, so the second is 0. For a line that doesn't exist both
        // arguments keep what the caller put in them.
        rgb2 = 0;
    }
}

void TSelectieCuloriBaza::GetBaseColors(int line, TColor& rgb1, TColor& rgb2) const {
    if (const TCuloareCompleta* colour = FBaza.Linia(line)) {
        // A base colour has two faces, and they are given as inner first and outer second.
        rgb1 = colour->CulInt.RGB;
        rgb2 = colour->CulExt.RGB;
    }
}

void TSelectieCuloriBaza::GetIntAppliedColors(int line, TColor& rgb1, TColor& rgb2) const {
    FInt.CuloareFolie(line, rgb1, rgb2);
}

void TSelectieCuloriBaza::GetExtAppliedColors(int line, TColor& rgb1, TColor& rgb2) const {
    FExt.CuloareFolie(line, rgb1, rgb2);
}

void TSelectieCuloriBaza::GetFltAppliedColors(int line, TColor& rgb1, TColor& rgb2) const {
    FFlt.CuloareFolie(line, rgb1, rgb2);
}
