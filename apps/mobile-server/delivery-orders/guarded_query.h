#pragma once

#include "platform/data/query.h"

/// Live rows whose changes are written only as the owner says, and read back afterwards with what
/// others have changed meanwhile.
class TGuardedQuery : public TQuery {
public:
    using TWrite = std::function<void()>;
    /// Gets each posted row while the fields show its new values. Calls `write` in the transaction
    /// that it has made its checks in, or raises.
    using TGuard = std::function<void(TGuardedQuery& row, const TWrite& write)>;

    TGuardedQuery(TDbConnection& connection, TGuard guard)
        : TQuery(connection), FGuard(std::move(guard)) {
        AfterPost = [this](TDataSet&) {
            if (Bookmark() == FPosted) // unless the filter hides it now
                RefreshRecord();
        };
    }

private:
    void StoreRow() override {
        FPosted = Bookmark();
        FGuard(*this, [this] { TQuery::StoreRow(); });
    }

    TGuard FGuard;
    TBookmark FPosted;
};
