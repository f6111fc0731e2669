#pragma once

#include "samples/plant/tracked_pieces.h"

namespace sample {

// The sheets that go with an element, as pages of metafiles.

enum class TSheet { Production, Hardware, Glazing };

QByteArray WindowSheet(const TPlant& plant, const TOrder& order, const TTrackedPiece& window,
                       TSheet sheet);
QByteArray GlassSheet(const TPlant& plant, const TOrder& order, const TTrackedPiece& glass);
QByteArray AccessorySheet(const TPlant& plant, const TOrder& order, const TTrackedPiece& accessory);

} // namespace sample
