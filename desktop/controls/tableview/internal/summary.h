#pragma once

#include "desktop/controls/tableview/table_view.h"

/// Sum, smallest or largest value, count or average of a field over the rows from `first` to before
/// `end`, as users read it. Nulls don't count.
QString SummaryText(const TDataSet& dataSet, const TField& field, TSummaryKind kind, int first,
                    int end);

/// The kinds that make sense for a field.
std::vector<TSummaryKind> SummaryKinds(const TField& field);
QString SummaryName(TSummaryKind kind);
