/*
 * Wraps changes to a window in the host's undo steps and refreshes, and rebuilds it after a change
 * of profile. The hooks are called through CallHook, or tested first, because a host may leave
 * them empty.
 */
#include "engine/editing/host_hooks.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/model/window.h"
#include "engine/operations/change/change_messages.h"
#include "engine/operations/change/colour/colour_change.h"

void RefreshHost(const TVariabile_DefOchiuri& state) {
    CallHook(state.DesenPaintBoxRefresh);
    CallHook(state.FormProprietati_RefaceProprietatiFer, false);
}

bool ChangeOrUndo(const TVariabile_DefOchiuri& state, const QString& caption,
                  const std::function<bool()>& change) {
    // Must come before the change, as the host has to keep the window as it was.
    CallHook(state.UndoRedo_RetineFerUsaSelPentruUndo, caption);
    bool isChanged = false;
    try {
        isChanged = change();
    } catch (...) {
        CallHook(state.UndoRedo_UndoFerUsaSel);
        throw;
    }
    if (!isChanged)
        CallHook(state.UndoRedo_UndoFerUsaSel);
    return isChanged;
}

TFereastraUsa* RebuildForProfile(TFereastraUsa& window, TStringTreeNode& messages) {
    const TOVEngineBase& engine = window.FOVEng;
    // Emptied first, so that messages of an earlier operation aren't shown with these.
    engine.VarOV().Mesaje.Clear();
    TFereastraUsa* current = SchimbareProfilFerUsa(window, &messages);
    if (const auto& show = engine.VarDefO().FAfiseazaMesajeTree; show && messages.HasChildren()) {
        FileMessages(engine.VarOV().Mesaje, messages);
        show(false);
    }
    return current;
}
