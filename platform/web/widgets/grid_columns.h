#pragma once

#include "platform/web/widgets/grid.h"

// The same treatment for the columns of every grid. None does anything unless the grid has an open
// dataset.

/// Gives the columns the titles of the session's language, and shows one-character texts as check
/// boxes.
void TraduceColoaneGrid(TWebGrid& grid);

/// Translates, then shows the columns that the user chose last; without a choice those of
/// `hiddenFields` are hidden. An empty cookie name stands for the page's name, "_" and the grid's.
void IncarcaColoaneGrid(TWebGrid& grid, const QStringList& hiddenFields = {},
                        const QString& cookieName = {});

/// Keeps the choice in a cookie, until the browser ends.
void SalveazaColoaneGrid(TWebGrid& grid, const QString& cookieName = {});
