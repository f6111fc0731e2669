#include "apps/mobile/form/main_form.h"

#include "foundation/translation/messages.h"

namespace {

struct TMenuButton {
    int Option;
    const char* Text;
};
constexpr TMenuButton Buttons[] = {
    {1, "Înregistrare Locație"},
    {2, "Înregistrare Locație Cadru"},
    {3, "Înregistrare Locație Profil"},
    {4, "Creare Pachet"},
    {5, "Conținut Pachet"},
    {6, "Livrare după Număr"},
    {7, "Livrare după Grupă"},
    {8, "Locații Comandă"},
    {10, "Locații Toc, Cercevele"},
    {9, "Gestiune Resturi din Optimizare"},
};

QString ButtonText(int option) {
    for (const TMenuButton& button : Buttons)
        if (button.Option == option)
            return button.Text;
    return {};
}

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
    FSession.OnLogout = [this] { Deconectare(); };
    FSession.Client.OnConnection = [this](bool lost) {
        FConnectionLost = lost;
        emit changed();
    };
    FScanner.OnPicture = [this](const QImage& picture) {
        if (OnPicture)
            OnPicture(picture);
    };
    FScanner.OnScannerCompleted = [this](const TCodBare& code) { PrimesteCodBare(code.Text); };
    FScanner.SetScannerType(FSettings.ScannerType);
    connect(&FPanel, &TSettingsPanel::changed, this, [this] {
        FScanner.SetScannerType(FSettings.ScannerType);
        emit changed();
    });
    connect(&FTexts, &TTexts::changed, this, &TMainForm::changed);
}

TMainForm::~TMainForm() {
    FSession.Client.OnConnection = {};
}

// Pages

void TMainForm::Enter(TPage page, const QString& title) {
    ++FVisit;
    FPage = page;
    FShown = {};
    FShown.Title = title;
    FRedUntil = 0;
    FCandidates.clear();
    emit changed();
}

QVariantList TMainForm::Menu() const {
    QVariantList buttons;
    if (FSession.IsLoggedIn())
        for (const TMenuButton& button : Buttons)
            if (FSession.AreOptiunea(button.Option))
                buttons.append(QVariantMap{{"option", button.Option},
                                           {"text", FTexts.Translate(button.Text)}});
    return buttons;
}

void TMainForm::Choose(int option) {
    const QString title = FTexts.Translate(ButtonText(option));
    FSession.RepornesteTimere();
    switch (option) {
    case 1:
    case 2:
    case 3:
        Enter(InregProdFinit, title);
        FTipInregProdFinit = option;
        FAsksLocation = false;
        FDefaultLocation.clear();
        FSession.Call(mobile::InregProdFinit_Reseteaza, {}, [this](auto) { emit changed(); });
        break;
    case 4:
        Enter(PachetMob, title);
        FShown.Count = 0;
        FSession.Call(mobile::PachetMobile_StergeLista, {}, [this](auto) { emit changed(); });
        break;
    case 5:
        Enter(ContinutPachet, title);
        FShown.Count = 0;
        break;
    case 6:
    case 7:
        return AskForDelivery(option == 7);
    case 8:
        return AskForOrder();
    case 9:
        Enter(GestRest, title);
        break;
    case 10:
        Enter(LocatiiTocCcv, title);
        break;
    }
    emit changed();
}

void TMainForm::Back() {
    OpresteScanare();
    if (FPage != MenuPage)
        return Enter(MenuPage, {});
    if (FCandidates.isEmpty())
        return Deconectare();
    FCandidates.clear();
    emit changed();
}

void TMainForm::Deconectare() {
    if (Waiting() > 0)
        FDialogs.Show(
            FormatText(FTexts.Translate("%s coduri au rămas fără răspuns. Verificați-le!"),
                       {QString::number(Waiting())}));
    FSession.Deconectare();
    FDialogs.Cancel();
    Enter(Login, {});
}

// The session

/// A session that the server has ended leads back to the badge.
void TMainForm::HandleError(const Exception& error) {
    const auto* remote = dynamic_cast<const ERemoteError*>(&error);
    QString message = error.Message();
    if (remote && remote->Fault == TRemoteFault::NoConnection)
        message = FTexts.Translate("Serverul nu răspunde") + "\n" + message;
    else if (remote && remote->Fault == TRemoteFault::Refused)
        message = FTexts.Translate("Serverul nu acceptă acest dispozitiv. Verificați setările.");
    else if (remote && remote->Fault == TRemoteFault::SessionEnded)
        message = FTexts.Translate("Sesiunea s-a încheiat. Autentificați-vă din nou.");
    FDialogs.Show(message);
    if (remote && remote->Fault != TRemoteFault::Method && FPage != Login)
        Deconectare();
    emit changed();
}

void TMainForm::EvenimentAplicatie(Qt::ApplicationState state) {
    if (state == Qt::ApplicationInactive)
        return;
    OpresteScanare();
    const bool isLeft = state != Qt::ApplicationActive;
    // What was scanned is sent first: the time-out logs out later.
    if (isLeft && FSettings.LogoutAutoBackground && FSession.IsLoggedIn() && Waiting() == 0)
        Deconectare();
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
    try {
        FScanner.DoTriggerScan();
        FIsScanning = true;
    } catch (const Exception& error) {
        FDialogs.Show(FTexts.Translate(error.Message()));
    }
    emit changed();
}

void TMainForm::OpresteScanare() {
    FScanner.DoStopScan();
    FIsScanning = false;
    emit changed();
}
