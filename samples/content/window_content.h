#pragma once

#include "samples/plant/plant.h"

#include <QColor>

#include <array>

namespace sample {

/// What workstations show of the windows of a position and of their pieces.
class TWindowContent {
public:
    TWindowContent(const TOrder& order, const TPosition& position);

    QByteArray Window;   ///< the window by itself
    QByteArray Hardware; ///< where it sits
    QByteArray Section;  ///< through profiles and glass
    std::array<QByteArray, 5> Tables;

    QByteArray Marked(const TPiece& piece) const; ///< the window with that piece standing out
    QByteArray Cut(const TPiece& piece) const;    ///< the piece as it is cut

private:
    const TWindowDesign& FWindow;
    const QColor FColour;
};

} // namespace sample
