/*
 * Passes changes on to every window of a panel, and renews the accessories and price variables
 * that the panel holds itself. Accessories that belong to a window are left to that window.
 */
#include "engine/design/sizes/panel_changes.h"

#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/glass/window_glass.h"
#include "engine/model/accessories.h"

void SchimbaTipSprosuri(TPanou& panel, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        SchimbaTipSprosuri(*window, article, cTotal, colours);
}

// Accessories

void RefaceAccAsociateCuTermopaneDacaTrebuie(TPanou& panel) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        RefaceAccAsociateCuTermopaneDacaTrebuie(*window);
}

void RefaceDimensiuniAccPePanou(const TPanou& panel) {
    // The panel is const, yet its accessories are changed. Both conditions must hold: no window
    // position, and one of the two selection texts, compared letter by letter.
    for (TAccesoriu& accessory : panel.Accesorii().FAccesorii) {
        const bool spansPanel =
            accessory.TipSelectieOchi == u"Tocul ferestrei (inclusiv panou)" ||
            accessory.TipSelectieOchi == u"Dimensiunea totala a ferestrei (inclusiv panou)";
        if (accessory.PozitieFerUsa <= 0 && spansPanel)
            CalculeazaSiSeteazaCoteAcc(accessory, &panel, {});
    }
}

// One failure doesn't stop the others. The answers are indexes into the list, so use them before
// accessories are added or removed.
std::vector<int> RefaceCuloriAccesorii(TPanou& panel) {
    std::vector<int> failed;
    TAccesorii& list = panel.Accesorii();
    for (int index = 0; index < list.Count(); ++index)
        if (list.FAccesorii[index].SchimbAutoCuloare && !list.FereastraDeCareApartine(index) &&
            !RefaceCuloareAcc(list, index))
            failed.push_back(index);
    return failed;
}

// Prices

void InsumeazaVariabileAdausuri(TPanou& panel) {
    // Starting from the values without windows keeps repeated calls from adding twice: 10 with
    // windows of 5 and 7 gives 22 each time. A variable that only a window has isn't added.
    panel.FVariabileAdausuri = panel.FVariabileAdausuriFaraFer;
    for (TVariabila& variable : panel.FVariabileAdausuri)
        for (const TFereastraUsa* window : panel.FerestreUsi())
            variable.Val += ValueOfFirstVariable(window->FVariabileAdausuri, variable.Den);
}
