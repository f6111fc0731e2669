#pragma once

#include "platform/script/script.h"

#include <span>

/// A script's call of one of the host's routines, methods or properties.
class TScriptCall {
public:
    TScriptCall(TScript& script, const QString& name, std::span<TScriptValue> arguments,
                bool isMember)
        : Script(script), Name(name), Arguments(arguments), FIsMember(isMember) {}

    TScript& Script;
    const QString& Name; ///< in upper case
    /// All of them, defaults filled in; a member's object is the first. Those of `var` parameters
    /// are written back.
    std::span<TScriptValue> Arguments;

    TScriptPlace Place() const;
    const TScriptLocale& Locale() const { return Script.Runtime().Locale; }

    void CheckSize(qint64 size) const; ///< before making a text or list: raises EScriptAborted
    void Spend(qint64 steps) const;    ///< for work that is dear: likewise

    /// A helper object, made once for this member's object and the key, that lives as long as that
    /// object's handle: a dataset's field, the lines of a text.
    template <class T, class... TArguments>
    TScriptValue Part(const QString& key, TArguments&&... arguments) {
        if (std::optional<TScriptValue> known = FindPart(key))
            return *known;
        auto part = std::make_shared<T>(std::forward<TArguments>(arguments)...);
        return AddPart(key, {part.get(), typeid(T), {}, part});
    }

    /// Like TScript::Lend; what belongs to an object of the script dies with it, too.
    template <class T>
    TScriptValue Lend(T* object) {
        return LendResult({object, typeid(T), {}, {}});
    }

private:
    std::optional<TScriptValue> FindPart(const QString& key) const;
    TScriptValue AddPart(const QString& key, TScript::TNewObject part);
    TScriptValue LendResult(TScript::TNewObject object);

    bool FIsMember;
};

using TScriptHandler = std::function<TScriptValue(TScriptCall&)>;
