/*
 * Lends prepared statements by their SQL text. A running statement takes one out of the pool,
 * sends its calls through the pool's Do, which notices a lost connection, and gives the statement
 * back when it is destroyed.
 */
#include "platform/data/servers/statement_pool.h"

void TStatementPool::End() {
    // The statements go first, while the link that prepared them is still held.
    FKept.clear();
    FLink.reset();
}

std::unique_ptr<TStatement> TStatementPool::Take(const QString& sql) {
    // take() moves it out of the cache, so two runs of the same text at once get two statements.
    if (TStatement* kept = FKept.take(sql))
        return std::unique_ptr<TStatement>(kept);
    return Do([&](TServerLink& link) { return link.Prepare(ParseStatement(sql, FDialect)); });
}

void TStatementPool::GiveBack(const QString& sql, std::unique_ptr<TStatement> statement) {
    if (!IsLost())
        FKept.insert(sql, statement.release());
}

TRunningStatement::TRunningStatement(std::shared_ptr<TStatementPool> pool, const QString& sql)
    : FPool(std::move(pool)), FSQL(sql), FStatement(FPool->Take(sql)) {}

TRunningStatement::~TRunningStatement() {
    // Do sets this before each action and clears it afterwards, so an exception leaves it set.
    if (FFailed)
        return;
    FStatement->Finish();
    FPool->GiveBack(FSQL, std::move(FStatement));
}

int TRunningStatement::Execute(const QVariantList& values, int portion) {
    return Do([&] { return FStatement->Execute(values, portion); });
}

void TRunningStatement::ExecuteLater(const QVariantList& values) {
    Do([&] {
        FStatement->ExecuteLater(values);
        // Do stores the result of its action, which therefore can't be void.
        return true;
    });
}

int TRunningStatement::ExecuteMany(const std::vector<QVariantList>& rows) {
    return Do([&] { return FStatement->ExecuteMany(rows); });
}

bool TRunningStatement::Read(TRowBuilder& row) {
    return Do([&] { return FStatement->Read(row); });
}
