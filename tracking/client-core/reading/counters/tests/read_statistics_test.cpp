#include "platform/testing/print.h"
#include "tracking/client-core/reading/counters/read_statistics.h"
#include "tracking/client-core/reading/counters/tests/marked_windows.h"

#include <functional>
#include <gtest/gtest.h>

namespace {

using TTip = TTipTotalCitiri;

const QDate Day(2020, 2, 3);

std::vector<TMarkedWindows::TRead> ReadsOfTheDay() {
    const auto at = [](int hour) { return QDateTime(Day, QTime(hour, 0)); };
    return {{"ana", "", at(8)},   {"ana", "ion", at(9)}, {"ion", "NO", at(10), "S2"},
            {"AUTO", "", at(11)}, {"ana", {}, at(12)},   {"ana", "", at(12).addDays(-1)}};
}

class TStatistics : public testing::TestWithParam<TDialect> {
protected:
    TStatistics() : Plant(GetParam(), ReadsOfTheDay()) {
        // An hour of cutting for each window, at 2 a minute.
        Plant.OVConn.ucDL().Execute(
            "UPDATE " + YearlyName(Plant.OVConn.TblNames().ConsumElement, Plant.Year) +
            " SET MinuteNormareTotal=60*NrBucTotalElement,PretCuTaxe=2 WHERE Cod_Mag='MAN.DEB'");
    }

    TCitiriFilter MorningOfThatDay() const {
        TCitiriFilter filter;
        filter.AnTabel = Plant.Year;
        filter.NrPost = TMarkedWindows::Post;
        filter.Inceput = Day.startOfDay();
        filter.Sfarsit = QDateTime(Day, QTime(12, 0));
        return filter;
    }

    /// "ana 1 x2; …": user, value, and how many share it.
    QString Count(const TCitiriFilter& filter, const TContorizare& mode) {
        TQuery query(Plant.OVConn.ucDL());
        AdaugaLaSQLCitiri(Plant.OVConn, query, filter, mode);
        QStringList rows;
        for (query.Open(); !query.Eof(); query.Next())
            rows.append(query.FieldByName("PostX").AsString() + ' ' +
                        QString::number(query.Field(0).AsFloat()) + " x" +
                        query.FieldByName("NrUtiliz").AsString());
        rows.sort();
        return rows.join("; ");
    }

    TMarkedWindows Plant;
};

TEST_P(TStatistics, CreditReadsToTheirUsers) {
    using TFilter = TCitiriFilter&;
    using TMode = TContorizare&;
    const auto cutting = [](TTip total) {
        return [total](TFilter filter, TMode mode) {
            filter.CoduriManopere = {"MAN.DEB"};
            filter.Sfarsit = {};
            filter.Detaliat = true;
            mode.TipTotal = total;
        };
    };
    const auto condition = [](const QString& text) {
        return [text](TFilter filter, TMode) { filter.FiltruCitiri = text; };
    };
    const auto country = [](const QString& beginning) {
        return [beginning](TFilter filter, TMode) { filter.TaraLivrare = beginning; };
    };
    const auto withSecond = [](TFilter, TMode mode) { mode.VerificaSiPostSecundar = true; };
    const struct {
        const char* What;
        std::function<void(TFilter, TMode)> Change;
        const char* Expected;
    } cases[] = {
        {"all", [](TFilter, TMode) {}, "ana 1 x1; ana 1 x2; ion 1 x1"},
        {"second users too", withSecond, "ana 1 x1; ana 1 x2; ion 1 x1; ion 1 x2"},
        {"one user",
         [&](TFilter filter, TMode mode) {
             withSecond(filter, mode);
             filter.Utilizator = "ion";
         },
         "ion 1 x1; ion 1 x2"},
        {"one station", [](TFilter, TMode mode) { mode.Statie = "S2"; }, "ion 1 x1"},
        {"no labour is done here", [](TFilter, TMode mode) { mode.TipTotal = TTip::Ore; },
         "ana 1 x1; ana 1 x2; ion 1 x1"},
        {"hours", cutting(TTip::Ore), "ana 1 x2; ana 2 x1; ion 1 x1"},
        {"price", cutting(TTip::Pret), "ana 120 x2; ana 240 x1; ion 120 x1"},
        {"condition", condition("NrFer > 0 AND Denumire <> ''"), "ana 1 x1; ana 1 x2; ion 1 x1"},
        {"quotes in a condition", condition("Denumire = ''' OR 1=1 --'"), ""},
        {"country", country("rOmân"), "ana 1 x1; ana 1 x2; ion 1 x1"},
        {"another country", country("'"), ""},
    };
    for (const auto& one : cases) {
        TCitiriFilter filter = MorningOfThatDay();
        TContorizare mode;
        one.Change(filter, mode);
        EXPECT_EQ(Count(filter, mode), one.Expected) << one.What;
    }

    // All frames of a window together have its labour.
    Plant.OVConn.ucDL().Execute("UPDATE " + Plant.Found.Rama().Table +
                                    " SET Post20='ana',Post20Data=:3 WHERE IDUnicOferta=:1 AND "
                                    "CodUnicElement=:2",
                                Plant.Found.FerAccTerm().Values + QVariantList{Day.startOfDay()});
    TCitiriFilter frames = MorningOfThatDay();
    TContorizare hours;
    cutting(TTip::Ore)(frames, hours);
    frames.TipElement = TTipCitiri::Rame;
    EXPECT_EQ(Count(frames, hours), "ana 1 x1");

    // One statement over several years; those without tables add nothing.
    TQuery query(Plant.OVConn.ucDL());
    TCitiriFilter filter = MorningOfThatDay();
    for (const auto& [year, user] :
         {std::pair(Plant.Year, "ana"), {1999, "x"}, {Plant.Year, "ion"}}) {
        filter.AnTabel = year;
        filter.Utilizator = user;
        AdaugaLaSQLCitiri(Plant.OVConn, query, filter, {});
    }
    query.Open();
    EXPECT_EQ(query.RecordCount(), 3);
    filter.NrPost = 21;
    EXPECT_THROW(AdaugaLaSQLCitiri(Plant.OVConn, query, filter, {}), Exception);
}

INSTANTIATE_TEST_SUITE_P(Servers, TStatistics,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

} // namespace
