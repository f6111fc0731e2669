/*
 * Tries the locks on real servers, with two connections to one database in the place of two
 * programs.
 */
#include "foundation/schema/server_lock.h"
#include "platform/testing/database/database.h"

#include <gtest/gtest.h>
#include <optional>

TEST(ServerLock, KeepsOthersOutUntilItGoesOrItsConnectionDoes) {
    for (const TDialect dialect : {TDialect::PostgreSql, TDialect::MySql}) {
        const TTestDatabase database(dialect);
        const auto first = database.Connect();
        const auto second = database.Connect();
        std::optional<TServerLock> lock(std::in_place, *first, "upgrade");
        // It takes a second connection to see this, since a session can take its own lock again on
        // both servers.
        EXPECT_THROW(TServerLock(*second, "upgrade", 0), EDatabaseError);
        EXPECT_NO_THROW(TServerLock(*second, "something else", 0));
        lock.reset();
        // The temporary frees the lock at the end of the statement, so the first connection can
        // have it again below.
        EXPECT_NO_THROW(TServerLock(*second, "upgrade", 0));
        lock.emplace(*first, "upgrade");
        first->Close();
        // The server may notice the closed connection a little later, hence the time to wait.
        EXPECT_NO_THROW(TServerLock(*second, "upgrade", 60));
    }
}

TEST(TablesLock, LetsPostgresWaitForABackupButNotForRowsLater) {
    const TTestDatabase database(TDialect::PostgreSql);
    const auto db = database.Connect();
    // Asks on the connection that holds the lock, because the setting belongs to the session.
    const auto longestWait = [&] { return db->QueryValue("SHOW lock_timeout"); };
    {
        const TTablesLock lock(*db, "upgrade");
        EXPECT_EQ(longestWait(), "0") << "for ever";
    }
    // The timeout that the connection had before the lock is back.
    EXPECT_EQ(longestWait(), "50s");
}
