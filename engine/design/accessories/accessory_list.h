#pragma once

#include "engine/model/fwd.h"

#include <QString>

// A list of accessories and what its entries belong to.

QString OchiDeCareApartineStr(const TAccesorii& list, int index); ///< the number of its first glass
/// Its window and opening, as they are shown.
QString ApartineDe(const TAccesorii& list, int index);
void SeteazaApartineDe(TAccesorii& list); ///< keeps that text in each entry

/// Ends a batch of `AddSimple`: the entries take their sizes from their windows.
void PostAddAll(TAccesorii& list);
void ActualizeazaPozitieFerUsa(TAccesorii& list); ///< after its item has moved in the order
/// After the number of pieces has changed, where the settings let quantities follow it.
void RefaceNrBucAccDacaTrebuie(TAccesorii& list, int cantitatePrecedenta);
