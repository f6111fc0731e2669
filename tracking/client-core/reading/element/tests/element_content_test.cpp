/*
 * Checks what is read for a found piece: documents, pictures, texts, the message and the
 * optimisation report. Each test sets up the workstation's lists in Post, finds a barcode and
 * writes values into the rows behind it. Most begin by asking before anything is found, when the
 * answer must be empty. Content follows later changes of both Post and Plant.Found, so it is built
 * once for each test.
 */
#include "foundation/design-tables/tables.h"
#include "foundation/schema/table.h"
#include "platform/testing/print.h"
#include "tracking/client-core/reading/element/element_content.h"
#include "tracking/client-core/reading/testing/sample_plant.h"
#include "tracking/schema/upgrade.h"

#include <gtest/gtest.h>

namespace {

class TContentTest : public testing::Test {
protected:
    /// Changes the barcode's own row.
    void SetPiece(const QString& column, const QVariant& value) {
        // The key of a piece is CodBare=:1 with a single value, so the new value is :2 and goes
        // behind it in the list.
        const TRowKey& piece = Plant.Found.Profil();
        Plant.OVConn.ucDL().Execute("UPDATE " + piece.Table + " SET " + column + "=:2 WHERE " +
                                        piece.Condition,
                                    piece.Values + QVariantList{value});
    }

    TSamplePlant Plant;
    TPost Post;
    // Comes after Plant and Post, because members are constructed in the order of their
    // declaration and this one takes both.
    TElementContent Content{Plant.OVConn, Plant.Found, Post};
};

TEST_F(TContentTest, DocumentsStandInTheTableOfTheirWeek) {
    Post.NrDocFer = {3, 7, 12};
    Post.DocFerBorder = {TOVBorder(1), TOVBorder(2), TOVBorder(3)};
    EXPECT_EQ(Content.Document(0), "");
    Plant.Find(Plant.Codes.WindowInWork);

    const QDate week(2020, 2, 3);
    // The week's tables must exist before the row can be inserted into one of them.
    EnsureTrackingPeriod(Plant.OVConn.ucDL(), Plant.OVConn.Address.Database, week);
    const TRowKey window = Plant.Found.FerAccTerm();
    const QString table = WeeklyName(Plant.OVConn.TblNames().Ferestre2, week);
    Plant.OVConn.ucDL().Execute("INSERT INTO " + table +
                                    " (IDUnicOferta,CodUnicElement,Doc3) VALUES (:1,:2,:3)",
                                window.Values + QVariantList{QByteArray("\x89PNG")});
    // The window's row names its weekly table without the database, so only the part behind the
    // last dot is stored.
    Plant.SetElement("NumeFisFerestre2", table.section('.', -1));
    EXPECT_EQ(Content.Document(0), "\x89PNG");
    EXPECT_EQ(Content.DocumentBorder(0), TOVBorder(3));
    // Places -1 and 3 lie outside the list of three. Places 1 and 2 stand for documents 7 and 12,
    // for which nothing was stored.
    for (const int missing : {-1, 1, 2, 3})
        EXPECT_EQ(Content.Document(missing), "") << missing;
    // Place 1 has a border in Post, but without a document the default one is returned.
    EXPECT_EQ(Content.DocumentBorder(1), TOVBorder());

    // A week that has no table, a text that is no table name and an empty name must all give an
    // empty document instead of an error.
    for (const char* name : {"Ferestre2_1999_01", "x;DROP TABLE y", ""}) {
        Plant.SetElement("NumeFisFerestre2", name);
        EXPECT_EQ(Content.Document(0), "") << name;
    }
}

TEST_F(TContentTest, GlassHasItsOwnDocuments) {
    Post.NrDocFer = {1};
    Post.NrDocTerm = {2};
    Plant.Find(Plant.Codes.Glass);
    Plant.SetElement("Doc1", QByteArray("window's"));
    Plant.SetElement("Doc2", QByteArray("glass"));
    // Place 0 means Doc1 in the windows' list and Doc2 in that of glass, so the result shows which
    // list was used.
    EXPECT_EQ(Content.Document(0), "glass");
}

TEST_F(TContentTest, PicturesAreThoseOfThePieceThenTheElements) {
    Post.NrImg = {2, 5};
    EXPECT_EQ(Content.Image(0), "");
    Plant.Find(Plant.Codes.Sash);
    SetPiece("Img2", QByteArray("piece"));
    SetPiece("Img5", {});
    Plant.SetElement("Img1Baza", QByteArray("element"));
    EXPECT_EQ(Content.Image(0), "piece");
    // The empty Img5 keeps its place, so the element's own picture stays at 2, the first place
    // behind the workstation's list.
    EXPECT_EQ(Content.Image(1), "");
    EXPECT_EQ(Content.Image(2), "element");
}

TEST_F(TContentTest, TextTellsWhatTheWorkstationWantsToKnow) {
    Post.NrText = {2, 1, 33};
    EXPECT_EQ(Content.Text(), "");
    Plant.Find(Plant.Codes.Sash);
    Plant.SetElement("Denumire", "F1 Fereastră");
    Plant.SetElement("Text1", "Alb");
    Plant.SetElement("Text2", {});
    SetPiece("TexteSuplimentare", "Fără găuri");
    // The name comes first, and the empty Text2 leaves no blank line.
    EXPECT_EQ(Content.Text(), "F1 Fereastră\r\nAlb\r\nFără găuri");

    Post.LocatiiCcvBandou = true;
    for (const QString& parts :
         {Plant.OVConn.TblNames().Rame, Plant.OVConn.TblNames().ProfileUnice})
        Plant.OVConn.ucDL().Execute("UPDATE " + YearlyName(parts, Plant.Found.An()) +
                                    " SET Locatie='R1',Denumire='Parte'");
    // Has to follow the loop, which gives every part the name "Parte" and would overwrite "Toc".
    Plant.OVConn.ucDL().Execute("UPDATE " +
                                YearlyName(Plant.OVConn.TblNames().Rame, Plant.Found.An()) +
                                " SET Denumire='Toc' WHERE NrRama=0");
    EXPECT_TRUE(Content.Text().startsWith("F1 Fereastră\r\nAlb\r\nFără găuri\r\nR1 - Parte"));
    EXPECT_FALSE(Content.Text().contains("Toc")); // the window is built into it
}

TEST_F(TContentTest, TheMessageBeginsWithThePrefix) {
    EXPECT_EQ(Content.Text20("CTC: "), "");
    Plant.Find(Plant.Codes.Accessory);
    EXPECT_EQ(Content.Text20("CTC: "), "CTC: ");
    Plant.SetElement("Text20", "Atenție la geam");
    // The prefix stands alone while there is no message; a stored message is returned as it is,
    // without the prefix.
    EXPECT_EQ(Content.Text20("CTC: "), "Atenție la geam");
}

TEST_F(TContentTest, TheReportIsThatOfThePiecesOptimisation) {
    const QString code = Plant.Codes.WindowInWork;
    TDbConnection& db = Plant.OVConn.ucDL();
    EXPECT_EQ(Content.OptimisationReport(false), "");
    Plant.Find(code);
    // Each month begins with optimisation 1; this month's has none of the offer's pieces.
    const int number = 987654;
    const QString offer = Plant.Found.uqFerAccTerm().FieldByName("CodUnicOferta").AsString();
    const QDate today = QDate::currentDate();
    // This month's row lists the offer's code with a 1 in front: for offer 25 that is "|125|",
    // which contains 25 but not "|25|". Last month's row has the offer between bars, so its report
    // is the right one although both rows share their numbers.
    for (const auto& [month, codes, report] :
         {std::tuple(today, "|1" + offer + "|", "%PDF-2"),
          std::tuple(today.addMonths(-1), "|5|" + offer + "|", "%PDF-1")}) {
        const QString table = MonthlyName("Optimizari", month);
        // The month's table may be there already, and servers differ in the case in which they
        // return names.
        if (!db.TableNames().contains(table, Qt::CaseInsensitive))
            CreateTable(db, TabelOptimizari().Named(table));
        db.Execute("INSERT INTO " + table +
                       " (NrOpti,NrFisierCNC,CoduriUniceOferta,Opti_NDR) VALUES (:1,987654,:2,:3)",
                   {number, codes, QByteArray(report)});
    }
    SetPiece("NrOpti", number);
    SetPiece("NrFisierCNC", 987654);
    // The found row was read before the numbers were set, so the piece has to be read again.
    Plant.Find(code);
    EXPECT_EQ(Content.OptimisationReport(false), "%PDF-1");
    // Only Opti_NDR was filled, which is what false reads.
    EXPECT_EQ(Content.OptimisationReport(true), "");
    SetPiece("NrOpti", {}); // not cut from an optimised bar
    Plant.Find(code);
    EXPECT_EQ(Content.OptimisationReport(false), "");
}

} // namespace
