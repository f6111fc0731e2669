#include "engine/design/parts/view.h"

#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"
#include "foundation/numbers/rounding.h"

namespace {

/// The room that a section of this size takes beside a window.
double RoomForSection(const TFereastraUsa& window, double size) {
    constexpr double gap = 30;
    return window.FOVEng.VarDefO().DesenSectiuni.PeFerUsa == TShowCrossSection::None ? 0
                                                                                     : size + gap;
}

} // namespace

bool TFereastraUsa::DesenVedereInterior(TTipViewSide side) const {
    const TVariabile_DefOchiuri& state = FOVEng.VarDefO();
    switch (side == wsGlobalSettings ? state.FTipVedereIntExt : side) {
    case wsFromInside:
        return true;
    case wsFromOutside:
        return false;
    case wsFromInside_DoorDIN: // doors are seen from the side of their hinges
        return !EsteUsaCuDeshidereExt(*this) &&
               !(FParintePanou && FParintePanou->DesenVedereExterior(wsGlobalSettings));
    default:
        return state.swDesenVedereDinInterior;
    }
}

int TFereastraUsa::CoteWidthMM() const {
    return FOVEng.DefRapoarte().swInghesuieCotele ? 9 : 22;
}

int TFereastraUsa::CoteHeightMM() const {
    return FOVEng.VarDefO().swDeseneazaTextVedereIntExt() ? 15 : 9;
}

double TFereastraUsa::DxfWidth() const {
    return RoomForSection(*this, FSectiuneV_Limits.Width());
}

double TFereastraUsa::DxfHeight() const {
    return RoomForSection(*this, FSectiuneO_Limits.Height());
}

double TotalLeftPaintWidth(const TFereastraUsa& window) {
    return window.DxfWidth() + window.PrSup().C_TotalExtStPrivitor();
}

double TotalTopPaintHeight(const TFereastraUsa& window) {
    return window.DxfHeight() + window.PrSup().FC_TotalExtSus;
}

TPointD PointInWindow(const TFereastraUsa& window, const QPoint& onDrawing) {
    const double x = double(onDrawing.x()) - ClampedInt(TotalLeftPaintWidth(window));
    const double y = double(onDrawing.y()) - ClampedInt(TotalTopPaintHeight(window));
    return {double(ClampedInt(window.FOVEng.VarDefO().CotaVedereIntExt(window.FWidth, x))), y};
}
