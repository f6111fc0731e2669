// What the monitor and a workstation's tracking window wait for, on ten years of a plant that makes
// 40 windows a day. The reference is the statement of the orders list, read without keeping a row.
//
//   tools/servers start DIR; . DIR/env; build/tracking/client-core/view/views_speed [MySQL]

#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"
#include "platform/testing/database/database.h"
#include "samples/tables/codes.h"
#include "samples/tables/make_plant.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/counters/read_statistics.h"
#include "tracking/client-core/reading/found/found_element.h"
#include "tracking/client-core/summaries/summary.h"
#include "tracking/client-core/view/tracking_view.h"

#include <QElapsedTimer>
#include <QGuiApplication>

#include <cstdio>

namespace {

/// The first time and the best one, in milliseconds.
struct TTimes {
    double First = 0;
    double Best = 1e12;
};

TTimes Measure(const std::function<void()>& run) {
    TTimes times;
    for (int i = 0; i < 7; ++i) {
        QElapsedTimer timer;
        timer.start();
        run();
        const double time = double(timer.nsecsElapsed()) / 1e6;
        times.First = i == 0 ? time : times.First;
        times.Best = std::min(times.Best, time);
    }
    return times;
}

class TBenchmark {
public:
    explicit TBenchmark(TDialect dialect);
    void Run();

private:
    void Show(const char* what, const std::function<void()>& run, int times = 1);
    void OrdersOf(const char* what, const QString& period);
    void CountMonth(TTipTotalCitiri total);
    void CountSummary();

    TTestDatabase FDatabase;
    TOVTrsStringsV2 FTexts;
    TOVConnection FConnection{TSettingsScope::User, FTexts};
    TFoundElement FFound{FConnection};
    TVistelBaza FView{FConnection, FTexts, FFound};
    double FBare = 0;
};

TBenchmark::TBenchmark(TDialect dialect) : FDatabase(dialect) {
    sample::TPlantOptions options;
    options.WorkingDays = 2500;
    const TConnectionSettings& settings = FDatabase.Settings();
    MakePlantDatabase(settings, sample::TPlant(options), 4);
    FConnection.Address = {ProviderName(dialect), settings.Host,
                           settings.Database,     settings.User,
                           settings.Password,     QString::number(settings.Port)};
    FConnection.Connect();
    FConnection.ucDL().Execute(dialect == TDialect::PostgreSql ? "ANALYZE" : "DO 0");
}

void TBenchmark::Show(const char* what, const std::function<void()>& run, int times) {
    const TTimes measured = Measure(run);
    std::printf("  %-36s first %7.1f ms, then %7.2f ms, %5.1f times the reference\n", what,
                measured.First / times, measured.Best / times, measured.Best / times / FBare);
}

void TBenchmark::OrdersOf(const char* what, const QString& period) {
    FView.PerioadaOf_TextTradus = period;
    Show(what, [this] { FView.Refresh_2(false); });
}

/// As the monitor does for windows: each workstation, the orders of this year and of the last.
void TBenchmark::CountMonth(TTipTotalCitiri total) {
    const QDateTime now = QDateTime::currentDateTime();
    FView.Posturi.Reset_uqTemp();
    for (int i = 0; i <= FView.Posturi.Posturi_High(); ++i) {
        const TPostWatch& post = FView.Posturi.GetPost(i);
        TCitiriFilter filter;
        filter.NrPost = post.Cod;
        filter.CoduriManopere = post.CoduriManopere;
        filter.Inceput = now.addMonths(-1);
        filter.Sfarsit = now;
        filter.Detaliat = true;
        TContorizare mode;
        mode.TipTotal = total;
        mode.VerificaSiPostSecundar = true;
        TQuery& query = FView.Posturi.GetUqTemp(i);
        for (const int year : {now.date().year(), now.date().year() - 1}) {
            filter.AnTabel = year;
            AdaugaLaSQLCitiri(FConnection, query, filter, mode);
        }
        query.Open();
    }
}

/// Thirty cycles with counters of each kind.
void TBenchmark::CountSummary() {
    const TOVTarkonTableNames& names = FConnection.TblNames();
    TDbConnection& db = FConnection.ucDL();
    for (const QVariantList& counter :
         std::vector<QVariantList>{{"Sudate", "Rame", "NumarCititePerTotal", 3},
                                   {"Complete", "Rame", "NumarCompletatePerTotal", 3},
                                   {"Geamuite", "Ferestre", "NumarCititePerTotal", 7},
                                   {"Termopane", "Termopan", "NumarTotal", 0},
                                   {"OreControl", "Ferestre", "OreCititePerTotal", 8}})
        db.Execute("INSERT INTO " + names.CampuriCentrCicluriProd +
                       " (Nume,Tip,Lungime,Contor_TabelSursa,Contor_Tip,Contor_Post) "
                       "VALUES (:1,'String',30,:2,:3,:4)",
                   counter);
    FConnection.ActualizeazaCampuriCentralizator(names.CampuriCentrCicluriProd,
                                                 names.CentrCicluriProd);
    TCentralizator summary(FConnection, TTipCentralizator::Cicluri);
    summary.Open();
    summary.AdaugaCentralizator(QDate::currentDate());
    const int last = FFound.uqFerAccTerm().FieldByName("CodCicluProd").AsInteger();
    Show(
        "a cycle more in a summary",
        [&, cycle = last]() mutable {
            for (int i = 0; i < 5; ++i)
                summary.AdaugaCicluProd(cycle--);
        },
        5);
    Show("recalculating 35 cycles", [&] {
        db.Execute("UPDATE " + names.ListaCentrCicluriProd + " SET UltimulRefresh=NULL");
        summary.RefreshSauRecalculeazaCentralizator();
    });
}

void TBenchmark::Run() {
    FView.PosturiFinalFer = {"1", "5", "7", "8", "10", "11"};
    FView.PosturiFinalAcc = {"9", "10"};
    FView.AccVizibil = FView.TermVizibil = FView.RameVizibil = FView.PrUnicVizibil = true;
    FView.PerioadaOf_TextTradus = FTexts.rsPerioada3Luni;
    FView.Refresh_2(false);
    TQuery& orders = FView.uqOferte();
    QVariantList values;
    for (int i = 0; i < orders.Params().Count(); ++i)
        values.append(orders.Params()[i].Value);
    FBare = Measure([&] {
                TRowReader rows(FConnection.ucDL(), orders.SQL(), values);
                while (rows.Next()) {
                }
            }).Best;
    std::printf("%s, %d orders of three months, reference: %.2f ms\n",
                qPrintable(FConnection.ServerType()), orders.RecordCount(), FBare);

    OrdersOf("orders of three months", FTexts.rsPerioada3Luni);
    OrdersOf("orders of a year", FTexts.rsPerioada1An);
    OrdersOf("the newest 2000 of ten years", {});
    Show(
        "moving to the next order",
        [&] {
            for (int i = 0; i < 50; ++i)
                orders.Next();
        },
        50);
    FFound.CautaCodBare(
        FindSampleCodes(FConnection.ucDL(), FDatabase.Settings().Database).WindowInWork);
    FFound.CautaFerestreAccesoriiSauTermopane();
    FView.UrmarireCl.CicluProductiePtFiltru =
        FFound.uqFerAccTerm().FieldByName("CodCicluProd").AsInteger();
    Show("the order that was read", [this] { FView.Refresh_2(true); });
    FView.UrmarireCl.DoarComandaCurenta = false;
    Show("its production cycle", [this] { FView.Refresh_2(true); });
    Show("a month's reads", [this] { CountMonth(TTipTotalCitiri::Numar); });
    Show("a month's labour", [this] { CountMonth(TTipTotalCitiri::Ore); });
    CountSummary();
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen"); // the plant draws its windows
    const QGuiApplication application(argc, argv);
    TBenchmark(argc > 1 ? DialectFromProviderName(argv[1]) : TDialect::PostgreSql).Run();
}
