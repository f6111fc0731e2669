#pragma once

#include "engine/order-file/order_file.h"

class TOrderReading;

/// The XML document of an order, which is stamped as modified now.
QByteArray SalveazaXML(TComandaCFU& order, const TSaveOptions& options);

void DeschideXML(TOrderReading& reading, const QByteArray& xml);
