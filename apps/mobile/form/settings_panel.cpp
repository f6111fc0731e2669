#include "apps/mobile/form/settings_panel.h"

#include "foundation/translation/messages.h"

TSettingsPanel::TSettingsPanel(TPockletSettings& settings, TDeviceSession& session, TTexts& texts,
                               TDialogs& dialogs)
    : FSettings(settings), FSession(session), FTexts(texts), FDialogs(dialogs) {}

void TSettingsPanel::ComutaPanouSetari() {
    if (FIsOpen) {
        try {
            FSettings.Save();
        } catch (const Exception& error) {
            FDialogs.Show(error.Message());
        }
    }
    FIsOpen = !FIsOpen;
    FForAdministrator = false;
    emit changed();
}

int TSettingsPanel::Configuration() const {
    return int(FSession.ListaCodConfig().indexOf(FSettings.CodConfig()));
}

void TSettingsPanel::SetConfiguration(int index) {
    if (index < 0 || index >= FSession.ListaCodConfig().size())
        return;
    FSettings.SetCodConfig(FSession.ListaCodConfig()[index]);
    emit changed();
}

void TSettingsPanel::SetUsesCamera(bool usesCamera) {
    Set(FSettings.ScannerType,
        usesCamera ? TScannerType::CameraDecoder : TScannerType::ZebraDataWedge);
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
