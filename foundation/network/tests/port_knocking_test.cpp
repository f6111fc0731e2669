#include "foundation/network/port_knocking.h"
#include "platform/testing/print.h"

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
    EXPECT_EQ(ParseazaListaPorturi("7001,").Knock, QList<int>{7001});
}

TEST(BateLaPorturi, KnocksInOrderAndPassesOverClosedPorts) {
    QTcpServer first, closed, second;
    ASSERT_TRUE(first.listen(QHostAddress::LocalHost));
    ASSERT_TRUE(closed.listen(QHostAddress::LocalHost));
    ASSERT_TRUE(second.listen(QHostAddress::LocalHost));
    const int closedPort = closed.serverPort();
    closed.close();

    BateLaPorturi("127.0.0.1", {first.serverPort(), closedPort, 0, second.serverPort()});
    EXPECT_TRUE(first.waitForNewConnection(1000));
    EXPECT_TRUE(second.waitForNewConnection(1000));
}

TEST(BateLaPorturi, GivesUpOnASilentServerQuickly) {
    // Linux leaves connections unanswered once a server's queue is full.
    QTcpServer silent;
    silent.setListenBacklogSize(0);
    ASSERT_TRUE(silent.listen(QHostAddress::LocalHost));
    QTcpSocket queued;
    queued.connectToHost(silent.serverAddress(), silent.serverPort());
    ASSERT_TRUE(queued.waitForConnected(1000));

    QElapsedTimer timer;
    timer.start();
    BateLaPorturi("127.0.0.1", {silent.serverPort(), silent.serverPort()});
    EXPECT_GE(timer.elapsed(), 190);
    EXPECT_LT(timer.elapsed(), 1000);
}
