/*
 * Reads single headers and cookies out of a request's header table, and compares where it came
 * from with where it went.
 */
#include "platform/web/http/http_server.h"

#include <QUrl>

QByteArray THttpRequest::Header(const QByteArray& name) const {
    return Headers.value(name.toLower());
}

QHash<QString, QString> THttpRequest::Cookies() const {
    QHash<QString, QString> cookies;
    for (const QByteArray& item : Header("cookie").split(';')) {
        const qsizetype equals = item.indexOf('=');
        // Skips items without a name; later equals signs stay in the value.
        if (equals > 0)
            cookies.insert(QString::fromUtf8(item.left(equals).trimmed()),
                           QUrl::fromPercentEncoding(item.mid(equals + 1).trimmed()));
    }
    return cookies;
}

QString THttpRequest::Cookie(const QString& name) const {
    return Cookies().value(name);
}

// Compares Origin with Host under both schemes. Without an Origin the answer is false.
bool THttpRequest::IsFromOwnPage() const {
    const QByteArray origin = Header("origin");
    const QByteArray host = Header("host");
    return !host.isEmpty() && (origin == "http://" + host || origin == "https://" + host);
}
