/*
 * Changes a frame's size, plan number and drip profile, and ties the sides of a shaped sash to
 * those of its opening. Sizes go to the opening the frame holds, which does the resizing. The
 * default drip profile takes three steps that depend on each other: the tables are set to the
 * window's series, a cursor is narrowed to what fits the sash, and its current row is turned into
 * the profile that replaces the old one.
 */
#include "engine/design/sizes/frame_changes.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/design/sizes/opening_resizing.h"
#include "engine/functions/profiles/profile_lists.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/functions/tables.h"
#include "engine/model/model_state.h"
#include "engine/model/window.h"

void SetWidth(TRama& frame, double value) {
    SeteazaWidth(*frame.FOchi, value);
}

void SetHeight(TRama& frame, double value) {
    SeteazaHeight(*frame.FOchi, value);
}

void SetPlanCcv(TRama& sash, int value) {
    sash.FParinteFereastraUsa->SetswModificat(true);
    sash.FPlanCcv = value;
}

// The identifiers are read from the old profile before it is overwritten, so the assignment must
// come last. The three IDUnicProfilBagheta fields start again from 0.
void SetProfilLacrimar(TRama& sash, TProfil profile) {
    sash.FParinteFereastraUsa->MarkChanged();
    profile.IDUnicProfil = sash.FProfilLacrimar.IDUnicProfil;
    profile.IDUnicProfilOtel = sash.FProfilLacrimar.IDUnicProfilOtel;
    profile.IDUnicProfilFunctii = sash.FProfilLacrimar.IDUnicProfilFunctii;
    profile.IDUnicProfilBagheta = profile.IDUnicProfilBaghetaSup =
        profile.IDUnicProfilBaghetaSupExt = 0;
    sash.FProfilLacrimar = std::move(profile);
}

TLacrimarPrescris ListDripBarsFor(const TRama& sash, const TCatalogueTables& ofSeries,
                                  TClientDataSet& dripBars) {
    ofSeries.cdsCulori->SetFiltered(false);
    ofSeries.cdsProfile->SetFiltered(false);
    TClientDataSet sashes;
    sashes.CloneCursor(*ofSeries.cdsProfile);
    dripBars.CloneCursor(*ofSeries.cdsProfile);

    // A second cursor looks up the bottom profile, so the search doesn't move `dripBars`. Code and
    // variant together identify it; when it isn't found, Cercevea is null.
    const TProfil& bottom = sash.ProfilJos();
    const bool isKnown = sashes.Locate("Cod_Mag;Varianta", {bottom.Cod, bottom.Varianta});
    return Ccv_SeteazaTabelLacrimarDupaCcv(sash.FOVEng, dripBars,
                                           {.Profile = *ofSeries.cdsProfile,
                                            .Culori = *ofSeries.cdsCulori,
                                            .Cercevea = isKnown ? &sashes : nullptr,
                                            .ProfilJos = sash.FParinteOchi->ProfilJos(),
                                            .CuloareBazaCcv = bottom.CulBaza.Culoare,
                                            .TipFerUsa = sash.FParinteFereastraUsa->FTip});
}

TProfil DripBarFrom(const TRama& sash, const TCatalogueTables& ofSeries, TDataSet& row) {
    ofSeries.cdsCulori->SetFiltered(false);
    TProfil dripBar;
    ExtrageProfilLacrimarDinTabel(
        sash.FOVEng, dripBar, {row, ofSeries.cdsCulori, ofSeries.cdsCuloriApl},
        {sash.FParinteFereastraUsa->FSerieProfile, sash.ProfilJos().GetCulori()},
        sash.ProfilSt().CulBaza.CategorieCuloare);
    return dripBar;
}

// Without an opening, tables or the window's series, the sash stays as it is. Gasit takes the row
// on which `dripBars` was left, Nu puts in an empty profile, and another answer changes nothing.
void SchimbaLacrimarPeImplicit(TRama& sash) {
    TBazaDateCDS* tables = sash.FOVEng.VarDefO().FTab.get();
    if (!sash.FParinteOchi || !tables ||
        !tables->SeteazaSerie(sash.FParinteFereastraUsa->FSerieProfile))
        return;
    TClientDataSet dripBars;
    const TLacrimarPrescris prescribed = ListDripBarsFor(sash, *tables, dripBars);
    if (prescribed == TLacrimarPrescris::Gasit)
        SetProfilLacrimar(sash, DripBarFrom(sash, *tables, dripBars));
    else if (prescribed == TLacrimarPrescris::Nu)
        SetProfilLacrimar(sash, {});
}

// Both the sash and its opening must have a shape; otherwise the sides keep what they had.
void Seteaza_TLatura_LTocPeCareSta(TRama& sash) {
    if (!sash.FormaNereg() || !sash.FParinteOchi || !sash.FParinteOchi->FFormaNereg)
        return;
    for (TLatura* side : sash.FormaNereg()->Laturi())
        side->FLTocPeCareSta = sash.FParinteOchi->FFormaNereg->LaturaSimilara(*side);
}
