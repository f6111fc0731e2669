#pragma once

#include "tracking/client-core/connection/users.h"
#include "tracking/schema/settings.h"

#include <QDeadlineTimer>
#include <QHash>
#include <QSet>

/// The badges of all users, by the hash of their codes: every scanned code is looked up here first.
class TBadges {
public:
    /// Reads the users again when they are older than a minute, or when asked.
    void Load(TDbConnection& connection, const TOVTarkonTableNames& names, bool reload);
    void Forget() { FAge = {}; }

    std::optional<TUtilizatorTarkon> Find(const QString& code) const;
    bool HavePrefixOf(const QString& typed) const;
    QStringList Prefixes() const { return FPrefixes.values(); }
    QString Hash(const QString& code) const { return BadgeHash(code, FSalt); }
    /// Otherwise it is a clear password of an older program.
    static bool IsHash(const QString& stored);

private:
    QString FSalt;
    QHash<QString, TUtilizatorTarkon> FUsers;
    QSet<QString> FPrefixes{"USER"}; ///< the usual one, until the users are known
    QDeadlineTimer FAge;
};
