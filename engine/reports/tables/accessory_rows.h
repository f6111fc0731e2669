#pragma once

#include "engine/model/fwd.h"

#include <QString>

class TDataSet;
class TElementWeights;
struct TVariabila;

/// Which accessories get a row, and what it tells.
struct TAccessoryRows {
    bool SkipsDeliveredOnWindow = false;
    bool IncludesNotInOrder = false;
    bool WithoutPrices = false;
    TElementWeights& Weights; ///< of their order
};

/// One that its order's consumption lacks gets a message instead.
void AdaugaRanduriAccesorii(TDataSet& table, TAccesorii& accessories, const QString& produs,
                            const TAccessoryRows& options);

/// The catalogue's accessories, on the row of this one; null when it doesn't come from there.
TDataSet* CatalogueRowOfAccessory(const TAccesorii& accessories, int index);
bool IsScriptAccessory(const TDataSet& catalogueRow);
/// Enters it among the accessories that the report may draw, and answers its index there.
int AdaugaAccCuScript(TAccesorii& accessories, int index, const TDataSet& catalogueRow);

// Into the row that is being entered

/// "Var_" and "Den_" with its name, if the table has them.
void WriteVariable(TDataSet& table, const TVariabila& variable, double value);
/// A line for each accessory of an item,
void CompleteazaColoaneAccesorii(TDataSet& table, const TObjComanda& item);
/// or for each that is fitted to a window, which may stand in a panel.
void CompleteazaColoaneAccLista(TDataSet& table, const TFereastraUsa& window);
