#pragma once

#include "engine/design/accessories/order_accessories.h"
#include "engine/model/order.h"
#include "engine/plans/bar_plan.h"

// From a piece of a cutting plan back to where it belongs in the orders, and the other way. What
// isn't found is null.

using TComenzi = std::vector<TComandaCFU*>;

/// By its order's code, or else by its offer.
TComandaCFU* IdentificaComanda(const TDeOptimizat& piece, const TComenzi& orders);

struct TFerUsaIdentificata {
    TPanou* Panou = nullptr;
    TFereastraUsa* FerUsa = nullptr;
    TRama* Rama = nullptr; ///< when the piece is one of a frame's own bars
};
TFerUsaIdentificata IdentificaFerUsa(const TDeOptimizat& piece, const TComenzi& orders);
TRama* IdentificaRama(const TDeOptimizat& piece, const TFereastraUsa& window);
TAccessoryPlace IdentificaAccesoriu(const TDeOptimizat& piece, const TComenzi& orders);

struct TBandouIdentificat {
    TOchi* OchiBnd = nullptr; ///< the opening that it divides
    int IndexBandou = -1;
    TOchi* OchiStBnd = nullptr; ///< left of it or above it
    TOchi* OchiDrBnd = nullptr;
    TImpartire TipImpBandou = imNU; ///< also for a slanted one
    TProfil ProfilBandou;
    TProfil PrTocPrindere1; ///< what its top or right end is fixed to
    TProfil PrTocPrindere2;

    // In a window with a shape
    TImpartLat* ImpartLatNereg = nullptr;
    TLatura* LaturaBandou = nullptr;    ///< the first side of OchiStBnd
    TLatura* LaturaBandouBnd = nullptr; ///< the side of OchiDrBnd that it is
};
TBandouIdentificat IdentificaBandou(const TDeOptimizat& piece, const TFereastraUsa& window);

/// The piece that is cut for a side, in that piece of its window.
TDeOptimizat* IdentificaProfilDO(const TLatura& side, int nrBucataFereastra,
                                 TArrayOfTListaProfile& plan);

/// The barcodes that production tracking has for all pieces of a window.
QStringList CompleteazaCoduriBareFerUsa(const TFereastraUsa& window);
