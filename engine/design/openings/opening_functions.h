#pragma once

#include "engine/core/seams/rules.h"
#include "engine/functions/colours.h"
#include "engine/model/fwd.h"

#include <optional>

// Glass

struct TGreutateTermopane {
    int GreutateTotalGrame = 0;
    double GreutateKgPerMP = 0; ///< of the panes that have a weight
};
/// Of all glass from this opening down, by the catalogue where that knows it.
TGreutateTermopane GreutateTermopane(TOchi& opening);

/// The most millimetres of glass in one unit; by the weight where none tells.
int GrosimeMaxSticla(TOchi& opening);

/// Gives an opening the glazing bars of another, scaled to its size. Bars along an edge stay there.
void CopiazaSprosuri(TOchi& target, const TOchi& source);

// Profiles

TLocBagheta LocBagheta(const TOchi& opening); ///< for DeterminaCulBazaBaghetaIntExt

/// Whether a profile changes its inner and outer faces in a window whose frame is turned, or isn't.
bool InverseazaProfilIntExt(const TProfil& profile, bool windowIsInverted, const TOchi* opening);

/// The steels of a bar of `place.Ochi`: from the order's cut list, or else by the link rules.
TArrayOfTCodOtelDXF ArmaturiProfil(TProfil profile, const TLocProfil& place);

/// The name of the first window that has both an outward sash and a fixed light in its outer frame,
/// although its series forbids that.
std::optional<QString> AreCCVDescExtSiOchiFixInTocSiNuEstePermis(const TComandaCFU& order);
