/*
 * Tells which way sashes open, for a window from those right in its outer frame, for a panel from
 * its included windows, and for a door from its lowest sash. Whether a sash may open outward
 * depends on its place in the tree first, and on the series settings only if the place doesn't
 * settle it.
 */
#include "engine/design/openings/outward_opening.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/vocabulary/profile_types.h"

namespace {

// False for both directions when no such sash exists, and true for both when a window mixes them,
// so one answer doesn't imply the other.
bool HasSashInOuterFrame(const TFereastraUsa& window, bool inwards) {
    return FirstThat(window.FOchiuri, [inwards](const TOchi& opening) {
        return opening.EOchiCuCcv() && opening.EOchiInToc() &&
               opening.FDeschidereInterior == inwards;
    });
}

} // namespace

bool Ccv_DeschidereExteriorPermisaInOchi(const TOchi& opening) {
    if (EOchiulTocului(opening))
        return true;
    const TOchi* parent = opening.FParinteOchi;
    if (parent && EOchiulTocului(*parent) && parent->FOchiuri.size() == 2 &&
        (RO_ProfilStulp(opening.ProfilSt().TipProfil) ||
         RO_ProfilStulp(opening.ProfilDr().TipProfil)))
        return true;

    const TSetariOV& settings = opening.FOVEng.SetariOV();
    const QString& series = opening.FParinteFereastraUsa->FSerieProfile;
    // Anywhere else the series decides: the first setting restricts outward sashes to the outer
    // frame, and the second lifts that restriction here.
    return !settings.Read_PermiteDescExtDoarInToc(series) ||
           settings.Read_PermiteDescExtDoarInTocSauFaraOchiFix(series);
}

bool AreDeschidereExtInToc(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return FirstThat(panel->FerestreUsi(), [](const TFereastraUsa& window) {
            return window.InclusInComanda() && AreDeschidereExtInToc(window);
        });
    return HasSashInOuterFrame(AsWindow(item), false);
}

bool AreDeschidereIntInToc(const TFereastraUsa& window) {
    return HasSashInOuterFrame(window, true);
}

bool EsteUsaCuDeshidereExt(const TObjComanda& item) {
    if (AsPanel(item) || !EsteUsaDeOriceTip(AsWindow(item)))
        return false;
    const TFereastraUsa& door = AsWindow(item);
    const auto reachesFloor = [&](const TOchi& opening) {
        return opening.EOchiCuCcv() &&
               opening.ProfilJos().IDUnicProfil == door.FToc->ProfilJos().IDUnicProfil;
    };
    // The flag makes the door an outward one only while no sash stands on the bottom bar of the
    // outer frame; otherwise the sashes decide.
    if (door.FCreataCaFiindCuDeschidereExterior && !FirstThat(door.FOchiuri, reachesFloor))
        return true;
    const std::vector<TRama*> sashes = door.Cercevele();
    // Bottom grows downwards, so the largest belongs to the lowest sash. Without a sash the answer
    // is false.
    return !sashes.empty() &&
           !(*std::ranges::max_element(sashes, {}, &TRama::Bottom))->DeschidereInterior();
}
