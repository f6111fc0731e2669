#pragma once

#include <QString>

/// The text of a column that is a mark; CitesteCampBoolean reads it.
inline QString MarkIf(bool isSet) {
    return isSet ? "X" : "";
}
