#pragma once

#include "samples/content/window_content.h"
#include "samples/plant/tracked_pieces.h"
#include "samples/tables/row_writer.h"
#include "tracking/schema/table_names.h"

namespace sample {

/// A row of one of the five tables of elements.
struct TElementRow {
    const TPlant& Plant;
    const TOrder& Order;
    const TTrackedPiece& Piece;
    const TWindowContent* Content; ///< of its window, while the order has pictures
};

/// The table is that of the order's year.
void WriteElement(TRowWriter& writer, const TOVTarkonTableNames& names, const TElementRow& row);

} // namespace sample
