#include "platform/base/error_text.h"
#include "platform/data/internal/errors.h"
#include "platform/data/rows/row_builder.h"
#include "platform/data/servers/qt_database.h"
#include "platform/data/servers/server_values.h"
#include "platform/data/servers/socket.h"
#include "platform/data/servers/statement.h"
#include "platform/data/spelling.h"

#include <QScopeGuard>

#include <libpq-fe.h>

// Qt's driver opens the connection. Statements go through the client library itself: the driver
// writes the values into the text of an EXECUTE, and makes a wide row several times as slow.

namespace {

struct TResultDeleter {
    void operator()(PGresult* result) const { PQclear(result); }
};
using TResult = std::unique_ptr<PGresult, TResultDeleter>;

/// Kinds of the types by their fixed numbers in the server's catalogue. Others come as text.
TFieldKind KindOf(Oid type) {
    switch (type) {
    case 16:
        return TFieldKind::Boolean;
    case 17:
        return TFieldKind::Blob;
    case 20:
        return TFieldKind::Int64;
    case 21:
        return TFieldKind::Int16;
    case 23:
        return TFieldKind::Int32;
    case 700:
    case 701:
        return TFieldKind::Float;
    case 1082:
        return TFieldKind::Date;
    case 1083:
        return TFieldKind::Time;
    case 1114: // timestamp
    case 1184: // timestamp with time zone
        return TFieldKind::DateTime;
    case 1700:
        return TFieldKind::Bcd;
    case 25:
        return TFieldKind::WideMemo;
    default:
        return TFieldKind::WideString;
    }
}

TFieldDef ColumnOf(const PGresult* result, int column) {
    TFieldDef field;
    field.Kind = KindOf(PQftype(result, column));
    const int modifier = PQfmod(result, column) - 4;
    if (field.Kind == TFieldKind::Bcd)
        MakeDecimal(field, modifier >> 16, modifier & 0xFFFF);
    else if (field.Kind == TFieldKind::WideString)
        field.Size = std::max(modifier, 0);
    else if (field.Kind == TFieldKind::WideMemo && PQftable(result, column) == InvalidOid)
        field.Kind = TFieldKind::WideString; // what the statement calculates
    return field;
}

bool IsLost(const QByteArray& state, const PGconn* connection) {
    return PQstatus(connection) == CONNECTION_BAD || state.startsWith("08") || state == "57P01" ||
           state == "57P02" || state == "57P03" || state == "25P03";
}

bool IsRefusal(const PGresult* result) {
    return qstrcmp(PQresultErrorField(result, PG_DIAG_SQLSTATE), "0A000") == 0;
}

[[noreturn]] void Raise(const PGresult* result, const PGconn* connection) {
    using TKind = EDatabaseError::TKind;
    const auto part = [&](int code) { return QString::fromUtf8(PQresultErrorField(result, code)); };
    const QByteArray state = PQresultErrorField(result, PG_DIAG_SQLSTATE);
    QString message = part(PG_DIAG_MESSAGE_PRIMARY);
    if (message.isEmpty())
        message = QString::fromUtf8(PQerrorMessage(connection)).trimmed();
    if (IsLost(state, connection))
        throw ConnectionLostError(message);
    if (state == "23505")
        throw KeyViolationError(message);
    if (state.startsWith("22") || state == "23502")
        throw ValueRefusedError(message);
    if (state == "40P01")
        throw RowsBusyError(message);
    if (state == "55P03")
        throw ELockTimeoutError(RowsBusyError(message));
    throw EDatabaseError(message, TKind::Other, part(PG_DIAG_MESSAGE_DETAIL));
}

/// The values of a statement as the client library takes them.
struct TValues {
    TValues(const QVariantList& values);
    std::vector<QByteArray> Bytes;
    std::vector<const char*> Pointers;
    std::vector<int> Lengths, Formats;
};

TValues::TValues(const QVariantList& values) {
    const auto count = size_t(values.size());
    Bytes.resize(count);
    Pointers.resize(count);
    Lengths.resize(count);
    Formats.resize(count);
    for (size_t i = 0; i < count; ++i) {
        const QVariant& value = values[qsizetype(i)];
        if (IsNullValue(value))
            continue;
        const bool isBinary = value.typeId() == QMetaType::QByteArray;
        Bytes[i] = isBinary ? value.toByteArray() : ServerText(value);
        if (!isBinary && Bytes[i].contains('\0'))
            throw EDatabaseError(
                ErrorText("A text with the character U+0000 can't be sent to the database"));
        Pointers[i] = Bytes[i].constData();
        Lengths[i] = int(Bytes[i].size());
        Formats[i] = isBinary;
    }
}

/// The answers to so many statements fit into the network's buffers: neither side waits for the
/// other.
constexpr size_t MostInMessage = 500;

// To a connection in pipeline mode, which waits for no answer.
void Send(PGconn* connection, const char* sql) {
    PQsendQueryParams(connection, sql, 0, nullptr, nullptr, nullptr, nullptr, 0);
}
void Send(PGconn* connection, const QByteArray& preparedName, const TValues& values) {
    PQsendQueryPrepared(connection, preparedName, int(values.Bytes.size()), values.Pointers.data(),
                        values.Lengths.data(), values.Formats.data(), 0);
}

class TPostgresLink : public TServerLink, public std::enable_shared_from_this<TPostgresLink> {
public:
    explicit TPostgresLink(const TConnectionSettings& settings);

    bool HasEnded() const override { return HasPeerClosed(PQsocket(FConnection)); }
    std::unique_ptr<TStatement> Prepare(const TStatementText& text) override;
    void Run(const QString& sql) override;
    void RunLater(const QString& sql) override {
        Wait([sql = sql.toUtf8()](PGconn* connection) { Send(connection, sql); });
    }
    void Flush() override {
        if (!FWaiting.empty())
            Exchange([](PGconn*) {});
    }

    using TSend = std::function<void(PGconn* connection)>;
    void Wait(TSend send); ///< for the next message
    /// Sends what waits and the statements of `send` in one message. Answers what came for the
    /// latter, up to the first that failed; raises the error of what has waited.
    std::vector<TResult> Exchange(const TSend& send);

    PGconn* Connection() const { return FConnection; }
    /// As the next statement will find it.
    bool InTransaction() const {
        return !FWaiting.empty() || PQtransactionStatus(FConnection) != PQTRANS_IDLE;
    }
    TResult Query(const QByteArray& sql) { return Checked(PQexec(FConnection, sql)); }
    /// Prepares and runs it in one step, during which its tables can't change.
    TResult Query(const QByteArray& sql, const TValues& values) {
        return Checked(PQexecParams(FConnection, sql, int(values.Bytes.size()), nullptr,
                                    values.Pointers.data(), values.Lengths.data(),
                                    values.Formats.data(), 0));
    }
    TResult Checked(PGresult* answer) const {
        TResult result(answer);
        Check(answer);
        return result;
    }
    void Check(const PGresult* answer) const {
        const ExecStatusType status = PQresultStatus(answer);
        if (status != PGRES_COMMAND_OK && status != PGRES_TUPLES_OK && status != PGRES_EMPTY_QUERY)
            Raise(answer, FConnection);
    }

    /// For a statement or cursor; no other of this connection has it.
    QByteArray NewName() { return "plant" + QByteArray::number(++FLastName); }
    void Prepare(const QByteArray& name, const QByteArray& sql);
    /// The server drops the statement when the next one is prepared.
    void Drop(const QByteArray& statement) { FToDrop += "DEALLOCATE " + statement + ';'; }

private:
    /// The answers to what was sent before the last sync, up to the first that tells a failure.
    std::vector<TResult> ReadToSync() const;

    TQtDatabase FDatabase;
    PGconn* FConnection;
    std::vector<TSend> FWaiting; ///< only within a transaction, or to begin one
    int FLastName = 0;
    QByteArray FToDrop;
};

class TPostgresStatement : public TStatement {
public:
    TPostgresStatement(std::shared_ptr<TPostgresLink> link, const TStatementText& text)
        : TStatement(text), FLink(std::move(link)), FText(text.ServerText.toUtf8()) {}
    ~TPostgresStatement() override {
        TPostgresStatement::Finish();
        Unprepare();
    }

    int Execute(const QVariantList& values, int portion) override;
    void ExecuteLater(const QVariantList& values) override;
    int ExecuteMany(const std::vector<QVariantList>& rows) override;
    bool Read(TRowBuilder& row) override;
    void Finish() override;

private:
    void Prepare();
    void Unprepare();
    TResult Run(const TValues& values, bool inTransaction);
    /// Within a transaction. Null when refused: then the savepoint `described` is still open.
    TResult RunUnlessRefused(const TValues& values);
    TResult OpenCursor(const TValues& values, int portion);
    void TakeColumns();

    std::shared_ptr<TPostgresLink> FLink;
    QByteArray FText, FName;
    TResult FRows;
    int FRow = 0;
    QByteArray FFetchMore; ///< the statement that fetches the next portion
    QByteArray FCursor;
};

TPostgresLink::TPostgresLink(const TConnectionSettings& settings)
    : FDatabase("QPSQL", settings,
                QString("connect_timeout=%1;keepalives_idle=%2;keepalives_interval=%3;"
                        "keepalives_count=3;tcp_user_timeout=%4")
                    .arg(std::max(settings.ConnectTimeout, 2))
                    .arg(settings.SilenceTimeout / 2)
                    .arg(std::max(settings.SilenceTimeout / 6, 1))
                    .arg(settings.SilenceTimeout * 1000)),
      FConnection(FDatabase.Handle<PGconn>()) {
    PQsetNoticeProcessor(
        FConnection, [](void*, const char*) {}, nullptr);
    // Qt's driver sets UTC since 6.8. Times are those of the plant, where its server stands.
    Query("RESET TIME ZONE");
    // It also sets the longer form of bytes. A lock is waited for as long as on MariaDB. The long
    // text is for the server's allocator: until it has freed a block that large, it may hand its
    // memory back to the system after each statement, which makes one that opens a dozen indexes
    // five times as slow.
    const QByteArray set = "SELECT set_config('bytea_output', 'hex', false), "
                           "set_config('application_name', $1, false), "
                           "set_config('default_transaction_isolation', 'read committed', false), "
                           "set_config('lock_timeout', '50s', false), "
                           "set_config('idle_in_transaction_session_timeout', $3, false), "
                           "set_config('search_path', "
                           "COALESCE(NULLIF($2, ''), current_setting('search_path')), false), "
                           "length(repeat('x', 1000000))";
    const QByteArray application = settings.ApplicationName.toUtf8();
    const QByteArray schema = settings.Schema.toUtf8();
    const QByteArray timeout = QByteArray::number(settings.IdleTransactionTimeout * 1000);
    const char* values[] = {application, schema, timeout};
    Checked(PQexecParams(FConnection, set, 3, nullptr, values, nullptr, nullptr, 0));
}

void TPostgresLink::Run(const QString& sql) {
    if (sql == "ROLLBACK")
        FWaiting.clear();
    try {
        Flush();
    } catch (const EDatabaseError& error) {
        // What has failed behind the savepoint goes with the rest. Without that savepoint, which
        // has waited too, the server refuses.
        if (!sql.startsWith("ROLLBACK TO") || error.Kind() == EDatabaseError::TKind::ConnectionLost)
            throw;
    }
    Query(sql.toUtf8());
}

void TPostgresLink::Wait(TSend send) {
    if (FWaiting.size() >= MostInMessage)
        Flush();
    FWaiting.push_back(std::move(send));
}

std::vector<TResult> TPostgresLink::Exchange(const TSend& send) {
    const std::vector<TSend> waiting = std::exchange(FWaiting, {});
    PQenterPipelineMode(FConnection);
    const auto atEnd = qScopeGuard([&] { PQexitPipelineMode(FConnection); });
    for (const TSend& one : waiting)
        one(FConnection);
    send(FConnection);
    PQpipelineSync(FConnection);
    std::vector<TResult> answers = ReadToSync();
    const auto behindWaiting = answers.begin() + long(std::min(waiting.size(), answers.size()));
    for (auto answer = answers.begin(); answer != behindWaiting; ++answer) {
        Check(answer->get());
        // So the server answers a COMMIT, and doesn't call it an error.
        if (!strcmp(PQcmdStatus(answer->get()), "ROLLBACK"))
            throw EDatabaseError(
                "The transaction was rolled back: one of its statements had failed");
    }
    answers.erase(answers.begin(), behindWaiting);
    return answers;
}

std::vector<TResult> TPostgresLink::ReadToSync() const {
    std::vector<TResult> answers;
    const PGresult* failure = nullptr;
    while (PQstatus(FConnection) == CONNECTION_OK) {
        TResult answer(PQgetResult(FConnection));
        if (!answer)
            continue; // behind the answers to each statement
        const ExecStatusType status = PQresultStatus(answer.get());
        if (status == PGRES_PIPELINE_SYNC)
            return answers;
        if (failure)
            continue;
        if (status == PGRES_FATAL_ERROR)
            failure = answer.get();
        answers.push_back(std::move(answer));
    }
    Raise(failure, FConnection);
}

std::unique_ptr<TStatement> TPostgresLink::Prepare(const TStatementText& text) {
    return std::make_unique<TPostgresStatement>(shared_from_this(), text);
}

void TPostgresLink::Prepare(const QByteArray& name, const QByteArray& sql) {
    Flush(); // or a failure would spoil the transaction before a savepoint that waits
    if (!FToDrop.isEmpty())
        Query(FToDrop);
    FToDrop.clear();
    Checked(PQprepare(FConnection, name, sql, 0, nullptr));
}

void TPostgresStatement::Prepare() {
    const QByteArray name = FLink->NewName();
    FLink->Prepare(name, FText);
    FName = name;
}

void TPostgresStatement::Unprepare() {
    if (!FName.isEmpty())
        FLink->Drop(std::exchange(FName, {}));
}

/// The server refuses a prepared statement whose columns are no longer the same, since another
/// program has changed the table.
TResult TPostgresStatement::Run(const TValues& values, bool inTransaction) {
    if (FName.isEmpty())
        Prepare();
    // The refusal would spoil the whole transaction.
    if (inTransaction) {
        if (TResult rows = RunUnlessRefused(values))
            return rows;
        FLink->Query("ROLLBACK TO described; RELEASE described");
    } else {
        TResult answer(PQexecPrepared(FLink->Connection(), FName, int(values.Bytes.size()),
                                      values.Pointers.data(), values.Lengths.data(),
                                      values.Formats.data(), 0));
        if (!IsRefusal(answer.get()))
            return FLink->Checked(answer.release());
    }
    // If it were prepared anew, the next change could come before it runs.
    Unprepare();
    return FLink->Query(FText, values);
}

/// Has it described behind a savepoint first, which also keeps its tables from changing. All goes
/// in one message: planning it anew each time would cost several times as much.
TResult TPostgresStatement::RunUnlessRefused(const TValues& values) {
    const bool hasColumns = Columns().Count() > 0; // others aren't refused
    std::vector<TResult> answers = FLink->Exchange([&](PGconn* connection) {
        if (hasColumns) {
            Send(connection, "SAVEPOINT described");
            PQsendDescribePrepared(connection, FName);
            Send(connection, "RELEASE described");
        }
        Send(connection, FName, values);
    });
    const bool endedAtDescription = hasColumns && answers.size() == 2;
    if (!endedAtDescription || !IsRefusal(answers.back().get()))
        return FLink->Checked(answers.back().release());
    return {};
}

int TPostgresStatement::Execute(const QVariantList& values, int portion) {
    Finish();
    const TValues sent(values);
    const bool inTransaction = FLink->InTransaction();
    // A cursor that outlives its transaction dies with one that is rolled back.
    FRows = portion > 0 && !inTransaction ? OpenCursor(sent, portion) : Run(sent, inTransaction);
    FRow = 0;
    TakeColumns();
    return Columns().Count() ? 0 : atoi(PQcmdTuples(FRows.get()));
}

void TPostgresStatement::ExecuteLater(const QVariantList& values) {
    Finish();
    const TValues sent(values);
    if (FName.isEmpty())
        Prepare();
    FLink->Wait([name = FName, sent](PGconn* connection) { Send(connection, name, sent); });
}

int TPostgresStatement::ExecuteMany(const std::vector<QVariantList>& rows) {
    Finish();
    if (FName.isEmpty())
        Prepare();
    int changed = 0;
    for (size_t begin = 0; begin < rows.size(); begin += MostInMessage) {
        const size_t end = std::min(begin + MostInMessage, rows.size());
        const std::vector<TValues> sent(rows.begin() + long(begin), rows.begin() + long(end));
        const std::vector<TResult> answers = FLink->Exchange([&](PGconn* connection) {
            for (const TValues& values : sent)
                Send(connection, FName, values);
        });
        for (const TResult& answer : answers) {
            FLink->Check(answer.get());
            changed += atoi(PQcmdTuples(answer.get()));
        }
    }
    return changed;
}

TResult TPostgresStatement::OpenCursor(const TValues& values, int portion) {
    const QByteArray name = FLink->NewName();
    FLink->Query("DECLARE " + name + " NO SCROLL CURSOR WITH HOLD FOR " + FText, values);
    FCursor = name;
    FFetchMore = "FETCH " + QByteArray::number(portion) + " FROM " + name;
    return FLink->Query(FFetchMore);
}

void TPostgresStatement::TakeColumns() {
    const PGresult* rows = FRows.get();
    const int count = PQnfields(rows);
    size_t description = size_t(count);
    for (int i = 0; i < count; ++i)
        description = qHashMulti(description, QByteArrayView(PQfname(rows, i)), PQftype(rows, i),
                                 PQfmod(rows, i));
    if (!IsNew(description))
        return;
    const QHash<QString, QString> spellings = SpellingsIn(QString::fromUtf8(FText));
    std::vector<TFieldDef> columns;
    for (int i = 0; i < count; ++i) {
        const QString name = QString::fromUtf8(PQfname(rows, i));
        columns.push_back(ColumnOf(rows, i));
        const auto inText = spellings.constFind(name);
        columns.back().Name = inText == spellings.constEnd() ? SpelledName(name) : *inText;
    }
    SetColumns(std::move(columns));
}

bool TPostgresStatement::Read(TRowBuilder& row) {
    if (FRow == PQntuples(FRows.get()) && !FCursor.isEmpty()) {
        FRows = FLink->Query(FFetchMore);
        FRow = 0;
    }
    const PGresult* rows = FRows.get();
    if (FRow >= PQntuples(rows)) {
        Finish();
        return false;
    }
    for (int i = 0; i < Columns().Count(); ++i) {
        const QByteArrayView value(PQgetvalue(rows, FRow, i), PQgetlength(rows, FRow, i));
        if (PQgetisnull(rows, FRow, i))
            row.SetNull(i);
        else if (Columns()[i].Kind == TFieldKind::Blob)
            row.SetBytes(i, QByteArray::fromHex(value.sliced(2).toByteArray()));
        else
            ReadServerText(row, i, value);
    }
    ++FRow;
    return true;
}

void TPostgresStatement::Finish() {
    FRows.reset();
    if (!FCursor.isEmpty())
        TResult(PQexec(FLink->Connection(), "CLOSE " + FCursor));
    FCursor.clear();
}

} // namespace

std::shared_ptr<TServerLink> OpenPostgres(const TConnectionSettings& settings) {
    return std::make_shared<TPostgresLink>(settings);
}
