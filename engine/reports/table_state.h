#pragma once

#include "platform/data/dataset.h"

/// How a table is filtered, sorted and linked to a master, and its current row: what a report's
/// script may change of a table that outlives the report.
class TTableState {
public:
    explicit TTableState(TDataSet& table);
    /// A table that has other columns by now may refuse its old filter or order, and raises then.
    void PutBack() const;

private:
    TDataSet& FTable;
    TBookmark FRow;
    QString FFilter;
    bool FFiltered;
    QString FIndexFieldNames, FIndexName;
    TDataSet* FMaster = nullptr;
    QString FMasterFields;
};
