/*
 * Checks that the test plant offers a distinct code for each case of scanning on both servers,
 * that the search for codes copes with a year that has no tables, and that the generator gives the
 * same result when run again.
 */
#include "platform/testing/print.h"
#include "samples/tables/make_plant.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QThread>

#include <gtest/gtest.h>

TEST(TestPlant, HasSomethingToScanForEveryCase) {
    for (const TDialect dialect : {TDialect::PostgreSql, TDialect::MySql}) {
        SCOPED_TRACE(ProviderName(dialect).toStdString());
        const TTestPlant plant(dialect);
        const TSampleCodes& codes = plant.Codes();
        const QStringList all = {codes.Badge,
                                 codes.SecondBadge,
                                 codes.InspectorBadge,
                                 codes.AdminBadge,
                                 codes.WindowNotStarted,
                                 codes.WindowInWork,
                                 codes.WindowFinished,
                                 codes.WindowDelivered,
                                 codes.WindowDefect,
                                 codes.WindowOfLastYear,
                                 codes.Sash,
                                 codes.SingleProfile,
                                 codes.Glass,
                                 codes.Accessory,
                                 codes.Location,
                                 codes.Package,
                                 codes.Optimisation,
                                 codes.Offcut};
        EXPECT_GT(codes.DeliveryOrder, 0);
        // No code may be empty, which is how a case that wasn't found would show.
        EXPECT_EQ(all.indexOf(QString()), -1);
        // The set drops duplicates, so equal sizes mean that all codes differ. Otherwise a test
        // could scan one case and meet another.
        EXPECT_EQ(QSet<QString>(all.begin(), all.end()).size(), all.size());
    }
}

TEST(TestPlant, CodesAreLookedForAlsoInAYearWithoutTables) {
    const TTestPlant plant;
    const auto db = plant.Connect();
    // The clock has to be moved before the search, since the plant was made for the current year.
    SetServerClock(*db, QDate(QDate::currentDate().year() + 1, 1, 1).startOfDay());
    EXPECT_NO_THROW(FindSampleCodes(*db, plant.Settings().Database));
}

TEST(Generator, WritesTheSameAtAnyTime) {
    const QString fingerprint = sample::GeneratorFingerprint();
    // More than a second, so the two runs can't fall into the same one.
    QThread::msleep(1100); // some files tell the second when they were made
    EXPECT_EQ(sample::GeneratorFingerprint(), fingerprint);
}
