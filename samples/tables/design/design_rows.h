#pragma once

#include "samples/plant/plant.h"
#include "samples/tables/row_writer.h"

namespace sample {

/// The design database's clients and lists.
void WriteDesignLists(TRowWriter& writer, const TPlant& plant);
/// An offer and, when it has become one, the order.
void WriteOffer(TRowWriter& writer, const TPlant& plant, const TOrder& order);

} // namespace sample
