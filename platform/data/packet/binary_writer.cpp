/*
 * Writes the columns, properties and rows of a packet in the binary form that ReadBinaryPacket
 * takes. Columns are collected first and their lengths widened to fit the longest value, because
 * their descriptions stand before the records and must already hold the final sizes. One TWriter
 * then gathers everything in order; only the offset of the records is filled in later. Calculated
 * fields are left out.
 */
#include "platform/data/packet/packet_columns.h"

#include <algorithm>

namespace {

class TWriter {
public:
    // Appends the lowest bytes, little-endian on a little-endian machine: 300 in 2 bytes becomes
    // 2C 01 in hex. The size must be at most 4, and a number too large for its size loses the
    // upper bytes.
    void Number(quint32 number, int size) {
        FBytes.append(reinterpret_cast<const char*>(&number), size_t(size));
    }
    void Bytes(QByteArrayView bytes) { FBytes.append(bytes.data(), size_t(bytes.size())); }
    void Name(const QByteArray& name) {
        Number(quint32(name.size()), 1);
        Bytes(name);
    }
    std::string& Result() { return FBytes; }

private:
    std::string FBytes; ///< takes small pieces far quicker than QByteArray
};

void WriteProperties(TWriter& writer, const TPacketProperties& properties) {
    writer.Number(quint32(properties.size()), 2);
    for (const TPacketProperty& property : properties) {
        writer.Name(property.Name);
        writer.Number(property.Size, 2);
        writer.Number(property.Type, 2);
        // Tested in the same order as in ReadProperty. Lists count numbers, not bytes: 12 bytes of
        // size 4 give 3. A size of 0 is taken as 1, to avoid dividing by zero.
        if (property.Type & PacketMany)
            writer.Number(quint32(property.Value.size() / std::max<int>(property.Size, 1)), 4);
        else if (property.Type & PacketVarying)
            writer.Number(quint32(property.Value.size()), property.Size);
        writer.Bytes(property.Value);
    }
}

void WriteColumn(TWriter& writer, const TPacketColumn& column) {
    writer.Name(column.Name);
    writer.Number(column.Size, 2);
    writer.Number(column.Type, 2);
    writer.Number(column.Attributes, 2);
    WriteProperties(writer, column.Properties);
    writer.Bytes(column.Inside);
}

/// A column that is written, with what its values need.
struct TWrittenColumn {
    int Field;
    TPacketColumn Column;
    int Width; ///< 0 when values vary
};

/// Texts may have become longer than the column's length allows.
void WidenLengths(std::vector<TWrittenColumn>& columns, const TRowStore& rows,
                  const TRowList& order) {
    std::vector<TWrittenColumn*> narrow;
    for (TWrittenColumn& column : columns) {
        if (!column.Width && column.Column.Size < 4 && column.Column.Type & PacketVarying)
            narrow.push_back(&column);
    }
    for (qsizetype i = 0; i < order.Size(); ++i) {
        const TRowView row = rows[order[i]];
        for (TWrittenColumn* column : narrow) {
            const qsizetype length = row.Raw(column->Field).size();
            // Doubling goes from 1 to 2 to 4, the sizes that the reader accepts. For 300 bytes,
            // 300 >> 8 is 1, so the size becomes 2; 300 >> 16 is 0 and ends the loop.
            while (column->Column.Size < 4 && length >> (8 * column->Column.Size))
                column->Column.Size *= 2;
        }
    }
}

/// `values` is room for those of a row, used again and again.
void WriteRow(TWriter& writer, const TRowView& row, const std::vector<TWrittenColumn>& columns,
              std::vector<QByteArrayView>& values) {
    // Status 0 has none of the bits for which IsCurrentRow drops a row.
    writer.Number(0, 1);
    QByteArray map((qsizetype(columns.size()) + 3) / 4, '\0');
    char* states = map.data();
    // The map stands before the values, so one pass collects them and a second writes them. Only a
    // null view counts as missing; an empty text is written with length 0. A null at index 5 puts
    // 1 << 2 = 4 into the second byte.
    for (size_t i = 0; i < columns.size(); ++i) {
        values[i] = row.Raw(columns[i].Field);
        if (values[i].isNull())
            states[i / 4] |= char((row.NeverAssigned(columns[i].Field) ? 2 : 1) << (2 * (i % 4)));
    }
    writer.Bytes(map);
    for (size_t i = 0; i < columns.size(); ++i) {
        if (values[i].isNull())
            continue;
        const int width = columns[i].Width;
        if (width == 0)
            writer.Number(quint32(values[i].size()), columns[i].Column.Size);
        // Short decimals are cut to their width in the packet; the reader fills them up with zero
        // bytes again.
        writer.Bytes(width ? values[i].first(width) : values[i]);
    }
}

bool NeedsVersion2(const TPacketColumn& column) {
    static constexpr quint16 newKinds[] = {0x0C, 0x0D, 0x0E, 0x11, 0x12, 0x1B};
    return std::find(std::begin(newKinds), std::end(newKinds), column.Type & PacketKindBits) !=
           std::end(newKinds);
}

} // namespace

QByteArray WriteBinaryPacket(const TPacket& packet) {
    TRowStore& rows = *packet.Rows;
    const auto order = rows.Index({});
    std::vector<TWrittenColumn> columns;
    columns.reserve(size_t(rows.Fields().Count()));
    int columnCount = 0; // with those inside nested tables
    bool isVersion2 = false;
    for (int field = 0; field < rows.Fields().Count(); ++field) {
        const TFieldDef& def = rows.Fields()[field];
        if (def.Calculate)
            continue;
        // The index of the field is kept because skipped calculated fields can make it differ from
        // the place in this list.
        columns.push_back({field, ColumnOfField(def, rows.CodePage()), StoredWidthInPacket(def)});
        const TPacketColumn& column = columns.back().Column;
        columnCount += 1 + (def.Kind == TFieldKind::DataSet ? column.Size : 0);
        isVersion2 |= NeedsVersion2(column);
    }
    WidenLengths(columns, rows, order->Rows());

    TWriter writer;
    writer.Bytes("\x96\x19\xE0\xBD");
    writer.Number(isVersion2 ? 2 : 1, 4);
    writer.Number(24, 4);
    writer.Number(quint32(columnCount), 2);
    writer.Number(quint32(order->Rows().Size()), 4);
    // Contains the bit RecordsOffsetIsGiven, so ReadBinaryPacket compares the offset that follows.
    writer.Number(3, 4);
    // Kept as an index, not a pointer, since the string may move while it grows.
    const size_t offsetPlace = writer.Result().size();
    writer.Number(0, 2);
    for (const TWrittenColumn& column : columns)
        WriteColumn(writer, column.Column);
    WriteProperties(writer, packet.Properties);
    const auto recordsOffset = quint16(writer.Result().size());
    std::memcpy(writer.Result().data() + offsetPlace, &recordsOffset, sizeof recordsOffset);

    std::vector<QByteArrayView> values(columns.size());
    for (qsizetype i = 0; i < order->Rows().Size(); ++i)
        WriteRow(writer, rows[order->Rows()[i]], columns, values);
    return QByteArray::fromStdString(writer.Result());
}
