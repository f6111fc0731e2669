/*
 * Places come straight from the window's lists FLeft and FTop, and the far edges from adding its
 * total width or height. The corners share CornerOfPiece, which takes these plain edges for a
 * window without an outline and otherwise moves the outline's own points to the piece.
 */
#include "engine/design/parts/places.h"

#include "engine/core/engine_base.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"

namespace {

double PlaceOfPiece(const std::vector<double>& places, int nr) {
    return nr >= 0 && nr < int(places.size()) ? places[size_t(nr)] : 0;
}

TPointD CornerOfPiece(const TFereastraUsa& window, int nr, TPozitieProfilSDSJ side, bool isTop) {
    const bool isLeft = side == ppSt;
    const TFormaNereg* outline = window.FormaNereg();
    if (!outline)
        return {isLeft ? Left(window, nr) : Right(window, nr),
                isTop ? Top(window, nr) : Bottom(window, nr)};
    // Left corners are anchored at Left, right ones at Right less the outline's width. With Left
    // 100, FTotalWidth 1040 and Width 1000, X starts at 100 and at 140.
    const TPointD origin{isLeft ? Left(window, nr) : Right(window, nr) - window.Width(),
                         isTop ? Top(window, nr) : Bottom(window, nr) - window.Height()};
    const TLatura& edge = *outline->LaturaDupaPozitie(side);
    if (!edge.EsteDreaptaVerticala())
        return origin + (isLeft ? outline->PunctSt() : outline->PunctDr());
    // The left side runs upwards and the right one downwards, so P2 is the top left or the bottom
    // right end.
    return origin + (isLeft == isTop ? edge.P2() : edge.P1());
}

} // namespace

double Left(const TFereastraUsa& window, int nr) {
    return PlaceOfPiece(window.FLeft, nr);
}

double Top(const TFereastraUsa& window, int nr) {
    return PlaceOfPiece(window.FTop, nr);
}

double Right(const TFereastraUsa& window, int nr) {
    return Left(window, nr) + window.FTotalWidth;
}

double Bottom(const TFereastraUsa& window, int nr) {
    return Top(window, nr) + window.FTotalHeight;
}

double Left_Privitor(const TFereastraUsa& window, int nr) {
    // In a panel 3000 wide, a window from 200 to 1200 is seen at 1800.
    const bool isMirrored = window.InPanou() && window.FOVEng.VarDefO().swDesenVedereDinExterior();
    return isMirrored ? window.FParintePanou->TotalWidth() - Right(window, nr) : Left(window, nr);
}

TPointD LeftTop(const TFereastraUsa& window, int nr) {
    return CornerOfPiece(window, nr, ppSt, true);
}

TPointD LeftBottom(const TFereastraUsa& window, int nr) {
    return CornerOfPiece(window, nr, ppSt, false);
}

TPointD RightTop(const TFereastraUsa& window, int nr) {
    return CornerOfPiece(window, nr, ppDr, true);
}

TPointD RightBottom(const TFereastraUsa& window, int nr) {
    return CornerOfPiece(window, nr, ppDr, false);
}
