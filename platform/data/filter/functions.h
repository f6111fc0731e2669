#pragma once

#include "platform/data/filter/filter_tree.h"

#include <functional>
#include <optional>

// How filters calculate with the values of rows.

bool FilterValuesEqual(const QVariant& a, const QVariant& b);
/// Negative when a is less; none when the values don't compare, such as a null one.
std::optional<int> CompareFilterValues(const QVariant& a, const QVariant& b);
/// Null when one of them is.
QVariant FilterArithmetic(TFilterNode::TKind operation, const QVariant& a, const QVariant& b);

/// LOWER, UPPER, TRIM, TRIMLEFT and TRIMRIGHT of a text, and PLAIN: in lower case without accents;
/// SUBSTRING (text, first character from 1, count); CONTAINS (text, part) in any letter case and
/// with any accents; YEAR, MONTH, DAY, HOUR, MINUTE, SECOND, DATE and TIME of a time; GETDATE ()
/// for now. Raises EDatabaseError for another name or number of arguments.
using TFilterFunction = std::function<QVariant(const QVariantList&)>;
TFilterFunction FindFilterFunction(const QString& name, int argumentCount);
