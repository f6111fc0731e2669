#include "platform/web/internal/enter_text.h"

void EnterText(TField& field, const QString& text) {
    TDataSet& dataSet = field.DataSet();
    const bool wasEditing = dataSet.IsEditing();
    if (!wasEditing)
        dataSet.Edit();
    try {
        field.SetValue(text.isEmpty() ? QVariant() : QVariant(text));
        if (!wasEditing)
            dataSet.Post();
    } catch (...) {
        if (!wasEditing)
            dataSet.Cancel();
        throw;
    }
}
