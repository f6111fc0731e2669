#include "tracking/schema/collations.h"

#include "foundation/log/log.h"
#include "foundation/schema/period_names.h"
#include "foundation/schema/server_lock.h"
#include "platform/data/row_reader.h"
#include "platform/data/spelling.h"

#include <QMap>
#include <QRegularExpression>

#include <functional>

namespace {

struct TTextToChange {
    QString Column, Type, Collation;
};

/// By table. Every program asks it when it connects, so all tables are in one statement.
QMap<QString, QList<TTextToChange>> TextsToChange(TDbConnection& connection,
                                                  const QStringList& tables, int year) {
    QStringList selects;
    for (const QString& table : tables)
        selects.append(
            QString("SELECT '%1.%2',column_name,MAX(IF(table_name='%2',column_type,'')),"
                    "MAX(IF(table_name='%3',collation_name,'')) FROM information_schema.columns "
                    "WHERE table_schema='%1' AND table_name IN ('%2','%3') AND VERSION() LIKE "
                    "'%MariaDB%' GROUP BY column_name,character_set_name "
                    "HAVING COUNT(DISTINCT collation_name)>1")
                .arg(table.section('.', 0, 0), YearlyName(table.section('.', 1), year),
                     YearlyName(table.section('.', 1), year - 1)));
    QMap<QString, QList<TTextToChange>> texts;
    for (TRowReader rows(connection, selects.join(" UNION ALL ")); rows.Next();) {
        const TRowView row = rows.Row();
        texts[row.AsString(0)].append({row.AsString(1), row.AsString(2), row.AsString(3)});
    }
    return texts;
}

/// All else of the columns is repeated as the server itself writes it.
QString ChangeSQL(TDbConnection& connection, const QString& table,
                  const QList<TTextToChange>& texts) {
    TRowReader rows(connection, "SHOW CREATE TABLE " + table);
    const QString definition = rows.Next() ? rows.Row().AsString(1) : "";
    QStringList changes;
    for (const TTextToChange& text : texts) {
        const QString begin = QuotedName(TDialect::MySql, text.Column) + ' ' + text.Type;
        const QRegularExpression line("^ *(" + QRegularExpression::escape(begin) +
                                          "(?: CHARACTER SET \\w+)?)(?: COLLATE \\w+)?(.*?),?$",
                                      QRegularExpression::MultilineOption);
        if (const auto found = line.match(definition); found.hasMatch())
            changes.append("MODIFY " + found.captured(1) + " COLLATE " + text.Collation +
                           found.captured(2));
    }
    // NOWAIT would also be refused where the server itself is busy with any other table.
    return "SET STATEMENT lock_wait_timeout=0 FOR ALTER TABLE " + table + ' ' + changes.join(", ");
}

/// Nobody is kept from working by a refusal, but the log tells why lists of both years fail.
void UnlessRefused(const QString& tables, const std::function<void()>& change) {
    try {
        change();
    } catch (const EDatabaseError& error) {
        if (error.Kind() == EDatabaseError::TKind::ConnectionLost)
            throw;
        TOVLog::SalveazaInLog("The collations of " + tables + " stay: " + error.Message());
    }
}

} // namespace

void KeepLastYearsCollations(TDbConnection& connection, const QStringList& tables, int year,
                             const QString& lockName) {
    constexpr int patience = 10; // seconds
    if (connection.Dialect() != TDialect::MySql)
        return;
    UnlessRefused("this year's tables", [&] {
        if (TextsToChange(connection, tables, year).isEmpty())
            return;
        const TServerLock lock(connection, lockName, patience);
        const auto texts = TextsToChange(connection, tables, year);
        for (auto table = texts.begin(); table != texts.end(); ++table)
            UnlessRefused(table.key(), [&] {
                connection.Execute(ChangeSQL(connection, table.key(), table.value()));
            });
    });
}
