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

/// A saw can't cut along the bar: such an end is cut square.
inline double SawAngle(double degrees) {
    return IsFlatAngle(degrees) ? 90 : degrees;
}
