#pragma once

#include "platform/data/field.h"
#include "samples/plant/plant.h"

namespace sample {

// Tables that workstations show of a piece, as dataset packets.

QByteArray Packet(const TFieldDefs& columns, const std::vector<QVariantList>& rows);

QByteArray PieceTable(const TWindowDesign& window);    ///< Tab1
QByteArray HardwareTable(const TWindowDesign& window); ///< Tab2
/// Tab3: what belongs to one of the order's windows.
QByteArray AccessoryTable(const TOrder& order, int nrFer);
QByteArray SteelTable(const TWindowDesign& window);                          ///< Tab4
QByteArray GlassTable(const TWindowDesign& window, const TGlassKind& glass); ///< Tab5

} // namespace sample
