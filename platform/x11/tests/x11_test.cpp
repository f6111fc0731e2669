#include "platform/testing/wait.h"

#include <QProcess>

#include <gtest/gtest.h>

namespace {

/// Example programs on a desktop of their own.
class X11 : public testing::Test {
protected:
    X11() {
        Server.start("Xvfb", {"-displayfd", "1"});
        EXPECT_TRUE(Eventually([&] { return Server.canReadLine(); }));
        Environment.insert("DISPLAY", ':' + Server.readLine().trimmed());
        Environment.remove("QT_QPA_PLATFORM");
    }
    ~X11() override {
        Server.terminate();
        Server.waitForFinished();
        for (const auto& program : Programs)
            program->waitForFinished(); // without a desktop they end
    }

    void Start(const QString& name) {
        Programs.push_back(std::make_unique<QProcess>());
        Programs.back()->setProcessEnvironment(Environment);
        Programs.back()->start(EXAMPLE_X11, {name});
    }
    bool HaveStarted() const {
        return std::ranges::all_of(Programs, [](const auto& program) {
            return program->canReadLine() || program->state() == QProcess::NotRunning;
        });
    }
    auto Running() const {
        return std::ranges::count(Programs, QProcess::Running, &QProcess::state);
    }

    QProcess Server;
    QProcessEnvironment Environment = QProcessEnvironment::systemEnvironment();
    std::vector<std::unique_ptr<QProcess>> Programs;
};

} // namespace

TEST_F(X11, OfProgramsThatStartAtOnceOneStays) {
    Start("other");
    for (int i = 0; i < 6; ++i)
        Start("example");
    EXPECT_TRUE(Eventually([&] { return HaveStarted() && Running() == 2; })) << Running();
    EXPECT_EQ(Programs.front()->state(), QProcess::Running);

    Start("example");
    EXPECT_TRUE(Eventually([&] { return HaveStarted() && Running() == 2; })) << Running();
    EXPECT_EQ(Programs.back()->state(), QProcess::Running) << "the newer one";
}
