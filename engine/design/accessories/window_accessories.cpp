/*
 * Keeps the accessories of a window or panel in step with it: their sizes, their colours and the
 * entries that glass asks for. The window functions go through the list that AccesoriiValide gives
 * and pick out the entries that belong to the window. An accessory of glass is tied by one
 * identifier, held both by the opening and by the entry. Matching entries are kept first, missing
 * ones are then added through the host's adder, and entries whose tie no longer holds are deleted
 * last.
 */
#include "engine/design/accessories/window_accessories.h"

#include "engine/core/engine_base.h"
#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/hardware-choice/window_hardware.h"
#include "engine/design/joints/closing.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/glazing.h"
#include "engine/functions/accessories.h"
#include "engine/model/accessories.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"
#include "foundation/translation/messages.h"

namespace {

// A window in a panel is measured through the panel, so FParintePanou must be set whenever
// InPanou() answers true.
TObjComanda& OwnerOfAccessories(TFereastraUsa& window) {
    return window.InPanou() ? static_cast<TObjComanda&>(*window.FParintePanou) : window;
}

/// Whether the accessory that is tied to the opening is still the one that its glass asks for.
bool KeepsGlassAccessory(const TOchi& opening, TAccesorii& list) {
    // An opening without an identifier skips the loop and gets the answer false, which lets the
    // caller add an accessory.
    const QString& link = opening.FIDAccLegatDeTermopan;
    for (int i = 0; i < list.Count() && !link.isEmpty(); ++i) {
        TAccesoriu& accessory = *list.PAccesoriu(i);
        // The same identifier may stand on an entry of another window; that entry is neither
        // refreshed nor deleted here.
        if (accessory.IDAccLegatDeTermopan != link ||
            IsOnAnotherWindow(list, i, *opening.FParinteFereastraUsa))
            continue;
        // Both the code and the opening must still match. If the entry was made for "A" and the
        // glass now asks for "B", the entry is deleted and false lets the caller add "B".
        if (accessory.CodOrig == opening.FTermopan.CodAcc &&
            list.OchiDeCareApartine(i) == &opening) {
            accessory.Cantitate = opening.FParinteFereastraUsa->NrBucatiTotal();
            return true;
        }
        list.Delete(i);
        break;
    }
    return false;
}

void RefaceAccLegatDeTermopanLaOchi(TOchi& opening, TAccesorii& list,
                                    std::unique_ptr<IAccessoryAdder>& adder) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const QString code = opening.FTermopan.CodAcc;
    // KeepsGlassAccessory stands last because it can delete an entry. When the code is empty or
    // the glass has no size, the old entry is left to DeleteAccessoriesOfLostGlass.
    if (code.isEmpty() || !EOchiCuGeamDimPeste0mm(opening) || KeepsGlassAccessory(opening, list))
        return;
    // Fetched for the first opening that lacks its accessory and then shared by the others of the
    // window; if none lacks one, there is no adder and no Apply.
    if (const auto& offered = window.FOVEng.VarDefO().GetAccessoryAdder; offered && !adder)
        adder = offered(list);
    if (!adder)
        return;
    // The article in the window's colour is preferred, then the code alone. AddForGlass adds the
    // current article, so nothing may move the catalogue between this search and that call.
    if (CautaAccDupaCodSiCuloare(window.FOVEng, adder->Catalogue(), code, window.FCuloare) ||
        adder->Catalogue().Locate("Cod_Mag", code)) {
        opening.FIDAccLegatDeTermopan = adder->AddForGlass(opening, window.NrBucatiTotal());
        window.SetswModificat(true);
    }
}

void DeleteAccessoriesOfLostGlass(TAccesorii& list) {
    // Runs backwards, because a deletion shifts the entries behind it.
    for (int i = list.Count() - 1; i >= 0; --i) {
        const TAccesoriu& accessory = *list.PAccesoriu(i);
        // Entries without an identifier weren't made for glass and stay.
        if (accessory.IDAccLegatDeTermopan.isEmpty())
            continue;
        const TOchi* opening = list.OchiDeCareApartine(i);
        // Of two entries on one opening with different identifiers, just the one whose identifier
        // the opening carries can stay.
        if (!opening || opening->FTermopan.CodAcc != accessory.CodOrig ||
            opening->FIDAccLegatDeTermopan != accessory.IDAccLegatDeTermopan ||
            !EOchiCuGeamDimPeste0mm(*opening))
            list.Delete(i);
    }
}

/// For the entries of this window, or without one for those of no window. Answers which can't have
/// it.
std::vector<int> TakeParentColour(TAccesorii& list, const TFereastraUsa* window) {
    // These are indexes in the whole list: if a window owns entries 2 and 4 and the latter fails,
    // the answer is {4}. They hold until the list changes.
    std::vector<int> failed;
    for (int i = 0; i < list.Count(); ++i)
        if (list.FAccesorii[i].SchimbAutoCuloare && list.FereastraDeCareApartine(i) == window &&
            !RefaceCuloareAcc(list, i))
            failed.push_back(i);
    return failed;
}

} // namespace

// The pointers lead into the list itself, so use them before entries are added or deleted.
std::vector<TAccesoriu*> PAccesoriiLegate(const TFereastraUsa& window) {
    TAccesorii& list = AccesoriiValide(window);
    std::vector<TAccesoriu*> own;
    for (int i = 0; i < list.Count(); ++i)
        if (list.FereastraDeCareApartine(i) == &window)
            own.push_back(list.PAccesoriu(i));
    return own;
}

void RefaceDimensiuniAccesorii(TFereastraUsa& window) {
    for (TAccesoriu& accessory : AccesoriiValide(window).FAccesorii)
        RefaceDimensiuniAcc(window, accessory, OwnerOfAccessories(window));
}

void RefaceDimensiuniAcc(TFereastraUsa& window, TAccesoriu& accessory, TObjComanda& objParinte) {
    // The list can hold entries of other positions, and these keep their sizes.
    if (accessory.PozitieFerUsa == window.FPozitie)
        CalculeazaSiSeteazaCoteAcc(
            accessory, &objParinte,
            {window.OchiDupaNr(accessory.NrOchi1), window.OchiDupaNr(accessory.NrOchi2)});
}

std::vector<int> RefaceCuloriAccesorii(TFereastraUsa& window) {
    return TakeParentColour(AccesoriiValide(window), &window);
}

void RefaceAccAsociateCuTermopaneDacaTrebuie(TFereastraUsa& window) {
    // While this flag is set nothing is added or deleted, so the call has to come again once it is
    // cleared.
    if (window.InCursDeModificare)
        return;
    TAccesorii& list = AccesoriiValide(window);
    try {
        std::unique_ptr<IAccessoryAdder> adder;
        for (TOchi* opening : window.FOchiuri)
            RefaceAccLegatDeTermopanLaOchi(*opening, list, adder);
        if (adder)
            adder->Apply();
    } catch (...) {
        // Entries of lost glass go even when adding fails; the exception then continues to the
        // caller.
        DeleteAccessoriesOfLostGlass(list);
        throw;
    }
    DeleteAccessoriesOfLostGlass(list);
}

void AjusteazaDupaCreareaCompleta(TFereastraUsa& window) {
    // The exception ends the step here, before the accessories of the glass and the gap warnings
    // are reached.
    if (RefaceSeturiFeronerieDacaTrebuie(window))
        throw Exception(FormateazaDenumire(window) + ": " + window.FOVEng.RS().rsCcvNuPoateFiPusa);
    RefaceAccAsociateCuTermopaneDacaTrebuie(window);
    WarnOfGaps(window);
}

// Of a panel

void RefaceAccAsociateCuTermopaneDacaTrebuie(TPanou& panel) {
    // Each window uses an adder of its own, and an exception from one leaves the windows after it
    // untouched.
    for (TFereastraUsa* window : panel.FerestreUsi())
        RefaceAccAsociateCuTermopaneDacaTrebuie(*window);
}

void RefaceDimensiuniAccPePanou(const TPanou& panel) {
    for (TAccesoriu& accessory : panel.Accesorii().FAccesorii) {
        const bool spansPanel =
            accessory.TipSelectieOchi == u"Tocul ferestrei (inclusiv panou)" ||
            accessory.TipSelectieOchi == u"Dimensiunea totala a ferestrei (inclusiv panou)";
        // A position of 0 or less ties the entry to no window. It is then measured on the panel,
        // without openings, provided its selection is one of the two texts above, letter for
        // letter.
        if (accessory.PozitieFerUsa <= 0 && spansPanel)
            CalculeazaSiSeteazaCoteAcc(accessory, &panel, {});
    }
}

std::vector<int> RefaceCuloriAccesorii(TPanou& panel) {
    // Without a window, the entries on the panel itself are chosen; those of its windows are left
    // to the other overload.
    return TakeParentColour(panel.Accesorii(), nullptr);
}
