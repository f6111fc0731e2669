#pragma once

#include "platform/data/connection.h"
#include "platform/data/servers/statement_text.h"

#include <QVariantList>

class TRowBuilder;

/// A statement that a server has prepared, with the rows that it answered last. It can be run again
/// and again with other values.
class TStatement {
public:
    explicit TStatement(const TStatementText& text) : FText(text) {}
    virtual ~TStatement() = default;
    TStatement(const TStatement&) = delete;
    TStatement& operator=(const TStatement&) = delete;

    const TStatementText& Text() const { return FText; }

    /// Runs it with a value for each place; answers how many rows it changed. With a portion, rows
    /// come from the server that many at a time. Other statements may run before they are read.
    virtual int Execute(const QVariantList& values, int portion = 0) = 0;

    /// Runs it before the next statement of its transaction does, in one message with that where
    /// the server takes several. What fails may be raised there.
    virtual void ExecuteLater(const QVariantList& values) { Execute(values); }

    /// Runs it for each list of values, without asking for rows.
    virtual int ExecuteMany(const std::vector<QVariantList>& rows) {
        int changed = 0;
        for (const QVariantList& values : rows)
            changed += Execute(values);
        return changed;
    }

    /// Of the rows that the last execution answers; none when it answers no rows.
    const TFieldDefs& Columns() const { return FColumns; }
    /// Reads the next row; false behind the last one.
    virtual bool Read(TRowBuilder& row) = 0;
    /// Forgets the rows that weren't read.
    virtual void Finish() = 0;

protected:
    /// Whether the server describes the columns (by this hash) otherwise than the last time.
    bool IsNew(size_t description) {
        return std::exchange(FDescription, description) != description;
    }
    void ForgetColumns() { FDescription = 0; }
    /// Takes the columns as the server describes them, and makes their names different.
    void SetColumns(std::vector<TFieldDef> columns);

private:
    TStatementText FText;
    TFieldDefs FColumns;
    size_t FDescription = 0;
};

/// An open connection of one kind of server. Statements share it. Errors are EDatabaseError.
class TServerLink {
public:
    virtual ~TServerLink() = default;

    /// Whether the server has ended the connection, as far as that shows without asking it.
    virtual bool HasEnded() const { return false; }

    virtual std::unique_ptr<TStatement> Prepare(const TStatementText& text) = 0;
    /// Runs a statement without places, such as COMMIT or CREATE TABLE.
    virtual void Run(const QString& sql) = 0;
    /// Begins a transaction, or does something in it, like TStatement::ExecuteLater.
    virtual void RunLater(const QString& sql) { Run(sql); }
    virtual void Flush() {} ///< runs what was to be run later
};

std::shared_ptr<TServerLink> OpenPostgres(const TConnectionSettings& settings);
std::shared_ptr<TServerLink> OpenMySql(const TConnectionSettings& settings);
std::shared_ptr<TServerLink> OpenSqlite(const TConnectionSettings& settings);
std::shared_ptr<TServerLink> OpenSqlServer(const TConnectionSettings& settings);
