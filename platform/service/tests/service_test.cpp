/*
 * Runs the example program as a child process and checks what it tells its manager, what it prints
 * and how it exits. The fixture binds a datagram socket in a temporary folder and passes its path
 * in NOTIFY_SOCKET. Told takes the next message from that socket, and so also serves to wait until
 * the program has reached a state before the next signal is sent.
 */
#include "platform/testing/print.h"
#include "platform/testing/wait.h"

#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <csignal>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

/// The example service, with this test in the place of systemd.
class Service : public testing::Test {
protected:
    Service() {
        const QByteArray name = Folder.filePath("notify").toLocal8Bit();
        sockaddr_un address = {AF_UNIX, {}};
        std::copy(name.begin(), name.end(), address.sun_path);
        // With this limit a message that never comes makes recv fail, so that Told answers an
        // empty text and the test fails instead of hanging.
        const timeval patience = {TestPatience / 1000, 0};
        setsockopt(Manager, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        EXPECT_EQ(bind(Manager, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("NOTIFY_SOCKET", name);
        Program.setProcessEnvironment(environment);
        Program.setProgram(EXAMPLE_SERVICE);
    }
    ~Service() override {
        // For a test that failed halfway and left the program running.
        Program.kill();
        Program.waitForFinished();
        close(Manager);
    }

    /// What the service told its manager next.
    QByteArray Told(int flags = 0) const {
        QByteArray text(1000, 0);
        const ssize_t size = TEMP_FAILURE_RETRY(recv(Manager, text.data(), text.size(), flags));
        text.resize(std::max<ssize_t>(0, size));
        return text;
    }
    void Signal(int signal) const { kill(pid_t(Program.processId()), signal); }

    /// What it has written, without the seconds that it had the time to count while it was set up.
    QString Steps() {
        // "set up\n1\n2\ncleaned up\n" becomes "set up\ncleaned up\n", however slow the machine
        // is.
        return QString(Program.readAllStandardOutput())
            .replace(QRegularExpression("set up\n(\\d+\n)*"), "set up\n");
    }

    /// The exit code, once the program ended by itself.
    int ExitCode() {
        EXPECT_TRUE(Program.waitForFinished(TestPatience));
        // A signal that the program doesn't handle would end it too, but as a CrashExit.
        EXPECT_EQ(Program.exitStatus(), QProcess::NormalExit);
        return Program.exitCode();
    }

    const QTemporaryDir Folder;
    const int Manager = socket(AF_UNIX, SOCK_DGRAM, 0);
    QProcess Program;
};

const QByteArray Ready = "READY=1\nSTATUS=";

TEST_F(Service, StopsWhenAsked) {
    for (const int signal : {SIGTERM, SIGINT}) {
        Program.start();
        EXPECT_EQ(Told(), Ready);
        Signal(signal);
        EXPECT_EQ(ExitCode(), 0);
        EXPECT_EQ(Steps(), "set up\ncleaned up\n");
    }
}

TEST_F(Service, RestartsPausesAndContinues) {
    Program.start();
    EXPECT_EQ(Told(), Ready);
    Signal(SIGCONT); // means nothing while it runs
    Signal(SIGHUP);
    EXPECT_EQ(Told(), "RELOADING=1");
    EXPECT_EQ(Told(), Ready);
    Signal(SIGTSTP);
    EXPECT_EQ(Told(), "STATUS=Paused");
    Signal(SIGHUP); // doesn't end the pause
    usleep(1'200'000);
    // MSG_DONTWAIT answers at once when no message is there. The sleep before it gives a wrongly
    // restarted service time to report READY=1.
    EXPECT_EQ(Told(MSG_DONTWAIT), "");
    Signal(SIGCONT);
    EXPECT_EQ(Told(), Ready);
    Signal(SIGTSTP);
    EXPECT_EQ(Told(), "STATUS=Paused");
    Signal(SIGTERM);
    EXPECT_EQ(ExitCode(), 0);
    // Three runs: the first, one after SIGHUP and one after SIGCONT. The SIGHUP during the pause
    // adds none.
    EXPECT_EQ(Steps(), "set up\ncleaned up\nset up\ncleaned up\nset up\ncleaned up\n");
}

TEST_F(Service, WorksBetweenRequests) {
    Program.start();
    EXPECT_EQ(Told(), Ready);
    QByteArray said;
    // Output may arrive in pieces, so it is gathered until both "set up" and the first number are
    // complete.
    while (said.count('\n') < 2 && Program.waitForReadyRead(TestPatience))
        said += Program.readAllStandardOutput();
    EXPECT_TRUE(said.startsWith("set up\n1\n")) << said.constData();
    Signal(SIGTERM);
    EXPECT_EQ(ExitCode(), 0);
    EXPECT_TRUE(Program.readAllStandardOutput().endsWith("cleaned up\n"));
}

TEST_F(Service, TellsWhyItCannotStart) {
    Program.setArguments({"many"});
    Program.start();
    EXPECT_EQ(Told(), "STATUS=\"many\" is no number");
    EXPECT_EQ(ExitCode(), 1);
    EXPECT_EQ(Program.readAllStandardError(), "<3>example: \"many\" is no number\n");
}

TEST_F(Service, RunsWithoutAServiceManager) {
    Program.setProcessEnvironment(QProcessEnvironment::systemEnvironment());
    Program.start();
    // Without a manager there is no READY=1 to wait for. The first output will do, as the handlers
    // are installed before the work begins.
    ASSERT_TRUE(Program.waitForReadyRead(TestPatience));
    Signal(SIGINT);
    EXPECT_EQ(ExitCode(), 0);
    EXPECT_EQ(Steps(), "set up\ncleaned up\n");
}
