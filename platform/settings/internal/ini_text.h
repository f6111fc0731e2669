#pragma once

#include <QByteArray>
#include <QString>
#include <QStringList>

#include <optional>
#include <vector>

/// One change of an INI file: a value, or none to delete the key; no key erases the section.
struct TIniChange {
    QString Section;
    std::optional<QString> Key;
    std::optional<QString> Value;
};

/// The lines of an INI file, in UTF-8. A value that a line can't hold as it stands (with line
/// breaks, or blanks at its ends) is written in double quotes, with `%0A` and the like inside.
class TIniText {
public:
    TIniText() = default;
    explicit TIniText(const QByteArray& content);
    QByteArray Content() const;

    std::optional<QString> Value(const QString& section, const QString& key) const;
    QStringList Sections() const;
    QStringList Keys(const QString& section) const;

    /// False when the change changes nothing. Comments always stay.
    bool Apply(const TIniChange& change);

private:
    /// A heading, a key, or neither: a comment, a blank line, or one that isn't understood.
    struct TLine {
        QString Text;
        QString Section;
        QString Key;
        bool IsHeading = false;
    };

    int Find(const QString& section, const QString& key) const;
    bool SetValue(const QString& section, const QString& key, const QString& value);
    int EndOfSection(const QString& section); ///< where a new key goes; adds a missing section

    std::vector<TLine> FLines;
    QString FLineEnd = "\n";
};
