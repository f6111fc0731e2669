#pragma once

#include "tracking/client-core/connection/users.h"
#include "tracking/schema/table_names.h"

#include <QDeadlineTimer>
#include <QHash>

/// The badges of all users, by the hash of their codes: every scanned code is looked up here first.
class TBadges {
public:
    /// Reads the users again when they are older than a minute, or when asked.
    void Load(TDbConnection& connection, const TOVTarkonTableNames& names, bool reload);
    void Forget() { FAge = {}; }

    std::optional<TUtilizatorTarkon> Find(const QString& code) const;
    /// What is stored of a badge's code: 64 hexadecimal digits.
    QString Hash(const QString& code) const;
    static bool IsHash(const QString& stored);

private:
    QByteArray FSalt;
    QHash<QString, TUtilizatorTarkon> FUsers;
    QDeadlineTimer FAge;
};
