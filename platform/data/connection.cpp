/*
 * Runs statements on a database server of one of four kinds, through a statement pool that is
 * replaced when the connection opens anew. Run, its variants and the prepared statements get that
 * pool from Statements(), which can replace a lost connection first, but not within a transaction.
 * The InTransaction flag outlives the connection: after a loss it stays set, and Open refuses
 * until Rollback or Close has cleared it. TTransaction drives the flag, with savepoints for nested
 * ones, and the queue of AfterCommit follows: it runs after COMMIT and is cut back or emptied on a
 * rollback.
 */
#include "platform/data/connection.h"

#include "platform/base/boot_deadline.h"
#include "platform/base/error_text.h"
#include "platform/data/internal/errors.h"
#include "platform/data/row_reader.h"
#include "platform/data/servers/statement_pool.h"
#include "platform/data/spelling.h"

#include <QDeadlineTimer>
#include <QScopeGuard>

#include <atomic>
#include <unordered_set>

/// The tables of a database, as they were a while ago.
struct TDbConnection::TTables {
    QStringList Names;
    // Made from Names when these are complete. TableExists looks here, so TNameHash and TSameName
    // decide which spellings mean the same table.
    std::unordered_set<QString, TNameHash, TSameName> ByName;
    QDeadlineTimer Age; ///< other programs make tables, too
};

struct TDbConnection::TState {
    TConnectionSettings Settings;
    std::shared_ptr<TStatementPool> Pool; ///< null when closed
    bool InTransaction = false; ///< until it is ended, also when the connection is lost before
    std::vector<std::function<void()>> AfterCommit; ///< to be run
    // While it is empty, Statements() hands out the pool as it is, even a dead one.
    std::function<void()> PrepareReopening;
    static constexpr std::chrono::minutes LongestIdle{5};
    TBootDeadline IdleEnd{LongestIdle}; ///< when the next statement asks first
    // The key is the name as the caller gave it, empty for the current database.
    QHash<QString, TTables> Tables;     ///< by database
};

namespace {

// Stands in the order of TDialect, whose values are the indexes: PostgreSql is 2 and gives
// "PostgreSQL".
constexpr const char* ProviderNames[] = {"MySQL", "SQL Server", "PostgreSQL", "SQLite"};

std::shared_ptr<TServerLink> OpenLink(const TConnectionSettings& settings) {
    switch (settings.Dialect) {
    case TDialect::MySql:
        return OpenMySql(settings);
    case TDialect::SqlServer:
        return OpenSqlServer(settings);
    case TDialect::PostgreSql:
        return OpenPostgres(settings);
    case TDialect::Sqlite:
        return OpenSqlite(settings);
    }
    return {};
}

/// Of the current database, or of another one whose name is the value for `:1`: all, or only the
/// one that `:2` names, for MySQL takes long to list many.
QString TableNamesSQL(TDialect dialect, const QString& database, bool onlyOne = false) {
    // Callers pass the database as the first value even where the text has no `:1`: for the
    // current database, and for SQL Server and SQLite.
    const bool isOther = !database.isEmpty();
    const auto one = [&](const char* condition) { return onlyOne ? condition : ""; };
    switch (dialect) {
    case TDialect::MySql:
        return "SELECT table_name FROM information_schema.tables WHERE table_type='BASE TABLE' AND "
               "table_schema=" +
               QString(isOther ? ":1" : "DATABASE()") + one(" AND table_name=:2");
    case TDialect::PostgreSql:
        // Ordinary and partitioned tables. PostgreSQL folds unquoted names to small letters, so
        // "Orders" has to be looked up as "orders"; the "C" collation folds only the ASCII
        // letters, whatever the database's language.
        return "SELECT relname FROM pg_class WHERE relkind IN ('r', 'p') AND relnamespace="
               "(SELECT oid FROM pg_namespace WHERE nspname=" +
               QString(isOther ? ":1)" : "current_schema())") +
               one(" AND relname=LOWER(:2 COLLATE \"C\")");
    case TDialect::SqlServer:
        // A name in FROM can't be a value, so it is quoted here; a bracket within it is doubled:
        // `a]b` becomes `[a]]b]`.
        return "SELECT name FROM " +
               (isOther ? '[' + QString(database).replace(']', "]]") + "].sys.tables"
                        : QString("sys.tables")) +
               one(" WHERE name=:2");
    case TDialect::Sqlite:
        return "SELECT name FROM sqlite_master WHERE type='table' AND name NOT LIKE 'sqlite_%'" +
               QString(one(" AND name=:2 COLLATE NOCASE"));
    }
    return {};
}

// Gives nested1, nested2 and so on. Savepoints open at the same time need different names, or a
// rollback to the outer one would reach only the inner one. The count is shared by all
// connections, which may live in several threads, hence atomic.
QString NextSavepoint() {
    static std::atomic<int> last = 0;
    return "nested" + QString::number(++last);
}

} // namespace

QString ProviderName(TDialect dialect) {
    return QLatin1String(ProviderNames[int(dialect)]);
}

// Letter case doesn't matter, so "sql server" is SqlServer, but blanks do.
TDialect DialectFromProviderName(const QString& name) {
    for (const TDialect dialect :
         {TDialect::MySql, TDialect::SqlServer, TDialect::PostgreSql, TDialect::Sqlite}) {
        if (name.compare(ProviderName(dialect), Qt::CaseInsensitive) == 0)
            return dialect;
    }
    throw EConvertError(ErrorText("'%s' is not a kind of database server", {name}));
}

TDbConnection::TDbConnection() : FState(std::make_unique<TState>()) {}

// Ends the pool instead of only dropping this share of it, for another holder of the shared
// pointer would keep it alive.
TDbConnection::~TDbConnection() {
    Close();
}

const std::shared_ptr<TStatementPool>& TDbConnection::Statements() {
    if (!FState->Pool)
        throw EDatabaseError(ErrorText("There is no connection to the database."),
                             EDatabaseError::TKind::ConnectionLost);
    if (FState->PrepareReopening && !FState->InTransaction) {
        // A computer that slept may not have heard its server end the connection.
        const bool isThere = FState->IdleEnd.HasExpired() ? Ping() : Connected();
        // Moves on with each statement outside a transaction: at minutes 0, 4 and 8 nothing is
        // asked, and at minute 14 a Ping goes first.
        FState->IdleEnd = TBootDeadline(TState::LongestIdle);
        if (!isThere) {
            // Runs before Open reads the settings, so it may still change them. When Open raises,
            // the dead pool stays, and the next statement tries again.
            FState->PrepareReopening();
            Open();
        }
    }
    return FState->Pool;
}

void TDbConnection::Run(const QString& sql) {
    Statements()->Do([&](TServerLink& link) {
        link.Run(sql);
        return true;
    });
}

void TDbConnection::RunLater(const QString& sql) {
    Statements()->Do([&](TServerLink& link) {
        link.RunLater(sql);
        return true;
    });
}

// Puts the statement behind those that wait and sends them all. A failure of an earlier one may
// therefore be raised here.
void TDbConnection::RunWithWhatWaits(const QString& sql) {
    Statements()->Do([&](TServerLink& link) {
        link.RunLater(sql);
        link.Flush();
        return true;
    });
}

const TConnectionSettings& TDbConnection::Settings() const {
    return FState->Settings;
}

void TDbConnection::SetSettings(const TConnectionSettings& settings) {
    FState->Settings = settings;
}

void TDbConnection::Open() {
    if (Connected())
        return;
    // What follows in the transaction must not be carried out without what came before.
    if (FState->InTransaction)
        throw ConnectionLostError();
    const TConnectionSettings& settings = Settings();
    // The new link is made before the old pool is closed: when connecting fails, nothing has
    // changed.
    auto pool = std::make_shared<TStatementPool>(OpenLink(settings), settings.Dialect);
    Close();
    FState->Pool = std::move(pool);
}

void TDbConnection::ReopenWhenLost(std::function<void()> prepare) {
    FState->PrepareReopening = std::move(prepare);
}

// Unlike Close it keeps the ended pool. Statements() finds it dead and opens anew if
// ReopenWhenLost was called, while without a pool it would raise an error.
void TDbConnection::Pause() {
    if (FState->Pool && !FState->InTransaction)
        FState->Pool->End();
}

// Functions that wait for a commit are dropped without being run, as their transaction never got
// there. PrepareReopening stays, so ReopenWhenLost needn't be called again after the next Open.
void TDbConnection::Close() {
    if (FState->Pool)
        FState->Pool->End();
    FState->Pool.reset();
    FState->InTransaction = false;
    FState->AfterCommit.clear();
    FState->Tables.clear();
}

bool TDbConnection::Connected() const {
    return FState->Pool && FState->Pool->IsAlive();
}

bool TDbConnection::Ping() {
    if (!Connected())
        return false;
    try {
        // Takes the pool directly, for Statements() calls Ping itself and the two would go round
        // in circles.
        FState->Pool->Do([](TServerLink& link) {
            link.Run("SELECT 1");
            return true;
        });
    } catch (const EDatabaseError& error) {
        // Within a spoiled transaction the server refuses, but it's there.
        return error.Kind() != EDatabaseError::TKind::ConnectionLost;
    }
    return true;
}

void TDbConnection::StartTransaction() {
    switch (Dialect()) {
    case TDialect::Sqlite:
        // Otherwise two programs that read first and then write lock each other out.
        RunLater("BEGIN IMMEDIATE");
        break;
    case TDialect::SqlServer:
        RunLater("BEGIN TRANSACTION");
        break;
    default:
        RunLater("START TRANSACTION");
    }
    // Set only now: while the opening statement runs, Statements() still sees no transaction and
    // may replace a lost connection. When that raises, the flag stays false.
    FState->InTransaction = true;
}

void TDbConnection::Commit() {
    if (!FState->InTransaction) // it went with a connection that was closed
        throw EDatabaseError("No transaction is open");
    RunWithWhatWaits("COMMIT"); // when it fails, the transaction may still be open
    // The flag falls and the queue is emptied before the functions run. One that calls AfterCommit
    // is then served at once, and one that starts a transaction finds a fresh queue.
    FState->InTransaction = false;
    for (const auto& run : std::exchange(FState->AfterCommit, {}))
        run();
}

void TDbConnection::Rollback() {
    // Flag and queue are cleared even when ROLLBACK raises or, on a lost connection, isn't sent at
    // all. Without that, Open would go on refusing.
    const auto atEnd = qScopeGuard([this] {
        FState->InTransaction = false;
        FState->AfterCommit.clear();
    });
    if (InTransaction())
        Run("ROLLBACK");
}

bool TDbConnection::InTransaction() const {
    return FState->InTransaction && Connected();
}

void TDbConnection::Savepoint(const QString& name) {
    RunLater((Dialect() == TDialect::SqlServer ? "SAVE TRANSACTION " : "SAVEPOINT ") + name);
}

void TDbConnection::RollbackToSavepoint(const QString& name) {
    Run((Dialect() == TDialect::SqlServer ? "ROLLBACK TRANSACTION " : "ROLLBACK TO SAVEPOINT ") +
        name);
}

// SQL Server has no such statement; there the savepoint lasts until the transaction ends.
// Elsewhere the waiting statements go along, so that their errors come up in the inner transaction
// that caused them.
void TDbConnection::ReleaseSavepoint(const QString& name) {
    if (Dialect() != TDialect::SqlServer)
        RunWithWhatWaits("RELEASE SAVEPOINT " + name);
}

void TDbConnection::AfterCommit(std::function<void()> run) {
    // Asks the flag, not InTransaction(): when the connection was lost within the transaction, the
    // function must wait and be dropped, not run at once.
    if (FState->InTransaction)
        FState->AfterCommit.push_back(std::move(run));
    else
        run();
}

int TDbConnection::Execute(const QString& sql, const QVariantList& values) {
    if (IsAboutRows(sql) || !values.isEmpty()) {
        TRunningStatement statement(Statements(), sql);
        return statement.Execute(NumberedValues(statement.Places(), values));
    }
    // Statements without values that aren't about rows, such as CREATE TABLE, may change the
    // tables, so what is known of them is given up. The pool is read after Run, which may have put
    // a new one in its place.
    Run(sql);
    FState->Pool->Forget();
    FState->Tables.clear();
    return 0;
}

void TDbConnection::ExecuteLater(const QString& sql, const QVariantList& values) {
    // Only the end of a transaction is sure to send what waits.
    if (!FState->InTransaction)
        throw EDatabaseError("No transaction is open");
    TRunningStatement statement(Statements(), sql);
    statement.ExecuteLater(NumberedValues(statement.Places(), values));
}

int TDbConnection::ExecuteMany(const QString& sql, const std::vector<QVariantList>& rows) {
    // Comes before Statements(), because starting it may replace the pool that the statement will
    // belong to. If a row fails, the destructor takes all of them back; within an outer
    // transaction, only these.
    TTransaction transaction(*this);
    TRunningStatement statement(Statements(), sql);
    std::vector<QVariantList> values;
    values.reserve(rows.size());
    for (const QVariantList& row : rows)
        values.push_back(NumberedValues(statement.Places(), row));
    const int changed = statement.ExecuteMany(values);
    transaction.Commit();
    return changed;
}

QVariant TDbConnection::QueryValue(const QString& sql, const QVariantList& values) {
    // Columns relies on the invalid value to tell that there was no row.
    TRowReader rows(*this, sql, values);
    return rows.Next() ? rows.Row().Value(0) : QVariant();
}

QDateTime TDbConnection::ServerTime() {
    switch (Dialect()) {
    case TDialect::MySql:
        return QueryValue("SELECT NOW()").toDateTime();
    case TDialect::SqlServer:
        return QueryValue("SELECT GETDATE()").toDateTime();
    case TDialect::PostgreSql: // NOW() stands still within a transaction
        return QueryValue("SELECT clock_timestamp()").toDateTime();
    // SQLite runs within this program, so the computer's clock is the server's.
    case TDialect::Sqlite:
        break;
    }
    return QDateTime::currentDateTime();
}

const TDbConnection::TTables& TDbConnection::Tables(const QString& database, bool refresh) {
    // A statement may have failed because a table is gone.
    if (FState->Pool && FState->Pool->TakeFailure())
        FState->Tables.clear();
    const auto known = FState->Tables.find(database);
    // An empty list is never taken from memory: in a database without tables, the first one made
    // by another program is seen at once.
    if (!refresh && known != FState->Tables.end() && !known->Names.isEmpty() &&
        !known->Age.hasExpired())
        return *known;
    const QString sql = TableNamesSQL(Dialect(), database);
    // Filled aside, so a failure while reading leaves no half list. `known` must not be used from
    // here on, since reading may open the connection anew and Close empties Tables.
    TTables tables;
    for (TRowReader rows(*this, sql, {database}); rows.Next();)
        tables.Names.append(SpelledName(rows.Row().AsString(0)));
    tables.ByName = {tables.Names.begin(), tables.Names.end()};
    tables.Age.setRemainingTime(600'000);
    // The reference points into the hash and holds only until Tables changes, so callers take what
    // they need at once.
    return *FState->Tables.insert(database, std::move(tables));
}

QStringList TDbConnection::TableNames(const QString& database, bool refresh) {
    return Tables(database, refresh).Names;
}

bool TDbConnection::TableExists(const QString& table, const QString& database, bool refresh) {
    return Tables(database, refresh).ByName.contains(table);
}

TFieldDefs TDbConnection::Columns(const QString& table) {
    // "sales.orders" gives "sales" here and "orders" below; "orders" alone gives an empty database
    // and the whole name.
    const QString database = table.contains('.') ? table.section('.', 0, 0) : "";
    const QString sql = TableNamesSQL(Dialect(), database, true);
    // Asked first because the SELECT below would fail for a missing table, and on PostgreSQL that
    // would spoil an open transaction.
    if (!QueryValue(sql, {database, table.section('.', -1)}).isValid())
        return {};
    // Not kept: the next change of the table would spoil it.
    const auto statement = Statements()->Do([&](TServerLink& link) {
        // No row meets 1=0, so the answer is only the description of the columns.
        auto prepared = link.Prepare({"SELECT * FROM " + table + " WHERE 1=0", {}, {}});
        prepared->Execute({});
        return prepared;
    });
    return statement->Columns();
}

TTransaction::TTransaction(TDbConnection& connection) : FConnection(connection) {
    if (!connection.InTransaction()) {
        connection.StartTransaction();
        return;
    }
    const QString name = NextSavepoint();
    connection.Savepoint(name);
    FSavepoint = name;
    // With two functions waiting already this is 2, and a rollback of the inner transaction cuts
    // the queue back to those two.
    FBefore = connection.FState->AfterCommit.size();
}

TTransaction::~TTransaction() {
    if (FDone)
        return;
    try {
        // The outer one calls Rollback even on a lost connection, to clear the flag. An inner one
        // then does nothing and leaves that to the outer.
        if (FSavepoint.isEmpty()) {
            FConnection.Rollback();
        } else if (FConnection.InTransaction()) {
            FConnection.FState->AfterCommit.resize(FBefore);
            FConnection.RollbackToSavepoint(FSavepoint);
        }
    } catch (const EDatabaseError&) {
        // The connection is lost, and the server rolls back by itself.
    }
}

void TTransaction::Commit() {
    if (FSavepoint.isEmpty())
        FConnection.Commit();
    else
        FConnection.ReleaseSavepoint(FSavepoint);
    // Not reached when the commit raises, so the destructor still rolls back.
    FDone = true;
}

bool TTransaction::CommitWith(const QString& sql, const QVariantList& values) {
    // A savepoint of its own lets the last statement be undone alone. If it fails, at once or when
    // Commit sends it, the work before it is kept and committed below without it.
    const QString savepoint = NextSavepoint();
    FConnection.Savepoint(savepoint);
    try {
        FConnection.ExecuteLater(sql, values);
        Commit();
        return true;
    } catch (const EDatabaseError& error) {
        // Nobody can tell then whether the commit was carried out, so neither answer would be
        // true.
        if (error.Kind() == EDatabaseError::TKind::ConnectionLost)
            throw;
        // Kept because a plain `throw` in the inner handler would raise the refusal instead of the
        // first error.
        const std::exception_ptr failure = std::current_exception();
        try {
            FConnection.RollbackToSavepoint(savepoint);
        } catch (const EDatabaseError& refusal) {
            if (refusal.Kind() == EDatabaseError::TKind::ConnectionLost)
                throw;
            // What failed came before the savepoint, or ended the transaction.
            std::rethrow_exception(failure);
        }
    }
    Commit();
    return false;
}
