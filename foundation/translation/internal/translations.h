#pragma once

#include <QHash>
#include <QString>

class TDataSet;

/// The translations of one table, by Romanian text and by name.
class TTranslations {
public:
    /// Takes over every row that has a translation.
    void Load(TDataSet& table);
    /// A text may have a name, a name may have no text.
    void Add(const QString& name, const QString& text, const QString& translation);
    void Clear();
    bool IsEmpty() const { return FByText.isEmpty() && FByName.isEmpty(); }

    // Null when missing.
    const QString* FindText(const QString& text) const;
    const QString* FindName(const QString& name) const;

    /// The translation of a named text, or else of any like it, or else the text itself.
    QString Translate(const QString& name, const QString& text) const;

private:
    QHash<QString, QString> FByText;
    QHash<QString, QString> FByName;
};
