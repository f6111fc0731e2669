/*
 * Downloads exchange rates from a small HTTP server inside the test and checks what reaches the
 * saved catalogue. The fixture points the engine's address at that server, starts a download,
 * waits for its callback and then reads the catalogue through a separate cache. The last test
 * needs neither server nor engine: it checks by a table of times when a download is due.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/exchange_rates.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/testing/test_engine.h"
#include "foundation/cache/folder_cache.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"
#include "platform/web/http/http_server.h"

#include <gtest/gtest.h>

namespace {

// The newer day quotes EUR at 5.1 and has a dash for USD. Three days earlier EUR is 5.05 and USD
// 497.5 for 100, which is 4.975 for one. The two days differ in every rate, so a saved value tells
// which day was used.
QByteArray RatesOfTwoDays(QDate newest) {
    return QString(R"(<?xml version="1.0" encoding="utf-8"?>
        <DataSet xmlns="http://example.org/xsd"><Body>
          <Cube date="%1"><Rate currency="EUR">5.1</Rate><Rate currency="USD">-</Rate></Cube>
          <Cube date="%2"><Rate currency="EUR">5.05</Rate><Rate currency="USD" multiplier="100">497.5</Rate></Cube>
        </Body></DataSet>)")
        .arg(newest.toString(Qt::ISODate), newest.addDays(-3).toString(Qt::ISODate))
        .toUtf8();
}

// Members are built in this order and destroyed in reverse: the server listens before the engine
// exists and is still there while the engine goes away.
class ExchangeRates : public testing::Test {
protected:
    // The rates are quoted in RON, so they fit only a catalogue in which RON is worth 1. In the
    // sample EUR is 1, and a download is refused until this is called.
    void PriceInRON() { Engine.ChangeRows("Valuta.cds", "Denumire = 'RON'", {{"Valoare", 1}}); }

    // Returns nothing because the ASSERT macros leave the function with a plain return. The last
    // argument of DescarcaCursuriValutare asks for a download even if the latest rates are already
    // there.
    void Download(const QString& path, TPreluareAutomataCurs choice) {
        Engine.SetariOV().MediuDeLucru_PreiaAutomatCurs = int(choice);
        Engine.SetariOV().ExchangeRates_Address =
            QString("http://127.0.0.1:%1").arg(Bank.Port()) + path;
        bool finished = false;
        ASSERT_TRUE(Rates.DescarcaCursuriValutare([&] { finished = true; }, true));
        ASSERT_TRUE(Eventually([&] { return finished; }));
    }

    // Opens the archive anew, so it sees what was saved and not what the engine holds in memory. A
    // currency that isn't in the table gives -1.
    double SavedRate(const QString& currency) {
        TFolderCache catalogue(Engine.VarOV().Path.sDatePath);
        catalogue.SetArhivaOVFile("Sample.ov17b", 17);
        TZDClientDataSet saved;
        catalogue.OpenTable(saved, "Valuta.cds");
        return saved.Locate("Denumire", currency) ? saved.FieldByName("Valoare").AsFloat() : -1;
    }

    const QDate Newest = QDate::currentDate().addDays(1); // not before today, also after midnight
    // Two kinds of failure: "/gone" answers with status 404, "/text" with status 200 but a body
    // that is no XML.
    THttpServer Bank{{.Host = "127.0.0.1"}, [this](const auto& exchange) {
                         const QString& path = exchange->Request.Path;
                         exchange->Answer(
                             {.Status = path == "/gone" ? 404 : 200,
                              .Body = path == "/rates" ? RatesOfTwoDays(Newest) : "Sorry"});
                     }};
    TTestEngine Engine;
    TCursuriValutare& Rates = Engine.CursuriValutare();
};

// The choice of the previous day takes the older rates, yet UltimulCursBNR tells the newest day
// received. A date before both days has no rates, so PreiaCursuriValutare returns a message.
TEST_F(ExchangeRates, OfTheChosenDayGoIntoACatalogueInRON) {
    EXPECT_FALSE(Rates.DescarcaCursuriValutare({}, true));
    PriceInRON();
    Download("/rates", pacZiPrecedenta);
    EXPECT_EQ(Rates.MesajErrDescarcaBnr, "");
    EXPECT_EQ(Rates.UltimulCursBNR(), Newest);
    EXPECT_EQ(SavedRate("EUR"), 5.05);
    EXPECT_DOUBLE_EQ(SavedRate("USD"), 4.975);
    EXPECT_FALSE(Rates.DescarcaCursuriValutare({}, false)) << "they are the latest";
    EXPECT_NE(Rates.PreiaCursuriValutare(*Engine.TabConsDeb().cdsValutaEx, {2001, 1, 1}), "");
}

// With pacNu the rates are fetched and kept but not put into the catalogue, so EUR stays 1. When
// the later downloads fail, the kept rates are used: EUR becomes 5.1, and the dash leaves USD at
// its old 0.9.
TEST_F(ExchangeRates, AFailureIsToldAndTheKeptOnesServe) {
    PriceInRON();
    Download("/rates", pacNu);
    EXPECT_EQ(SavedRate("EUR"), 1);
    for (const char* path : {"/gone", "/text"}) {
        Download(path, pacUltimul);
        EXPECT_NE(Rates.MesajErrDescarcaBnr, "") << path;
        EXPECT_EQ(SavedRate("EUR"), 5.1);
        EXPECT_EQ(SavedRate("USD"), 0.9) << "it wasn't quoted that day";
    }
}

// On Sunday Friday's rates are still the latest. On Monday they are until 13:00: at 12:59 nothing
// is due, a minute later it is. With no rates at all a download is due at once, unless one was
// tried shortly before, here 40 or 60 minutes.
TEST(RateDownloads, AreDueOnlyWhenTheBankMayHavePublished) {
    const auto at = [](int day, int hour, int minute = 0) { // the 1st is a Friday
        return QDateTime({2024, 3, day}, {hour, minute});
    };
    const QDate friday(2024, 3, 1), monday(2024, 3, 4);
    const struct {
        QDateTime Now, Last;
        QDate Newest;
        bool Due;
    } cases[] = {{at(3, 20), {}, friday, false},
                 {at(4, 12, 59), {}, friday, false},
                 {at(4, 13), at(1, 14), friday, true},
                 {at(5, 10), {}, monday, false},
                 {at(5, 15), at(4, 15), monday, false},
                 {at(5, 15), at(5, 14, 55), monday, true},
                 {at(5, 16, 10), at(5, 15, 30), {}, false},
                 {at(5, 9), at(5, 8), {}, false},
                 {at(5, 9), {}, {}, true}};
    // The difference of the addresses is the index of the case, which names the one that failed.
    for (const auto& test : cases)
        EXPECT_EQ(IsRateDownloadDue(test.Now, test.Last, test.Newest), test.Due) << &test - cases;
}

} // namespace
