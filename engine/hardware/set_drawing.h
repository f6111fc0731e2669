#pragma once

#include "engine/hardware/set_layout.h"

class TDataSet;

/// The articles drawn apart, as if their sash were larger.
struct THardwareExplosion {
    int LungExplozie = 0; ///< by how many millimetres; 0 for none
    TPointD SashSize = {};
    TPointD CentruGreutate = {};
};

struct THardwareDrawingOptions {
    bool OpensInward = true;
    /// The order's drawings of locking points, by "Cod". Without them none is drawn.
    TDataSet* DetaliiBlocatori = nullptr;
    int NrCrtArticolMarcat = -1; ///< the row to highlight
    THardwareExplosion Explosion = {};
};

/// Draws a set that was laid out, and answers the locking points of the articles that this view
/// sees. A view of another kind than 1 to 4 sees none.
TArrayOfTBlocator DeseneazaSetFeronerie(const THardwareView& view, const THardwareLayout& layout,
                                        const THardwareDrawingOptions& options = {});
