#pragma once

#include "engine/rules/links/link_requests.h"

class TConsumptionRun;

/// A piece of a profile. Its length counts where the cut list doesn't tell one.
struct TProfilePiece {
    TProfileLinks Bar; ///< without its tables and its steel's length
    double ExtraLength = 0;
    int NrTermopan = 0;            ///< of a bead: the glass that it holds
    bool IsDeliveredByRow = false; ///< its row says whether it comes mounted on the window
};

/// The profile, its paint and its steel, each with what its link list adds.
void AdaugaProfilInConsum(TConsumptionRun& run, TProfilePiece piece);

/// What the joint at the side's start adds.
void ConsumImbinareColt(TConsumptionRun& run, TLatura& side);

/// An article of the series' profiles that has one price for all colours: a steel, a gasket.
struct TPlainProfile {
    QString Cod;
    QString NamedAs = {}; ///< in messages; without it, by its code and variant
    bool IsByTheMetre = true;
};
/// With its link list, for the place, pieces and length of `bar`. False when there is no such code.
bool AddPlainProfile(TConsumptionRun& run, const TPlainProfile& article, TProfileLinks bar);
