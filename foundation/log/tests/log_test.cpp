/*
 * Runs the log against a fresh temporary folder for each test and reads the files back. It covers
 * the format of a line, the short log, writing from several threads and processes at once, and
 * failures to write.
 */
#include "foundation/log/log.h"
#include "foundation/log/log_file.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QDir>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

class Log : public testing::Test {
protected:
    // Gives nothing unless exactly one file matches, so a test that compares the content also
    // proves that no second file was made.
    QByteArray Content(const QString& pattern) const {
        const QStringList names = QDir(Folder.path()).entryList({pattern}, QDir::Files);
        return names.size() == 1 ? ReadWholeFile(Folder.filePath(names[0])) : QByteArray();
    }

    const QTemporaryDir Folder;
};

TEST_F(Log, ALineTellsTheTimeTheMemoryAndTheText) {
    TOVLog::SalveazaInLog("before there is a log");
    {
        TOVLog log(Folder.path());
        TOVLog::SalveazaInLog("");
        // Line breaks in the text must not start a line of their own, or a text could pass for an
        // entry.
        TOVLog::SalveazaInLog("Ștefan\r\nread\n2026.01.01 forged");
        log.FEnabled = false;
        TOVLog::SalveazaInLog("while it is off");
    }
    TOVLog::SalveazaInLog("after it");
    const QRegularExpression line(
        "^\\d{4}\\.\\d\\d\\.\\d\\d \\d\\d\\.\\d\\d\\.\\d\\d\\.\\d{3}  [1-9]\\d* KB  "
        "Ștefan read 2026.01.01 forged\r\n$");
    // The pattern needs a digit after "Log", which leaves out LogInstant.log.
    EXPECT_TRUE(line.match(Content("Log2*.log")).hasMatch()) << Content("Log2*.log").data();
    EXPECT_EQ(Content("LogInstant.log"), Content("Log2*.log"));
}

TEST_F(Log, TheShortLogKeepsTheLast21Lines) {
    const TOVLog log(Folder.path());
    for (int i = 1; i <= 30; ++i)
        TOVLog::SalveazaInLog(QString("text %1.").arg(i));
    const QList<QByteArray> lines = Content("LogInstant.log").split('\n');
    // The content ends in a line break, so 21 lines split into 22 pieces, the last one empty.
    ASSERT_EQ(lines.size(), 22);
    // Of the texts 1 to 30 the last 21 are 10 to 30.
    EXPECT_TRUE(lines.first().endsWith("  text 10.\r"));
    EXPECT_TRUE(lines[20].endsWith("  text 30.\r"));
}

TEST_F(Log, ThreadsAndProgramsLoseNoLine) {
    const auto write = [this](int program) {
        // Made in the child process, so each program has its own log and mutex and only the files
        // are shared.
        const TOVLog log(Folder.path());
        std::vector<std::thread> threads;
        for (int thread = 0; thread < 4; ++thread) {
            threads.emplace_back([=] {
                for (int i = 0; i < 50; ++i)
                    TOVLog::SalveazaInLog(QString("<%1 %2 %3>").arg(program).arg(thread).arg(i));
            });
        }
        for (std::thread& thread : threads)
            thread.join();
    };
    std::vector<pid_t> programs;
    for (int program = 0; program < 4; ++program) {
        const pid_t child = fork();
        if (child == 0) {
            write(program);
            // Leaves without running destructors, since that of the fixture would delete the
            // folder while the others still write to it.
            _exit(0);
        }
        programs.push_back(child);
    }
    for (const pid_t program : programs)
        waitpid(program, nullptr, 0);
    const QRegularExpression line("^\\S+ \\S+  \\d+ KB  <\\d+ \\d+ \\d+>$");
    // Keeps only whole lines, so one torn by another writer is missing from the count.
    QStringList lines = QString::fromUtf8(Content("Log2*.log")).split("\r\n").filter(line);
    // Without the time and the memory, a text written twice shows up as a duplicate.
    lines.replaceInStrings(QRegularExpression("^.*<"), "");
    EXPECT_EQ(lines.removeDuplicates(), 0);
    EXPECT_EQ(lines.size(), 4 * 4 * 50);
    EXPECT_EQ(Content("LogInstant.log").count('\n'), 21);
}

TEST_F(Log, ACopyAndAReportStandBesideIt) {
    const TOVLog log(Folder.path());
    try {
        throw EConvertError("badge secret");
    } catch (const Exception&) {
        TOVLog::SalveazaInLog("A page failed", "<html>", "htm", true);
    }
    EXPECT_EQ(Content("*.htm"), "<html>");
    const QByteArray report = Content("*report.txt");
    EXPECT_TRUE(report.startsWith("A page failed\n\nLast error of this thread: EConvertError\n"));
    EXPECT_TRUE(report.contains("ACopyAndAReportStandBesideIt"));
    // The report names the type of the error but must not repeat its message.
    EXPECT_FALSE(report.contains("secret"));
}

TEST_F(Log, WhatCantBeWrittenGoesToTheErrorOutput) {
    // A file where the log's folder should be makes each write fail.
    ScrieTextInFisier("", Folder.filePath("file"));
    const TOVLog log(Folder.filePath("file/log"));
    testing::internal::CaptureStderr();
    TOVLog::SalveazaInLog("Refused login", {}, {}, true);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("Refused login"), std::string::npos);
}

TEST_F(Log, TextFilesGrowToTheirLimit) {
    const QString name = Folder.filePath("text.log");
    ScrieTextInFisier("abc", name);
    ScrieTextInFisier("de", name, true);
    EXPECT_EQ(ReadWholeFile(name), "abcde");
    // The file holds 5 bytes, which is not above the limit, so the text is appended. At 6 bytes
    // the next call empties it first.
    ScrieTextInFisier("f", name, true, 5);
    EXPECT_EQ(ReadWholeFile(name), "abcdef");
    ScrieLinieLog("line", name, 5);
    EXPECT_TRUE(QRegularExpression("^\\d{4}-\\d\\d-\\d\\d \\d\\d:\\d\\d:\\d\\d\\.\\d{3} line\r\n$")
                    .match(ReadWholeFile(name))
                    .hasMatch());
    ScrieTextInFisier("g", name);
    EXPECT_EQ(ReadWholeFile(name), "g");
    EXPECT_THROW(ScrieTextInFisier("", Folder.filePath("missing/text.log")), EFileError);
}
