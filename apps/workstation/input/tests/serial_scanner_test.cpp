#include "apps/workstation/input/serial_scanner.h"
#include "platform/testing/wait.h"

#include <QTest>

#include <gtest/gtest.h>
#include <pty.h>
#include <sys/ioctl.h>
#include <unistd.h>

TEST(ScannedLines, ArriveInPieces) {
    TScannedLines lines;
    const struct {
        QByteArray Piece;
        QStringList Codes;
    } pieces[] = {
        {"  123", {}},
        {"45\r", {"12345"}},
        {"\nA1\r\nB2\r\nC", {"A1", "B2"}}, // the rest of the line's end, and two more
        {"3\n\r\n", {"C3"}},
        {QByteArray(10'000, 'x'), {}}, // noise
        {"D4\r\n", {"D4"}},
    };
    for (const auto& [piece, codes] : pieces)
        EXPECT_EQ(lines.Add(piece), codes) << piece.left(20).constData();
}

TEST(SerialScanner, ReadsAgainWhenItsPortIsBack) {
    const QString port = QDir::tempPath() + "/scanner-" + QString::number(getpid());
    int master = -1, slave = -1;
    const auto plugIn = [&] {
        ASSERT_EQ(openpty(&master, &slave, nullptr, nullptr, nullptr), 0);
        ASSERT_EQ(symlink(ttyname(slave), port.toLocal8Bit()), 0);
    };
    const auto pullOut = [&] {
        close(slave);
        close(master);
        unlink(port.toLocal8Bit());
    };
    QStringList told;
    TSerialScanner scanner(port);
    QObject::connect(&scanner, &TSerialScanner::CodeRead, [&](auto& code) { told.append(code); });
    QObject::connect(&scanner, &TSerialScanner::PortLost, [&] { told.append("lost"); });
    QObject::connect(&scanner, &TSerialScanner::PortOpened, [&] { told.append("back"); });
    const auto scan = [&](const char* text) { ASSERT_GT(write(master, text, strlen(text)), 0); };

    ASSERT_TRUE(Eventually([&] { return told == QStringList{"lost"}; }));
    for (const QStringList& expected :
         {QStringList{"lost", "back", "123", "456"},
          QStringList{"lost", "back", "123", "456", "lost", "back", "123", "456"}}) {
        plugIn();
        ASSERT_TRUE(Eventually([&] { return told.endsWith("back"); }))
            << told.join(',').toStdString();
        EXPECT_TRUE(QDir("/var/lock", "LCK..*" + QFileInfo(port).fileName()).isEmpty())
            << "the computer's next user couldn't remove it";
        int isExclusive = 0;
        EXPECT_TRUE(ioctl(slave, TIOCGEXCL, &isExclusive) == 0 && isExclusive);
        scan("12");
        QTest::qWait(20);
        scan("3\r\n456\r\n");
        EXPECT_TRUE(Eventually([&] { return told == expected; })) << told.join(',').toStdString();
        pullOut();
    }
}
