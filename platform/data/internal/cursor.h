#pragma once

#include "platform/data/dataset.h"
#include "platform/data/rows/shown_rows.h"

#include <array>

struct TSubscriber {
    std::function<void(TDataSetNotice)> Notify;
    bool Ended = false;
};
using TSubscribers = std::vector<std::shared_ptr<TSubscriber>>;

inline void Call(const TDataSet::TEvent& event, TDataSet& dataSet) {
    if (event)
        event(dataSet);
}

/// Where a dataset stands among its rows, and what it is doing there.
struct TDataSet::TCursor final : IRowObserver {
    // Kept while the dataset is closed
    TFieldDefs Calculated;
    QString Filter;
    bool Filtered = false;
    std::function<bool(const TRowView&)> FilterFunction;
    QString IndexFieldNames;
    bool ReadOnly = false;

    // Kept while it is open
    std::shared_ptr<TRowStore> Store;
    std::unique_ptr<TShownRows> Shown;
    std::vector<std::unique_ptr<TField>> Fields;
    /// Which field was last asked for by a name at an address: a literal is always at the same one.
    mutable std::array<quint16, 256> FieldByAddress{};
    std::unique_ptr<TRowBuilder> Edited; ///< the row being edited or entered; else all null
    TDataSetState State = TDataSetState::Inactive;
    TRowId Row = NoRow;               ///< the current one
    qsizetype Place = -1;             ///< where it is shown
    const TRowView* Tested = nullptr; ///< reads as the current row while a filter looks at it
    bool Bof = true;
    bool Eof = true;
    bool Modified = false;
    bool AllFetched = true;
    qsizetype NewPlace = 0; ///< where the row being entered is shown

    quint64 SearchedVersion = 0; ///< of the store
    int Searches = 0;            ///< that the order didn't serve, since the rows last changed

    std::shared_ptr<TSubscribers> Subscribers = std::make_shared<TSubscribers>();
    int ControlsDisabled = 0;
    unsigned PendingNotices = 0; ///< a bit for each that came while controls were disabled
    bool Silent = false;         ///< the dataset itself changes the rows, and will tell

    ~TCursor() override { Detach(); }

    void Attach(std::shared_ptr<TRowStore> store);
    void Detach();
    TField* FindField(QAnyStringView name) const;
    /// Moves to the place, or to the last row when it lies behind that.
    void Stand(qsizetype place) {
        Place = std::min(place, Shown->Size() - 1);
        Row = Place < 0 ? NoRow : (*Shown)[Place];
    }
    void StandFirst() {
        Stand(0);
        Bof = true;
        Eof = Place < 0;
    }
    void Notify(TDataSetNotice notice) {
        if (ControlsDisabled)
            PendingNotices |= 1u << unsigned(notice);
        else if (!Subscribers->empty())
            TellSubscribers(notice);
    }
    void TellSubscribers(TDataSetNotice notice) const;

    void RowChanging(TRowId row) override { Shown->RowChanging(row); }
    void RowChanged(TRowId row) override;
    void AllRowsChanged() override;
    void FindPlaceAgain(); ///< of the current row; the nearest one when it isn't shown any more
};
