#include "engine/design/sizes/pieces.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/sizes/panel_changes.h"
#include "engine/design/sizes/panel_layout.h"
#include "engine/model/accessories.h"
#include "engine/model/panel.h"

namespace {

void SetPiecesOfPanel(TPanou& panel, int value) {
    panel.MarkChanged();
    const int previous = NrTotalFerestreUsi(panel);
    panel.FNrBucati = value;
    RefaceAccAsociateCuTermopaneDacaTrebuie(panel);
    panel.FAccesorii->RefaceNrBucAccDacaTrebuie(previous);
}

void SetPiecesOfWindow(TFereastraUsa& window, int value) {
    const TPanou* panel = window.FParintePanou;
    if (panel && value > 1 && !window.FOVEng.SetariOV().SetariDiverse_cbxPermiteFerMultipleInPanou)
        return;
    window.RaiseFlags();
    const int previous = panel ? NrTotalFerestreUsi(*panel) : window.NrBucatiTotal();
    window.FNrBucati = value;
    const TPointD corner = panel ? InnerCorner(*panel) : TPointD();
    window.FLeft.resize(size_t(std::max(value, 0)), corner.X);
    window.FTop.resize(window.FLeft.size(), corner.Y);
    FollowInPanel(window);
    RefaceAccAsociateCuTermopaneDacaTrebuie(window);
    AccesoriiValide(window).RefaceNrBucAccDacaTrebuie(previous);
}

} // namespace

void SetNrBucati(TObjComanda& item, int value) {
    if (TPanou* panel = AsPanel(item))
        SetPiecesOfPanel(*panel, value);
    else
        SetPiecesOfWindow(AsWindow(item), value);
}
