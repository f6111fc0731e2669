// Conditions that end a list ("+ifCCV"), and wrappers that run one rule ("IfPrag").

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/window_features.h"
#include "engine/model/coupling_profile.h"
#include "engine/model/frame.h"
#include "engine/model/window.h"
#include "engine/rules/built-in/articles.h"
#include "engine/rules/links/table_rows.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/text/lists.h"

namespace {

bool IsFrenchMullionBar(const TProfil& profile) {
    return RO_ProfilStulp(profile.TipProfilConsDeb);
}

// Conditions of a whole list

bool HasListedSash(const TRuleCall& call) {
    const TOchi* base = call.I.IOchiBaza;
    return base && base->Rama() && call.Param.contains(base->Rama()->ProfilSus().Cod);
}

bool HasListedSashOrDirection(const TRuleCall& call) {
    const TOchi* base = call.I.IOchiBaza;
    return base && base->Rama() &&
           (HasListedSash(call) ||
            call.Param.contains(base->FDeschidereInterior ? u"int" : u"ext", Qt::CaseInsensitive));
}

bool HasListedFrenchMullion(const TRuleCall& call) {
    const TOchi* opening = call.I.IOchi;
    if (!opening)
        return false;
    const auto isListed = [&](const TProfil& profile) { return call.Param.contains(profile.Cod); };
    if (opening->FormaNereg())
        return FirstThat(opening->ProfileLaturi(), isListed) != nullptr;
    const TProfil* mullion =
        FirstThat(std::array{&opening->ProfilDr(), &opening->ProfilSt()}, IsFrenchMullionBar);
    return mullion && isListed(*mullion);
}

bool HasListedFrenchMullionAndSash(const TRuleCall& call) {
    return HasListedFrenchMullion(call) && HasListedSash(call);
}

bool HasListedFrame(const TRuleCall& call) {
    if (!call.I.IOchi || call.Count() < 2)
        return false;
    const bool isCallers = call.Text(0).compare(u"Parent", Qt::CaseInsensitive) == 0;
    const QStringList wanted = call.Param.mid(1);
    return std::ranges::any_of(std::array{ppSt, ppDr, ppSus, ppJos}, [&](auto side) {
        const TProfil& profile = call.I.IOchi->ProfilLatura(side);
        return (isCallers ? side == call.I.IPozitie : NamesSide(call.Text(0), side)) &&
               (wanted.contains(profile.Cod) ||
                wanted.contains(profile.TipProfilConsDeb, Qt::CaseInsensitive));
    });
}

bool IsInSalesAreas(const TRuleCall& call) {
    return call.Count() > 0 && call.Links.FOVEng.SetariOV().ZoneOfertareOK(call.Text(0));
}

bool HasListedSubSeries(const TRuleCall& call) {
    return call.I.IFereastra && call.Param.contains(call.I.IFereastra->FSubSerieProfile);
}

/// A condition whose negative twin says just the opposite.
template <bool (*test)(const TRuleCall&)>
bool OrItsOpposite(const TRuleCall& call, bool positive) {
    return test(call) == positive;
}

// Conditions of wrappers. Without what they need, neither twin holds.

QStringList ListedCodes(const TRuleCall& call) {
    return call.Text(0).split(u';');
}

/// Whether a listed French mullion of the window ends on the context's bar.
bool CarriesFrenchMullion(const TLinkContext& c, const QStringList& codes) {
    const auto isOwnBar = [&](const TProfil& profile) {
        return profile.IDUnicProfil == c.IProfil.IDUnicProfil;
    };
    return std::ranges::any_of(c.IFereastra->Bandouri(), [&](const TBandouSort& mullion) {
        if (!IsFrenchMullionBar(mullion.Profil()) ||
            !(codes.isEmpty() || codes.contains(mullion.Profil().Cod)))
            return false;
        if (const TImpartLat* line = mullion.PImpLat())
            return isOwnBar(line->Profil1()) || isOwnBar(line->Profil2());
        return isOwnBar(mullion.Ochi->ProfilSus()) || isOwnBar(mullion.Ochi->ProfilJos());
    });
}

bool ConditieStulp(const TRuleCall& call, bool positive, const QStringList& codes) {
    const TLinkContext& c = call.I;
    if (call.Count() < 2 || !c.IOchi)
        return false;
    const TOchi* holder = c.HolderOfSash();
    if (!holder || c.FArticolChematDinFeronerie)
        return c.IFereastra && CarriesFrenchMullion(c, codes) == positive;
    const std::array sides{&holder->ProfilSt(), &holder->ProfilDr()};
    if (positive)
        return FirstThat(sides, [&](const TProfil& side) {
            return IsFrenchMullionBar(side) && (codes.isEmpty() || codes.contains(side.Cod));
        });
    return !FirstThat(sides, [&](const TProfil& side) {
        return IsFrenchMullionBar(side) || codes.contains(side.Cod);
    });
}

bool ConditieOriceStulp(const TRuleCall& call, bool positive) {
    return ConditieStulp(call, positive, {});
}

bool ConditieCodStulp(const TRuleCall& call, bool positive) {
    return ConditieStulp(call, positive,
                         call.Text(0).isEmpty() ? QStringList() : ListedCodes(call));
}

bool ConditieCcv(const TRuleCall& call, bool positive) {
    const TLinkContext& c = call.I;
    if (call.Count() < 3 || !c.IOchi)
        return false;
    const QStringList codes = ListedCodes(call);
    const auto holdsIn = [&](const TOchi& sashRoot) {
        return codes.contains(sashRoot.ProfilLatura(c.IPozitie).Cod) == positive;
    };
    if (RO_ProfilLacrimar(c.IProfil.TipProfil) && c.IOchi->FParinteRama)
        return holdsIn(*c.IOchi);
    if (c.IOchi->Rama())
        return holdsIn(*c.IOchi->Rama()->Ochi());
    const TProfil* bar = c.IOchi->PProfilLatura(c.IPozitie);
    return bar && FirstThat(c.IOchi->FParinteFereastraUsa->Cercevele(), [&](const TRama& sash) {
               return sash.FParinteOchi->ProfilLatura(c.IPozitie).IDUnicProfil ==
                          bar->IDUnicProfil &&
                      holdsIn(*sash.Ochi());
           });
}

bool ConditieSubSerie(const TRuleCall& call, bool positive) {
    const TFereastraUsa* window = call.I.IFereastra;
    return call.Count() >= 2 && window &&
           TextInListaSeparata(window->FSubSerieProfile, call.Text(0), ";") == positive;
}

/// That of the opening, or of the one that holds its sash.
const TProfil* BottomBarOf(const TLinkContext& c) {
    const TOchi* opening = c.HolderOfSash() ? c.HolderOfSash() : c.IOchi;
    return opening ? &opening->ProfilJos() : nullptr;
}

template <QString TProfil::*type>
bool ConditiePrag(const TRuleCall& call, bool positive) {
    const TProfil* bottom = BottomBarOf(call.I);
    return call.Count() >= 3 && bottom && RO_ProfilPrag(bottom->*type) == positive;
}

/// Of a list such as "P1&V2;P3": a code, perhaps with a variant.
bool ProfilInListaCoduri(const TProfil& profile, const QString& list) {
    return std::ranges::any_of(list.split(u';', Qt::SkipEmptyParts), [&](QString item) {
        const QStringList parts = item.replace(u'&', u',').split(u',');
        return parts[0].trimmed() == profile.Cod &&
               (parts.size() == 1 || parts[1].trimmed() == profile.Varianta);
    });
}

bool ConditieCodPrag(const TRuleCall& call, bool positive) {
    const TProfil* bottom = BottomBarOf(call.I);
    return call.Count() >= 2 && bottom &&
           (RO_ProfilPrag(bottom->TipProfilConsDeb) &&
            ProfilInListaCoduri(*bottom, call.Text(0))) == positive;
}

bool ConditieRama(const TRuleCall& call, bool positive) {
    const TLinkContext& c = call.I;
    const TOchi* opening = c.FArticolChematDinFeronerie ? c.IOchi : c.HolderOfSash();
    return call.Count() >= 3 && opening &&
           ListedCodes(call).contains(opening->ProfilLatura(c.IPozitie).Cod) == positive;
}

bool ConditieLivrarePeFer(const TRuleCall& call) {
    return call.Links.swLivrarePeFer.value_or(false);
}

bool ConditieCuMontaj(const TRuleCall& call) {
    return call.Links.swCuMontaj;
}

bool ConditieCuloareBazaAditionala(const TRuleCall& call) {
    const TBazaDateCDS* tables = call.Links.FTab;
    if (!tables)
        return false;
    const QStringList wanted = call.Text(1).split(u';', Qt::SkipEmptyParts);
    const auto asksForOne = [&](QStringView kind, TZDClientDataSet* colours, const TCuloare& own) {
        return call.Text(0).contains(kind, Qt::CaseInsensitive) &&
               RowWith(colours, "Culoare", {own.Culoare}) &&
               TextInLista(TextIn(colours, "CulBazaCeruta").trimmed(), wanted, Qt::CaseSensitive,
                           true);
    };
    const TProfil& profile = call.I.IProfil;
    return asksForOne(u"Int", tables->cdsCuloriApl, profile.CulAplInt) ||
           asksForOne(u"Ext", tables->cdsCuloriApl, profile.CulAplExt) ||
           asksForOne(u"Rbbt", tables->cdsCuloriApl, profile.CulAplFlt) ||
           asksForOne(u"Plating", tables->cdsCuloriPlc, profile.CulPlcExt);
}

bool ConditiePozitie(const TRuleCall& call) {
    const TLinkContext& c = call.I;
    TPozitieProfil direction = ppDIAGONAL;
    TPozitieProfilSDSJ side = ppNu;
    if (c.ILatura) {
        direction = c.ILatura->PozObligatorieProfilOV();
        side = c.ILatura->PozObligatorieProfil();
    } else if (c.IImpartLat) {
        direction = c.IImpartLat->PozitieProfilOV();
    } else if (c.IPrLeg) {
        direction = c.IPrLeg->FPozitie;
        side = c.IPrLeg->PozProfilSTDR();
    }
    const QString letter = call.Text(0).toUpper();
    return (letter == u"H" && direction == ppORIZONTAL) ||
           (letter == u"V" && direction == ppVERTICAL) || (letter == u"L" && side == ppSt) ||
           (letter == u"R" && side == ppDr) || (letter == u"T" && side == ppSus) ||
           (letter == u"B" && side == ppJos);
}

bool ConditieOptiune(const TRuleCall& call) {
    return call.I.IFereastra && AreOptiuneSel(*call.I.IFereastra, call.Text(0));
}

/// The consumption has it open. Of glass or an installation, which have no profile, the tables stay
/// as they are.
void OpenSeriesOfProfile(const TLegaturi& links) {
    const QString& series = links.Context.IProfil.Serie;
    if (links.FTab && !series.isEmpty() && links.FTab->SerieProfile() != series)
        links.FTab->SeteazaSerie(series);
}

void ExecutaFunctieDinParametri(const TRuleCall& call) {
    const TRuleWrapper& wrapper = call.Rule.Wrapper;
    if (call.Count() < wrapper.LeastArguments)
        return;
    if (call.I.Scan && wrapper.ReadsSeries)
        OpenSeriesOfProfile(call.Links);
    if (call.Holds())
        call.Links.ExecutaFunctie(call.Text(wrapper.NameAt), call.Param.mid(wrapper.NameAt + 1));
}

using TConditionOfRule = bool (*)(const TRuleCall&, bool);

/// Each row makes two rules: +ifCCV and +ifNotCCV.
constexpr std::pair<const char*, TConditionOfRule> listConditions[] = {
    {"CCV", OrItsOpposite<HasListedSashOrDirection>},
    {"Stulp", OrItsOpposite<HasListedFrenchMullion>},
    {"StulpCCV", OrItsOpposite<HasListedFrenchMullionAndSash>},
    {"Toc", OrItsOpposite<HasListedFrame>},
    {"SalesAreas", OrItsOpposite<IsInSalesAreas>},
    {"SubSerie", OrItsOpposite<HasListedSubSeries>},
};

/// And here IfStulp and IfNotStulp.
const struct {
    const char* Name;
    TConditionOfRule Condition;
    TRuleWrapper Wrapper;
    bool (*Applies)(const TRuleCall&) = nullptr;
} wrapperPairs[] = {
    {"Stulp", ConditieOriceStulp, {0, 2}},
    {"CodStulp", ConditieCodStulp, {1, 2}},
    {"Prag", ConditiePrag<&TProfil::TipProfilConsDeb>, {0, 3}},
    {"TipPrPrag", ConditiePrag<&TProfil::TipProfil>, {0, 3}},
    {"CodPrag", ConditieCodPrag, {1, 3}},
    {"Rama", ConditieRama, {1, 3}},
    {"Ccv", ConditieCcv, {1, 3}},
    {"SubSerie", ConditieSubSerie, {1, 2}},
    {"DelivOnWnd", OrItsOpposite<ConditieLivrarePeFer>, {0, 2}},
    {"WithInstallation", OrItsOpposite<ConditieCuMontaj>, {0, 2}},
    {"AdditionalBaseColor", OrItsOpposite<ConditieCuloareBazaAditionala>, {2, 3, true}, InOpening},
    {"Position", OrItsOpposite<ConditiePozitie>, {1, 2}, InOpening},
    {"Option", OrItsOpposite<ConditieOptiune>, {1, 2}},
    {"SalesAreas", OrItsOpposite<IsInSalesAreas>, {1, 2}},
};

} // namespace

TRules ConditionRules() {
    TRules rules;
    for (const bool positive : {true, false}) {
        const QString negation = positive ? "" : "Not";
        for (const auto& [name, condition] : listConditions)
            rules.push_back(
                {.Nume = "+if" + negation + name, .Condition = condition, .IsPositive = positive});
        for (const auto& pair : wrapperPairs)
            rules.push_back({.Nume = "If" + negation + pair.Name,
                             .Run = ExecutaFunctieDinParametri,
                             .Applies = pair.Applies,
                             .Condition = pair.Condition,
                             .IsPositive = positive,
                             .Wrapper = pair.Wrapper});
    }
    return rules;
}
