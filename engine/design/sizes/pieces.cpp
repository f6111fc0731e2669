/*
 * Sets how many pieces an item is made in and brings its accessories into line. One entry point
 * sends panels and windows down separate paths. On both, the old total is counted before the new
 * number is stored, because the step that redoes the accessory counts is given it.
 */
#include "engine/design/sizes/pieces.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/model/accessories.h"
#include "engine/model/panel.h"

namespace {

void SetPiecesOfPanel(TPanou& panel, int value) {
    panel.MarkChanged();
    const int previous = NrTotalFerestreUsi(panel);
    panel.FNrBucati = value;
    RefaceAccAsociateCuTermopaneDacaTrebuie(panel);
    RefaceNrBucAccDacaTrebuie(*panel.FAccesorii, previous);
}

void SetPiecesOfWindow(TFereastraUsa& window, int value) {
    const TPanou* panel = window.FParintePanou;
    // One piece is accepted whatever the setting says. Leaving here, before any flag is raised,
    // keeps a refused change from marking the window as changed.
    if (panel && value > 1 && !window.FOVEng.SetariOV().SetariDiverse_cbxPermiteFerMultipleInPanou)
        return;
    window.RaiseFlags();
    const int previous = panel ? NrTotalFerestreUsi(*panel) : window.NrBucatiTotal();
    window.FNrBucati = value;
    const TPointD corner = panel ? InnerCorner(*panel) : TPointD();
    // Without the lower bound of 0 a negative number would turn into a huge size_t.
    window.FLeft.resize(size_t(std::max(value, 0)), corner.X);
    window.FTop.resize(window.FLeft.size(), corner.Y);
    FollowInPanel(window);
    RefaceAccAsociateCuTermopaneDacaTrebuie(window);
    RefaceNrBucAccDacaTrebuie(AccesoriiValide(window), previous);
}

} // namespace

void SetNrBucati(TObjComanda& item, int value) {
    if (TPanou* panel = AsPanel(item))
        SetPiecesOfPanel(*panel, value);
    else
        SetPiecesOfWindow(AsWindow(item), value);
}
