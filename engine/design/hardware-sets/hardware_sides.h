#pragma once

#include "engine/model/fwd.h"
#include "engine/vocabulary/sides.h"

struct TProfil;

// On which sides of a sash its hardware stands.

/// By the columns `Latura` and `Referinta` of a set's row, for the opening that holds the sash. The
/// first goes by the sash's own handle, the second by where its way of opening puts one.
TPozitieProfilSDSJ PozitieLaturaDupaCampulLaturaFero(const QString& word, const TOchi& opening);
TPozitieProfilSDSJ PozitieLaturaDupaCampulReferintaFero(const QString& word,
                                                        TPozitieProfilSDSJ side,
                                                        const TOchi& opening);

/// Where the article of a set's row lies: on a leaf of the opening's pair, and on a side of it.
struct TLocFeronerie {
    TOchi& Canat;
    TPozitieProfilSDSJ Latura; ///< ppNu for none
};
TLocFeronerie LocFeronerie(TOchi& opening, const QString& latura, bool canatInactiv);
/// The bar there, which its article has to accept; the top one where that side has none.
const TProfil& ProfilLangaFeronerie(const TLocFeronerie& place);

TLatura* DeterminaLaturaBalamale(const TFormaNereg& shape, TModDeschidere mode); ///< or none

/// Whether the side of a sash carries its handle.
bool LaturaNeregAreManer(const TRama& sash, const TLatura* side);
/// Whether any sash of the opening's window has its handle along a side of the frame.
bool LaturaNeregTocAreManer(const TOchi& frameOpening, const TLatura* side);
