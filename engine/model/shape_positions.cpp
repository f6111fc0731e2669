// Which sides of a shape are its left, right, top and bottom one.

#include "engine/model/shape.h"
#include "engine/model/shape_queries.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"

namespace {

/// A direction in which a side is looked for.
struct TOutwards {
    // True compares X, for left and right; false compares Y, for top and bottom.
    bool Sideways;
    // Minus 1 looks to the left or, as Y grows downwards, to the top.
    int Sign;

    // Greater is further out: to the left, X 0 gives 0 and X 1000 gives -1000, so 0 wins.
    double Reach(const TPointD& point) const { return Sign * (Sideways ? point.X : point.Y); }
    double Reach(const TLatura& side) const { return Reach(side.PMijloc()); }
    double Span(const TLatura& side) const { return Sideways ? side.LengthY() : side.LengthX(); }
    bool AreLevel(const TLatura& one, const TLatura& other) const {
        return std::abs(Reach(one) - Reach(other)) <= 0.00001;
    }
    bool Faces(const TLatura& side) const {
        return Sideways ? side.EsteVerticala() : side.EsteOrizontala();
    }
    bool FacesBetter(const TLatura& side, const TLatura& other) const {
        return Sideways ? side.EsteMaiVertDecat(other) : side.EsteMaiOrizDecat(other);
    }
};

/// The side that lies furthest out. One that `isPreferred` wins among those that are level.
template <class Test>
TLatura* OutermostSide(const TFormaNereg& shape, const TOutwards& way, Test isPreferred) {
    TLatura* best = shape.Latura();
    // Both chords of a two-sided shape run between the same corners and have the same middle, so
    // the middles on the arches decide.
    if (EsteCuDouaLaturi(shape)) {
        TLatura* other = best->LDr();
        return way.Reach(best->PMijlocPeBolta()) > way.Reach(other->PMijlocPeBolta()) ? best
                                                                                      : other;
    }
    for (TLatura* side : shape.Laturi())
        if (side != best && (way.Reach(*side) > way.Reach(*best) ||
                             (way.AreLevel(*side, *best) && isPreferred(*side))))
            best = side;
    // Of neighbours level with the best, a longer or preferred one takes over. The loop stops at
    // the first, with LDr asked before LSt.
    for (TLatura* neighbour : {best->LDr(), best->LSt()})
        if (way.AreLevel(*neighbour, *best) &&
            (way.Span(*neighbour) > way.Span(*best) || isPreferred(*neighbour))) {
            best = neighbour;
            break;
        }
    if (way.Faces(*best) || isPreferred(*best))
        return best;

    // A slanted side gives way to the neighbour at its outer end, if that one is less so.
    TLatura* neighbour = way.Reach(best->P1()) > way.Reach(best->P2()) ? best->LSt() : best->LDr();
    return way.FacesBetter(*neighbour, *best) ? neighbour : best;
}

TLatura* OutermostSide(const TFormaNereg& shape, const TOutwards& way) {
    return OutermostSide(shape, way, [](const TLatura&) { return false; });
}

TLatura* OnlyIf(TLatura* side, bool (TLatura::*test)() const) {
    return (side->*test)() ? side : nullptr;
}

TPozitieProfilSDSJ PositionAsNamedSide(const TFormaNereg& shape, const TLatura* side) {
    const bool isUpright = side->PozObligatorieProfilOV() == ppVERTICAL;
    // Two sides form one pair, left and right or top and bottom; the direction of the side tells
    // which.
    if (EsteCuDouaLaturi(shape)) {
        if (isUpright)
            return side == shape.LaturaSt() ? ppSt : ppDr;
        return side == shape.LaturaSus() ? ppSus : ppJos;
    }
    // A slanted side may be two of them at once; then its direction decides.
    const TPozitieProfilSDSJ across = side == shape.LaturaSt()   ? ppSt
                                      : side == shape.LaturaDr() ? ppDr
                                                                 : ppNu;
    const TPozitieProfilSDSJ along = side == shape.LaturaSus()   ? ppSus
                                     : side == shape.LaturaJos() ? ppJos
                                                                 : ppNu;
    // A side that is both left and top becomes ppSt if it is upright and ppSus if not.
    return across != ppNu && (along == ppNu || isUpright) ? across : along;
}

TPozitieProfilSDSJ PositionByDirection(const TFormaNereg& shape, const TLatura& side) {
    // Sides run clockwise on the screen, so one that goes up is on the left and one that goes to
    // the left is at the bottom.
    if (side.EsteVerticala())
        return side.P2().Y < side.FY ? ppSt : ppDr;
    if (side.EsteOrizontala())
        return side.P2().X < side.FX ? ppJos : ppSus;
    // The larger offset from the centre decides: (-50, -80) gives ppSus. Equal ones count as
    // sideways, so (50, 50) gives ppDr.
    const TPointD offset = side.PMijloc() - CentruDeGreutate(shape);
    if (std::abs(offset.X) < std::abs(offset.Y))
        return offset.Y > 0 ? ppJos : ppSus;
    return offset.X > 0 ? ppDr : ppSt;
}

} // namespace

TLatura* TFormaNereg::LaturaSt() const {
    return OutermostSide(*this, {.Sideways = true, .Sign = -1});
}

TLatura* TFormaNereg::LaturaDr() const {
    return OutermostSide(*this, {.Sideways = true, .Sign = 1});
}

TLatura* TFormaNereg::LaturaSus() const {
    return OutermostSide(*this, {.Sideways = false, .Sign = -1});
}

TLatura* TFormaNereg::LaturaJos() const {
    // A side that passes this test wins over one level with it, and keeps its place even when
    // slanted.
    return OutermostSide(*this, {.Sideways = false, .Sign = 1}, [](const TLatura& side) {
        return RO_ProfilPrag(side.FProfil.TipProfilConsDeb);
    });
}

TLatura* TFormaNereg::LaturaPrag() const {
    // A mark on the first side is not taken into account; the bottom side stands in when no other
    // is marked.
    TLatura* marked = FirstThat(
        Laturi(), [this](const TLatura& side) { return side.FswPrag && &side != Latura(); });
    return marked ? marked : LaturaJos();
}

TLatura* TFormaNereg::LaturaDupaPozitie(TPozitieProfilSDSJ position) const {
    switch (position) {
    case ppSus:
        return LaturaSus();
    case ppJos:
        return LaturaJos();
    case ppSt:
        return LaturaSt();
    case ppDr:
        return LaturaDr();
    default:
        return nullptr;
    }
}

// Tests just the side that LaturaSt() picks; when that one fails, no other is tried.
TLatura* TFormaNereg::LaturaDreaptaVerticalaSt() const {
    return OnlyIf(LaturaSt(), &TLatura::EsteDreaptaVerticala);
}

TLatura* TFormaNereg::LaturaDreaptaVerticalaDr() const {
    return OnlyIf(LaturaDr(), &TLatura::EsteDreaptaVerticala);
}

TLatura* TFormaNereg::LaturaDreaptaOrizontalaSus() const {
    return OnlyIf(LaturaSus(), &TLatura::EsteDreaptaOrizontala);
}

TLatura* TFormaNereg::LaturaDreaptaOrizontalaJos() const {
    return OnlyIf(LaturaJos(), &TLatura::EsteDreaptaOrizontala);
}

TPozitieProfilSDSJ TFormaNereg::PozProfilLaturaSDSJ(const TLatura* side,
                                                    bool inverseazaStDr) const {
    const TPozitieProfilSDSJ named = side ? PositionAsNamedSide(*this, side) : ppNu;
    return inverseazaStDr ? SeenFromBehind(named) : named;
}

TPozitieProfilSDSJ TFormaNereg::PozObligatorieProfil(const TLatura* side,
                                                     bool inverseazaStDr) const {
    // Asked without the mirroring, so that it is applied once, at the end, whichever way the
    // position was found.
    TPozitieProfilSDSJ position = PozProfilLaturaSDSJ(side);
    if (position == ppNu && side)
        position = PositionByDirection(*this, *side);
    return inverseazaStDr ? SeenFromBehind(position) : position;
}
