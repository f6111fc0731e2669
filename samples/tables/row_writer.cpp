#include "samples/tables/row_writer.h"

namespace sample {

TRowWriter::TRowWriter(TDbConnection& connection)
    : FTarget([&connection](const QString& sql, const std::vector<QVariantList>& rows) {
          connection.ExecuteMany(sql, rows);
      }) {}

QString TRowWriter::InsertSQL(const QString& table, const QStringList& columns) {
    QStringList places;
    for (int i = 1; i <= columns.size(); ++i)
        places.append(':' + QString::number(i));
    return QString("INSERT INTO %1 (%2) VALUES (%3)")
        .arg(table, columns.join(','), places.join(','));
}

void TRowWriter::Add(TTableRows& rows, QVariantList row) {
    constexpr size_t enough = 2000;
    for (QVariant& value : row)
        if (value.typeId() == QMetaType::QString && value.toString().isNull())
            value = QVariant();
    rows.Rows.push_back(std::move(row));
    if (rows.Rows.size() == enough) {
        FTarget(rows.Insert, rows.Rows);
        rows.Rows.clear();
    }
}

void TRowWriter::Flush() {
    for (TTableRows& rows : FTables)
        if (!rows.Rows.empty()) {
            FTarget(rows.Insert, rows.Rows);
            rows.Rows.clear();
        }
}

} // namespace sample
