#pragma once

#include "engine/model/window.h"

// Finding the parts of a window. Each answers none when there is no such thing.

int CautaNrUltimuluiOchi(const TFereastraUsa& window); ///< the highest number in use, or 0

/// The openings of the outer frame, each before its children; not those in sashes.
std::vector<TOchi*> OchiuriPrinParcurgereRecursiva(const TFereastraUsa& window);
std::vector<TOchi*> OchiuriImpartite(const TFereastraUsa& window); ///< by division lines
std::vector<TOchi*> OchiuriCuCercevea(const TFereastraUsa& window);
std::vector<TOchi*> OchiuriCuGeam(const TFereastraUsa& window); ///< of some size, in list order

// By the identifier of a profile

/// The openings with a sash that have it on a side.
std::vector<TOchi*> OchiuriAvandProfilCuIDSiCcv(const TFereastraUsa& window, int idUnicProfil);
TOchi* OchiCuGeamDimPeste0mmDupaIDProfil(const TFereastraUsa& window, int idProfil);

/// The undivided opening in the corner of two bars; with a position, on that side of the first.
TOchi* OchiNeimpartitLaIntersectie(const TFereastraUsa& window, int idPr1, int idPr2,
                                   TPozitieProfilSDSJ pozFataDePr1);
/// The first two of them.
std::pair<TOchi*, TOchi*> OchiuriNeimpartiteLaIntersectieIDuri(const TFereastraUsa& window, int id1,
                                                               int id2);

/// The opening that has the whole bar at that position; ppNu takes any.
TOchi* OchiParinteCuProfilulOriginalDupaPozitieSiID(const TFereastraUsa& window,
                                                    TPozitieProfilSDSJ position, int idProfil);

/// The side of a frame or, for a mullion, that of the first opening beside it.
TLatura* LaturaDupaIDProfil(const TFereastraUsa& window, int idProfil);
TProfil* PProfilBazaDupaID(const TFereastraUsa& window, int idProfil); ///< the bar's own record

/// The side of the opening that holds a sash on which this side of the sash lies.
TLatura* LaturaCorespunzatoareDinOchi(const TRama& ccv, const TLatura& lCcv);
