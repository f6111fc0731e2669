#pragma once

#include "engine/model/window.h"
#include "engine/records/accessory.h"

class TDataSet;

std::vector<TAccesoriu*> PAccesoriiLegate(const TFereastraUsa& window); ///< those on this window

// Accessories take their sizes and their colour from the window.
void RefaceDimensiuniAccesorii(TFereastraUsa& window);
void RefaceDimensiuniAcc(TFereastraUsa& window, TAccesoriu& accessory, TObjComanda& objParinte);
std::vector<int> RefaceCuloriAccesorii(TFereastraUsa& window); ///< answers those that can't

/// Keeps one accessory for each glass that asks for one, and deletes those whose glass is gone.
void RefaceAccAsociateCuTermopaneDacaTrebuie(TFereastraUsa& window);

/// Adds articles of the catalogue to a list of accessories. A host that edits accessories offers it
/// through the model's hook `GetAccessoryAdder`; without one, no accessory is added for a glass.
class IAccessoryAdder {
public:
    virtual ~IAccessoryAdder() = default;

    virtual TDataSet& Catalogue() = 0; ///< the articles, by "Cod_Mag"
    /// Adds the current article for the glass of an opening, and answers the identifier that ties
    /// it.
    virtual QString AddForGlass(const TOchi& opening, double cantitate) = 0;
    virtual void Apply() = 0; ///< after the last one
};

/// The last step of building or changing a window: the hardware that waits, and the accessories of
/// its glass. Raises Exception when a sash gets no hardware.
void AjusteazaDupaCreareaCompleta(TFereastraUsa& window);

// Of a panel
void RefaceAccAsociateCuTermopaneDacaTrebuie(TPanou& panel); ///< of all its windows
void RefaceDimensiuniAccPePanou(const TPanou& panel);        ///< of those that span it
/// Of those on the panel itself; answers those that can't follow.
std::vector<int> RefaceCuloriAccesorii(TPanou& panel);
