/*
 * Keeps a dataset's place among its shown rows while the store beneath it changes, and passes the
 * news on to subscribers. The store calls RowChanged or AllRowsChanged; each updates the shown
 * rows first, then finds the current row again and only then notifies, so subscribers see a
 * settled cursor.
 */
#include "platform/data/internal/cursor.h"

void TDataSet::TCursor::Attach(std::shared_ptr<TRowStore> store) {
    Detach();
    Store = std::move(store);
    Shown = std::make_unique<TShownRows>(*Store);
    Edited = std::make_unique<TRowBuilder>(Store->Layout());
    // Comes last, as the store's calls use Shown.
    Store->AddObserver(this);
}

void TDataSet::TCursor::Detach() {
    if (Store)
        Store->RemoveObserver(this);
    Fields.clear();
    Edited.reset();
    Shown.reset();
    Store.reset();
}

TField* TDataSet::TCursor::FindField(QAnyStringView name) const {
    const quint64 address = quint64(quintptr(name.data()));
    // The top 8 bits of the product choose one of 256 slots. A slot is only a guess: the name is
    // compared below, so two names in one slot cost a search, not a wrong field.
    quint16& last = FieldByAddress[address * 0x9E3779B97F4A7C15 >> 56];
    if (last < Fields.size() && name == Fields[last]->Name())
        return Fields[last].get();
    const int index = Store ? Store->Fields().IndexOf(name.toString()) : -1;
    if (index < 0)
        return nullptr;
    last = quint16(index);
    return Fields[size_t(index)].get();
}

void TDataSet::TCursor::FindPlaceAgain() {
    const bool hasStayed = Place >= 0 && Place < Shown->Size() && (*Shown)[Place] == Row;
    const qsizetype found = Row == NoRow ? -1 : hasStayed ? Place : Shown->Find(Row);
    if (State == TDataSetState::Edit && Store->Contains(Row)) {
        Place = found >= 0 ? found : Place;
        return; // also when the filter hides it by now: posting decides
    }
    if (State == TDataSetState::Edit) {
        State = TDataSetState::Browse; // another dataset has deleted the row
        Edited->Clear();
    }
    NewPlace = std::min(NewPlace, Shown->Size());
    if (found >= 0)
        Place = found;
    else if (Place < 0)
        StandFirst();
    else
        Stand(Place);
    if (Place < 0)
        Bof = Eof = true;
}

void TDataSet::TCursor::RowChanged(TRowId row) {
    const auto settle = [this] {
        if (Silent)
            return;
        FindPlaceAgain();
        Notify(TDataSetNotice::Rows);
    };
    try {
        Shown->RowChanged(row);
    } catch (...) {
        // The place is settled even when updating the shown rows fails, or it might no longer
        // belong to the current row.
        settle();
        throw;
    }
    settle();
}

void TDataSet::TCursor::AllRowsChanged() {
    Shown->AllRowsChanged();
    FindPlaceAgain();
    Notify(TDataSetNotice::Rows);
}

void TDataSet::TCursor::TellSubscribers(TDataSetNotice notice) const {
    // The copy also keeps each subscriber alive during the loop; Ended skips those that leave
    // meanwhile.
    const TSubscribers subscribers = *Subscribers; // they may come and go meanwhile
    for (const auto& subscriber : subscribers) {
        if (!subscriber->Ended)
            subscriber->Notify(notice);
    }
}
