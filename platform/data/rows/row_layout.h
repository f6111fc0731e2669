#pragma once

#include "platform/data/field_defs.h"

#include <QByteArrayView>

#include <array>
#include <cstring>

class TRowBuilder;

/// How the values of one column are stored.
struct TColumn {
    TFieldKind Kind = TFieldKind::Unknown;
    int Size = 0;      ///< see TFieldDef
    int Precision = 0; ///< likewise
    int Width = 0;     ///< bytes of a value; 0 when they vary
    int Slot = -1;     ///< its bit in the maps of a row; −1 when nothing is stored
    int CodePage = 0;  ///< of 8-bit text
    const char16_t* UpperHalf = nullptr; ///< of the code page; null for Unicode and UTF-8
    std::function<QVariant(const TRowView&)> Calculate;

    bool IsUtf16() const { return Kind == TFieldKind::WideString || Kind == TFieldKind::WideMemo; }
    /// Whether the other's values can be taken over as they are stored.
    bool StoresLike(const TColumn& other) const {
        return Slot >= 0 && other.Slot >= 0 && Kind == other.Kind && Size == other.Size &&
               Precision == other.Precision && CodePage == other.CodePage;
    }
};

/// Packs the values of a row into one record, and finds them there:
///
///     flags    1 byte: how wide the places are, whether there is a second map
///     map      a bit for each column: has a value
///     places   where the values of each byte of the map begin, counted from the record's begin
///     map      a bit for each column, if any is set: was never assigned
///     fixed    the values of fixed width that are there, grouped by width
///     ends     where the first of the other values begins, and where each of them ends
///     bytes    the other values
///
/// Values are stored as in packets (see packet.h). Columns that share a byte of the map have values
/// of the same width, so that a place and the bits before a column's own lead to its value. Four
/// bytes of a place are read at once, also at a record's end.
class TRowLayout {
public:
    TRowLayout(const TFieldDefs& fields, int codePage);

    int ColumnCount() const { return int(FColumns.size()); }
    const TColumn& Column(int field) const { return FColumns[size_t(field)]; }

    /// The stored value; null when there is none.
    QByteArrayView Raw(const char* record, int field) const {
        const TColumn& column = Column(field);
        if (column.Slot < 0)
            return {};
        const auto values = uchar(record[1 + column.Slot / 8]);
        if (!(values >> column.Slot % 8 & 1))
            return {};
        const int code = WidthCode(record);
        const quint32 before = BitCounts[values & ((1u << column.Slot % 8) - 1)];
        const char* group = record + ReadPlace(Places(record) + (column.Slot / 8 << code), code);
        if (column.Width)
            return {group + before * quint32(column.Width), column.Width};
        const char* end = group + (before << code);
        const quint32 begin = ReadPlace(end - (1 << code), code);
        return {record + begin, qsizetype(ReadPlace(end, code) - begin)};
    }

    bool NeverAssigned(const char* record, int field) const;

    /// What Pack needs to know beforehand.
    struct TSize {
        quint32 Bytes = 0;
        quint32 Varying = 0; ///< how many values have no fixed width
        char Flags = 0;
    };
    TSize PackedSize(const TRowBuilder& row) const; ///< raises EDatabaseError above 1 GB
    void Pack(const TRowBuilder& row, const TSize& size, char* record) const;
    quint32 RecordSize(const char* record) const;

private:
    static constexpr char SecondMap = 4;
    static constexpr std::array<quint8, 256> BitCounts = [] {
        std::array<quint8, 256> counts{};
        for (size_t i = 1; i < counts.size(); ++i)
            counts[i] = quint8(counts[i / 2] + i % 2);
        return counts;
    }();

    // Places have 1, 2 or 4 bytes: two to the power of their code.
    static int WidthCode(const char* record) { return record[0] & 3; }
    static quint32 ReadPlace(const char* at, int code) {
        quint32 place;
        std::memcpy(&place, at, sizeof place);
        return place & ~quint32(0) >> (32 - (8 << code));
    }
    const char* Places(const char* record) const { return record + 1 + FMapSize; }

    std::vector<TColumn> FColumns;
    std::vector<int> FBySlot; ///< column of each slot; −1 where a byte of the map has bits to spare
    quint32 FMapSize = 0;
    quint32 FFixedBytes = 0; ///< how many bytes of the map have columns of fixed width
};
