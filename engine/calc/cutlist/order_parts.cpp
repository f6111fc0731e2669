#include "engine/calc/cutlist/order_parts.h"

#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"

namespace {

void AddPartsOfPanel(TPanou& panel, TElementeComenzi& parts) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        parts.FerUsi.push_back(window);
    for (TProfilLegatura* coupling : panel.ProfileLegatura())
        parts.Leg.push_back(coupling);
    for (TProfilSupLatura* bar : panel.PrSup().ProfileSupLaturi())
        parts.PrSupPanou.push_back({&panel, bar});
    if (panel.Accesorii().Count() > 0)
        parts.AccPanouri.push_back(&panel.Accesorii());
    parts.Panouri.push_back(&panel);
}

} // namespace

void CreazaListaFerLegCompleta(const TComandaCFU& order, TElementeComenzi& parts) {
    if (order.FAccesorii->Count() > 0)
        parts.AccCom.push_back(order.FAccesorii.get());
    for (TObjComanda* item : order.Obiecte()) {
        if (auto* window = dynamic_cast<TFereastraUsa*>(item))
            parts.FerUsi.push_back(window);
        else if (auto* panel = dynamic_cast<TPanou*>(item))
            AddPartsOfPanel(*panel, parts);
    }
}

TElementeComenzi CreazaListaFerLegCompletaComenzi(const std::vector<TComandaCFU*>& orders) {
    TElementeComenzi parts;
    for (const TComandaCFU* order : orders)
        CreazaListaFerLegCompleta(*order, parts);
    return parts;
}
