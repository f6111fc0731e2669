#pragma once

#include "apps/workstation/settings/desk_windows.h"

#include <QRect>

#include <array>

/// Where the windows stand that nobody has moved: pictures and text in a column at the left, lists
/// beside them. Those that are open share the whole desk, and those that need much room share one
/// place. A wide desk has a column of its own for the document.
std::array<QRect, DeskWindowCount> HomePlaces(const QSize& desk,
                                              const std::array<bool, DeskWindowCount>& isOpen);
