#pragma once

#include "engine/model/fwd.h"
#include "engine/records/side_profile.h"

struct TAccesoriu;

/// After any change of the outline, the additional profiles or their joints: the corners of every
/// bar, how far they reach, and a window's total size. A panel follows.
void Recalculeaza(TProfileSupPeLaturi& additions);

/// The accessory that a straight, level bar of a window stands for, such as a ventilation grille.
const TAccesoriu* AccesoriulGrilei(const TObjComanda& owner, const TProfilSupLatura& bar);

// Edits, which recalculate. Bars count from 1.

/// A lip, and an accessory that still exists, go only with `stergeOriceTip`.
bool Delete(TProfileSupLatura& list, int index, bool stergeOriceTip);
void DeleteAll(TProfileSupLatura& list);
/// Of a window or a panel: the bars that stand for accessories which are gone.
void StergePrSupCaAccDacaAccNuMaiExista(TObjComanda& item);
void SetSpreInterior(TProfileSupPeLaturi& additions, bool value);
void CopiazaProfileSupLatura(TProfileSupPeLaturi& additions, const TFormaNereg& source,
                             bool genereazaIDUnicProfil);
