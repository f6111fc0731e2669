#include "desktop/controls/inputs/db_memo.h"

#include "desktop/controls/base/errors.h"

TDBMemo::TDBMemo(QWidget* parent) : QPlainTextEdit(parent) {
    connect(this, &QPlainTextEdit::textChanged, this, &TDBMemo::StoreText);
    SetDataField(nullptr);
}

void TDBMemo::SetDataField(TDataSet* dataSet, const QString& fieldName) {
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

void TDBMemo::ShowField() {
    if (FIsStoring)
        return;
    const TField* field = FDataSet ? FDataSet->FindField(FFieldName) : nullptr;
    setReadOnly(!field || field->ReadOnly() || FDataSet->ReadOnly() || FDataSet->IsEmpty());
    const QString text = field ? field->AsString().remove('\r') : QString();
    if (text == toPlainText())
        return;
    const QSignalBlocker blocker(this);
    setPlainText(text);
}

void TDBMemo::StoreText() {
    if (isReadOnly())
        return;
    FIsStoring = true;
    Attempt(this, [this] {
        FDataSet->Edit();
        FDataSet->FieldByName(FFieldName).SetValue(toPlainText().replace('\n', "\r\n"));
    });
    FIsStoring = false;
    ShowField();
}
