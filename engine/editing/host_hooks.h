#pragma once

#include "engine/model/model_state.h"

#include <utility>

/// A host needn't have any of its hooks.
template <class THook, class... TArguments>
void CallHook(const THook& hook, TArguments&&... arguments) {
    if (hook)
        hook(std::forward<TArguments>(arguments)...);
}

/// Has the drawing and the window's properties shown anew.
void RefreshHost(const TVariabile_DefOchiuri& state);

/// Records a step to undo, and takes it back when the change answers false or raises.
bool ChangeOrUndo(const TVariabile_DefOchiuri& state, const QString& caption,
                  const std::function<bool()>& change);

/// Builds a window anew after one of its profiles was changed, and has the host show what is said
/// about that, beginning with `messages`. Answers the one that stands in its place; none when it
/// stays.
TFereastraUsa* RebuildForProfile(TFereastraUsa& window, TStringTreeNode& messages);
