#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <QFileInfo>
#include <QTemporaryDir>

#include <gtest/gtest.h>

TEST(Files, ReplacingCreatesTheFolderAndKeepsAPrivateFilePrivate) {
    const QTemporaryDir folder;
    const QString name = folder.filePath("new/folder/secret.ini");
    ReplaceFile(name, "first", true);
    ReplaceFile(name, "second", true);
    EXPECT_EQ(ReadWholeFile(name), "second");
    EXPECT_FALSE(QFileInfo(name).permissions() & (QFile::ReadGroup | QFile::ReadOther));
}

TEST(Files, ErrorsNameTheFile) {
    try {
        ReadWholeFile("/nowhere/at/all");
        FAIL();
    } catch (const EFileError& error) {
        EXPECT_TRUE(error.Message().startsWith("/nowhere/at/all: "));
    }
}
