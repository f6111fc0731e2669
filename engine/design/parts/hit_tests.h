#pragma once

#include "engine/model/window.h"

// What lies under a point. It is in the window's own millimetres, seen from inside; PointInWindow
// (view.h) makes one of a click. Each answers the number of an opening, or −1.

int NrOchiNeimpartitLaPunct(const TFereastraUsa& window, const TPointD& point); ///< without sash
int NrOchiCuTermopanLaPunct(const TFereastraUsa& window, const TPointD& point);
int NrOchiCuRamaLaPunct(const TFereastraUsa& window, const TPointD& point);     ///< holds a sash
int NrOchiCuCerceveaLaPunct(const TFereastraUsa& window, const TPointD& point); ///< a sash's root
int NrOchiInTocLaPunct(const TFereastraUsa& window, const TPointD& point); ///< in the outer frame

/// One of the outer frame that is undivided and stands on its bottom bar.
int NrOchiPeToculDeJosLaPunct(const TFereastraUsa& window, const TPointD& point);

/// A sibling of the selected opening, in a rectangular window.
int NrOchiFrateLaPunct(const TFereastraUsa& window, const TPointD& point);

std::optional<TBandouSort> BandouLaPunct(const TFereastraUsa& window, const TPointD& point);
