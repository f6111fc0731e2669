/*
 * Sorts the items of orders into lists by kind, which hold plain pointers into the orders, so the
 * orders must outlive the lists and keep their items in place.
 */
#include "engine/calc/cutlist/order_parts.h"

#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"

void AddPartsOfItem(TObjComanda& item, TElementeComenzi& parts) {
    std::ranges::copy(WindowsOfItem(item), std::back_inserter(parts.FerUsi));
    TPanou* panel = AsPanel(item);
    // A lone window is done at this point; what follows exists for panels alone.
    if (!panel)
        return;
    std::ranges::copy(panel->ProfileLegatura(), std::back_inserter(parts.Leg));
    for (TProfilSupLatura* bar : panel->PrSup().ProfileSupLaturi())
        parts.PrSupPanou.push_back({panel, bar});
    // An empty list of accessories is left out, here as for the order's own, so what is gathered
    // has at least one entry in it.
    if (panel->Accesorii().Count() > 0)
        parts.AccPanouri.push_back(&panel->Accesorii());
    parts.Panouri.push_back(panel);
}

void CreazaListaFerLegCompleta(const TComandaCFU& order, TElementeComenzi& parts) {
    if (order.FAccesorii->Count() > 0)
        parts.AccCom.push_back(order.FAccesorii.get());
    for (TObjComanda* item : order.Obiecte())
        AddPartsOfItem(*item, parts);
}

TElementeComenzi CreazaListaFerLegCompletaComenzi(const std::vector<TComandaCFU*>& orders) {
    TElementeComenzi parts;
    for (const TComandaCFU* order : orders)
        CreazaListaFerLegCompleta(*order, parts);
    return parts;
}
