#pragma once

#include "platform/testing/database/database.h"
#include "tracking/client-core/connection/connection.h"

#include <QTemporaryDir>

/// A new plant on one of the private servers: a design database with its users and the tracking
/// database beside it, and settings of their own that lead there. All of it goes with the object.
class TTestPlant {
public:
    explicit TTestPlant(TDialect dialect);
    ~TTestPlant();

    const TServerAddress& Address() const { return FAddress; }
    const TOVTrsStringsV2& TS() const { return *FTexts; }
    /// One more connection, as each program has one.
    std::unique_ptr<TOVConnection> Connect() const;

    /// Adds a user whose badge has the code prefix + password.
    TUtilizatorTarkon AddUser(const QString& userName, const QString& prefix,
                              const QString& password);

private:
    QTemporaryDir FSettings;
    TTestDatabase FDatabase;
    TServerAddress FAddress;
    std::unique_ptr<TOVTrsStringsV2> FTexts;
    std::unique_ptr<TOVConnection> FConnection;
};

/// Ends a connection from outside, as a restarted server or a pulled cable does.
void CutConnection(TDbConnection& victim);
