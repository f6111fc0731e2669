#pragma once

#include <QVariant>

/// The text of a column that is a mark; CitesteCampBoolean reads it.
inline QString MarkIf(bool isSet) {
    return isSet ? "X" : "";
}

/// What a value says there: a number or a Boolean tells whether it is set, a text stays as it is.
inline QString MarkFrom(const QVariant& value) {
    return value.typeId() == QMetaType::QString ? value.toString() : MarkIf(value.toDouble() != 0);
}
