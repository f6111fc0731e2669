#pragma once

class TDBGrid;
class TField;

/// As the field needs, within what the grid has room for.
int LatimeImplicitaColoana(const TField* field, const TDBGrid& grid);
