// What an accessory belongs to.

#include "engine/core/engine_base.h"
#include "engine/model/accessories.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"

namespace {

// `number` chooses which of the entry's two opening numbers is used. The entry is checked apart
// from the window, because in a panel's list FereastraDeCareApartineOricare gives the first window
// even for an index without an entry.
TOchi* OpeningOfEntry(const TAccesorii& list, int index, int TAccesoriu::*number) {
    const TAccesoriu* accessory = list.PAccesoriu(index);
    const TFereastraUsa* window = list.FereastraDeCareApartineOricare(index);
    return accessory && window ? window->OchiDupaNr(accessory->*number) : nullptr;
}

} // namespace

TComandaCFU* TAccesorii::Comanda() const {
    return FParinteObj ? FParinteObj->ParinteComanda() : FParinteCom;
}

TTipParinte TAccesorii::TipParinte() const {
    if (FParinteCom)
        return tpComanda;
    // A list has either an order or an item as owner, so past the test above the item is there.
    // Kinds other than these three give tpNu.
    const QString& kind = FParinteObj->FTip;
    return kind == "Fereastra"   ? tpFereastra
           : kind == "Usa"       ? tpUsa
           : kind == "UsaBalcon" ? tpUsaBalcon
                                 : tpNu;
}

bool TAccesorii::ViewFromInside() const {
    return !Comanda() || FOVEng.VarDefO().swDesenVedereDinInterior;
}

TFereastraUsa* TAccesorii::FereastraDeCareApartine(int index) const {
    const TAccesoriu* accessory = PAccesoriu(index);
    if (!accessory || !FParinteObj)
        return nullptr;
    // An owner that is no window is taken for a panel without a check, so a further kind of item
    // would need its own branch here.
    if (auto* window = dynamic_cast<TFereastraUsa*>(FParinteObj))
        return window;
    // A panel that is being built or copied stands in no order yet, and its original still may.
    return static_cast<const TPanou*>(FParinteObj)
        ->FereastraUsaDupaPozitie(accessory->PozitieFerUsa);
}

TFereastraUsa* TAccesorii::FereastraDeCareApartineOricare(int index) const {
    if (TFereastraUsa* window = FereastraDeCareApartine(index))
        return window;
    // The cast gives null for a window's list and for the order's own, so only a panel falls back
    // on its first window.
    const auto* panel = dynamic_cast<const TPanou*>(FParinteObj);
    return panel ? panel->FereastraUsa(0) : nullptr;
}

TObjComanda* TAccesorii::ObjDeCareApartine(int index) const {
    TFereastraUsa* window = FereastraDeCareApartine(index);
    return window ? window : FParinteObj;
}

TOchi* TAccesorii::OchiDeCareApartine(int index) const {
    return OpeningOfEntry(*this, index, &TAccesoriu::NrOchi1);
}

TOchi* TAccesorii::Ochi2DeCareApartine(int index) const {
    return OpeningOfEntry(*this, index, &TAccesoriu::NrOchi2);
}

QString TAccesorii::Amplasare(int index) const {
    // A text of blanks counts as none; otherwise the text is returned untrimmed.
    if (const TAccesoriu* accessory = PAccesoriu(index);
        accessory && !accessory->Amplasare.trimmed().isEmpty())
        return accessory->Amplasare;
    return FParinteObj ? FParinteObj->FAmplasare : QString();
}

double TAccesorii::DifC_GeamAccSus(const TOchi& opening) const {
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    // With a single opening each entry counts, even one whose NrOchi1 finds no opening. A panel's
    // list also holds the entries of its other windows, so there the panel must have just this
    // window. Two entries of 3 and 2 then give 5.
    const bool isOnlyOpening =
        window.FOchiuri.size() == 1 &&
        (!window.InPanou() || window.FParintePanou->FFerestreUsi.size() == 1);
    double total = 0;
    for (int index = 0; index < Count(); ++index)
        if (isOnlyOpening || OchiDeCareApartine(index) == &opening)
            total += FAccesorii[index].DifC_GeamAccSus;
    return total;
}
