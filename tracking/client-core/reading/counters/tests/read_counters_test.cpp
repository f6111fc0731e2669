#include "platform/testing/print.h"
#include "tracking/client-core/reading/counters/read_counters.h"
#include "tracking/client-core/reading/counters/tests/marked_windows.h"

#include <gtest/gtest.h>

namespace {

using TTip = TTipTotalCitiri;

const QDateTime Today = QDate::currentDate().startOfDay();
const QDateTime FirstOfMonth = Today.addDays(1 - Today.date().day());

std::vector<TMarkedWindows::TRead> Reads() {
    return {{"ana", "", Today},
            {"ana", "ion", Today.addSecs(60)},
            {"ion", "ana", Today.addSecs(120), "S2"},
            {"ana", "", FirstOfMonth},
            {"ana", "", FirstOfMonth.addSecs(-1)}};
}

class TCountersTest : public testing::Test {
protected:
    TCountersTest() {
        Post.Cod = TMarkedWindows::Post;
        Post.TipCitiri = TTipCitiri::Ferestre;
        TUtilizatorTarkon ana;
        ana.UserName = "ana";
        Plant.OVConn.LoginOVTarkon(ana, false);
    }
    /// What counts today and this month, apart from the read on the month's first day.
    QString Count() {
        const TTotalCitiri total = Counters.Total(Post, Mode);
        const bool isFirst = Today == FirstOfMonth;
        return QString("%1 %2").arg(total.Azi - (isFirst ? Old : 0)).arg(total.Luna - Old);
    }

    TMarkedWindows Plant{TDialect::PostgreSql, Reads()};
    TReadCounters Counters{Plant.OVConn, Plant.TS};
    TPost Post;
    TContorizare Mode;
    double Old = 1;
};

TEST_F(TCountersTest, CountTheUsersReads) {
    EXPECT_EQ(Count(), "2 2");
    Mode.VerificaSiPostSecundar = true;
    EXPECT_EQ(Count(), "3 3");
    Mode.Statie = "S1"; // whoever read there, each read once
    EXPECT_EQ(Count(), "2 2");
    Plant.OVConn.LogOffOVTarkon();
    EXPECT_EQ(Count(), "2 2");
    Mode.Statie.clear();
    Old = 0;
    EXPECT_EQ(Count(), "0 0");
}

TEST_F(TCountersTest, LabourIsShared) {
    Mode.TipTotal = TTip::Ore;
    Post.MinuteManopera = 120;
    Old = 2;
    EXPECT_EQ(Count(), "3 3"); // two hours alone, one of two with somebody
}

TEST_F(TCountersTest, CaptionsHaveTwoDecimals) {
    const QString today = Today == FirstOfMonth ? "1" : "0.67";
    EXPECT_EQ(Counters.Caption(Post, Mode, 1 / 3.0), "Ferestre: " + today + "/zi, 1/lună");
    Post.FiltruCitiri = "SerieProfile LIKE"; // somebody is still writing it
    EXPECT_EQ(Counters.Caption(Post, Mode, 1), "Ferestre: ?/zi, ?/lună");
    Post.FiltruCitiri = "NuExista = 1";
    EXPECT_EQ(Counters.Caption(Post, Mode, 1), "Ferestre: ?/zi, ?/lună");
    Post.TipCitiri = TTipCitiri::Fara;
    EXPECT_EQ(Counters.Caption(Post, Mode, 1), "");
}

} // namespace
