#pragma once

#include "engine/designdb/database.h"
#include "engine/designdb/statements.h"
#include "platform/testing/database/database.h"

/// What must be there before the design database is.
struct TTestDesignDatabaseGround {
    std::shared_ptr<const TTestDatabase> Database;
};

/// A new design database for an engine of a test, connected:
///
///     TTestEngine engine;
///     TTestDesignDatabase db(engine); // on SQLite; the engine's DateLoc() from here on
///
/// Its offers are kept in the database, not in files.
class TTestDesignDatabase : public TTestDesignDatabaseGround, public TDateLoc {
public:
    explicit TTestDesignDatabase(TOVEngineBase& engine, TDialect dialect = TDialect::Sqlite);
    /// One that is there: that of another user, or one that the test has prepared.
    TTestDesignDatabase(TOVEngineBase& engine, std::shared_ptr<const TTestDatabase> database);

    void Insert(const QString& table, const TRowValues& values);
    /// The first column of what a statement answers, a text for each row.
    QStringList Texts(const QString& sql, const QVariantList& values = {});
    QString Text(const QString& sql, const QVariantList& values = {}); ///< those, between ","

    /// Adds a user who has just these rights. Rights count once there are two users.
    void AddUser(const QString& name, const QList<int>& rights, const QString& group = {});
    void BecomeUser(const QString& name); ///< without a password
};
