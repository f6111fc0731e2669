/*
 * Works out the wind pressure that mullions and coupling profiles can bear, and gives them a
 * stronger steel where they fall short. What a bar bears is the sum of its profile, its steels and
 * the frames fixed to it, for a span with half a field on either side. If that is less than the
 * mounting height demands, the steels listed for the profile are tried, and a better one is
 * written back to the model. Both entry points return the lowest pressure found, or AnyPressure if
 * nothing was judged. Lookups share the current row of cdsProfile and the selected series, so the
 * order of reading matters throughout.
 */
#include "engine/calc/checks/internal/check_context.h"
#include "engine/calc/checks/wind_load.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/places.h"
#include "engine/functions/profiles/steel.h"
#include "engine/model/shape_queries.h"
#include "engine/rules/links/link_rules.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/text/lists.h"

namespace {

/// A profile or a steel that bears a share of the load.
struct TProprietatiProfil {
    QString Cod = {};
    QString Denumire = {};
    QString FunctieDXFOtel = {};
    bool swIx = false; ///< a steel that is turned
    double E = 0;
    // For a turned steel this holds the value of the Ix column, so that the formula needn't know
    // of the turn.
    double Iy = 0;
};

/// A bar with all that stiffens it.
struct TLoadedBar {
    std::vector<TProprietatiProfil> Parts; ///< the profile, and the steels of its link list
    TProprietatiProfil ChosenSteel;        ///< none bears nothing
    QString Armaturi;                      ///< the steels that it could have in its place

    // The parts bend together, so their pressures add up: 300 for the profile, 200 for a linked
    // steel and 400 for the chosen one make 900. The steel is an argument so that another can be
    // tried without changing the bar.
    double Bears(const TDeschidereBara& span, const TProprietatiProfil& steel) const {
        double pressure = 0;
        for (const TProprietatiProfil& part : Parts)
            pressure += PresiuneAdmisibila(span, part.E, part.Iy);
        return pressure + PresiuneAdmisibila(span, steel.E, steel.Iy);
    }
};

/// Of the profiles' current row.
double ModulusOfRow(const TCheckContext& check, const QString& name) {
    // An unknown material is warned about and counts as a modulus of 0, so the bar is still judged
    // by its other parts.
    const auto modulus = ModulElasticitate(CitesteCampString(*check.Tab.cdsProfile, "Material"));
    if (!modulus)
        check.Warn(check.RS.rsProfilXNuEsteCompletatCorectMaterialul, {name});
    return modulus.value_or(0);
}

TProprietatiProfil CitesteProprietatiOtel(const TCheckContext& check, QString code,
                                          const QString& functieDXF, bool isTurned = false) {
    // Either the caller or the code itself can say that the steel is turned.
    isTurned |= ExtrageCodOtelSiIx(code);
    TDataSet& profiles = *check.Tab.cdsProfile;
    // An empty or unknown code gives properties of 0. A successful lookup moves cdsProfile away
    // from the profile's row, so a caller must have read that row before.
    if (code.isEmpty() || !profiles.Locate("Cod_Mag", code))
        return {};
    return {code,
            CitesteCampString(profiles, "Denumire"),
            functieDXF,
            isTurned,
            ModulusOfRow(check, code),
            CitesteCampFloat(profiles, isTurned ? "Ix" : "Iy")};
}

/// None for a profile that the current series lacks.
std::optional<TLoadedBar> CitesteProprietatiProfil(const TCheckContext& check,
                                                   const TProfil& profile,
                                                   const TLocProfil& place) {
    if (!check.LocateProfile(profile))
        return std::nullopt;
    TZDClientDataSet& profiles = *check.Tab.cdsProfile;
    // Material, Iy and the list of steels are all read here, while the profile's row is still
    // current; the steels looked up below move the table on.
    TLoadedBar bar{{{.Cod = profile.Cod,
                     .E = ModulusOfRow(check, profile.Cod + "  " + profile.Varianta),
                     .Iy = CitesteCampFloat(profiles, "Iy")}},
                   {},
                   CitesteCampString(profiles, "Armaturi")};
    const TOtelAles chosen = profile.CodOtel.isEmpty()
                                 ? TOtelAles()
                                 : CodOtelAlesSiFunctieDXF(check.Engine, profiles, profile.CodOtel);
    // The list is made once, before the body first runs, and so still from the profile's row. The
    // chosen steel is kept out of it because it is held apart in ChosenSteel; in both places it
    // would be counted twice.
    for (const TCodOtelDXF& steel : check.Engine.Legaturi().CoduriOtelDinProfil(
             profiles, check.Tab.cdsProfilePreturi, profile, place, {.swCuOtelAles = false}))
        bar.Parts.push_back(CitesteProprietatiOtel(check, steel.Cod, steel.FunctieDXF));
    bar.ChosenSteel = CitesteProprietatiOtel(check, chosen.Cod, chosen.FunctieDXF, profile.swIx);
    return bar;
}

/// What the bar on one side of a frame adds to the one that it is fixed to.
double ShareOfFrame(const TCheckContext& check, const TRama* frame, TPozitieProfilSDSJ side,
                    const TDeschidereBara& span) {
    // A side without a frame adds nothing, and neither does a frame whose profile can't be found;
    // the bar then has to bear the load without it.
    if (!frame)
        return 0;
    // Looks in the series selected last, so a caller has to select the frame's own series first.
    const auto bar = CitesteProprietatiProfil(check, frame->Ochi()->ProfilLatura(side),
                                              {.Lung = LungAproxProfilPozitie(*frame, side),
                                               .Ochi = frame->Ochi(),
                                               .Pos = side,
                                               .Latura = frame->LaturaPozitie(side)});
    return bar ? bar->Bears(span, bar->ChosenSteel) : 0;
}

// Steel stays empty when the bar keeps the one that it has, which tells the caller to leave the
// model alone.
struct TStrengthened {
    double Bears;
    std::optional<TProprietatiProfil> Steel = {}; ///< a better one than it has
};

/// Tries the bar's steels in their order until one is strong enough.
TStrengthened Strengthen(const TCheckContext& check, const TLoadedBar& bar,
                         const TDeschidereBara& span, double ofNeighbours) {
    const double needed = PresiuneVantNecesara(check.Comanda.FInaltimeMontaj);
    // Starts from the present steel, so a bar that is strong enough already is left as it is.
    TStrengthened best{bar.Bears(span, bar.ChosenSteel) + ofNeighbours};
    const TStringList steels = IncarcaListaNumeValoare(bar.Armaturi, '>');
    // The list's order decides, not the strength: with 800 needed, 500 at present and steels that
    // would give 700, 900 and 1200, the second is taken and the third isn't tried. If none
    // suffices, the best one seen is kept.
    for (int i = 0; i < steels.Count() && best.Bears < needed; ++i) {
        // The listed entries are pairs split at '>': the steel's code, then its function.
        const TProprietatiProfil steel =
            CitesteProprietatiOtel(check, steels.Name(i), steels.ValueFromIndex(i));
        // The candidate takes the place of the chosen steel and isn't added to it. An equal one
        // doesn't replace an earlier one.
        if (const double bears = bar.Bears(span, steel) + ofNeighbours; bears > best.Bears)
            best = {bears, steel};
    }
    return best;
}

// Mullions

TDeschidereBara SpanOfMullion(const TBandouSort& mullion) {
    const TOchi& opening = *mullion.Ochi;
    const TOchi& first = *mullion.Ochi1();
    const TOchi& second = *mullion.Ochi2();
    const TImpartLat* line = mullion.PImpLat();
    // A dividing line knows its own direction; without one, the kind of division tells it.
    const bool isUpright =
        line ? line->PozitieProfilOV() == ppVERTICAL : opening.FImpartire == imVERTICAL;
    const double length = line        ? Latura1(mullion)->Length()
                          : isUpright ? opening.FHeight
                                      : opening.FWidth;
    // Each side loads the bar with half its field: openings 1000 and 600 wide beside an upright
    // give 500 and 300.
    return isUpright ? TDeschidereBara{length, first.FWidth / 2, second.FWidth / 2}
                     : TDeschidereBara{length, first.FHeight / 2, second.FHeight / 2};
}

/// A French mullion bends together with the two leaves that meet on it.
double ShareOfLeaves(const TCheckContext& check, const TBandouSort& mullion,
                     const TDeschidereBara& span) {
    if (!RO_ProfilStulp(mullion.Profil().TipProfil))
        return 0;
    const TOchi* left = mullion.Ochi1();
    const TOchi* right = mullion.Ochi2();
    // Along a dividing line the first opening needn't be the left one, so the centres of gravity
    // decide: with X at 900 and 300 the two are swapped. Unswapped, the outer sides of the leaves
    // would be counted instead of those that meet.
    if (mullion.PImpLat() &&
        CentruDeGreutate(*left->FormaNereg()).X > CentruDeGreutate(*right->FormaNereg()).X)
        std::swap(left, right);
    return ShareOfFrame(check, left->Rama(), ppDr, span) +
           ShareOfFrame(check, right->Rama(), ppSt, span);
}

/// As it is cut, if the order has a cut list.
double LengthForSteelRules(TFereastraUsa& window, const TBandouSort& mullion) {
    // Serves the choice of steels by length; the span for the load comes from SpanOfMullion. The
    // entry is sought by element code, profile and position of the window, and without one the
    // approximate length is used.
    TOwnCursor cutList(&window.ParinteComanda()->FcdsDimDebGen);
    return cutList.Find("PrimulCodUnicElement;IDUnicProfil;PozFerUsa",
                        {window.FCodUnicElement, mullion.Profil().IDUnicProfil, window.FPozitie})
               ? CitesteCampFloat(cutList, "LungPInitial")
               : LungAproxBandou(*mullion.Ochi, mullion.IndexBnd);
}

// Coupling profiles

/// Where a window lies along a coupling profile.
struct TTouchingWindow {
    const TFereastraUsa* Window;
    TPozitieProfilSDSJ Side; ///< of the window
    // Cut to the profile's own ends, so two windows can be compared directly for the stretch that
    // they share.
    double From, To;

    bool HoldsAnEndOf(double from, double to) const {
        return (from >= From && from <= To) || (to >= From && to <= To);
    }
};

/// Each copy of a window that touches the profile with this side.
std::vector<TTouchingWindow> WindowsTouching(const TProfilLegatura& coupling,
                                             TPozitieProfilSDSJ side) {
    const bool isLevel = side == ppSus || side == ppJos;
    // The profile itself as a stretch, without a window, to test and trim the windows against.
    const TTouchingWindow bar{nullptr, side, isLevel ? coupling.FLeft : coupling.FTop,
                              isLevel ? coupling.Right() : coupling.Bottom()};
    std::vector<TTouchingWindow> touching;
    for (const TFereastraUsa* window : coupling.FParintePanou->FerestreUsi()) {
        for (int copy = 0; copy < window->FNrBucati; ++copy) {
            const double left = Left(*window, copy), right = Right(*window, copy);
            const double top = Top(*window, copy), bottom = Bottom(*window, copy);
            // The window's side is measured against the facing edge of the profile: a window that
            // touches with its bottom lies above, so its bottom is compared with the profile's
            // top. A gap or an overlap of up to 1 still counts as touching.
            const double gap = side == ppJos   ? bottom - coupling.FTop
                               : side == ppSus ? top - coupling.Bottom()
                               : side == ppDr  ? right - coupling.FLeft
                                               : left - coupling.Right();
            const double from = isLevel ? left : top, to = isLevel ? right : bottom;
            // A window from 800 to 1500 on a profile from 0 to 1000 is kept as 800 to 1000.
            if (std::abs(gap) <= 1 && bar.HoldsAnEndOf(from, to))
                touching.push_back({window, side, std::max(from, bar.From), std::min(to, bar.To)});
        }
    }
    return touching;
}

/// Half the width of the field whose load a window's side takes.
double JumatateLatimeIncarcare(const TFereastraUsa& window, TPozitieProfilSDSJ position) {
    if (const TFormaNereg* shape = window.FormaNereg()) {
        // For a shaped window the width is the distance of the farthest corner from the side's
        // line: a triangle 1200 deep gives 600. The start points of the sides cover all corners.
        const TLatura& side = *shape->LaturaDupaPozitie(position);
        double width = 0;
        for (const TLatura* other : shape->Laturi())
            width = std::max(width, DistantaPunctDreapta(other->P1(), side.P1(), side.P2()));
        return width / 2;
    }
    const TOchi& root = *window.Toc()->Ochi();
    const bool isUpright = position == ppSt || position == ppDr;
    if (!root.EOchiImpartit() || root.FImpartire != (isUpright ? imORIZONTAL : imVERTICAL))
        return (isUpright ? window.FWidth : window.FHeight) / 2;
    const TOchi& field =
        position == ppSt || position == ppSus ? *root.Ochiuri().front() : *root.Ochiuri().back();
    return (isUpright ? field.FWidth : field.FHeight) / 2;
}

// Judges the stretch where one window on each side lies against the profile, and may change the
// steel of both the profile and bar.
double VerificaDomeniu(const TCheckContext& check, TProfilLegatura& coupling, TLoadedBar& bar,
                       const TTouchingWindow& first, const TTouchingWindow& second) {
    // Windows from 0 to 1000 and from 600 to 1500 share 400. The length is zero or negative when
    // they share nothing, and AnyPressure then leaves the caller's minimum untouched.
    const TDeschidereBara span{std::min(first.To, second.To) - std::max(first.From, second.From),
                               JumatateLatimeIncarcare(*first.Window, first.Side),
                               JumatateLatimeIncarcare(*second.Window, second.Side)};
    if (span.L <= 0)
        return AnyPressure; // they meet at a corner
    double ofFrames = 0;
    for (const TTouchingWindow* touching : {&first, &second}) {
        // The two windows may be of different series, and ShareOfFrame looks in the selected one.
        check.SelectSeries(touching->Window->FSerieProfile);
        ofFrames += ShareOfFrame(check, touching->Window->Toc(), touching->Side, span);
    }
    // The loop leaves the second window's series selected, while the steels to try are those of
    // the coupling profile.
    check.SelectSeries(coupling.FProfil.Serie);
    const auto [bears, steel] = Strengthen(check, bar, span, ofFrames);
    if (steel) {
        coupling.SeteazaCodOtel(steel->Cod, steel->Denumire, steel->FunctieDXFOtel, steel->swIx);
        bar.ChosenSteel = *steel; // no later stretch may settle for a weaker one
    }
    return bears;
}

} // namespace

double VerificaBandouri(const TCheckContext& check, TFereastraUsa& window) {
    check.SelectSeries(window.FSerieProfile);
    double lowest = AnyPressure;
    for (const TBandouSort& mullion : window.Bandouri()) {
        const auto bar = CitesteProprietatiProfil(check, mullion.Profil(),
                                                  {.Lung = LengthForSteelRules(window, mullion)});
        // A mullion whose profile isn't in the series is left out and doesn't lower the result.
        if (!bar)
            continue;
        const TDeschidereBara span = SpanOfMullion(mullion);
        const auto [bears, steel] =
            Strengthen(check, *bar, span, ShareOfLeaves(check, mullion, span));
        // The steel is replaced in the model just when a better one was found, but the pressures
        // below are stored either way.
        if (steel) {
            TCodOtelDXF chosen;
            chosen.Cod = steel->Cod;
            chosen.Denumire = steel->Denumire;
            chosen.FunctieDXF = steel->FunctieDXFOtel;
            SeteazaCodOtelLaBandou(*mullion.Ochi, mullion.IndexBnd, chosen, steel->swIx);
        }
        SeteazaPresiuneVantLaBandou(*mullion.Ochi, mullion.IndexBnd,
                                    PresiuneVantNecesara(check.Comanda.FInaltimeMontaj), bears);
        lowest = std::min(lowest, bears);
    }
    return lowest;
}

double VerificaProfilLegatura(const TCheckContext& check, TProfilLegatura& coupling) {
    check.SelectSeries(coupling.FProfil.Serie);
    auto bar = CitesteProprietatiProfil(check, coupling.FProfil, {.Lung = coupling.FLungime});
    double lowest = AnyPressure;
    // A diagonal profile isn't judged, nor one that the series lacks; the result then sets no
    // limit.
    if (!bar || coupling.FPozitie == ppDIAGONAL)
        return lowest;
    const bool isLevel = coupling.FPozitie == ppORIZONTAL;
    // A level profile has windows above that touch with their bottom and windows below that touch
    // with their top; an upright one has them to its left and right.
    const std::vector<TTouchingWindow> after = WindowsTouching(coupling, isLevel ? ppSus : ppSt);
    // Pairs each window before with each one after, so 2 and 3 make 6 pairs. Those that don't
    // overlap come back as AnyPressure and drop out of the minimum.
    for (const TTouchingWindow& first : WindowsTouching(coupling, isLevel ? ppJos : ppDr))
        for (const TTouchingWindow& second : after)
            lowest = std::min(lowest, VerificaDomeniu(check, coupling, *bar, first, second));
    return lowest;
}
