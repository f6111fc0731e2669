#pragma once

#include "foundation/geometry/points.h"

#include <optional>
#include <utility>

/// The line a·x + b·y + c = 0.
struct TEcuatieDreapta {
    double a = 0;
    double b = 0;
    double c = 0;

    double X(double y) const { return (-c - b * y) / a; }
    bool operator==(const TEcuatieDreapta&) const = default;
};

/// Scaled so that c is 1, or 0 for a line through the origin.
TEcuatieDreapta EcuatieDreapta(const TPointD& p1, const TPointD& p2);

/// Two points of the line.
std::pair<TPointD, TPointD> PuncteDinEcuatieDreapta(const TEcuatieDreapta& line);

TEcuatieDreapta ParalelaPrinPunct(const TEcuatieDreapta& line, const TPointD& point);

/// Through p1, at a right angle to the way to p2.
TEcuatieDreapta PerpendicularaInPunct(const TPointD& p1, const TPointD& p2);

/// The line moved along the X or the Y axis.
TEcuatieDreapta MutaIntersectiaCuAxaX(const TEcuatieDreapta& line, double distance);
TEcuatieDreapta MutaIntersectiaCuAxaY(const TEcuatieDreapta& line, double distance);

bool DrepteParalele(const TEcuatieDreapta& line1, const TEcuatieDreapta& line2);

/// None for parallel lines.
std::optional<TPointD> IntersectieDrepteABC(const TEcuatieDreapta& line1,
                                            const TEcuatieDreapta& line2);

/// The foot of the perpendicular; none when the equation isn't that of a line.
std::optional<TPointD> ProiectiePunctPeDreapta(const TPointD& point, const TEcuatieDreapta& line);

double DistantaPunctDreapta(const TPointD& point, const TEcuatieDreapta& line);
double DistantaPunctDreapta(const TPointD& point, const TPointD& p1, const TPointD& p2);

/// Positive to the right of the way from p1 to p2, on the screen.
double DistantaCuSemnPunctDreapta(const TPointD& point, const TPointD& p1, const TPointD& p2);

/// Also when one of the two lies on the line.
bool DeAceeasiParteADreptei(const TPointD& a, const TPointD& b, const TPointD& p1,
                            const TPointD& p2);

bool PunctPeSegment(const TPointD& point, const TPointD& p1, const TPointD& p2, double tolerance);

/// The segment moved to its right, the inside of an outline; a segment without length stays.
std::pair<TPointD, TPointD> ParalelaLaDistanta(const TPointD& p1, const TPointD& p2,
                                               double distance);

/// The segment moved to its left.
std::pair<TPointD, TPointD> ParalelaLaDistantaInvers(const TPointD& p1, const TPointD& p2,
                                                     double distance);
