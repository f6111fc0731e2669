#include "foundation/schema/table.h"
#include "foundation/translation/messages.h"
#include "platform/testing/print.h"
#include "tracking/client-core/testing/test_plant.h"
#include "tracking/schema/settings.h"

#include <gtest/gtest.h>

namespace {

class TrackingConnection : public testing::TestWithParam<TDialect> {
protected:
    TTestPlant Plant{GetParam()};
    std::unique_ptr<TOVConnection> FConnection = Plant.Connect();
    TOVConnection& Connection = *FConnection;
    TDbConnection& Db = Connection.ucDL();
};

INSTANTIATE_TEST_SUITE_P(Servers, TrackingConnection,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

} // namespace

TEST_P(TrackingConnection, MakesTrackingTablesBesideADesignDatabaseOnly) {
    EXPECT_TRUE(Connection.TableExists_Tarkon(Connection.TblNames().Posturi));
    EXPECT_TRUE(Connection.TableExists_DL("UsersList"));
    EXPECT_FALSE(Connection.TableExists_DL("Posturi"));

    const TTestDatabase other(GetParam());
    TOVConnection wrong(TSettingsScope::User, Plant.TS());
    wrong.Address.Database = other.Settings().Database;
    EXPECT_THROW(wrong.Connect(), Exception);
    EXPECT_FALSE(wrong.Connected());
    EXPECT_TRUE(other.Connect()->TableNames("ovtarkon").isEmpty());
    wrong.Address = Plant.Address();
    wrong.Connect();
    EXPECT_TRUE(wrong.Connected());
}

TEST_P(TrackingConnection, SurvivesTheLossOfTheConnection) {
    TQuery& query = Connection.uQuery();
    query.SetSQL("SELECT COUNT(*) FROM " + Connection.TblNames().Utilizatori);
    query.Open();
    CutConnection(Db);
    query.Refresh();
    EXPECT_EQ(query.Field(0).AsInteger(), 1);
    {
        TTransaction transaction(Db);
        EXPECT_TRUE(Connection.AdaugaDispozitieLivrare(1));
        CutConnection(Db);
        EXPECT_THROW(Connection.AdaugaDispozitieLivrare(2), EDatabaseError);
    }
    EXPECT_TRUE(Connection.AdaugaDispozitieLivrare(1));
}
