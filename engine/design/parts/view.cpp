/*
 * Decides from which side an item is drawn and how much room lies before its frame, and uses both
 * to turn a point of the drawing back into one of the window. The offsets add the room for a
 * section to that for the additional profiles, so the drawing and the conversion of points must
 * agree on them.
 */
#include "engine/design/parts/view.h"

#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"
#include "foundation/numbers/rounding.h"

namespace {

/// The room that a section of this size takes beside the item.
double RoomForSection(const TObjComanda& item, double size) {
    constexpr double gap = 30;
    const bool isDrawn =
        !AsPanel(item) && item.FOVEng.VarDefO().DesenSectiuni.PeFerUsa != TShowCrossSection::None;
    return isDrawn ? size + gap : 0;
}

} // namespace

bool DesenVedereInterior(const TObjComanda& item, TTipViewSide side) {
    const TVariabile_DefOchiuri& state = item.FOVEng.VarDefO();
    const TTipViewSide chosen = side == wsGlobalSettings ? state.FTipVedereIntExt : side;
    // The argument goes first, then the state's own type; if that says wsGlobalSettings too, the
    // plain switch decides.
    if (chosen == wsGlobalSettings)
        return state.swDesenVedereDinInterior;
    if (chosen != wsFromInside_DoorDIN)
        return chosen == wsFromInside;
    // Doors are seen from the side of their hinges, and a panel's windows as the panel is.
    if (FirstThat(WindowsOfItem(item), EsteUsaCuDeshidereExt))
        return false;
    // The panel is asked with the engine's settings, not with `side`. It has no parent here, so
    // the recursion ends after one step. A window outside a panel is seen from inside.
    const TPanou* panel = AsPanel(item) ? nullptr : AsWindow(item).FParintePanou;
    return !panel || DesenVedereInterior(*panel, wsGlobalSettings);
}

int CoteWidthMM(const TObjComanda& item) {
    if (AsPanel(item))
        return 24;
    return item.FOVEng.DefRapoarte().swInghesuieCotele ? 9 : 22;
}

int CoteHeightMM(const TObjComanda& item) {
    const TVariabile_DefOchiuri& state = item.FOVEng.VarDefO();
    if (AsPanel(item))
        return state.FswDeseneazaTextVedereIntExt ? 20 : 14;
    return state.swDeseneazaTextVedereIntExt() ? 15 : 9;
}

double DxfWidth(const TObjComanda& item) {
    return RoomForSection(item, item.FSectiuneV_Limits.Width());
}

double DxfHeight(const TObjComanda& item) {
    return RoomForSection(item, item.FSectiuneO_Limits.Height());
}

double TotalLeftPaintWidth(const TFereastraUsa& window) {
    return DxfWidth(window) + window.PrSup().C_TotalExtStPrivitor();
}

double TotalTopPaintHeight(const TFereastraUsa& window) {
    return DxfHeight(window) + window.PrSup().FC_TotalExtSus;
}

TPointD PointInWindow(const TFereastraUsa& window, const QPoint& onDrawing) {
    // Offsets are made whole before they are subtracted, so x and y stay whole as well.
    const double x = double(onDrawing.x()) - ClampedInt(TotalLeftPaintWidth(window));
    const double y = double(onDrawing.y()) - ClampedInt(TotalTopPaintHeight(window));
    // Only x depends on the side of the view; heights are the same from both.
    return {double(ClampedInt(window.FOVEng.VarDefO().CotaVedereIntExt(window.FWidth, x))), y};
}
