/*
 * The line edit's modified flag tells a typed password from an untouched field.
 */
#include "desktop/controls/inputs/secret_edit.h"

#include "desktop/controls/base/form_controls.h"

TSecretEdit::TSecretEdit(QWidget* parent) : QLineEdit(parent) {
    setEchoMode(QLineEdit::Password);
    connect(this, &QLineEdit::textEdited, this, [this] { setPlaceholderText({}); });
}

void TSecretEdit::ShowStored(bool isSet) {
    clear();
    // Typed() goes by this flag: left set, the cleared field would answer an empty text instead of
    // nothing.
    setModified(false);
    setPlaceholderText(isSet ? "neschimbată" : "");
    TraduceControale(*this);
}

std::optional<QString> TSecretEdit::Typed() const {
    return isModified() ? std::optional(text()) : std::nullopt;
}
