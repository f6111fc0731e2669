#include "platform/web/internal/enter_text.h"

namespace {

/// A slip of the finger is no fault of the program.
void SetTyped(TField& field, const QString& text) {
    try {
        field.SetValue(text.isEmpty() ? QVariant() : QVariant(text));
    } catch (const EConvertError& error) {
        throw EDoNotSendException(error.Message());
    }
}

} // namespace

void EnterText(TField& field, const QString& text) {
    TDataSet& dataSet = field.DataSet();
    const bool wasEditing = dataSet.IsEditing();
    if (!wasEditing)
        dataSet.Edit();
    try {
        SetTyped(field, text);
        if (!wasEditing)
            dataSet.Post();
    } catch (...) {
        if (!wasEditing)
            dataSet.Cancel();
        throw;
    }
}
