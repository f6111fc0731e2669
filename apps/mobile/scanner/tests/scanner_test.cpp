#include "apps/mobile/scanner/barcode_scanner.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"

#include <QPainter>
#include <QTemporaryDir>
#include <QTest>

#include <ZXing/BitMatrix.h>
#include <ZXing/MultiFormatWriter.h>
#include <gtest/gtest.h>

namespace {

/// As a camera sees a label: not straight, on a grey ground.
QImage Photo(ZXing::BarcodeFormat format, const QString& text) {
    const auto bits = ZXing::MultiFormatWriter(format).encode(text.toStdString(), 400, 160);
    QImage label(bits.width(), bits.height(), QImage::Format_RGB32);
    for (int y = 0; y < bits.height(); ++y)
        for (int x = 0; x < bits.width(); ++x)
            label.setPixel(x, y, bits.get(x, y) ? 0xFF202020 : 0xFFF0F0F0);
    QImage photo(640, 480, QImage::Format_RGB32);
    photo.fill(0xFF909090);
    QPainter painter(&photo);
    painter.translate(110, 140);
    painter.rotate(4);
    painter.drawImage(0, 0, label);
    return photo;
}

TEST(Scanner, ReadsPhotographedLabels) {
    const TCodBare bar = CitesteCodBare(Photo(ZXing::BarcodeFormat::Code128, "001001900101"));
    EXPECT_EQ(bar.Text, "001001900101");
    EXPECT_EQ(bar.Format, "CODE_128");
    EXPECT_EQ(CitesteCodBare(Photo(ZXing::BarcodeFormat::QRCode, "R07-2")).Format, "QR_CODE");
    // As encoded: without the brackets that are for people, and without a Codabar's ends.
    EXPECT_EQ(CitesteCodBare(Photo(ZXing::BarcodeFormat::Code128, "\u00F10100614141123452")).Text,
              "0100614141123452");
    EXPECT_EQ(CitesteCodBare(Photo(ZXing::BarcodeFormat::Codabar, "A40156B")).Text, "40156");
    QImage empty(64, 48, QImage::Format_RGB32);
    empty.fill(Qt::white);
    EXPECT_EQ(CitesteCodBare(empty).Text, "");
    EXPECT_EQ(CitesteCodBare({}).Text, "");
}

TEST(Scanner, AStrayKeyIsNoPartOfTheNextCode) {
    TBarCodeScanner scanner(nullptr);
    QStringList codes;
    scanner.OnScannerCompleted = [&](const TCodBare& code) { codes.append(code.Text); };
    const std::pair<char, int> keys[] = {{'x', 1000},  {'A', 3000}, {'1', 3010}, {'\r', 3020},
                                         {'\r', 3030}, {'B', 3040}, {'\r', 3050}};
    for (const auto& [text, time] : keys) {
        QKeyEvent key(QEvent::KeyPress, text == '\r' ? Qt::Key_Return : Qt::Key_A, {}, QChar(text));
        key.setTimestamp(time);
        scanner.TakeKey(key);
    }
    EXPECT_EQ(codes, QStringList({"A1", "B"}));
}

TEST(Scanner, FilmsUntilItIsStopped) {
    const QTemporaryDir folder;
    Photo(ZXing::BarcodeFormat::Code128, "PK00000012").save(folder.filePath("1.png"));
    TBarCodeScanner scanner(PictureCamera(folder.path()));
    QStringList codes;
    int pictures = 0;
    scanner.OnPicture = [&](const QImage&) { ++pictures; };
    scanner.OnScannerCompleted = [&](const TCodBare& code) {
        codes.append(code.Text);
        scanner.DoStopScan();
    };
    scanner.DoTriggerScan();
    scanner.SetScannerType(TScannerType::ZebraDataWedge);
    scanner.DoTriggerScan();
    QTest::qWait(100);
    EXPECT_EQ(pictures, 0) << "no other scanner films";

    scanner.SetScannerType(TScannerType::CameraDecoder);
    scanner.DoTriggerScan();
    ASSERT_TRUE(Eventually([&] { return !codes.isEmpty(); }));
    EXPECT_EQ(codes, QStringList("PK00000012"));
    const int seen = pictures;
    QTest::qWait(200);
    EXPECT_EQ(pictures, seen);
    EXPECT_EQ(codes.size(), 1);
}

} // namespace
