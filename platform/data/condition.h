#pragma once

#include "platform/data/connection.h"

#include <QVariantList>

#include <vector>

/// How a field is compared. The text comparisons pass over letter case and accents, and "%" and "_"
/// in their text stand for any characters and for one.
enum class TComparison {
    Equal,
    NotEqual,
    Less,
    LessOrEqual,
    Greater,
    GreaterOrEqual,
    In, ///< one of the values
    Begins,
    Contains,
    Ends,
    Lacks, ///< doesn't contain
    Like,  ///< is as the text says, from end to end
    Unlike,
    Empty, ///< null or an empty text
    NotEmpty,
};

/// A part of a statement, with the values for its numbered places.
struct TConditionSQL {
    QString Text; ///< empty when every row meets the condition
    QVariantList Values;
};

/// What somebody asks of the rows, as a tree: single comparisons, and groups of which all or any
/// must hold. It gives the same rows as SQL on a server and as the filter of a dataset. A null
/// value is different from any other, and neither less nor greater.
class TCondition {
public:
    TCondition() = default; ///< every row meets it
    /// The field is a name, perhaps with its table's before it, or UPPER(name) or LOWER(name).
    TCondition(const QString& field, TComparison comparison, const QVariant& value = {});
    static TCondition In(const QString& field, const QVariantList& values);
    static TCondition All(std::vector<TCondition> parts);
    static TCondition Any(std::vector<TCondition> parts);
    /// Reads a filter that somebody typed, such as "SerieProfile='X' AND NrFer>1000". `table` goes
    /// before the names of its fields. As in plain SQL, a null value isn't different from any
    /// other. Raises EDatabaseError for a text that can't be understood, or that compares anything
    /// else than fields with values.
    static TCondition Parse(const QString& filter, const QString& table = {});

    bool IsEmpty() const { return FField.isEmpty() && FParts.empty(); }
    bool operator==(const TCondition&) const = default;

    /// Places are numbered from `first`: the first value is for `:first`. Raises EDatabaseError for
    /// a field whose name is no plain one.
    TConditionSQL SQL(TDialect dialect, int first = 1) const;
    /// For TDataSet::SetFilter.
    QString Filter() const;

private:
    /// What the text of a comparison is written from, for servers and for filters.
    struct TWriter;
    QString Text(TWriter& writer) const;
    QString ComparisonText(TWriter& writer) const;

    QString FField; ///< empty for a group
    TComparison FComparison = TComparison::Equal;
    QVariantList FValues;
    std::vector<TCondition> FParts;
    bool FAny = false;
};
