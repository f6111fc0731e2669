#pragma once

#include "engine/model/fwd.h"
#include "foundation/geometry/points.h"

// Where piece `nr` of a window, from 0, stands in its panel or on its sheet. One that isn't there
// is at 0.

double Left(const TFereastraUsa& window, int nr);
double Top(const TFereastraUsa& window, int nr);
double Right(const TFereastraUsa& window, int nr);
double Bottom(const TFereastraUsa& window, int nr);
double Left_Privitor(const TFereastraUsa& window, int nr); ///< as the viewer sees it

// The ends of its left and right side, or else its outermost corners, moved out by what its
// additional profiles add
TPointD LeftTop(const TFereastraUsa& window, int nr);
TPointD LeftBottom(const TFereastraUsa& window, int nr);
TPointD RightTop(const TFereastraUsa& window, int nr);
TPointD RightBottom(const TFereastraUsa& window, int nr);
