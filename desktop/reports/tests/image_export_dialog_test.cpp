#include "desktop/controls/testing/dialogs.h"
#include "desktop/reports/image_export_dialog.h"
#include "engine/reports/filters/export_filters.h"
#include "platform/base/errors.h"

#include <QCheckBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QTemporaryDir>
#include <QTest>

#include <gtest/gtest.h>

TEST(ImageExportDialog, TypedPagesAreSavedUnderTheChosenName) {
    const QTemporaryDir folder;
    TfrxPNGExportZD filter;
    filter.DefaultPath = folder.path();
    filter.ShowModal = [](auto& asking, const QString& report) {
        return AskForImageExport(asking, report);
    };

    TDialogs user;
    user.Expect([](QDialog& shown) {
        auto& dialog = dynamic_cast<TfrxIMGExportDialogZD&>(shown);
        QTest::keyClicks(dialog.PageNumbersE, "2x-3");
        dialog.Resolution->setText("192");
        dialog.accept();
    });
    user.Expect([](QDialog& file) { file.accept(); });
    ASSERT_TRUE(filter.Export(TPreparedPages(3, {{100, 50}, {}}), "FastReport\\Offer.fr3"));

    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files),
              (QStringList{"Offer.1.png", "Offer.2.png"}));
    EXPECT_EQ(QImage(folder.filePath("Offer.1.png")).size(), QSize(200, 100));
}

TEST(ImageExportDialog, AResolutionThatIsNoNumberChangesNothing) {
    TfrxEMFExportZD filter;
    TfrxIMGExportDialogZD dialog(filter);
    EXPECT_TRUE(dialog.CompLevel->isHidden());
    dialog.CropPage->setChecked(true);
    dialog.Resolution->setText("fine");
    EXPECT_THROW(dialog.ApplyTo(filter), EConvertError);
    EXPECT_FALSE(filter.CropImages);
}
