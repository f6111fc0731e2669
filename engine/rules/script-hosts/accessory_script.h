#pragma once

#include "engine/core/seams/rules.h"
#include "engine/model/fwd.h"
#include "engine/rules/script-hosts/accessory_methods.h"
#include "engine/rules/script-hosts/script_messages.h"

/// One request for what an accessory's script makes.
struct TAccessoryRun {
    TAccessoryScript Script;
    TTipFiltruDesenAcc Filtru = TTipFiltruDesenAcc::Nedefinit;
    /// Without a list the script runs on ScriptParams, draws at once and unscaled, and nothing is
    /// kept.
    TAccesorii* Accesorii = nullptr;
    int IndexAcc = 0;
    QList<TOVNameValuePair> ScriptParams = {};
    QString TextAdausuri = {}; ///< gives the script's PRICEVAR_ variables their values
    bool ParamsInit = false;
    /// Articles come twice, from the run and from its replay: this is told when the run starts and
    /// ends, so that they count once.
    std::function<void(bool)> ProcSetIgnoraScript = {};
    bool swPtDebug = false; ///< runs in any case, and checks the common unit alone first
};

struct TAccessoryRunResult : TScriptMessages {
    bool swScriptRecalculat = false;
};

/// Where an accessory is drawn, in pixels.
struct TAccessoryDrawingArea {
    int DepX = 0, DepY = 0;
    int Border = 0;
    int MaxDrawW = 0, MaxDrawH = 0; ///< a script may change them
};

/// Runs the scripts of accessories. What a script answers and the calls that it makes are kept in
/// the accessory, and played from there for as long as nothing that counts has changed. Each run
/// starts with fresh globals, so no accessory depends on the one before it.
class TScriptAccesorii : public TAccessoryCallbacks {
public:
    explicit TScriptAccesorii(TOVEngineBase& engine);

    void InitDrawing(TVCLCanvasEml* canvas, const TAccessoryDrawingArea& area);
    void CloseDrawing() { FZDCanvas = nullptr; }
    TVCLCanvasEml* ZDCanvas() const { return FZDCanvas; }
    double CacheZoom() const { return FCacheZoom; } ///< of the last drawing

    /// A script's errors are in the result, and in the accessory's cache of that kind. Raises for
    /// an index without an accessory, and what a callback raises in the replay.
    TAccessoryRunResult Execute(const TAccessoryRun& run);
    bool TrebuieRecalculatScriptul(TTipScriptAcc kind, TAccesorii& accessories, int index,
                                   const QDateTime& dataModifScript) const;

    TScript* ScriptEng() const { return FScriptEng.get(); } ///< of the last run

private:
    class TOneRun;
    void Replay(const TAccessoryRun& run, TScriptMessages& messages);
    TAccessoryMethods::TTarget Target(bool isReplay) const;

    TOVEngineBase& FOVEng;
    std::shared_ptr<TScriptLibrary> FLibrary;
    std::shared_ptr<TScript> FScriptEng;
    TOneRun* FRun = nullptr; ///< the innermost
    TVCLCanvasEml* FZDCanvas = nullptr;
    TAccessoryDrawingArea FArea;
    int FCanvasDPI = 96;
    double FCacheZoom = 1;
};
