/*
 * Turns XML into a map of attributes that a test can compare, and makes altered texts and small
 * saved tables; the functions share no state.
 */
#include "engine/order-file/tests/order_file_fixture.h"

#include "engine/core/tables/columns.h"

#include <QXmlStreamReader>

QMap<QString, QString> OrderFileTest::AttributesOf(const QByteArray& xml) {
    // Another parser than the engine's. It takes no name that begins with a digit.
    QXmlStreamReader reader(QByteArray(xml).replace(" 0=\"", " _0=\"").replace(" 1=\"", " _1=\""));
    QMap<QString, QString> attributes;
    QStringList path;
    while (!reader.atEnd()) {
        if (reader.readNext() == QXmlStreamReader::EndElement)
            path.removeLast();
        if (!reader.isStartElement())
            continue;
        // The root adds an empty part, so its keys look like "@Ver" and a child's like
        // "/FDateOferta@Obs". Siblings of the same name share their keys, and the last one's
        // values stay.
        path.append(path.isEmpty() ? QString() : reader.name().toString());
        const QString element = path.join('/') + '@';
        for (const QXmlStreamAttribute& attribute : reader.attributes())
            attributes[element + attribute.name().toString()] = attribute.value().toString();
    }
    EXPECT_EQ(reader.hasError() ? reader.errorString() : QString(), "");
    return attributes;
}

QString Changed(QString text, const QString& from, const QString& to) {
    const qsizetype at = text.indexOf(from);
    // Changes the first occurrence only. A text without it throws, so that a test can't pass on
    // unchanged text.
    if (at < 0)
        throw std::logic_error("Not in the text: " + from.toStdString());
    return text.replace(at, from.size(), to);
}

QByteArray TablePacket(const QString& columns, const QList<QVariantList>& rows) {
    TClientDataSet table;
    CreateTable(table, ColumnsFrom({columns}));
    for (const QVariantList& row : rows) {
        table.Append();
        // Values go to the columns by position, and a shorter row leaves the remaining ones unset.
        for (int i = 0; i < row.size(); ++i)
            table.Field(i).SetValue(row[i]);
        table.Post();
    }
    return table.SaveToBytes();
}
