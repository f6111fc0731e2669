#pragma once

#include "engine/model/fwd.h"

#include <QHash>

// Production knows each piece of a window, an additional or coupling profile and an accessory by a
// code. An element holds that of its first piece, and the others follow it; 0 is none yet.

struct TCodUnicElementLiber {
    int Liber = 1;        ///< the first code above all that were ever given
    int NecesarTotal = 0; ///< how many the order needs
};
/// The order remembers the free code.
TCodUnicElementLiber CodUnicElement_CFU_Liber(TComandaCFU& order);

bool CodUnicElementSeSuprapun(const TComandaCFU& order); ///< two elements share a code
/// Gives codes to the elements without one, and answers whether any has changed. All are numbered
/// anew when the codes have grown far beyond what the order needs, and if asked when they overlap;
/// but never once production tracking has the offer, nor in a placed order: see below.
bool GenereazaCodUnicElement(TComandaCFU& order, bool refaceDacaSeSuprapun);
void ReseteazaCodUnicElement(TComandaCFU& order); ///< its consumption is due then

// The orders that an offer became share its codes, so none of them may take the next ones by
// itself.

QHash<int, int> PiecesByCode(const TComandaCFU& order); ///< by an element's first code
/// Takes the code from each element that didn't have it then, or has more pieces now. Answers
/// whether any element needs one.
bool ResetNewCodes(TComandaCFU& order, QHash<int, int> piecesThen);

/// The window that has a piece with this code, or none.
TFereastraUsa* FereastraUsaDupaCodUnicElm(const TComandaCFU& order, int codUnicElm);
