#include "apps/mobile/form/settings_panel.h"

#include "foundation/translation/messages.h"

constexpr uint MostLogoutMinutes = 100000;

TSettingsPanel::TSettingsPanel(TPockletSettings& settings, TDeviceSession& session, TTexts& texts,
                               TDialogs& dialogs)
    : FSettings(settings), FSession(session), FTexts(texts), FDialogs(dialogs) {}

void TSettingsPanel::ComutaPanouSetari() {
    if (FIsOpen)
        FDialogs.Try([this] { FSettings.Save(); });
    FIsOpen = !FIsOpen;
    FForAdministrator = false;
    emit changed();
}

void TSettingsPanel::SetLanguage(const QString& nativeName) {
    FDialogs.Try([&] { FTexts.SetLanguage(nativeName); });
}

int TSettingsPanel::Configuration() const {
    return int(FSession.ListaCodConfig().indexOf(FSettings.CodConfig()));
}

void TSettingsPanel::SetConfiguration(int index) {
    if (index < 0 || index >= FSession.ListaCodConfig().size())
        return;
    FDialogs.Try([&] { FSettings.SetCodConfig(FSession.ListaCodConfig()[index]); });
    emit changed();
}

void TSettingsPanel::SetUsesCamera(bool usesCamera) {
    Set(FSettings.ScannerType,
        usesCamera ? TScannerType::CameraDecoder : TScannerType::ZebraDataWedge);
}

void TSettingsPanel::AskForHostName() {
    FDialogs.Ask(
        FTexts.Translate("Server"), TDialogs::TKind::Number,
        [this](const QString& host) { SetHostName(host.trimmed()); }, HostName());
}

void TSettingsPanel::AskForServerPassword() {
    FDialogs.Ask(FTexts.Translate("Parola serverului"), TDialogs::TKind::Password,
                 [this](const QString& password) { SetServerPassword(password); });
}

void TSettingsPanel::AskForLogoutMinutes() {
    const auto answered = [this](const QString& text) {
        bool isNumber = false;
        const uint minutes = text.toUInt(&isNumber);
        if (!isNumber)
            return FDialogs.Show(FTexts.TS().rsNuEsteUnNumar);
        Set(FSettings.LogoutAuto, int(std::min(minutes, MostLogoutMinutes)));
    };
    FDialogs.Ask(FTexts.Translate("Minute (0 pentru niciodată)"), TDialogs::TKind::Number, answered,
                 QString::number(LogoutMinutes()));
}

// The password

void TSettingsPanel::AdministratorOrPassword() {
    const auto show = [this] {
        FForAdministrator = true;
        emit changed();
    };
    if (FForAdministrator)
        return ChangePassword();
    if (!FSettings.HasPassword())
        return show();
    FDialogs.Ask(FTexts.TS().rsParola, TDialogs::TKind::Password, [=, this](const QString& entry) {
        if (FSettings.IsPassword(entry))
            show();
    });
}

void TSettingsPanel::ChangePassword() {
    const TOVTrsStringsV2& texts = FTexts.TS();
    FDialogs.Ask(texts.rsNouaParola, TDialogs::TKind::Password,
                 [=, &texts, this](const QString& password) {
                     FDialogs.Ask(texts.rsReintroducetiParola, TDialogs::TKind::Password,
                                  [=, &texts, this](const QString& again) {
                                      if (again == password)
                                          FSettings.SetPassword(password);
                                      else
                                          FDialogs.Show(texts.rsParolaGresita);
                                  });
                 });
}
