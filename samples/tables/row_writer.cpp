#include "samples/tables/row_writer.h"

#include "platform/base/errors.h"
#include "samples/tables/internal/sinks.h"

namespace {

constexpr qsizetype EnoughBytes = 4'000'000;

void AddNumber(QByteArray& rows, int number, int digits) {
    char text[8];
    for (int i = digits; i-- > 0; number /= 10)
        text[i] = char('0' + number % 10);
    rows.append(text, digits);
}

void AddTime(QByteArray& rows, const QDate& date, const QTime& time) {
    AddNumber(rows, date.year(), 4);
    AddNumber(rows += '-', date.month(), 2);
    AddNumber(rows += '-', date.day(), 2);
    AddNumber(rows += ' ', time.hour(), 2);
    AddNumber(rows += ':', time.minute(), 2);
    AddNumber(rows += ':', time.second(), 2);
}

void AddText(QByteArray& rows, const QString& text) {
    for (const char c : text.toUtf8()) {
        if (c == '\n')
            rows += "\\n";
        else if (c == '\r')
            rows += "\\r";
        else if (c == '\t')
            rows += "\\t";
        else if (c == '\\')
            rows += "\\\\";
        else
            rows += c;
    }
}

} // namespace

void TRowWriter::AddValue(TTableRows& rows, size_t column, const QVariant& value) {
    QByteArray& text = rows.Rows;
    if (column > 0)
        text += '\t';
    if (value.isNull()) {
        text += "\\N";
        return;
    }
    switch (value.typeId()) {
    case QMetaType::QByteArray:
        rows.Columns[column].HoldsBytes = true;
        text += "\\\\x" + value.toByteArray().toHex();
        break;
    case QMetaType::QDateTime: {
        const QDateTime time = value.toDateTime();
        AddTime(text, time.date(), time.time());
        break;
    }
    case QMetaType::QDate:
        AddTime(text, value.toDate(), QTime(0, 0));
        break;
    case QMetaType::Int:
        text += QByteArray::number(value.toInt());
        break;
    default:
        AddText(text, value.toString());
    }
}

void TRowWriter::EndRow(const QString& table, TTableRows& rows) {
    rows.Rows += '\n';
    if (rows.Rows.size() < EnoughBytes)
        return;
    FSink.Write(table, rows.Columns, rows.Rows);
    rows.Rows.resize(0);
}

void TRowWriter::Flush() {
    for (auto table = FTables.begin(); table != FTables.end(); ++table)
        if (!table->Rows.isEmpty())
            FSink.Write(table.key(), table->Columns, std::exchange(table->Rows, {}));
}

std::unique_ptr<TRowSink> OpenRowSink(const TConnectionSettings& settings) {
    switch (settings.Dialect) {
    case TDialect::PostgreSql:
        return OpenPostgresSink(settings);
    case TDialect::MySql:
        return OpenMySqlSink(settings);
    default:
        throw Exception("There is no sample plant for " + ProviderName(settings.Dialect));
    }
}
