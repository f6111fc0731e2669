/*
 * Tests the process functions against the real system: its own memory, programs and scripts
 * started for the purpose, and threads held in a known state. Child processes run until their
 * input is closed, and threads until a mutex or a child lets them go, so that each check meets
 * them at a defined point.
 */
#include "platform/base/errors.h"
#include "platform/process/call_stacks.h"
#include "platform/process/process.h"
#include "platform/testing/print.h"

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>
#include <QTemporaryFile>

#include <csignal>
#include <gtest/gtest.h>
#include <latch>
#include <mutex>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

TEST(Process, MemoryFollowsWhatIsAllocated) {
    const quint64 before = MemorieAlocata();
    // Filling the array touches its pages; memory that is only reserved would not count as
    // resident.
    const QByteArray data(50'000'000, 'x');
    EXPECT_NEAR(double(MemorieAlocata() - before), 50e6, 5e6);
}

TEST(Process, RunningProgramsAreFoundByTheirFile) {
    EXPECT_TRUE(ProgramRuns(QCoreApplication::applicationFilePath()));
    QTemporaryFile idle; // any program of the system may be running just now
    ASSERT_TRUE(idle.open());
    EXPECT_FALSE(ProgramRuns(idle.fileName()));
    EXPECT_FALSE(ProgramRuns("/nowhere"));
}

TEST(Process, ARunningProgramIsFoundWhenANewerOneHasTakenItsPlace) {
    const QTemporaryDir folder;
    const QString name = folder.filePath("program");
    ASSERT_TRUE(QFile::copy("/bin/cat", name));
    QProcess process;
    // Without arguments cat waits for its input, so it runs until the write channel is closed.
    process.start(name, {});
    ASSERT_TRUE(process.waitForStarted());
    // The process keeps the removed file, and its link in /proc now ends in " (deleted)";
    // ProgramRuns has to match it with the new file of that name.
    ASSERT_TRUE(QFile::remove(name) && QFile::copy("/bin/cat", name));
    EXPECT_TRUE(ProgramRuns(name));
    process.closeWriteChannel();
    ASSERT_TRUE(process.waitForFinished());
    EXPECT_FALSE(ProgramRuns(name));
}

TEST(Process, ARunningScriptIsFoundByItsFileToo) {
    const QTemporaryDir folder;
    const QString name = folder.filePath("a script");
    QFile script(name);
    ASSERT_TRUE(script.open(QIODevice::WriteOnly));
    // The option puts the script's name third in the command line: /bin/sh, -e, script. That is
    // the last place where IsRunningScript looks.
    script.write("#!/bin/sh -e\necho ready\nread line\n");
    script.close();
    script.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    EXPECT_FALSE(ProgramRuns(name));

    QProcess process;
    process.start(name, {folder.path()});
    ASSERT_TRUE(process.waitForReadyRead()); // its arguments can be seen a little after its start
    EXPECT_TRUE(ProgramRuns(name));
    process.closeWriteChannel();
    ASSERT_TRUE(process.waitForFinished());
    EXPECT_FALSE(ProgramRuns(name));
}

namespace {

// Counts down before it blocks, so that the test goes on only when the thread is at work in this
// function.
void WaitsForTheEnd(std::latch& started, std::mutex& end) {
    started.count_down();
    const std::lock_guard lock(end);
}

void RaisesAnError() {
    throw EConvertError("secret");
}

} // namespace

TEST(Process, CallStacksTellTheLastErrorAndEveryThread) {
    std::mutex end;
    end.lock();
    std::latch started(2);
    std::thread waiting([&] { WaitsForTheEnd(started, end); });
    std::thread deaf([&] {
        // With all signals blocked this thread can't run the handler, which gives the one "no
        // answer" in the report.
        sigset_t all;
        sigfillset(&all);
        pthread_sigmask(SIG_BLOCK, &all, nullptr);
        WaitsForTheEnd(started, end);
    });
    started.wait();
    try {
        RaisesAnError();
    } catch (const Exception&) {
    }
    const QString stacks = CallStacks();
    end.unlock();
    waiting.join();
    deaf.join();

    // The first part is what precedes the threads, the last error; after it comes one part per
    // thread.
    const QStringList parts = stacks.split("Thread ");
    EXPECT_TRUE(parts[0].startsWith("Last error of this thread: EConvertError\n"));
    EXPECT_TRUE(parts[0].contains("RaisesAnError ("));
    EXPECT_EQ(parts.filter("CallStacks() (").size(), 1);
    EXPECT_EQ(parts.filter("WaitsForTheEnd (").size(), 1);
    EXPECT_EQ(parts.filter("no answer").size(), 1);
    // The type of the error is reported, its message is not.
    EXPECT_FALSE(stacks.contains("secret"));
}

TEST(Process, CallStacksWaitForAThreadThatIsHeldUp) {
    CallStacks(); // the first one takes its time
    std::mutex end;
    end.lock();
    std::latch started(1);
    std::thread heldUp([&] {
        // vfork suspends only the calling thread, and the child shares its memory, so the count
        // reaches the test. The 700 ms outlast several waits of 200 ms in StackOf but stay well
        // below its patience of 10 s.
        if (vfork() == 0) { // the thread stands still until this child ends
            started.count_down();
            usleep(700'000);
            _exit(0);
        }
        const std::lock_guard lock(end);
    });
    started.wait();
    const QString stacks = CallStacks();
    end.unlock();
    heldUp.join();
    wait(nullptr);
    EXPECT_FALSE(stacks.contains("no answer")) << qPrintable(stacks);
}
