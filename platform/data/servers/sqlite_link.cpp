#include "platform/data/rows/row_builder.h"
#include "platform/data/servers/qt_database.h"
#include "platform/data/servers/server_values.h"
#include "platform/data/servers/statement.h"

#include <QScopeGuard>

#include <sqlite3.h>

// Qt's driver opens the file. Statements go through the library itself, which tells the declared
// types of columns: dates and times are stored as texts.

namespace {

struct TStatementDeleter {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};

/// The sizes behind a declared type: 10 and 2 for "NUMERIC(10,2)".
std::pair<int, int> SizesOf(const QString& type) {
    const QStringList sizes = type.section('(', 1).section(')', 0, 0).split(',');
    return {sizes.value(0).toInt(), sizes.value(1).toInt()};
}

void MakeDeclared(TFieldDef& field, const QString& type) {
    const auto [size, decimals] = SizesOf(type);
    if (type.contains("CHAR") || type.contains("TEXT") || type.contains("CLOB"))
        MakeText(field, size);
    else if (type.contains("INT"))
        field.Kind = TFieldKind::Int64;
    else if (type.startsWith("DATETIME") || type.startsWith("TIMESTAMP"))
        field.Kind = TFieldKind::DateTime;
    else if (type.startsWith("DATE"))
        field.Kind = TFieldKind::Date;
    else if (type.startsWith("TIME"))
        field.Kind = TFieldKind::Time;
    else if (type.contains("BLOB"))
        field.Kind = TFieldKind::Blob;
    else if (type.startsWith("BOOL"))
        field.Kind = TFieldKind::Boolean;
    else
        MakeDecimal(field, size, decimals);
}

/// Expressions have no declared type: their first value tells it.
TFieldKind KindOfValue(int type) {
    switch (type) {
    case SQLITE_INTEGER:
        return TFieldKind::Int64;
    case SQLITE_FLOAT:
        return TFieldKind::Float;
    case SQLITE_BLOB:
        return TFieldKind::Blob;
    default:
        return TFieldKind::WideMemo;
    }
}

class TSqliteLink : public TServerLink, public std::enable_shared_from_this<TSqliteLink> {
public:
    explicit TSqliteLink(const TConnectionSettings& settings)
        // So long it waits for another program that writes.
        : FDatabase("QSQLITE", settings, "QSQLITE_BUSY_TIMEOUT=30000"),
          FConnection(FDatabase.Handle<sqlite3>()) {}

    std::unique_ptr<TStatement> Prepare(const TStatementText& text) override;
    void Run(const QString& sql) override {
        Check(sqlite3_exec(FConnection, sql.toUtf8(), nullptr, nullptr, nullptr));
    }

    sqlite3* Connection() const { return FConnection; }

    /// Answers whether there is a row.
    bool Check(int state) const {
        if (state == SQLITE_OK || state == SQLITE_ROW || state == SQLITE_DONE)
            return state == SQLITE_ROW;
        const QString message = QString::fromUtf8(sqlite3_errmsg(FConnection));
        switch (sqlite3_extended_errcode(FConnection)) {
        case SQLITE_CONSTRAINT_PRIMARYKEY:
        case SQLITE_CONSTRAINT_UNIQUE:
        case SQLITE_CONSTRAINT_ROWID:
            throw EDatabaseError("Key violation.", EDatabaseError::TKind::KeyViolation, message);
        default:
            throw EDatabaseError(message);
        }
    }

private:
    TQtDatabase FDatabase;
    sqlite3* FConnection;
};

/// Rows are read at once whatever the portion: an open statement keeps other programs from writing.
class TSqliteStatement : public TStatement {
public:
    TSqliteStatement(std::shared_ptr<TSqliteLink> link, const TStatementText& text);

    int Execute(const QVariantList& values, int portion) override;
    bool Read(TRowBuilder& row) override;
    void Finish() override;

private:
    int Bind(int place, const QVariant& value);
    void TakeColumns();
    void ReadValue(TRowBuilder& row, int column);

    std::shared_ptr<TSqliteLink> FLink;
    std::unique_ptr<sqlite3_stmt, TStatementDeleter> FStatement;
    bool FAtRow = false;
};

std::unique_ptr<TStatement> TSqliteLink::Prepare(const TStatementText& text) {
    return std::make_unique<TSqliteStatement>(shared_from_this(), text);
}

TSqliteStatement::TSqliteStatement(std::shared_ptr<TSqliteLink> link, const TStatementText& text)
    : TStatement(text), FLink(std::move(link)) {
    const QByteArray sql = text.ServerText.toUtf8();
    sqlite3_stmt* statement = nullptr;
    FLink->Check(sqlite3_prepare_v3(FLink->Connection(), sql, int(sql.size()) + 1,
                                    SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
    FStatement.reset(statement);
}

int TSqliteStatement::Bind(int place, const QVariant& value) {
    sqlite3_stmt* statement = FStatement.get();
    if (IsNullValue(value))
        return sqlite3_bind_null(statement, place);
    if (IsWholeNumber(value))
        return sqlite3_bind_int64(statement, place, value.toLongLong());
    if (value.typeId() == QMetaType::Double || value.typeId() == QMetaType::Float)
        return sqlite3_bind_double(statement, place, value.toDouble());
    const bool isBytes = value.typeId() == QMetaType::QByteArray;
    const QByteArray bytes = isBytes ? value.toByteArray() : ServerText(value);
    const auto size = sqlite3_uint64(bytes.size());
    return isBytes
               ? sqlite3_bind_blob64(statement, place, bytes, size, SQLITE_TRANSIENT)
               : sqlite3_bind_text64(statement, place, bytes, size, SQLITE_TRANSIENT, SQLITE_UTF8);
}

int TSqliteStatement::Execute(const QVariantList& values, int /*portion*/) {
    Finish();
    for (int i = 0; i < values.size(); ++i)
        FLink->Check(Bind(i + 1, values[i]));
    const int state = sqlite3_step(FStatement.get());
    FAtRow = state == SQLITE_ROW;
    const auto atEnd = qScopeGuard([&] {
        if (!FAtRow)
            sqlite3_reset(FStatement.get());
    });
    FLink->Check(state);
    TakeColumns();
    return sqlite3_stmt_readonly(FStatement.get()) ? 0 : sqlite3_changes(FLink->Connection());
}

void TSqliteStatement::TakeColumns() {
    sqlite3_stmt* statement = FStatement.get();
    const int count = sqlite3_column_count(statement);
    const auto valueType = [&](int column) {
        const bool isDeclared = sqlite3_column_decltype(statement, column);
        return isDeclared || !FAtRow ? SQLITE_NULL : sqlite3_column_type(statement, column);
    };
    size_t description = size_t(count);
    for (int i = 0; i < count; ++i)
        description =
            qHashMulti(description, QByteArrayView(sqlite3_column_name(statement, i)),
                       QByteArrayView(sqlite3_column_decltype(statement, i)), valueType(i));
    if (!IsNew(description))
        return;
    std::vector<TFieldDef> columns(static_cast<size_t>(count));
    for (int i = 0; i < count; ++i) {
        TFieldDef& column = columns[size_t(i)];
        column.Name = QString::fromUtf8(sqlite3_column_name(statement, i));
        if (const char* type = sqlite3_column_decltype(statement, i))
            MakeDeclared(column, QString::fromUtf8(type).toUpper());
        else
            column.Kind = KindOfValue(valueType(i));
    }
    SetColumns(std::move(columns));
}

bool TSqliteStatement::Read(TRowBuilder& row) {
    if (!FAtRow)
        return false;
    for (int i = 0; i < Columns().Count(); ++i)
        ReadValue(row, i);
    const int state = sqlite3_step(FStatement.get());
    FAtRow = state == SQLITE_ROW;
    if (!FAtRow)
        sqlite3_reset(FStatement.get());
    FLink->Check(state);
    return true;
}

void TSqliteStatement::ReadValue(TRowBuilder& row, int column) {
    sqlite3_stmt* statement = FStatement.get();
    const TFieldKind kind = Columns()[column].Kind;
    const int type = sqlite3_column_type(statement, column);
    if (type == SQLITE_NULL)
        return row.SetNull(column);
    if (IsWholeNumberKind(kind))
        return row.SetInt64(column, sqlite3_column_int64(statement, column));
    if (kind == TFieldKind::Float || (IsDateTimeKind(kind) && type != SQLITE_TEXT))
        return row.SetFloat(column, sqlite3_column_double(statement, column));
    const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
    ReadServerText(row, column, {bytes, sqlite3_column_bytes(statement, column)});
}

void TSqliteStatement::Finish() {
    if (FAtRow)
        sqlite3_reset(FStatement.get());
    FAtRow = false;
}

} // namespace

std::shared_ptr<TServerLink> OpenSqlite(const TConnectionSettings& settings) {
    return std::make_shared<TSqliteLink>(settings);
}
