/*
 * Runs one drawing script between InitDrawing and CloseDrawing, and turns its error text into a
 * message and a false answer.
 */
#include "engine/reports/objects/accessory_drawing.h"

#include "engine/core/engine_base.h"

#include <QScopeGuard>

bool RunDrawingScript(TOVEngineBase& engine, const TAccessoryRun& run, TVCLCanvasEml* canvas,
                      const TAccessoryDrawingArea& area) {
    TScriptAccesorii& host = engine.ScriptAcc();
    host.InitDrawing(canvas, area);
    // Closes the drawing when the function is left, also by an exception.
    const auto close = qScopeGuard([&] { host.CloseDrawing(); });
    const TAccessoryRunResult result = host.Execute(run);
    if (!result.ErrorMsg.isEmpty())
        engine.ShowMessage(QString("Drawing Script: %1 (line %2 in %3)")
                               .arg(result.ErrorMsg, result.ErrorPos, result.ErrorUnit));
    return result.ErrorMsg.isEmpty();
}
