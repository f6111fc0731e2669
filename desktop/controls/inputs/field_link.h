#pragma once

#include "platform/data/dataset.h"

/// Ties a control to a field of a dataset's current row.
class TFieldLink {
public:
    /// `onChange` is called when there may be something else to show.
    explicit TFieldLink(std::function<void()> onChange) : FOnChange(std::move(onChange)) {}

    void SetDataField(TDataSet* dataSet, const QString& fieldName); ///< null ends it
    const TField* Field() const;                                    ///< null while there is none
    bool CanEdit() const;
    bool IsEditing() const { return FDataSet && FDataSet->IsEditing(); } ///< the row
    void Store(const QVariant& value); ///< raises what the dataset raises

private:
    std::function<void()> FOnChange;
    TDataSet* FDataSet = nullptr;
    QString FFieldName;
    TSubscription FSubscription;
};
