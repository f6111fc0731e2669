#pragma once

#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/connection/internal/badges.h"
#include "tracking/schema/tracking_database.h"

struct TOVConnection::TState {
    explicit TState(const TOVTrsStringsV2& texts) : TS(texts) {}

    const TOVTrsStringsV2& TS;

    // The settings as they are stored, as far as this program knows
    TSettingsScope Scope = TSettingsScope::User;
    TServerAddress StoredAddress;
    TServerSettings StoredServer;
    QString WhyUnread;            ///< empty when they could be read
    TServerAddress FailedAddress; ///< with which the last Connect has failed

    TDbConnection Connection;
    TDateOVTarkon Tracking{Connection};
    TQuery Query{Connection};

    TBadges Badges;
    TUtilizatorTarkon User, SecondUser;

    QString UserNameOV;
    QList<int> RightsOV;
    QString FiltruObligOferte;
};
