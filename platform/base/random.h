#pragma once

#include <QByteArray>

/// From the system's secure source: for tokens, keys and salts.
QByteArray RandomBytes(int count);
