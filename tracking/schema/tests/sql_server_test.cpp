#include "platform/testing/print.h"
#include "platform/testing/sql_server_syntax.h"
#include "tracking/schema/tables.h"

#include <gtest/gtest.h>

TEST(TrackingTables, SqlServerUnderstandsTheirStatements) {
    const TOVTarkonTableNames names(TDialect::SqlServer, "orvanta");
    EXPECT_EQ(names.Posturi, "orvanta_ovtarkon.dbo.Posturi");
    QStringList statements;
    for (const auto& tables : {FixedTables(names), YearlyTables(names), WeeklyTables(names)})
        for (const TTableDef& table : tables)
            statements.append(CreateTableSQL(TDialect::SqlServer, table));
    EXPECT_EQ(SqlServerSyntaxErrors(statements), "");
}
