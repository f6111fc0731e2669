#pragma once

#include "engine/catalogue/table_kinds.h"
#include "platform/data/field_defs.h"

// The columns of the catalogue's tables, as new ones are made. Tables from a supplier may have
// more, and older ones fewer. A mark is a text of one letter: "X" or empty. Lengths are in
// millimetres, but for those of bars (LungBara…), which are in metres.

/// None for tabScriptFeronerie.
TFieldDefs CatalogueColumns(TTabelBazaDate kind);

/// The columns of any table of the catalogue by its file's name, also of those that have no kind.
/// A series' tables are known by the ends of their names. None for an unknown table.
TFieldDefs CatalogueColumns(const QString& fileName);

/// The columns of the table that a blob column of that name holds; none for other columns.
TFieldDefs NestedTableColumns(const QString& columnName);
