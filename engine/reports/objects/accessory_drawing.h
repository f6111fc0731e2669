#pragma once

#include "engine/rules/script-hosts/accessory_script.h"

/// Runs a drawing script on a canvas, or on none to measure it. False, after a message, when the
/// script has failed.
bool RunDrawingScript(TOVEngineBase& engine, const TAccessoryRun& run, TVCLCanvasEml* canvas,
                      const TAccessoryDrawingArea& area);
