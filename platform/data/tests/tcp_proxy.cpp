#include "platform/data/tests/tcp_proxy.h"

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
    QObject::connect(FThread.get(), &QThread::finished, FServer, &QObject::deleteLater);
    FThread->start();
}

TTcpProxy::~TTcpProxy() {
    FThread->quit();
    FThread->wait();
}

void TTcpProxy::Connect() {
    while (QTcpSocket* client = FServer->nextPendingConnection()) {
        auto* server = new QTcpSocket(client);
        server->connectToHost(FHost, quint16(FServerPort));
        server->waitForConnected();
        auto serverSpoke = std::make_shared<bool>(true);
        QObject::connect(client, &QTcpSocket::readyRead, server, [=, this] {
            FRoundTrips += std::exchange(*serverSpoke, false);
            server->write(client->readAll());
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
