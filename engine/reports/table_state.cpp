#include "engine/reports/table_state.h"

#include "platform/data/client_dataset.h"

TTableState::TTableState(TDataSet& table)
    : FTable(table), FRow(table.Active() ? table.Bookmark() : TBookmark()), FFilter(table.Filter()),
      FFiltered(table.Filtered()), FIndexFieldNames(table.IndexFieldNames()) {
    if (const auto* inMemory = dynamic_cast<const TClientDataSet*>(&table)) {
        FIndexName = inMemory->IndexName();
        FMaster = inMemory->Master();
        FMasterFields = inMemory->MasterFields();
    }
}

void TTableState::PutBack() const {
    if (FTable.Filter() != FFilter || FTable.Filtered() != FFiltered) {
        FTable.SetFiltered(false);
        FTable.SetFilter(FFilter);
        FTable.SetFiltered(FFiltered);
    }

    auto* inMemory = dynamic_cast<TClientDataSet*>(&FTable);
    const bool isLinkedAnew =
        inMemory && (inMemory->Master() != FMaster || inMemory->MasterFields() != FMasterFields);
    if (isLinkedAnew)
        inMemory->SetMaster(nullptr);
    if (inMemory && inMemory->IndexName() != FIndexName)
        inMemory->SetIndexName(FIndexName);
    if (FTable.IndexFieldNames() != FIndexFieldNames)
        FTable.SetIndexFieldNames(FIndexFieldNames);
    if (isLinkedAnew && FMaster)
        inMemory->SetMaster(FMaster, FMasterFields);
    if (FTable.Active() && FTable.BookmarkValid(FRow))
        FTable.GotoBookmark(FRow);
}
