/*
 * Writes a small table to an .xlsx workbook in memory and checks the XML of its sheet. The fixture
 * fills the table with one row of values and one empty row. Its helpers make the workbook, take
 * the sheet out of the zip archive and reduce the cells to short strings, which the tests compare.
 * GoogleTest builds the fixture anew for each test, so a test may change values and labels freely.
 */
#include "foundation/workbook/dataset_workbook.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <clocale>
#include <gmock/gmock.h>
#include <zip.h>

using testing::ElementsAre;

namespace {

// Gives at most the first 100,000 unpacked bytes. When the archive doesn't open or has no such
// entry the result is empty, so the comparison in the test fails.
QByteArray ReadZipEntry(const QByteArray& archive, const char* name) {
    zip_error_t error;
    // The 0 leaves the bytes with the caller: libzip reads them in place and doesn't free them.
    zip_source_t* source =
        zip_source_buffer_create(archive.constData(), zip_uint64_t(archive.size()), 0, &error);
    zip_t* zip = zip_open_from_source(source, ZIP_RDONLY, &error);
    zip_file_t* file = zip ? zip_fopen(zip, name, 0) : nullptr;
    QByteArray content(100'000, '\0');
    content.resize(file ? zip_fread(file, content.data(), zip_uint64_t(content.size())) : 0);
    if (zip)
        zip_discard(zip);
    return content;
}

class Workbook : public testing::Test {
protected:
    Workbook() {
        using enum TFieldKind;
        FTable.FieldDefs() = {{"Nume", WideString, 20}, {"Pret", Float},   {"Livrare", Date},
                              {"Moment", DateTime},     {"Obs", WideMemo}, {"Poza", Blob}};
        FTable.CreateDataSet();
        FTable.Append();
        // One value for each field, in the order of the definitions above, which is also the order
        // of the columns A to F.
        const QVariantList values{"<Ana> & \"Țiriac\"", 2.5,
                                  QDate(2024, 3, 1),    QDateTime(QDate(2024, 3, 1), QTime(18, 0)),
                                  "one\r\ntwo\x01",     QByteArray("\0\1\2", 3)};
        for (int i = 0; i < values.size(); ++i)
            FTable.Field(i).SetValue(values[i]);
        FTable.Post();
        // A row in which no field has a value.
        FTable.Append();
        FTable.Post();
        FTable.First();
    }

    /// The sheet's XML.
    QString Sheet(const TOptiuniWorkbook& options) {
        return QString::fromUtf8(
            ReadZipEntry(ScrieDataSetInExcel(FTable, options), "xl/worksheets/sheet1.xml"));
    }
    /// "A1 text", "B2 12.5" and so on.
    static QStringList Cells(const QString& sheet) {
        // The second group takes a number from <v> or a text from <is><t>, and stays empty for a
        // cell closed by "/>". Entities aren't decoded, so the tests expect &lt; and not the
        // letter.
        static const QRegularExpression cell(
            "<c r=\"(\\w+)\"[^>]*?(?:/>|><(?:v|is><t[^>]*)>([^<]*)<)");
        QStringList cells;
        for (auto found = cell.globalMatch(sheet); found.hasNext();) {
            const QRegularExpressionMatch match = found.next();
            cells += match.captured(1) + ' ' + match.captured(2);
        }
        return cells;
    }

    TClientDataSet FTable;
};

} // namespace

TEST_F(Workbook, HoldsNamesThenTypedCells) {
    // Excel counts dates in days: 1 March 2024 is 45352, and 18:00 adds 0.75. The line break loses
    // its \r, the control character becomes _x0001_, and the bytes 0, 1, 2 are Base64. The empty
    // row gives no cells.
    EXPECT_THAT(Cells(Sheet({})),
                ElementsAre("A1 Nume", "B1 Pret", "C1 Livrare", "D1 Moment", "E1 Obs", "F1 Poza",
                            "A2 &lt;Ana&gt; &amp; \"Țiriac\"", "B2 2.5", "C2 45352", "D2 45352.75",
                            "E2 one\ntwo_x0001_", "F2 AAEC"));
    EXPECT_EQ(FTable.RecNo(), 1);
}

TEST_F(Workbook, HasDecimalPointsWhereTheRegionWritesAComma) {
    const QTemporaryDir regions;
    const QString romanian = regions.filePath("ro_RO.UTF-8");
    // Builds the locale in a temporary directory, so the test doesn't depend on those installed.
    ASSERT_EQ(QProcess::execute("localedef", {"-i", "ro_RO", "-f", "UTF-8", romanian}), 0);
    // Has to precede setlocale, which looks for the locale there.
    qputenv("LOCPATH", regions.path().toLocal8Bit());
    ASSERT_TRUE(setlocale(LC_NUMERIC, "ro_RO.UTF-8"));
    qunsetenv("LOCPATH");
    const QString sheet = Sheet({.Fields = {"Pret"}});
    // Shows that the comma was still in force after the writing.
    EXPECT_STREQ(localeconv()->decimal_point, ",");
    // The locale belongs to the whole process, so it is put back before other tests run.
    setlocale(LC_NUMERIC, "C");
    EXPECT_THAT(Cells(sheet), ElementsAre("A1 Pret", "A2 2.5"));
    EXPECT_FALSE(sheet.contains(QRegularExpression("\\d,\\d"))) << sheet.toStdString();
}

TEST_F(Workbook, FieldsLabelsAndATitleAreChosen) {
    FTable.FieldByName("Pret").SetDisplayLabel("Preț");
    const QString sheet = Sheet({.Fields = {"Pret", "Lipsa", "Nume"},
                                 .DoubleHeader = true,
                                 .Title = "Comenzi",
                                 .Protect = true,
                                 .UnlockedColumns = {"Pret"}});
    // The title takes row 1 and row 2 stays free, so names, labels and data begin at rows 3, 4 and
    // 5. Lipsa is no field and takes no column. Of the empty row only the unlocked column has a
    // cell, A6.
    EXPECT_THAT(Cells(sheet), ElementsAre("A1 Comenzi", "A3 Pret", "B3 Nume", "A4 Preț", "B4 Nume",
                                          "A5 2.5", "B5 &lt;Ana&gt; &amp; \"Țiriac\"", "A6 "));
    EXPECT_TRUE(sheet.contains("<sheetProtection sheet=\"1\""));
    EXPECT_TRUE(sheet.contains("left=\"0.4\" right=\"0.4\" top=\"0.4\" bottom=\"0.4\""));
}

TEST_F(Workbook, EveryTextFindsItsRoom) {
    FTable.FieldByName("Obs").SetDisplayLabel("Re\r\nmark\uFFFF");
    FTable.Edit();
    FTable.FieldByName("Obs").SetValue(QString(40, 'x') + "\r\n" + QString(200, 'y') + "\uFFFE");
    FTable.Post();
    const QString sheet =
        Sheet({.Fields = {"Obs"}, .LabelsOnly = true, .Title = "Gate 2\r\nTuesday"});
    EXPECT_THAT(Cells(sheet), ElementsAre("A1 Gate 2, Tuesday", "A3 Re\nmark",
                                          "A4 " + QString(40, 'x') + '\n' + QString(200, 'y')));
    const auto heights = QRegularExpression("<row r=\"(\\d)\"[^>]* ht=\"(\\d+)\"");
    QStringList found;
    for (const auto& row : heights.globalMatch(sheet))
        found << row.captured(1) + ':' + row.captured(2);
    // The two lines of the label take 30, so 15 each. The memo gets 60, more than its two lines
    // need, because the width ends near 100 and the 200 letters wrap.
    EXPECT_THAT(found, ElementsAre("3:30", "4:60"));
    EXPECT_TRUE(sheet.contains("width=\"100."));
}

TEST_F(Workbook, ATextThatNoCellHoldsIsAnError) {
    FTable.Edit();
    // An Excel cell holds at most 32,767 characters.
    FTable.FieldByName("Obs").SetValue(QString(40'000, 'x'));
    EXPECT_THROW(ScrieDataSetInExcel(FTable), Exception);
}
