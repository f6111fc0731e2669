#include "engine/maintenance/rich_text.h"

#include "platform/base/code_pages.h"

#include <QRegularExpression>

QString PlainTextOfRichText(const QString& text) {
    if (!text.startsWith("{\\rtf"))
        return text;
    // A letter by its number, with its stand-in; by its code; a word; an escaped sign; any other.
    static const QRegularExpression token(
        R"(\\u(-?\d+) ?(?:\\'..|[^\\{}])?|\\'([[:xdigit:]]{2})|\\([a-zA-Z]+)-?\d* ?|\\(.)|([^\r\n]))");
    const QStringList notText{"fonttbl", "colortbl", "stylesheet", "info", "pict", "*"};
    QString plain;
    int depth = 0;
    int skippedFrom = 0; // the depth of the group that holds no text
    for (const QRegularExpressionMatch& match : token.globalMatch(text)) {
        const QString word = match.captured(3) + match.captured(4);
        const QString sign = match.captured(5);
        if (sign == u"{") {
            ++depth;
        } else if (sign == u"}") {
            skippedFrom = skippedFrom == depth ? 0 : skippedFrom;
            --depth;
        } else if (skippedFrom || depth <= 0) {
            continue;
        } else if (notText.contains(word)) {
            skippedFrom = depth;
        } else if (match.hasCaptured(1)) {
            plain += QChar(char16_t(match.captured(1).toInt()));
        } else if (match.hasCaptured(2)) {
            plain +=
                DecodeText(QByteArray::fromHex(match.captured(2).toLatin1()), InstalledCodePage);
        } else if (word == u"par" || word == u"line") {
            plain += "\r\n";
        } else if (word == u"tab") {
            plain += '\t';
        } else {
            plain += match.captured(4) + sign;
        }
    }
    return plain;
}
