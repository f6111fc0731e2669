#pragma once

#include "engine/model/angles.h"

#include <QString>

#include <cmath>

/// How a piece is cut, in millimetres and degrees. A is its start and B its end; 90 is a square
/// cut, less leaves the tip on the measured edge, and more puts it beyond.
struct TDimensiuni_DimDebGen {
    double LungP = 0;         ///< what the saw cuts, on the measured edge
    double LungPTotal = 0;    ///< from tip to tip
    double LungPInterior = 0; ///< from heel to heel
    double LungP_UnCap = 0;   ///< with the tip at A
    double LungPInitial = 0;  ///< without what melts in welding
    double C_TotalP = 0;      ///< the profile's depth
    // Of an arch
    double HBoltaCerc = 0;
    double RazaCerc = 0;
    double CoardaCerc = 0;
    // Its steel, and how far that stands back
    double LungO = 0;
    double C_OtelA = 0;
    double C_OtelB = 0;
    // What the joints add to the length between the axes, and the lip's share of that
    double C_DifA = 0;
    double C_DifB = 0;
    double C_DifA_Buza = 0;
    double C_DifB_Buza = 0;
    double C_SuduraA = 0; ///< what melts
    double C_SuduraB = 0;
    double UnghiA = 0;
    double UnghiB = 0;
    double LungColtA = 0; ///< how far each cut runs along the bar
    double LungColtB = 0;
    QString CodPtPrelucrari = {};

    static TDimensiuni_DimDebGen Plain(double length, double depth, double angleA = 90,
                                       double angleB = 90);

    void SetLungimi(double length); ///< all five
    double LungimeLaAx() const { return LungP - C_DifA - C_DifB; }
    bool IsFinite() const;

    /// The runs of its cuts through a profile that is so deep at each end.
    void SetCorners(double depthA, double depthB);
    // Those of the runs that reach beyond the measured edge, and those that stay within it
    double TipA() const { return HasTipBeyond(UnghiA) ? LungColtA : 0; }
    double TipB() const { return HasTipBeyond(UnghiB) ? LungColtB : 0; }
    double LessHeels(double length) const;
    /// Takes the length to cut, and the three that follow from it and the corners.
    void SetCutLength(double length);

    void SwapEnds();
};

/// What melts at a cut of this angle, where `atSquareCut` does at 90°.
double WeldingAllowance(double atSquareCut, double angle);
/// A steel never reaches the very end of its bar.
inline double AtLeastSomeSetBack(double setBack) {
    return setBack < 0.0001 ? 1 : setBack;
}
inline bool IsWithin(double a, double b, double tolerance) {
    return std::abs(a - b) <= tolerance;
}
