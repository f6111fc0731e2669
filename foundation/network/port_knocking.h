#pragma once

#include <QList>
#include <QString>

/// The ports of a server that opens its own one only after others were knocked at.
struct TListaPorturi {
    QList<int> Knock;
    int Port = 0; ///< the server's own; 0: its usual one
};

/// Reads "7001,7002,3306": the last one is the server's own. What isn't a number counts as 0.
TListaPorturi ParseazaListaPorturi(const QString& text);

/// Connects to each port for a moment, in order, 100 ms at most; nobody needs to answer.
void BateLaPorturi(const QString& host, const QList<int>& ports);
