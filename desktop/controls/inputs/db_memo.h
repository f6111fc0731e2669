#pragma once

#include "platform/data/dataset.h"

#include <QPlainTextEdit>

/// Shows and changes a text field of the current row. What is typed is in the field at once.
class TDBMemo : public QPlainTextEdit {
    Q_OBJECT
public:
    explicit TDBMemo(QWidget* parent = nullptr);

    /// Null ends it.
    void SetDataField(TDataSet* dataSet, const QString& fieldName = {});

private:
    void ShowField();
    void StoreText();

    TDataSet* FDataSet = nullptr;
    QString FFieldName;
    bool FIsStoring = false;
    TSubscription FSubscription;
};
