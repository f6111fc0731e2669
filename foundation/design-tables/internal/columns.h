#pragma once

#include "foundation/schema/table.h"

// Groups of columns that several tables have alike.

/// Profile series, colours, arches, and whether there are irregular shapes and door hardware.
void AddColours(TTableDef& table);
/// Names of the accessories, hardware, mounting and options that occur.
void AddGroups(TTableDef& table);
/// Doc1 to Doc10.
void AddDocuments(TTableDef& table);
/// A profile's colour, whole and in its parts.
void AddProfileColour(TTableDef& table);

/// A table that gives out numbers: a row with a fresh unique text as ID is inserted, and its number
/// read back.
TTableDef CounterTable(const QString& name, const QString& counter);
