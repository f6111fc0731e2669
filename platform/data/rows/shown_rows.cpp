/*
 * Shows a window, from FBegin to FEnd, onto a sorted list of rows. The list is the store's shared
 * index or, with a filter, a private one of the rows that pass. RowChanging must come before a
 * row's values change and RowChanged after it, so that the private list can move the row and the
 * window is searched anew.
 */
#include "platform/data/rows/shown_rows.h"

qsizetype TShownRows::Find(TRowId row) const {
    if (!FStore->Contains(row))
        return -1;
    // With a range from 5 to 8, place 3 gives −2 and is raised to −1, while place 8 gives 3, which
    // is past the end.
    const qsizetype place = Index().Find(row) - FBegin;
    return place < Size() ? std::max<qsizetype>(place, -1) : -1;
}

void TShownRows::SetOrder(const TRowOrder& order) {
    FOrdered = FStore->Index(order);
    ClearRange();
    AllRowsChanged();
}

void TShownRows::SetFilter(TFilter passes) {
    std::swap(FPasses, passes);
    try {
        AllRowsChanged();
    } catch (...) {
        // FFiltered is replaced only after all rows were tested, so it still fits the old filter.
        std::swap(FPasses, passes);
        throw;
    }
}

void TShownRows::AllRowsChanged() {
    std::unique_ptr<TRowIndex> filtered;
    if (FPasses) {
        filtered = std::make_unique<TRowIndex>(*FStore, FOrdered->Order());
        const TRowList& rows = FOrdered->Rows();
        std::vector<TRowId> passing;
        for (qsizetype i = 0; i < rows.Size(); ++i) {
            if (const TRowId row = rows[i]; FPasses((*FStore)[row]))
                passing.push_back(row);
        }
        filtered->AssignSorted(passing);
    }
    FFiltered = std::move(filtered);
    UpdateRange();
}

void TShownRows::SetRange(TKey from, TKey to) {
    FFrom = std::move(from);
    FTo = std::move(to);
    FEnd = 0;
    UpdateRange();
}

void TShownRows::ClearRange() {
    FBegin = 0;
    FEnd = -1;
}

void TShownRows::UpdateRange() {
    if (FEnd < 0)
        return;
    FBegin = Index().FindKey(FFrom);
    FEnd = std::max(FBegin, Index().FindKey(FTo, true));
}

qsizetype TShownRows::FindKey(const TKey& key) const {
    return std::clamp<qsizetype>(Index().FindKey(key) - FBegin, 0, Size());
}

void TShownRows::RowChanging(TRowId row) {
    if (FFiltered)
        FFiltered->Remove(row);
}

void TShownRows::RowChanged(TRowId row) {
    if (FFiltered && FStore->Contains(row) && FPasses((*FStore)[row]))
        FFiltered->Add(row);
    UpdateRange();
}
