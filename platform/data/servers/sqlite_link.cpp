/*
 * Runs statements on a SQLite file through the sqlite3 library, over a connection that Qt's driver
 * opens. A link owns the connection, and its statements share ownership of the link. Execute binds
 * the values, steps through the whole result into a queue and resets the statement; Read then
 * hands the queued rows to a TRowBuilder. Column kinds come from the declared types, or from the
 * first row's values for expressions. Link and statements pass the library's result codes through
 * Check, which throws on errors.
 */
#include "platform/data/internal/errors.h"
#include "platform/data/rows/row_builder.h"
#include "platform/data/servers/qt_database.h"
#include "platform/data/servers/server_values.h"
#include "platform/data/servers/statement.h"

#include <QScopeGuard>

#include <deque>
#include <sqlite3.h>

// Qt's driver opens the file. Statements go through the library itself, which tells the declared
// types of columns: dates and times are stored as texts.

namespace {

struct TSqliteStatementDeleter {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};

/// The sizes behind a declared type: 10 and 2 for "NUMERIC(10,2)".
std::pair<int, int> SizesOf(const QString& type) {
    // "NUMERIC(10,2)" is cut to "10,2)", then to "10,2", then split. A type without brackets
    // leaves an empty text, and the missing sizes read as 0.
    const QStringList sizes = type.section('(', 1).section(')', 0, 0).split(',');
    return {sizes.value(0).toInt(), sizes.value(1).toInt()};
}

void MakeDeclared(TFieldDef& field, const QString& type) {
    const auto [size, decimals] = SizesOf(type);
    // Expects upper case, and the order decides: DATETIME has to come before DATE and TIMESTAMP
    // before TIME, as each begins with the shorter name. VARCHAR(30) becomes a text of 30 and TEXT
    // a memo. What matches nothing is a number: NUMERIC(10,2) gets 10 digits, while REAL has no
    // size and becomes a Float.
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
    // Texts, and also NULL, which is what an expression has when its first value is null or there
    // is no row.
    default:
        return TFieldKind::WideString;
    }
}

/// Lower case also beyond the Latin alphabet's plain letters.
void Lower(sqlite3_context* context, int /*count*/, sqlite3_value** values) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_value_text(values[0]));
    if (!text)
        return sqlite3_result_null(context);
    // The byte count is asked after the text, since sqlite3_value_text may convert the value and
    // so change its length.
    const QByteArray lower =
        QString::fromUtf8(text, sqlite3_value_bytes(values[0])).toLower().toUtf8();
    // SQLITE_TRANSIENT makes SQLite copy the bytes, which are gone when this function returns.
    sqlite3_result_text(context, lower, int(lower.size()), SQLITE_TRANSIENT);
}

class TSqliteLink : public TServerLink, public std::enable_shared_from_this<TSqliteLink> {
public:
    explicit TSqliteLink(const TConnectionSettings& settings)
        // So long it waits for another program that writes.
        : FDatabase("QSQLITE", settings, "QSQLITE_BUSY_TIMEOUT=30000"),
          FConnection(FDatabase.Handle<sqlite3>()) {
        // Takes the place of the built-in LOWER, which changes only ASCII letters, and does so for
        // this connection alone. SQLITE_DETERMINISTIC promises the same result for the same text,
        // so SQLite may reuse it.
        sqlite3_create_function(FConnection, "LOWER", 1, SQLITE_UTF8 | SQLITE_DETERMINISTIC,
                                nullptr, Lower, nullptr, nullptr);
    }

    std::unique_ptr<TStatement> Prepare(const TStatementText& text) override;
    void Run(const QString& sql) override {
        Check(sqlite3_exec(FConnection, sql.toUtf8(), nullptr, nullptr, nullptr));
    }

    sqlite3* Connection() const { return FConnection; }

    /// Answers whether there is a row.
    bool Check(int state) const {
        // These three are no errors. Only a step can tell of a row, so callers that prepare or
        // bind ignore the answer.
        if (state == SQLITE_OK || state == SQLITE_ROW || state == SQLITE_DONE)
            return state == SQLITE_ROW;
        const QString message = QString::fromUtf8(sqlite3_errmsg(FConnection));
        // The plain code is the same for all broken constraints; the extended one tells a
        // duplicate key from, say, a missing value. It and the message belong to the connection's
        // latest call, so nothing may come between that call and this.
        switch (sqlite3_extended_errcode(FConnection)) {
        case SQLITE_CONSTRAINT_PRIMARYKEY:
        case SQLITE_CONSTRAINT_UNIQUE:
        case SQLITE_CONSTRAINT_ROWID:
            throw KeyViolationError(message);
        default:
            throw EDatabaseError(message);
        }
    }

private:
    // Declared before FConnection, which is taken from it. FDatabase owns the handle and closes
    // it; FConnection only borrows it.
    TQtDatabase FDatabase;
    sqlite3* FConnection;
};

/// Rows are fetched at once whatever the portion: a statement that stays open keeps other programs
/// from writing, and sees what is changed meanwhile.
class TSqliteStatement : public TStatement {
public:
    TSqliteStatement(std::shared_ptr<TSqliteLink> link, const TStatementText& text);

    int Execute(const QVariantList& values, int portion) override;
    bool Read(TRowBuilder& row) override;
    void Finish() override { FRows.clear(); }

private:
    int Bind(int place, const QVariant& value);
    void TakeColumns();
    QVariant Value(int column) const;

    // Declared before FStatement so that it is destroyed after it: a statement has to be finalized
    // before its connection closes.
    std::shared_ptr<TSqliteLink> FLink;
    std::unique_ptr<sqlite3_stmt, TSqliteStatementDeleter> FStatement;
    std::deque<QVariantList> FRows; ///< not read yet
};

std::unique_ptr<TStatement> TSqliteLink::Prepare(const TStatementText& text) {
    return std::make_unique<TSqliteStatement>(shared_from_this(), text);
}

TSqliteStatement::TSqliteStatement(std::shared_ptr<TSqliteLink> link, const TStatementText& text)
    : TStatement(text), FLink(std::move(link)) {
    const QByteArray sql = text.ServerText.toUtf8();
    sqlite3_stmt* statement = nullptr;
    // The size includes the closing zero, which spares SQLite a copy of the text. On an error
    // SQLite leaves the pointer null, so nothing leaks when Check throws.
    FLink->Check(sqlite3_prepare_v3(FLink->Connection(), sql, int(sql.size()) + 1,
                                    SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
    FStatement.reset(statement);
}

int TSqliteStatement::Bind(int place, const QVariant& value) {
    sqlite3_stmt* statement = FStatement.get();
    // Returns SQLite's state unchecked, for Execute to pass to Check. Nulls leave first, as an
    // invalid date would otherwise be bound as a text.
    if (IsNullValue(value))
        return sqlite3_bind_null(statement, place);
    if (IsWholeNumber(value))
        return sqlite3_bind_int64(statement, place, value.toLongLong());
    if (value.typeId() == QMetaType::Double || value.typeId() == QMetaType::Float)
        return sqlite3_bind_double(statement, place, value.toDouble());
    const bool isBytes = value.typeId() == QMetaType::QByteArray;
    // Dates, times and texts are bound as ServerText writes them, bytes as they are. An empty
    // array still has a valid pointer, so it is bound as an empty value and not as NULL.
    const QByteArray bytes = isBytes ? value.toByteArray() : ServerText(value);
    const auto size = sqlite3_uint64(bytes.size());
    return isBytes
               ? sqlite3_bind_blob64(statement, place, bytes, size, SQLITE_TRANSIENT)
               : sqlite3_bind_text64(statement, place, bytes, size, SQLITE_TRANSIENT, SQLITE_UTF8);
}

int TSqliteStatement::Execute(const QVariantList& values, int /*portion*/) {
    // Drops rows of an earlier execution that nobody read, which would otherwise come before the
    // new ones.
    Finish();
    sqlite3_stmt* statement = FStatement.get();
    // Runs on every way out, also when Check throws. The reset ends the statement's hold on the
    // file and makes it ready for new values, as SQLite refuses to bind to one that is still
    // running.
    const auto atEnd = qScopeGuard([&] { sqlite3_reset(statement); });
    // SQLite counts parameters from 1, the list from 0.
    for (int i = 0; i < values.size(); ++i)
        FLink->Check(Bind(i + 1, values[i]));
    // The first step comes before TakeColumns because an expression's kind is known only from a
    // value in a row.
    bool isRow = FLink->Check(sqlite3_step(statement));
    TakeColumns();
    for (; isRow; isRow = FLink->Check(sqlite3_step(statement))) {
        QVariantList& row = FRows.emplace_back();
        for (int i = 0; i < Columns().Count(); ++i)
            row.append(Value(i));
    }
    // sqlite3_changes keeps the count of the last INSERT, UPDATE or DELETE, so after a SELECT it
    // would tell of an older statement.
    return sqlite3_stmt_readonly(statement) ? 0 : sqlite3_changes(FLink->Connection());
}

void TSqliteStatement::TakeColumns() {
    sqlite3_stmt* statement = FStatement.get();
    const int count = sqlite3_column_count(statement);
    const auto valueType = [&](int column) {
        // A column's value may be asked for only while there is a row, and is of use only without
        // a declared type; otherwise SQLITE_NULL stands in.
        const bool isKnown =
            sqlite3_column_decltype(statement, column) || sqlite3_data_count(statement) == 0;
        return isKnown ? SQLITE_NULL : sqlite3_column_type(statement, column);
    };
    // Hashes the number of columns, their names, declared types and value types. An expression
    // that gives an integer in one run and a text in the next changes the hash, and the columns
    // are described anew; when IsNew says no, they stay as they are.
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
        // In upper case because MakeDeclared compares with upper-case words.
        if (const char* type = sqlite3_column_decltype(statement, i))
            MakeDeclared(column, QString::fromUtf8(type).toUpper());
        else
            column.Kind = KindOfValue(valueType(i));
    }
    SetColumns(std::move(columns));
}

QVariant TSqliteStatement::Value(int column) const {
    sqlite3_stmt* statement = FStatement.get();
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_NULL:
        return {};
    case SQLITE_INTEGER:
        return qint64(sqlite3_column_int64(statement, column));
    case SQLITE_FLOAT:
        return sqlite3_column_double(statement, column);
    default: {
        // Texts and blobs both end up as a byte array. It is a copy, since SQLite's pointer is
        // valid only until the next step.
        const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
        return QByteArray(bytes, sqlite3_column_bytes(statement, column));
    }
    }
}

bool TSqliteStatement::Read(TRowBuilder& row) {
    if (FRows.empty())
        return false;
    for (int i = 0; i < Columns().Count(); ++i) {
        const QVariant& value = FRows.front()[i];
        // SQLite may store a text in a column declared otherwise, so the value's own type decides.
        // Bytes are parsed for the column: "2024-03-01" becomes a date in a DATE column. Integers,
        // doubles and nulls go straight to the row.
        if (value.typeId() == QMetaType::QByteArray)
            ReadServerText(row, i, *static_cast<const QByteArray*>(value.constData()));
        else
            row.SetValue(i, value);
    }
    // Only now, as the references above point into the front row.
    FRows.pop_front();
    return true;
}

} // namespace

std::shared_ptr<TServerLink> OpenSqlite(const TConnectionSettings& settings) {
    // A shared_ptr from the start, because Prepare calls shared_from_this().
    return std::make_shared<TSqliteLink>(settings);
}
