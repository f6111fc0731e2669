#include "apps/web-workstation/server/server.h"

#include "apps/web-workstation/pages/login_page.h"
#include "apps/web-workstation/pages/main_page.h"
#include "foundation/log/log.h"
#include "tracking/client-core/connection/settings.h"

namespace {

TWebOptions Options() {
    const TServerSettings settings = ReadServerSettings();
    TWebOptions options{.Title = "TalloxSrv"};
    options.Port = settings.ClientSrv_Port;
    options.SessionMinutes =
        std::min(settings.ClientSrv_SessionTimeout, 1000); // more can be stored
    options.MaxSessions = settings.ClientSrv_MaxSessions;
    options.AllowedAddresses = settings.ClientSrv_WhiteIPList.Lines();
    options.MaxUpload = 2 << 20; // sounds, which every session holds
    options.Log = [](const QString& text, bool report) {
        TOVLog::SalveazaInLog(text, {}, {}, report);
    };
    return options;
}

/// A badge opens the workstation's page.
std::unique_ptr<TWebModule> StartSession(TWebSession& session, TPicturePool& pictures) {
    auto module = std::make_unique<TUniMainModule>(session, pictures);
    session.ShowPage(std::make_unique<TLoginForm>(session, *module),
                     [&session, &module = *module](TWebResult result) {
                         if (result != TWebResult::OK)
                             return;
                         session.SetLoggedIn(true);
                         session.Show<TMainForm>(module);
                     });
    return module;
}

} // namespace

TUniServerModule::TUniServerModule()
    : FServer(Options(),
              [this](TWebSession& session) { return StartSession(session, FPictures); }) {}
