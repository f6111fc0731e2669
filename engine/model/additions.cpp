/*
 * Finds the lists of additional bars on the sides of an item's outline, and reads or sets how two
 * lists meet at a corner. Look-ups by position go through the side; look-ups by identifier search
 * the lists one after another and then ask the list found for the bar. A joint isn't stored as
 * such: it is worked out from the overlaps kept in the first bars of both lists, and setting one
 * rewrites the overlaps of the bars. Both the functions that take a list and those that take a
 * corner only choose the pair of lists and leave the work to one helper. CreazaProfileSupLatura
 * has to run before a new side can hold bars.
 */
#include "engine/model/additions.h"

#include "engine/core/engine_base.h"
#include "engine/model/accessories.h"
#include "engine/model/item.h"
#include "engine/model/model_state.h"
#include "engine/model/shape_queries.h"
#include "engine/model/window.h"

namespace {

/// The lists that meet at a corner. Without an outline there are none.
struct TListsAtCorner {
    // Going clockwise, the list of the side that ends at the corner and that of the side that
    // starts there. Either may be null.
    TProfileSupLatura* Ending;
    TProfileSupLatura* Starting;

    bool BothHaveBars() const {
        return Ending && Starting && Ending->Count() > 0 && Starting->Count() > 0;
    }

    // Reads the joint back from the first bar of each list, bars being numbered from 1. No overlap
    // on the ending bar means ips2Complet; overlaps on both mean a mitre; an overlap on the ending
    // bar alone, say 3 and 0, means ips1Complet. A corner without bars on both sides also answers
    // ips1Complet.
    TImbProfileSup Joint() const {
        if (!BothHaveBars())
            return ips1Complet;
        if (Ending->GetProfile(1)->FSuprDr == 0)
            return ips2Complet;
        return Starting->GetProfile(1)->FSuprSt != 0 ? ips12Complet : ips1Complet;
    }

    // Answers the joint that was really set, which may differ from the one asked for. The owner is
    // marked as changed even if the joint stays the same.
    TImbProfileSup SetJoint(TImbProfileSup joint) const {
        if (!Ending || !Starting)
            return ips1Complet;
        Ending->FParinteObj->MarkChanged();
        const auto mustBeSquare = [](const TProfilSupLatura& bar) {
            return bar.FProfil.UnghiIntregStDr();
        };
        // One bar on either side that can't be mitred is enough to turn the whole corner into
        // ips1Complet.
        if (joint == ips12Complet && (FirstThat(Ending->ListaProfile(), mustBeSquare) ||
                                      FirstThat(Starting->ListaProfile(), mustBeSquare)))
            joint = ips1Complet;

        // In a mitre the overlap of a bar is its own number: 1 for the first, 2 for the second.
        // None is 0, which is how Joint recognises the mitre.
        if (joint == ips12Complet) {
            for (int index = 1; index <= Ending->Count(); ++index)
                Ending->GetProfile(index)->FSuprDr = index;
            for (int index = 1; index <= Starting->Count(); ++index)
                Starting->GetProfile(index)->FSuprSt = index;
        } else {
            // The side that runs through is given the number of bars on the other side, and the
            // other side is given 0. With 2 ending and 3 starting bars, ips1Complet passes 3 to
            // the ending list and 0 to the starting one; ips2Complet passes 0 and 2.
            Ending->SeteazaTotatePrSupDr(joint == ips1Complet ? Starting->Count() : 0);
            Starting->SeteazaTotatePrSupSt(joint == ips2Complet ? Ending->Count() : 0);
            // Only a mitre can keep its weld, so any other joint clears it on both sides.
            SetWelded(false);
        }
        return joint;
    }

    // The first ending bar answers for the corner, since SetWelded passes the same value to both
    // lists.
    bool IsWelded() const { return BothHaveBars() && Ending->GetProfile(1)->FSuduraDr; }

    void SetWelded(bool welded) const {
        if (!Ending || !Starting)
            return;
        Ending->SeteazaTotateSuduraDr(welded);
        Starting->SeteazaTotateSuduraSt(welded);
    }
};

// The list itself is fetched again through its side, because the parameter is const while the pair
// needs pointers that the setters can edit through.
TListsAtCorner AtStartOf(const TProfileSupLatura& list) {
    return {list.PrSupSt_CelMaiDinStColiniar(), list.FLatura->FProfileSupLatura.get()};
}

TListsAtCorner AtEndOf(const TProfileSupLatura& list) {
    return {list.FLatura->FProfileSupLatura.get(), list.PrSupDr_SarindIntaiPesteColiniare()};
}

TListsAtCorner AtCorner(const TProfileSupPeLaturi& all, TCorner corner) {
    // ppSt stands at both ends so that the last corner needs no special case: SusSt (0) pairs ppSt
    // with ppSus, and JosSt (3) pairs ppJos with ppSt. The order must match that of TCorner.
    constexpr std::array clockwise{ppSt, ppSus, ppDr, ppJos, ppSt};
    return {all.ProfilSupDupaPozitie(clockwise.at(size_t(corner))),
            all.ProfilSupDupaPozitie(clockwise.at(size_t(corner) + 1))};
}

} // namespace

double TProfileSupPeLaturi::C_TotalExtStPrivitor() const {
    // Left and right are stored as seen from inside, so they change places for a viewer outside.
    return FParinteObj->FOVEng.VarDefO().swDesenVedereDinInterior ? FC_TotalExtSt : FC_TotalExtDr;
}

// The lists

TFormaNereg* TProfileSupPeLaturi::FormaNereg() const {
    return FParinteObj->FN();
}

// Sides that have a list keep it with its bars, so this may be called again after sides were
// added.
void TProfileSupPeLaturi::CreazaProfileSupLatura() {
    if (const TFormaNereg* shape = FormaNereg())
        for (TLatura* side : shape->Laturi())
            if (!side->FProfileSupLatura)
                side->FProfileSupLatura =
                    std::make_unique<TProfileSupLatura>(*side, false, *FParinteObj);
}

std::vector<TProfileSupLatura*> TProfileSupPeLaturi::Liste() const {
    std::vector<TProfileSupLatura*> lists;
    if (const TFormaNereg* shape = FormaNereg())
        for (const TLatura* side : shape->Laturi())
            if (side->FProfileSupLatura)
                lists.push_back(side->FProfileSupLatura.get());
    return lists;
}

// Answers none where the outline has no such side, and also where the side has no list yet.
TProfileSupLatura* TProfileSupPeLaturi::ProfilSupDupaPozitie(TPozitieProfilSDSJ position) const {
    const TLatura* side = FormaNereg() ? FormaNereg()->LaturaDupaPozitie(position) : nullptr;
    return side ? side->LStColiniarPrima()->FProfileSupLatura.get() : nullptr;
}

TProfileSupLatura* TProfileSupPeLaturi::St() const {
    return ProfilSupDupaPozitie(ppSt);
}

TProfileSupLatura* TProfileSupPeLaturi::Dr() const {
    return ProfilSupDupaPozitie(ppDr);
}

TProfileSupLatura* TProfileSupPeLaturi::Sus() const {
    return ProfilSupDupaPozitie(ppSus);
}

TProfileSupLatura* TProfileSupPeLaturi::Jos() const {
    return ProfilSupDupaPozitie(ppJos);
}

TProfileSupLatura* TProfileSupPeLaturi::Sel() const {
    // An outline is expected to have a selected side; only the outline itself is tested.
    return FormaNereg() ? FormaNereg()->FLaturaSelectata->FProfileSupLatura.get() : nullptr;
}

// The bars

std::vector<TProfilSupLatura*> TProfileSupPeLaturi::ProfileSupLaturi() const {
    std::vector<TProfilSupLatura*> bars;
    for (const TProfileSupLatura* list : Liste())
        std::ranges::copy(list->ListaProfile(), std::back_inserter(bars));
    return bars;
}

bool TProfileSupPeLaturi::AreProfile() const {
    // The count serves as the condition, so the search ends at the first list that isn't empty.
    return FormaNereg() && FirstThat(ListaProfileSupLat(*FormaNereg()), &TProfileSupLatura::Count);
}

TProfileSupLatura* TProfileSupPeLaturi::ProfileSupLaturaDupaID(int id) const {
    return FirstThat(
        Liste(), [id](const TProfileSupLatura& list) { return list.IndexProfilDupaID(id) > 0; });
}

TProfilSupLatura* TProfileSupPeLaturi::ProfilSupLaturaDupaID(int id) const {
    const TProfileSupLatura* list = ProfileSupLaturaDupaID(id);
    return list ? list->GetProfile(list->IndexProfilDupaID(id)) : nullptr;
}

TProfil* TProfileSupPeLaturi::PProfilDupaID(int id) const {
    TProfilSupLatura* bar = ProfilSupLaturaDupaID(id);
    return bar ? &bar->FProfil : nullptr;
}

const TProfil& TProfileSupPeLaturi::ProfilDupaID(int id) const {
    const TProfil* profile = PProfilDupaID(id);
    // The shared empty profile stands in for a missing one, so that callers get a valid reference.
    return profile ? *profile : ProfilGol();
}

int TProfileSupPeLaturi::IndexProfilDupaID(int id) const {
    const TProfileSupLatura* list = ProfileSupLaturaDupaID(id);
    return list ? list->IndexProfilDupaID(id) : -1;
}

TPozitieProfilSDSJ TProfileSupPeLaturi::PozitieProfilDupaID(int id) const {
    const TProfileSupLatura* list = ProfileSupLaturaDupaID(id);
    return list ? list->FLatura->PozProfilLaturaSDSJ() : ppNu;
}

TAccesoriu* TProfileSupPeLaturi::AccesoriuDupaIDProfil(int id) const {
    const auto* window = dynamic_cast<const TFereastraUsa*>(FParinteObj);
    // A window in a panel uses the panel's list, where equal windows repeat the same identifiers.
    // Entries on another window must therefore be skipped, or a change could reach the twin's
    // accessory. For a panel itself the first match counts.
    TAccesorii& accessories = window ? AccesoriiValide(*window) : FParinteObj->Accesorii();
    for (int index = 0; index < accessories.Count(); ++index)
        if (accessories.FAccesorii[size_t(index)].IDUnicProfilAdausToc == id &&
            !(window && IsOnAnotherWindow(accessories, index, *window)))
            return accessories.PAccesoriu(index);
    return nullptr;
}

void TProfileSupPeLaturi::ReseteazaCodUnicElement() {
    for (TProfilSupLatura* bar : ProfileSupLaturi())
        bar->FProfil.CodUnicElement = 0;
}

bool TProfileSupPeLaturi::SpreInterior() const {
    const std::vector<TProfileSupLatura*> lists = Liste();
    // The first list answers for the whole item; without lists the answer is false.
    return !lists.empty() && lists.front()->FSpreInterior;
}

// Joints

TImbProfileSup TProfileSupPeLaturi::GetImb1(const TProfileSupLatura& list) const {
    return AtStartOf(list).Joint();
}

TImbProfileSup TProfileSupPeLaturi::GetImb2(const TProfileSupLatura& list) const {
    return AtEndOf(list).Joint();
}

TImbProfileSup TProfileSupPeLaturi::Imb(TCorner corner) const {
    return AtCorner(*this, corner).Joint();
}

TImbProfileSup TProfileSupPeLaturi::SetImb1(TProfileSupLatura& list, TImbProfileSup value) {
    return AtStartOf(list).SetJoint(value);
}

TImbProfileSup TProfileSupPeLaturi::SetImb2(TProfileSupLatura& list, TImbProfileSup value) {
    return AtEndOf(list).SetJoint(value);
}

TImbProfileSup TProfileSupPeLaturi::SetImb(TCorner corner, TImbProfileSup value) {
    return AtCorner(*this, corner).SetJoint(value);
}

bool TProfileSupPeLaturi::GetSudura1(const TProfileSupLatura& list) const {
    return AtStartOf(list).IsWelded();
}

bool TProfileSupPeLaturi::GetSudura2(const TProfileSupLatura& list) const {
    return AtEndOf(list).IsWelded();
}

bool TProfileSupPeLaturi::Sudura(TCorner corner) const {
    return AtCorner(*this, corner).IsWelded();
}

void TProfileSupPeLaturi::SetSudura1(TProfileSupLatura& list, bool value) {
    TListsAtCorner{list.PrSupSt(), &list}.SetWelded(value);
}

void TProfileSupPeLaturi::SetSudura2(TProfileSupLatura& list, bool value) {
    TListsAtCorner{&list, list.PrSupDr()}.SetWelded(value);
}

void TProfileSupPeLaturi::SetSudura(TCorner corner, bool value) {
    AtCorner(*this, corner).SetWelded(value);
}
