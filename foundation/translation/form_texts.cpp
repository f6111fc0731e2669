#include "foundation/translation/translation_engine.h"

#include <QObject>
#include <QStringList>
#include <QVariant>

namespace {

/// "text" comes first: a control without a tool tip of its own shows its text there.
constexpr const char* TextProperties[] = {
    "text", "title", "windowTitle", "toolTip", "statusTip", "placeholderText",
};

/// What users type belongs to them.
bool HoldsInput(const QObject& control, const char* property) {
    return qstrcmp(property, "text") == 0 && control.property("readOnly").isValid();
}

/// The Romanian text and the one shown are kept beside the property, so that a text that the
/// program has set since is known as a new one.
void TranslateProperty(const TOVTrsEngineV2& engine, QObject& control, const char* property) {
    const QString shown = control.property(property).toString();
    if (shown.isEmpty() || HoldsInput(control, property))
        return;
    const QByteArray memory = QByteArray("translated_") + property;
    const QStringList last = control.property(memory).toStringList();
    const QString romanian = last.value(1) == shown ? last.value(0) : shown;
    const QString translation = engine.TranslateAnyText(romanian);
    if (translation != shown && control.setProperty(property, translation))
        control.setProperty(memory, QStringList{romanian, translation});
}

} // namespace

void TOVTrsEngineV2::TranslateForm(QObject& form) const {
    for (const char* property : TextProperties)
        TranslateProperty(*this, form, property);
    for (QObject* child : form.children())
        TranslateForm(*child);
}
