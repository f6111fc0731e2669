/*
 * Hangs a sash in the selected opening: empties it, works out the sash's outline, builds and lists
 * the frame, then tests the room and fits the hardware, taking the sash out again when either
 * fails. A rectangular sash is the opening less its offsets; a shaped one is fitted to the
 * opening's inner contour and loses the sides whose bars would vanish. Each of the two entries
 * does nothing in a window of the other kind. The opening has to be emptied first, because that
 * resets how it opens and makes the contour that the fitting reads.
 */
#include "engine/design/structure/sashes.h"

#include "engine/core/engine_base.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/items/new_windows.h"
#include "engine/design/joints/sash_fit.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/contours.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/design/structure/structure.h"
#include "engine/hardware/set_table.h"
#include "engine/model/model_state.h"
#include "engine/model/side_corners.h"
#include "foundation/translation/messages.h"

#include <map>

namespace {

/// The selected opening, emptied and told how its sash will open.
TOchi* PrepareOpeningForSash(TFereastraUsa& window, const TNewSash& sash) {
    // Emptying sets the opening back to fixed, so the way it opens can only be written afterwards.
    GolesteOchiulSelectat(window);
    TOchi* opening = window.OchiSelectat();
    if (opening) {
        opening->FModDeschidere = sash.TipDeschidere;
        opening->FGrupaFeronerie = sash.GrupaFeronerie;
        opening->FFeronerie = sash.Feronerie;
    }
    return opening;
}

// The outline goes on to BuildFrame unchanged: a place with its profiles, or a finished shape.
template <class... TOutline>
TRama& HangSash(TOchi& opening, const TNewSash& sash, TOutline&&... outline) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    // The frame and the opening within it each take a new number. After frame 2 and opening 5 they
    // are 3 and 6.
    const TNewFrame numbers{++window.FNrUltimeiRame, ++window.FNrUltimuluiOchi, &opening};
    opening.FRama = BuildFrame(window, numbers, std::forward<TOutline>(outline)...);
    // The opening owns the frame, and the window only lists it and its inner opening. Both must
    // leave these lists before the frame is destroyed.
    window.FRame.push_back(opening.Rama());
    window.FOchiuri.push_back(opening.Rama()->Ochi());
    window.ForgetReadingOrder();
    opening.FDeschidereInterior = sash.DeschidereInt;
    opening.FActiv = sash.Activ;
    Seteaza_PozLaturaManer_DupaModDeschidere(*opening.FRama);
    return *opening.FRama;
}

/// It was only tried out, so the hardware of a sash around it stays.
void TakeSashOut(TOchi& opening) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    // Emptying by number doesn't mark hardware as due, which emptying the selected opening does.
    // The opening then gets the window's standard glass.
    GolesteOchiulDupaNr(window, opening.FNrOchi);
    AjusteazaDupaCreareaCompleta(window);
    SchimbaSimpluTermopan(opening, window.FTermopanImplicit);
}

// A sash without hardware must not stay in the window, not even when the fitting throws: it is
// taken out first, and then the exception goes on to the caller.
void FitHardwareOrTakeSashOut(TOchi& opening, int cotaManer, const TOldHardwareSet& old) {
    try {
        if (IntroduceSetFeronerieCuReincercareCotaManer(opening, cotaManer, old))
            return;
    } catch (...) {
        TakeSashOut(opening);
        throw;
    }
    TakeSashOut(opening);
}

/// Answers whether it had to. While a window is being built anew, its change tells why.
bool TakeSashOutWithoutRoom(TOchi& opening) {
    if (HasRoomForItsSash(opening))
        return false;
    const TOVEngineBase& engine = opening.FOVEng;
    TakeSashOut(opening);
    if (!engine.VarDefO().swIntroduceRamaFaraSetFero)
        engine.VarDefO().AfiseazaMesaj(FormateazaDenumire(*opening.FParinteFereastraUsa) + ": " +
                                       engine.RS().rsCcvNuPoateFiPusa);
    return true;
}

void KeepOldHardwareForLater(TOchi& opening, const TOldHardwareSet& old) {
    opening.FRama->FSetFeroTrebuieRefacut = true;
    // One call prepares the tables, even when only one of the two old ones exists; each is then
    // replaced by a copy, since the old ones belong to the caller. The marks for manual changes
    // and for the chosen colour go along, so that the later refitting still knows of them.
    if (old.cdsSetFer || old.cdsSetFerOrig)
        Recreaza_FcdsSetFer(opening);
    if (old.cdsSetFer)
        opening.FcdsSetFer = CopyOfHardwareSet(old.cdsSetFer);
    if (old.cdsSetFerOrig)
        opening.FcdsSetFerOrig = CopyOfHardwareSet(old.cdsSetFerOrig);
    opening.FAuFostSchimbariManualeInCdsSetFer = old.AuFostSchimbariManuale;
    opening.FCuloareFeronerieAleasa = old.CuloareFeronerieAleasa;
}

/// Its bar would have no inner edge: the mitres of its two ends meet within it. Its neighbours have
/// to meet beyond it, or it is the whole sash that has no light.
bool SideCollapses(const TLatura& side) {
    // At 180 degrees or less the neighbours don't meet beyond the side. A rectangle, with 90 + 90,
    // stops here; a side with 135 at both ends goes on to be measured.
    if (side.UnghiCuLatSt() + side.UnghiCuLatDr() <= 180)
        return false;
    if (side.Length() < side.FProfil.C_Total)
        return true;
    // Each mitre runs from an outer corner to the inner corner at the total level. If the two
    // cross within both of these stretches, to 0.001, nothing of the inner edge is left; if they
    // cross further in, the bar still has one.
    const std::optional<TPointD> meeting =
        IntersectieDrepteABC(EcuatieDreapta(side.P1(), side.P1C(cpTotal)),
                             EcuatieDreapta(side.P2(), side.LDr()->P1C(cpTotal)));
    return meeting && PunctPeSegment(*meeting, side.P1(), side.P1C(cpTotal), 0.001) &&
           PunctPeSegment(*meeting, side.P2(), side.P2C(cpTotal), 0.001);
}

/// Where its neighbours meet in its place, if something is left of both.
std::optional<TPointD> CornerWithout(const TLatura& side) {
    // Arched neighbours can cross twice, so the crossing nearest to the middle of the side is
    // taken. One within 1 of a neighbour's far end would leave that neighbour with no length.
    const std::optional<TPointD> corner = IntersectiaCeaMaiApropiata(
        side.LSt()->DreaptaSauCerc(), side.LDr()->DreaptaSauCerc(), side.PMijloc());
    const bool leavesBoth = corner && !corner->IsNaN() && !corner->SimilarTo(side.LSt()->P1(), 1) &&
                            !corner->SimilarTo(side.LDr()->P2(), 1);
    return leavesBoth ? corner : std::nullopt;
}

template <class TFitArches>
void RemoveCollapsedSides(TFormaNereg& shape, TFitArches fitArches) {
    // The loop runs over a copy of the list, but each side is measured in the shape as the earlier
    // removals left it. At least two sides remain.
    for (TLatura* side : shape.Laturi().ToVector()) {
        if (shape.NrLaturi() <= 2 || !SideCollapses(*side))
            continue;
        if (const std::optional<TPointD> corner = CornerWithout(*side)) {
            // The next side is drawn back to the new corner before this one is deleted, which
            // closes the outline without it.
            side->LDr()->SetP1(*corner);
            shape.StergeLatura(*side);
            fitArches();
        }
    }
}

/// Emptying the opening has just made its inner contour.
void FitShapeToOpening(TFormaNereg& shape, const TOchi& opening) {
    TFormaNereg& inner = *opening.FFormaNC_Int;
    inner.CalculeazaPuncteInterioareCcv_DeLaCotaInt(shape);

    // The pairs are found before any point moves and are kept for the arches, which are computed
    // again after each removal.
    std::map<const TLatura*, const TLatura*> restsOn;
    for (const TLatura* side : shape.Laturi())
        restsOn[side] = inner.LaturaPereche(*side);
    // All the corners are set before the arches, because the height of an arch depends on both
    // ends of its side.
    for (TLatura* side : shape.Laturi())
        side->SetP1(restsOn[side]->FP1Ccv);
    // At once, since the neighbours of a side that goes are extended along their circles.
    const auto fitArches = [&] {
        for (TLatura* side : shape.Laturi())
            side->FHBolta = HBoltaCcv_DeLaCotaInt(*restsOn[side], *side);
    };
    fitArches();
    shape.CalculeazaPuncteInterioare();
    RemoveCollapsedSides(shape, fitArches);

    // The user is warned about curvature only now, when the sides that vanish are gone and the
    // arches are final.
    for (const TLatura* side : shape.Laturi())
        opening.FOVEng.VarDefO().AfiseazaMesajCurburaMin(*side, side->FProfil.RazaCurburaMin);
    CalculeazaPuncteOsciloBatant(shape);
}

} // namespace

int IntroduceRama(TFereastraUsa& window, const TNewSash& sash, TSideProfiles profiles) {
    TOchi* opening = window.FormaNereg() ? nullptr : PrepareOpeningForSash(window, sash);
    if (!opening)
        return window.FNrUltimeiRame;
    const TSashBars bars{profiles.St, profiles.Sus, profiles.Dr, profiles.Jos};
    ModificaC_LuftSupCcv(*opening, sash.TipDeschidere, true, bars);
    const TDecalajeCercevea offsets = CalculeazaDecalajeCercevea(*opening, bars);
    // Offsets of 30 on the left and on the right move the sash by 30 and make it 60 narrower: an
    // opening 1000 wide gets a sash of 940.
    const TRectangle place{.Left = opening->Left() + offsets.St,
                           .Top = opening->Top() + offsets.Sus,
                           .Width = opening->FWidth - offsets.St - offsets.Dr,
                           .Height = opening->FHeight - offsets.Sus - offsets.Jos};
    HangSash(*opening, sash, place, std::move(profiles));
    if (!TakeSashOutWithoutRoom(*opening))
        FitHardwareOrTakeSashOut(*opening, 0, sash.SetVechi);
    return window.FNrUltimeiRame;
}

int IntroduceRamaNereg(TFereastraUsa& window, const TNewSash& sash,
                       std::unique_ptr<TFormaNereg> shape, TLatura* balamaleOchi,
                       TLatura* balamaleCcv) {
    TOchi* opening = window.FormaNereg() ? PrepareOpeningForSash(window, sash) : nullptr;
    if (!opening)
        return window.FNrUltimeiRame;
    // The four profiles are read while `shape` is still here: it is handed over to the frame
    // below, and later steps reach it through that.
    ModificaC_LuftSupCcv(*opening, sash.TipDeschidere, true,
                         {shape->LaturaSt()->FProfil, shape->LaturaSus()->FProfil,
                          shape->LaturaDr()->FProfil, shape->LaturaJos()->FProfil});
    opening->FFormaNereg->FLaturaBalamaleOchiCuCcv = balamaleOchi;
    shape->FLaturaBalamaleCcv = balamaleCcv;
    FitShapeToOpening(*shape, *opening);

    TRama& frame = HangSash(*opening, sash, std::move(shape));
    Seteaza_TLatura_LTocPeCareSta(frame);
    CalculeazaPuncteInterioare(*opening);
    Reface_FormaNCote(*frame.Ochi());

    if (TakeSashOutWithoutRoom(*opening))
        return window.FNrUltimeiRame;
    // With this switch on, a sash that has room stays without hardware for now and carries the old
    // set until it is made anew.
    if (window.FOVEng.VarDefO().swIntroduceRamaFaraSetFero)
        KeepOldHardwareForLater(*opening, sash.SetVechi);
    else
        FitHardwareOrTakeSashOut(*opening, sash.InaltimeManerDinSetVechi, sash.SetVechi);
    return window.FNrUltimeiRame;
}
