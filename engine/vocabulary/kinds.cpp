/*
 * Translates between stored values and the program's kinds: profile types to simple kinds,
 * fillings and corner joints to translated texts, mounting heights to fixed texts and back. The
 * functions keep no state; translated texts come from the message object passed in.
 * InitializeazaProfilSup stands apart and resets a record in place.
 */
#include "engine/vocabulary/kinds.h"

#include "engine/vocabulary/profile_types.h"
#include "foundation/translation/messages.h"

TTipProfilSimplu TipProfilSimplu(const QString& profileType) {
    using enum TTipProfilSimplu;
    static constexpr std::pair<bool (*)(const QString&), TTipProfilSimplu> families[] = {
        {RO_ProfilToc, Toc},
        {RO_ProfilPrag, Prag},
        {RO_ProfilCcv, Ccv},
        {RO_ProfilBandou, Bandou},
        {RO_ProfilStulp, Stulp},
        {RO_ProfilOtel, Otel},
        {RO_ProfilLacrimar, Lacrimar},
        {RO_ProfilAdausToc, AdausToc},
        {RO_ProfilImbinare, Imbinare},
        {RO_ProfilSipca, Bagheta},
        {RO_ProfilSupSipca, SupBagheta},
        {RO_ProfilSprosInt, SprosInt},
        {RO_ProfilSprosExt, SprosExt}};
    // No type belongs to two of these families, so their order doesn't matter. "CerceveaBandou"
    // belongs to none and gives Nedeterminat.
    for (const auto& [belongs, kind] : families) {
        if (belongs(profileType))
            return kind;
    }
    return Nedeterminat;
}

TTipProfilSimplu TipProfilSimpluConsDeb(const TProfil& profile) {
    return TipProfilSimplu(profile.TipProfilConsDeb);
}

// The list follows the numbers of TTipGeam; a number outside it gives the empty text.
QString TipGeamCaText(const TOVTrsStringsV2& rs, TTipGeam kind) {
    return QStringList{rs.rsTermopan, rs.rsPanel, rs.rsGol, rs.rsLameleObloane}.value(int(kind));
}

QString TipImbColtCaText(const TOVTrsStringsV2& rs, int kind) {
    return QStringList{rs.rsTipImbColt_Simpla, rs.rsTipImbColt_TehnoHFL,
                       rs.rsTipImbColt_NoDeburring}
        .value(kind);
}

QString InaltimeMontajToStr(TInaltimeMontaj height) {
    if (height == inm0_8m)
        return "0 - 8m";
    return height == inm8_20m ? "8 - 20m" : "20 - 100m";
}

// Compares with what InaltimeMontajToStr writes, so both directions change together.
TInaltimeMontaj StrToInaltimeMontaj(const QString& text) {
    for (const TInaltimeMontaj height : {inm0_8m, inm8_20m}) {
        if (text == InaltimeMontajToStr(height))
            return height;
    }
    return inm20_100m;
}

void InitializeazaProfilSup(TProfilSup& added) {
    added.swVizibil = true;
    added.LivrarePeFer = false;
    added.Profil.Cod.clear();
    added.Profil.C_Bandou1 = added.Profil.C_Bandou2 = 0;
}
