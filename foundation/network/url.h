#pragma once

#include <QString>

/// The address with "http://" in front, unless it names http or https itself.
QString CompleteazaURL(const QString& address);

/// The same; an address on `secureHost` (the supplier's download host) gets "https://".
QString CompleteazaURLSite(const QString& address, const QString& secureHost);
