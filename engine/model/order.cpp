/*
 * Creates orders and looks after their selection, flags and simple fields. The selection is stored
 * as positions and resolved to objects at each call, so it holds no pointers that could go stale.
 * Setters differ in how far they reach: some mark the order alone, some mark its items as modified
 * too, and some make the consumption due again. Many go through ChangeOrderField, whose answer
 * decides whether the further steps are taken.
 */
#include "engine/model/order.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/model_state.h"
#include "engine/model/order_tables.h"
#include "engine/model/panel.h"
#include "foundation/text/texts.h"

namespace {

/// Stores a value and, if it is another one, marks the order alone. Answers whether it was.
template <class T>
bool ChangeOrderField(TComandaCFU& order, T& field, const T& value) {
    // An equal value leaves the mark alone, so setting a field to what it already holds does not
    // make the order look modified.
    if (field == value)
        return false;
    field = value;
    order.FswModificat = true;
    return true;
}

void CopyCurrenciesAndGlobalValues(TComandaCFU& order, TDataSet* currencies) {
    // Without a catalogue the global values stay empty, and the currencies come only from the
    // caller. The tables are reopened first, so that what is copied is current.
    if (TBazaDateCDS* catalogue = order.FOVEng.VarDefO().FTab.get()) {
        catalogue->RedeschideTabele(true, {tabValuta, tabValoriGlobale});
        if (catalogue->cdsValoriGlobale->Active())
            CopiazaDinCDS(*catalogue->cdsValoriGlobale, order.FValoriGlobale);
        // The catalogue's currencies are only a fallback; a table passed by the caller wins.
        if (!currencies && catalogue->cdsValutaEx->Active())
            currencies = catalogue->cdsValutaEx;
    }
    if (currencies)
        CopiazaDinCDS(*currencies, order.FTabelValute);
}

} // namespace

// The accessories receive a reference to an order that is still being built. Members declared
// after FAccesorii do not exist at that moment, so the constructor of TAccesorii must not use
// them.
TComandaCFU::TComandaCFU(TOVEngineBase& engine)
    : FOVEng(engine), FAccesorii(std::make_unique<TAccesorii>(*this, engine)) {
    FDateCreare.NumeUtilizator = "0";
    FDateCreare.NrCheie = "0";
    FOptiuniSel.SetCaseSensitive(true);
    CreazaTabeleComanda(*this);
    // Called for its side effect: it stores the angle while the database can be reached.
    UnghiMaxCuplareBoltaCuLaterale();
    // Comes last, so that a fresh order starts unmarked whatever the steps above have set.
    SetswModificat(false);
}

// The delegated constructor has created the tables before they are filled here. The fields are
// assigned directly instead of through the setters, which would mark the order and its items.
TComandaCFU::TComandaCFU(TOVEngineBase& engine, const TNewOrder& order) : TComandaCFU(engine) {
    FFisierComanda = order.Fisier;
    FIDUnicOferta = order.IDUnicOferta;
    FIDUnicClient = order.IDUnicClient;
    FDataTabelOferta = order.DataTabelOferta;
    FDateOferta.NrOfertaClient = order.NrOferta;
    engine.CompleteazaTDateCreare(FDateCreare);

    FSerieProfile = order.SerieProfile;
    FSubSerieProfile = order.SubSerieProfile;
    FCuloare = order.Culoare;
    FTipMontaj = order.TipMontaj;
    FCodTipScurgere = order.CodTipScurgere;
    FTipScurgere = order.TipScurgere;
    FTermopanImplicit = order.Termopan;
    FTipSGTocImplicita = order.TipSGToc;
    FTipSGCcvImplicita = order.TipSGCcv;
    FGrupaFeronerieImplicita = order.GrupaFero;
    FValutaBaza = order.ValutaDeCalcul;
    // This one comes from the engine's settings, not from the request for the new order.
    FTipImbColt = engine.SetariOV().CreareImpl_TipImbColtImpl;

    CopyCurrenciesAndGlobalValues(*this, order.cdsValute);
    // This and the next call use the series and the glass, so they must follow the assignments
    // above.
    IntroduceSerieIn_cdsSetariSeriiLoc(*this, FSerieProfile, FSubSerieProfile);
    AdaugaImagineTermopan(*this, FTermopanImplicit.Denumire);
}

// Defined here because the unique_ptr members need the complete types to delete what they own.
TComandaCFU::~TComandaCFU() = default;

// Refreshes the stored angle whenever the database is available and otherwise answers the last one
// known, which is 0 if there never was any. That is why a const function writes to a mutable
// field.
double TComandaCFU::UnghiMaxCuplareBoltaCuLaterale() const {
    if (FOVEng.BazaDateDisponibila())
        FUnghiMaxCuplareBoltaCuLaterale =
            FOVEng.SetariOV().SetariDiverse_UnghiMaxCuplareBoltaCuLaterale;
    return FUnghiMaxCuplareBoltaCuLaterale;
}

// Selection

void TComandaCFU::SetPozFereastraUsaSel(int pozitie) {
    // Assigning the whole structure resets what is not named to −1. Window 3002 also selects panel
    // 3; window 7 stands outside panels and leaves the panel at −1.
    FSelection = {.PozFereastraUsaSel = pozitie,
                  .PozPanouSel = pozitie > 1000 ? pozitie / 1000 : -1,
                  .PozObjSelUnic = pozitie};
}

void TComandaCFU::SetPozPanouSel(int pozitie) {
    FSelection = {.PozPanouSel = pozitie, .PozObjSelUnic = pozitie};
}

// The size of the number tells what it stands for: above a million a coupling profile, above a
// thousand a window in a panel, otherwise an item of the order. For the first two the panel's own
// selection is set as well, because some lookups read it from there.
void TComandaCFU::SetPozObjSelUnic(int pozitie) {
    if (pozitie > 1'000'000) {
        SetPozPanouSel(pozitie / 1'000'000);
        // PozitieAccesorii comes this way too: 2147483647 / 1000000 is 2147, where no panel can
        // stand, so only the position itself is kept.
        if (TPanou* panel = PanouSelectat())
            SetPozProfilLegSel(*panel, pozitie);
        // SetPozPanouSel has put the panel's position here, so the full one must be written after
        // it. For 3000002 that restores 3000002 in place of 3.
        FSelection.PozObjSelUnic = pozitie;
    } else if (pozitie > 1000) {
        SetPozFereastraUsaSel(pozitie);
        // The leading :: calls the function for a panel; without it the member of the same name
        // would hide it.
        if (TPanou* panel = PanouSelectat())
            ::SetPozFereastraUsaSel(*panel, pozitie);
    } else if (dynamic_cast<TFereastraUsa*>(ObjComandaDupaOricePozitie(pozitie))) {
        SetPozFereastraUsaSel(pozitie);
    } else {
        // Also taken for −1, which clears the whole selection, and for positions where nothing
        // stands.
        SetPozPanouSel(pozitie);
    }
}

TFereastraUsa* TComandaCFU::FereastraUsaSelectata() const {
    return FereastraUsaDupaPozitie(FSelection.PozFereastraUsaSel);
}

TPanou* TComandaCFU::PanouSelectat() const {
    return PanouDupaPozitie(FSelection.PozPanouSel);
}

TProfilLegatura* TComandaCFU::ProfilLegaturaSelectat() const {
    const TPanou* panel = PanouSelectat();
    return panel ? panel->FSelection.ProfilLegaturaSel : nullptr;
}

int TComandaCFU::PozitieProfilLegaturaSelectat() const {
    const TPanou* panel = PanouSelectat();
    return panel ? PozProfilLegSel(*panel) : -1;
}

TObjComanda* TComandaCFU::ObiectSelectatUnic() const {
    const int position = FSelection.PozObjSelUnic;
    // Up to 1000 the position names an item of the order itself.
    if (position <= 1000)
        return ObiectDupaPozitie(position);
    // For 3002 this finds panel 3 and answers the window that the panel has selected. For the
    // coupling profile 3000002 it looks for a panel at 3000, finds none and answers null.
    const TPanou* panel = PanouDupaPozitie(position / 1000);
    return panel ? panel->FereastraUsaSelectata() : nullptr;
}

TFereastraUsa* TComandaCFU::FereastraUsaSelectataOricare() const {
    return dynamic_cast<TFereastraUsa*>(ObiectSelectatUnic());
}

TOchi* TComandaCFU::OchiSelectatUnic() const {
    const TFereastraUsa* window = FereastraUsaSelectataOricare();
    return window ? window->OchiSelectat() : nullptr;
}

// Where it comes from, and what of it counts

void TComandaCFU::SetTipListaLaDeschidere(TTipListaComanda list) {
    FTipListaLaDeschidere = list;
    // Only ever sets the flag: choosing another list later does not make the order writable again.
    if (DeschisDinListaDeComenziEx())
        FIsReadOnly = true;
}

bool TComandaCFU::EsteOferta() const {
    return FTipListaLaDeschidere == tlOferte;
}

bool TComandaCFU::DeschisDinListaDeComenzi() const {
    return FTipListaLaDeschidere == tlComenzi;
}

bool TComandaCFU::DeschisDinListaDeComenziEx() const {
    return FTipListaLaDeschidere == tlComenziEx;
}

bool TComandaCFU::EsteComandaSauComandaEx() const {
    return DeschisDinListaDeComenzi() || DeschisDinListaDeComenziEx();
}

// "---" is not empty but names no group, so it has to be ruled out separately.
bool TComandaCFU::EsteInclusDoarOGrupaDeAcc() const {
    return !FGrupaAccInclusa.isEmpty() && !SuntExcluseToateAccesoriile();
}

bool TComandaCFU::SuntExcluseToateAccesoriile() const {
    return FGrupaAccInclusa == "---";
}

bool TComandaCFU::AscundeFerUsi() const {
    if (EsteInclusDoarOGrupaDeAcc() || FSeGenereazaDocumenteAccesoriu)
        FAscundeFerUsi = true;
    return FAscundeFerUsi;
}

// Flags

bool TComandaCFU::swModificat() const {
    // One mark anywhere is enough: on the order, on its accessories or on an item.
    return FswModificat || FAccesorii->swModificat() ||
           FirstThat(ObiecteInListe(), &TObjComanda::swModificat);
}

bool TComandaCFU::swReConsum() const {
    return FAccesorii->swReConsum() || FirstThat(ObiecteInListe(), [](const TObjComanda& item) {
               return item.swReConsum() || item.Accesorii().swReConsum();
           });
}

// An order without items counts as checked.
bool TComandaCFU::swVerificatIy() const {
    return std::ranges::all_of(ObiecteInListe(), &TObjComanda::FswVerificatIy);
}

// Sets or clears the marks throughout, so that after false swModificat() finds none on the order
// and its accessories.
void TComandaCFU::SetswModificat(bool value) {
    FswModificat = value;
    for (TObjComanda* item : ObiecteInListe())
        item->SetswModificat(value);
    FAccesorii->FswModificat = value;
}

// Reaches the accessories of each item as well, matching what swReConsum() looks at.
void TComandaCFU::SetswReConsum(bool value) {
    for (TObjComanda* item : ObiecteInListe()) {
        item->SetswReConsum(value);
        item->Accesorii().SetswReConsum(value);
    }
    FAccesorii->SetswReConsum(value);
}

// Writes the flags directly instead of calling the setters as SetswReConsum does, and leaves the
// items' own accessory lists alone.
void TComandaCFU::SeteazaSwReconsumLaToateElementele() {
    for (TObjComanda* item : ObiecteInListe())
        item->FswReConsum = true;
    FAccesorii->FswReConsum = true;
    if (UltimaPozitie() == 0 && FAccesorii->Count() == 0)
        FDateOferta.TotalPret = 0; // no calculation is due that would forget what was printed
}

// For changes after which the stored rows must not be used any more. The function above marks the
// items but keeps the rows.
void TComandaCFU::SeteazaSwReconsumLaToateElementeleSiStergeConsum() {
    SeteazaSwReconsumLaToateElementele();
    FConsum.EmptyDataSet();
    FConsumElement.EmptyDataSet();
}

void TComandaCFU::SeteazaSwVerificaIyLaToateElementele() {
    for (TObjComanda* item : ObiecteInListe())
        item->SetswVerificatIy(false);
}

// Setters that mark it

void TComandaCFU::SetFisierComanda(const QString& value) {
    ChangeOrderField(*this, FFisierComanda, value);
}

// Marks the order even if the value is the same, as do the other setters here that do not use
// ChangeOrderField.
void TComandaCFU::ScrieIDUnicClient(const QString& value) {
    FIDUnicClient = value;
    FswModificat = true;
}

void TComandaCFU::SetDateClient(TDateClient value) {
    FDateClient = std::move(value);
    FswModificat = true;
}

void TComandaCFU::SetDateOferta(TDateOferta value) {
    FDateOferta = std::move(value);
    FswModificat = true;
}

void TComandaCFU::SetCuloarePlc(const QString& value) {
    FCuloarePlc = value;
    FswModificat = true;
}

void TComandaCFU::SetCuloarePlcObs(const QString& value) {
    FCuloarePlcObs = value;
    FswModificat = true;
}

void TComandaCFU::SetGrupaFeronerieImplicita(const QString& value) {
    FGrupaFeronerieImplicita = value;
    FswModificat = true;
}

void TComandaCFU::SetCuloareFeronerieImplicita(const QString& value) {
    FCuloareFeronerieImplicita = value;
    FswModificat = true;
}

void TComandaCFU::SetFormePredefCaMacheta(bool value) {
    ChangeOrderField(*this, FFormePredefCaMacheta, value);
}

void TComandaCFU::SetFormePredefTermopanComanda(bool value) {
    ChangeOrderField(*this, FFormePredefTermopanComanda, value);
}

void TComandaCFU::SetFormePredefCuloareComanda(bool value) {
    ChangeOrderField(*this, FFormePredefCuloareComanda, value);
}

void TComandaCFU::SetAdausSuplimentarSiLaAcc(bool value) {
    // std::exchange answers the former value, so the printed total is reset only on a real change,
    // while the mark below is set in any case.
    if (std::exchange(FAdausSuplimentarSiLaAcc, value) != value)
        FDateOferta.TotalPret = 0; // what was printed last has the accessories' other prices
    FswModificat = true;
}

void TComandaCFU::SetValoareTotala(double value) {
    ChangeOrderField(*this, FValoareTotala, value);
}

void TComandaCFU::SetValoareTotalaValuta(const QString& value) {
    ChangeOrderField(*this, FValoareTotalaValuta, value);
}

void TComandaCFU::SetConsumulAFostModificat(bool value) {
    ChangeOrderField(*this, FConsumulAFostModificat, value);
}

// Those that mark its items as modified too

void TComandaCFU::SetCuloare(TCuloareSimplu value) {
    FCuloare = std::move(value);
    SetswModificat(true);
}

void TComandaCFU::SetCuloareBaza(const QString& value) {
    FCuloare.Baza = value;
    SetswModificat(true);
}

void TComandaCFU::SetIntroducere(const QString& value) {
    FIntroducere = value;
    SetswModificat(true);
}

void TComandaCFU::SetIncheiere(const QString& value) {
    FIncheiere = value;
    SetswModificat(true);
}

void TComandaCFU::SetCodInternComanda(const QString& value) {
    // Here the items are marked only if the code really changes, unlike in the setters above.
    if (ChangeOrderField(*this, FCodInternComanda, value))
        SetswModificat(true);
}

void TComandaCFU::SetCodIntern2Comanda(const QString& value) {
    if (ChangeOrderField(*this, FCodIntern2Comanda, value))
        SetswModificat(true);
}

void TComandaCFU::SetCodIntern3Comanda(const QString& value) {
    if (ChangeOrderField(*this, FCodIntern3Comanda, value))
        SetswModificat(true);
}

// Those that make its consumption due

void TComandaCFU::SetDiscount(double value) {
    // The order is marked first, and only a new value makes the calculation due; entering the same
    // discount again costs nothing.
    if (ChangeOrderField(*this, FDiscount, value))
        SeteazaSwReconsumLaToateElementele();
}

void TComandaCFU::SetDiscount2(double value) {
    if (ChangeOrderField(*this, FDiscount2, value))
        SeteazaSwReconsumLaToateElementele();
}

void TComandaCFU::SetAdausSuplimentar(double value) {
    if (ChangeOrderField(*this, FAdausSuplimentar, value))
        SeteazaSwReconsumLaToateElementele();
}

void TComandaCFU::SetAdausuri(const QString& value) {
    // A text that TextEgalFaraCR takes for the present one is not stored, so it neither marks the
    // order nor makes the consumption due.
    if (!TextEgalFaraCR(value, FAdausuri) && ChangeOrderField(*this, FAdausuri, value))
        SeteazaSwReconsumLaToateElementele();
}

void TComandaCFU::SetValutaBaza(const QString& value) {
    if (ChangeOrderField(*this, FValutaBaza, value))
        SeteazaSwReconsumLaToateElementele();
}

void TComandaCFU::SetInaltimeMontaj(TInaltimeMontaj value) {
    // Uses SetswReConsum, so the accessories of each item become due along with the items.
    // SetClasaVant does the same.
    if (ChangeOrderField(*this, FInaltimeMontaj, value))
        SetswReConsum(true);
}

void TComandaCFU::SetClasaVant(int value) {
    if (ChangeOrderField(*this, FClasaVant, value))
        SetswReConsum(true);
}

void TComandaCFU::SetswSeFolosesteCodifElemente(bool value) {
    if (ChangeOrderField(*this, FswSeFolosesteCodifElemente, value))
        SeteazaSwReconsumLaToateElementele();
}

// The value is a copy, so it stays intact while the texts of the items are overwritten, even if it
// was taken from one of them.
void TComandaCFU::SetAdausuriMontaj(QString value) {
    if (!ChangeOrderField(*this, FAdausuriMontaj, value))
        return;
    SeteazaSwReconsumLaToateElementele();
    // Windows inside panels are included here, in contrast to ObiecteInListe(), which has only
    // those outside.
    for (TObjComanda* item : ToateFerestreleSiPanourile())
        item->SetAdausuriMontaj(value);
}

// Passes the value on even if the order already has it, which brings items that differ back into
// line.
void TComandaCFU::SetTipMontaj(QString value) {
    FTipMontaj = value;
    FswModificat = true;
    for (TObjComanda* item : ObiecteInListe())
        item->SetTipMontaj(value);
}
