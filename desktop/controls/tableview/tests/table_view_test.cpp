/*
 * Tests the table view as a user meets it, with clicks, keys and menus on a small table, and
 * checks the summary texts directly. What is seen is compared as a string of one character for
 * each line, which shows order, grouping and closed groups at once. The expected strings rest on
 * the four rows that the fixture adds, so changing those rows changes nearly all of them.
 */
#include "desktop/controls/tableview/internal/summary.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"

#include <QContextMenuEvent>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QTest>

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// Lets tests see the lines.
class TSeenView : public TTableView {
public:
    /// The code of each line's row, "-" for a line of an open group.
    QString Lines() const {
        QString lines;
        for (int i = 0; i < LineCount(); ++i)
            lines += RowOfLine(i) < 0 ? "-" : DataSet()->RowAt(RowOfLine(i)).AsString(0);
        return lines;
    }
    using TTableView::LineOfRow;
};

// A shown view of four rows: a is Nuc 5, b is Alb 2, c is Nuc 1 and d is Alb 9. By name Alb stands
// before Nuc, but its sum of 11 is greater than the 6 of Nuc.
class TableView : public testing::Test {
protected:
    TableView() {
        using enum TFieldKind;
        FTable.FieldDefs() = {{"Cod", WideString, 5}, {"Culoare", WideString, 10}, {"Nr", Int32}};
        FTable.CreateDataSet();
        for (const auto& [code, colour, number] :
             {std::tuple("a", "Nuc", 5), {"b", "Alb", 2}, {"c", "Nuc", 1}, {"d", "Alb", 9}}) {
            FTable.Append();
            FTable.Field(0).SetValue(code);
            FTable.Field(1).SetValue(colour);
            FTable.Field(2).SetValue(number);
            FTable.Post();
        }
        // Appending leaves d current. SummariesFollowTheirFormat edits the current row and counts
        // on its being a.
        FTable.First();
        FView.resize(500, 400);
        FView.SetDataSet(&FTable);
        FView.show();
    }
    void ClickTitle(int column, Qt::KeyboardModifiers modifiers = {}) {
        QTest::mouseClick(FView.viewport(), Qt::LeftButton, modifiers,
                          FView.TitleRectangle(column).center());
    }
    // Opens the menu of a title as a right click would. The view shows it without waiting, so it
    // is already the active popup when the event has been sent. The reference is good until the
    // menu closes, since it then deletes itself.
    QMenu& TitleMenu(int column) {
        QContextMenuEvent event(QContextMenuEvent::Mouse, FView.TitleRectangle(column).center(),
                                {});
        QApplication::sendEvent(FView.viewport(), &event);
        return *qobject_cast<QMenu*>(QApplication::activePopupWidget());
    }

    // The table is declared first so that it outlives the view that points to it.
    TClientDataSet FTable;
    TSeenView FView;
};

} // namespace

TEST_F(TableView, TitlesOrderUpDownAndNotAtAll) {
    ClickTitle(2);
    EXPECT_EQ(FView.Lines(), "cbad");
    ClickTitle(2);
    EXPECT_EQ(FView.Lines(), "dabc");
    ClickTitle(2);
    EXPECT_EQ(FView.Lines(), "abcd");
    // A plain click orders by colour, and one with Ctrl adds the number within it: Alb with 2 and
    // 9, then Nuc with 1 and 5.
    ClickTitle(1);
    ClickTitle(2, Qt::ControlModifier);
    EXPECT_EQ(FView.Lines(), "bdca");
}

TEST_F(TableView, GroupsAreClosedAndOpenedAndKeysPassOverThem) {
    FView.SetOptions({.GroupFooters = true});
    // The name is in lower case on purpose: views are found in any letter case.
    FView.SetColumnView("culoare", {.GroupIndex = 0});
    FView.SetColumnView("Nr", {.SortIndex = 0, .Descending = true});
    // Read it as the name of Alb, d with 9, b with 2, the footer, and then the same for Nuc.
    EXPECT_EQ(FView.Lines(), "-db--ac-");
    FTable.First();
    QTest::keyClick(&FView, Qt::Key_Minus);
    // The closed group is a single line without a footer. It stands for its first row, so it reads
    // "d", and row 1, which is b, is found on that line too.
    EXPECT_EQ(FView.Lines(), "d-ac-");
    EXPECT_EQ(FView.LineOfRow(1), 0);
    // Down passes over the hidden b and the name of Nuc to reach a; Up returns to d, the first row
    // of the closed group.
    QTest::keyClick(&FView, Qt::Key_Down);
    EXPECT_EQ(FTable.Field(0).AsString(), "a");
    QTest::keyClick(&FView, Qt::Key_Up);
    EXPECT_EQ(FTable.Field(0).AsString(), "d");
    QTest::keyClick(&FView, Qt::Key_Plus);
    EXPECT_EQ(FView.Lines(), "-db--ac-");
    // These two calls expect nothing but that painting gets through, first with groups and then
    // with the data closed.
    FView.grab();
    FTable.Close();
    FView.grab();
}

TEST_F(TableView, GroupsNestAndFollowChangedRows) {
    FView.SetColumnView("Culoare", {.GroupIndex = 0});
    FView.SetColumnView("Nr", {.GroupIndex = 1});
    // Two names come before b, one for Alb and one for 2, while d needs just a new name for 9.
    EXPECT_EQ(FView.Lines(), "--b-d--c-a");
    FTable.Locate("Cod", "c");
    FTable.Edit();
    FTable.Field(2).SetValue(5);
    FTable.Post();
    // With 5 in both a and c, the inner groups of Nuc become one, and a stays before c as in the
    // table.
    EXPECT_EQ(FView.Lines(), "--b-d--ac");
}

TEST_F(TableView, GroupsCanStandInTheOrderOfASummary) {
    FView.SetColumnView("Culoare", {.GroupIndex = 0});
    FView.SetColumnView("Nr", {.GroupRow = TSummaryKind::Sum, .SortByGroupSummary = true});
    // The sum of Nuc is 6 and that of Alb 11, so Nuc comes first.
    EXPECT_EQ(FView.Lines(), "-ac-bd");
    FTable.Locate("Cod", "c");
    QTest::keyClick(&FView, Qt::Key_Down);
    EXPECT_EQ(FTable.Field(0).AsString(), "b");
    // A click on the grouped column's title brings back the order by name.
    ClickTitle(1);
    EXPECT_EQ(FView.Lines(), "-bd-ac");
}

TEST_F(TableView, AFilterIsTypedInATitlesMenuAndIsSeenUntilItIsEnded) {
    // The box is turned off, yet it must appear while a filter is on, because its button is what
    // ends the filter.
    FView.SetOptions({.GroupByBox = false});
    auto* search = TitleMenu(1).findChild<QLineEdit*>();
    QTest::keyClicks(search, "nU");
    QTest::keyClick(search, Qt::Key_Return);
    EXPECT_EQ(FView.Lines(), "ac");
    auto* end = FView.findChild<QPushButton*>();
    ASSERT_TRUE(Eventually([&] { return end->isVisible(); }));
    end->click();
    EXPECT_TRUE(Eventually([&] { return FView.Lines() == "abcd"; }));
}

TEST_F(TableView, ColumnsAreHiddenInATitlesMenuButNeverTheLast) {
    for (const int column : {0, 1, 2}) {
        // The menu is opened on column 2, whose title stays visible throughout. The submenu of
        // columns is the last one added, and its actions stand in the order of the columns.
        QMenu& menu = TitleMenu(2);
        menu.findChildren<QMenu*>().last()->actions()[column]->trigger();
        menu.close();
        EXPECT_EQ(FView.Columns()[size_t(column)].Visible, column == 2);
    }
}

TEST_F(TableView, SummariesFollowTheirFormat) {
    // The default locale belongs to the whole process, so it is put back for the other tests.
    const QLocale before;
    QLocale::setDefault(QLocale::Romanian);
    FTable.Edit();
    // The numbers are now 49990, 2, 1 and 9; their sum of 50002 divided by 4 gives 12500.5.
    FTable.Field(2).SetValue(49'990);
    FTable.Post();
    for (const auto& [format, text] : {std::pair("", "12500,50"),
                                       {"0.000", "12500,500"},
                                       {"#,##0.## h", "12.500,5 h"},
                                       {"'Medie:' 0.0", "Medie: 12500,5"}})
        EXPECT_EQ(SummaryText(FTable, FTable.Field(2), TSummaryKind::Average, 0, 4, format), text);
    QLocale::setDefault(before);
}

TEST_F(TableView, SumsUp) {
    const TField& number = FTable.FieldByName("Nr");
    const auto summary = [&](TSummaryKind kind) { return SummaryText(FTable, number, kind, 0, 4); };
    EXPECT_THAT((QStringList{summary(TSummaryKind::Sum), summary(TSummaryKind::Min),
                             summary(TSummaryKind::Max), summary(TSummaryKind::Count)}),
                ElementsAre("17", "1", "9", "4"));
    // A range without rows has no greatest value, and its text is empty.
    EXPECT_EQ(SummaryText(FTable, number, TSummaryKind::Max, 0, 0), "");
}
