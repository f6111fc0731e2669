// In what MySQL differs from MariaDB, which stands in for it here: told to behave alike.

#include "platform/testing/database/database.h"

#include <QScopeGuard>

#include <gtest/gtest.h>

namespace {

class TMySqlTest : public testing::Test {
protected:
    /// The server's words for the error.
    QString ErrorOf(const QString& sql, const QVariantList& values) {
        // An empty result means that the statement succeeded. A refusal must not look like a lost
        // connection, which a server can cause by hanging up on an oversized packet.
        try {
            FDb->Execute(sql, values);
        } catch (const EDatabaseError& error) {
            EXPECT_NE(error.Kind(), EDatabaseError::TKind::ConnectionLost);
            return error.Message();
        }
        return {};
    }

    TTestDatabase FDatabase{TDialect::MySql};
    std::unique_ptr<TDbConnection> FDb = FDatabase.Connect();
};

TEST_F(TMySqlTest, EachSessionHasItsOwnModes) {
    // Global settings outlast this session and become the defaults of new ones, so the guard puts
    // them back even when a statement below throws.
    const QString modes = FDb->QueryValue("SELECT @@GLOBAL.sql_mode").toString();
    FDb->Execute("SET GLOBAL sql_mode='NO_ZERO_IN_DATE,NO_ZERO_DATE', GLOBAL autocommit=0");
    const auto atEnd = qScopeGuard(
        [&] { FDb->Execute("SET GLOBAL sql_mode='" + modes + "', GLOBAL autocommit=1"); });
    // Connects after the change, so the session starts from the lax global values and must set its
    // own. Zero dates have to be accepted, yet the four letters of 'Anca' must be refused by
    // VARCHAR(3) instead of being cut to 'Anc'.
    const auto db = FDatabase.Connect();
    db->Execute("CREATE TABLE Oferte (Nume VARCHAR(3), Data DATE NOT NULL DEFAULT '0000-00-00')");
    db->Execute("INSERT INTO Oferte VALUES ('Ana', '0000-00-00')");
    EXPECT_THROW(db->Execute("UPDATE Oferte SET Nume='Anca'"), EDatabaseError);
    db->Execute("ALTER TABLE Oferte ADD Livrare DATE");
    EXPECT_TRUE(db->QueryValue("SELECT Data FROM Oferte").isNull());
    db->Execute("UPDATE Oferte SET Nume='Ion'");
    // Asked from the other session, which sees the row only if the update was committed despite
    // the global autocommit=0.
    EXPECT_EQ(FDb->QueryValue("SELECT COUNT(*) FROM Oferte WHERE Nume='Ion' AND "
                              "Data='0000-00-00'"),
              1);
}

TEST_F(TMySqlTest, TheLastSecondOfADayStaysInIt) {
    FDb->Execute("SET sql_mode=CONCAT(@@sql_mode, ',TIME_ROUND_FRACTIONAL')"); // as MySQL does
    FDb->Execute("CREATE TABLE Citiri (Moment DATETIME)");
    const QDate day(2026, 12, 31);
    const char* insert = "INSERT INTO Citiri VALUES (:1)";
    // DATETIME without a precision keeps whole seconds. Rounding 23:59:59.700 would give midnight
    // of 1 January 2027, and MAX would reveal it in any of the three rows.
    const QVariant time = QDateTime(day, QTime(23, 59, 59, 700));
    FDb->Execute(insert, {time});
    FDb->ExecuteMany(insert, {{time}, {time}});
    EXPECT_EQ(FDb->QueryValue("SELECT MAX(Moment) FROM Citiri").toDateTime(),
              QDateTime(day, QTime(23, 59, 59)));
}

TEST_F(TMySqlTest, RefusalsNameWhatIsWrong) {
    // This utf8 holds characters of up to three bytes; the emoji takes four.
    FDb->Execute("CREATE TABLE Oferte (Client VARCHAR(20) CHARACTER SET utf8, Fisier LONGBLOB)");
    EXPECT_EQ(ErrorOf("INSERT INTO Oferte (Client) VALUES (:1)", {"Ion 😀"}),
              "The field Client can't hold a character of this text, such as an emoji");
    const int most = FDb->QueryValue("SELECT @@max_allowed_packet").toInt();
    const char* insert = "INSERT INTO Oferte (Fisier) VALUES (:1)";
    // The value alone fills the packet, so the statement around it goes over the limit; 2000 bytes
    // less leave room for it.
    EXPECT_TRUE(ErrorOf(insert, {QByteArray(most, 'x')}).contains("max_allowed_packet"));
    EXPECT_EQ(ErrorOf(insert, {QByteArray(most - 2000, 'x')}), "");
}

TEST_F(TMySqlTest, RowsWithLongTextsNeedNotFitIntoOneMessage) {
    FDb->Execute("CREATE TABLE Oferte (Note LONGTEXT)");
    // Three halves make one and a half times the limit, so ExecuteMany has to split the rows and
    // still report the total of 3.
    const QString half(FDb->QueryValue("SELECT @@max_allowed_packet").toInt() / 2, 'x');
    EXPECT_EQ(FDb->ExecuteMany("INSERT INTO Oferte VALUES (:1)", {{half}, {half}, {half}}), 3);
}

} // namespace
