/*
 * Tests what the service keeps in its folder: settings, enciphered secrets, the lock against a
 * second service, and the logs. Each test works in a temporary folder and looks at the files
 * themselves, not only at what the functions return.
 */
#include "apps/export-service/service/export_service.h"
#include "apps/export-service/service/service_log.h"
#include "engine/core/installation_keys.h"
#include "foundation/text/ciphers.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QRegularExpression>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

// The sections and keys differ in case on purpose, and Container4 lies behind a gap, so it isn't
// read. Without a RootPath, the service's own folder is the root. The model is readable by others,
// which its successor must not be.
TEST(ExportSettings, TheModelBecomesTheServicesOwnAndItsKeyIsEnciphered) {
    const QTemporaryDir folder;
    ReplaceFile(folder.filePath("Framix.model.ini"),
                "[general]\nContainer1=Nord\ncontainer2=Sud\nContainer4=Vest\n"
                "[Server]\nURL=https://erp.example/\nHeader_Field_X_IPS_APIKey=secret-key\n");
    QFile::setPermissions(folder.filePath("Framix.model.ini"), QFile::ReadOwner | QFile::ReadOther);
    const TExportPlaces places = ReadExportPlaces(folder.path());
    EXPECT_EQ(places.Containers, QStringList({"Nord", "Sud"}));
    EXPECT_EQ(places.RootPath, folder.path() + '/');
    // The first round finds the typed key and enciphers it; the second can only get it by
    // deciphering.
    for (int start = 0; start < 2; ++start) {
        EXPECT_EQ(ReadErpServer(places).APIKey, "secret-key");
        EXPECT_FALSE(ReadWholeFile(folder.filePath("Framix.ini")).contains("secret-key"));
    }
    for (const char* file : {"Framix.ini", "Installation.ini"})
        EXPECT_FALSE(QFile::permissions(folder.filePath(file)) &
                     (QFile::ReadGroup | QFile::ReadOther));
}

// The passwords hold a semicolon, a quotation mark and letters beyond ASCII, which have to survive
// both the settings file and the cipher.
TEST(ExportSettings, PasswordsOfDatabasesAreEncipheredWhereTheEnginesReadThem) {
    const QTemporaryDir folder;
    ReplaceFile(folder.filePath("Framix.ini"), "[General]\nRootPath=engines\n");
    ReplaceFile(folder.filePath("Local.model.ini"), "[ConectareDateLocale]\nPassword=pass;\"1\n"
                                                    "[ConectareDateLocaleNord]\nPassword=ăîș\n");
    QDir(folder.path()).mkdir("engines");
    const QString root = ReadExportPlaces(folder.path()).RootPath;
    HideConnectionPasswords(root);
    // The second call finds empty passwords and must not overwrite the enciphered ones with them.
    HideConnectionPasswords(root);
    const QString key = TInstallationKeys::Load(root).Connection;
    EXPECT_EQ(CitesteTextCodificat(root + "Local.psw", key), "pass;\"1");
    EXPECT_EQ(CitesteTextCodificat(root + "LocalNord.psw", key), "ăîș");
    EXPECT_EQ(ReadWholeFile(root + "Local.INI"), "[ConectareDateLocale]\nPassword=\n"
                                                 "[ConectareDateLocaleNord]\nPassword=\n");
}

TEST(ExportService, ASecondOneKeepsOutOfTheFolder) {
    const QTemporaryDir folder;
    auto first = std::make_unique<TExportWndDB>(folder.path(), TExportPeriods());
    EXPECT_THROW(TExportWndDB(folder.path(), {}), EFileError);
    // The lock goes with the object that holds it, so the folder is free again.
    first.reset();
    EXPECT_NO_THROW(TExportWndDB(folder.path(), {}));
}

TEST(ServiceLog, KeepsEveryLineOfADayAndTheLatestApart) {
    const QTemporaryDir folder;
    for (int line = 1; line <= 30; ++line)
        SalveazaInLog(folder.path(), "line " + QString::number(line));
    SalveazaInLog(folder.path(), "");
    const QStringList latest =
        QString(ReadWholeFile(folder.filePath("LogInstant.log"))).split("\r\n", Qt::SkipEmptyParts);
    ASSERT_EQ(latest.size(), 21);
    EXPECT_TRUE(latest[0].contains(
        QRegularExpression(R"(^\d{4}(\.\d\d){2} \d\d(\.\d\d){2}  \d+ KB  line 10$)")));
    EXPECT_EQ(ReadWholeFile(folder.filePath(QDate::currentDate().toString("'Log'yyyy-MM-dd'.log'")))
                  .count('\n'),
              30);
}

// In the second round "a" is known and only "c" passes. "b" was missing there, so the third round
// says it again. The second "a" of the first round is held back within the round itself.
TEST(ServiceLog, SaysAgainOnlyWhatWasMissingInTheRoundBefore) {
    QStringList said;
    TLogOfNews news([&](const QString& text) { said << text; });
    for (const QStringList& round : {QStringList{"a", "b", "a"}, {"a", "c"}, {"b", "a"}}) {
        news.StartRound();
        std::ranges::for_each(round, std::ref(news));
    }
    EXPECT_EQ(said, QStringList({"a", "b", "c", "b"}));
}

} // namespace
