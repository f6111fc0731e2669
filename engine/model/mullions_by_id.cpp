/*
 * Finds mullions and the openings beside them by the identifier of the mullion's bar. A lookup
 * scans the window's openings for the one that is divided by the mullion; the neighbours are found
 * the other way round, as openings that have this bar on the facing side. Results point into the
 * window and are not owned by the caller.
 */
#include "engine/model/mullions_by_id.h"

namespace {

/// Of those that have the mullion as their bar at a position: the least deep, then the longest.
TOchi* SmallestOpeningAt(const TFereastraUsa& window, int idBandou, TPozitieProfilSDSJ position) {
    // An unknown mullion has length 0, so this also ends the search for identifiers that don't
    // exist.
    if (LungimeAxBandouDupaID(window, idBandou) <= 0)
        return nullptr;
    const bool isUpright = position == ppSt || position == ppDr;
    // Depth is measured across the mullion and length along it, so an upright one takes width as
    // depth.
    const auto depth = isUpright ? &TOchi::FWidth : &TOchi::FHeight;
    const auto length = isUpright ? &TOchi::FHeight : &TOchi::FWidth;
    TOchi* best = nullptr;
    for (TOchi* opening : window.FOchiuri) {
        if (opening->ProfilLatura(position).IDUnicProfil != idBandou)
            continue;
        // Depths within 0.1 count as equal: at 500.05 against 500, the longer opening wins.
        const bool isAsDeep = best && std::abs(opening->*depth - best->*depth) <= 0.1;
        if (!best || (isAsDeep ? opening->*length > best->*length : opening->*depth < best->*depth))
            best = opening;
    }
    return best;
}

} // namespace

double LungimeAxBandouDupaID(const TFereastraUsa& window, int idBandou) {
    const std::optional<TBandouSort> mullion = BandouDupaID(window, idBandou);
    if (!mullion)
        return 0;
    if (const TImpartLat* line = mullion->PImpLat())
        return line->LungAx();
    // Without a dividing line of its own, the mullion spans the whole opening that it divides.
    return mullion->Ochi->FImpartire == imVERTICAL ? mullion->Ochi->FHeight : mullion->Ochi->FWidth;
}

std::optional<TBandouSort> BandouDupaID(const TFereastraUsa& window, int idBandou) {
    for (TOchi* opening : window.FOchiuri)
        if (const int index = IndexBandou(*opening, idBandou); index >= 0)
            return TBandouSort{opening, index};
    return std::nullopt;
}

TImpartLat* ImpartLatBandou(const TFereastraUsa& window, int idBandou) {
    const std::optional<TBandouSort> mullion = BandouDupaID(window, idBandou);
    return mullion ? mullion->PImpLat() : nullptr;
}

TOchi* OchiSusBandou(const TFereastraUsa& window, int idBandou) {
    // The opening above has the mullion as its bottom bar, hence the opposite position; the next
    // three work alike.
    return SmallestOpeningAt(window, idBandou, ppJos);
}

TOchi* OchiJosBandou(const TFereastraUsa& window, int idBandou) {
    return SmallestOpeningAt(window, idBandou, ppSus);
}

TOchi* OchiStBandou(const TFereastraUsa& window, int idBandou) {
    return SmallestOpeningAt(window, idBandou, ppDr);
}

TOchi* OchiDrBandou(const TFereastraUsa& window, int idBandou) {
    return SmallestOpeningAt(window, idBandou, ppSt);
}

int IndexBandou(const TOchi& opening, int idUnicProfil) {
    // The index follows the order of ProfileBandouri, and -1 means that this opening isn't divided
    // by the bar.
    const std::vector<const TProfil*> profiles = opening.ProfileBandouri();
    const auto found = std::ranges::find(profiles, idUnicProfil, &TProfil::IDUnicProfil);
    return found == profiles.end() ? -1 : int(found - profiles.begin());
}
