#include "apps/mobile/form/main_form.h"

#include "foundation/translation/messages.h"

namespace {

struct TMenuButton {
    TScreen Screen;
    const char* Text;
};
constexpr TMenuButton Buttons[] = {
    {TScreen::PutElement, "Înregistrare Locație"},
    {TScreen::PutFrame, "Înregistrare Locație Cadru"},
    {TScreen::PutProfile, "Înregistrare Locație Profil"},
    {TScreen::MakePackage, "Creare Pachet"},
    {TScreen::PackageContent, "Conținut Pachet"},
    {TScreen::DeliveryByNumber, "Livrare după Număr"},
    {TScreen::DeliveryByGroup, "Livrare după Grupă"},
    {TScreen::OrderLocations, "Locații Comandă"},
    {TScreen::FrameLocations, "Locații Toc, Cercevele"},
    {TScreen::Offcuts, "Gestiune Resturi din Optimizare"},
};

} // namespace

QColor CuloareMesaj(int colour) {
    switch (colour) {
    case mcVerde:
        return 0x008000;
    case mcAqua:
        return 0x00FFFF;
    case mcAlb:
        return 0xFFFFFF;
    default:
        return 0xFF0000;
    }
}

TMainForm::TMainForm(std::unique_ptr<ICamera> camera, int port)
    : FTexts(FSettings.RootPath()), FSession(
                                        FSettings, [this] { return FTexts.ASCIIName(); }, port),
      FPanel(FSettings, FSession, FTexts, FDialogs), FScanner(std::move(camera)) {
    FSession.OnError = [this](const Exception& error) { HandleError(error); };
    FSession.OnAnswered = [this] { emit changed(); };
    FSession.OnLogout = [this] { LogOutWhenAnswered(); };
    FSession.Client.OnConnection = [this](bool lost) {
        FConnectionLost = lost;
        ++FConnectionChanges;
        emit changed();
    };
    FScanner.OnCameraError = [this](const QString& message) {
        OpresteScanare();
        FDialogs.Show(FTexts.Translate(message));
    };
    FScanner.OnScannerCompleted = [this](const TCodBare& code) { PrimesteCodBare(code.Text); };
    FScanner.SetScannerType(FSettings.ScannerType);
    connect(&FPanel, &TSettingsPanel::changed, this, [this] {
        FScanner.SetScannerType(FSettings.ScannerType);
        emit changed();
    });
    connect(&FTexts, &TTexts::changed, this, &TMainForm::changed);
    connect(&FDialogs, &TDialogs::changed, this, [this] {
        if (FDialogs.Message().isEmpty())
            FDialogs.Try([this] { FWork.ForgetGivenUp(); });
    });
    TellGivenUpCodes();
    if (!FWork.ToPackAgain().isEmpty())
        FDialogs.Show(FTexts.Translate("Un pachet nu a fost încheiat. Scanați din nou:") + '\n' +
                      FWork.ToPackAgain().join('\n'));
}

TMainForm::~TMainForm() {
    FSession.Client.OnConnection = {};
    FDialogs.Try([this] { FSettings.Save(); });
}

// Pages

void TMainForm::Enter(TPage page) {
    ++FVisit;
    FAwaited.clear();
    FWork.LeavePackage();
    FPage = page;
    FShown = {};
    FCandidates.clear();
    emit changed();
}

QString TMainForm::Title() const {
    if (FPage == Login || (FPage == MenuPage && FCandidates.isEmpty()))
        return "Pocklet";
    const auto button = std::ranges::find(Buttons, FScreen, &TMenuButton::Screen);
    return FTexts.Translate(button->Text);
}

QVariantList TMainForm::Menu() const {
    QVariantList buttons;
    if (FSession.IsLoggedIn())
        for (const TMenuButton& button : Buttons)
            if (FSession.AreOptiunea(button.Screen))
                buttons.append(QVariantMap{{"option", int(button.Screen)},
                                           {"text", FTexts.Translate(button.Text)}});
    return buttons;
}

void TMainForm::Choose(int option) {
    if (!StaysLoggedIn() || FAwaited == option)
        return;
    FAwaited.clear();
    ++FVisit; // what an earlier button has asked the server isn't wanted any more
    FScreen = TScreen(option);
    switch (FScreen) {
    case TScreen::PutElement:
    case TScreen::PutFrame:
    case TScreen::PutProfile:
        Enter(InregProdFinit);
        FAsksLocation = false;
        FDefaultLocation.clear();
        FSession.Call(mobile::InregProdFinit_Reseteaza, {}, [](auto) {});
        break;
    case TScreen::MakePackage:
        Enter(PachetMob);
        FShown.Count = 0;
        FSession.Call(mobile::PachetMobile_StergeLista, {}, [](auto) {});
        break;
    case TScreen::PackageContent:
        Enter(ContinutPachet);
        FShown.Count = 0;
        break;
    case TScreen::DeliveryByNumber:
    case TScreen::DeliveryByGroup:
        return AskForDelivery(FScreen == TScreen::DeliveryByGroup);
    case TScreen::OrderLocations:
        return AskForOrder();
    case TScreen::Offcuts:
        Enter(GestRest);
        break;
    case TScreen::FrameLocations:
        Enter(LocatiiTocCcv);
        break;
    }
    emit changed();
}

void TMainForm::Back() {
    OpresteScanare();
    if (FPage != MenuPage)
        return Enter(MenuPage);
    if (FCandidates.isEmpty())
        return LogOutWhenAnswered();
    FCandidates.clear();
    emit changed();
}

// The session

/// Codes that have no answer are named, since nobody knows whether they were carried out.
void TMainForm::Deconectare() {
    FWork.GiveUp();
    TellGivenUpCodes();
    FBadges.clear();
    FSession.Deconectare();
    FDialogs.Cancel();
    OpresteScanare();
    Enter(Login);
}

void TMainForm::TellGivenUpCodes() {
    if (!FWork.GivenUp().isEmpty())
        FDialogs.Show(FTexts.Translate("Aceste coduri au rămas fără răspuns. Scanați-le din nou!") +
                      '\n' + FWork.GivenUp().join('\n'));
}

/// Until then the page of the badge keeps others from working under this name.
void TMainForm::LogOutWhenAnswered() {
    if (Unanswered().isEmpty())
        return Deconectare();
    FDialogs.Cancel();
    OpresteScanare();
    Enter(Login);
}

/// Whatever a worker does keeps him logged in, unless he was away for too long.
bool TMainForm::StaysLoggedIn() {
    if (FSession.IsIdleTooLong())
        LogOutWhenAnswered();
    else
        FSession.RepornesteTimere();
    return FPage != Login;
}

/// A session that the server has ended leads back to the badge.
void TMainForm::HandleError(const Exception& error) {
    FAwaited.clear();
    const auto* remote = dynamic_cast<const ERemoteError*>(&error);
    const TRemoteFault fault = remote ? remote->Fault : TRemoteFault::Method;
    if (fault == TRemoteFault::Method && FSession.IsLoggedIn())
        return FDialogs.Show(error.Message());
    Deconectare();
    FShown.Colour = mcRosu;
    switch (fault) {
    case TRemoteFault::NoConnection:
        FShown.Message = FTexts.Translate("Serverul nu răspunde. Verificați rețeaua și setările.");
        break;
    case TRemoteFault::Refused:
        FShown.Message =
            FTexts.Translate("Serverul nu acceptă acest dispozitiv. Verificați setările.");
        break;
    case TRemoteFault::SessionEnded:
        FShown.Message = FTexts.Translate("Sesiunea s-a încheiat. Autentificați-vă din nou.");
        break;
    case TRemoteFault::Method:
        FShown.Message = error.Message();
        break;
    }
    emit changed();
}

void TMainForm::EvenimentAplicatie(Qt::ApplicationState state) {
    if (state == Qt::ApplicationInactive)
        return;
    OpresteScanare();
    if (state != Qt::ApplicationActive && FSettings.LogoutAutoBackground &&
        FSession.Client.IsOpen())
        LogOutWhenAnswered();
}

// The camera

bool TMainForm::HasScanButton() const {
    return FPage != MenuPage && FPage != LocatiiComanda && FPanel.UsesCamera();
}

void TMainForm::PressScanButton() {
    FPanel.SetLogoutOnLeaving(false); // the system's camera may cover the app
    if (FIsScanning)
        return OpresteScanare();
    if (!HasScanButton() || FPanel.IsOpen())
        return;
    FIsScanning = true;
    FScanner.DoTriggerScan();
    emit changed();
}

void TMainForm::OpresteScanare() {
    FScanner.DoStopScan();
    FIsScanning = false;
    emit changed();
}
