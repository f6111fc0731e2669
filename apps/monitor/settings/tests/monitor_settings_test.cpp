#include "apps/monitor/settings/monitor_settings.h"
#include "platform/settings/settings.h"
#include "platform/testing/print.h"
#include "tracking/client-core/testing/test_settings.h"

#include <gtest/gtest.h>

namespace {

const QString OldSection = R"(\Software\Norvend\Korbel 5.0)";

TEST(MonitorSettings, ComeBackAsTheyWere) {
    const TTestSettings folder({});
    TSetariMonitor settings;
    settings.PosturiFinal[0].SetText("5\r\n7");
    settings.PosturiFinal[4].SetText("1");
    settings.TermVizibil = settings.ExTermLivratePeFer = true;
    settings.IndexPostNescanate = 6;
    settings.PostComNefin = "7";
    settings.InaltimeOferte = 300;
    ScrieSetariMonitor(settings);
    const TSetariMonitor read = CitesteSetariMonitor();
    EXPECT_EQ(read.PosturiFinal[0].Lines(), (QStringList{"5", "7"}));
    EXPECT_EQ(read.PosturiFinal[4].Lines(), QStringList{"1"});
    EXPECT_TRUE(read.TermVizibil && read.ExTermLivratePeFer && !read.AccVizibil);
    EXPECT_EQ(read.IndexPostNescanate, 6);
    EXPECT_EQ(read.PostComNefin, "7");
    EXPECT_EQ(read.InaltimeOferte, 300);
}

TEST(MonitorSettings, AnEarlierVersionsAreTakenOverOnce) {
    for (const bool hasDatabase : {true, false}) {
        const TTestSettings folder({});
        TMemIniFile old = UserSettings();
        old.WriteString(OldSection, "cboxPostFerNescanate", "3");
        if (hasDatabase)
            old.WriteString(OldSection, "DataBase", "orvanta");
        old.UpdateFile();
        TSetariMonitor settings = CitesteSetariMonitor();
        EXPECT_EQ(settings.IndexPostNescanate, 3);
        settings.IndexPostNescanate = 5;
        ScrieSetariMonitor(settings);
        EXPECT_EQ(CitesteSetariMonitor().IndexPostNescanate, 5);
    }
}

} // namespace
