#pragma once

#include "platform/data/dataset.h"

/// Writes what a user typed into the current row. A row that wasn't being edited is posted at once,
/// or left as it was when that fails.
void EnterText(TField& field, const QString& text);
