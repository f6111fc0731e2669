/*
 * Makes its pictures in memory: one image, half red and half white, saved in several formats, and
 * a square as DXF text. The tests load, draw or turn them and probe single pixels on either side
 * of an expected edge. Damaged input is made by cutting these files short or overwriting header
 * fields. Only the field test needs files, which it writes to a temporary folder for the cache.
 */
#include "foundation/cache/folder_cache.h"
#include "foundation/files/zip.h"
#include "foundation/pictures/pictures.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/data/client_dataset.h"
#include "platform/metafile/metafile_device.h"

#include <QBuffer>
#include <QPainter>
#include <QTemporaryDir>
#include <QtEndian>

#include <gtest/gtest.h>

namespace {

// DXF text has group codes and values on lines of their own, hence the replaced spaces. The
// outline is closed (70 1) and runs through (0, 0), (50, 0), (50, 50) and (0, 50), given by the
// codes 10 and 20.
const QByteArray Square =
    QByteArray("0 SECTION 2 ENTITIES 0 LWPOLYLINE 70 1 10 0 20 0 10 50 20 0 10 50 20 50 "
               "10 0 20 50 0 ENDSEC 0 EOF")
        .replace(' ', '\n');

/// 40 × 20 pixels, the left half red.
QImage RedAndWhite() {
    QImage image(40, 20, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter(&image).fillRect(0, 0, 20, 20, Qt::red);
    return image;
}

QByteArray Saved(const char* format) {
    QBuffer buffer;
    RedAndWhite().save(&buffer, format);
    return buffer.data();
}

QByteArray Metafile() {
    TMetafileDevice device(QSize(40, 20));
    // The temporary painter ends with this statement, so the recording is finished before File()
    // is read.
    QPainter(&device).drawImage(0, 0, RedAndWhite());
    return device.File();
}

QByteArray WithHead(const QByteArray& picture) {
    // The length 8 must be given, because the text contains zero bytes. The last four are filled
    // with the picture's size below.
    QByteArray head("\x01\0\0\x01\0\0\0\0", 8);
    qToLittleEndian(quint32(picture.size()), head.data() + 4);
    return head + picture;
}

// JPEG changes colours a little, so an exact comparison with red would fail.
bool IsReddish(const QColor& colour) {
    return colour.red() > 200 && colour.green() < 50;
}

} // namespace

TEST(Pictures, EachKindIsKnownByItsContent) {
    const struct {
        QByteArray Stream;
        TOVImageType Type;
    } cases[] = {
        {Saved("png"), itPNG},
        {Saved("jpeg"), itJPEG},
        {Saved("bmp"), itBMP},
        {WithHead(Saved("bmp")), itBMP},
        {ArhiveazaStreamZip(Saved("bmp")), itZIP_BMP},
        {Metafile(), itEMF},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(int(test.Type));
        const TPicture picture = LoadBitmapFromStream(test.Stream);
        EXPECT_EQ(picture.Type, test.Type);
        EXPECT_EQ(picture.Image.size(), QSize(40, 20));
        EXPECT_TRUE(IsReddish(picture.Image.pixelColor(10, 10)));
        EXPECT_FALSE(IsReddish(picture.Image.pixelColor(30, 10)));
    }
    for (const char* other : {"", "Hello", "%PDF-1.4"})
        EXPECT_EQ(LoadBitmapFromStream(other, {10, 10}).Type, itNone) << other;
}

TEST(Pictures, ADrawingFillsTheSizeInItsProportions) {
    const TPicture picture = LoadBitmapFromStream(Square, {200, 101});
    EXPECT_EQ(picture.Type, itDXF);
    ASSERT_EQ(picture.Image.size(), QSize(200, 101));
    const auto dark = [&](int x, int y) { return qGray(picture.Image.pixel(x, y)) < 128; };
    // The zoom is min(199 / 50, 100 / 50) = 2. The square is then 100 pixels wide, from x = 49 to
    // 149, and touches the top and bottom rows, 0 and 100.
    EXPECT_TRUE(dark(49, 50) && dark(149, 50) && dark(100, 0) && dark(100, 100));
    // One point lies left of the square, the other inside it: outlines aren't filled.
    EXPECT_FALSE(dark(20, 50) || dark(100, 50));
    EXPECT_TRUE(CreeazaBitmapDinStream(Square).isNull());
}

TEST(Pictures, DamagedOrHugeOnesRaise) {
    QByteArray hugeBitmap = Saved("bmp");
    // A BMP header holds the width at byte 18 and the height at byte 22. The file now claims 3.6
    // billion pixels but has data for 800.
    qToLittleEndian(60000, hugeBitmap.data() + 18);
    qToLittleEndian(60000, hugeBitmap.data() + 22);
    // Each stream keeps enough of its start to be recognised, so the failure comes from the
    // decoder and not as an unknown kind. The zipped "text" unpacks well but is no BMP.
    for (const QByteArray& stream :
         {Saved("png").left(60), Saved("jpeg").left(60), Saved("bmp").left(40), hugeBitmap,
          Metafile().left(500), ArhiveazaStreamZip("text"),
          ArhiveazaStreamZip(Saved("bmp")).left(60), Square.left(40),
          QByteArray("A CAD Binary DXF\r\n\x1A")})
        EXPECT_THROW(LoadBitmapFromStream(stream, {10, 10}), EFormatError)
            << stream.left(60).toHex().toStdString();
}

TEST(Pictures, AHugeMetafileTakesLittleMemory) {
    QByteArray huge = Metafile();
    // Bytes 32 and 36 of an EMF header are the right and bottom edge of its frame, in hundredths
    // of a millimetre: almost 16 m each way. The image is nevertheless held to 4000 pixels a side.
    qToLittleEndian(1587500, huge.data() + 32);
    qToLittleEndian(1587500, huge.data() + 36);
    EXPECT_EQ(CreeazaBitmapDinStream(huge).size(), QSize(4000, 4000));
}

TEST(Pictures, DrawnIntoARectangle) {
    // One of each, since pixel pictures and metafiles are drawn in different ways but must land in
    // the same place.
    for (const QByteArray& stream : {Saved("png"), Metafile()}) {
        QImage image(100, 100, QImage::Format_RGB32);
        image.fill(Qt::blue);
        QPainter painter(&image);
        DeseneazaImagineDinStream(stream, painter, {0, 0, 100, 100}, true, 20, 10);
        // 80 × 40 pixels in the middle of the room from (10, 30) to (90, 90)
        EXPECT_EQ(image.pixelColor(12, 38), QColor(Qt::blue));
        EXPECT_EQ(image.pixelColor(12, 42), QColor(Qt::red));
        EXPECT_EQ(image.pixelColor(87, 78), QColor(Qt::white));
        EXPECT_EQ(image.pixelColor(87, 82), QColor(Qt::blue));
        // Without the proportions the picture fills the whole rectangle, and red reaches the lower
        // left corner.
        DeseneazaImagineDinStream(stream, painter, {0, 0, 100, 100}, false);
        EXPECT_EQ(image.pixelColor(2, 97), QColor(Qt::red));
        // Margins of 5 use up all 10 pixels; the call has to return without drawing.
        DeseneazaImagineDinStream(stream, painter, {0, 0, 10, 10}, false, 0, 5);
    }
}

TEST(Pictures, Turned) {
    const QImage quarter = RotesteBitmap90(RedAndWhite());
    EXPECT_EQ(quarter.size(), QSize(20, 40));
    // A clockwise quarter turn brings the left half to the top.
    EXPECT_EQ(quarter.pixelColor(10, 10), QColor(Qt::red));
    EXPECT_EQ(quarter.pixelColor(10, 30), QColor(Qt::white));

    const QImage square = RotesteBitmapInPatrat(RedAndWhite(), 180);
    EXPECT_EQ(square.size(), QSize(45, 45));
    // The picture covers x = 2.5 to 42.5 in the square, and half a turn has swapped its halves:
    // white is now on the left.
    EXPECT_EQ(square.pixelColor(15, 22), QColor(Qt::white));
    EXPECT_EQ(square.pixelColor(30, 22), QColor(Qt::red));
    EXPECT_TRUE(RotesteBitmapInPatrat({}, 30).isNull());
}

TEST(Pictures, FieldsHoldThemOrNameTheirFile) {
    QTemporaryDir folder;
    ReplaceFile(folder.filePath("Images/Usi/1.png"), Saved("png"));
    ReplaceFile(folder.filePath("Images/Profil.dxf"), Square);
    TFolderCache cache(folder.path());

    TClientDataSet dataSet;
    dataSet.FieldDefs() = {{"Imagine", TFieldKind::Blob}, {"Fisier", TFieldKind::WideMemo}};
    dataSet.CreateDataSet();
    dataSet.Append();
    const TField& picture = dataSet.FieldByName("Imagine");
    TField& fileName = dataSet.FieldByName("Fisier");
    // The new record's blob is still empty, which loads nothing and raises nothing.
    EXPECT_EQ(LoadBitmapFromField(picture).Type, itNone);
    dataSet.FieldByName("Imagine").SetValue(Saved("bmp"));
    EXPECT_EQ(LoadBitmapFromField(picture).Type, itBMP);
    EXPECT_EQ(CreeazaBitmapDinCamp(picture).size(), QSize(40, 20));

    // The text is empty here, so the default name decides; the next line has no default either.
    EXPECT_EQ(LoadBitmapFromField(fileName, {10, 10}, "Profil.dxf", &cache).Type, itDXF);
    EXPECT_EQ(LoadBitmapFromField(fileName, {10, 10}, "", &cache).Type, itNone);
    // The name may lead into a subfolder, and wins over the default name from here on.
    fileName.SetValue("Usi\\1.png");
    EXPECT_EQ(LoadBitmapFromField(fileName, {10, 10}, "Profil.dxf", &cache).Type, itPNG);
    // Without a cache a named file can't be found, and nothing is loaded.
    EXPECT_EQ(LoadBitmapFromField(fileName, {10, 10}, "Profil.dxf").Type, itNone);
    fileName.SetValue("lipsa.png");
    EXPECT_EQ(LoadBitmapFromField(fileName, {10, 10}, "", &cache).Type, itNone);
}
