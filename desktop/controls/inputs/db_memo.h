#pragma once

#include "desktop/controls/inputs/field_link.h"

#include <QPlainTextEdit>

/// Shows and changes a text field of the current row. What is typed is in the field at once.
class TDBMemo : public QPlainTextEdit {
    Q_OBJECT
public:
    explicit TDBMemo(QWidget* parent = nullptr);

    /// Null ends it.
    void SetDataField(TDataSet* dataSet, const QString& fieldName = {}) {
        FLink.SetDataField(dataSet, fieldName);
    }

private:
    void ShowField();
    void StoreText();

    bool FIsStoring = false;
    TFieldLink FLink{[this] { ShowField(); }};
};
