#include "foundation/sql/internal/statements.h"

namespace {

QString Sized(const char* type, int size) {
    return QString("%1(%2)").arg(QLatin1String(type)).arg(size);
}

/// MySQL's unlimited types come in three sizes: TEXT, MEDIUMTEXT and LONGTEXT, and blobs alike.
QString MySqlUnlimited(const char* type, int size) {
    const char* prefix = size <= 0xFFFF ? "" : size <= 0xFFFFFF ? "MEDIUM" : "LONG";
    return QLatin1String(prefix) + QLatin1String(type);
}

bool IsWide(TFieldKind kind) {
    return kind == TFieldKind::WideString || kind == TFieldKind::WideMemo;
}

QString TextType(TDialect dialect, const TColoanaSQL& column) {
    const bool memo = IsBlobKind(column.Kind);
    const int size = column.Size;
    switch (dialect) {
    case TDialect::MySql: {
        const bool fixed = !column.VariableLength || column.Kind == TFieldKind::FixedString;
        const QString type = memo || size > 255 ? MySqlUnlimited("TEXT", size)
                                                : Sized(fixed ? "CHAR" : "VARCHAR", size);
        if (column.DatabaseCharacterSet)
            return type;
        return type + " CHARACTER SET " + (IsWide(column.Kind) ? "utf8" : "latin1");
    }
    case TDialect::SqlServer:
        if (IsWide(column.Kind))
            return size > 4000 || size == 0 ? "NVARCHAR(MAX)" : Sized("NVARCHAR", size);
        return size > 8000 || size == 0 ? "VARCHAR(MAX)" : Sized("VARCHAR", size);
    case TDialect::PostgreSql:
    case TDialect::Sqlite:
        return memo || size > 5000 ? "TEXT" : Sized("VARCHAR", size);
    }
    return {};
}

/// One text for each dialect, in the order of TDialect.
QString OneOf(TDialect dialect, const char* mySql, const char* sqlServer, const char* postgreSql,
              const char* sqlite) {
    const char* texts[] = {mySql, sqlServer, postgreSql, sqlite};
    return QString::fromLatin1(texts[int(dialect)]);
}

QString ColumnType(TDialect dialect, const TColoanaSQL& column) {
    switch (column.Kind) {
    case TFieldKind::FixedString:
    case TFieldKind::String:
    case TFieldKind::WideString:
    case TFieldKind::Memo:
    case TFieldKind::WideMemo:
        return TextType(dialect, column);
    case TFieldKind::Int8:
    case TFieldKind::Int16:
    case TFieldKind::Int32:
    case TFieldKind::UInt8:
    case TFieldKind::UInt16:
        return "INTEGER";
    case TFieldKind::Int64:
        return OneOf(dialect, "BIGINT", "BIGINT", "BIGINT", "INTEGER");
    case TFieldKind::AutoIncrement:
        return OneOf(dialect, "BIGINT AUTO_INCREMENT", "BIGINT IDENTITY", "BIGSERIAL",
                     "INTEGER PRIMARY KEY AUTOINCREMENT");
    case TFieldKind::Boolean:
        return "VARCHAR(1)";
    case TFieldKind::Float:
    case TFieldKind::Single:
    case TFieldKind::Currency:
    case TFieldKind::Bcd:
    case TFieldKind::LongBcd:
        if (column.Size > 2)
            return OneOf(dialect, "DECIMAL", "DECIMAL", "NUMERIC", "NUMERIC") +
                   QString("(%1,%2)").arg(column.Size).arg(column.Precision);
        // MySQL's FLOAT has some seven digits: it would lose the cents of large amounts.
        return OneOf(dialect, "DOUBLE", "FLOAT", "DOUBLE PRECISION", "REAL");
    case TFieldKind::Date:
        return "DATE";
    case TFieldKind::DateTime:
    case TFieldKind::TimeStamp:
        return OneOf(dialect, "DATETIME", "DATETIME", "TIMESTAMP WITH TIME ZONE", "DATETIME");
    case TFieldKind::Bytes:
    case TFieldKind::VarBytes:
    case TFieldKind::Blob:
    case TFieldKind::Graphic:
        return dialect == TDialect::MySql ? MySqlUnlimited("BLOB", column.Size)
                                          : OneOf(dialect, "", "VARBINARY(MAX)", "BYTEA", "BLOB");
    default:
        return "???";
    }
}

} // namespace

QString TipColoanaSQL(TDialect dialect, TFieldKind kind, int size, bool variableLength) {
    return ColumnType(dialect, {.Kind = kind, .Size = size, .VariableLength = variableLength});
}

QString DefinitieColoanaSQL(TDialect dialect, const TColoanaSQL& definition) {
    QString text = ColumnType(dialect, definition);
    const bool mySql = dialect == TDialect::MySql;
    const bool unlimited = text.contains("TEXT") || text.contains("BLOB");
    if (definition.NotNull)
        text += " NOT NULL";
    if (definition.Default && !(mySql && unlimited))
        text += " DEFAULT " + Quoted(*definition.Default);
    return text;
}
