/*
 * Completes addresses that lack a protocol, with https for one given host and http otherwise.
 */
#include "foundation/network/url.h"

namespace {

bool NamesItsProtocol(const QString& address) {
    return address.startsWith("http://", Qt::CaseInsensitive) ||
           address.startsWith("https://", Qt::CaseInsensitive);
}

} // namespace

QString CompleteazaURL(const QString& address) {
    const QString trimmed = address.trimmed();
    return NamesItsProtocol(trimmed) ? trimmed : "http://" + trimmed;
}

QString CompleteazaURLSite(const QString& address, const QString& secureHost) {
    const QString trimmed = address.trimmed();
    // The host ends at the first slash or colon: "a.b:8080/x" gives "a.b". An address with a
    // protocol gives "http" or "https" here, and so keeps its own.
    const QString host = trimmed.section('/', 0, 0).section(':', 0, 0);
    if (!secureHost.isEmpty() && host.compare(secureHost, Qt::CaseInsensitive) == 0)
        return "https://" + trimmed;
    return CompleteazaURL(trimmed);
}
