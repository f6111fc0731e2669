/*
 * Replaces the profile of a bar whose code was clicked on the drawing. The click gives an opening
 * and a side, and the side's profile id leads to the bar's own record, either a side of a frame or
 * sash or else a mullion. The user's choice is written to that record, parts that depend on a side
 * are adjusted, and then the whole window is rebuilt. All this runs inside one undo step, which is
 * deleted again if no profile was chosen.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/design/structure/window_profiles.h"
#include "engine/editing/drawing_edits.h"
#include "engine/editing/host_hooks.h"
#include "engine/model/additions.h"
#include "engine/model/mullions_by_id.h"
#include "engine/model/side_additions.h"
#include "engine/model/window.h"
#include "engine/operations/change/profile_replacement.h"
#include "engine/operations/create/series_tables.h"
#include "foundation/data/field_values.h"
#include "foundation/messages/string_tree.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

namespace {

bool AskForProfile(const TProfilDeSchimbat& bar) {
    const TVariabile_DefOchiuri& state = bar.FerUsa.FOVEng.VarDefO();
    const auto& newDialog = state.GetFormSelectieSchimbareProfil;
    // Without the hook the dialog stays null, and SchimbaProfil is called all the same.
    const std::unique_ptr<IFormSelectieSchimbareProfil> dialog = newDialog ? newDialog() : nullptr;
    if (!SchimbaProfil(bar, dialog.get()))
        return false;
    // The step was recorded before the choice was known, under the text of the clicked box. Now it
    // is renamed after the new profile, which SchimbaProfil has written into bar.Profil.
    CallHook(state.UndoRedo_SchimbaTextUltimulUndo, bar.Profil.Cod + "  " + bar.Profil.Denumire);
    return true;
}

/// Of the sash whose bottom bar this is, or of those that stand on it.
void ResetDripProfiles(TRama& frame, const TProfil& bottom) {
    // A frame that fills an opening is a sash, and only its own drip profile is concerned.
    // Otherwise it is the outer frame, and each sash is reset whose opening borders on this bottom
    // bar.
    if (frame.FParinteOchi) {
        SchimbaLacrimarPeImplicit(frame);
        return;
    }
    TFereastraUsa& window = *frame.FParinteFereastraUsa;
    AplicaTProfilInToataFerestra(window, bottom); // their openings still have the old one
    for (TRama* sash : CcvSort(window))
        if (sash->FParinteOchi->FormaNereg()->AreIDUnicProfil(bottom.IDUnicProfil))
            SchimbaLacrimarPeImplicit(*sash);
}

bool FitsOnFrame(TDataSet& profiles, const TProfil& addition, const TProfil& frame) {
    // An addition that the table doesn't have, or that lists no permitted frames, is accepted.
    if (!LocateIfOpen(profiles, "Cod_Mag;Varianta", {addition.Cod, addition.Varianta}))
        return true;
    const QString allowed = CitesteCampString(profiles, "CoduriTocPermise");
    return allowed.trimmed().isEmpty() || TextAcceptatDeListaText(frame.Cod, allowed);
}

void DropAdditionsThatNoLongerFit(TProfileSupLatura& additions) {
    const TOVEngineBase& engine = additions.FParinteObj->FOVEng;
    TBazaDateCDS& tables = *engine.VarDefO().FTab;
    const TProfil& frame = additions.FLatura->FProfil;
    const auto named = [](const TProfil& bar) { return bar.Cod + ", " + bar.Denumire; };
    for (int index = 1; index <= additions.Count(); ++index) {
        const TProfil addition = additions.GetProfile(index)->FProfil;
        // These tables belong to the engine and are shared, so the series is set before each
        // lookup.
        tables.SeteazaSerie(frame.Serie, {tabProfile});
        if (FitsOnFrame(*tables.cdsProfile, addition, frame))
            continue;
        engine.ShowMessage(FormatText(engine.RS().rsPrAdausTocXNuAcceptaTocXVaFiSters,
                                      {named(addition), named(frame)}));
        // Positions count from 1, and after a deletion the next addition moves into this one, so
        // the index steps back to avoid skipping it. If the deletion is refused, the loop goes on
        // and can't get stuck here.
        if (Delete(additions, index, true))
            --index;
    }
}

bool ChangeSideProfile(TRama& frame, TLatura& side) {
    TFereastraUsa& window = *frame.FParinteFereastraUsa;
    // A copy, because AskForProfile overwrites side.FProfil and the comparison below needs the
    // former code and variant.
    const TProfil old = side.FProfil;
    const TPozitieProfilSDSJ position = side.PozitieProfil();
    if (!AskForProfile({.Profil = side.FProfil,
                        .PrSt = side.LSt()->FProfil,
                        .PrDr = side.LDr()->FProfil,
                        .FerUsa = window,
                        .Latura = &side,
                        .PozProfil = position,
                        .Rama = &frame,
                        .Ochi = frame.Ochi()}))
        return false;
    // Drip profiles are reset only for a bottom bar, and only if its code or variant really
    // differs: choosing the same profile again leaves them alone.
    if (position == ppJos && (side.FProfil.Cod != old.Cod || side.FProfil.Varianta != old.Varianta))
        ResetDripProfiles(frame, side.FProfil);
    // Additions are matched by the address of their side, so this has to run before the window is
    // rebuilt.
    for (TProfileSupLatura* additions : window.PrSup().Liste())
        if (additions->FLatura == &side)
            DropAdditionsThatNoLongerFit(*additions);
    return true;
}

bool ChangeMullionProfile(const TBandouSort& mullion) {
    // The joint is looked for with 1 first and then with 2. If there is one, its profile and that
    // of the side to its left are passed as neighbours; if not, both are the empty profile.
    TLatura* joint = BandouPeTocSiPragL(*mullion.Ochi, mullion.IndexBnd, 1);
    if (!joint)
        joint = BandouPeTocSiPragL(*mullion.Ochi, mullion.IndexBnd, 2);
    TProfil none;
    return AskForProfile({.Profil = mullion.Profil(),
                          .PrSt = joint ? joint->LSt()->FProfil : none,
                          .PrDr = joint ? joint->FProfil : none,
                          .FerUsa = *mullion.Ochi->FParinteFereastraUsa,
                          .ImpLat = mullion.PImpLat(),
                          .Ochi = mullion.Ochi,
                          .EsteBanouPeTocSiPrag = joint != nullptr});
}

/// An opening has only copies of the bars around it: this changes the bar's own record.
bool ChangeProfileOfBar(TFereastraUsa& window, int idProfil) {
    // Frames and sashes are searched before mullions. An id found in neither gives false, which
    // the caller treats as if nothing had been chosen.
    for (TRama* frame : window.FRame)
        for (TLatura* side : frame->FormaNereg()->Laturi())
            if (side->FProfil.IDUnicProfil == idProfil)
                return ChangeSideProfile(*frame, *side);
    const std::optional<TBandouSort> mullion = BandouDupaID(window, idProfil);
    return mullion && ChangeMullionProfile(*mullion);
}

} // namespace

void EditProfile_OnClick(TFereastraUsa& window, TEditCota edit) {
    const TOchi* opening = window.OchiDupaNr(edit.NrOchi);
    const TLatura* side =
        opening && opening->FormaNereg() ? opening->FormaNereg()->LaturaDupaNr(edit.Tag) : nullptr;
    // A side with a negative id has no bar that could be looked up.
    if (!side || side->FProfil.IDUnicProfil < 0)
        return;

    const TVariabile_DefOchiuri& state = window.FOVEng.VarDefO();
    // Kept apart from the result of ChangeOrUndo, which can't tell a cancelled dialog from a
    // failed rebuild.
    bool isChosen = false;
    const bool stands = ChangeOrUndo(state, edit.Text, [&] {
        isChosen = ChangeProfileOfBar(window, side->FProfil.IDUnicProfil);
        TStringTreeNode messages("-");
        // A cancelled choice answers true, so that nothing is undone, and its step is deleted
        // below. A rebuild that answers no window gives false, and the step is taken back.
        return !isChosen || RebuildForProfile(window, messages);
    });
    if (!isChosen)
        CallHook(state.UndoRedo_StergeUltimaFerUsaUndo);
    else if (stands)
        RefreshHost(state);
}
