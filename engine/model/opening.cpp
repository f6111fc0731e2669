/*
 * Builds the openings of a window and answers questions about their place in its tree. Two layouts
 * run side by side: with a shape, position and neighbours come from the shape and the ids of its
 * profiles; without one, from the stored rectangle and the order of the parent's children. Within
 * a frame an opening hangs from its parent opening, while a frame's root hangs from the frame, so
 * the climbing methods switch between FParinteOchi and FParinteRama. The leaves of a pair find
 * each other across the French mullion, and FActiv tells them apart.
 */
#include "engine/model/opening.h"

#include "engine/model/glazing_bars.h"
#include "engine/model/mullions_by_id.h"
#include "engine/model/shape_queries.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"

namespace {

// Only for an opening with a parent. The index passed on can be −1 or the number of children, at
// either end of the list.
TOchi* SiblingOf(const TOchi& opening, int step) {
    return ItemAt(opening.FParinteOchi->Ochiuri(), opening.IndexInOchiParinte() + step);
}

/// The first filled opening beside this one that is level with it at its top or foot.
TOchi* LevelNeighbour(const TOchi& opening, bool right, bool bottom) {
    // Sides run clockwise, the left one upwards and the right one downwards. The foot is therefore
    // P2 at the right but P1 at the left. The shape must have both sides.
    const auto corner = [bottom](const TFormaNereg& shape, bool atRight) {
        const TLatura& side = atRight ? *shape.LaturaDr() : *shape.LaturaSt();
        return atRight == bottom ? side.P2() : side.P1();
    };
    if (!opening.FFormaNereg)
        return nullptr;
    const TPointD point = corner(*opening.FFormaNereg, right);
    // Searches the whole window, not just the siblings, and compares this corner with the facing
    // corner of the other opening.
    return FirstThat(opening.FParinteFereastraUsa->FOchiuri, [&](const TOchi& other) {
        return &other != &opening && other.FFormaNereg && !other.EOchiImpartit() &&
               corner(*other.FFormaNereg, !right).SimilarTo(point, 1);
    });
}

} // namespace

TOchi::TOchi(TFereastraUsa& window) : FOVEng(window.FOVEng), FParinteFereastraUsa(&window) {}

TOchi::TOchi(TFereastraUsa& window, TNewOpening opening, const TRectangle& place,
             TSideProfiles profiles)
    : FOVEng(window.FOVEng), FParinteFereastraUsa(&window), FParinteOchi(opening.ParinteOchi),
      FParinteRama(opening.ParinteRama), FNrOchi(opening.NrOchi), FLeft(place.Left),
      FTop(place.Top), FWidth(place.Width), FHeight(place.Height),
      FProfilSus(std::move(profiles.Sus)), FProfilDr(std::move(profiles.Dr)),
      FProfilJos(std::move(profiles.Jos)), FProfilSt(std::move(profiles.St)),
      FTermopan(std::move(opening.Termopan)),
      FTipSipciSiGarnituri(std::move(opening.TipSipciSiGarnituri)) {}

// The shape must not be null, as its size is read before it is moved in. The place stays 0, 0
// because Left() and Top() ask the shape, which in turn points back to this opening.
TOchi::TOchi(TFereastraUsa& window, TNewOpening opening, std::unique_ptr<TFormaNereg> shape)
    : TOchi(window, std::move(opening), {0, 0, shape->Width(), shape->Height()}, {}) {
    FFormaNereg = std::move(shape);
    FFormaNereg->SetParinteOchi(this);
}

TOchi::~TOchi() = default;

// Setters

void TOchi::SetDeschidereInterior(bool value) {
    FParinteFereastraUsa->MarkChanged();
    FDeschidereInterior = value;
}

// Changes this leaf alone; a partner keeps its own flag.
void TOchi::SetActiv(bool value) {
    if (std::exchange(FActiv, value) != value)
        FParinteFereastraUsa->MarkChanged();
}

void TOchi::SetFixHeight(bool value) {
    FParinteFereastraUsa->SetswModificat(true);
    FFixHeight = value;
}

void TOchi::SetFerAreManer(bool value) {
    FParinteFereastraUsa->SetswModificat(true);
    FFerAreManer = value;
}

void TOchi::SetGrupaFeronerie(const QString& value) {
    FParinteFereastraUsa->SetswModificat(true);
    FGrupaFeronerie = value;
}

void TOchi::SetAuFostSchimbariManualeInCdsSetFer(bool value) {
    FParinteFereastraUsa->SetswModificat(true);
    FAuFostSchimbariManualeInCdsSetFer = value;
}

// A number already in use is refused without notice, so FNrOchi may be unchanged afterwards.
void TOchi::SetNrOchi(int value) {
    if (!FParinteFereastraUsa->OchiDupaNr(value))
        SeteazaFortatNrOchi(value);
}

// Does not look for duplicates. The window's last number only rises: from 7, a value of 3 leaves 7
// and a value of 9 makes it 9.
void TOchi::SeteazaFortatNrOchi(int value) {
    FNrOchi = value;
    int& last = FParinteFereastraUsa->FNrUltimuluiOchi;
    last = std::max(last, value);
}

// Its form

bool TOchi::FormaEsteDreptunghi() const {
    return !FFormaNereg || EsteDreptunghi(*FFormaNereg);
}

bool TOchi::FormaAreBolte() const {
    return FFormaNereg && AreBolte(*FFormaNereg);
}

// Down and up the tree

TOchi* TOchi::OchiChildPozitie(TPozitieProfilSDSJ preferred) const {
    // How far from that side a child lies, and what decides between two that lie as far.
    const auto place = [preferred](const TOchi& child) -> std::pair<double, double> {
        // The smaller pair wins, so the foot and the right are negated. Ties go to the leftmost
        // child for top and foot, to the topmost for the sides.
        if (preferred == ppSus || preferred == ppJos)
            return {preferred == ppSus ? child.Top() : -child.Bottom(), child.Left()};
        return {preferred == ppSt ? child.Left() : -child.Right(), child.Top()};
    };
    TOchi* best = ItemAt(Ochiuri(), 0);
    if (preferred == ppNu)
        return best;
    // Without children the loop does not run, so best is not dereferenced.
    for (TOchi* child : Ochiuri()) {
        const auto [distance, second] = place(*child);
        const auto [bestDistance, bestSecond] = place(*best);
        // With ppSus, tops of 0 and 0.005 count as level, and a child at left 0 then beats one at
        // left 500.
        if (std::abs(distance - bestDistance) <= 0.01 ? second < bestSecond
                                                      : distance < bestDistance)
            best = child;
    }
    return best;
}

// An opening is not its own child.
bool TOchi::IsChild(const TOchi* opening) const {
    return FirstThat(
        Ochiuri(), [&](const TOchi& child) { return &child == opening || child.IsChild(opening); });
}

int TOchi::IndexInOchiParinte() const {
    return FParinteOchi ? IndexOfItem(FParinteOchi->Ochiuri(), this) : -1;
}

// Climbs to the root of the frame, the one opening on the way that knows it.
TRama* TOchi::RamaInCareEste() const {
    return FParinteOchi ? FParinteOchi->RamaInCareEste() : FParinteRama;
}

// The frame of a sash has an opening that holds it; the outer one has none.
bool TOchi::EOchiInToc() const {
    const TRama* frame = RamaInCareEste();
    return frame && !frame->FParinteOchi;
}

TOchi* TOchi::HolderOfSash() const {
    return FParinteRama ? FParinteRama->FParinteOchi : nullptr;
}

// Unlike FParinteOchi, this also steps out of a sash, and ends with null at the root of the outer
// frame.
TOchi* TOchi::OpeningAbove() const {
    return FParinteRama ? HolderOfSash() : FParinteOchi;
}

TComandaCFU* TOchi::ParinteComanda() const {
    return FParinteFereastraUsa->ParinteComanda();
}

bool TOchi::Selectat() const {
    const TWindowSelection& selection = FParinteFereastraUsa->FSelection;
    return selection.OchiSel == FNrOchi || std::ranges::count(selection.OchiuriSel, FNrOchi) > 0;
}

// Neighbours. A rectangle's are those in its parent's list, whichever way that is divided.

TOchi* TOchi::OchiStanga() const {
    // The root of a frame has no neighbours, even inside a sash. With a shape, the opening across
    // the mullion need not be a sibling.
    return !FParinteOchi ? nullptr
           : FFormaNereg ? OchiStBandou(*FParinteFereastraUsa, ProfilSt().IDUnicProfil)
                         : SiblingOf(*this, -1);
}

TOchi* TOchi::OchiDreapta() const {
    return !FParinteOchi ? nullptr
           : FFormaNereg ? OchiDrBandou(*FParinteFereastraUsa, ProfilDr().IDUnicProfil)
                         : SiblingOf(*this, 1);
}

TOchi* TOchi::OchiSus() const {
    return !FParinteOchi ? nullptr
           : FFormaNereg ? OchiSusBandou(*FParinteFereastraUsa, ProfilSus().IDUnicProfil)
                         : SiblingOf(*this, -1);
}

TOchi* TOchi::OchiJos() const {
    return !FParinteOchi ? nullptr
           : FFormaNereg ? OchiJosBandou(*FParinteFereastraUsa, ProfilJos().IDUnicProfil)
                         : SiblingOf(*this, 1);
}

TOchi* TOchi::OchiStSus() const {
    return LevelNeighbour(*this, false, false);
}

TOchi* TOchi::OchiStJos() const {
    return LevelNeighbour(*this, false, true);
}

TOchi* TOchi::OchiDrSus() const {
    return LevelNeighbour(*this, true, false);
}

TOchi* TOchi::OchiDrJos() const {
    return LevelNeighbour(*this, true, true);
}

// The leaves of a pair

TOchi* TOchi::OchiLangaStulp() const {
    // The right side is asked first, so it decides when both sides have such a mullion.
    if (RO_ProfilStulp(ProfilDr().TipProfil))
        return OchiDreapta();
    return RO_ProfilStulp(ProfilSt().TipProfil) ? OchiStanga() : nullptr;
}

// Null for the active leaf itself; the partner's own flag is not checked.
TOchi* TOchi::OchiActiv() const {
    return FActiv ? nullptr : OchiLangaStulp();
}

TOchi* TOchi::OchiInactiv() const {
    return FActiv ? OchiLangaStulp() : nullptr;
}

TOchi* TOchi::OchiActivOricare() const {
    if (TOchi* partner = OchiActiv())
        return partner;
    // OchiActiv gave none either because this leaf is active already or because it has no partner.
    // In the second case this const call changes FActiv, without marking the window.
    auto* self = const_cast<TOchi*>(this);
    self->FActiv = true;
    return self;
}

// Unlike OchiActivOricare this can be null, for an active leaf without a partner.
TOchi* TOchi::OchiInactivOricare() const {
    return FActiv ? OchiInactiv() : const_cast<TOchi*>(this);
}
