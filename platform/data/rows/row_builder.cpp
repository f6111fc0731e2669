#include "platform/data/rows/row_builder.h"

#include "platform/base/clock_time.h"
#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/database_error.h"
#include "platform/data/rows/field_value.h"

#include <limits>

namespace {

/// Whole numbers that a column of so many bytes can hold.
bool Fits(TFieldKind kind, int width, qint64 value) {
    const int bits = width * 8;
    const bool isUnsigned =
        kind == TFieldKind::UInt8 || kind == TFieldKind::UInt16 || kind == TFieldKind::UInt32;
    if (isUnsigned)
        return value >= 0 && value < qint64(1) << bits;
    return bits == 64 || (value >= -(qint64(1) << (bits - 1)) && value < qint64(1) << (bits - 1));
}

[[noreturn]] void RaiseDoesNotFit(const QString& value) {
    throw EConvertError(ErrorText("%s does not fit into the column", {value}));
}

} // namespace

TRowBuilder::TRowBuilder(const TRowLayout& layout)
    : FLayout(&layout), FCells(size_t(layout.ColumnCount())), FBytes(256) {}

void TRowBuilder::Clear() {
    std::fill(FCells.begin(), FCells.end(), TCell());
    FEnd = 1;
}

void TRowBuilder::Load(const TRowView& row) {
    Clear();
    const char* record = row.Record();
    quint32 begin = 0;
    if (record) {
        const quint32 size = FLayout->RecordSize(record);
        begin = Take(size);
        std::memcpy(FBytes.data() + begin, record, size);
    }
    for (int field = 0; field < FLayout->ColumnCount(); ++field) {
        const QByteArrayView value = record ? FLayout->Raw(record, field) : row.Raw(field);
        if (value.isNull()) {
            if (!row.NeverAssigned(field))
                SetNull(field);
        } else if (record) { // stands in the copy already
            FCells[size_t(field)] = {begin + quint32(value.data() - record), quint32(value.size())};
        } else {
            SetRaw(field, value);
        }
    }
}

quint32 TRowBuilder::Take(size_t size) {
    if (size > FBytes.size() - FEnd) {
        if (size + FEnd > std::numeric_limits<quint32>::max())
            throw EDatabaseError("The row is too large");
        FBytes.resize(std::max(FBytes.size() * 2, FEnd + size));
    }
    return quint32(std::exchange(FEnd, FEnd + size));
}

char* TRowBuilder::Reserve(int field, size_t size) {
    TCell& cell = FCells[size_t(field)];
    // A value that was set before leaves its place behind, unless the new one fits there.
    if (!cell.Begin || cell.Size < size)
        cell.Begin = Take(size);
    cell.Size = quint32(size);
    return FBytes.data() + cell.Begin;
}

void TRowBuilder::SetRaw(int field, QByteArrayView value) {
    std::copy(value.begin(), value.end(), Reserve(field, size_t(value.size())));
}

void TRowBuilder::SetNull(int field) {
    FCells[size_t(field)] = {0, 1};
}

void TRowBuilder::SetInt64(int field, qint64 value) {
    const TColumn& column = FLayout->Column(field);
    if (column.Kind == TFieldKind::Boolean)
        value = value != 0;
    else if (!IsWholeNumberKind(column.Kind))
        return IsNumberKind(column.Kind) ? SetFloat(field, double(value)) : SetValue(field, value);
    else if (!Fits(column.Kind, column.Width, value))
        RaiseDoesNotFit(QString::number(value));
    std::memcpy(Reserve(field, size_t(column.Width)), &value, size_t(column.Width));
}

void TRowBuilder::SetFloat(int field, double value) {
    const TColumn& column = FLayout->Column(field);
    if (column.Kind == TFieldKind::Float || column.Kind == TFieldKind::Currency) {
        std::memcpy(Reserve(field, sizeof value), &value, sizeof value);
    } else if (column.Kind == TFieldKind::Single) {
        const auto single = float(value);
        std::memcpy(Reserve(field, sizeof single), &single, sizeof single);
    } else {
        SetValue(field, value);
    }
}

void TRowBuilder::SetText(int field, QStringView text) {
    const TColumn& column = FLayout->Column(field);
    if (!IsTextKind(column.Kind))
        return SetValue(field, text.toString());
    const bool isMemo = column.Kind == TFieldKind::Memo || column.Kind == TFieldKind::WideMemo;
    if (!isMemo && column.Size > 0)
        text = text.left(column.Size);
    if (column.IsUtf16())
        SetRaw(field, {reinterpret_cast<const char*>(text.utf16()), text.size() * 2});
    else if (text.isEmpty() && !isMemo)
        SetRaw(field, QByteArrayView("\0", 1)); // as packets have it
    else
        SetRaw(field, StoreText(column, text));
}

void TRowBuilder::SetBytes(int field, QByteArrayView bytes) {
    const TColumn& column = FLayout->Column(field);
    if (column.IsUtf16() ||
        (!IsTextKind(column.Kind) && column.Width && column.Kind != TFieldKind::Bytes))
        return SetValue(field, QString::fromUtf8(bytes));
    if (column.Width == 0)
        return SetRaw(field, bytes);
    if (bytes.size() > column.Width)
        RaiseDoesNotFit(QString("%1 bytes").arg(bytes.size()));
    char* place = Reserve(field, size_t(column.Width));
    std::fill(std::copy(bytes.begin(), bytes.end(), place), place + column.Width, '\0');
}

void TRowBuilder::SetDateTime(int field, const QDateTime& time) {
    const TFieldKind kind = FLayout->Column(field).Kind;
    if (!time.isValid())
        SetNull(field);
    else if (kind == TFieldKind::TimeStamp)
        SetRaw(field, StoreTimeStamp(time));
    else if (IsDateTimeKind(kind))
        SetDateTime(field, time.date().toJulianDay(), time.time().msecsSinceStartOfDay());
    else
        SetValue(field, time);
}

void TRowBuilder::SetDateTime(int field, qint64 julianDay, int milliseconds) {
    const double time = PacketTime(julianDay, milliseconds);
    const auto day = qint32(time / DayLength);
    switch (FLayout->Column(field).Kind) {
    case TFieldKind::Date:
        return SetRaw(field, {reinterpret_cast<const char*>(&day), sizeof day});
    case TFieldKind::Time:
        return SetRaw(field, {reinterpret_cast<const char*>(&milliseconds), sizeof milliseconds});
    case TFieldKind::DateTime:
        return SetRaw(field, {reinterpret_cast<const char*>(&time), sizeof time});
    default:
        SetDateTime(field, ClockTime(QDate::fromJulianDay(julianDay),
                                     QTime::fromMSecsSinceStartOfDay(milliseconds)));
    }
}

void TRowBuilder::SetValue(int field, const QVariant& value) {
    if (!value.isValid() || value.isNull())
        return SetNull(field);
    const TColumn& column = FLayout->Column(field);
    const bool isText = value.typeId() == QMetaType::QString;
    if (IsTextKind(column.Kind)) {
        if (value.typeId() == QMetaType::QByteArray && !column.IsUtf16())
            SetBytes(field, value.toByteArray());
        else
            SetText(field, VariantToText(value));
    } else if (column.Kind == TFieldKind::Boolean) {
        SetInt64(field, VariantToBoolean(value));
    } else if (isText && value.toString().trimmed().isEmpty() && column.Width) {
        SetNull(field); // an emptied editor
    } else if (IsWholeNumberKind(column.Kind)) {
        SetInt64(field, VariantToInt64(value));
    } else if (column.Kind == TFieldKind::Bcd || column.Kind == TFieldKind::LongBcd) {
        const QByteArray stored = StoreDecimal(column, value);
        if (stored.isNull())
            RaiseDoesNotFit(value.toString());
        SetRaw(field, stored);
    } else if (IsNumberKind(column.Kind)) {
        SetFloat(field, VariantToFloat(value));
    } else if (IsDateTimeKind(column.Kind)) {
        SetDateTime(field, VariantToDateTime(value));
    } else {
        SetBytes(field, isText ? value.toString().toUtf8() : value.toByteArray());
    }
}
