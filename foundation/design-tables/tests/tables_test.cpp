#include "foundation/design-tables/tables.h"
#include "platform/testing/database/database.h"
#include "platform/testing/print.h"
#include "platform/testing/sql_server_syntax.h"

#include <gtest/gtest.h>

TEST(DesignTables, AreMadeOnEveryServerAndFoundCompleteAfterwards) {
    for (const TDialect dialect : {TDialect::PostgreSql, TDialect::MySql, TDialect::Sqlite}) {
        SCOPED_TRACE(ProviderName(dialect).toStdString());
        const TTestDatabase database(dialect);
        const auto connection = database.Connect();
        for (const TTableDef& table : DesignTables()) {
            CreateTable(*connection, table);
            EXPECT_NO_THROW(UpgradeTable(*connection, table)) << table.Name.toStdString();
        }
        // The register of offcuts starts with a row that takes the first number.
        connection->Execute("INSERT INTO ResturiOpti (Cod) VALUES ('A1')");
        EXPECT_EQ(connection->QueryValue("SELECT IDRest FROM ResturiOpti WHERE Cod = 'A1'"), 2);
    }
}

TEST(DesignTables, SqlServerUnderstandsTheirStatements) {
    QStringList statements;
    for (const TTableDef& table : DesignTables())
        statements.append(CreateTableSQL(TDialect::SqlServer, table));
    EXPECT_EQ(SqlServerSyntaxErrors(statements), "");
}

TEST(DesignTables, OlderOffersGetTheirDayFromTheirKey) {
    for (const TDialect dialect : {TDialect::PostgreSql, TDialect::MySql, TDialect::Sqlite}) {
        SCOPED_TRACE(ProviderName(dialect).toStdString());
        const TTestDatabase database(dialect);
        const auto connection = database.Connect();
        connection->Execute("CREATE TABLE Oferte_2012 (IDUnicOferta VARCHAR(20), Architect "
                            "VARCHAR(30), DataCreare TIMESTAMP NULL)");
        connection->Execute("INSERT INTO Oferte_2012 VALUES ('20120304101112123ab4', 'Pop', "
                            "'2012-03-04 10:11:12')");
        UpgradeTable(*connection, TabelOferte().Named("Oferte_2012"));
        const auto value = [&](const QString& column) {
            return connection->QueryValue("SELECT " + column + " FROM Oferte_2012").toString();
        };
        EXPECT_EQ(value("CreatIn"), "20120304");
        EXPECT_EQ(value("Architect"), "Pop") << "an installation's own column";
        EXPECT_EQ(value("COUNT(DataCreareMin)"), "1");
    }
}
