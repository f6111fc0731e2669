/*
 * Measures openings at the levels of their profiles, for rectangles and for shapes alike. A
 * rectangle is its own size less its four profiles, while a shape measures itself. Most sizes go
 * through SizeAt; those of the rebate and the light first step into the sash when there is one.
 * Stored contours of the glass or the light take precedence over computed sizes. The last part
 * turns rebates into whole millimetres for a sash and the leaves of its pair, as exact sides,
 * largest and smallest values.
 */
#include "engine/design/openings/opening_measures.h"

#include "engine/design/openings/contours.h"
#include "engine/design/openings/glazing.h"
#include "engine/model/frame.h"
#include "engine/model/shape_queries.h"
#include "foundation/numbers/rounding.h"

namespace {

/// The opening's own size less what its four profiles take at a level.
TPointD InsideProfiles(const TOchi& opening, TTipCotaProfil level) {
    // For example, a width of 1000 between two profiles that take 60 each leaves 880. Nothing
    // stops the result at 0, so profiles wider than the opening make it negative.
    return {opening.FWidth - opening.ProfilSt().Cota(level) - opening.ProfilDr().Cota(level),
            opening.FHeight - opening.ProfilSus().Cota(level) - opening.ProfilJos().Cota(level)};
}

TPointD SizeAt(const TOchi& opening, TTipCotaProfil level) {
    // A level outside this range gives a size of 0 by 0.
    if (level < cp0 || level > cpBuza)
        return {};
    if (opening.FFormaNereg)
        return opening.FFormaNereg->DeterminaDimensiuni(level);
    // The sash matters at cpFalt alone, where the size is that of the sash at its lip. At other
    // levels the opening's own profiles count, even with a sash in it.
    return level == cpFalt && opening.FRama ? InsideProfiles(*opening.FRama->FOchi, cpBuza)
                                            : InsideProfiles(opening, level);
}

// Unlike SizeAt at cpFalt, this looks for the sash before the shape, so a shaped opening with a
// sash is also measured at the sash's lip.
TPointD RebateSize(const TOchi& opening) {
    return opening.FRama ? SizeAt(*opening.FRama->FOchi, cpBuza) : SizeAt(opening, cpFalt);
}

TPointD LightSize(const TOchi& opening) {
    const TOchi& filled = opening.FRama ? *opening.FRama->FOchi : opening;
    return filled.FFormaNC_Total ? filled.FFormaNC_Total->DeterminaDimensiuni()
                                 : SizeAt(filled, cpTotal);
}

/// The pane without FDifC_Geam and FDifC_GeamAccSus. Where a sash took its place, the contour that
/// may be left tells nothing.
TPointD SizeAtGlassLevel(const TOchi& opening) {
    return opening.FFormaNC_Geam && !opening.FRama ? DimensiuniContur(opening, cpGeam)
                                                   : SizeAt(opening, cpGeam);
}

double AlongSide(const TPointD& size, TPozitieProfilSDSJ side) {
    return side == ppSus || side == ppJos ? size.X : side == ppSt || side == ppDr ? size.Y : 0;
}

// From millimetres: 1200 by 1500 gives 1.8.
double SquareMetres(const TPointD& size) {
    return size.X * size.Y / 1e6;
}

/// The contour where it has one, else its own shape; none for a rectangle.
const TFormaNereg* ContourOrShape(const TOchi& opening,
                                  const std::unique_ptr<TFormaNereg>& contour) {
    // The pointer stays owned by the opening and mustn't outlive it.
    return contour ? contour.get() : opening.FormaNereg();
}

// The larger place comes first: 800 against 500 gives −1, and 500 against 499.2 gives 0. Being
// level doesn't carry over: 0 and 0.8 are level, and so are 0.8 and 1.6, but 0 and 1.6 aren't.
int OrderOfPlaces(double own, double other) {
    return std::abs(own - other) <= 1 ? 0 : own > other ? -1 : 1;
}

TDimFalt SidesOfRectangle(const TPointD& size) {
    // In the order of TDimFalt's fields: top and bottom take the width, left and right the height.
    return {ClampedInt(size.X), ClampedInt(size.X), ClampedInt(size.Y), ClampedInt(size.Y)};
}

TDimFalt RebateSides(const TOchi& leaf) {
    if (!leaf.FRama)
        return SidesOfRectangle(InsideProfiles(leaf, cpFalt));
    const TFormaNereg* shape = leaf.FRama->FormaNereg();
    if (!shape)
        return SidesOfRectangle(RebateSize(leaf));
    // In a shaped sash each side has a length of its own, so the bounding box won't do.
    const auto length = [](const TLatura* side) { return ClampedInt(side->LengthFaltC_Buza()); };
    return {length(shape->LaturaSus()), length(shape->LaturaJos()), length(shape->LaturaSt()),
            length(shape->LaturaDr())};
}

std::pair<int, int> LargestRebate(const TOchi& leaf) {
    const TPointD size = RebateSize(leaf);
    return {ClampedInt(size.X), ClampedInt(size.Y)};
}

std::pair<int, int> SmallestRebate(const TOchi* leaf) {
    // Starting at the largest int lets any real side replace it. It remains when there is no leaf,
    // or no side of that direction.
    int width = std::numeric_limits<int>::max();
    int height = width;
    if (!leaf)
        return {width, height};
    // Opposite sides of a rectangle are equal, so its smallest rebate is also its largest.
    if (!leaf->FFormaNereg)
        return LargestRebate(*leaf);
    // With a sash, the sides are those of the sash's shape, which must exist when the leaf itself
    // is shaped.
    for (const TLatura* side :
         (leaf->FRama ? leaf->FRama->FormaNereg() : leaf->FormaNereg())->Laturi()) {
        // Every side not marked ppORIZONTAL counts towards the height. With level sides of 900 and
        // 700 and others of 1200 and 800, the result is 700 by 800.
        int& smallest = side->PozObligatorieProfilOV() == ppORIZONTAL ? width : height;
        smallest = std::min(
            smallest, ClampedInt(leaf->FRama ? side->LengthFaltC_Buza() : side->LengthC_Falt()));
    }
    return {width, height};
}

} // namespace

double WidthCota(const TOchi& opening, TTipCotaProfil level) {
    return SizeAt(opening, level).X;
}

double HeightCota(const TOchi& opening, TTipCotaProfil level) {
    return SizeAt(opening, level).Y;
}

TPointD TopLeft(const TOchi& opening) {
    return {opening.Left(), opening.Top()};
}

double LengthProfil(const TOchi& opening, TPozitieProfilSDSJ side, TTipCotaProfil level) {
    if (!opening.FFormaNereg)
        return AlongSide(SizeAt(opening, level), side);
    // A shape needn't have a side at each place; a missing one has length 0.
    const TLatura* found = opening.FFormaNereg->LaturaDupaPozitie(side);
    return found ? found->LengthProfileC(level) : 0;
}

double FaltLength(const TOchi& opening, TPozitieProfilSDSJ side) {
    if (!opening.FFormaNereg)
        return AlongSide(RebateSize(opening), side);
    // A shaped opening is measured on its own side here, even with a sash, while a rectangle above
    // uses the sash's lip.
    const TLatura* found = opening.FFormaNereg->LaturaDupaPozitie(side);
    return found ? found->LengthC(cpFalt) : 0;
}

double InternalWidth(const TOchi& opening) {
    return WidthCota(opening, cpInt);
}

double InternalHeight(const TOchi& opening) {
    return HeightCota(opening, cpInt);
}

double FaltWidth(const TOchi& opening) {
    return RebateSize(opening).X;
}

double FaltHeight(const TOchi& opening) {
    return RebateSize(opening).Y;
}

double Lumina_Width(const TOchi& opening) {
    return LightSize(opening).X;
}

double Lumina_Height(const TOchi& opening) {
    return LightSize(opening).Y;
}

// The glass

TPointD DeterminaDimensiuniCotaGeam(const TOchi& opening) {
    // The contour is used whenever there is one, whereas GlassWidth and GlassHeight pass it over
    // in an opening with a sash.
    return opening.FFormaNC_Geam ? opening.FFormaNC_Geam->DeterminaDimensiuni()
                                 : SizeAt(opening, cpGeam);
}

double GlassWidth(const TOchi& opening) {
    return SizeAtGlassLevel(opening).X;
}

double GlassHeight(const TOchi& opening) {
    return SizeAtGlassLevel(opening).Y;
}

double GlassLeft(const TOchi& opening) {
    return opening.Left() + opening.ProfilSt().C_Geam;
}

double GlassTop(const TOchi& opening) {
    return opening.Top() + opening.ProfilSus().C_Geam;
}

bool FormaGeamEsteDreptunghi(const TOchi& opening) {
    const TFormaNereg* glass = ContourOrShape(opening, opening.FFormaNC_Geam);
    // No contour and no shape means a plain rectangle, hence true here and false in
    // FormaGeamEsteCuBolta.
    return !glass || EsteDreptunghi(*glass);
}

bool FormaGeamEsteCuBolta(const TOchi& opening) {
    const TFormaNereg* glass = ContourOrShape(opening, opening.FFormaNC_Geam);
    return glass && EsteCuBolta(*glass);
}

bool EOchiCuLuminaPeste0mm(const TOchi& opening) {
    // A shape that passes EsteCuDouaLaturi is measured by itself, at the glass. All others, shaped
    // or not, are taken as a box less four profiles.
    const TPointD size = opening.FFormaNereg && EsteCuDouaLaturi(*opening.FFormaNereg)
                             ? SizeAt(opening, cpGeam)
                             : InsideProfiles(opening, cpTotal);
    // Half a millimetre or less counts as no light, and so does a negative size, left by profiles
    // that overlap.
    return size.X > 0.5 && size.Y > 0.5;
}

std::vector<TPointD> CornersOfLight(const TOchi& opening) {
    if (opening.FFormaNereg) {
        std::vector<TPointD> corners;
        // One point for each side, its first end, so an arch adds no points along its curve.
        for (const TLatura* side : opening.FFormaNereg->Laturi())
            corners.push_back(side->P1C(cpTotal));
        return corners;
    }
    const double left = opening.FLeft + opening.FProfilSt.C_Total;
    const double top = opening.FTop + opening.FProfilSus.C_Total;
    const double right = opening.Right() - opening.FProfilDr.C_Total;
    const double bottom = opening.Bottom() - opening.FProfilJos.C_Total;
    // Clockwise as seen, since Y grows downwards.
    return {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
}

double SuprafataMP(const TOchi& opening) {
    return opening.FFormaNereg ? SuprafataAproxMP(*opening.FFormaNereg)
                               : SquareMetres({opening.FWidth, opening.FHeight});
}

double SuprafataMP_Geam(const TOchi& opening) {
    return !EOchiCuGeam(opening)   ? 0
           : opening.FFormaNC_Geam ? SuprafataAproxMP(*opening.FFormaNC_Geam)
                                   : SquareMetres(SizeAt(opening, cpGeam));
}

double SuprafataMP_GeamVizibil(const TOchi& opening) {
    return !EOchiCuGeam(opening)    ? 0
           : opening.FFormaNC_Total ? SuprafataAproxMP(*opening.FFormaNC_Total)
                                    : SquareMetres(LightSize(opening));
}

double PerimetruML_GeamVizibil(const TOchi& opening) {
    // The sum is in millimetres and the result in metres: a light of 800 by 1200 gives 4.
    return !EOchiCuGeam(opening)    ? 0
           : opening.FFormaNC_Total ? PerimetruML(*opening.FFormaNC_Total)
                                    : 2 * (Lumina_Width(opening) + Lumina_Height(opening)) / 1000;
}

// Middles and places

TPointD CentruDeGreutate(const TOchi& opening) {
    return opening.FFormaNereg
               ? CentruDeGreutate(*opening.FFormaNereg)
               : TopLeft(opening) + TPointD{opening.FWidth / 2, opening.FHeight / 2};
}

TPointD CentruDeGreutateGeam(const TOchi& opening) {
    // Falls back step by step: the glass contour, the light contour, the opening's shape and at
    // last the middle of its rectangle.
    return opening.FFormaNC_Geam ? CentruDeGreutate(*opening.FFormaNC_Geam)
                                 : CentruDeGreutateLumina(opening);
}

TPointD CentruDeGreutateLumina(const TOchi& opening) {
    return opening.FFormaNC_Total ? CentruDeGreutate(*opening.FFormaNC_Total)
           : opening.FFormaNereg  ? CentruDeGreutateGeam(*opening.FFormaNereg)
                                  : CentruDeGreutate(opening);
}

bool CompletInDrFataDe(const TOchi& opening, const TOchi& other) {
    // The two may overlap by less than 1 mm: with the other ending at 1000, an opening that starts
    // at 999.5 still lies wholly to its right.
    return other.Right() - 1 < opening.Left();
}

bool CompletInJosFataDe(const TOchi& opening, const TOchi& other) {
    return other.Bottom() - 1 < opening.Top();
}

int MaiInDrFataDe(const TOchi& opening, const TOchi& other) {
    return OrderOfPlaces(CentruDeGreutateLumina(opening).X, CentruDeGreutateLumina(other).X);
}

int MaiInJosFataDe(const TOchi& opening, const TOchi& other) {
    return OrderOfPlaces(CentruDeGreutateLumina(opening).Y, CentruDeGreutateLumina(other).Y);
}

bool DifCentruMaiMarePeX(const TOchi& opening, const TOchi& other) {
    const TPointD apart = CentruDeGreutateGeam(opening) - CentruDeGreutateGeam(other);
    // When both distances are equal the answer is false.
    return std::abs(apart.Y) < std::abs(apart.X);
}

// The rebate

int TDimFalt::Of(TPozitieProfilSDSJ side) const {
    return side == ppSus ? Sus : side == ppJos ? Jos : side == ppSt ? St : side == ppDr ? Dr : 0;
}

TDimFaltPereche CalculeazaDimFalt(const TOchi& opening) {
    // With these ways of opening the function returns early, so Inactiv stays 0 even if the
    // opening has a partner.
    constexpr TSetModDeschidere neverPaired{mdBJOS, mdBSUS, mdGLTN, mdPVT, mdGLTNJ, mdPRLL};
    // Dereferenced unchecked, so the opening must have an active leaf to be found, be it itself or
    // its partner.
    const TOchi& active = *opening.OchiActivOricare();
    const bool isRound = active.FFormaNereg && EsteCuDouaLaturi(*active.FFormaNereg);

    TDimFaltPereche sizes;
    sizes.Activ = isRound ? SidesOfRectangle(RebateSize(active)) : RebateSides(active);
    sizes.Propriu = RebateSides(opening);
    if (neverPaired.Contains(opening.FModDeschidere))
        return sizes;

    // Both sizes then come from the active leaf's bounding box, and Inactiv stays 0 unless the
    // test below sets it to −1.
    if (isRound)
        sizes.Propriu = sizes.Activ;
    // This goes before the search for a partner, so a shaped sash without a hinge side gets −1
    // even if it has an inactive leaf.
    if (opening.FFormaNereg && !opening.FFormaNereg->FLaturaBalamaleOchiCuCcv)
        sizes.Inactiv = {-1, -1, -1, -1};
    else if (const TOchi* inactive = opening.OchiInactivOricare(); inactive && !isRound)
        sizes.Inactiv = RebateSides(*inactive);
    return sizes;
}

TLimiteFalt CalculeazaDimFaltMax(const TOchi& opening) {
    if (!opening.FFormaNereg) {
        const TDimFaltPereche sizes = CalculeazaDimFalt(opening);
        // Bottom and left side stand for width and height, as opposite sides of a rectangle are
        // equal. Without an inactive leaf its two values are 0.
        return {sizes.Propriu.Jos, sizes.Propriu.St, sizes.Inactiv.Jos, sizes.Inactiv.St};
    }
    TLimiteFalt limits;
    std::tie(limits.FFB, limits.FFH) = LargestRebate(opening);
    if (const TOchi* inactive = opening.OchiInactiv())
        std::tie(limits.FFB_Inactiv, limits.FFH_Inactiv) = LargestRebate(*inactive);
    return limits;
}

TLimiteFalt CalculeazaDimFaltMin(const TOchi& opening) {
    TLimiteFalt limits;
    std::tie(limits.FFB, limits.FFH) = SmallestRebate(&opening);
    // A missing inactive leaf gives the largest int here but 0 in CalculeazaDimFaltMax, so a test
    // against a least size won't fail for a leaf that isn't there.
    std::tie(limits.FFB_Inactiv, limits.FFH_Inactiv) = SmallestRebate(opening.OchiInactiv());
    return limits;
}
