#pragma once

#include "platform/report/layout/band_plan.h"
#include "platform/report/views/view.h"

#include <exception>

enum class TAggregateKind { Sum, Avg, Min, Max, Count };
QStringList AggregateNames();
/// Before a second name of each, which no object hides.
constexpr char AggregatePrefix[] = "ReportAggregate";

/// An expression of a text or a band as the script's language takes it: each field stands in angle
/// brackets, and an aggregate is called by its second name.
QString ScriptFormOf(const QString& expression);

/// A call such as SUM(<Items."Price">, MasterData1, 1).
struct TAggregateCall {
    enum { CountsInvisible = 1, RunsOn = 2 };

    TAggregateKind Kind = TAggregateKind::Sum;
    QString Expression;
    const TReportComponent* Band = nullptr; ///< null: the holder's own data band
    int Flags = 0;

    bool operator==(const TAggregateCall&) const = default;
};

/// The sums, counts and extremes of a report. They must hear of rows before anybody asks, so the
/// template's texts are searched for calls first.
class TAggregates {
public:
    void FindCalls(const TReportTemplate& root, const std::list<TPagePlan>& plans);
    void Clear();

    /// A row counts for the aggregates in its own band before it is printed, and for all others
    /// once it stands on a sheet.
    void AddRow(const TReportBand& band, bool isPlaced, IViewData& data);
    /// Of the rows since the holder was last printed.
    TScriptValue Value(const TAggregateCall& call, const TReportComponent* holder);
    void BandPrinted(const TReportBand& band);

    /// Counts rows: names the place from which they move on, or are taken back.
    qint64 Clock() const { return FClock; }
    /// Rows from there on are on their way to the next sheet, and aren't this one's.
    void HideFrom(qint64 clock) { FHiddenFrom = clock; }
    void ShowAll() { FHiddenFrom = NothingHidden; }
    void DropFrom(qint64 clock);

private:
    static constexpr qint64 NothingHidden = std::numeric_limits<qint64>::max();

    struct TEntry {
        qint64 Clock;
        TScriptValue Value;
        TScriptValue Total; ///< of the entries up to this one: their sum or extreme
    };
    struct TAggregate {
        TAggregateCall Call;
        const TReportComponent* Holder; ///< null for a call in the script or in a variable
        const TReportComponent* Rows;
        const TReportComponent* Reader = nullptr; ///< the band that last asked
        std::vector<TEntry> Entries = {};
        /// What only looked like a call is never asked, and so its errors wait for that.
        std::exception_ptr Error = {};

        void Add(qint64 clock, const TScriptValue& value);
        size_t CountBefore(qint64 clock) const;
    };

    void FindCallsIn(const QString& text, const TReportComponent* holder,
                     const std::function<const TReportComponent*(const QString&)>& rowsOf);

    const TReportTemplate* FRoot = nullptr;
    std::vector<TAggregate> FAggregates;
    qint64 FClock = 0;
    qint64 FHiddenFrom = NothingHidden;
};
