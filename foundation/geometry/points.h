#pragma once

#include <cmath>

// Geometry of windows: X to the right, Y downward, so that angles run clockwise on the screen.
// Angles are degrees from 0 to 360 unless a comment says radians. Outlines run clockwise, and their
// inside lies to the right of the direction of travel. `{x, y}` makes a point in place.

struct TPointD {
    double X = 0;
    double Y = 0;

    bool IsZero() const { return X == 0 && Y == 0; }
    void ResetToZero() { *this = {}; }
    bool IsNaN() const { return std::isnan(X) || std::isnan(Y); }
    bool SimilarTo(const TPointD& other, double epsilon) const; ///< in X and in Y
    TPointD Zoom(double zoomX, double zoomY) const { return {X * zoomX, Y * zoomY}; }
    bool operator==(const TPointD&) const = default;
};

inline TPointD operator+(const TPointD& a, const TPointD& b) {
    return {a.X + b.X, a.Y + b.Y};
}
inline TPointD operator-(const TPointD& a, const TPointD& b) {
    return {a.X - b.X, a.Y - b.Y};
}

double Distanta(const TPointD& p1, const TPointD& p2);
TPointD MijlocSegment(const TPointD& p1, const TPointD& p2);

/// Whichever of the two lies nearer to the reference; the second when both are as near.
TPointD PunctulCelMaiApropiat(const TPointD& p1, const TPointD& p2, const TPointD& reference);

/// From p1 towards p2; p1 itself for a distance of 0.
TPointD PunctPeDreaptaLaDistanta(const TPointD& p1, const TPointD& p2, double distance);

// Turning about a centre, clockwise on the screen for positive angles.

TPointD RotestePunct(const TPointD& point, const TPointD& centre, double radians);
TPointD RotestePunctPlus90(const TPointD& point, const TPointD& centre);
TPointD RotestePunctMinus90(const TPointD& point, const TPointD& centre);

// Angles.

/// The same direction, from 0 to below 360.
double NormalizedAngle(double angle);

/// The direction from p1 to p2, from the X axis on.
double UnghiSegmentCuAxaX(const TPointD& p1, const TPointD& p2);

/// The same, between 0 and 90.
double UnghiAscutitCuAxaX(const TPointD& p1, const TPointD& p2);
double UnghiAscutitCuAxaY(const TPointD& p1, const TPointD& p2);

/// At the vertex, counter-clockwise from a to b: the inside angle of an outline's corner when a is
/// the point before it and b the one after. 0 or 180 when b lies within 0.01 of the line through a.
double UnghiTreiPuncte(const TPointD& vertex, const TPointD& a, const TPointD& b);

bool Unghi45sau90(double angle, double tolerance);
bool Unghi90sau270(double angle, double tolerance);

/// In radians. Beyond 1 it goes on in proportion, so that an arc over a chord that is longer than
/// the diameter is half a circle over that chord.
double ArcSinSigur(double value);
