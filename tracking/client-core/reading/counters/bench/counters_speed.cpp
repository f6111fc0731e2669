#include "foundation/translation/messages.h"
#include "platform/testing/database/database.h"
#include "samples/tables/codes.h"
#include "samples/tables/make_plant.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/counters/pending_windows.h"
#include "tracking/client-core/reading/counters/read_counters.h"

#include <QElapsedTimer>
#include <QGuiApplication>

#include <algorithm>
#include <cstdio>

// What workstations ask for after every read, in two full years of a plant that makes 40 windows a
// day. Older years make no difference: nothing here looks at them.

namespace {

using namespace sample;

/// The middle one of many runs, in milliseconds.
double Measure(const std::function<void()>& run) {
    std::vector<double> times;
    for (int i = 0; i < 101; ++i) {
        QElapsedTimer timer;
        timer.start();
        run();
        times.push_back(double(timer.nsecsElapsed()) / 1e6);
    }
    std::sort(times.begin(), times.end());
    return times[times.size() / 2];
}

TPlantOptions TwoYears() {
    TPlantOptions options;
    options.WorkingDays = 460;
    return options;
}

void Run(TDialect dialect) {
    const TTestDatabase database(dialect);
    const TConnectionSettings& settings = database.Settings();
    const TPlant plant(TwoYears());
    MakePlantDatabase(settings, plant, 4);

    TOVTrsStringsV2 texts;
    TOVConnection connection(TSettingsScope::User, texts);
    connection.Address = {ProviderName(dialect), settings.Host,     settings.Database,
                          settings.User,         settings.Password, QString::number(settings.Port)};
    connection.Connect();
    TDbConnection& db = connection.ucDL();
    db.Execute(dialect == TDialect::PostgreSql ? "ANALYZE" : "DO 0");
    const TOVTarkonTableNames& names = connection.TblNames();
    TQuery posturi(db);
    posturi.SetSQL("SELECT * FROM " + names.Posturi);
    posturi.Open();
    const TPost post = CautaPost(posturi, PostGeamuire);
    TUtilizatorTarkon user;
    user.UserName = Workers()[WorkerAt(PostGeamuire, 0)].UserName;
    connection.LoginOVTarkon(user, false);
    TFoundElement found(connection);
    const QString code = FindSampleCodes(db, settings.Database).WindowInWork;
    found.CautaCodBare(code);
    found.CautaFerestreAccesoriiSauTermopane();

    TReadCounters counters(connection, texts);
    TFerestreRamase remaining(connection);
    TBufferFerIntrePosturi buffer(connection);
    buffer.NrPost = PostFeronerie;
    TContorizare number, hours;
    hours.TipTotal = TTipTotalCitiri::Ore;
    const double lookup = Measure([&] { found.CautaCodBare(code); });
    found.CautaFerestreAccesoriiSauTermopane();
    std::printf("%s, a barcode's look-up: %.2f ms\n", qPrintable(ProviderName(dialect)), lookup);
    const auto show = [&](const char* what, const std::function<void()>& run) {
        const double time = Measure(run);
        std::printf("  %-28s %6.2f ms, %5.1f look-ups\n", what, time, time / lookup);
    };
    show("reads of the user", [&] { counters.Total(post, number); });
    show("hours of the user", [&] { counters.Total(post, hours); });
    show("reads at all workstations", [&] { counters.RefreshTable(posturi, number); });
    show("windows left of the order", [&] { remaining.Refresh(found, post); });
    show("buffer between workstations", [&] { buffer.Refresh(post); });
    const TPost glass = CautaPost(posturi, PostTermopane);
    show("buffer before glass is made", [&] { buffer.Refresh(glass); });
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen"); // the plant draws its windows
    const QGuiApplication application(argc, argv);
    Run(TDialect::PostgreSql);
    Run(TDialect::MySql);
}
