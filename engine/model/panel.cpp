#include "engine/model/panel.h"

#include "engine/design/accessories/window_accessories.h"
#include "engine/design/joints/closing.h"
#include "engine/design/sizes/panel_layout.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/item_consumption.h"
#include "engine/model/new_items.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"

namespace {

void MakeOrderDue(const TPanou& panel) {
    if (TComandaCFU* order = panel.ParinteComanda())
        order->SeteazaSwReconsumLaToateElementele();
}

void LinkToPanel(TFereastraUsa& window, TPanou& panel) {
    window.FParintePanou = &panel;
    window.FParinteCustomComanda = panel.FParinteCustomComanda;
}

void MoveAccessoriesToPanel(TFereastraUsa& window, TAccesorii& ofPanel) {
    for (TAccesoriu& accessory : std::exchange(window.Accesorii().FAccesorii, {})) {
        accessory.PozitieFerUsa = window.FPozitie;
        ofPanel.AddSimple(std::move(accessory));
    }
    ofPanel.PostAddAll();
}

/// Lets all that is delivered with a window, or sits on it, follow that window to another index in
/// the panel's list.
void FollowWindows(TPanou& panel, const std::function<int(int)>& newIndex) {
    for (TProfilLegatura* bar : panel.ProfileLegatura())
        bar->FIndexFerPtLivrare = newIndex(bar->FIndexFerPtLivrare);
    for (TProfilSupLatura* bar : panel.PrSup().ProfileSupLaturi())
        bar->FIndexFerPtLivrare = newIndex(bar->FIndexFerPtLivrare);
    const int firstPosition = panel.FPozitie * 1000 + 1;
    for (TAccesoriu& accessory : panel.Accesorii().FAccesorii)
        if (accessory.PozitieFerUsa > 0)
            accessory.PozitieFerUsa = firstPosition + newIndex(accessory.PozitieFerUsa % 1000 - 1);

    for (int index = 0; index < panel.FerestreUsi().size(); ++index)
        panel.FereastraUsa(index)->FPozitie = firstPosition + index;
    panel.Accesorii().ActualizeazaPozitieFerUsa();
    panel.FSelection.SprosSel1 = panel.FSelection.SprosSel2 = {};
}

/// How many pieces stand before this window.
int PiecesBefore(const TPanou& panel, int index) {
    int pieces = 0;
    for (int i = 0; i < index; ++i)
        pieces += panel.FereastraUsa(i)->FNrBucati;
    return pieces;
}

/// The window that has this piece, or else the last one.
int IndexOfWindowWithPiece(const TPanou& panel, int piece) {
    int index = 0;
    while (index + 1 < panel.FerestreUsi().size() && PiecesBefore(panel, index + 1) <= piece)
        ++index;
    return index;
}

void EraseCoupling(TPanou& panel, int index) {
    const TProfilLegatura* bar = panel.ProfileLegatura()[index];
    if (panel.FSelection.ProfilLegaturaSel == bar)
        panel.FSelection.ProfilLegaturaSel = nullptr;
    std::erase(panel.FSelection.ProfileLegSel, bar);
    panel.FProfileLegatura.erase(panel.FProfileLegatura.begin() + index);
    RenumberCouplingsInConsumption(panel, [&](int other) {
        return other == index ? -1 : other > index ? other - 1 : other;
    });
}

void OrderCouplingsByWindows(TPanou& panel) {
    const std::vector<TProfilLegatura*> before = panel.ProfileLegatura().ToVector();
    std::ranges::stable_sort(panel.FProfileLegatura, {},
                             [](const auto& bar) { return bar->FIndexFerPtLivrare; });
    RenumberCouplingsInConsumption(
        panel, [&](int old) { return IndexOfItem(panel.ProfileLegatura(), ItemAt(before, old)); });
}

/// Couplings and pieces take turns, so each piece has a coupling after it. The last piece of a row
/// or of a column has only the one before it.
void DeleteCouplingsBesideWindow(TPanou& panel, int index) {
    const TPointers<TProfilLegatura> bars = panel.ProfileLegatura();
    const int first = PiecesBefore(panel, index);
    const int pieces = panel.FereastraUsa(index)->FNrBucati;
    const TProfilLegatura* before = ItemAt(bars, first - 1);
    const TProfilLegatura* after = ItemAt(bars, first + pieces - 1);
    const bool endsColumn =
        before && before->FPozitie != ppVERTICAL && after && after->FPozitie == ppVERTICAL;
    const bool isLast = index + 1 == panel.FerestreUsi().size();
    const int start = isLast || endsColumn ? first - 1 : first;
    for (int i = std::min(start + pieces, bars.size()) - 1; i >= std::max(start, 0); --i)
        EraseCoupling(panel, i);
}

int DeleteCouplingsDeliveredWith(TPanou& panel, int index) {
    int deleted = 0;
    for (int i = panel.ProfileLegatura().size() - 1; i >= 0; --i) {
        const TProfilLegatura& bar = *panel.ProfileLegatura()[i];
        if (bar.FLivrarePeFer && bar.FIndexFerPtLivrare == index) {
            EraseCoupling(panel, i);
            ++deleted;
        }
    }
    return deleted;
}

void DeleteWhatSitsOnWindow(TPanou& panel, int index, int pozitie) {
    for (TProfilSupLatura* bar : panel.PrSup().ProfileSupLaturi())
        if (bar->FIndexFerPtLivrare == index)
            bar->FIndexFerPtLivrare = -1;
    TAccesorii& accessories = panel.Accesorii();
    for (int i = accessories.Count() - 1; i >= 0; --i)
        if (accessories.FAccesorii[i].PozitieFerUsa == pozitie)
            accessories.Delete(i);
}

void StergePrSupDacaPanouGol(TPanou& panel) {
    if (!panel.FerestreUsi().empty() || !panel.ProfileLegatura().empty())
        return;
    for (TProfileSupLatura* list : panel.PrSup().Liste())
        list->DeleteAll();
}

bool IsInPlacedOrder(const TPanou& panel) {
    return panel.ParinteComanda() && panel.ParinteComanda()->EsteComandaSauComandaEx();
}

} // namespace

TPanou::TPanou(TOVEngineBase& engine)
    : TObjComanda(engine), FPrSup(std::make_unique<TProfileSupPeLaturi>(*this)),
      FAccesorii(std::make_unique<TAccesorii>(*this)) {
    FTip = "Panou";
    FPozitie = -1;
    RaiseFlags();
}

TPanou::TPanou(TOVEngineBase& engine, const TNewPanel& panel) : TPanou(engine) {
    FPozitie = panel.Pozitie;
    FNrBucati = panel.NrBucati;
    FSerieProfile = panel.SerieProfile;
    FSubSerieProfile = panel.SubSerieProfile;
    FCuloare = panel.Culoare;
    FAmplasare = panel.Destinatie;
    FTipMontaj = panel.TipMontaj;
    FTermopanImplicit = panel.Termopan;
    CreazaFormaNeregImplicita();
    FPrSup->CreazaProfileSupLatura();
}

TPanou::~TPanou() = default;

// Of its coupling profiles, additional profiles and accessories

bool TPanou::InclusInComandaPrLegAdausTocAcc() const {
    const TComandaCFU* order = ParinteComanda();
    if (!order)
        return false;
    return order->FSeGenereazaDocumenteAccesoriu || !order->EsteComandaSauComandaEx() ||
           (FInclusInComandaPrLegAdausTocAcc && !FExclusLaListarePrLegAdausTocAcc);
}

bool TPanou::ExclusLaListarePrLegAdausTocAcc() const {
    const TComandaCFU* order = ParinteComanda();
    if (order && order->FSeGenereazaDocumenteAccesoriu)
        return false;
    const bool isLeftOut = IsInPlacedOrder(*this) && !FInclusInComandaPrLegAdausTocAcc;
    return (order && order->AscundeFerUsi()) || isLeftOut || FExclusLaListarePrLegAdausTocAcc;
}

void TPanou::SetInclusInComandaPrLegAdausTocAcc(bool value) {
    FInclusInComandaPrLegAdausTocAcc = value;
    FAccesorii->SetIncluseToateInComanda(true); // the flag above decides for them
}

void TPanou::SetExclusLaListarePrLegAdausTocAcc(bool value) {
    FExclusLaListarePrLegAdausTocAcc =
        value || (IsInPlacedOrder(*this) && !FInclusInComandaPrLegAdausTocAcc);
}

// Windows

int TPanou::IndexFereastraDupaPozitie(int pozitie) const {
    return IndexOfItem(FerestreUsi(), FereastraUsaDupaPozitie(pozitie));
}

TFereastraUsa* TPanou::FereastraUsaDupaPozitie(int pozitie) const {
    return FirstThat(FerestreUsi(),
                     [&](const TFereastraUsa& window) { return window.FPozitie == pozitie; });
}

TFereastraUsa* TPanou::FereastraUsaSelectata() const {
    const int position = FSelection.PozFereastraUsaSel;
    return position > 0 ? FereastraUsaDupaPozitie(position) : nullptr;
}

int TPanou::AdaugaFerUsa(TNewWindow window, std::unique_ptr<TFormaNereg> shape) {
    CheckRoomForItem(FFerestreUsi.size());
    auto made = NewWindowAt(FOVEng, UltimaPozitie() + 1, std::move(window), std::move(shape));
    MarkChanged();
    MakeOrderDue(*this);
    TFereastraUsa& added = *FFerestreUsi.emplace_back(std::move(made));
    LinkToPanel(added, *this);
    std::ranges::fill(added.FLeft, InnerCorner(*this).X);
    std::ranges::fill(added.FTop, InnerCorner(*this).Y);
    FollowChangedParts(*this);
    if (TComandaCFU* order = ParinteComanda()) {
        if (added.FSerieProfile != FSerieProfile)
            TakeMarkupsOfSeries(added, *order);
        AdaugaImagineTermopan(*order, added.FTermopanImplicit.Denumire);
        IntroduceSerieIn_cdsSetariSeriiLoc(*order, added.FSerieProfile, added.FSubSerieProfile);
    }
    return added.FPozitie;
}

int TPanou::AdaugaFereastraUsa(std::unique_ptr<TFereastraUsa> window) {
    if (!window)
        return -1;
    CheckRoomForItem(FFerestreUsi.size());
    MarkChanged();
    MakeOrderDue(*this);
    TFereastraUsa& added = *FFerestreUsi.emplace_back(std::move(window));
    added.SetPozitie(UltimaPozitie());
    LinkToPanel(added, *this);
    added.FAmplasare = FAmplasare;
    added.SetCodObj(FCodObj);
    added.FTipMontaj.clear();
    FollowChangedParts(*this);
    MoveAccessoriesToPanel(added, *FAccesorii);
    if (TComandaCFU* order = ParinteComanda()) {
        TakeMarkupsOfSeries(added, *order);
        AdaugaImaginiTermopane(*order, added);
    }
    return added.FPozitie;
}

std::unique_ptr<TFereastraUsa>
TPanou::SetFereastraUsaDupaPozitie(int pozitie, std::unique_ptr<TFereastraUsa> window) {
    const int index = IndexFereastraDupaPozitie(pozitie);
    if (!window || index < 0)
        return window;
    MarkChanged();
    window->SetPozitie(pozitie);
    LinkToPanel(*window, *this);
    window->FSizeInPanel = FFerestreUsi[index]->FSizeInPanel;
    std::swap(FFerestreUsi[index], window);
    FollowChangedParts(*this);
    RefaceDimensiuniAccesorii(*FFerestreUsi[index]); // some take their sizes from the whole panel
    WarnOfGaps(*FFerestreUsi[index]);
    return window;
}

bool TPanou::InterschimbaFerestre(int pozitie1, int pozitie2) {
    const int first = IndexFereastraDupaPozitie(pozitie1);
    const int second = IndexFereastraDupaPozitie(pozitie2);
    if (first < 0 || second < 0)
        return false;
    std::swap(FFerestreUsi[first], FFerestreUsi[second]);
    const auto newIndex = [&](int index) {
        return index == first ? second : index == second ? first : index;
    };
    FollowWindows(*this, newIndex);
    RenumberWindowsInConsumption(*this, newIndex);
    OrderCouplingsByWindows(*this);
    FollowChangedParts(*this);
    return true;
}

void TPanou::StergeFereastra(int pozitie) {
    const int index = IndexFereastraDupaPozitie(pozitie);
    if (index >= 0 && DeleteCouplingsDeliveredWith(*this, index) == 0 && !FSaAranjatManual)
        DeleteCouplingsBesideWindow(*this, index);
    RetrageFereastra(pozitie);
}

std::unique_ptr<TFereastraUsa> TPanou::RetrageFereastra(int pozitie) {
    const int index = IndexFereastraDupaPozitie(pozitie);
    if (index < 0)
        return nullptr;
    MarkChanged();
    MakeOrderDue(*this);
    DeleteWhatSitsOnWindow(*this, index, pozitie);
    std::unique_ptr<TFereastraUsa> window = std::move(FFerestreUsi[index]);
    FFerestreUsi.erase(FFerestreUsi.begin() + index);
    FSelection.PozFereastraUsaSel = -1;
    FSelection.FerUsiSel.clear();
    FollowWindows(*this, [&](int other) { return other > index ? other - 1 : other; });
    RenumberWindowsInConsumption(*this, [&](int other) {
        return other == index ? -1 : other > index ? other - 1 : other;
    });
    StergePrSupDacaPanouGol(*this);
    FollowChangedParts(*this);
    return window;
}

void TPanou::StergeFereastraSelectata() {
    MarkChanged();
    StergeFereastra(FSelection.PozFereastraUsaSel);
}

// Coupling profiles

TProfilLegatura* TPanou::ProfilLegaturaDupaID(int idUnicProfil) const {
    return FirstThat(ProfileLegatura(), [&](const TProfilLegatura& bar) {
        return bar.FProfil.IDUnicProfil == idUnicProfil;
    });
}

TProfilLegatura* TPanou::AdaugaProfilLegatura(double lungime, TPozitieProfil pozitie,
                                              TProfil profile, std::optional<int> indexFereastra) {
    MarkChanged();
    auto place = FProfileLegatura.end();
    while (indexFereastra && place != FProfileLegatura.begin() &&
           (*std::prev(place))->FIndexFerPtLivrare > *indexFereastra)
        --place;
    const int index = int(place - FProfileLegatura.begin());
    TProfilLegatura& bar =
        **FProfileLegatura.insert(place, std::make_unique<TProfilLegatura>(*this));
    bar.FIndexFerPtLivrare = indexFereastra.value_or(IndexOfWindowWithPiece(*this, index));
    if (index + 1 < ProfileLegatura().size())
        RenumberCouplingsInConsumption(*this, [&](int old) { return old < index ? old : old + 1; });
    bar.FProfil = std::move(profile);
    bar.FPozitie = pozitie;
    bar.FLungime = lungime;
    bar.FGrosime = bar.FProfil.C_Int;
    GenereazaIDuriProfilFaraBaghete(bar.FProfil);
    bar.FLeft = InnerCorner(*this).X;
    bar.FTop = InnerCorner(*this).Y;
    FollowChangedParts(*this);

    FSelection.ProfilLegaturaSel = &bar;
    FSelection.PozFereastraUsaSel = -1;
    FSelection.FerUsiSel.clear();
    if (TComandaCFU* order = ParinteComanda())
        order->SetPozObjSelUnic(bar.PozitieNrInPanou(index));
    return &bar;
}

void TPanou::StergeProfilLegatura(int index) {
    if (!ItemAt(ProfileLegatura(), index))
        return;
    MakeOrderDue(*this);
    EraseCoupling(*this, index);
    StergePrSupDacaPanouGol(*this);
    FollowChangedParts(*this);
}

void TPanou::StergeProfilLegaturaSelectat() {
    MarkChanged();
    StergeProfilLegatura(IndexOfItem(ProfileLegatura(), FSelection.ProfilLegaturaSel));
}

// What it passes on to its windows

void TPanou::SetParinteComanda(TComandaCFU* order) {
    SetParinteCustomComanda(order);
    for (TFereastraUsa* window : FerestreUsi())
        window->FParinteCustomComanda = order;
}

void TPanou::SetPozitie(int value) {
    TObjComanda::SetPozitie(value);
    int position = value * 1000;
    for (TFereastraUsa* window : FerestreUsi()) {
        window->FPozitie = ++position;
        window->SetswReConsum(true);
    }
    FSelection.PozFereastraUsaSel = -1;
    FSelection.FerUsiSel.clear();
    FSelection.SprosSel1 = FSelection.SprosSel2 = {};
}

void TPanou::SetAmplasare(const QString& value) {
    SetswModificat(true);
    if (value == FAmplasare)
        return;
    FAmplasare = value;
    for (TFereastraUsa* window : FerestreUsi())
        window->FAmplasare = FAmplasare;
}

void TPanou::SetCodObj(const QString& value) {
    if (value.trimmed() == FCodObj)
        return;
    TObjComanda::SetCodObj(value);
    for (TFereastraUsa* window : FerestreUsi())
        window->FCodObj = FCodObj;
}

void TPanou::SetTipFereastra(const QString& value) {
    for (TFereastraUsa* window : FerestreUsi())
        window->SetTipFereastra(value);
}

bool TPanou::swModificat() const {
    return FswModificat || FirstThat(FerestreUsi(), &TObjComanda::swModificat);
}

bool TPanou::swReConsum() const {
    return FswReConsum || FirstThat(FerestreUsi(), &TObjComanda::swReConsum);
}

bool TPanou::swReConsumNecesarInConsum() const {
    return swReConsum() || FAccesorii->swReConsum() || FVariabileAdausuri.empty();
}

void TPanou::SetswModificat(bool value) {
    FswModificat = value;
    for (TFereastraUsa* window : FerestreUsi())
        window->SetswModificat(value);
}

void TPanou::SetswReConsum(bool value) {
    const auto hasValue = [&](const TObjComanda& item) { return item.FswReConsum == value; };
    if (hasValue(*this) && AllAre(FerestreUsi(), hasValue))
        return;
    SetswModificat(true);
    FswReConsum = value;
    for (TFereastraUsa* window : FerestreUsi())
        window->SetswReConsum(value);
}

void TPanou::SetswVerificatIy(bool value) {
    FswVerificatIy = value;
    for (TFereastraUsa* window : FerestreUsi())
        window->FswVerificatIy = value;
}

// What it doesn't

void TPanou::SetVariabileAdausuriFaraFer(std::vector<TVariabila> value) {
    MarkChanged();
    FVariabileAdausuriFaraFer = std::move(value);
}

void TPanou::SchimbaSimpluTermopan(TTermopan glass) {
    MarkChanged();
    FTermopanImplicit = std::move(glass);
}

void TPanou::SchimbaSeriaSimpluFaraFerestre(const QString& serie, const QString& subSerie,
                                            const QString& tipMontaj, TTermopan glass) {
    FSerieProfile = serie;
    FSubSerieProfile = subSerie;
    FTipMontaj = tipMontaj;
    FTermopanImplicit = std::move(glass);
}

std::vector<TFereastraUsa*> WindowsOfItem(TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return panel->FerestreUsi().ToVector();
    return {&AsWindow(item)};
}

std::vector<const TFereastraUsa*> WindowsOfItem(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return {panel->FerestreUsi().begin(), panel->FerestreUsi().end()};
    return {&AsWindow(item)};
}

int NrTotalFerestreUsi(const TPanou& panel) {
    return panel.FNrBucati * SumOver(panel.FerestreUsi(), &TObjComanda::FNrBucati);
}

void SetPozFereastraUsaSel(TPanou& panel, int pozitie) {
    panel.FSelection.FerUsiSel.clear();
    panel.FSelection.ProfilLegaturaSel = nullptr;
    panel.FSelection.PozFereastraUsaSel = pozitie;
}

int IndexProfilLegaturaSel(const TPanou& panel) {
    return IndexOfItem(panel.ProfileLegatura(), panel.FSelection.ProfilLegaturaSel);
}

int PozProfilLegSel(const TPanou& panel) {
    const TProfilLegatura* bar = panel.FSelection.ProfilLegaturaSel;
    return bar ? bar->PozitieNrInPanou(IndexProfilLegaturaSel(panel)) : -1;
}

void SetPozProfilLegSel(TPanou& panel, int pozitie) {
    panel.FSelection.ProfilLegaturaSel = ItemAt(panel.ProfileLegatura(), pozitie % 1'000'000 - 1);
    if (panel.FSelection.ProfilLegaturaSel)
        panel.FSelection.PozFereastraUsaSel = -1;
}
