/*
 * Works out how the bar of a division line is sawn: the angle at each end on both faces, the face
 * to cut by, the gross length, and what an end adds or takes away for bead and cut. The angles are
 * read from the face ends at cpTotal (StT, DrT) and the sides they rest on, so these must be known
 * first. Both ends go through one rule, TBarTip, filled in mirrored order. An end that counts as
 * lying on collinear profiles is the exception: it has one angle for both faces, is measured to
 * St0 or Dr0, and gets no correction for the cut.
 */
#include "engine/design/shapes/division_cutting.h"

#include "engine/model/angles.h"
#include "engine/model/frame.h"
#include "foundation/numbers/rounding.h"

namespace {

/// One end of a bar as seen from there, so that both ends are cut by one rule. On the way along the
/// outline, `First` is the face that is met first and `Second` the other.
struct TBarTip {
    // Near is the face's end at this tip, Far its other end, and Side the side of the outline on
    // which Near rests.
    struct TFace {
        TPointD Near;
        TPointD Far;
        const TLatura* Side;
    };
    TFace First;
    TFace Second;
    // Two faces without a width between them give no direction across the bar, so such a bar is
    // measured against the corner instead.
    bool HasWidth;

    /// Whether the cut runs straight across, not into a corner of the outline.
    bool IsPlain(const TFace& face, const TPointD& corner) const {
        // A corner on which the face already ends gives no direction either. A gap of (0.06, 0.03)
        // sums to 0.09 and counts as none, while (0.06, 0.06) sums to 0.12 and does not.
        const TPointD gap = face.Near - corner;
        return HasWidth && (First.Side == Second.Side || std::abs(gap.X) + std::abs(gap.Y) <= 0.1);
    }

    double AngleOfFirst() const {
        if (!First.Side)
            return 90;
        // The start of the next side is the end of this one, so the cut is taken towards the
        // corner that lies ahead on the outline.
        const TPointD corner = First.Side->LDr()->P1C(cpTotal);
        return UnghiTreiPuncte(First.Near, First.Far,
                               IsPlain(First, corner) ? Second.Near : corner);
    }

    double AngleOfSecond() const {
        if (!Second.Side)
            return 90;
        // The second face looks back to the start of its own side. The last two points are given
        // in the opposite order to AngleOfFirst, because the cut leaves this face on its other
        // hand.
        const TPointD corner = Second.Side->P1C(cpTotal);
        return UnghiTreiPuncte(Second.Near, IsPlain(Second, corner) ? First.Near : corner,
                               Second.Far);
    }
};

// At end 1 the right face is met first on the way round, at end 2 the left one. Tip2 therefore
// exchanges the faces as well as the points.
TBarTip Tip1(const TImpartLat& line) {
    return {{line.DrT.P1, line.DrT.P2, line.DrT.LatInt1},
            {line.StT.P1, line.StT.P2, line.StT.LatInt1},
            line.Profil.C_Total > 0};
}

TBarTip Tip2(const TImpartLat& line) {
    return {{line.StT.P2, line.StT.P1, line.StT.LatInt2},
            {line.DrT.P2, line.DrT.P1, line.DrT.LatInt2},
            line.Profil.C_Total > 0};
}

// The result doesn't depend on a face, so the callers use it for both. They pass the side of the
// face that is met second, which is the one after the joint.
double AngleAtStraightJoint(const TPointD& end, const TPointD& otherEnd, const TLatura* sideAfter) {
    return sideAfter ? UnghiTreiPuncte(end, otherEnd, sideAfter->P2()) : 90;
}

// Without an opening, an inactive leaf or a frame on that leaf there is nothing to subtract.
double ExtraClearanceOfLeaf(TOchi* beside, bool atBottom) {
    const TOchi* leaf = beside ? beside->OchiInactivOricare() : nullptr;
    if (!leaf || !leaf->FRama)
        return 0;
    return (atBottom ? leaf->FRama->ProfilJos() : leaf->FRama->ProfilSus()).C_LuftSupCcvTotal();
}

/// Of a slanted or level bar, the end further right counts as the bottom.
bool StandsAtBottom(const TImpartLat& line, const TPointD& end, const TPointD& otherEnd) {
    // Y grows downwards, so the greater Y is the lower end.
    return line.PozitieStrictaProfilOV() == ppVERTICAL ? end.Y > otherEnd.Y : end.X > otherEnd.X;
}

/// From the bottom up, or from left to right.
bool RunsBack(const TImpartLat& line) {
    // A level line from (0, 50) to (100, 50) runs back, since its fixings count from the right. A
    // slanted line never does.
    const TPozitieProfil direction = line.PozitieStrictaProfilOV();
    return direction == ppVERTICAL ? line.P1.Y > line.P2.Y
                                   : direction == ppORIZONTAL && line.P1.X < line.P2.X;
}

/// What the fixing at an end of the line leaves free there. The fixings of a bar with square ends
/// count from its top or its right end, while the line begins where its opening was divided from.
double FixingAllowance(const TImpartLat& line, int end) {
    // The comparison of the two values comes first because exchanging equal ones changes nothing,
    // which saves working out the angles.
    const TProfil& bar = line.Profil;
    const bool isTurned = bar.C_Bandou1 != bar.C_Bandou2 && RunsBack(line) &&
                          Unghi1TaiereEste90sau270(line, 0.1) &&
                          Unghi2TaiereEste90sau270(line, 0.1);
    // Here != acts as an exclusive or: end 1 takes C_Bandou1, but C_Bandou2 when the bar is
    // turned, and end 2 the reverse.
    return (end == 1) != isTurned ? bar.C_Bandou1 : bar.C_Bandou2;
}

/// A depth across a side, along a bar that meets it at an angle.
double AlongBar(double depth, double angle) {
    // A depth of 20 at 30° takes 20 / 0.5 = 40 along the bar, and at 90° it stays 20. Close to 0°
    // or 180° the quotient would explode, so the depth is returned as it is.
    const double sine = std::sin(Radians(angle));
    return std::abs(sine) < 1e-9 ? depth : depth / sine;
}

} // namespace

double Unghi1StBandou(const TImpartLat& line) {
    return line.Int1PeProfileColiniare() ? AngleAtStraightJoint(line.P1, line.P2, line.St.LatInt1)
                                         : Tip1(line).AngleOfSecond();
}

double Unghi1DrBandou(const TImpartLat& line) {
    return line.Int1PeProfileColiniare() ? Unghi1StBandou(line) : Tip1(line).AngleOfFirst();
}

double Unghi2DrBandou(const TImpartLat& line) {
    return line.Int2PeProfileColiniare() ? AngleAtStraightJoint(line.P2, line.P1, line.Dr.LatInt2)
                                         : Tip2(line).AngleOfSecond();
}

double Unghi2StBandou(const TImpartLat& line) {
    return line.Int2PeProfileColiniare() ? Unghi2DrBandou(line) : Tip2(line).AngleOfFirst();
}

TUnghiuriDebBandou UnghiuriDebitare(const TImpartLat& line) {
    // A bar without width and an arched one keep the defaults: 90° everywhere and the left face.
    if (line.Profil.C_Total <= 0 || line.AreBolta())
        return {};
    TUnghiuriDebBandou angles{Unghi1StBandou(line), Unghi1DrBandou(line), Unghi2StBandou(line),
                              Unghi2DrBandou(line)};
    // The face whose larger angle is the smaller one is chosen. With 90 and 45 on the left against
    // 90 and 135 on the right, 90 <= 135 picks the left. Rounding keeps tiny differences from
    // tipping the choice, and a tie goes to the left.
    angles.UnghiuriSt = RotunjesteLaCifra(std::max(angles.Unghi1St, angles.Unghi2St), -1) <=
                        RotunjesteLaCifra(std::max(angles.Unghi1Dr, angles.Unghi2Dr), -1);
    angles.Unghi1 = angles.UnghiuriSt ? angles.Unghi1St : angles.Unghi1Dr;
    angles.Unghi2 = angles.UnghiuriSt ? angles.Unghi2St : angles.Unghi2Dr;
    return angles;
}

// Both faces have to pass, so an end cut into a corner with a different angle on one face fails.
bool Unghi1TaiereEste45sau90(const TImpartLat& line, double precizie) {
    return line.HBoltaEste0(precizie) && Unghi45sau90(Unghi1StBandou(line), precizie) &&
           Unghi45sau90(Unghi1DrBandou(line), precizie);
}

bool Unghi2TaiereEste45sau90(const TImpartLat& line, double precizie) {
    return line.HBoltaEste0(precizie) && Unghi45sau90(Unghi2StBandou(line), precizie) &&
           Unghi45sau90(Unghi2DrBandou(line), precizie);
}

bool Unghi1TaiereEste90sau270(const TImpartLat& line, double precizie) {
    return line.HBoltaEste0(precizie) && Unghi90sau270(Unghi1StBandou(line), precizie) &&
           Unghi90sau270(Unghi1DrBandou(line), precizie);
}

bool Unghi2TaiereEste90sau270(const TImpartLat& line, double precizie) {
    return line.HBoltaEste0(precizie) && Unghi90sau270(Unghi2StBandou(line), precizie) &&
           Unghi90sau270(Unghi2DrBandou(line), precizie);
}

double LungimeBruta(const TImpartLat& line, bool unghiuriSt, int adausLaBolte) {
    // An arch is measured along its axis, so the chosen face plays no part.
    if (line.AreBolta())
        return LungimeArc(line.HBolta, line.LungAx()) + 2 * adausLaBolte;
    const TLineEnds& outer = unghiuriSt ? line.St0 : line.Dr0;
    const TLineEnds& inner = unghiuriSt ? line.StT : line.DrT;
    // Each end picks its point by itself, so a bar may run from the outermost face at one end to
    // the inner edge at the other.
    return Distanta(line.Int1PeProfileColiniare() ? outer.P1 : inner.P1,
                    line.Int2PeProfileColiniare() ? outer.P2 : inner.P2);
}

double C_LuftSupCcvTotal_PePartea1(const TImpartLat& line, TOchi* ochiLateral) {
    return ExtraClearanceOfLeaf(ochiLateral, StandsAtBottom(line, line.P1, line.P2));
}

double C_LuftSupCcvTotal_PePartea2(const TImpartLat& line, TOchi* ochiLateral) {
    return ExtraClearanceOfLeaf(ochiLateral, StandsAtBottom(line, line.P2, line.P1));
}

// St and Dr stand for end 1 and end 2 here, not for the faces. With C_Int 40, a fixing of 2 and a
// clearance of 3 the result is -45: the cut lies that far inside the axis end.
double C_DifSt(const TImpartLat& line, bool esteStulp, TOchi* ochiLateral) {
    if (line.Int1PeProfileColiniare())
        return 0;
    return -line.Profil1().C_Int - FixingAllowance(line, 1) -
           (esteStulp ? C_LuftSupCcvTotal_PePartea1(line, ochiLateral) : 0);
}

double C_DifDr(const TImpartLat& line, bool esteStulp, TOchi* ochiLateral) {
    if (line.Int2PeProfileColiniare())
        return 0;
    return -line.Profil2().C_Int - FixingAllowance(line, 2) -
           (esteStulp ? C_LuftSupCcvTotal_PePartea2(line, ochiLateral) : 0);
}

double Dif1_LungimeBruta_LungBagheta(const TImpartLat& line, double unghi1) {
    return AlongBar(line.Profil1().C_Total - line.Profil1().C_Int, unghi1);
}

double Dif2_LungimeBruta_LungBagheta(const TImpartLat& line, double unghi2) {
    return AlongBar(line.Profil2().C_Total - line.Profil2().C_Int, unghi2);
}

double Dif1_LungimeBruta_LungDebitare(const TImpartLat& line, double unghi1, bool esteStulp,
                                      TOchi* ochiLateral) {
    if (line.Int1PeProfileColiniare())
        return 0;
    // Only the depth and the fixing are stretched by the angle; the leaf's clearance is taken off
    // afterwards. With C_Total 70, C_Int 40, a fixing of 5, 30° and a clearance of 3 this gives 25
    // / 0.5 - 3 = 47.
    const TProfil& side = line.Profil1();
    return AlongBar(side.C_Total - side.C_Int - FixingAllowance(line, 1), unghi1) -
           (esteStulp ? C_LuftSupCcvTotal_PePartea1(line, ochiLateral) : 0);
}

double Dif2_LungimeBruta_LungDebitare(const TImpartLat& line, double unghi2, bool esteStulp,
                                      TOchi* ochiLateral) {
    if (line.Int2PeProfileColiniare())
        return 0;
    const TProfil& side = line.Profil2();
    return AlongBar(side.C_Total - side.C_Int - FixingAllowance(line, 2), unghi2) -
           (esteStulp ? C_LuftSupCcvTotal_PePartea2(line, ochiLateral) : 0);
}
