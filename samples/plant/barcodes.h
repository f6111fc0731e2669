#pragma once

#include "samples/plant/plant.h"

// The codes on the labels. Locations have fewer than 12 characters, pieces of windows and
// accessories 12, glass units 13 with a "T" in front.

QString PieceBarcode(const TSampleOrder& order, int elementCode, int idUnicProfil);
QString AccessoryBarcode(const TSampleOrder& order, int elementCode);
QString GlassBarcode(const TSampleOrder& order, int elementCode, int nrTermopan);
