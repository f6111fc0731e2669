/*
 * Keeps an INI file as a list of lines, so that those it doesn't understand go back with their
 * text unchanged. The constructor decodes the bytes and marks each line with its section and,
 * where it has one, its key; lookups and changes go by these marks, and Content joins the texts
 * again. Values pass through ToLine when written and FromLine when read, so a change to one needs
 * its counterpart in the other.
 */
#include "platform/settings/internal/ini_text.h"

#include "platform/base/code_pages.h"
#include "platform/base/errors.h"

#include <QStringDecoder>

namespace {

bool IsSame(const QString& a, const QString& b) {
    return a.size() == b.size() && a.compare(b, Qt::CaseInsensitive) == 0;
}

constexpr int OldCodePage = 1250; ///< of files that came from Windows

QString Decoded(const QByteArray& content) {
    const auto encoding = QStringConverter::encodingForData(content);
    QStringDecoder decoder(encoding.value_or(QStringConverter::Utf8));
    const QString text = decoder(content);
    // Without a byte order mark the text is tried as UTF-8. A lone 0xBA is invalid there, so the
    // whole file is then decoded by the old code page, where it is "ş".
    return decoder.hasError() ? DecodeText(content, OldCodePage) : text;
}

bool IsControl(QChar character) {
    return character < QChar(' ');
}

QString ToLine(const QString& value) {
    // A value with quotes of its own gets a second pair, as FromLine would strip the only one. A
    // single quote mark is too short for FromLine to strip, and stays bare.
    const bool isQuoted = value.size() > 1 && value.startsWith('"') && value.endsWith('"');
    if (!isQuoted && value == value.trimmed() &&
        std::none_of(value.begin(), value.end(), IsControl))
        return value;
    QString line = "\"";
    for (const QChar character : value) {
        // The percent sign is coded too, so that a literal "%0A" doesn't come back as a line
        // break: a tab followed by %0A is written as "%09%250A".
        if (IsControl(character) || character == '%')
            line += '%' + QString::number(character.unicode(), 16).rightJustified(2, '0').toUpper();
        else
            line += character;
    }
    return line + '"';
}

QString FromLine(const QString& line) {
    if (line.size() < 2 || !line.startsWith('"') || !line.endsWith('"'))
        return line;
    QString value = line.mid(1, line.size() - 2);
    // The search goes on behind the decoded character, so %250A gives %0A and isn't decoded a
    // second time.
    for (qsizetype at = value.indexOf('%'); at >= 0; at = value.indexOf('%', at + 1)) {
        bool isCode = false;
        const QChar character(value.mid(at + 1, 2).toUShort(&isCode, 16));
        // Decodes only what ToLine codes; a %41 written by hand stays as it is.
        if (isCode && (IsControl(character) || character == '%'))
            value.replace(at, 3, character);
    }
    return value;
}

/// A name that would read as something else can't be written.
void CheckName(const QString& name, bool isPossible) {
    if (!isPossible || name != name.trimmed() || std::any_of(name.begin(), name.end(), IsControl))
        throw Exception(QString("\"%1\" can't be a name in an INI file").arg(name));
}

} // namespace

TIniText::TIniText(const QByteArray& content) {
    if (content.isEmpty())
        return;
    QString text = Decoded(content);
    if (text.contains("\r\n"))
        FLineEnd = "\r\n";
    text.remove('\r');
    // Content ends each line with a line end, so an empty last line kept here would lengthen the
    // file at every write.
    if (text.endsWith('\n'))
        text.chop(1);
    QString section;
    for (const QString& line : text.split('\n')) {
        const QString trimmed = line.trimmed();
        const bool isComment = trimmed.startsWith(';') || trimmed.startsWith('#');
        const bool isHeading = trimmed.startsWith('[') && trimmed.endsWith(']');
        if (isHeading)
            section = trimmed.mid(1, trimmed.size() - 2).trimmed();
        const bool isKey = !isComment && !isHeading && line.contains('=');
        const QString key = isKey ? line.left(line.indexOf('=')).trimmed() : QString();
        FLines.push_back({line, section, key, isHeading});
    }
}

QByteArray TIniText::Content() const {
    QString text;
    for (const TLine& line : FLines)
        text += line.Text + FLineEnd;
    return text.toUtf8();
}

int TIniText::Find(const QString& section, const QString& key) const {
    for (size_t i = 0; i < FLines.size(); ++i) {
        // Lines without a key have an empty one, which a search for an empty key would match. Of
        // duplicates the first counts.
        if (!key.isEmpty() && IsSame(FLines[i].Key, key) && IsSame(FLines[i].Section, section))
            return int(i);
    }
    return -1;
}

std::optional<QString> TIniText::Value(const QString& section, const QString& key) const {
    const int found = Find(section, key);
    if (found < 0)
        return {};
    const QString& line = FLines[found].Text;
    return FromLine(line.mid(line.indexOf('=') + 1).trimmed());
}

QStringList TIniText::Sections() const {
    QStringList names;
    for (const TLine& line : FLines) {
        if (line.IsHeading && !names.contains(line.Section, Qt::CaseInsensitive))
            names += line.Section;
    }
    return names;
}

QStringList TIniText::Keys(const QString& section) const {
    QStringList names;
    for (const TLine& line : FLines) {
        if (!line.Key.isEmpty() && IsSame(line.Section, section) &&
            !names.contains(line.Key, Qt::CaseInsensitive))
            names += line.Key;
    }
    return names;
}

bool TIniText::Apply(const TIniChange& change) {
    if (change.Value)
        return SetValue(change.Section, *change.Key, *change.Value);
    // Removes duplicates of a key as well, otherwise the second would show up once the first is
    // gone.
    return std::erase_if(FLines, [&change](const TLine& line) {
               const bool isComment = line.Key.isEmpty() && !line.IsHeading;
               return !isComment && IsSame(line.Section, change.Section) &&
                      (!change.Key || IsSame(line.Key, *change.Key));
           }) > 0;
}

bool TIniText::SetValue(const QString& section, const QString& key, const QString& value) {
    // An absent key differs from an empty value, so writing "" to a new key does add a line.
    if (Value(section, key) == value)
        return false;
    const int found = Find(section, key);
    if (found >= 0) {
        QString& line = FLines[found].Text;
        // Keeps the name as it was typed: "Lang = Romana" becomes "Lang =English".
        line = line.left(line.indexOf('=') + 1) + ToLine(value);
        return true;
    }
    CheckName(section, !section.isEmpty());
    CheckName(key, !key.isEmpty() && !key.contains('=') && !QString("[;#").contains(key[0]));
    // Has to be done before FLines.begin() is taken, because added lines invalidate iterators.
    const int end = EndOfSection(section); // may add lines
    FLines.insert(FLines.begin() + end, {key + '=' + ToLine(value), section, key, false});
    return true;
}

int TIniText::EndOfSection(const QString& section) {
    int end = 0;
    for (size_t i = 0; i < FLines.size(); ++i) {
        const bool isComment = FLines[i].Key.isEmpty() && !FLines[i].IsHeading;
        // Only headings and keys count, so a new key goes above the comments and blank lines that
        // end a section. With a heading, a key and a comment at 0, 1 and 2, the answer is 2.
        if (!isComment && IsSame(FLines[i].Section, section))
            end = int(i) + 1;
    }
    if (end > 0)
        return end;
    if (!FLines.empty() && !FLines.back().Text.trimmed().isEmpty())
        FLines.push_back({{}, section, {}, false});
    FLines.push_back({'[' + section + ']', section, {}, true});
    return int(FLines.size());
}
