/*
 * Checks the settings stores against real files in a temporary folder: who may read each file,
 * what an error says, and what survives when several processes write or one dies in the middle.
 * The fixture points two environment variables at that folder before a test's body runs, so the
 * stores opened there land in it. Forked children play the other programs and report to their
 * parent only through the exit status.
 */
#include "platform/base/errors.h"
#include "platform/settings/settings.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"

#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>

#include <csignal>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

const QString Tallox = "\\Software\\Norvend\\Tallox 5.0";

/// Starts a process that runs the work and ends; it fails when the work raises an error.
pid_t Start(const std::function<void()>& work) {
    const pid_t child = fork();
    if (child != 0)
        return child;
    try {
        work();
        // _exit runs no destructors and no exit handlers. A child that returned instead would go
        // on as a second test run and remove the folder its parent still uses.
        _exit(0);
    } catch (const Exception& error) {
        fprintf(stderr, "%s\n", error.what());
        _exit(1);
    }
}

bool Succeeds(pid_t child) {
    int status = 0;
    waitpid(child, &status, 0);
    // A child ended by a signal has no exit status and counts as failed. The wait also clears away
    // the ended process.
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

} // namespace

class Settings : public testing::Test {
protected:
    Settings() {
        qputenv("PLANT_SETTINGS", Folder.filePath("machine").toLocal8Bit());
        qputenv("XDG_CONFIG_HOME", Folder.filePath("user").toLocal8Bit());
    }
    ~Settings() override {
        qunsetenv("PLANT_SETTINGS");
        qunsetenv("XDG_CONFIG_HOME");
    }

    static void Write(TMemIniFile settings, const QString& value) {
        settings.WriteString(Tallox, "HostName", value);
        settings.UpdateFile();
    }

    int Mode(const QString& name) const {
        struct stat file = {};
        stat(Folder.filePath(name).toLocal8Bit(), &file);
        // The mask drops the file type: 0100644 becomes 0644. When stat fails, the zeroed struct
        // gives 0, which no test expects.
        return file.st_mode & 0777;
    }

    const QTemporaryDir Folder;
};

TEST_F(Settings, EachStoreHasItsReaders) {
    // This mask would cut a new file down to 0600, yet the machine's settings must end up as 0644.
    // The later 022 would let others read, yet the connection's file must stay 0600. The mask
    // belongs to the whole process, so it is put back.
    const mode_t mask = umask(077);
    Write(UserSettings(), "user");
    Write(MachineSettings(), "machine");
    Write(MachineConnectionSettings(), "connection");
    umask(022);
    Write(MachineConnectionSettings(), "connection 2");
    umask(mask);

    EXPECT_EQ(UserSettings().ReadString(Tallox, "HostName"), "user");
    EXPECT_EQ(MachineSettings().ReadString(Tallox, "HostName"), "machine");
    EXPECT_EQ(MachineConnectionSettings().ReadString(Tallox, "HostName"), "connection 2");
    EXPECT_EQ(Mode("user/Norvend/settings.ini"), 0600);
    EXPECT_EQ(Mode("machine/settings.ini"), 0644);
    EXPECT_EQ(Mode("machine/connection.ini"), 0600);
}

TEST_F(Settings, AFileOfOthersStaysReadableForThem) {
    const QString name = Folder.filePath("Local.INI");
    TIniFile(name).WriteInteger("A", "a", 1);
    EXPECT_EQ(Mode("Local.INI"), 0600);
    chmod(name.toLocal8Bit(), 0664);
    TIniFile(name).WriteInteger("A", "a", 2);
    EXPECT_EQ(Mode("Local.INI"), 0664);
    TIniFile(name, TIniReaders::Owner).WriteInteger("A", "a", 3);
    EXPECT_EQ(Mode("Local.INI"), 0600);
}

TEST_F(Settings, WithoutTheRightTheErrorNamesTheFile) {
    if (geteuid() != 0)
        GTEST_SKIP() << "needs root, to become somebody else";
    Write(MachineSettings(), "machine");
    Write(MachineConnectionSettings(), "connection");
    // QTemporaryDir makes its folder for the owner only; without these rights the other user
    // couldn't even reach the files.
    chmod(Folder.path().toLocal8Bit(), 0755);
    chmod(Folder.filePath("machine").toLocal8Bit(), 0755);
    const auto fails = [](const std::function<void()>& work) {
        try {
            work();
        } catch (const EFileError& error) {
            return error.Message().contains("/machine/") && error.Message().contains(".ini: ");
        }
        return false;
    };
    EXPECT_TRUE(Succeeds(Start([&] {
        // The group goes first, as a process that has given up root may no longer change it.
        if (setgid(65534) != 0 || setuid(65534) != 0)
            throw Exception("still root");
        if (MachineSettings().ReadString(Tallox, "HostName") != "machine")
            throw Exception("the machine's settings can't be read");
        if (!fails([] { Write(MachineSettings(), "other"); }))
            throw Exception("writing the machine's settings doesn't tell what is wrong");
        // Opening the store has to raise already, since the file is 0600 and belongs to root.
        if (!fails([] { MachineConnectionSettings(); }))
            throw Exception("reading the connection's settings doesn't tell what is wrong");
    })));
    EXPECT_EQ(MachineSettings().ReadString(Tallox, "HostName"), "machine");
}

TEST_F(Settings, ProgramsThatWriteAtOnceLoseNothing) {
    std::vector<pid_t> programs;
    for (int program = 0; program < 8; ++program) {
        programs.push_back(Start([program, this] {
            // Each in a spelling of its own, as none of them finds the file at first.
            QString name = "korbel.ini";
            // Programs 0 to 5 each raise another letter of "korbel", giving "Korbel.ini",
            // "kOrbel.ini" and so on; 6 and 7 repeat the first two.
            name[program % 6] = name[program % 6].toUpper();
            TMemIniFile layout(Folder.filePath("user/" + name));
            for (int i = 0; i < 25; ++i) {
                layout.WriteInteger("Layout", QString("%1 %2").arg(program).arg(i), i);
                // The object stays open while others write, so its update must keep entries it has
                // not written itself, including those of the other section.
                layout.UpdateFile();
                TIniFile(Folder.filePath("user/" + name))
                    .WriteInteger("Main", QString("%1 %2").arg(program).arg(i), i);
            }
        }));
    }
    for (const pid_t program : programs)
        EXPECT_TRUE(Succeeds(program));
    const TIniFile file(Folder.filePath("user/Korbel.INI"));
    // 8 programs with 25 entries each make 200.
    EXPECT_EQ(file.ReadSection("Layout").size(), 200);
    EXPECT_EQ(file.ReadSection("Main").size(), 200);
    // One file in all: every spelling must have led to it, and no helper file, hidden or not, may
    // remain.
    EXPECT_EQ(QDir(Folder.filePath("user")).entryList(QDir::Files | QDir::Hidden).size(), 1);
}

TEST_F(Settings, AProgramThatIsKilledWhileWritingLeavesThemWhole) {
    // One round gives all 300 entries the same number, so a mixture of rounds or a cut file shows.
    const auto write = [](int round) {
        TMemIniFile settings = UserSettings();
        for (int i = 0; i < 300; ++i)
            settings.WriteInteger(Tallox, QString::number(i), round);
        settings.UpdateFile();
    };
    write(0);
    int last = 0;
    for (int i = 0; i < 30; ++i) {
        const pid_t program = Start([&] {
            for (int round = last + 1;; ++round)
                write(round);
        });
        EXPECT_TRUE(Eventually([&] { return UserSettings().ReadInteger(Tallox, "0", -1) > last; }))
            << "it gets to write";
        // The delay grows from 0 to about 49 ms, so that the kills hit different moments of the
        // writing.
        usleep(i * 1'700);
        kill(program, SIGKILL);
        Succeeds(program);
        const TMemIniFile settings = UserSettings();
        // The child may have got several rounds further. The next one starts above this number, so
        // a higher value proves that it has written.
        last = settings.ReadInteger(Tallox, "0", -1);
        // The defaults differ, so that two missing entries don't pass as equal.
        EXPECT_EQ(settings.ReadInteger(Tallox, "299", -2), last);
        EXPECT_EQ(settings.ReadSection(Tallox).size(), 300);
    }
}
