/*
 * Holds the choices from which a new window is made and keeps them in step as they change.
 * SetariInitiale sets the receiver, the kind and the outlines, then loads the series; a series
 * leads to a subseries, whose settings give the opening direction, the accepted colours and the
 * glass. SetCuloare selects the bars again and then the colour of the hardware. Which foils are
 * allowed is read from the current row of the frame list, so the answer changes as that list
 * scrolls. A laser meter reached through the settings can supply the sizes.
 */
#include "engine/operations/create/window_creation.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/settings/settings.h"
#include "engine/design/shapes/predefined_shapes.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"
#include "platform/distance-meter/distance_meter.h"

namespace {

// The order must match TTipCreareFerUsa, because an index is cast to it and back; the names are
// compared exactly.
constexpr std::array<const char*, 3> itemTypeOfKind = {"Fereastra", "Usa", "UsaBalcon"};

/// Lets a creation tell whether the meter still reports to it.
struct TMeterListener {
    TCreareFerUsa* Creation;
    void operator()(const TMasuratoare& distances) const {
        Creation->TelemetruOnReceive(distances);
    }
};

} // namespace

TTipCreareFerUsa TipCreareFerUsa(const QString& tipObj) {
    const auto found = std::ranges::find(itemTypeOfKind, tipObj);
    if (found == itemTypeOfKind.end())
        throw Exception("TCreareFerUsa.TipCreareFerUsa undefined TipObj parameter");
    return TTipCreareFerUsa(found - itemTypeOfKind.begin());
}

TPanou* ReceivingPanel(const TComandaCFU& order) {
    int position = order.FSelection.PozObjSelUnic;
    // Each division drops the last three digits, so 2003005 becomes 2003 and then 2, the position
    // of the panel.
    while (position >= 1000) // of a window or a coupling profile in a panel
        position /= 1000;
    return order.PanouDupaPozitie(position);
}

TCreareFerUsa::TCreareFerUsa(TOVEngineBase& engine)
    : TItemCreation(engine, {tabImbinariColt, tabScurgere, tabSeturiPrToc, tabOptiuniSel}) {
    SelProfil_CreazaTabelOtel(FToc.Steels);
    SelProfil_CreazaTabelOtel(FPrag.Steels);
    AtaseazaAfterScroll();
}

// The meter belongs to the settings, and another creation may have replaced the listener. Only one
// that points here is removed; if it stayed, a later reading would call a destroyed object.
TCreareFerUsa::~TCreareFerUsa() {
    TTelemetruLaser* meter = FOVEng.SetariOV().Telemetru();
    const TMeterListener* listener = meter ? meter->OnReceive.target<TMeterListener>() : nullptr;
    if (listener && listener->Creation == this) {
        meter->CancelReading();
        meter->OnReceive = {};
    }
}

void TCreareFerUsa::SetariInitiale(TComandaCFU& order, TPanou* panouSel, TTipCreareFerUsa kind) {
    FComanda = &order;
    FPanouSel = panouSel;
    FTipFerUsa = kind;
    FCotaScazuta = 0;
    FDimX = FDimY = 0;
    FDestinatie = FCodificare = FSetPrToc = CoduriProfileAcceptate = FCuloriAcceptate = QString();
    FswProfileDif = false;
    // IsDoor depends on the kind set above, and the outlines have to exist before bars are chosen
    // for them.
    FFormeNereg = CreeazaFormeNeregPredefinite(FOVEng, IsDoor());
    FNrFormaAleasa = FNrLaturaSel = 0;
    TipSGToc = order.FTipSGTocImplicita;
    TipSGCcv = order.FTipSGCcvImplicita;

    IncarcaTabeleSerie(panouSel ? panouSel->FSerieProfile : order.FSerieProfile);
    SetSubSerie(panouSel ? panouSel->FSubSerieProfile : order.FSubSerieProfile);
}

QString TCreareFerUsa::TipFerUsaStringRO() const {
    return itemTypeOfKind[size_t(FTipFerUsa)];
}

// More than one piece in a panel needs the setting; otherwise the call is ignored and the former
// number stays.
void TCreareFerUsa::SetNrBuc(int value) {
    if (value <= 1 || !FPanouSel || FOVEng.SetariOV().SetariDiverse_cbxPermiteFerMultipleInPanou)
        FNrBuc = value;
}

// Series

void TCreareFerUsa::SetSerie(const QString& value) {
    if (value == Serie())
        return;
    IncarcaTabeleSerie(value);
    SetSubSerie(SubSerieImplicita());
}

// Only opens the tables; SetSubSerie has to follow, as it does in both callers, to read the
// settings of the new series.
void TCreareFerUsa::IncarcaTabeleSerie(const QString& series) {
    OpenSeries(series);
    FTab.OpenList(FToc.Profiles, FTab.PreferredOrder("Cod_Mag;Varianta"));
    FTab.OpenList(FPrag.Profiles, "Cod_Mag;Varianta");
}

void TCreareFerUsa::SetSubSerie(QString value) {
    // This puts the settings on the row that the later reads depend on. If there is none, the name
    // asked for is kept, and glass, mounting and hardware are not taken from the settings.
    const bool hasSettings = FTab.LocateSettings(value);
    FSubSerie = hasSettings ? FTab.Setting("SubSerie") : std::move(value);
    CoduriProfileAcceptate = FTab.Setting("CoduriProfileAcceptate").trimmed();
    FCuloriAcceptate = FTab.Setting("CuloriAcceptate").trimmed();
    FPermiteImbTehnoHFL = FTab.IsSet("PermiteImbTehnoHFL");
    FTipInversareTocIntExt = TTipInversareTocIntExt(FTab.Setting("TipInversareTocIntExt").toInt());
    FExcludePlacarea = FTab.IsSet("ExcludePlacarea") || FTab.cdsCuloriPlc->IsEmpty();
    // Assigned directly, since SetDeschidereExterior would choose the bars again before the
    // accepted foils are read.
    FDeschidereExterior = FTab.IsSet("DeschidereExterior");
    ReadAcceptedFoils();
    KeepColourOrTakeDefault();
    if (hasSettings) {
        SetDenTermopan(FTab.Setting("DenumireTermopan"));
        FTipMontaj = FOVEng.StrLists().cdsMontajSerii_TipMontaj_ImplicitPtZonaOf(
            Serie(), FTab.Setting("TIPMONTAJ"));
        FGrupaFer = FTab.Setting("GrupaFeronerie");
    }

    if (!FComanda)
        return;
    if (FComanda->FcdsSetariSeriiLoc.Active())
        LocateSerieSauSubSerie(FComanda->FcdsSetariSeriiLoc, Serie(), FSubSerie);
    // Comes last so that the receiver's values replace those from the settings.
    if (FInSetariInitiale)
        TakeDefaultsOfReceiver();
}

void TCreareFerUsa::TakeDefaultsOfReceiver() {
    const auto takeFrom = [this](const auto& receiver) {
        // Colour, glass and the rest are taken over only within the same series and subseries.
        if (Serie() != receiver.FSerieProfile || FSubSerie != receiver.FSubSerieProfile)
            return;
        SetCuloare(receiver.FCuloare);
        SetDenTermopan(receiver.FTermopanImplicit.Denumire);
        FTipMontaj = FPanouSel ? QString() : FComanda->FTipMontaj;
        FGrupaFer = FComanda->FGrupaFeronerieImplicita;
        CodTipScurgere = FComanda->FCodTipScurgere;
        TipScurgere = FComanda->FTipScurgere;
        if (FPanouSel)
            FDestinatie = FPanouSel->FAmplasare;
    };
    if (FPanouSel)
        takeFrom(*FPanouSel);
    else
        takeFrom(*FComanda);
}

// Colour

void TCreareFerUsa::SetCuloare(TCuloareSimplu value) {
    TakeValidColour(std::move(value));
    // Stored before the bars are chosen, because FollowProfile starts again from
    // FCuloareSelectata. The hardware colour comes last, when the refused foils are gone.
    FCuloareSelectata = FCuloare;
    ChooseProfiles();
    sCuloareFeronerie = HardwareColour();
}

void TCreareFerUsa::SetDeschidereExterior(bool value) {
    if (std::exchange(FDeschidereExterior, value) != value)
        SetCuloare(FCuloare);
}

// Starts from the selected colour each time, so a foil refused by one frame returns with the next
// frame that allows it.
void TCreareFerUsa::DropFoilsThatFrameRefuses() {
    FCuloare = FCuloareSelectata;
    if (!PermiteCulAplInt())
        FCuloare.AplInt.clear();
    if (!PermiteCulAplExt())
        FCuloare.AplExt.clear();
    if (!PermiteCulAplFlt())
        FCuloare.AplFlt.clear();
}

// The order's hardware colour is used only if the setting is on and one of the two tables knows
// it; otherwise it follows from the window's colour.
QString TCreareFerUsa::HardwareColour() const {
    if (FComanda && FOVEng.SetariOV().SetariDiverse_cbxAceasiCulFerPeToataComanda) {
        const QString& ofOrder = FComanda->FCuloareFeronerieImplicita;
        const auto isNamedIn = [&](TDataSet& colours) {
            return LocateIfOpen(colours, "CuloareFeronerie", {ofOrder});
        };
        if (!ofOrder.isEmpty() && (isNamedIn(cdsCulori()) || isNamedIn(cdsCuloriApl()))) {
            // The search above may have moved this table, so it goes back to the window's base
            // colour.
            cdsCulori().Locate("Culoare", FCuloare.Baza);
            return ofOrder;
        }
    }
    return CuloareFeronerieImplicita(FCuloare, cdsCuloriApl(), cdsCulori(), true);
}

bool TCreareFerUsa::PermiteCulAplInt() const {
    return TCurrentRow(FToc.Profiles).IsMarked("PermiteCulAplInt");
}

bool TCreareFerUsa::PermiteCulAplExt() const {
    return TCurrentRow(FToc.Profiles).IsMarked("PermiteCulAplExt");
}

bool TCreareFerUsa::PermiteCulAplFlt() const {
    return TCurrentRow(FToc.Profiles).IsMarked("PermiteCulAplFlt");
}

int TCreareFerUsa::CotaBuzaToc() const {
    return TCurrentRow(FToc.Profiles).Whole("C_Buza");
}

// Outlines

TFormaNereg* TCreareFerUsa::FormeNereg(int index) const {
    return ItemAt(TPointers(FFormeNereg), index);
}

// Added at the end, so the numbers of the existing outlines, FNrFormaAleasa among them, stay
// valid.
void TCreareFerUsa::AdaugaFormaNereg(std::unique_ptr<TFormaNereg> shape) {
    FFormeNereg.push_back(std::move(shape));
}

TFormaNereg& TCreareFerUsa::ChosenShape() const {
    TFormaNereg* shape = FormeNereg(FNrFormaAleasa);
    if (!shape)
        throw Exception(QString("There is no outline number %1").arg(FNrFormaAleasa));
    return *shape;
}

// The distance meter

void TCreareFerUsa::SetOnSizeChange_Extern(TOnSizeChange handler) {
    // Clearing the handler does not stop the meter; TelemetruOnReceive just ignores its readings.
    FOnSizeChange_Extern = std::move(handler);
    if (FOnSizeChange_Extern && TelemetruActiv())
        StartMeter();
}

bool TCreareFerUsa::TelemetruActiv() const {
    const TSetariOV& settings = FOVEng.SetariOV();
    return settings.Telemetru() && settings.ConectareDate_TelemetruLaserActiv;
}

void TCreareFerUsa::SetTelemetruActiv(bool value) {
    TSetariOV& settings = FOVEng.SetariOV();
    if (std::exchange(settings.ConectareDate_TelemetruLaserActiv, value) == value)
        return;
    settings.SalveazaSetariLocale();
    if (TelemetruActiv())
        StartMeter();
    else if (settings.Telemetru())
        settings.Telemetru()->CancelReading();
}

// Call only when TelemetruActiv is true, as the meter is used without a test. The listener is in
// place before reading starts and replaces that of another creation.
void TCreareFerUsa::StartMeter() {
    TTelemetruLaser& meter = *FOVEng.SetariOV().Telemetru();
    meter.OnReceive = TMeterListener{this};
    meter.StartReading();
}

bool TCreareFerUsa::TelemetruReading() const {
    const TTelemetruLaser* meter = FOVEng.SetariOV().Telemetru();
    return meter && meter->Reading();
}

bool TCreareFerUsa::BluetoothAvailable() const {
    const TTelemetruLaser* meter = FOVEng.SetariOV().Telemetru();
    return meter && meter->BluetoothAvailable();
}

bool TCreareFerUsa::BluetoothDeviceAvailable() const {
    const TTelemetruLaser* meter = FOVEng.SetariOV().Telemetru();
    return meter && meter->BluetoothDeviceAvailable();
}

// Exactly two distances are needed, width then height. The mounting clearance comes off both ends:
// 1200 and 1400 with 10 give 1180 and 1380. Without a handler the sizes stay as they are.
void TCreareFerUsa::TelemetruOnReceive(const QList<int>& distances) {
    if (!FOnSizeChange_Extern || distances.size() != 2)
        return;
    const double clearance = FOVEng.SetariOV().ConectareDate_TelemetruLaser_LuftMontaj;
    FDimX = distances[0] - 2 * clearance;
    FDimY = distances[1] - 2 * clearance;
    FOnSizeChange_Extern(FDimX, FDimY);
}
