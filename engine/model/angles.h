#pragma once

#include <cmath>
#include <numbers>

// Angles in degrees.

inline double Radians(double degrees) {
    return degrees * (std::numbers::pi / 180);
}

/// Within a degree of 0°, 180° or 360°: the two edges lie in one line.
inline bool IsFlatAngle(double degrees) {
    return std::abs(std::remainder(degrees, 180)) <= 1;
}

/// Of a corner: the outline turns outwards there, as at the step of an L.
inline bool IsReentrant(double degrees) {
    return degrees > 181;
}

/// Whether the tip of a cut lies beyond the edge on which a bar is measured. At a step a cut may
/// have more than 180°, which is the same line half a turn on.
inline bool HasTipBeyond(double cutAngle) {
    return std::tan(Radians(cutAngle)) < 0;
}

/// A saw can't cut along the bar: such an end is cut square.
inline double SawAngle(double degrees) {
    return IsFlatAngle(degrees) ? 90 : degrees;
}
