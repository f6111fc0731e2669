/*
 * Checks what is written to windows: messages for a whole group, and a window's code together with
 * its entry in the export queue. Each test finds a piece by barcode, writes through the found
 * element and then counts rows in the database. Several tests change the database behind the found
 * row, to see that a write notices it.
 */
#include "platform/testing/print.h"
#include "tracking/client-core/reading/element/element_changes.h"
#include "tracking/client-core/reading/testing/sample_plant.h"

#include <gtest/gtest.h>

namespace {

class TChangesTest : public testing::Test {
protected:
    // Adds up this year's table and last year's, since the sample plant has windows in both and a
    // group isn't bound to one year.
    int CountWindows(const QString& condition, const QVariantList& values = {}) {
        int count = 0;
        const int thisYear = QDate::currentDate().year();
        for (const int year : {thisYear, thisYear - 1})
            count += Plant.OVConn.ucDL()
                         .QueryValue("SELECT COUNT(*) FROM " +
                                         YearlyName(Plant.OVConn.TblNames().Ferestre, year) +
                                         " WHERE " + condition,
                                     values)
                         .toInt();
        return count;
    }
    void SetText20(TTipGrupareProduse grouping, const QString& text) {
        SeteazaText20(Plant.OVConn, Plant.Found, grouping, text, Plant.TS);
    }
    QVariant Element(const QString& column) {
        return Plant.Found.uqFerAccTerm().FieldByName(column).Value();
    }

    TSamplePlant Plant;
};

TEST_F(TChangesTest, MessagesGoToAllWindowsOfTheGroup) {
    // No barcode has been found yet, so there is no window to take the group from.
    EXPECT_THROW(SetText20(TTipGrupareProduse::IDUnicOferta, "x"), Exception);
    Plant.Find(Plant.Codes.WindowInWork);
    SetText20(TTipGrupareProduse::CicluProd, "ciclu");
    EXPECT_EQ(Element("Text20"), "ciclu");
    // As many windows must have the text as there are in the cycle. The key is read from the found
    // row.
    EXPECT_EQ(CountWindows("Text20='ciclu'"),
              CountWindows("CodCicluProd=:1", {Element("CodCicluProd")}));
    SetText20(TTipGrupareProduse::IDUnicOferta, "ofertă");
    const int ofOffer = CountWindows("IDUnicOferta=:1", {Element("IDUnicOferta")});
    EXPECT_EQ(CountWindows("Text20='ofertă'"), ofOffer);

    // A colleague's message is told once before another takes its place.
    Plant.OVConn.ucDL().Execute("UPDATE " + Plant.Found.GasitFerestre() + " SET Text20='mâner'");
    // The row was read with "ofertă" while the database now has "mâner". The call must throw
    // before it writes, which the count of 0 proves.
    EXPECT_THROW(SetText20(TTipGrupareProduse::IDUnicOferta, "x"), Exception);
    EXPECT_EQ(CountWindows("Text20='x'"), 0);
    SetText20(TTipGrupareProduse::IDUnicOferta, "mâner, x");
    EXPECT_EQ(CountWindows("Text20='mâner, x'"), ofOffer);
    Plant.OVConn.ucDL().Execute("UPDATE " + Plant.Found.GasitFerestre() + " SET Text20='ușă'");
    // The database already holds this very text, so the call must pass though the row was read
    // with another.
    SetText20(TTipGrupareProduse::IDUnicOferta, "ușă"); // nothing gets lost

    // Windows that are in no cycle have nothing in common.
    Plant.SetElement("CodCicluProd", 0);
    // Cycle 0 would otherwise match each window that has no cycle.
    EXPECT_THROW(SetText20(TTipGrupareProduse::CicluProd, "x"), Exception);
    EXPECT_EQ(CountWindows("Text20='x'"), 0);
}

TEST_F(TChangesTest, AWindowsCodeIsQueuedForExport) {
    const auto write = [&](const QString& code) {
        WriteWndCode(Plant.OVConn, Plant.Found, code, Plant.TS);
    };
    const auto queued = [&] {
        return Plant.OVConn.ucDL()
            .QueryValue("SELECT COUNT(*) FROM " + Plant.OVConn.TblNames().ExportWndCode +
                            " WHERE AnOferta=:1 AND IDUnicOferta=:2 AND CodUnicElement=:3",
                        {Plant.Found.An(), Element("IDUnicOferta"), Element("CodUnicElement")})
            .toInt();
    };
    EXPECT_THROW(write("04:A2"), Exception);
    Plant.Find(Plant.Codes.Accessory);
    // An accessory is found here, but only windows take a code.
    EXPECT_THROW(write("04:A2"), Exception);
    Plant.Find(Plant.Codes.WindowOfLastYear);
    // The blanks around the code must be gone in the table. The window is last year's, so the
    // queue entry has to carry the year of its table and not the current one.
    write(" 04:A2 ");
    EXPECT_EQ(CountWindows("WndCode='04:A2'"), 1);
    EXPECT_EQ(queued(), 1);

    // Without a place in the queue the code doesn't stand either.
    Plant.OVConn.ucDL().Execute("DROP TABLE " + Plant.OVConn.TblNames().ExportWndCode);
    EXPECT_THROW(write("04:B3"), EDatabaseError);
    // The old code is still there, so the change to the window was undone together with the failed
    // queue entry.
    EXPECT_EQ(CountWindows("WndCode='04:A2'"), 1);
}

TEST_F(TChangesTest, NothingIsSaidToBeStoredForAnOrderThatIsGone) {
    Plant.Find(Plant.Codes.WindowInWork);
    SetText20(TTipGrupareProduse::IDUnicOferta, "ofertă");
    // Empties the table while the found row is still open in memory. An update that meets no row
    // must end in an exception.
    Plant.OVConn.ucDL().Execute("DELETE FROM " + Plant.Found.GasitFerestre());
    EXPECT_THROW(WriteWndCode(Plant.OVConn, Plant.Found, "04:A2", Plant.TS), EDatabaseError);
    EXPECT_THROW(SetText20(TTipGrupareProduse::IDUnicOferta, "x"), EDatabaseError);
}

} // namespace
