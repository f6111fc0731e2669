#pragma once

#include "engine/model/fwd.h"

#include <vector>

class TProfilSupLatura;

/// A profile that is added to a side of a panel.
struct TPrSupPanou {
    TPanou* Panou = nullptr;
    TProfilSupLatura* Profil = nullptr;
};

/// What is to be made of one or more orders, by kind.
struct TElementeComenzi {
    std::vector<TFereastraUsa*> FerUsi = {}; ///< those in panels too
    std::vector<TProfilLegatura*> Leg = {};
    std::vector<TPrSupPanou> PrSupPanou = {};
    std::vector<TAccesorii*> AccPanouri = {};
    std::vector<TAccesorii*> AccCom = {}; ///< the orders' own
    std::vector<TPanou*> Panouri = {};
};

/// Appends a window, or a panel's windows and all that is around them.
void AddPartsOfItem(TObjComanda& item, TElementeComenzi& parts);
/// Appends all of an order, in the order of its positions.
void CreazaListaFerLegCompleta(const TComandaCFU& order, TElementeComenzi& parts);
TElementeComenzi CreazaListaFerLegCompletaComenzi(const std::vector<TComandaCFU*>& orders);
