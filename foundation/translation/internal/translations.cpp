#include "foundation/translation/internal/translations.h"

void TTranslations::Add(const QString& name, const QString& text, const QString& translation) {
    if (!name.isEmpty())
        FByName[name] = translation;
    // A text that stands for itself has the say over one that a message has in common with it.
    if (!text.isEmpty() && (name.isEmpty() || !FByText.contains(text)))
        FByText[text] = translation;
}

void TTranslations::Clear() {
    FByText.clear();
    FByName.clear();
}

const QString* TTranslations::FindText(const QString& text) const {
    const auto found = FByText.constFind(text);
    return found == FByText.cend() ? nullptr : &*found;
}

const QString* TTranslations::FindName(const QString& name) const {
    const auto found = FByName.constFind(name);
    return found == FByName.cend() ? nullptr : &*found;
}

QString TTranslations::Translate(const QString& name, const QString& text) const {
    if (const QString* byName = FindName(name))
        return *byName;
    const QString* byText = FindText(text);
    return byText ? *byText : text;
}
