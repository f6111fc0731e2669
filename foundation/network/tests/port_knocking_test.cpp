/*
 * Tests the list parser on text alone, and the knocking against real servers on the loopback
 * address. One server is closed again to get a port that refuses, and another is kept full so that
 * it doesn't answer.
 */
#include "foundation/network/port_knocking.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"

#include <QElapsedTimer>
#include <QTcpServer>
#include <QTcpSocket>

#include <gtest/gtest.h>

TEST(ParseazaListaPorturi, TakesTheLastOneAsTheServersOwn) {
    const TListaPorturi ports = ParseazaListaPorturi("7001, x,3306");
    EXPECT_EQ(ports.Knock, (QList<int>{7001, 0}));
    EXPECT_EQ(ports.Port, 3306);

    EXPECT_TRUE(ParseazaListaPorturi("").Knock.isEmpty());
    EXPECT_EQ(ParseazaListaPorturi("").Port, 0);
    // The empty part after the comma reads as 0 and becomes the server's own port, which leaves
    // 7001 as a knock.
    EXPECT_EQ(ParseazaListaPorturi("7001,").Knock, QList<int>{7001});
}

TEST(BateLaPorturi, KnocksInOrderAndPassesOverClosedPorts) {
    QTcpServer first, closed, second;
    ASSERT_TRUE(first.listen(QHostAddress::LocalHost));
    ASSERT_TRUE(closed.listen(QHostAddress::LocalHost));
    ASSERT_TRUE(second.listen(QHostAddress::LocalHost));
    // Read while the server still listens, since a closed one reports port 0.
    const int closedPort = closed.serverPort();
    closed.close();

    BateLaPorturi("127.0.0.1", {first.serverPort(), closedPort, 0, second.serverPort()});
    EXPECT_TRUE(first.waitForNewConnection(TestPatience));
    EXPECT_TRUE(second.waitForNewConnection(TestPatience));
}

TEST(BateLaPorturi, GivesUpOnASilentServerQuickly) {
    // Linux leaves connections unanswered once a server's queue is full.
    QTcpServer silent;
    silent.setListenBacklogSize(0);
    ASSERT_TRUE(silent.listen(QHostAddress::LocalHost));
    QTcpSocket queued;
    queued.connectToHost(silent.serverAddress(), silent.serverPort());
    ASSERT_TRUE(queued.waitForConnected(TestPatience));

    // A busy machine only adds time: the shortest is the knocking's own.
    std::array<qint64, 5> times;
    for (qint64& time : times) {
        QElapsedTimer timer;
        timer.start();
        BateLaPorturi("127.0.0.1", {silent.serverPort(), silent.serverPort()});
        time = timer.elapsed();
    }
    // Two unanswered knocks wait 100 ms each, about 200 in all; 190 leaves some room for the
    // timers.
    EXPECT_GE(std::ranges::min(times), 190);
    EXPECT_LT(std::ranges::min(times), 1000);
}
