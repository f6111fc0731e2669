#pragma once

#include "foundation/text/string_list.h"

/// Whether a user of production tracking is the administrator.
inline bool EsteNumeAdmin(const QString& userName) {
    return userName.compare(QLatin1String("Admin"), Qt::CaseInsensitive) == 0;
}

/// Somebody who works in production and logs in with a badge.
struct TUtilizatorTarkon {
    int ID = 0;
    QString UserName; ///< empty: nobody
    QString NumeIntreg;
    // Columns of the summaries that the user may change
    TStringList CampuriModifCentrCicluri;
    TStringList CampuriModifCentrComenzi;
};

/// The outcome of the administrator's login with a password.
enum class TLoginAdministrator {
    Admis,
    Refuzat,
    FaraParola, ///< a new database: the administrator has to choose one first
};

/// A user named "0" without a list of rights holds them all.
bool UtilizatorAreDrept(const QString& userName, int right, const QList<int>& rights);
