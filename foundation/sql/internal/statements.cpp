#include "foundation/sql/internal/statements.h"

#include "platform/base/code_pages.h"
#include "platform/data/spelling.h"

#include <QStringList>

namespace {

constexpr int LongestPostgresName = 63; ///< longer ones are cut by the server

/// Rows that are there already need a value: an empty one, as MySQL gives by itself.
TColoanaSQL WithValueForOldRows(TColoanaSQL definition, TDialect dialect) {
    if (definition.NotNull && !definition.Default && dialect != TDialect::MySql &&
        !IsDateTimeKind(definition.Kind) && definition.Kind != TFieldKind::AutoIncrement)
        definition.Default = IsNumberKind(definition.Kind) ? "0" : "";
    return definition;
}

/// Each character becomes its byte in the code page of 8-bit texts, or "?". PostgreSQL's own code
/// pages refuse the bytes that stand for no letter, which enciphered texts have.
QString BytesOfTextSQL(const QString& column) {
    constexpr char16_t lastOfCodePage = 0x2122; // ™
    QString letters, bytes;
    for (char16_t letter = 0x80; letter <= lastOfCodePage; ++letter) {
        const QByteArray byte = EncodeText(QStringView(&letter, 1), InstalledCodePage);
        if (byte == "?")
            continue;
        letters += QChar(letter);
        bytes += QChar::fromLatin1(byte.front());
    }
    return QString("convert_to(regexp_replace(translate(%1, '%2', '%3'), '[^\\u0001-\\u00ff]', "
                   "'?', 'g'), 'LATIN1')")
        .arg(column, letters, bytes);
}

/// PostgreSQL turns texts into other kinds only when told how.
QString HowToConvert(const TFieldDef& present, const QString& type) {
    if (!IsTextKind(present.Kind) || type.startsWith("VARCHAR") || type == "TEXT")
        return {};
    const QString column = QuotedName(TDialect::PostgreSql, present.Name);
    if (type == "BYTEA")
        return " USING " + BytesOfTextSQL(column);
    return " USING CAST(NULLIF(TRIM(" + column + "), '') AS " + type + ')';
}

QString ChangeOnPostgres(const QString& table, const TFieldDef& present,
                         const TColoanaSQL& definition) {
    const QString type = TipColoanaSQL(TDialect::PostgreSql, definition.Kind, definition.Size);
    QStringList changes{"DROP DEFAULT", "SET DATA TYPE " + type + HowToConvert(present, type),
                        definition.NotNull ? "SET NOT NULL" : "DROP NOT NULL"};
    if (definition.Default)
        changes.append("SET DEFAULT " + Quoted(*definition.Default));
    const QString alter = "ALTER COLUMN " + QuotedName(TDialect::PostgreSql, present.Name) + ' ';
    return "ALTER TABLE " + table + ' ' + alter + changes.join(", " + alter);
}

} // namespace

QString Quoted(const QString& text) {
    return '\'' + QString(text).replace('\'', "''") + '\'';
}

QString AddColumnSQL(TDialect dialect, const QString& table, const QString& column,
                     const TColoanaSQL& definition) {
    QString sql = "ALTER TABLE " + table + " ADD " + QuotedName(dialect, column) + ' ' +
                  DefinitieColoanaSQL(dialect, WithValueForOldRows(definition, dialect));
    if (dialect == TDialect::MySql && definition.Kind == TFieldKind::AutoIncrement)
        sql += ", ADD KEY " + column + " (" + column + ')'; // it must have one at once
    return sql;
}

QString ChangeColumnSQL(TDialect dialect, const QString& table, const TFieldDef& present,
                        const TColoanaSQL& definition) {
    if (dialect == TDialect::PostgreSql)
        return ChangeOnPostgres(table, present, definition);
    TColoanaSQL written = definition;
    if (dialect == TDialect::SqlServer)
        written.Default.reset();
    const QString change = dialect == TDialect::SqlServer ? " ALTER COLUMN " : " MODIFY ";
    return "ALTER TABLE " + table + change + QuotedName(dialect, present.Name) + ' ' +
           DefinitieColoanaSQL(dialect, written);
}

QString AddDefaultSQL(const QString& table, const QString& column, const QString& value) {
    return "ALTER TABLE " + table + " ADD CONSTRAINT " + column + "_def DEFAULT " + Quoted(value) +
           " FOR " + column;
}

QString DropColumnSQL(TDialect dialect, const QString& table, const QString& column) {
    const QString drop = dialect == TDialect::SqlServer ? " DROP COLUMN " : " DROP ";
    return "ALTER TABLE " + table + drop + column;
}

QString IndexNameSQL(TDialect dialect, const QString& table, const QString& name) {
    if (dialect == TDialect::MySql)
        return name;
    const QString whole = BareTableName(table) + '_' + name;
    return dialect == TDialect::PostgreSql ? whole.left(LongestPostgresName) : whole;
}

QString CreateIndexSQL(TDialect dialect, const QString& table, const QString& name,
                       const QString& columns, TIndexOptions options) {
    const QString unique = options & TIndexOption::Unique ? "UNIQUE " : "";
    const QString index = IndexNameSQL(dialect, table, name);
    if (dialect != TDialect::MySql)
        return "CREATE " + unique + "INDEX " + index + " ON " + table + " (" + columns + ')';
    const QString ignore = options & TIndexOption::DiscardDuplicates ? "IGNORE " : "";
    return "ALTER " + ignore + "TABLE " + table + " ADD " + unique + "KEY " + index + " (" +
           columns + ')';
}

QString DropIndexSQL(TDialect dialect, const QString& table, const QString& name) {
    const QString index = IndexNameSQL(dialect, table, name);
    if (dialect == TDialect::MySql || dialect == TDialect::SqlServer)
        return "DROP INDEX " + index + " ON " + table;
    // An index stands in the schema of its table.
    const QString schema = TableQualifier(table);
    return "DROP INDEX " + (schema.isEmpty() ? index : schema + '.' + index);
}

QString TableQualifier(const QString& table) {
    return table.contains('.') ? table.section('.', 0, 0) : QString();
}

QString BareTableName(const QString& table) {
    return table.section('.', -1);
}
