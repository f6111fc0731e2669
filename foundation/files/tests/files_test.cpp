/*
 * Checks the name helpers on plain strings and the file operations on real files. Each Files test
 * gets a temporary folder of its own, deleted with the fixture. Write fills it, Path names things
 * in it, and Below lists what an operation left, so that surplus and missing entries both show.
 */
#include "foundation/files/files.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QDir>
#include <QDirIterator>
#include <QTemporaryDir>

#include <gtest/gtest.h>

TEST(FileNames, EndTheirFolderWithAnySeparator) {
    // In "/a.b/" the dot belongs to the folder, so the name without extension is empty.
    struct {
        QString Path, Folder, Name, WithoutExtension;
    } cases[] = {
        {"/data/a.b.cfu", "/data/", "a.b.cfu", "a.b"},
        {"C:\\Date\\x.cds", "C:\\Date\\", "x.cds", "x"},
        {"C:x", "C:", "x", "x"},
        {"x.cds", "", "x.cds", "x"},
        {"/a.b/", "/a.b/", "", ""},
        {"", "", "", ""},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(ExtrageCaleFisier(test.Path), test.Folder);
        EXPECT_EQ(ExtrageNumeFisier(test.Path), test.Name);
        EXPECT_EQ(NumeFisierFaraExtensie(test.Path), test.WithoutExtension);
    }
}

TEST(FileNames, AreMadeValid) {
    EXPECT_EQ(NumeFisierValid("4/16/4 \"Float\": a<b>?*|\\\n"), "4_16_4 _Float__ a_b______");
    EXPECT_EQ(NumeFisierValid("Sticlă 4 mm."), "Sticlă 4 mm.");
    EXPECT_EQ(NumeFisierValid(""), "---");
    EXPECT_EQ(NumeFisierValid(".."), "_");
}

class Files : public testing::Test {
protected:
    // The content is the name itself, so a test can tell which file a copy came from.
    void Write(const QString& name) const { ReplaceFile(Path(name), name.toUtf8()); }
    QString Path(const QString& name) const { return Folder.filePath(name); }

    /// All below a folder, in order.
    QStringList Below(const QString& name) const {
        QDirIterator entries(Path(name), QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                             QDirIterator::Subdirectories);
        QStringList names;
        while (entries.hasNext())
            names += QDir(Path(name)).relativeFilePath(entries.next());
        names.sort();
        return names;
    }

    const QTemporaryDir Folder;
};

TEST_F(Files, CopyingReplacesTheTargetOrLeavesItAlone) {
    Write("source");
    Write("target");
    // Here the temporary file already exists when the source proves missing; in the next call it
    // can't even be made. Neither may change the target or leave anything behind, which the list
    // at the end shows.
    EXPECT_FALSE(CopiazaFisier(Path("missing"), Path("target")));
    EXPECT_FALSE(CopiazaFisier(Path("source"), Path("missing/target")));
    EXPECT_EQ(ReadWholeFile(Path("target")), "target");
    EXPECT_TRUE(CopiazaFisier(Path("source"), Path("target")));
    EXPECT_EQ(ReadWholeFile(Path("target")), "source");
    EXPECT_EQ(Below("."), QStringList({"source", "target"}));
}

TEST_F(Files, AnImportedFileTakesThePlaceOfAnEarlierOne) {
    Write("Importate/order");
    ReplaceFile(Path("order"), "new");
    MutaFisierInImportate(Path("order"));
    EXPECT_EQ(Below("."), QStringList({"Importate", "Importate/order"}));
    EXPECT_EQ(ReadWholeFile(Path("Importate/order")), "new");
    // The file has moved, so both renames fail, and the earlier import has to survive that.
    EXPECT_THROW(MutaFisierInImportate(Path("order")), EFileError);
    EXPECT_EQ(ReadWholeFile(Path("Importate/order")), "new") << "there was nothing to import";
}

TEST_F(Files, FoldersAreCopiedWithAllBelowThem) {
    for (const char* name : {"from/.hidden", "from/a/b/c", "from/2026 old/x", "from/2026/x",
                             "from/2000 x/x", "from/Data12/x", "from/Data0/x", "from/Date/x"})
        Write(name);
    // Holds "to/a/b/c" at first, so finding "from/a/b/c" in it later proves that it was replaced.
    Write("to/a/b/c");
    QStringList told;
    CopiazaDosar(Path("from"), Path("to"), [&told](const QString& name) { told += name; });
    EXPECT_EQ(Below("to"), Below("from"));
    EXPECT_EQ(told.size(), 8);
    EXPECT_EQ(ReadWholeFile(Path("to/a/b/c")), "from/a/b/c");

    // The target lies inside the source: if the entries were listed after making it, "current"
    // would be copied into itself. "2026 old" and "Data12" are left out as archives.
    CopiazaDosar(Path("from"), Path("from/current"), {}, true);
    EXPECT_EQ(Below("from/current"),
              QStringList({".hidden", "2000 x", "2000 x/x", "2026", "2026/x", "Data0", "Data0/x",
                           "Date", "Date/x", "a", "a/b", "a/b/c"}));
    EXPECT_THROW(CopiazaDosar(Path("missing"), Path("new")), EFileError);
}

TEST_F(Files, DeletingStaysInTheFolder) {
    Write("outside/kept");
    Write("session/.hidden");
    Write("session/a/b");
    QFile::link(Path("outside"), Path("session/link"));
    // Below doesn't list a dangling link, but one left over would keep "a" from being deleted and
    // so raise an error.
    QFile::link(Path("nowhere"), Path("session/a/dangling"));
    StergeFolder(Path("session"), false);
    EXPECT_EQ(Below("."), QStringList({"outside", "outside/kept", "session"}));
    StergeFolder(Path("session"), true);
    // The second call finds no folder and must not raise.
    StergeFolder(Path("session"), true);
    EXPECT_EQ(Below("."), QStringList({"outside", "outside/kept"}));

    const QString before = QDir::currentPath();
    // If an empty name were taken for the current folder, "kept" would be deleted.
    QDir::setCurrent(Path("outside"));
    EXPECT_THROW(StergeFolder("", false), EFileError);
    QDir::setCurrent(before);
    EXPECT_EQ(Below("outside"), QStringList("kept"));
}

TEST_F(Files, DataFilesAreFoundByTheirEnding) {
    EXPECT_EQ(CautaFisierArhivaOV(Path("missing")), "");
    // The pattern has to cover the whole name, which leaves out "c.ov17b.tmp", but in any letter
    // case, which lets "A.OV17B" in.
    for (const char* name : {"b.ov17b", "A.OV17B", "c.ov17b.tmp", "x.newdb"})
        Write(name);
    EXPECT_EQ(CautaFisierArhivaOV(Folder.path()), "A.OV17B");
    EXPECT_EQ(CautaFisierNewDB(Folder.path()), "x.newdb");
}

TEST_F(Files, AReadOnlyFileBecomesWritable) {
    Write("a");
    QFile::setPermissions(Path("a"), QFile::ReadOwner);
    StergeAtributReadOnly(Path("a"));
    StergeAtributReadOnly(Path("missing"));
    EXPECT_TRUE(QFile::permissions(Path("a")) & QFile::WriteOwner);
}
