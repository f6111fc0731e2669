#pragma once

#include "foundation/data/zd_client_dataset.h"

/// Calls `visit` with a cursor on each row of a hardware set, if there is one. The set's own cursor
/// stays, since a rule that is walking it may be the one who asks.
template <class TVisit>
void ForEachHardwareRow(TZDClientDataSet* set, TVisit visit) {
    if (!set || !set->Active())
        return;
    TClientDataSet row;
    row.CloneCursor(*set);
    for (row.First(); !row.Eof(); row.Next())
        visit(std::as_const(row));
}
