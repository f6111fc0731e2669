/*
 * Turns single edits of a window into a rebuilt one by way of SchimbaDimFerUsa: a new outline, a
 * moved mullion, another total size or another size of one opening. ModificaFormaNeregDirect
 * commits its result to the order, and ModificaValoareBandouSelNereg goes through it after writing
 * a trial equation into the old window. The others hand an uncommitted window to the caller. A new
 * size for an opening is reached by shifting a mullion in a copy or, where the opening fills the
 * window, by stretching the outline.
 */
#include "engine/operations/change/size/direct_edits.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/design/names/display_names.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/copies.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"
#include "engine/model/mullions_by_id.h"
#include "engine/operations/change/window_change.h"

#include <QtMath>

namespace {

/// Without a host that shows them the messages are dropped.
std::unique_ptr<TFereastraUsa> RebuildAndShow(const TFereastraUsa& window,
                                              const TSizeChange& change) {
    // Messages don't hold back the result here: a window that was rebuilt with remarks is still
    // answered, unlike in ModificaFormaNeregDirect.
    TStringTreeNode collected(FormateazaDenumire(window));
    std::unique_ptr<TFereastraUsa> rebuilt = SchimbaDimFerUsa(window, change, &collected);
    const auto& show = window.FOVEng.VarDefO().FAfiseazaMesajeTree;
    if (show && collected.HasChildren()) {
        FileMessages(window.FOVEng.VarOV().Mesaje, collected);
        show(false);
    }
    return rebuilt;
}

// The ends of a mullion

/// Along the whole bar of which a side is a piece, from its start or back from its end.
TPointD PointOnBar(const TLatura& piece, TTipCotaProfil level, double distance, bool fromEnd) {
    // On a bar 2000 long, 300 from the end becomes 1700 from the start.
    const TPointD from = piece.FLBaza->P1C(level), to = piece.FLBaza->P2C(level);
    return PunctPeDreaptaLaDistanta(from, to, fromEnd ? Distanta(from, to) - distance : distance);
}

// Answers the line on which the mullion would lie, and changes nothing itself. None when the
// mullion lacks a side at either end, the value isn't finite or the kind isn't handled.
std::optional<TEcuatieDreapta> EditedAxis(const TImpartLat& line, float value,
                                          TCotaBandouSelectat kind) {
    if (!line.LatInt1 || !line.LatInt2 || !std::isfinite(value))
        return std::nullopt;
    switch (kind) {
    // The first end goes to the given place on its side while the second stays, so the mullion
    // turns about its second end. The next pair of cases does the reverse.
    case tcbsLatBaza1P1:
    case tcbsLatBaza1P2:
        return EcuatieDreapta(PointOnBar(*line.LatInt1, cp0, value, kind == tcbsLatBaza1P2),
                              line.P2);
    case tcbsLatBaza2P1:
    case tcbsLatBaza2P2:
        return EcuatieDreapta(line.P1,
                              PointOnBar(*line.LatInt2, cp0, value, kind == tcbsLatBaza2P2));
    // Measured along the cpTotal line of the bar instead of cp0, and refused for a mullion with an
    // arch.
    case tcbsLatBaza1P1T:
    case tcbsLatBaza1P2T:
        if (line.AreBolta())
            return std::nullopt;
        return EcuatieDreapta(PointOnBar(*line.LatInt1, cpTotal, value, kind == tcbsLatBaza1P2T),
                              line.P2);
    // The angle is in degrees from the horizontal: 0 gives a level line and 90 an upright one. The
    // 1000 is only a distance at which to take a second point, as the direction alone matters.
    case tcbsUnghi: {
        const TPointD middle = MijlocSegment(line.P1, line.P2);
        const float radians = float(qDegreesToRadians(-double(value)));
        return EcuatieDreapta(middle, RotestePunct(middle + TPointD{1000, 0}, middle, radians));
    }
    default:
        return std::nullopt;
    }
}

// The size of a window

/// An arch takes whole millimetres, and no more than half a circle. The straight sides make up for
/// what it leaves, a part of it each time. A circle can't have every size.
void StretchTo(TFormaNereg& outline, const TPointD& size) {
    // Each pass scales by what is still missing: 990 where 1000 is wanted gives a factor of about
    // 1.01. An outline that can't reach the size keeps what it has after the last pass.
    for (int pass = 0; pass < 100; ++pass) {
        const TPointD now{outline.Width(), outline.Height()};
        if (now.SimilarTo(size, 0.0001))
            return;
        Scaleaza(outline, size.X / now.X, size.Y / now.Y);
    }
}

// The size of an opening

/// A mullion by whose move an opening grows.
struct TMullionToMove {
    const TOchi* Divided = nullptr; ///< none when there is no such one
    int IndexBandou = 0;
    int Sign = 1;              ///< −1 when it stands before the opening
    bool ReachesFrame = false; ///< only the outer frame bounds the opening
};

// Climbs outwards from the opening until one of its two bounding sides belongs to a mullion of the
// opening around it. An opening that fills a sash passes the question on to the one that holds the
// sash, and the outer frame ends the search.
TMullionToMove FindMullionToMove(const TOchi& opening, bool forWidth) {
    if (const TRama* frame = opening.FParinteRama)
        return frame->FParinteOchi ? FindMullionToMove(*frame->FParinteOchi, forWidth)
                                   : TMullionToMove{.ReachesFrame = true};
    const TFormaNereg& shape = *opening.FormaNereg();
    const TLatura* before =
        forWidth ? shape.LaturaDreaptaVerticalaSt() : shape.LaturaDreaptaOrizontalaSus();
    const TLatura* after =
        forWidth ? shape.LaturaDreaptaVerticalaDr() : shape.LaturaDreaptaOrizontalaJos();
    // Without a straight side at both ends the search stops, and the answer names neither a
    // mullion nor the frame.
    if (!before || !after)
        return {};
    const TOchi& parent = *opening.FParinteOchi;
    // The side after the opening is tried first, so that its left or top edge stays where it is.
    // To grow by 50, a mullion after it moves by 50 and one before it by −50.
    for (const TLatura* side : {after, before})
        if (const int index = IndexBandou(parent, side->FProfil.IDUnicProfil); index >= 0)
            return {&parent, index, side == after ? 1 : -1};
    // Neither side is a mullion of the parent, so the opening can grow only together with the
    // parent.
    return FindMullionToMove(parent, forWidth);
}

/// It does, or an opening that holds a sash around it.
bool SpansWindow(const TOchi* opening, bool inWidth) {
    if (!opening)
        return false;
    const TFereastraUsa& window = *opening->FParinteFereastraUsa;
    const double rest =
        inWidth ? window.FWidth - opening->FWidth : window.FHeight - opening->FHeight;
    // If the sizes differ by more than 0.1, the opening that holds the surrounding frame is
    // compared next. Beyond the outer frame there is none, which ends in false.
    return std::abs(rest) <= 0.1 || SpansWindow(opening->RamaInCareEste()->FParinteOchi, inWidth);
}

void MoveMullionIn(TFereastraUsa& copy, const TMullionToMove& mullion, double growth,
                   bool forWidth) {
    // The mullion was found in the old window. Its twin in the copy is found by opening number and
    // index, so the copy must keep both.
    TImpartLat* line =
        PImpartLatNereg(*copy.OchiDupaNr(mullion.Divided->FNrOchi), mullion.IndexBandou);
    // A mullion that belongs to a group is moved through the line of the group, if there is one.
    if (TImpartLat* group = line->IDGrupa > 0 ? ImpartLatGrupa(copy, line->IDGrupa) : nullptr)
        line = group;
    const double shift = growth * mullion.Sign;
    line->DreaptaImp = forWidth ? MutaIntersectiaCuAxaX(line->DreaptaImp, shift)
                                : MutaIntersectiaCuAxaY(line->DreaptaImp, shift);
    if (forWidth)
        MiscaIntersectieTocPragDupaBandouVert(line, *copy.FormaNereg(), line->DreaptaImp.X(0));
}

} // namespace

TFereastraUsa* ModificaFormaNeregDirect(TFereastraUsa& window, TSizeChange change,
                                        bool swClearTreeView) {
    if (window.FOchiuri.size() <= 1)
        return nullptr;
    TVariabile_DefOchiuri& state = window.FOVEng.VarDefO();
    TStringTree& tree = window.FOVEng.VarOV().Mesaje;
    // Seen from outside, the drawing is mirrored: in a window 1200 wide, a point at 300 lies at
    // 900.
    if (change.MiscaBandouLa && state.swDesenVedereDinExterior() && window.Width() != 0)
        change.MiscaBandouLa->X = window.Width() - change.MiscaBandouLa->X;
    if (swClearTreeView)
        tree.Clear();

    // Collected apart from the tree, which may still hold earlier messages when it isn't cleared.
    // Only those of this rebuild may refuse the edit.
    TStringTreeNode collected(FormateazaDenumire(window));
    std::unique_ptr<TFereastraUsa> rebuilt = SchimbaDimFerUsa(window, change, &collected);
    FileMessages(tree, collected);
    if (!rebuilt || collected.HasChildren()) {
        if (swClearTreeView && tree.Count() > 0 && state.FAfiseazaMesajeTree)
            state.FAfiseazaMesajeTree(false);
        return nullptr;
    }
    // The old window is replaced here, so go on with the answered one and not with the reference
    // that was passed in.
    TFereastraUsa& current = CommitChange(window, std::move(rebuilt));
    if (state.FormProprietati_RefaceProprietatiFer)
        state.FormProprietati_RefaceProprietatiFer(false);
    return &current;
}

TFereastraUsa* ModificaValoareBandouSelNereg(TFereastraUsa& window, float value,
                                             TCotaBandouSelectat tipCota) {
    const TImpartLat* selected = ImpLatSelectatSauGrupa(window);
    const auto axis = selected ? EditedAxis(*selected, value, tipCota) : std::nullopt;
    if (!axis)
        return nullptr;
    // The rebuild reads only the equation, so that is all there is to put back.
    TEcuatieDreapta& equation = ImpLatSelectatSauGrupa(window)->DreaptaImp;
    // The trial equation sits in the old window only during the rebuild. It is put back on failure
    // alone, since after a success the old window has been replaced and the reference must not be
    // used.
    const TEcuatieDreapta before = std::exchange(equation, *axis);
    TFereastraUsa* current = ModificaFormaNeregDirect(window, {});
    if (!current)
        equation = before;
    return current;
}

std::unique_ptr<TFereastraUsa> ModificaDimFerUsaNereg(const TFereastraUsa& window,
                                                      double totalWidth, double totalHeight) {
    const TProfileSupPeLaturi& around = window.PrSup();
    // Additional profiles lie outside the outline: a total of 1300 with 50 on both sides asks for
    // an outline of 1200.
    const TPointD size{totalWidth - around.FC_TotalExtSt - around.FC_TotalExtDr,
                       totalHeight - around.FC_TotalExtSus - around.FC_TotalExtJos};
    const double zoomX = size.X / window.Width(), zoomY = size.Y / window.Height();
    // The comparison is negated so that NaN is refused too, and a window without width, which
    // gives an infinite factor, fails the last test.
    if (!window.FormaNereg() || !(zoomX > 1e-10 && zoomY > 1e-10 && std::isfinite(zoomX + zoomY)))
        return nullptr;
    const std::unique_ptr<TFormaNereg> outline = OutlineOf(*window.FormaNereg());
    StretchTo(*outline, size);
    return RebuildAndShow(window, {outline.get()});
}

std::unique_ptr<TFereastraUsa> ModificaDimOchiFerUsaNereg(const TOchi& opening, double width,
                                                          double height) {
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const TPointD growth{width - opening.FWidth, height - opening.FHeight};
    if (!opening.FormaNereg() || growth.IsZero() || !std::isfinite(growth.X + growth.Y))
        return nullptr;
    const TMullionToMove upright =
        growth.X != 0 ? FindMullionToMove(opening, true) : TMullionToMove();
    const TMullionToMove level =
        growth.Y != 0 ? FindMullionToMove(opening, false) : TMullionToMove();
    // When both sizes change, the height decides whether the whole window is to grow.
    const bool widthDecides = growth.Y == 0;
    if ((widthDecides ? upright : level).ReachesFrame && SpansWindow(&opening, widthDecides))
        return ModificaDimFerUsaNereg(window, window.TotalWidth() + growth.X,
                                      window.TotalHeight() + growth.Y);
    // One mullion is enough to go on; the two directions are then applied separately.
    if (!upright.Divided && !level.Divided)
        return nullptr;

    // The caller's window must stay as it is, so the equations are changed in a copy.
    const auto copy =
        CopiazaFereastraUsa(window, {.PastreazaCoduriUnice = true, .CopiazaSelectia = true});
    TakePlaceOf(*copy, window);
    if (upright.Divided)
        MoveMullionIn(*copy, upright, growth.X, true);
    if (level.Divided)
        MoveMullionIn(*copy, level, growth.Y, false);
    window.FOVEng.VarOV().Mesaje.Clear();
    return RebuildAndShow(*copy, {});
}

std::unique_ptr<TFereastraUsa> ModificaFerUsaNeregDirect(const TFereastraUsa& window,
                                                         TStringTreeNode* messages) {
    // The empty change keeps the outline, so the rebuild only takes up the edited equations. With
    // a node, showing the messages is left to the caller.
    return messages ? SchimbaDimFerUsa(window, {}, messages) : RebuildAndShow(window, {});
}
