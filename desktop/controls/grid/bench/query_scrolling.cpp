// Pages through 100,000 rows of a server in a grid, and tells how long the slowest screens take:
// those for which a portion is fetched. Needs the servers of tools/servers.

#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/grid.h"
#include "platform/data/query.h"
#include "platform/testing/database/database.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QScrollBar>

#include <cstdio>

namespace {

constexpr int Rows = 100'000;

void MakeRows(TDbConnection& connection) {
    const QString numbers = connection.Dialect() == TDialect::MySql
                                ? QString("seq_1_to_%1").arg(Rows)
                                : QString("generate_series(1, %1) seq").arg(Rows);
    QStringList columns{"seq AS Nr", "NOW() AS Data"};
    for (int i = 0; i < 14; ++i)
        columns += QString("CAST(CONCAT('Text ', seq + %1) AS VARCHAR(20)) AS Text%1").arg(i);
    connection.Execute("CREATE TABLE Lista AS SELECT " + columns.join(", ") + " FROM " + numbers);
}

void Measure(TDialect dialect, int portion) {
    const TTestDatabase database(dialect);
    const auto connection = database.Connect();
    MakeRows(*connection);
    TQuery query(*connection);
    query.SetSQL("SELECT * FROM Lista");
    query.SetFetchRows(portion);
    TDBGrid grid;
    grid.resize(1920, 1080);
    grid.SetDataSet(&query);
    grid.show();

    QElapsedTimer timer;
    const auto showScreen = [&] {
        QApplication::processEvents();
        return double(timer.nsecsElapsed()) / 1e6;
    };
    timer.start();
    query.Open();
    const double first = showScreen();
    std::vector<double> screens;
    for (QScrollBar& bar = *grid.verticalScrollBar(); bar.value() < bar.maximum();) {
        timer.restart();
        bar.triggerAction(QScrollBar::SliderPageStepAdd);
        screens.push_back(showScreen());
    }
    std::ranges::sort(screens);
    const double usual = screens[screens.size() / 2];
    std::printf(
        "%s: %d rows; first screen %.0f ms, usual one %.1f ms, slowest %.0f ms (%.1f times)\n",
        qPrintable(ProviderName(dialect)), query.RowCount(), first, usual, screens.back(),
        screens.back() / usual);
}

} // namespace

int main(int argc, char** argv) {
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    ApplyLook(application);
    for (const TDialect dialect : {TDialect::PostgreSql, TDialect::MySql})
        Measure(dialect, 5000);
}
