#include "platform/data/rows/row_layout.h"

#include "platform/base/code_pages.h"
#include "platform/data/database_error.h"
#include "platform/data/rows/field_value.h"
#include "platform/data/rows/row_builder.h"

#include <algorithm>
#include <numeric>

namespace {

int CountBits(quint64 bits) {
    bits -= bits >> 1 & 0x5555555555555555;
    bits = (bits & 0x3333333333333333) + (bits >> 2 & 0x3333333333333333);
    bits = (bits + (bits >> 4)) & 0x0F0F0F0F0F0F0F0F;
    return int(bits * 0x0101010101010101 >> 56);
}

/// The lowest bits, up to 63.
quint64 Lowest(int count) {
    return (quint64(1) << count) - 1;
}

bool IsStored(const TFieldDef& field) {
    return !field.Calculate && field.Kind != TFieldKind::Unknown &&
           field.Kind < TFieldKind::Structure;
}

bool IsVarying(const TColumn& column) {
    return column.Width == 0;
}

void StoreEnd(char* place, quint32 end, int width) {
    std::memcpy(place, &end, size_t(width));
}

quint32 ReadEnd(const char* place, int width) {
    quint32 end = 0;
    std::memcpy(&end, place, size_t(width));
    return end;
}

int EndWidth(char flags) {
    return 1 << (flags & 3);
}

} // namespace

TRowLayout::TRowLayout(const TFieldDefs& fields, int codePage) {
    FColumns.reserve(size_t(fields.Count()));
    for (const TFieldDef& field : fields) {
        TColumn column;
        column.Kind = field.Kind;
        column.Size = field.Size;
        column.Precision = field.Precision;
        column.Width = StoredWidth(field.Kind, field.Size);
        column.Calculate = field.Calculate;
        column.CodePage = codePage;
        if (!column.IsUtf16())
            column.UpperHalf = UpperHalf(codePage);
        if (IsStored(field))
            FBySlot.push_back(int(FColumns.size()));
        FColumns.push_back(std::move(column));
    }
    std::stable_sort(FBySlot.begin(), FBySlot.end(),
                     [&](int a, int b) { return Column(a).Width > Column(b).Width; });
    for (int slot = 0; slot < int(FBySlot.size()); ++slot) {
        TColumn& column = FColumns[size_t(FBySlot[size_t(slot)])];
        column.Slot = slot;
        column.Offset = FFixedSize;
        if (IsVarying(column))
            continue;
        const auto width = quint32(column.Width);
        if (FGroups.empty() || FGroups.back().Width != width)
            FGroups.push_back({slot, slot, width});
        FGroups.back().End = slot + 1;
        FFixedSize += width;
        FFixedCount = slot + 1;
    }
    FMapSize = quint32(FBySlot.size() + 7) / 8;
}

[[gnu::always_inline]] inline int TRowLayout::Count(const char* record, int begin, int end) {
    if (begin >= end)
        return 0;
    const int last = (end - 1) >> 6;
    int word = begin >> 6, count = 0;
    quint64 bits = Word(record, word) & ~Lowest(begin & 63);
    for (; word < last; bits = Word(record, ++word))
        count += CountBits(bits);
    return count + CountBits(bits << (63 - ((end - 1) & 63)));
}

bool TRowLayout::AllThereBehind(const char* record, int slotCount) {
    return Count(record, 64, slotCount) == slotCount - 64;
}

quint32 TRowLayout::FixedSize(const char* record, int slot) const {
    quint32 size = 0;
    for (const TGroup& group : FGroups) {
        if (group.Begin >= slot)
            break;
        size += group.Width * quint32(Count(record, group.Begin, std::min(group.End, slot)));
    }
    return size;
}

QByteArrayView TRowLayout::Varying(const char* record, const TColumn& column) const {
    const int width = EndWidth(record[0]);
    const int before = Count(record, FFixedCount, column.Slot);
    const int all = before + Count(record, column.Slot, int(FBySlot.size()));
    const char* ends =
        record + FixedBegin(record) +
        (AllThere(record, FFixedCount) ? FFixedSize : FixedSize(record, FFixedCount));
    const quint32 begin = before ? ReadEnd(ends + (before - 1) * width, width) : 0;
    const quint32 end = ReadEnd(ends + before * width, width);
    return {ends + all * width + begin, qsizetype(end - begin)};
}

bool TRowLayout::NeverAssigned(const char* record, int field) const {
    const int slot = Column(field).Slot;
    if (slot < 0)
        return true;
    return record[0] & SecondMap && record[1 + int(FMapSize) + slot / 8] >> (slot % 8) & 1;
}

quint32 TRowLayout::RecordSize(const char* record) const {
    const quint32 fixedEnd = FixedBegin(record) + FixedSize(record, FFixedCount);
    const int varying = Count(record, FFixedCount, int(FBySlot.size()));
    if (varying == 0)
        return fixedEnd;
    const int width = EndWidth(record[0]);
    return fixedEnd + quint32(varying * width) +
           ReadEnd(record + fixedEnd + (varying - 1) * width, width);
}

quint32 TRowLayout::PackedSize(const TRowBuilder& row) const {
    quint64 fixed = 0;
    quint64 varying = 0;
    quint32 ends = 0;
    bool neverAssigned = false;
    for (const int field : FBySlot) {
        const QByteArrayView value = row.Raw(field);
        neverAssigned |= row.NeverAssigned(field);
        if (value.isNull())
            continue;
        const bool isVarying = IsVarying(Column(field));
        (isVarying ? varying : fixed) += quint64(value.size());
        ends += isVarying;
    }
    const quint32 endWidth = varying < 0x100 ? 1 : varying < 0x10000 ? 2 : 4;
    const quint64 size = 1 + FMapSize * (neverAssigned ? 2 : 1) + fixed + ends * endWidth + varying;
    if (size > 1 << 30)
        throw EDatabaseError("The row is too large");
    return quint32(size);
}

void TRowLayout::Pack(const TRowBuilder& row, char* record) const {
    quint32 varying = 0;
    bool neverAssigned = false;
    std::memset(record + 1, 0, FMapSize);
    for (int slot = 0; slot < int(FBySlot.size()); ++slot) {
        const int field = FBySlot[size_t(slot)];
        const QByteArrayView value = row.Raw(field);
        neverAssigned |= row.NeverAssigned(field);
        if (value.isNull())
            continue;
        record[1 + slot / 8] = char(record[1 + slot / 8] | 1 << (slot % 8));
        if (slot >= FFixedCount)
            varying += quint32(value.size());
    }
    const char widthCode = varying < 0x100 ? 0 : varying < 0x10000 ? 1 : 2;
    record[0] = char(widthCode | (neverAssigned ? SecondMap : 0));
    if (neverAssigned) {
        char* map = record + 1 + FMapSize;
        std::memset(map, 0, FMapSize);
        for (int slot = 0; slot < int(FBySlot.size()); ++slot) {
            if (row.NeverAssigned(FBySlot[size_t(slot)]))
                map[slot / 8] = char(map[slot / 8] | 1 << (slot % 8));
        }
    }
    char* place = record + FixedBegin(record);
    for (int slot = 0; slot < FFixedCount; ++slot) {
        if (const QByteArrayView value = row.Raw(FBySlot[size_t(slot)]); !value.isNull()) {
            std::memcpy(place, value.data(), size_t(value.size()));
            place += value.size();
        }
    }
    const int width = EndWidth(widthCode);
    char* bytes = place + Count(record, FFixedCount, int(FBySlot.size())) * width;
    quint32 end = 0;
    for (int slot = FFixedCount; slot < int(FBySlot.size()); ++slot) {
        if (const QByteArrayView value = row.Raw(FBySlot[size_t(slot)]); !value.isNull()) {
            std::copy(value.begin(), value.end(), bytes + end);
            end += quint32(value.size());
            StoreEnd(place, end, width);
            place += width;
        }
    }
}

void TRowLayout::Unpack(const char* record, TRowBuilder& emptyRow) const {
    const int slotCount = int(FBySlot.size());
    const int width = EndWidth(record[0]);
    const char* place = record + FixedBegin(record);
    const char* bytes =
        place + FixedSize(record, FFixedCount) + Count(record, FFixedCount, slotCount) * width;
    quint32 begin = 0;
    for (int slot = 0; slot < slotCount; ++slot) {
        const int field = FBySlot[size_t(slot)];
        if (!HasValue(record, slot)) {
            if (!NeverAssigned(record, field))
                emptyRow.SetNull(field);
        } else if (slot < FFixedCount) {
            emptyRow.SetRaw(field, {place, Column(field).Width});
            place += Column(field).Width;
        } else {
            const quint32 end = ReadEnd(place, width);
            emptyRow.SetRaw(field, {bytes + begin, qsizetype(end - begin)});
            begin = end;
            place += width;
        }
    }
}
