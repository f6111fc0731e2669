/*
 * Runs the login page: restores the browser's choices from cookies, connects to the database and
 * handles scanned codes. A code is either a configuration, marked by its prefix, or a badge that
 * goes through LogIn to IsAccepted. Work that may fail on the database runs inside Try, which
 * turns errors into a message and starts the timer that repeats Connect. A successful Connect
 * stops the timer again.
 */
#include "apps/web-workstation/pages/login_page.h"

#include "apps/web-workstation/pages/colours.h"
#include "apps/web-workstation/session/cookies.h"
#include "foundation/log/log.h"
#include "foundation/translation/languages.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/errors.h"
#include "tracking/client-core/configuration/client_configuration.h"

#include <QScopeGuard>

namespace {

constexpr QLatin1String ConfigurationPrefix("CONF:");
constexpr int ConnectingInterval = 5000;

} // namespace

TLoginForm::TLoginForm(TWebSession& session, TUniMainModule& module)
    : TWebPage(session, "LoginForm", TWebLayout::Column), FModule(module),
      FdmTarkonC(module.dmTarkonC),
      FConnecting(session, ConnectingInterval, [this] { Connect(); }) {
    BuildCard();
    BuildChoices();
    ReadCookies();
    // Must follow ReadCookies, which chooses the language and thereby clears the message; an error
    // shown earlier would be lost.
    Connect();
    FInput.OnStart = [this] { FInput.SetColor(input_colours::Reading); };
    FInput.OnCode = [this](const QString& code) { ReadCode(code); };
}

void TLoginForm::BuildCard() {
    SetCentered(true);
    FCard.SetWidth("480");
    FCard.SetFramed(true);
    FCard.SetPadded(true);
    FTitle.SetStyle(TWebLabel::TStyle::Title);
    FTitle.SetIcon("window");
    FPrompt.SetStyle(TWebLabel::TStyle::Note);
    FInput.SetClipboard(true);
    FMessage.SetStyle(TWebLabel::TStyle::Error);
    FMessage.SetIcon("refused");
    FMessage.SetVisible(false);
}

void TLoginForm::BuildChoices() {
    FTheme.SetItems(TWebSession::Themes());
    FTheme.OnChange = [this] {
        Session().SetTheme(FTheme.Value());
        // Keeps the theme that the session reports, not the text of the list.
        cookies::Keep(Session(), cookies::Theme, Session().Theme());
    };
    FLanguage.SetItems(FdmTarkonC.LimbiUnicodeV2().Lines());
    // The list shows languages by their own names, while the module and the cookie use the ASCII
    // names.
    FLanguage.OnChange = [this] { ChooseLanguage(NumeLimbaASCII(FLanguage.Value())); };
    FConfig.OnChange = [this] {
        Try([this] {
            FdmTarkonC.ConfigClientSrv().SetDenConfig(FConfig.Value());
            NoteConfiguration();
        });
    };
    FFullScreen.OnChange = [this] {
        cookies::Keep(Session(), cookies::FullScr, FFullScreen.Checked() ? "yes" : "no");
    };
}

/// Each visit lets them live on.
void TLoginForm::ReadCookies() {
    TWebSession& session = Session();
    for (const char* name : {cookies::CodConfig, cookies::FullScr, cookies::Statie,
                             cookies::Locatie, cookies::PrinterSrv, cookies::PrintDocXAuto})
        cookies::Keep(session, name, session.Cookie(name));
    // Theme and language are kept only after their defaults are filled in, so they stand apart
    // from the loop above.
    const QString theme = session.Cookie(cookies::Theme);
    session.SetTheme(theme.isEmpty() ? FdmTarkonC.DefaultClientTheme : theme);
    cookies::Keep(session, cookies::Theme, session.Theme());
    FTheme.SetValue(session.Theme());
    const QString language = session.Cookie(cookies::Lang);
    ChooseLanguage(language.isEmpty() ? FdmTarkonC.DefaultClientLang : language);
    // Full screen is on unless the cookie says "no", so a new browser starts with it.
    FFullScreen.SetChecked(session.Cookie(cookies::FullScr) != "no");
    const QString station = session.Cookie(cookies::Statie);
    // A browser without a station name goes by its address.
    FdmTarkonC.SetNumeStatie(station.isEmpty() ? session.Address() : station);
    FdmTarkonC.SetLocatie(session.Cookie(cookies::Locatie));
}

/// The server may start before its database, or lose it. Why stands in the log only.
bool TLoginForm::Try(const std::function<void()>& run) {
    // Runs on every way out, also after an error. Once a user is logged in the name is no longer
    // empty, and the connection stays open.
    const auto pause = qScopeGuard([this] { // the database bears fewer connections than wait here
        if (FdmTarkonC.OVConn().UserNameTarkon().isEmpty())
            FdmTarkonC.OVConn().ucDL().Pause();
    });
    try {
        run();
        return true;
    } catch (const EDoNotSendException& error) { // the user may not work here
        ShowMessage(error.Message());
    } catch (const Exception& error) {
        // Logs only the first error of an outage; while the timer runs, further attempts would
        // fill the log with the same one.
        if (!FConnecting.Active())
            TOVLog::SalveazaInLog(error.Message());
        FConnecting.Start();
        ShowMessage(FModule.TS().rsConexiuneaLaServerulSQLNuPoateFiFacuta);
    }
    return false;
}

bool TLoginForm::Connect() {
    return Try([this] {
        FdmTarkonC.VerificaConectareaLaServer();
        ShowConfigurations();
        // Comes after the steps that can fail, so an error in them leaves the timer running.
        FConnecting.Stop();
        ShowMessage({});
    });
}

// The items are set before the value, which is picked from among them.
void TLoginForm::ShowConfigurations() {
    TConfigClientSrv& configurations = FdmTarkonC.ConfigClientSrv();
    configurations.SetCodConfig(Session().Cookie(cookies::CodConfig));
    FConfig.SetItems(configurations.ListaDenumiri());
    FConfig.SetValue(configurations.DenConfig());
}

void TLoginForm::ShowMessage(const QString& text) {
    FMessage.SetCaption(text);
    FMessage.SetVisible(!text.isEmpty());
    FMessage.Flash();
}

void TLoginForm::ChooseLanguage(const QString& asciiName) {
    FModule.SetLanguage(asciiName);
    // Reads back what the engine has chosen, so the cookie and the list follow it even if it
    // differs from the request.
    const QString& chosen = FdmTarkonC.TrsEngV2().LangASCIIName();
    cookies::Keep(Session(), cookies::Lang, chosen);
    FLanguage.SetValue(NumeLimbaNativ(chosen));
    FModule.Translate(*this);
    // A message still shown would be in the former language.
    ShowMessage({});
}

void TLoginForm::NoteConfiguration() {
    const TConfigClientSrv& configurations = FdmTarkonC.ConfigClientSrv();
    FConfig.SetValue(configurations.DenConfig());
    cookies::Keep(Session(), cookies::CodConfig, configurations.CodConfig());
}

void TLoginForm::ReadCode(const QString& code) {
    FInput.SetValue({});
    // Set in advance so that each early return or error leaves the field in this colour. A
    // configuration clears it below; an accepted badge closes the page.
    FInput.SetColor(input_colours::Refused); // unless it is accepted
    // Tries at once instead of waiting for the timer. If it fails, Connect has already shown the
    // reason.
    if (FConnecting.Active() && !Connect())
        return;
    Try([&] {
        if (!code.startsWith(ConfigurationPrefix))
            return LogIn(code);
        // "CONF:A7" selects the configuration A7.
        FdmTarkonC.ConfigClientSrv().SetCodConfig(code.mid(ConfigurationPrefix.size()));
        NoteConfiguration();
        FInput.SetColor({});
        ShowMessage({});
    });
}

void TLoginForm::LogIn(const QString& badge) {
    // The pace is kept by the session; a refused badge leaves the page open with the message from
    // IsAccepted.
    if (!Session().AtLoginPace([&] { return IsAccepted(badge); }))
        return;
    if (FFullScreen.Checked())
        Session().FullScreen();
    Close(TWebResult::OK);
}

bool TLoginForm::IsAccepted(const QString& badge) {
    TConfigClientSrv& configurations = FdmTarkonC.ConfigClientSrv();
    configurations.RefreshConfiguratie(); // opens the connection
    const bool reloadUsers = true;
    // Applies when configurations exist but this browser has chosen none. With an empty list the
    // badge goes straight to the login below.
    if (configurations.CodConfig().isEmpty() && !configurations.ListaDenumiri().isEmpty()) {
        // Only the administrator may go on, who makes configurations behind this page.
        const auto user = FdmTarkonC.OVConn().FindBadge(badge, reloadUsers);
        if (!user || !EsteNumeAdmin(user->UserName)) {
            // Reloads the list, so that configurations made in the meantime can be chosen.
            ShowConfigurations();
            ShowMessage(FModule.Translate("Alegeți întâi configurația"));
            return false;
        }
    }
    const bool isAccepted = FdmTarkonC.LoginOVTarkon(badge, reloadUsers);
    if (!isAccepted)
        ShowMessage(FdmTarkonC.pnlMesajMare.Text);
    return isAccepted;
}
