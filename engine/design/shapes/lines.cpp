/*
 * Turns the lines of a division from distances and angles, equations or a group's line into end
 * points on the outline, and stores them in the lines themselves. The axis comes first, since
 * turning, measuring and the faces all build on it. OrientLines exchanges only the axis ends, so
 * end angles and face ends have to be found after it. Unghi1 changes its role on the way:
 * PlaceLinesOnSelectedSide reads it as input, and MeasureEndAngles overwrites it.
 */
#include "engine/design/shapes/lines.h"

#include "engine/model/shape_queries.h"

#include <QtMath>

namespace {

// A line that merely grazes a corner meets the outline in two points that nearly coincide; at 1e-3
// or less apart they count as no crossing.
std::optional<TLineEnds> TwoEnds(TLatura& first, TTipCotaProfil level,
                                 const TDreaptaSauCerc& line) {
    std::optional<TLineEnds> ends = IntersecteazaDreaptaCuLaturile(first, level, line);
    return ends && Distanta(ends->P1, ends->P2) > 1e-3 ? ends : std::nullopt;
}

std::optional<TLineEnds> EndsOfFace(const TImpartLat& line, TFormaNereg& shape, TDirBandou face,
                                    TTipCotaProfil level) {
    // At cp0 the faces are still as far apart as at cpTotal; only the outline they are brought to
    // is the outer one.
    const std::optional<TLineEnds> ends =
        TwoEnds(*shape.Latura(), level,
                DreaptaSauCercDinImpartire(line, face, level == cp0 ? cpTotal : level));
    // The inner face of a half circle never gets as far as the outline.
    return !ends && level == cp0 && line.AreBolta() ? line.Ax() : ends;
}

/// How fast a line's equation grows in a direction.
double GrowthTowards(const TEcuatieDreapta& line, const TPointD& direction) {
    // This leaves out c, so it suits directions: 0 means parallel. For the equation's value at a
    // point, c has to be added.
    return line.a * direction.X + line.b * direction.Y;
}

/// Along the first side that the line isn't parallel to; else across them.
std::pair<TPointD, TPointD> WayAcross(const TFormaNereg& shape, const TEcuatieDreapta& line) {
    // Scaling by both lengths makes this a limit on the sine of the angle between them, whatever
    // the size of the shape or the factors of the equation.
    for (const TLatura* side : shape.Laturi())
        if (std::abs(GrowthTowards(line, side->P2() - side->P1())) >
            1e-6 * std::hypot(line.a, line.b) * side->Length())
            return {side->P1(), side->P2() - side->P1()};
    // Reached when all sides are parallel to the line, as with two arches over one chord.
    const TLatura& first = *shape.Latura();
    return {first.P1(), RotestePunctPlus90(first.P2(), first.P1()) - first.P1()};
}

/// Positive to the right of the line, for the middle of the other one.
double SideOf(const TImpartLat& line, const TImpartLat& other) {
    return DistantaCuSemnPunctDreapta(MijlocSegment(other.P1, other.P2), line.P1, line.P2);
}

double AngleFromSide(const TLatura& side, const TPointD& end, const TPointD& otherEnd) {
    // An arched side has no single direction, so the tangent at the end counts: the radius angle
    // plus or minus 90°. A radius at 270° with FDirBolta 1 gives 360°, which is along the X axis.
    const double direction = side.AreBolta()
                                 ? UnghiSegmentCuAxaX(side.PCentruCerc(), end) + 90 * side.FDirBolta
                                 : side.UnghiInSensulAcelorDeLaAxaX();
    return NormalizedAngle(UnghiSegmentCuAxaX(end, otherEnd) - direction);
}

/// Within a degree.
bool RunAlong(const TPointD& way, const TPointD& other) {
    // The cross product is compared with the sine of 1°, about 0.0175. Its sign is dropped, so
    // opposite directions also run along each other.
    return std::abs(way.X * other.Y - way.Y * other.X) <
           0.0175 * std::hypot(way.X, way.Y) * std::hypot(other.X, other.Y);
}

} // namespace

void PlaceLinesOnSelectedSide(const TFormaNereg& shape, TDimImpartLat& lines) {
    const TLatura& side = shape.FLaturaSelectata ? *shape.FLaturaSelectata : *shape.Latura();
    double distance = 0;
    for (TImpartLat& line : lines) {
        // Each Dim counts from the line before: 300 and 400 place the lines at 300 and 700.
        distance += line.Dim;
        const TPointD base = side.PLaDistDeP1(distance);
        const TPointD along = side.P2() - side.P1();
        // A right angle is exact, so that a mullion is as upright as its frame.
        const TPointD turned = line.Unghi1 == 90
                                   ? RotestePunctPlus90(along, {})
                                   : RotestePunct(along, {}, qDegreesToRadians(line.Unghi1));
        line.DreaptaImp = EcuatieDreapta(base, base + turned);
    }
}

// There must be at least one line. If any line isn't parallel to the first, or has no finite
// place, the order stays as it is.
void OrderParallelLines(const TFormaNereg& shape, TDimImpartLat& lines) {
    const TEcuatieDreapta first = lines.front().DreaptaImp;
    const auto [start, direction] = WayAcross(shape, first);
    // The share of the way at which the equation becomes 0. For x - 30 = 0, from (0, 0) in
    // direction (100, 0), that is -(0 - 30) / 100 = 0.3.
    const auto place = [start, direction](const TImpartLat& line) {
        return -(GrowthTowards(line.DreaptaImp, start) + line.DreaptaImp.c) /
               GrowthTowards(line.DreaptaImp, direction);
    };
    const auto canBeOrdered = [&](const TImpartLat& line) {
        return std::abs(line.DreaptaImp.a * first.b - first.a * line.DreaptaImp.b) <= 1e-8 &&
               std::isfinite(place(line));
    };
    if (std::ranges::all_of(lines, canBeOrdered))
        std::ranges::stable_sort(lines, {}, place);
}

bool FindAxisEnds(TImpartLat& line, TLatura& first) {
    const TEcuatieDreapta& equation = line.DreaptaImp;
    // One sum is enough, since NaN or infinity in any of the three spoils it.
    if (!std::isfinite(equation.a + equation.b + equation.c) ||
        (equation.a == 0 && equation.b == 0))
        return false;
    TDreaptaSauCerc path;
    std::tie(path.P1, path.P2) = PuncteDinEcuatieDreapta(equation);
    const std::optional<TLineEnds> ends = TwoEnds(first, cp0, path);
    if (ends)
        line.Ax() = *ends;
    return ends.has_value();
}

bool FindAxisEnds(TImpartLat& line, TLatura& first, const TImpartLat& group) {
    // Resetting the arch first keeps an old one from surviving when the group is straight. This
    // and the equation stay changed even when no ends are found.
    line.SetHBolta(0);
    line.DreaptaImp = group.DreaptaImp;
    if (group.NuAreBolta())
        return FindAxisEnds(line, first);

    const TDreaptaSauCerc arch = DreaptaSauCercDinImpartire(group, TDirBandou::dbndAx, cp0);
    const std::optional<TLineEnds> ends = TwoEnds(first, cp0, arch);
    if (!ends)
        return false;
    // The ends must be stored before the next two steps, which derive the chord's equation and the
    // rise from them. The part keeps the group's centre and radius but gets its own rise: a chord
    // of 600 on a radius of 500 rises 500 - 400 = 100.
    line.Ax() = *ends;
    line.DreaptaImp = line.EcuatieDr();
    line.SetHBolta(group.DirBolta *
                   HBoltaDinRazaSiCentru(line.P1, line.P2, arch.PCC, group.DirBolta, arch.Raza));
    return true;
}

bool OrientLines(TDimImpartLat& lines) {
    if (lines.size() == 1)
        return true;
    for (size_t i = 0; i < lines.size(); ++i) {
        TImpartLat& line = lines[i];
        // The first line is judged by the next one and the others by the one before. SideOf looks
        // only at the other line's middle, so it doesn't matter whether that one was turned
        // already.
        if (i == 0 ? SideOf(line, lines[1]) > 0 : SideOf(line, lines[i - 1]) < 0) {
            line.Ax() = {line.P2, line.P1, line.LatInt2, line.LatInt1};
            // Exchanged ends would throw the arch to the other side of the chord. A part of a
            // group has to stay on the group's circle, so its direction is reversed too.
            if (line.IDGrupa != 0)
                line.DirBolta = -line.DirBolta;
        }
    }
    constexpr double tolerance = 1e-6;
    for (size_t i = 0; i < lines.size(); ++i)
        for (size_t later = i + 1; later < lines.size(); ++later) {
            const TImpartLat& line = lines[i];
            // Lines may touch in a common end, but no end of a later line may lie to the right of
            // an earlier one.
            for (const TPointD& end : {lines[later].P1, lines[later].P2})
                if (DistantaCuSemnPunctDreapta(end, line.P1, line.P2) > tolerance)
                    return false;
            // Catches lines that coincide: they pass the test of the ends, but their distance is
            // 0.
            if (SideOf(lines[later], line) <= tolerance)
                return false;
        }
    return true;
}

void MeasureEndAngles(TImpartLat& line) {
    line.Unghi1 = AngleFromSide(*line.LatInt1, line.P1, line.P2);
    line.Unghi2 = AngleFromSide(*line.LatInt2, line.P2, line.P1);
}

bool FindFaceEnds(TImpartLat& line, TFormaNereg& shape, TTipCotaProfil level) {
    // Both faces are found before anything is stored, so a failure leaves the line's ends at this
    // level untouched.
    const std::optional<TLineEnds> left = EndsOfFace(line, shape, TDirBandou::dbndSt, level);
    const std::optional<TLineEnds> right = EndsOfFace(line, shape, TDirBandou::dbndDr, level);
    if (!left || !right)
        return false;
    const auto store = [&](TLineEnds& ofLeft, TLineEnds& ofRight) {
        ofLeft = *left;
        ofRight = *right;
    };
    if (level == cpInt) {
        store(line.StI, line.DrI);
    } else if (level == cpGeam) {
        store(line.StG, line.DrG);
    } else if (level == cpTotal) {
        store(line.StT, line.DrT);
        store(line.St, line.Dr);
    } else {
        store(line.St0, line.Dr0);
    }
    return true;
}

bool AFaceHasNoRoom(const TImpartLat& line) {
    const TPointD way = line.P2 - line.P1;
    // A face runs back when its way, projected on the axis, is 0 or negative. With an axis of (0,
    // 100), a face from (10, 60) to (10, 40) gives -20 * 100.
    const auto runsBack = [&](const TLineEnds& face) {
        return (face.P2.X - face.P1.X) * way.X + (face.P2.Y - face.P1.Y) * way.Y <= 0;
    };
    // Clockwise, the bars that an end hides stand between those that its two faces meet.
    const auto hidesBarBeside = [&](const TLatura* first, const TLatura* last) {
        if (!first || !last || first == last)
            return false;
        // The walk starts behind the first bar and stops at the last, so two neighbouring bars
        // hide nothing.
        for (const TLatura* side : first->FParinteFormaN->LaturiDeLa(*first->LDr())) {
            if (side == last)
                return false;
            if (side->NuAreBolta() && RunAlong(side->P2() - side->P1(), way))
                return true;
        }
        return false;
    };
    // Clockwise means from the right face to the left at end 1, and from left to right at end 2.
    return runsBack(line.StT) || runsBack(line.DrT) ||
           (line.NuAreBolta() && (hidesBarBeside(line.DrT.LatInt1, line.StT.LatInt1) ||
                                  hidesBarBeside(line.StT.LatInt2, line.DrT.LatInt2)));
}

bool FindAllEnds(TImpartLat& line, TFormaNereg& shape) {
    // Stops at the first level that fails; the levels before it have been written by then.
    for (const TTipCotaProfil level : {cpInt, cpGeam, cpTotal, cp0})
        if (!FindFaceEnds(line, shape, level))
            return false;
    const std::optional<TLineEnds> axis = EndsOfFace(line, shape, TDirBandou::dbndAx, cpTotal);
    if (axis)
        line.AxT = *axis;
    return axis.has_value();
}
