#include "foundation/numbers/rounding.h"

#include "platform/base/errors.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double wholeFrom = 4503599627370496.0; // 2^52: from here on a double has no fraction

/// How far a calculation, or the 15 digits of an order file, may have moved a number of this size.
double NoiseOf(double size) {
    return std::min(size * 1e-14, 0.01);
}

/// Halves away from zero. What lies below a half by no more than noise is a half.
double RoundedHalfUp(double value) {
    const double size = std::abs(value);
    if (size >= wholeFrom)
        return value;
    return std::copysign(std::floor(size + NoiseOf(size) + 0.5), value);
}

double TimesPowerOf10(double value, int exponent) {
    return exponent < 0 ? value / std::pow(10.0, -exponent) : value * std::pow(10.0, exponent);
}

qint64 Whole(double value) {
    if (!(std::abs(value) < 9.2e18))
        throw Exception(QString("%1 is too large for a whole number").arg(value));
    return qint64(value);
}

} // namespace

double RotunjesteLaCifra(double value, int digit) {
    if (digit < -37 || digit > 37)
        throw Exception(QString("No number can be rounded at the digit %1").arg(digit));
    if (!(std::abs(TimesPowerOf10(value, -digit)) < wholeFrom))
        return value;
    const double finer = RoundedHalfUp(TimesPowerOf10(value, 1 - digit));
    return TimesPowerOf10(std::round(finer / 10), digit) + 0.0;
}

qint64 RotunjesteLaIntreg(double value) {
    return Whole(RotunjesteLaCifra(value, 0));
}

qint64 RotunjesteLaIntregBancar(double value) {
    return Whole(std::nearbyint(value));
}

int ClampedInt(double value) {
    return std::isnan(value) ? 0 : int(std::nearbyint(std::clamp(value, -1e9, 1e9)));
}

double RotunjesteLaCifraBancar(double value, int digit) {
    if (digit < -20 || digit > 20)
        throw Exception(QString("No number can be rounded at the digit %1").arg(digit));
    const double scaled = TimesPowerOf10(value, -digit);
    if (!(std::abs(scaled) < wholeFrom))
        return value;
    const double half = std::floor(scaled) + 0.5;
    const bool isHalf = std::abs(scaled - half) <= NoiseOf(std::abs(scaled));
    return TimesPowerOf10(std::nearbyint(isHalf ? half : scaled), digit) + 0.0;
}

double RotunjesteInSus(double value) {
    return std::ceil(RotunjesteLaCifra(value, -10));
}

qint64 TrunchiazaPrecis(double value) {
    return Whole(RotunjesteLaCifra(value, -10));
}

bool MaiMicRotunjit(double a, double b, int digit) {
    return RotunjesteLaCifra(a, digit) < RotunjesteLaCifra(b, digit);
}
