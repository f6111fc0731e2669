/*
 * Treats a list of corners as a closed outline whose last corner joins the first, and gets the
 * area from summed cross products and the inside from counted edge crossings.
 */
#include "foundation/geometry/polygons.h"

#include "foundation/geometry/lines.h"

double AriePoligon(const std::vector<TPointD>& corners) {
    double doubled = 0;
    for (size_t i = 0; i < corners.size(); ++i) {
        const TPointD& next = corners[(i + 1) % corners.size()];
        doubled += corners[i].X * next.Y - next.X * corners[i].Y;
    }
    // The sum's sign depends on the direction of the outline, so it is dropped.
    return std::abs(doubled) / 2 / 1'000'000;
}

bool PunctInPoligon(const TPointD& point, const std::vector<TPointD>& corners) {
    if (corners.size() < 2)
        return false;
    bool isInside = false;
    TPointD previous = corners.back();
    // Starting from the last corner makes the closing edge count too.
    for (const TPointD& corner : corners) {
        if (PunctPeSegment(point, previous, corner, 1e-6))
            return true;
        // Each edge that a ray to the right crosses changes the side.
        if ((previous.Y > point.Y) != (corner.Y > point.Y) &&
            point.X <
                corner.X + (point.Y - corner.Y) / (previous.Y - corner.Y) * (previous.X - corner.X))
            isInside = !isInside;
        previous = corner;
    }
    return isInside;
}
