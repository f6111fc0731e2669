#pragma once

#include "platform/data/database_error.h"
#include "platform/data/field_defs.h"

#include <QDateTime>
#include <QStringList>
#include <QVariantList>

#include <functional>
#include <memory>
#include <vector>

enum class TDialect { MySql, SqlServer, PostgreSql, Sqlite };

/// "MySQL", "SQL Server", "PostgreSQL", "SQLite": the names that settings and tables use.
QString ProviderName(TDialect dialect);
/// Raises EConvertError for another name.
TDialect DialectFromProviderName(const QString& name);

struct TConnectionSettings {
    TDialect Dialect = TDialect::PostgreSql;
    QString Host;
    int Port = 0;     ///< 0: the server's usual one
    QString Database; ///< for SQLite the file, or ":memory:"
    QString User;
    QString Password;
    QString Schema;          ///< PostgreSQL: where tables without a schema before them stand
    QString ApplicationName; ///< what the server's administrator reads; not on MySQL
    int ConnectTimeout = 10; ///< seconds
    int SilenceTimeout = 60; ///< seconds until a connection whose network has gone silent is lost
    /// Seconds that a transaction may hear nothing from its program before the server ends it: a
    /// computer that has dropped out keeps its rows from others no longer. 0: for ever.
    int IdleTransactionTimeout = 0;
};

class TStatementPool;

/// One connection to a database, used only in the thread that opened it. Statements are prepared
/// once and kept until the connection closes.
class TDbConnection {
public:
    TDbConnection();
    ~TDbConnection();
    TDbConnection(const TDbConnection&) = delete;
    TDbConnection& operator=(const TDbConnection&) = delete;

    const TConnectionSettings& Settings() const;
    void SetSettings(const TConnectionSettings& settings); ///< takes effect at the next Open
    TDialect Dialect() const { return Settings().Dialect; }

    /// Connects unless it is connected. Raises EDatabaseError, whose text never holds the password.
    void Open();
    void Close(); ///< an open transaction is rolled back
    /// False also when the connection was lost: Open connects anew.
    bool Connected() const;
    /// From now on a lost connection opens anew for the next statement, after `prepare` has run.
    /// Within a transaction it doesn't: there, all statements fail until it is rolled back. After
    /// some idle minutes the server is asked first whether the connection is lost.
    void ReopenWhenLost(std::function<void()> prepare);
    /// Leaves the server's place to others until the next statement, for which the connection opens
    /// anew as if it had been lost.
    void Pause();
    /// Asks the server; a lost connection is closed.
    bool Ping();

    bool InTransaction() const; ///< of a TTransaction; false when the connection was lost in it
    /// Runs it when the transaction has been committed, and never when it is rolled back; at once
    /// without one. It raises nothing.
    void AfterCommit(std::function<void()> run);

    /// Runs a statement with its values for `:1`, `:2` … and answers how many rows it changed.
    int Execute(const QString& sql, const QVariantList& values = {});
    /// Runs a statement of a transaction that has no answer, at the latest when the transaction is
    /// committed. A server far away is then asked less often. What fails may be raised there.
    void ExecuteLater(const QString& sql, const QVariantList& values);
    /// Runs it once for each row of values, all or none: faster than one by one.
    int ExecuteMany(const QString& sql, const std::vector<QVariantList>& rows);
    /// The first column of the first row; invalid without a row.
    QVariant QueryValue(const QString& sql, const QVariantList& values = {});

    QDateTime ServerTime();
    /// Tables of the current database, or of another one (a schema on PostgreSQL); read again when
    /// asked to refresh, and after ten minutes.
    QStringList TableNames(const QString& database = {}, bool refresh = false);
    bool TableExists(const QString& table, const QString& database = {}, bool refresh = false);
    /// The columns that a table has now, none when there is no such table; its name may stand
    /// behind a database's or schema's. Texts carry their length in characters.
    TFieldDefs Columns(const QString& table);

private:
    friend class TQuery;
    friend class TRowReader;
    friend class TTransaction;
    /// Raises EDatabaseError when the connection is closed, or lost for good.
    const std::shared_ptr<TStatementPool>& Statements();
    void Run(const QString& sql);      ///< a statement without values and rows
    void RunLater(const QString& sql); ///< one that begins a transaction or belongs to it
    void RunWithWhatWaits(const QString& sql);

    void StartTransaction();
    void Commit();
    void Rollback();
    void Savepoint(const QString& name);
    void RollbackToSavepoint(const QString& name);
    void ReleaseSavepoint(const QString& name); ///< what was done since stays

    struct TTables;
    const TTables& Tables(const QString& database, bool refresh);

    struct TState;
    std::unique_ptr<TState> FState;
};

/// Rolls back at the end of the scope unless it was committed. Within another transaction it is a
/// savepoint, and the outer one decides in the end. On PostgreSQL a statement that fails spoils the
/// innermost one: nothing more runs in it.
class TTransaction {
public:
    explicit TTransaction(TDbConnection& connection);
    ~TTransaction();
    void Commit(); ///< raises EDatabaseError when the server has rolled it back instead
    /// Commits with a last statement; without it when it fails, and then answers false.
    bool CommitWith(const QString& sql, const QVariantList& values);
    TTransaction(const TTransaction&) = delete;
    TTransaction& operator=(const TTransaction&) = delete;

private:
    TDbConnection& FConnection;
    QString FSavepoint; ///< empty for the outer one
    size_t FBefore = 0; ///< how much was to be run after the commit already
    bool FDone = false;
};
