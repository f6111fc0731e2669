/*
 * Tests the log and the refused orders through the window. Rows are put straight into the
 * database, then the grid is filtered, refreshed or typed into, and what is shown or stored is
 * compared. A message that a test does not take itself makes it fail in TearDown.
 */
#include "apps/admin/main_window/tests/korbel.h"
#include "desktop/controls/filter/grid_filter.h"
#include "foundation/schema/period_names.h"
#include "tracking/schema/upgrade.h"

#include <QApplication>
#include <QComboBox>
#include <QLineEdit>
#include <QTest>

namespace {

class KorbelLists : public TKorbelTest {
protected:
    void TearDown() override { EXPECT_EQ(Dialogs.TakeMessages(), ""); }

    void Log(int yearsAgo, const QString& user) {
        const QDateTime time = Connection.DataDePeServer().addYears(-yearsAgo);
        // The period has to exist before the insert. A negative yearsAgo lies ahead, so Log(-1,
        // "Ion") writes into next year.
        EnsureTrackingPeriod(Db, Connection.Address.Database, time.date());
        Db.Execute("INSERT INTO " + YearlyName(Names.Log, time.date().year()) +
                       " (Data, Utilizator) VALUES (:1, :2)",
                   {time, user});
    }
};
ON_ALL_SERVERS(KorbelLists);

TEST_P(KorbelLists, TheServerFiltersTheLogOfTheYearThatIsChosen) {
    for (const char* user : {"D'Ana", "Ion", "Dan", "Ion"})
        Log(0, user);
    Log(1, "Dan d'an");
    Log(1, "Ion");
    // Nothing was logged two years ago; the list of years stops at that gap, hence the count of 2
    // below.
    Log(3, "behind a gap");
    ASSERT_TRUE(Start());
    auto& log = Find<TDBGridFilter>("dbgfLog");
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "Ion,Dan,Ion,D'Ana");

    log.SetNrArticoleMax(2);
    Click("btnRefreshLog");
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "Ion,Dan");
    for (QLineEdit* edit : log.findChildren<QLineEdit*>()) {
        // Finds the field of the limit by the 2 set above; 0 then brings back all four rows.
        if (edit->text() != "2")
            continue;
        edit->setText("0");
        QTest::keyClick(edit, Qt::Key_Return);
    }
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "Ion,Dan,Ion,D'Ana");
    log.Focus_edtCondJ("Utilizator");
    // Matches "D'Ana" in spite of the small letters, but not "Dan"; the quote must arrive as plain
    // text.
    QTest::keyClicks(Window->focusWidget(), "d'a");
    Press(Qt::Key_Return);
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "D'Ana");

    // PostgreSQL refuses a number that is too large, and the fields go on working.
    log.Focus_edtCondJ("CodUnicOferta");
    QTest::keyClicks(Window->focusWidget(), "99999999999");
    Press(Qt::Key_Return);
    EXPECT_EQ(Dialogs.TakeMessages().isEmpty(), GetParam() == TDialect::MySql);
    // One Backspace for each of the 11 digits.
    for (int i = 0; i < 11; ++i)
        Press(Qt::Key_Backspace);
    Press(Qt::Key_Return);
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "D'Ana");

    auto& years = Find<QComboBox>("cbxAnLog");
    ASSERT_EQ(years.count(), 2);
    QTest::keyClick(&years, Qt::Key_Down);
    // The condition still holds in the other year, so its "Ion" stays out.
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "Dan d'an");
}

TEST_P(KorbelLists, TheLogGoesOnIntoANewYearWhileKorbelIsOpen) {
    Log(0, "Ana");
    ASSERT_TRUE(Start());
    auto& log = Find<TDBGridFilter>("dbgfLog");
    auto& years = Find<QComboBox>("cbxAnLog");
    const int year = Connection.DataDePeServer().date().year();
    // This is the window's connection; the test's own keeps its date, so Log(-1, "Ion") below
    // falls into the same new year.
    SetServerClock(dynamic_cast<TQuery&>(*log.CDS()).Connection(),
                   QDate(year + 1, 1, 4).startOfDay());
    Click("btnRefreshLog");
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "Ana") << "nobody has worked in the new year";

    Log(-1, "Ion");
    Click("btnRefreshLog");
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "Ion");
    QTest::keyClick(&years, Qt::Key_Down);
    EXPECT_EQ(Shown(log.DBGrid(), "Utilizator"), "Ana");
    Click("btnRefreshLog");
    // Once the user has gone back to the old year, a refresh does not jump to the new one.
    EXPECT_EQ(years.currentText(), QString::number(year));
}

TEST_P(KorbelLists, RefusedOrdersAreSentAgainWhenTheirStateIsSetBack) {
    Db.Execute(
        "INSERT INTO " + Names.IDUnicOferta +
        " (IDUnicOferta, StareExport) VALUES ('A', 500), ('B', 200), ('C', 500), ('D', 500)");
    const QString states =
        "SELECT StareExport FROM " + Names.IDUnicOferta + " ORDER BY IDUnicOferta";
    ASSERT_TRUE(Start());
    Click("btnErrExportWndCode");
    auto& orders = Find<TDBGridFilter>("dbgfErrExportWndCode");
    TDBGrid& grid = orders.DBGrid();
    EXPECT_EQ(Shown(grid, "IDUnicOferta"), "A,C,D");
    Type(grid, "IDUnicOferta", "Z"); // can't be changed
    Type(grid, "StareExport", "0");
    // F12 leaves the next listed row, C, at 0 as well, while D keeps 500. B stood at 200 and was
    // not listed.
    Press(Qt::Key_F12);
    EXPECT_EQ(Stored(states), "0,200,0,500");
    Click("btnErrExportWndCode");
    EXPECT_EQ(Shown(grid, "IDUnicOferta"), "D");
    Type(grid, "StareExport", "0");
    QApplication::processEvents();
    EXPECT_EQ(Stored(states), "0,200,0,0") << "there is no other row to go to";
    Press(Qt::Key_F12); // in the last row
    EXPECT_EQ(Stored(states), "0,200,0,0");
}

} // namespace
