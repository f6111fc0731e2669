#include "apps/workstation/documents/page_texts.h"
#include "foundation/data/packets.h"

#include <QBuffer>
#include <QPainter>
#include <QPrinter>
#include <QProcess>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

QByteArray Picture(const QSize& size) {
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::white);
    QByteArray bytes;
    QBuffer buffer(&bytes);
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, "PNG");
    return bytes;
}

} // namespace

TEST(Printing, EachPieceHasItsSheet) {
    const QTemporaryDir folder;
    const QSizeF a4(210, 297), low(100, 18), narrow(18, 100);
    const struct {
        QSizeF Sheet;
        double Margin;
        QSize Picture;
        int Pieces;
        int Sheets;
    } documents[] = {{a4, 0, {210, 297}, 1, 1},      {a4, 0, {210, 3 * 297}, 3, 3},
                     {a4, 0, {210, 297}, 3, 1},      {a4, 0, {210, 3 * 297}, 1, 1},
                     {low, 0, {1000, 180}, 2, 1},    {low, 0, {1000, 2 * 180}, 2, 2},
                     {low, 3, {1000, 180}, 3, 1},    {low, 3, {940, 120}, 3, 1},
                     {narrow, 3, {180, 1000}, 2, 1}, {narrow, 3, {180, 2 * 1000}, 2, 2}};
    for (const auto& [sheet, margin, size, pieces, sheets] : documents) {
        QPrinter printer;
        printer.setOutputFileName(folder.filePath("document.pdf"));
        const QMarginsF margins(margin, margin, margin, margin);
        printer.setPageLayout({QPageSize(sheet, QPageSize::Millimeter), QPageLayout::Portrait,
                               margins, QPageLayout::Millimeter, margins});
        TiparesteDocument({Picture(size), pieces, {}}, printer);
        QFile file(folder.filePath("document.pdf"));
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        EXPECT_TRUE(file.readAll().contains("/Count " + QByteArray::number(sheets)))
            << sheet.height() << " mm, " << size.height() << " dots, " << pieces;
    }
}

TEST(Printing, APictureForATurnedSheetKeepsItsProportions) {
    const QTemporaryDir folder;
    const QString file = folder.filePath("document.pdf");
    const struct {
        QSizeF Sheet;
        QSize Picture;
        bool IsStretched;
    } documents[] = {{{210, 297}, {2970, 2100}, false},
                     {{28, 89}, {890, 280}, false},
                     {{100, 50}, {1000, 500}, false},
                     {{60, 56}, {560, 600}, true}}; // a little, but upright
    for (const auto& [sheet, size, isStretched] : documents) {
        QPrinter printer;
        printer.setOutputFileName(file);
        printer.setPageSize(QPageSize(sheet, QPageSize::Millimeter));
        TiparesteDocument({Picture(size), 2, {}}, printer);
        QProcess process;
        process.start("pdfimages", {"-list", file});
        ASSERT_TRUE(process.waitForFinished());
        const QString picture = QString(process.readAllStandardOutput()).section('\n', 2, 2);
        const auto dotsPerInch = [&](int column) {
            return picture.section(' ', column, column, QString::SectionSkipEmpty).toInt();
        };
        EXPECT_GT(dotsPerInch(12), 0) << qPrintable(picture);
        EXPECT_EQ(std::abs(dotsPerInch(12) - dotsPerInch(13)) > 5, isStretched)
            << sheet.height() << " mm";
    }
}

TEST(Printing, TextsBelongToADocument) {
    TClientDataSet table;
    OpenTexteSup(table, {});
    const QList<QVariantList> rows = {{1, "date", 100, 200, 9},
                                      {1, "Time", 5, QVariant(), 0},
                                      {1, "date", QVariant(), 2, 9},
                                      {1, "other", 1, 1, 9},
                                      {2, "time", 1, 1, 9}};
    for (const QVariantList& row : rows) {
        table.Append();
        for (int i = 0; i < row.size(); ++i)
            table.Field(i).SetValue(row[i]);
        table.Post();
    }
    const std::vector<TPageText> texts = PageTexts(CDSInHex(table), 1);
    ASSERT_EQ(texts.size(), 2u);
    EXPECT_EQ(texts[0].X, 100);
    EXPECT_EQ(texts[0].FontSize, 9);
    EXPECT_EQ(texts[1].Kind, TPageText::Time);
    EXPECT_EQ(texts[1].FontSize, 12);
    EXPECT_TRUE(PageTexts("no table", 1).empty());
}
