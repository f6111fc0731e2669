#pragma once

#include "engine/model/side.h"

#include <optional>

// An arch that runs on into a straight neighbour is bent in one piece with it, if the window says
// so. How far from 180° their corner may be is the order's to say.
bool UnghiCuLatStPtCuplareBolta(const TLatura& side);
bool UnghiCuLatDrPtCuplareBolta(const TLatura& side);
bool BoltaCuplataCuLatSt(const TLatura& side);
bool BoltaCuplataCuLatDr(const TLatura& side);
/// The sides on which its piece starts and ends.
std::pair<const TLatura&, const TLatura&> EndsOfPiece(const TLatura& side);

// The saw's angle at the start and at the end. An arch is cut square, unless `inclusivLaBolta`.
double UnghiDebitareSt(const TLatura& side, bool inclusivLaBolta);
double UnghiDebitareDr(const TLatura& side, bool inclusivLaBolta);

/// Whether a corner that looks like joinery has this bar cut square: a level one of the outer
/// frame, an upright one of a sash. Only rectangles have such corners.
bool IsCutSquareLikeWood(const TLatura& side, bool isOfSash);

// How far a joint keeps a side's bar back from the corner. At a step, a bar that is cut along its
// neighbour runs on by as much instead, and these are negative. An arch is cut to length when it is
// bent.
double JointAtStart(const TLatura& side);
double JointAtEnd(const TLatura& side);

/// How a side's bar is cut. 1 and St are its start, 2 and Dr its end.
struct TCuttingLengths {
    double Unghi1 = 0; ///< of the cuts
    double Unghi2 = 0;
    double UnghiIntreg1 = 0; ///< of the corners
    double UnghiIntreg2 = 0;
    double C_DifSt = 0; ///< what the joints add to the length
    double C_DifDr = 0;
    double C_DifSt_Buza = 0; ///< the lip's share of that
    double C_DifDr_Buza = 0;
    double C_SuduraSt = 0; ///< what melts in welding
    double C_SuduraDr = 0;
    double LungInit = 0; ///< without welding
    double Lung = 0;
    double LungT = 0;        ///< from tip to tip
    double LungInterior = 0; ///< from heel to heel
    double LungUnCap = 0;    ///< with the tip at its start
    double LungColt1 = 0;    ///< how far each cut runs along the bar
    double LungColt2 = 0;
    double Dif2 = 0; ///< joint and welding at the end
};

/// None for a bar that is part of a coupled arch. Without `unghiLaBolte` an arch is cut square and
/// longer, to be bent. `cSudura90` is what melts at a square cut.
std::optional<TCuttingLengths> CuttingLengths(const TLatura& side, bool unghiLaBolte,
                                              double cSudura90);

/// What a joint adds to the length at one end of a bar.
struct TEndCorrection {
    double C_Dif = 0;
    double C_Dif_Buza = 0;
};

/// One end of a bar.
struct TBarEnd {
    double UnghiIntreg = 0; ///< of the corner
    double Unghi = 0;       ///< of the cut
    double CotaImb = 0;
    double C_BuzaBaza = 0;
    /// How much deeper it is than its neighbour; 0 when it is cut square, and beside an arch.
    double DifC_Total = 0;
};

TBarEnd StartOfBar(const TLatura& side, bool unghiLaBolte);
TBarEnd EndOfBar(const TLatura& side, bool unghiLaBolte);
TEndCorrection CorectieCapat(const TBarEnd& end);
