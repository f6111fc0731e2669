/*
 * Lists the mullions of a window, frame by frame, as pieces to cut. For each one PlaceMullion
 * first puts the bar, its opening and its position into run.DG and the shared details, and
 * AdaugaBandou then works out the cut and writes the row with its derived profiles. The lengths
 * all start from the light between the neighbouring bars and differ in what is added at each end.
 * Drawer numbers move on once for a divided frame, not for each mullion.
 */
#include "engine/design/parts/mullions.h"

#include "engine/calc/cutlist/measures/fixing_points.h"
#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/core/variables.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/parts/positions.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/shapes/division_cutting.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"

namespace {

/// How a mullion is cut, with A as its end 1.
struct TMullionCut {
    TUnghiuriDebBandou Angles;
    TDimensiuni_DimDebGen Dim = {};
    double LungBandouFrezat = 0; ///< between the floors of the rebates that it meets
    double LungPtOtel = 0;       ///< without the allowances for fitting it by hand
    // AllowForFitting adds its allowances here too, so fixing points are measured from the end as
    // it is really cut.
    double Dif1 = 0, Dif2 = 0;   ///< from the light to each end
};

// False unless the leaf has both an active and an inactive partner to compare.
bool HasActiveLeafOnLeft(const TOchi& leaf) {
    const TOchi* active = leaf.OchiActivOricare();
    const TOchi* inactive = leaf.OchiInactivOricare();
    return active && inactive && active->Left() < inactive->Left();
}

/// The machines count from the top or from the right; a slanted bar has none.
void SetEndCorrections(const TImpartLat& line, TOchi& beside, TDimensiuni_DimDebGen& size) {
    // Ends whose coordinates differ by no more than 1 still count as upright or level.
    const bool isUpright = IsWithin(line.P1.X, line.P2.X, 1);
    if (!isUpright && !IsWithin(line.P1.Y, line.P2.Y, 1))
        return;
    const bool isFrench = RO_ProfilStulp(line.Profil.TipProfil);
    size.C_DifA = C_DifSt(line, isFrench, &beside);
    size.C_DifB = C_DifDr(line, isFrench, &beside);
    const bool runsBack = isUpright ? line.P1.Y >= line.P2.Y : line.P2.X >= line.P1.X;
    // Swaps when exactly one of the two holds. An upright bar from Y 1400 to Y 0 runs back, so a
    // plain mullion is swapped; a French one with its active leaf on the left is turned twice and
    // stays as it was.
    if (runsBack != (isFrench && HasActiveLeafOnLeft(beside)))
        std::swap(size.C_DifA, size.C_DifB);
}

bool IsArched(const TLatura* side) {
    return side && side->AreBolta();
}

// One angle that passes neither test, within 0.1, makes the whole bar irregular.
bool AreAllRegular(const TUnghiuriDebBandou& angles) {
    return std::ranges::all_of(
        std::array{angles.Unghi1St, angles.Unghi1Dr, angles.Unghi2St, angles.Unghi2Dr},
        [](double angle) { return Unghi45sau90(angle, 0.1) || Unghi90sau270(angle, 0.1); });
}

/// An end on an arch, or at an odd angle, is left longer and fitted by hand.
void AllowForFitting(const TSetariOV& settings, const TImpartLat& line, TMullionCut& cut) {
    // An arch on either side of the bar is enough, and it counts once even if both are arched.
    const auto onArch = [&](const TLatura* left, const TLatura* right) {
        return IsArched(left) || IsArched(right) ? settings.SetariDiverse_edtAdausLaBandouPeBolta
                                                 : 0;
    };
    const int atEnd1 = onArch(line.St.LatInt1, line.Dr.LatInt1);
    const int atEnd2 = onArch(line.St.LatInt2, line.Dr.LatInt2);
    const double forAngle =
        settings.SetariDiverse_AdaugaXmmLaBandouriLaUnghi && !AreAllRegular(cut.Angles)
            ? settings.SetariDiverse_XmmLaBandouriLaUnghi
            : 0;
    cut.Dim.C_DifA += atEnd1;
    cut.Dim.C_DifB += atEnd2;
    // The arch allowance goes to the end that needs it, the angle allowance is shared by both.
    // With 20 for an arch at end 1 and 10 for the angle, Dif1 grows by 25 and Dif2 by 5. The
    // machine corrections above take only the 20.
    cut.Dif1 += atEnd1 + forAngle / 2;
    cut.Dif2 += atEnd2 + forAngle / 2;
}

// Works from the light outwards: end corrections, the length between rebates, the length for
// steel, and at last the allowances and the cut length. AllowForFitting adds to values set before
// it, so it can't be moved up.
TMullionCut CutOfMullion(const TSetariOV& settings, const TImpartLat& line, TOchi& beside) {
    const TProfil& profile = line.Profil;
    const bool isFrench = RO_ProfilStulp(profile.TipProfil);
    TMullionCut cut{UnghiuriDebitare(line)};
    TDimensiuni_DimDebGen& size = cut.Dim;
    size = {.C_TotalP = profile.C_Total,
            .HBoltaCerc = line.HBoltaC_Total(),
            .RazaCerc = line.RazaCercC_Total(),
            .CoardaCerc = line.CoardaCercC_Total(),
            .C_OtelA = profile.C_Otel1Bnd(),
            .C_OtelB = profile.C_Otel2Bnd(),
            .UnghiA = cut.Angles.Unghi1,
            .UnghiB = cut.Angles.Unghi2};
    SetEndCorrections(line, beside, size);

    const double light =
        LungimeBruta(line, cut.Angles.UnghiuriSt, settings.SetariDiverse_edtAdausLaBolte);
    cut.LungBandouFrezat = light + Dif1_LungimeBruta_LungBagheta(line, size.UnghiA) +
                           Dif2_LungimeBruta_LungBagheta(line, size.UnghiB);
    cut.Dif1 = Dif1_LungimeBruta_LungDebitare(line, size.UnghiA, isFrench, &beside);
    cut.Dif2 = Dif2_LungimeBruta_LungDebitare(line, size.UnghiB, isFrench, &beside);
    // Taken before the allowances. With a light of 1200 and 15 at each end the steel is chosen for
    // 1230, even if 20 for an arch makes the bar 1250.
    cut.LungPtOtel = light + cut.Dif1 + cut.Dif2;

    AllowForFitting(settings, line, cut);
    size.LungPInitial = light + cut.Dif1 + cut.Dif2;
    size.SetCorners(2 * profile.C_Total, 2 * profile.C_Total); // that depth is from its axis
    size.SetCutLength(size.LungPInitial);
    // Needs the total and the corner lengths, so it follows the two calls that settle them. The
    // steel fills what is left between the corners, less its own allowance at each end.
    size.LungO = size.LungPTotal - size.LungColtA - size.LungColtB - size.C_OtelA - size.C_OtelB;
    return cut;
}

/// Those of the mullions that meet it from the first opening, counted from its end 1, and from the
/// second, counted from its end 2: lists show a bar's second side turned round.
void FindFixingPoints(TDateGenerale_DimDebGen& DG, const TBandouSort& mullion,
                      const TMullionCut& cut) {
    const TImpartLat& line = *mullion.PImpLat();
    const TPointD end1 = MijlocSegment(line.St.P1, line.Dr.P1);
    const TPointD end2 = MijlocSegment(line.St.P2, line.Dr.P2);
    // Ends are given in the order in which they are counted, each with the difference of the end
    // that the count starts from.
    DG.LegT1 = LegTPeLatura(*mullion.Ochi1(), *Latura1(mullion), {end1, end2, cut.Dif1});
    // N openings have N - 1 mullions, indexed from 0: with three openings the mullion of index 1
    // is the last, as 1 + 2 = 3. For the others the face is looked up on the second opening by the
    // identifier of the profile.
    const bool isLast = mullion.Ochi->Ochiuri().size() == mullion.IndexBnd + 2;
    if (const TLatura* face =
            isLast ? Latura2(mullion) : mullion.Ochi2()->LaturaDupaID(line.Profil.IDUnicProfil))
        DG.LegT2 = LegTPeLatura(*mullion.Ochi2(), *face, {end2, end1, cut.Dif2});
}

bool HasHandleOnIt(const TBandouSort& mullion) {
    return FirstThat(std::array{mullion.Ochi1(), mullion.Ochi2()}, [&](const TOchi& beside) {
        const TLatura* face = beside.LaturaDupaID(mullion.Profil().IDUnicProfil);
        return face && LaturaNeregTocAreManer(beside, face);
    });
}

// A French mullion may go with the inactive sash. AdaugaRame has numbered the sashes' drawers
// before the mullions are listed, and this relies on it. Without such a sash the usual choice
// applies: a drawer for the frame's mullions or that of the window.
int DrawerOfMullion(const TCutListRun& run, const TBandouSort& mullion) {
    const TVariabile_OV& machines = run.Engine.VarOV();
    if (machines.SertarStulpDupaCcvInactiva && run.DG.Ordine == odStulp)
        if (const TRama* sash = CcvInactivaOricare(mullion))
            return sash->FSertarCcv;
    return machines.SertarBandouPerRama ? run.DG.ID_Bnd : run.DG.ID_FerUsa;
}

void PlaceMullion(TCutListRun& run, const TBandouSort& mullion, int number,
                  TDate_DimDebGen& details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    TImpartLat& line = *mullion.PImpLat();
    DG.Ochi = mullion.Ochi;
    DG.Profil = line.Profil;
    DG.swInversareProfilIntExt = run.AplicaInversareProfil(DG.Profil, DG.Ochi);
    DG.Ordine = RO_ProfilStulp(DG.Profil.TipProfil) ? odStulp : odBandou;
    // Reads the profile and the opening from run.DG, so both must be in place.
    DescribeBar(run, details);
    details.NrProfilInCadru = 0;
    details.PozObligProfilOV = PozitieProfilOVRO(line.PozitieProfilOV());
    details.PozProfilSimpluRO = PozitieProfilOVRO(PozitieBandou(*mullion.Ochi, mullion.IndexBnd));
    // Kept in the model's line as well as in the details.
    details.SertarBnd = line.SertarBnd = DG.ID_Bnd;
    DG.PozProfilSimplu = PozitieProfilTradus(run.RS, details.PozProfilSimpluRO);
    // Mullion 2 has its position prefixed with "2", which tells apart mullions with the same
    // position.
    DG.PozProfil = QString::number(number) + DG.PozProfilSimplu;
}

void AdaugaBandou(TCutListRun& run, const TBandouSort& mullion, TDate_DimDebGen& details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    TImpartLat& line = *mullion.PImpLat();
    const bool hasHandle = run.Setari.SetariDiverse_cbxMarcajManerSiPeToc && HasHandleOnIt(mullion);
    // Comes after PlaceMullion, which sets the position anew for each mullion, so the mark doesn't
    // pile up.
    if (hasHandle)
        DG.PozProfil += '+' + run.RS.rsHandleInitial;

    const TMullionCut cut = CutOfMullion(run.Setari, line, *mullion.Ochi1());
    const TProfileLinks place = PlaceOfMullion(mullion);
    TPiesaDebitare piece = run.NewPiece();
    piece.SetProfile(DG.Profil, run.CodCuloare(DG.Profil));
    piece.SetJoints(DG.Profil);
    piece.AreManer = hasHandle;
    piece.Sertare = {.ID_Sertar = DrawerOfMullion(run, mullion),
                     .ID_RamaDeLaToc = DG.FerUsa->Toc()->FSertarRama,
                     .ID_FerUsa = DG.ID_FerUsa};
    piece.Dim = cut.Dim;
    if (line.AreBolta()) // no steel is bent
        piece.Dim.LungO = piece.Dim.C_OtelA = piece.Dim.C_OtelB = 0;
    else
        piece.Otel = run.CoduriOtelProfil(DG.Profil, PlaceOfSteel(place, cut.LungPtOtel));
    // The ends and their joints must change places together, or a joint would be listed at the
    // wrong end. `cut` itself stays unturned, and the fixing points below count from its end 1.
    if (!cut.Angles.UnghiuriSt) {
        piece.Dim.SwapEnds();
        std::swap(piece.ImbinareA, piece.ImbinareB);
    }

    FindFixingPoints(DG, mullion, cut);
    details.LungBandouFrezat = cut.LungBandouFrezat;
    AdaugaProfilCuDerivate(run, piece, line.Profil, details, place);
    // The details are shared with later bars, which have no such length.
    details.LungBandouFrezat = 0;
}

} // namespace

void AdaugaBandouri(TCutListRun& run, TDate_DimDebGen& details) {
    const std::vector<TBandouSort> mullions = BandouriSort(*run.DG.FerUsa);
    for (int frameNumber = 0; const TRama* frame : RameSort(*run.DG.FerUsa)) {
        run.DG.NrRama = frameNumber++;
        for (int number = 0; const TBandouSort& mullion : mullions) {
            // Counted before the filter, so a mullion keeps its number whichever frame is being
            // listed and whether or not arches are left out.
            ++number;
            if (mullion.Ochi->RamaInCareEste() != frame ||
                (run.Setari.SetariDiverse_ExcludeBolteleLaDimDebitare &&
                 mullion.PImpLat()->AreBolta()))
                continue;
            PlaceMullion(run, mullion, number, details);
            AdaugaBandou(run, mullion, details);
        }
        // Mullions of one frame share its drawers, one for each copy: from 5, with 2 copies, the
        // next divided frame starts at 7. An undivided frame uses none.
        if (frame->Ochi()->EOchiImpartit())
            run.DG.ID_Bnd += run.DG.NrBuc;
    }
    // The same details go on to the sashes, which must not inherit the beads and the drawer of the
    // last mullion.
    details.DimBaghete.clear();
    details.SertarBnd = 0;
}
