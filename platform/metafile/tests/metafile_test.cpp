#include "platform/base/errors.h"
#include "platform/metafile/internal/dib.h"
#include "platform/metafile/internal/emf_format.h"
#include "platform/metafile/internal/writer.h"
#include "platform/metafile/metafile.h"
#include "platform/metafile/metafile_device.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include <gtest/gtest.h>

namespace {

using TRecords = std::vector<TNewRecord>;

/// A file of 100 × 100 pixels, one unit each, with a black pen and a green brush.
QByteArray FileOf(const TRecords& records) {
    TMetafileDevice device(QSize(100, 100));
    QPainter(&device).end();
    QByteArray body = TNewRecord(Emf::SetMapMode).Add(Emf::MapText).Bytes() +
                      TNewRecord(Emf::CreateBrush).Add(1, 0, 0x00FF00, 0).Bytes() +
                      TNewRecord(Emf::SelectObject).Add(1).Bytes();
    for (const TNewRecord& record : records)
        body += record.Bytes();
    return QByteArray(device.File()).insert(device.File().size() - 20, body);
}

/// Without smoothing, so that colours are exact.
QImage Played(const QByteArray& file, const QSize& size = {100, 100}) {
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    TMetafile(file).Play(painter, image.rect());
    return image;
}

QRect Ink(const QImage& image) {
    QRect ink;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (qGray(image.pixel(x, y)) < 128)
                ink |= QRect(x, y, 1, 1);
    return ink;
}

TNewRecord Box(Emf::TRecordType type, int left, int top, int right, int bottom) {
    return TNewRecord(type).Add(left, top, right, bottom);
}

QImage Chequered() {
    QImage image(2, 2, QImage::Format_RGB32);
    image.setPixelColor(0, 0, Qt::red);
    image.setPixelColor(1, 0, Qt::green);
    image.setPixelColor(0, 1, Qt::blue);
    image.setPixelColor(1, 1, Qt::white);
    return image;
}

QImage RedSquare() {
    QImage image(100, 100, QImage::Format_RGB32);
    image.fill(Qt::red);
    return image;
}

/// The left half is black.
QImage HalfWhite() {
    QImage image(100, 100, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter(&image).fillRect(0, 0, 50, 100, Qt::black);
    return image;
}

TNewRecord Stretched(const QImage& image, int x, int y, int width, int height, quint32 operation) {
    const TDib dib = WriteDib(image);
    return TNewRecord(Emf::StretchDIBits)
        .AddBounds()
        .Add(x, y, 0, 0, image.width(), image.height(), 80, 40, 120, dib.Bits.size(), 0, operation,
             width, height)
        .AddBytes(dib.Info)
        .AddBytes(dib.Bits);
}

/// The picture where the other one is white, which begins at its pixel (maskX, 0).
TNewRecord Masked(const QImage& image, const QImage& mask, int maskX) {
    const TDib dib = WriteDib(image), maskDib = WriteDib(mask);
    const int imageAt = 128, maskAt = imageAt + 40 + int(dib.Bits.size());
    return TNewRecord(Emf::MaskBlt)
        .AddBounds()
        .Add(0, 0, image.width(), image.height(), Emf::SourceCopy, 0, 0)
        .Add(0x3F800000, 0, 0, 0x3F800000, 0, 0)
        .Add(0, 0, imageAt, 40, imageAt + 40, dib.Bits.size())
        .Add(maskX, 0, 0, maskAt, 40, maskAt + 40, maskDib.Bits.size())
        .AddBytes(dib.Info)
        .AddBytes(dib.Bits)
        .AddBytes(maskDib.Info)
        .AddBytes(maskDib.Bits);
}

/// The whole device's picture but for what has the colour.
TNewRecord WithoutColour(const QImage& image, quint32 colour) {
    const TDib dib = WriteDib(image);
    return TNewRecord(Emf::TransparentBlt)
        .AddBounds()
        .Add(0, 0, 100, 100, colour, 0, 0)
        .Add(0x3F800000, 0, 0, 0x3F800000, 0, 0)
        .Add(0, 0, 108, 40, 148, dib.Bits.size(), image.width(), image.height())
        .AddBytes(dib.Info)
        .AddBytes(dib.Bits);
}

TNewRecord Text(const QString& text, int x, int y, int advance = 0) {
    QByteArray characters, advances;
    for (const QChar c : text)
        characters.append(char(c.unicode())).append('\0');
    TNewRecord record(Emf::ExtTextOutW);
    const int advancesAt = 76 + (int(characters.size()) + 3) / 4 * 4;
    record.AddBounds().Add(1, 0, 0, x, y, text.size(), 76, 0, 0, 0, -1, -1,
                           advance ? advancesAt : 0);
    record.AddBytes(characters);
    if (advance)
        for (int i = 0; i < text.size(); ++i)
            record.Add(advance);
    return record;
}

TNewRecord Font(int height, int angle = 0) {
    return TNewRecord(Emf::CreateFont)
        .Add(2, height, 0, angle, angle, 400, 0, 0)
        .AddBytes(QByteArray("A\0r\0i\0a\0l\0", 10).leftJustified(64, '\0'));
}

} // namespace

TEST(Metafile, RecordsDoWhatTheySay) {
    const QColor black = Qt::black, white = Qt::white, green = Qt::green, red = Qt::red;
    const TNewRecord rectangle = Box(Emf::Rectangle, 20, 20, 80, 80);
    const TNewRecord inverts = TNewRecord(Emf::SetRop2).Add(6);
    const struct {
        const char* Name;
        TRecords Records;
        QPoint Point;
        QColor Expected;
    } cases[] = {
        {"inside", {rectangle}, {21, 21}, green},
        {"right edge excluded", {rectangle}, {79, 50}, black},
        {"beyond the right edge", {rectangle}, {80, 50}, white},
        {"stock object",
         {TNewRecord(Emf::SelectObject).Add(0x80000004), rectangle},
         {50, 50},
         black},
        {"deleted object stays current",
         {TNewRecord(Emf::DeleteObject).Add(1), rectangle},
         {50, 50},
         green},
        {"16-bit polygon",
         {TNewRecord(Emf::Polygon16)
              .AddBounds()
              .Add(3, 20 | 20 << 16, 80 | 20 << 16, 20 | 80 << 16)},
         {30, 30},
         green},
        {"upwards in tenths of a millimetre",
         {TNewRecord(Emf::SetMapMode).Add(Emf::MapLoMetric), Box(Emf::Rectangle, 0, -264, 264, 0)},
         {50, 50},
         green},
        {"isotropic mapping keeps proportions",
         {TNewRecord(Emf::SetMapMode).Add(Emf::MapIsotropic),
          TNewRecord(Emf::SetWindowExt).Add(10, 10), TNewRecord(Emf::SetViewportExt).Add(100, 50),
          Box(Emf::Rectangle, 0, 0, 10, 10)},
         {70, 25},
         white},
        {"turned by a quarter",
         {TNewRecord(Emf::SetWorldTransform).Add(0, 0x3F800000, 0xBF800000, 0, 0x42C80000, 0),
          Box(Emf::Rectangle, 0, 0, 100, 20)},
         {90, 90},
         green},
        {"inverted twice", {inverts, rectangle, rectangle}, {50, 50}, white},
        {"state restored",
         {TNewRecord(Emf::SaveDC), TNewRecord(Emf::SelectObject).Add(0x80000004),
          Box(Emf::IntersectClipRect, 0, 0, 10, 10), TNewRecord(Emf::RestoreDC).Add(-1), rectangle},
         {50, 50},
         green},
        {"clipped away", {Box(Emf::ExcludeClipRect, 40, 40, 60, 60), rectangle}, {50, 50}, white},
        {"clipped to a path",
         {TNewRecord(Emf::BeginPath), Box(Emf::Ellipse, 20, 20, 80, 80), TNewRecord(Emf::EndPath),
          TNewRecord(Emf::SelectClipPath).Add(Emf::RegionCopy), rectangle},
         {24, 24},
         white},
        {"closed figure of a path",
         {TNewRecord(Emf::BeginPath), TNewRecord(Emf::MoveTo).Add(20, 20),
          TNewRecord(Emf::LineTo).Add(80, 20), TNewRecord(Emf::LineTo).Add(80, 80),
          TNewRecord(Emf::CloseFigure), TNewRecord(Emf::EndPath),
          TNewRecord(Emf::StrokeAndFillPath).AddBounds()},
         {50, 50},
         black},
        {"arc runs counter-clockwise",
         {TNewRecord(Emf::Pie).Add(0, 0, 100, 100, 100, 50, 50, 0)},
         {70, 30},
         green},
        {"picture", {Stretched(Chequered(), 20, 20, 60, 60, Emf::SourceCopy)}, {22, 22}, red},
        {"picture turned upside down",
         {Stretched(Chequered(), 20, 80, 60, -60, Emf::SourceCopy)},
         {22, 22},
         Qt::blue},
        {"picture joined by AND",
         {rectangle, Stretched(Chequered(), 20, 20, 60, 60, 0x008800C6)},
         {22, 22},
         black},
        {"masked: see-through", {rectangle, Masked(RedSquare(), HalfWhite(), 0)}, {21, 50}, green},
        {"masked: white", {Masked(RedSquare(), HalfWhite(), 0)}, {80, 50}, red},
        {"mask moved away", {Masked(RedSquare(), HalfWhite(), INT_MIN)}, {80, 50}, white},
        {"other colours kept", {rectangle, WithoutColour(HalfWhite(), 0)}, {70, 50}, white},
        {"below the colour left out", {rectangle, WithoutColour(HalfWhite(), 0)}, {30, 50}, green},
        {"pattern alone",
         {TNewRecord(Emf::BitBlt)
              .AddBounds()
              .Add(20, 20, 60, 60, 0x00F00021, 0, 0)
              .AddBytes(QByteArray(48, '\0'))},
         {50, 50},
         green},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Name);
        const QColor colour = Played(FileOf(test.Records)).pixelColor(test.Point);
        EXPECT_EQ(colour.name().toStdString(), test.Expected.name().toStdString());
    }
}

TEST(Metafile, TextStandsWhereItsAlignmentAndSpacingSay) {
    const auto ink = [](quint32 align, int angle, const TNewRecord& text) {
        return Ink(Played(FileOf({Font(-20, angle), TNewRecord(Emf::SelectObject).Add(2),
                                  TNewRecord(Emf::SetTextAlign).Add(align), text})));
    };
    const QRect left = ink(0, 0, Text("HH", 50, 50));
    EXPECT_NEAR(left.left(), 51, 2);
    EXPECT_NEAR(left.height(), 14, 2);
    EXPECT_GT(left.top(), 50);
    EXPECT_NEAR(ink(Emf::AlignRight, 0, Text("HH", 50, 50)).right(), 48, 2);
    EXPECT_NEAR(ink(Emf::AlignCentre, 0, Text("HH", 50, 50)).center().x(), 50, 1);
    EXPECT_NEAR(ink(Emf::AlignBaseline, 0, Text("HH", 50, 50)).bottom(), 49, 1);

    // Wider than the letters need: spacing. Narrower, as with another font: squeezed.
    EXPECT_NEAR(ink(0, 0, Text("HHH", 10, 50, 30)).width(), 2 * 30 + 13, 2);
    EXPECT_NEAR(ink(0, 0, Text("HHHH", 10, 50, 10)).width(), 40, 3);

    const QRect upwards = ink(0, 900, Text("HH", 50, 50));
    EXPECT_NEAR(upwards.bottom(), 48, 2);
    EXPECT_GT(upwards.left(), 50);
    EXPECT_NEAR(upwards.width(), 14, 2);
}

TEST(Metafile, APaintedDrawingLooksTheSameWhenPlayed) {
    const auto draw = [](QPainter& painter) {
        painter.setBrush(QColor(200, 220, 255));
        painter.drawRect(10, 10, 80, 40);
        painter.setPen(QPen(Qt::blue, 5));
        painter.drawLine(10, 70, 90, 60);
        painter.setPen(QPen(Qt::black, 2, Qt::DashLine));
        painter.setBrush(QBrush(Qt::red, Qt::CrossPattern));
        painter.drawEllipse(110, 10, 60, 60);
        painter.setPen(Qt::NoPen);
        painter.setBrush(Chequered().scaled(8, 8));
        painter.drawRect(10, 80, 80, 16);
        painter.setBrush(QColor(0, 0, 0, 100));
        painter.drawRect(60, 90, 60, 30);
        painter.drawImage(130, 80, Chequered().scaled(40, 40));
        painter.setClipRect(0, 100, 50, 40);
        painter.fillRect(20, 90, 100, 20, Qt::darkGreen);
        painter.setClipping(false);
        painter.setPen(Qt::darkRed);
        QFont font("Arial");
        font.setPixelSize(18);
        font.setUnderline(true);
        painter.setFont(font);
        painter.drawText(10, 136, "1200 × 1400 ș");
        painter.translate(190, 140);
        painter.rotate(-90);
        painter.drawText(0, 0, "turned");
    };
    const QSize size(200, 150);
    QImage direct(size, QImage::Format_RGB32);
    direct.fill(Qt::white);
    QPainter painter(&direct);
    draw(painter);
    painter.end();

    TMetafileDevice device(size);
    QPainter recorder(&device);
    draw(recorder);
    recorder.end();
    EXPECT_EQ(TMetafile(device.File()).Size(), size);
    const QImage played = Played(device.File(), size);

    // Hatches and dashes may start elsewhere, so compare areas of their size.
    const QSize coarse = size / 8;
    const QImage a = direct.scaled(coarse, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    const QImage b = played.scaled(coarse, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);

    int different = 0;
    for (int y = 0; y < coarse.height(); ++y)
        for (int x = 0; x < coarse.width(); ++x)
            different += std::abs(qGray(a.pixel(x, y)) - qGray(b.pixel(x, y))) > 20;
    EXPECT_LT(different, 5) << "of " << coarse.width() * coarse.height();
}

TEST(Metafile, AnInvertingLineIsAsThinAsAnotherInASmoothPicture) {
    const TMetafile line(
        FileOf({TNewRecord(Emf::SetRop2).Add(6), TNewRecord(Emf::MoveTo).Add(50, 10),
                TNewRecord(Emf::LineTo).Add(50, 90)}));
    const QRect ink = Ink(line.ToImage(line.Size()));
    EXPECT_EQ(ink.left(), 50);
    EXPECT_EQ(ink.width(), 1);
}

TEST(Metafile, APageForAPrinterIsDrawnOnFewerPixels) {
    TMetafileDevice device(QSize(9921, 14031));
    QPainter(&device).fillRect(0, 0, 4960, 14031, Qt::black);
    const TMetafile page(device.File());
    const QImage image = page.ToImage(page.ImageSize());
    EXPECT_NEAR(double(image.height()) / image.width(), 297.0 / 210, 0.001);
    EXPECT_EQ(image.pixelColor(image.width() * 49 / 100, 100), Qt::black);
    EXPECT_EQ(image.pixelColor(image.width() * 51 / 100, 100), Qt::white);
}

TEST(Metafile, TurnedTextFollowsAMirroredAxis) {
    const TRecords text{Font(-12, 900), TNewRecord(Emf::SelectObject).Add(2), Text("HHHH", 50, 50)};
    TRecords upwards{TNewRecord(Emf::SetMapMode).Add(Emf::MapAnisotropic),
                     TNewRecord(Emf::SetWindowExt).Add(100, -100),
                     TNewRecord(Emf::SetViewportExt).Add(100, 100),
                     TNewRecord(Emf::SetWindowOrg).Add(0, 100)};
    upwards.insert(upwards.end(), text.begin(), text.end());
    EXPECT_LT(Ink(Played(FileOf(text))).top(), 25);
    EXPECT_GT(Ink(Played(FileOf(upwards))).bottom(), 75);
}

TEST(Metafile, ReadsUnusualPicturesAndLeavesOutUnreadableOnes) {
    const auto info = [](int depth, int compression) {
        return TNewRecord(Emf::Header)
            .Add(40, 2, 2, depth << 16 | 1, compression, 0, 0, 0, 0, 0)
            .Bytes()
            .mid(8);
    };
    QBuffer png;
    Chequered().save(&png, "png");
    const struct {
        const char* Name;
        QByteArray Info, Bits;
        QColor Corner;
    } cases[] = {
        {"a file inside", info(0, 5), png.data(), Qt::red},
        {"one colour of 256", info(8, 0) + QByteArray("\xFF\0\0\0", 4), QByteArray(8, 0), Qt::blue},
        {"rubbish", info(0, 4), "no picture at all", Qt::white},
    };
    for (const auto& [name, header, bits, corner] : cases) {
        const TNewRecord picture = TNewRecord(Emf::StretchDIBits)
                                       .AddBounds()
                                       .Add(0, 0, 0, 0, 2, 2, 80, header.size(), 80 + header.size(),
                                            bits.size(), 0, Emf::SourceCopy, 40, 40)
                                       .AddBytes(header)
                                       .AddBytes(bits);
        const QImage image = Played(FileOf({picture, Box(Emf::Rectangle, 60, 60, 90, 90)}));
        EXPECT_EQ(image.pixelColor(1, 1), corner) << name;
        EXPECT_EQ(image.pixelColor(70, 70), Qt::green) << name;
    }

    const TNewRecord stripes = TNewRecord(Emf::CreateMonoBrush)
                                   .Add(2, 2, 32, 40, 72, 8)
                                   .AddBytes(info(1, 0))
                                   .Add(0x40, 0x40);
    const QImage image = Played(FileOf(
        {stripes, TNewRecord(Emf::SelectObject).Add(2), TNewRecord(Emf::SetTextColor).Add(0x0000FF),
         TNewRecord(Emf::SetBkColor).Add(0xFF0000), Box(Emf::Rectangle, 0, 0, 90, 90)}));
    EXPECT_EQ(image.pixelColor(50, 50), Qt::red);
    EXPECT_EQ(image.pixelColor(51, 50), Qt::blue);
}

TEST(Metafile, DamagedFilesRaise) {
    const QByteArray file =
        FileOf({Text("abc", 10, 10, 8), Stretched(Chequered(), 0, 0, 9, 9, Emf::SourceCopy)});
    for (qsizetype size = 0; size < file.size(); ++size)
        EXPECT_THROW(Played(file.left(size)), EFormatError) << size;
    EXPECT_THROW(TMetafile("BM").Size(), EFormatError);

    const TNewRecord tooFewPoints = TNewRecord(Emf::Polygon).AddBounds().Add(1'000'000'000, 1, 1);
    EXPECT_THROW(Played(FileOf({tooFewPoints})), EFormatError);
    const TNewRecord noNumber = TNewRecord(Emf::SetWorldTransform).Add(0x7FC00000, 0, 0, 0, 0, 0);
    EXPECT_THROW(Played(FileOf({noNumber})), EFormatError);
    EXPECT_THROW(Played(FileOf(TRecords(100'000, TNewRecord(Emf::SaveDC)))), EFormatError);
}

TEST(Metafile, HugeNumbersCostNothing) {
    QByteArray huge = FileOf({});
    huge.replace(32, 8, QByteArray("\0\0\x40\0\0\0\x40\0", 8)); // a frame of 41 m
    const TMetafile metafile(huge);
    EXPECT_THROW(metafile.ToImage(metafile.Size()), EFormatError);

    // Letters stretched a thousand times brought the font engine down.
    Played(FileOf({Font(-2000), TNewRecord(Emf::SelectObject).Add(2),
                   TNewRecord(Emf::SetWorldTransform).Add(0x45800000, 0, 0, 0x3F800000, 0, 0),
                   Text("abc", 10, 10)}));

    // Lines of such a width took so long that the file was given up.
    TRecords wideLines = {
        TNewRecord(Emf::SetMapMode).Add(Emf::MapAnisotropic),
        TNewRecord(Emf::SetWindowExt).Add(400, 300),
        TNewRecord(Emf::ExtCreatePen)
            .Add(2, 0, 0, 0, 0, int(Emf::PenGeometric) | Emf::PenDot, 10'000'000, 0, 0, 0, 0),
        TNewRecord(Emf::SelectObject).Add(2),
    };
    wideLines.insert(wideLines.end(), 3000,
                     TNewRecord(Emf::Polyline).AddBounds().Add(3, 10, 10, 20, 50, 60, 50));
    TMetafile(FileOf(wideLines)).ToImage({64, 48});
}
