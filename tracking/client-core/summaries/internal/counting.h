#pragma once

#include "tracking/client-core/summaries/internal/summary_fields.h"

/// What a counter has found in a line's elements.
struct TFacutDinTotal {
    double Total = 0;
    double Facut = 0;
};

/// The counters of a summary's lines: by the line's key, one for each of the fields. Lines without
/// elements are missing. With a key only that line is counted.
using TContoare = QHash<int, std::vector<TFacutDinTotal>>;
TContoare NumaraElemente(TOVConnection& connection, const TTabeleCentralizator& tables,
                         const std::vector<TCampCentralizator>& fields, int summary,
                         std::optional<int> line);

/// The count as the column holds it: "7/10" in a text, a percentage in a number, whether all is
/// done in a Boolean.
QVariant ValoareContor(const TCampCentralizator& field, const TFacutDinTotal& count);
