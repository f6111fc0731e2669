/*
 * Tests archives by writing, changing and spoiling real files in a temporary folder. Each test
 * starts from the file that SetUp writes and mostly opens it anew, so that what is checked comes
 * from the disk. They cover reading back, changing, two programs at once, the version, and the two
 * ways damage is found: by an entry's content and by the block's checksum.
 */
#include "foundation/cache/arhiva_ov.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QBuffer>
#include <QFileInfo>
#include <QTemporaryDir>

#include <gmock/gmock.h>

namespace {

/// An archive file with two entries in memory and one that stays in the file.
class ArhivaOV : public testing::Test {
protected:
    void SetUp() override {
        TArhivaOV archive(17);
        archive.AddFile("Culori.cds", "colours");
        archive.AddFile("Images\\Ușă.png", Picture, TArhOption::StaysInFile);
        archive.AddFile("Serii.cds", QByteArray(2000, 's'));
        QFile file(FileName);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        archive.SaveMemoryArchive(&file);
    }

    /// Spoils eight bytes of the file.
    void Damage(qint64 offset) {
        // Eight bytes replace eight, so the size and the offsets in the file still hold.
        QByteArray content = ReadWholeFile(FileName);
        ReplaceFile(FileName, content.replace(offset, 8, "damaged!"));
    }

    QTemporaryDir Folder;
    QString FileName = Folder.filePath("Date.ov17b");
    QString Marker = Folder.filePath("ReloadDB");
    // Its own first bytes and a length of 100,008, more than one 64 KiB read unless it is
    // compressed.
    QByteArray Picture = "picture " + QByteArray(100'000, 'p');
};

QByteArray Content(TArhivaOV& archive, const QString& path) {
    return archive.ExtractFile(archive.IndexOf(path)).value_or("none");
}

} // namespace

TEST_F(ArhivaOV, WhatWasWrittenIsReadAgain) {
    TArhivaOV archive(17);
    archive.LoadFromFile(FileName);
    EXPECT_TRUE(archive.TestCRC());
    EXPECT_TRUE(archive.TestAll());
    EXPECT_EQ(Content(archive, "CULORI.cds"), "colours");
    // Letter case and the kind of slash make no difference, beyond ASCII letters too.
    EXPECT_EQ(Content(archive, "images/ușă.PNG"), Picture);
    EXPECT_FALSE(archive.FileInfo(archive.IndexOf("Images\\Ușă.png")).InMemory);
    EXPECT_EQ(archive.IndexOf("missing.cds"), -1);
}

TEST_F(ArhivaOV, ChangesAreWrittenBesideWhatStaysInTheFile) {
    {
        TArhivaOV archive;
        archive.LoadFromFile(FileName);
        archive.AddFile("culori.cds", "other colours");
        archive.AddFile("New.txt", "", TArhOption::Uncompressed);
        archive.DeleteFile(archive.IndexOf("Serii.cds"));
        // Content that stays in the file can't be replaced by a new version.
        EXPECT_THROW(archive.AddFile("Images/Ușă.png", "x"), EFileError);
        archive.SaveMemoryArchive();
        EXPECT_EQ(Content(archive, "Images/Ușă.png"), Picture);
    }
    TArhivaOV archive(17);
    archive.LoadFromFile(FileName);
    // Three at first, one added and one deleted; replacing "culori.cds" adds none. The replaced
    // entry keeps its place and its first spelling.
    ASSERT_EQ(archive.Count(), 3);
    EXPECT_EQ(archive.FileInfo(0).Path, QString("Culori.cds"));
    EXPECT_EQ(Content(archive, "Culori.cds"), "other colours");
    EXPECT_EQ(Content(archive, "New.txt"), "");
    EXPECT_EQ(Content(archive, "Images/Ușă.png"), Picture);
}

TEST_F(ArhivaOV, AnotherProgramsChangesAreNeitherOverwrittenNorMisread) {
    TArhivaOV archive;
    archive.LoadFromFile(FileName);
    archive.AddFile("Culori.cds", "mine");
    TArhivaOV other;
    other.LoadFromFile(FileName);
    other.AddFile("Serii.cds", "theirs");
    other.SaveMemoryArchive();
    // The other archive was saved first, so writing now would undo its change. Reading the picture
    // fails as well, because its offset was taken from the former file. Neither counts as damage,
    // so there is no marker.
    EXPECT_THROW(archive.SaveMemoryArchive(), EFileError);
    EXPECT_THROW(Content(archive, "Images/Ușă.png"), EFileError);
    EXPECT_FALSE(archive.BazaDefecta());
    EXPECT_FALSE(QFileInfo::exists(Marker));
}

TEST_F(ArhivaOV, OnlyTheVersionAskedForIsOpened) {
    try {
        // An archive made without a number, as in the other tests, opens version 17 too.
        TArhivaOV(16).LoadFromFile(FileName);
        FAIL();
    } catch (const EFormatError& error) {
        EXPECT_EQ(error.Message(), FileName + ": Versiune de arhiva necunoscuta.");
    }
}

TEST_F(ArhivaOV, ADamagedEntryMarksTheArchiveForGood) {
    TArhivaOV archive;
    archive.LoadFromFile(FileName);
    // Spoils the start of the picture's zlib stream. Its first two bytes become "da", 0x6461 or
    // 25697, which isn't a multiple of 31 as zlib requires, hence "incorrect header check".
    Damage(archive.FileInfo(archive.IndexOf("Images/Ușă.png")).Offset);
    archive.LoadFromFile(FileName);

    TStringList errors;
    // With a list, the errors are gathered and the archive is only marked in memory; without one,
    // as below, the first error is raised and the marker file appears.
    EXPECT_FALSE(archive.TestAll(&errors));
    EXPECT_EQ(errors.Lines(), QStringList("Images/Ușă.png: incorrect header check"));
    EXPECT_TRUE(archive.BazaDefecta());
    EXPECT_FALSE(QFileInfo::exists(Marker));
    EXPECT_EQ(Content(archive, "Culori.cds"), "colours");

    const QByteArray before = ReadWholeFile(FileName);
    // Once damage is known, saving does nothing and raises nothing, so the file stays as it was.
    archive.AddFile("Culori.cds", "never written");
    archive.SaveMemoryArchive();
    EXPECT_EQ(ReadWholeFile(FileName), before);

    try {
        archive.TestAll();
        FAIL();
    } catch (const EFormatError& error) {
        EXPECT_EQ(error.Message(),
                  QString("Error decompressing Images/Ușă.png\r\nincorrect header check"));
        EXPECT_TRUE(QFileInfo::exists(Marker));
    }
}

TEST_F(ArhivaOV, ADamagedBlockIsToldByItsChecksum) {
    // The block ends the file, and its last bytes are contents in memory, not index. Loading
    // therefore still succeeds, and only the checksum shows the damage.
    Damage(QFileInfo(FileName).size() - 8);
    TArhivaOV archive;
    archive.LoadFromFile(FileName);
    EXPECT_FALSE(archive.TestCRC());
    EXPECT_TRUE(archive.BazaDefecta());
}
