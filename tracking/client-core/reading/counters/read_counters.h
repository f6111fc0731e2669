#pragma once

#include "platform/data/client_dataset.h"
#include "tracking/client-core/reading/counters/read_statistics.h"

#include <QDeadlineTimer>

#include <map>
#include <optional>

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

    /// Of the days before today it knows what was read some minutes ago.
    TTotalCitiri Total(const TPost& post, const TContorizare& mode) {
        return Total(post, mode, Today());
    }
    /// A read of that day has gone from this workstation.
    void ForgetEarlier(int post, const QDate& day);
    /// "Ferestre: 12/zi, 240/lună"; empty for a workstation that reads nothing in particular. "?"
    /// stands for numbers while the workstation's condition can't be understood.
    QString Caption(const TPost& post, const TContorizare& mode, double factor);

    /// A row for each workstation that reads something: its number, its name and the totals.
    TClientDataSet& cdsTabContorCitiri() { return FTable; }
    void RefreshTable(TDataSet& posturi, const TContorizare& mode);

private:
    QDate Today() const; ///< asks the server
    TTotalCitiri Total(const TPost& post, const TContorizare& mode, const QDate& today);
    double Count(const QDate& first, const QDate& end, const TPost& post, TContorizare mode);
    double Sum(const TPost& post, const TContorizare& mode);
    std::optional<TTotalCitiri> TotalIfItCanBeCounted(const TPost& post, const TContorizare& mode,
                                                      const QDate& today);

    TOVConnection& FConnection;
    const TOVTrsStringsV2& FTexts;
    TQuery FQuery;
    TClientDataSet FTable;
    /// What was read this month before today: by day, workstation, user, station and kind of total.
    std::map<std::tuple<QDate, int, QString, QString, TTipTotalCitiri, bool>, double> FEarlier;
    QDeadlineTimer FEarlierIsFresh;
};
