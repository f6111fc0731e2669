// Which item of an order stands where.

#include "engine/model/order.h"

namespace {

// Searches from the end, so the last of several items with the same position wins. Without a
// match, or with an empty list, the index runs down to -1.
template <class T>
int IndexOfPosition(const std::vector<std::unique_ptr<T>>& items, int pozitie) {
    int index = int(items.size()) - 1;
    while (index >= 0 && items[index]->FPozitie != pozitie)
        --index;
    return index;
}

} // namespace

// Its items

std::vector<TObjComanda*> TComandaCFU::ObiecteInListe() const {
    std::vector<TObjComanda*> items;
    items.reserve(size_t(UltimaPozitie()));
    std::ranges::copy(FerestreUsi(), std::back_inserter(items));
    std::ranges::copy(Panouri(), std::back_inserter(items));
    return items;
}

std::vector<TObjComanda*> TComandaCFU::Obiecte() const {
    std::vector<TObjComanda*> items = ObiecteInListe();
    // Windows come before panels in the list being sorted, and the stable sort keeps it so where
    // two positions are equal.
    std::ranges::stable_sort(items, {}, &TObjComanda::FPozitie);
    return items;
}

std::vector<TFereastraUsa*> TComandaCFU::ToateFerestrele() const {
    std::vector<TFereastraUsa*> windows = FerestreUsi().ToVector();
    for (const TPanou* panel : Panouri())
        std::ranges::copy(panel->FerestreUsi(), std::back_inserter(windows));
    return windows;
}

std::vector<TObjComanda*> TComandaCFU::ToateFerestreleSiPanourile() const {
    const std::vector<TFereastraUsa*> windows = ToateFerestrele();
    std::vector<TObjComanda*> items(windows.begin(), windows.end());
    std::ranges::copy(Panouri(), std::back_inserter(items));
    return items;
}

// By position

int TComandaCFU::IndexFereastraDupaPozitie(int pozitie) const {
    return IndexOfPosition(FFerestreUsi, pozitie);
}

int TComandaCFU::IndexPanouDupaPozitie(int pozitie) const {
    return IndexOfPosition(FPanouri, pozitie);
}

// Below 1000 the number is that of a window of the order itself. From there on the thousands name
// the panel: 2003 is sought in panel 2, whose windows bear the full number 2003, not 3.
TFereastraUsa* TComandaCFU::FereastraUsaDupaPozitie(int pozitie) const {
    if (pozitie < 1000)
        return pozitie > 0 ? ItemAt(FerestreUsi(), IndexFereastraDupaPozitie(pozitie)) : nullptr;
    const TPanou* panel = PanouDupaPozitie(pozitie / 1000);
    return panel ? panel->FereastraUsaDupaPozitie(pozitie) : nullptr;
}

TPanou* TComandaCFU::PanouDupaPozitie(int pozitie) const {
    return pozitie > 0 ? ItemAt(Panouri(), IndexPanouDupaPozitie(pozitie)) : nullptr;
}

TObjComanda* TComandaCFU::ObiectDupaPozitie(int pozitie) const {
    // Such numbers belong to windows inside panels, which the next call would find although they
    // are not items of the order.
    if (pozitie >= 1000)
        return nullptr;
    if (TFereastraUsa* window = FereastraUsaDupaPozitie(pozitie))
        return window;
    return PanouDupaPozitie(pozitie);
}

// Takes all three kinds of numbers: 2 is the item at position 2, 2000 leads to that same item, and
// 2003 to a window within panel 2.
TObjComanda* TComandaCFU::ObjComandaDupaOricePozitie(int pozitie) const {
    if (pozitie < 1000)
        return ObiectDupaPozitie(pozitie);
    if (pozitie % 1000 == 0)
        return ObiectDupaPozitie(pozitie / 1000);
    return FereastraUsaDupaPozitie(pozitie);
}

TObjComanda* TComandaCFU::ObiectDupaCodificare(const QString& codObj) const {
    return FirstThat(ObiecteInListe(),
                     [&](const TObjComanda& item) { return item.FCodObj == codObj; });
}

// Gives the number of items with this code, so 1 means unique and 0 unused. Windows inside panels
// are not counted; they carry their panel's code and would make it look repeated.
int TComandaCFU::CodObjEsteUnic(const QString& codObj) const {
    return int(std::ranges::count(ObiecteInListe(), codObj, &TObjComanda::FCodObj));
}
