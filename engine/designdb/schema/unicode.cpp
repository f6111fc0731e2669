/*
 * Turns the texts of an older design database on a server into Unicode ones. Columns listed by
 * name get their long types first. Then the limited texts are looked up in the server's own
 * catalogue and widened table by table, except on PostgreSQL. A mark in SetariDateLoc, set after
 * the last table, makes later calls return at once.
 */
#include "engine/core/engine_base.h"
#include "engine/designdb/database.h"
#include "engine/designdb/schema/old_versions.h"
#include "engine/designdb/schema/upgrade.h"
#include "engine/designdb/statements.h"
#include "foundation/data/structure.h"
#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"

namespace {

/// MariaDB tells a default as it stands in a statement, MySQL bare.
std::optional<QString> DefaultOf(const QVariant& told) {
    const QString text = told.toString();
    // The bare word NULL means no default, while a quoted empty text is a default.
    if (told.isNull() || text == "NULL")
        return {};
    // With quotes, 'it''s' comes out as it's; a bare abc stays abc.
    if (text.size() >= 2 && text.startsWith('\'') && text.endsWith('\''))
        return text.mid(1, text.size() - 2).replace("''", "'");
    return text;
}

/// The table's texts of a limited length, as they are to be in Unicode.
std::vector<TColumnDef> WideColumns(TDateLoc& db, const QString& table) {
    const bool isMySql = db.Dialect() == TDialect::MySql;
    // SQL Server tells -1 as the length of a varchar(max), so the length test leaves it out. Its
    // nvarchar columns, wide already, are not among the types asked for.
    TRowReader rows(db.ucDL,
                    QString("SELECT column_name, character_maximum_length, is_nullable, "
                            "column_default FROM information_schema.columns WHERE data_type IN "
                            "('char', 'varchar') AND character_maximum_length > 1 AND "
                            "table_name=:1 AND table_schema=") +
                        (isMySql ? "DATABASE()" : "SCHEMA_NAME()"),
                    {table});
    std::vector<TColumnDef> columns;
    while (rows.Next()) {
        const TRowView row = rows.Row();
        TColumnType type = column::WideText(int(row.AsInt64(1)));
        // MySQL drops whatever the new definition of a changed column doesn't repeat, so
        // nullability and default are carried over.
        type.Definition.NotNull = row.AsString(2) == "NO";
        if (isMySql) // SQL Server keeps defaults apart from their columns
            type.Definition.Default = DefaultOf(row.Value(3));
        columns.push_back({row.AsString(0), type});
    }
    return columns;
}

void WidenTexts(TDateLoc& db, const QString& table) {
    const QStringList ofCodes{"CampuriSupOfCom", "CodComandaUnic", "CodCicluProd", "CodUnicOferta"};
    if (!IsIdentifier(table) || ofCodes.contains(table, Qt::CaseInsensitive))
        return;
    const bool isMovements = table.startsWith("Miscari", Qt::CaseInsensitive);
    for (const TColumnDef& wide : WideColumns(db, table)) {
        if (!IsIdentifier(wide.Name) || CampExclusDeLaUnicode(wide.Name) ||
            (isMovements && QStringList{"Tip", "ID"}.contains(wide.Name, Qt::CaseInsensitive)))
            continue;
        // Each column has a try of its own: one that the server refuses is logged, and the next
        // still gets its turn.
        try {
            ModificaColoanaTabel(db.ucDL, table, wide.Name, wide.Type.Definition);
        } catch (const EDatabaseError& error) {
            LogUnlessConnectionLost(db.FOVEng, error);
        }
    }
}

/// Columns without a limit, and the enciphered ones, which are no texts at all.
void RetypeLongColumns(TDateLoc& db) {
    const std::pair<QString, QStringList> columnsOfTables[] = {
        {"UsersList", {"Password", "Rights"}},
        {"Comenzi", {"DocumenteListate"}},
        {"SetariMasini",
         {"Grupe", "OVTarkon_GrupeAcc", "LocSalvareCNC", "LocSalvareCNC_Sudura",
          "CentruP_LocSalvareCNC", "CentruP_LocSalvareCNC2", "CentruPFero_LocSalvareCNC",
          "OVTarkon_Documente"}},
        {"Logo", {"Subsol", "Subsol2"}},
    };
    for (const auto& [table, columns] : columnsOfTables) {
        const TFieldDefs present = db.ucDL.Columns(table);
        // Long enough for whatever they hold now.
        const TColumnType type =
            table == "UsersList" ? column::Blob(10485760) : column::WideMemo(10485760);
        // A name that the table lacks has a negative index and is passed over, as is a column
        // whose kind is no text.
        for (const QString& name : columns)
            if (const int index = present.IndexOf(name);
                index >= 0 && IsTextKind(present[index].Kind))
                ModificaColoanaTabel(db.ucDL, table, name, type.Definition);
    }
}

} // namespace

void ConvertesteLaUnicode(TDateLoc& db) {
    if (db.IsSqlite() || !db.TableExists("SetariDateLoc") ||
        StoredMark(db, "Unicode", "TransformareOK", "ValBool").toString() == "X")
        return;
    db.FOVEng.AfiseazaMesajStare(db.FOVEng.RS().rsSeActualizeazaDateleLocale);
    // Must come before the limited texts: once Password and Rights are blobs, WideColumns, which
    // asks for char and varchar, no longer finds them, and their bytes aren't converted as if they
    // were letters.
    RetypeLongColumns(db);
    if (db.Dialect() != TDialect::PostgreSql) // there a whole database has one character set
        for (const QString& table : db.ucDL.TableNames())
            WidenTexts(db, table);
    // Stands last, so that a conversion ended by an exception is begun again at the next start.
    StoreMark(db, "Unicode", "TransformareOK", "ValBool", "X");
}
