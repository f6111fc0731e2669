/*
 * Gives several selected pieces of a panel one shared top line, arched or straight. SeteazaHBolta
 * checks the selection, leaves out pieces that have another above them and hands the rest to
 * TCommonTop. That finds the chord between the outermost top corners, rebuilds the windows with
 * their top sides on the curve over it, and then sets tops, coupling bars and the remaining pieces
 * to match. The order in Make matters: bars are tied to pieces by touching corners, so this must
 * happen before anything moves. Y grows downwards, so a higher piece has a smaller top.
 */
#include "engine/operations/change/size/common_arch.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/names/display_names.h"
#include "engine/design/parts/places.h"
#include "engine/operations/change/size/size_change.h"
#include "engine/operations/change/window_change.h"

namespace {

constexpr double lowestArch = 5;
constexpr double samePoint = 0.00001;
// Marks a bar's corner that no selected piece touches. Test for it before calling WindowOf, which
// dereferences the window found at the position.
constexpr TFerUsaSelectata noPiece{-1, 0};

// Unselected pieces count as well. Sideways the gap keeps neighbours that merely touch from
// counting: beside a piece from 0 to 1000, one that starts at 1000 fails 1000 < 999. Upwards it
// works the other way: a bottom at 501 is still above a top at 500.
bool HasPieceAbove(const TPanou& panel, const TFerUsaSelectata& piece) {
    constexpr double gap = 1;
    const TFereastraUsa& window = *panel.FereastraUsaDupaPozitie(piece.Poz);
    const double left = Left(window, piece.NrBuc), right = Right(window, piece.NrBuc);
    for (const TFereastraUsa* other : panel.FerestreUsi())
        for (int nr = 0; nr < other->FNrBucati; ++nr)
            if (Bottom(*other, nr) <= Top(window, piece.NrBuc) + gap &&
                Right(*other, nr) > left + gap && Left(*other, nr) < right - gap)
                return true;
    return false;
}

std::vector<TFerUsaSelectata> TopmostSelectedPieces(const TPanou& panel) {
    // Works on a copy, because PieceTouching later needs the whole selection, with the lower
    // pieces in it.
    std::vector<TFerUsaSelectata> pieces = panel.FSelection.FerUsiSel;
    std::erase_if(pieces, std::bind_front(HasPieceAbove, std::cref(panel)));
    return pieces;
}

/// Points are in the panel's millimetres. Pieces are kept by position, since their windows are
/// replaced.
class TCommonTop {
public:
    TCommonTop(TPanou& panel, std::vector<TFerUsaSelectata> pieces, double height)
        : FPanel(panel), FPieces(std::move(pieces)), FHeight(height) {}

    void Make() {
        // The first piece serves as the reference for ShiftTheRest, so its bottom is read before
        // the rebuild and the list must not be empty.
        const double bottomBefore = BottomOf(FPieces.front());
        GatherCouplings();
        // Gives up before a window is touched; only the bars' ties and their selection are new by
        // then.
        if (!FindChord())
            return;
        FPanel.FSaAranjatManual = true; // from here on the parts are placed here
        FPanel.FOVEng.VarOV().Mesaje.Clear();
        for (const TFerUsaSelectata& piece : FPieces)
            Reshape(piece);
        // Both alignments read the rebuilt outlines, so they follow the loop. A slanting line,
        // with ends more than 0.1 apart in height, gets neither, as its pieces need different
        // tops.
        if (IsArched())
            AlignCentres();
        else if (std::abs(PSt.Y - PDr.Y) <= 0.1)
            AlignTops();
        // If the first bottom goes from 1500 to 1450, the rest moves by −50. This precedes the
        // stretching, because a bar may end at a lower piece that is moved here.
        ShiftTheRest(BottomOf(FPieces.front()) - bottomBefore);
        for (TProfilLegatura* coupling : FPanel.FSelection.ProfileLegSel)
            Stretch(*coupling);
        FollowChangedParts(FPanel);
    }

private:
    using TCornerOf = TPointD (*)(const TFereastraUsa&, int);

    bool IsArched() const { return FHeight > lowestArch; }
    TFereastraUsa& WindowOf(const TFerUsaSelectata& piece) const {
        return *FPanel.FereastraUsaDupaPozitie(piece.Poz);
    }
    TLatura& TopSideOf(const TFerUsaSelectata& piece) const {
        return *WindowOf(piece).FormaNereg()->LaturaSus();
    }
    // Outline points count from the window's own corner. Adding this makes them panel points, and
    // subtracting it turns them back.
    TPointD OriginOf(const TFerUsaSelectata& piece) const {
        return {Left(WindowOf(piece), piece.NrBuc), Top(WindowOf(piece), piece.NrBuc)};
    }
    double BottomOf(const TFerUsaSelectata& piece) const {
        return Bottom(WindowOf(piece), piece.NrBuc);
    }
    void SetTopOf(const TFerUsaSelectata& piece, double top) const {
        WindowOf(piece).FTop[size_t(piece.NrBuc)] = top;
    }

    /// Also one that stands below those with the common top.
    TFerUsaSelectata PieceTouching(const TPointD& point, TCornerOf corner) const {
        // If several pieces touch the point, the last one in the selection wins.
        TFerUsaSelectata found = noPiece;
        for (const TFerUsaSelectata& piece : FPanel.FSelection.FerUsiSel)
            if (corner(WindowOf(piece), piece.NrBuc).SimilarTo(point, 1))
                found = piece;
        return found;
    }

    void GatherCouplings() {
        FPanel.FSelection.ProfileLegSel.clear();
        for (TProfilLegatura* bar : FPanel.ProfileLegatura()) {
            bar->FFerUsaStSus = PieceTouching(bar->LeftTop(), RightTop);
            bar->FFerUsaStJos = PieceTouching(bar->LeftBottom(), RightBottom);
            bar->FFerUsaDrSus = PieceTouching(bar->RightTop(), LeftTop);
            bar->FFerUsaDrJos = PieceTouching(bar->RightBottom(), LeftBottom);
            // Only upright bars with a piece at the top and one at the bottom, on either side, are
            // taken. Stretch relies on that for two finite levels.
            if (bar->FPozitie == ppVERTICAL &&
                (bar->FFerUsaStSus != noPiece || bar->FFerUsaDrSus != noPiece) &&
                (bar->FFerUsaStJos != noPiece || bar->FFerUsaDrJos != noPiece))
                FPanel.FSelection.ProfileLegSel.push_back(bar);
        }
    }

    // Gaps between pieces belong to the chord: tops from 0 to 800 and from 850 to 1600 give one
    // from 0 to 1600.
    bool FindChord() {
        for (const TFerUsaSelectata& piece : FPieces) {
            const TPointD start = OriginOf(piece) + TopSideOf(piece).P1();
            const TPointD end = OriginOf(piece) + TopSideOf(piece).P2();
            PSt = start.X < PSt.X ? start : PSt;
            PDr = end.X > PDr.X ? end : PDr;
        }
        if (PSt.SimilarTo(PDr, samePoint))
            return false;
        if (IsArched()) {
            // One circle serves all pieces, so that their arcs continue each other across the
            // bars. A chord of 1600 with a height of 200 has the radius (800² + 200²) / 400 =
            // 1700.
            const TPointD centre = CentruArcDinHBolta(PSt, PDr, FHeight, 1);
            FCircle = {centre.X, centre.Y, RazaDinHBolta(FHeight, Distanta(PSt, PDr))};
        }
        return true;
    }

    /// Straight above or below a point.
    TPointD OnCurve(const TPointD& point) const {
        if (point.SimilarTo(PSt, samePoint) || point.SimilarTo(PDr, samePoint))
            return point;
        if (!IsArched())
            return {point.X, std::lerp(PSt.Y, PDr.Y, (point.X - PSt.X) / (PDr.X - PSt.X))};
        // With radius 1700, a point 400 beside the centre lies about 1652 above it. The max keeps
        // a point just outside the circle, through rounding, from giving the root of a negative
        // number.
        const double across = point.X - FCircle.X;
        return {point.X,
                FCircle.Y - std::sqrt(std::max(0.0, FCircle.r * FCircle.r - across * across))};
    }

    void Reshape(const TFerUsaSelectata& piece) {
        TFereastraUsa& window = WindowOf(piece);
        TLatura& top = TopSideOf(piece);
        const TPointD origin = OriginOf(piece);
        const TPointD start = OnCurve(origin + top.P1()), end = OnCurve(origin + top.P2());
        // A piece over part of the chord has a flatter arch of its own: on the circle of radius
        // 1700, the left half of the 1600 chord rises only about 51 over its slanting ends.
        const double height =
            IsArched() ? HBoltaDinRazaSiCentru(start, end, FCircle.Centru(), 1, FCircle.r) : 0;
        // FormaNeregNoua replaces the side that is selected in the outline, so the top must be
        // selected first.
        window.FormaNereg()->SetLaturaSelectata(&top);
        const auto outline = FormaNeregNoua(*window.FormaNereg(),
                                            {start - origin, end - origin, height, FHeight > 0});

        TStringTreeNode collected(FormateazaDenumire(window));
        std::unique_ptr<TFereastraUsa> rebuilt =
            SchimbaDimFerUsa(window, {outline.get()}, &collected);
        FileMessages(FPanel.FOVEng.VarOV().Mesaje, collected);
        // One message is enough to drop the rebuilt window; the loop then goes on with the other
        // pieces.
        if (rebuilt && !collected.HasChildren())
            CommitChange(window, std::move(rebuilt));
    }

    // Arcs of one circle must share its centre. With centres at 1700 and 1650 the second piece
    // goes down by 50, to the larger Y.
    void AlignCentres() {
        const auto centreOf = [&](const TFerUsaSelectata& piece) {
            return OriginOf(piece).Y + TopSideOf(piece).PCentruCerc().Y;
        };
        const double lowest = centreOf(std::ranges::max(FPieces, {}, centreOf));
        for (const TFerUsaSelectata& piece : FPieces)
            SetTopOf(piece, OriginOf(piece).Y + (lowest - centreOf(piece)));
    }

    void AlignTops() {
        const auto topOf = [&](const TFerUsaSelectata& piece) { return OriginOf(piece).Y; };
        const double highest = topOf(std::ranges::min(FPieces, {}, topOf));
        for (const TFerUsaSelectata& piece : FPieces)
            SetTopOf(piece, highest);
    }

    /// It touches a piece at its top and one at its bottom.
    void Stretch(TProfilLegatura& bar) const {
        const auto levelOf = [&](const TFerUsaSelectata& piece, TCornerOf corner, double orElse) {
            return piece == noPiece ? orElse : corner(WindowOf(piece), piece.NrBuc).Y;
        };
        // An absent piece gives an infinite level, which loses against the real one. Tops at 100
        // and 150 with bottoms at 1500 make a bar that starts at 100 and is 1400 long.
        constexpr double far = std::numeric_limits<double>::infinity();
        bar.FTop = std::min(levelOf(bar.FFerUsaStSus, RightTop, far),
                            levelOf(bar.FFerUsaDrSus, LeftTop, far));
        bar.FLungime = std::max(levelOf(bar.FFerUsaStJos, RightBottom, -far),
                                levelOf(bar.FFerUsaDrJos, LeftBottom, -far)) -
                       bar.FTop;
    }

    // Skips the pieces with the common top and the bars still to be stretched. Selected pieces
    // that stand lower do move.
    void ShiftTheRest(double distance) {
        for (TFereastraUsa* window : FPanel.FerestreUsi())
            for (int nr = 0; nr < window->FNrBucati; ++nr)
                if (std::ranges::count(FPieces, TFerUsaSelectata{window->FPozitie, nr}) == 0)
                    window->FTop[size_t(nr)] += distance;
        for (TProfilLegatura* bar : FPanel.ProfileLegatura())
            if (std::ranges::count(FPanel.FSelection.ProfileLegSel, bar) == 0)
                bar->FTop += distance;
    }

    TPanou& FPanel;
    const std::vector<TFerUsaSelectata> FPieces;
    const double FHeight;
    TPointD PSt{std::numeric_limits<int>::max(), 0}; ///< the ends of the chord
    TPointD PDr;
    // Set by FindChord for an arch only; the straight case doesn't read it.
    TCerc FCircle;
};

} // namespace

void SeteazaHBolta(TPanou& panel, double value) {
    const auto hasOutline = [&](const TFerUsaSelectata& piece) {
        const TFereastraUsa* window = panel.FereastraUsaDupaPozitie(piece.Poz);
        return window && window->FormaNereg();
    };
    const std::vector<TFerUsaSelectata>& pieces = panel.FSelection.FerUsiSel;
    if (pieces.size() < 2 || !std::ranges::all_of(pieces, hasOutline) || !std::isfinite(value))
        return;
    panel.MarkChanged();
    // The sign is dropped, so −200 gives the same arch as 200.
    if (std::vector<TFerUsaSelectata> topmost = TopmostSelectedPieces(panel); !topmost.empty())
        TCommonTop(panel, std::move(topmost), std::abs(value)).Make();
}
