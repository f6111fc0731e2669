#include "foundation/text/lists.h"

#include "foundation/text/conversions.h"

TStringList CreeazaListaDinText(const QString& text) {
    TStringList list;
    list.SetCaseSensitive(true);
    list.SetText(text);
    return list;
}

TStringList ImparteTextInLista(const QString& text, QChar delimiter, bool dropEmpty, bool trim) {
    TStringList list;
    if (text.isEmpty())
        return list;
    for (QStringView item : QStringView(text).split(delimiter)) {
        if (trim)
            item = item.trimmed();
        if (!dropEmpty || !item.isEmpty())
            list.Add(item.toString());
    }
    return list;
}

TStringList IncarcaListaNumeValoare(const QString& text, QChar separator) {
    TStringList list;
    list.NameValueSeparator = separator;
    list.SetText(text);
    for (int i = 0; i < list.Count(); ++i) {
        if (!list[i].isEmpty() && !list[i].contains(separator))
            list.Set(i, list[i] + separator);
    }
    return list;
}

QList<int> ListaIntregiDinText(const QString& text, const QString& separator) {
    QList<int> numbers;
    for (const QString& item : text.split(separator)) {
        if (EsteNumarIntreg(item))
            numbers.append(TextInIntegerDef(item));
    }
    return numbers;
}

std::pair<QString, QString> ImparteInDoua(const QString& text) {
    const auto isSeparator = [](QChar c) { return c == ';' || c == ','; };
    const qsizetype place = std::find_if(text.begin(), text.end(), isSeparator) - text.begin();
    return {text.left(place), text.mid(place + 1)};
}

QString ListaInTextVirgula(const TStringList& list) {
    return list.Lines().join(", ");
}

QString ListaInTextVirgulaSiElibereaza(const TStringList& list) {
    QStringList items = list.Lines();
    items.removeAll(QString());
    return items.join(", ");
}

QString ListaInTextFaraSfarsit(const TStringList& list) {
    return list.Lines().join("\r\n");
}

QString TextDinListaIntregi(const QList<int>& numbers, const QString& separator) {
    QStringList items;
    for (int number : numbers)
        items.append(QString::number(number));
    return items.join(separator);
}

bool TextInLista(const QString& text, const QStringList& items, Qt::CaseSensitivity sensitivity,
                 bool trim) {
    if (!trim)
        return items.contains(text, sensitivity);
    const QString trimmed = text.trimmed();
    return std::any_of(items.begin(), items.end(), [&](const QString& item) {
        return QStringView(item).trimmed().compare(trimmed, sensitivity) == 0;
    });
}

bool TextInListaSeparata(const QString& text, const QString& list, const QString& separators) {
    if (text == list)
        return true;
    qsizetype start = 0;
    for (qsizetype i = 0; i <= list.size(); ++i) {
        if (i < list.size() && !separators.contains(list[i]))
            continue;
        if (QStringView(list).mid(start, i - start).trimmed() == text)
            return true;
        start = i + 1;
    }
    return false;
}

bool TextInListaText(const QString& text, const QString& list) {
    const QString trimmed = text.trimmed();
    return trimmed.isEmpty() || ImparteTextInLista(list, '\n', true).Contains(trimmed);
}

bool TextAcceptatDeListaText(const QString& text, const QString& list) {
    return QStringView(list).trimmed().isEmpty() || TextInListaText(text, list);
}

void PastreazaDoarComune(TStringList& list, const TStringList& other) {
    for (int i = list.Count() - 1; i >= 0; --i) {
        if (!other.Contains(list[i]))
            list.Delete(i);
    }
}

void AdaugaElementeLipsa(TStringList& list, const TStringList& other) {
    for (const QString& item : other) {
        if (!list.Contains(item))
            list.Add(item);
    }
}
