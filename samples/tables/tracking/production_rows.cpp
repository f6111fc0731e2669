/*
 * Writes three tables about the plant as a whole: deliveries, the export state of orders and the
 * codes of windows awaiting export. The three writers don't depend on each other's rows. Recent
 * and older orders are told apart by counting back from the plant's own Options.Now, not from the
 * clock.
 */
#include "samples/tables/tracking/production_rows.h"

#include "samples/plant/tracked_pieces.h"

namespace sample {

namespace {

void WriteDeliveries(TRowWriter& writer, const QString& table, const TPlant& plant) {
    using TRow = const TDelivery&;
    // Some values are derived from the number to vary the rows: delivery 8 is created by
    // "Grigoraș" (8 % 5 is 3) and marked as added from a device (8 % 4 is 0). CreatIn is the date
    // as a number, such as 20240305 for 5 March 2024.
    const TColumnValues<TDelivery> columns = {
        {"Numar", [](TRow delivery) { return delivery.Numar; }},
        {"Grupa", [](TRow delivery) { return delivery.Grupa; }},
        {"Creat", [](TRow delivery) { return delivery.Created; }},
        {"CreatIn", [](TRow delivery) { return delivery.Created.toString("yyyyMMdd").toInt(); }},
        {"CreatDe", [](TRow delivery) { return delivery.Numar % 5 == 3 ? "Grigoraș" : "livrare"; }},
        {"Livrat", [](TRow delivery) { return delivery.Loaded; }},
        {"CodTransport", [](TRow delivery) { return delivery.TransportCode(); }},
        {"AddFromDevice", [](TRow delivery) { return delivery.Numar % 4 == 0 ? "X" : ""; }},
        {"Observatii", [](TRow delivery) { return "Cursa " + delivery.County; }},
    };
    for (const TDelivery& delivery : plant.Deliveries)
        writer.Add(table, columns, delivery);
}

/// Orders in production, with how far their export to the other server is.
void WriteExportStates(TRowWriter& writer, const QString& table, const TPlant& plant) {
    constexpr int NotSent = 0, Sent = 200, Refused = 500;
    const QDateTime lastExport = plant.Options.Now.addDays(-2);
    // Not static, unlike column lists elsewhere, because the function captures a date that depends
    // on the plant. The date is tested first: an order launched within the last two days is
    // NotSent even if its code is a multiple of 37, such as 74, which would otherwise be Refused.
    const TColumnValues<TOrder> columns = {
        {"IDUnicOferta", [](const TOrder& order) { return order.IDUnicOferta; }},
        {"StareExport",
         [lastExport](const TOrder& order) {
             if (order.Launched > lastExport)
                 return NotSent;
             return order.CodUnicOferta % 37 == 0 ? Refused : Sent;
         }},
    };
    for (const TOrder& order : plant.Orders)
        if (order.CodCicluProd > 0)
            writer.Add(table, columns, order);
}

/// The codes of windows that were read since the last export.
void WriteWindowCodes(TRowWriter& writer, const QString& table, const TPlant& plant) {
    struct TCode {
        const TOrder& Order;
        int Element;
    };
    const TColumnValues<TCode> columns = {
        {"AnOferta", [](const TCode& code) { return code.Order.Year(); }},
        {"IDUnicOferta", [](const TCode& code) { return code.Order.IDUnicOferta; }},
        {"CodUnicElement", [](const TCode& code) { return code.Element; }},
    };
    // One day back here, against two for the export states.
    const QDateTime lastExport = plant.Options.Now.addDays(-1);
    for (const TOrder& order : plant.Orders) {
        // Tested before the pieces are made, so orders out of production or without content cost
        // nothing more.
        if (order.CodCicluProd == 0 || !plant.HasContent(order))
            continue;
        // A window gets a row only if it has a code and its read at PostControl is later than the
        // last export.
        for (const TTrackedPiece& piece : TrackedPieces(order))
            if (piece.Kind == TPieceKind::Window && !WindowCode(order, piece).isEmpty() &&
                ReadAt(piece.Tracked, PostControl) > lastExport)
                writer.Add(table, columns, {order, piece.Code});
    }
}

} // namespace

void WriteProduction(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant) {
    WriteDeliveries(writer, names.DispLivrare, plant);
    WriteExportStates(writer, names.IDUnicOferta, plant);
    WriteWindowCodes(writer, names.ExportWndCode, plant);
}

} // namespace sample
