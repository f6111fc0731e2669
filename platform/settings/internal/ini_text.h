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

    void Apply(const TIniChange& change);

private:
    struct TLine {
        QString Text;
        QString Key; ///< empty for headings, comments and what isn't understood
    };
    struct TSection {
        QString Name;
        std::vector<TLine> Lines; ///< the heading first
    };

    TSection* Find(const QString& section);
    void SetValue(const QString& section, const QString& key, const QString& value);
    void DeleteKey(const QString& section, const QString& key);
    void EraseSection(const QString& section);

    std::vector<TSection> FSections = {{}}; ///< the first holds what stands above all headings
    QString FLineEnd = "\n";
};
