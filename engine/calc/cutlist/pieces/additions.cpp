/*
 * Makes the row for one bar that is added to a side of a window or panel, and the rows that follow
 * from its functions. The bar is checked and found in the catalogue, its place is written to the
 * run's shared data, and then its size, drawers and steel are worked out, in that order, as each
 * step uses what the former ones set. The caller learns whether any row came of it.
 */
#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/core/variables.h"
#include "engine/model/angles.h"
#include "engine/model/panel.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_additions.h"
#include "engine/model/window.h"
#include "engine/vocabulary/sides.h"

namespace {

/// How far an end of the bar's outer edge reaches beyond a corner of its side; negative when it
/// stops short.
double CotaDifAdausToc(const TLatura& side, const TPointD& corner, const TPointD& end,
                       const TPointD& otherEnd) {
    // The perpendicular at the end of the outer edge is brought down to the line of the side. If
    // the two don't meet there is nothing to measure, and the answer is 0.
    const auto met =
        IntersectieDrepteABC(PerpendicularaInPunct(end, otherEnd), side.EcuatieDr(cp0));
    if (!met)
        return 0;
    // For a side from 0 to 1000 and an outer edge from -50 to 980, the first corner gives 50, as
    // the foot lies outside the side, and the second gives -20, as it lies on it.
    return PunctPeSegment(*met, side.P1(), side.P2(), 0.001) ? -Distanta(corner, *met)
                                                             : Distanta(corner, *met);
}

TDimensiuni_DimDebGen SizeOfAddition(const TCutListRun& run, const TProfileSupLatura& list,
                                     int index) {
    const TProfilSupLatura& bar = *list.GetProfile(index);
    const TLatura& side = *list.FLatura;
    const double depth = bar.FProfil.C_Total;
    const bool archHasAngles = run.Options.swUnghiLaBolte;
    // A bar cut square must cover both of its edges, so the longer one counts: 1000 outside and
    // 940 inside give 1000, with 90 at both ends.
    const bool isSquare = run.Setari.SetariDiverse_cbxAdausTocSeTaieLa90;
    const double outer = LungPr(list, index);
    const double inner = LungInteriorPr(list, index);
    const double radius = RazaCerc(list, index);
    TDimensiuni_DimDebGen size{
        .LungPInitial = isSquare ? std::max(outer, inner) : outer,
        .C_TotalP = depth,
        .HBoltaCerc = HBolta(list, index),
        .RazaCerc = radius,
        .CoardaCerc = radius > 0 ? CoardaCerc(list, index) : 0,
        .C_DifA = CotaDifAdausToc(side, side.P1(), bar.FP2, bar.FP3),
        .C_DifB = CotaDifAdausToc(side, side.P2(), bar.FP3, bar.FP2),
        .UnghiA = isSquare ? 90 : SawAngle(Unghi1Pr(list, index, archHasAngles)),
        .UnghiB = isSquare ? 90 : SawAngle(Unghi2Pr(list, index, archHasAngles))};
    // Taken before the extra for arches is added, so the inner length doesn't grow with it.
    const double interior = isSquare ? size.LungPInitial : inner;
    // The extra goes on both ends: 1500 with an extra of 20 becomes 1540. It applies to arches
    // that are cut without angles.
    if (side.AreBolta() && !archHasAngles)
        size.LungPInitial += 2 * run.Setari.SetariDiverse_edtAdausLaBolte;
    // An end that isn't welded gets no allowance. The angles must be final by now, since the
    // allowance depends on them.
    size.C_SuduraA = bar.FSuduraSt ? WeldingAllowance(run.DG.C_Sudura90, size.UnghiA) : 0;
    size.C_SuduraB = bar.FSuduraDr ? WeldingAllowance(run.DG.C_Sudura90, size.UnghiB) : 0;
    size.SetCorners(depth, depth);
    size.SetCutLength(size.LungPInitial + size.C_SuduraA + size.C_SuduraB);
    size.LungPInterior = interior;
    // Steel is measured for straight sides alone. At 45 degrees the first term equals the depth,
    // so a depth of 60 and a C_Otel of 5 ask for 65 at each end; if AtLeastSomeSetBack leaves that
    // as it is, a bar of 1000 gets 870 of steel.
    if (side.NuAreBolta()) {
        const auto setBack = [&](double angle) {
            return AtLeastSomeSetBack(depth / std::tan(Radians(angle)) + bar.FProfil.C_Otel);
        };
        size.C_OtelA = setBack(size.UnghiA);
        size.C_OtelB = setBack(size.UnghiB);
        size.LungO = size.LungPInitial - size.C_OtelA - size.C_OtelB;
    }
    return size;
}

TSertarePiesa DrawersOfAddition(const TCutListRun& run, const TFereastraUsa* window) {
    // A setting decides whether such bars have drawers of their own or share the window's. A panel
    // without any window has no frame drawer to point to, hence the constant.
    return {.ID_Sertar = run.Engine.VarOV().SertarPrSupSeparatDeToc ? run.DG.ID_SertarPrSup
                                                                    : run.DG.ID_FerUsa,
            .ID_RamaDeLaToc = window ? window->Toc()->FSertarRama : DrawerOfEmptyPanel,
            .ID_FerUsa = run.DG.ID_FerUsa,
            .GrupaInSertar = 10};
}

void PlaceAddition(TCutListRun& run, const TProfileSupLatura& list, TDate_DimDebGen& details) {
    const TLatura& side = *list.FLatura;
    TDateGenerale_DimDebGen& DG = run.DG;
    DG.Ordine = odAdausToc;
    DG.NrRama = 0;
    details.TabelOrigine = run.Tab.cdsProfile;
    details.EsteInCCV = details.EsteDreptunghi = details.ToateLaturileAuAcelasiPr = false;
    details.NrProfilInCadru = 4;
    details.PozObligProfilOV = PozitieProfilOVRO(side.PozObligatorieProfilOV());
    details.ObsOchiuri.clear();
    // Names of positions make sense just where the shape has a clear top, bottom, left and right.
    // Other shapes get the word for a side with its number.
    if (AreSusJosStDrClare(*side.FParinteFormaN)) {
        details.PozProfilSimpluRO = side.PozProfilLatura_RO(IsSeenFromOutside(*list.FParinteObj));
        DG.PozProfil = PozitieProfilTradus(run.RS, details.PozProfilSimpluRO);
    } else {
        DG.PozProfil = details.PozProfilSimpluRO =
            run.RS.rsPPLatura + QString::number(side.NrLatura());
    }
    DG.PozProfilSimplu = DG.PozProfil;
}

} // namespace

// Takes the details by value, so what is changed for this bar doesn't reach the caller's copy or
// the next bar.
bool AdaugaProfileAdausToc(TCutListRun& run, TProfileSupLatura& list, int index,
                           TDate_DimDebGen details) {
    TProfilSupLatura* bar = list.GetProfile(index);
    TLatura& side = *list.FLatura;
    if (!bar || !bar->EsteProfil() ||
        (run.Setari.SetariDiverse_ExcludeBolteleLaDimDebitare && side.AreBolta()))
        return false;
    if (!run.LocateProfile(bar->FProfil)) {
        run.ReportMissing(bar->FProfil);
        return false;
    }
    TDateGenerale_DimDebGen& DG = run.DG;
    // A window leads to its panel, which may be null. Without a window the list itself may belong
    // to a panel.
    TPanou* panel = DG.FerUsa ? DG.FerUsa->FParintePanou : dynamic_cast<TPanou*>(list.FParinteObj);
    PlaceAddition(run, list, details);
    details.LivrarePeFer = bar->LivrarePeFer();
    details.IDUnicProfilBaza = bar->FProfil.IDUnicProfil;
    // The reference is to the run's copy, so what is done to the profile from here on leaves the
    // bar's own untouched.
    TProfil& profile = DG.Profil = bar->FProfil;
    DG.swInversareProfilIntExt = DG.FerUsa && run.AplicaInversareProfil(profile, nullptr);

    TProfileLinks place = PlaceOfAddition(list, index);
    TPiesaDebitare piece = run.NewPiece();
    piece.SetProfile(profile, run.CodCuloare(profile));
    piece.CodUnicElement = profile.CodUnicElement;
    piece.Sertare = DrawersOfAddition(run, WindowOrFirstOf(DG.FerUsa, panel));
    piece.Dim = SizeOfAddition(run, list, index);
    // Follows the size, because the steel is chosen by the total length. Arched sides have no
    // steel length and are passed over.
    if (side.NuAreBolta())
        piece.Otel = run.CoduriOtelProfil(profile, PlaceOfSteel(place, piece.Dim.LungPTotal));

    // A kind of extension stands for the profiles of its list, and is only ever offered.
    const bool isListed = profile.TipProfilConsDeb != u"TipAdausToc" ||
                          (!run.IsForCutting() && run.Tab.cdsProfile->FindField("ExOfertare"));
    // A profile that isn't listed writes no row of its own, but its functions below still run and
    // may add theirs.
    const bool hasRow = isListed && AdaugaRandDimDebGen(run, piece, profile, details);
    place.Profil = profile;
    place.Panou = panel;
    const TDerivedRows derived =
        AdaugaProfileDinFunctii(run, {.Profil = profile,
                                      .IDUnicProfilLiber = profile.IDUnicProfilFunctii,
                                      .Dim = piece.Dim,
                                      .Otel = piece.Otel,
                                      .Date = details,
                                      .Sertare = piece.Sertare,
                                      .Place = std::move(place)});
    // The free number that the functions answer is stored on the bar itself, as the profile used
    // above is a copy.
    bar->FProfil.IDUnicProfilFunctiiLiber = derived.IDUnicProfilLiber;
    return hasRow || derived.AreRanduri;
}
