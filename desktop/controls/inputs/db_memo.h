#pragma once

#include "desktop/controls/inputs/field_link.h"

#include <QPlainTextEdit>

/// Shows and changes a text field of the current row. What is typed is in the field at once; Esc
/// takes back what was typed since the row was last saved.
class TDBMemo : public QPlainTextEdit {
    Q_OBJECT
public:
    explicit TDBMemo(QWidget* parent = nullptr);

    /// Null ends it.
    void SetDataField(TDataSet* dataSet, const QString& fieldName = {}) {
        FLink.SetDataField(dataSet, fieldName);
    }

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    void ShowField();
    void StoreText();

    bool FIsStoring = false;
    TFieldLink FLink{[this] { ShowField(); }};
};
