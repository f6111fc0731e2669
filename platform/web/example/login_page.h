/*
 * Declares a login page whose members are references to controls added during construction, with
 * private handlers for a scanned badge and a change of language.
 */
#pragma once

#include "platform/web/web_session.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/reader.h"

/// Lets in whoever scans a badge: "BADGE" and anything behind it.
class TLoginPage : public TWebPage {
public:
    explicit TLoginPage(TWebSession& session);

private:
    void LogIn(const QString& badge);
    void ChooseLanguage();

    // Declared first, since members are initialised in this order and the others are added to it.
    TWebPanel& FCard = Add<TWebPanel>(TWebLayout::Form);
    TWebLabel& FTitle = FCard.Add<TWebLabel>("Atelier");
    TWebComboBox& FTheme = FCard.Add<TWebComboBox>("cbxTheme", "Temă");
    TWebComboBox& FLanguage = FCard.Add<TWebComboBox>("cbxLimba", "Limbă");
    TWebReader& FReader = FCard.Add<TWebReader>("edtInput", "Cod bare");
    TWebCheckBox& FFullScreen = FCard.Add<TWebCheckBox>("cbxFullScreen", "Ecran complet");
    TWebLabel& FMessage = FCard.Add<TWebLabel>("", "lblMesaj");
};
