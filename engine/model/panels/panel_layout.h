#pragma once

#include "engine/model/panels/panel.h"

/// Lines up the pieces of its windows and its coupling profiles, which take turns: after an upright
/// profile a new column begins, after a level one the column goes on. Unless it is `obligatoriu`,
/// that happens only to a panel that wasn't arranged by hand and has two parts at its origin.
void ExecutaAliniereFerestre(TPanou& panel, bool obligatoriu);

bool FormaNeregEsteLaMinim(const TPanou& panel); ///< its outline is still 1 by 1

// With the sections beside it
inline double TotalWidthPlusDxf(const TPanou& panel) {
    return panel.TotalWidth() + panel.DxfWidth();
}
inline double TotalHeightPlusDxf(const TPanou& panel) {
    return panel.TotalHeight() + panel.DxfHeight();
}
