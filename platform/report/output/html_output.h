#pragma once

#include "platform/report/views/prepared_page.h"

struct THtmlOptions {
    QString Title = {};
    bool Pictures = true; ///< also a host's drawings; lines, figures and barcodes always show
};

/// One file in UTF-8 that needs no others: texts as texts in their places, the rest as pictures.
QByteArray ExportHtml(const TPreparedPages& pages, const THtmlOptions& options = {});
