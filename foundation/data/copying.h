#pragma once

#include "platform/data/client_dataset.h"

/// Columns and all rows become the source's, whatever its filter shows. Whether the target logs
/// changes stays.
void CopiazaCDS(TClientDataSet& target, const TClientDataSet& source);

/// Columns become the source's, and rows those that its filter shows.
void CopiazaStructuraSiDateCDS(TClientDataSet& target, TDataSet& source);

/// The target keeps its columns; its rows become the source's, field by field of the same name.
void CopiazaInregistrariDupaNume(TClientDataSet& target, TDataSet& source);
