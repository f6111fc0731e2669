/*
 * Gives access to the profiles around and inside an opening, which are kept in one of two places.
 * With FFormaNereg set they belong to the sides and dividing lines of that shape; without it they
 * are the opening's own fields. The lookups branch on that pointer and hand out the stored
 * profiles themselves, so a write through a non-const result changes the opening.
 */
#include "engine/model/opening.h"

std::vector<TProfil*> TOchi::ProfileLaturi() {
    if (!FFormaNereg)
        return {&FProfilSus, &FProfilDr, &FProfilJos, &FProfilSt};
    std::vector<TProfil*> profiles;
    for (TLatura* side : FFormaNereg->Laturi())
        profiles.push_back(&side->FProfil);
    return profiles;
}

// Runs the non-const overload and only adds const to the pointers it gets, so both overloads keep
// the same profiles in the same order.
std::vector<const TProfil*> TOchi::ProfileLaturi() const {
    const std::vector<TProfil*> profiles = const_cast<TOchi*>(this)->ProfileLaturi();
    return {profiles.begin(), profiles.end()};
}

std::vector<TProfil*> TOchi::ProfileBandouri() {
    std::vector<TProfil*> profiles;
    if (FFormaNereg)
        for (TImpartLat& line : FFormaNereg->FDimImpartLat)
            profiles.push_back(&line.Profil);
    else
        for (TProfil& profile : FProfilTeuri)
            profiles.push_back(&profile);
    return profiles;
}

std::vector<const TProfil*> TOchi::ProfileBandouri() const {
    const std::vector<TProfil*> profiles = const_cast<TOchi*>(this)->ProfileBandouri();
    return {profiles.begin(), profiles.end()};
}

TProfil* TOchi::PProfilBandou(int indexBnd) {
    return ItemAt(ProfileBandouri(), indexBnd);
}

TProfil* TOchi::PProfilLatura(TPozitieProfilSDSJ position) {
    if (FFormaNereg) {
        TLatura* side = FFormaNereg->LaturaDupaPozitie(position);
        return side ? &side->FProfil : nullptr;
    }
    // Positions count from 1 in the order up, down, left, right, which is not the order of
    // ProfileLaturi. Position 3 becomes index 2 and so &FProfilSt.
    return ItemAt(std::array{&FProfilSus, &FProfilJos, &FProfilSt, &FProfilDr}, int(position) - 1);
}

const TProfil& TOchi::ProfilLatura(TPozitieProfilSDSJ position) const {
    const TProfil* profile = const_cast<TOchi*>(this)->PProfilLatura(position);
    // A side that the shape does not have yields the shared empty profile, so the reference can be
    // read without a check.
    return profile ? *profile : ProfilGol();
}

TLatura* TOchi::Side(TPozitieProfilSDSJ position) const {
    return FFormaNereg ? FFormaNereg->LaturaDupaPozitie(position) : nullptr;
}

TLatura* TOchi::LaturaDupaID(int idProfil) const {
    return FFormaNereg ? FFormaNereg->LaturaDupaIDProfil(idProfil) : nullptr;
}

const TProfil& TOchi::ProfilSt() const {
    return ProfilLatura(ppSt);
}

const TProfil& TOchi::ProfilDr() const {
    return ProfilLatura(ppDr);
}

const TProfil& TOchi::ProfilSus() const {
    return ProfilLatura(ppSus);
}

const TProfil& TOchi::ProfilJos() const {
    return ProfilLatura(ppJos);
}

const TProfil& TOchi::ProfilPrag() const {
    return *const_cast<TOchi*>(this)->PProfilPrag();
}

TProfil* TOchi::PProfilSt() {
    return PProfilLatura(ppSt);
}

TProfil* TOchi::PProfilDr() {
    return PProfilLatura(ppDr);
}

TProfil* TOchi::PProfilSus() {
    return PProfilLatura(ppSus);
}

TProfil* TOchi::PProfilJos() {
    return PProfilLatura(ppJos);
}

TProfil* TOchi::PProfilPrag() {
    return FFormaNereg ? &FFormaNereg->LaturaPrag()->FProfil : &FProfilJos;
}
