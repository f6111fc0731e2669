#include "platform/base/files.h"
#include "platform/base/paths.h"
#include "platform/testing/print.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

TEST(Paths, NoPathLeadsOutOfItsFolder) {
    const std::pair<const char*, const char*> cases[] = {
        {"Images\\Termopan/4.jpg", "Images/Termopan/4.jpg"},
        {"Images\\\\.\\4.jpg", "Images/4.jpg"},
        {"\\Images\\4.jpg", "Images/4.jpg"},
        {"a..b.cds", "a..b.cds"},
        {"Images\\..\\..\\secret", ""},
        {"C:\\secret", ""},
        {"", ""},
    };
    for (const auto& [path, clean] : cases)
        EXPECT_EQ(CleanRelativePath(path), QString(clean)) << path;
}

TEST(Paths, WhatExistsIsFoundInAnyLetterCase) {
    const QTemporaryDir folder;
    const QString name = folder.filePath("Images/Țeavă/Ușă.PNG");
    ReplaceFile(name, "x");
    EXPECT_EQ(PathBelowFolder(folder.path(), "images\\ȚEAVĂ\\ușă.png"), name);
    EXPECT_EQ(PathBelowFolder(folder.path(), "images\\țeavă\\New\\a.png"),
              folder.filePath("Images/Țeavă/New/a.png"));
    EXPECT_EQ(PathBelowFolder(folder.filePath("Images"), "..\\Images\\Țeavă\\Ușă.PNG"), QString());
}
