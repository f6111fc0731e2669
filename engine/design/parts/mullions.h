#pragma once

#include "engine/model/opening.h"

struct TBandouSort;

// The mullions and transoms of a divided opening. Mullion i stands between child i and child i + 1.
// For an index that has none, look-ups answer nothing and edits do nothing.

inline int NumarBandouri(const TOchi& opening) { ///< −1 when it isn't divided
    return opening.Ochiuri().size() - 1;
}
/// With those of the openings below it. Only shaped ones count.
int NumberOfMullions(const TOchi& opening);
int NumberOfFalseMullions(const TOchi& opening); ///< the French ones
const TProfil& ProfilBandou(const TOchi& opening, int index);
TImpartLat* PImpartLatNereg(const TOchi& opening, int index);

TPozitieProfil PozitieBandou(const TOchi& opening, int index);
/// Diagonal too when an end isn't cut square.
TPozitieProfil PozitieBandouOV90Grade(const TOchi& opening, int index);
double LungAproxBandou(const TOchi& opening, int index); ///< as if both ends were cut square

// Only of a shaped opening
bool AreBandouPeBandoul(const TOchi& opening, int index);  ///< another mullion rests on it
bool Capat1BandouPeBolta(const TOchi& opening, int index); ///< that end rests on an arch
bool Capat2BandouPeBolta(const TOchi& opening, int index);

void SetProfilTeuri(TOchi& opening, int index, TProfil profile); ///< of a rectangular opening

// These also reach the sides of the two children.
void SeteazaCodOtelLaBandou(TOchi& opening, int index, const TCodOtelDXF& steel, bool swIx);
void SeteazaPresiuneVantLaBandou(TOchi& opening, int index, double wNecesar, double wCalculat);

/// Onto the side of that number. A rectangular opening hands it down to its children.
void PuneProfilPeLatura(TOchi& opening, int nrLatura, TProfil profile);

// A mullion of a shaped window, for putting them in order.

TLatura* Latura1(const TBandouSort& mullion); ///< the first sides of the openings beside it
TLatura* Latura2(const TBandouSort& mullion);
/// The inactive sash beside it, else that of its first opening.
TRama* CcvInactivaOricare(const TBandouSort& mullion);
TPointD CentruBnd(const TBandouSort& mullion);

bool CompletInDrFataDe(const TBandouSort& mullion, const TBandouSort& other); ///< within 1 mm
bool CompletInJosFataDe(const TBandouSort& mullion, const TBandouSort& other);
/// −1 when its middle lies further right or down, 0 when level with the other's, else 1.
int MaiInDrFataDe(const TBandouSort& mullion, const TBandouSort& other);
int MaiInJosFataDe(const TBandouSort& mullion, const TBandouSort& other);
bool DifCentruMaiMarePeX(const TBandouSort& mullion, const TBandouSort& other);
