/*
 * Judges whether the sashes of a window are strong enough, by the rules in cdsRezistentaCcv. A
 * sash is first reduced to what rules are chosen by: profiles with their steels, colour, and door
 * or window. The first rule that fits then tests weight, general limit, wind class and glass
 * thickness, and the first failure ends it. The result is stored on the sash, while the message
 * goes to the window and to the warnings. Profiles are looked up in the series selected last, so
 * that selection must come first.
 */
#include "engine/calc/checks/internal/check_context.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/window_features.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/model/mullions_by_id.h"
#include "engine/rules/links/link_rules.h"
#include "foundation/catalogue/weight_diagram.h"
#include "foundation/data/field_values.h"
#include "foundation/data/packets.h"
#include "foundation/text/lists.h"

namespace {

/// A profile with its first steel.
struct TReinforcedBar {
    // An empty Otel means no steel, and matches just those rules whose steel column is empty too.
    QString Cod, Otel;
};

/// What the rules are chosen by.
struct TSashKind {
    TReinforcedBar Ccv;
    std::optional<TReinforcedBar> Stulp;
    QString TipFU;
    bool IsWhite;
};

// The message stays empty for a sash that passes, and also where no rule could be applied.
struct TSashVerdict {
    TRezultatStaticaCcv Result;
    QString Message = {};
};

// The profile must be located first, because the steels are then worked out from the table at its
// current row.
std::optional<TReinforcedBar> WithSteel(const TCheckContext& check, const TProfil& profile,
                                        const TLocProfil& place) {
    if (!check.LocateProfile(profile))
        return std::nullopt;
    const TArrayOfTCodOtelDXF steels = check.Engine.Legaturi().CoduriOtelDinProfil(
        *check.Tab.cdsProfile, check.Tab.cdsProfilePreturi, profile, place, {});
    return TReinforcedBar{profile.Cod, steels.empty() ? QString() : steels.front().Cod};
}

TLocProfil PlaceOfFrenchMullion(const TRama& sash, const TProfil& profile) {
    TLocProfil place{.Lung = LungAproxProfilPozitie(sash, ppSt),
                     .Ochi = sash.FParinteOchi->FParinteOchi};
    // The sash's own left side gives the length until the mullion is found to stand on a dividing
    // line; the line then supplies its own length and position.
    const auto mullion = BandouDupaID(*sash.FParinteFereastraUsa, profile.IDUnicProfil);
    if (mullion && mullion->PImpLat()) {
        place.ImpartLat = mullion->PImpLat();
        place.IndexBnd = mullion->IndexBnd;
        place.Lung = place.ImpartLat->LungAprox();
    }
    return place;
}

/// None when the catalogue lacks one of its profiles.
std::optional<TSashKind> KindOfSash(const TCheckContext& check, const TRama& sash) {
    const TFereastraUsa& window = *sash.FParinteFereastraUsa;
    // The top profile stands for the whole sash, in steel as in colour.
    const TProfil& top = sash.ProfilSus();
    const auto bar = WithSteel(check, top,
                               {.Lung = LungAproxProfilPozitie(sash, ppSus),
                                .Ochi = sash.Ochi(),
                                .Pos = ppSus,
                                .Latura = sash.LaturaPozitie(ppSus)});
    const TProfil* french = sash.PProfilStulp();
    const auto mullion =
        french ? WithSteel(check, *french, PlaceOfFrenchMullion(sash, *french)) : std::nullopt;
    // A French mullion that can't be found leaves the kind unknown; otherwise the sash would be
    // matched as if it had no mullion.
    if (!bar || (french && !mullion))
        return std::nullopt;
    const TCuloareSimplu colour = top.GetCulori();
    TStringList whites;
    whites.SetText(check.Engine.SetariOV().Read_VerifRezistCcvCuloriAlbe(window.FSerieProfile));
    // An applied outside colour counts before the base colour: a white base under a coloured
    // outside is not white, unless that colour is listed as well.
    return TSashKind{*bar, mullion, EsteTipUsa(window) ? "Usa" : "Fereastra",
                     whites.Contains(colour.AreCuloareAplExt() ? colour.AplExt : colour.Baza)};
}

bool IsRuleFor(const TCurrentRow& rule, const QString& ruleKind, const TSashKind& sash) {
    // The order matters, as the column holds these numbers: 0 for any colour, 1 for white, 2 for
    // coloured.
    enum { AnyColour, White, Coloured };
    const auto names = [&](const TReinforcedBar& bar, const QString& steel, const QString& codes) {
        return rule.Text(steel) == bar.Otel && TextAcceptatDeListaText(bar.Cod, rule.Text(codes));
    };
    const int colour = rule.Whole("Culoare");
    // Steels must be equal, while profile codes are matched against a list. The mullion's columns
    // are ignored for a sash without one, and an empty kind suits both doors and windows.
    return names(sash.Ccv, "OtelCcv", "CoduriCcv") &&
           (!sash.Stulp || names(*sash.Stulp, "OtelStulp", "CoduriStulp")) &&
           (ruleKind.isEmpty() || ruleKind == sash.TipFU) &&
           (colour == AnyColour || colour == (sash.IsWhite ? White : Coloured));
}

/// Goes to the diagram of the lowest class that is at least this one.
bool GoToClass(TDataSet& diagrams, const QString& column, int wanted) {
    // Sorting is what makes the first match the lowest: with classes 1, 3 and 5, a wanted 2 stops
    // at 3, and a wanted 6 finds none.
    diagrams.SetIndexFieldNames(column);
    return GoToFirstRow(diagrams, [&] { return CitesteCampInteger(diagrams, column) >= wanted; });
}

TSashVerdict JudgeSash(const TCheckContext& check, const TDataSet& rule, const TRama& sash) {
    const TOVTrsStringsV2& rs = check.RS;
    // Takes the outline from the diagram's current row, so the class has to be chosen before this
    // is called.
    const auto holdsSash = [&](const TDataSet& diagram) {
        return PunctInPoligonDinCampuri(diagram, sash.Width(), sash.Height());
    };
    // A limit of 0 means none. The weight comes in grams and keeps its fraction: 80500 g is 80.5
    // kg and exceeds a limit of 80.
    const int heaviest = CitesteCampInteger(rule, "GreutateKgMaxGeam");
    if (heaviest != 0 && GreutateTermopane(*sash.Ochi()).GreutateTotalGrame / 1000.0 > heaviest)
        return {rscNuSeIncadreaza, rs.rsRezistentaCcvGreutatePreaMare};

    if (const auto general = CDSDinCampBlob(rule.FieldByName("LimitaGenerala"))) {
        // With several general diagrams it is unclear which one holds, so the sash counts as not
        // verified and the later tests are not reached.
        if (general->RecordCount() > 1)
            return {rscNeverificat, rs.rsRezistentaCcvLimitaGeneralaUnaSingura};
        if (!holdsSash(*general))
            return {rscNuSeIncadreaza, rs.rsRezistentaCcvLimitaGeneralaInAfaraDomeniu};
    }
    if (const auto byWind = CDSDinCampBlob(rule.FieldByName("ClasaVant"))) {
        if (!GoToClass(*byWind, "ClasaVant", check.Comanda.FClasaVant))
            return {rscNuSeIncadreaza, rs.rsRezistentaCcvClasaVantNedefinita};
        if (!holdsSash(*byWind))
            return {rscNuSeIncadreaza, rs.rsRezistentaCcvClasaVantInAfaraDomeniu};
    }
    // A rule without this table sets no limit by glass. With diagrams for 4 and 8, a thickness of
    // 6 is judged by the one for 8.
    if (const auto byGlass = CDSDinCampBlob(rule.FieldByName("GrosimeGeam"))) {
        const int thickness = GrosimeMaxSticla(*sash.Ochi());
        const QStringList shown{QString::number(thickness)};
        if (!GoToClass(*byGlass, "GrosimeGeam", thickness))
            return {rscNuSeIncadreaza, FormatText(rs.rsRezistentaCcvGrosimeGeamXNedefinita, shown)};
        if (!holdsSash(*byGlass))
            return {rscNuSeIncadreaza,
                    FormatText(rs.rsRezistentaCcvGrosimeGeamXInAfaraDomeniului, shown)};
    }
    return {rscOK};
}

/// The first rule for its kind decides.
TSashVerdict VerificaCcv(const TCheckContext& check, const TRama& sash) {
    TOwnCursor rules(check.Tab.cdsRezistentaCcv);
    // The diagrams know just a width and a height, so a sash of another shape stays unverified,
    // without a message.
    if (!sash.IsRectangle() || !rules.Active() || rules.IsEmpty())
        return {rscNeverificat};
    const std::optional<TSashKind> kind = KindOfSash(check, sash);
    const bool hasRule =
        kind && GoToFirstRow(rules, [&] {
            return IsRuleFor(TCurrentRow(rules), CitesteCampString(rules, "TipFU"), *kind);
        });
    // The search leaves the cursor on the rule that it found, and JudgeSash reads that row.
    return hasRule ? JudgeSash(check, rules, sash) : TSashVerdict{rscNeverificat};
}

} // namespace

void VerificaRezistentaCcvFerUsa(const TCheckContext& check, TFereastraUsa& window) {
    check.SelectSeries(window.FSerieProfile);
    for (TRama* sash : window.Cercevele()) {
        const auto [result, message] = VerificaCcv(check, *sash);
        sash->FRezultatVerifCCV = result;
        window.MsgErr_RezistentaAdd(message);
        check.Warn(message);
    }
}
