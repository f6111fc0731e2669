#pragma once

#include "engine/core/report_definitions.h"
#include "engine/model/fwd.h"
#include "tracking/schema/table_names.h"

#include <QDateTime>

// What the shop floor gets of an order.

/// One of the sample catalogue's reports. Labels can be had for one piece, by its code. Raises
/// Exception when nothing comes out.
QByteArray ReportOf(TComandaCFU& order, const QString& report, TFormatDocument format,
                    int codUnicElement = -1);

QString CutListAsText(TComandaCFU& order);

/// Its windows, frames, glass units and accessories, and a barcode for each cut piece, with the
/// engine's drawings, cut list and documents. All or none.
void WriteTrackingRows(TComandaCFU& order, const TOVTarkonTableNames& names, int codCicluProd,
                       const QDateTime& launched);

QString WindowBarcode(int codUnicOferta, int codUnicElement); ///< that of its first piece
