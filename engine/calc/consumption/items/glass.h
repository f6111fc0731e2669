#pragma once

#include "engine/model/fwd.h"

#include <QStringList>

class TConsumptionRun;
class TDataSet;

/// Gives each glazed opening of the order the thickness by which its beads are chosen.
void CalculeazaGrosimiTermopane(TConsumptionRun& run);

/// The unit, priced by a script, by the piece or by its area, and the layers that it is made of.
void ConsumGeamOchi(TConsumptionRun& run, TOchi& opening);

// Of the current row of the glass units
QStringList CodesOfLayers(const TDataSet& units);
bool LayersAreConsumed(const TDataSet& units); ///< else the unit is bought whole
