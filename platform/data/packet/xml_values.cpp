/*
 * Converts single values between their text in XML packets and their typed form. For cells the
 * kind of the column picks the format: base64 for binary data, compact dates and times, plain
 * text, or the row's own conversion. Properties become raw bytes with a type code, which is told
 * by a type name or, without one, by the property's name. The names of types are looked up in
 * KindCodes in both directions, so that what the writer puts out can be read back.
 */
#include "platform/data/packet/xml_values.h"

#include "platform/base/clock_time.h"
#include "platform/base/errors.h"
#include "platform/base/xml_characters.h"
#include "platform/data/rows/field_value.h"

#include <functional>

namespace {

QTime ParseTime(QStringView text) {
    // 01:05:03000: milliseconds without a point
    const QTime time = QTime::fromString(text.left(8).toString(), "HH:mm:ss");
    const QStringView rest = text.mid(8);
    // The bool serves as the start index: 1 skips the point, 0 keeps the first digit. Both
    // "01:05:03250" and "01:05:03.250" give 250.
    const int milliseconds = rest.isEmpty() ? 0 : rest.mid(rest.startsWith('.')).left(3).toInt();
    return time.isValid() ? time.addMSecs(milliseconds) : time;
}

/// 19950202, 19950202T01:05:03000
QDateTime ParseDateTime(QStringView text) {
    const QDate date = QDate::fromString(text.left(8).toString(), "yyyyMMdd");
    // The character at index 8, the T, is skipped without a look. A text of up to 9 characters has
    // no time and means midnight.
    const QTime time = text.size() > 9 ? ParseTime(text.mid(9)) : QTime(0, 0);
    // An unreadable time makes the whole value invalid, which SetXmlValue turns into an error.
    return time.isValid() ? ClockTime(date, time) : QDateTime();
}

QString TimeText(QTime time) {
    // 01:05:03.250 becomes "01:05:03250", the form that ParseTime takes apart.
    return time.toString("HH:mm:sszzz");
}

bool IsBinary(TFieldKind kind) {
    return kind == TFieldKind::Blob || kind == TFieldKind::Graphic ||
           kind == TFieldKind::VarBytes || kind == TFieldKind::Bytes;
}

QString WithoutForbidden(QString text) {
    return text.removeIf(std::not_fn(FitsIntoXml));
}

} // namespace

// An entry whose type and subtype both fit wins at once; otherwise the first entry of the type
// does. An unfamiliar subtype thus doesn't make a column unreadable. Letter case matters for the
// subtype, not for the type.
TFieldKind KindOfXmlType(QStringView type, QStringView subtype) {
    TFieldKind found = TFieldKind::Unknown;
    for (const TKindCode& code : KindCodes()) {
        if (type.compare(QLatin1String(code.XmlType), Qt::CaseInsensitive) != 0)
            continue;
        if (subtype == QLatin1String(code.Subtype))
            return code.Kind;
        if (found == TFieldKind::Unknown)
            found = code.Kind;
    }
    return found;
}

void SetXmlValue(TRowBuilder& row, int field, QStringView text) {
    const TFieldKind kind = row.Layout().Column(field).Kind;
    if (IsBinary(kind)) {
        row.SetBytes(field, QByteArray::fromBase64(text.toLatin1()));
    } else if (IsDateTimeKind(kind)) {
        // A time alone gets a day put before it, so that ParseDateTime can read it: "01:05:03000"
        // becomes "20000101T01:05:03000".
        const QString day = kind == TFieldKind::Time ? "20000101T" : "";
        const QDateTime time = text.isEmpty() ? QDateTime() : ParseDateTime(day + text.toString());
        // An empty text isn't an error: it passes an invalid QDateTime on to the row.
        if (!time.isValid() && !text.isEmpty())
            throw EConvertError(QString("'%1' is not a valid date or time").arg(text));
        row.SetDateTime(field, time);
    } else if (IsTextKind(kind)) {
        row.SetText(field, text);
    } else {
        row.SetValue(field, text.toString());
    }
}

QString XmlValue(const TRowView& row, int field) {
    const TFieldKind kind = row.Layout().Column(field).Kind;
    if (IsBinary(kind))
        return QString::fromLatin1(row.Raw(field).toByteArray().toBase64());
    const QDateTime time = IsDateTimeKind(kind) ? row.AsDateTime(field) : QDateTime();
    switch (kind) {
    case TFieldKind::Boolean:
        return row.AsBoolean(field) ? "TRUE" : "FALSE";
    case TFieldKind::Float:
    case TFieldKind::Currency:
        // The fewest digits that read back as the same number: 0.1 stays "0.1".
        return QString::number(row.AsFloat(field), 'g', QLocale::FloatingPointShortest);
    case TFieldKind::Date:
        return time.toString("yyyyMMdd");
    case TFieldKind::Time:
        return TimeText(time.time());
    case TFieldKind::TimeStamp:
        // Midnight is left out: 2 February 1995, 00:00 is written as "19950202", which
        // ParseDateTime reads as midnight again. A DateTime column keeps its time even then.
        if (time.time() == QTime(0, 0))
            return time.toString("yyyyMMdd");
        [[fallthrough]];
    case TFieldKind::DateTime:
        return time.toString("yyyyMMdd'T'") + TimeText(time.time());
    default:
        return WithoutForbidden(row.AsString(field));
    }
}

TPacketProperty PropertyOfXml(QStringView name, QStringView value, QStringView type) {
    static constexpr std::pair<const char*, quint16> known[] = {
        {"CHANGE_LOG", 0x82}, {"DEFAULT_ORDER", 0x82}, {"PRIMARY_KEY", 0x82},
        {"LCID", 0x01},       {"AUTOINCVALUE", 0x01},
    };
    // Type 0 means "not decided yet"; what is still 0 after both searches becomes text.
    TPacketProperty property{name.toUtf8().left(255), 4, 0, {}};
    for (const auto& [knownName, knownType] : known) {
        // A type that is given has priority over what the name suggests.
        if (type.isEmpty() && name == QLatin1String(knownName))
            property.Type = knownType;
    }
    const QList<QStringView> items = value.split(' ', Qt::SkipEmptyParts);
    for (const TKindCode& code : KindCodes()) {
        const bool isNumber = code.Type <= PacketUInt && code.Size > 0;
        if (isNumber && type == QLatin1String(code.XmlType)) {
            // "5" becomes a single number, "5 6" a list of them.
            property.Type = quint16(code.Type | (items.size() > 1 ? PacketMany : 0));
            property.Size = code.Size;
        }
    }
    // Cut to 65534 bytes, so that with the closing zero the length is at most 65535 and fits into
    // 16 bits.
    if (property.Type == 0)
        return {property.Name, 2, PacketText | PacketVarying, value.toUtf8().left(0xFFFE) + '\0'};
    for (const QStringView item : items) {
        const qint64 number = item.toLongLong();
        // Takes the low bytes of the number, as the memory of a little-endian machine has them
        // first: 300 in two bytes is 2C 01. An item that is no number counts as 0.
        property.Value.append(reinterpret_cast<const char*>(&number), property.Size);
    }
    if (!(property.Type & PacketMany))
        property.Value = property.Value.left(property.Size).leftJustified(property.Size, '\0');
    return property;
}

QString XmlOfProperty(const TPacketProperty& property) {
    if ((property.Type & PacketKindBits) == PacketText)
        return WithoutForbidden(QString::fromUtf8(property.Value));
    QStringList numbers;
    // Written with a sign: 4294967295 comes out as "-1".
    for (const quint32 number : property.Numbers())
        numbers += QString::number(qint32(number));
    return numbers.join(' ');
}

QString XmlTypeOfProperty(const TPacketProperty& property) {
    const quint16 type = property.Type & PacketKindBits;
    // Type and size must both fit, since types of the same code differ in their size.
    for (const TKindCode& code : KindCodes()) {
        if (type <= PacketUInt && code.Type == type && code.Size == property.Size)
            return code.XmlType;
    }
    return "string";
}
