/*
 * Turns a binary packet into a row store and the table's properties. One TBytes cursor goes from
 * front to back through header, columns and table properties, and the records begin where it then
 * stands. How values stand in the records is worked out from the origins of the fields, so these
 * must still be complete at that point. When there are decimals, the records are first walked
 * without a store, to learn how wide decimals are in this packet. Damage raises EFormatError.
 */
#include "platform/base/errors.h"
#include "platform/data/packet/packet_columns.h"
#include "platform/data/packet/readers.h"
#include "platform/data/rows/field_value.h"

#include <algorithm>
#include <optional>

namespace {

constexpr quint32 HeaderSize = 24;
constexpr quint32 RecordsOffsetIsGiven = 2;
constexpr int DeepestNesting = 16;

class TBytes {
public:
    explicit TBytes(QByteArrayView bytes) : FBytes(bytes) {}

    qsizetype Position() const { return FPosition; }
    qsizetype Left() const { return FBytes.size() - FPosition; }
    QByteArrayView Since(qsizetype begin) const { return FBytes.sliced(begin, FPosition - begin); }

    // All bytes of the packet are fetched through this check, so a length that reaches beyond the
    // end raises an error before anything is read. The count has 64 bits because a list of numbers
    // can ask for 65535 * 4294967295 bytes.
    QByteArrayView Take(qint64 count) {
        if (count > Left())
            throw EFormatError(QString("The table ends early, at byte %1").arg(FPosition));
        FPosition += count;
        return FBytes.sliced(FPosition - count, count);
    }
    // Fills the low bytes and leaves the upper ones zero, which suits little-endian numbers on a
    // little-endian machine. The size must be at most 4; sizes that come from the packet itself
    // have to pass IsLengthSize first.
    quint32 Number(int size) {
        quint32 number = 0;
        std::memcpy(&number, Take(size).data(), size_t(size));
        return number;
    }
    QByteArray Name() { return Take(Number(1)).toByteArray(); }

private:
    QByteArrayView FBytes;
    qsizetype FPosition = 0;
};

bool IsLengthSize(int size) {
    return size == 1 || size == 2 || size == 4;
}

TPacketProperty ReadProperty(TBytes& bytes) {
    TPacketProperty property;
    property.Name = bytes.Name();
    property.Size = quint16(bytes.Number(2));
    property.Type = quint16(bytes.Number(2));
    qint64 size = property.Size;
    // Lists are tested first: there the size is that of one number, and a count of 4 bytes comes
    // before them. Size 4 and count 3 take 12 bytes.
    if (property.Type & PacketMany)
        size *= bytes.Number(4);
    else if (property.Type & PacketVarying) {
        if (!IsLengthSize(property.Size))
            throw EFormatError(QString("Property '%1' is damaged").arg(property.Name.constData()));
        size = bytes.Number(property.Size);
    }
    property.Value = bytes.Take(size).toByteArray();
    return property;
}

TPacketProperties ReadProperties(TBytes& bytes) {
    TPacketProperties properties;
    for (quint32 left = bytes.Number(2); left > 0; --left)
        properties.push_back(ReadProperty(bytes));
    return properties;
}

TPacketColumn ReadColumn(TBytes& bytes, int depth);

/// The columns inside a nested table, which count among all columns of the packet.
void SkipNestedTable(TBytes& bytes, int columnCount, int depth) {
    if (depth > DeepestNesting)
        throw EFormatError("Tables are nested too deeply");
    // The size of a nested column counts the columns inside it, and reading it has consumed those
    // too. With 5 columns left, a nested one of size 3 takes off 4 and leaves 1.
    while (columnCount > 0) {
        const TPacketColumn column = ReadColumn(bytes, depth);
        columnCount -= 1 + ((column.Type & PacketKindBits) == PacketNested ? column.Size : 0);
    }
    // The nested table's own properties follow its columns. Without passing them, the next outer
    // column would be read from the wrong place.
    ReadProperties(bytes);
}

TPacketColumn ReadColumn(TBytes& bytes, int depth) {
    TPacketColumn column;
    column.Name = bytes.Name();
    column.Size = quint16(bytes.Number(2));
    column.Type = quint16(bytes.Number(2));
    column.Attributes = quint16(bytes.Number(2));
    column.Properties = ReadProperties(bytes);
    if ((column.Type & PacketKindBits) == PacketNested) {
        const qsizetype begin = bytes.Position();
        SkipNestedTable(bytes, column.Size, depth + 1);
        column.Inside = bytes.Since(begin).toByteArray();
    }
    return column;
}

/// How the values of a column stand in the records.
struct TStoredColumn {
    int Field;
    int LengthSize; ///< bytes of the length before each value; 0 for values of fixed width
    int Width;
};

class TRecordReader {
public:
    // The cursor is copied here and again in Read, so reading neither moves the caller's cursor
    // nor keeps a second run from starting at the first record.
    TRecordReader(TBytes bytes, quint32 count, std::vector<TStoredColumn> columns)
        : FBytes(bytes), FCount(count), FColumns(std::move(columns)) {}

    /// Whether the records end where the packet does.
    bool Fits() const {
        try {
            Read(nullptr);
            return true;
        } catch (const EFormatError&) {
            return false;
        }
    }

    /// Gives each current row to the store.
    void Read(TRowStore* store) const {
        TBytes bytes = FBytes;
        // Two bits for each column, rounded up to whole bytes: 5 columns need (5 + 3) / 4 = 2.
        const qsizetype mapSize = qsizetype(FColumns.size() + 3) / 4;
        // A row takes at least its status byte and its map, even if it has no values. Testing this
        // first keeps a damaged count from reserving huge room.
        if (qint64(FCount) * (1 + mapSize) > bytes.Left())
            throw EFormatError(QString("The table is too short for its %1 rows").arg(FCount));
        std::optional<TRowBuilder> row;
        if (store) {
            store->Reserve(FCount);
            row.emplace(store->Layout());
        }
        for (quint32 i = 0; i < FCount; ++i) {
            const auto status = quint8(bytes.Number(1));
            // Rows that aren't current are read as well, since only their values tell where the
            // next row begins.
            ReadValues(bytes, bytes.Take(mapSize), row ? &*row : nullptr);
            if (store && IsCurrentRow(status))
                store->Append(*row);
        }
        if (bytes.Left())
            throw EFormatError(QString("%1 bytes stand behind the last row").arg(bytes.Left()));
    }

private:
    void ReadValues(TBytes& bytes, QByteArrayView map, TRowBuilder* row) const {
        if (row)
            row->Clear();
        for (size_t i = 0; i < FColumns.size(); ++i) {
            // State 0 means that a value follows and 1 is null; others leave the field as Clear
            // made it and take no bytes. The column with index 5 has its state in the second byte,
            // shifted by 2.
            const int state = map[qsizetype(i / 4)] >> (2 * (i % 4)) & 3;
            const TStoredColumn& column = FColumns[i];
            if (state == 1 && row)
                row->SetNull(column.Field);
            if (state != 0)
                continue;
            const QByteArrayView value =
                bytes.Take(column.LengthSize ? bytes.Number(column.LengthSize) : column.Width);
            if (row)
                SetValue(*row, column.Field, value);
        }
    }

    static void SetValue(TRowBuilder& row, int field, QByteArrayView value) {
        const int width = row.Layout().Column(field).Width;
        if (width > value.size()) // decimals of few digits
            row.SetRaw(field, value.toByteArray().leftJustified(width, '\0'));
        else
            row.SetRaw(field, value);
    }

    TBytes FBytes;
    quint32 FCount;
    std::vector<TStoredColumn> FColumns;
};

// Needs the origin of each field. The index of a field is also its place in the map, so no column
// may be skipped here, not even a structure without bytes of its own.
TRecordReader RecordReader(const TBytes& bytes, quint32 count, const TFieldDefs& fields) {
    std::vector<TStoredColumn> columns;
    for (int i = 0; i < fields.Count(); ++i) {
        const TFieldDef& field = fields[i];
        const bool isVarying = field.Origin->Type & PacketVarying;
        const bool isStored = field.Kind < TFieldKind::Structure;
        const int width = StoredWidthInPacket(field);
        if (isVarying ? !IsLengthSize(field.Origin->Size) : isStored && width == 0)
            throw EFormatError(QString("Column '%1' is damaged").arg(field.Name));
        if (count && field.Kind == TFieldKind::DataSet)
            throw EFormatError("Rows of nested tables can't be read");
        columns.push_back({i, isVarying ? field.Origin->Size : 0, width});
    }
    return {bytes, count, columns};
}

/// Some writers give decimals only the bytes that their column needs, others always the most.
void FindLengthOfDecimals(TFieldDefs& fields, const TBytes& bytes, quint32 rowCount) {
    const auto isDecimal = [](const TFieldDef& field) { return IsDecimalKind(field.Kind); };
    // Full width is tried first. If the records then don't end exactly with the packet, decimals
    // are marked as short; whether that fits shows only when the rows are really read.
    if (std::none_of(fields.begin(), fields.end(), isDecimal) ||
        RecordReader(bytes, rowCount, fields).Fits())
        return;
    for (int i = 0; i < fields.Count(); ++i) {
        const auto origin = std::make_shared<TPacketColumn>(*fields[i].Origin);
        origin->ShortDecimals = isDecimal(fields[i]);
        fields[i].Origin = origin;
    }
}

/// Most columns are described just as they would be without their origin.
void DropPlainOrigins(TFieldDefs& fields, int codePage) {
    for (int i = 0; i < fields.Count(); ++i) {
        // The origin is taken away first, so that ColumnOfField describes the column from the
        // field alone. Short decimals always differ from that and keep their origin, from which
        // StoredWidthInPacket gets their width.
        const auto origin = std::exchange(fields[i].Origin, nullptr);
        if (fields[i].Kind >= TFieldKind::Structure ||
            ColumnOfField(fields[i], codePage) != *origin)
            fields[i].Origin = origin;
    }
}

} // namespace

TPacket ReadBinaryPacket(const QByteArray& packet, int codePage, const TFieldDefs& calculated) {
    TBytes bytes(packet);
    // Signature and version, 4 bytes each. The version has no influence on how the rest is read.
    bytes.Take(8);
    if (bytes.Number(4) != HeaderSize)
        throw EFormatError("The table has an unknown header");
    int columnCount = int(bytes.Number(2));
    const quint32 rowCount = bytes.Number(4);
    const quint32 flags = bytes.Number(4);
    const quint32 recordsOffset = bytes.Number(2);

    TFieldDefs fields;
    while (columnCount > 0) {
        const TPacketColumn column = ReadColumn(bytes, 0);
        columnCount -= 1 + ((column.Type & PacketKindBits) == PacketNested ? column.Size : 0);
        AddField(fields, FieldOfColumn(column, codePage));
    }
    TPacket result;
    result.Properties = ReadProperties(bytes);
    // The offset has only 16 bits, so the position is cut in the same way: 65546 is compared as
    // 10.
    if (flags & RecordsOffsetIsGiven && quint16(bytes.Position()) != recordsOffset)
        throw EFormatError("The table's rows don't begin where they should");
    FindLengthOfDecimals(fields, bytes, rowCount);
    // Must be made before DropPlainOrigins, because it takes lengths and widths from the origins.
    const TRecordReader records = RecordReader(bytes, rowCount, fields);
    DropPlainOrigins(fields, codePage);
    result.Rows = std::make_shared<TRowStore>(fields, codePage, calculated);
    records.Read(result.Rows.get());
    return result;
}
