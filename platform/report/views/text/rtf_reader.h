#pragma once

#include "platform/report/views/text/text_layout.h"

bool IsRtf(QStringView text);

/// Reads fonts, colours, letter styles, alignment, indents, tabs, lists and pictures; a table's
/// rows become lines with tabs. Each character of the text is a byte of the file. What is unknown
/// or damaged is passed over.
TParagraphs ReadRtf(QStringView document);
