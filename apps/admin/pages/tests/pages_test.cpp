#include "apps/admin/pages/export_errors_page.h"
#include "apps/admin/pages/service_restart.h"
#include "apps/admin/pages/settings_page.h"
#include "foundation/text/string_list.h"
#include "foundation/translation/messages.h"
#include "platform/testing/print.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QSignalSpy>
#include <QTest>

#include <gtest/gtest.h>

namespace {

class AdminPages : public testing::Test {
protected:
    AdminPages() { OVConn.Connect(); }

    QVariant Value(const QString& sql, const QVariantList& values = {}) {
        return OVConn.ucDL().QueryValue(sql, values);
    }

    TTestPlant Plant;
    const TTestSettings Settings{Plant.Settings()};
    const TOVTrsStringsV2 TS;
    TOVConnection OVConn{TSettingsScope::User, TS};
};

TEST_F(AdminPages, AUserCanBeEditedWithoutAnybodySeeingOrLosingThePassword) {
    const QString users = OVConn.TblNames().Utilizatori;
    const QString select = "SELECT Parola FROM " + users + " WHERE UserName=:1";
    const QVariant before = Value(select, {"Admin"});
    TSettingsPage page(OVConn, TS, {});
    page.OpenTables();
    TQuery& query = page.Users().Query();
    ASSERT_TRUE(query.Locate("UserName", "Admin"));
    EXPECT_EQ(query.FieldByName("Parola").AsString(), QString("********"));
    page.Users().Store("NumeIntreg", "Șefa de schimb");
    EXPECT_EQ(Value(select, {"Admin"}), before);

    query.Append();
    query.FieldByName("UserName").SetValue("Ana");
    page.Post();
    EXPECT_EQ(query.FieldByName("Parola").AsString(), QString());
    EXPECT_TRUE(Value(select, {"Ana"}).toString().isEmpty());
    EXPECT_GT(query.FieldByName("ID").AsInteger(), 0);
}

TEST_F(AdminPages, ARefusedOrderIsSentAgainWhenItsStateIsSetBack) {
    const QString table = OVConn.TblNames().IDUnicOferta;
    OVConn.ucDL().Execute("UPDATE " + table + " SET StareExport=0");
    OVConn.ucDL().Execute("INSERT INTO " + table +
                          " (IDUnicOferta, StareExport) VALUES ('A1', 500)");
    OVConn.ucDL().Execute("INSERT INTO " + table +
                          " (IDUnicOferta, StareExport) VALUES ('A2', 500)");
    TExportErrorsPage page(OVConn);
    page.resize(800, 400);
    page.ShowOrders();
    TDataSet& orders = *page.Grid().DataSet();
    ASSERT_EQ(orders.RecordCount(), 2);
    orders.Edit();
    orders.FieldByName("StareExport").SetValue(0);
    page.Grid().SelectField("StareExport");
    QTest::keyClick(&page.Grid(), Qt::Key_F12); // as above, so below
    EXPECT_EQ(Value("SELECT COUNT(*) FROM " + table + " WHERE StareExport=500").toInt(), 0);
}

TEST(ServiceRestart, TellsHowItEnded) {
    const auto run = [](const QStringList& command) {
        QObject owner;
        std::optional<QString> answer;
        RestartService(&owner, command, [&](const QString& error) { answer = error; });
        EXPECT_TRUE(QTest::qWaitFor([&] { return answer.has_value(); }));
        return answer.value_or("no answer");
    };
    EXPECT_EQ(run({"true"}), QString());
    EXPECT_EQ(run({"sh", "-c", "echo no such service; exit 5"}), QString("no such service"));
    EXPECT_TRUE(run({"/no/such/program", "x"}).startsWith("/no/such/program: "));
}

} // namespace
