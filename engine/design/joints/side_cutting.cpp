#include "engine/design/joints/side_cutting.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/window_features.h"
#include "engine/model/angles.h"
#include "engine/model/order.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_corners.h"
#include "engine/vocabulary/kinds.h"

namespace {

bool IsStraightEnough(const TLatura& side, double cornerAngle) {
    const TComandaCFU* order = side.ParinteComanda();
    return std::abs(cornerAngle - 180) <= (order ? order->UnghiMaxCuplareBoltaCuLaterale() : 1);
}

bool IsCouplingArch(const TLatura& side) {
    const TFereastraUsa* window = side.ParinteFereastraUsa();
    return window && window->FBoltaCuplataCuProfileleAlaturate && side.AreBolta();
}

/// The square ends in corners that look like wood may be cut without allowance.
bool IsWeldedWithoutLoss(const TLatura& side) {
    return side.OVEng().SetariOV().SetariDiverse_cbxImbColtHFLFaraCotaSuduraLa90 &&
           IsCutSquareLikeWood(side, false);
}

double WeldingLoss(double atSquareCut, double cutAngle) {
    return std::abs(atSquareCut / std::sin(Radians(cutAngle)));
}

double RunOfCut(double cutAngle, const TProfil& bar) {
    return std::abs(std::tan(Radians(90 - cutAngle)) * bar.C_Total);
}

bool IsSquareAtStart(const TLatura& side) {
    return side.FProfil.UnghiIntregSt && CanBeRunThrough(side);
}

bool IsSquareAtEnd(const TLatura& side) {
    return side.FProfil.UnghiIntregDr && CanBeRunThrough(*side.LDr());
}

/// Beside an arch a mitre runs from corner to corner, however deep the bars are.
double DifC_Total(const TLatura& side, const TLatura& neighbour) {
    return side.AreBolta() || neighbour.AreBolta()
               ? 0
               : side.FProfil.C_Total - neighbour.FProfil.C_Total;
}

} // namespace

bool UnghiCuLatStPtCuplareBolta(const TLatura& side) {
    return IsStraightEnough(side, side.UnghiCuLatSt());
}

bool UnghiCuLatDrPtCuplareBolta(const TLatura& side) {
    return IsStraightEnough(side, side.UnghiCuLatDr());
}

bool BoltaCuplataCuLatSt(const TLatura& side) {
    return IsCouplingArch(side) && side.LSt()->NuAreBolta() && UnghiCuLatStPtCuplareBolta(side);
}

bool BoltaCuplataCuLatDr(const TLatura& side) {
    return IsCouplingArch(side) && side.LDr()->NuAreBolta() && UnghiCuLatDrPtCuplareBolta(side);
}

std::pair<const TLatura&, const TLatura&> EndsOfPiece(const TLatura& side) {
    return {BoltaCuplataCuLatSt(side) ? *side.LSt() : side,
            BoltaCuplataCuLatDr(side) ? *side.LDr() : side};
}

double UnghiDebitareSt(const TLatura& side, bool inclusivLaBolta) {
    if (side.FProfil.UnghiIntregSt && IsFlatAngle(side.UnghiCuLatSt()))
        return 90;
    const TLatura& left = *side.LSt();
    const bool isSquare = IsSquareAtStart(side);
    const TPointD along = side.PunctPeTangentaLaP1();
    if (side.AreBolta()) {
        const TPointD cut = isSquare ? left.P1() : side.P1C(cpTotal);
        return inclusivLaBolta ? SawAngle(UnghiTreiPuncte(side.P1(), cut, along)) : 90;
    }
    const double mitre = left.AreBolta() ? UnghiTreiPuncte(side.P1(), side.P1C(cpTotal), along)
                                         : side.UnghiCuLatSt() / 2;
    return SawAngle(isSquare ? 2 * mitre : mitre);
}

double UnghiDebitareDr(const TLatura& side, bool inclusivLaBolta) {
    if (side.FProfil.UnghiIntregDr && IsFlatAngle(side.UnghiCuLatDr()))
        return 90;
    const TLatura& right = *side.LDr();
    const bool isSquare = IsSquareAtEnd(side);
    const TPointD along = side.PunctPeTangentaLaP2();
    if (side.AreBolta()) {
        const TPointD cut = isSquare ? right.P2() : right.P1C(cpTotal);
        return inclusivLaBolta ? SawAngle(UnghiTreiPuncte(side.P2(), along, cut)) : 90;
    }
    const double mitre = right.AreBolta() ? UnghiTreiPuncte(side.P2(), along, right.P1C(cpTotal))
                                          : side.UnghiCuLatDr() / 2;
    return SawAngle(isSquare ? 2 * mitre : mitre);
}

bool IsCutSquareLikeWood(const TLatura& side, bool isOfSash) {
    TFereastraUsa* window = side.ParinteFereastraUsa();
    const TPozitieProfilSDSJ position = side.PozProfilLaturaSDSJ();
    return window && TipImbColt(*window) == CornerLikeWood &&
           EsteDreptunghi(*side.FParinteFormaN) &&
           (isOfSash ? position == ppSt || position == ppDr
                     : position == ppSus || position == ppJos);
}

double JointAtStart(const TLatura& side) {
    const TProfil& bar = side.FProfil;
    if (side.AreBolta() || !CanBeRunThrough(side))
        return 0;
    return bar.UnghiIntregSt && IsReentrant(side.UnghiCuLatSt()) ? -bar.CotaImbSt : bar.CotaImbSt;
}

double JointAtEnd(const TLatura& side) {
    const TProfil& bar = side.FProfil;
    if (side.AreBolta() || !CanBeRunThrough(*side.LDr()))
        return 0;
    return bar.UnghiIntregDr && IsReentrant(side.UnghiCuLatDr()) ? -bar.CotaImbDr : bar.CotaImbDr;
}

TBarEnd StartOfBar(const TLatura& side, bool unghiLaBolte) {
    return {side.UnghiCuLatSt(), UnghiDebitareSt(side, unghiLaBolte), JointAtStart(side),
            side.FProfil.C_BuzaBaza, IsSquareAtStart(side) ? 0 : DifC_Total(side, *side.LSt())};
}

TBarEnd EndOfBar(const TLatura& side, bool unghiLaBolte) {
    return {side.UnghiCuLatDr(), UnghiDebitareDr(side, unghiLaBolte), JointAtEnd(side),
            side.FProfil.C_BuzaBaza, IsSquareAtEnd(side) ? 0 : DifC_Total(side, *side.LDr())};
}

TEndCorrection CorectieCapat(const TBarEnd& end) {
    if (IsFlatAngle(end.UnghiIntreg))
        return {-end.CotaImb, 0};
    const double sine = std::sin(Radians(end.UnghiIntreg));
    const double joint = end.CotaImb / std::abs(sine);
    if (Unghi90sau270(end.Unghi, 0.01))
        return {-joint, 0};
    // Measured on the lip's edge. The cut passes through the inner corner.
    const double lip = end.C_BuzaBaza / std::tan(Radians(end.Unghi));
    return {-joint + lip + end.DifC_Total / sine, lip};
}

std::optional<TCuttingLengths> CuttingLengths(const TLatura& side, bool unghiLaBolte,
                                              double cSudura90) {
    if (BoltaCuplataCuLatDr(*side.LSt()) || BoltaCuplataCuLatSt(*side.LDr()))
        return std::nullopt;

    const auto [first, last] = EndsOfPiece(side);
    const TBarEnd start = StartOfBar(first, unghiLaBolte);
    const TBarEnd end = EndOfBar(last, unghiLaBolte);
    const TEndCorrection atStart = CorectieCapat(start);
    const TEndCorrection atEnd = CorectieCapat(end);

    TCuttingLengths cut{.Unghi1 = start.Unghi,
                        .Unghi2 = end.Unghi,
                        .UnghiIntreg1 = start.UnghiIntreg,
                        .UnghiIntreg2 = end.UnghiIntreg,
                        .C_DifSt = atStart.C_Dif,
                        .C_DifDr = atEnd.C_Dif,
                        .C_DifSt_Buza = atStart.C_Dif_Buza,
                        .C_DifDr_Buza = atEnd.C_Dif_Buza};
    if (!IsWeldedWithoutLoss(side)) {
        cut.C_SuduraSt = side.FProfil.PrindereMecSt ? 0 : WeldingLoss(cSudura90, cut.Unghi1);
        cut.C_SuduraDr = side.FProfil.PrindereMecDr ? 0 : WeldingLoss(cSudura90, cut.Unghi2);
    }

    cut.LungInit = side.LengthProfile() + (first.AreBolta() ? 0 : cut.C_DifSt) +
                   (last.AreBolta() ? 0 : cut.C_DifDr);
    if (side.AreBolta() && !unghiLaBolte)
        cut.LungInit += 2 * side.OVEng().SetariOV().SetariDiverse_edtAdausLaBolte;
    for (const TLatura* coupled : {&first, &last})
        if (coupled != &side)
            cut.LungInit += coupled->LengthProfile();
    cut.Lung = cut.LungInit + cut.C_SuduraSt + cut.C_SuduraDr;
    cut.Dif2 = cut.C_DifDr + cut.C_SuduraDr;

    cut.LungColt1 = RunOfCut(cut.Unghi1, first.FProfil);
    cut.LungColt2 = RunOfCut(cut.Unghi2, last.FProfil);
    cut.LungUnCap = cut.Lung + (HasTipBeyond(cut.Unghi1) ? cut.LungColt1 : 0);
    cut.LungT = cut.LungUnCap + (HasTipBeyond(cut.Unghi2) ? cut.LungColt2 : 0);
    cut.LungInterior = cut.LungT - (HasTipBeyond(cut.Unghi1) ? 0 : cut.LungColt1) -
                       (HasTipBeyond(cut.Unghi2) ? 0 : cut.LungColt2);
    return cut;
}
