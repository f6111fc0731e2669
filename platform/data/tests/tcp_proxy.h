#pragma once

#include <QString>

#include <atomic>
#include <memory>

class QTcpServer;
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

private:
    void Connect();

    QString FHost;
    int FServerPort;
    int FPort = 0;
    std::atomic<int> FRoundTrips = 0;
    std::unique_ptr<QThread> FThread;
    QTcpServer* FServer; ///< lives in the thread
};
