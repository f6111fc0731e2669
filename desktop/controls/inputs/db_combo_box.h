#pragma once

#include "desktop/controls/inputs/combo_box.h"
#include "desktop/controls/inputs/field_link.h"

/// A box that shows and changes a field of the current row. The field keeps the item's own text.
class TZDDBComboBox : public TZDComboBox {
    Q_OBJECT
public:
    explicit TZDDBComboBox(QWidget* parent = nullptr);

    /// Null ends it.
    void SetDataField(TDataSet* dataSet, const QString& fieldName = {}) {
        FLink.SetDataField(dataSet, fieldName);
    }

private:
    void ShowField();
    void StoreChoice();

    TFieldLink FLink{[this] { ShowField(); }};
};
