/*
 * Answers questions about a whole shape without changing it: its kind, its bars, its measures and
 * whether a point lies in it. The functions walk the ring through the public members of
 * TFormaNereg, and the tests on position build on its left, right, top and bottom side. The two
 * centres share one averaging helper and differ in the level of the corners and in how far an arch
 * moves them.
 */
#include "engine/model/shape_queries.h"

#include "engine/vocabulary/profile_types.h"
#include "foundation/geometry/polygons.h"

namespace {

/// So far along the side's chord, as a share of it.
TPointD AtShare(const TLatura& side, double share) {
    return side.P1().Zoom(1 - share, 1 - share) + side.P2().Zoom(share, share);
}

/// The mean of the middles of chords, each moved outwards.
template <class Rise>
TPointD MeanOfMiddles(const TFormaNereg& shape, TTipCotaProfil level, Rise riseOfArch) {
    TPointD sum;
    // Straight chords are not moved. All sides weigh the same, whatever their length: 1000 by 600
    // from the origin gives (2000, 1200) divided by 4, so (500, 300).
    for (const TLatura* side : shape.Laturi()) {
        const auto [start, end] = ParalelaLaDistantaInvers(
            side->P1C(level), side->LDr()->P1C(level), side->AreBolta() ? riseOfArch(*side) : 0);
        sum = sum + MijlocSegment(start, end);
    }
    return {sum.X / shape.NrLaturi(), sum.Y / shape.NrLaturi()};
}

} // namespace

// What kind of shape it is

bool EsteDreptunghi(const TFormaNereg& shape) {
    if (shape.NrLaturi() != 4 || AreBolte(shape))
        return false;
    // The upright sides may be the even or the odd numbers, so both are tried. A side may lean by
    // up to 1.
    const auto alternatesFrom = [&](int upright) {
        const auto side = [&](int nr) { return shape.LaturaDupaNr(upright + nr); };
        return side(0)->LengthX() <= 1 && side(1)->LengthY() <= 1 && side(2)->LengthX() <= 1 &&
               side(3)->LengthY() <= 1;
    };
    return alternatesFrom(0) || alternatesFrom(1);
}

bool AreBolte(const TFormaNereg& shape) {
    return std::ranges::any_of(shape.Laturi(), &TLatura::AreBolta);
}

int NrBoltePeLaturi(const TFormaNereg& shape) {
    return int(std::ranges::count_if(shape.Laturi(), &TLatura::AreBolta));
}

int NrBolteImpartiri(const TFormaNereg& shape) {
    return int(std::ranges::count_if(shape.FDimImpartLat, &TImpartLat::AreBolta));
}

bool AreSusJosStDrClare(const TFormaNereg& shape) {
    if (shape.NrLaturi() != 4)
        return false;
    const TLatura& left = *shape.LaturaSt();
    const TLatura& right = *shape.LaturaDr();
    const TLatura& top = *shape.LaturaSus();
    const TLatura& bottom = *shape.LaturaJos();
    // A side 1000 wide counts as flat when it is under 250 high.
    const auto isFlat = [](const TLatura& side) { return side.LengthY() < side.LengthX() / 4; };
    const auto isSteep = [](const TLatura& side) { return side.LengthX() < side.LengthY() / 4; };
    if (isFlat(left) || isFlat(right) || isSteep(top) || isSteep(bottom))
        return false;

    // No side reaches further in than four fifths along its two neighbours.
    return left.PDr().X <= std::min(AtShare(top, 0.8).X, AtShare(bottom, 0.2).X) &&
           right.PSt().X >= std::max(AtShare(top, 0.2).X, AtShare(bottom, 0.8).X) &&
           top.PJos().Y <= std::min(AtShare(left, 0.2).Y, AtShare(right, 0.8).Y) &&
           std::min(bottom.FY, bottom.P2().Y) >=
               std::max(AtShare(left, 0.8).Y, AtShare(right, 0.2).Y);
}

bool AreSusJosStDrDiferite(const TFormaNereg& shape) {
    // A side with two positions is in the set once, so a triangle never has four.
    const QSet<TLatura*> sides{shape.LaturaSt(), shape.LaturaDr(), shape.LaturaSus(),
                               shape.LaturaJos()};
    return sides.size() == 4;
}

// Its bars

bool AreTipProfil(const TFormaNereg& shape, const QString& tipProfil) {
    return FirstThat(shape.Laturi(),
                     [&](const TLatura& side) { return side.FProfil.TipProfil == tipProfil; });
}

std::vector<TLatura*> LaturiTocJos(const TFormaNereg& shape) {
    return AllThat(shape.Laturi(), [](const TLatura& side) {
        return side.PozObligatorieProfil() == ppJos && RO_ProfilToc(side.FProfil.TipProfilConsDeb);
    });
}

std::vector<TProfileSupLatura*> ListaProfileSupLat(const TFormaNereg& shape) {
    std::vector<TProfileSupLatura*> lists;
    // Later pieces of a straight run are passed over, so a run gives its list once. The lists stay
    // with their sides.
    for (const TLatura* side : shape.Laturi())
        if (side->FProfileSupLatura && !side->FEsteColiniaraCuLaturaSt)
            lists.push_back(side->FProfileSupLatura.get());
    return lists;
}

// Measures

double SuprafataAproxMP(const TFormaNereg& shape) {
    std::vector<TPointD> corners;
    double arches = 0;
    for (const TLatura* side : shape.Laturi()) {
        corners.push_back(side->P1());
        // FDirBolta gives the sign: an arch one way adds to the polygon, the other way takes from
        // it.
        if (side->AreBolta())
            arches += ArieSegmentCerc(side->FHBolta, side->Length()) * side->FDirBolta;
    }
    return AriePoligon(corners) + arches / 1'000'000;
}

double PerimetruML(const TFormaNereg& shape) {
    double length = 0;
    for (const TLatura* side : shape.Laturi())
        length += side->AreBolta() ? LungimeArc(side->FHBolta, side->Length()) : side->Length();
    return length / 1000;
}

TPointD CentruDeGreutate(const TFormaNereg& shape) {
    return MeanOfMiddles(shape, cp0,
                         [](const TLatura& arch) { return arch.FHBolta - arch.FProfil.C_Total; });
}

TPointD CentruDeGreutateGeam(const TFormaNereg& shape) {
    return MeanOfMiddles(shape, cpTotal, [](const TLatura& arch) { return arch.HBoltaC(cpTotal); });
}

bool PunctInterior(const TFormaNereg& shape, const TPointD& point) {
    // Greater than 0, so a point on the outline itself is not inside.
    return DepthWithin(EdgesAt(shape, cp0), point) > 0;
}
