#pragma once

#include "platform/data/database_error.h"
#include "platform/data/field_defs.h"

#include <QDateTime>
#include <QStringList>
#include <QVariantList>

#include <memory>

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
    int ConnectTimeout = 10; ///< seconds
};

class QSqlDatabase;
class TStatement;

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

    void Open(); ///< raises EDatabaseError; its text never holds the password
    void Close();
    /// False also after a statement has failed because the connection was lost.
    bool Connected() const;
    /// Asks the server; a lost connection is closed.
    bool Ping();

    // Transactions. Savepoints nest inside one.
    void StartTransaction();
    void Commit();
    void Rollback();
    bool InTransaction() const;
    void Savepoint(const QString& name);
    void RollbackToSavepoint(const QString& name);

    /// Runs a statement with its values for `:1`, `:2` … and answers how many rows it changed.
    int Execute(const QString& sql, const QVariantList& values = {});
    /// The first column of the first row; invalid without a row.
    QVariant QueryValue(const QString& sql, const QVariantList& values = {});

    QDateTime ServerTime();
    /// Tables of the current database, or of another one (a schema on PostgreSQL); read again when
    /// asked to refresh.
    QStringList TableNames(const QString& database = {}, bool refresh = false);
    bool TableExists(const QString& table, const QString& database = {}, bool refresh = false);
    /// The columns that a table has now, none when there is no such table; its name may stand
    /// behind a database's or schema's. Texts carry their length in characters.
    TFieldDefs Columns(const QString& table);

private:
    friend class TStatement;
    struct TState;
    std::unique_ptr<TState> FState;
};

/// Rolls back at the end of the scope unless it was committed.
class TTransaction {
public:
    explicit TTransaction(TDbConnection& connection);
    ~TTransaction();
    void Commit();
    TTransaction(const TTransaction&) = delete;
    TTransaction& operator=(const TTransaction&) = delete;

private:
    TDbConnection* FConnection;
};
