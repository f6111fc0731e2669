#pragma once

#include <QByteArray>
#include <QString>

#include <atomic>
#include <memory>

class QTcpServer;
class QTcpSocket;
class QThread;

/// Stands between a client and its server, to count what goes through and to spoil it.
class TTcpProxy {
public:
    TTcpProxy(const QString& host, int port);
    ~TTcpProxy();

    int Port() const { return FPort; }
    /// How often the client has spoken after the server did.
    int RoundTrips() const { return FRoundTrips; }
    void Cut(); ///< ends all connections
    /// Ends the connection in which a client next says this: before the server hears it, or when
    /// the server has answered, though the client doesn't hear that.
    void CutAt(const QByteArray& said, bool serverHears);
    /// While it is away, new connections end at once; those that are there stay.
    void SetAway(bool isAway);
    /// For a server that has started anew: any other program may have taken its old port.
    void LeadTo(int port) { FServerPort = port; }

private:
    void Connect();
    void PassToServer(QTcpSocket* client, QTcpSocket* server);

    QString FHost;
    std::atomic<int> FServerPort;
    int FPort = 0;
    std::atomic<int> FRoundTrips = 0;
    std::atomic<bool> FIsAway = false;
    std::unique_ptr<QThread> FThread;
    QTcpServer* FServer; ///< lives in the thread, and what follows is used there
    QByteArray FCutAt;
    bool FServerHears = false;
};
