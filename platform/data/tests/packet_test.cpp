/*
 * Tests how tables are saved to and loaded from packets, in the binary and the XML form. Some
 * tests fill a table, save it and load the result into a second one; others assemble bytes by hand
 * to get what the writer itself would not produce, such as change logs and unknown properties.
 * Saving a loaded table again and comparing the bytes shows that nothing was lost. Damaged input
 * must raise a format error and leave the table inactive.
 */
#include "platform/base/code_pages.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

namespace {

/// Puts packets together by hand, as other programs write them.
class TPacketBytes {
public:
    // Appends the first size bytes of the number as it lies in memory, at most four. On a
    // little-endian machine these are the low ones: Number(1048, 2) gives 18 04.
    TPacketBytes& Number(quint32 number, int size) {
        FBytes.append(reinterpret_cast<const char*>(&number), size);
        return *this;
    }
    TPacketBytes& Name(const char* name) {
        // The length takes one byte, so a name can have at most 255.
        Number(quint32(qstrlen(name)), 1);
        FBytes += name;
        return *this;
    }
    // The caller must append exactly propertyCount properties next, before another column or the
    // count of the packet's own properties.
    TPacketBytes& Column(const char* name, int size, int type, int attributes, int propertyCount) {
        Name(name).Number(quint32(size), 2).Number(quint32(type), 2);
        return Number(quint32(attributes), 2).Number(quint32(propertyCount), 2);
    }
    TPacketBytes& Bytes(const QByteArray& bytes) {
        FBytes += bytes;
        return *this;
    }

    /// The whole packet, with this as all that comes behind the header.
    QByteArray Packet(int columnCount, int rowCount, int version = 1, int rowsLength = 0) const {
        // The fixed part takes 4+4+4+2+4+4+2 = 24 bytes. The last number in it is the length up to
        // the first row, so rowsLength has to be given whenever FBytes ends with rows; otherwise
        // they would count as part of the description.
        TPacketBytes packet;
        packet.Bytes("\x96\x19\xE0\xBD").Number(quint32(version), 4).Number(24, 4);
        packet.Number(quint32(columnCount), 2).Number(quint32(rowCount), 4).Number(3, 4);
        packet.Number(quint32(24 + FBytes.size() - rowsLength), 2).Bytes(FBytes);
        return packet.FBytes;
    }

private:
    QByteArray FBytes;
};

// Empty when the packet loads. Only EFormatError is caught, so an exception of another type fails
// the test.
QString Error(const QByteArray& packet) {
    TClientDataSet table;
    try {
        table.LoadFromBytes(packet);
        return {};
    } catch (const EFormatError& error) {
        EXPECT_FALSE(table.Active());
        return error.Message();
    }
}

/// One column of each kind that programs create, with a full, an empty and a null row.
void FillAllKinds(TClientDataSet& table) {
    // Values sit where a conversion is likely to damage them: at the limits of the integer kinds,
    // in 0.1 + 0.2, which needs 17 digits, and in texts with quotes, angle brackets and line
    // breaks, which XML must escape. 4294967295 is passed as qint64 because it exceeds an int.
    const QDateTime time(QDate(2024, 2, 29), QTime(13, 5, 7, 250));
    const struct {
        TFieldDef Def;
        QVariant Value;
    } columns[] = {
        {{"Text", TFieldKind::String, 30}, "Ferestre <şi> \"uşi\""},
        {{"Fix", TFieldKind::FixedString, 3}, "abc"},
        {{"Wide", TFieldKind::WideString, 300}, QString("窗\n").repeated(100)},
        {{"Memo", TFieldKind::Memo}, QString("rând\r\n").repeated(60)},
        {{"Wide memo", TFieldKind::WideMemo}, "窗"},
        {{"I1", TFieldKind::Int8}, -128},
        {{"I2", TFieldKind::Int16}, -32768},
        {{"I4", TFieldKind::Int32, 0, 0, true}, 2147483647},
        {{"I8", TFieldKind::Int64}, qint64(1) << 60},
        {{"U1", TFieldKind::UInt8}, 255},
        {{"U2", TFieldKind::UInt16}, 65535},
        {{"U4", TFieldKind::UInt32}, qint64(4294967295)},
        {{"Bool", TFieldKind::Boolean}, true},
        {{"Float", TFieldKind::Float}, 0.1 + 0.2},
        {{"Money", TFieldKind::Currency}, 1234.25},
        {{"Single", TFieldKind::Single}, 0.5},
        {{"Bcd", TFieldKind::Bcd, 12, 4}, -120.0625},
        {{"Long Bcd", TFieldKind::LongBcd, 40, 2}, 0.25},
        {{"Date", TFieldKind::Date}, time.date()},
        {{"Time", TFieldKind::Time}, time.time()},
        {{"Date time", TFieldKind::DateTime}, time},
        {{"Stamp", TFieldKind::TimeStamp}, time},
        {{"Bytes", TFieldKind::Bytes, 4}, QByteArray("\0\1\2\3", 4)},
        {{"Blob", TFieldKind::Blob}, QByteArray("\0\xFF<", 3)},
        {{"Picture", TFieldKind::Graphic}, QByteArray("BM")},
    };
    table.SetCodePage(1250);
    for (const auto& column : columns)
        table.FieldDefs().Insert(table.FieldDefs().Count(), column.Def);
    table.CreateDataSet();
    // Row 0 gets the values, row 1 empty texts and otherwise nulls, row 2 nulls. Required fields
    // get their value in each row, as they can't stay null.
    for (const int row : {0, 1, 2}) {
        table.Append();
        for (int i = 0; i < table.FieldCount(); ++i) {
            if (row == 0 || table.Field(i).Required())
                table.Field(i).SetValue(columns[i].Value);
            else if (row == 1 && IsTextKind(table.Field(i).Kind()))
                table.Field(i).SetValue("");
        }
        table.Post();
    }
    for (int i = 0; i < table.FieldCount(); ++i)
        EXPECT_EQ(table.RowAt(0).Value(i), columns[i].Value) << table.Field(i).Name().toStdString();
}

} // namespace

TEST(Packet, AllKindsSurviveBothForms) {
    TClientDataSet table;
    FillAllKinds(table);
    for (const auto format : {TPacketFormat::Binary, TPacketFormat::Xml}) {
        TClientDataSet copy;
        copy.SetCodePage(1250);
        copy.LoadFromBytes(table.SaveToBytes(format));
        for (int i = 0; i < table.FieldCount(); ++i)
            EXPECT_TRUE(copy.FieldDefs()[i] == table.FieldDefs()[i]) << i;
        ASSERT_EQ(copy.RecordCount(), table.RecordCount());
        for (int row = 0; row < table.RowCount(); ++row) {
            for (int i = 0; i < table.FieldCount(); ++i) {
                // Compared apart from the value, so that an empty text can't pass for a null.
                EXPECT_EQ(copy.RowAt(row).IsNull(i), table.RowAt(row).IsNull(i));
                EXPECT_EQ(copy.RowAt(row).Value(i), table.RowAt(row).Value(i))
                    << table.Field(i).Name().toStdString();
            }
        }
        EXPECT_EQ(copy.SaveToBytes(format), table.SaveToBytes(format));
    }
}

TEST(Packet, EightBitTextsAreRomanianUnlessToldOtherwise) {
    TClientDataSet table;
    table.FieldDefs() = {{"Denumire", TFieldKind::String, 20}};
    table.CreateDataSet();
    table.Append();
    table.Field(0).SetValue("Ușă țeavă");
    table.Post();
    // Code page 1250 has ș and ț only with a cedilla, as BA and FE, so the letters with a comma
    // must be mapped to these. The literal is split because a hex escape takes in all hex digits
    // that follow, here the "ea" of "eav".
    EXPECT_TRUE(table.SaveToBytes().endsWith("U\xBA\xE3 \xFE"
                                             "eav\xE3"));
}

TEST(Packet, ATimeThatTheLocalClockSkipsStays) {
    // TZ belongs to the whole process, so it is put back at the end; a null array means that it
    // was not set at all.
    const QByteArray zone = qgetenv("TZ");
    qputenv("TZ", "Europe/Bucharest");
    TClientDataSet table;
    table.FieldDefs() = {{"Citit", TFieldKind::DateTime}, {"Stampila", TFieldKind::TimeStamp}};
    table.CreateDataSet();
    // In Bucharest the clock jumped from 03:00 to 04:00 on 31 March 2024, so 03:30 never existed
    // there. A conversion through local time would move it.
    for (const char* time : {"2024-03-31 03:30:00", "1992-03-29 00:00:00"}) {
        table.Append();
        for (const int field : {0, 1})
            table.Field(field).SetValue(time);
        table.Post();
        TClientDataSet copy;
        copy.LoadFromBytes(table.SaveToBytes(TPacketFormat::Xml));
        // Each pass adds a row, so the time under test is in the last one.
        copy.Last();
        for (const int field : {0, 1}) {
            EXPECT_EQ(copy.Field(field).AsString(), time);
            copy.Edit();
            copy.Field(field).SetValue(table.Field(field).Value());
            EXPECT_EQ(copy.Field(field).AsString(), time);
        }
    }
    if (zone.isNull())
        qunsetenv("TZ");
    else
        qputenv("TZ", zone);
}

TEST(Packet, WhatIsNotUnderstoodIsWrittenBack) {
    TPacketBytes bytes;
    bytes.Column("Cod", 1, 0x49, 16, 2);
    bytes.Name("WIDTH").Number(2, 2).Number(2, 2).Number(5, 2);
    bytes.Name("ORIGIN").Number(2, 2).Number(0x8049, 2).Number(4, 2).Bytes(QByteArray("a.b\0", 4));
    bytes.Column("Nr", 2, 1, 0, 0);
    bytes.Number(2, 2);
    bytes.Name("FUTURE").Number(4, 2).Number(0x82, 2).Number(2, 4).Number(7, 4).Number(8, 4);
    bytes.Name("LCID").Number(4, 2).Number(1, 2).Number(1048, 4);
    // Each row is a status byte, a byte with two bits per column, then the values that are not
    // null. 4 is binary 0100: Cod is present, Nr is null (1). 9 is 1001: Cod is null (1), Nr was
    // never assigned (2). Both load as nulls, but the difference must survive saving.
    const QByteArray rows("\0\0\1\0\1\0" // an empty text is one zero byte
                          "\0\4\2ab"     // a null of known data
                          "\0\x09",      // and one that was never assigned
                          13);
    const QByteArray packet = bytes.Bytes(rows).Packet(2, 3, 1, int(rows.size()));
    TClientDataSet table;
    table.LoadFromBytes(packet);
    EXPECT_EQ(table.RecordCount(), 3);
    // Taken from the WIDTH property, not from the 1 in the column's description.
    EXPECT_EQ(table.FieldDefs()[0].Size, 5);
    EXPECT_EQ(table.SaveToBytes(), packet);
    TClientDataSet copy;
    copy.LoadFromBytes(table.SaveToBytes(TPacketFormat::Xml));
    const QByteArray xml = copy.SaveToBytes(TPacketFormat::Xml);
    EXPECT_TRUE(xml.contains("FUTURE=\"7 8\"") && xml.contains("LCID=\"1048\"")) << xml.constData();
    EXPECT_TRUE(xml.contains("Name=\"ORIGIN\" Value=\"a.b\"")) << xml.constData();
}

TEST(Packet, OnlyTheCurrentVersionOfEachRowIsRead) {
    TPacketBytes bytes;
    bytes.Column("Nr", 1, 1, 0, 0).Number(1, 2);
    bytes.Name("CHANGE_LOG").Number(4, 2).Number(0x82, 2).Number(3, 4);
    bytes.Number(3, 4).Number(1, 4).Number(8, 4);
    // Five rows of three bytes: status, null bits, Nr. Those with status 1 and 6, holding 1 and 4,
    // are left out. The log entry 3, 1, 8 says that row 3 replaces row 1.
    const QByteArray rows("\1\0\1\0\0\2\x08\0\3\6\0\4\x0C\0\5", 15);
    TClientDataSet table;
    table.LoadFromBytes(bytes.Bytes(rows).Packet(1, 5, 1, int(rows.size())));
    QStringList numbers;
    for (; !table.Eof(); table.Next())
        numbers += table.Field(0).AsString();
    EXPECT_EQ(numbers.join(' '), "2 3 5");
    EXPECT_FALSE(table.SaveToBytes().contains("CHANGE_LOG"));
}

TEST(Packet, DecimalsAreReadWithAllTheirBytesOrOnlyThoseTheyNeed) {
    // Digits, sign and digits after the point, then the digits themselves
    const QByteArray needed("\4\x82\x12\x34", 4);
    for (const qsizetype size : {4, 18}) {
        TPacketBytes bytes;
        bytes.Column("Pret", 4, 5, 0, 0).Number(0, 2);
        // 4 digits, then 82 for minus and 2 places, then 12 34: -12.34. A row takes 6 bytes, or 20
        // when padded. The second row is found only if the reader settles on the right length, and
        // saving must keep that length.
        const QByteArray row = QByteArray("\0\0", 2) + needed.leftJustified(size, '\0');
        const QByteArray packet = bytes.Bytes(row + row).Packet(1, 2, 1, int(2 * row.size()));
        TClientDataSet table;
        table.LoadFromBytes(packet);
        EXPECT_EQ(table.Field(0).AsString(), "-12.34");
        EXPECT_EQ(table.SaveToBytes(), packet);
    }
}

TEST(Packet, XmlOfOtherProgramsIsReadDespiteItsLiberties) {
    const QByteArray head = R"(<DATAPACKET Version="2.0"><METADATA><FIELDS>
        <FIELD attrname="Cod" fieldtype="String" WIDTH="20"/>
        <FIELD fieldname="Preţ unitar" attrname="Pret" fieldtype="R8" SUBTYPE="Money"/>
        <FIELD attrname="Data" fieldtype="datetime"/></FIELDS>
        <PARAMS DEFAULT_ORDER="2" CHANGE_LOG="2 1 8"/></PARAMS></METADATA><ROWDATA>
        <ROW RowState="1" Cod="old"/> <ROW RowState="8" Cod="b" Pret="2.5" Other="?"/>
        <ROW Cod=")";
    // The liberties include PARAMS closed twice, an unknown attribute, a field whose name differs
    // from its attribute in the rows, and a time with milliseconds but no point: 03040 is 3
    // seconds and 40 ms.
    const QByteArray tail = R"(" Pret="0.25" Data="19950202T01:05:03040"/></ROWDATA></DATAPACKET>)";
    const QByteArray inUtf8 = head + "Uşă" + tail;
    // Neither form declares its encoding. In 1250 "şă" is BA E3, which is not valid UTF-8, so the
    // two can be told apart.
    for (const QByteArray& bytes : {inUtf8, EncodeText(QString::fromUtf8(inUtf8), 1250)}) {
        TClientDataSet table;
        table.SetCodePage(1250);
        table.LoadFromBytes(bytes);
        ASSERT_EQ(table.RecordCount(), 2);
        // DEFAULT_ORDER names the second field, Pret: 0.25 sorts before 2.5, which makes the last
        // ROW the current one. The one with RowState 1 was replaced and is not counted.
        EXPECT_EQ(table.FieldByName("Cod").AsString(), "Uşă");
        EXPECT_EQ(table.FieldByName("Preţ unitar").AsFloat(), 0.25);
        EXPECT_EQ(table.FieldByName("Data").Value(),
                  QDateTime(QDate(1995, 2, 2), QTime(1, 5, 3, 40)));
        EXPECT_EQ(table.FieldByName("Cod").Kind(), TFieldKind::String);
    }
    TClientDataSet western; // whose code page lacks the letters: none gets lost
    western.SetCodePage(1252);
    western.LoadFromBytes(inUtf8);
    EXPECT_EQ(western.FieldByName("Cod").AsString(), "Uşă");
}

TEST(Packet, ADamagedOneIsRefusedWithTheReason) {
    TClientDataSet table;
    FillAllKinds(table);
    const QByteArray whole = table.SaveToBytes();
    // Each shorter beginning must be refused, the empty one included; just below, so must a single
    // byte too many.
    for (qsizetype size = 0; size < whole.size(); ++size)
        EXPECT_NE(Error(whole.left(size)), "") << size;
    EXPECT_NE(Error(whole + '\0'), "");
    EXPECT_NE(Error("not a table"), "");
    EXPECT_NE(Error("<DATAPACKET/>"), "");
    const QByteArray xml = table.SaveToBytes(TPacketFormat::Xml);
    EXPECT_NE(Error(xml.left(xml.size() - 20)), "");
    EXPECT_NE(Error(QByteArray(xml).replace("13:05:07250", "morning")), "");
    EXPECT_THAT(Error(QByteArray(xml).replace("65535", "many")).toStdString(),
                testing::HasSubstr("column 'U2': 'many' is not a valid number"));
    // Comparing each attribute name with the ones before it would take about five billion steps.
    QByteArray manyAttributes = "<DATAPACKET";
    for (int i = 0; i < 100000; ++i)
        manyAttributes += " a" + QByteArray::number(i) + "='1'";
    EXPECT_NE(Error(manyAttributes + "/>"), ""); // and soon
    // As many rows as there can be, in no bytes
    EXPECT_NE(Error(TPacketBytes().Column("Nr", 1, 1, 0, 0).Number(0, 2).Packet(1, -1)), "");
}
