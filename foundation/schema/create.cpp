#include "foundation/schema/table.h"
#include "platform/data/spelling.h"

#include <algorithm>

namespace {

bool IsCounter(const TColumnDef& column) {
    return column.Type.Definition.Kind == TFieldKind::AutoIncrement;
}

const TColumnDef* FindCounter(const TTableDef& table) {
    const auto found = std::find_if(table.Columns.begin(), table.Columns.end(), IsCounter);
    return found == table.Columns.end() ? nullptr : &*found;
}

bool IsIndexOf(const TIndexDef& index, const TColumnDef* column) {
    return column && index.Columns == column->Name;
}

/// MySQL takes indexes into the statement that makes the table, and a counter's has to be there.
QString MySqlKeys(const TTableDef& table, TModCreareTabelSQL mode) {
    const TColumnDef* counter = FindCounter(table);
    QString keys;
    for (const TIndexDef& index : table.Indexes)
        if (mode == mctsqlComplet || IsIndexOf(index, counter))
            keys += QString(",\n%1 %2 (%3)")
                        .arg(index.Unique ? "UNIQUE KEY" : "KEY", index.Name, index.Columns);
    return keys;
}

void CreateIndexes(TDbConnection& connection, const TTableDef& table) {
    const TColumnDef* counter = FindCounter(table);
    for (const TIndexDef& index : table.Indexes) {
        if (connection.Dialect() == TDialect::Sqlite && IsIndexOf(index, counter))
            continue; // it is the table's primary key
        try {
            CreazaIndex(connection, table.Name, index.Name, index.Columns,
                        index.Unique ? TIndexOption::Unique : TIndexOptions());
        } catch (const EDatabaseError& error) {
            // Rows of an older table that aren't unique stay, and are found as fast.
            if (!index.Unique || error.Kind() != EDatabaseError::TKind::KeyViolation)
                throw;
            CreazaIndex(connection, table.Name, index.Name, index.Columns);
        }
    }
}

void AddFirstRows(TDbConnection& connection, const TTableDef& table) {
    if (table.FirstRows.isEmpty())
        return;
    const QString hasRows =
        QString("SELECT CASE WHEN EXISTS (SELECT 1 FROM %1) THEN 1 ELSE 0 END").arg(table.Name);
    if (connection.QueryValue(hasRows).toInt() != 0)
        return;
    for (const QString& row : table.FirstRows)
        connection.Execute("INSERT INTO " + table.Name + ' ' + row);
}

/// On PostgreSQL a table belongs to whoever makes it, such as an administrator whose program is the
/// first of a new year. The others may be refused there, so it goes to the owner of its schema.
void GiveToOwnerOfSchema(TDbConnection& connection, const QString& table) {
    if (connection.Dialect() != TDialect::PostgreSql)
        return;
    // A new database's "public" belongs to a role that stands for the database's owner.
    const QVariant owner =
        connection.QueryValue("SELECT quote_ident(rolname) FROM pg_class "
                              "JOIN pg_namespace ON pg_namespace.oid=relnamespace "
                              "JOIN pg_database ON datname=current_database() "
                              "JOIN pg_roles ON pg_roles.oid=CASE pg_get_userbyid(nspowner) "
                              "WHEN 'pg_database_owner' THEN datdba ELSE nspowner END "
                              "WHERE pg_class.oid=to_regclass(:1) AND relowner<>pg_roles.oid AND "
                              "pg_has_role(pg_roles.oid, 'USAGE')",
                              {table});
    if (owner.isValid())
        connection.Execute("ALTER TABLE " + table + " OWNER TO " + owner.toString());
}

bool IsTooShort(const TFieldDef& present, const TColoanaSQL& wanted) {
    return IsTextKind(present.Kind) && !IsBlobKind(present.Kind) && present.Size > 0 &&
           IsTextKind(wanted.Kind) && present.Size < wanted.Size;
}

/// Older columns may hold nulls where the description wants none.
void FillNulls(TDbConnection& connection, const QString& table, const TFieldDefs& present,
               const TColumnDef& column) {
    const TColoanaSQL& definition = column.Type.Definition;
    if (!definition.NotNull || present.IndexOf(column.Name) < 0)
        return;
    const QString value = definition.Default.value_or(IsNumberKind(definition.Kind) ? "0" : "");
    connection.Execute(QString("UPDATE %1 SET %2 = :1 WHERE %2 IS NULL").arg(table, column.Name),
                       {value});
}

void Widen(TDbConnection& connection, const QString& table, const TFieldDefs& present,
           const TColumnDef& column) {
    constexpr int bytesOfLetter = 3; // by which a memo is limited
    FillNulls(connection, table, present, column);
    TColoanaSQL wanted = column.Type.Definition;
    const TFieldDef& now = present[present.IndexOf(column.Name)];
    if (now.Kind == TFieldKind::WideString && !IsBlobKind(wanted.Kind))
        wanted.Kind = now.Kind; // what it holds may need it
    wanted.Size = std::max(wanted.Size, IsBlobKind(now.Kind) ? now.Size * bytesOfLetter : now.Size);
    ModificaColoanaTabel(connection, table, column.Name, wanted);
}

/// The description with the columns that the table has besides, such as an installation's own, and
/// with the lengths of the texts that are longer there.
TTableDef WithOtherColumns(TTableDef table, const TFieldDefs& present) {
    TFieldDefs described;
    for (TColumnDef& column : table.Columns) {
        TColoanaSQL& wanted = column.Type.Definition;
        described.Add(column.Name, wanted.Kind);
        const int index = present.IndexOf(column.Name);
        if (index < 0 || !IsTextKind(wanted.Kind) || !IsTextKind(present[index].Kind))
            continue;
        if (IsBlobKind(present[index].Kind))
            wanted.Kind = present[index].Kind;
        wanted.Size = std::max(wanted.Size, present[index].Size);
    }
    for (const TFieldDef& field : present)
        if (described.IndexOf(field.Name) < 0)
            table.Add({{QuotedName(TDialect::Sqlite, field.Name),
                        {{.Kind = field.Kind, .Size = field.Size}, {}, {}}}});
    return table;
}

/// A column that is there passes for filled: it comes with its values or not at all. MySQL can't
/// undo a change of a table, so there it gets its name last.
void AddColumn(TDbConnection& connection, const QString& table, const TFieldDefs& present,
               const TColumnDef& column) {
    const auto& [definition, fill, expression] = column.Type;
    if (!fill.isValid() && expression.isEmpty()) {
        AdaugaColoanaTabel(connection, table, present, column.Name, definition);
        return;
    }
    const TDialect dialect = connection.Dialect();
    const bool isMySql = dialect == TDialect::MySql;
    std::optional<TTransaction> transaction;
    if (!isMySql)
        transaction.emplace(connection);
    const QString name = isMySql ? "unfilled_" + column.Name : column.Name;
    AdaugaColoanaTabel(connection, table, present, name, definition);
    const QString update = "UPDATE " + table + " SET " + QuotedName(dialect, name) + '=';
    if (expression.isEmpty())
        connection.Execute(update + ":1", {fill});
    else
        connection.Execute(update + expression);
    if (isMySql) {
        KeepCollations(connection, table); // it may stem from an upgrade that was broken off
        connection.Execute(QString("ALTER TABLE %1 CHANGE %2 %3 %4")
                               .arg(table, QuotedName(dialect, name),
                                    QuotedName(dialect, column.Name),
                                    DefinitieColoanaSQL(dialect, definition)));
    } else {
        transaction->Commit();
    }
}

/// SQLite can neither add a counter nor widen a column: its table is written anew and takes over
/// the rows.
void RebuildOnSqlite(TDbConnection& connection, const TTableDef& table, const TFieldDefs& present,
                     const TColumnDef& changed) {
    for (const TColumnDef& column : table.Columns)
        FillNulls(connection, table.Name, present, column);
    const TTableDef whole = WithOtherColumns(table, present);
    ModificaColoanaTabel(connection, table.Name, changed.Name, changed.Type.Definition,
                         [&](const QString& name, TModCreareTabelSQL mode) {
                             CreateTable(connection, whole.Named(name), mode);
                         });
}

void CompleteColumns(TDbConnection& connection, const TTableDef& table, const TFieldDefs& present) {
    const bool isSqlite = connection.Dialect() == TDialect::Sqlite;
    const QStringList narrow = ColoaneDe8Biti(connection, table.Name);
    const auto lacksLetters = [&](const TColumnDef& column) {
        const TFieldKind kind = column.Type.Definition.Kind;
        return (kind == TFieldKind::WideString || kind == TFieldKind::WideMemo) &&
               narrow.contains(column.Name, Qt::CaseInsensitive);
    };
    const TColumnDef* rebuildFor = nullptr; // after the other columns have come with their values
    for (const TColumnDef& column : table.Columns) {
        const int index = present.IndexOf(column.Name);
        if (index < 0 && isSqlite && IsCounter(column)) {
            rebuildFor = &column;
        } else if (index < 0) {
            AddColumn(connection, table.Name, present, column);
        } else if (IsTooShort(present[index], column.Type.Definition) || lacksLetters(column)) {
            if (isSqlite)
                rebuildFor = &column;
            else
                Widen(connection, table.Name, present, column);
        }
    }
    if (rebuildFor)
        RebuildOnSqlite(connection, table, present, *rebuildFor);
}

} // namespace

QString CreateTableSQL(TDialect dialect, const TTableDef& table, TModCreareTabelSQL mode,
                       const QString& mySqlEngine) {
    QStringList columns;
    for (const TColumnDef& column : table.Columns)
        columns.append(column.Name + ' ' + DefinitieColoanaSQL(dialect, column.Type.Definition));
    QString sql = "CREATE TABLE " + table.Name + " (\n" + columns.join(",\n");
    if (dialect == TDialect::MySql)
        return sql + MySqlKeys(table, mode) + "\n) ENGINE=" + mySqlEngine;
    return sql + "\n)";
}

void CreateTable(TDbConnection& connection, const TTableDef& table, TModCreareTabelSQL mode,
                 const QString& mySqlEngine) {
    // A table that is broken off half-made would pass for whole. MySQL commits every CREATE, but
    // has the indexes in it.
    std::optional<TTransaction> transaction;
    if (connection.Dialect() != TDialect::MySql && !connection.InTransaction())
        transaction.emplace(connection);
    if (mode != mctsqlIndex) {
        KeepCollations(connection, table.Name);
        connection.Execute(CreateTableSQL(connection.Dialect(), table, mode, mySqlEngine));
        GiveToOwnerOfSchema(connection, table.Name);
    }
    if (mode != mctsqlCampuri)
        CreateIndexes(connection, table);
    if (mode == mctsqlComplet)
        AddFirstRows(connection, table);
    if (transaction)
        transaction->Commit();
}

void RetypeColumn(TDbConnection& connection, const TTableDef& table, const QString& column) {
    const auto described = std::ranges::find(table.Columns, column, &TColumnDef::Name);
    if (described == table.Columns.end())
        throw EDatabaseError(QString("Table %1 has no column %2").arg(table.Name, column));
    if (connection.Dialect() == TDialect::Sqlite)
        RebuildOnSqlite(connection, table, connection.Columns(table.Name), *described);
    else
        ModificaColoanaTabel(connection, table.Name, column, described->Type.Definition);
}

void UpgradeTable(TDbConnection& connection, const TTableDef& table, const QString& mySqlEngine) {
    TFieldDefs present = connection.Columns(table.Name);
    if (present.Count() == 0) {
        try {
            return CreateTable(connection, table, mctsqlComplet, mySqlEngine);
        } catch (const EDatabaseError&) {
            present = connection.Columns(table.Name);
            if (present.Count() == 0) // otherwise another program was faster
                throw;
        }
    }
    CompleteColumns(connection, table, present);
    CreateIndexes(connection, table);
    AddFirstRows(connection, table);
}
