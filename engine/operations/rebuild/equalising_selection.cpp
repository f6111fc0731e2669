/*
 * Finds out which opening a click adds to, or removes from, the group that is to be equalised. In
 * a rectangular window this is a sibling of the selected opening. In a shaped one the click's
 * direction from the selected opening is determined first, and then the opening there that lies
 * between the same two bars. Both ways may first move the selection itself outwards, from a sash
 * to the opening that holds it.
 */
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/hit_tests.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/operations/rebuild/equalising.h"

namespace {

bool HasSiblings(const TOchi* opening) {
    return opening && !EOchiulTocului(*opening);
}

/// A sash takes part as the opening that holds it.
TOchi* SelectHolderOfSash(TFereastraUsa& window) {
    // SelecteazaOchiParinte changes the window's selection at each step, so the climb remains in
    // effect after the return.
    TOchi* selected = window.OchiSelectat();
    while (selected && selected->HolderOfSash())
        selected = SelecteazaOchiParinte(window);
    return selected;
}

/// Straight across which of the shape's level or upright sides the point lies.
TPozitieProfilSDSJ SideTowards(const TFormaNereg& shape, const TPointD& point) {
    // For an upright left side at X = 600 from Y = 0 to 1400, the point (300, 700) gives ppSt,
    // while (300, 1500) lies past its end and does not. A point inside the shape gives ppNu, as
    // does one reached only across a slanted side.
    const auto faces = [&](const TLatura* side, double TPointD::*along) {
        if (!side)
            return false;
        const double start = side->P1().*along, end = side->P2().*along;
        return point.*along >= std::min(start, end) && point.*along <= std::max(start, end);
    };
    if (const TLatura* side = shape.LaturaDreaptaVerticalaSt();
        faces(side, &TPointD::Y) && point.X < side->FX)
        return ppSt;
    if (const TLatura* side = shape.LaturaDreaptaVerticalaDr();
        faces(side, &TPointD::Y) && point.X > side->FX)
        return ppDr;
    if (const TLatura* side = shape.LaturaDreaptaOrizontalaSus();
        faces(side, &TPointD::X) && point.Y < side->FY)
        return ppSus;
    if (const TLatura* side = shape.LaturaDreaptaOrizontalaJos();
        faces(side, &TPointD::X) && point.Y > side->FY)
        return ppJos;
    return ppNu;
}

/// The smallest opening around the point that runs between the same two bars as the selected one.
TOchi* OpeningInLineWith(TOchi& selected, TPozitieProfilSDSJ direction, const TPointD& point) {
    // Neighbours in a row must share the top and bottom bars, those in a column the left and right
    // ones. Collinear bars along the largest parent's side count too, so a neighbour may border on
    // another piece of the same line.
    const bool isRow = direction == ppSt || direction == ppDr;
    const auto sharesBar = [&](const TOchi& opening, TPozitieProfilSDSJ side) {
        const TOchi& whole = *ParinteOchiCelMaiMareCuLaturaComunaDupaPoz(selected, side);
        return std::ranges::count(PrLatColiniare_IDUnicProfil(whole, side),
                                  opening.ProfilLatura(side).IDUnicProfil) > 0;
    };
    const TFereastraUsa& window = *selected.FParinteFereastraUsa;
    TOchi* candidate = window.OchiDupaNr(NrOchiNeimpartitLaPunct(window, point));
    // Climbs from the undivided opening at the point until both bars fit; without such an opening
    // the result is null.
    while (candidate && !(sharesBar(*candidate, isRow ? ppSus : ppSt) &&
                          sharesBar(*candidate, isRow ? ppJos : ppDr)))
        candidate = candidate->OpeningAbove();
    return candidate;
}

} // namespace

bool SelecteazaOchiuriPtEgalizare(TFereastraUsa& window, const TPointD& point) {
    if (!HasSiblings(window.OchiSelectat()))
        return false;
    SelectHolderOfSash(window);
    const std::vector<int>& picked = window.FSelection.OchiuriSel;
    if (window.FormaNereg())
        return SelecteazaOchiPtEgalizareFormaN(window, point) > 0 && picked.size() >= 2;
    const int sibling = NrOchiFrateLaPunct(window, point);
    if (sibling < 0)
        return false;
    OchiuriSel_SelectSauDeselect(window, sibling);
    // The pick is a toggle, so the list tells whether the sibling came in or went out.
    return std::ranges::count(picked, sibling) > 0;
}

int SelecteazaOchiPtEgalizareFormaN(TFereastraUsa& window, const TPointD& point) {
    // Each round climbs out of a sash.
    for (TOchi* selected; HasSiblings(selected = SelectHolderOfSash(window));) {
        const TPozitieProfilSDSJ direction =
            selected->FormaNereg() ? SideTowards(*selected->FormaNereg(), point) : ppNu;
        if (direction == ppNu)
            break;
        TOchi* whole = OchiParinteCuProfilulOriginalDupaPozitieSiID(
            window, direction, selected->ProfilLatura(direction).IDUnicProfil);
        if (!whole)
            break;
        // The selection widens to the whole opening along that bar, and stays so even if no
        // neighbour is found and −1 is returned.
        if (whole != selected)
            SetOchiSel(window, whole->FNrOchi);
        if (whole->FParinteRama)
            continue;
        const TOchi* found = OpeningInLineWith(*whole, direction, point);
        if (!found || found->IsChild(whole))
            break;
        OchiuriSel_SelectSauDeselect(window, found->FNrOchi);
        return found->FNrOchi;
    }
    return -1;
}
