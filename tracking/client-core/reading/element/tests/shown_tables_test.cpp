/*
 * Checks the stored tables and the questions that a workstation shows for a piece. Packet makes
 * the bytes that are written into the piece's row, and the tables are then loaded back by their
 * place in the workstation's list. The second test compares questions that are answered, open and
 * deleted.
 */
#include "platform/testing/print.h"
#include "tracking/client-core/reading/element/questions.h"
#include "tracking/client-core/reading/element/shown_tables.h"
#include "tracking/client-core/reading/testing/sample_plant.h"

#include <gtest/gtest.h>

namespace {

// Builds a table with one text column in memory and returns it in the form in which LoadFromBytes
// reads it.
QByteArray Packet(const QString& column, const QStringList& values) {
    TClientDataSet table;
    table.FieldDefs().Add(column, TFieldKind::WideString, 20);
    table.CreateDataSet();
    for (const QString& value : values) {
        table.Append();
        table.Field(0).SetValue(value);
        table.Post();
    }
    return table.SaveToBytes();
}

TEST(TabeleAfisate, ShowThePiecesTables) {
    TSamplePlant plant;
    TPost post;
    // Places 0, 1 and 2 therefore mean Tab2, Tab3 and Tab4.
    post.NrTab = {2, 3, 4};
    TTabeleAfisate tables(plant.OVConn, plant.Found, post);
    EXPECT_FALSE(tables.dsTabel3Acc().Active());

    plant.Find(plant.Codes.WindowInWork);
    const TRowKey& piece = plant.Found.Profil();
    // Tab4 always gets bytes that are no table. The key takes :1, so the three columns begin at
    // :2.
    const auto write = [&](const QByteArray& accessories) {
        plant.OVConn.ucDL().Execute(
            "UPDATE " + piece.Table + " SET Tab2=:2,Tab3=:3,Tab4=:4 WHERE " + piece.Condition,
            piece.Values +
                QVariantList{Packet("Cod", {"b", "a", "c"}), accessories, QByteArray("damaged")});
    };
    write(Packet("Accesoriu", {"mâner"}));
    tables.SetIndexTabel(0);
    EXPECT_EQ(tables.NrTabel(), "2");
    // The rows were stored as b, a, c, so neither "a" nor "c" can come first without sorting.
    for (const auto& [order, first] : {std::pair("Cod", "a"), {"Cod DESC", "c"}}) {
        tables.SetCampSortareTabel(order);
        tables.SetIndexTabel(0); // the order stays for the next piece
        EXPECT_EQ(tables.dsTabel().FieldByName("Cod").AsString(), first);
    }
    tables.SetIndexTabel(1); // a table without the column that ordered the last one
    EXPECT_EQ(tables.dsTabel().FieldByName("Accesoriu").AsString(), "mâner");
    EXPECT_EQ(tables.dsTabel3Acc().FieldByName("Accesoriu").AsString(), "mâner");
    write(Packet("Accesoriu", {"cremon"})); // the office has changed the order
    plant.Find(plant.Codes.WindowInWork);
    EXPECT_EQ(tables.dsTabel3Acc().FieldByName("Accesoriu").AsString(), "cremon");
    // Place 2 is the damaged Tab4, 3 lies behind the list and -1 before it.
    for (const int none : {2, 3, -1}) {
        tables.SetIndexTabel(none);
        EXPECT_FALSE(tables.dsTabel().Active()) << none;
    }
    EXPECT_EQ(tables.NrTabel(), "");

    EXPECT_GT(tables.dsTabelTermFer().RecordCount(), 0);
    // The tables keep a reference to the workstation, so taking number 3 out of its list closes
    // the accessories at the next call.
    post.NrTab = {2};
    EXPECT_FALSE(tables.dsTabel3Acc().Active());
}

TEST(Questions, ShowWhatWasAnsweredBefore) {
    TSamplePlant plant;
    plant.Find(plant.Codes.WindowInWork);
    plant.SetElement("Raspuns2", "Altceva");
    TPost post;
    // Question 2 has an answer, 1 has none yet and 19 isn't in the table.
    post.SListNrIntreb = {2, 1, 19};
    TQuery table(plant.OVConn.ucDL());
    table.SetSQL("SELECT * FROM " + plant.OVConn.TblNames().IntrebariFormular);
    table.Open();
    const auto questions = IntrebariPost(post, table, plant.Found.uqFerAccTerm());
    ASSERT_EQ(questions.size(), 3);
    EXPECT_EQ(questions[0].Numar, 2);
    EXPECT_EQ(questions[0].Raspuns, "Altceva");
    EXPECT_GT(questions[1].Raspunsuri.Count(), 1);
    // No value means not answered yet, unlike the empty text of a deleted question.
    EXPECT_FALSE(questions[1].Raspuns);
    EXPECT_EQ(questions[2].Raspuns, ""); // deleted: there is nothing to answer
}

} // namespace
