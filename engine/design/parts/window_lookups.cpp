/*
 * Searches the openings, frames and mullions of a window by number, by property or by profile
 * identifier. The pointers lead to the window's own parts, so writing through them changes the
 * window even though it is passed as const. Where a search stops at the first match, the order of
 * its list decides: FOchiuri and FRame are taken as stored, while RameSort(), BandouriSort() and
 * OchiuriCuCcvSort() supply a sorted order.
 */
#include "engine/design/parts/window_lookups.h"

#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/reading_order.h"
#include "engine/vocabulary/sides.h"

namespace {

bool ShapeHasBar(const TOchi& opening, int idProfil) {
    return opening.FFormaNereg && opening.FFormaNereg->AreIDUnicProfil(idProfil);
}

// Goes depth first: the whole subtree of one child comes before the next child.
void AppendWithChildren(TOchi& opening, std::vector<TOchi*>& openings) {
    openings.push_back(&opening);
    for (TOchi* child : opening.Ochiuri())
        AppendWithChildren(*child, openings);
}

// Frames without a shape are passed over. If two frames know the identifier, the first in the
// caller's order wins.
TLatura* SideOfFrames(const std::vector<TRama*>& frames, int idProfil) {
    for (const TRama* frame : frames)
        if (const TFormaNereg* shape = frame->FormaNereg())
            if (TLatura* side = shape->LaturaDupaIDProfil(idProfil))
                return side;
    return nullptr;
}

/// The last opening that has no less of the bar than those before it, and is shallower than they.
TOchi* ShapedOpeningAlongWholeBar(const TFereastraUsa& window, TPozitieProfilSDSJ position,
                                  int idProfil) {
    TOchi* found = nullptr;
    // Zero length and the largest int as depth let the first matching side through.
    double length = 0, depth = std::numeric_limits<int>::max();
    // Depth is the length of the neighbouring side LDr(). A candidate must be at least as long and
    // strictly shallower: after one of 1500 by 600, one of 1500 by 400 replaces it, but one of
    // 1600 by 700 does not. Of equal ones the first stays.
    const auto isBetter = [&](const TLatura& side) {
        return side.FProfil.IDUnicProfil == idProfil &&
               (position == ppNu || side.PozitieProfil() == position) && side.Length() >= length &&
               side.LDr()->Length() < depth;
    };
    for (TOchi* opening : window.FOchiuri) {
        // Each opening must have a shape by now; the only call is made for a window that has one.
        if (const TLatura* side = FirstThat(opening->FFormaNereg->Laturi(), isBetter)) {
            found = opening;
            length = side->Length();
            depth = side->LDr()->Length();
        }
    }
    return found;
}

} // namespace

int CautaNrUltimuluiOchi(const TFereastraUsa& window) {
    int last = 0;
    for (const TOchi* opening : window.FOchiuri)
        last = std::max(last, opening->FNrOchi);
    return last;
}

std::vector<TOchi*> OchiuriPrinParcurgereRecursiva(const TFereastraUsa& window) {
    std::vector<TOchi*> openings;
    // Relies on the first opening in the list being the root; what cannot be reached from it
    // through Ochiuri() is left out.
    if (!window.FOchiuri.empty())
        AppendWithChildren(*window.FOchiuri.front(), openings);
    return openings;
}

// An opening that is divided without a shape has no division lines and is not listed.
std::vector<TOchi*> OchiuriImpartite(const TFereastraUsa& window) {
    return AllThat(window.FOchiuri, [](const TOchi& opening) {
        return opening.FFormaNereg && !opening.FFormaNereg->FDimImpartLat.empty();
    });
}

std::vector<TOchi*> OchiuriCuCercevea(const TFereastraUsa& window) {
    return AllThat(window.FOchiuri, &TOchi::EOchiCuCcv);
}

std::vector<TOchi*> OchiuriCuGeam(const TFereastraUsa& window) {
    return AllThat(window.FOchiuri, EOchiCuGeamDimPeste0mm);
}

std::vector<TOchi*> OchiuriAvandProfilCuIDSiCcv(const TFereastraUsa& window, int idUnicProfil) {
    return AllThat(OchiuriCuCcvSort(window),
                   [&](const TOchi& opening) { return ShapeHasBar(opening, idUnicProfil); });
}

TOchi* OchiCuGeamDimPeste0mmDupaIDProfil(const TFereastraUsa& window, int idProfil) {
    // Only the bar itself counts here, not its steel or its beads.
    const auto isTheBar = [&](const TProfil& bar) { return bar.IDUnicProfil == idProfil; };
    return FirstThat(window.FOchiuri, [&](const TOchi& opening) {
        return FirstThat(opening.ProfileLaturi(), isTheBar) && EOchiCuGeamDimPeste0mm(opening);
    });
}

TOchi* OchiNeimpartitLaIntersectie(const TFereastraUsa& window, int idPr1, int idPr2,
                                   TPozitieProfilSDSJ pozFataDePr1) {
    // Without a position the first opening in list order that has both bars will do, whichever
    // side they are on.
    if (pozFataDePr1 == ppNu)
        return OchiuriNeimpartiteLaIntersectieIDuri(window, idPr1, idPr2).first;
    // The position is turned round because an opening to the right of a bar has that bar on its
    // own left. The second bar may be on any side.
    return FirstThat(window.FOchiuri, [&](const TOchi& opening) {
        return !opening.EOchiImpartit() && ShapeHasBar(opening, idPr2) &&
               opening.ProfilLatura(PozitieProfilOpus(pozFataDePr1)).IDUnicProfil == idPr1;
    });
}

std::pair<TOchi*, TOchi*> OchiuriNeimpartiteLaIntersectieIDuri(const TFereastraUsa& window, int id1,
                                                               int id2) {
    // More than two openings can meet where bars cross; list order decides which two are given.
    const std::vector<TOchi*> found = AllThat(window.FOchiuri, [&](const TOchi& opening) {
        return !opening.EOchiImpartit() && ShapeHasBar(opening, id1) && ShapeHasBar(opening, id2);
    });
    return {ItemAt(found, 0), ItemAt(found, 1)};
}

TOchi* OchiParinteCuProfilulOriginalDupaPozitieSiID(const TFereastraUsa& window,
                                                    TPozitieProfilSDSJ position, int idProfil) {
    // With shapes, several openings can have a part of the same bar, so length and depth choose
    // among them. Without a shape the first match in list order is taken and nothing is measured.
    if (window.FormaNereg())
        return ShapedOpeningAlongWholeBar(window, position, idProfil);
    return FirstThat(window.FOchiuri, [&](const TOchi& opening) {
        return position == ppNu ? NumarLaturaCuIDUnicProfil(opening, idProfil) >= 0
                                : opening.ProfilLatura(position).IDUnicProfil == idProfil;
    });
}

TLatura* LaturaDupaIDProfil(const TFereastraUsa& window, int idProfil) {
    if (TLatura* side = SideOfFrames(RameSort(window), idProfil))
        return side;
    // Reached only when no frame has the identifier. The match is by AreIDUnicProfilOricare(), so
    // it is not limited to the bar's own IDUnicProfil as in PProfilBazaDupaID().
    for (const TBandouSort& mullion : BandouriSort(window))
        if (mullion.Profil().AreIDUnicProfilOricare(idProfil))
            return Latura1(mullion);
    return nullptr;
}

TProfil* PProfilBazaDupaID(const TFereastraUsa& window, int idProfil) {
    if (TLatura* side = SideOfFrames(window.FRame, idProfil))
        return &side->FProfil;
    // A mullion without a division line is skipped, so its identifier finds nothing here.
    for (const TBandouSort& mullion : window.Bandouri())
        if (mullion.PImpLat() && mullion.Profil().IDUnicProfil == idProfil)
            return &mullion.Profil();
    return nullptr;
}

TLatura* LaturaCorespunzatoareDinOchi(const TRama& ccv, const TLatura& lCcv) {
    // A frame with no opening around it has no counterpart side and gives null.
    const TFormaNereg* shape = ccv.FParinteOchi ? ccv.FParinteOchi->FormaNereg() : nullptr;
    return shape ? shape->LaturaSimilara(lCcv) : nullptr;
}
