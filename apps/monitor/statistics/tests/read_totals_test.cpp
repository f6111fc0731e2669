#include "apps/monitor/statistics/read_totals.h"
#include "platform/testing/print.h"
#include "tracking/client-core/reading/testing/sample_plant.h"
#include "tracking/client-core/view/watched_workstations.h"

#include <gtest/gtest.h>

namespace {

constexpr int Post = 8; ///< inspection, for windows

/// Reads of a day on which nothing else happened.
class ReadTotals : public testing::Test {
protected:
    ReadTotals() {
        for (const QString& code : {Plant.Codes.WindowInWork, Plant.Codes.WindowOfLastYear}) {
            Plant.Find(code);
            Set("", "Ana");
            Set("Secundar", "NO");
            Set("Data", Day.addSecs(3600));
        }
    }
    void Set(const QString& column, const QVariant& value) {
        Plant.SetElement(QString("Post%1").arg(Post) + column, value);
    }
    void SetWorkstation(const QString& columns, const QVariantList& values) {
        Plant.OVConn.ucDL().Execute("UPDATE " + Plant.OVConn.TblNames().Posturi + " SET " +
                                        columns + " WHERE Cod=8",
                                    values);
    }
    double Of(const QString& user) {
        Totals.Refresh(Choice);
        return Totals.Randuri.Locate("User", user) ? Totals.Randuri.FieldByName("Post8").AsFloat()
                                                   : 0;
    }

    TSamplePlant Plant;
    TPosturiWatch Workstations{Plant.OVConn};
    TTotaluriCitiri Totals{Plant.OVConn, Workstations, TTipCitiri::Ferestre};
    const QDateTime Day =
        QDate(Plant.OVConn.DataDePeServer().date().year(), 1, 1).startOfDay(); // a holiday
    TAlegereCitiri Choice{.Inceput = Day, .Sfarsit = Day.addDays(1)};
};

TEST_F(ReadTotals, CountOrdersOfBothYearsInThePeriod) {
    EXPECT_EQ(Of("Ana"), 2);
    Choice.Sfarsit = Day.addSecs(3600); // no longer counts
    EXPECT_EQ(Of("Ana"), 0);
    Choice.Sfarsit = Choice.Inceput;
    EXPECT_EQ(Of("Ana"), 0);
    EXPECT_TRUE(Totals.Randuri.IsEmpty());
}

TEST_F(ReadTotals, ASharedReadIsHalfOfEach) {
    Set("Secundar", "Dan");
    EXPECT_EQ(Of("Ana"), 1.5);
    EXPECT_EQ(Of("Dan"), 0);
    Choice.VerificaSiPostSecundar = true;
    EXPECT_EQ(Of("Ana"), 1.5);
    EXPECT_EQ(Of("Dan"), 0.5);
}

TEST_F(ReadTotals, WithoutArticlesOfLabourHoursComeFromMinutesAPiece) {
    SetWorkstation("CoduriManopere=:1,MinuteManopera=:2", {"", 30});
    Choice.TipTotal = TTipTotalCitiri::Ore;
    EXPECT_EQ(Of("Ana"), 1);
    Choice.TipTotal = TTipTotalCitiri::Pret; // there is none to go by: reads are counted
    EXPECT_EQ(Of("Ana"), 2);
}

TEST_F(ReadTotals, DetailsStayUntilTheQueriesAreReset) {
    const auto details = [this] {
        QStringList posts;
        Totals.ForEachDetail([&](const QString& post, TQuery&) { posts.append(post); });
        return posts;
    };
    Of("Ana");
    EXPECT_TRUE(details().contains("8-Control final"));
    Workstations.Reset_uqTemp();
    EXPECT_EQ(details(), QStringList());
}

} // namespace
