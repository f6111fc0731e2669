/*
 * Collects rows by table and hands them to the target in batches, when a table has 2000 rows or 4
 * million bytes of byte arrays, or on a flush.
 */
#include "samples/tables/row_writer.h"

namespace sample {

TRowWriter::TRowWriter(TDbConnection& connection)
    : FTarget([&connection](const QString& sql, const std::vector<QVariantList>& rows) {
          connection.ExecuteMany(sql, rows);
      }) {}

QString TRowWriter::InsertSQL(const QString& table, const QStringList& columns) {
    QStringList places;
    // Placeholders count from 1: three columns give VALUES (:1,:2,:3).
    for (int i = 1; i <= columns.size(); ++i)
        places.append(':' + QString::number(i));
    return QString("INSERT INTO %1 (%2) VALUES (%3)")
        .arg(table, columns.join(','), places.join(','));
}

void TRowWriter::Add(TTableRows& rows, QVariantList row) {
    constexpr size_t enoughRows = 2000;
    constexpr qsizetype enoughBytes = 4'000'000;
    for (QVariant& value : row) {
        // Only a null text becomes NULL; an empty one stays a text.
        if (value.typeId() == QMetaType::QString && value.toString().isNull())
            value = QVariant();
        else if (value.typeId() == QMetaType::QByteArray)
            rows.Bytes += value.toByteArray().size();
    }
    rows.Rows.push_back(std::move(row));
    if (rows.Rows.size() >= enoughRows || rows.Bytes >= enoughBytes)
        Write(rows);
}

void TRowWriter::Write(TTableRows& rows) {
    if (!rows.Rows.empty())
        FTarget(rows.Insert, rows.Rows);
    // The statement is kept, so that the table's next batch can use it again.
    rows.Rows.clear();
    rows.Bytes = 0;
}

void TRowWriter::Flush() {
    for (auto& [table, rows] : FTables)
        Write(rows);
}

} // namespace sample
