#pragma once

#include "platform/data/field_defs.h"

#include <QByteArrayView>

#include <bit>
#include <cstring>

class TRowBuilder;

/// How the values of one column are stored.
struct TColumn {
    TFieldKind Kind = TFieldKind::Unknown;
    int Size = 0;      ///< see TFieldDef
    int Precision = 0; ///< likewise
    int Width = 0;     ///< bytes of a value; 0 when they vary
    int Slot = -1;     ///< place among the stored columns; −1 when nothing is stored
    int CodePage = 0;  ///< of 8-bit text
    const char16_t* UpperHalf = nullptr; ///< of the code page; null for Unicode and UTF-8
    quint32 Offset = 0;                  ///< of a fixed value when all before it are there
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
///     flags    1 byte: how wide the ends are, whether there is a second map
///     maps     a bit for each column: has a value; and then: was never assigned
///     fixed    the values of fixed width that are there, grouped by width
///     ends     where each of the other values ends, counted from the first one's begin
///     bytes    the other values
///
/// Values are stored as in packets (see packet.h). The widest come first, so that a value's place
/// follows from counting bits. Eight bytes of a map are read at once, also at a record's end.
class TRowLayout {
public:
    TRowLayout(const TFieldDefs& fields, int codePage);

    int ColumnCount() const { return int(FColumns.size()); }
    const TColumn& Column(int field) const { return FColumns[size_t(field)]; }

    /// The stored value; null when there is none.
    QByteArrayView Raw(const char* record, int field) const {
        const TColumn& column = Column(field);
        if (column.Slot < 0 || !HasValue(record, column.Slot))
            return {};
        return column.Width ? Fixed(record, column) : Varying(record, column);
    }

    bool NeverAssigned(const char* record, int field) const;

    quint32 RecordSize(const char* record) const;
    quint32 PackedSize(const TRowBuilder& row) const; ///< raises EDatabaseError above 1 GB
    void Pack(const TRowBuilder& row, char* record) const;
    void Unpack(const char* record, TRowBuilder& emptyRow) const; ///< in one walk

private:
    struct TGroup {
        int Begin, End; ///< slots
        quint32 Width;
    };

    static quint64 Word(const char* record, int index) {
        quint64 word;
        std::memcpy(&word, record + 1 + index * 8, sizeof word);
        return word;
    }
    static bool HasValue(const char* record, int slot) {
        return record[1 + slot / 8] >> (slot % 8) & 1;
    }
    static int Count(const char* record, int begin, int end);

    quint32 FixedBegin(const char* record) const {
        return 1 + FMapSize * (record[0] & SecondMap ? 2u : 1u);
    }
    /// Whether the first columns all have a value.
    static bool AllThere(const char* record, int slotCount) {
        return slotCount < 64 ? !(~Word(record, 0) & ((quint64(1) << slotCount) - 1))
                              : !~Word(record, 0) && AllThereBehind(record, slotCount);
    }
    static bool AllThereBehind(const char* record, int slotCount);
    quint32 FixedSize(const char* record, int slot) const;
    QByteArrayView Fixed(const char* record, const TColumn& column) const {
        const quint32 offset =
            AllThere(record, column.Slot) ? column.Offset : FixedSize(record, column.Slot);
        return {record + FixedBegin(record) + offset, column.Width};
    }
    QByteArrayView Varying(const char* record, const TColumn& column) const;

    static constexpr char EndWidthBits = 3; ///< the ends have 1, 2 or 4 bytes
    static constexpr char SecondMap = 4;

    std::vector<TColumn> FColumns;
    std::vector<int> FBySlot; ///< column of each slot
    std::vector<TGroup> FGroups;
    quint32 FMapSize = 0;
    int FFixedCount = 0;
    quint32 FFixedSize = 0; ///< when all are there
};
