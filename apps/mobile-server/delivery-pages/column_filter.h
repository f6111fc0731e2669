#pragma once

#include "apps/mobile-server/delivery-pages/main_module.h"
#include "platform/web/widgets/grid.h"

/// Lets users filter and order the rows that a grid's dataset has loaded, by the heads of its
/// columns: a text column by a part of its text, a number column by its value. It begins with all
/// rows, as they came.
void FilterAndSortByColumns(TWebGrid& grid, const TUniMainModule& module);
