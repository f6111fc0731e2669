#pragma once

#include "engine/model/panel.h"

// Documents and labels number a window's frames, fillings and mullions in the order in which its
// drawing is read: downwards, then to the right. A rectangular window keeps the order of creation.
// Each list is sorted once, and again after the structure has changed.

std::vector<TRama*> RameSort(const TFereastraUsa& window);
std::vector<TRama*> CcvSort(const TFereastraUsa& window);          ///< without the first
std::vector<TOchi*> OchiuriCuCcvSort(const TFereastraUsa& window); ///< that hold those
std::vector<TOchi*> OchiuriCuGeamSort(const TFereastraUsa& window);
std::vector<TBandouSort> BandouriSort(const TFereastraUsa& window); ///< none without a shape

/// The glazed openings of a window, or of a panel's windows one after the other, counted from 0
TOchi* SquaresWithGlass(const TObjComanda& item, int index);
int SquaresWithGlassCount(const TObjComanda& item);

/// The glazed openings and those with a sash along a bar, from the top or from the left.
std::vector<TOchi*> OchiuriFixeSauCuCcvPeProfilSort(const TFereastraUsa& window, int idProfil,
                                                    TPozitieOV direction);

// Numbers from 1; −1 or an empty text for what has none.

int NrBandouDupaSortare(const TFereastraUsa& window, const TOchi& ochiParinte, int indexBandou);

int NrUmplutura(const TFereastraUsa& window, const TOchi& opening);
/// As before version 13: in the order of creation.
int NrUmpluturaV12(const TFereastraUsa& window, const TOchi& opening);
/// As the last calculation counted.
int NrUmpluturaConfConsum(const TFereastraUsa& window, const TOchi& opening);
/// With `inPanou`, "2.3" for the third filling of a panel's second window.
QString NrUmpluturaStr(const TFereastraUsa& window, const TOchi& opening, bool inPanou);

// Of the filling that is reached by always going down towards a side.
int NrPrimeiUmpluturi(const TFereastraUsa& window, const TOchi* opening,
                      TPozitieProfilSDSJ preferred);
QString NrPrimeiUmpluturiStr(const TFereastraUsa& window, const TOchi* opening, bool inPanou,
                             TPozitieProfilSDSJ preferred);

TOchi* OchiDupaNrUmplutura(const TFereastraUsa& window, int nr);
TOchi* OchiDupaNrUmpluturaV12(const TFereastraUsa& window, int nr);
