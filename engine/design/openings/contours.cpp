/*
 * Derives the contours of a shaped opening from the bars around it and measures what they leave
 * open. The corners at each level are computed first; from them a region is made, a ring of edges
 * in which each one ends where the next starts. It is cleaned of edges that run on in one line or
 * have lost their length, then turned into a shape whose levels are made to coincide. The contours
 * kept in the opening are copies of that state, so they have to be made again after a change to
 * its sides. The measuring functions work on regions or shapes of their own and leave the kept
 * ones alone.
 */
#include "engine/design/openings/contours.h"

#include "engine/design/openings/opening_measures.h"
#include "engine/design/shapes/region.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/shape_queries.h"
#include "engine/model/window.h"
#include "foundation/geometry/outlines.h"

namespace {

/// A mullion may hide a side at the full depth of the bars that still shows at the level. A divided
/// opening has lost that side; in its children's contours it cuts off the corner between the two
/// that were its neighbours.
void CutCornersOff(TRegion& region, const TRegion& ofParent) {
    // Edges are matched by the bar they lie on, since parent and child can have different edges
    // and the same index need not mean the same side.
    const auto isOnBarOf = [](const TRegionEdge& one, const TRegionEdge& other) {
        return one.Profil().IDUnicProfil == other.Profil().IDUnicProfil;
    };
    const auto liesTowards = [](const TPointD& point, const TPointD& corner, const TPointD& from) {
        const TPointD way = corner - from;
        // A positive product means that the point lies ahead of `from`, on the corner's side. It
        // isn't tested whether it lies beyond the corner.
        return (point.X - from.X) * way.X + (point.Y - from.Y) * way.Y > 0;
    };
    for (size_t i = 0; i < ofParent.size(); ++i) {
        const TRegionEdge& hidden = ofParent[i];
        const TRegionEdge& before = ofParent[(i + ofParent.size() - 1) % ofParent.size()];
        const TRegionEdge& after = ofParent[(i + 1) % ofParent.size()];
        // An edge without a side lies on a dividing line and can't be a lost side, so it is passed
        // over.
        for (size_t k = 0; hidden.Side && k < region.size(); ++k) {
            const TRegionEdge& previous = region[(k + region.size() - 1) % region.size()];
            const TPointD corner = region[k].Start;
            if (!isOnBarOf(previous, before) || !isOnBarOf(region[k], after) ||
                !liesTowards(hidden.Start, corner, previous.Start) ||
                !liesTowards(after.Start, corner, region[(k + 1) % region.size()].Start))
                continue;
            // The hidden edge goes in between the two neighbours. If they meet at (100,0), coming
            // from (0,0) and going on to (100,80), and it runs from (90,0) to (100,10), the
            // corners become (0,0), (90,0), (100,10), (100,80). The next edge has to start where
            // the hidden one ends, or the ring would not close.
            region[k].Start = after.Start;
            region.insert(region.begin() + long(k), hidden);
            break;
        }
    }
}

TPointD DirectionOf(const TRegionEdge& edge) {
    // The direction comes from the side or line itself and not from the corners at the level, so
    // it still holds when those have passed each other. LengthForward depends on that.
    if (edge.Side)
        return edge.Side->P2() - edge.Side->P1();
    return edge.Backward ? edge.Line->P1 - edge.Line->P2 : edge.Line->P2 - edge.Line->P1;
}

TDreaptaSauCerc LineAlong(const TRegionEdge& edge, TTipCotaProfil level) {
    const TCerc circle = edge.Circle(level);
    TDreaptaSauCerc line;
    line.P1 = edge.Start;
    // P2 only gives the direction; it is not the end of the edge at this level.
    line.P2 = edge.Start + DirectionOf(edge);
    line.PCC = circle.Centru();
    line.Raza = circle.r;
    return line;
}

/// How far an edge runs in its direction; less than 0 when its ends have passed each other.
double LengthForward(const TRegion& region, size_t edge) {
    // The way from corner to corner is projected on the direction: from (10,0) to (4,0) along
    // (100,0) gives -6.
    const TPointD way = region[(edge + 1) % region.size()].Start - region[edge].Start;
    const TPointD direction = DirectionOf(region[edge]);
    return (way.X * direction.X + way.Y * direction.Y) / std::hypot(direction.X, direction.Y);
}

/// Of a side that is too short for its bar's depth, the ends have passed each other at the level.
/// Its neighbours meet before it. Answers whether there was one.
bool DropSideWithoutLength(TRegion& region, TTipCotaProfil level) {
    // Indices wrap around the ring. They are counted up from i + size - 1, since i - 1 would
    // underflow for the first edge.
    const auto at = [&](size_t i) -> TRegionEdge& { return region[i % region.size()]; };
    const auto runsBack = [&](size_t i) {
        // The small tolerance keeps an edge whose ends merely coincide, give or take rounding.
        return LengthForward(region, i % region.size()) < -1e-6;
    };
    for (size_t i = 0; i < region.size(); ++i) {
        const size_t before = i + region.size() - 1;
        // Next to another edge that runs back, the neighbours' lines are no sound basis for a new
        // corner, so such an edge is left in place.
        if (!runsBack(i) || runsBack(before) || runsBack(i + 1))
            continue;
        const std::optional<TPointD> corner =
            IntersectiaCeaMaiApropiata(LineAlong(at(before), level), LineAlong(at(i + 1), level),
                                       MijlocSegment(at(i).Start, at(i + 1).Start));
        if (!corner)
            continue;
        // The next edge gets the new corner before the erasing, which would shift the indices. The
        // previous edge then ends there too, having no end of its own.
        at(i + 1).Start = *corner;
        region.erase(region.begin() + long(i));
        return true;
    }
    return false;
}

/// A child's contour follows its parent's sides, since its own may lack one that shows at the
/// level. Sides that run on in one line are one edge.
TRegion ContourRegion(const TOchi& opening, TTipCotaProfil level) {
    TRegion all;
    const TOchi* parent = opening.FParinteOchi;
    if (parent && parent->FFormaNereg)
        all = RegionOfChild(*parent->FFormaNereg, opening.IndexInOchiParinte(), level);
    // An empty region of the parent's means that the opening's own sides are used, so callers
    // can't tell from the result that the parent left nothing. ShortestEdge asks for that
    // separately.
    const bool followsParent = !all.empty();
    if (!followsParent)
        for (const TLatura* side : opening.FFormaNereg->Laturi())
            all.push_back({side->P1C(level), side});

    TRegion region;
    for (size_t i = 0; i < all.size(); ++i) {
        const TLatura* before = all[(i + all.size() - 1) % all.size()].Side;
        // Leaving out a side that continues the one before it makes that one longer, as it now
        // ends at the next start. Edges on dividing lines are kept.
        if (!before || !all[i].Side || !all[i].Side->FEsteColiniaraCuLaturaSt)
            region.push_back(all[i]);
    }
    if (region.empty())
        return all;
    // The parent's region is made in the same way, so this climbs through the divided openings and
    // stops at the outermost one, which has no parent to have lost a side from.
    if (followsParent && parent->FParinteOchi)
        CutCornersOff(region, ContourRegion(*parent, level));
    // Each pass removes one edge, so the loop ends at two edges at the latest.
    while (region.size() > 2 && DropSideWithoutLength(region, level)) {
        // Which may have left another one too short.
    }
    return region;
}

/// A contour has no depth: all its levels lie on it.
void SettleContour(TFormaNereg& contour, TOchi& opening) {
    contour.SetParinteOchi(&opening);
    for (TLatura* side : contour.Laturi()) {
        side->FUnghi = side->UnghiCuLatSt();
        // Whichever level is read from a contour later, it gives the same corners.
        for (const TTipCotaProfil level : {cpInt, cpGeam, cpFalt, cpTotal, cpBuza}) {
            side->SetP1C(level, side->P1());
            side->SetP2C(level, side->P2());
        }
    }
}

bool HasContours(const TOchi& opening) {
    return opening.FFormaNereg && opening.FFormaNereg->FDimImpartLat.empty();
}

std::unique_ptr<TFormaNereg> GlazedContour(const TOchi& opening, TTipCotaProfil level) {
    // Null for a rectangular opening, a divided one or one with a sash. Assigning it also removes
    // a contour from before the opening became so.
    return HasContours(opening) && !opening.FRama
               ? ShapeOfRegion(opening.FOVEng, ContourRegion(opening, level), level)
               : nullptr;
}

} // namespace

void CalculeazaPuncteInterioare(TOchi& opening) {
    if (!opening.FFormaNereg)
        return;
    const TOchi* sash = opening.FRama ? opening.FRama->Ochi() : nullptr;
    const TOchi* holder = opening.HolderOfSash();
    opening.FFormaNereg->CalculeazaPuncteInterioare(sash ? sash->FormaNereg() : nullptr,
                                                    holder ? holder->FormaNereg() : nullptr);
}

void Reface_FormaNCote(TOchi& opening) {
    if (!opening.FFormaNereg)
        return;
    // This comes first, because the contours are made from the corners at the levels that it sets.
    // The glazing bars come last, when the contours are new.
    CalculeazaPuncteInterioare(opening);
    Reface_FormaNC_Int(opening);
    Reface_FormaNC_Geam(opening);
    Reface_FormaNC_Total(opening);
    if (opening.FSprosuri)
        opening.FSprosuri->CalculeazaInt1Int2();
}

void Reface_FormaNC_Int(TOchi& opening) {
    opening.FFormaNC_Int.reset();
    if (!HasContours(opening))
        return;
    const TRegion region = ContourRegion(opening, cpInt);
    opening.FFormaNC_Int = ShapeOfRegion(opening.FOVEng, region, cpInt);
    SettleContour(*opening.FFormaNC_Int, opening);
    // Sides and region edges are paired by their order, so the shape has to keep the order of the
    // region. The outer corners are set after SettleContour, which would otherwise overwrite them
    // with the inner ones.
    for (size_t i = 0; TLatura * side : opening.FFormaNC_Int->Laturi()) {
        side->FProfil = region[i++].Profil();
        const TLatura& outer = *opening.FFormaNereg->LaturaSimilara(*side);
        side->SetP1C(cpTotal, outer.P1C(cpTotal));
        side->SetP2C(cpTotal, outer.P2C(cpTotal));
    }
}

void Reface_FormaNC_Geam(TOchi& opening) {
    // Recorded even if no contour is made, so the OLD fields hold the allowances of the latest
    // call.
    opening.FDifC_GeamOLD = opening.FDifC_Geam;
    opening.FDifC_GeamAccSusOLD = opening.FDifC_GeamAccSus;
    opening.FFormaNC_Geam = GlazedContour(opening, cpGeam);
    if (!opening.FFormaNC_Geam)
        return;
    // Shrinking has to come before settling, which copies the corners to all levels; the other way
    // round they would be copied at the size before shrinking.
    ScaleazaLaturileCuCota(*opening.FFormaNC_Geam, opening.FDifC_Geam, opening.FDifC_GeamAccSus);
    SettleContour(*opening.FFormaNC_Geam, opening);
}

void Reface_FormaNC_Total(TOchi& opening) {
    opening.FFormaNC_Total = GlazedContour(opening, cpTotal);
    if (opening.FFormaNC_Total)
        SettleContour(*opening.FFormaNC_Total, opening);
}

void SetDifC_Geam(TOchi& opening, double value) {
    opening.FParinteFereastraUsa->SetswModificat(true);
    // The new value is stored before the comparison, so the contours are made again with it. An
    // equal value marks the window as modified but spares that work.
    if (std::exchange(opening.FDifC_Geam, value) != value)
        Reface_FormaNCote(opening);
}

double ShortestEdge(const TOchi& opening, TTipCotaProfil level) {
    // Minus infinity stands for an overlap whose extent isn't measured; it is less than any
    // length.
    constexpr double overlap = -std::numeric_limits<double>::infinity();
    if (!opening.FFormaNereg)
        return std::min(WidthCota(opening, level), HeightCota(opening, level));
    const TOchi* parent = opening.FParinteOchi;
    if (parent && parent->FFormaNereg &&
        RegionOfChild(*parent->FFormaNereg, opening.IndexInOchiParinte(), level).empty())
        return overlap;
    const TRegion region = ContourRegion(opening, level);
    // Bars that fill their frame have inner edges that cross beyond it, if they do at all.
    const TOutlineEdges outline = EdgesAt(*opening.FFormaNereg, cp0);
    if (std::ranges::any_of(
            region, [&](const TRegionEdge& edge) { return DepthWithin(outline, edge.Start) < 0; }))
        return overlap;
    const bool isArched = std::ranges::any_of(
        region, [&](const TRegionEdge& edge) { return edge.Circle(level).r > 0; });
    // Two straight edges enclose nothing, but an arc and its chord do.
    if (region.size() < 3 && !isArched)
        return 0;
    TOutlineEdges edges;
    double shortest = std::numeric_limits<double>::infinity();
    for (size_t i = 0; i < region.size(); ++i) {
        shortest = std::min(shortest, LengthForward(region, i));
        edges.push_back({region[i].Start, region[(i + 1) % region.size()].Start,
                         region[i].Circle(level), region[i].DirBolta()});
    }
    // A length of 0 or less is already the answer. If all edges run forward, they must also
    // enclose an area, or the bars count as overlapping.
    return shortest <= 0 || EnclosesArea(edges) ? shortest : overlap;
}

TPointD DimensiuniContur(const TOchi& opening, TTipCotaProfil level) {
    // Made for this call only and not shrunk by FDifC_Geam, so at cpGeam it can be larger than
    // FFormaNC_Geam. Without a contour the answer is a default point.
    const std::unique_ptr<TFormaNereg> contour = GlazedContour(opening, level);
    return contour ? contour->DeterminaDimensiuni() : TPointD();
}
