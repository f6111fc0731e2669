/*
 * Moves, scales, splits and copies outlines, and gives their sides profiles and the points of the
 * opening symbols. A side holds its own start corner and ends where the next one starts, so
 * writing one corner changes two sides. An arch is kept as a height over its chord. Functions that
 * must keep an arch on its circle therefore note the courses as lines or circles first, move the
 * corners next and refit the heights last.
 */
#include "engine/design/shapes/shape_changes.h"

#include "engine/model/angles.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_additions.h"
#include "engine/model/window.h"
#include "engine/vocabulary/sides.h"
#include "foundation/numbers/rounding.h"

namespace {

// A half circle is as high as half its chord, so a chord of 250 allows a height of 125.
void LimitToHalfCircle(TLatura& side) {
    side.FHBolta = std::min(side.FHBolta, side.Length() / 2);
}

/// Puts an arch whose ends have moved back on a circle.
void FitArch(TLatura& side, const TDreaptaSauCerc& circle) {
    // A straight course leaves the height as it is. Both ends must already be in place, since the
    // height is measured from the new chord.
    if (circle.EsteCerc())
        side.FHBolta = HBoltaPanaLaCerc(side.P1(), side.P2(), circle.Cerc(), side.FDirBolta);
}

// Needs the finished outline, because a side's end is read from the corner that follows it.
void PutLevelsOnOutline(TFormaNereg& shape) {
    for (TLatura* side : shape.Laturi())
        for (const TTipCotaProfil level : {cpInt, cpGeam, cpFalt, cpTotal, cpBuza}) {
            side->SetP1C(level, side->P1());
            side->SetP2C(level, side->P2());
        }
}

// A selected side is required. Its start is also the end of the side to its left, so both chords
// change and either arch may now be too high for its own.
void MoveSelectedCorner(TFormaNereg& shape, const TPointD& point) {
    TLatura& selected = *shape.FLaturaSelectata;
    selected.SetP1(point);
    for (TLatura* side : {&selected, selected.LSt()})
        if (side->AreBolta())
            LimitToHalfCircle(*side);
    // The shift can move the corner away from the point just given: a top left corner set to x =
    // -50 ends at 0, and the others go 50 to the right. The levels are computed after it, from the
    // final corners.
    Repozitioneaza(shape);
    shape.CalculeazaPuncteInterioare();
}

// In a triangle the side lies opposite a corner, not another side, and that corner is the far end
// of the next side.
TPuncteOsciloBatant SymbolTips(const TLatura& side) {
    return {EsteTriunghi(*side.FParinteFormaN) ? side.LDr()->P2() : LaturaOpusa(side).Punct,
            LaturaOpusa(*side.LSt()).Punct, LaturaOpusa(*side.LDr()).Punct};
}

TFormaNereg* ShapeThatHoldsSash(const TFormaNereg& sashShape) {
    const TOchi* holder = sashShape.FParinteOchi ? sashShape.FParinteOchi->HolderOfSash() : nullptr;
    return holder ? holder->FormaNereg() : nullptr;
}

} // namespace

void Deplaseaza(TFormaNereg& shape, const TPointD& offset) {
    for (TLatura* side : shape.Laturi())
        side->SetP1(side->P1() + offset);
}

void Repozitioneaza(TFormaNereg& shape) {
    const TBounds box = shape.DeterminaMargini();
    Deplaseaza(shape, {-box.XMin, -box.YMin});
}

// The arch heights come first, because they need the chords from before the zoom. The height is
// taken as a vector square to the chord and zoomed in x and y: 100 over a level chord stays 100
// for a zoom of (2, 1), but becomes 200 over an upright one.
void Scaleaza(TFormaNereg& shape, double zoomX, double zoomY) {
    for (TLatura* side : shape.Laturi())
        if (const double chord = side->Length(); side->FHBolta != 0 && chord > 0)
            side->FHBolta = ClampedInt(std::hypot(side->LengthY() * side->FHBolta / chord * zoomX,
                                                  side->LengthX() * side->FHBolta / chord * zoomY));
    for (TLatura* side : shape.Laturi())
        for (const TTipCotaProfil level : {cp0, cpTotal})
            side->SetP1C(level, side->P1C(level).Zoom(zoomX, zoomY));
    // The zoom can shorten a chord more than its arch, so the limit is applied once all corners
    // are in place.
    for (TLatura* side : shape.Laturi())
        LimitToHalfCircle(*side);
    Repozitioneaza(shape);
}

void ScaleazaLaturileCuCota(TFormaNereg& shape, double cota, double cotaSupSus) {
    const int count = shape.NrLaturi();
    // Offsets up to 0.1 count as none and leave the outline untouched.
    if (count < 2 || (std::abs(cota) <= 0.1 && std::abs(cotaSupSus) <= 0.1))
        return;
    const TLatura* top = shape.LaturaSus();
    const auto inwards = [&](const TLatura* side) {
        return side == top ? cota + cotaSupSus : cota;
    };
    // All shifted courses are taken before a corner moves, since each move would bend the courses
    // still to be read.
    std::vector<TDreaptaSauCerc> edges;
    for (const TLatura* side : shape.Laturi())
        edges.push_back(side->DreaptaSauCercDr(inwards(side)));

    // Corner i is where the shifted side before it meets side i, at the crossing nearest to the
    // shifted start. Adding count - 1 makes corner 0 use the last side. Where the two do not meet
    // and are not of one circle, the corner stays.
    for (int i = 0; i < count; ++i) {
        const TDreaptaSauCerc& before = edges[(i + count - 1) % count];
        if (const auto corner = IntersectiaCeaMaiApropiata(before, edges[i], edges[i].P1))
            shape.Laturi()[i]->SetP1(*corner);
        else if (before.EsteCerc() && before.PCC.SimilarTo(edges[i].PCC, 0.001)) // of one circle
            shape.Laturi()[i]->SetP1(before.Raza > edges[i].Raza ? before.P2 : edges[i].P1);
    }
    for (int i = 0; i < count; ++i)
        FitArch(*shape.Laturi()[i], edges[i]);
    // The angle depends on the left neighbour too, so it waits until all sides are final.
    for (TLatura* side : shape.Laturi())
        side->FUnghi = side->UnghiCuLatSt();
}

// The course is noted before the cut, so that both pieces can be fitted to the same circle. The
// new side starts with height 0 and gets its real one from that fit.
TLatura* ImparteInDoua(TLatura& side, double lungLatura) {
    const TDreaptaSauCerc course = side.DreaptaSauCerc();
    const TPointD joint =
        side.PLaDistDeP1PeBolta(lungLatura == 0 ? side.LengthProfile() / 2 : lungLatura);
    TLatura* second =
        side.FParinteFormaN->InsereazaLatura(side, {joint, 0, side.FDirBolta, side.FswPrag});
    FitArch(side, course);
    FitArch(*second, course);

    // The copy is made before the ends at the joint are changed, so the second bar keeps the
    // settings of the old right end. Within a window it gets an identifier of its own.
    second->FProfil = side.FProfil;
    if (TFereastraUsa* window = side.ParinteFereastraUsa())
        second->FProfil.IDUnicProfil = window->GenereazaIDUnicProfil(1);
    side.FProfil.ReseteazaImbColtDr();
    side.FProfil.PrindereMecDr = true;
    second->FProfil.ReseteazaImbColtSt();
    second->FProfil.PrindereMecSt = true;

    if (const TProfileSupLatura* list = side.FProfileSupLatura.get())
        second->FProfileSupLatura =
            std::make_unique<TProfileSupLatura>(*second, false, *list->FParinteObj);
    return second;
}

// The crossing nearest to the start of the removed side is used. Nothing has changed yet when
// false is returned, as for two parallel neighbours.
bool ExcludeLatura(TLatura& side) {
    TLatura& before = *side.LSt();
    TLatura& after = *side.LDr();
    const TDreaptaSauCerc courseBefore = before.DreaptaSauCerc();
    const TDreaptaSauCerc courseAfter = after.DreaptaSauCerc();
    const auto corner = IntersectiaCeaMaiApropiata(courseBefore, courseAfter, side.P1());
    if (!corner)
        return false;
    side.FParinteFormaN->StergeLatura(side);
    after.SetP1(*corner);
    FitArch(before, courseBefore);
    FitArch(after, courseAfter);
    return true;
}

void SetXPunctLaturaSelectata(TFormaNereg& shape, double x) {
    MoveSelectedCorner(shape, {x, shape.FLaturaSelectata->FY});
}

void SetYPunctLaturaSelectata(TFormaNereg& shape, double y) {
    MoveSelectedCorner(shape, {shape.FLaturaSelectata->FX, y});
}

// Bare copies

std::unique_ptr<TFormaNereg> CopieForma(const TFormaNereg& shape, bool oglindireStDr) {
    // A mirror image runs the other way round, where each corner starts the side that ended there.
    const auto start = [&](int nr) {
        if (!oglindireStDr)
            return shape.LaturaDupaNr(nr)->Start();
        // Among four sides, number 1 of the copy starts at the corner of side 3 and takes the arch
        // and threshold of side 2. Number 0 asks for number 4, which has to count round to the
        // first side.
        const TLatura* side = shape.LaturaDupaNr(shape.NrLaturi() - nr);
        TSideStart mirrored = side->LSt()->Start();
        mirrored.P1 = {-side->FX, side->FY};
        return mirrored;
    };
    auto copy = std::make_unique<TFormaNereg>(shape.FOVEng, start(0));
    for (int nr = 1; nr < shape.NrLaturi(); ++nr)
        copy->AdaugaLatura(start(nr));
    PutLevelsOnOutline(*copy);
    return copy;
}

// Mirrors first, then turns by degrees about the origin. The levels set by the copy are stale
// after the turn and are put on the outline again.
std::unique_ptr<TFormaNereg> FormaRotita(const TFormaNereg& shape, double unghi,
                                         bool oglindireStDr) {
    auto copy = CopieForma(shape, oglindireStDr);
    for (TLatura* side : copy->Laturi())
        side->SetP1(RotestePunct(side->P1(), {}, Radians(unghi)));
    Repozitioneaza(*copy);
    PutLevelsOnOutline(*copy);
    return copy;
}

// Its bars

void SchimbaProfile(TFormaNereg& shape, const TProfil& profilToc) {
    SchimbaProfile(shape, profilToc, profilToc);
}

void SchimbaProfile(TFormaNereg& shape, const TProfil& profilToc, const TProfil& profilPrag) {
    // The profiles are copied before any side is written, so an argument may be the profile of one
    // of these sides.
    std::vector<TProfil> profiles;
    for (const TLatura* side : shape.Laturi())
        profiles.push_back(side->FswPrag ? profilPrag : profilToc);
    SchimbaProfile(shape, profiles);
}

// An empty list changes nothing. With two profiles and four sides, side 0 gets the first and sides
// 1 to 3 the second.
void SchimbaProfile(TFormaNereg& shape, const std::vector<TProfil>& profiles) {
    for (int nr = 0; nr < shape.NrLaturi() && !profiles.empty(); ++nr)
        shape.Laturi()[nr]->FProfil = profiles[std::min(size_t(nr), profiles.size() - 1)];
}

void SchimbaCuloarePlacare(TFormaNereg& shape, const TCuloare& cladding) {
    for (TLatura* side : shape.Laturi())
        side->FProfil.SchimbaCuloarePlacare(cladding);
}

void Set_CuloarePlcObs(TFormaNereg& shape, const QString& obs, const QString& culDeVerificat) {
    for (TLatura* side : shape.Laturi())
        side->FProfil.Set_CuloarePlcObs(obs, culDeVerificat);
}

// Without a hinge side the earlier handle and points stay. The handle is sought at the opposite
// position, or across the shape if there is none. It must be set before the second set of tips,
// which is taken from it.
void CalculeazaPuncteOsciloBatant(TFormaNereg& shape) {
    const TLatura* hinges = shape.FLaturaBalamaleCcv;
    if (!hinges)
        return;
    const TPozitieProfilSDSJ handle = PozitieProfilOpus(hinges->PozitieProfil());
    shape.FLaturaManerCcv =
        handle == ppNu ? LaturaOpusa(*hinges).Latura : shape.LaturaDupaPozitie(handle);
    if (TFormaNereg* holder = ShapeThatHoldsSash(shape))
        holder->FLaturaManerOchiCuCcv = holder->LaturaDupaPozitie(handle);
    shape.FPuncte = SymbolTips(*hinges);
    shape.FPuncteImperial = SymbolTips(*shape.FLaturaManerCcv);
}
