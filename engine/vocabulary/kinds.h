#pragma once

#include "engine/records/profile.h"

class TOVTrsStringsV2;

// Kinds of profiles, fillings, joints and installations, and the texts that stand for them.

TTipProfilSimplu TipProfilSimplu(const QString& profileType);
TTipProfilSimplu TipProfilSimpluConsDeb(const TProfil& profile);

QString TipGeamCaText(const TOVTrsStringsV2& rs, TTipGeam kind);
/// 0 a plain corner, 1 one that looks like wood, 2 one that isn't deburred.
QString TipImbColtCaText(const TOVTrsStringsV2& rs, int kind);

QString InaltimeMontajToStr(TInaltimeMontaj height);
TInaltimeMontaj StrToInaltimeMontaj(const QString& text); ///< the greatest for an unknown text

/// Makes it an additional profile that is yet to be chosen.
void InitializeazaProfilSup(TProfilSup& added);
