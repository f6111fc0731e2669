#include "platform/data/query.h"
#include "platform/testing/database/database.h"
#include "platform/testing/print.h"
#include "tracking/schema/tracking_database.h"

#include <gtest/gtest.h>

TEST(TrackingDatabase, TellsTheEngineWhatIsInProduction) {
    for (const TDialect dialect : {TDialect::PostgreSql, TDialect::MySql}) {
        SCOPED_TRACE(ProviderName(dialect).toStdString());
        const TTestDatabase database(dialect);
        const auto connection = database.Connect();
        TDateOVTarkon tracking(*connection);
        EXPECT_FALSE(tracking.OfertaExista("2024"));
        tracking.Conectare_OVTarkon();
        ASSERT_TRUE(tracking.swBazaTarkonExista());
        EXPECT_TRUE(tracking.TableExists("posturi"));

        const QDate today = connection->ServerTime().date();
        const QString pieces =
            TDateOVTarkon::CreazaNumeTabelX_An(tracking.TblNames().Profile, today);
        connection->Execute("INSERT INTO " + tracking.TblNames().IDUnicOferta +
                            " (IDUnicOferta) VALUES ('2024')");
        connection->Execute("INSERT INTO " + pieces +
                            " (CodBare, IDUnicOferta, CodUnicElement) VALUES "
                            "('000000000017', '2024', 1), ('000000000018', '2024', 2)");
        EXPECT_TRUE(tracking.OfertaExista("2024"));
        EXPECT_EQ(tracking.CompleteazaCoduriBareCuFiltru("IDUnicOferta = :1 AND CodUnicElement = 2",
                                                         {"2024"}),
                  QStringList("000000000018"));

        TQuery query(*connection);
        query.SetSQL("SELECT * FROM " + pieces);
        query.Open();
        EXPECT_EQ(query.Field(0).Name(), "CodBare") << "as the description spells it";
    }
}

TEST(TrackingDatabase, IsAbsentOnSqlite) {
    const TTestDatabase database(TDialect::Sqlite);
    const auto connection = database.Connect();
    TDateOVTarkon tracking(*connection);
    tracking.Conectare_OVTarkon();
    EXPECT_FALSE(tracking.swBazaTarkonExista());
    EXPECT_FALSE(tracking.TableExists("Posturi"));
}
