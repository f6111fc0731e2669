#pragma once

#include "engine/core/seams/script_values.h"
#include "engine/model/fwd.h"

// Parts of `Val` that are also set by themselves.
void TellTypeAndColourCodes(TScriptValues& val, const TProfil& profile);
void TellColourNames(TScriptValues& val, const TCuloareSimplu& colour);
bool OpensOutward(const TFereastraUsa& window); ///< or was made to, and has no sash yet
