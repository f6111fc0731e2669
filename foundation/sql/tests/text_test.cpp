#include "foundation/sql/text.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(SqlText, CombinesConditions) {
    EXPECT_EQ(CombinaConditiiAND("a=1", "b=2"), "(a=1) AND (b=2)");
    EXPECT_EQ(CombinaConditiiAND("", "b=2"), "b=2");
    QString filter = "a=1";
    AdaugaConditieAND(filter, "");
    EXPECT_EQ(filter, "a=1");
    EXPECT_EQ(ConditieINIntregi("ID", {1, -2}), "ID IN (1,-2)");
    EXPECT_EQ(ConditieINIntregi("ID", {}), "1=0");
    EXPECT_EQ(ListaParametriNumerotati(3, 4), ":4,:5,:6");
    EXPECT_EQ(PrimeleRanduriSQL("SELECT a FROM t", 5, TDialect::SqlServer),
              "SELECT TOP 5 a FROM t");
    EXPECT_EQ(PrimeleRanduriSQL("SELECT a FROM t", 5, TDialect::MySql), "SELECT a FROM t LIMIT 5");
    EXPECT_EQ(PrimeleRanduriSQL("SELECT a FROM t", 0, TDialect::MySql), "SELECT a FROM t");
}

TEST(SqlText, WritesAndReadsDates) {
    const QDateTime time(QDate(1901, 1, 1), QTime(7, 30));
    EXPECT_EQ(DataOraSQL(time), "'1901-01-01 07:30:00'");
    EXPECT_EQ(DataOraSQL(time, false), "1901-01-01 07:30:00");
    EXPECT_EQ(DataSQL(time.date()), "'1901-01-01'");
    EXPECT_EQ(DataSQL(QDate(1900, 12, 31)), "NULL");
    EXPECT_EQ(DataOraSQL({}), "NULL");

    EXPECT_EQ(DataOraDinTextSQL("'1901-01-01 07:30:00'"), time);
    EXPECT_TRUE(DataOraDinTextSQL("NULL").isNull());
    EXPECT_EQ(DataDinTextSQL("1901-01-01"), time.date());
    EXPECT_THROW(DataOraDinTextSQL("ieri"), EConvertError);
}
