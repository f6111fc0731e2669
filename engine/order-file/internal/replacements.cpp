/*
 * Matches the profiles, steels, glass, hardware and accessories of one order with the catalogue's
 * tables and gives renamed or missing ones a successor. A search tries the present code or name
 * first, then the column that holds the old one; for profiles and glass it may end in a question
 * to the user. A search that succeeds leaves the table's cursor on the row it found, and the
 * helpers called next read that row, so the order of calls matters. Replacements of profiles,
 * steels and glass are kept in maps under the old identity and applied from there to later
 * articles.
 */
#include "engine/order-file/internal/replacements.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/names/display_names.h"
#include "engine/functions/colours.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/model_state.h"
#include "engine/model/replacement_question.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/messages/string_tree.h"
#include "foundation/translation/messages.h"

namespace {

/// False also for a table that is closed, or that is too old to have the columns.
bool GoToRow(TDataSet& table, const QString& columns, const QVariantList& values) {
    // The conditions are tested from left to right, so Locate is only reached on an open table
    // that has all the columns. On success the cursor stands on the row found, and callers go on
    // to read it.
    const QStringList names = columns.split(';');
    return table.Active() &&
           std::ranges::all_of(names, [&](const QString& name) { return table.FindField(name); }) &&
           table.Locate(columns, values);
}

bool GoToProfile(TDataSet& profiles, const TProfil& profile) {
    return GoToRow(profiles, "Cod_Mag;Varianta", {profile.Cod, profile.Varianta});
}

/// Leaves the rows that could stand in a profile's place without changing any size.
void ShowProfilesLike(TDataSet& rows, const TProfil& p) {
    QList<TOVNameValuePair> sizes{
        {"C_Total", p.C_Total}, {"C_Int", p.C_Int},   {"C_Geam", p.C_Geam}, {"C_Otel", p.C_Otel},
        {"C_Luft", p.C_Luft},   {"C_Buza", p.C_Buza}, {"C_Prag", p.C_Prag}};
    // C_Bandou is left out of the comparison for the types that RO_ProfilAdausToc accepts, so rows
    // that differ only there are still offered.
    if (!RO_ProfilAdausToc(p.TipProfil))
        sizes.append({"C_Bandou", p.C_Bandou1});
    // The filter runs after this function has returned, so it holds its own copies of p and sizes.
    // It refers to rows itself, which must therefore outlive it. Sizes have to be exactly equal:
    // 70 and 70.5 don't match.
    rows.SetFilterFunction([&rows, p, sizes](const TRowView&) {
        const TCurrentRow row(rows);
        return row.Text("Tip_Profil") == p.TipProfil &&
               row.Text("CategorieCuloare") == p.CulBaza.CategorieCuloare &&
               std::ranges::all_of(sizes, [&](const TOVNameValuePair& size) {
                   return CitesteCampFloat(rows, size.Name) == size.Value.toDouble();
               });
    });
    rows.SetFiltered(true);
}

} // namespace

// Members are initialised in the order of their declaration, so FEngine has to stay declared
// before FTab, whose initialiser uses it.
TReplacements::TReplacements(TComandaCFU& order, TTipVerificareComanda level)
    : FOrder(order), FEngine(order.FOVEng), FLevel(level),
      FTab({tabSeriiProfile, tabTipuriUmplutura, tabAccesorii, tabProfile, tabCulori,
            tabListaSeturi},
           FEngine.DateCache()) {}

bool TReplacements::UseSeries(const QString& series) {
    // The short cut looks at FTab alone and takes it that the engine's two tables below still
    // stand at the same series. An empty series is always set anew.
    if (!series.isEmpty() && FTab.SerieProfile() == series)
        return true;
    FEngine.TabConsDeb().SeteazaSerie(series);
    FEngine.VarDefO().FTab->SeteazaSerie(series);
    return FTab.SeteazaSerie(series);
}

void TReplacements::WarnIfHidden(const TDataSet& row, TStringTreeNode& node) const {
    if (!FEngine.SetariOV().MediuDeLucru_cbxAvertizareArtAscunseLaViz ||
        !CitesteCampBoolean(row, "ExVizualizare"))
        return;
    // The text is "code, name", or the name alone when the row has no code.
    const QString code = CitesteCampString(row, "Cod_Mag");
    const QString name = CitesteCampString(row, "Denumire");
    node.AddChild(FormatText(FEngine.RS().rsXEsteExclusDinVizualizare,
                             {code.isEmpty() ? name : code + ", " + name}));
}

// Steel

bool TReplacements::ApplyKnownSteel(TProfil& profile) {
    // The key is the steel's code as the order has it, so the search must come before CodOtel is
    // overwritten. CheckSteel calls this right after storing a successor, so first and later
    // replacements take the same path.
    const auto known = FSteels.find({profile.Serie, profile.CodOtel});
    if (known == FSteels.end())
        return false;
    profile.CodOtel = known->second.CodN;
    profile.DenOtel = known->second.DenN;
    profile.FuncDXFOtel = known->second.FunctiiDXFN;
    FOrder.FswModificat = true;
    return true;
}

TReplacements::TOtel TReplacements::SteelOfEntry(const QString& entry) {
    // An entry is a code, optionally followed by '>' and a DXF function: "A1 > F" gives the code
    // "A1" and keeps all that follows the first '>' as the function. The search for the name moves
    // the cursor of cdsProfile, so a caller must have read its own row before. Without a match the
    // name stays empty.
    TOtel steel{entry.section('>', 0, 0).trimmed(), {}, entry.section('>', 1)};
    ExtrageCodOtelSiIx(steel.CodN);
    if (!steel.CodN.isEmpty() && GoToRow(*FTab.cdsProfile, "Cod_Mag", {steel.CodN}))
        steel.DenN = TCurrentRow(*FTab.cdsProfile).Text("Denumire");
    return steel;
}

std::optional<TReplacements::TOtel> TReplacements::SuccessorOfSteel(const TProfil& profile,
                                                                    const TFereastraUsa* window) {
    TClientDataSet& profiles = *FTab.cdsProfile;
    // The reader is made before the search and used after it, so it yields the fields of the row
    // that the search found. A renamed steel keeps the profile's DXF function.
    if (const TCurrentRow row(profiles); GoToRow(profiles, "Cod_MagVechi", {profile.CodOtel}))
        return TOtel{row.Text("Cod_Mag"), row.Text("Denumire"), profile.FuncDXFOtel};
    // Without a new code for the steel, the profile's own row must be found, as the list of
    // allowed steels is made from it. The first of that list is taken.
    if (!GoToProfile(profiles, profile))
        return {};
    TClientDataSet steels;
    // The clone has a cursor of its own, so going through the steels doesn't move profiles off the
    // profile's row.
    steels.CloneCursor(profiles);
    const TStringList allowed = SelProfil_CompleteazaOtelInLista(
        FEngine, {steels, profiles, profile.GetCulori(), window ? window->FTip : QString()}, true);
    return allowed.IsEmpty() ? std::nullopt : std::optional(SteelOfEntry(allowed[0]));
}

void TReplacements::GiveUsualSteel(TProfil& profile, TStringTreeNode& node) {
    TDataSet& profiles = *FTab.cdsProfile;
    if (!GoToProfile(profiles, profile))
        return;
    // The usual steel is worked out from the profile's row, so this has to come before the search
    // below moves the same cursor to the steel's row. A profile that isn't in the catalogue has
    // already returned with its steel still empty.
    const TOtelAles usual = CodOtelAlesSiFunctieDXF(FEngine, profiles, {});
    profile.CodOtel = usual.Cod;
    profile.FuncDXFOtel = usual.FunctieDXF;
    profile.swIx = usual.swIx;
    if (!usual.Cod.isEmpty() && GoToRow(profiles, "Cod_Mag", {usual.Cod})) {
        profile.DenOtel = TCurrentRow(profiles).Text("Denumire");
        WarnIfHidden(profiles, node);
    }
}

/// Answers whether it was replaced.
bool TReplacements::CheckSteel(TProfil& profile, const TFereastraUsa* window,
                               TStringTreeNode& node) {
    // A steel that is filled in because there was none doesn't count as replaced. A steel that is
    // neither found nor has a successor stays as it is, and doesn't by itself make the profile
    // unknown.
    if (profile.CodOtel.isEmpty()) {
        GiveUsualSteel(profile, node);
    } else if (GoToRow(*FTab.cdsProfile, "Cod_Mag", {profile.CodOtel})) {
        WarnIfHidden(*FTab.cdsProfile, node);
    } else if (const std::optional<TOtel> successor = SuccessorOfSteel(profile, window)) {
        FSteels[{profile.Serie, profile.CodOtel}] = *successor;
        return ApplyKnownSteel(profile);
    }
    return false;
}

// Profiles

bool TReplacements::ApplyKnownProfile(TProfil& p) {
    // The steel is part of the key, so the same profile with two steels has two entries, each with
    // its own successor steel.
    const auto known = FProfiles.find({p.Serie, p.Cod, p.Varianta, p.CodOtel});
    if (known == FProfiles.end())
        return false;
    const auto& [code, variant, name, steel] = known->second;
    p.Cod = code;
    p.Varianta = variant;
    p.Denumire = name;
    p.CodOtel = steel.CodN;
    p.DenOtel = steel.DenN;
    p.FuncDXFOtel = steel.FunctiiDXFN;
    FOrder.FswModificat = true;
    return true;
}

/// With the old one's steel if that fits, else with its first.
TReplacements::TProf TReplacements::ProfileOfCurrentRow(const TProfil& old) {
    const TCurrentRow row(*FTab.cdsProfile);
    // All fields of the row, "Armaturi" too, are read before the first call of SteelOfEntry, which
    // moves this table's cursor. If the list of steels is empty, the successor has none.
    TProf successor{row.Text("Cod_Mag"), row.Text("Varianta"), row.Text("Denumire"), {}};
    TStringList entries;
    entries.SetText(row.Text("Armaturi"));
    if (std::ranges::any_of(entries,
                            [&](const QString& e) { return SteelOfEntry(e).CodN == old.CodOtel; }))
        successor.Otel = {old.CodOtel, old.DenOtel, old.FuncDXFOtel};
    else if (!entries.IsEmpty())
        successor.Otel = SteelOfEntry(entries[0]);
    return successor;
}

/// Goes to the row that the user chose.
bool TReplacements::AskForProfile(const TProfil& profile, const TFereastraUsa* window) {
    // The user is only asked at the level tvcComplet. At others a profile without a successor is
    // reported as unknown.
    const auto& ask = FEngine.VarDefO().GetFormSelectieArticol;
    if (!ask || FLevel != tvcComplet || !FTab.cdsProfile->Active())
        return false;
    const TOVTrsStringsV2& rs = FEngine.RS();
    TClientDataSet rows;
    // The filter is set on a clone, so that FTab's own table goes on showing all its rows to later
    // searches.
    rows.CloneCursor(*FTab.cdsProfile);
    ShowProfilesLike(rows, profile);

    const QString place =
        window ? ' ' + FormateazaDenumire(*window) + " - " + window->FSerieProfile : QString();
    const QString missing =
        FormatText(rs.rsNuExistaInBazaDeDate,
                   {profile.Cod, "\r\n" + profile.Varianta, "\r\n" + profile.Denumire});
    if (!ask({.Caption = rs.rsError + place,
              .Text = missing + "\r\n" + rs.vtpOtel + ": " + profile.CodOtel,
              .Heading = {},
              .Columns = {{"Cod_Mag", 97}, {"Varianta", 97}, {"Denumire", 310}},
              .Rows = rows}) ||
        rows.IsEmpty())
        return false;
    // Carries the choice from the clone over to the shared table, where CheckProfile reads the
    // successor.
    FTab.cdsProfile->GotoBookmark(rows.Bookmark());
    return true;
}

TArticleState TReplacements::CheckProfile(TProfil& profile, const TFereastraUsa* window,
                                          TStringTreeNode& node) {
    if (profile.IsEmpty())
        return TArticleState::Current;
    TDataSet& profiles = *FTab.cdsProfile;
    // The steel is replaced before the profile is looked up, because FProfiles was filled with
    // keys that hold the steel after its replacement. With the old steel in the key, a profile
    // already dealt with would be missed and the user asked again.
    bool isReplaced = ApplyKnownSteel(profile);
    if (ApplyKnownProfile(profile)) {
        isReplaced = true;
    } else {
        isReplaced |= CheckSteel(profile, window, node);
        // CheckSteel may have left the cursor on a steel's row, so the profile is searched afresh
        // before its row is read.
        if (GoToProfile(profiles, profile)) {
            WarnIfHidden(profiles, node);
        } else if (GoToRow(profiles, "Cod_MagVechi;Varianta", {profile.Cod, profile.Varianta}) ||
                   AskForProfile(profile, window)) {
            WarnIfHidden(profiles, node);
            const TProf successor = ProfileOfCurrentRow(profile);
            FProfiles[{profile.Serie, profile.Cod, profile.Varianta, profile.CodOtel}] = successor;
            // Finds the entry stored just above, so the answer here is true.
            isReplaced = ApplyKnownProfile(profile);
        } else {
            return TArticleState::Unknown;
        }
    }
    // Runs for replaced and unchanged profiles alike. If the colour isn't found, CodCuloare keeps
    // its value.
    if (LocateColour(*FTab.cdsCulori, profile.CulBaza.Culoare))
        profile.CulBaza.CodCuloare =
            VariantaCodCuloare(profile.VariantaCodCuloare, *FTab.cdsCulori);
    return isReplaced ? TArticleState::Replaced : TArticleState::Current;
}

// Glass

/// Goes to the row that the user chose. The lighter level takes only one that the user has since
/// given the old name.
bool TReplacements::AskForGlass(const TTermopan& glass) {
    const auto& ask = FEngine.VarDefO().GetFormSelectieArticol;
    TDataSet& rows = *FTab.cdsTipuriUmplutura;
    if (!ask || !rows.Active())
        return false;
    const TOVTrsStringsV2& rs = FEngine.RS();
    // The dialog works on the shared table itself, so its current row is the user's choice.
    const bool isChosen =
        ask({.Caption = rs.rsError,
             .Text = FormatText(rs.rsNuExistaTermopanul, {glass.Denumire}) + "\r\n" +
                     rs.FTrsFN.rsNC_Grosime + ": " + QString::number(glass.Grosime) + " mm",
             .Heading = rs.rsSelectatiTermopanulCuCareVaFiInlocuit,
             .Columns = {{"Denumire", 600}},
             .Rows = rows});
    // The old name is searched again because the catalogue may have been edited during the
    // question. The second condition relies on a failed search leaving the cursor on the chosen
    // row.
    return GoToRow(rows, "DenumireVeche", {glass.Denumire}) ||
           (isChosen && FLevel == tvcComplet && !rows.IsEmpty());
}

TArticleState TReplacements::CheckGlass(TTermopan& glass) {
    const QString name = glass.Denumire;
    TDataSet& rows = *FTab.cdsTipuriUmplutura;
    // Only replaced glass is in the map; a name that is still in the catalogue is searched each
    // time.
    if (!FGlass.contains(name)) {
        if (name.isEmpty() || GoToRow(rows, "Denumire", {name}))
            return TArticleState::Current;
        const bool isRenamed = GoToRow(rows, "DenumireVeche", {name});
        if (!isRenamed && !AskForGlass(glass))
            return TArticleState::Unknown;
        FGlass[name] = TTermopan::CreateFromDataSet(rows);
        // The picture is renamed only if the old name was found without asking. It happens once
        // per name, as later glass is served from the map.
        if (isRenamed)
            RenameGlassPicture(FOrder, name, FGlass[name].Denumire);
    }
    glass = FGlass[name];
    return TArticleState::Replaced;
}

// Hardware and accessories, which stay as they are when they are unknown

void TakeNewSetName(TDataSet& sets, TFeronerie& key) {
    // The names are bound by reference, so assigning set changes the caller's key. Opening, kind
    // and brand take part in both searches, so a new name is only taken from a set that agrees in
    // all three.
    auto& [opening, kind, brand, set] = key;
    const QVariantList values{DeschidereStDrX_RO(opening), kind, brand, set};
    if (!set.isEmpty() && !GoToRow(sets, "Deschidere;FU;Marca;SetF", values) &&
        GoToRow(sets, "Deschidere;FU;Marca;SetFVechi", values))
        set = TCurrentRow(sets).Text("SetF");
}

void TReplacements::CheckHardware(TFeronerie& key) {
    TakeNewSetName(*FTab.cdsListaSeturi, key);
}

void TReplacements::CheckAccessories(TAccesorii& list, TStringTreeNode& node) {
    TDataSet& rows = *FTab.cdsAccesorii;
    // The present name is tried before the old one, so an accessory whose name is still in use
    // isn't renamed to another that once bore it.
    for (TAccesoriu& accessory : list.FAccesorii)
        if (!accessory.Denumire.isEmpty() &&
            (GoToRow(rows, "Denumire", {accessory.Denumire}) ||
             GoToRow(rows, "DenumireVeche", {accessory.Denumire}))) {
            accessory.Denumire = TCurrentRow(rows).Text("Denumire");
            WarnIfHidden(rows, node);
        }
}
