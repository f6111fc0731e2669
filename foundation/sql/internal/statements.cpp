#include "foundation/sql/internal/statements.h"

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

/// PostgreSQL turns texts into other kinds only when told how.
QString HowToConvert(const TFieldDef& present, const QString& type) {
    if (!IsTextKind(present.Kind) || type.startsWith("VARCHAR") || type == "TEXT")
        return {};
    if (type == "BYTEA")
        return " USING convert_to(" + present.Name + ", 'UTF8')";
    return " USING CAST(NULLIF(TRIM(" + present.Name + "), '') AS " + type + ')';
}

QString ChangeOnPostgres(const QString& table, const TFieldDef& present,
                         const TColoanaSQL& definition) {
    const QString type = TipColoanaSQL(TDialect::PostgreSql, definition.Kind, definition.Size);
    QStringList changes{"DROP DEFAULT", "SET DATA TYPE " + type + HowToConvert(present, type),
                        definition.NotNull ? "SET NOT NULL" : "DROP NOT NULL"};
    if (definition.Default)
        changes.append("SET DEFAULT " + Quoted(*definition.Default));
    const QString alter = "ALTER COLUMN " + present.Name + ' ';
    return "ALTER TABLE " + table + ' ' + alter + changes.join(", " + alter);
}

} // namespace

QString Quoted(const QString& text) {
    return '\'' + QString(text).replace('\'', "''") + '\'';
}

QString AddColumnSQL(TDialect dialect, const QString& table, const QString& column,
                     const TColoanaSQL& definition) {
    QString sql = "ALTER TABLE " + table + " ADD " + column + ' ' +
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
    return "ALTER TABLE " + table + change + present.Name + ' ' +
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
