#include "apps/workstation/documents/page_texts.h"
#include "foundation/data/packets.h"

#include <QBuffer>
#include <QPainter>
#include <QPrinter>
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
    const struct {
        QSize Size;
        int Pieces;
        int Sheets;
    } documents[] = {
        {{210, 297}, 1, 1}, {{210, 3 * 297}, 3, 3}, {{210, 297}, 3, 1}, {{210, 3 * 297}, 1, 1}};
    for (const auto& [size, pieces, sheets] : documents) {
        QPrinter printer;
        printer.setOutputFileName(folder.filePath("document.pdf"));
        TiparesteDocument({Picture(size), pieces, {}}, printer);
        QFile file(folder.filePath("document.pdf"));
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        EXPECT_TRUE(file.readAll().contains("/Count " + QByteArray::number(sheets))) << pieces;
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
