/*
 * Translates between the columns of a packet and the fields of a row store. One table of codes
 * serves both ways: FieldOfColumn searches it by type, size and subtype, ColumnOfField by kind. A
 * field carries its packet column along as its origin. On the way back, ColumnOfField decodes that
 * origin again and changes only what now differs, so details that a field can't hold survive.
 * Widths, decimals and long names stand in named properties, which the helpers look up and set.
 */
#include "platform/data/packet/packet_columns.h"

#include "platform/base/code_pages.h"
#include "platform/base/errors.h"
#include "platform/data/rows/field_value.h"

#include <algorithm>

namespace {

constexpr int LongestName = 31;
/// Texts up to this width have a length of one byte.
constexpr int LongestShortText = 254;

/// The first of those that a column fits is taken when its subtype is missing or unknown.
constexpr TKindCode Codes[] = {
    {TFieldKind::String, 0x49, 0, "", "string"},
    {TFieldKind::FixedString, 0x49, 0, "FixedChar", "string"},
    {TFieldKind::Guid, 0x49, 0, "Guid", "string"},
    {TFieldKind::WideString, 0x4A, 0, "", "string.uni"},
    {TFieldKind::Blob, 0x4B, 0, "Binary", "bin.hex"},
    {TFieldKind::Memo, 0x4B, 0, "Text", "bin.hex"},
    {TFieldKind::WideMemo, 0x4B, 0, "WideText", "bin.hex"},
    {TFieldKind::Graphic, 0x4B, 0, "Graphics", "bin.hex"},
    {TFieldKind::VarBytes, 0x4B, 0, "Binary", "bin.hex"},
    {TFieldKind::Int8, 0x01, 1, "", "i1"},
    {TFieldKind::Int16, 0x01, 2, "", "i2"},
    {TFieldKind::Int32, 0x01, 4, "", "i4"},
    {TFieldKind::AutoIncrement, 0x01, 4, "Autoinc", "i4"},
    {TFieldKind::Int64, 0x01, 8, "", "i8"},
    {TFieldKind::UInt8, 0x02, 1, "", "ui1"},
    {TFieldKind::UInt16, 0x02, 2, "", "ui2"},
    {TFieldKind::UInt32, 0x02, 4, "", "ui4"},
    {TFieldKind::Boolean, 0x03, 2, "", "boolean"},
    {TFieldKind::Float, 0x04, 8, "", "r8"},
    {TFieldKind::Currency, 0x04, 8, "Money", "r8"},
    {TFieldKind::Single, 0x1B, 4, "", "r4"},
    {TFieldKind::Bcd, 0x05, 0, "", "fixed"},
    {TFieldKind::LongBcd, 0x12, 0, "", "fixedFMT"},
    {TFieldKind::Date, 0x06, 4, "", "date"},
    {TFieldKind::Time, 0x07, 4, "", "time"},
    {TFieldKind::DateTime, 0x08, 8, "", "dateTime"},
    {TFieldKind::TimeStamp, 0x11, 16, "", "SQLdateTime"},
    {TFieldKind::Bytes, 0x0B, 0, "", "bin.hex"},
    {TFieldKind::Structure, 0x10C, 0, "", "struct"},
    {TFieldKind::Array, 0x30D, 0, "", "array"},
    {TFieldKind::DataSet, 0x50E, 0, "", "nested"},
};

// Keeps the first entry that fits and goes on looking for one with the same subtype. Type 0x4B
// with "Text" finds Blob first and then Memo; without a subtype it stays Blob. VarBytes shares
// type and subtype with Blob but stands behind it, so such a column is read as Blob.
const TKindCode* FindCode(const TPacketColumn& column) {
    const QByteArray subtype = PropertyText(column.Properties, "SUBTYPE");
    const TKindCode* found = nullptr;
    for (const TKindCode& code : Codes) {
        // Bits above the lowest eight are ignored: 0x50E is compared as 0x0E.
        constexpr quint16 compared = PacketKindBits | PacketVarying | PacketMany;
        if ((column.Type & compared) != (code.Type & compared))
            continue;
        if (code.Size && code.Size != column.Size)
            continue;
        if (!found || subtype == code.Subtype)
            found = &code;
        if (subtype == code.Subtype)
            break;
    }
    return found;
}

QString DecodeName(const QByteArray& name, int codePage) {
    // Old writers used the machine's code page.
    const QString text = QString::fromUtf8(name);
    // Bytes that aren't valid UTF-8 turn into replacement characters; the whole name is then
    // decoded anew with the code page.
    return text.contains(QChar::ReplacementCharacter) ? DecodeText(name, codePage) : text;
}

// A missing property reads as 0, so setting 0 adds none. An existing one keeps its type and size:
// 18 in a property of 4 bytes becomes 12 00 00 00 in hex.
void SetNumber(TPacketProperties& properties, const char* name, quint16 value) {
    if (PropertyNumber(properties, name) == value)
        return;
    TPacketProperty* property = FindProperty(properties, name);
    if (!property)
        property = &properties.emplace_back(TPacketProperty{name, 2, PacketUInt, {}});
    property->Value = QByteArray(property->Size, '\0');
    std::memcpy(property->Value.data(), &value, std::min<size_t>(2, property->Size));
}

// A text that is the same already leaves the property untouched, with its type and its place in
// the list. Otherwise the old one goes, and a new one with its final zero byte is put at the end,
// unless the value is empty.
void SetText(TPacketProperties& properties, const char* name, const QByteArray& value,
             quint16 type = PacketText | PacketVarying) {
    if (PropertyText(properties, name) == value)
        return;
    std::erase_if(properties, [&](const auto& property) { return property.Name == name; });
    if (!value.isEmpty())
        properties.push_back({name, 2, type, value + '\0'});
}

void SetName(TPacketColumn& column, const QString& name) {
    const QByteArray whole = name.toUtf8();
    column.Name = whole.left(LongestName);
    // If byte 31 is the first half of a letter of two bytes, it is dropped and 30 bytes stay. The
    // whole name then goes into FIELDNAME, which FieldOfColumn prefers; a name that fits needs no
    // such property, and an old one is removed.
    while (QString::fromUtf8(column.Name).endsWith(QChar::ReplacementCharacter))
        column.Name.chop(1); // no half letter
    SetText(column.Properties, "FIELDNAME", whole == column.Name ? QByteArray() : whole,
            PacketRoundtrip | PacketText | PacketVarying);
}

/// What a new column says of its length: decimals their digits, texts their bytes.
int WidthOf(const TFieldDef& field) {
    if (field.Kind == TFieldKind::WideString)
        return field.Size * 2;
    const bool isLimited = IsTextKind(field.Kind) && !IsBlobKind(field.Kind);
    return isLimited || IsDecimalKind(field.Kind) ? field.Size : 0;
}

quint16 SizeOfColumn(const TFieldDef& field, const TKindCode& code) {
    if (code.Size)
        return code.Size;
    switch (field.Kind) {
    case TFieldKind::Bcd:
    case TFieldKind::LongBcd:
        // Two digits share a byte, and 2 bytes come on top: 9 and 10 digits both give 7.
        return quint16(2 + (field.Size + 1) / 2);
    case TFieldKind::Bytes:
        return quint16(field.Size);
    case TFieldKind::String:
    case TFieldKind::FixedString:
    case TFieldKind::Guid:
    case TFieldKind::WideString:
        // The limit counts bytes: 127 wide characters are 254 bytes and get a length of one byte,
        // 128 get two. Texts without a limit start with two as well; WidenLengths raises that in
        // binary packets when a value needs more.
        return field.Size > 0 && WidthOf(field) <= LongestShortText ? 1 : 2;
    default:
        return code.Type & PacketVarying ? 4 : 0;
    }
}

} // namespace

bool IsDecimalKind(TFieldKind kind) {
    return kind == TFieldKind::Bcd || kind == TFieldKind::LongBcd;
}

int StoredWidthInPacket(const TFieldDef& field) {
    const int width = StoredWidth(field.Kind, field.Size);
    const bool isShort = IsDecimalKind(field.Kind) && field.Origin && field.Origin->ShortDecimals;
    // The size comes from the packet, so it is held between 2 bytes and the full width, beyond
    // which the writer would have no bytes to take from the value.
    return isShort ? std::clamp<int>(field.Origin->Size, 2, width) : width;
}

std::span<const TKindCode> KindCodes() {
    return Codes;
}

const TKindCode& CodeOfKind(TFieldKind kind) {
    for (const TKindCode& code : Codes) {
        if (code.Kind == kind)
            return code;
    }
    throw EFormatError("A column of unknown kind can't be saved");
}

TPacketProperty* FindProperty(TPacketProperties& properties, QByteArrayView name) {
    const auto found = std::find_if(properties.begin(), properties.end(),
                                    [&](const auto& property) { return property.Name == name; });
    return found == properties.end() ? nullptr : &*found;
}

const TPacketProperty* FindProperty(const TPacketProperties& properties, QByteArrayView name) {
    // The search changes nothing, so a const list can go through the other overload; the result is
    // const again.
    return FindProperty(const_cast<TPacketProperties&>(properties), name);
}

std::vector<quint32> TPacketProperty::Numbers() const {
    std::vector<quint32> numbers;
    // A size of 0 gives no numbers instead of an endless loop, and an incomplete number at the end
    // is left out: 7 bytes of size 2 give 3 numbers. Of numbers wider than 4 bytes, the first 4
    // bytes count.
    for (qsizetype begin = 0; Size && begin + Size <= Value.size(); begin += Size) {
        quint32 number = 0;
        std::memcpy(&number, Value.data() + begin, std::min<size_t>(Size, sizeof number));
        numbers.push_back(number);
    }
    return numbers;
}

QByteArray PropertyText(const TPacketProperties& properties, QByteArrayView name) {
    const TPacketProperty* property = FindProperty(properties, name);
    if (!property)
        return {};
    // The text ends at its first zero byte, or with the value if there is none.
    const qsizetype end = property->Value.indexOf('\0');
    return end < 0 ? property->Value : property->Value.left(end);
}

int PropertyNumber(const TPacketProperties& properties, QByteArrayView name) {
    const TPacketProperty* property = FindProperty(properties, name);
    const std::vector<quint32> numbers = property ? property->Numbers() : std::vector<quint32>();
    // Only the first number counts. It is capped at 65535, the most that SetNumber can be asked to
    // write.
    return numbers.empty() ? 0 : int(std::min<quint32>(numbers[0], 0xFFFF));
}

TFieldDef FieldOfColumn(const TPacketColumn& column, int codePage) {
    TFieldDef field;
    const QByteArray longName = PropertyText(column.Properties, "FIELDNAME");
    field.Name = DecodeName(longName.isEmpty() ? column.Name : longName, codePage);
    const TKindCode* code = FindCode(column);
    if (!code)
        throw EFormatError(QString("Column '%1' has an unknown type, %2 of %3 bytes")
                               .arg(field.Name, QString::number(column.Type, 16))
                               .arg(column.Size));
    field.Kind = code->Kind;
    field.Size = PropertyNumber(column.Properties, "WIDTH");
    // WIDTH counts bytes, so wide texts halve it, the reverse of WidthOf. Decimals without a WIDTH
    // get the most digits that their bytes can hold: size 7 gives (7 - 2) * 2 = 10.
    if (field.Kind == TFieldKind::WideString)
        field.Size /= 2;
    else if (field.Kind == TFieldKind::Bytes)
        field.Size = column.Size;
    else if (IsDecimalKind(field.Kind) && field.Size == 0)
        field.Size = (column.Size - 2) * 2;
    else if (IsBlobKind(field.Kind))
        field.Size = 0;
    field.Precision = PropertyNumber(column.Properties, "DECIMALS");
    field.Required = column.Attributes & PacketRequired;
    field.ReadOnly = column.Attributes & PacketReadOnly;
    // Set for each column, because RecordReader uses the origin of every field without testing for
    // null.
    field.Origin = std::make_shared<TPacketColumn>(column);
    return field;
}

TPacketColumn ColumnOfField(const TFieldDef& field, int codePage) {
    const TKindCode& code = CodeOfKind(field.Kind);
    TPacketColumn column;
    TFieldDef origin;
    if (field.Origin) {
        column = *field.Origin;
        // Decoding the origin the way the reader did shows what has changed since. A column that
        // AddField renamed to "Cod_1" differs from its origin in name, so it is written under the
        // new one.
        origin = FieldOfColumn(column, codePage);
    }
    if (origin.Name != field.Name)
        SetName(column, field.Name);
    // While kind and size are the same, type, size, subtype and WIDTH stay as the packet had them,
    // even where new columns would get others.
    if (origin.Kind != field.Kind || origin.Size != field.Size) {
        column.Type = code.Type;
        column.Size = SizeOfColumn(field, code);
        SetText(column.Properties, "SUBTYPE", code.Subtype);
        if (const int width = WidthOf(field))
            SetNumber(column.Properties, "WIDTH", quint16(std::min(width, 0xFFFF)));
    }
    SetNumber(column.Properties, "DECIMALS", quint16(field.Precision));
    const quint16 attributes =
        quint16((field.ReadOnly ? PacketReadOnly : 0) | (field.Required ? PacketRequired : 0));
    // Other bits of the origin are kept: attributes of 10, for a field that is now required and
    // not read-only, become 8 | 4 = 12.
    column.Attributes =
        quint16((column.Attributes & ~(PacketReadOnly | PacketRequired)) | attributes);
    return column;
}
