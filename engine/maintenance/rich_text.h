#pragma once

#include <QString>

/// The words of a rich text (RTF), a line for each paragraph. Any other text stays as it is.
QString PlainTextOfRichText(const QString& text);
