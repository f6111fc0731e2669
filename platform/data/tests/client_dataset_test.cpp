/*
 * Checks the client dataset through its public methods: order and search, clones and copies, the
 * log of changes, packed rows, structure, master and detail, and files. Tests with the fixture
 * start from four small rows, and some replace its fields or rows first. The larger tests make
 * many changes and compare the result with a simple walk or with values kept beside the table.
 * Expected orders are written out, so changing a row of the fixture affects many tests at once.
 */
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <QTemporaryDir>

#include <gmock/gmock.h>
#include <random>

using testing::ElementsAre;

namespace {

// Values go to the fields by position. When Post raises, the table is left in the insert state
// with this row.
void Add(TClientDataSet& table, const QVariantList& values) {
    table.Append();
    for (int i = 0; i < values.size(); ++i)
        table.Field(i).SetValue(values[i]);
    table.Post();
}

// Walks with the table's own cursor, so it shows the current order, filter and range, and leaves
// the cursor behind the last row.
QStringList Column(TDataSet& table, const QString& name) {
    QStringList texts;
    for (table.First(); !table.Eof(); table.Next())
        texts += table.FieldByName(name).AsString();
    return texts;
}

// Each code comes twice, and alb and Alb differ only in case, so that tests can tell a partial key
// from a full one and an exact match from a loose one.
class ClientDataSet : public testing::Test {
protected:
    ClientDataSet() {
        FTable.FieldDefs() = {{"Cod", TFieldKind::String, 20},
                              {"Culoare", TFieldKind::WideString, 20},
                              {"Pret", TFieldKind::Float}};
        FTable.CreateDataSet();
        Add(FTable, {"P2", "alb", 20});
        Add(FTable, {"P1", "Negru", 5.5});
        Add(FTable, {"P2", "Alb", 10});
        Add(FTable, {"P1", "stejar", 7});
    }

    TClientDataSet FTable;
};

} // namespace

TEST_F(ClientDataSet, FindsALeadingPartOfTheKeyInTheCurrentOrder) {
    // There is no current order yet, and a key is looked up in that.
    EXPECT_THROW(FTable.FindKey({"P2"}), EDatabaseError);
    // The last argument names the fields that run downwards: codes rise, and prices fall within
    // each code.
    FTable.AddIndex("Scump", "Cod;Pret", "Pret");
    FTable.SetIndexName("Scump");
    EXPECT_THAT(Column(FTable, "Pret"), ElementsAre("7", "5.5", "20", "10"));
    // One value for an index of two fields matches the first row of that code, here the one at 20.
    ASSERT_TRUE(FTable.FindKey({"P2"}));
    EXPECT_EQ(FTable.FieldByName("Pret").AsFloat(), 20);
    EXPECT_TRUE(FTable.FindKey({"P2", 10}));
    EXPECT_EQ(FTable.RecNo(), 4);
    // A value must match its whole field: P isn't a leading part of the key as P2 alone is. The
    // failed search leaves the cursor on row 4.
    EXPECT_FALSE(FTable.FindKey({"P"}));
    EXPECT_EQ(FTable.RecNo(), 4);
    // Prices fall within P1, so 6 would stand between 7 and 5.5, and the cursor goes to the row
    // behind that gap.
    FTable.FindNearest({"P1", 6});
    EXPECT_EQ(FTable.FieldByName("Pret").AsFloat(), 5.5);
    FTable.SetRange({"P1"}, {"P1"});
    EXPECT_EQ(FTable.RecordCount(), 2);
}

// Letters count first, then their accents, then case: Ăb stands between ab and b, and Șa before sb
// because a comes before b. A comes before a although it was added later, so the order of adding
// doesn't decide.
TEST_F(ClientDataSet, OrdersTextsAsReadersExpect) {
    FTable.EmptyDataSet();
    for (const char* text : {"z", "Șa", "b", "Ăb", "a", "sb", "A", "", "ab"})
        Add(FTable, {"", text, 0});
    FTable.SetIndexFieldNames("Culoare");
    EXPECT_THAT(Column(FTable, "Culoare"),
                ElementsAre("", "A", "a", "ab", "Ăb", "b", "Șa", "sb", "z"));
}

TEST(EightBitTexts, AreFoundByTheLettersThatTheyWereGiven) {
    TClientDataSet table;
    table.FieldDefs() = {{"Nume", TFieldKind::String, 20}};
    table.CreateDataSet();
    // The first name has an s with a cedilla, the second one with a comma below. The search must
    // find the second as it is typed here.
    for (const char* name : {"Uşor", "Ușă", "Zid"}) {
        table.Append();
        table.Field(0).SetValue(name);
        table.Post();
    }
    EXPECT_TRUE(table.Locate("Nume", QVariant("Ușă")));
    // Letters without their accents are other letters.
    EXPECT_FALSE(table.Locate("Nume", QVariant("Usa")));
    table.SetFiltered(true);
    // The comparison and the pattern go through the filter instead of Locate, and must treat the
    // letters in the same way.
    for (const char* filter : {"Nume = 'Ușă'", "Nume LIKE '%șă'"}) {
        table.SetFilter(filter);
        EXPECT_EQ(table.RecordCount(), 1) << filter;
    }
    table.SetFiltered(false);
    table.SetIndexFieldNames("Nume");
    EXPECT_TRUE(table.FindKey({"Ușă"}));
}

TEST(TextsAsValues, MeanTheSameWhereverTheProgramRuns) {
    TClientDataSet table;
    table.FieldDefs() = {{"Numar", TFieldKind::Float}, {"Data", TFieldKind::Date}};
    table.CreateDataSet();
    table.Append();
    // Holds the default locale of the process, which is put back at the end so that other tests
    // don't run under the last one set here.
    const QLocale before;
    for (const char* locale : {"C", "en_US", "de_DE", "ro_RO"}) {
        QLocale::setDefault(QLocale(locale));
        // Comma and point both mark the decimals under each locale: "1,234" is 1.234 even where a
        // comma would separate thousands.
        for (const auto& [text, number] :
             {std::pair("1,5", 1.5), {"1,234", 1.234}, {"1.25", 1.25}}) {
            table.Field(0).SetValue(text);
            EXPECT_EQ(table.Field(0).AsFloat(), number) << locale << ' ' << text;
        }
        // Day and month are both below 13, so a reader that swapped them would give 2 January
        // instead of failing.
        const QDate day(2024, 2, 1);
        // The text is written as the current locale writes dates, with the month first under en_US
        // and the day first under de_DE.
        table.Field(1).SetValue(day.toString(QLocale().dateFormat(QLocale::ShortFormat)));
        EXPECT_EQ(table.Field(1).Value(), day) << locale;
    }
    QLocale::setDefault(before);
}

// Makes 20000 changes in a sorted table while a filtered clone looks on, then checks that both are
// still in order and that the clone shows the right number of rows.
TEST_F(ClientDataSet, AnIndexFollowsEachChange) {
    FTable.EmptyDataSet();
    FTable.SetIndexFieldNames("Pret;Cod");
    TClientDataSet filtered;
    filtered.CloneCursor(FTable);
    filtered.SetFilterFunction([](const TRowView& row) { return row.AsInt64(2) % 3 != 0; });
    filtered.SetFiltered(true);
    quint32 random = 1;
    const auto next = [&](quint32 below) {
        // A fixed start gives the same changes in each run, so a failure can be repeated. The
        // product wraps at 32 bits, as this kind of generator needs; its lowest bits repeat soon
        // and are shifted away.
        random = random * 1664525 + 1013904223;
        return (random >> 8) % below;
    };
    for (int i = 0; i < 20000; ++i) {
        // Two steps in three add a row, and the third deletes or edits one, so the table keeps
        // growing. An empty table has no row to change.
        if (FTable.IsEmpty() || next(3)) {
            Add(FTable, {QString::number(next(100)), "", next(1000)});
            continue;
        }
        FTable.SetRecNo(int(next(quint32(FTable.RecordCount()))) + 1);
        if (next(2)) {
            FTable.Delete();
        } else {
            FTable.Edit();
            // The price leads the index, so the row must move to another place in it.
            FTable.FieldByName("Pret").SetValue(next(1000));
            FTable.Post();
        }
    }
    int seen = 0;
    // Lies below the lowest price, which is 0.
    double last = -1;
    for (FTable.First(); !FTable.Eof(); FTable.Next()) {
        const double price = FTable.FieldByName("Pret").AsFloat();
        EXPECT_LE(last, price);
        last = price;
        // Counts by the same rule as the clone's filter.
        seen += qint64(price) % 3 != 0;
    }
    EXPECT_EQ(filtered.RecordCount(), seen);
    for (int i = 1; i < filtered.RowCount(); ++i)
        ASSERT_LE(filtered.RowAt(i - 1).AsFloat(2), filtered.RowAt(i).AsFloat(2));
}

TEST_F(ClientDataSet, AUniqueIndexRefusesAKeyThatIsTaken) {
    // The index ignores case, and its key is then taken by P2 with alb and with Alb. Adding it
    // doesn't raise for rows that are already there; the check comes when a row is posted.
    FTable.AddIndex("Unic", "Cod;Culoare", {}, true, true);
    try {
        // Collides with P1 and Negru, from which it differs only in case.
        Add(FTable, {"p1", "NEGRU", 1});
        FAIL();
    } catch (const EDatabaseError& error) {
        EXPECT_EQ(error.Kind(), EDatabaseError::TKind::KeyViolation);
        EXPECT_EQ(error.Message(), "Key violation.");
    }
    // The refused row is still being inserted, so it can be corrected and posted again.
    EXPECT_EQ(FTable.State(), TDataSetState::Insert);
    FTable.FieldByName("Cod").SetValue("P3");
    FTable.Post();
    Add(FTable, {QVariant(), "", 1}); // rows without any key may be many
    // Null and empty texts are swapped against the row before; neither counts as a key. With the
    // corrected row that makes 4 + 1 + 2 = 7.
    Add(FTable, {"", QVariant(), 1});
    EXPECT_EQ(FTable.RecordCount(), 7);
}

TEST_F(ClientDataSet, CopiesShareNoEditsAndOutliveTheOriginal) {
    TClientDataSet edited, untouched;
    edited.OpenCopyOf(FTable);
    untouched.OpenCopyOf(FTable);
    Add(edited, {"P0", "gri", 1});
    // Must show up in neither copy, just as gri must stay out of the other one.
    Add(FTable, {"P3", "nuc", 2});
    // Neither may take over the order of the original now.
    edited.SetIndexFieldNames("Pret");
    untouched.SetIndexFieldNames("Pret");
    FTable.Close();
    // By price: 1, 5.5, 7, 10, 20. The original is closed by now, so the copies must hold their
    // rows themselves.
    EXPECT_THAT(Column(edited, "Culoare"), ElementsAre("gri", "Negru", "stejar", "Alb", "alb"));
    EXPECT_THAT(Column(untouched, "Culoare"), ElementsAre("Negru", "stejar", "Alb", "alb"));
}

// A message begins with the name of the table that the rows came from, though neither the clone
// nor the copy was given a name.
TEST_F(ClientDataSet, ErrorsOfClonesAndCopiesNameTheTable) {
    FTable.SetName("Prices");
    TClientDataSet clone, copy;
    clone.CloneCursor(FTable);
    copy.OpenCopyOf(FTable);
    for (const TClientDataSet* table : {&clone, &copy}) {
        try {
            table->FieldByName("Weight");
            // Unlike FAIL, this doesn't leave the test, so the second table is tried as well.
            ADD_FAILURE();
        } catch (const EDatabaseError& error) {
            EXPECT_EQ(error.Message(), "Prices: Field 'Weight' not found");
        }
    }
}

TEST_F(ClientDataSet, ClonesShareRowsButNotTheirPlace) {
    FTable.SetIndexFieldNames("Pret");
    TClientDataSet clone;
    clone.CloneCursor(FTable);
    EXPECT_EQ(clone.IndexFieldNames(), "Pret");
    // With true the clone doesn't take over the order: its rows come below as they were added.
    clone.CloneCursor(FTable, true);
    clone.Last();
    // The first row by price is Negru at 5.5, which stands second in the clone.
    FTable.First();
    FTable.Edit();
    FTable.FieldByName("Culoare").SetValue("maro");
    FTable.Post();
    EXPECT_THAT(Column(clone, "Culoare"), ElementsAre("alb", "maro", "Alb", "stejar"));

    clone.First(); // a row that the other one deletes while it is being edited here
    clone.Edit();
    clone.FieldByName("Cod").SetValue("x");
    // Upper and lower case differ here, so this finds alb at 20 and passes over Alb, which comes
    // earlier by price.
    FTable.Locate("Culoare", "alb");
    FTable.Delete();
    // The clone's edit ends without being posted, and its cursor stands on the row that followed.
    EXPECT_EQ(clone.State(), TDataSetState::Browse);
    EXPECT_EQ(clone.FieldByName("Culoare").AsString(), "maro");
    FTable.Close();
    // Closing one table leaves the shared rows to the other.
    EXPECT_EQ(clone.RecordCount(), 3);
}

TEST_F(ClientDataSet, ChangesCanBeUndoneUntilTheyAreMerged) {
    // The rows of the fixture were added one by one, and each counts as a change until the log is
    // merged.
    EXPECT_EQ(FTable.ChangeCount(), 4);
    FTable.MergeChangeLog();
    EXPECT_EQ(FTable.ChangeCount(), 0);
    const QByteArray before = FTable.SaveToBytes();
    FTable.First();
    FTable.Delete();
    // After the deletion the cursor is on the next row, so this edits another row than the one
    // deleted.
    FTable.Edit();
    FTable.FieldByName("Cod").SetValue("x");
    FTable.Post();
    Add(FTable, {"y", "", 0});
    Add(FTable, {"z", "", 0});
    FTable.Delete();
    // One row deleted, one edited and y added. The row z was added and deleted again, which leaves
    // no change.
    EXPECT_EQ(FTable.ChangeCount(), 3);
    FTable.CancelUpdates();
    EXPECT_EQ(FTable.SaveToBytes(), before);
    FTable.SetLogChanges(false);
    // Without a log the deletion isn't counted.
    FTable.Delete();
    EXPECT_EQ(FTable.ChangeCount(), 0);
}

// Deletes the second row, then in another round the third, and inserts a row at the front before
// undoing both. The new row shifts the numbers of the others, so a deleted row can't simply go
// back by its number. Comparing the bytes checks the order too.
TEST_F(ClientDataSet, DeletedRowsComeBackToTheirPlaces) {
    FTable.MergeChangeLog();
    const QByteArray before = FTable.SaveToBytes();
    for (int first = 1; first <= 2; ++first) {
        FTable.SetRecNo(first + 1);
        FTable.Delete();
        FTable.First();
        FTable.Insert();
        FTable.FieldByName("Cod").SetValue("new");
        FTable.Post();
        FTable.CancelUpdates();
        EXPECT_EQ(FTable.SaveToBytes(), before);
    }
}

TEST_F(ClientDataSet, LargeValuesThatChangeOftenLeaveTheOtherRowsAlone) {
    FTable.FieldDefs() = {{"Nr", TFieldKind::Int32}, {"Poza", TFieldKind::Blob}};
    FTable.CreateDataSet();
    // Length and content both follow from the row number, so bytes that came from another row
    // would show.
    for (int i = 0; i < 300; ++i)
        Add(FTable, {i, QByteArray(i, char(i))});
    // Makes the 300 rows the state that CancelUpdates returns to; otherwise undoing would take
    // them away.
    FTable.MergeChangeLog();
    FTable.SetRecNo(200);
    // The value in row 200 grows by 400000 bytes each time, up to 3200000, so each new one is too
    // long for the space of the last.
    for (int i = 1; i <= 8; ++i) {
        FTable.Edit();
        FTable.Field(1).SetValue(QByteArray(i * 400000, char(i)));
        FTable.Post();
    }
    EXPECT_EQ(FTable.Field(1).AsBytes(), QByteArray(3200000, 8));
    FTable.CancelUpdates();
    // Row 200 is checked as well: undoing must bring back its 199 bytes.
    for (int i = 0; i < 300; ++i)
        ASSERT_EQ(FTable.RowAt(i).AsBytes(1), QByteArray(i, char(i)));
}

// A value's place in its packed row hangs on which others are there, and on the row's length.
TEST(WideRows, KeepEachValueWhateverElseTheyHold) {
    using TKinds = std::vector<TFieldKind>;
    std::mt19937 random(1);
    // The first table mixes five kinds, 12 fields of each, among them texts of varying length. The
    // second has a single kind of fixed size.
    for (const TKinds& kinds : {TKinds{TFieldKind::Float, TFieldKind::Boolean, TFieldKind::WideMemo,
                                       TFieldKind::Int32, TFieldKind::Int8},
                                TKinds{TFieldKind::Int16}}) {
        TClientDataSet table;
        for (int i = 0; i < 60; ++i)
            table.FieldDefs().Add(QString::number(i), kinds[size_t(i) % kinds.size()]);
        table.CreateDataSet();
        std::vector<QVariantList> expected(60, QVariantList(60));
        // Expects the row to be in insert or edit state already. It notes each value in `expected`
        // before setting it, so that the rows can be compared at the end.
        const auto change = [&](size_t row) {
            // Short, middling and long texts take turns by row, so that the rows differ widely in
            // length.
            const int textLength = std::array{1, 100, 10000}[row % 3];
            for (int i = 0; i < 60; ++i) {
                // Runs from -100 to 99. About half of the fields stay as they were, a tenth become
                // null, and the rest get 20 to 99, which fits even Int8.
                const int number = int(random() % 200) - 100;
                if (number < 0)
                    continue; // stays as it was
                const TFieldKind kind = table.Field(i).Kind();
                expected[row][i] = number < 20 ? QVariant()
                                   : kind == TFieldKind::WideMemo
                                       ? QString(textLength, QChar(number))
                                   : kind == TFieldKind::Boolean ? QVariant(number % 2 == 0)
                                                                 : QVariant(number);
                table.Field(i).SetValue(expected[row][i]);
            }
            table.Post();
        };
        for (size_t row = 0; row < expected.size(); ++row) {
            table.Append();
            change(row);
        }
        // Every other row is changed a second time, so values come and go in rows that already
        // hold some.
        for (size_t row = 0; row < expected.size(); row += 2) {
            table.SetRecNo(int(row) + 1);
            table.Edit();
            change(row);
        }
        TClientDataSet loaded;
        loaded.LoadFromBytes(table.SaveToBytes());
        for (size_t row = 0; row < expected.size(); ++row) {
            for (int i = 0; i < 60; ++i) {
                // Compared as texts, since the field may answer another type than was put in: 25
                // as a Float and as an int both read "25". Null and empty texts look alike here,
                // so IsNull is checked by itself.
                const QString text = expected[row][i].isNull() ? "" : expected[row][i].toString();
                for (const TClientDataSet* rows : {&table, &loaded}) {
                    ASSERT_EQ(rows->RowAt(int(row)).IsNull(i), expected[row][i].isNull());
                    ASSERT_EQ(rows->RowAt(int(row)).Value(i).toString(), text);
                }
            }
        }
    }
}

TEST_F(ClientDataSet, ChangingTheStructureKeepsRowsIndexesAndPlace) {
    FTable.AddIndex("Index1", "Pret");
    FTable.SetIndexName("Index1");
    // By price this is stejar at 7.
    FTable.SetRecNo(2);
    TFieldDefs defs = FTable.FieldDefs();
    defs[1].Size = 3;
    defs.Remove(0);
    defs.Insert(0, {"Nou", TFieldKind::Int32});
    // The fields are now Nou, Culoare and Pret. Pret turns from Float into Int16, so 5.5 is
    // rounded to 6.
    defs[2] = {"Pret", TFieldKind::Int16};
    FTable.ChangeStructure(defs);
    EXPECT_EQ(FTable.IndexName(), "Index1");
    // The cursor is still on stejar, cut to the new size of 3.
    EXPECT_EQ(FTable.FieldByName("Culoare").AsString(), "ste");
    EXPECT_THAT(Column(FTable, "Pret"), ElementsAre("6", "7", "10", "20"));
    EXPECT_TRUE(FTable.FieldByName("Nou").IsNull());
    EXPECT_EQ(FTable.FindField("Cod"), nullptr);

    FTable.SetFilter("Culoare <> ''");
    FTable.SetFiltered(true);
    // Takes away Culoare, which the active filter needs. The change is refused, and the table
    // keeps its four rows.
    defs.Remove(1);
    EXPECT_THROW(FTable.ChangeStructure(defs), EDatabaseError);
    EXPECT_EQ(FTable.RecordCount(), 4);
}

TEST_F(ClientDataSet, ADetailShowsTheRowsOfItsMaster) {
    TClientDataSet detail;
    detail.FieldDefs() = {{"Id", TFieldKind::Int32}, {"Parinte", TFieldKind::WideString, 20}};
    detail.CreateDataSet();
    Add(detail, {1, "P1"});
    Add(detail, {2, "P2"});
    Add(detail, {3, "P2"});
    FTable.First();
    // The first field of the detail's order, Parinte, is matched with the master's Cod; Id then
    // sorts the rows that belong to it.
    detail.SetMaster(&FTable, "Cod", "Parinte;Id");
    EXPECT_THAT(Column(detail, "Id"), ElementsAre("2", "3"));
    // The master goes from P2 to P1, and the detail follows without a call of its own.
    FTable.Next();
    EXPECT_THAT(Column(detail, "Id"), ElementsAre("1"));
    detail.Append();
    // Parinte isn't set here: the new row takes P1 from the master.
    detail.FieldByName("Id").SetValue(4);
    detail.Post();
    EXPECT_THAT(Column(detail, "Parinte"), ElementsAre("P1", "P1"));
    detail.SetMaster(nullptr);
    // Without a master all rows show again, those of P2 too.
    EXPECT_EQ(detail.RecordCount(), 4);
}

TEST_F(ClientDataSet, NewRowsGetTheNextNumber) {
    FTable.FieldDefs() = {{"Id", TFieldKind::AutoIncrement}, {"Cod", TFieldKind::String, 5}};
    FTable.CreateDataSet();
    Add(FTable, {QVariant(), "a"});
    Add(FTable, {7, "b"});
    Add(FTable, {QVariant(), "c"});
    // A number that was given counts as well: after 7 comes 8, not 2.
    EXPECT_THAT(Column(FTable, "Id"), ElementsAre("1", "7", "8"));
}

TEST_F(ClientDataSet, FilesAreSavedAndOpenedAndErrorsNameThem) {
    const QTemporaryDir folder;
    const QString name = folder.filePath("Articole.cds");
    FTable.SaveToFile(name);
    TClientDataSet copy;
    copy.SetFileName(name);
    copy.Open();
    EXPECT_EQ(copy.SaveToBytes(), FTable.SaveToBytes());
    QFile file(name);
    // Opening for reading and writing keeps the content, so the file merely loses its last byte.
    ASSERT_TRUE(file.open(QIODevice::ReadWrite) && file.resize(file.size() - 1));
    try {
        copy.LoadFromFile();
        FAIL();
    } catch (const EFormatError& error) {
        EXPECT_TRUE(error.Message().startsWith(name));
        // The table was open with good rows before; a failed load leaves it closed instead of half
        // filled.
        EXPECT_FALSE(copy.Active());
    }
}

// A table that is searched again and again gets an index, which must find what a walk finds.
TEST(RepeatedLocate, FindsTheFirstShownRowInAnyOrderAndAfterChanges) {
    TClientDataSet table;
    table.FieldDefs() = {{"Cod", TFieldKind::WideString, 10}, {"Nr", TFieldKind::Int32}};
    table.CreateDataSet();
    const auto append = [&](const QVariant& code, int number) {
        table.Append();
        table.Field(0).SetValue(code);
        table.Field(1).SetValue(number);
        table.Post();
    };
    // For each code, Locate must stop at the row that a plain walk from the top finds first. When
    // there is none, both sides of the comparison are the number of rows.
    const auto check = [&] {
        for (int code = 0; code < 60; ++code) {
            // Code 0 stands for the rows whose field is null, which read as an empty text.
            const QString wanted = code ? QString("c%1").arg(code) : QString("");
            int first = 0;
            while (first < table.RecordCount() && table.RowAt(first).AsString(0) != wanted)
                ++first;
            const bool found = table.Locate("Cod", wanted);
            ASSERT_EQ(found ? table.RecNo() - 1 : table.RecordCount(), first) << code;
            // An empty text is the same in capitals, so the next check would find it.
            if (!code && found)
                continue;
            ASSERT_FALSE(table.Locate("Cod", wanted.toUpper()));
        }
    };
    for (int i = 0; i < 200; ++i)
        append(i % 50 ? QString("c%1").arg(i % 50) : QVariant(), i);
    check();
    // Now the highest number comes first and 40 to 170 are hidden: c25 was first found in row 25,
    // and must now be found in row 175.
    table.SetIndexFieldNames("Nr DESC");
    table.SetFilter("Nr < 40 OR Nr > 170");
    table.SetFiltered(true);
    check();
    // This code was searched for in vain twice, and the new row passes the filter, so an index
    // made earlier must have taken it in.
    append("c55", 300);
    check();
}
