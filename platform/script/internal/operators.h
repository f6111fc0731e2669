#pragma once

#include "platform/script/internal/instance.h"

namespace Scripting {

enum class TOperator { Add, Subtract, Multiply, Divide, Div, Mod, And, Or, Xor, Shl, Shr };

/// For operands of any kind.
TScriptValue Calculate(TOperator operation, TScriptValue a, const TScriptValue& b,
                       TInstance& instance);
TScriptValue Inverted(const TScriptValue& value, const TScriptLocale& locale); ///< `not`

inline bool IsTrue(const TScriptValue& value, const TScriptLocale& locale) {
    return value.IsBoolean() ? value.Integer() != 0 : value.AsBoolean(locale);
}

inline int Compare(const TScriptValue& a, const TScriptValue& b, TInstance& instance) {
    if (a.IsInteger() && b.IsInteger())
        return (a.Integer() > b.Integer()) - (a.Integer() < b.Integer());
    instance.Meter.SpendOnReading(a);
    return CompareValues(a, b, instance.Locale);
}

/// Raises for what isn't finite.
double CheckedReal(double value);

} // namespace Scripting
