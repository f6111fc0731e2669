/*
 * Passes the dataset's notices on to the control and reads or writes the field by name on each
 * call, so no field pointer is kept.
 */
#include "desktop/controls/inputs/field_link.h"

void TFieldLink::SetDataField(TDataSet* dataSet, const QString& fieldName) {
    FDataSet = dataSet;
    FFieldName = fieldName;
    FSubscription = {};
    if (dataSet) {
        FSubscription = dataSet->Subscribe([this](TDataSetNotice notice) {
            if (notice == TDataSetNotice::Destroyed)
                FDataSet = nullptr;
            FOnChange();
        });
    }
    FOnChange();
}

const TField* TFieldLink::Field() const {
    return FDataSet ? FDataSet->FindField(FFieldName) : nullptr;
}

bool TFieldLink::CanEdit() const {
    const TField* field = Field();
    return field && !field->ReadOnly() && !FDataSet->ReadOnly() && !FDataSet->IsEmpty();
}

void TFieldLink::Store(const QVariant& value) {
    // Needs a dataset; CanEdit() tells beforehand.
    FDataSet->Edit();
    FDataSet->FieldByName(FFieldName).SetValue(value);
}
