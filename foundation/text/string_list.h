#pragma once

#include <QString>
#include <QStringList>

#include <vector>

/// What adding a text does that a sorted list holds already.
enum class TDuplicates { Ignore, Accept, Error };

/// A list of texts that carries its own rule for letter case, order and duplicates, and knows
/// `name=value` lines. Its text joins the lines with CR LF.
class TStringList {
public:
    TStringList() = default;
    explicit TStringList(const QStringList& lines) : FLines(lines) {}
    TStringList(std::initializer_list<QString> lines) : FLines(lines) {}

    int Count() const { return int(FLines.size()); }
    bool IsEmpty() const { return FLines.isEmpty(); }
    const QString& operator[](int index) const { return FLines[index]; }
    void Set(int index, const QString& line); ///< raises Exception when the list is sorted
    const QStringList& Lines() const { return FLines; }
    auto begin() const { return FLines.cbegin(); }
    auto end() const { return FLines.cend(); }

    int Add(const QString& line); ///< where it stands, also when it stood there before
    void Insert(int index, const QString& line); ///< raises Exception when the list is sorted
    void AddStrings(const TStringList& lines);
    void Delete(int index) { FLines.removeAt(index); }
    void Clear() { FLines.clear(); }
    int IndexOf(const QString& line) const; ///< −1 when missing; logarithmic in a sorted list
    bool Contains(const QString& line) const { return IndexOf(line) >= 0; }

    /// The lines, each ended by CR LF. Reading takes CR, LF and CR LF as ends.
    QString Text() const;
    void SetText(const QString& text);

    // `name=value` lines. Names follow the list's rule for letter case.
    QString Name(int index) const; ///< empty when the line has no separator
    QString ValueFromIndex(int index) const;
    int IndexOfName(const QString& name) const;
    QString Value(const QString& name) const; ///< empty when missing
    void SetValue(const QString& name, const QString& value);
    QChar NameValueSeparator = '=';

    bool CaseSensitive() const { return FCaseSensitive; }
    void SetCaseSensitive(bool caseSensitive);
    bool Sorted() const { return FSorted; }
    void SetSorted(bool sorted); ///< sorts the lines by their code units, and keeps them so
    void Sort();
    TDuplicates Duplicates = TDuplicates::Ignore; ///< of a sorted list

    bool operator==(const TStringList& other) const { return FLines == other.FLines; }

private:
    int Compare(const QString& a, const QString& b) const;

    QStringList FLines;
    bool FCaseSensitive = false;
    bool FSorted = false;
};
