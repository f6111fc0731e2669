#pragma once

#include "desktop/controls/tableview/table_view.h"

// Sum, smallest or largest value, count or average of a field over the rows from `first` to before
// `end`. Nulls don't count.

/// As users read it. In a format, 0 stands for a digit, # for one that may be missing, "." for the
/// decimal point and "," for thousands; what stands around them is written as it is.
QString SummaryText(const TDataSet& dataSet, const TField& field, TSummaryKind kind, int first,
                    int end, const QString& format = {});
/// For ordering; nothing where there are no values.
std::optional<double> SummaryValue(const TDataSet& dataSet, const TField& field, TSummaryKind kind,
                                   int first, int end);

/// The kinds that make sense for a field.
std::vector<TSummaryKind> SummaryKinds(const TField& field);
QString SummaryName(TSummaryKind kind);
