/*
 * Runs statements in the SQL window against real test databases and reads the count label, the
 * grid and the error dialogs. The first test covers the kinds of statement on two servers, the
 * second the fetching in steps.
 */
#include "desktop/controls/grid/grid.h"
#include "desktop/controls/sql/sql_window.h"
#include "desktop/controls/testing/dialogs.h"
#include "platform/testing/database/database.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"

#include <QLabel>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QScrollBar>
#include <QTest>

#include <gtest/gtest.h>

class SqlWindowOnServer : public testing::TestWithParam<TDialect> {};
// Each test of the suite runs once for PostgreSQL and once for MySQL.
INSTANTIATE_TEST_SUITE_P(Servers, SqlWindowOnServer,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql));

TEST_P(SqlWindowOnServer, RunsAnyStatementAndShowsItsRowsOrItsError) {
    TDialogs dialogs;
    const TTestDatabase database(GetParam());
    const auto connection = database.Connect();
    TFormSQL window(*connection);
    // The click runs the statement before it returns, so the label can be read at once.
    const auto run = [&](const char* sql) {
        window.findChild<QPlainTextEdit*>("Memo1")->setPlainText(sql);
        window.findChild<QPushButton*>("btnExecuta")->click();
        return window.findChild<QLabel*>("lblRecCount")->text();
    };
    run("CREATE TABLE Posturi (Cod INTEGER, Nume VARCHAR(20))");
    run("INSERT INTO Posturi VALUES (1, 'Debitare'), (2, 'Sudură');");
    EXPECT_EQ(run("SELECT * FROM Posturi WHERE Cod > 0"), "2 records");
    TDBGrid& grid = *window.findChild<TDBGrid*>();
    // Two columns, then one: each run replaces the columns of the run before.
    EXPECT_EQ(grid.Columns().size(), 2u);
    EXPECT_EQ(run("SELECT Nume FROM Posturi WHERE Cod = 2"), "1 records");
    EXPECT_EQ(grid.Columns().size(), 1u);

    EXPECT_EQ(run("DELETE FROM Posturi WHERE Cod = 1"), "Instrucțiunea a fost executată.");
    // Asks the connection directly, to show that the DELETE took effect and wasn't just reported.
    EXPECT_EQ(connection->QueryValue("SELECT COUNT(*) FROM Posturi").toInt(), 1);

    // Nothing before this point may have raised a message, so the one checked below belongs to the
    // missing table.
    EXPECT_EQ(dialogs.TakeMessages(), "");
    EXPECT_EQ(run("SELECT * FROM Lipsa"), "...");
    // Case is ignored because PostgreSQL folds unquoted names to lower case.
    EXPECT_TRUE(dialogs.TakeMessages().contains("Lipsa", Qt::CaseInsensitive));
}

TEST(SqlWindow, FetchesALongListAsItIsScrolled) {
    const TTestDatabase database(TDialect::PostgreSql);
    const auto connection = database.Connect();
    TFormSQL window(*connection);
    window.show();
    window.SetStatement("SELECT n FROM generate_series(1, 100000) n");
    window.findChild<QPushButton*>("btnExecuta")->click();
    const QLabel& count = *window.findChild<QLabel*>("lblRecCount");
    // The window fetches 5000 rows at a time, and the plus says that more are waiting.
    EXPECT_EQ(count.text(), "5000+ records");

    TDBGrid& grid = *window.findChild<TDBGrid*>();
    grid.verticalScrollBar()->triggerAction(QScrollBar::SliderToMaximum);
    // Scrolling to the end brings just one more batch, 5000 + 5000, and the label may change a
    // little later.
    EXPECT_TRUE(Eventually([&] { return count.text() == "10000+ records"; }));
    // Ctrl+End goes to the very last row, so all rows must be fetched and the plus disappears.
    QTest::keyClick(&grid, Qt::Key_End, Qt::ControlModifier);
    EXPECT_EQ(count.text(), "100000 records");
    EXPECT_EQ(grid.DataSet()->Field(0).AsInteger(), 100'000);
}
