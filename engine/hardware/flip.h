#pragma once

#include "foundation/geometry/points.h"

#include <QFlags>

/// How an article's own drawing lies on a sash: mirrored in its X, in its Y, and then with the two
/// exchanged.
enum TFlip { fltFlipX = 1, fltFlipY = 2, fltFlipDiagonal = 4 };
Q_DECLARE_FLAGS(TFlipTypes, TFlip)
Q_DECLARE_OPERATORS_FOR_FLAGS(TFlipTypes)

inline TPointD Flipped(const TPointD& point, TFlipTypes flip) {
    const TPointD mirrored = point.Zoom(flip & fltFlipX ? -1 : 1, flip & fltFlipY ? -1 : 1);
    return flip & fltFlipDiagonal ? TPointD{mirrored.Y, mirrored.X} : mirrored;
}

/// Whether what ran clockwise runs the other way afterwards.
inline bool ReversesTurning(TFlipTypes flip) {
    return flip.testFlag(fltFlipX) ^ flip.testFlag(fltFlipY) ^ flip.testFlag(fltFlipDiagonal);
}
