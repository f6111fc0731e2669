#pragma once

class TDBGrid;
class TField;

/// The room for columns; what a usual window has while the grid isn't shown yet.
int LatimeUtila(const TDBGrid& grid);

/// As the field needs, within what the grid has room for.
int LatimeImplicitaColoana(const TField* field, const TDBGrid& grid);

/// Gives each column that has no first width yet the one that its title and the first rows need:
/// codes and names seldom fill their fields. Call it before a saved layout is restored.
void FitColumnsToValues(TDBGrid& grid);
