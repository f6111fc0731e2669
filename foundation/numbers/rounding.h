#pragma once

#include <QtGlobal>

// Roundings by name, since halves go away from zero in some places and to the even neighbour in
// others. A value counts as the decimal number that it stands for: 1.005 is a half, although its
// binary form lies a little below. Whole numbers raise Exception when the value is too large.

/// At a decimal position: 0 the units, -1 the tenths, 2 the hundreds. Rounds first one digit finer,
/// then at the digit, halves away from zero each time: 2.45 gives 3 at 0. Raises Exception outside
/// -37 to 37.
double RotunjesteLaCifra(double value, int digit);
double RotunjesteLaCifra(int digit, double value) = delete; // the value comes first

/// RotunjesteLaCifra at the units.
qint64 RotunjesteLaIntreg(double value);

/// To the nearest whole number, halves to the even neighbour.
qint64 RotunjesteLaIntregBancar(double value);

/// The same for pixels and sizes, and never raising: held within ±1,000,000,000, so that two of
/// them can be added, and 0 for what is no number.
int ClampedInt(double value);

/// At a decimal position, halves to the even neighbour: 0.25 gives 0.2 at -1. Raises Exception
/// outside -20 to 20.
double RotunjesteLaCifraBancar(double value, int digit);

/// The next whole number above, unless the value is one to ten decimals.
double RotunjesteInSus(double value);

/// The whole part, after rounding to ten decimals.
qint64 TrunchiazaPrecis(double value);

/// a < b, after rounding both at a decimal position.
bool MaiMicRotunjit(double a, double b, int digit);
