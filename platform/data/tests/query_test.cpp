/*
 * Runs the same tests of TQuery on PostgreSQL, MySQL and SQLite. Each starts with a new database
 * whose table Piese holds the codes A, B and C under the generated numbers 1 to 3. The query and
 * the direct statements share one connection, so changes made behind the query's back are easy to
 * stage. Codes() asks the server while Shown() reads the rows the query holds; comparing them
 * shows what was written, what is only cached and what was undone.
 */
#include "platform/data/query.h"
#include "platform/data/row_reader.h"
#include "platform/data/spelling.h"
#include "platform/testing/database/database.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

namespace {

using TKind = EDatabaseError::TKind;

class TQueryTest : public testing::TestWithParam<TDialect> {
protected:
    void SetUp() override {
        const char* counter = GetParam() == TDialect::PostgreSql ? "BIGSERIAL PRIMARY KEY"
                              : GetParam() == TDialect::MySql ? "BIGINT AUTO_INCREMENT PRIMARY KEY"
                                                              : "INTEGER PRIMARY KEY AUTOINCREMENT";
        Db.Execute(QString("CREATE TABLE Piese (ID %1, Cod VARCHAR(20), Lung DECIMAL(10,2))")
                       .arg(counter));
        for (const char* code : {"A", "B", "C"})
            Db.Execute("INSERT INTO Piese (Cod, Lung) VALUES (:1, 100)", {code});
    }

    /// All pieces, to be written back by their number.
    void OpenPieces(const QString& rest = {}) {
        // Mare is computed and no column of Piese, so a post has to leave it out. The table and
        // both keys are set before Open.
        Query.SetSQL("SELECT ID, Cod, Lung, UPPER(Cod) AS Mare FROM Piese ORDER BY ID" + rest);
        Query.SetUpdateTable("Piese", "ID");
        Query.SetGeneratedKey("ID");
        Query.Open();
    }
    /// "A B C": the codes as the server has them.
    QString Codes() {
        QStringList codes;
        for (TRowReader rows(Db, "SELECT Cod FROM Piese ORDER BY ID"); rows.Next();)
            codes.append(rows.Row().AsString(0));
        return codes.join(' ');
    }
    QString Shown() {
        QStringList codes;
        // RecordCount covers the whole result, whereas RowCount may be just the portion fetched so
        // far.
        for (int i = 0; i < Query.RecordCount(); ++i)
            codes.append(Query.RowAt(i).AsString(1));
        return codes.join(' ');
    }
    TKind KindOfPost() {
        try {
            Query.Post();
        } catch (const EDatabaseError& error) {
            return error.Kind();
        }
        ADD_FAILURE() << "no error";
        return TKind::Other;
    }

    // The order matters: members are destroyed from the last to the first, so the query goes
    // before its connection and the connection before the database.
    TTestDatabase FDatabase{GetParam()};
    std::unique_ptr<TDbConnection> FDb = FDatabase.Connect();
    TDbConnection& Db = *FDb;
    TQuery Query{Db};
};

TEST_P(TQueryTest, FillsPlacesByName) {
    Query.SetSQL(
        "SELECT Cod, ':Cod' FROM Piese -- :Nu\nWHERE Cod=:Cod OR (:Tot='da' AND Cod<>:Cod)");
    // Cod counts once although it is used repeatedly; the quoted ':Cod' and the :Nu in the SQL
    // comment are no parameters.
    EXPECT_EQ(Query.Params().Count(), 2);
    Query.SetParam("cod", "B");
    Query.SetParam("Tot", "nu");
    Query.Open();
    EXPECT_EQ(Query.RecordCount(), 1);
    EXPECT_EQ(Query.Field(0).AsString(), "B");
    EXPECT_EQ(Query.Field(1).AsString(), ":Cod");

    Query.SetSQL("UPDATE Piese SET Lung=:Lung WHERE Cod=:Cod");
    // A null value has no type of its own, so the kind is given along with it.
    Query.SetParam("Lung", QVariant(), TFieldKind::Float);
    EXPECT_EQ(Query.Execute(), 1);
    EXPECT_TRUE(Db.QueryValue("SELECT Lung FROM Piese WHERE Cod='B'").isNull());
    EXPECT_THROW(Query.SetParam("Lipsa", 1), EDatabaseError);
}

TEST_P(TQueryTest, NullConditionsNeedNoType) {
    // PostgreSQL can't infer a parameter's type from IS NULL alone, so the query has to cope
    // without being told.
    Query.SetSQL("SELECT Cod FROM Piese WHERE (:Cod IS NULL) OR Cod=:Cod");
    Query.SetParam("Cod", QVariant());
    Query.Open();
    EXPECT_EQ(Query.RecordCount(), 3);
    Query.Close();
    Query.SetParam("Cod", "A");
    Query.Open();
    EXPECT_EQ(Query.RecordCount(), 1);
}

TEST_P(TQueryTest, PostsOneRow) {
    OpenPieces();
    Query.Next();
    Query.Edit();
    Query.FieldByName("Cod").SetValue("Țeavă");
    Query.Post();
    EXPECT_EQ(Codes(), "A Țeavă C");

    Query.Append();
    Query.FieldByName("Cod").SetValue("D");
    Query.Post();
    // The server's number comes back with the post; the next edit needs it to find the row.
    EXPECT_EQ(Query.FieldByName("ID").AsInteger(), 4);
    Query.Edit();
    Query.FieldByName("Cod").SetValue("E");
    Query.Post();
    EXPECT_EQ(Codes(), "A Țeavă C E");

    Query.First();
    Query.Delete();
    EXPECT_EQ(Codes(), "Țeavă C E");
    EXPECT_EQ(Query.FieldByName("Cod").AsString(), "Țeavă");
}

TEST_P(TQueryTest, PostOfAVanishedRowSaysSo) {
    OpenPieces();
    Db.Execute("DELETE FROM Piese WHERE Cod='A'");
    Query.Edit();
    Query.FieldByName("Cod").SetValue("X");
    // The update matches no row, which must be reported as NotFound, not taken for success.
    EXPECT_EQ(KindOfPost(), TKind::NotFound);
    Query.Cancel();
    EXPECT_THROW(Query.Delete(), EDatabaseError);
    EXPECT_THROW(Query.RefreshRecord(), EDatabaseError);
}

TEST_P(TQueryTest, BadKeyChangesNothing) {
    OpenPieces();
    // Lung is 100 in all three rows, so as a key it would match them all. Both the update and the
    // deletion must then fail without a trace.
    Query.SetUpdateTable("Piese", "Lung");
    Query.Edit();
    Query.FieldByName("Cod").SetValue("X");
    EXPECT_EQ(KindOfPost(), TKind::Other);
    Query.Cancel();
    EXPECT_THROW(Query.Delete(), EDatabaseError);
    EXPECT_EQ(Codes(), "A B C");
    EXPECT_EQ(Shown(), "A B C");
}

TEST_P(TQueryTest, RowsWithoutTableAreReadOnly) {
    Query.SetSQL("SELECT Cod FROM Piese");
    Query.Open();
    EXPECT_THROW(Query.Edit(), EDatabaseError);
}

TEST_P(TQueryTest, RefreshKeepsTheCurrentRow) {
    OpenPieces();
    // The reference is used across each Refresh, so fields must survive it.
    TField& code = Query.FieldByName("Cod");
    Query.Last();
    Db.Execute("DELETE FROM Piese WHERE Cod='A'");
    Db.Execute("UPDATE Piese SET Cod='Z' WHERE Cod='C'");
    Db.Execute("INSERT INTO Piese (Cod) VALUES ('D')");
    Query.Refresh();
    // The current row is found again by its key: ID 3 is now first "Z" and no longer third.
    EXPECT_EQ(code.AsString(), "Z");
    EXPECT_EQ(Shown(), "B Z D");

    Db.Execute("DELETE FROM Piese WHERE Cod='Z'");
    Query.Refresh();
    // With the current row gone, the one that moved into its place becomes current.
    EXPECT_EQ(code.AsString(), "D");
    Db.Execute("DELETE FROM Piese");
    Query.Refresh();
    EXPECT_TRUE(Query.IsEmpty());
}

TEST_P(TQueryTest, RefreshRecordReadsOneRow) {
    OpenPieces();
    Db.Execute("UPDATE Piese SET Cod='X', Lung=1.5");
    Query.RefreshRecord();
    // The server has X in all rows; B and C stay because just the current row is read again.
    EXPECT_EQ(Shown(), "X B C");
    EXPECT_EQ(Query.FieldByName("Lung").AsFloat(), 1.5);
}

TEST_P(TQueryTest, ColumnsMayBeCalledLikeWordsOfTheServer) {
    // ORDER is a reserved word, so the statements that the query builds for Post and RefreshRecord
    // must quote it too.
    Db.Execute("ALTER TABLE Piese ADD " + QuotedName(GetParam(), "Order") + " VARCHAR(20)");
    Query.SetSQL("SELECT * FROM Piese ORDER BY ID");
    Query.SetUpdateTable("Piese", "ID");
    Query.Open();
    Query.Edit();
    Query.FieldByName("Order").SetValue("7");
    Query.Post();
    Query.RefreshRecord();
    EXPECT_EQ(Query.FieldByName("Order").AsString(), "7");
}

TEST_P(TQueryTest, CachedUpdatesGoTogether) {
    Query.SetCachedUpdates(true);
    OpenPieces();
    Query.Delete();
    Query.Edit();
    Query.FieldByName("Cod").SetValue("X");
    // Append posts the pending edit of B first; no Post of its own is needed.
    Query.Append();
    Query.FieldByName("Cod").SetValue("D");
    Query.Post();
    EXPECT_EQ(Codes(), "A B C");
    EXPECT_TRUE(Query.UpdatesPending());

    // Somebody deletes the row that is to be changed: nothing is done.
    Db.Execute("DELETE FROM Piese WHERE Cod='B'");
    EXPECT_THROW(Query.ApplyUpdates(), EDatabaseError);
    // A is still there: its deletion came first and was rolled back with the failed update, and
    // the changes stay pending for another try.
    EXPECT_EQ(Codes(), "A C");
    EXPECT_TRUE(Query.UpdatesPending());

    Db.Execute("INSERT INTO Piese (ID, Cod) VALUES (2, 'B')");
    Query.ApplyUpdates();
    EXPECT_EQ(Codes(), "X C D");
    EXPECT_FALSE(Query.UpdatesPending());
    Query.Last();
    Query.Edit();
    Query.FieldByName("Cod").SetValue("Y");
    Query.Post();
    const int code = Query.FieldByName("Cod").Index();
    // A row for which the function returns true is left out and stays pending, so the next
    // ApplyUpdates writes Y.
    Query.ApplyUpdates([&](const TRowView& row) { return row.AsString(code) == "Y"; });
    EXPECT_EQ(Codes(), "X C D");
    Query.ApplyUpdates();
    EXPECT_EQ(Codes(), "X C Y");

    Query.Delete();
    Query.CancelUpdates();
    EXPECT_EQ(Shown(), "X C Y");
}

TEST_P(TQueryTest, FetchesInPortionsWhileOthersRun) {
    for (int i = 0; i < 250; ++i)
        Db.Execute("INSERT INTO Piese (Cod) VALUES (:1)", {QString::number(i)});
    Query.SetFetchRows(100);
    OpenPieces();
    if (GetParam() != TDialect::Sqlite) {
        EXPECT_EQ(Query.RowCount(), 100);
    }
    {
        // Leaving the block without a commit rolls the deletion back. The open query must still be
        // able to fetch its remaining rows afterwards.
        TTransaction transaction(Db);
        Db.Execute("DELETE FROM Piese WHERE ID>50");
    }
    EXPECT_EQ(Db.QueryValue("SELECT COUNT(*) FROM Piese"), 253);
    // 249 is the last row, so finding it means fetching past the first 100.
    EXPECT_TRUE(Query.Locate("Cod", "249"));
    EXPECT_EQ(Query.RecordCount(), 253);

    // The same statement twice at once, one of them abandoned.
    TQuery other(Db);
    other.SetFetchRows(100);
    other.SetSQL(Query.SQL());
    other.Open();
    Query.Refresh();
    other.Close();
    EXPECT_EQ(Query.RecordCount(), 253);
}

TEST_P(TQueryTest, ASortedListStartsWithTheFirstOfAll) {
    for (int i = 0; i < 250; ++i)
        Db.Execute("INSERT INTO Piese (Cod) VALUES (:1)", {QString::number(900 - i)});
    Query.SetFetchRows(100);
    OpenPieces();
    // The codes run from 900 down to 651, so the smallest comes last by ID and lies outside the
    // first portion. Sorting therefore has to fetch all 253 rows, and again after a Refresh.
    Query.SetIndexFieldNames("Cod");
    for (int i = 0; i < 2; ++i) {
        Query.First();
        EXPECT_EQ(Query.FieldByName("Cod").AsString(), "651");
        EXPECT_EQ(Query.RowCount(), 253);
        Query.Refresh();
    }
}

TEST_P(TQueryTest, FailedRefreshLosesNothing) {
    for (int i = 0; i < 250; ++i)
        Db.Execute("INSERT INTO Piese (Cod) VALUES (:1)", {QString::number(i)});
    Query.SetFetchRows(100);
    OpenPieces();
    Db.Execute("ALTER TABLE Piese RENAME TO Altele");
    EXPECT_THROW(Query.Refresh(), EDatabaseError);
    // Counts the rows beyond the first 100 too, although the table can no longer be read under its
    // old name.
    EXPECT_EQ(Query.RecordCount(), 253);
}

TEST_P(TQueryTest, PortionsSurviveTheEndOfTheirTransaction) {
    for (int i = 0; i < 250; ++i)
        Db.Execute("INSERT INTO Piese (Cod) VALUES (:1)", {QString::number(i)});
    Query.SetFetchRows(100);
    {
        TTransaction transaction(Db);
        Db.Execute("DELETE FROM Piese WHERE Cod='249'");
        OpenPieces();
    }
    // 253 less the deleted one: the result stays as it was at Open, even though the deletion is
    // rolled back at the end of the block.
    EXPECT_EQ(Query.RecordCount(), 252);
}

TEST_P(TQueryTest, SameNamesBecomeDifferent) {
    Query.SetSQL(
        "SELECT a.Cod, b.Cod FROM Piese a INNER JOIN Piese b ON a.ID=b.ID+1 ORDER BY a.ID");
    Query.Open();
    EXPECT_EQ(Query.FieldByName("Cod").AsString(), "B");
    // The second Cod gets a suffix. The first row joins ID 2 with ID 1, hence B and A.
    EXPECT_EQ(Query.FieldByName("Cod_1").AsString(), "A");
}

INSTANTIATE_TEST_SUITE_P(Servers, TQueryTest,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql, TDialect::Sqlite),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

} // namespace
