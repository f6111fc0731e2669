#pragma once

#include "platform/script/internal/instance.h"

// Reading and writing variables and their elements while a program runs.
namespace Scripting {

inline TScriptValue ZeroOf(TScriptKind kind) {
    switch (kind) {
    case TScriptKind::Integer:
    case TScriptKind::Object:
        return 0;
    case TScriptKind::Real:
        return 0.0;
    case TScriptKind::Boolean:
        return false;
    case TScriptKind::Text:
        return QString();
    case TScriptKind::Array:
        return TScriptValue::Array({});
    default:
        return {};
    }
}

/// What a variable of that kind makes of a value of another one.
TScriptValue Converted(const TScriptValue& value, TScriptKind kind, const TScriptLocale& locale);

/// What a variable of that kind holds once a value is stored in it.
inline TScriptValue Stored(TScriptValue value, TScriptKind kind, const TScriptLocale& locale) {
    using TKind = TScriptValue::TKind;
    static constexpr TKind OwnKinds[] = {TKind::Empty,   TKind::Integer, TKind::Real,
                                         TKind::Boolean, TKind::Text,    TKind::Array,
                                         TKind::Integer};
    if (kind == TScriptKind::Variant || value.Kind() == OwnKinds[int(kind)])
        return value;
    return Converted(value, kind, locale);
}

/// Of any address but a `var` parameter's.
inline TScriptValue& SlotAt(TFrame& frame, TAddress address) {
    return address.Space == TAddress::TSpace::Local
               ? frame.Outwards(address.Level).Slots[address.Index]
               : frame.Instance.GlobalAt(address);
}

TReference ReferenceTo(TFrame& frame, TAddress address, const std::vector<TExpression>& indexes);

// An index leads into an array or, as the last one, to a character of a text.
TScriptValue ElementOf(const TScriptValue& root, const TIndexes& path);
void StoreAt(const TReference& target, TScriptValue value, TInstance& instance);

/// An array with those lowest and highest indexes, in pairs.
TScriptValue NewArray(std::span<const qint64> bounds, TMeter& meter);

} // namespace Scripting
