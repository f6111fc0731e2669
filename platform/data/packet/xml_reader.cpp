/*
 * Turns the XML form of a packet into a TPacket. The bytes are decoded, repaired and checked as
 * one text before the parser sees them, then TXmlReader walks through the elements once. The
 * columns have to come before the rows, because they create the row store and the builder that
 * each row is filled into. A pass also notes the columns whose letters the code page can't hold;
 * if there are some, the same text is read a second time with those columns wide.
 */
#include "platform/base/code_pages.h"
#include "platform/base/errors.h"
#include "platform/data/packet/packet_columns.h"
#include "platform/data/packet/readers.h"
#include "platform/data/packet/xml_values.h"

#include <QRegularExpression>
#include <QStringDecoder>
#include <QXmlStreamReader>

#include <optional>
#include <set>

namespace {

/// The encoding is often missing: then it is UTF-8, or else the machine's code page.
QString DecodeXml(const QByteArray& bytes, int codePage) {
    // The dot before "windows" stands for either kind of quote; the digits are the number of the
    // code page, so windows-1250 gives 1250.
    static const QRegularExpression windowsEncoding("encoding=.windows-([0-9]+)",
                                                    QRegularExpression::CaseInsensitiveOption);
    // Latin-1 turns each byte into one character, so bytes of an encoding still unknown can be
    // searched. UTF-16 text doesn't match here, as zero bytes stand between its letters.
    const auto declared = windowsEncoding.match(QString::fromLatin1(bytes.left(100)));
    if (declared.hasMatch())
        return DecodeText(bytes, declared.captured(1).toInt());
    // The mark takes two bytes, or one character: 10 bytes give 10 / 2 - 1 = 4 characters.
    if (bytes.startsWith("\xFF\xFE"))
        return QString::fromUtf16(reinterpret_cast<const char16_t*>(bytes.data() + 2),
                                  bytes.size() / 2 - 1);
    QStringDecoder decoder(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);
    const QString text = decoder(bytes);
    // Letters of a code page seldom form valid UTF-8 by chance, so an error here means that the
    // text isn't UTF-8.
    return decoder.hasError() ? DecodeText(bytes, codePage) : text;
}

/// An old version closes PARAMS twice.
void DropSecondEnd(QString& text) {
    const qsizetype begin = text.indexOf("<PARAMS ");
    const qsizetype end = begin < 0 ? -1 : text.indexOf('>', begin);
    // In <PARAMS A="1"/></PARAMS> the element is already closed by "/>", and the parser would stop
    // at the second end. A search without a result leaves end at -1, and the text stays as it is.
    if (end > 0 && text[end - 1] == '/' && QStringView(text).mid(end + 1).startsWith(u"</PARAMS>"))
        text.remove(end + 1, QString("</PARAMS>").size());
}

/// Qt compares each attribute of an element with all others, which takes for ever when there are
/// very many.
void CheckAttributeCounts(const QString& text) {
    // Exactly 4096 attributes in one element still pass; the 4097th raises the error.
    constexpr int most = 4096;
    int count = 0;
    QChar quote; // of the attribute's value that the character stands in
    bool isInside = false;
    for (const QChar character : text) {
        // Within a value, "<", ">" and the other kind of quote are plain characters; they must
        // neither end the tag nor count.
        if (!quote.isNull()) {
            if (character == quote)
                quote = QChar();
        } else if (character == '<' || character == '>') {
            isInside = character == '<';
            count = 0;
        } else if (isInside && (character == '"' || character == '\'')) {
            // An opening quote stands for one attribute. Quotes in the text between tags don't
            // count, because isInside is false there.
            quote = character;
            if (++count > most)
                throw EFormatError("The table has too many columns for XML");
        }
    }
}

// One pass over the text. The stream can't go back, so a second pass needs a new reader, which
// gets the wide columns that the first one found.
class TXmlReader {
public:
    TXmlReader(const QString& text, int codePage, const TFieldDefs& calculated,
               const std::set<int>& wideFields)
        : FXml(text), FTextSize(text.size()), FCodePage(codePage), FCalculated(calculated),
          FWideFields(wideFields) {}

    TPacket Read();

    /// 8-bit columns with letters that the code page lacks.
    const std::set<int>& WideFields() const { return FWideFields; }

private:
    [[noreturn]] void Fail(const QString& reason) const {
        // The reason is filled in last, so a "%1" inside it, from a column name for instance,
        // isn't taken for a place to fill.
        throw EFormatError(QString("Line %1: %2").arg(FXml.lineNumber()).arg(reason));
    }
    void ReadFields();
    void ReadField();
    void ReadProperties(TPacketProperties& properties);
    void ReadRow();
    void SetValue(int field, QStringView text);

    QXmlStreamReader FXml;
    qint64 FTextSize;
    int FCodePage;
    // A reference: the caller's definitions must outlive the reader.
    const TFieldDefs& FCalculated;
    // Indexes into FFields: those given by the caller and those that SetValue adds during this
    // pass.
    std::set<int> FWideFields;

    TFieldDefs FFields;
    // From the attribute that a row uses to the index of its column; the column's own name may
    // differ from it.
    std::unordered_map<QString, int> FByAttribute;
    TPacket FPacket;
    // Empty until ReadFields knows the layout, which is also how ReadRow notices rows that come
    // too early.
    std::optional<TRowBuilder> FRow;
};

TPacket TXmlReader::Read() {
    if (!FXml.readNextStartElement() || FXml.name() != u"DATAPACKET")
        Fail("this is not a table");
    // readNextStartElement returns false at the end of the current element and also after an
    // error. So each loop stops at its own end, provided that its body has consumed the child
    // completely, and a syntax error ends all of them.
    while (FXml.readNextStartElement()) {
        if (FXml.name() == u"METADATA") {
            while (FXml.readNextStartElement()) {
                if (FXml.name() == u"FIELDS")
                    ReadFields();
                else if (FXml.name() == u"PARAMS")
                    ReadProperties(FPacket.Properties);
                else
                    FXml.skipCurrentElement();
            }
        } else if (FXml.name() == u"ROWDATA") {
            while (FXml.readNextStartElement())
                ReadRow();
        } else {
            FXml.skipCurrentElement();
        }
    }
    // Asked before the check for columns, since broken text can be the reason why they are
    // missing.
    if (FXml.hasError())
        Fail(FXml.errorString());
    if (!FPacket.Rows)
        Fail("the table has no columns");
    return FPacket;
}

void TXmlReader::ReadFields() {
    // A second list would replace the store and lose the rows read so far.
    if (FPacket.Rows)
        Fail("the columns come twice");
    while (FXml.readNextStartElement())
        ReadField();
    // The store needs the complete list of columns, so it is made after the last one, and the
    // builder from its layout.
    FPacket.Rows = std::make_shared<TRowStore>(FFields, FCodePage, FCalculated);
    FRow.emplace(FPacket.Rows->Layout());
}

void TXmlReader::ReadField() {
    const QXmlStreamAttributes attributes = FXml.attributes();
    const QString attributeName = attributes.value("attrname").toString();
    TFieldDef field;
    field.Name = attributes.hasAttribute("fieldname") ? attributes.value("fieldname").toString()
                                                      : attributeName;
    const QStringView type = attributes.value("fieldtype");
    field.Kind = KindOfXmlType(type, attributes.value("SUBTYPE"));
    // Relies on the order of TFieldKind: the kinds from Structure on are refused.
    if (field.Kind == TFieldKind::Unknown || field.Kind >= TFieldKind::Structure)
        Fail(QString("column '%1' is of the type '%2', which can't be read").arg(field.Name, type));
    // A missing or unreadable width counts as 0, and 70000 becomes 65535.
    field.Size = std::clamp(attributes.value("WIDTH").toInt(), 0, 0xFFFF);
    // The width of wide text counts bytes, Size counts characters: WIDTH 40 gives 20.
    if (field.Kind == TFieldKind::WideString)
        field.Size /= 2;
    else if (field.Kind == TFieldKind::Bytes && field.Size == 0)
        field.Kind = TFieldKind::Blob;
    // Count() is the index of the column being read, as it isn't added yet. Coming after the
    // halving, this keeps the Size of a narrow column: 20 stays 20 when it becomes wide.
    if (FWideFields.count(FFields.Count()))
        field.Kind = field.Kind == TFieldKind::Memo ? TFieldKind::WideMemo : TFieldKind::WideString;
    field.Precision = std::clamp(attributes.value("DECIMALS").toInt(), 0, 63);
    field.Required = attributes.value("required") == u"true";
    field.ReadOnly = attributes.value("readonly") == u"true";
    TPacketProperties properties;
    // Needed even for a column without properties: it moves the stream to the end of FIELD, where
    // the loop in ReadFields goes on.
    ReadProperties(properties);
    if (!properties.empty()) {
        TPacketColumn column = ColumnOfField(field, Utf8CodePage);
        for (TPacketProperty& property : properties) {
            // What the definition itself yields has priority; a PARAM adds just the names that are
            // still missing.
            if (!FindProperty(column.Properties, property.Name))
                column.Properties.push_back(std::move(property));
        }
        field.Origin = std::make_shared<TPacketColumn>(std::move(column));
    }
    // Must come before AddField, while Count() is still the index of the new column. The key is
    // the attribute, because AddField may change the name. If an attribute comes twice, its values
    // go to the later column.
    FByAttribute[attributeName] = FFields.Count();
    AddField(FFields, field);
}

/// Of the table they are attributes, of a column elements inside it.
void TXmlReader::ReadProperties(TPacketProperties& properties) {
    // Has to be asked before the loop, which moves the stream on to other elements. Without a
    // type, PropertyOfXml goes by the name.
    if (FXml.name() == u"PARAMS") {
        for (const QXmlStreamAttribute& attribute : FXml.attributes())
            properties.push_back(PropertyOfXml(attribute.name(), attribute.value(), {}));
    }
    while (FXml.readNextStartElement()) {
        if (FXml.name() == u"PARAM") {
            const QXmlStreamAttributes attributes = FXml.attributes();
            properties.push_back(PropertyOfXml(attributes.value("Name"), attributes.value("Value"),
                                               attributes.value("Type")));
            if (attributes.value("Roundtrip").compare(u"true", Qt::CaseInsensitive) == 0)
                properties.back().Type |= PacketRoundtrip;
        }
        FXml.skipCurrentElement();
    }
}

void TXmlReader::ReadRow() {
    if (!FRow)
        Fail("the rows come before the columns");
    // An empty row takes six characters here, but a bit for each column in memory.
    constexpr qint64 small = 1 << 23;
    // With 8000 columns a row counts as 1000 bytes. A text of 1,000,000 characters allows
    // 8,388,608 + 16,000,000 bytes, so reading stops once 24,389 rows are stored. Below 8 columns
    // the product is 0 and nothing is refused.
    if (FPacket.Rows->Count() * (FFields.Count() / 8) > small + 16 * FTextSize)
        Fail("there are too many columns for so many empty rows");
    const QXmlStreamAttributes attributes = FXml.attributes();
    FRow->Clear();
    // An attribute that is missing means null, and the builder is shared by the rows, so each
    // column starts as null.
    for (int field = 0; field < FFields.Count(); ++field)
        FRow->SetNull(field);
    for (const QXmlStreamAttribute& attribute : attributes) {
        const auto field = FByAttribute.find(attribute.name().toString());
        // Attributes that belong to no column are ignored, as RowState usually is.
        if (field != FByAttribute.end())
            SetValue(field->second, attribute.value());
    }
    // A missing RowState gives 0. Values are set before this test, so a wrong value raises an
    // error even in a row that is then left out.
    if (IsCurrentRow(quint8(attributes.value("RowState").toUInt())))
        FPacket.Rows->Append(*FRow);
    FXml.skipCurrentElement();
}

void TXmlReader::SetValue(int field, QStringView text) {
    const TColumn& column = FRow->Layout().Column(field);
    try {
        SetXmlValue(*FRow, field, text);
    } catch (const EConvertError& error) {
        // The conversion knows neither line nor column, so both are added here.
        Fail(QString("column '%1': %2").arg(FFields[field].Name, error.Message()));
    }
    const auto isPlain = [](QChar character) { return character.unicode() < 0x80; };
    if (!IsTextKind(column.Kind) || column.IsUtf16() ||
        std::all_of(text.begin(), text.end(), isPlain))
        return;
    // A letter that the code page lacks doesn't survive the way there and back, such as "ő" with
    // 1252. The value stored in this pass may be damaged then, but ReadXmlPacket drops the whole
    // result.
    if (DecodeText(EncodeText(text, FCodePage), FCodePage) != text)
        FWideFields.insert(field);
}

} // namespace

TPacket ReadXmlPacket(const QByteArray& packet, int codePage, const TFieldDefs& calculated) {
    QString text = DecodeXml(packet, codePage);
    DropSecondEnd(text);
    CheckAttributeCounts(text);
    TXmlReader reader(text, codePage, calculated, {});
    TPacket result = reader.Read();
    // No letter gets lost: columns whose texts need more than the code page become wide.
    if (!reader.WideFields().empty())
        result = TXmlReader(text, codePage, calculated, reader.WideFields()).Read();
    return result;
}
