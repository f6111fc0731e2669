/*
 * Keeps the older form of additional profiles: four lists of bars around a window's bounding box,
 * with a joint at each corner. Edits that add, replace or remove bars go through GrowWindow, which
 * keeps the window's total size current, and Lung measures from that total. The amounts cut off at
 * the ends do not follow such edits; RecalculeazaCoteProfileSup works them out, settling the
 * joints first, then fitting each list between its neighbours, then adapting to the window's
 * shape. TOldListPlace supplies the neighbours, corners and directions for this.
 */
#include "engine/model/old_additions.h"

#include "engine/core/engine_base.h"
#include "engine/model/model_state.h"
#include "engine/model/window.h"

namespace {

/// A list among its neighbours. Lists and corners are numbered alike: each starts at its corner.
struct TOldListPlace {
    // The list must be one of the four in its set, as its index decides the rest. Index 1, the
    // right side, gets the top as Before, the bottom as After, and the joints at the top right and
    // bottom right. Neighbours come out writable even from a const list.
    explicit TOldListPlace(const TProfileSup& list)
        : Set(*list.FParintePrSup), Window(*Set.FParinteFerUsa),
          Nr(IndexOfItem(Set.Liste(), &list)), Before(*Set.Liste()[(Nr + 3) % 4]),
          After(*Set.Liste()[(Nr + 1) % 4]), Joint1(Set.Imb(TCorner(Nr))),
          Joint2(Set.Imb(TCorner((Nr + 1) % 4))) {}

    // Members are initialised in the order declared here. Nr needs Set, and the neighbours and
    // joints need Nr, so this order must stay.
    TProfileSup4Laturi& Set;
    TFereastraUsa& Window;
    int Nr;
    TProfileSup& Before;
    TProfileSup& After;
    TImbProfileSup& Joint1;
    TImbProfileSup& Joint2;

    bool IsLevel() const { return Nr % 2 == 0; }

    /// The corner of the window at which it starts, or one further on.
    TPointD Corner(int further = 0) const {
        // Clockwise from the top left: 0 is (0, 0), 1 is (width, 0), 2 is (width, height), 3 is
        // (0, height).
        const int corner = (Nr + further) % 4;
        return {corner == 1 || corner == 2 ? Window.FWidth : 0, corner >= 2 ? Window.FHeight : 0};
    }
    double Along(const TPointD& point) const { return IsLevel() ? point.X : point.Y; }
    double Across(const TPointD& point) const { return IsLevel() ? point.Y : point.X; }

    /// The straight side of the window's shape that lies on this edge of its bounding box.
    const TLatura* SideOnEdge() const {
        // Needs a window with a shape. Both ends must lie within 0.1 of the edge, so a slanting
        // side that merely starts there does not count.
        return FirstThat(Window.FormaNereg()->Laturi(), [this](const TLatura& side) {
            return side.NuAreBolta() && std::abs(Across(side.P1() - Corner())) <= 0.1 &&
                   std::abs(Across(side.P2() - Corner())) <= 0.1;
        });
    }
};

double Shortening(const TProfil& bar) {
    return bar.CotaImbSt + bar.CotaImbDr + bar.C_Bandou1 + bar.C_Bandou2;
}

// With ips1Complet the list that starts at the corner stops short and the one that ends there runs
// through; ips2Complet is the reverse. A mitre takes off just the difference in width: 20 for a
// bar of 30 beside one of 50, where a stop takes off 50.
void FitBetweenNeighbours(TProfileSup& list) {
    const TOldListPlace place(list);
    const auto shortening = [&](const TProfileSup& neighbour, TImbProfileSup joint, bool stops) {
        const double width = neighbour.C_TotalIntSauExt();
        return (stops ? width : 0) + (joint == ips12Complet ? width - list.C_TotalIntSauExt() : 0);
    };
    for (TProfilSup& each : list.FProfile) {
        TProfil& bar = each.Profil;
        // A bar whose C_Bandou1 is not 0 stops at the neighbour whatever the joint.
        bar.CotaImbSt = shortening(place.Before, place.Joint1,
                                   place.Joint1 == ips1Complet || bar.C_Bandou1 != 0);
        bar.CotaImbDr = shortening(place.After, place.Joint2,
                                   place.Joint2 == ips2Complet || bar.C_Bandou2 != 0);
    }
}

void DropIfWithoutSide(TProfileSup& list) {
    const TOldListPlace place(list);
    if (place.SideOnEdge())
        return;
    // Clear also takes these bars off the window's total size. The neighbours then have nothing to
    // give way to here, so their ends that met this list go back to 0.
    list.Clear();
    place.Before.Set_CotaImbDr(0);
    place.After.Set_CotaImbSt(0);
}

void ShortenToSide(TProfileSup& list) {
    const TOldListPlace place(list);
    const TLatura* side = place.SideOnEdge();
    if (!side || list.NrProfileVizibile() == 0)
        return;
    // Lung starts from the total size, which includes the neighbour's outward width, so that width
    // goes along with the gap. In a window 1000 wide with a left bar of 50, a top side that starts
    // at 300 gives 350, and 1050 − 350 leaves the side's 700.
    if (const double gap = std::abs(place.Along(side->P1() - place.Corner())); gap > 0.1)
        list.Set_CotaImbSt(gap + place.Before.C_TotalExt());
    if (const double gap = std::abs(place.Along(side->P2() - place.Corner(1))); gap > 0.1)
        list.Set_CotaImbDr(gap + place.After.C_TotalExt());
}

} // namespace

// The list of one side

TProfilSup TProfileSup::GetProfile(int nr) const {
    // Returns a copy. The −1 that PrimulNrProfilVizibil gives when no bar is visible ends up here
    // too, as an index out of range.
    return Has(nr) ? FProfile[nr] : TProfilSup{};
}

int TProfileSup::NrProfileVizibile() const {
    return int(std::ranges::count(FProfile, true, &TProfilSup::swVizibil));
}

int TProfileSup::PrimulNrProfilVizibil() const {
    const auto visible = std::ranges::find(FProfile, true, &TProfilSup::swVizibil);
    return visible == FProfile.end() ? -1 : int(visible - FProfile.begin());
}

double TProfileSup::C_TotalExt() const {
    return FParintePrSup->FSpreInt ? 0 : C_TotalIntSauExt();
}

double TProfileSup::C_TotalInt() const {
    return FParintePrSup->FSpreInt ? C_TotalIntSauExt() : 0;
}

double TProfileSup::C_TotalIntSauExt() const {
    double width = 0;
    for (const TProfilSup& bar : FProfile)
        if (bar.swVizibil)
            width += bar.Profil.C_Total;
    return width;
}

int TProfileSup::Unghi1() const {
    return TOldListPlace(*this).Joint1 == ips12Complet ? 45 : 90;
}

int TProfileSup::Unghi2() const {
    return TOldListPlace(*this).Joint2 == ips12Complet ? 45 : 90;
}

double TProfileSup::Lung(int nr) const {
    if (!Has(nr))
        return 0;
    const TOldListPlace place(*this);
    const TProfil& bar = FProfile[nr].Profil;
    const int mitres = (Unghi1() == 45) + (Unghi2() == 45);
    // Each mitred end of an outward bar adds its C_Buza: a total of 1100 with no shortening, two
    // mitres and a C_Buza of 5 gives 1110.
    return place.Along({place.Window.FTotalWidth, place.Window.FTotalHeight}) - Shortening(bar) +
           (place.Set.FSpreInt ? 0 : mitres * bar.C_Buza);
}

// Starts from the window's own size, not the total. At a mitre only inward neighbours take off
// their width, since C_TotalInt is 0 for outward ones.
double TProfileSup::LungInterior(int nr) const {
    if (!Has(nr))
        return 0;
    const TOldListPlace place(*this);
    return place.Along({place.Window.FWidth, place.Window.FHeight}) -
           (place.Joint1 == ips12Complet ? place.Before.C_TotalInt() : 0) -
           (place.Joint2 == ips12Complet ? place.After.C_TotalInt() : 0) -
           Shortening(FProfile[nr].Profil);
}

// The bar counts as a trapezium, its mean length times its width: lengths of 1000 and 1100 with a
// width of 50 give 52,500, or 0.0525 after the division. A bad index gives 0, as both lengths are
// 0.
double TProfileSup::SuprafataMP(int nr) const {
    return (LungInterior(nr) + Lung(nr)) / 2 * GetProfile(nr).Profil.C_Total / 1'000'000;
}

double TProfileSup::SuprafataMPTotal() const {
    double area = 0;
    for (int nr = 0; nr < Count(); ++nr)
        if (FProfile[nr].swVizibil && !FParintePrSup->FSpreInt)
            area += SuprafataMP(nr);
    return area;
}

// Bars at the top and foot change the height, those at the sides the width. Code that alters
// FProfile directly bypasses this and needs RecalculeazaTotalWidthTotalHeightFer afterwards.
void TProfileSup::GrowWindow(const TProfilSup& bar, int sign) {
    const TOldListPlace place(*this);
    if (bar.swVizibil && !place.Set.FSpreInt)
        (place.IsLevel() ? place.Window.FTotalHeight : place.Window.FTotalWidth) +=
            sign * bar.Profil.C_Total;
}

void TProfileSup::MarkWindow() const {
    FParintePrSup->FParinteFerUsa->RaiseFlags();
}

void TProfileSup::Add(TProfilSup bar, bool genereazaIDUnicProfil) {
    MarkWindow();
    if (genereazaIDUnicProfil)
        FParintePrSup->FParinteFerUsa->GenereazaIDuriProfilFaraBaghete(bar.Profil);
    GrowWindow(bar, 1);
    FProfile.push_back(std::move(bar));
}

void TProfileSup::Assign(const TProfileSup& source, bool genereazaIDUnicProfil) {
    // The count is taken once, so a list assigned to itself is doubled and the loop still ends.
    for (int nr = 0, count = source.Count(); nr < count; ++nr)
        Add(source.FProfile[nr], genereazaIDUnicProfil);
}

void TProfileSup::SetProfile(int nr, TProfilSup bar) {
    if (!Has(nr))
        return;
    MarkWindow();
    // The old bar comes off before it is overwritten, since the new one may differ in width or
    // visibility.
    GrowWindow(FProfile[nr], -1);
    GrowWindow(bar, 1);
    FProfile[nr] = std::move(bar);
}

void TProfileSup::Delete(int nr) {
    if (!Has(nr))
        return;
    MarkWindow();
    GrowWindow(FProfile[nr], -1);
    FProfile.erase(FProfile.begin() + nr);
}

void TProfileSup::Clear() {
    MarkWindow();
    for (const TProfilSup& bar : FProfile)
        GrowWindow(bar, -1);
    FProfile.clear();
}

void TProfileSup::SeteazaCodUnicElement(int nr, int codUnicElement) {
    if (!Has(nr))
        return;
    MarkWindow();
    FProfile[nr].Profil.CodUnicElement = codUnicElement;
}

void TProfileSup::Set_CotaImbSt(double value) {
    MarkWindow();
    for (TProfilSup& bar : FProfile)
        bar.Profil.CotaImbSt = bar.Profil.CotaImbStDesen = value;
}

void TProfileSup::Set_CotaImbDr(double value) {
    MarkWindow();
    for (TProfilSup& bar : FProfile)
        bar.Profil.CotaImbDr = bar.Profil.CotaImbDrDesen = value;
}

void TProfileSup::SchimbaCuloarePlacare(const TCuloare& cladding) {
    for (TProfilSup& bar : FProfile)
        bar.Profil.SchimbaCuloarePlacare(cladding);
}

// All four

TProfileSup4Laturi::TProfileSup4Laturi(TFereastraUsa& window)
    : FParinteFerUsa(&window), FSus(*this, ppSus), FDr(*this, ppDr), FJos(*this, ppJos),
      FSt(*this, ppSt) {}

TProfileSup* TProfileSup4Laturi::ProfilSupDupaPozitie(TPozitieProfilSDSJ position) {
    return FirstThat(Liste(), [&](const TProfileSup& list) { return list.FPozitie == position; });
}

// With a shape, nr counts the shape's sides, and the list is the one whose position leads to that
// same side. Without one it is an index into Liste(), from 0 for the top.
TProfileSup* TProfileSup4Laturi::ProfilSupDupaNrLatura(int nr) {
    const TFormaNereg* shape = FParinteFerUsa->FormaNereg();
    if (!shape)
        return ItemAt(Liste(), nr);
    return FirstThat(Liste(), [&](const TProfileSup& list) {
        return shape->LaturaDupaPozitie(list.FPozitie) == shape->LaturaDupaNr(nr);
    });
}

// Seen from outside, left and right change places.
TProfileSup& TProfileSup4Laturi::StPrivitor() {
    return FParinteFerUsa->FOVEng.VarDefO().swDesenVedereDinInterior ? FSt : FDr;
}

TProfileSup& TProfileSup4Laturi::DrPrivitor() {
    return &StPrivitor() == &FSt ? FDr : FSt;
}

// The order must match Liste(), so that list n starts at corner n. A value beyond the four makes
// at() throw std::out_of_range.
TImbProfileSup& TProfileSup4Laturi::Imb(TCorner corner) {
    return *std::array{&FImbSusSt, &FImbSusDr, &FImbJosDr, &FImbJosSt}.at(size_t(corner));
}

// The bars keep their present end cuts until RecalculeazaCoteProfileSup runs.
void TProfileSup4Laturi::SetImb(TCorner corner, TImbProfileSup value) {
    FParinteFerUsa->RaiseFlags();
    Imb(corner) = value;
}

void TProfileSup4Laturi::SetSpreInt(bool value) {
    if (std::exchange(FSpreInt, value) == value)
        return;
    FParinteFerUsa->RaiseFlags();
    // GrowWindow goes by the present flag and cannot take back widths added under the other one,
    // so the total is built anew. With 50 on either side of 1000, turning the bars inwards brings
    // 1100 down to 1000.
    RecalculeazaTotalWidthTotalHeightFer();
}

void TProfileSup4Laturi::Assign(const TProfileSup4Laturi& source, bool genereazaIDUnicProfil) {
    FSpreInt = source.FSpreInt; // first, or bars that lie inwards would make the window larger
    FSt.Assign(source.FSt, genereazaIDUnicProfil);
    FDr.Assign(source.FDr, genereazaIDUnicProfil);
    FSus.Assign(source.FSus, genereazaIDUnicProfil);
    FJos.Assign(source.FJos, genereazaIDUnicProfil);
    FImbSusSt = source.FImbSusSt;
    FImbSusDr = source.FImbSusDr;
    FImbJosDr = source.FImbJosDr;
    FImbJosSt = source.FImbJosSt;
}

void TProfileSup4Laturi::ReseteazaCodUnicElement() {
    for (TProfileSup* list : Liste())
        for (TProfilSup& bar : list->FProfile)
            bar.Profil.CodUnicElement = 0;
}

void TProfileSup4Laturi::RecalculeazaTotalWidthTotalHeightFer() {
    TFereastraUsa& window = *FParinteFerUsa;
    window.FTotalWidth = window.FWidth + FSt.C_TotalExt() + FDr.C_TotalExt();
    window.FTotalHeight = window.FHeight + FSus.C_TotalExt() + FJos.C_TotalExt();
}

void TProfileSup4Laturi::RecalculeazaCoteProfileSup() {
    FParinteFerUsa->MarkChanged();
    // Only single bars are mitred.
    for (const TProfileSup* list : Liste()) {
        // The joints refer into the set, so a mitre replaced here is gone for the neighbour at
        // that corner too. This has to finish for all lists before the fitting reads the joints.
        const TOldListPlace place(*list);
        for (TImbProfileSup* joint : {&place.Joint1, &place.Joint2})
            if (*joint == ips12Complet && list->NrProfileVizibile() > 1)
                *joint = ips1Complet;
    }
    for (TProfileSup* list : Liste())
        FitBetweenNeighbours(*list);
    if (!FParinteFerUsa->FormaNereg())
        return;
    // After the fitting, which would overwrite the zeros that a drop leaves on the neighbours'
    // ends.
    for (TProfileSup* list : Liste())
        DropIfWithoutSide(*list);
    // A pass of its own after the drops: a later drop would reset a gap set here to 0, and the
    // neighbours' widths read here must no longer include dropped bars.
    for (TProfileSup* list : Liste())
        ShortenToSide(*list);
}
