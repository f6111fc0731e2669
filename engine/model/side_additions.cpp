/*
 * Manages the additional bars stacked on one side of an outline and the way they meet the bars of
 * the neighbouring sides. Each list owns its bars, counted from 1, and reaches its neighbours
 * through the links of its side. Every bar holds, for each end, how many of the neighbour's bars
 * it runs over; edits pass these counts on, and a correction settles them where two lists claim
 * the same room. The measures at the end read the bars' corners and circles as they stand, so
 * those must be computed before. FP2 to FP3 is the outer edge and FP1 to FP4 the inner one.
 */
#include "engine/model/side_additions.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/model/additions.h"
#include "engine/model/angles.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"
#include "engine/records/accessory.h"
#include "foundation/geometry/polygons.h"

namespace {

/// How many of the neighbour's bars a bar runs over, at its start or at its end.
using TOverlap = int TProfilSupLatura::*;

// The bar must run strictly further than each one below it: counts 0, 1, 2 give true for the
// third, while 2, 2 gives false for the second. The first bar, and an index without a bar, give
// true.
bool RunsFurtherThanThoseBelow(const TProfileSupLatura& list, int index, TOverlap overlap) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    for (int below = 1; bar && below < index; ++below)
        if (list.GetProfile(below)->*overlap >= bar->*overlap)
            return false;
    return true;
}

/// Stops each bar of a list at the first of the other list's that claims the same room. Where both
/// end there, they are mitred.
void GiveWay(TProfileSupLatura& list, TOverlap own, const TProfileSupLatura& other,
             TOverlap theirs) {
    for (int i = 1; i <= list.Count(); ++i) {
        // A reference, so the bar's own count is shortened in place. The other list is only read,
        // which is why the order of two opposite calls decides who keeps the room.
        int& claim = list.GetProfile(i)->*own;
        for (int j = 1; j <= std::min(claim, other.Count()); ++j)
            if (const int theirClaim = other.GetProfile(j)->*theirs; theirClaim >= i) {
                // Bars i and j cross when each one's count reaches the other. If theirs goes
                // beyond i, ours stops before j; if it ends exactly at i, ours ends at j and the
                // two are mitred. With one bar on each side, claims of 1 and 1 stay as a mitre,
                // and 1 against 2 becomes 0.
                claim = theirClaim > i ? j - 1 : j;
                break;
            }
    }
}

bool HasEndAngles(const TProfileSupLatura& list, const TProfilSupLatura* bar,
                  bool inclusivLaBolta) {
    // A missing or hidden bar, or one without width, has no cut to measure. On an arch the caller
    // has to ask for the angle.
    return bar && bar->Vizibil() && bar->FProfil.C_Total > 0 &&
           (inclusivLaBolta || list.FLatura->NuAreBolta());
}

} // namespace

TProfileSupLatura::TProfileSupLatura(TLatura& side, bool spreInterior, TObjComanda& owner)
    : FLatura(&side), FParinteObj(&owner), FSpreInterior(spreInterior) {}

TProfileSupLatura::~TProfileSupLatura() = default;

// Neighbours

TProfileSupLatura* TProfileSupLatura::PrSupSt() const {
    // The ring always yields a side, but that side may have no list, so the result can be null.
    // The same goes for the other neighbours below.
    return FLatura->LSt()->FProfileSupLatura.get();
}

TProfileSupLatura* TProfileSupLatura::PrSupDr() const {
    return FLatura->LDr()->FProfileSupLatura.get();
}

TProfileSupLatura* TProfileSupLatura::CelMaiDinStColiniar() const {
    return FLatura->LStColiniarPrima()->FProfileSupLatura.get();
}

TProfileSupLatura* TProfileSupLatura::PrSupSt_CelMaiDinStColiniar() const {
    // Steps over the corner first and then back to the start of that straight run, whose list is
    // the one used for the whole run.
    return FLatura->LSt()->LStColiniarPrima()->FProfileSupLatura.get();
}

TProfileSupLatura* TProfileSupLatura::PrSupDr_SarindIntaiPesteColiniare() const {
    const TLatura* next =
        FirstThat(FLatura->FParinteFormaN->LaturiDeLa(*FLatura->LDr()),
                  [](const TLatura& side) { return !side.FEsteColiniaraCuLaturaSt; });
    return next ? next->FProfileSupLatura.get() : PrSupDr();
}

// The bars

int TProfileSupLatura::IndexProfil(const TProfilSupLatura* bar) const {
    const int index = IndexOfItem(ListaProfile(), bar);
    // Turns the position from 0 into the number from 1 that GetProfile takes. A bar that is not in
    // the list gives −1, and so do the look-ups by id and code when they find nothing.
    return index < 0 ? -1 : index + 1;
}

int TProfileSupLatura::IndexProfilDupaID(int idUnicProfil) const {
    return IndexProfil(FirstThat(ListaProfile(), [&](const TProfilSupLatura& bar) {
        return bar.FProfil.IDUnicProfil == idUnicProfil;
    }));
}

int TProfileSupLatura::IndexProfilDupaCod(const QString& cod) const {
    return IndexProfil(FirstThat(
        ListaProfile(), [&](const TProfilSupLatura& bar) { return bar.FProfil.Cod == cod; }));
}

TProfilSupLatura* TProfileSupLatura::PrimulProfil() const {
    return FirstThat(ListaProfile(), &TProfilSupLatura::EsteProfil);
}

TProfilSupLatura* TProfileSupLatura::PrimulProfilVizibil() const {
    return FirstThat(ListaProfile(), &TProfilSupLatura::Vizibil);
}

TProfilSupLatura* TProfileSupLatura::UltimulProfilVizibil() const {
    const auto visible = AllThat(ListaProfile(), &TProfilSupLatura::Vizibil);
    return visible.empty() ? nullptr : visible.back();
}

int TProfileSupLatura::NrProfileVizibile() const {
    return int(std::ranges::count_if(ListaProfile(), &TProfilSupLatura::Vizibil));
}

double TProfileSupLatura::C_TotalPart(int index) const {
    double width = 0;
    // Hidden bars take no room: widths of 30, 20 (hidden) and 40 give 70 up to bar 3. An index
    // past the end counts the whole list, and 0 gives 0.
    for (int i = 1; i <= std::min(index, Count()); ++i)
        if (const TProfilSupLatura* bar = GetProfile(i); bar->Vizibil())
            width += bar->FProfil.C_Total;
    return width;
}

TFereastraUsa* TProfileSupLatura::FereastraDeCareAparinte(int index) const {
    // A window owns all its bars, whatever the index. In a panel each bar names its own window, so
    // there a valid index is needed; any other owner gives null.
    if (auto* window = dynamic_cast<TFereastraUsa*>(FParinteObj))
        return window;
    const auto* panel = dynamic_cast<const TPanou*>(FParinteObj);
    const TProfilSupLatura* bar = GetProfile(index);
    return panel && bar ? panel->FereastraUsa(bar->FIndexFerPtLivrare) : nullptr;
}

// Edits

std::unique_ptr<TProfilSupLatura> TProfileSupLatura::NewBar(TTipProfilSupLatura kind,
                                                            bool faraDesen) const {
    // Only makes the bar, with the side's number as it is now; it joins a list through Add or
    // Assign.
    return std::make_unique<TProfilSupLatura>(FParinteObj->FOVEng.VarOV(), FLatura->NrLatura(),
                                              kind, faraDesen);
}

TProfilSupLatura* TProfileSupLatura::Add(std::unique_ptr<TProfilSupLatura> bar,
                                         bool genereazaIDUnicProfil) {
    FParinteObj->MarkChanged();
    if (genereazaIDUnicProfil)
        FParinteObj->GenereazaIDuriProfilFaraBaghete(bar->FProfil);
    TProfileSupPeLaturi& all = FParinteObj->PrSup();
    // Read before the bar goes in, because the joints describe the whole stack and are to be put
    // back once it has grown.
    const TImbProfileSup atStart = all.GetImb1(*this);
    const TImbProfileSup atEnd = all.GetImb2(*this);
    const TProfilSupLatura* before = FProfile.empty() ? nullptr : FProfile.back().get();
    if (before) {
        // A further bar follows the last one at both corners, so the stack keeps its shape.
        bar->FSuprSt = before->FSuprSt;
        bar->FSuprDr = before->FSuprDr;
        bar->FSuduraSt = before->FSuduraSt;
        bar->FSuduraDr = before->FSuduraDr;
    } else if (PrSupSt() && PrSupDr()) {
        // The first bar has nothing to follow and runs over all bars of both neighbours, provided
        // both sides have a list.
        bar->FSuprSt = PrSupSt()->Count();
        bar->FSuprDr = PrSupDr()->Count();
    }
    // The vector holds pointers, so the returned address stays valid while the list grows, until
    // the bar is removed or Assign replaces the list.
    TProfilSupLatura* added = FProfile.emplace_back(std::move(bar)).get();
    if (before && !FParinteObj->FOVEng.VarDefO().swSeDeschideCFU) { // a file tells each bar's own
        all.SetImb1(*this, atStart);
        all.SetImb2(*this, atEnd);
    }
    return added;
}

// Replaces all bars by copies. They are gathered apart and moved in at the end, so the old bars
// last until then and a list can even be assigned to itself. Pointers to the old bars are invalid
// afterwards.
void TProfileSupLatura::Assign(const TProfileSupLatura& source, bool genereazaIDUnicProfil) {
    std::vector<std::unique_ptr<TProfilSupLatura>> bars;
    for (const TProfilSupLatura* original : source.ListaProfile()) {
        TProfilSupLatura& bar = *bars.emplace_back(NewBar(TTipProfilSupLatura::Profil));
        bar.Assign(*original);
        if (!genereazaIDUnicProfil)
            continue;
        const int oldId = bar.FProfil.IDUnicProfil; // 0 is what accessories without a bar have
        // The accessory has to be found while the bar still carries its old id; after the new ids
        // are made, the link between them could no longer be followed. It is then pointed at the
        // new id.
        TAccesoriu* accessory =
            oldId > 0 ? FParinteObj->PrSup().AccesoriuDupaIDProfil(oldId) : nullptr;
        FParinteObj->GenereazaIDuriProfilFaraBaghete(bar.FProfil);
        if (accessory)
            accessory->IDUnicProfilAdausToc = bar.FProfil.IDUnicProfil;
    }
    FProfile = std::move(bars);
    FSpreInterior = source.FSpreInterior;
}

void TProfileSupLatura::SeteazaCodUnicElement(int index, int codUnicElement) {
    // An index without a bar changes nothing, and the owner is not marked either.
    if (TProfilSupLatura* bar = GetProfile(index)) {
        FParinteObj->MarkChanged();
        bar->FProfil.CodUnicElement = codUnicElement;
    }
}

void TProfileSupLatura::SchimbaCuloarePlacare(const TCuloare& cladding) {
    for (TProfilSupLatura* bar : ListaProfile())
        bar->FProfil.SchimbaCuloarePlacare(cladding);
}

// At the corners

void TProfileSupLatura::SeteazaTotatePrSupSt(int value) {
    for (TProfilSupLatura* bar : ListaProfile())
        bar->FSuprSt = value;
}

void TProfileSupLatura::SeteazaTotatePrSupDr(int value) {
    for (TProfilSupLatura* bar : ListaProfile())
        bar->FSuprDr = value;
}

void TProfileSupLatura::SeteazaTotateSuduraSt(bool value) {
    for (TProfilSupLatura* bar : ListaProfile())
        bar->FSuduraSt = value;
}

void TProfileSupLatura::SeteazaTotateSuduraDr(bool value) {
    for (TProfilSupLatura* bar : ListaProfile())
        bar->FSuduraDr = value;
}

bool TProfileSupLatura::ProfileleDedesuptAuSuprStMaiMicDecat(int index) const {
    return RunsFurtherThanThoseBelow(*this, index, &TProfilSupLatura::FSuprSt);
}

bool TProfileSupLatura::ProfileleDedesuptAuSuprDrMaiMicDecat(int index) const {
    return RunsFurtherThanThoseBelow(*this, index, &TProfilSupLatura::FSuprDr);
}

// Settles only the corner at the start of this list, against the end of the run before it. The
// corner at its own end is settled when the next list makes this call. Without a list before it
// there is nothing to do.
void TProfileSupLatura::CorecteazaSuprapuneri(bool stangaEsteMaiImportanta) {
    TProfileSupLatura* left = PrSupSt_CelMaiDinStColiniar();
    if (!left)
        return;
    // Counts may be stale after bars were removed: a 5 against two bars becomes 2. GiveWay then
    // works on numbers that name real bars.
    for (TProfilSupLatura* bar : ListaProfile())
        bar->FSuprSt = std::clamp(bar->FSuprSt, 0, left->Count());
    for (TProfilSupLatura* bar : left->ListaProfile())
        bar->FSuprDr = std::clamp(bar->FSuprDr, 0, Count());

    constexpr TOverlap atStart = &TProfilSupLatura::FSuprSt;
    constexpr TOverlap atEnd = &TProfilSupLatura::FSuprDr;
    // The list that gives way first loses the room, and the second pass sees its shortened counts.
    // With two bars on each side, all claiming 2, and the left more important, this list drops to
    // 0 and 1, while the left keeps 2 and 2. The second pass is still needed for crossings that
    // remain.
    if (stangaEsteMaiImportanta)
        GiveWay(*this, atStart, *left, atEnd);
    GiveWay(*left, atEnd, *this, atStart);
    if (!stangaEsteMaiImportanta)
        GiveWay(*this, atStart, *left, atEnd);
}

// Measures

double LungPr(const TProfileSupLatura& list, int index) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    // The side chooses between chord and arc, and between the short and the long arc. The radius
    // must be that of the same edge as the two points: the outer circle here, the inner one in
    // LungInteriorPr.
    return bar ? list.FLatura->LengthBetween(bar->FP2, bar->FP3, bar->FCercExt.r) : 0;
}

double LungInteriorPr(const TProfileSupLatura& list, int index) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    return bar ? list.FLatura->LengthBetween(bar->FP1, bar->FP4, bar->FCercInt.r) : 0;
}

double CoardaCerc(const TProfileSupLatura& list, int index) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    return bar ? Distanta(bar->FP2, bar->FP3) : 0;
}

double RazaCerc(const TProfileSupLatura& list, int index) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    return bar ? bar->FCercExt.r : 0;
}

double HBolta(const TProfileSupLatura& list, int index) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    // Radius and chord alone would fit a low and a high arch; the centre and the direction of the
    // bulge tell which one it is.
    return bar ? HBoltaDinRazaSiCentru(bar->FP2, bar->FP3, bar->FCercExt.Centru(),
                                       list.FLatura->FDirBolta, bar->FCercExt.r)
               : 0;
}

double Unghi1Pr(const TProfileSupLatura& list, int index, bool inclusivLaBolta) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    // Without an angle to measure the end counts as cut square.
    if (!HasEndAngles(list, bar, inclusivLaBolta))
        return 90;
    const TLatura& side = *list.FLatura;
    // On an arch the cut is measured against the tangent at the corner, found by a quarter turn of
    // the radius. The outer corner at the far end would give the chord's direction, which is off
    // by more the higher the arch.
    const TPointD along = side.AreBolta() ? RotestePunct(bar->FCercExt.Centru(), bar->FP2,
                                                         Radians(-90 * side.FDirBolta))
                                          : bar->FP3;
    return SawAngle(UnghiTreiPuncte(bar->FP2, bar->FP1, along));
}

double Unghi2Pr(const TProfileSupLatura& list, int index, bool inclusivLaBolta) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    if (!HasEndAngles(list, bar, inclusivLaBolta))
        return 90;
    const TLatura& side = *list.FLatura;
    // The mirror image of the start: the quarter turn goes the other way and the two points are
    // passed in reverse order, so both ends are measured in the same sense.
    const TPointD along = side.AreBolta() ? RotestePunct(bar->FCercExt.Centru(), bar->FP3,
                                                         Radians(90 * side.FDirBolta))
                                          : bar->FP2;
    return SawAngle(UnghiTreiPuncte(bar->FP3, along, bar->FP4));
}

double SuprafataMP(const TProfileSupLatura& list, int index) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    // The corners are joined by straight lines, so the curve of an arched bar does not enter.
    return bar ? AriePoligon({bar->FP1, bar->FP2, bar->FP3, bar->FP4}) : 0;
}

double SuprafataMPTotal(const TProfileSupLatura& list) {
    double area = 0;
    for (int index = 1; index <= list.Count(); ++index)
        if (list.GetProfile(index)->Vizibil())
            area += SuprafataMP(list, index);
    return area;
}
