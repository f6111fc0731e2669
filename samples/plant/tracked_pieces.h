#pragma once

#include "samples/plant/plant.h"

namespace sample {

enum class TPieceKind { Window, Frame, Profile, Glass, Accessory };

/// Something that workstations follow: a row of one of the tracking tables.
struct TTrackedPiece {
    TPieceKind Kind;
    const TTracked& Tracked;
    int Code = 0; ///< CodUnicElement
    QString Name;
    QString Barcode; ///< that people scan for it
    int Number = 0;  ///< NrRama, IDUnicProfil or NrTermopan
    int NrFer = 0;
    int Count = 1;
    bool LivrarePeFer = false; ///< delivered mounted on its window
};

/// When it was read at a workstation; invalid: it wasn't.
QDateTime ReadAt(const TTracked& piece, int post);

/// What a chip on the window says that was read at the inspection; empty where there is none.
QString WindowCode(const TOrder& order, const TTrackedPiece& window);

/// All of an order that is in production.
std::vector<TTrackedPiece> TrackedPieces(const TOrder& order);

/// On the label of a cut piece of a window: 12 digits. Those of glass units have a "T" before them,
/// and locations have fewer.
QString PieceBarcode(int codUnicOferta, int elementCode, int idUnicProfil);

} // namespace sample
