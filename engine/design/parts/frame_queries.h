#pragma once

#include "engine/model/frame.h"

// For its sides, corners and glass, ask its root opening: opening_queries.h, opening_glass.h.

int IndexRama(const TRama& frame);         ///< in its window's list; −1 when it isn't there
int NrRamaInListaRame(const TRama& frame); ///< in reading order, as the consumption names it

// The chord of a side, outside
double LungAproxProfilLaturaNr(const TRama& frame, int nr);
double LungAproxProfilPozitie(const TRama& frame, TPozitieProfilSDSJ side);

int SertarBnd(const TRama& frame); ///< the drawer of its first mullion; 0 without one

/// The side of a shaped sash that lies along a side of the opening around it.
TLatura* LaturaCcvDupaLaturaToc(const TRama& sash, const TLatura& laturaToc);
