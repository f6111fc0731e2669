#pragma once

#include "engine/model/window.h"

#include <optional>

class TStringTreeNode;

/// What is to differ in a window that is built anew. With neither, it follows the division lines
/// that it has, which the caller may have moved.
struct TSizeChange {
    const TFormaNereg* FormaModif = nullptr; ///< its new outline, with the profiles
    /// A point for the axis of its selected mullion, in its own millimetres.
    std::optional<TPointD> MiscaBandouLa = {};
};

/// The window at another size or with another outline. Mullions keep their places in proportion to
/// their frame, and sashes get the hardware for their new size. The old window and its order stay
/// as they are. None when it is refused, mostly with the reason under `messages`, which may be
/// null.
std::unique_ptr<TFereastraUsa>
SchimbaDimFerUsa(const TFereastraUsa& window, const TSizeChange& change, TStringTreeNode* messages);

/// How the selected side of an outline is to run.
struct TNewSide {
    TPointD P1;
    TPointD P2;
    double HBolta = 0;
    int DirBolta = 0;
};

/// An outline for SchimbaDimFerUsa. Its bounding box starts at (0, 0).
std::unique_ptr<TFormaNereg> FormaNeregNoua(const TFormaNereg& outline, const TNewSide& selected);
