/*
 * Cuts the outline of one child out of a divided shape and makes a shape of its own from it. A
 * child lies between two neighbouring lines, or between one line and the rest of the outline. Its
 * edges are collected clockwise: along a line's face, then along the sides to where the next cut
 * begins. This relies on lines that are in order, with the later ones on the left, and whose ends
 * at the wanted level are known.
 */
#include "engine/design/shapes/region.h"

namespace {

constexpr double samePoint = 1e-6;

/// Grows along a side, for points on it at any level.
double ProgressAlong(const TLatura& side, const TPointD& point) {
    // The product with the side's direction isn't scaled, so values can only be compared on the
    // same side. Points set off at right angles from the side give the same value as those on it.
    if (side.NuAreBolta())
        return (point.X - side.FX) * (side.P2().X - side.FX) +
               (point.Y - side.FY) * (side.P2().Y - side.FY);
    const TPointD centre = side.PCentruCerc();
    const double fromApex =
        UnghiSegmentCuAxaX(centre, point) - UnghiSegmentCuAxaX(centre, side.PMijlocPeBolta());
    // Bringing the difference between -180 and 180 avoids a jump at 0°: with the apex at 350° and
    // a point at 10°, -340 becomes 20.
    return std::remainder(fromApex, 360) * side.FDirBolta;
}

/// A line in the direction in which a region's outline runs along it.
struct TRegionCut {
    TLineEnds Ends;
    const TImpartLat* Line;
    bool Backward;
};

// The region lies to the right of a line taken forward, so that is its right face. The line before
// is passed against its direction along its left face, hence the exchanged ends.
TRegionCut CutAlong(const TImpartLat& line, bool backward, TTipCotaProfil level) {
    const TLineEnds& ends = FaceEnds(line, backward, level);
    return {backward ? TLineEnds{ends.P2, ends.P1, ends.LatInt2, ends.LatInt1} : ends, &line,
            backward};
}

/// As the faces of two mullions do that stand nearer than they are wide.
bool HavePassedEachOther(const TLineEnds& one, const TLineEnds& other) {
    // The region is to the right of a cut, so an end of the other cut on the left means nothing
    // remains between them. Faces that merely touch are let through.
    return std::min(DistantaCuSemnPunctDreapta(other.P1, one.P1, one.P2),
                    DistantaCuSemnPunctDreapta(other.P2, one.P1, one.P2)) < -samePoint;
}

/// The outline from where one cut ends to where the next begins.
void AppendOutline(TRegion& region, const TLineEnds& from, const TLineEnds& to,
                   TTipCotaProfil level) {
    if (from.P2.SimilarTo(to.P1, samePoint))
        return;
    const TLatura* side = from.LatInt2;
    TPointD start = from.P2;
    // On a common side the target is reached directly only if it lies ahead. Otherwise the way
    // leads once round the whole outline.
    bool arrives = side == to.LatInt1 && ProgressAlong(*side, to.P1) > ProgressAlong(*side, start);
    while (true) {
        const TPointD end = arrives ? to.P1 : side->LDr()->P1C(level);
        // An edge without length, as when a cut ends exactly in a corner, is left out.
        if (!start.SimilarTo(end, samePoint))
            region.push_back({start, side});
        if (arrives)
            return;
        start = end;
        side = side->LDr();
        // Coming from another side, the target's side is entered at its start, so the target lies
        // ahead. The loop ends only if that side belongs to the same outline, which RegionOfChild
        // checks beforehand.
        arrives = side == to.LatInt1;
    }
}

} // namespace

int TRegionEdge::DirBolta() const {
    // An edge that runs against its line sees the line's arch from the other end, so the direction
    // is reversed.
    return Side ? Side->FDirBolta : Backward ? -Line->DirBolta : Line->DirBolta;
}

TCerc TRegionEdge::Circle(TTipCotaProfil level) const {
    if (Side ? Side->NuAreBolta() : Line->NuAreBolta())
        return {};
    const TPointD centre = Side ? Side->PCentruCerc() : Line->PCentruCerc();
    // The radius has to be that of the face along which the region runs: the left one when the
    // line is taken backward.
    const TDirBandou face = Backward ? TDirBandou::dbndSt : TDirBandou::dbndDr;
    return {centre.X, centre.Y, Side ? Side->RazaCercC(level) : Line->RazaCercCota(face, level)};
}

const TLineEnds& FaceEnds(const TImpartLat& line, bool left, TTipCotaProfil level) {
    switch (level) {
    case cpInt:
        return left ? line.StI : line.DrI;
    case cpGeam:
        return left ? line.StG : line.DrG;
    case cpTotal:
        return left ? line.StT : line.DrT;
    default:
        // At cp0 both neighbours share the axis, whichever side is asked for.
        return line.Ax();
    }
}

TRegion RegionOfChild(const TFormaNereg& divided, int child, TTipCotaProfil level) {
    const TDimImpartLat& lines = divided.FDimImpartLat;
    std::vector<TRegionCut> cuts;
    if (child >= 0 && child < int(lines.size()))
        cuts.push_back(CutAlong(lines[size_t(child)], false, level));
    if (child > 0 && child <= int(lines.size()))
        cuts.push_back(CutAlong(lines[size_t(child - 1)], true, level));
    for (const TRegionCut& cut : cuts)
        if (divided.NrLatura(cut.Ends.LatInt1) < 0 || divided.NrLatura(cut.Ends.LatInt2) < 0)
            return {};
    if (level != cp0 && cuts.size() == 2 && HavePassedEachOther(cuts[0].Ends, cuts[1].Ends))
        return {};

    TRegion region;
    for (size_t i = 0; i < cuts.size(); ++i) {
        region.push_back({cuts[i].Ends.P1, nullptr, cuts[i].Line, cuts[i].Backward});
        // The modulo closes the ring; a single cut is followed by itself, so the outline runs from
        // its end back to its start.
        AppendOutline(region, cuts[i].Ends, cuts[(i + 1) % cuts.size()].Ends, level);
    }
    return region;
}

// An empty region gives an empty pointer.
std::unique_ptr<TFormaNereg> ShapeOfRegion(TOVEngineBase& engine, const TRegion& region,
                                           TTipCotaProfil level) {
    std::unique_ptr<TFormaNereg> shape;
    for (size_t i = 0; i < region.size(); ++i) {
        const TRegionEdge& edge = region[i];
        const TCerc circle = edge.Circle(level);
        // An edge along a mullion never becomes a threshold, even where the divided shape has one.
        TSideStart start{edge.Start, 0, edge.DirBolta(), edge.Side && edge.Side->FswPrag};
        // The rise is worked out anew between this start and the next edge's, because the region
        // may keep only a part of the arch.
        if (circle.r > 0)
            start.HBolta = HBoltaPanaLaCerc(edge.Start, region[(i + 1) % region.size()].Start,
                                            circle, start.DirBolta);
        if (!shape)
            shape = std::make_unique<TFormaNereg>(engine, start);
        // The constructor has already made the first side from the first start, so only the later
        // ones are added.
        TLatura& side = i == 0 ? *shape->Latura() : *shape->AdaugaLatura(start);
        side.FRazaCercNecesara = circle.r;
        side.FPCentruCercNecesar = circle.Centru();
    }
    return shape;
}
