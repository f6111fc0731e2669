/*
 * Translates values between the forms servers use and the program's columns. On the way in,
 * ReadServerText looks at the column's kind and parses the server's text accordingly, with
 * TTimeReader for dates and times. On the way out, IsNullValue and IsWholeNumber sort out values,
 * and ServerText writes the others. MakeText and MakeDecimal settle the kind and size of a column
 * from what a server says of it.
 */
#include "platform/data/servers/server_values.h"

#include "platform/base/clock_time.h"
#include "platform/data/rows/field_value.h"
#include "platform/data/rows/row_builder.h"

#include <QStringDecoder>
#include <QVarLengthArray>

#include <charconv>

namespace {

constexpr int MostDecimalDigits = 32; ///< that a Bcd column holds

template <class T>
T ReadNumber(QByteArrayView text) {
    // Stays 0 when the text doesn't start with a number or the number doesn't fit; from_chars
    // ignores the locale, so the decimal sign is a point.
    T number = 0;
    std::from_chars(text.begin(), text.end(), number);
    return number;
}

/// Reads "2024-03-01", "07:30:00.125" or both. A time zone behind it is the server's own, and what
/// a clock there shows is what counts.
class TTimeReader {
public:
    explicit TTimeReader(QByteArrayView text) : FAt(text.begin()), FEnd(text.end()) {}

    /// False for what is no date, such as "infinity" or "0000-00-00".
    bool Read() {
        // A year or an hour: the character behind it decides. In "2024-03-01" a '-' follows 2024,
        // in "07:30:00.125" a ':' follows 7.
        int number = Number();
        if (Skip('-')) {
            const int month = Number();
            Skip('-');
            const QDate date(number, month, Number());
            if (!date.isValid())
                return false;
            Day = date.toJulianDay();
            // A date alone is complete, and Milliseconds stays 0 for midnight.
            if (!Skip(' ') && !Skip('T'))
                return true;
            number = Number();
        }
        // Also ends "infinity" here: it has no digits, so nothing was read and no colon follows.
        if (!Skip(':'))
            return false;
        // "07:30:00.125" gives (7 * 60 + 30) * 60000 = 27000000, and the fraction below makes it
        // 27000125.
        Milliseconds = (number * 60 + Number()) * 60000;
        if (Skip(':'))
            Milliseconds += Number() * 1000;
        if (Skip('.')) {
            // The first digit counts 100, the next 10, then 1: ".5" adds 500 and ".125678" adds
            // 125. Further digits and a time zone are left unread.
            for (int unit = 100; unit > 0 && AtDigit(); unit /= 10)
                Milliseconds += (*FAt++ - '0') * unit;
        }
        return true;
    }

    qint64 Day = 0; ///< Julian; 0 when there is only a time
    int Milliseconds = 0;

private:
    bool AtDigit() const { return FAt != FEnd && *FAt >= '0' && *FAt <= '9'; }
    int Number() {
        int number = 0;
        while (AtDigit())
            number = number * 10 + (*FAt++ - '0');
        return number;
    }
    bool Skip(char character) {
        const bool found = FAt != FEnd && *FAt == character;
        FAt += found;
        return found;
    }

    const char* FAt;
    const char* FEnd;
};

void ReadUtf8(TRowBuilder& row, int field, QByteArrayView text) {
    QStringDecoder decoder(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);
    // requiredSpace() is an upper bound, so the length of the result comes from the end that the
    // decoder returns.
    QVarLengthArray<QChar, 512> buffer(decoder.requiredSpace(text.size()));
    const QChar* end = decoder.appendToBuffer(buffer.data(), text);
    // Not as a text, which would be cut: SQLite's are longer than declared.
    row.SetRaw(field, {reinterpret_cast<const char*>(buffer.data()),
                       (end - buffer.data()) * qsizetype(sizeof(QChar))});
}

} // namespace

void MakeText(TFieldDef& field, int size) {
    field.Kind = size > 0 ? TFieldKind::WideString : TFieldKind::WideMemo;
    field.Size = std::max(size, 0);
}

void MakeDecimal(TFieldDef& field, int digits, int decimals) {
    // Without a fixed number of digits, or with more than a Bcd column holds, the column becomes a
    // floating-point one and keeps its Size and Precision.
    if (digits <= 0 || digits > MostDecimalDigits) {
        field.Kind = TFieldKind::Float;
        return;
    }
    field.Kind = TFieldKind::Bcd;
    // Size counts all digits and Precision those behind the point: 10 and 2 for NUMERIC(10,2).
    field.Size = digits;
    field.Precision = decimals;
}

void ReadServerText(TRowBuilder& row, int field, QByteArrayView text) {
    // The column decides how the text is read, not the text itself. Texts and bytes leave first,
    // so the parsing below sees only numbers, truth values, dates and times.
    const TColumn& column = row.Layout().Column(field);
    if (column.IsUtf16())
        return ReadUtf8(row, field, text);
    if (IsBlobKind(column.Kind) || column.Kind == TFieldKind::VarBytes)
        return row.SetRaw(field, text);
    if (column.Kind == TFieldKind::Boolean)
        return row.SetInt64(field, text == "t" || text == "1");
    if (IsWholeNumberKind(column.Kind))
        return row.SetInt64(field, ReadNumber<qint64>(text));
    if (column.Kind == TFieldKind::Float)
        return row.SetFloat(field, ReadNumber<double>(text));
    // Takes what is left besides dates and times, such as a Bcd, which goes on as text and so
    // isn't rounded to a double here.
    if (!IsDateTimeKind(column.Kind))
        return row.SetValue(field, QString::fromLatin1(text));
    // A date that can't be read becomes null instead of an arbitrary day.
    if (TTimeReader time(text); time.Read())
        row.SetDateTime(field, time.Day, time.Milliseconds);
    else
        row.SetNull(field);
}

QVariant NullOf(TFieldKind kind) {
    QMetaType::Type type = QMetaType::QString;
    // Whole numbers come before the wider question for numbers, which would make them Double.
    if (IsWholeNumberKind(kind))
        type = QMetaType::LongLong;
    else if (IsNumberKind(kind))
        type = QMetaType::Double;
    else if (IsDateTimeKind(kind))
        type = QMetaType::QDateTime;
    else if (!IsTextKind(kind) && kind != TFieldKind::Boolean && kind != TFieldKind::Unknown)
        type = QMetaType::QByteArray;
    return QVariant(QMetaType(type));
}

bool IsNullValue(const QVariant& value) {
    // In Qt 6 a QVariant that holds an invalid date isn't null itself, so these types are asked
    // directly.
    switch (value.typeId()) {
    case QMetaType::QDate:
        return !value.toDate().isValid();
    case QMetaType::QTime:
        return !value.toTime().isValid();
    case QMetaType::QDateTime:
        return !value.toDateTime().isValid();
    default:
        return value.isNull();
    }
}

bool IsWholeNumber(const QVariant& value) {
    switch (value.typeId()) {
    // A Bool counts too, and so reaches SQLite as 0 or 1.
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
    case QMetaType::Short:
    case QMetaType::UShort:
        return true;
    default:
        return false;
    }
}

QByteArray ServerText(const QVariant& value) {
    switch (value.typeId()) {
    case QMetaType::Bool:
        return value.toBool() ? "1" : "0";
    case QMetaType::Float:
    case QMetaType::Double:
        // The fewest digits that read back as the same double: 0.1 becomes "0.1".
        return QByteArray::number(value.toDouble(), 'g', QLocale::FloatingPointShortest);
    case QMetaType::QDate:
        return value.toDate().toString(u"yyyy-MM-dd").toLatin1();
    case QMetaType::QTime:
        return value.toTime().toString(u"HH:mm:ss.zzz").toLatin1();
    case QMetaType::QDateTime: {
        // SQLite compares them as texts, which programs write without a fraction.
        const QDateTime time = LocalClockTime(value.toDateTime());
        // Half past seven sharp gives "2024-03-01 07:30:00"; 125 milliseconds more add ".125".
        return time
            .toString(time.time().msec() ? u"yyyy-MM-dd HH:mm:ss.zzz" : u"yyyy-MM-dd HH:mm:ss")
            .toLatin1();
    }
    default:
        return value.toString().toUtf8();
    }
}
