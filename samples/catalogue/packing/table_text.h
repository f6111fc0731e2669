#pragma once

#include "platform/data/client_dataset.h"

/// Appends rows that are written for people to an open table:
///
///     # A paragraph is a row. Columns that it doesn't name are empty.
///     Cod_Mag: B70.101
///     Functii:
///         MT(M01)
///         MT(M83)
///
///     # A paragraph that ends with a grid is a row for each line of the grid.
///     UM: buc
///     | Cod_Mag | Pret |
///     | SR.16   | 0.02 |
///
/// The indented lines below a name are its value, or the table that the column holds. In a grid
/// "\n" begins a new line, and an empty cell leaves the paragraph's value. Colours may be written
/// #RRGGBB; pictures are files of `folder`. Raises EFormatError, which tells the line.
void AppendRowsOfText(TClientDataSet& table, const QString& text, const QString& folder = {});
