#pragma once

class TDBGrid;
class TField;

/// The room for columns; what a usual window has while the grid isn't shown yet.
int LatimeUtila(const TDBGrid& grid);

/// As the field needs, within what the grid has room for.
int LatimeImplicitaColoana(const TField* field, const TDBGrid& grid);
