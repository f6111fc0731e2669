#include "desktop/controls/inputs/db_combo_box.h"

#include "desktop/controls/base/errors.h"

TZDDBComboBox::TZDDBComboBox(QWidget* parent) : TZDComboBox(parent) {
    connect(this, &QComboBox::activated, this, &TZDDBComboBox::StoreChoice);
}

void TZDDBComboBox::SetDataField(TDataSet* dataSet, const QString& fieldName) {
    FDataSet = dataSet;
    FFieldName = fieldName;
    FSubscription = {};
    if (dataSet) {
        FSubscription = dataSet->Subscribe([this](TDataSetNotice notice) {
            if (notice == TDataSetNotice::Destroyed)
                FDataSet = nullptr;
            ShowField();
        });
    }
    ShowField();
}

void TZDDBComboBox::ShowField() {
    const TField* field = FDataSet ? FDataSet->FindField(FFieldName) : nullptr;
    setEnabled(field && !field->ReadOnly() && !FDataSet->ReadOnly() && !FDataSet->IsEmpty());
    setCurrentIndex(field ? findText(field->AsString(), Qt::MatchFixedString) : -1);
}

void TZDDBComboBox::StoreChoice() {
    const QString chosen = currentText();
    Attempt(this, [&] {
        FDataSet->Edit();
        FDataSet->FieldByName(FFieldName).SetValue(chosen);
    });
    ShowField();
}
