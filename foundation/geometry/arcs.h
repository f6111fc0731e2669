#pragma once

#include "foundation/geometry/circles.h"

#include <QList>
#include <QPoint>

// Arches: the arc from p1 to p2 over their chord. `hBolta` is the arch's height over the chord;
// more than the radius makes it larger than half a circle. `dirBolta` is 1 when the arch bulges to
// the left of the way from p1 to p2, which is out of an outline, and -1 when it bulges to the
// right.

double RazaDinHBolta(double hBolta, double chord); ///< 0 without height

/// Of the smaller arc, or of the larger; 0 when the chord is longer than the diameter.
double HBoltaDinRaza(double radius, double chord, bool largerArc = false);

/// Of the arc that has its centre on the given centre's side.
double HBoltaDinRazaSiCentru(const TPointD& p1, const TPointD& p2, const TPointD& centre,
                             int dirBolta, double radius);
/// Up to the top of a circle. The ends may lie beside it, where the bars that meet there stand back
/// by unlike distances.
double HBoltaPanaLaCerc(const TPointD& p1, const TPointD& p2, const TCerc& circle, int dirBolta);

TPointD CentruArcDinHBolta(const TPointD& p1, const TPointD& p2, double hBolta, int dirBolta);

double LungimeArc(double hBolta, double chord); ///< the chord itself without height
double LungimeArcDinUnghi(double angle, double radius);
double ArieSegmentCerc(double hBolta, double chord); ///< between arc and chord

/// Whether the point lies in the arc's range of angles about the centre.
bool PunctPeArc(const TPointD& p1, const TPointD& point, const TPointD& p2, int dirBolta,
                const TPointD& centre);

/// Moved along the circle about the centre, clockwise on the screen for positive lengths.
TPointD PunctPeArcLaDistanta(const TPointD& point, const TPointD& centre, double length);

struct TBounds {
    double XMin = 0;
    double XMax = 0;
    double YMin = 0;
    double YMax = 0;

    bool operator==(const TBounds&) const = default;
};

/// The bounds of the arc on the circle, or of the segment when the circle has no radius.
TBounds LimiteArc(const TPointD& p1, const TPointD& p2, const TCerc& circle, int dirBolta);

// Arcs as polygons for drawing, both ends included.

/// From p1 to p2 about the centre, clockwise on the screen or not.
void AdaugaPuncteArc(QList<QPoint>& points, const TPointD& p1, const TPointD& p2,
                     const TPointD& centre, bool clockwise);

/// From an angle on, over another; positive ones run clockwise on the screen.
void AdaugaPuncteArcUnghiular(QList<QPoint>& points, const TPointD& centre, double radius,
                              double startAngle, double sweepAngle);
