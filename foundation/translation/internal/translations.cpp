/*
 * Keeps translations in two hashes, by name and by Romanian text, and tries the name first. An
 * entry with an empty value marks a text that is known but not yet translated: the Find methods
 * pass over it, while its key stays.
 */
#include "foundation/translation/internal/translations.h"

namespace {

void AddTo(QHash<QString, QString>& translations, const QString& key, const QString& translation) {
    // The key is created even when the translation is empty, and an empty translation does not
    // erase one that is there.
    QString& known = translations[key];
    if (!translation.isEmpty())
        known = translation;
}

const QString* FindIn(const QHash<QString, QString>& translations, const QString& key) {
    const auto found = translations.constFind(key);
    return found == translations.cend() || found->isEmpty() ? nullptr : &*found;
}

} // namespace

void TTranslations::Add(const QString& name, const QString& text, const QString& translation) {
    if (!name.isEmpty())
        AddTo(FByName, name, translation);
    // What messages say serves forms too, unless they have a translation of their own.
    if (!text.isEmpty() && (name.isEmpty() || !FindText(text)))
        AddTo(FByText, text, translation);
}

void TTranslations::Clear() {
    FByText.clear();
    FByName.clear();
}

const QString* TTranslations::FindText(const QString& text) const {
    return FindIn(FByText, text);
}

const QString* TTranslations::FindName(const QString& name) const {
    return FindIn(FByName, name);
}

QString TTranslations::Translate(const QString& name, const QString& text) const {
    const QString* found = FindName(name);
    if (!found)
        found = FindText(text);
    return found ? *found : text;
}
