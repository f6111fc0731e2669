/*
 * Builds and edits a closed ring of sides, answers which side is the nearest, furthest out or
 * selected, and copies division lines from one ring to another. A side's number is its place in
 * FLaturi, while the FLSt and FLDr links give the same order as a circle; inserting and deleting
 * keep both in step. Roles, division lines and base sides hold plain pointers into the ring, so a
 * deletion redirects them before the side is destroyed. The passes over corners pair each side
 * with one of a neighbouring shape and leave the geometry to free functions.
 */
#include "engine/model/shape.h"

#include "engine/model/opening.h"
#include "engine/model/side_corners.h"
#include "platform/base/errors.h"

namespace {

/// The first side with the least measure.
template <class Measure>
TLatura* SideWithLeast(const TFormaNereg& shape, Measure measure) {
    return *std::ranges::min_element(shape.Laturi(), {},
                                     [&](const TLatura* side) { return measure(*side); });
}

TAdjoiningSides AdjoiningSides(const TLatura& side, const TFormaNereg* sash,
                               const TFormaNereg* holder) {
    return {sash ? sash->LaturaPereche(side) : nullptr,
            holder ? holder->LaturaPereche(side) : nullptr};
}

} // namespace

TFormaNereg::TFormaNereg(TOVEngineBase& engine, const TSideStart& first, TOchi* parinteOchi)
    : FOVEng(engine) {
    FLaturi.push_back(std::make_unique<TLatura>(*this, first));
    FLaturaSelectata = Latura();
    SetParinteOchi(parinteOchi);
}

TFormaNereg::~TFormaNereg() = default;

std::unique_ptr<TFormaNereg> CreareFormaNereg(TOVEngineBase& engine,
                                              const std::vector<TPointD>& corners) {
    if (corners.empty())
        throw Exception("A shape needs a corner");
    // The constructor takes the first corner because a shape is never without a side. Each corner
    // starts one side, so four corners give four sides and the last runs back to the first corner.
    auto shape = std::make_unique<TFormaNereg>(engine, TSideStart{corners.front()});
    for (size_t i = 1; i < corners.size(); ++i)
        shape->AdaugaLatura({corners[i]});
    return shape;
}

void TFormaNereg::SetParinteOchi(TOchi* opening) {
    FParinteOchi = opening;
    FParinteFereastraUsa = opening ? opening->FParinteFereastraUsa : nullptr;
}

// The ring

std::vector<TLatura*> TFormaNereg::LaturiDeLa(const TLatura& first) const {
    std::vector<TLatura*> sides = Laturi().ToVector();
    // From number 2 of four the order is 2, 3, 0, 1. A side of another ring counts as number 0 and
    // leaves the order as it is.
    std::ranges::rotate(sides, sides.begin() + std::max(0, NrLatura(&first)));
    return sides;
}

TLatura* TFormaNereg::LaturaDupaNr(int nr) const {
    return nr < 0 ? nullptr : Laturi()[nr % NrLaturi()];
}

TLatura* TFormaNereg::AdaugaLatura(const TSideStart& start) {
    return InsereazaLatura(*FLaturi.back(), start);
}

TLatura* TFormaNereg::InsereazaLatura(const TLatura& after, const TSideStart& start) {
    const int index = NrLatura(&after);
    if (index < 0)
        throw Exception("The side belongs to another shape");
    TLatura* left = Laturi()[index];
    TLatura* side =
        FLaturi.insert(FLaturi.begin() + index + 1, std::make_unique<TLatura>(*this, start))->get();
    // The new side takes over left's old neighbour before left is linked to it. In a ring of one,
    // left is both neighbours and ends up with the new side on either hand.
    side->FLSt = left;
    side->FLDr = left->FLDr;
    side->FLSt->FLDr = side->FLDr->FLSt = side;
    return side;
}

void TFormaNereg::StergeLatura(TLatura& side) {
    const int index = NrLatura(&side);
    if (index < 0 || NrLaturi() == 1)
        return;
    side.FLSt->FLDr = side.FLDr;
    side.FLDr->FLSt = side.FLSt;
    // Comes before the erase, which destroys the side; the roles are matched by its address and
    // passed to its neighbour.
    PassRoles(side, *side.FLDr);
    FLaturi.erase(FLaturi.begin() + index);
}

void TFormaNereg::PassRoles(const TLatura& from, TLatura& to) {
    const auto pass = [&](TLatura*& role) {
        if (role == &from)
            role = &to;
    };
    for (TLatura** role : {&FLaturaSelectata, &FLaturaBalamaleCcv, &FLaturaManerCcv,
                           &FLaturaBalamaleOchiCuCcv, &FLaturaManerOchiCuCcv, &FLaturaImp})
        pass(*role);
    // A line that ran between the deleted side and the next one ends with both ends on the next.
    for (TDimImpartLat* lines : {&FDimImpartLat, &FDimImpartLatGrupa})
        for (TImpartLat& line : *lines)
            for (TLineEnds* ends : line.AllEnds()) {
                pass(ends->LatInt1);
                pass(ends->LatInt2);
            }
    // A side that was based on the deleted one becomes its own base; it is not based on the next
    // side.
    for (TLatura* side : Laturi())
        if (side->FLBaza == &from)
            side->FLBaza = side;
}

// Finding sides

TLatura* TFormaNereg::LaturaDupaIDProfil(int id) const {
    // Runs 1, 2, 3, 4 in a ring of four; number 4 wraps round to the first side.
    for (int nr = 1; nr <= NrLaturi(); ++nr)
        if (TLatura* side = LaturaDupaNr(nr); side->FProfil.AreIDUnicProfilOricare(id))
            return side;
    return nullptr;
}

TLatura* TFormaNereg::LaturaSimilara(const TLatura& ofAnotherShape) const {
    // Starts are compared with starts and ends with ends, so both rings must run the same way
    // round.
    return SideWithLeast(*this, [&](const TLatura& side) {
        return Distanta(side.P1(), ofAnotherShape.P1()) + Distanta(side.P2(), ofAnotherShape.P2());
    });
}

TLatura* TFormaNereg::LaturaPereche(const TLatura& ofAnotherShape) const {
    return ofAnotherShape.FParinteFormaN->NrLaturi() == NrLaturi()
               ? LaturaDupaNr(ofAnotherShape.NrLatura())
               : LaturaSimilara(ofAnotherShape);
}

TLatura* TFormaNereg::LaturaPunctSt() const {
    return SideWithLeast(*this, [](const TLatura& side) { return side.FX; });
}

TLatura* TFormaNereg::LaturaPunctDr() const {
    return SideWithLeast(*this, [](const TLatura& side) { return -side.FX; });
}

TLatura* TFormaNereg::LaturaPunctSus() const {
    return SideWithLeast(*this, [](const TLatura& side) { return side.FY; });
}

TLatura* TFormaNereg::LaturaPunctJos() const {
    return SideWithLeast(*this, [](const TLatura& side) { return -side.FY; });
}

// The bounding box

TBounds TFormaNereg::DeterminaMargini(TTipCotaProfil level) const {
    // Starts from a real corner, as a box of zeros would always take in the origin.
    const TPointD start = Latura()->P1C(level);
    TBounds box{start.X, start.X, start.Y, start.Y};
    for (const TLatura* side : Laturi()) {
        const TBounds own = side->Margini(level);
        box = {std::min(box.XMin, own.XMin), std::max(box.XMax, own.XMax),
               std::min(box.YMin, own.YMin), std::max(box.YMax, own.YMax)};
    }
    return box;
}

TPointD TFormaNereg::DeterminaDimensiuni(TTipCotaProfil level) const {
    const TBounds box = DeterminaMargini(level);
    return {box.XMax - box.XMin, box.YMax - box.YMin};
}

// The selected side

void TFormaNereg::SetLaturaSelectata(TLatura* side) {
    // Null and sides of other rings leave the selection as it was.
    if (NrLatura(side) >= 0)
        FLaturaSelectata = side;
}

void TFormaNereg::SelecteazaLatura(const TPointD& point) {
    FLaturaSelectata = SideWithLeast(*this, [&](const TLatura& side) {
        return DistantaPunctDreapta(point, side.P1(), side.P2());
    });
}

// The corners at the levels

void TFormaNereg::CalculeazaPuncteInterioare(const TFormaNereg* ccv,
                                             const TFormaNereg* ramaParinte) {
    for (TLatura* side : Laturi())
        ::CalculeazaPuncteInterioare(*side, AdjoiningSides(*side, ccv, ramaParinte));
}

void TFormaNereg::CalculeazaPuncteInterioareTipCota(TTipCotaProfil level, const TFormaNereg* ccv,
                                                    const TFormaNereg* ramaParinte) {
    for (TLatura* side : Laturi())
        CalculeazaPunctInteriorTipCota(*side, level, AdjoiningSides(*side, ccv, ramaParinte));
}

void TFormaNereg::CalculeazaPuncteInterioareCcv_DeLaCotaInt(const TFormaNereg& ccv) {
    for (TLatura* side : Laturi())
        CalculeazaPunctInteriorCcv_DeLaCotaInt(*side, *ccv.LaturaPereche(*side));
}

// Division lines

TImpartLat TFormaNereg::CopiazaImpartLat(const TImpartLat& source) const {
    // Finds the side by number, so this ring needs the same numbering as the source; null stays
    // null.
    const auto ownSide = [this](const TLatura* side) {
        return side ? LaturaDupaNr(side->NrLatura()) : nullptr;
    };
    const auto ownEnds = [&](const TLineEnds& ends) {
        return TLineEnds{ends.P1, ends.P2, ownSide(ends.LatInt1), ownSide(ends.LatInt2)};
    };
    TImpartLat copy = source;
    // The plain copy still points to sides of the other ring. All ends are emptied, then just the
    // axis, St and Dr are put back on sides of this one.
    for (TLineEnds* ends : copy.AllEnds())
        *ends = {};
    copy.Ax() = ownEnds(source.Ax());
    copy.St = ownEnds(source.St);
    copy.Dr = ownEnds(source.Dr);
    copy.Weld.clear();
    copy.WeldGeneral.clear();
    return copy;
}

void TFormaNereg::CopiazaDimImpartLatGrupa(const TFormaNereg& source) {
    TDimImpartLat lines;
    for (const TImpartLat& line : source.FDimImpartLatGrupa)
        lines.push_back(CopiazaImpartLat(line));
    FDimImpartLatGrupa = std::move(lines);
}
