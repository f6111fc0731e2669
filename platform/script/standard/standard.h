#pragma once

#include "platform/script/library.h"

// What every script has.
namespace Scripting {

void AddTextRoutines(TScriptLibrary& library);
void AddNumberRoutines(TScriptLibrary& library);
void AddDateRoutines(TScriptLibrary& library);
void AddListClasses(TScriptLibrary& library);
void AddDataClasses(TScriptLibrary& library);
void AddGraphicsClasses(TScriptLibrary& library);
void AddStandardLibrary(TScriptLibrary& library); ///< all of these, and the rest

/// A set is a sum of constants; `[a, b]` is taken for one too.
int SetOf(const TScriptValue& value);
size_t CheckedIndex(qint64 index, size_t count);

/// The parsed value, or EConvertError with the text and what it should have been.
template <class T>
T Parsed(std::optional<T> value, const QString& text, const char* wanted) {
    if (!value)
        throw EConvertError(QString("'%1' is not a valid %2").arg(text.left(100), wanted));
    return *value;
}

} // namespace Scripting
