#include "apps/workstation/settings/workstation_settings.h"
#include "platform/base/files.h"
#include "platform/settings/settings.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

class WorkstationSettings : public testing::Test {
protected:
    WorkstationSettings() { qputenv("XDG_CONFIG_HOME", Folder.path().toLocal8Bit()); }
    ~WorkstationSettings() override { qunsetenv("XDG_CONFIG_HOME"); }
    QString File() const { return UserSettingsFolder() + "settings.ini"; }

    QTemporaryDir Folder;
};

} // namespace

TEST_F(WorkstationSettings, OnlyChangesAreWritten) {
    const TWorkstationSettings first = ReadWorkstationSettings();
    EXPECT_TRUE(first.IsOpen[size_t(TDeskWindow::Document)]);
    EXPECT_FALSE(first.IsOpen[size_t(TDeskWindow::WndCode)]);
    EXPECT_EQ(first.DocumentZoom, 0);
    WriteWorkstationSettings(first, first);
    EXPECT_FALSE(QFile::exists(File()));

    TWorkstationSettings changed = first;
    changed.CoefMulAfisCitiri = 1.5;
    changed.IsOpen[size_t(TDeskWindow::WndCode)] = true;
    changed.PrinterDoc[2] = "Etichete";
    changed.Places[size_t(TDeskWindow::Text)] = QRect(10, 20, 300, 400);
    WriteWorkstationSettings(changed, first);
    EXPECT_EQ(ReadWorkstationSettings(), changed);
    EXPECT_EQ(ReadWholeFile(File()), "[\\Software\\Norvend\\Tallox 5.0]\n"
                                     "edtCoefMulAfisCitiri=1.5\n"
                                     "cbxPrinterDoc3=Etichete\n"
                                     "FormText_Left=10\n"
                                     "FormText_Top=20\n"
                                     "FormText_Width=300\n"
                                     "FormText_Hieght=400\n"
                                     "cbxWndCode=1\n");
}
