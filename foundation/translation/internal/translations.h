#pragma once

#include <QHash>
#include <QString>

/// Translations by Romanian text and by name. A text can be known and still wait for its
/// translation.
class TTranslations {
public:
    /// A text may have no name, a name no text. The latest translation counts.
    void Add(const QString& name, const QString& text, const QString& translation);
    void Clear();

    bool KnowsText(const QString& text) const { return FByText.contains(text); }
    bool KnowsName(const QString& name) const { return FByName.contains(name); }

    // Null without a translation.
    const QString* FindText(const QString& text) const;
    const QString* FindName(const QString& name) const;

    /// The translation of a named text, or else of any like it, or else the text itself.
    QString Translate(const QString& name, const QString& text) const;

private:
    QHash<QString, QString> FByText;
    QHash<QString, QString> FByName;
};
