/*
 * Finds a price by the place of the width among the columns and of the height among the rows,
 * blending first along the width in two rows and then between them. Both sizes must rise through
 * the table.
 */
#include "engine/calc/consumption/accessories/accessory_in_hand.h"

namespace {

/// Where a size stands among the rising ones of a table.
struct TBetweenSizes {
    int Lower, Upper;
    double Share; ///< of the way up
};

// Among 1000 and 1200, a size of 1050 lies a quarter of the way up. An exact match names one index
// twice, so the outermost sizes work too.
std::optional<TBetweenSizes> PlaceAmong(const std::vector<double>& sizes, double size) {
    for (int upper = 0; upper < int(sizes.size()); ++upper) {
        if (sizes[upper] == size)
            return TBetweenSizes{upper, upper, 0};
        if (upper > 0 && sizes[upper - 1] < size && size < sizes[upper]) {
            return TBetweenSizes{upper - 1, upper,
                                 (size - sizes[upper - 1]) / (sizes[upper] - sizes[upper - 1])};
        }
    }
    return {};
}

} // namespace

std::optional<double> PriceFromTable(TDataSet& table, double width, double height) {
    if (table.RecordCount() < 2)
        return {};
    std::vector<int> columns;
    std::vector<double> widths, heights;
    // Stops at the first missing column or empty width; columns beyond a gap aren't read.
    while (const TField* column = table.FindField("C" + QString::number(columns.size() + 1))) {
        if (table.RowAt(0).IsNull(column->Index()))
            break;
        columns.push_back(column->Index());
        widths.push_back(table.RowAt(0).AsFloat(column->Index()));
    }
    for (int row = 1; row < table.RowCount(); ++row)
        heights.push_back(table.RowAt(row).AsFloat(table.FieldByName("H").Index()));

    const auto across = PlaceAmong(widths, width), down = PlaceAmong(heights, height);
    if (!across || !down)
        return {};
    const auto priceInRow = [&](int index) -> std::optional<double> {
        // Row 0 holds the widths, so the prices start one row lower.
        const TRowView row = table.RowAt(index + 1);
        const int left = columns[across->Lower], right = columns[across->Upper];
        // An empty cell gives no price, not a price of 0.
        if (row.IsNull(left) || row.IsNull(right))
            return {};
        return std::lerp(row.AsFloat(left), row.AsFloat(right), across->Share);
    };
    const auto above = priceInRow(down->Lower), below = priceInRow(down->Upper);
    return above && below ? std::optional(std::lerp(*above, *below, down->Share)) : std::nullopt;
}
