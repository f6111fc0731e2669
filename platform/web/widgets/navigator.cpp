#include "platform/web/internal/batch.h"
#include "platform/web/widgets/grid.h"

TWebNavigator::TWebNavigator(const QString& name) : TWebWidget("navigator", name) {}

void TWebNavigator::SetDataSet(TDataSet* dataSet) {
    FDataSet = dataSet;
    FSubscription = {};
    if (dataSet)
        FSubscription = dataSet->Subscribe([this](TDataSetNotice) { NoteChange(); });
    NoteChange();
}

void TWebNavigator::Prepare(TWebBatch&) {
    const bool isOpen = FDataSet && FDataSet->Active();
    const bool canWrite = isOpen && !FDataSet->ReadOnly();
    QJsonArray buttons;
    const auto add = [&](const char* action, bool enabled) {
        buttons.append(QJsonObject{{"action", action}, {"disabled", !enabled}});
    };
    add("insert", canWrite && !(FHasPostButtons && FDataSet->IsEditing()));
    add("delete", canWrite && FDataSet->RowCount() > 0);
    if (FHasPostButtons) {
        add("post", canWrite && FDataSet->IsEditing());
        add("cancel", canWrite && FDataSet->IsEditing());
    }
    if (OnRefresh)
        add("refresh", isOpen);
    Set("buttons", buttons);
}

void TWebNavigator::Receive(const QString& event, const QJsonObject& details) {
    if (event != "click")
        return TWebWidget::Receive(event, details);
    if (!FDataSet || !FDataSet->Active())
        return;
    const QString action = details["action"].toString();
    if (action == "insert") {
        FDataSet->Append();
        if (OnInsert)
            OnInsert();
    } else if (action == "delete" && FDataSet->RowCount() > 0)
        FDataSet->Delete(); // the browser has asked
    else if (action == "post" && FDataSet->IsEditing())
        FDataSet->Post();
    else if (action == "cancel" && FDataSet->IsEditing())
        FDataSet->Cancel();
    else if (action == "refresh" && OnRefresh)
        OnRefresh();
}
