#include "apps/mobile/settings/app_files.h"
#include "apps/mobile/settings/pocklet_settings.h"
#include "platform/testing/print.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

/// A device that was never used.
class MobileSettingsTest : public testing::Test {
protected:
    MobileSettingsTest() { qputenv("HOME", Home.path().toLocal8Bit()); }
    ~MobileSettingsTest() override { qputenv("HOME", FHome); }

    const QByteArray FHome = qgetenv("HOME");
    const QTemporaryDir Home;
};

TEST_F(MobileSettingsTest, ADeviceKeepsItsIdentifier) {
    const QString id = TPockletSettings().DeviceID();
    EXPECT_EQ(id.size(), 20);
    TPockletSettings settings;
    EXPECT_EQ(settings.DeviceID(), id);
    EXPECT_TRUE(settings.LogoutAutoBackground);
    settings.HostName = " plant ";
    settings.ScannerType = TScannerType::ZebraDataWedge;
    settings.LogoutAutoBackground = false;
    settings.Save();
    const TPockletSettings again;
    EXPECT_EQ(again.HostName, "plant");
    EXPECT_EQ(again.ScannerType, TScannerType::ZebraDataWedge);
    EXPECT_FALSE(again.LogoutAutoBackground);
    EXPECT_EQ(QFile::permissions(settings.RootPath() + "Settings.ini") &
                  (QFile::ReadGroup | QFile::ReadOther),
              QFile::Permissions());
}

TEST_F(MobileSettingsTest, ThePasswordIsStoredAsADigest) {
    TPockletSettings settings;
    EXPECT_FALSE(settings.HasPassword());
    settings.SetPassword("șef");
    EXPECT_TRUE(settings.IsPassword("șef"));
    EXPECT_FALSE(settings.IsPassword("sef"));
    const QString file = settings.RootPath() + "Settings.ini";
    EXPECT_FALSE(CitesteTextDinFisier(file).contains("șef"));
    TIniFile(file).WriteString("Configuratie", "ParolaSetari", "1234"); // an older version
    EXPECT_TRUE(TPockletSettings().IsPassword("1234"));
    settings.SetPassword("");
    EXPECT_FALSE(settings.HasPassword());
}

TEST_F(MobileSettingsTest, LanguagesAndTexts) {
    const QString folder = Home.path() + '/';
    EXPECT_EQ(CitesteLimbaSalvata(folder, false), "");
    SalveazaLimba(folder, "Francais");
    EXPECT_EQ(CitesteLimbaSalvata(folder, true), "Francais");
    SalveazaLimba(folder, "?");
    EXPECT_EQ(CitesteLimbaSalvata(folder, false), "");
    EXPECT_EQ(LimbaDupaCod("sw_KE"), "Svenska");
    EXPECT_EQ(LimbaDupaCod("JA"), "");
    SalveazaTextInFisier("Ușă\r\n", folder + "a.Text");
    EXPECT_EQ(CitesteTextDinFisier(folder + "a.Text"), "Ușă\r\n");
    EXPECT_EQ(CitesteTextDinFisier(folder + "b.Text"), "");
}

} // namespace
