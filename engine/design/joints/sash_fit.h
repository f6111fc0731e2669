#pragma once

#include "engine/model/opening.h"

// How a sash sits in the opening that holds it. InsetOfSash (model/side_corners.h) tells how far it
// laps over the bars around it.

/// The four bars of a sash, to be changed.
struct TSashBars {
    TProfil& St;
    TProfil& Sus;
    TProfil& Dr;
    TProfil& Jos;
};
/// Gives a sash the extra air gaps that its series asks for: a fixed one when it is new, and what
/// it needs to swing clear of the opening.
void ModificaC_LuftSupCcv(const TOchi& opening, TModDeschidere tipDeschidere, bool seCreazaCcv,
                          const TSashBars& bars);

/// How far inside each edge of a rectangular opening its sash begins.
struct TDecalajeCercevea {
    double St = 0;
    double Sus = 0;
    double Dr = 0;
    double Jos = 0;
};
TDecalajeCercevea CalculeazaDecalajeCercevea(const TOchi& opening, const TSashBars& bars);

/// What is left of a length for the drip bar of the sash in an opening. It stands back from the
/// frame or mullion at each end, and at a French mullion by as much as its leaf asks for.
double AjusteazaLungimeLacrimarPeDescInactiva(const TOchi& ochiToc, double lung,
                                              const TProfil& lacrimar);
/// How long that bar is, which spans the light at the bottom.
double LengthOfDripBar(const TOchi& ochiToc, const TProfil& lacrimar);

/// Whether the sash of an opening lies within its rebate, and has light between its own bars.
bool HasRoomForItsSash(const TOchi& opening);
