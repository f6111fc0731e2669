/*
 * Tests TZDDBImage on a table of three rows: a readable picture, damaged bytes and an empty field.
 * Display options are set before SetDataField(), because that call loads the picture at once; the
 * tests then move, edit or post the table and compare the control with the field or the file.
 */
#include "desktop/controls/image/db_image.h"
#include "foundation/cache/folder_cache.h"
#include "platform/base/files.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <QBuffer>
#include <QTemporaryDir>
#include <QTest>

#include <gtest/gtest.h>

namespace {

QByteArray PictureBytes(const QSize& size, const char* format = "PNG") {
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::red);
    QByteArray bytes;
    QBuffer buffer(&bytes);
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, format);
    return bytes;
}

class DbImage : public testing::Test {
protected:
    DbImage() {
        FTable.FieldDefs() = {{"Cod", TFieldKind::WideString, 10},
                              {"Poza", TFieldKind::Blob},
                              {"Fisier", TFieldKind::WideString, 50}};
        FTable.CreateDataSet();
        for (const auto& [code, picture] :
             {std::pair("a", PictureBytes({200, 100})), {"b", "damaged"}, {"c", QByteArray()}}) {
            FTable.Append();
            FTable.Field(0).SetValue(code);
            FTable.Field(1).SetValue(picture);
            FTable.Post();
        }
        // Appending left the table on its last row; the tests start at the 200x100 picture.
        FTable.First();
        FImage.resize(110, 110);
    }

    // Declared before FImage and so destroyed after it, as FImage subscribes to the table.
    TClientDataSet FTable;
    TZDDBImage FImage;
};

} // namespace

TEST_F(DbImage, AStretchedPictureKeepsItsProportionsInsideTheBorder) {
    FImage.BorderWidth = 5;
    FImage.Stretch = FImage.MaintainAspectRatio = true;
    FImage.SetDataField(&FTable, "Poza");
    // The border leaves 100x100 at (5, 5). The picture scales to 100x50, and (100 - 50) / 2 = 25
    // moves it down to y = 30.
    EXPECT_EQ(FImage.PictureRectangle(), QRect(5, 30, 100, 50));
}

TEST_F(DbImage, FollowsTheRowAndSurvivesDamagedPictures) {
    FImage.SetDataField(&FTable, "Poza");
    EXPECT_EQ(FImage.Picture().Type, itPNG);
    // First comes the damaged row, then the empty one. grab() makes paintEvent() run without a
    // picture.
    for (int i = 0; i < 2; ++i) {
        FTable.Next();
        EXPECT_EQ(FImage.Picture().Type, itNone);
        FImage.grab();
    }
}

TEST_F(DbImage, AChangeIsStoredWithTheRowAndEscTakesItBack) {
    FImage.SetDataField(&FTable, "Poza");
    FImage.SavedPicture = TSavedPicture::JPEG;
    const QByteArray before = FTable.Field(1).AsBytes();
    FImage.LoadFromStream(PictureBytes({8, 8}));
    // JPEG data begins with FF D8. PNG bytes were loaded, so the field holds a newly encoded
    // picture.
    EXPECT_TRUE(FTable.Field(1).AsBytes().startsWith("\xFF\xD8"));
    QTest::keyClick(&FImage, Qt::Key_Escape);
    EXPECT_EQ(FTable.Field(1).AsBytes(), before);
    EXPECT_EQ(FImage.Picture().Image.width(), 200);
    FImage.CutToClipboard();
    FTable.Post();
    EXPECT_TRUE(FTable.Field(1).IsNull());
    // Post() ended the edit, so the paste begins another, with the picture that the cut left on
    // the clipboard.
    FImage.PasteFromClipboard();
    EXPECT_FALSE(FTable.Field(1).IsNull());
}

TEST_F(DbImage, ATextFieldNamesAFileOfTheDesignData) {
    const QTemporaryDir folder;
    ReplaceFile(folder.filePath("Images/Profile/a.png"), PictureBytes({20, 10}));
    TFolderCache cache(folder.path());
    FImage.SetFolderCache(&cache);
    FImage.ImageFolder = "Profile";
    FImage.ImageCodeDataField = "Cod";
    FImage.ImageExtension = "png";
    // The fixture never fills Fisier, so the file name is built from Cod.
    FImage.SetDataField(&FTable, "Fisier");
    EXPECT_EQ(FImage.DXFFileNameOrDefault(), "Profile\\a.png");
    EXPECT_EQ(FImage.Picture().Image.width(), 20);
    FImage.LoadFromStream(PictureBytes({30, 10}, "BMP"));
    EXPECT_EQ(QImage(folder.filePath("Images/Profile/a.png")).width(), 30);
    EXPECT_FALSE(FTable.IsEditing());
    // Row b leads to "Profile\b.png", which the folder doesn't have.
    FTable.Next();
    EXPECT_EQ(FImage.Picture().Type, itNone);
}
