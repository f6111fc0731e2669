#include "engine/core/engine_base.h"
#include "engine/model/accessories.h"
#include "engine/rules/links/link_rules.h"
#include "engine/rules/script-hosts/accessory_script.h"

#include <QScopeGuard>

void TLegaturi::DrawAccessoryScript(TAccesorii& accessories, int index,
                                    const TAccessoryScript& script, const TAccessoryCanvas& place) {
    TScriptAccesorii& host = accessories.FOVEng.ScriptAcc();
    host.InitDrawing(place.Canvas, {.DepX = place.Area.left(),
                                    .DepY = place.Area.top(),
                                    .Border = place.Border,
                                    .MaxDrawW = place.Area.width() - 2 * place.Border,
                                    .MaxDrawH = place.Area.height() - 2 * place.Border});
    const auto close = qScopeGuard([&] { host.CloseDrawing(); });
    const TAccessoryRunResult result = host.Execute(
        {.Script = script, .Filtru = place.Filtru, .Accesorii = &accessories, .IndexAcc = index});
    if (!result.WarningMsg.isEmpty())
        accessories.FOVEng.AddToLog(result.WarningMsg);
}
