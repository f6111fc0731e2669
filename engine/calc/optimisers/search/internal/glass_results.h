#pragma once

#include "engine/plans/glass/glass_plan.h"

/// Makes the sheets the glass's plan when it has none, or when they hold more panes, are fewer,
/// leave better offcuts or take fewer cuts. Answers whether they are its plan now.
bool PastreazaSolutiaMaiBuna(TGeamOpti& geam, TListaOptimizata sheets);

/// Gives the plan's new offcuts the code -1.
void MarcheazaResturi(TGeamOpti& geam);
