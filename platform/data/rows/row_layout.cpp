/*
 * Decides where each column's values go in a packed record, writes records from a TRowBuilder and
 * measures existing ones. The constructor gives each stored column a slot, which is its bit in the
 * maps; all other methods depend on that numbering, so records can be read only with a layout of
 * the same columns. To write one, call PackedSize, provide that many bytes, then call Pack with
 * the same unchanged row.
 */
#include "platform/data/rows/row_layout.h"

#include "platform/base/code_pages.h"
#include "platform/data/database_error.h"
#include "platform/data/rows/field_value.h"
#include "platform/data/rows/row_builder.h"

#include <algorithm>
#include <utility>

namespace {

bool IsStored(const TFieldDef& field) {
    return !field.Calculate && field.Kind != TFieldKind::Unknown &&
           field.Kind < TFieldKind::Structure;
}

void StorePlace(char* at, quint32 place, int code) {
    if (code == 0)
        *at = char(place);
    else
        std::memcpy(at, &place, code == 1 ? 2 : 4);
}

/// Most are numbers of 4 or 8 bytes, for which a call takes longer than the copy.
char* CopyNumber(QByteArrayView value, char* to) {
    if (value.size() == 8)
        std::memcpy(to, value.data(), 8);
    else if (value.size() == 4)
        std::memcpy(to, value.data(), 4);
    else
        std::memcpy(to, value.data(), size_t(value.size()));
    return to + value.size();
}

} // namespace

// Columns of fixed width get the first slots, the others begin at a new byte of the map. With
// widths 8, 0 and 8, columns 0 and 2 get slots 0 and 1, column 1 gets slot 8; FFixedBytes is 1 and
// FMapSize 2.
TRowLayout::TRowLayout(const TFieldDefs& fields, int codePage) {
    std::vector<int> fixed, varying;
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
            (column.Width ? fixed : varying).push_back(int(FColumns.size()));
        FColumns.push_back(std::move(column));
    }
    std::stable_sort(fixed.begin(), fixed.end(),
                     [&](int a, int b) { return Column(a).Width > Column(b).Width; });
    // Fills up to a multiple of 8 with −1: 9 slots become 16, while 8 stay 8.
    const auto beginByte = [this] { FBySlot.resize((FBySlot.size() + 7) / 8 * 8, -1); };
    const auto add = [this](int field) {
        FColumns[size_t(field)].Slot = int(FBySlot.size());
        FBySlot.push_back(field);
    };
    int width = 0;
    for (const int field : fixed) {
        if (std::exchange(width, Column(field).Width) != width)
            beginByte();
        add(field);
    }
    beginByte();
    FFixedBytes = quint32(FBySlot.size() / 8);
    std::for_each(varying.begin(), varying.end(), add);
    if (varying.empty())
        FBySlot.push_back(-1); // a record's length is found by way of their byte
    beginByte();
    FMapSize = quint32(FBySlot.size() / 8);
}

bool TRowLayout::NeverAssigned(const char* record, int field) const {
    const int slot = Column(field).Slot;
    if (slot < 0)
        return true;
    const char* map = Places(record) + (FMapSize << WidthCode(record));
    return record[0] & SecondMap && map[slot / 8] >> slot % 8 & 1;
}

quint32 TRowLayout::RecordSize(const char* record) const {
    const int code = WidthCode(record);
    // Take a 4-byte number and the text "abc": flags at 0, map at 1, places at 3, number at 5,
    // ends at 9 and 10, text at 11. The place of the first varying byte is 10, just behind the
    // first entry of the ends. That entry says 11, where the ends stop, and the entry before 11 is
    // the last end: 14, the size. Without varying values both reads hit the same single entry.
    const char* ends = record + ReadPlace(Places(record) + (FFixedBytes << code), code);
    const char* bytes = record + ReadPlace(ends - (1 << code), code);
    return ReadPlace(bytes - (1 << code), code);
}

TRowLayout::TSize TRowLayout::PackedSize(const TRowBuilder& row) const {
    quint64 bytes = 0;
    quint32 varying = 0;
    bool neverAssigned = false;
    for (size_t slot = 0; slot < FBySlot.size(); ++slot) {
        const int field = FBySlot[slot];
        if (field < 0)
            continue;
        const QByteArrayView value = row.Raw(field);
        neverAssigned |= row.NeverAssigned(field);
        bytes += quint64(value.size());
        // An empty value that isn't null counts too, as it needs an end of its own.
        varying += !value.isNull() && slot >= FFixedBytes * 8;
    }
    bytes += 1 + FMapSize * (neverAssigned ? 2 : 1);
    const quint64 places = FMapSize + 1 + varying;
    // The greatest place is the record's end, so the narrowest width is taken in which the whole
    // size, places included, still fits.
    const int code = bytes + places < 0x100 ? 0 : bytes + places * 2 < 0x10000 ? 1 : 2;
    bytes += places << code;
    if (bytes > 1 << 30)
        throw EDatabaseError("The row is too large");
    return {quint32(bytes), varying, char(code | (neverAssigned ? SecondMap : 0))};
}

void TRowLayout::Pack(const TRowBuilder& row, const TSize& size, char* record) const {
    // Has to be set first, since WidthCode reads it from the record.
    record[0] = size.Flags;
    const int code = WidthCode(record);
    char* map = record + 1;
    char* places = map + FMapSize;
    char* secondMap = places + (FMapSize << code);
    char* next = secondMap + (size.Flags & SecondMap ? FMapSize : 0);
    const auto packByte = [&](quint32 byte, const auto& store) {
        StorePlace(places + (byte << code), quint32(next - record), code);
        unsigned values = 0, neverAssigned = 0;
        for (unsigned bit = 0; bit < 8; ++bit) {
            const int field = FBySlot[byte * 8 + bit];
            // Spare slots are found only at the end of a byte, so no column follows.
            if (field < 0)
                break;
            const QByteArrayView value = row.Raw(field);
            if (!value.isNull()) {
                values |= 1u << bit;
                store(value);
            } else if (row.NeverAssigned(field)) {
                neverAssigned |= 1u << bit;
            }
        }
        map[byte] = char(values);
        if (size.Flags & SecondMap)
            secondMap[byte] = char(neverAssigned);
    };
    for (quint32 byte = 0; byte < FFixedBytes; ++byte)
        packByte(byte, [&](QByteArrayView value) { next = CopyNumber(value, next); });
    // One entry more than there are values, because the first says where the values begin. From
    // here on `next` walks through the ends and `bytes` through the values.
    char* bytes = next + ((size.Varying + 1) << code);
    const auto storeEnd = [&] {
        StorePlace(next, quint32(bytes - record), code);
        next += 1 << code;
    };
    // Must come before the loop: a varying byte's place points behind this entry, and Raw reads
    // the entry before a value's end as its begin.
    storeEnd();
    for (quint32 byte = FFixedBytes; byte < FMapSize; ++byte) {
        packByte(byte, [&](QByteArrayView value) {
            bytes = std::copy(value.begin(), value.end(), bytes);
            storeEnd();
        });
    }
}
