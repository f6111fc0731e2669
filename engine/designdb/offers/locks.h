#pragma once

#include "engine/designdb/offers/offer_state.h"
#include "engine/designdb/statements.h"

// Who edits an offer or an order holds its lock: the row has the user's name. It can be taken
// again, and after an hour by another. It is taken before a transaction, never within one. SQLite
// has one user, and no locks.

/// Whether the current user holds it now; if asked, the user is told who does.
bool MarcheazaDeschisInOferte(TDateLoc& db, const TOfferKey& offer, bool showsMessage);
bool MarcheazaDeschisInComenzi(TDateLoc& db, int codUnic, bool showsMessage);
// Another user's stays.
void MarcheazaInchisInOferte(TDateLoc& db, const TOfferKey& offer);
void MarcheazaInchisInComenzi(TDateLoc& db, int codUnic);

/// Who has it open instead of the current user: an order is edited for longer than its lock holds.
/// Empty when nobody has.
QString DeschisDeAltul(TDateLoc& db, const QString& table, const TColumnValue& key);

/// For the user `:1`, on the row whose key is `:2`.
QString TakeLockSQL(TDialect dialect, const QString& table, const QString& keyColumn);

/// Gives a lock back at the end of a scope. An error of that is logged: the lock runs out anyway.
class TLockGuard {
public:
    TLockGuard(TDateLoc& db, std::function<void()> release)
        : FDb(db), FRelease(std::move(release)) {}
    ~TLockGuard();
    TLockGuard(const TLockGuard&) = delete;
    TLockGuard& operator=(const TLockGuard&) = delete;

private:
    TDateLoc& FDb;
    std::function<void()> FRelease;
};
