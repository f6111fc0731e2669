#pragma once

class TDBGrid;

/// Makes the columns as wide as their usual values and titles need, until the user chooses other
/// widths: codes and names seldom fill their fields.
void SetFirstWidths(TDBGrid& grid);

/// Exports call fields what the grid calls their columns.
void LabelFieldsLikeColumns(const TDBGrid& grid);
