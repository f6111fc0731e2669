#include "engine/calc/cutlist/measures/fixing_points.h"
#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/calc/cutlist/rows/welding_rows.h"
#include "engine/design/articles/window_articles.h"
#include "engine/design/features/window_features.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/joints/sash_fit.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/angles.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_corners.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"
#include "foundation/data/field_values.h"

// The sides of the outer frame and of the sashes.

namespace {

void CutSquare(TDimensiuni_DimDebGen& size) {
    size.UnghiA = size.UnghiB = 90;
    size.LungPInterior = size.LungP;
}

/// Its place in a drawer, by the name of its side.
int GroupInDrawer(const TOVTrsStringsV2& rs, const QString& sideName) {
    return sideName == rs.rsPPStanga    ? 10
           : sideName == rs.rsPPDreapta ? 11
           : sideName == rs.rsPPSus     ? 20
           : sideName == rs.rsPPJos     ? 21
                                        : 0;
}

TDimensiuni_DimDebGen SizeOfFrameSide(const TCutListRun& run, const TLatura& side) {
    const TCuttingLengths cut =
        CuttingLengths(side, run.Options.swUnghiLaBolte, run.DG.C_Sudura90).value();
    return {.LungP = cut.Lung,
            .LungPTotal = cut.LungT,
            .LungPInterior = cut.LungInterior,
            .LungP_UnCap = cut.LungUnCap,
            .LungPInitial = cut.LungInit,
            .C_DifA = cut.C_DifSt,
            .C_DifB = cut.C_DifDr,
            .C_DifA_Buza = cut.C_DifSt_Buza,
            .C_DifB_Buza = cut.C_DifDr_Buza,
            .C_SuduraA = cut.C_SuduraSt,
            .C_SuduraB = cut.C_SuduraDr,
            .UnghiA = cut.Unghi1,
            .UnghiB = cut.Unghi2,
            .LungColtA = cut.LungColt1,
            .LungColtB = cut.LungColt2};
}

/// A sash's outline is that of its lip already.
double CorrectionOfSashEnd(TBarEnd end) {
    end.C_BuzaBaza = 0;
    return IsFlatAngle(end.UnghiIntreg) ? 0 : CorectieCapat(end).C_Dif;
}

TDimensiuni_DimDebGen SizeOfSashSide(const TCutListRun& run, const TLatura& side) {
    const auto [first, last] = EndsOfPiece(side);
    const TBarEnd start = StartOfBar(first, run.Options.swUnghiLaBolte);
    const TBarEnd end = EndOfBar(last, run.Options.swUnghiLaBolte);
    TDimensiuni_DimDebGen size{.C_DifA = CorrectionOfSashEnd(start),
                               .C_DifB = CorrectionOfSashEnd(end),
                               .UnghiA = start.Unghi,
                               .UnghiB = end.Unghi};

    const bool meltsNothing =
        run.Setari.SetariDiverse_cbxImbColtHFLFaraCotaSuduraLa90 && IsCutSquareLikeWood(side, true);
    if (!meltsNothing && !side.FProfil.PrindereMecSt)
        size.C_SuduraA = WeldingAllowance(run.DG.C_Sudura90, size.UnghiA);
    if (!meltsNothing && !side.FProfil.PrindereMecDr)
        size.C_SuduraB = WeldingAllowance(run.DG.C_Sudura90, size.UnghiB);

    size.LungPInitial = side.LengthProfile() + (first.AreBolta() ? 0 : size.C_DifA) +
                        (last.AreBolta() ? 0 : size.C_DifB);
    if (side.AreBolta() && !run.Options.swUnghiLaBolte)
        size.LungPInitial += 2 * run.Setari.SetariDiverse_edtAdausLaBolte;
    for (const TLatura* coupled : {&first, &last})
        if (coupled != &side)
            size.LungPInitial += coupled->LengthProfile();
    size.SetCorners(first.FProfil.C_Total, last.FProfil.C_Total);
    size.SetCutLength(size.LungPInitial + size.C_SuduraA + size.C_SuduraB);
    return size;
}

/// An arch has none.
void AddSteelOfSide(const TCutListRun& run, TLatura& side, TPiesaDebitare& piece) {
    if (side.AreBolta())
        return;
    const TProfil& profile = run.DG.Profil;
    const auto setBack = [&](const TLatura& corner, double depth, bool isSquare, double angle) {
        const double slope = std::tan(Radians(angle));
        if (!isSquare)
            depth /= slope;
        else if (!CanBeRunThrough(corner)) // it is mitred in spite of its joint
            depth = std::max(depth, profile.C_Otel / slope);
        return AtLeastSomeSetBack(depth);
    };
    TDimensiuni_DimDebGen& size = piece.Dim;
    size.C_OtelA = setBack(side, profile.CotaOtelSt(), profile.UnghiIntregSt, size.UnghiA);
    size.C_OtelB = setBack(*side.LDr(), profile.CotaOtelDr(), profile.UnghiIntregDr, size.UnghiB);
    size.LungO =
        size.LungPInitial - size.C_DifA_Buza - size.C_DifB_Buza - size.C_OtelA - size.C_OtelB;
    piece.Otel = run.CoduriOtelProfil(profile, PlaceOfSteel(PlaceOfSide(side), side.Length()));
}

/// What the sides of all frames have. The side's profile is the one in hand, and its name is set.
TPiesaDebitare PieceOfSide(TCutListRun& run, TLatura& side, const TDimensiuni_DimDebGen& size,
                           TDate_DimDebGen& details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    const bool isMirrored = IsSeenFromOutside(*DG.FerUsa);
    DG.PozProfilSimplu = side.PozProfilLatura(isMirrored);
    DescribeBar(run, details);
    details.PozProfilSimpluRO = side.PozProfilLatura_RO(isMirrored);
    details.NrProfilInCadru = PozitieProfilCaNumar(side.PozObligatorieProfil());
    details.PozObligProfilOV = PozitieProfilOVRO(side.PozObligatorieProfilOV());

    TPiesaDebitare piece = run.NewPiece();
    piece.SetProfile(DG.Profil, run.CodCuloare(DG.Profil));
    piece.SetJoints(DG.Profil);
    piece.SertareCercevele = DG.ID_Sertare_Cercevele;
    piece.SertareBagheta = DG.ID_Sertare_Bagheta;
    piece.Dim = size;
    piece.Dim.C_TotalP = DG.Profil.C_Total;
    piece.Dim.HBoltaCerc = side.FHBolta;
    piece.Dim.RazaCerc = side.RazaCerc();
    piece.Dim.CoardaCerc = side.CoardaCerc(cp0);
    AddSteelOfSide(run, side, piece);
    if (IsCutSquareLikeWood(side, details.EsteInCCV))
        CutSquare(piece.Dim);
    return piece;
}

void MarkHandle(TCutListRun& run, TPiesaDebitare& piece) {
    piece.AreManer = true;
    piece.PozProfil = run.DG.PozProfil += '+' + run.RS.rsHandleInitial;
}

TPiesaDebitare PieceOfFrameSide(TCutListRun& run, TLatura& side, TDate_DimDebGen& details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    DG.Profil = side.FProfil;
    DG.swInversareProfilIntExt = run.AplicaInversareProfil(DG.Profil, DG.Ochi);
    DG.Ordine = RO_ProfilPrag(DG.Profil.TipProfilConsDeb) ? odPrag : odToc;
    DG.PozProfil = SideName(run, side);
    TPiesaDebitare piece = PieceOfSide(run, side, SizeOfFrameSide(run, side), details);
    piece.Sertare = {.ID_Sertar = DG.ID_FerUsa,
                     .ID_Rama = DG.ID_Rama,
                     .ID_RamaDeLaToc = DG.ID_Rama,
                     .ID_FerUsa = DG.ID_FerUsa,
                     .GrupaInSertar = GroupInDrawer(run.RS, DG.PozProfil)};
    if (details.EsteDreptunghi)
        piece.Lung_Alaturi =
            side.LDr()->Length() + DG.Profil.C_BuzaBaza + side.LDr()->LDr()->FProfil.C_BuzaBaza;
    if (run.Setari.SetariDiverse_cbxMarcajManerSiPeToc && LaturaNeregTocAreManer(*DG.Ochi, &side))
        MarkHandle(run, piece);

    const TDimensiuni_DimDebGen& size = piece.Dim;
    DG.LegT1 = LegTPeLatura(*DG.Ochi, side, {side.P1(), side.P2(), size.C_DifA + size.C_SuduraA});
    AdaugaBlocatoriLegT(DG.LegT1, side, THardwareMount::Frame, size.C_DifB + size.C_SuduraB);
    return piece;
}

/// The handle's height counts from the bottom or the left, which is end A of a top or left bar.
void PlaceHandle(TCutListRun& run, const TRama& sash, const TLatura& side, TPiesaDebitare& piece,
                 TDate_DimDebGen& details) {
    MarkHandle(run, piece);
    details.DenManer = DenumiriManere(sash);
    const bool fromRebate = run.Setari.SetariDiverse_cbxCotaManerDeLaFaltCcv;
    const double height =
        InaltimeManer(sash, fromRebate ? cmFaltCcv : cmMargineCcv, &details.DetaliiBroasca);
    piece.CotaManerP = piece.CotaManerO = height;
    if (height <= 0)
        return;
    const TPozitieProfilSDSJ position = side.PozObligatorieProfil();
    const bool fromEndA = position == ppSus || position == ppSt;
    const TDimensiuni_DimDebGen& size = piece.Dim;
    const double joint = fromEndA ? size.C_DifA : size.C_DifB;
    piece.CotaManerP += joint + (fromEndA ? size.C_SuduraA : size.C_SuduraB);
    piece.CotaManerO += joint + (fromRebate ? run.DG.Profil.C_BuzaBaza : 0) -
                        (fromEndA ? size.C_OtelA : size.C_OtelB);
}

TSertarePiesa DrawersOfSash(const TDateGenerale_DimDebGen& DG) {
    return {.ID_Sertar = DG.ID_CCV,
            .ID_Rama = DG.ID_Rama,
            .ID_RamaDeLaToc = DG.FerUsa->Toc()->FSertarRama,
            .ID_FerUsa = DG.ID_FerUsa};
}

TPiesaDebitare PieceOfSashSide(TCutListRun& run, const TRama& sash, TLatura& side,
                               TDate_DimDebGen& details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    const QString name = SideName(run, side);
    DG.Profil = side.FProfil;
    DG.PozProfil =
        NrPrimeiUmpluturiStr(*DG.FerUsa, DG.Ochi, false, side.PozObligatorieProfil()) + name;
    TPiesaDebitare piece = PieceOfSide(run, side, SizeOfSashSide(run, side), details);
    piece.Sertare = DrawersOfSash(DG);
    piece.Sertare.GrupaInSertar = GroupInDrawer(run.RS, name);
    piece.Fero_Marca = sash.FParinteOchi->OpeningMark();
    piece.Fero_Desc = CodDeschidereTradus(run.RS, sash.FParinteOchi->OpeningType());
    piece.Fero_Set = sash.FParinteOchi->OpeningSet();
    if (details.EsteDreptunghi)
        piece.Lung_Alaturi = side.LDr()->LengthProfile();
    details.DenManer.clear();
    if (LaturaNeregAreManer(sash, &side))
        PlaceHandle(run, sash, side, piece, details);

    DG.LegT1 = LegTPeLatura(*DG.Ochi, side, {side.P1(), side.P2(), piece.Dim.C_DifA});
    for (const THardwareMount mount : {THardwareMount::Frame, THardwareMount::Sash})
        AdaugaBlocatoriLegT(DG.LegT1, side, mount, piece.Dim.C_DifB);
    return piece;
}

void BeginFrame(TCutListRun& run, const TRama& frame, TDate_DimDebGen& details) {
    run.DG.Ochi = frame.Ochi();
    details.EsteDreptunghi = EsteDreptunghi(*frame.FormaNereg());
    details.ToateLaturileAuAcelasiPr = ToateLaturileAuAcelasiProfil(*frame.Ochi());
}

/// The welder knows a frame by the machine code of its left bar.
void WriteSide(TCutListRun& run, const TPiesaDebitare& piece, TLatura& side,
               TDate_DimDebGen& details, TRamaDeSudat& welded) {
    const QString machineCode =
        AdaugaProfilCuDerivate(run, piece, side.FProfil, details, PlaceOfSide(side));
    if (&side == side.FParinteFormaN->LaturaSt())
        welded.CodMasina = machineCode;
}

/// Lists the frame for welding, and gives it its number.
void EndFrame(TCutListRun& run, TRama& frame, TRamaDeSudat& welded) {
    welded.Rama = &frame;
    welded.Profile = {frame.ProfilSt(), frame.ProfilSus(), frame.ProfilDr(), frame.ProfilJos()};
    welded.NrBuc = run.DG.NrBuc;
    AdaugaRamaLaListaSuduri(run, welded);
    frame.FSertarRama = run.DG.ID_Rama;
    run.DG.ID_Rama += run.DG.NrBuc;
}

void AdaugaLacrimar(TCutListRun& run, TRama& sash, TDate_DimDebGen details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    TProfil& profile = DG.Profil = sash.FProfilLacrimar;
    DG.PozProfil = DG.PozProfilSimplu = {};
    details.TabelOrigine = run.Tab.cdsProfile;
    details.EsteInCCV = true;
    details.NrProfilInCadru = 0;
    details.PozObligProfilOV = details.PozProfilSimpluRO = {};
    details.EsteDreptunghi = details.ToateLaturileAuAcelasiPr = false;
    details.IDUnicProfilBaza = sash.ProfilJos().IDUnicProfil;
    details.IDUnicProfilInConsum = profile.IDUnicProfil;
    details.ObsOchiuri = ObsOchiuri(*DG.FerUsa, details.IDUnicProfilBaza);

    TPiesaDebitare piece = run.NewPiece();
    piece.SetProfile(profile, run.CodCuloare(profile));
    piece.Dim =
        TDimensiuni_DimDebGen::Plain(LengthOfDripBar(*sash.FParinteOchi, profile), profile.C_Total);
    piece.Sertare = DrawersOfSash(DG);
    TProfileLinks place = PlaceOfDripBar(sash);
    if (run.LocateProfile(profile))
        place.LivrarePeFer = CitesteCampBoolean(*run.Tab.cdsProfile, "LivrarePeFer");
    AdaugaProfilCuDerivate(run, piece, sash.FProfilLacrimar, details, std::move(place));
}

} // namespace

void AdaugaToc(TCutListRun& run, TDate_DimDebGen& details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    TRama& frame = *DG.FerUsa->Toc();
    const TFormaNereg& shape = *frame.FormaNereg();
    BeginFrame(run, frame, details);
    DG.NrRama = 0;
    DG.Ordine = odToc;
    details.SertarBnd = DG.Ochi->EOchiImpartit() ? DG.ID_Bnd : 0;
    const QString hardware = MarcaFeronerieFereastra(*DG.FerUsa);

    TRamaDeSudat welded;
    for (TLatura* side : SidesToCut(run, shape)) {
        TPiesaDebitare piece = PieceOfFrameSide(run, *side, details);
        piece.Fero_Marca = hardware;
        WriteSide(run, piece, *side, details, welded);
        if (side == shape.LaturaSus() || side == shape.LaturaJos())
            welded.DimX = std::max(welded.DimX, piece.Dim.LungPInitial);
        if (side == shape.LaturaSt() || side == shape.LaturaDr())
            welded.DimY = std::max(welded.DimY, piece.Dim.LungPInitial);
    }
    welded.NrCercevea = int(DG.FerUsa->FRame.size()) - 1;
    welded.Sertare = {
        .ID_Sertar = DG.ID_FerUsa, .ID_Rama = DG.ID_Rama, .ID_RamaDeLaToc = DG.ID_Rama};
    EndFrame(run, frame, welded);
    details.AreAccSauPrCuLivrarePeFer = false;
    details.EsteDreptunghi = details.ToateLaturileAuAcelasiPr = false;
}

void AdaugaCercevea(TCutListRun& run, TRama& sash, TDate_DimDebGen& details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    BeginFrame(run, sash, details);
    DG.Ordine = odCercevea;
    DG.swInversareProfilIntExt = false;
    DG.ID_CCV = sash.FSertarCcv;

    TRamaDeSudat welded;
    if (run.IsForCutting()) {
        details.SertarBnd = SertarBnd(sash);
        for (TLatura* side : SidesToCut(run, *sash.FormaNereg()))
            WriteSide(run, PieceOfSashSide(run, sash, *side, details), *side, details, welded);
        AdaugaPieseFeronerieDinDesen(run, sash);
    }
    details.DimBaghete = details.DenManer = {};
    details.SertarBnd = 0;
    DG.ID_Sertare_Bagheta.clear();
    if (!sash.FProfilLacrimar.IsEmpty())
        AdaugaLacrimar(run, sash, details);

    if (run.IsForCutting()) {
        welded.DimX = sash.Width();
        welded.DimY = sash.Height();
        welded.NrCercevea = DG.NrRama.toInt();
        welded.Sertare = DrawersOfSash(DG);
        EndFrame(run, sash, welded);
        DG.ID_CCV += DG.NrBuc;
    }
}
