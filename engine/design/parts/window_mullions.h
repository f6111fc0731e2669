#pragma once

#include "engine/model/window.h"

// The mullions and transoms of a window, and where they rest on other bars. The model finds them
// (mullions_by_id.h).

bool ProfilDupaIDAreBandouPeEl(const TFereastraUsa& window, int idProfil);

/// The end of a mullion on a side.
struct TPrindereBandouSimpla {
    double C_Ax = 0; ///< from P_Ref to P_Ax
    TPointD P_Ax;    ///< where its axis ends
    TPointD P_Ref;   ///< the side's start
    TProfil* ProfilBnd = nullptr;
    TImpartLat* ImpLat = nullptr;
    TOchi* OchiNeImp1 = nullptr; ///< beside it; for the caller to fill
    TOchi* OchiNeImp2 = nullptr;
};
using TArrayOfTPrindereBandouSimpla = std::vector<TPrindereBandouSimpla>;

/// From the side's start on. Slanted and arched ones count only with `inclusivBndLaUnghi`.
TArrayOfTPrindereBandouSimpla PrinderiBandouPeLatura(const TFereastraUsa& window,
                                                     const TLatura& side,
                                                     TSetOfProfileListaPrinderi kinds,
                                                     bool inclusivBndLaUnghi);
/// Only their C_Ax.
std::vector<double> GetMullionPositions(const TFereastraUsa& window, const TLatura& side,
                                        TSetOfProfileListaPrinderi kinds, bool inclusivBndLaUnghi);

/// Where end 1 or 2 of a mullion stands on the joint of frame and threshold: the side that starts
/// there.
TLatura* BandouPeTocSiPragL(const TOchi& opening, int indexBnd, int nrPunctBandou);
inline bool BandouPeTocSiPrag(const TOchi& opening, int indexBnd, int nrPunctBandou) {
    return BandouPeTocSiPragL(opening, indexBnd, nrPunctBandou) != nullptr;
}
/// Takes that joint along when an upright mullion is about to move to this X.
void MiscaIntersectieTocPragDupaBandouVert(const TImpartLat* line, TFormaNereg& formaNRama,
                                           double xBandou);

// Groups: one line that runs on through several openings. The opening above them all keeps it.

TImpartLat* GroupLineOf(const TOchi& opening, int idGrupa); ///< that this opening keeps
int GenereazaIDGrupaBandou(TFereastraUsa& window);
void VerificaSiRefaceUltimulIDGrupaBandou(TFereastraUsa& window, int idGrupa); ///< it is in use
TImpartLat* ImpartLatGrupa(const TFereastraUsa& window, int idGrupa);
TOchi* OchiImpartLatGrupa(const TFereastraUsa& window, int idGrupa);

// How many there are, without French ones: all, and the level and the upright ones of the frame
// with that index or of all

int NrMontanti(const TFereastraUsa& window);
int NrMontantO(const TFereastraUsa& window, int indexRama = -1);
int NrMontantV(const TFereastraUsa& window, int indexRama = -1);
