#pragma once

#include "engine/model/window.h"

// A welder with heads to spare welds, with a frame's corners, the mullions that cross that frame.

/// Whether a mullion of this opening runs from one side of the frame to the opposite one.
bool BandouPrinsPeAmbelePartiAleRamei(TPozitieProfil pozBnd, const TOchi& ochiBnd,
                                      const TRama& frame, bool inclusivPrag);

using TArrayOfTBandouSelectat = std::vector<TBandouSelectat>;

/// Level and upright mullions, in the order of the window's openings.
struct TBandouriSudabile {
    TArrayOfTBandouSelectat Oriz;
    TArrayOfTBandouSelectat Vert;
};

TBandouriSudabile CautaBandouriSudabile(const TFereastraUsa& window); ///< all that cross a frame
/// Those that the welder takes, by the engine's current settings for it.
TBandouriSudabile CautaBandouriSudabileConformSetariCNC(const TFereastraUsa& window);
/// All that cross this frame, also to its threshold. Their IndexRama is 0.
TBandouriSudabile CautaBandouriInRamaDreptunghiulara(const TRama& frame);
