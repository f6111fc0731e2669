#pragma once

#include "platform/script/internal/instance.h"

namespace Scripting {

enum class TOperator { Add, Subtract, Multiply, Divide, Div, Mod, And, Or, Xor, Shl, Shr };

/// For operands of any kind.
TScriptValue Calculate(TOperator operation, TScriptValue a, const TScriptValue& b,
                       TInstance& instance);
TScriptValue Inverted(const TScriptValue& value, const TScriptLocale& locale); ///< `not`

/// Whether one is a number, and the other words: a text that reads as none. Unless it is quoted in
/// the script, it also has a letter, for an empty text or a date may be meant as a number.
bool IsNumberBesideWords(const TScriptValue& a, const TScriptValue& b, bool isQuoted,
                         const TScriptLocale& locale);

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
