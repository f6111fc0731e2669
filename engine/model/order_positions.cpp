// Which item of an order stands where.

#include "engine/design/accessories/window_accessories.h"
#include "engine/design/joints/closing.h"
#include "engine/design/sizes/panel_changes.h"
#include "engine/model/accessories.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/item_consumption.h"
#include "engine/model/new_items.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"

namespace {

template <class T>
int IndexOfPosition(const std::vector<std::unique_ptr<T>>& items, int pozitie) {
    int index = int(items.size()) - 1;
    while (index >= 0 && items[index]->FPozitie != pozitie)
        --index;
    return index;
}

/// Takes the item over if it is of that kind.
template <class T>
std::unique_ptr<T> TakeAs(std::unique_ptr<TObjComanda>& item) {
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

void ExchangePositions(TComandaCFU& order, TObjComanda& first, TObjComanda& second) {
    const int position = first.FPozitie;
    InverseazaPozitieInConsum(order, position, second.FPozitie);
    first.SetPozitie(second.FPozitie);
    second.SetPozitie(position);
    first.Accesorii().ActualizeazaPozitieFerUsa();
    second.Accesorii().ActualizeazaPozitieFerUsa();
}

/// Both in the list and in their positions, if both are in it.
template <class T>
bool ExchangeInList(TComandaCFU& order, std::vector<std::unique_ptr<T>>& items, int pozitie1,
                    int pozitie2) {
    const int first = IndexOfPosition(items, pozitie1);
    const int second = IndexOfPosition(items, pozitie2);
    if (first < 0 || second < 0)
        return false;
    std::swap(items[first], items[second]);
    ExchangePositions(order, *items[first], *items[second]);
    return true;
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
    if (pozitie >= 1000)
        return nullptr;
    if (TFereastraUsa* window = FereastraUsaDupaPozitie(pozitie))
        return window;
    return PanouDupaPozitie(pozitie);
}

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

int TComandaCFU::CodObjEsteUnic(const QString& codObj) const {
    return int(std::ranges::count(ObiecteInListe(), codObj, &TObjComanda::FCodObj));
}

// Adding

int TComandaCFU::NextPosition() const {
    CheckRoomForItem(size_t(UltimaPozitie()));
    return UltimaPozitie() + 1;
}

int TComandaCFU::AdaugaFerUsa(TNewWindow window, std::unique_ptr<TFormaNereg> shape,
                              bool excludePlacarea) {
    TFereastraUsa& added = *FFerestreUsi.emplace_back(
        NewWindowAt(FOVEng, NextPosition(), std::move(window), std::move(shape)));
    FswModificat = true;
    added.FParinteCustomComanda = this;
    AdaugaImagineTermopan(*this, added.FTermopanImplicit.Denumire);
    RegisterSeriesOf(*this, added);
    if (excludePlacarea)
        SetCladdingName(added, {}, {});
    else if (!FCuloarePlc.isEmpty())
        SetCladdingName(added, FCuloarePlc, FCuloarePlcObs);
    return added.FPozitie;
}

int TComandaCFU::AdaugaFerUsaLaPanouSelectat(TNewWindow window, std::unique_ptr<TFormaNereg> shape,
                                             bool excludePlacarea) {
    FswModificat = true;
    TPanou* panel = PanouSelectat();
    if (!panel)
        return -1;
    const int position = panel->AdaugaFerUsa(std::move(window), std::move(shape));
    TFereastraUsa& added = *panel->FereastraUsaDupaPozitie(position);
    added.SetCodObj(panel->FCodObj);
    if (excludePlacarea)
        SetCladdingName(added, {}, {});
    else if (!panel->FCuloarePlc.isEmpty())
        SetCladdingName(added, panel->FCuloarePlc, panel->FCuloarePlcObs);
    return position;
}

int TComandaCFU::AdaugaPanou(TNewPanel panel) {
    panel.Pozitie = NextPosition();
    TPanou& added = *FPanouri.emplace_back(std::make_unique<TPanou>(FOVEng, panel));
    FswModificat = true;
    SeteazaSwReconsumLaToateElementele();
    added.SetParinteComanda(this);
    SetCladdingName(added, FCuloarePlc, FCuloarePlcObs);
    return added.FPozitie;
}

int TComandaCFU::AdaugaFereastraUsa(std::unique_ptr<TFereastraUsa> window) {
    if (!window)
        return -1;
    window->SetPozitie(NextPosition());
    TFereastraUsa& added = *FFerestreUsi.emplace_back(std::move(window));
    SeteazaSwReconsumLaToateElementele();
    added.FParinteCustomComanda = this;
    added.FParintePanou = nullptr;
    added.Accesorii().ActualizeazaPozitieFerUsa();
    ProvideFor(*this, added);
    return added.FPozitie;
}

int TComandaCFU::AdaugaPanou(std::unique_ptr<TPanou> panel) {
    if (!panel)
        return -1;
    panel->SetPozitie(NextPosition());
    TPanou& added = *FPanouri.emplace_back(std::move(panel));
    FswModificat = true;
    SeteazaSwReconsumLaToateElementele();
    added.SetParinteComanda(this);
    TakeMarkupsOfSeries(added, *this);
    for (TFereastraUsa* window : added.FerestreUsi()) {
        window->FCodUnicElement = 0;
        ProvideFor(*this, *window);
    }
    added.Accesorii().ActualizeazaPozitieFerUsa();
    return added.FPozitie;
}

int TComandaCFU::AdaugaObjComanda(std::unique_ptr<TObjComanda> item) {
    if (auto panel = TakeAs<TPanou>(item))
        return AdaugaPanou(std::move(panel));
    auto window = TakeAs<TFereastraUsa>(item);
    if (!window)
        throw Exception("TComandaCFU.AdaugaObjComanda: undefined Obj");

    TPanou* target = dynamic_cast<TPanou*>(ObiectSelectatUnic());
    if (const TFereastraUsa* selected = FereastraUsaSelectataOricare())
        target = selected->FParintePanou;
    else if (FSelection.PozObjSelUnic > 1'000'000 && ProfilLegaturaSelectat())
        target = PanouSelectat();
    return target ? target->AdaugaFereastraUsa(std::move(window))
                  : AdaugaFereastraUsa(std::move(window));
}

// Replacing

std::unique_ptr<TFereastraUsa>
TComandaCFU::SetFereastraUsaDupaPozitie(int pozitie, std::unique_ptr<TFereastraUsa> window) {
    if (!window)
        return nullptr;
    if (pozitie > 1000) {
        TPanou* panel = PanouDupaPozitie(pozitie / 1000);
        return panel ? panel->SetFereastraUsaDupaPozitie(pozitie, std::move(window))
                     : std::move(window);
    }
    FswModificat = true;
    const int index = IndexFereastraDupaPozitie(pozitie);
    if (index < 0)
        return window;
    window->SetPozitie(pozitie);
    window->FParinteCustomComanda = this;
    window->FParintePanou = nullptr;
    RefaceDimensiuniAccesorii(*window);
    RegisterSeriesOf(*this, *window);
    std::swap(FFerestreUsi[index], window);
    WarnOfGaps(*FFerestreUsi[index]);
    return window;
}

std::unique_ptr<TPanou> TComandaCFU::SetPanouDupaPozitie(int pozitie,
                                                         std::unique_ptr<TPanou> panel) {
    FswModificat = true;
    const int index = IndexPanouDupaPozitie(pozitie);
    if (!panel || index < 0)
        return panel;
    if (panel->ParinteComanda() != this)
        panel->SetParinteComanda(this);
    if (panel->FPozitie != pozitie) {
        panel->SetPozitie(pozitie);
        panel->Accesorii().ActualizeazaPozitieFerUsa();
    }
    for (const TFereastraUsa* window : panel->FerestreUsi())
        RegisterSeriesOf(*this, *window);
    RefaceAccAsociateCuTermopaneDacaTrebuie(*panel);
    std::swap(FPanouri[index], panel);
    WarnOfGaps(*FPanouri[index]);
    return panel;
}

std::unique_ptr<TObjComanda> TComandaCFU::SchimbaObjComanda(int pozitie,
                                                            std::unique_ptr<TObjComanda> item) {
    if (!item)
        return nullptr;
    if (auto window = TakeAs<TFereastraUsa>(item))
        return SetFereastraUsaDupaPozitie(pozitie, std::move(window));
    if (auto panel = TakeAs<TPanou>(item))
        return SetPanouDupaPozitie(pozitie, std::move(panel));
    throw Exception("TComandaCFU.SchimbaObjComanda: undefined Obj");
}

// Deleting

void TComandaCFU::CloseGapAt(int pozitie) {
    SeteazaSwReconsumLaToateElementele();
    const std::vector<TObjComanda*> later =
        AllThat(Obiecte(), [&](const TObjComanda& item) { return item.FPozitie > pozitie; });
    for (TObjComanda* item : later)
        item->SetPozitie(item->FPozitie - 1);
    for (const TObjComanda* item : later)
        item->Accesorii().ActualizeazaPozitieFerUsa();
    CloseGapInConsumption(*this, pozitie);
    FSelection = {};
}

void TComandaCFU::StergeObiect(int pozitie) {
    if (pozitie == PozitieAccesorii) {
        FswModificat |= FAccesorii->Count() > 0; // an empty list can't tell that it has changed
        FAccesorii->Clear();
    } else if (FereastraUsaDupaPozitie(pozitie)) {
        StergeFereastra(pozitie);
    } else if (PanouDupaPozitie(pozitie)) {
        StergePanou(pozitie);
    } else {
        StergeLegatura(pozitie);
    }
}

void TComandaCFU::DeselectDeletedWindow(const TPanou& panel, int pozitie) {
    if (PanouSelectat() == &panel && FSelection.PozFereastraUsaSel >= pozitie)
        SetPozPanouSel(panel.FPozitie); // another window stands there now
}

void TComandaCFU::RetrageFereastra(int pozitie) {
    TPanou* panel = PanouDupaPozitie(pozitie / 1000);
    if (!panel)
        return StergeFereastra(pozitie);
    panel->RetrageFereastra(pozitie);
    DeselectDeletedWindow(*panel, pozitie);
}

void TComandaCFU::StergeFereastra(int pozitie) {
    FswModificat = true;
    if (TPanou* panel = PanouDupaPozitie(pozitie / 1000)) {
        panel->StergeFereastra(pozitie);
        DeselectDeletedWindow(*panel, pozitie);
    } else if (const int index = IndexFereastraDupaPozitie(pozitie); index >= 0) {
        FFerestreUsi.erase(FFerestreUsi.begin() + index);
        CloseGapAt(pozitie);
    }
}

void TComandaCFU::StergeFereastraSelectata() {
    StergeFereastra(FSelection.PozFereastraUsaSel);
}

void TComandaCFU::StergePanou(int pozitie) {
    FswModificat = true;
    if (const int index = IndexPanouDupaPozitie(pozitie); index >= 0) {
        FPanouri.erase(FPanouri.begin() + index);
        CloseGapAt(pozitie);
    }
}

void TComandaCFU::StergeLegatura(int pozitie) {
    FswModificat = true;
    if (TPanou* panel = PanouDupaPozitie(pozitie / 1'000'000))
        panel->StergeProfilLegatura(pozitie % 1'000'000 - 1);
}

// Moving

void TComandaCFU::MoveByOne(int pozitie, int step) {
    TObjComanda* moved = ObiectDupaPozitie(pozitie);
    TObjComanda* other = moved ? ObiectDupaPozitie(pozitie + step) : nullptr;
    if (!other)
        return;
    FswModificat = true;
    SeteazaSwReconsumLaToateElementele();
    ExchangePositions(*this, *moved, *other);
    if (dynamic_cast<TPanou*>(moved))
        SetPozPanouSel(FSelection.PozPanouSel + step);
    else
        SetPozFereastraUsaSel(FSelection.PozFereastraUsaSel + step);
}

void TComandaCFU::UrcaPozitiaObj(int pozitie) {
    MoveByOne(pozitie, 1);
}

void TComandaCFU::CoboaraPozitiaObj(int pozitie) {
    MoveByOne(pozitie, -1);
}

void TComandaCFU::InterschimbaPozitiaObj(int pozitie1, int pozitie2) {
    const TObjComanda* first = ObjComandaDupaOricePozitie(pozitie1);
    const TObjComanda* second = ObjComandaDupaOricePozitie(pozitie2);
    if (!first || !second || first == second)
        return;
    pozitie1 = first->FPozitie;
    pozitie2 = second->FPozitie;
    if (ExchangeInList(*this, FFerestreUsi, pozitie1, pozitie2) ||
        ExchangeInList(*this, FPanouri, pozitie1, pozitie2)) {
        FswModificat = true;
        SeteazaSwReconsumLaToateElementele();
    } else if (TPanou* panel = PanouDupaPozitie(pozitie1 / 1000)) {
        FswModificat |= panel->InterschimbaFerestre(pozitie1, pozitie2);
    }
}
