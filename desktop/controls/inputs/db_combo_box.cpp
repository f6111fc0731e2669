/*
 * A user's choice goes to the field through activated, which setCurrentIndex() does not emit, so
 * showing a row never stores it back.
 */
#include "desktop/controls/inputs/db_combo_box.h"

#include "desktop/controls/base/errors.h"

TZDDBComboBox::TZDDBComboBox(QWidget* parent) : TZDComboBox(parent) {
    connect(this, &QComboBox::activated, this, &TZDDBComboBox::StoreChoice);
}

void TZDDBComboBox::ShowField() {
    const TField* field = FLink.Field();
    setEnabled(FLink.CanEdit());
    // A text without an item gives -1, an empty choice.
    setCurrentIndex(field ? findText(field->AsString(), Qt::MatchFixedString) : -1);
}

void TZDDBComboBox::StoreChoice() {
    const QString chosen = currentText();
    Attempt(this, [&] { FLink.Store(chosen); });
    ShowField();
}
