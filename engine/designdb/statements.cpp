/*
 * Builds the statements and queries that read and write rows, keeping values apart from the SQL
 * text. Names can't be bound, so table names given by callers are checked as identifiers before
 * they are joined in. TTableRows passes each written value through Fitted, which suits it to its
 * column, and through Place, which numbers it or puts an expression in its stead. The functions at
 * the end do the same work on open queries and datasets.
 */
#include "engine/designdb/statements.h"

#include "engine/designdb/database.h"
#include "foundation/sql/text.h"
#include "platform/data/servers/server_values.h"
#include "platform/data/spelling.h"

#include <QRegularExpression>
#include <QScopeGuard>

namespace {

bool MustStayWhole(const QString& column) {
    // Three alternatives: names that begin with one of the first group, names that end in _Cod,
    // and the last group as whole names. CodClient stays whole, while CodPostal is exempted by the
    // lookahead and may be cut.
    static const QRegularExpression whole("^(ID|Cod(?!Postal|uri)|SubPozitie|GrupaCentraliz)|_Cod$|"
                                          "^(CIF|NrRegCom|CaleFisier|Elemente|"
                                          "DeschisDe)$",
                                          QRegularExpression::CaseInsensitiveOption);
    return whole.match(column).hasMatch();
}

bool StandsForNull(const QVariant& value) {
    switch (value.typeId()) {
    case QMetaType::QByteArray:
        return value.toByteArray().isEmpty();
    case QMetaType::Double:
        return value.isNull() || !std::isfinite(value.toDouble());
    case QMetaType::QDate:
    case QMetaType::QDateTime:
        // An invalid date has the year 0 and so counts as null too. The last day of 1900 is null,
        // the first of 1901 is kept.
        return value.toDate().year() <= 1900;
    default:
        return value.isNull();
    }
}

void PostValues(TDataSet& rows, const TRowValues& values) {
    // The caller has already begun an append or edit. If a field is missing or a value or the post
    // is refused, the guard cancels it, so the dataset isn't left halfway in a change.
    auto undo = qScopeGuard([&rows] { rows.Cancel(); });
    for (const TColumnValue& value : values)
        rows.FieldByName(value.Column).SetValue(value.Value);
    rows.Post();
    undo.dismiss();
}

// Begins at FROM, so that callers can put SELECT or DELETE in front; the key's value belongs to
// :1.
QString RowsWithKeySQL(const QString& table, const TColumnValue& key) {
    return "FROM " + CheckedName(table) + " WHERE " + key.Column + "=:1";
}

} // namespace

TRowValues Completed(TRowValues values, const TRowValues& others) {
    for (const TColumnValue& other : others) {
        const auto isIts = [&](const TColumnValue& own) {
            return TSameName()(own.Column, other.Column);
        };
        // Looks also through what was appended before, so of two equal columns in others the first
        // one counts.
        if (std::ranges::none_of(values, isIts))
            values.append(other);
    }
    return values;
}

TColumnValue ServerNow(TDialect dialect, const QString& column) {
    // An expression without "%1" makes Place bind nothing, so the value stays empty.
    return {column, {}, SQL_NOW(dialect)};
}

TColumnValue Appended(TDialect dialect, const QString& column, const QString& text) {
    // Without COALESCE a column that is null would stay null in servers where joining a text to
    // null gives null.
    return {column, text, ConcatSQL("COALESCE(" + column + ", '')", "%1", dialect)};
}

TTableRows::TTableRows(TDateLoc& db, const QString& table)
    : TTableRows(db.Dialect(), CheckedName(table), db.Columns(table)) {}

QVariant TTableRows::Fitted(const TColumnValue& value) const {
    const int index = FColumns.IndexOf(value.Column);
    if (index < 0)
        return value.Value; // the server will tell
    const TFieldDef& column = FColumns[index];
    // Asked before the type, so that an empty date or byte array becomes a null of the column's
    // own kind.
    if (StandsForNull(value.Value))
        return NullOf(column.Kind);
    if (value.Value.typeId() != QMetaType::QString)
        return value.Value;

    QString text = value.Value.toString();
    // A size of 0 or less means no limit. A null QString becomes an empty one, so that it isn't
    // bound as NULL.
    if (!IsTextKind(column.Kind) || column.Size <= 0 || text.size() <= column.Size)
        return text.isNull() ? QString("") : text;
    if (MustStayWhole(column.Name))
        throw EDatabaseError(QString("\"%1\" is longer than the %2 characters of %3.%4")
                                 .arg(text, QString::number(column.Size), FTable, column.Name));
    text.truncate(column.Size);
    // QString counts UTF-16 units, and an emoji takes two. Cut to 5, "abcd" with an emoji would
    // end in half a character, so that half goes too and "abcd" is left.
    if (text.back().isHighSurrogate())
        text.chop(1);
    return text;
}

QString TTableRows::Place(const TColumnValue& value, QVariantList& bound) const {
    if (!value.Expression.isEmpty() && !value.Expression.contains("%1"))
        return value.Expression;
    bound.append(Fitted(value));
    // The number is the size of the list after appending, so it counts bound values, not columns.
    // ServerNow, Obs and Nume in SQL Server become GETDATE(), :1 and :2.
    const QString place = ':' + QString::number(bound.size());
    return value.Expression.isEmpty() ? place : value.Expression.arg(place);
}

TBoundSQL TTableRows::Insert(const TRowValues& values) const {
    QStringList columns, places;
    QVariantList bound;
    for (const TColumnValue& value : values) {
        columns.append(QuotedName(FDialect, value.Column));
        places.append(Place(value, bound));
    }
    return {"INSERT INTO " + FTable + " (" + columns.join(", ") + ") VALUES (" + places.join(", ") +
                ')',
            bound};
}

TBoundSQL TTableRows::InsertNumbered(const TColumnValue& number, const TRowValues& values) const {
    TBoundSQL insert = Insert(TRowValues{number} + values);
    // SQL Server refuses a given number in an identity column unless this is on, and allows it for
    // one table at a time in a session, so it is switched off again.
    if (FDialect == TDialect::SqlServer)
        insert.SQL = QString("SET IDENTITY_INSERT %1 ON; %2; SET IDENTITY_INSERT %1 OFF")
                         .arg(FTable, insert.SQL);
    // A given number doesn't move PostgreSQL's sequence. With the sequence at 5 and the number 9,
    // nextval gives 6, which is less, so setval makes 10 the next one. With the number 3 nothing
    // is set, and 6 is merely left out. The column is in lower case because pg_get_serial_sequence
    // doesn't fold it.
    if (FDialect == TDialect::PostgreSql) // The others count on from the highest number.
        insert.SQL = QString("WITH added AS (%1 RETURNING %2) SELECT setval(%3, %2) FROM added "
                             "WHERE nextval(%3) < %2")
                         .arg(insert.SQL, number.Column,
                              QString("pg_get_serial_sequence('%1', '%2')")
                                  .arg(FTable, number.Column.toLower()));
    return insert;
}

TBoundSQL TTableRows::Update(const TRowValues& values, const TColumnValue& key,
                             const QString& condition) const {
    QStringList changes;
    QVariantList bound;
    for (const TColumnValue& value : values)
        changes.append(QuotedName(FDialect, value.Column) + '=' + Place(value, bound));
    // The key comes after the values: with two bound ones it is :3. It is bound as given, not
    // through Fitted, which could turn it into a null that "=" never matches.
    bound.append(key.Value);
    const QString hasKey = key.Column + "=:" + QString::number(bound.size());
    return {"UPDATE " + FTable + " SET " + changes.join(", ") + " WHERE " +
                CombinaConditiiAND(hasKey, condition),
            bound};
}

void TTableRows::InsertAll(TDbConnection& connection, const std::vector<TRowValues>& rows) const {
    if (rows.empty())
        return;
    std::vector<QVariantList> bound;
    for (const TRowValues& row : rows) {
        QVariantList& values = bound.emplace_back();
        for (const TColumnValue& value : row)
            values.append(Fitted(value));
    }
    // The first row alone gives the statement, and the others are bound by position, so columns
    // must also have the same order. Each value is bound, so rows must not hold expressions
    // without "%1", such as that of ServerNow. A key that is too long raises its error before
    // anything is sent.
    connection.ExecuteMany(Insert(rows.front()).SQL, bound);
}

bool IsIdentifier(const QString& name) {
    // Ends in \z because $ would also accept a line break after the name. Oferte_2024 passes;
    // 2024_Oferte and an empty name don't.
    static const QRegularExpression identifier("^[\\p{L}_][\\p{L}0-9_]*\\z");
    return identifier.match(name).hasMatch();
}

const QString& CheckedName(const QString& name) {
    if (!IsIdentifier(name))
        throw EDatabaseError(QString("\"%1\" can't be the name of a table or column").arg(name));
    // Answers the caller's own string by reference, so the result must not outlive the argument.
    return name;
}

QString SQL_NOW(TDialect dialect) {
    if (dialect == TDialect::Sqlite) // as every other time in its file
        return "DATETIME('now', 'localtime')";
    return dialect == TDialect::SqlServer ? "GETDATE()" : "NOW()";
}

QString DateAsTextSQL(TDialect dialect, const QString& column) {
    switch (dialect) {
    case TDialect::MySql:
        // 19 characters hold "2024-03-05 14:07:09" and cut off fractions of a second; style 120
        // gives SQL Server the same form.
        return "CAST(" + column + " AS CHAR(19))";
    case TDialect::SqlServer:
        return "CONVERT(CHAR(19), " + column + ", 120)";
    case TDialect::PostgreSql:
        return "CAST(" + column + " AS VARCHAR(19))";
    case TDialect::Sqlite:
        break;
    }
    return "DATETIME(" + column + ')';
}

QString SQL_LENGTH(TDialect dialect, const QString& value) {
    // DATALENGTH counts bytes, so an nvarchar letter counts at least 2, where PostgreSQL's LENGTH
    // counts characters of a text. Compare the result with 0 rather than with a number of letters.
    return (dialect == TDialect::SqlServer ? "COALESCE(DATALENGTH(" : "COALESCE(LENGTH(") + value +
           "),0)";
}

void SelectWholeTable(TQuery& query, const QString& table, const QString& keyFields) {
    query.SetSQL("SELECT * FROM " + CheckedName(table));
    query.SetUpdateTable(table, keyFields);
}

bool OpenQuery(TQuery& query, const QString& sql, const QVariantList& values) {
    query.SetSQL(sql);
    for (qsizetype i = 0; i < values.size(); ++i)
        query.SetParam(QString::number(i + 1), values[i]);
    query.Open();
    return !query.IsEmpty();
}

bool OpenRow(TQuery& query, const QString& table, const TColumnValue& key) {
    return OpenQuery(query, "SELECT * " + RowsWithKeySQL(table, key), {key.Value});
}

bool RowExists(TDbConnection& connection, const QString& table, const TColumnValue& key) {
    return connection.QueryValue("SELECT COUNT(*) " + RowsWithKeySQL(table, key), {key.Value})
               .toInt() > 0;
}

int DeleteRows(TDbConnection& connection, const QString& table, const TColumnValue& key) {
    return connection.Execute("DELETE " + RowsWithKeySQL(table, key), {key.Value});
}

void AppendRow(TDataSet& rows, const TRowValues& values) {
    rows.Append();
    PostValues(rows, values);
}

void ChangeRow(TDataSet& rows, const TRowValues& values) {
    rows.Edit();
    PostValues(rows, values);
}
