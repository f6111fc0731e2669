/*
 * Keeps the entries of one accessory list in line with the windows they belong to. Sizes,
 * positions, shown texts and quantities are derived from the owner, which may be a window, a panel
 * or another item, and are renewed here after the owner has changed. Entries find their window
 * through the list or through their stored PozitieFerUsa, so a position has to be right before the
 * text that depends on it is made.
 */
#include "engine/design/accessories/accessory_list.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/names/short_names.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/accessories.h"
#include "engine/model/panel.h"
#include "engine/vocabulary/units.h"

namespace {

/// It is made to the size of one window or of a part of it.
bool IsFittedToWindow(const TAccesoriu& accessory) {
    const TTipSelectieOchi sizedBy = accessory.TipSelectieOchiAcc();
    return sizedBy != tsoFARA && sizedBy != tsoOchiRadacinaSiPanou &&
           sizedBy != tsoDimTotaleFerSiPanou;
}

} // namespace

QString OchiDeCareApartineStr(const TAccesorii& list, int index) {
    // An opening that is found must have its parent window, which is used without a test.
    const TOchi* opening = list.OchiDeCareApartine(index);
    return opening ? NrPrimeiUmpluturiStr(*opening->FParinteFereastraUsa, opening, true, ppSus)
                   : QString();
}

QString ApartineDe(const TAccesorii& list, int index) {
    const TFereastraUsa* window = list.FereastraDeCareApartine(index);
    return window ? Accesoriu_ApartineDe(window, list.FAccesorii[index].NrOchi1) : QString();
}

void SeteazaApartineDe(TAccesorii& list) {
    for (int index = 0; index < list.Count(); ++index)
        list.FAccesorii[index].ApartineDe = ApartineDe(list, index);
}

void PostAddAll(TAccesorii& list) {
    list.MarkChanged();
    list.ReseteazaCacheScript();
    const auto* panel = dynamic_cast<const TPanou*>(list.FParinteObj);
    for (int index = 0; index < list.Count(); ++index) {
        TAccesoriu& accessory = list.FAccesorii[index];
        // In a panel the entry's stored position picks the window; elsewhere the list finds it.
        // Entries without a window keep their sizes and text.
        TFereastraUsa* window = panel ? panel->FereastraUsaDupaPozitie(accessory.PozitieFerUsa)
                                      : list.FereastraDeCareApartine(index);
        if (!window)
            continue;
        RefaceDimensiuniAcc(*window, accessory, *list.FParinteObj);
        accessory.ApartineDe = ApartineDe(list, index);
    }
}

void ActualizeazaPozitieFerUsa(TAccesorii& list) {
    const TObjComanda* owner = list.FParinteObj;
    const auto* window = dynamic_cast<const TFereastraUsa*>(owner);
    // The list of a window inside a panel is left as it is.
    if (!owner || (window && window->InPanou()))
        return;
    for (int index = 0; index < list.Count(); ++index) {
        TAccesoriu& accessory = list.FAccesorii[index];
        // Zero or less means that the entry belongs to no window, so there is nothing to renumber.
        if (accessory.PozitieFerUsa <= 0)
            continue;
        // The last three digits are the window's place within the item and the thousands are the
        // item's position: 3002 becomes 5002 when the item moves to 5.
        const int position =
            window ? window->FPozitie : accessory.PozitieFerUsa % 1000 + owner->FPozitie * 1000;
        const bool hasMoved = std::exchange(accessory.PozitieFerUsa, position) != position;
        // Made only after the new position is stored, because the text is looked up from the
        // entry.
        const QString text = ApartineDe(list, index);
        // The exchange has to stand before hasMoved: the other way round, a moved entry would skip
        // it and keep its old text. Either change marks the list and asks for consumption to be
        // worked out again.
        if (std::exchange(accessory.ApartineDe, text) != text || hasMoved) {
            list.MarkChanged();
            list.SetswReConsum(true);
        }
    }
}

void RefaceNrBucAccDacaTrebuie(TAccesorii& list, int cantitatePrecedenta) {
    const TSetariOV& settings = list.FOVEng.SetariOV();
    if (!settings.SetariAccesorii_ImplicitCantFerUsa || !list.FParinteObj)
        return;
    const auto* panel = dynamic_cast<const TPanou*>(list.FParinteObj);
    // For a panel the pieces are its windows in total, for other items their own number.
    const int pieces = panel ? NrTotalFerestreUsi(*panel) : list.FParinteObj->NrBucatiTotal();
    for (int index = 0; index < list.Count(); ++index) {
        TAccesoriu& accessory = list.FAccesorii[index];
        if (settings.SetariAccesorii_ImplicitCantFerUsaDoarLaMarcate &&
            !accessory.ImplicitCantFerUsa)
            continue;
        if (RO_UM_CantCaDimensiune(accessory.UM, accessory.Sursa)) // the length that the user chose
            continue;
        // Entries fitted to a window always take that window's number, whatever they had before,
        // and 1 if the window isn't found.
        if (IsFittedToWindow(accessory)) {
            const TFereastraUsa* window = list.FereastraDeCareApartine(index);
            accessory.Cantitate = window ? window->NrBucatiTotal() : 1;
        } else if (accessory.NrBucIntegerDinCantitate() == cantitatePrecedenta) {
            accessory.Cantitate = pieces;
        }
    }
}
