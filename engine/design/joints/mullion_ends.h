#pragma once

#include "engine/model/window.h"

// Where a mullion stands and what it meets, with or without a shape. End 1 of an upright one is its
// top, and that of a level one its right end.

/// Places in a shape are computed. Within this a length meets a limit exactly.
inline constexpr double ComputingNoise = 1e-6;

/// Its Y if it is level, else its X.
inline double AxisOfMullion(const TBandouSort& mullion, TPozitieProfil direction) {
    if (const TImpartLat* line = mullion.PImpLat())
        return direction == ppORIZONTAL ? line->P1.Y : line->P1.X;
    return direction == ppORIZONTAL ? mullion.Ochi1()->Bottom() : mullion.Ochi1()->Right();
}

/// The bars at end 1 and end 2. Only a mullion of a shape can be diagonal.
inline std::array<const TProfil*, 2> BarsAtEnds(const TBandouSort& mullion,
                                                TPozitieProfil direction) {
    const TOchi& opening = *mullion.Ochi;
    if (direction == ppVERTICAL)
        return {&opening.ProfilSus(), &opening.ProfilJos()};
    if (const TImpartLat* line = mullion.PImpLat(); line && direction == ppDIAGONAL)
        return {&line->Profil1(), &line->Profil2()};
    return {&opening.ProfilDr(), &opening.ProfilSt()};
}
