#pragma once

#include "platform/data/client_dataset.h"
#include "tracking/client-core/reading/counters/read_statistics.h"

class TOVTrsStringsV2;

/// What was read today and this month.
struct TTotalCitiri {
    double Azi = 0;
    double Luna = 0;
};

/// Counts the reads that the logged user sees: the user's own, or those of the whole station.
class TReadCounters {
public:
    /// Both must outlive it.
    TReadCounters(TOVConnection& connection, const TOVTrsStringsV2& texts);

    TTotalCitiri Total(const TPost& post, const TContorizare& mode);
    /// "Ferestre: 12/zi, 240/lună"; empty for a workstation that reads nothing in particular.
    QString Caption(const TPost& post, const TContorizare& mode, double factor);

    /// A row for each workstation that reads something: its number, its name and the totals.
    TClientDataSet& cdsTabContorCitiri() { return FTable; }
    void RefreshTable(TDataSet& posturi, const TContorizare& mode);

private:
    TOVConnection& FConnection;
    const TOVTrsStringsV2& FTexts;
    TQuery FQuery;
    TClientDataSet FTable;
};
