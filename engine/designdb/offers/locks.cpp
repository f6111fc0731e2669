/*
 * Marks offers and orders as open by a user, so that two people don't change the same one. The
 * lock is the user's name in DeschisDe, with the time in DataDeschisDe. Taking it is a conditional
 * UPDATE followed by a read of who holds the row now, and releasing it empties the name. SQLite
 * databases have no such locks: taking one succeeds at once and releasing does nothing.
 */
#include "engine/designdb/offers/locks.h"

#include "engine/core/engine_base.h"
#include "engine/designdb/database.h"
#include "engine/designdb/statements.h"
#include "foundation/translation/messages.h"

namespace {

// A lock older than an hour can be taken by anyone: one from 10:00 is free to others after 11:00.
QString HasRunOutSQL(TDialect dialect) {
    switch (dialect) {
    case TDialect::MySql:
        return " OR DATE_SUB(Now(), INTERVAL 1 HOUR) > DataDeschisDe";
    case TDialect::SqlServer:
        // SQL Server counts in days here: 0.0416 of a day is 59.9 minutes.
        return " OR GetDate()-0.0416 > DataDeschisDe";
    case TDialect::PostgreSql:
        // An interval without a unit is in seconds.
        return " OR Now()-INTERVAL '3600' > DataDeschisDe";
    case TDialect::Sqlite:
        break;
    }
    return {};
}

/// Nothing when there is no such row.
std::optional<bool> TakeLock(TDateLoc& db, const QString& table, const TColumnValue& key,
                             bool showsMessage) {
    if (db.IsSqlite())
        return true;
    TDbConnection& connection = db.ucDLUpdateOpti_Connect();
    // The condition is part of the UPDATE, so of two users who try together only one gets the row.
    // The read below shows which.
    connection.Execute(TakeLockSQL(db.Dialect(), table, key.Column), {db.UserName(), key.Value});
    TQuery row(connection);
    if (!OpenQuery(row, "SELECT DeschisDe FROM " + table + " WHERE " + key.Column + "=:1",
                   {key.Value}))
        return {};
    const QString holder = row.Field(0).AsString();
    if (holder != db.UserName() && showsMessage)
        db.FOVEng.ShowMessage(
            FormatText(db.FOVEng.RS().rsEsteDeschisDeXNuPoateFiModificat, {holder}));
    return holder == db.UserName();
}

void ReleaseLock(TDateLoc& db, TDbConnection& connection, const QString& table,
                 const TColumnValue& key) {
    // Only the user's own lock is released. If it ran out and someone else has taken the row
    // since, theirs stays.
    connection.Execute("UPDATE " + CheckedName(table) + " SET DeschisDe = '' WHERE " + key.Column +
                           "=:1 AND DeschisDe=:2",
                       {key.Value, db.UserName()});
}

} // namespace

bool MarcheazaDeschisInOferte(TDateLoc& db, const TOfferKey& offer, bool showsMessage) {
    const auto isHeld =
        TakeLock(db, offer.Table, {"IDUnicOferta", offer.IDUnicOferta}, showsMessage);
    if (!isHeld.has_value() && showsMessage)
        db.FOVEng.ShowMessage(FormatText(db.FOVEng.RS().rsFisierulXNuExista, {offer.IDUnicOferta}));
    return isHeld.value_or(false);
}

bool MarcheazaDeschisInComenzi(TDateLoc& db, int codUnic, bool showsMessage) {
    const auto isHeld = TakeLock(db, "Comenzi", {"CodUnic", codUnic}, showsMessage);
    if (!isHeld.has_value())
        db.FOVEng.ShowMessage(
            FormatText(db.FOVEng.RS().rsFisierulCuCodUnicXNuExista, {QString::number(codUnic)}));
    return isHeld.value_or(false);
}

void MarcheazaInchisInOferte(TDateLoc& db, const TOfferKey& offer) {
    if (!db.IsSqlite())
        ReleaseLock(db, db.ucDLUpdateOpti_Connect(), offer.Table,
                    {"IDUnicOferta", offer.IDUnicOferta});
}

void MarcheazaInchisInComenzi(TDateLoc& db, int codUnic) {
    if (!db.IsSqlite())
        ReleaseLock(db, db.ucDL, "Comenzi", {"CodUnic", codUnic});
}

// Empty when the row is free or the user's own. The time isn't looked at, so a holder is named
// even after the hour is over.
QString DeschisDeAltul(TDateLoc& db, const QString& table, const TColumnValue& key) {
    const QString holder = db.ucDL
                               .QueryValue("SELECT DeschisDe FROM " + CheckedName(table) +
                                               " WHERE " + key.Column + "=:1",
                                           {key.Value})
                               .toString();
    return holder == db.UserName() ? QString() : holder;
}

QString TakeLockSQL(TDialect dialect, const QString& table, const QString& keyColumn) {
    // The user's name fills :1 in both places. Whoever holds the lock can take it again, which
    // renews its time.
    return "UPDATE " + CheckedName(table) + " SET DeschisDe=:1, DataDeschisDe=" + SQL_NOW(dialect) +
           " WHERE " + keyColumn + "=:2 AND (DeschisDe='' OR DeschisDe IS NULL OR DeschisDe=:1" +
           HasRunOutSQL(dialect) + ')';
}

TLockGuard::~TLockGuard() {
    // An exception that left a destructor would end the program, so a failed release is only
    // logged.
    try {
        FRelease();
    } catch (const Exception& error) {
        FDb.FOVEng.AddToLog(error.Message());
    }
}
