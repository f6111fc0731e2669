/*
 * Builds the XML form of a packet: the definitions of the columns, the properties of the table,
 * then one element for each row. While the definitions are written, each column gets an attribute
 * name, and the list of these pairs then drives the rows, so a value stands under the name that
 * its definition announced. Calculated columns are left out, and kinds from Structure on raise
 * EFormatError.
 */
#include "platform/base/errors.h"
#include "platform/data/packet/packet_columns.h"
#include "platform/data/packet/xml_values.h"

#include <QXmlStreamWriter>

#include <set>

namespace {

struct TXmlColumn {
    // The index in the row store, not the place in the list: a calculated column that is skipped
    // leaves a gap.
    int Field;
    QString Attribute;
};

/// The name as an XML attribute that no other column has.
QString AttributeName(const QString& name, std::set<QString>& taken) {
    QString plain = name;
    // Each UTF-16 unit is replaced by itself, so "Preț net" becomes "Pre__net".
    for (QChar& character : plain) {
        const char16_t code = character.unicode();
        if (code >= 0x80 || (!character.isLetterOrNumber() && character != '_'))
            character = '_';
    }
    // An XML name can't begin with a digit, and RowState is where ReadRow looks for the status of
    // a row.
    if (plain.isEmpty() || plain[0].isDigit() || plain == "RowState")
        plain.prepend('_');
    // After "A_B", a column "A B" becomes "A_B_1". The text grows with each attempt, so a free
    // name is found in the end.
    while (!taken.insert(plain).second)
        plain += QString("_%1").arg(taken.size());
    return plain;
}

void WriteField(QXmlStreamWriter& xml, const TFieldDef& field, const QString& attribute,
                int codePage) {
    const TPacketColumn column = ColumnOfField(field, codePage);
    xml.writeStartElement("FIELD");
    // Without this attribute ReadField takes attrname as the name of the column.
    if (attribute != field.Name)
        xml.writeAttribute("fieldname", field.Name);
    xml.writeAttribute("attrname", attribute);
    xml.writeAttribute("fieldtype", CodeOfKind(field.Kind).XmlType);
    if (field.Kind == TFieldKind::Bytes)
        xml.writeAttribute("WIDTH", QString::number(field.Size));
    if (field.Required)
        xml.writeAttribute("required", "true");
    if (field.ReadOnly)
        xml.writeAttribute("readonly", "true");
    // Attributes can be written only before the first child element, so properties that become
    // PARAM elements wait until the loop is over.
    std::vector<const TPacketProperty*> further;
    for (const TPacketProperty& property : column.Properties) {
        // These three are attributes of FIELD. FIELDNAME is dropped, as the name is written
        // already.
        if (property.Name == "WIDTH" || property.Name == "DECIMALS" || property.Name == "SUBTYPE")
            xml.writeAttribute(QString::fromUtf8(property.Name), XmlOfProperty(property));
        else if (property.Name != "FIELDNAME")
            further.push_back(&property);
    }
    for (const TPacketProperty* property : further) {
        xml.writeEmptyElement("PARAM");
        xml.writeAttribute("Name", QString::fromUtf8(property->Name));
        xml.writeAttribute("Value", XmlOfProperty(*property));
        xml.writeAttribute("Type", XmlTypeOfProperty(*property));
        if (property->Type & PacketRoundtrip)
            xml.writeAttribute("Roundtrip", "True");
    }
    xml.writeEndElement();
}

} // namespace

QByteArray WriteXmlPacket(const TPacket& packet) {
    TRowStore& rows = *packet.Rows;
    QByteArray bytes = R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>  )";
    QXmlStreamWriter xml(&bytes);
    xml.writeStartElement("DATAPACKET");
    xml.writeAttribute("Version", "2.0");
    xml.writeStartElement("METADATA");
    xml.writeStartElement("FIELDS");
    std::vector<TXmlColumn> columns;
    std::set<QString> taken;
    for (int field = 0; field < rows.Fields().Count(); ++field) {
        const TFieldDef& def = rows.Fields()[field];
        if (def.Kind >= TFieldKind::Structure)
            throw EFormatError(QString("Column '%1' can't be saved as XML").arg(def.Name));
        // The index still counts on, which is why the list keeps it beside the attribute.
        if (def.Calculate)
            continue;
        columns.push_back({field, AttributeName(def.Name, taken)});
        WriteField(xml, def, columns.back().Attribute, rows.CodePage());
    }
    xml.writeEndElement();
    xml.writeEmptyElement("PARAMS");
    // No type is written here, so on reading PropertyOfXml has just the name to go by.
    for (const TPacketProperty& property : packet.Properties)
        xml.writeAttribute(QString::fromUtf8(property.Name), XmlOfProperty(property));
    // Closes METADATA: PARAMS was written as an empty element and needs no end.
    xml.writeEndElement();
    xml.writeStartElement("ROWDATA");
    const auto order = rows.Index({});
    for (qsizetype i = 0; i < order->Rows().Size(); ++i) {
        const TRowView row = rows[order->Rows()[i]];
        // Without a RowState the reader takes the status as 0.
        xml.writeEmptyElement("ROW");
        for (const TXmlColumn& column : columns) {
            // Null is told by a missing attribute, while an empty text that isn't null gets an
            // empty one.
            if (!row.Raw(column.Field).isNull())
                xml.writeAttribute(column.Attribute, XmlValue(row, column.Field));
        }
    }
    xml.writeEndElement();
    xml.writeEndElement();
    return bytes;
}
