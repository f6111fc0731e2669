#pragma once

#include "tracking/client-core/reading/testing/sample_plant.h"

/// The sample plant with reads at workstation 20, where it has none of its own.
struct TMarkedWindows : TSamplePlant {
    static constexpr int Post = 20;

    struct TRead {
        QString User, SecondUser;
        QDateTime Time;
        QString Station = "S1";
    };
    /// One window after the other is read there.
    TMarkedWindows(TDialect dialect, const std::vector<TRead>& reads);

    int Year = 0; ///< of the windows' tables
    QString Ferestre;
};
