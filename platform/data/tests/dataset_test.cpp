#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// Articles with a code and a length.
class DataSet : public testing::Test {
protected:
    DataSet() {
        FTable.FieldDefs() = {{"Cod", TFieldKind::WideString, 20}, {"Lungime", TFieldKind::Int32}};
        FTable.CreateDataSet();
    }

    void Add(const QString& code, const QVariant& length = {}) {
        FTable.Append();
        FTable.FieldByName("Cod").SetValue(code);
        FTable.FieldByName("Lungime").SetValue(length);
        FTable.Post();
    }

    static QStringList Codes(TDataSet& table) {
        QStringList codes;
        for (table.First(); !table.Eof(); table.Next())
            codes += table.FieldByName("Cod").AsString();
        return codes;
    }

    QString Current() const { return FTable.FieldByName("cod").AsString(); }

    TClientDataSet FTable;
};

} // namespace

TEST_F(DataSet, WalksToBothEndsAndStaysOnTheNearestRow) {
    EXPECT_TRUE(FTable.Bof() && FTable.Eof() && FTable.IsEmpty());
    EXPECT_TRUE(FTable.FieldByName("Cod").IsNull());
    for (const char* code : {"a", "b", "c"})
        Add(code);
    EXPECT_THAT(Codes(FTable), ElementsAre("a", "b", "c"));
    EXPECT_EQ(Current(), "c");
    FTable.First();
    EXPECT_EQ(FTable.MoveBy(5), 2);
    EXPECT_TRUE(FTable.Eof());
    FTable.Prior();
    EXPECT_FALSE(FTable.Eof());
    EXPECT_EQ(FTable.RecNo(), 2);
}

TEST_F(DataSet, RowsThatComeToAnEmptyOneCanBeWalked) {
    TClientDataSet clone;
    clone.CloneCursor(FTable);
    Add("a");
    EXPECT_FALSE(clone.Eof());
    EXPECT_EQ(clone.FieldByName("Cod").AsString(), "a");
}

TEST_F(DataSet, DeletingGoesToTheNextRowAlsoWhileFilteredAndOrdered) {
    for (int i = 0; i < 6; ++i)
        Add(QString("p%1").arg(i), i);
    FTable.SetIndexFieldNames("Lungime DESC");
    FTable.SetFilterFunction([](const TRowView& row) { return row.AsInt64(1) != 3; });
    FTable.SetFiltered(true);
    EXPECT_EQ(Current(), "p5");
    FTable.Locate("Cod", "p4");
    FTable.Delete();
    EXPECT_EQ(Current(), "p2");
    FTable.Last();
    FTable.Delete();
    EXPECT_EQ(Current(), "p1");
    EXPECT_TRUE(FTable.Eof());
    EXPECT_THAT(Codes(FTable), ElementsAre("p5", "p2", "p1"));
}

TEST_F(DataSet, APostedRowThatNoLongerPassesTheFilterGoes) {
    for (int i = 0; i < 4; ++i)
        Add(QString("p%1").arg(i), i);
    FTable.SetFilterFunction([](const TRowView& row) { return row.AsInt64(1) < 10; });
    FTable.SetFiltered(true);
    FTable.SetRecNo(2);
    FTable.Edit();
    FTable.FieldByName("Lungime").SetValue(10);
    FTable.Post();
    EXPECT_EQ(Current(), "p2");
    FTable.SetFiltered(false);
    EXPECT_EQ(FTable.RecordCount(), 4);
}

TEST_F(DataSet, InsertingWithoutAnOrderKeepsThePlaceAlsoInTheSavedTable) {
    Add("a");
    Add("c");
    for (int i = 0; i < 70; ++i) { // so often that the places between a and c run out
        FTable.Locate("Cod", "c");
        FTable.Insert();
        EXPECT_EQ(FTable.RowCount(), FTable.RecordCount() + 1);
        FTable.FieldByName("Cod").SetValue(QString("b%1").arg(i, 2, 10, QChar('0')));
        FTable.Post();
    }
    QStringList codes = Codes(FTable);
    EXPECT_TRUE(std::is_sorted(codes.begin(), codes.end()));
    TClientDataSet copy;
    copy.LoadFromBytes(FTable.SaveToBytes());
    EXPECT_EQ(Codes(copy), codes);
}

TEST_F(DataSet, MovingPostsAChangedRowAndDropsAnUnchangedOne) {
    Add("a");
    FTable.Append();
    FTable.First();
    EXPECT_EQ(FTable.RecordCount(), 1);
    FTable.Append();
    FTable.FieldByName("Cod").SetValue("b");
    FTable.First();
    EXPECT_EQ(FTable.RecordCount(), 2);
    FTable.Edit();
    FTable.FieldByName("Cod").SetValue("x");
    FTable.Cancel();
    EXPECT_EQ(Current(), "a");
}

TEST_F(DataSet, ACopiedRowFitsTheColumnsOfItsNewTable) {
    Add("a long code", 70000);
    Add("b");
    FTable.AppendCopyOf(FTable.RowAt(0));
    EXPECT_EQ(FTable.State(), TDataSetState::Insert);
    FTable.Post();
    EXPECT_THAT(Codes(FTable), ElementsAre("a long code", "b", "a long code"));

    TClientDataSet other;
    other.FieldDefs() = {{"Cod", TFieldKind::String, 6},
                         {"Lungime", TFieldKind::Float},
                         {"More", TFieldKind::Int32}};
    other.CreateDataSet();
    other.OnNewRecord = [](TDataSet& table) { table.FieldByName("Lungime").SetValue(1.5); };
    for (const auto& [row, code, length] : {std::tuple(0, "a long", 70000.0), {1, "b", 1.5}}) {
        other.AppendCopyOf(FTable.RowAt(row));
        other.Post();
        EXPECT_EQ(other.FieldByName("Cod").AsString(), code);
        EXPECT_EQ(other.FieldByName("Lungime").AsFloat(), length);
        EXPECT_TRUE(other.FieldByName("More").IsNull());
    }

    TClientDataSet narrow;
    narrow.FieldDefs() = {{"Cod", TFieldKind::WideString, 20}, {"Lungime", TFieldKind::Int16}};
    narrow.CreateDataSet();
    EXPECT_THROW(narrow.AppendCopyOf(FTable.RowAt(0)), EConvertError);
    narrow.Cancel();
    EXPECT_TRUE(narrow.IsEmpty());
}

TEST_F(DataSet, EventsComeInOrder) {
    QStringList events;
    const auto log = [&](const char* name) { return [&, name](TDataSet&) { events += name; }; };
    FTable.BeforeInsert = log("BeforeInsert");
    FTable.OnNewRecord = log("OnNewRecord");
    FTable.AfterInsert = log("AfterInsert");
    FTable.BeforeEdit = log("BeforeEdit");
    FTable.BeforePost = log("BeforePost");
    FTable.AfterPost = log("AfterPost");
    FTable.AfterCancel = log("AfterCancel");
    FTable.BeforeDelete = log("BeforeDelete");
    FTable.AfterDelete = log("AfterDelete");
    FTable.BeforeScroll = log("BeforeScroll");
    FTable.AfterScroll = log("AfterScroll");
    Add("a");
    EXPECT_THAT(events, ElementsAre("BeforeInsert", "BeforeScroll", "OnNewRecord", "AfterInsert",
                                    "AfterScroll", "BeforePost", "AfterPost"));
    events.clear();
    FTable.Edit();
    FTable.Cancel();
    FTable.Delete();
    EXPECT_THAT(events, ElementsAre("BeforeEdit", "AfterCancel", "BeforeDelete", "BeforeScroll",
                                    "AfterDelete", "AfterScroll"));
}

TEST_F(DataSet, AnErrorInAnEventLeavesTheDataSetUsable) {
    Add("a");
    const auto fail = [](TDataSet&) { throw Exception("no"); };
    FTable.OnNewRecord = fail;
    EXPECT_THROW(FTable.Append(), Exception);
    EXPECT_EQ(FTable.State(), TDataSetState::Browse);
    FTable.OnNewRecord = nullptr;

    FTable.BeforePost = fail;
    FTable.Edit();
    FTable.FieldByName("Cod").SetValue("b");
    EXPECT_THROW(FTable.Post(), Exception);
    EXPECT_EQ(FTable.State(), TDataSetState::Edit);
    EXPECT_EQ(Current(), "b");
    FTable.BeforePost = nullptr;
    FTable.Post();

    FTable.SetFilterFunction([](const TRowView& row) {
        return row.AsString(0) == "wrong" ? throw Exception("no") : true;
    });
    FTable.SetFiltered(true);
    EXPECT_THROW(Add("wrong"), Exception);
    EXPECT_EQ(FTable.State(), TDataSetState::Browse);
    FTable.SetFiltered(false);
    EXPECT_THAT(Codes(FTable), ElementsAre("b", "wrong"));
}

TEST_F(DataSet, LocatesByOneOrSeveralFieldsExactlyOrNot) {
    Add("Toc", 1);
    Add("toc", 2);
    Add("Tocul", 3);
    Add("", 4);
    Add("", 5);
    const struct {
        QString Fields;
        QVariantList Values;
        TLocateOptions Options;
        int RecNo; ///< 0: not found
    } cases[] = {
        {"Cod", {"toc"}, {}, 2},
        {"COD", {"TOC"}, {}, 0},
        {"Cod", {"TOC"}, TLocateOption::CaseInsensitive, 1},
        {"Cod", {"Tocu"}, TLocateOption::PartialKey, 3},
        {"Cod; Lungime", {"Toc", 2}, {}, 0},
        {"Cod;Lungime", {"TOC", 2}, TLocateOption::CaseInsensitive, 2},
        {"Lungime;Cod", {5, QVariant()}, {}, 5}, // a null text is an empty one
        {"Lungime", {"three"}, {}, 0},
        {"Lungime", {2.5}, {}, 0},
    };
    for (const char* order : {"", "Cod", "Cod;Lungime"}) {
        for (const auto& [fields, values, options, recNo] : cases) {
            FTable.SetIndexFieldNames(order);
            FTable.First();
            const int length = FTable.Locate(fields, values, options)
                                   ? FTable.FieldByName("Lungime").AsInteger()
                                   : 0;
            EXPECT_EQ(length, recNo) << fields.toStdString() << " ordered by " << order;
        }
    }
    EXPECT_THROW(FTable.Locate("Missing", 1), EDatabaseError);
}

TEST_F(DataSet, BookmarksStayOnTheirRow) {
    Add("a");
    Add("b");
    const TBookmark bookmark = FTable.Bookmark();
    FTable.SetIndexFieldNames("Cod DESC");
    FTable.Last();
    FTable.GotoBookmark(bookmark);
    EXPECT_EQ(Current(), "b");
    FTable.Delete();
    EXPECT_FALSE(FTable.BookmarkValid(bookmark));
    EXPECT_THROW(FTable.GotoBookmark(bookmark), EDatabaseError);
}

TEST_F(DataSet, TellsSubscribersOnceAfterControlsWereDisabled) {
    int notices = 0;
    TSubscription subscription = FTable.Subscribe([&](TDataSetNotice) { ++notices; });
    {
        const TControlsDisabler disabler(FTable);
        for (int i = 0; i < 100; ++i)
            Add("a");
        EXPECT_EQ(notices, 0);
    }
    EXPECT_GT(notices, 0);
    EXPECT_LT(notices, 6);
    subscription = {};
    notices = 0;
    FTable.First();
    EXPECT_EQ(notices, 0);
}

TEST_F(DataSet, RefusesValuesThatDoNotFitAndRowsWithoutRequiredOnes) {
    FTable.FieldDefs()[1].Required = true;
    FTable.CreateDataSet();
    FTable.Append();
    TField& length = FTable.FieldByName("Lungime");
    EXPECT_THROW(length.SetValue("long"), EConvertError);
    EXPECT_THROW(length.SetValue(3e10), EConvertError);
    EXPECT_THROW(FTable.Post(), EDatabaseError);
    length.SetValue(2.5); // halves go to the even neighbour
    FTable.FieldByName("Cod").SetValue(QString(30, 'x'));
    FTable.Post();
    EXPECT_EQ(length.AsInteger(), 2);
    EXPECT_EQ(Current(), QString(20, 'x'));
    EXPECT_THROW(length.SetValue(1), EDatabaseError);
}

TEST_F(DataSet, CalculatedFieldsFollowTheRowTheyStandIn) {
    TFieldDef twice{"Dublu", TFieldKind::Int32};
    twice.Calculate = [](const TRowView& row) { return row.AsInt64(1) * 2; };
    FTable.AddCalculatedField(twice);
    FTable.CreateDataSet();
    Add("a", 4);
    EXPECT_EQ(FTable.FieldByName("Dublu").AsInteger(), 8);
    FTable.Edit();
    FTable.FieldByName("Lungime").SetValue(5);
    EXPECT_EQ(FTable.FieldByName("Dublu").AsInteger(), 10);
    TClientDataSet copy;
    copy.LoadFromBytes(FTable.SaveToBytes());
    EXPECT_EQ(copy.FindField("Dublu"), nullptr);
}

TEST_F(DataSet, BookmarksOfOtherRowsPassOverTheOneBeingEntered) {
    for (const char* code : {"a", "b"})
        Add(code);
    FTable.Insert();
    ASSERT_EQ(FTable.RecNo(), 2);
    EXPECT_FALSE(FTable.BookmarkAt(1).IsValid());
    FTable.GotoBookmark(FTable.BookmarkAt(2));
    EXPECT_EQ(Current(), "b");
}

TEST(DataSetSubscription, TellsThatTheDataSetGoes) {
    auto table = std::make_unique<TClientDataSet>();
    std::vector<TDataSetNotice> notices;
    const TSubscription subscription =
        table->Subscribe([&](TDataSetNotice notice) { notices.push_back(notice); });
    table->DisableControls();
    table.reset();
    EXPECT_THAT(notices, ElementsAre(TDataSetNotice::Destroyed));
}
