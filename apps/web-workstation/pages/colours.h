#pragma once

#include <QColor>

/// What the reader's field tells by its colour.
namespace input_colours {

inline const QColor Reading("#ffaa00");
inline const QColor Accepted("#00ff00");
inline const QColor Refused("#ff0000");

} // namespace input_colours
