/*
 * Builds a login card, fills its theme and language lists from cookies and writes each new choice
 * back to them. Scanned text reaches LogIn through the reader's OnCode: an accepted badge closes
 * the page with OK, another one leaves it open with a red reader and a message.
 */
#include "platform/web/example/login_page.h"

#include "platform/web/example/words.h"

TLoginPage::TLoginPage(TWebSession& session) : TWebPage(session, "LoginForm", TWebLayout::Column) {
    SetCentered(true);
    FCard.SetWidth("460");
    FCard.SetFramed(true);
    FCard.SetPadded(true);
    FTitle.SetFontSize(30);
    FTitle.SetBold(true);
    FTitle.SetCentered(true);
    FMessage.SetVisible(false);
    FMessage.SetBold(true);

    const QString theme = session.Cookie("Example_Theme");
    session.SetTheme(theme);
    FTheme.SetItems(TWebSession::Themes());
    // Shows the theme the session holds after SetTheme, not the cookie's text.
    FTheme.SetValue(session.Theme());
    FTheme.OnChange = [this] {
        Session().SetTheme(FTheme.Value());
        Session().SetCookie("Example_Theme", FTheme.Value(), 1000);
    };
    FLanguage.SetItems({"Română", "English"});
    FLanguage.SetValue(session.Cookie("Example_Lang") == "en" ? "English" : "Română");
    FLanguage.OnChange = [this] { ChooseLanguage(); };
    // Run once by hand, so that cookie, session and page texts agree from the start, even without
    // a cookie.
    ChooseLanguage();

    FReader.OnStart = [this] { FReader.SetColor("#ffaa00"); };
    FReader.OnCode = [this](const QString& code) { LogIn(code); };
}

void TLoginPage::ChooseLanguage() {
    const QString code = FLanguage.Value() == "English" ? "en" : "ro";
    Session().SetCookie("Example_Lang", code, 1000);
    Session().SetLanguage(code, {});
    TranslatePage(Translator(code));
}

void TLoginPage::LogIn(const QString& badge) {
    if (badge.startsWith("BADGE")) {
        if (FFullScreen.Checked())
            Session().FullScreen();
        return Close(TWebResult::OK);
    }
    FReader.SetColor("#ff0000");
    FMessage.SetCaption(Translator(Session().Cookie("Example_Lang"))("Ecuson necunoscut"));
    FMessage.SetVisible(true);
}
