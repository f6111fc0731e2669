#pragma once

#include "samples/plant/tracked_pieces.h"
#include "samples/tables/row_writer.h"
#include "tracking/schema/table_names.h"

#include <array>
#include <optional>

// The rows that a design program writes for the shop floor. They go into the tables of the order's
// year, and documents into those of the week in which it was launched.

namespace sample {

/// What the rows tell of their order.
struct TTrackedOrder {
    QString IDUnicOferta;
    int CodUnicOferta = 0;
    int Year = 0;
    int CodCicluProd = 0;
    QDateTime Launched;
    QString NumeFisier, Client, Series, Colour, Glass;
    QString Message = {}; ///< to the workers
    int NrOpti = 0;
    int NrFisierCNC = 0;
    int NrDispLivrare = 0;
    QDateTime Delivered = {};
};

/// A row of one of the five tables of elements.
struct TElementRow {
    const TTrackedOrder& Order;
    const TTrackedPiece& Piece;
    QByteArray Picture = {};       ///< of its window
    QByteArrayList Documents = {}; ///< of a window, an accessory or a glass unit
    QString WndCode = {};
};
void WriteElement(TRowWriter& writer, const TOVTarkonTableNames& names, const TElementRow& row);

/// What workstations show when a barcode is read.
struct TShownContent {
    std::array<QByteArray, 4> Pictures;
    std::array<QByteArray, 5> Tables;
    QString Text;
};

/// A barcode and the element that it stands on.
struct TBarcodeRow {
    const TTrackedOrder& Order;
    QString Barcode;
    int Code = 0; ///< CodUnicElement
    std::optional<TShownContent> Content;
    // Of a window's cut piece
    std::optional<int> IDUnicProfil = {};
    int NrRama = 0;
};
void WriteBarcode(TRowWriter& writer, const TOVTarkonTableNames& names, const TBarcodeRow& row);

} // namespace sample
