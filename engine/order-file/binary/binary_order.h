#pragma once

#include <QByteArray>

class TOrderReading;

/// Reads an order in the layout of versions 2.0 to 4.1, which is never written.
void DeschideBinar(TOrderReading& reading, const QByteArray& bytes);
