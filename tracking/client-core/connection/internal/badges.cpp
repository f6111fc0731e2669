#include "tracking/client-core/connection/internal/badges.h"

#include "platform/data/row_reader.h"

#include <QRegularExpression>

void TBadges::Load(TDbConnection& connection, const TOVTarkonTableNames& names, bool reload) {
    if (!reload && !FAge.hasExpired())
        return;
    FSalt = BadgeSalt().Read(connection, names);
    if (FSalt.isEmpty())
        throw Exception("The tracking database has no salt for badges");
    FUsers.clear();
    FPrefixes = {"USER"};
    TRowReader rows(
        connection,
        "SELECT Parola, PrefixLogin, ID, UserName, NumeIntreg, CampuriModifCentrCicluri, "
        "CampuriModifCentrComenzi FROM " +
            names.Utilizatori + " ORDER BY ID DESC");
    while (rows.Next()) {
        const TRowView row = rows.Row();
        const QString stored = row.AsString(0);
        if (stored.isEmpty())
            continue;
        if (const QString prefix = row.AsString(1); !prefix.isEmpty())
            FPrefixes.insert(prefix);
        TUtilizatorTarkon user{int(row.AsInt64(2)), row.AsString(3), row.AsString(4), {}, {}};
        user.CampuriModifCentrCicluri.SetText(row.AsString(5));
        user.CampuriModifCentrComenzi.SetText(row.AsString(6));
        FUsers.insert(IsHash(stored) ? stored : Hash(row.AsString(1) + stored), user);
    }
    FAge.setRemainingTime(60'000);
}

std::optional<TUtilizatorTarkon> TBadges::Find(const QString& code) const {
    const auto user = FUsers.constFind(Hash(code));
    return user == FUsers.constEnd() ? std::nullopt : std::optional(*user);
}

bool TBadges::HavePrefixOf(const QString& typed) const {
    return std::any_of(FPrefixes.begin(), FPrefixes.end(), [&](const QString& prefix) {
        const qsizetype at = typed.indexOf(prefix, 0, Qt::CaseInsensitive);
        return at >= 0 && typed.size() > at + prefix.size();
    });
}

bool TBadges::IsHash(const QString& stored) {
    static const QRegularExpression digits("^[0-9a-f]{64}\\z");
    return digits.match(stored).hasMatch();
}
