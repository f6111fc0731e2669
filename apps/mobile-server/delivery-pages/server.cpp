/*
 * Turns the machine's settings into a web server's options and gives each browser session a
 * TUniMainModule of its own. A session starts at the login page, and the list follows only when
 * that page closes with OK.
 */
#include "apps/mobile-server/delivery-pages/server.h"

#include "apps/mobile-server/delivery-pages/list_page.h"
#include "apps/mobile-server/delivery-pages/login_page.h"
#include "foundation/log/log.h"
#include "foundation/records/program_version.h"

namespace {

TWebOptions Options() {
    const TServerSettings settings = ReadServerSettings();
    // A timeout of 5000 minutes is cut to 2000; one of 30 stays 30.
    return {.Title = "PockletSrv " + VersiuneCompletaText(),
            .Port = settings.PortPockletSrv,
            .SessionMinutes = std::min(settings.PockletSrv_SessionTimeout, 2000), // as can be set
            .MaxSessions = settings.ClientSrv_MaxSessions,
            .Log = [](const QString& text, bool report) {
                TOVLog::SalveazaInLog(text, {}, {}, report);
            }};
}

/// The login opens the list.
std::unique_ptr<TWebModule> StartSession(TWebSession& session) {
    auto module = std::make_unique<TUniMainModule>(session);
    // The callback refers to the module itself, not to the local pointer, which is gone by the
    // time anybody logs in.
    session.ShowPage(std::make_unique<TUniLoginForm1>(session, *module),
                     [&session, &module = *module](TWebResult result) {
                         if (result != TWebResult::OK)
                             return;
                         session.SetLoggedIn(true);
                         session.ShowPage(std::make_unique<TfrmMainForm>(module));
                     });
    return module;
}

} // namespace

TUniServerModule::TUniServerModule() : FServer(Options(), StartSession) {}
