#pragma once

#include "engine/core/engine_base.h"
#include "platform/script/script.h"

/// What a run of an accessory's or the cutting script has to say.
struct TScriptMessages {
    QString ErrorMsg;
    QString ErrorPos; ///< "10:4"
    QString ErrorUnit;
    QString WarningMsg;

    static TScriptMessages Of(const EScriptError& error, const QString& prefix = {}) {
        return {prefix + error.Message(), error.Place.Position(), error.Place.Unit, {}};
    }
};

/// Tells the log where a script failed, for the messages that leave the place out. One piece after
/// the other may meet the same error: it is told once.
class TScriptErrorLog {
public:
    void Add(const TOVEngineBase& engine, const QString& script, const EScriptError& error) {
        const QString text =
            QString("%1 (%2): %3").arg(script, error.Place.Position(), error.Message());
        if (std::exchange(FLast, text) != text)
            engine.AddToLog(text);
    }

private:
    QString FLast;
};

// A script's variable; Null and a missing one read as the empty text, or 0.

inline QString TextOfVariable(const TScript& script, const QString& name) {
    return script.Variable(name).OrEmpty().AsText(script.Runtime().Locale);
}

inline double RealOfVariable(const TScript& script, const QString& name) {
    return script.Variable(name).OrEmpty().AsReal(script.Runtime().Locale);
}

using TScriptVariables = std::vector<std::pair<QString, TScriptValue>>;

/// Lets a script use these names without declaring them.
inline void DeclareVariables(TScript& script, const TScriptVariables& variables) {
    for (const auto& [name, value] : variables)
        script.DeclareVariable(name, "Variant", value);
}

inline void SetVariables(TScript& script, const TScriptVariables& variables) {
    for (const auto& [name, value] : variables)
        script.SetVariable(name, value);
}
