/*
 * Keeps a panel in step with the windows it is made of. Its order, position, placement, code and
 * flags are passed down to the windows, while the modified and consumption flags are also read
 * upwards: one flagged window is enough to flag the panel. The panel's position is the base for
 * numbering its windows, so changing it renumbers them and drops the window selection. Other
 * functions decide whether its coupling profiles, additional profiles and accessories are ordered
 * and listed, and keep the selection of a window or a coupling profile.
 */
#include "engine/model/panel.h"

#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"

namespace {

bool IsInPlacedOrder(const TPanou& panel) {
    return panel.ParinteComanda() && panel.ParinteComanda()->EsteComandaSauComandaEx();
}

} // namespace

TPanou::TPanou(TOVEngineBase& engine)
    : TObjComanda(engine), FPrSup(std::make_unique<TProfileSupPeLaturi>(*this)),
      FAccesorii(std::make_unique<TAccesorii>(*this)) {
    FTip = "Panou";
    // Marks a panel that has no place yet; the order's search by position accepts only numbers
    // above 0.
    FPozitie = -1;
    RaiseFlags();
}

// The delegated constructor has already made the holder of additional profiles, which the last
// step here fills.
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
    // In an offer they are included whatever the panel's flags say. In a placed order they must be
    // included and not excluded from lists, unless documents for accessories are being made.
    return order->FSeGenereazaDocumenteAccesoriu || !order->EsteComandaSauComandaEx() ||
           (FInclusInComandaPrLegAdausTocAcc && !FExclusLaListarePrLegAdausTocAcc);
}

bool TPanou::ExclusLaListarePrLegAdausTocAcc() const {
    const TComandaCFU* order = ParinteComanda();
    // This has to come before the question about hidden windows: the same flag makes AscundeFerUsi
    // true, and the accessories would be left out of their own documents.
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
    // In a placed order, parts that are not included stay excluded even if false is passed. To
    // list them again, include them first and then clear this flag.
    FExclusLaListarePrLegAdausTocAcc =
        value || (IsInPlacedOrder(*this) && !FInclusInComandaPrLegAdausTocAcc);
}

void TPanou::CreazaFormaNeregImplicita() {
    // The default outline is a unit square, its corners given in turn around the edge.
    FFormaNereg = CreareFormaNereg(FOVEng, {{0, 0}, {1, 0}, {1, 1}, {0, 1}});
}

// Windows

int TPanou::IndexFereastraDupaPozitie(int pozitie) const {
    return IndexOfItem(FerestreUsi(), FereastraUsaDupaPozitie(pozitie));
}

TFereastraUsa* TPanou::FereastraUsaDupaPozitie(int pozitie) const {
    // The number sought is the full one, such as 2003, not the window's place within the panel.
    return FirstThat(FerestreUsi(),
                     [&](const TFereastraUsa& window) { return window.FPozitie == pozitie; });
}

TFereastraUsa* TPanou::FereastraUsaSelectata() const {
    const int position = FSelection.PozFereastraUsaSel;
    return position > 0 ? FereastraUsaDupaPozitie(position) : nullptr;
}

// Coupling profiles

TProfilLegatura* TPanou::ProfilLegaturaDupaID(int idUnicProfil) const {
    return FirstThat(ProfileLegatura(), [&](const TProfilLegatura& bar) {
        return bar.FProfil.IDUnicProfil == idUnicProfil;
    });
}

// What it passes on to its windows

void TPanou::SetParinteComanda(TComandaCFU* order) {
    SetParinteCustomComanda(order);
    for (TFereastraUsa* window : FerestreUsi())
        window->FParinteCustomComanda = order;
}

void TPanou::SetPozitie(int value) {
    TObjComanda::SetPozitie(value);
    // Windows are numbered anew in list order: in a panel moved to position 3 they become 3001,
    // 3002 and so on, whatever they were before.
    int position = value * 1000;
    for (TFereastraUsa* window : FerestreUsi()) {
        window->FPozitie = ++position;
        window->SetswReConsum(true);
    }
    // The selection holds a window's old number, which after the renumbering would point to no
    // window or to a different one.
    FSelection.PozFereastraUsaSel = -1;
    FSelection.FerUsiSel.clear();
    FSelection.SprosSel1 = FSelection.SprosSel2 = {};
}

void TPanou::SetAmplasare(const QString& value) {
    // The panel and its windows are marked as modified even when the placement turns out to be the
    // same.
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
    // The windows take the code as the base class has stored it, not the argument as it was
    // passed.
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
    return swReConsum() || FAccesorii->swReConsum() || LacksItsPrice();
}

// False is passed down as well, so clearing the panel's flag also clears those of its windows.
void TPanou::SetswModificat(bool value) {
    FswModificat = value;
    for (TFereastraUsa* window : FerestreUsi())
        window->SetswModificat(value);
}

void TPanou::SetswReConsum(bool value) {
    // Compares the stored flags, because swReConsum() of a panel mixes in its windows. If the
    // panel is already false but one window is true, passing false must still go through.
    const auto hasValue = [&](const TObjComanda& item) { return item.FswReConsum == value; };
    if (hasValue(*this) && AllAre(FerestreUsi(), hasValue))
        return;
    // Reached for either value, so lowering the consumption flag also marks the panel as modified.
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

// Unlike the two methods above, this one doesn't mark the panel as changed, and the windows keep
// their own series; both are left to the caller.
void TPanou::SchimbaSeriaSimpluFaraFerestre(const QString& serie, const QString& subSerie,
                                            const QString& tipMontaj, TTermopan glass) {
    FSerieProfile = serie;
    FSubSerieProfile = subSerie;
    FTipMontaj = tipMontaj;
    FTermopanImplicit = std::move(glass);
}

// Of an item that may be a panel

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

// Of a panel

int NrTotalFerestreUsi(const TPanou& panel) {
    // Pieces multiply: 2 panels, each with one window of 1 piece and another of 3, make 8.
    return panel.FNrBucati * SumOver(panel.FerestreUsi(), &TObjComanda::FNrBucati);
}

// The number is stored unchecked; one that fits no window shows up later as a null selected
// window.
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
    // Only the last six digits count, and they start from 1: 2000003 selects the third coupling
    // profile, at index 2.
    panel.FSelection.ProfilLegaturaSel = ItemAt(panel.ProfileLegatura(), pozitie % 1'000'000 - 1);
    // The window's selection is given up only if a coupling profile was really found.
    if (panel.FSelection.ProfilLegaturaSel)
        panel.FSelection.PozFereastraUsaSel = -1;
}
