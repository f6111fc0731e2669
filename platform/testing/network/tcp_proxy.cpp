/*
 * Passes bytes between clients and a server in a thread of its own, so that a test may block while
 * its client talks. Each socket to the server is a child of its client's socket and goes with it.
 * Cut and CutAt run their work in the proxy's thread and wait for it, so calling them from that
 * thread would deadlock.
 */
#include "platform/testing/network/tcp_proxy.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>

TTcpProxy::TTcpProxy(const QString& host, int port)
    : FHost(host), FServerPort(port), FThread(std::make_unique<QThread>()),
      FServer(new QTcpServer) {
    FServer->listen(QHostAddress::LocalHost);
    FPort = FServer->serverPort();
    FServer->moveToThread(FThread.get());
    QObject::connect(FServer, &QTcpServer::newConnection, FServer, [this] { Connect(); });
    // The listener is deleted in the thread it lives in, along with the sockets below it; the
    // destructor waits for that thread to end.
    QObject::connect(FThread.get(), &QThread::finished, FServer, &QObject::deleteLater);
    FThread->start();
}

TTcpProxy::~TTcpProxy() {
    FThread->quit();
    FThread->wait();
}

void TTcpProxy::Connect() {
    while (QTcpSocket* client = FServer->nextPendingConnection()) {
        if (FIsAway) {
            delete client;
            continue;
        }
        auto* server = new QTcpSocket(client);
        server->connectToHost(FHost, quint16(FServerPort));
        server->waitForConnected();
        auto serverSpoke = std::make_shared<bool>(true);
        QObject::connect(client, &QTcpSocket::readyRead, server, [=, this] {
            // Adds 1 only for the first data after an answer: two sends in a row count once. It
            // starts as true, so the first send counts.
            FRoundTrips += std::exchange(*serverSpoke, false);
            PassToServer(client, server);
        });
        QObject::connect(server, &QTcpSocket::readyRead, client, [=] {
            *serverSpoke = true;
            client->write(server->readAll());
        });
        QObject::connect(server, &QTcpSocket::disconnected, client,
                         &QTcpSocket::disconnectFromHost);
        QObject::connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
    }
}

void TTcpProxy::PassToServer(QTcpSocket* client, QTcpSocket* server) {
    const QByteArray said = client->readAll();
    if (FCutAt.isEmpty() || !said.contains(FCutAt)) {
        server->write(said);
        return;
    }
    // Cleared so that only one connection is cut.
    FCutAt.clear();
    if (FServerHears) {
        // With its signals blocked, the answer isn't passed on to the client; the wait below makes
        // sure that the server has replied before the cut.
        server->blockSignals(true);
        server->write(said);
        server->waitForReadyRead();
    }
    client->abort();
}

void TTcpProxy::CutAt(const QByteArray& said, bool serverHears) {
    QMetaObject::invokeMethod(
        FServer,
        [&] {
            FCutAt = said;
            FServerHears = serverHears;
        },
        Qt::BlockingQueuedConnection);
}

void TTcpProxy::Cut() {
    QMetaObject::invokeMethod(
        FServer,
        [this] {
            for (QTcpSocket* client :
                 FServer->findChildren<QTcpSocket*>(Qt::FindDirectChildrenOnly))
                client->abort();
        },
        Qt::BlockingQueuedConnection);
}

void TTcpProxy::SetAway(bool isAway) {
    FIsAway = isAway;
}
