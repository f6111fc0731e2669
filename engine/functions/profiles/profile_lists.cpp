/*
 * Builds the filters of the lists of profiles and puts each list on a fitting row. Conditions for
 * type, colour category, opening direction, hidden profiles and sub-series are joined into one
 * text; SeteazaProfilulImplicit then tries the current profile, the default one and the similar
 * ones. The results live in the data sets themselves, as filter and cursor, so order matters: the
 * current choice is read before a filter changes, and the sub-series condition is added only after
 * the basic filter text is set.
 */
#include "engine/functions/profiles/profile_lists.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/tables.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/sql/text.h"
#include "foundation/text/lists.h"

namespace {

// HasComma tells "CODE," from "CODE": the first asks for the row with an empty variant, the second
// for the code in general. Only the sub-series filter looks at it.
struct TProfileName {
    QString Code;
    QString Variant = {};
    bool HasComma = false;
};

/// "CODE" or "CODE, VARIANT"
TProfileName ProfileNameOf(const QString& line) {
    // The first comma splits, so a variant may contain commas but a code may not.
    const qsizetype comma = line.indexOf(',');
    if (comma < 0)
        return {line.trimmed()};
    return {line.left(comma).trimmed(), line.mid(comma + 1).trimmed(), true};
}

QStringList FilledLines(const QString& text) {
    return ImparteTextInLista(text, '\n', true).Lines();
}

// No codes give an empty condition rather than "IN ()", which would not be a valid filter.
QString CodeAmong(QStringList codes) {
    if (codes.isEmpty())
        return {};
    for (QString& code : codes)
        code = TextPentruFiltru(code);
    return "Cod_Mag IN (" + codes.join(',') + ')';
}

// The match is exact: an empty variant finds only a row whose variant is empty.
bool LocateVariant(TDataSet& table, const TProfileName& name) {
    return table.Locate("Cod_Mag;Varianta", {name.Code, name.Variant});
}

/// Without a variant, the code's default one or else its first.
bool LocateProfile(TDataSet& table, const TProfileName& name) {
    if (!name.Variant.isEmpty())
        return LocateVariant(table, name);
    return table.Locate("Cod_Mag;VariantaImplicita", {name.Code, true}) ||
           table.Locate("Cod_Mag", name.Code);
}

/// Puts the list on a profile that the table's current row calls similar.
bool LocateSimilar(const TDataSet& profiles, TDataSet& list) {
    const QStringList similar = FilledLines(TCurrentRow(profiles).Text("CoduriSimilare"));
    // Lines are tried in their written order and the first that the list holds wins. A line
    // without a variant takes the code's first row, with no preference for the default variant.
    return std::ranges::any_of(similar, [&](const QString& line) {
        const TProfileName name = ProfileNameOf(line);
        return name.Variant.isEmpty() ? list.Locate("Cod_Mag", name.Code)
                                      : LocateVariant(list, name);
    });
}

// An empty choice makes SeteazaProfilulImplicit go straight to the default. The texts are copied
// out, so they outlast the cursor's later moves.
TProfileName CurrentChoice(const TDataSet& list, const TAlegereProfil& window) {
    if (window.InSetariInitiale)
        return {};
    return {TCurrentRow(list).Text("Cod_Mag"), TCurrentRow(list).Text("Varianta")};
}

// Profiles without a colour category are offered for every window.
QString OfColourCategory(const QString& category) {
    return "(CATEGORIECULOARE = " + TextPentruFiltru(category) + " OR CATEGORIECULOARE = '')";
}

// Corrects the row on which the search for a default ended. A "Stulp" stays in either case, a
// "Bandou" only when no French mullion is wanted. Otherwise the first type in the order below that
// the list holds is taken, and with none the search has no substitute to offer.
void FallBackOnMullionType(TDataSet& mullions, bool wantsFrenchMullion) {
    const QString type = TCurrentRow(mullions).Text("Tip_Profil");
    if (RO_ProfilStulp(type) || (!wantsFrenchMullion && RO_ProfilBandou(type)))
        return;
    const QStringList types = wantsFrenchMullion
                                  ? QStringList{"Stulp"}
                                  : QStringList{"Bandou", "BandouT", "BandouC", "TipBandou"};
    for (const QString& wanted : types) {
        if (mullions.Locate("Tip_Profil", wanted))
            return;
    }
}

// The exact variant is tried first, then a row of the same code in the base colour's category.
// This moves the cursor of the series' table.
QString DripBarsOfBottomProfile(TDataSet& profiles, const TProfil& bottom) {
    const bool found =
        LocateVariant(profiles, {bottom.Cod, bottom.Varianta}) ||
        profiles.Locate("Cod_Mag;CategorieCuloare", {bottom.Cod, bottom.CulBaza.CategorieCuloare});
    return found ? CitesteCampString(profiles, "CoduriLacrimareAcceptate") : QString();
}

std::optional<QString> SimilarColourCategory(TDataSet& colours, const QString& colour) {
    const TCurrentRow row(colours);
    // The row reads wherever the cursor stands at the time, so CodSimilar is taken from the given
    // colour before the second search moves on. That search takes the first colour with this
    // value, which may be the given colour itself.
    if (colours.Locate("Culoare", colour) && row.IsMarked("CodSimilar") &&
        colours.Locate("CodSimilar", row.Text("CodSimilar")))
        return row.Text("CategorieCuloare");
    return std::nullopt;
}

} // namespace

QString FilterForDirection(bool opensOutward) {
    return QString("(IntExt IS NULL OR IntExt='' OR IntExt='%1')").arg(opensOutward ? 'E' : 'I');
}

// The list must already have a filter text, since the condition is appended with AND.
void KeepAcceptedProfiles(TDataSet& list, const QString& accepted) {
    if (const QString condition = CreazaFiltruExSubSerie(list, accepted); !condition.isEmpty())
        list.SetFilter(list.Filter() + " AND " + condition);
}

QString ItemTypeSuffix(const QString& itemType) {
    if (itemType == u"Fereastra")
        return "Fer";
    return itemType == u"Usa" || itemType == u"UsaBalcon" ? itemType : QString();
}

QString CampExVizualizare(const QString& itemType) {
    const QString suffix = ItemTypeSuffix(itemType);
    return suffix.isEmpty() ? QString() : "ExVizualizare" + suffix;
}

// For "Usa" this gives (ExVizualizare='' AND ExVizualizareUsa=''), joined with the condition of
// the offer zones. An unknown type is tested by the general column alone.
QString FiltruProfileExVizualizare(const TOVEngineBase& engine, const QString& itemType) {
    const QString ownColumn = CampExVizualizare(itemType);
    const QString own = ownColumn.isEmpty() ? QString() : " AND " + ownColumn + "=''";
    return CombinaConditiiAND("(ExVizualizare=''" + own + ')',
                              engine.SetariOV().FiltruZoneOfertare());
}

// What a sub-series accepts

bool ProfilSubSerie(const TStringList& accepted, const QString& code, const QString& variant) {
    return std::ranges::any_of(accepted, [&](const QString& line) {
        const TProfileName name = ProfileNameOf(line);
        // The line "A1" accepts every variant of A1, while "A1, V2" accepts only V2. Comparing the
        // whole line first also lets a code that itself contains a comma match.
        return line.trimmed() == code || (name.Code == code && name.Variant == variant);
    });
}

// Each accepted line is looked up in the table, and those without a row are dropped. The searches
// move the cursor and see only the rows that an active filter lets through.
QString CreazaFiltruExSubSerie(TDataSet& profiles, const QString& accepted) {
    if (profiles.IsEmpty() || accepted.trimmed().isEmpty())
        return {};
    QStringList terms, codes;
    for (const QString& line : FilledLines(accepted)) {
        if (line.startsWith("//"))
            continue;
        const TProfileName name = ProfileNameOf(line);
        // A line without a comma admits all variants of its code, and these codes are gathered
        // into one IN list. A line with a comma admits a single variant and gets its own term.
        if (!name.HasComma && profiles.Locate("Cod_Mag", name.Code))
            codes.append(name.Code);
        else if (name.HasComma && LocateVariant(profiles, name))
            terms.append("Cod_Mag=" + TextPentruFiltru(name.Code) +
                         "AND Varianta=" + TextPentruFiltru(name.Variant));
    }
    if (!codes.isEmpty())
        terms.append(CodeAmong(codes));
    // When a restriction exists but no line has a row, nothing may pass; an empty text would mean
    // no restriction at all.
    return terms.isEmpty() ? "(0=1)" : '(' + terms.join("OR ") + ')';
}

// True means that the list stands on the wanted profile or a similar one. With neither a default
// nor a current code, the list goes to its first row and the answer is false.
bool SeteazaProfilulImplicit(TDataSet& profiles, TDataSet& list, const QString& defaultProfile,
                             const QString& currentCode, const QString& currentVariant) {
    if (defaultProfile.isEmpty() && currentCode.isEmpty()) {
        list.First();
        return false;
    }
    if (!currentCode.isEmpty()) {
        // The list is searched by code alone; the variant counts only in the series' table below.
        if (LocateProfile(list, {currentCode}))
            return true;
        // An active filter could hide the very row whose similar codes are needed.
        profiles.SetFiltered(false);
        if (LocateVariant(profiles, {currentCode, currentVariant}) && LocateSimilar(profiles, list))
            return true;
    }
    TProfileName name = ProfileNameOf(defaultProfile);
    // A comma inside a default code is written as "&#44;" and is restored only after the split:
    // "A&#44;B, V1" becomes code "A,B" with variant "V1".
    name.Code.replace("&#44;", ",");
    if (LocateProfile(list, name))
        return true;
    profiles.SetFiltered(false);
    return LocateProfile(profiles, name) && LocateSimilar(profiles, list);
}

// Mullions

QString DefaultMullionColumn(TTipPrImplicitImpartire kind, bool inOuterFrame) {
    if (kind == TTipPrImplicitImpartire::Stulp)
        return "CodStulp";
    return inOuterFrame ? "CodBandou" : "CodBandouCcv";
}

void Impartire_SeteazaFiltruProfil(const TOVEngineBase& engine, TDataSet& mullions,
                                   TDataSet& steels, const TAlegereProfil& window,
                                   const TDivisionPlace& place,
                                   TTipPrImplicitImpartire defaultKind) {
    // Must be read before the filter changes, because filtering can move the cursor to another
    // row.
    const TProfileName current = CurrentChoice(mullions, window);
    const bool isFrench = defaultKind == TTipPrImplicitImpartire::Stulp;
    const QString setting = DefaultMullionColumn(defaultKind, place.OchiInToc);
    const TCurrentRow settings(window.SetariSeriiPr);
    ChangeQuietly(mullions, [&] {
        const QString visible = FiltruProfileExVizualizare(engine, window.TipFerUsa);
        mullions.SetFilter(Impartire_FiltruTipProfil(place, visible) + " AND " +
                           OfColourCategory(window.CatCul) + " and " +
                           FilterForDirection(window.DeschidereExt));
        // Switched on before the accepted profiles are looked up, so that only rows which pass the
        // other conditions count as found.
        mullions.SetFiltered(true);
        KeepAcceptedProfiles(mullions, window.CoduriProfileAcceptate);
        SeteazaProfilulImplicit(window.Profile, mullions, settings.Text(setting), current.Code,
                                current.Variant);
        // No current steel is passed, so the list goes to the default one, or to its first row
        // when the setting is empty.
        SeteazaProfilulImplicit(window.Profile, steels, settings.Text(setting + "_Otel"));
        // Comes last because it judges the row that the search above chose.
        FallBackOnMullionType(mullions, isFrench);
    });
}

// Sashes

void Ccv_SeteazaFiltruProfil(const TOVEngineBase& engine, const TListeCercevea& lists,
                             const TAlegereProfil& window, bool inwardSash, bool withoutHidden) {
    const TProfileName current = CurrentChoice(lists.Cercevea, window);
    // The condition that is always true keeps the joined text valid when hidden profiles are to be
    // listed too.
    const QString visible =
        withoutHidden ? FiltruProfileExVizualizare(engine, window.TipFerUsa) : "(1=1)";
    const auto offered = [&](const QString& type) {
        return '(' + type + " AND " + visible + ") AND " + OfColourCategory(window.CatCul);
    };
    // The outer brackets are needed because AND binds tighter than OR in the joined filter. One
    // call to arg fills both places, giving for an inward sash 'Cercevea' and 'CerceveaFaraBg'.
    const QString sashType = QString("((TIP_PROFIL = '%1') or (TIP_PROFIL = '%1FaraBg'))")
                                 .arg(inwardSash ? "Cercevea" : "CerceveaExt");
    lists.Cercevea.SetFilter(offered(sashType) + " AND " +
                             FilterForDirection(window.DeschidereExt));
    lists.BandouJos.SetFilter(offered("TIP_PROFIL = 'CerceveaBandou'"));
    // Drip bars are not narrowed to the sub-series' accepted profiles, and only the sashes are
    // filtered by opening direction.
    lists.Lacrimar.SetFilter(offered("TIP_PROFIL = 'Lacrimar'"));
    KeepAcceptedProfiles(lists.Cercevea, window.CoduriProfileAcceptate);
    KeepAcceptedProfiles(lists.BandouJos, window.CoduriProfileAcceptate);

    const QString suffix = ItemTypeSuffix(window.TipFerUsa);
    // An unknown type of item has no default column; without a current sash either, the list then
    // goes to its first row.
    const QString defaultSash =
        suffix.isEmpty() ? QString()
                         : TCurrentRow(window.SetariSeriiPr).Text("CodCercevea" + suffix);
    SeteazaProfilulImplicit(window.Profile, lists.Cercevea, defaultSash, current.Code,
                            current.Variant);
}

// Drip bars

TLacrimarPrescris Ccv_SeteazaTabelLacrimarDupaCcv(const TOVEngineBase& engine, TDataSet& dripBars,
                                                  const TAlegereLacrimar& sash) {
    // Without a sash every column reads as empty, so nothing is prescribed and the answer is Nu.
    const auto ofSash = [&](const char* column) {
        return sash.Cercevea ? CitesteCampString(*sash.Cercevea, column) : QString();
    };
    const QStringList prescribed = FilledLines(ofSash("CodLacrimar"));
    const QString prescribedCategory = ofSash("CatCulLacrimar");
    const bool applies = TextAcceptatDeListaText(sash.ProfilJos.Cod, ofSash("Lacrimar_CoduriPrag"));
    QString codes = CodeAmong(FilledLines(ofSash("CoduriLacrimareAcceptate")));
    // The empty category admits drip bars that are not tied to a colour category.
    QStringList categories{ofSash("CategorieCuloare"), ""};

    // When both lists are filled, a drip bar must be accepted by the sash and by the bottom
    // profile.
    AdaugaConditieAND(
        codes, CodeAmong(FilledLines(DripBarsOfBottomProfile(sash.Profile, sash.ProfilJos))));
    if (const auto similar = SimilarColourCategory(sash.Culori, sash.CuloareBazaCcv))
        categories.append(*similar);
    // Without its category in the filter, the prescribed drip bar could be hidden from the search
    // below.
    if (!prescribed.isEmpty())
        categories.append(prescribedCategory);
    for (QString& category : categories)
        category = "CategorieCuloare=" + TextPentruFiltru(category);
    dripBars.SetFilter(CombinaConditiiAND("TIP_PROFIL = 'Lacrimar' AND (" +
                                              categories.join(" OR ") + ") AND " +
                                              FiltruProfileExVizualizare(engine, sash.TipFerUsa),
                                          codes));
    dripBars.SetFiltered(true);

    // Codes are tried in their written order, each first in the prescribed category and then
    // without one. The search runs before it is known whether the prescription applies, so the
    // list may stand on the prescribed bar even when the answer is Nu.
    const bool found = std::ranges::any_of(prescribed, [&](const QString& code) {
        return dripBars.Locate("Cod_Mag;CategorieCuloare", {code, prescribedCategory}) ||
               dripBars.Locate("Cod_Mag;CategorieCuloare", {code, ""});
    });
    if (prescribed.isEmpty() || !applies)
        return TLacrimarPrescris::Nu;
    return found ? TLacrimarPrescris::Gasit : TLacrimarPrescris::Lipsa;
}
