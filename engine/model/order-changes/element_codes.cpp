/*
 * Works out the first unique element code that is still free in an order, and finds the window
 * that a given code belongs to. An element stores only its first code and takes one consecutive
 * code for each piece. The first function walks all elements that carry codes, remembers the
 * result in the order and returns it with the number of codes needed.
 */
#include "engine/model/order-changes/element_codes.h"

#include "engine/model/accessories/accessories.h"
#include "engine/model/additions/additions.h"
#include "engine/model/additions/old_additions.h"
#include "engine/model/order/order.h"
#include "foundation/numbers/rounding.h"

TCodUnicElementLiber CodUnicElement_CFU_Liber(TComandaCFU& order) {
    // In reals, since files may bring any numbers.
    double free = 1;
    double needed = 0;
    const auto visit = [&](int code, int pieces) {
        // A code of 40 with 3 pieces takes 40, 41 and 42, so the first free one is at least 43. An
        // element without a code takes none, yet its pieces still count as needed; a negative
        // number of pieces counts as 0.
        pieces = std::max(pieces, 0);
        if (code > 0)
            free = std::max(free, double(code) + pieces);
        needed += pieces;
    };
    const auto visitAccessories = [&](const TAccesorii& list) {
        for (const TAccesoriu& accessory : list.FAccesorii)
            if (const int pieces = accessory.NrBucIntegerDinCantitate(); pieces > 0)
                visit(accessory.CodUnicElement, pieces);
    };

    for (const TFereastraUsa* window : order.ToateFerestrele()) {
        const int pieces = window->NrBucatiTotal();
        visit(window->FCodUnicElement, pieces);
        for (const TProfilSupLatura* bar : window->PrSup().ProfileSupLaturi())
            visit(bar->FProfil.CodUnicElement, pieces);
        for (const TProfileSup* list : window->FProfileSupOLD->Liste())
            for (const TProfilSup& bar : list->FProfile)
                visit(bar.Profil.CodUnicElement, pieces);
        visitAccessories(window->Accesorii());
    }
    for (const TPanou* panel : order.Panouri()) {
        for (const TProfilLegatura* bar : panel->ProfileLegatura())
            visit(bar->FProfil.CodUnicElement, panel->FNrBucati);
        // They don't count as needed, but their codes are taken.
        for (const TProfilSupLatura* bar : panel->PrSup().ProfileSupLaturi())
            if (const int code = bar->FProfil.CodUnicElement; code > 0)
                free = std::max(free, double(code) + panel->FNrBucati);
        visitAccessories(panel->Accesorii());
    }
    visitAccessories(*order.FAccesorii);

    // The stored value only grows, so codes of elements deleted since are not given out again.
    order.FCodUnicElementLiber = std::max(ClampedInt(free), order.FCodUnicElementLiber);
    return {order.FCodUnicElementLiber, ClampedInt(needed)};
}

TFereastraUsa* FereastraUsaDupaCodUnicElm(const TComandaCFU& order, int codUnicElm) {
    return FirstThat(order.ToateFerestrele(), [&](const TFereastraUsa& window) {
        const int first = window.FCodUnicElement;
        // The subtraction keeps the test within int where first plus pieces could overflow. With
        // first 40 and 3 pieces, 42 belongs to the window and 43 does not.
        return first > 0 && codUnicElm >= first && codUnicElm - first < window.NrBucatiTotal();
    });
}
