#pragma once

#include "engine/drawing/dimension_edits.h"
#include "engine/model/fwd.h"

// What the user does in the boxes on the drawing of a window, which is the selected one of its
// order or panel. Through the host's hooks (model_state.h) each edit records a step to undo, takes
// it back when it fails, and has the drawing and the properties shown anew. The window may be
// replaced then, and the edits of its drawing are gone: so an edit is taken by value.

/// Enter was pressed on a value: millimetres, or the degrees of a mullion's angle.
void ApplyEdit(TFereastraUsa& window, TEditCota edit, double value);

/// The code of a bar was clicked. The user chooses another profile for it in the dialog of the hook
/// GetFormSelectieSchimbareProfil.
void EditProfile_OnClick(TFereastraUsa& window, TEditCota edit);

/// The button of a glazing bar's margin was clicked: that end goes back to the next bar across it.
void EditMargButtonClick(TFereastraUsa& window, TEditCota edit);
