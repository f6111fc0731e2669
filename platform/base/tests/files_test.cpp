#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <QFileInfo>
#include <QScopeGuard>
#include <QTemporaryDir>

#include <csignal>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {
bool AreModesRefused = false;
}

/// Stands before the system's, also for Qt: so a Windows share refuses permissions.
extern "C" int fchmod(int file, mode_t mode) noexcept {
    if (!AreModesRefused)
        return int(syscall(SYS_fchmod, file, mode));
    errno = EPERM;
    return -1;
}

TEST(Files, ReplacingCreatesTheFolderAndKeepsAPrivateFilePrivate) {
    const QTemporaryDir folder;
    const QString name = folder.filePath("new/folder/secret.ini");
    ReplaceFile(name, "first", true);
    ReplaceFile(name, "second", true);
    EXPECT_EQ(ReadWholeFile(name), "second");
    EXPECT_FALSE(QFileInfo(name).permissions() & (QFile::ReadGroup | QFile::ReadOther));
}

TEST(Files, WhoWasLetInStaysIn) {
    if (geteuid() != 0)
        GTEST_SKIP() << "needs root, to give a file away";
    const QTemporaryDir folder;
    const QString name = folder.filePath("connection.ini");
    const auto modeAfterReplacing = [&](int mode, bool isPrivate) {
        EXPECT_EQ(chown(name.toLocal8Bit(), 12, 34), 0);
        EXPECT_EQ(chmod(name.toLocal8Bit(), mode), 0);
        ReplaceFile(name, "new", isPrivate);
        struct stat file = {};
        stat(name.toLocal8Bit(), &file);
        EXPECT_EQ(file.st_uid, 12u);
        EXPECT_EQ(file.st_gid, 34u);
        return file.st_mode & 0777;
    };
    ReplaceFile(name, "first");
    EXPECT_EQ(modeAfterReplacing(0640, true), 0640u);
    EXPECT_EQ(modeAfterReplacing(0644, true), 0600u);
    EXPECT_EQ(modeAfterReplacing(0664, false), 0664u);
    ASSERT_EQ(chown(folder.path().toLocal8Bit(), 0, 34), 0);
    ASSERT_EQ(chmod(folder.path().toLocal8Bit(), 0777), 0);
    EXPECT_EQ(modeAfterReplacing(0777, true), 0660u);
}

TEST(Files, OnlyAPrivateFileNeedsItsPermissions) {
    const QTemporaryDir folder;
    const QString name = folder.filePath("Barcode.txt");
    ReplaceFile(name, "first");
    AreModesRefused = true;
    const auto atEnd = qScopeGuard([] { AreModesRefused = false; });
    EXPECT_THROW(ReplaceFile(name, "secret", true), EFileError);
    EXPECT_EQ(ReadWholeFile(name), "first");
    for (const char* content : {"second", ""}) {
        ReplaceFile(name, content);
        EXPECT_EQ(ReadWholeFile(name), content);
    }
}

TEST(Files, AFullDiskLeavesTheOldContent) {
    const QTemporaryDir folder;
    const QString name = folder.filePath("order.cfu");
    ReplaceFile(name, "old");
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    const auto handler = signal(SIGXFSZ, SIG_IGN);
    const rlimit full{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_THROW(ReplaceFile(name, QByteArray(5000, 'x')), EFileError);
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, handler);
    EXPECT_EQ(ReadWholeFile(name), "old");
}

TEST(Files, ARefusedReplacementLeavesNothingBehind) {
    const QTemporaryDir folder;
    ReplaceFile(folder.filePath("Barcode.txt"), "late", false, [] { return false; });
    EXPECT_TRUE(QDir(folder.path()).isEmpty());
}

TEST(Files, ErrorsNameTheFile) {
    try {
        ReadWholeFile("/nowhere/at/all");
        FAIL();
    } catch (const EFileError& error) {
        EXPECT_TRUE(error.Message().startsWith("/nowhere/at/all: "));
    }
}
