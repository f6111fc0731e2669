#include "tracking/client-core/reading/found/barcode_search.h"

#include "foundation/schema/period_names.h"
#include "platform/data/row_reader.h"

namespace {

constexpr int AnyYear = 0; ///< the server can't tell

/// The barcodes of a table on MariaDB.
struct TColumn {
    TColumn(TDbConnection& connection, const QString& table) {
        TRowReader rows(
            connection,
            "SELECT MIN(CodBare), CHARSET(MIN(CodBare)), COLLATION(MIN(CodBare)) FROM " + table);
        rows.Next();
        Size = rows.Fields()[0].Size;
        Value = "CONVERT(%1 USING " + rows.Row().AsString(1) + ')';
        const QString collation = rows.Row().AsString(2);
        if (connection.QueryValue("SELECT COLLATION(" + Value.arg("''") + ')') != collation)
            Value += " COLLATE " + collation;
    }

    int Size = 0;
    /// %1 as the column would hold it. For a character that it can't hold, such as an emoji, the
    /// server would read all rows.
    QString Value;
};

} // namespace

TBarcodeSearch::TBarcodeSearch(TDbConnection& connection, const QString& table,
                               const QList<int>& years)
    : FYears(years) {
    const TDialect dialect = connection.Dialect();
    QStringList one, either;
    for (const int year : years) {
        const QString yearly = YearlyName(table, year);
        const QString select = QString("SELECT %1 FROM %2 WHERE CodBare").arg(year).arg(yearly);
        if (dialect == TDialect::MySql) {
            // MariaDB takes MIN and MAX out of an index without making a plan, which halves what a
            // year costs. Two codes are the ends of one range, unless it sorts them the other way.
            const TColumn column(connection, yearly);
            const QString first = column.Value.arg(":1"), last = column.Value.arg(":2");
            one.append(select + '=' + first + " HAVING MIN(CodBare) IS NOT NULL");
            either.append(select +
                          QString(" BETWEEN %1 AND %2 HAVING MIN(CodBare)=%1 OR MAX(CodBare)=%2")
                              .arg(first, last));
            either.append(QString("SELECT %1 FROM DUAL WHERE %2>%3").arg(AnyYear).arg(first, last));
            FLongest = std::max(FLongest, column.Size);
        } else if (dialect == TDialect::PostgreSql) {
            one.append(select + "=Code");
        } else {
            one.append(select + "=:1");
            either.append(select + " IN (:1,:2)");
        }
    }
    either.removeDuplicates(); // the order is asked once for each collation
    FFindOne = one.join(" UNION ALL ");
    FFindEither = either.join(" UNION ALL ");
    if (dialect == TDialect::PostgreSql) {
        // Each index is opened once for both codes; OFFSET keeps the server to that plan.
        const QString forEach = " c(Code), LATERAL (" + FFindOne + " OFFSET 0) y";
        FFindOne = "SELECT y.* FROM (VALUES (:1))" + forEach;
        FFindEither = "SELECT y.* FROM (VALUES (:1),(:2))" + forEach;
    }
}

QList<int> TBarcodeSearch::YearsOf(TDbConnection& connection, QStringList codes) const {
    if (FYears.isEmpty())
        return {};
    if (codes.size() > 1 && FLongest > 0 && codes.first().trimmed().toUcs4().size() > FLongest)
        codes.removeFirst();
    // Most collations fill the shorter text up with blanks.
    if (codes.first() > codes.last().leftJustified(codes.first().size()))
        std::swap(codes.first(), codes.last());
    QSet<int> found;
    for (TRowReader rows(connection, codes.size() == 1 ? FFindOne : FFindEither,
                         {codes.first(), codes.last()});
         rows.Next();)
        found.insert(int(rows.Row().AsInt64(0)));
    QList<int> years;
    for (const int year : FYears) {
        if (found.contains(year) || found.contains(AnyYear))
            years.append(year);
    }
    return years;
}
