/*
 * Joins zero-padded numbers into label codes: order 10001, element 3 and profile 2 give
 * "001000100302". Padding sets the least width, so a longer number lengthens the code.
 */
#include "samples/plant/barcodes.h"

QString PieceBarcode(const TSampleOrder& order, int elementCode, int idUnicProfil) {
    return QString("%1%2%3")
        .arg(order.CodUnicOferta, 7, 10, QChar('0'))
        .arg(elementCode, 3, 10, QChar('0'))
        .arg(idUnicProfil, 2, 10, QChar('0'));
}

QString AccessoryBarcode(const TSampleOrder& order, int elementCode) {
    return PieceBarcode(order, elementCode, 0);
}

QString GlassBarcode(const TSampleOrder& order, int elementCode, int nrTermopan) {
    return 'T' + PieceBarcode(order, elementCode, nrTermopan);
}
