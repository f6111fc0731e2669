/*
 * Turns a point into the number of the opening under it, or into the mullion under it. The number
 * look-ups share one geometric test and differ in which openings they accept and in which end of
 * the window's list they start from. Those about the outer frame begin at the glazed opening and
 * climb outwards through the sashes. Mullions are tested apart, along their own line or by the
 * edges of the openings beside them.
 */
#include "engine/design/parts/hit_tests.h"

#include "engine/design/openings/glazing.h"
#include "engine/model/shape_queries.h"

#include <ranges>

namespace {

/// So near to the axis of a slim mullion a click still hits it.
constexpr double LeastMullionReach = 20;

bool IsStrictlyBetween(double value, double low, double high) {
    return low < value && value < high;
}

bool OpeningHolds(const TOchi& opening, const TPointD& point) {
    if (opening.FFormaNereg)
        return PunctInterior(*opening.FFormaNereg, point);
    return IsStrictlyBetween(point.X, opening.Left(), opening.Right()) &&
           IsStrictlyBetween(point.Y, opening.Top(), opening.Bottom());
}

int NumberOrNone(const TOchi* opening) {
    return opening ? opening->FNrOchi : -1;
}

// Walks the list backwards, so where several openings hold the point the one later in the list
// wins. The test may be a function, a lambda or a pointer to a member of TOchi, hence std::invoke.
template <class Test>
TOchi* LastOpeningAt(const TFereastraUsa& window, const TPointD& point, Test test) {
    return FirstThat(window.FOchiuri | std::views::reverse, [&](const TOchi& opening) {
        return std::invoke(test, opening) && OpeningHolds(opening, point);
    });
}

TOchi* GlazedOpeningAt(const TFereastraUsa& window, const TPointD& point) {
    return FirstThat(window.FOchiuri, [&](const TOchi& opening) {
        return EOchiCuGeam(opening) && OpeningHolds(opening, point);
    });
}

// Climbs from a sash to the opening that holds it, and on while that one lies in a sash too. The
// result is null when no glazed opening holds the point or a sash has no opening around it.
TOchi* OpeningOfOuterFrameAt(const TFereastraUsa& window, const TPointD& point) {
    TOchi* opening = GlazedOpeningAt(window, point);
    while (opening && !opening->EOchiInToc())
        opening = opening->RamaInCareEste()->FParinteOchi;
    return opening;
}

bool IsOnLine(const TImpartLat& line, const TPointD& point) {
    // The second condition limits the hit lengthwise: with an axis of 1000, a point 499 from the
    // middle passes and one 500 away doesn't.
    if (line.HBolta == 0)
        return DistantaPunctDreapta(point, line.P1, line.P2) <= line.Profil.C_Total &&
               Distanta(point, MijlocSegment(line.P1, line.P2)) < line.LungAx() / 2;
    const TPointD centre = line.PCentruCerc();
    return std::abs(Distanta(point, centre) - line.RazaCerc()) <= line.Profil.C_Total &&
           PunctPeArc(line.P1, point, line.P2, line.DirBolta, centre);
}

bool IsOnMullionOfRectangle(const TBandouSort& mullion, const TPointD& point) {
    const TOchi& opening = *mullion.Ochi;
    // The axis is the edge of the first child, and the reach counts to either side of it. A
    // profile with a C_Total of 12 still reaches 20, one of 30 reaches 30. Along the mullion, the
    // widths of the opening's own side profiles are left out at both ends.
    const double reach = std::max(mullion.Profil().C_Total, LeastMullionReach);
    if (opening.FImpartire == imORIZONTAL)
        return std::abs(point.Y - mullion.Ochi1()->Bottom()) < reach &&
               IsStrictlyBetween(point.X, opening.Left() + opening.ProfilSt().C_Total,
                                 opening.Right() - opening.ProfilDr().C_Total);
    return std::abs(point.X - mullion.Ochi1()->Right()) < reach &&
           IsStrictlyBetween(point.Y, opening.Top() + opening.ProfilSus().C_Total,
                             opening.Bottom() - opening.ProfilJos().C_Total);
}

} // namespace

int NrOchiNeimpartitLaPunct(const TFereastraUsa& window, const TPointD& point) {
    return NumberOrNone(GlazedOpeningAt(window, point));
}

int NrOchiCuTermopanLaPunct(const TFereastraUsa& window, const TPointD& point) {
    return NumberOrNone(LastOpeningAt(window, point, EOchiCuGeamDimPeste0mm));
}

int NrOchiCuRamaLaPunct(const TFereastraUsa& window, const TPointD& point) {
    return NumberOrNone(LastOpeningAt(window, point, &TOchi::EOchiCuCcv));
}

int NrOchiCuCerceveaLaPunct(const TFereastraUsa& window, const TPointD& point) {
    return NumberOrNone(LastOpeningAt(window, point, &TOchi::HolderOfSash));
}

int NrOchiInTocLaPunct(const TFereastraUsa& window, const TPointD& point) {
    return NumberOrNone(OpeningOfOuterFrameAt(window, point));
}

int NrOchiPeToculDeJosLaPunct(const TFereastraUsa& window, const TPointD& point) {
    const TOchi* opening = OpeningOfOuterFrameAt(window, point);
    const bool standsOnIt =
        opening && opening->ProfilJos().IDUnicProfil == window.Toc()->ProfilJos().IDUnicProfil;
    return standsOnIt ? opening->FNrOchi : -1;
}

int NrOchiFrateLaPunct(const TFereastraUsa& window, const TPointD& point) {
    const TOchi* selected = window.OchiSelectat();
    // The root has no siblings, so with it selected there is nothing to find.
    if (!selected || !selected->FParinteOchi || window.FormaNereg())
        return -1;
    return NumberOrNone(LastOpeningAt(window, point, [selected](const TOchi& opening) {
        return &opening != selected && opening.FParinteOchi == selected->FParinteOchi;
    }));
}

std::optional<TBandouSort> BandouLaPunct(const TFereastraUsa& window, const TPointD& point) {
    for (const TBandouSort& mullion : window.Bandouri()) {
        const TImpartLat* line = mullion.PImpLat();
        if (line ? IsOnLine(*line, point) : IsOnMullionOfRectangle(mullion, point))
            return mullion;
    }
    return std::nullopt;
}
