/*
 * Answers questions about a panel, partly by asking its windows in turn until one decides, and
 * partly from its own accessories, coupling profiles and additional profiles.
 */
#include "engine/design/features/panel_features.h"

#include "engine/design/features/window_features.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/panel.h"
#include "engine/vocabulary/kinds.h"

// Its windows

bool AreFerUsaCreataCaFiindCuDeschidereExteriorSiNuAreCcv(const TPanou& panel) {
    return FirstThat(panel.FerestreUsi(), [](const TFereastraUsa& window) {
        return window.InclusInComanda() && CreataCaFiindCuDeschidereExteriorSiNuAreCcv(window);
    });
}

// The windows are taken as non-const because the question can store its answer in them. Those that
// aren't included in the order are asked too.
int TipImbColt(const TPanou& panel) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        if (const int kind = TipImbColt(*window); kind != PlainCorner)
            return kind;
    return PlainCorner;
}

// What it has besides

bool ArePrLegAdausTocAcc(const TPanou& panel) {
    return panel.Accesorii().Count() > 0 || !panel.ProfileLegatura().empty() ||
           panel.PrSup().AreProfile();
}

// A panel with a single window is a no, whatever its coupling profiles say.
bool AreMaiMultDeOFereastraSiToatePrLegSeLivreazaPeFer(const TPanou& panel) {
    return NrTotalFerestreUsi(panel) > 1 &&
           AllAre(panel.ProfileLegatura(), &TProfilLegatura::FLivrarePeFer);
}
