#include "apps/mobile-server/delivery-pages/login_page.h"

#include "apps/mobile-server/delivery-orders/rights.h"
#include "foundation/translation/languages.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"

#include <QScopeGuard>

namespace {

constexpr char ThemeCookie[] = "PockletSrv_Theme";
constexpr char LanguageCookie[] = "PockletSrv_Lang";
constexpr int CookieDays = 1000; ///< from the last visit

} // namespace

TUniLoginForm1::TUniLoginForm1(TWebSession& session, TUniMainModule& module)
    : TWebPage(session, "UniLoginForm1", TWebLayout::Column), FModule(module) {
    for (const char* cookie : {ThemeCookie, LanguageCookie})
        session.SetCookie(cookie, session.Cookie(cookie), CookieDays);
    BuildCard();
    OfferThemes();
    OfferLanguages();
    FUser.OnEnter = [this] { FPassword.SetFocus(); };
    FPassword.OnEnter = FOK.OnClick = [this] { LogIn(); };
    FUser.SetFocus();
}

void TUniLoginForm1::BuildCard() {
    SetCentered(true);
    FCard.SetWidth("540");
    FCard.SetFramed(true);
    FCard.SetPadded(true);
    FTitle.SetStyle(TWebLabel::TStyle::Title);
    FTitle.SetIcon("lorry");
    FSubtitle.SetStyle(TWebLabel::TStyle::Note);
    FPassword.SetKind(TWebEdit::TKind::Password);
    FMessage.SetStyle(TWebLabel::TStyle::Error);
    FMessage.SetIcon("refused");
    FMessage.SetVisible(false);
    FOK.SetPrimary(true);
}

void TUniLoginForm1::OfferThemes() {
    QStringList themes = TWebSession::Themes();
    themes.removeAll("graphite");
    themes.sort();
    FTheme.SetItems(themes);
    FTheme.SetValue(Session().Cookie(ThemeCookie));
    Session().SetTheme(FTheme.ItemIndex() < 0 ? "neptune" : FTheme.Value());
    FTheme.OnChange = [this] {
        Session().SetTheme(FTheme.Value());
        Session().SetCookie(ThemeCookie, Session().Theme(), CookieDays);
    };
}

void TUniLoginForm1::OfferLanguages() {
    const TOVTrsEngineV2& engine = FModule.dmTarkonC.TrsEngV2();
    SetLanguage(Session().Cookie(LanguageCookie));
    FLanguage.SetItems(FModule.dmTarkonC.LimbiUnicodeV2().Lines());
    FLanguage.SetValue(NumeLimbaNativ(engine.LangASCIIName()));
    FLanguage.OnChange = [this, &engine] {
        SetLanguage(NumeLimbaASCII(FLanguage.Value()));
        Session().SetCookie(LanguageCookie, engine.LangASCIIName(), CookieDays);
    };
}

void TUniLoginForm1::SetLanguage(const QString& asciiName) {
    FModule.SetLanguage(asciiName);
    FModule.Translate(*this);
    FMessage.SetVisible(false); // it is in the old language
}

/// The server may start before its database, or lose it.
bool TUniLoginForm1::Connect() {
    try {
        FModule.dmTarkonC.VerificaConectareaLaServer();
        return true;
    } catch (const Exception& error) {
        Session().ShowMessage(FModule.Translate("Connection to SQL server faild: ") + "\r\n" +
                                  error.Message(),
                              TWebMessage::Error);
        return false;
    }
}

void TUniLoginForm1::LogIn() {
    bool isConnected = false;
    QString refusal;
    auto disconnect = qScopeGuard([this] { FModule.dmTarkonC.OVConn().Disconnect(); });
    const auto check = [&] {
        isConnected = Connect();
        if (isConnected)
            refusal = Refusal();
        return refusal.isEmpty(); // also without a database: nobody has guessed wrong
    };
    try {
        if (Session().AtLoginPace(check) && isConnected) {
            disconnect.dismiss();
            return Close(TWebResult::OK);
        }
    } catch (const EDoNotSendException& error) { // nobody can log in yet, or not so fast
        refusal = error.Message();
    }
    FMessage.SetCaption(refusal);
    FMessage.SetVisible(!refusal.isEmpty());
}

/// Why the user isn't let in; empty for one who is.
QString TUniLoginForm1::Refusal() {
    const TOVTrsStringsV2& texts = FModule.TS();
    switch (FModule.dmTarkonC.LoginOV(FUser.Value(), FPassword.Value())) {
    case TMesajLogin::mlUserParolaGresita:
        return texts.rsUtilizatorSauParolaGresita;
    case TMesajLogin::mlUserDezactivat:
        return texts.rsContDezactivatTemporar;
    case TMesajLogin::mlOK:
        return MayEditDeliveryOrders(FModule.dmTarkonC.OVConn())
                   ? QString()
                   : texts.rsNuAvetiDreptulDeAModificaDispozitiileDeLivrare;
    }
    return "Eroare interna";
}
