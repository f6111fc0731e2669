/*
 * Tests TWebGrid from both ends: the browser's messages go in through TFakeBrowser, and the tests
 * look at the data set behind the grid and at the states and "gridData" messages that come out.
 * The fixture shows one grid over 1000 sample rows. Changes made directly to the rows or columns
 * reach the browser only once the events have run, so most of them are followed by processEvents.
 * Several tests build a message first and send it after the rows have changed, to play a browser
 * that is late.
 */
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"
#include "platform/web/tests/fake_browser.h"
#include "platform/web/widgets/grid.h"
#include "platform/web/widgets/grid_columns.h"
#include "platform/web/widgets/inputs.h"

#include <gtest/gtest.h>

namespace {

// Row i holds the code "F" and i, and the last digit of i as its number: row 123 is "F123" with 3.
// Citit stays unset. First puts the current row back to F0, which tests that delete or edit
// without moving rely on.
struct TSampleRows : TClientDataSet {
    TSampleRows() {
        FieldDefs() = {{"Cod", TFieldKind::WideString, 4000},
                       {"Numar", TFieldKind::Int32},
                       {"Citit", TFieldKind::WideString, 1}};
        CreateDataSet();
        for (int i = 0; i < 1000; i++) {
            Append();
            FieldByName("Cod").SetValue(QString("F%1").arg(i));
            FieldByName("Numar").SetValue(i % 10);
            Post();
        }
        First();
    }
};

class Grid : public testing::Test {
protected:
    // Stamps the message with the grid version that the browser knows at this moment. One that is
    // built early and sent after a change therefore carries the old version.
    QJsonObject Message(const QString& type, QJsonObject details) {
        details["t"] = type;
        details["version"] = Browser.State("grid")["version"];
        return details;
    }
    /// The first cells of the rows that came last.
    QStringList Received() {
        // Take removes the message, so each call needs a new portion to have come; without one the
        // list is empty.
        QStringList cells;
        for (const QJsonValue& row : Browser.Take("gridData")["rows"].toArray())
            cells += row["cells"][0].toString();
        return cells;
    }

    TSampleRows Rows;
    TWebGrid* Table = nullptr;
    // The function runs while Browser is being made, so Rows and Table have to stand before it.
    // Were Table declared later, its initializer would set the pointer back to null.
    TFakeBrowser Browser{[this](TWebSession& session) {
        session.TranslateFieldName = [](const QString& name) { return "~" + name; };
        Table = &session.Show<TWebPage>("form").Add<TWebGrid>("grid");
        Table->SetDataSet(&Rows);
    }};
};

} // namespace

TEST_F(Grid, SendsRowsInPortions) {
    EXPECT_EQ(Browser.State("grid")["count"], 1000);
    EXPECT_EQ(Received().size(), 60);
    Browser.Send("grid", Message("gridFetch", {{"from", 500}, {"count", 2}}));
    EXPECT_EQ(Received(), (QStringList{"F500", "F501"}));
    Rows.SetFilter("Numar = 3");
    Rows.SetFiltered(true);
    QCoreApplication::processEvents();
    // The numbers 3, 13, 23 up to 993 are left, which makes 100 rows. The browser had last asked
    // for rows from 500 on, a place that no longer exists, and gets the last row instead.
    EXPECT_EQ(Browser.State("grid")["count"], 100);
    EXPECT_EQ(Received(), QStringList{"F993"}) << "the end of what is left";
}

TEST_F(Grid, SharesTheCurrentRow) {
    Rows.Locate("Cod", "F7");
    QCoreApplication::processEvents();
    EXPECT_EQ(Browser.State("grid")["current"], 7);
    int clicks = 0;
    Table->OnClick = [&] { clicks++; };
    Browser.Send("grid", Message("event", {{"event", "click"}, {"row", 3}}));
    EXPECT_EQ(Rows.FieldByName("Cod").AsString(), "F3");

    // Sends along what the cells showed, for row 5 "F5", "5" and an empty text, so that the row
    // can be found by its content when its place has changed.
    const auto late = [&](int row, const QString& code) {
        return Message("event", {{"event", "click"},
                                 {"row", row},
                                 {"cells", QJsonArray{code, QString::number(row % 10), ""}}});
    };
    const QJsonObject seen = late(5, "F5");
    const QJsonObject gone = late(3, "F3");
    // Deletes F3, which the click above made the current row. F5 moves from place 5 to place 4,
    // and the second late click means a row that is gone.
    Rows.Delete(); // the places that the browser knows are those of other rows now
    QCoreApplication::processEvents();
    Browser.Send("grid", seen);
    EXPECT_EQ(Rows.FieldByName("Cod").AsString(), "F5");
    EXPECT_EQ(Browser.State("grid")["current"], 4) << "the browser had marked another place";
    Browser.Send("grid", gone);
    EXPECT_EQ(Rows.FieldByName("Cod").AsString(), "F5");
    // The first click and the late one on F5 count; the one on the deleted row neither calls the
    // handler nor moves the current row.
    EXPECT_EQ(clicks, 2);
}

TEST_F(Grid, EditsCells) {
    Table->FindColumn("Numar")->Editable = true;
    Table->ShowColumns();
    QCoreApplication::processEvents();
    const auto edit = [&](int column, const QString& text) {
        Browser.Send("grid", Message("gridEdit", {{"row", 2}, {"column", column}, {"text", text}}));
        // Answers whether the row was left posted or given up, since an edit that stays open would
        // show as another state.
        return Rows.State() == TDataSetState::Browse;
    };
    EXPECT_TRUE(edit(1, "42"));
    EXPECT_EQ(Rows.RowAt(2).AsInt64(1), 42);
    EXPECT_TRUE(edit(1, "no number"));
    EXPECT_EQ(Browser.Log.size(), 1);
    const QJsonObject shown = Browser.Take("gridData");
    // The portion may start anywhere, so row 2 stands at 2 minus "from". It has to be sent
    // although the data didn't change, because the browser still shows the refused text.
    EXPECT_EQ(shown["rows"][2 - shown["from"].toInt()]["cells"][1], "42") << "told again";
    EXPECT_TRUE(edit(0, "forged")) << "a column that can't be edited";
    EXPECT_EQ(Rows.RowAt(2).AsString(0), "F2");
}

TEST_F(Grid, LateEditsFindTheirRowWhateverBecameOfTheFirst) {
    Table->FindColumn("Cod")->Editable = Table->FindColumn("Numar")->Editable = true;
    const auto late = [&](int column, const char* text, const QJsonValue& number) {
        return Message("gridEdit", {{"row", 2},
                                    {"column", column},
                                    {"text", text},
                                    {"cells", QJsonArray{"F2", number, ""}}});
    };
    const QJsonObject first = late(1, "07", "2");
    // Null stands for a cell whose content the browser can't vouch for: once the first edit has
    // turned 2 into 7, a comparison with the old number would miss the row.
    const QJsonObject second = late(0, "F2a", QJsonValue::Null); // the number was edited
    Rows.Delete();                                               // F0
    QCoreApplication::processEvents();
    Browser.Send("grid", first);
    Browser.Send("grid", second);
    // With F0 deleted, F2 has moved from place 2 to place 1, and both edits must land there.
    EXPECT_EQ(Rows.RowAt(1).AsInt64(1), 7);
    EXPECT_EQ(Rows.RowAt(1).AsString(0), "F2a");
}

TEST_F(Grid, CutsLongTextsOnlyWhereNobodyEditsThem) {
    Rows.Edit();
    Rows.FieldByName("Cod").SetValue(QString(2500, 'x'));
    Rows.Post();
    QCoreApplication::processEvents();
    // Of the 2500 characters 2001 arrive. Once the column can be edited, the whole text has to
    // come, or posting the cell would store the shortened one.
    EXPECT_EQ(Received()[0].size(), 2001);
    Table->FindColumn("Cod")->Editable = true;
    Table->ShowColumns();
    QCoreApplication::processEvents();
    EXPECT_EQ(Received()[0].size(), 2500);
}

TEST_F(Grid, PostsWhatStandsInACellWhenAsked) {
    Table->FindColumn("Cod")->Editable = true;
    const auto send = [&](const QString& type, const QString& text) {
        Browser.Send("grid", Message(type, {{"row", 2}, {"column", 0}, {"text", text}}));
    };
    const auto posted = [&] {
        Table->PostTyped();
        QCoreApplication::processEvents();
        return Rows.RowAt(2).AsString(0);
    };
    send("gridTyping", "given up");
    // A message without a row and a text takes back what was typed, so PostTyped finds nothing to
    // write.
    Browser.Send("grid", Message("gridTyping", {}));
    EXPECT_EQ(posted(), "F2");
    send("gridTyping", "typed");
    EXPECT_EQ(Rows.RowAt(2).AsString(0), "F2");
    EXPECT_EQ(posted(), "typed");
    // The finished edit replaces the typing before it; PostTyped must not write "ent" over
    // "entered".
    send("gridTyping", "ent");
    send("gridEdit", "entered");
    EXPECT_EQ(posted(), "entered");
}

TEST_F(Grid, SurvivesColorsThatFail) {
    Table->CellColor = [](const TRowView&, const TField&) -> QColor { throw Exception("rosu"); };
    Table->ShowColumns();
    QCoreApplication::processEvents();
    // A single entry, although the function throws for whichever cell it is asked about.
    EXPECT_EQ(Browser.Log.size(), 1);
    EXPECT_EQ(Browser.Take("dialog")["kind"], "error");
}

TEST_F(Grid, OrdersByAColumnAndBack) {
    Table->FindColumn("Cod")->Sortable = true;
    const auto first = [&] {
        Browser.Send("grid", {{"t", "gridView"}, {"column", 0}, {"sort", true}});
        return Rows.RowAt(0).AsString(0);
    };
    EXPECT_EQ(first(), "F0");
    // Codes are ordered as text, where F999 still comes last: F1000 doesn't exist, and F99 sorts
    // before it.
    EXPECT_EQ(first(), "F999");
    EXPECT_EQ(first(), "F0");
}

TEST_F(Grid, ColumnsAreTranslatedAndRemembered) {
    // The list names columns to hide, and "NUMAR" finds the column Numar in spite of its capitals.
    // The titles come from the fixture's TranslateFieldName, which puts "~" before each name.
    IncarcaColoaneGrid(*Table, {"NUMAR"});
    EXPECT_EQ(Table->Columns()[0].Title, "~Cod");
    EXPECT_EQ(Rows.FieldByName("Cod").DisplayLabel(), "~Cod");
    EXPECT_EQ(Table->Columns()[2].Kind, TWebColumn::TKind::Check);
    EXPECT_FALSE(Table->Columns()[1].Visible);

    Browser.Send("grid", {{"t", "gridView"}, {"column", 0}, {"hidden", true}});
    SalveazaColoaneGrid(*Table);
    // The cookie is named after the page and the grid, and holds one entry for each column, with 0
    // for hidden and 1 for visible.
    EXPECT_EQ(Browser.Session().Cookie("form_grid"), "Col.Cod.V=0|Col.Numar.V=0|Col.Citit.V=1|");

    // Entries of columns that are gone say nothing, and columns without an entry stay.
    Browser.Session().SetCookie("dbgTabel2", "Col.Vechi.V=0|Col.Cod.V=1|Col.Citit.V=|");
    IncarcaColoaneGrid(*Table, {}, "dbgTabel2");
    // Cod, hidden above, returns by its V=1; the empty value of Citit changes nothing.
    EXPECT_TRUE(Table->Columns()[0].Visible);
    EXPECT_FALSE(Table->Columns()[1].Visible);
    EXPECT_TRUE(Table->Columns()[2].Visible);

    Rows.Close();
    SalveazaColoaneGrid(*Table, "dbgTabel2");
    EXPECT_EQ(Browser.Session().Cookie("dbgTabel2").left(10), "Col.Vechi.") << "left alone";
}

TEST_F(Grid, FieldsShowAndWriteTheCurrentRow) {
    auto& edit = Table->Parent()->Add<TWebEdit>("edit");
    edit.ShowField(Rows, "Numar");
    // Record numbers count from 1 and RowAt from 0, so record 4 is row 3, whose number is 3.
    Rows.SetRecNo(4);
    QCoreApplication::processEvents();
    EXPECT_EQ(Browser.State("edit")["text"], "3");
    Browser.Event("edit", "change", {{"text", "8"}});
    EXPECT_EQ(Rows.RowAt(3).AsInt64(1), 8);
    EXPECT_EQ(Rows.State(), TDataSetState::Browse);
    Browser.Event("edit", "change", {{"text", "opt"}});
    // The fake browser doesn't note what it sends itself, so this 8 was told by the session.
    EXPECT_EQ(Browser.State("edit")["text"], "8");

    Rows.Append();
    Browser.Event("edit", "change", {{"text", "5"}});
    EXPECT_EQ(Rows.State(), TDataSetState::Insert) << "a new row waits for its other fields";
    Rows.Close();
    QCoreApplication::processEvents();
    EXPECT_EQ(Browser.State("edit")["text"], "");
    EXPECT_EQ(Browser.State("edit")["noRow"], true);
}
