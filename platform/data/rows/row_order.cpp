/*
 * Defines how rows are ordered, in two ways that must agree: a full comparison of stored values,
 * and a 64-bit key from the first order field that settles most cases by itself. Keys may be equal
 * for different values, but must never contradict the comparison, or binary searches over sorted
 * rows go astray. TColumnKey does both for a value that comes from outside, so each of its cases
 * has to match the one for stored values.
 */
#include "platform/data/rows/row_order.h"

#include "platform/base/code_pages.h"
#include "platform/data/rows/field_value.h"
#include "platform/data/rows/text_order.h"

#include <cmath>

namespace {

int CompareNumbers(double a, double b) {
    if (a < b)
        return -1;
    if (a > b)
        return 1;
    // Reached when the numbers are equal or one is NaN. NaN comes before all numbers and equals
    // itself, which matches its key of 1.
    return a == b ? 0 : int(std::isnan(b)) - int(std::isnan(a));
}

int CompareWhole(qint64 a, qint64 b) {
    return a < b ? -1 : a > b;
}

int CompareBytes(QByteArrayView a, QByteArrayView b) {
    // Bytes compare as unsigned; when one value begins with the other, the shorter comes first.
    const int difference = std::memcmp(a.data(), b.data(), size_t(std::min(a.size(), b.size())));
    return difference ? difference : CompareWhole(a.size(), b.size());
}

bool IsWhole(TFieldKind kind) {
    return IsWholeNumberKind(kind) || kind == TFieldKind::Boolean;
}

/// Null counts as empty, and so does the zero byte that stands for an empty text.
bool IsBlankText(QByteArrayView stored) {
    return stored.isEmpty() || (stored.size() == 1 && stored[0] == '\0');
}

/// Dates as milliseconds, so that all kinds of them compare.
double RealValue(const TColumn& column, QByteArrayView stored) {
    if (!IsDateTimeKind(column.Kind))
        return ValueToFloat(column, stored);
    // This kind is stored as a double already and is only copied; the others are converted to the
    // same scale.
    if (column.Kind == TFieldKind::DateTime) {
        double time;
        std::memcpy(&time, stored.data(), sizeof time);
        return time;
    }
    return PacketTime(ValueToDateTime(column, stored));
}

// Passes the text to `use` instead of returning it, because the QString decoded from UTF-8 is a
// temporary that ends with the call.
template <class TUse>
auto WithText(const TColumn& column, QByteArrayView stored, const TUse& use) {
    if (IsBlankText(stored))
        return use(TStoredText(QStringView()));
    if (column.IsUtf16() || column.UpperHalf)
        return use(TStoredText(stored, column.UpperHalf));
    return use(TStoredText(QString::fromUtf8(stored)));
}

int CompareValues(const TColumn& column, QByteArrayView a, QByteArrayView b, bool ignoreCase) {
    // Texts come before the test for null, so that null and empty ones count as equal.
    if (IsTextKind(column.Kind)) {
        return WithText(column, a, [&](const TStoredText& textA) {
            return WithText(column, b, [&](const TStoredText& textB) {
                return CompareTexts(textA, textB, ignoreCase);
            });
        });
    }
    if (a.isNull() || b.isNull())
        return int(b.isNull()) - int(a.isNull());
    if (IsWhole(column.Kind))
        return CompareWhole(ValueToInt64(column, a), ValueToInt64(column, b));
    if (IsNumberKind(column.Kind) || IsDateTimeKind(column.Kind))
        return CompareNumbers(RealValue(column, a), RealValue(column, b));
    return CompareBytes(a, b);
}

// Keys of the order: 0 for null, 1 for no number.

quint64 KeyOfNumber(double number) {
    // Turns the bits of a double into a number that sorts the same way. Positive ones get the top
    // bit set; negative ones are inverted, as their bits grow with the distance from zero. So −2
    // gives 0x3FFF…, −1 gives 0x400F… and 1 gives 0xBFF0….
    if (std::isnan(number))
        return 1;
    const auto bits = std::bit_cast<quint64>(number + 0.0); // there is only one zero
    constexpr quint64 sign = quint64(1) << 63;
    return bits & sign ? ~bits : bits | sign;
}

quint64 KeyOfBytes(QByteArrayView bytes) {
    quint64 key = 0;
    // Shorter values are filled up with zeros, so "a" and "a" with a zero byte behind it share a
    // key; CompareBytes then decides by length.
    for (qsizetype i = 0; i < 8; ++i)
        key = key << 8 | (i < bytes.size() ? uchar(bytes[i]) : 0);
    return key;
}

quint64 KeyOfValue(const TColumn& column, QByteArrayView stored) {
    // IgnoreCase isn't known here, so the number from FirstLetters has to suit the order with and
    // without it.
    if (IsTextKind(column.Kind))
        return WithText(column, stored, FirstLetters);
    if (stored.isNull())
        return 0;
    // A double holds whole numbers exactly up to 2^53. Neighbours above that may share a key, and
    // CompareWhole tells them apart.
    if (IsWhole(column.Kind))
        return KeyOfNumber(double(ValueToInt64(column, stored)));
    if (IsNumberKind(column.Kind) || IsDateTimeKind(column.Kind))
        return KeyOfNumber(RealValue(column, stored));
    return KeyOfBytes(stored);
}

} // namespace

quint64 OrderKey(const TRowLayout& layout, const TRowOrder& order, const char* record) {
    if (order.empty())
        return 0;
    const int field = order[0].Field;
    const quint64 key = KeyOfValue(layout.Column(field), layout.Raw(record, field));
    // Inverting reverses the order, so null, with key 0, gets the greatest key and comes last.
    return order[0].Descending ? ~key : key;
}

int CompareRecords(const TRowLayout& layout, const TRowOrder& order, const char* a, const char* b) {
    for (const TOrderField& field : order) {
        const int difference = CompareValues(layout.Column(field.Field), layout.Raw(a, field.Field),
                                             layout.Raw(b, field.Field), field.IgnoreCase);
        if (difference)
            return field.Descending ? -difference : difference;
    }
    return 0;
}

// Keeps a pointer to the column, which must outlive the key. For a text column even a null value
// makes a Text key; for other columns null and the empty string make a Null key.
TColumnKey::TColumnKey(const TColumn& column, const QVariant& value) : FColumn(&column) {
    if (IsTextKind(column.Kind)) {
        FKind = TKind::Text;
        FText = column.UpperHalf ? WithCedillas(VariantToText(value)) : VariantToText(value);
    } else if (value.isNull() ||
               (value.typeId() == QMetaType::QString && value.toString().isEmpty())) {
        FKind = TKind::Null;
    } else if (IsWhole(column.Kind)) {
        FReal =
            column.Kind == TFieldKind::Boolean ? VariantToBoolean(value) : VariantToFloat(value);
        // A fraction stays Real: 2.5 comes after a stored 2 and before 3 and equals neither. The
        // limit of 9e18 lies just within the range of qint64; NaN fails the first test and becomes
        // Real.
        FKind = FReal == std::floor(FReal) && std::abs(FReal) < 9e18 ? TKind::Whole : TKind::Real;
        // Read again as a whole number, since FReal may have lost the last digits above 2^53.
        // FReal is still needed for OrderKey.
        if (FKind == TKind::Whole)
            FWhole = column.Kind == TFieldKind::Boolean ? qint64(FReal) : VariantToInt64(value);
    } else if (IsDateTimeKind(column.Kind)) {
        FKind = TKind::Real;
        FReal = PacketTime(VariantToDateTime(value));
    } else if (IsNumberKind(column.Kind)) {
        FKind = TKind::Real;
        FReal = VariantToFloat(value);
    } else {
        FKind = TKind::Bytes;
        FBytes = value.toByteArray();
    }
}

int TColumnKey::Compare(QByteArrayView stored, bool ignoreCase) const {
    if (FKind == TKind::Text) {
        return WithText(*FColumn, stored, [&](const TStoredText& text) {
            return CompareTexts(text, TStoredText(FText), ignoreCase);
        });
    }
    // Gives −1 for a stored null against a value, 1 for a stored value against a null key, and 0
    // when both are null.
    if (stored.isNull() || FKind == TKind::Null)
        return int(!stored.isNull()) - int(FKind != TKind::Null);
    switch (FKind) {
    case TKind::Whole:
        return CompareWhole(ValueToInt64(*FColumn, stored), FWhole);
    case TKind::Real:
        return CompareNumbers(RealValue(*FColumn, stored), FReal);
    default:
        return CompareBytes(stored, FBytes);
    }
}

quint64 TColumnKey::OrderKey() const {
    switch (FKind) {
    case TKind::Null:
        return 0;
    case TKind::Text:
        return FirstLetters(TStoredText(FText));
    case TKind::Bytes:
        return KeyOfBytes(FBytes);
    default:
        // Whole keys use FReal as well, because KeyOfValue also turns stored whole numbers into
        // doubles.
        return KeyOfNumber(FReal);
    }
}

bool TColumnKey::Equals(QByteArrayView stored) const {
    // Compare is called without ignoreCase, and a Null key equals only a stored null.
    if (FKind != TKind::Text)
        return Compare(stored) == 0;
    return WithText(*FColumn, stored,
                    [&](const TStoredText& text) { return text == TStoredText(FText); });
}

bool TColumnKey::Begins(QByteArrayView stored, bool ignoreCase) const {
    return ValueToString(*FColumn, stored)
        .startsWith(FText, ignoreCase ? Qt::CaseInsensitive : Qt::CaseSensitive);
}
