#pragma once

#include "platform/data/internal/errors.h"
#include "platform/data/servers/statement.h"

#include <QCache>

/// The statements that an open connection keeps between their runs. It ends with the connection, or
/// when that is lost.
class TStatementPool {
public:
    TStatementPool(std::shared_ptr<TServerLink> link, TDialect dialect)
        : FLink(std::move(link)), FDialect(dialect) {}

    bool IsLost() const { return !FLink; }
    /// Looks whether the server has ended the connection meanwhile.
    bool IsAlive() {
        if (FLink && FLink->HasEnded())
            End();
        return !IsLost();
    }
    void Forget() { FKept.clear(); }
    /// Whether a statement has failed since this was last asked.
    bool TakeFailure() { return std::exchange(FHasFailed, false); }

    /// Answers what the action does with the link, and notes when the connection was lost by it.
    template <class TAction>
    auto Do(const TAction& action) {
        if (IsLost())
            throw ConnectionLostError();
        try {
            return action(*FLink);
        } catch (const EDatabaseError& error) {
            FHasFailed = true;
            if (error.Kind() == EDatabaseError::TKind::ConnectionLost)
                End();
            throw;
        }
    }
    void End();

    /// A kept statement, or a new one. It belongs to the caller until it is given back.
    std::unique_ptr<TStatement> Take(const QString& sql);
    void GiveBack(const QString& sql, std::unique_ptr<TStatement> statement);

private:
    static constexpr int MostKept = 100; ///< MariaDB has 16,382 for all connections together

    std::shared_ptr<TServerLink> FLink;
    TDialect FDialect;
    bool FHasFailed = false;
    QCache<QString, TStatement> FKept{MostKept};
};

/// A statement while somebody runs it and reads its rows. It is kept afterwards, unless it failed.
class TRunningStatement {
public:
    TRunningStatement(std::shared_ptr<TStatementPool> pool, const QString& sql);
    ~TRunningStatement();
    TRunningStatement(const TRunningStatement&) = delete;
    TRunningStatement& operator=(const TRunningStatement&) = delete;

    const QStringList& Places() const { return FStatement->Text().Places; }
    const TFieldDefs& Columns() const { return FStatement->Columns(); }
    int Execute(const QVariantList& values, int portion = 0);
    void ExecuteLater(const QVariantList& values);
    int ExecuteMany(const std::vector<QVariantList>& rows);
    bool Read(TRowBuilder& row);

private:
    template <class TAction>
    auto Do(const TAction& action) {
        FFailed = true;
        const auto result = FPool->Do([&](TServerLink&) { return action(); });
        FFailed = false;
        return result;
    }

    std::shared_ptr<TStatementPool> FPool;
    QString FSQL;
    std::unique_ptr<TStatement> FStatement;
    bool FFailed = false;
};
