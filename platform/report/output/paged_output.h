#pragma once

#include "platform/report/views/prepared_page.h"

class QPagedPaintDevice;

/// The pages that a list such as "1,3,5-12" names, in the report's order; all for an empty list.
/// Raises EConvertError.
TPreparedPages SelectPages(const TPreparedPages& pages, const QString& list);

/// Prints on a QPrinter or the like, each sheet in its own size. The printer's page size tells how
/// labels lie in it. Raises when the device refuses.
void PrintPages(const TPreparedPages& pages, QPagedPaintDevice& printer,
                TViewVisibility where = InPrint);

struct TPdfOptions {
    QString Title = {}, Author = {}, Subject = {}, Creator = {}, Producer = {};
};

/// A PDF file, always compressed and with the letters that it uses of each font.
QByteArray ExportPdf(const TPreparedPages& pages, const TPdfOptions& options = {});
