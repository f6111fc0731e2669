#include "engine/calc/cutlist/measures/piece_size.h"

#include <utility>

TDimensiuni_DimDebGen TDimensiuni_DimDebGen::Plain(double length, double depth, double angleA,
                                                   double angleB) {
    TDimensiuni_DimDebGen size{.C_TotalP = depth, .UnghiA = angleA, .UnghiB = angleB};
    size.SetLungimi(length);
    return size;
}

void TDimensiuni_DimDebGen::SetLungimi(double length) {
    LungP = LungPTotal = LungPInterior = LungP_UnCap = LungPInitial = length;
}

bool TDimensiuni_DimDebGen::IsFinite() const {
    return std::isfinite(LungP + LungPTotal + LungO + UnghiA + UnghiB);
}

void TDimensiuni_DimDebGen::SetCorners(double depthA, double depthB) {
    LungColtA = std::abs(std::tan(Radians(90 - UnghiA)) * depthA);
    LungColtB = std::abs(std::tan(Radians(90 - UnghiB)) * depthB);
}

double TDimensiuni_DimDebGen::LessHeels(double length) const {
    return length - (HasTipBeyond(UnghiA) ? 0 : LungColtA) - (HasTipBeyond(UnghiB) ? 0 : LungColtB);
}

void TDimensiuni_DimDebGen::SetCutLength(double length) {
    LungP = length;
    LungP_UnCap = length + TipA();
    LungPTotal = LungP_UnCap + TipB();
    LungPInterior = LessHeels(LungPTotal);
}

void TDimensiuni_DimDebGen::SwapEnds() {
    std::swap(C_OtelA, C_OtelB);
    std::swap(C_DifA, C_DifB);
    std::swap(C_DifA_Buza, C_DifB_Buza);
    std::swap(C_SuduraA, C_SuduraB);
    std::swap(UnghiA, UnghiB);
    std::swap(LungColtA, LungColtB);
}

double WeldingAllowance(double atSquareCut, double angle) {
    return std::abs(atSquareCut / std::sin(Radians(angle)));
}
