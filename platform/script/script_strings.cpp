/*
 * Keeps a list of lines that stands alone or mirrors a host's text. The host's text is split again
 * only when it has changed, and an edit writes it back whole.
 */
#include "platform/script/script_strings.h"

namespace {

TScriptStrings::TLines LinesOfText(const QString& text) {
    TScriptStrings::TLines lines;
    // A break ends a line and does not start one: "a\r\n" gives one line, empty text none.
    for (qsizetype start = 0; start < text.size();) {
        qsizetype end = start;
        while (end < text.size() && text[end] != u'\r' && text[end] != u'\n')
            ++end;
        lines.push_back({text.mid(start, end - start)});
        start = end + (QStringView(text).mid(end).startsWith(u"\r\n") ? 2 : 1);
    }
    return lines;
}

QString TextOfLines(const TScriptStrings::TLines& lines) {
    QString text;
    for (const TScriptStrings::TLine& line : lines)
        text += line.Text + "\r\n";
    return text;
}

} // namespace

const TScriptStrings::TLines& TScriptStrings::Lines() {
    if (FRead)
        if (const QString text = FRead(); text != FKnownText) {
            FKnownText = text;
            FLines = LinesOfText(text);
        }
    return FLines;
}

void TScriptStrings::Change(const std::function<void(TLines&)>& change) {
    Lines();
    change(FLines);
    if (FWrite) {
        FKnownText = TextOfLines(FLines);
        FWrite(FKnownText);
        // The host may store the text altered. Remembering its version keeps the next Lines() from
        // splitting anew, which would lose every Object.
        FKnownText = FRead();
    }
}

QString TScriptStrings::Text() {
    return TextOfLines(Lines());
}

void TScriptStrings::SetText(const QString& text) {
    Change([&](TLines& lines) { lines = LinesOfText(text); });
}
