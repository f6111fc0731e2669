/*
 * Overwrites a list of named values from another list. A target without a source is emptied rather
 * than left alone, and its old value then serves just to tell which type the empty one has.
 */
#include "foundation/records/name_values.h"

#include <algorithm>

static QVariant EmptyOfSameType(const QVariant& value) {
    QVariant empty;
    switch (value.typeId()) {
    case QMetaType::QString:
        return QString();
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
    case QMetaType::Float:
    case QMetaType::Double:
        // The zero takes on the old value's type, so a bool becomes false and a double 0.0 instead
        // of an int.
        empty = 0;
        empty.convert(value.metaType());
        return empty;
    default:
        // Other types, such as dates, give a null value that doesn't keep the type.
        return QVariant::fromValue(nullptr);
    }
}

void AtribuieValoriPerechi(const QList<TOVNameValuePair>& sources,
                           QList<TOVNameValuePair>& targets) {
    for (TOVNameValuePair& target : targets) {
        const auto source =
            std::find_if(sources.begin(), sources.end(), [&](const TOVNameValuePair& pair) {
                return pair.Name.compare(target.Name, Qt::CaseInsensitive) == 0;
            });
        // A found value comes with the source's own type, even if the target held another.
        target.Value = source != sources.end() ? source->Value : EmptyOfSameType(target.Value);
    }
}
