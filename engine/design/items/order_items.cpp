/*
 * Adds, replaces, deletes and reorders the windows and panels of an order, and keeps positions,
 * consumption, accessories and selection in step. Free-standing windows and panels share one
 * sequence of positions; a window inside a panel has the panel's position * 1000 plus its number
 * there, so 2003 is the third window of panel 2. Dividing by 1000 therefore leads to the panel,
 * whose functions of the same name do the work. Deleting a free-standing item ends in CloseGapAt,
 * which moves the later ones down.
 */
#include "engine/design/items/order_items.h"

#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/items/new_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/joints/closing.h"
#include "engine/model/accessories.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"

namespace {

/// Takes the item over if it is of that kind.
template <class T>
std::unique_ptr<T> TakeAs(std::unique_ptr<TObjComanda>& item) {
    // The item is released only when the cast succeeds, so after a failed try it still belongs to
    // the caller, who can test it for the next kind. A null item gives null.
    return std::unique_ptr<T>(dynamic_cast<T*>(item.get()) ? static_cast<T*>(item.release())
                                                           : nullptr);
}

void RegisterSeriesOf(TComandaCFU& order, const TFereastraUsa& window) {
    IntroduceSerieIn_cdsSetariSeriiLoc(order, window.FSerieProfile, window.FSubSerieProfile);
}

/// What the order keeps of the catalogue for a window that was made elsewhere.
void ProvideFor(TComandaCFU& order, TFereastraUsa& window) {
    TakeMarkupsOfSeries(window, order);
    AdaugaImaginiTermopane(order, window);
    AdaugaBlocatoriObjLaDetaliiBlocatori(order, window);
    RegisterSeriesOf(order, window);
}

void SetCladdingName(TObjComanda& item, const QString& colour, const QString& remark) {
    item.FCuloarePlc = colour;
    item.FCuloarePlcObs = remark;
}

// The consumption is exchanged first, by the two old numbers, and the first position is saved
// because SetPozitie overwrites it: items at 2 and 5 end at 5 and 2. The accessories follow once
// both items have their new numbers.
void ExchangePositions(TComandaCFU& order, TObjComanda& first, TObjComanda& second) {
    const int position = first.FPozitie;
    InverseazaPozitieInConsum(order, position, second.FPozitie);
    first.SetPozitie(second.FPozitie);
    second.SetPozitie(position);
    ActualizeazaPozitieFerUsa(first.Accesorii());
    ActualizeazaPozitieFerUsa(second.Accesorii());
}

/// Both in the list and in their positions, if both are in it: these are their indices.
template <class T>
bool ExchangeInList(TComandaCFU& order, std::vector<std::unique_ptr<T>>& items, int first,
                    int second) {
    if (first < 0 || second < 0)
        return false;
    std::swap(items[first], items[second]);
    ExchangePositions(order, *items[first], *items[second]);
    return true;
}

// The check runs before anything is stored, so a full order raises its exception while the lists
// are still as they were.
int NextPosition(const TComandaCFU& order) {
    CheckRoomForItem(size_t(order.UltimaPozitie()));
    return order.UltimaPozitie() + 1;
}

// Expects the item at `pozitie` to be out of its list already. With 3 gone from 1 to 5, items 4
// and 5 become 3 and 4. The selection is emptied as a whole, since the positions in it may now
// name other items.
void CloseGapAt(TComandaCFU& order, int pozitie) {
    order.SeteazaSwReconsumLaToateElementele();
    const std::vector<TObjComanda*> later =
        AllThat(order.Obiecte(), [&](const TObjComanda& item) { return item.FPozitie > pozitie; });
    for (TObjComanda* item : later)
        item->SetPozitie(item->FPozitie - 1);
    for (const TObjComanda* item : later)
        ActualizeazaPozitieFerUsa(item->Accesorii());
    CloseGapInConsumption(order, pozitie);
    order.FSelection = {};
}

// Windows before the deleted one keep their positions, so a selection there stays valid. If 2002
// was deleted, a selected position from 2002 on means another window or none, and the panel itself
// gets selected instead.
void DeselectDeletedWindow(TComandaCFU& order, const TPanou& panel, int pozitie) {
    if (order.PanouSelectat() == &panel && order.FSelection.PozFereastraUsaSel >= pozitie)
        order.SetPozPanouSel(panel.FPozitie); // another window stands there now
}

// The neighbour may be a window or a panel, as both share the sequence; past either end there is
// none and nothing changes. Only the positions are exchanged here, while the lists keep their
// order.
void MoveByOne(TComandaCFU& order, int pozitie, int step) {
    TObjComanda* moved = order.ObiectDupaPozitie(pozitie);
    TObjComanda* other = moved ? order.ObiectDupaPozitie(pozitie + step) : nullptr;
    if (!other)
        return;
    order.FswModificat = true;
    order.SeteazaSwReconsumLaToateElementele();
    ExchangePositions(order, *moved, *other);
    // Shifts the selected position by the same step, so the selection stays on the moved item
    // provided that it was the selected one.
    if (dynamic_cast<TPanou*>(moved))
        order.SetPozPanouSel(order.FSelection.PozPanouSel + step);
    else
        order.SetPozFereastraUsaSel(order.FSelection.PozFereastraUsaSel + step);
}

} // namespace

// Adding

int AdaugaFerUsa(TComandaCFU& order, TNewWindow window, std::unique_ptr<TFormaNereg> shape,
                 bool excludePlacarea) {
    TFereastraUsa& added = *order.FFerestreUsi.emplace_back(
        NewWindowAt(order.FOVEng, NextPosition(order), std::move(window), std::move(shape)));
    order.FswModificat = true;
    added.FParinteCustomComanda = &order;
    AdaugaImagineTermopan(order, added.FTermopanImplicit.Denumire);
    RegisterSeriesOf(order, added);
    // Exclusion clears the names. Otherwise the order's cladding is applied, and if the order has
    // none, the window keeps what it was made with.
    if (excludePlacarea)
        SetCladdingName(added, {}, {});
    else if (!order.FCuloarePlc.isEmpty())
        SetCladdingName(added, order.FCuloarePlc, order.FCuloarePlcObs);
    return added.FPozitie;
}

int AdaugaFerUsaLaPanouSelectat(TComandaCFU& order, TNewWindow window,
                                std::unique_ptr<TFormaNereg> shape, bool excludePlacarea) {
    order.FswModificat = true;
    TPanou* panel = order.PanouSelectat();
    if (!panel)
        return -1;
    const int position = AdaugaFerUsa(*panel, std::move(window), std::move(shape));
    TFereastraUsa& added = *panel->FereastraUsaDupaPozitie(position);
    added.SetCodObj(panel->FCodObj);
    if (excludePlacarea)
        SetCladdingName(added, {}, {});
    else if (!panel->FCuloarePlc.isEmpty())
        SetCladdingName(added, panel->FCuloarePlc, panel->FCuloarePlcObs);
    return position;
}

int AdaugaPanou(TComandaCFU& order, TNewPanel panel) {
    panel.Pozitie = NextPosition(order);
    TPanou& added = *order.FPanouri.emplace_back(std::make_unique<TPanou>(order.FOVEng, panel));
    order.FswModificat = true;
    order.SeteazaSwReconsumLaToateElementele();
    added.SetParinteComanda(&order);
    SetCladdingName(added, order.FCuloarePlc, order.FCuloarePlcObs);
    return added.FPozitie;
}

int AdaugaFereastraUsa(TComandaCFU& order, std::unique_ptr<TFereastraUsa> window) {
    if (!window)
        return -1;
    window->SetPozitie(NextPosition(order));
    TFereastraUsa& added = *order.FFerestreUsi.emplace_back(std::move(window));
    order.SeteazaSwReconsumLaToateElementele();
    added.FParinteCustomComanda = &order;
    // AdaugaObjComanda reads this pointer to find the panel of a selected window, so a window that
    // stands in the order itself must have none.
    added.FParintePanou = nullptr;
    ActualizeazaPozitieFerUsa(added.Accesorii());
    ProvideFor(order, added);
    return added.FPozitie;
}

int AdaugaPanou(TComandaCFU& order, std::unique_ptr<TPanou> panel) {
    if (!panel)
        return -1;
    panel->SetPozitie(NextPosition(order));
    TPanou& added = *order.FPanouri.emplace_back(std::move(panel));
    order.FswModificat = true;
    order.SeteazaSwReconsumLaToateElementele();
    added.SetParinteComanda(&order);
    TakeMarkupsOfSeries(added, order);
    for (TFereastraUsa* window : added.FerestreUsi()) {
        window->FCodUnicElement = 0;
        ProvideFor(order, *window);
    }
    ActualizeazaPozitieFerUsa(added.Accesorii());
    return added.FPozitie;
}

int AdaugaObjComanda(TComandaCFU& order, std::unique_ptr<TObjComanda> item) {
    if (auto panel = TakeAs<TPanou>(item))
        return AdaugaPanou(order, std::move(panel));
    auto window = TakeAs<TFereastraUsa>(item);
    // Reached for a null item too, as both casts then fail.
    if (!window)
        throw Exception("TComandaCFU.AdaugaObjComanda: undefined Obj");

    // A lone selected panel is the first candidate. A selected window overrules it with its own
    // parent, which is null for a free-standing one, so the new window then goes into the order
    // itself. A selected coupling profile, whose position lies above 1,000,000, leads to the
    // selected panel.
    TPanou* target = dynamic_cast<TPanou*>(order.ObiectSelectatUnic());
    if (const TFereastraUsa* selected = order.FereastraUsaSelectataOricare())
        target = selected->FParintePanou;
    else if (order.FSelection.PozObjSelUnic > 1'000'000 && order.ProfilLegaturaSelectat())
        target = order.PanouSelectat();
    return target ? AdaugaFereastraUsa(*target, std::move(window))
                  : AdaugaFereastraUsa(order, std::move(window));
}

// Replacing

std::unique_ptr<TFereastraUsa> SetFereastraUsaDupaPozitie(TComandaCFU& order, int pozitie,
                                                          std::unique_ptr<TFereastraUsa> window) {
    if (!window)
        return nullptr;
    // 2003 / 1000 gives panel 2. The full position is passed on, since the panel looks its windows
    // up in that form.
    if (pozitie > 1000) {
        TPanou* panel = order.PanouDupaPozitie(pozitie / 1000);
        return panel ? SetFereastraUsaDupaPozitie(*panel, pozitie, std::move(window))
                     : std::move(window);
    }
    order.FswModificat = true;
    const int index = order.IndexFereastraDupaPozitie(pozitie);
    if (index < 0)
        return window;
    // The newcomer gets its position, parents and accessories before it enters the list. The swap
    // then leaves the old window in `window`, ready to hand back, and the warning concerns the one
    // now in place.
    window->SetPozitie(pozitie);
    window->FParinteCustomComanda = &order;
    window->FParintePanou = nullptr;
    ActualizeazaPozitieFerUsa(window->Accesorii());
    RefaceDimensiuniAccesorii(*window);
    RegisterSeriesOf(order, *window);
    std::swap(order.FFerestreUsi[index], window);
    WarnOfGaps(*order.FFerestreUsi[index]);
    return window;
}

std::unique_ptr<TPanou> SetPanouDupaPozitie(TComandaCFU& order, int pozitie,
                                            std::unique_ptr<TPanou> panel) {
    order.FswModificat = true;
    const int index = order.IndexPanouDupaPozitie(pozitie);
    if (!panel || index < 0)
        return panel;
    if (panel->ParinteComanda() != &order)
        panel->SetParinteComanda(&order);
    if (panel->FPozitie != pozitie) {
        panel->SetPozitie(pozitie);
        ActualizeazaPozitieFerUsa(panel->Accesorii());
    }
    for (const TFereastraUsa* window : panel->FerestreUsi())
        RegisterSeriesOf(order, *window);
    RefaceAccAsociateCuTermopaneDacaTrebuie(*panel);
    std::swap(order.FPanouri[index], panel);
    WarnOfGaps(*order.FPanouri[index]);
    return panel;
}

std::unique_ptr<TObjComanda> SchimbaObjComanda(TComandaCFU& order, int pozitie,
                                               std::unique_ptr<TObjComanda> item) {
    if (!item)
        return nullptr;
    if (auto window = TakeAs<TFereastraUsa>(item))
        return SetFereastraUsaDupaPozitie(order, pozitie, std::move(window));
    if (auto panel = TakeAs<TPanou>(item))
        return SetPanouDupaPozitie(order, pozitie, std::move(panel));
    throw Exception("TComandaCFU.SchimbaObjComanda: undefined Obj");
}

// Deleting

void StergeObiect(TComandaCFU& order, int pozitie) {
    // The kinds are tried in turn: the accessories' own number, a window, a panel. What is left is
    // taken for a coupling profile, and a number that leads to no panel there deletes nothing.
    if (pozitie == TComandaCFU::PozitieAccesorii) {
        // An empty list can't tell that it has changed.
        order.FswModificat |= order.FAccesorii->Count() > 0;
        order.FAccesorii->Clear();
    } else if (order.FereastraUsaDupaPozitie(pozitie)) {
        StergeFereastra(order, pozitie);
    } else if (order.PanouDupaPozitie(pozitie)) {
        StergePanou(order, pozitie);
    } else {
        StergeLegatura(order, pozitie);
    }
}

// The panel's version hands the window back; the result isn't kept, so the window is destroyed
// here. For a free-standing window such as 7, 7 / 1000 gives 0, which leads to no panel, and it is
// simply deleted.
void RetrageFereastra(TComandaCFU& order, int pozitie) {
    TPanou* panel = order.PanouDupaPozitie(pozitie / 1000);
    if (!panel)
        return StergeFereastra(order, pozitie);
    RetrageFereastra(*panel, pozitie);
    DeselectDeletedWindow(order, *panel, pozitie);
}

void StergeFereastra(TComandaCFU& order, int pozitie) {
    order.FswModificat = true;
    // Inside a panel the renumbering is done by the panel's version, so CloseGapAt is left to the
    // other branch, where the gap is in the order's own sequence.
    if (TPanou* panel = order.PanouDupaPozitie(pozitie / 1000)) {
        StergeFereastra(*panel, pozitie);
        DeselectDeletedWindow(order, *panel, pozitie);
    } else if (const int index = order.IndexFereastraDupaPozitie(pozitie); index >= 0) {
        order.FFerestreUsi.erase(order.FFerestreUsi.begin() + index);
        CloseGapAt(order, pozitie);
    }
}

void StergeFereastraSelectata(TComandaCFU& order) {
    StergeFereastra(order, order.FSelection.PozFereastraUsaSel);
}

void StergePanou(TComandaCFU& order, int pozitie) {
    order.FswModificat = true;
    if (const int index = order.IndexPanouDupaPozitie(pozitie); index >= 0) {
        order.FPanouri.erase(order.FPanouri.begin() + index);
        CloseGapAt(order, pozitie);
    }
}

void StergeLegatura(TComandaCFU& order, int pozitie) {
    order.FswModificat = true;
    // 2,000,003 splits into panel 2 and index 2, as positions of couplings count from 1 and the
    // list from 0.
    if (TPanou* panel = order.PanouDupaPozitie(pozitie / 1'000'000))
        StergeProfilLegatura(*panel, pozitie % 1'000'000 - 1);
}

// Moving

void UrcaPozitiaObj(TComandaCFU& order, int pozitie) {
    MoveByOne(order, pozitie, 1);
}

void CoboaraPozitiaObj(TComandaCFU& order, int pozitie) {
    MoveByOne(order, pozitie, -1);
}

// Two free-standing windows, or two panels, change places in their list as well as in number. A
// window and a panel share no list, so they are left alone. Windows inside a panel are exchanged
// only within it: 2001 with 2003, but not 2001 with 3001.
void InterschimbaPozitiaObj(TComandaCFU& order, int pozitie1, int pozitie2) {
    const TObjComanda* first = order.ObjComandaDupaOricePozitie(pozitie1);
    const TObjComanda* second = order.ObjComandaDupaOricePozitie(pozitie2);
    if (!first || !second || first == second)
        return;
    pozitie1 = first->FPozitie;
    pozitie2 = second->FPozitie;
    if (ExchangeInList(order, order.FFerestreUsi, order.IndexFereastraDupaPozitie(pozitie1),
                       order.IndexFereastraDupaPozitie(pozitie2)) ||
        ExchangeInList(order, order.FPanouri, order.IndexPanouDupaPozitie(pozitie1),
                       order.IndexPanouDupaPozitie(pozitie2))) {
        order.FswModificat = true;
        order.SeteazaSwReconsumLaToateElementele();
    } else if (TPanou* panel = order.PanouDupaPozitie(pozitie1 / 1000)) {
        order.FswModificat |= InterschimbaFerestre(*panel, pozitie1, pozitie2);
    }
}
