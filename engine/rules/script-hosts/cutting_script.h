#pragma once

#include "engine/rules/script-hosts/script_messages.h"

class TFereastraUsa;
class TZDClientDataSet;

/// Runs the plant's cutting script, which may work on the rows of a window's cut list. It is
/// compiled when its text changes, and its globals last until then.
class TScriptDebitare {
public:
    explicit TScriptDebitare(TOVEngineBase& engine);

    /// Raises nothing: what goes wrong is in the messages, and `cdsCut` has the row that is being
    /// written as it was.
    TScriptMessages Execute(const QString& script, TFereastraUsa* window,
                            TZDClientDataSet* cdsProfile, TZDClientDataSet* cdsCut);

    QVariant ScriptVar(const QString& name) const { return FScriptEng->Variable(name).ToVariant(); }
    TScript& ScriptEng() const { return *FScriptEng; }

private:
    void Load(const QString& script);

    TOVEngineBase& FOVEng;
    std::shared_ptr<TScriptLibrary> FLibrary;
    std::shared_ptr<TScript> FScriptEng;
    QString FOldScrip;
    TScriptMessages FCompileError;
    TScriptErrorLog FErrorLog;
};
