#include "engine/operations/change/size/common_arch.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/model/order/names.h"
#include "engine/model/panels/panel.h"
#include "engine/model/window-changes/sizes.h"
#include "engine/operations/change/size/size_change.h"
#include "engine/operations/change/window_change.h"

namespace {

constexpr double lowestArch = 5;
constexpr double samePoint = 0.00001;
constexpr TFerUsaSelectata noPiece{-1, 0};

/// Points are in the panel's millimetres. Pieces are kept by position, since their windows are
/// replaced.
class TCommonTop {
public:
    TCommonTop(TPanou& panel, double height)
        : FPanel(panel), FPieces(panel.FSelection.FerUsiSel), FHeight(height) {}

    void Make() {
        const double bottomBefore = BottomOf(FPieces.front());
        GatherCouplings();
        if (!FindChord())
            return;
        FPanel.FOVEng.VarOV().Mesaje.Clear();
        for (const TFerUsaSelectata& piece : FPieces)
            Reshape(piece);
        if (IsArched())
            AlignCentres();
        else if (std::abs(PSt.Y - PDr.Y) <= 0.1)
            AlignTops();
        for (TProfilLegatura* coupling : FPanel.FSelection.ProfileLegSel)
            Stretch(*coupling);
        ShiftTheRest(BottomOf(FPieces.front()) - bottomBefore);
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
    TPointD OriginOf(const TFerUsaSelectata& piece) const {
        return {Left(WindowOf(piece), piece.NrBuc), Top(WindowOf(piece), piece.NrBuc)};
    }
    double BottomOf(const TFerUsaSelectata& piece) const {
        return Bottom(WindowOf(piece), piece.NrBuc);
    }

    TFerUsaSelectata PieceTouching(const TPointD& point, TCornerOf corner) const {
        TFerUsaSelectata found = noPiece;
        for (const TFerUsaSelectata& piece : FPieces)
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
            if (bar->FPozitie == ppVERTICAL &&
                (bar->FFerUsaStSus != noPiece || bar->FFerUsaDrSus != noPiece) &&
                (bar->FFerUsaStJos != noPiece || bar->FFerUsaDrJos != noPiece))
                FPanel.FSelection.ProfileLegSel.push_back(bar);
        }
    }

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
        const double across = point.X - FCircle.X;
        return {point.X,
                FCircle.Y - std::sqrt(std::max(0.0, FCircle.r * FCircle.r - across * across))};
    }

    void Reshape(const TFerUsaSelectata& piece) {
        TFereastraUsa& window = WindowOf(piece);
        TLatura& top = TopSideOf(piece);
        const TPointD origin = OriginOf(piece);
        const TPointD start = OnCurve(origin + top.P1()), end = OnCurve(origin + top.P2());
        const double height =
            IsArched() ? HBoltaDinRazaSiCentru(start, end, FCircle.Centru(), 1, FCircle.r) : 0;
        window.FormaNereg()->SetLaturaSelectata(&top);
        const auto outline = FormaNeregNoua(*window.FormaNereg(),
                                            {start - origin, end - origin, height, FHeight > 0});

        TStringTreeNode collected(FormateazaDenumire(window));
        std::unique_ptr<TFereastraUsa> rebuilt =
            SchimbaDimFerUsa(window, {outline.get()}, &collected);
        FileMessages(FPanel.FOVEng.VarOV().Mesaje, collected);
        if (rebuilt && !collected.HasChildren())
            CommitChange(window, std::move(rebuilt));
    }

    void AlignCentres() {
        const auto centreOf = [&](const TFerUsaSelectata& piece) {
            return OriginOf(piece).Y + TopSideOf(piece).PCentruCerc().Y;
        };
        const double lowest = centreOf(std::ranges::max(FPieces, {}, centreOf));
        for (const TFerUsaSelectata& piece : FPieces)
            SetTop(WindowOf(piece), piece.NrBuc, OriginOf(piece).Y + (lowest - centreOf(piece)));
    }

    void AlignTops() {
        const auto topOf = [&](const TFerUsaSelectata& piece) { return OriginOf(piece).Y; };
        const double highest = topOf(std::ranges::min(FPieces, {}, topOf));
        for (const TFerUsaSelectata& piece : FPieces)
            SetTop(WindowOf(piece), piece.NrBuc, highest);
    }

    /// It touches a piece at its top and one at its bottom.
    void Stretch(TProfilLegatura& bar) const {
        const auto levelOf = [&](const TFerUsaSelectata& piece, TCornerOf corner, double orElse) {
            return piece == noPiece ? orElse : corner(WindowOf(piece), piece.NrBuc).Y;
        };
        constexpr double far = std::numeric_limits<double>::infinity();
        bar.SetTop(std::min(levelOf(bar.FFerUsaStSus, RightTop, far),
                            levelOf(bar.FFerUsaDrSus, LeftTop, far)));
        bar.FLungime = std::max(levelOf(bar.FFerUsaStJos, RightBottom, -far),
                                levelOf(bar.FFerUsaDrJos, LeftBottom, -far)) -
                       bar.FTop;
    }

    void ShiftTheRest(double distance) {
        for (TFereastraUsa* window : FPanel.FerestreUsi())
            for (int nr = 0; nr < window->FNrBucati; ++nr)
                if (std::ranges::count(FPieces, TFerUsaSelectata{window->FPozitie, nr}) == 0)
                    SetTop(*window, nr, Top(*window, nr) + distance);
        for (TProfilLegatura* bar : FPanel.ProfileLegatura())
            if (std::ranges::count(FPanel.FSelection.ProfileLegSel, bar) == 0)
                bar->SetTop(bar->FTop + distance);
    }

    TPanou& FPanel;
    const std::vector<TFerUsaSelectata> FPieces;
    const double FHeight;
    TPointD PSt{std::numeric_limits<int>::max(), 0}; ///< the ends of the chord
    TPointD PDr;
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
    TCommonTop(panel, std::abs(value)).Make();
    panel.AjusteazaFormaNereg();
}
