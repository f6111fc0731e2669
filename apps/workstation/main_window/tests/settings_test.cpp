#include "apps/workstation/main_window/settings_panel.h"
#include "apps/workstation/main_window/tests/workstation.h"
#include "platform/base/files.h"
#include "platform/settings/settings.h"

#include <QDir>
#include <QLineEdit>
#include <QMessageBox>

using enum TDeskWindow;

namespace {

QString SettingsFile() {
    return UserSettingsFolder() + "settings.ini";
}

/// The lines that the stored settings have now, and hadn't before.
QStringList NewLines(const QByteArray& before) {
    QStringList lines = QString(ReadWholeFile(SettingsFile())).split('\n');
    for (const QString& line : QString(before).split('\n'))
        lines.removeOne(line);
    lines.sort();
    return lines;
}

} // namespace

TEST_F(Workstation, StartingAndSwitchingOffChangeNoSetting) {
    Start();
    const QByteArray before = ReadWholeFile(SettingsFile());
    Scan(Codes.Badge + '\n' + Codes.WindowInWork + "\nDOC2\nSHUTDOWN\n");
    EXPECT_EQ(TimesSwitchedOff, 1);
    Window->close();
    EXPECT_EQ(ReadWholeFile(SettingsFile()), before);
}

TEST_F(Workstation, AdminSavesWhatWasChangedAndNothingElse) {
    // A printer that is unplugged now, and a port that the mode doesn't need
    Start(
        sample::PostGeamuire,
        {{"cbxPrinterDoc2", "Hala"}, {"cbxEticImprImplicita", "1"}, {"dscboxPrinterPort", "lp9"}});
    const QByteArray before = ReadWholeFile(SettingsFile());
    Scan(Codes.Badge + '\n');
    EXPECT_FALSE(Choose("Setări"));
    EXPECT_FALSE(Window->findChild<TSettingsPanel*>());
    Scan(Codes.AdminBadge + '\n');
    EXPECT_TRUE(Choose("Setări"));
    Click("Tabel contor citiri pe toate posturile");
    EXPECT_TRUE(Window->Desk().IsOpen(ContorCitiri));
    Click("Verifică per stație (nu per utilizator)");
    EXPECT_FALSE(Window->Desk().IsOpen(ContorCitiri));
    Click("Imaginea doi");
    EXPECT_FALSE(Window->Desk().IsOpen(Imagine2));
    Click("Ore de manoperă");
    Click("Salvează și închide");
    EXPECT_EQ(NewLines(before),
              QStringList({"TTipTotalCitiri=1", "cbxImg2=0", "cbxVerifPerStatieLaContorCitiri=1"}));
    EXPECT_EQ(TimesRestarted, 1);
}

TEST_F(Workstation, TheSettingsCloseWhenAdminLeaves) {
    Start();
    Scan(Codes.AdminBadge + '\n');
    Choose("Setări");
    Bar().edtCititor->setFocus();
    Scan("LOGOFF\n");
    EXPECT_TRUE(Window->findChild<TSettingsPanel*>()->isHidden());
    Scan(Codes.Badge + '\n' + Codes.WindowInWork + '\n');
    EXPECT_EQ(Answer().OutColor, TMessagePanel::Green);
}

TEST_F(Workstation, WhoeverTypesSettingsIsNotIdle) {
    Start(sample::PostControl);
    Scan(Codes.AdminBadge + '\n');
    auto& timer = *Window->findChild<QTimer*>("TimerLogoff");
    const int patience = timer.interval();
    for (const bool isOpen : {false, true}) {
        if (isOpen)
            Choose("Setări");
        timer.start(50'000);
        Press(Qt::Key_Shift);
        EXPECT_EQ(timer.interval(), isOpen ? patience : 50'000);
    }
}

TEST_F(Workstation, SettingsThatCannotBeSavedSaySoAndWorkGoesOn) {
    Start();
    Scan(Codes.AdminBadge + '\n');
    Choose("Setări");
    Window->findChild<QLineEdit*>("edtUser")->setText("somebody");
    ASSERT_TRUE(QFile::remove(SettingsFile()) && QDir().mkdir(SettingsFile()));
    QString told;
    InDialog([&](QWidget& dialog) {
        told = static_cast<QMessageBox&>(dialog).text();
        dialog.close();
    });
    Click("Salvează și închide");
    EXPECT_TRUE(told.contains("settings.ini")) << qPrintable(told);
    EXPECT_EQ(TimesRestarted, 0);
    EXPECT_SOON(Window->isActiveWindow());
    Scan(Codes.WindowInWork);
    EXPECT_EQ(Answer().OutColor, TMessagePanel::Green);
}

TEST_F(Workstation, TheCountersFactorTakesBothDecimalSigns) {
    for (const QString typed : {"2.5x", "-2,5"}) {
        Start(sample::PostGeamuire, {{"edtCoefMulAfisCitiri", "1234.5"}});
        const QByteArray before = ReadWholeFile(SettingsFile());
        Scan(Codes.AdminBadge + '\n');
        Choose("Setări");
        auto& factor = *Window->findChild<QLineEdit*>("edtCoefMulAfisCitiri");
        EXPECT_EQ(factor.text(), "1234" + QLocale().decimalPoint() + "5");
        factor.clear();
        QTest::keyClicks(&factor, typed);
        Click("Salvează și închide");
        EXPECT_EQ(NewLines(before), QStringList("edtCoefMulAfisCitiri=2.5"));
    }
}

TEST_F(Workstation, StartsWithoutReadableSettingsAndSaysSo) {
    Start();
    Window.reset();
    ASSERT_TRUE(QFile::remove(SettingsFile()) && QDir().mkdir(SettingsFile()));
    Window = std::make_unique<TFormOVTarkon>();
    Window->show();
    EXPECT_SOON(Answer().Text.contains("settings.ini"));
    EXPECT_EQ(Answer().OutColor, TMessagePanel::Red);
    Window->close();
    EXPECT_TRUE(QFileInfo(SettingsFile()).isDir());
}
