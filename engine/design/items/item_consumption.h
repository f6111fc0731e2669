#pragma once

#include "engine/model/fwd.h"

#include <array>
#include <functional>
#include <vector>

class TClientDataSet;

// The rows of an order's consumption follow the items that they belong to.

/// By position, and by element.
using TConsumptionTables = std::array<TClientDataSet*, 2>;
TConsumptionTables ConsumptionOf(TComandaCFU& order);

bool NeedsMaterial(const TObjComanda& item);              ///< one of 0 pieces only its accessories
bool ToatePozitiileAuConsum(const TComandaCFU& order);    ///< but those that need no material
bool swReConsumNecesarInConsum(const TComandaCFU& order); ///< it is due, whole or in part
/// The names of the items whose rows a save deletes. Those that are due even after a calculation
/// can't be calculated.
QString ItemsThatAreDue(const TComandaCFU& order);

// In a table of consumption
void ModificaPozitieInConsum(TClientDataSet& table, int pozVeche, int pozNoua);
void InverseazaPozitieInConsum(TClientDataSet& table, int poz1, int poz2);

// In both tables of an order. What was corrected by hand has to follow its item; without
// corrections the rows stay, since those of items that have moved are made anew.
void InverseazaPozitieInConsum(TComandaCFU& order, int poz1, int poz2);
/// After an item was deleted. Its rows wait at a negative position for the next calculation: what
/// was rounded up shows only in all rows together.
void CloseGapInConsumption(TComandaCFU& order, int pozitie);
/// After windows of a panel have changed their places in its list: from the old ones to the new, or
/// to −1 for a deleted one. Changing places alone makes nothing due.
void RenumberWindowsInConsumption(TPanou& panel, const std::function<int(int)>& newIndex);
/// The same for its coupling profiles.
void RenumberCouplingsInConsumption(const TPanou& panel, const std::function<int(int)>& newIndex);
void DeleteConsumptionOfDeletedItems(TComandaCFU& order);
void DeleteConsumptionOf(TComandaCFU& order, const std::vector<int>& positions);
