/*
 * Runs the same expectations twice, once with the files loose in a temporary folder and once with
 * them packed in an archive there, so both kinds of storage must behave alike. SetUp writes the
 * files in the form that the parameter chooses and then asks for the archive, which succeeds
 * either way but leaves one active only in the second case. The tests then work through the cache,
 * or change the disk without telling it and see whether it notices. A second suite runs only with
 * an archive, for behaviour that loose files don't have.
 */
#include "foundation/cache/container_manager.h"
#include "foundation/cache/folder_cache.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

/// The packet of a table with one column and one row.
QByteArray Table(int value, const QString& column = "Cod") {
    TZDClientDataSet table;
    table.FieldDefs().Add(column, TFieldKind::Int32);
    table.CreateDataSet();
    table.Append();
    table.Field(0).SetValue(value);
    table.Post();
    // Makes the row plain data in the packet rather than a logged insertion.
    table.MergeChangeLog();
    return table.SaveToBytes();
}

// Only Exception and what derives from it becomes text; anything else thrown passes through to the
// test.
QString ErrorOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const Exception& error) {
        return error.Message();
    }
    return "no error";
}

/// The same files in a folder and in an archive.
class FolderCache : public testing::TestWithParam<bool> {
protected:
    void SetUp() override {
        if (GetParam())
            WriteArchive("Date.ov17b", Files);
        else
            for (const auto& [path, content] : Files)
                ReplaceFile(Folder.filePath(path), content);
        // The name is given even when no such file was written. That must count as success too,
        // and the next check tells the two cases apart.
        ASSERT_EQ(Cache.SetArhivaOVFile("Date.ov17b", 17), TDeschidereArhiva::Reusita);
        ASSERT_EQ(Cache.ArhivaOV_Active(), GetParam());
    }

    void WriteArchive(const QString& name, const std::map<QString, QByteArray>& files) {
        // The same version that SetUp passes to SetArhivaOVFile; a test below asks for 16 and is
        // refused.
        TArhivaOV archive(17);
        for (const auto& [path, content] : files)
            archive.AddFile(path, content);
        QFile file(Folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        archive.SaveMemoryArchive(&file);
    }

    // Note.txt begins with a UTF-8 byte order mark and has two lines parted by CR LF. The bytes C8
    // 99 and C4 83 are ș and ă, so as text it must read "ușă" and "prag", without the mark.
    std::map<QString, QByteArray> Files{{"Culori.cds", Table(1)},
                                        {"Note.txt", "\xEF\xBB\xBF"
                                                     "u\xC8\x99\xC4\x83\r\nprag"},
                                        {"FormePredef/A.cfu", "a"},
                                        {"FormePredef/Uși/B.CFU", "b"},
                                        {"FormePredef/Uși/B.txt", "c"}};
    QTemporaryDir Folder;
    // Declared after Folder because it is built from that folder's path; it is also destroyed
    // before the folder is removed.
    TFolderCache Cache{Folder.path()};
};

INSTANTIATE_TEST_SUITE_P(InAFolderAndInAnArchive, FolderCache, testing::Bool());

} // namespace

TEST_P(FolderCache, FilesAreReadWrittenAndListed) {
    // The stored path is FormePredef/Uși/B.CFU: neither letter case, that of Ș included, nor the
    // kind of slash may matter.
    EXPECT_EQ(Cache.OpenFile("formepredef\\UȘI\\b.cfu"), "b");
    EXPECT_EQ(Cache.OpenStrings("Note.txt").Lines(), QStringList({"ușă", "prag"}));
    // Results are relative to the folder asked for and keep their stored case, with backslashes
    // between the parts. B.txt drops out by its extension.
    EXPECT_EQ(Cache.GetFilesWithExtensionRecursive("FormePredef\\", ".cfu").Lines(),
              QStringList({"A.cfu", "Uși\\B.CFU"}));
    // Written in another letter case than the stored name, yet it must replace that file's
    // content.
    Cache.SaveFile("FORMEPREDEF\\a.cfu", "new");
    EXPECT_EQ(Cache.OpenFile("FormePredef/A.cfu"), "new");
    Cache.DeleteFile("FormePredef/A.cfu");
    EXPECT_FALSE(Cache.FileExists("FormePredef/A.cfu"));
    EXPECT_FALSE(Cache.GetFileDate("FormePredef/A.cfu").isValid());
    // The message gives an archive by its bare file name, but a folder by its full path.
    const QString place = GetParam() ? "Date.ov17b/" : Folder.path() + "/";
    EXPECT_EQ(ErrorOf([&] { Cache.OpenFile("FormePredef/A.cfu"); }),
              place + "FormePredef/A.cfu\r\nFile not found!");
}

TEST_P(FolderCache, NothingOutsideIsReadOrWritten) {
    ReplaceFile(Folder.filePath("data/a.txt"), "a");
    TFolderCache inner(Folder.filePath("data"));
    // Without an archive, Culori.cds really lies one level above the inner folder, so the answer
    // comes from the path leading outside and not from a missing file.
    EXPECT_FALSE(inner.FileExists("..\\Culori.cds"));
    EXPECT_TRUE(inner.GetFilesWithExtensionRecursive("..", "").IsEmpty());
    EXPECT_THROW(inner.SaveFile("../b.txt", "b"), EFileError);
    EXPECT_THROW(Cache.SaveFile("../b.txt", "b"), EFileError);
    // The file to rename exists, so it is the target that is refused. Renaming answers false where
    // saving throws.
    EXPECT_FALSE(inner.RenameFile("a.txt", "../b.txt"));
}

TEST_P(FolderCache, ATableIsLoadedAgainOnlyWhenItsFileChanged) {
    TZDClientDataSet table;
    int loadings = 0;
    // Counts real loadings; opening a table that is still up to date must not raise it.
    table.AfterOpen = [&](TDataSet&) { ++loadings; };
    Cache.OpenTable(table, "Culori.cds");
    Cache.OpenTable(table, "Culori.cds");
    EXPECT_EQ(loadings, 1);
    EXPECT_FALSE(Cache.FileChangedFromLastOpen(table));

    TZDClientDataSet other;
    Cache.OpenTable(other, "Culori.cds");
    other.Edit();
    other.Field(0).SetValue(2);
    other.Post();
    // Saving makes this table's own copy the current one, while the first table still holds the 1
    // that it loaded earlier.
    Cache.SaveTable(other);
    EXPECT_FALSE(Cache.FileChangedFromLastOpen(other));
    EXPECT_TRUE(Cache.FileChangedFromLastOpen(table));
    Cache.ReOpenTable(table);
    EXPECT_EQ(loadings, 2);
    EXPECT_EQ(table.Field(0).AsInteger(), 2);
}

TEST_P(FolderCache, AMissingTableIsFoundOnceItIsThere) {
    TZDClientDataSet table;
    EXPECT_THROW(Cache.OpenTable(table, "Serii.cds"), EFileError);
    Cache.OpenTable(table, "Culori.cds");
    // With InchideTabelul a missing file closes the table instead of throwing. The table is tied
    // to Serii.cds all the same, which is why ReOpenTable can load it later.
    Cache.OpenTable(table, "Serii.cds", TFisierLipsa::InchideTabelul);
    EXPECT_FALSE(table.Active());
    // Saving a closed table must not create its file.
    Cache.SaveTable(table);
    EXPECT_FALSE(Cache.TableExists("Serii"));
    Cache.SaveFile("Serii.cds", Table(3));
    Cache.ReOpenTable(table);
    EXPECT_EQ(table.Field(0).AsInteger(), 3);
    // The next reopening must read the newly named file, so the value goes from 3 to 1.
    Cache.SetTable(table, "Culori.cds");
    Cache.ReOpenTable(table);
    EXPECT_EQ(table.Field(0).AsInteger(), 1);
}

TEST_P(FolderCache, ADamagedTableIsNamed) {
    Cache.SaveFile("Serii.cds", "damaged");
    TZDClientDataSet table;
    // Only the beginning is compared, since the reason for the failure follows the file's name.
    EXPECT_TRUE(ErrorOf([&] {
                    Cache.OpenTable(table, "Serii.cds");
                }).startsWith("Error loading Serii.cds: "));
    EXPECT_FALSE(table.Active());
}

TEST_P(FolderCache, TheCurrencyTableCanBeTheInstallationsOwn) {
    const QString root = Folder.filePath("root");
    TZDClientDataSet table;
    Cache.SaveFile("Valuta.cds", Table(5, "Valoare"));
    // The third argument is a root folder apart from the data. With ValutaLocala set, the currency
    // table is read from and written to that root.
    TFolderCache cache(Folder.path(), {}, root);
    cache.SetArhivaOVFile("Date.ov17b", 17);
    cache.ValutaLocala = true;
    ReplaceFile(root + "/Valuta.cds", Table(5, "Valoare")); // without the column Ordine
    // A local table without Ordine is of no use: it is deleted and the dataset stays closed.
    cache.OpenTableValuta(table, "Valuta.cds");
    EXPECT_FALSE(table.Active());
    EXPECT_FALSE(QFile::exists(root + "/Valuta.cds"));

    // This one has Ordine, so after saving it can be opened and its file stays in the root.
    table.FieldDefs() = {{"Ordine", TFieldKind::Int32}, {"Valoare", TFieldKind::Float}};
    table.CreateDataSet();
    cache.SaveTableValuta(table, "Valuta.cds");
    cache.OpenTableValuta(table, "Valuta.cds");
    EXPECT_TRUE(table.Active());
    EXPECT_TRUE(QFile::exists(root + "/Valuta.cds"));
}

// ---- the archive

namespace {

// The parameter is true throughout this suite, so SetUp leaves an archive open for each test.
class ArchiveOfFolder : public FolderCache {};

INSTANTIATE_TEST_SUITE_P(InAnArchive, ArchiveOfFolder, testing::Values(true));

} // namespace

TEST_P(ArchiveOfFolder, TellsWhyAnArchiveDoesNotOpen) {
    QString error;
    // The file holds version 17, so asking for 16 fails. The archive that SetUp had opened is
    // given up as well, and its name with it.
    EXPECT_EQ(Cache.SetArhivaOVFile("Date.ov17b", 16, &error), TDeschidereArhiva::Defecta);
    EXPECT_EQ(error, Folder.filePath("Date.ov17b") + ": Versiune de arhiva necunoscuta.");
    EXPECT_FALSE(Cache.ArhivaOV_Active());
    EXPECT_EQ(Cache.ArhivaOVFile(), QString());
}

TEST_P(ArchiveOfFolder, AReplacedOrRenamedArchiveIsOpenedAgain) {
    // Written past the cache, which has to notice on the next opening that the file is no longer
    // the one it read.
    WriteArchive("Date.ov17b", {{"Culori.cds", Table(22)}});
    TZDClientDataSet table;
    Cache.OpenTable(table, "Culori.cds");
    EXPECT_EQ(table.Field(0).AsInteger(), 22);
    QFile::remove(Folder.filePath("Date.ov17b"));
    WriteArchive("Date2.ov17b", {{"Culori.cds", Table(33, "Culoare")}, {"Serii.cds", Table(1)}});
    // Nobody tells the cache the new name; it must find Date2.ov17b in the folder by itself.
    Cache.ReOpenTable(table);
    EXPECT_EQ(table.Field(0).AsInteger(), 33);
    EXPECT_EQ(Cache.ArhivaOVFileName(), Folder.filePath("Date2.ov17b"));
}

TEST_P(ArchiveOfFolder, OnlyASessionThatOutlivesItOpensAClosedArchiveAgain) {
    Cache.CloseWithoutSave();
    EXPECT_FALSE(Cache.FileExists("Culori.cds"));
    // A closed archive counts as having no files until this allows the next access to open it
    // again.
    Cache.RedeschideArhiva = true;
    EXPECT_TRUE(Cache.FileExists("Culori.cds"));
}

TEST_P(ArchiveOfFolder, AnArchiveWithADamagedTableIsNotWrittenAnyMore) {
    Cache.SaveFile("Serii.cds", "damaged");
    // Saved before any table is read from the archive, so the damage hasn't been met yet. These
    // bytes are what the file is compared with at the end.
    Cache.ArhivaOV_SaveMemoryArchive();
    const QByteArray before = ReadWholeFile(Cache.ArhivaOVFileName());
    TZDClientDataSet table;
    EXPECT_THROW(Cache.OpenTable(table, "Serii.cds"), EFormatError);
    // A sound change, but after the failed loading even this must not reach the disk.
    Cache.SaveFile("Culori.cds", Table(4));
    Cache.ArhivaOV_SaveMemoryArchive();
    EXPECT_EQ(ReadWholeFile(Cache.ArhivaOVFileName()), before);
}
