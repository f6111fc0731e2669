// Shows what pages can be made of, on http://localhost:PORT (56000 unless it is named). Scan or
// type the badge "BADGE1", then the windows "F100001" and up.

#include "platform/service/service.h"
#include "platform/web/example/login_page.h"
#include "platform/web/example/station_page.h"
#include "platform/web/example/words.h"
#include "platform/web/web_server.h"

#include <QGuiApplication>

#include <cstdio>

namespace {

// Holds what one session needs: its own plant, and the step from the login page to the station
// page. The plant is a member because the station page keeps only a reference to it.
class TExampleModule : public TWebModule {
public:
    explicit TExampleModule(TWebSession& session) {
        // Reads the cookie at every call, so that field names follow a language chosen later.
        session.TranslateFieldName = [&session](const QString& name) {
            return Translator(session.Cookie("Example_Lang"))(name);
        };
        session.ShowPage(std::make_unique<TLoginPage>(session),
                         [this, &session](TWebResult result) {
                             if (result != TWebResult::OK)
                                 return;
                             session.SetLoggedIn(true);
                             session.Show<TStationPage>(FPlant);
                         });
    }

private:
    TSamplePlant FPlant;
};

} // namespace

int main(int argc, char** argv) {
    // Must come before QGuiApplication, which picks its platform plugin when constructed; a value
    // already set is kept.
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen"); // pictures are drawn without a screen
    const QGuiApplication application(argc, argv);
    return TService::Run("example", [](TService& service) {
        const QStringList arguments = QGuiApplication::arguments();
        // The first argument is the port; toInt gives 0 for text that isn't a number.
        TWebOptions options{.Title = "Atelier", .Port = arguments.value(1, "56000").toInt()};
        options.MaxSessions = arguments.value(2, "300").toInt();
        options.Log = [](const QString& text, bool) { fprintf(stderr, "%s\n", qPrintable(text)); };
        const TWebServer server(options, [](TWebSession& session) {
            return std::make_unique<TExampleModule>(session);
        });
        // Flushed at once, because a piped stdout is buffered and Wait follows.
        printf("http://localhost:%d\n", server.Port());
        fflush(stdout);
        service.Started();
        service.Wait();
    });
}
