#include "platform/data/servers/sql_server_link.h"
#include "platform/data/servers/statement_text.h"
#include "platform/testing/print.h"

#include <QSqlError>

#include <gtest/gtest.h>

namespace {

TEST(StatementText, FindsPlacesOutsideOfQuotesCommentsAndCasts) {
    struct TCase {
        TDialect Dialect;
        const char *SQL, *ServerText, *Places;
    };
    const TDialect pg = TDialect::PostgreSql, my = TDialect::MySql, ms = TDialect::SqlServer;
    const TCase cases[] = {
        {pg, "a=:1 AND b=:Nume OR c=:1", "a=$1 AND b=$2 OR c=$3", "1 Nume 1"},
        {my, "a=:1 AND b=:Nume OR c=:1", "a=? AND b=? OR c=?", "1 Nume 1"},
        {pg, "x::text, ':a', \":b\", 'it''s :c'", "x::text, ':a', \":b\", 'it''s :c'", ""},
        {pg, "-- :a\n/* :b /* :c */ :d */ :e", "-- :a\n/* :b /* :c */ :d */ $1", "e"},
        {my, "# :a\n/* :b /* :c */ :d", "# :a\n/* :b /* :c */ ?", "d"},
        {my, "'it\\'s :a' + :b, @x := 1, `:c`", "'it\\'s :a' + ?, @x := 1, `:c`", "b"},
        {pg, "'\\' + :a + E'\\':b'", "'\\' + $1 + E'\\':b'", "a"},
        {pg, "$$ :a $$ || $x$ $$ :b $x$ || :c", "$$ :a $$ || $x$ $$ :b $x$ || $1", "c"},
        {ms, "[:a]=:b", "[:a]=?", "b"},
        {pg, "(:a IS NULL OR b=:a)", "($1::text IS NULL OR b=$2)", "a a"},
        {pg, "a=:isa AND :b = 'is'", "a=$1 AND $2 = 'is'", "isa b"},
        {pg, "'never closed :a", "'never closed :a", ""},
    };
    for (const TCase& c : cases) {
        const TStatementText text = ParseStatement(c.SQL, c.Dialect);
        EXPECT_EQ(text.ServerText, c.ServerText);
        EXPECT_EQ(text.Places.join(' '), c.Places) << c.SQL;
    }
}

TEST(StatementText, TellsRowsFromTables) {
    for (const char* sql : {"SELECT 1", " (select 1) union select 2", "/* all */ UPDATE t SET a=1"})
        EXPECT_TRUE(IsAboutRows(sql)) << sql;
    for (const char* sql : {"CREATE TABLE t (a INTEGER)", "-- select\nDROP TABLE t", ""})
        EXPECT_FALSE(IsAboutRows(sql)) << sql;
}

TEST(SqlServer, ErrorsAreToldApartByTheirNumbers) {
    using TKind = EDatabaseError::TKind;
    const auto kind = [](const char* codes) {
        return SqlServerError(QSqlError("", "text", QSqlError::StatementError, codes)).Kind();
    };
    EXPECT_EQ(kind("2627;3621"), TKind::KeyViolation);
    EXPECT_EQ(kind("3621;2601"), TKind::KeyViolation);
    EXPECT_EQ(kind("20006"), TKind::ConnectionLost);
    EXPECT_EQ(kind("208"), TKind::Other);
}

} // namespace
