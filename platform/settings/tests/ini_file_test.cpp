/*
 * Checks the INI classes on real files in a temporary folder that is new for each test: values and
 * names that a line can't easily hold, files written by hand or in older encodings, and several
 * objects that write one file. Many tests put exact bytes into the file, change it through an
 * object and compare the bytes afterwards. Others read through a second object, because the one
 * that wrote would answer from its memory.
 */
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/settings/ini_file.h"
#include "platform/testing/print.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>
#include <thread>

class IniFile : public testing::Test {
protected:
    const QTemporaryDir Folder;
    // Has to stand below Folder, as members are initialised in this order. The file doesn't exist
    // until a test writes it.
    const QString Name = Folder.filePath("Korbel.ini");
};

TEST_F(IniFile, EveryTextComesBack) {
    // Each text is a trap for the quoting. The one that reads "%0A" within its own quotes, for
    // example, is written as ""%250A"" and must lose just the outer pair and one level of coding.
    const QStringList texts = {"",
                               "plain text",
                               "ț, ș, 玻璃",
                               "  blanks  ",
                               "10.0.0.1\r\n10.0.0.2\r\n",
                               "key=value\n[Section]\nkey=value",
                               "\"quoted\"",
                               "\"",
                               "100%",
                               "\"%0A\"",
                               "\t%0A",
                               R"("C:\new\table")",
                               "; # [x] = 5"};
    TMemIniFile written(Name);
    for (int i = 0; i < texts.size(); ++i)
        written.WriteString("Texts", QString::number(i), texts[i]);
    written.UpdateFile();

    const TMemIniFile read(Name);
    // The text that contains a "[Section]" line must not have become a section.
    EXPECT_EQ(read.ReadSections(), QStringList("Texts"));
    for (int i = 0; i < texts.size(); ++i)
        EXPECT_EQ(read.ReadString("Texts", QString::number(i), "missing"), texts[i]);
}

TEST_F(IniFile, TypedValuesComeBack) {
    const QDateTime time(QDate(2026, 12, 16), QTime(7, 30, 15, 250));
    // The length is given because the first byte is zero, where a plain C string would end.
    const QByteArray bytes("\0\xff\r\n", 4);
    TIniFile file(Name);
    file.WriteInteger("Values", "integer", -5);
    // This sum isn't exactly 0.3, so a digit lost in writing would show.
    file.WriteFloat("Values", "float", 0.1 + 0.2);
    file.WriteBool("Values", "flag", true);
    file.WriteDateTime("Values", "time", time);
    file.WriteBinary("Values", "bytes", bytes);

    const TIniFile read(Name);
    EXPECT_EQ(read.ReadInteger("Values", "integer", 0), -5);
    EXPECT_EQ(read.ReadFloat("Values", "float", 0), 0.1 + 0.2);
    EXPECT_TRUE(read.ReadBool("Values", "flag", false));
    EXPECT_EQ(read.ReadDateTime("Values", "time"), time);
    EXPECT_EQ(read.ReadBinary("Values", "bytes"), bytes);
}

TEST_F(IniFile, WhatIsNotAValueOfTheTypeReadsAsMissing) {
    ReplaceFile(Name, "[A]\ntext=abc\nempty=\nyes=TRUE\nno=false\ntwo=2\ncomma=1,5\n");
    const TIniFile file(Name);
    EXPECT_EQ(file.ReadInteger("A", "text", 7), 7);
    EXPECT_EQ(file.ReadInteger("A", "empty", 7), 7);
    // The key exists, but in section A.
    EXPECT_EQ(file.ReadInteger("B", "two", 7), 7);
    EXPECT_EQ(file.ReadFloat("A", "comma", 7), 1.5);
    EXPECT_TRUE(file.ReadBool("A", "yes", false));
    EXPECT_FALSE(file.ReadBool("A", "no", true));
    EXPECT_TRUE(file.ReadBool("A", "two", false));
    // "abc" is neither a word for a flag nor a number, so the default comes back; with false as
    // the default this would prove nothing.
    EXPECT_TRUE(file.ReadBool("A", "text", true));
    // An empty value is there, and so isn't missing.
    EXPECT_EQ(file.ReadString("A", "empty", "missing"), "");
}

TEST_F(IniFile, WhatWasWrittenByHandStays) {
    ReplaceFile(Name,
                "; Norvend\r\n\r\n[Main]\r\nLang = Romana\r\nnot understood\r\n# old\r\n"
                "\r\n[\\Software\\Norvend\\Tallox 5.0]\r\nNrPost=3\r\n; last\r\n[Gone]\r\na=1\r\n");
    TMemIniFile file(Name);
    EXPECT_EQ(file.ReadString("main", "LANG"), "Romana");
    file.WriteString("MAIN", "lang", "English");
    file.WriteInteger("main", "Width", 300);
    file.WriteInteger("\\SOFTWARE\\Norvend\\Tallox 5.0", "Statie", 1);
    file.DeleteKey("\\software\\norvend\\tallox 5.0", "nrpost");
    file.EraseSection("gone");
    file.WriteInteger("New", "a", 1);
    file.UpdateFile();
    // Width stands after the last key of its section, above the line that isn't understood. Statie
    // follows its heading directly, since NrPost is gone. "; last" outlives its neighbours, and as
    // it isn't blank, an empty line is put before [New].
    EXPECT_EQ(
        ReadWholeFile(Name),
        "; Norvend\r\n\r\n[Main]\r\nLang =English\r\nWidth=300\r\nnot understood\r\n# old\r\n"
        "\r\n[\\Software\\Norvend\\Tallox 5.0]\r\nStatie=1\r\n; last\r\n\r\n[New]\r\na=1\r\n");
}

TEST_F(IniFile, SectionsStandApart) {
    ReplaceFile(Name, "");
    TIniFile(Name).WriteInteger("A", "a", 1);
    TIniFile(Name).WriteInteger("B", "b", 2);
    EXPECT_EQ(ReadWholeFile(Name), "[A]\na=1\n\n[B]\nb=2\n");
}

TEST_F(IniFile, FilesOfOlderSystemsKeepTheirLetters) {
    // In code page 1250, 0xEE is "î" and 0xBA is "ş". One write turns the whole file into UTF-8,
    // the comment included.
    ReplaceFile(Name, "; \xee\n[A]\na=\xbau\xba\n");
    TIniFile(Name).WriteInteger("A", "b", 1);
    EXPECT_EQ(ReadWholeFile(Name), "; î\n[A]\na=şuş\nb=1\n");

    // UTF-16 with its byte order mark: 2 bytes and 7 characters of 2 bytes make 16. The last one,
    // 1B 02, is U+021B.
    ReplaceFile(Name, QByteArray("\xff\xfe[\0A\0]\0\n\0a\0=\0\x1b\x02", 16));
    EXPECT_EQ(TIniFile(Name).ReadString("A", "a"), "ț");
}

TEST_F(IniFile, ANameThatWouldReadAsSomethingElseIsRefused) {
    TMemIniFile file(Name);
    for (const char* key : {"", "a=b", "a\nb", "[a", ";a", "#a", " a"})
        EXPECT_THROW(file.WriteInteger("A", key, 1), Exception) << key;
    // The heading would come out as two lines, [A] and [B], so the line break gets it refused.
    EXPECT_THROW(file.WriteInteger("A]\n[B", "a", 1), Exception);
}

TEST_F(IniFile, OnlyWhatThisProgramChangedIsWritten) {
    ReplaceFile(Name, "[Main]\nLang=Romana\nWidth=1\nHeight=1\nOld=1\n");
    // Reads the file before the next two lines change it, so its memory is out of date from then
    // on.
    TMemIniFile monitor(Name);
    TIniFile(Name).WriteString("Main", "Lang", "English");
    TIniFile(Name).DeleteKey("Main", "Old");
    monitor.WriteString("Main", "Lang", "Romana"); // as it was read
    // Also equal to the value in memory, so it isn't queued, and the key that was deleted
    // meanwhile doesn't return.
    monitor.WriteInteger("Main", "Old", 1);
    monitor.WriteInteger("Main", "Width", 2);
    monitor.UpdateFile();
    EXPECT_EQ(ReadWholeFile(Name), "[Main]\nLang=English\nWidth=2\nHeight=1\n");
    EXPECT_EQ(monitor.ReadString("Main", "Lang"), "English");
}

TEST_F(IniFile, NamesInAnyLetterCaseAreOneFile) {
    TIniFile(Folder.filePath("Korbel.INI")).WriteInteger("Main", "a", 1);
    TIniFile(Folder.filePath("korbel.ini")).WriteInteger("Main", "b", 2);
    EXPECT_EQ(TIniFile(Name).ReadSection("Main"), QStringList({"a", "b"}));
    // The first write chose the spelling, and the second found that file instead of making its
    // own. Hidden files are listed too, so that nothing else may be left behind.
    EXPECT_EQ(QDir(Folder.path()).entryList(QDir::Files | QDir::Hidden), QStringList("Korbel.INI"));
}

TEST_F(IniFile, OpeningWaitsForAFileThatCannotBeReadYet) {
    const QString readable = Name + ".new";
    ReplaceFile(readable, "[A]\na=1\n");
    // A link to a folder exists but can't be read as a file. Just leaving the file out wouldn't
    // do, since a missing one opens as empty.
    ASSERT_TRUE(QFile::link(Folder.path(), Name));
    EXPECT_THROW(TIniFile{Name}, EFileError);
    std::thread other([&] {
        // Shorter than the least pause of 300 ms between two tries, so the file is normally there
        // by the second one.
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        rename(qPrintable(readable),
               qPrintable(Name)); // in one step: a missing file is an empty one
    });
    EXPECT_EQ(CreeazaIniCuReincercare(Name).ReadInteger("A", "a", 0), 1);
    other.join();
}
