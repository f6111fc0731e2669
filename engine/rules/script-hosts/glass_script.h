#pragma once

#include "engine/core/seams/glass_script.h"
#include "platform/script/script.h"

#include <QHash>

class TDataSet;
class TOVEngineBase;

using TProcAdaugaArticolConsumTermopan =
    std::function<double(const TScriptPlace& caller, const QString& cod, double cantitate)>;
using TProcConvertToBaseCurrency = std::function<double(double value, const QString& currency)>;

struct TGlassScriptCallbacks {
    TProcAdaugaArticolConsumTermopan AddItem = {};         ///< without it articles are dropped
    TProcConvertToBaseCurrency ConvertToBaseCurrency = {}; ///< without it converting raises
};

/// Runs the scripts that price and check glass units. Each is compiled once for its code, in any
/// letter case, and keeps its globals until ResetCache.
class TScriptTermopan {
public:
    explicit TScriptTermopan(TOVEngineBase& engine);

    /// The script of one table's current row ("Cod", "Script") for the glass of the other's. A
    /// compile error is in the result; an error of the run raises EScriptError.
    TGlassScriptResult Execute(const TDataSet& cdsScript, const TDataSet* cdsTermopan,
                               const TGlassScriptInput& pane,
                               const TGlassScriptCallbacks& callbacks);
    /// The same for those who report errors: one of the run is in the result, too.
    TGlassScriptResult TryExecute(const TDataSet& cdsScript, const TDataSet* cdsTermopan,
                                  const TGlassScriptInput& pane,
                                  const TGlassScriptCallbacks& callbacks);
    void ResetCache();

    // Of the script that ran last.
    QVariant ScriptVar(const QString& name) const;
    double ScriptVarDouble(const QString& name) const;
    TScript* ScriptEng() const;

private:
    struct TCompiled;
    struct TRun;
    std::shared_ptr<TCompiled> CompiledScript(const TDataSet& cdsScript);

    TOVEngineBase& FOVEng;
    std::shared_ptr<TScriptLibrary> FLibrary;
    QHash<QString, std::shared_ptr<TCompiled>> FCache;
    std::shared_ptr<TCompiled> FCurrent;
    const TRun* FRun = nullptr;
};
