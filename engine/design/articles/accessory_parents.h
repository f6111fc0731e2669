#pragma once

#include "engine/model/fwd.h"
#include "foundation/records/colours.h"

// What an accessory learns of its "parent", the nearest that it belongs to: an opening, a window, a
// panel, or the order. One that isn't in the list counts as one without a window.

QString SerieProfileParinte(const TAccesorii& list, int index);
QString SubSerieProfileParinte(const TAccesorii& list, int index);
TCuloareSimplu CuloareParinte(const TAccesorii& list, int index);
QString TermopanParinte(const TAccesorii& list, int index);
int GrosimeTermopanParinte(const TAccesorii& list, int index);
double WidthParinte(const TAccesorii& list, int index);
double HeightParinte(const TAccesorii& list, int index);
double TotalWidthParinte(const TAccesorii& list, int index);
double TotalHeightParinte(const TAccesorii& list, int index);

// Of the sash or frame around its opening
bool DeschidereExtCcvParinte(const TAccesorii& list, int index);
QString TipDeschidereCcvParinte(const TAccesorii& list, int index);
QString CodCcvParinte(const TAccesorii& list, int index);
QString CodPragParinte(const TAccesorii& list, int index);
QString CodRamaJosParinte(const TAccesorii& list, int index);
double DornmassParinte(const TAccesorii& list, int index);
double InaltimeManerFaltParinte(const TAccesorii& list, int index);
QString CodManerIntParinte(const TAccesorii& list, int index);
QString CodManerExtParinte(const TAccesorii& list, int index);
double BucArtFeroInSetParinte(const TAccesorii& list, int index, const QString& code);
