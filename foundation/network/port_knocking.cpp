/*
 * Splits a comma-separated port list into the knocks and the server's own port, and makes the
 * knocks as brief TCP connection attempts, one after another.
 */
#include "foundation/network/port_knocking.h"

#include <QStringList>
#include <QTcpSocket>

TListaPorturi ParseazaListaPorturi(const QString& text) {
    TListaPorturi result;
    for (const QString& port : text.split(','))
        result.Knock.append(port.trimmed().toInt());
    // Splitting an empty text still gives one part, so there is a last one to take.
    result.Port = result.Knock.takeLast();
    return result;
}

void BateLaPorturi(const QString& host, const QList<int>& ports) {
    for (const int port : ports) {
        if (port < 1 || port > 65535)
            continue;
        QTcpSocket socket;
        socket.connectToHost(host, quint16(port));
        socket.waitForConnected(100);
        socket.abort();
    }
}
