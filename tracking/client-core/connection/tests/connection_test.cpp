#include "tracking/client-core/testing/new_plant.h"

class TrackingConnection : public TNewPlant {};
ON_ALL_SERVERS(TrackingConnection);

TEST_P(TrackingConnection, MakesTrackingTablesBesideADesignDatabaseOnly) {
    EXPECT_TRUE(Connection.TableExists_Tarkon(Connection.TblNames().Posturi));
    EXPECT_TRUE(Connection.TableExists_DL("UsersList"));
    EXPECT_FALSE(Connection.TableExists_DL("Posturi"));

    const TTestDatabase other(GetParam());
    TOVConnection wrong(TSettingsScope::User, Texts);
    wrong.Address.Database = other.Settings().Database;
    EXPECT_THROW(wrong.Connect(), Exception);
    EXPECT_FALSE(wrong.Connected());
    EXPECT_TRUE(other.Connect()->TableNames("ovtarkon").isEmpty());
    wrong.Address = Connection.Address;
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
