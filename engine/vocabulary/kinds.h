#pragma once

#include "engine/records/profile.h"

class TOVTrsStringsV2;

// Kinds of profiles, fillings, joints and installations, and the texts that stand for them.

TTipProfilSimplu TipProfilSimplu(const QString& profileType);
TTipProfilSimplu TipProfilSimpluConsDeb(const TProfil& profile);

QString TipGeamCaText(const TOVTrsStringsV2& rs, TTipGeam kind);

/// How a window's corners are welded. Files and scripts hold the numbers.
enum TCornerKind { PlainCorner, CornerLikeWood, CornerNotDeburred };
QString TipImbColtCaText(const TOVTrsStringsV2& rs, int kind);

QString InaltimeMontajToStr(TInaltimeMontaj height);
TInaltimeMontaj StrToInaltimeMontaj(const QString& text); ///< the greatest for an unknown text

/// Makes it an additional profile that is yet to be chosen.
void InitializeazaProfilSup(TProfilSup& added);
