#pragma once

#include "apps/mobile-server/delivery-pages/main_module.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/inputs.h"

/// Lets in the users of the design program who may change delivery orders.
class TUniLoginForm1 : public TWebPage {
public:
    TUniLoginForm1(TWebSession& session, TUniMainModule& module);

private:
    void BuildCard();
    void OfferThemes();
    void OfferLanguages();
    void SetLanguage(const QString& asciiName);
    bool Connect(); ///< tells why when it can't
    void LogIn();
    QString Refusal();

    TUniMainModule& FModule;

    TWebPanel& FCard = Add<TWebPanel>(TWebLayout::Column);
    TWebLabel& FTitle = FCard.Add<TWebLabel>("OVTarkon - Pocklet", "UniLabel4");
    TWebLabel& FSubtitle = FCard.Add<TWebLabel>("Dispoziții de livrare");
    TWebPanel& FFields = FCard.Add<TWebPanel>(TWebLayout::Form);
    TWebComboBox& FTheme = FFields.Add<TWebComboBox>("cbxTheme", "Temă");
    TWebComboBox& FLanguage = FFields.Add<TWebComboBox>("cbxLimba", "Limbă");
    TWebEdit& FUser = FFields.Add<TWebEdit>("edtUser", "Utilizator Orvanta");
    TWebEdit& FPassword = FFields.Add<TWebEdit>("edtPassword", "Parolă");
    TWebLabel& FMessage = FCard.Add<TWebLabel>("", "lblMesaj");
    TWebButton& FOK = FCard.Add<TWebButton>("btnOK", "Login");
};
