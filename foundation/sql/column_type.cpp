#include "foundation/sql/schema.h"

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

QString TextType(TDialect dialect, TFieldKind kind, int size, bool variableLength) {
    const bool memo = IsBlobKind(kind);
    switch (dialect) {
    case TDialect::MySql: {
        const QString type = memo || size > 255 ? MySqlUnlimited("TEXT", size)
                                                : Sized(variableLength ? "VARCHAR" : "CHAR", size);
        return type + " CHARACTER SET " + (IsWide(kind) ? "utf8" : "latin1");
    }
    case TDialect::SqlServer:
        if (IsWide(kind))
            return size > 4000 ? "NVARCHAR(MAX)" : Sized("NVARCHAR", size);
        return size > 8000 ? "VARCHAR(MAX)" : Sized("VARCHAR", size);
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

} // namespace

QString TipColoanaSQL(TDialect dialect, TFieldKind kind, int size, bool variableLength) {
    switch (kind) {
    case TFieldKind::FixedString:
        return TextType(dialect, kind, size, false);
    case TFieldKind::String:
    case TFieldKind::WideString:
    case TFieldKind::Memo:
    case TFieldKind::WideMemo:
        return TextType(dialect, kind, size, variableLength);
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
        if (size > 2)
            return OneOf(dialect, "DECIMAL", "DECIMAL", "NUMERIC", "NUMERIC") +
                   QString("(%1,2)").arg(size);
        return OneOf(dialect, "FLOAT", "FLOAT", "DOUBLE PRECISION", "REAL");
    case TFieldKind::Date:
        return "DATE";
    case TFieldKind::DateTime:
    case TFieldKind::TimeStamp:
        return OneOf(dialect, "DATETIME", "DATETIME", "TIMESTAMP WITH TIME ZONE", "DATETIME");
    case TFieldKind::Bytes:
    case TFieldKind::VarBytes:
    case TFieldKind::Blob:
    case TFieldKind::Graphic:
        return dialect == TDialect::MySql ? MySqlUnlimited("BLOB", size)
                                          : OneOf(dialect, "", "VARBINARY(MAX)", "BYTEA", "BLOB");
    default:
        return "???";
    }
}

QString DefinitieColoanaSQL(TDialect dialect, const TColoanaSQL& definition) {
    QString text =
        TipColoanaSQL(dialect, definition.Kind, definition.Size, definition.VariableLength);
    const bool mySql = dialect == TDialect::MySql;
    const bool unlimited = text.contains("TEXT") || text.contains("BLOB");
    if (mySql && definition.DatabaseCharacterSet)
        text.remove(" CHARACTER SET latin1");
    if (definition.NotNull)
        text += " NOT NULL";
    if (definition.Default && !(mySql && unlimited))
        text += " DEFAULT '" + QString(*definition.Default).replace('\'', "''") + '\'';
    return text;
}
