#pragma once

#include "engine/model/panel.h"

// What kind of panel it is. What windows answer, too, is in item_features.h.

bool ArePrLegAdausTocAcc(const TPanou& panel); ///< coupling or additional profiles, accessories
/// Every coupling profile is delivered mounted on one of its several windows.
bool AreMaiMultDeOFereastraSiToatePrLegSeLivreazaPeFer(const TPanou& panel);
bool AreFerUsaCreataCaFiindCuDeschidereExteriorSiNuAreCcv(const TPanou& panel);
int TipImbColt(const TPanou& panel); ///< of the first window that has special corners, or 0
