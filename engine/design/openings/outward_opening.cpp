#include "engine/design/openings/outward_opening.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"

bool Ccv_DeschidereExteriorPermisaInOchi(const TOchi& opening) {
    const auto fillsOuterFrame = [](const TOchi* root) {
        return root && root->FParinteRama && !root->FParinteRama->FParinteOchi;
    };
    if (fillsOuterFrame(&opening))
        return true;
    if (fillsOuterFrame(opening.FParinteOchi) && opening.FParinteOchi->FOchiuri.size() == 2 &&
        (RO_ProfilStulp(opening.ProfilSt().TipProfil) ||
         RO_ProfilStulp(opening.ProfilDr().TipProfil)))
        return true;

    const TSetariOV& settings = opening.FOVEng.SetariOV();
    const QString& series = opening.FParinteFereastraUsa->FSerieProfile;
    return !settings.Read_PermiteDescExtDoarInToc(series) ||
           settings.Read_PermiteDescExtDoarInTocSauFaraOchiFix(series);
}
