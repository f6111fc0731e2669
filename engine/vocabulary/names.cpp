/*
 * Builds and takes apart item names, and makes the codes in a table column unique.
 * FormateazaDenumire and DeformateazaDenumire are counterparts that share one layout: stem,
 * position, piece count and code in parentheses. VerificaCodDublu walks a clone of the table in
 * two passes, first numbering repeated codes, then filling empty ones. The second pass relies on
 * the first, because it collects the codes that are taken only after the repeats have been
 * renamed.
 */
#include "engine/vocabulary/names.h"

#include "foundation/data/editing.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "platform/data/client_dataset.h"

#include <QSet>

namespace {

bool IsAsciiDigit(QChar character) {
    return character >= '0' && character <= '9';
}

QString DigitsFrom(const QString& text, qsizetype start) {
    qsizetype end = start;
    while (end < text.size() && IsAsciiDigit(text[end]))
        ++end;
    return text.mid(start, end - start);
}

/// The nearest run of digits before a place.
QString DigitsBefore(const QString& text, qsizetype end) {
    while (end > 0 && !IsAsciiDigit(text[end - 1]))
        --end;
    qsizetype start = end;
    while (start > 0 && IsAsciiDigit(text[start - 1]))
        --start;
    return text.mid(start, end - start);
}

void StoreCode(TField& field, const QString& code) {
    field.DataSet().Edit();
    field.SetValue(code);
    field.DataSet().Post();
}

// Only codes of earlier rows count as seen, so the first holder keeps its code. A, A, A_1 become
// A, A_1, A_1_1, because the renamed second row has taken A_1 before the third is reached.
bool NumberRepeatedCodes(TField& field, bool caseSensitive) {
    const auto keyOf = [=](const QString& code) {
        return caseSensitive ? code : code.toCaseFolded();
    };
    TDataSet& rows = field.DataSet();
    QSet<QString> seen;
    bool changed = false;
    for (rows.First(); !rows.Eof(); rows.Next()) {
        const QString original = field.AsString();
        if (original.isEmpty())
            continue;
        QString code = original;
        for (int number = 1; seen.contains(keyOf(code)); ++number) {
            const QString ending = '_' + QString::number(number);
            // The code is cut so that the ending fits the column: with size 5, a second ABCDE
            // becomes ABC_1. A size of 0 sets no limit.
            const qsizetype room =
                field.Size() > 0 ? field.Size() - ending.size() : original.size();
            code = original.left(std::max<qsizetype>(room, 0)) + ending;
        }
        if (code != original) {
            StoreCode(field, code);
            changed = true;
        }
        seen.insert(keyOf(code));
    }
    return changed;
}

bool FillEmptyCodes(TField& field, const QString& stem, bool keepsFirst) {
    TDataSet& rows = field.DataSet();
    QSet<QString> taken;
    for (rows.First(); !rows.Eof(); rows.Next())
        taken.insert(field.AsString());

    // The number only rises from row to row, so a new code can't repeat one given earlier in this
    // pass, and taken needs no additions.
    int number = 0;
    for (rows.First(); !rows.Eof(); rows.Next()) {
        // The exchange is reached only on an empty code, so it spares the first empty row and no
        // other. With stem P, the codes "", P_1, "" then become "", P_1, P_2.
        if (!field.AsString().isEmpty() || std::exchange(keepsFirst, false))
            continue;
        QString code;
        do
            code = stem + '_' + QString::number(++number);
        while (taken.contains(code));
        StoreCode(field, code);
    }
    return number > 0;
}

} // namespace

QString WithDigits(qint64 number, int digits) {
    return QString("%1").arg(number, digits, 10, QChar('0'));
}

QString FormateazaDenumire(const TOVTrsStringsV2& rs, const TPartiDenumire& parts) {
    QString name = parts.Nume;
    // Thousands hold the panel and the rest the window: 2003 is written as 02.03, and a plain 5 as
    // 05.
    if (parts.NrNume >= 999)
        name += WithDigits(parts.NrNume / 1000, 2) + '.' + WithDigits(parts.NrNume % 1000, 2);
    else if (parts.NrNume >= 0)
        name += WithDigits(parts.NrNume, 2);
    if (parts.NrBuc >= 0)
        name += " - " + QString::number(parts.NrBuc) + ' ' + rs.rsBucPunct;
    if (!parts.Codificare.isEmpty())
        name += " (" + parts.Codificare + ')';
    return name;
}

// The position starts at the first digit, so a stem that holds digits itself isn't read back
// whole. The count is the run of digits before the last "pieces" word, and the code ends at the
// first closing parenthesis after the first opening one.
TPartiDenumire DeformateazaDenumire(const TOVTrsStringsV2& rs, const QString& name) {
    const qsizetype pieces = name.lastIndexOf(rs.rsBucPunct);
    const qsizetype open = name.indexOf('(');
    const qsizetype close = open < 0 ? -1 : name.indexOf(')', open);
    return {ExtrageNume(name).trimmed(), ExtrageNumar(name).toInt(),
            pieces < 0 ? 0 : DigitsBefore(name, pieces).toInt(),
            close < 0 ? QString() : name.mid(open + 1, close - open - 1)};
}

QString ExtrageNume(const QString& name) {
    return name.left(std::ranges::find_if(name, IsAsciiDigit) - name.begin());
}

QString ExtrageNumar(const QString& name) {
    const qsizetype start = ExtrageNume(name).size();
    const QString digits = DigitsFrom(name, start);
    const qsizetype end = start + digits.size();
    if (end == name.size() || name[end] != '.')
        return digits;
    const QString inPanel = DigitsFrom(name, end + 1);
    if (inPanel.isEmpty())
        throw EConvertError(QString("'%1' holds no valid position").arg(name));
    // Reading the window as a number drops its padding before it is set to three digits: 02.03
    // gives 02003, which reads as 2003.
    return digits + WithDigits(TextInInt64(inPanel), 3);
}

QString FormateazaDenumireOfCom(const QString& kind, int number, const QString& name) {
    return kind + WithDigits(number, 2) + " - " + name;
}

bool VerificaCodDublu(TClientDataSet& table, const QString& fieldName, const QString& stemForEmpty,
                      bool caseSensitive, bool allowsOneEmpty) {
    SalveazaInregistrare(table);
    TClientDataSet rows;
    rows.CloneCursor(table, true);
    TField& field = rows.FieldByName(fieldName);
    const bool numbered = NumberRepeatedCodes(field, caseSensitive);
    // FillEmptyCodes must stand first: after a true numbered, || would skip it and leave the empty
    // codes as they are.
    return FillEmptyCodes(field, stemForEmpty, allowsOneEmpty) || numbered;
}
