#pragma once

#include "platform/data/condition.h"

/// What a user typed to filter one column.
struct TTypedFilter {
    TComparison Comparison = TComparison::Contains; ///< of a text, with `To`
    QString From = {};
    QString To = {};

    bool IsEmpty() const;
    bool operator==(const TTypedFilter&) const = default;
};

/// The kinds of fields that can be filtered, by how.
enum class TFilterKind { None, Text, WholeNumber, RealNumber, Day, Moment };
TFilterKind FilterKind(const TFieldDef& field);

/// Empty when nothing was typed; raises EConvertError for what is no number or date.
///
/// One number or day stands for itself, two for a range. The last day of a range belongs to it
/// where the column also holds times; in a column of days it ends the range before it begins.
TCondition ConditionOf(const QString& field, TFilterKind kind, const TTypedFilter& typed);
