#pragma once

#include "engine/model/fwd.h"

#include <vector>

class TClientDataSet;

// Tables of the listing whose columns depend on the orders: each variable of a price's formation
// adds "Var_" and "Den_" with its name. Both open the table empty.

void CreeazaTabelElementeComanda(const TComandaCFU& order, TClientDataSet& table);
void RecreazaTabelAccesoriiProdusCuVariabile(const std::vector<TComandaCFU*>& orders,
                                             TClientDataSet& table);
