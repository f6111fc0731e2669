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
    const QDate NewYear{Plant.OVConn.DataDePeServer().date().year(), 1, 1};
    const QDateTime Day = NewYear.addDays(7 - NewYear.dayOfWeek()).startOfDay(); // a Sunday
    TAlegereCitiri Choice{.Inceput = Day, .Sfarsit = Day.addDays(1)};
};

TEST(Period, StaysInOneYearUpToItsLastMoment) {
    const auto at = [](const char* text) { return QDateTime::fromString(text, "d.M.yyyy H:mm"); };
    const struct {
        const char *Start, *End, *EndFollowing, *StartFollowing;
    } cases[] = {
        {"1.3.2024 6:00", "1.4.2024 0:00", "1.4.2024 0:00", "1.3.2024 6:00"},
        {"1.3.2023 6:00", "1.4.2024 14:00", "1.4.2023 14:00", "1.3.2024 6:00"},
        {"1.12.2023 0:00", "1.1.2024 0:00", "1.1.2024 0:00", "1.12.2023 0:00"}, // all of December
        {"1.12.2022 0:00", "1.1.2024 0:00", "1.1.2023 0:00", "1.12.2023 0:00"},
        {"1.1.2024 0:00", "1.1.2024 0:00", "1.1.2024 0:00", "1.1.2024 0:00"},
        {"1.2.2023 0:00", "29.2.2024 0:00", "28.2.2023 0:00", "1.2.2024 0:00"},
    };
    for (const auto& [start, end, endFollowing, startFollowing] : cases) {
        EXPECT_EQ(SfarsitInAnul(at(start), at(end)), at(endFollowing)) << start << " - " << end;
        EXPECT_EQ(InceputInAnul(at(start), at(end)), at(startFollowing)) << start << " - " << end;
    }
}

TEST_F(ReadTotals, CountOrdersOfBothYearsInThePeriod) {
    EXPECT_EQ(Of("Ana"), 2);
    Choice.Sfarsit = Day.addSecs(3600); // no longer counts
    EXPECT_EQ(Of("Ana"), 0);
    Choice.Sfarsit = Choice.Inceput;
    EXPECT_EQ(Of("Ana"), 0);
    EXPECT_TRUE(Totals.Randuri.IsEmpty());
}

TEST_F(ReadTotals, UsersStandInTheOrderOfTheAlphabet) {
    Set("", "Șerban");
    Set("Secundar", "Zoe");
    Choice.VerificaSiPostSecundar = true;
    Totals.Refresh(Choice);
    QStringList users;
    for (int row = 0; row < Totals.Randuri.RowCount(); ++row)
        users.append(Totals.Randuri.RowAt(row).AsString(0));
    EXPECT_EQ(users, QStringList({"Ana", "Șerban", "Zoe"}));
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
