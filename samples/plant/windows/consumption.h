#pragma once

#include "samples/plant/windows/window.h"

namespace sample {

/// An article that a window takes.
struct TConsumedArticle {
    QString Cod;
    QString Denumire;
    double Cantitate = 0;
    QString UM;
};

/// Handles, hinges and what locks the sashes.
std::vector<TConsumedArticle> HardwareOf(const TWindowDesign& window);

/// The steel inside frame, sashes and mullions, a row for each length.
std::vector<TConsumedArticle> SteelOf(const TWindowDesign& window);

} // namespace sample
