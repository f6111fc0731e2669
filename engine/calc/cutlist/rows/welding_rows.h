#pragma once

#include "engine/calc/cutlist/rows/run.h"
#include "engine/model/opening.h"

/// An outer frame, a sash, or a frame that an accessory's script asks for.
struct TRamaDeSudat {
    const TRama* Rama = nullptr; ///< none for a script's
    TSideProfiles Profile;
    double DimX = 0; ///< its width, without what melts
    double DimY = 0;
    int NrCercevea = 0; ///< of an outer frame: how many sashes it has
    int NrBuc = 0;
    TSertarePiesa Sertare;
    QString CodMasina = {};
};

/// Appends its row to the welding list, or one for each copy. Its top profile becomes the one in
/// hand.
void AdaugaRamaLaListaSuduri(TCutListRun& run, const TRamaDeSudat& frame);

void AdaugaEticheteGoaleLaInceput(TCutListRun& run, int count);
