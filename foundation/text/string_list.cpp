#include "foundation/text/string_list.h"

#include "platform/base/errors.h"

int TStringList::Compare(const QString& a, const QString& b) const {
    return a.compare(b, FCaseSensitive ? Qt::CaseSensitive : Qt::CaseInsensitive);
}

void TStringList::Set(int index, const QString& line) {
    if (FSorted)
        throw Exception("Operation not allowed on sorted list");
    FLines[index] = line;
}

int TStringList::Add(const QString& line) {
    if (!FSorted) {
        FLines.append(line);
        return Count() - 1;
    }
    const auto place =
        std::lower_bound(FLines.cbegin(), FLines.cend(), line,
                         [this](const QString& a, const QString& b) { return Compare(a, b) < 0; });
    const int index = int(place - FLines.cbegin());
    if (place != FLines.cend() && Compare(*place, line) == 0) {
        if (Duplicates == TDuplicates::Ignore)
            return index;
        if (Duplicates == TDuplicates::Error)
            throw Exception(QString("The list holds '%1' already").arg(line));
    }
    FLines.insert(index, line);
    return index;
}

void TStringList::Insert(int index, const QString& line) {
    if (FSorted)
        throw Exception("Operation not allowed on sorted list");
    FLines.insert(index, line);
}

void TStringList::AddStrings(const TStringList& lines) {
    const QStringList added = lines.FLines;
    for (const QString& line : added)
        Add(line);
}

int TStringList::IndexOf(const QString& line) const {
    if (!FSorted) {
        for (int i = 0; i < Count(); ++i) {
            if (Compare(FLines[i], line) == 0)
                return i;
        }
        return -1;
    }
    const auto place =
        std::lower_bound(FLines.cbegin(), FLines.cend(), line,
                         [this](const QString& a, const QString& b) { return Compare(a, b) < 0; });
    return place != FLines.cend() && Compare(*place, line) == 0 ? int(place - FLines.cbegin()) : -1;
}

QString TStringList::Text() const {
    QString text;
    for (const QString& line : FLines)
        text += line + "\r\n";
    return text;
}

void TStringList::SetText(const QString& text) {
    Clear();
    qsizetype start = 0;
    while (start < text.size()) {
        qsizetype end = start;
        while (end < text.size() && text[end] != '\r' && text[end] != '\n')
            ++end;
        Add(text.mid(start, end - start));
        const bool isPair = end + 1 < text.size() && text[end] == '\r' && text[end + 1] == '\n';
        start = end + (isPair ? 2 : 1);
    }
}

QString TStringList::Name(int index) const {
    return FLines[index].left(std::max<qsizetype>(0, FLines[index].indexOf(NameValueSeparator)));
}

QString TStringList::ValueFromIndex(int index) const {
    const qsizetype separator = FLines[index].indexOf(NameValueSeparator);
    return separator < 0 ? QString() : FLines[index].mid(separator + 1);
}

int TStringList::IndexOfName(const QString& name) const {
    for (int i = 0; i < Count(); ++i) {
        if (FLines[i].contains(NameValueSeparator) && Compare(Name(i), name) == 0)
            return i;
    }
    return -1;
}

QString TStringList::Value(const QString& name) const {
    const int index = IndexOfName(name);
    return index < 0 ? QString() : ValueFromIndex(index);
}

void TStringList::SetValue(const QString& name, const QString& value) {
    const int index = IndexOfName(name);
    if (index >= 0)
        Delete(index);
    const QString line = name + NameValueSeparator + value;
    if (index >= 0 && !FSorted)
        FLines.insert(index, line);
    else
        Add(line);
}

void TStringList::SetCaseSensitive(bool caseSensitive) {
    FCaseSensitive = caseSensitive;
    if (FSorted)
        Sort();
}

void TStringList::SetSorted(bool sorted) {
    FSorted = sorted;
    if (sorted)
        Sort();
}

void TStringList::Sort() {
    std::stable_sort(FLines.begin(), FLines.end(),
                     [this](const QString& a, const QString& b) { return Compare(a, b) < 0; });
}
