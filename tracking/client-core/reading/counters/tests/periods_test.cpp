#include "platform/testing/print.h"
#include "tracking/client-core/reading/counters/periods.h"
#include "tracking/client-core/reading/testing/sample_plant.h"

#include <gtest/gtest.h>

TEST(Periods, StandForDates) {
    const TOVTrsStringsV2 texts;
    const QDate today(2024, 5, 31);
    const struct {
        QString Text;
        QDate FullYear, Start, End;
    } cases[] = {
        {"2022", {2022, 1, 1}, {2022, 1, 1}, {2022, 12, 31}},
        {texts.rsPerioada3Luni, {}, {2024, 2, 29}, today},
        {texts.rsPerioada3An, {}, {2021, 5, 31}, today},
        {"", {}, {}, today},
    };
    for (const auto& [text, fullYear, start, end] : cases) {
        const TPerioada period = Perioada(text, today, texts);
        EXPECT_EQ(period.FullYear, fullYear) << text.toStdString();
        EXPECT_EQ(period.Start, start) << text.toStdString();
        EXPECT_EQ(period.End, end) << text.toStdString();
    }
}

TEST(Periods, GoBackAsFarAsThereAreOffers) {
    TSamplePlant plant;
    const int year = QDate::currentDate().year();
    const TStringList periods = PerioadeOferte(plant.OVConn, plant.TS, true);
    ASSERT_GE(periods.Count(), 5);
    EXPECT_EQ(periods[0], "");
    EXPECT_EQ(periods[1], plant.TS.rsPerioada3Luni);
    EXPECT_EQ(periods[4], QString::number(year));

    plant.OVConn.ucDL().Execute("DROP TABLE " + YearlyName("Oferte2", year));
    plant.OVConn.TableExists_DL("", true);
    EXPECT_EQ(PerioadeOferte(plant.OVConn, plant.TS, false)[3], QString::number(year - 1));
}
