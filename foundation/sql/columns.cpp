#include "foundation/sql/internal/change_table.h"
#include "foundation/sql/schema.h"

#include <QStringList>

namespace {

QString Quoted(const QString& text) {
    return '\'' + QString(text).replace('\'', "''") + '\'';
}

QStringList SplitNames(QString names) {
    QStringList result;
    for (const QString& name : names.replace(';', ',').split(',', Qt::SkipEmptyParts))
        result.append(name.trimmed());
    return result;
}

/// Rows that are there already need a value: an empty one, as MySQL gives by itself.
TColoanaSQL WithValueForOldRows(TColoanaSQL definition, TDialect dialect) {
    if (definition.NotNull && !definition.Default && dialect != TDialect::MySql &&
        !IsDateTimeKind(definition.Kind) && definition.Kind != TFieldKind::AutoIncrement)
        definition.Default = IsNumberKind(definition.Kind) ? "0" : "";
    return definition;
}

/// The type as far as a server's description of a column tells it: neither 8-bit from wide text,
/// nor a flag from a text of one character.
QString ComparableType(TDialect dialect, TFieldKind kind, int size) {
    switch (kind) {
    case TFieldKind::Boolean:
        return TipColoanaSQL(dialect, TFieldKind::WideString, 1);
    case TFieldKind::String:
    case TFieldKind::FixedString:
        return TipColoanaSQL(dialect, TFieldKind::WideString, size);
    case TFieldKind::Memo:
        return TipColoanaSQL(dialect, TFieldKind::WideMemo, size);
    case TFieldKind::AutoIncrement:
        return TipColoanaSQL(dialect, TFieldKind::Int64);
    case TFieldKind::Bytes:
    case TFieldKind::VarBytes:
    case TFieldKind::Blob:
    case TFieldKind::Graphic:
        return TipColoanaSQL(dialect, TFieldKind::Blob);
    default:
        return TipColoanaSQL(dialect, kind, size);
    }
}

/// PostgreSQL turns texts into other kinds only when told how.
QString HowToConvert(const TFieldDef& present, const QString& type) {
    if (!IsTextKind(present.Kind) || type.startsWith("VARCHAR") || type == "TEXT")
        return {};
    if (type == "BYTEA")
        return " USING convert_to(" + present.Name + ", 'UTF8')";
    return " USING CAST(NULLIF(TRIM(" + present.Name + "), '') AS " + type + ')';
}

void ChangeOnPostgres(TDbConnection& connection, const QString& table, const TFieldDef& present,
                      const TColoanaSQL& definition) {
    const QString alter = "ALTER COLUMN " + present.Name + ' ';
    const QString type = TipColoanaSQL(TDialect::PostgreSql, definition.Kind, definition.Size);
    QStringList changes{"DROP DEFAULT", "SET DATA TYPE " + type + HowToConvert(present, type),
                        definition.NotNull ? "SET NOT NULL" : "DROP NOT NULL"};
    if (definition.Default)
        changes.append("SET DEFAULT " + Quoted(*definition.Default));
    connection.Execute("ALTER TABLE " + table + ' ' + alter + changes.join(", " + alter));
}

void ChangeOnSqlServer(TDbConnection& connection, const QString& table, const QString& column,
                       TColoanaSQL definition) {
    const std::optional<QString> value = std::exchange(definition.Default, std::nullopt);
    connection.Execute("ALTER TABLE " + table + " ALTER COLUMN " + column + ' ' +
                       DefinitieColoanaSQL(TDialect::SqlServer, definition));
    if (!value)
        return;
    try {
        connection.Execute("ALTER TABLE " + table + " ADD CONSTRAINT " + column + "_def DEFAULT " +
                           Quoted(*value) + " FOR " + column);
    } catch (const EDatabaseError& error) {
        // The column has its default from before.
        if (error.Kind() == EDatabaseError::TKind::ConnectionLost)
            throw;
    }
}

/// The last number that SQLite has given in a table goes over to its copy, so that none is given
/// twice.
void CopySequence(TDbConnection& connection, const QString& from, const QString& to) {
    if (connection.QueryValue("SELECT 1 FROM sqlite_master WHERE name='sqlite_sequence'").isNull())
        return;
    connection.Execute("DELETE FROM sqlite_sequence WHERE name=:1", {to});
    connection.Execute("INSERT INTO sqlite_sequence (name, seq) SELECT :1, seq FROM "
                       "sqlite_sequence WHERE name=:2 COLLATE NOCASE",
                       {to, from});
}

/// SQLite can't change a column: the table is written anew and takes over the rows.
void Rebuild(TDbConnection& connection, const QString& table, const TRecreareTabelSQL& recreate) {
    if (!recreate)
        throw EDatabaseError("ModifyFieldOnlyToSQL for SQLite table \"" + table + '"');
    TTransaction transaction(connection);
    const QString copy = table + "_temp";
    connection.Execute("DROP TABLE IF EXISTS " + copy);
    recreate(copy, mctsqlCampuri);
    const TFieldDefs present = connection.Columns(table);
    QStringList shared;
    for (const TFieldDef& column : connection.Columns(copy)) {
        if (present.IndexOf(column.Name) >= 0)
            shared.append(column.Name);
    }
    const QString names = shared.join(',');
    connection.Execute("INSERT INTO " + copy + " (" + names + ") SELECT " + names + " FROM " +
                       table);
    CopySequence(connection, table, copy);
    connection.Execute("DROP TABLE " + table);
    connection.Execute("ALTER TABLE " + copy + " RENAME TO " + table);
    recreate(table, mctsqlIndex);
    transaction.Commit();
}

} // namespace

bool AdaugaColoanaTabel(TDbConnection& connection, const QString& table, const TFieldDefs& present,
                        const QString& columns, const TColoanaSQL& definition,
                        const QVariant& fill) {
    const QStringList names = SplitNames(columns);
    if (names.isEmpty() || present.IndexOf(names[0]) >= 0)
        return false;
    const TDialect dialect = connection.Dialect();
    const bool isCounter = definition.Kind == TFieldKind::AutoIncrement;
    for (const QString& name : names) {
        QString sql = "ALTER TABLE " + table + " ADD " + name + ' ' +
                      DefinitieColoanaSQL(dialect, WithValueForOldRows(definition, dialect));
        if (isCounter && dialect == TDialect::MySql)
            sql += ", ADD KEY " + name + " (" + name + ')';
        ChangeTable(connection, sql, [&] { return connection.Columns(table).IndexOf(name) >= 0; });
        if (isCounter && dialect != TDialect::MySql)
            CreazaIndex(connection, table, name, name);
        if (fill.isValid())
            connection.Execute("UPDATE " + table + " SET " + name + "=:1", {fill});
    }
    return true;
}

bool ModificaColoanaTabel(TDbConnection& connection, const QString& table,
                          const TFieldDefs& present, const QString& column,
                          const TColoanaSQL& definition, const TRecreareTabelSQL& recreate) {
    const int index = present.IndexOf(column);
    const TDialect dialect = connection.Dialect();
    if (index < 0 || ComparableType(dialect, present[index].Kind, present[index].Size) ==
                         ComparableType(dialect, definition.Kind, definition.Size))
        return false;
    return ModificaColoanaTabel(connection, table, column, definition, recreate);
}

bool ModificaColoanaTabel(TDbConnection& connection, const QString& table, const QString& column,
                          const TColoanaSQL& definition, const TRecreareTabelSQL& recreate) {
    switch (connection.Dialect()) {
    case TDialect::MySql:
        connection.Execute("ALTER TABLE " + table + " MODIFY " + column + ' ' +
                           DefinitieColoanaSQL(TDialect::MySql, definition));
        break;
    case TDialect::SqlServer:
        ChangeOnSqlServer(connection, table, column, definition);
        break;
    case TDialect::PostgreSql: {
        const TFieldDefs present = connection.Columns(table);
        const int index = present.IndexOf(column);
        if (index < 0)
            throw EDatabaseError(QString("Table %1 has no column %2").arg(table, column));
        ChangeOnPostgres(connection, table, present[index], definition);
        break;
    }
    case TDialect::Sqlite:
        Rebuild(connection, table, recreate);
        break;
    }
    return true;
}

bool StergeColoanaTabel(TDbConnection& connection, const QString& table, const TFieldDefs& present,
                        const QString& column, const TRecreareTabelSQL& recreate) {
    if (present.IndexOf(column) < 0)
        return false;
    if (connection.Dialect() == TDialect::Sqlite) {
        Rebuild(connection, table, recreate);
        return true;
    }
    const QString drop = connection.Dialect() == TDialect::SqlServer ? " DROP COLUMN " : " DROP ";
    ChangeTable(connection, "ALTER TABLE " + table + drop + column,
                [&] { return connection.Columns(table).IndexOf(column) < 0; });
    return true;
}
