/*
 * Reads and writes one column of whatever row is current in the dataset. A field keeps no value of
 * its own: each read asks for CurrentRow anew, and SetValue hands over to the dataset, which
 * checks the state and converts. The display functions turn a value into text for the user's
 * locale.
 */
#include "platform/data/field.h"

#include "platform/data/dataset.h"

#include <QLocale>

bool TField::IsNull() const {
    return FDataSet.CurrentRow().IsNull(FIndex);
}

QVariant TField::Value() const {
    return FDataSet.CurrentRow().Value(FIndex);
}

QString TField::AsString() const {
    return FDataSet.CurrentRow().AsString(FIndex);
}

// Narrows the 64-bit value, so a column with numbers beyond the range of int must be read with
// AsInt64.
int TField::AsInteger() const {
    return int(AsInt64());
}

qint64 TField::AsInt64() const {
    return FDataSet.CurrentRow().AsInt64(FIndex);
}

double TField::AsFloat() const {
    return FDataSet.CurrentRow().AsFloat(FIndex);
}

bool TField::AsBoolean() const {
    return FDataSet.CurrentRow().AsBoolean(FIndex);
}

QDateTime TField::AsDateTime() const {
    return FDataSet.CurrentRow().AsDateTime(FIndex);
}

QByteArray TField::AsBytes() const {
    return FDataSet.CurrentRow().AsBytes(FIndex);
}

void TField::SetValue(const QVariant& value) {
    FDataSet.SetFieldValue(*this, value);
}

// OnGetText is asked for nulls too. A handler that wants the usual text must call the overload
// with a row, as this one would call it again without end.
QString TField::DisplayText() const {
    return OnGetText ? OnGetText(*this) : DisplayText(FDataSet.CurrentRow());
}

QString TField::DisplayText(const TRowView& row) const {
    if (row.IsNull(FIndex))
        return {};
    const QLocale locale;
    const bool isReal = IsNumberKind(Kind()) && !IsWholeNumberKind(Kind());
    // Currency has two decimals whatever SetShownDecimals says: 12.5 is shown with 12 and 50.
    const int decimals = Kind() == TFieldKind::Currency ? 2 : FShownDecimals;
    if (isReal && decimals >= 0)
        return locale.toString(row.AsFloat(FIndex), 'f', decimals);
    // Keeps the digits that the value has and changes only the point, so 3.25 becomes 3,25 where
    // the locale uses a comma.
    if (isReal)
        return row.AsString(FIndex).replace('.', locale.decimalPoint());
    if (Kind() == TFieldKind::Time)
        return locale.toString(row.AsDateTime(FIndex).time(), QLocale::ShortFormat);
    if (IsDateTimeKind(Kind())) { // midnight stands for no time
        const QDateTime value = row.AsDateTime(FIndex);
        return Kind() == TFieldKind::Date || value.time() == QTime(0, 0) ? DisplayDate(value.date())
                                                                         : DisplayDateTime(value);
    }
    // Binary contents show as empty, while long texts are shown like other texts.
    return IsBlobKind(Kind()) && !IsTextKind(Kind()) ? QString() : row.AsString(FIndex);
}

QString DisplayDate(const QDate& date) {
    const QLocale locale;
    return locale.language() == QLocale::C ? date.toString("dd.MM.yyyy")
                                           : locale.toString(date, QLocale::ShortFormat);
}

QString DisplayDateTime(const QDateTime& time) {
    const QLocale locale;
    return locale.language() == QLocale::C ? time.toString("dd.MM.yyyy HH:mm:ss")
                                           : locale.toString(time, QLocale::ShortFormat);
}
