/*
 * Declares the login page, whose controls are created by the member initialisers and set up in the
 * constructor. User choices go to cookies, so the browser finds its language, theme and
 * configuration again at the next visit. The page closes with OK once a badge is accepted.
 */
#pragma once

#include "apps/web-workstation/session/main_module.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/reader.h"

/// Waits for a badge. Here the browser also learns which workstation it is.
class TLoginForm : public TWebPage {
public:
    TLoginForm(TWebSession& session, TUniMainModule& module);

private:
    void BuildCard();
    void BuildChoices();
    void ReadCookies();
    bool Try(const std::function<void()>& run); ///< false after an error, which is shown
    // Called at the start, by the timer, and for a code read while disconnected.
    bool Connect();
    void ShowConfigurations();
    void ShowMessage(const QString& text); ///< none when empty

    void ReadCode(const QString& code);
    void LogIn(const QString& badge);
    bool IsAccepted(const QString& badge); ///< otherwise tells why
    // Takes the ASCII name, not the one shown in the list.
    void ChooseLanguage(const QString& asciiName);
    void NoteConfiguration();

    TUniMainModule& FModule;
    // Refers to a member of FModule, so it is valid only as long as the module.
    TDataModuleTarkonClient& FdmTarkonC;
    // Try starts it, Connect stops it.
    TWebTimer FConnecting; ///< while there is no connection

    TWebPanel& FCard = Add<TWebPanel>(TWebLayout::Column);
    TWebLabel& FTitle = FCard.Add<TWebLabel>("OVTarkon - Client", "UniLabel4");
    TWebLabel& FPrompt =
        FCard.Add<TWebLabel>("Scanați ecusonul, sau tastați codul lui și apăsați Enter.");
    TWebReader& FInput = FCard.Add<TWebReader>("edtInput", "Cod bare");
    TWebLabel& FMessage = FCard.Add<TWebLabel>("", "lblMesaj");
    TWebPanel& FChoices = FCard.Add<TWebPanel>(TWebLayout::Form);
    TWebComboBox& FConfig = FChoices.Add<TWebComboBox>("cbxDenConfig", "Configurație");
    TWebComboBox& FLanguage = FChoices.Add<TWebComboBox>("cbxLimba", "Limbă");
    TWebComboBox& FTheme = FChoices.Add<TWebComboBox>("cbxTheme", "Temă");
    TWebCheckBox& FFullScreen = FChoices.Add<TWebCheckBox>("cbxFullScreen", "Ecran complet");
};
