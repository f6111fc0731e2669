/*
 * Builds a shaped twin of a rectangular window aside and swaps it in only once it is complete. The
 * twin starts from the outline and profiles of the old outer frame; TTreeRebuild then goes through
 * the old openings and calls TRectanglesToShapes to divide them and to fit out the sashes.
 * Accessories, handle positions, stored results and the selection follow, mostly matched by
 * opening number, which the twin is expected to share with the old window. An Exception on the way
 * leaves the old window standing and goes to the log.
 */
#include "engine/operations/rebuild/conversion.h"

#include "engine/core/engine_base.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/hardware-choice/window_hardware.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/items/new_windows.h"
#include "engine/design/names/display_names.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/selection.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/design/structure/copies.h"
#include "engine/design/structure/structure.h"
#include "engine/model/accessories.h"
#include "engine/model/old_additions.h"
#include "engine/operations/rebuild/window_rebuild.h"
#include "foundation/translation/messages.h"

namespace {

// The corners run from the top left over the top right and the bottom right to the bottom left, so
// the sides between them come out as top, right, bottom, left. The profiles below must be listed
// in that same order.
std::unique_ptr<TFormaNereg> FormaDinOchi(const TOchi& opening, bool hasThreshold) {
    auto shape = CreareFormaNereg(opening.FOVEng, {{opening.Left(), opening.Top()},
                                                   {opening.Right(), opening.Top()},
                                                   {opening.Right(), opening.Bottom()},
                                                   {opening.Left(), opening.Bottom()}});
    SchimbaProfile(*shape, std::vector{opening.FProfilSus, opening.FProfilDr, opening.FProfilJos,
                                       opening.FProfilSt});
    // Counted from zero, side 2 is the bottom one, the only side that can carry the threshold
    // here.
    shape->LaturaDupaNr(2)->FswPrag = hasThreshold;
    shape->CalculeazaPuncteInterioare();
    return shape;
}

// Supplies the steps in which a rectangular tree differs from a shaped one: how an opening is
// divided, and what a sash takes from its old counterpart.
class TRectanglesToShapes final : public TTreeRebuild {
    // Turns n mullions into n dividing lines, each placed where the child after it begins. With
    // children that start at 0 and 500 in an opening 1200 wide, the one line has Dim 500 and runs
    // through (500, 0) and (500, 1000). The last child needs no line of its own, as it gets what
    // remains.
    std::vector<TOchi*> Divide(TOchi& opening, const TOchi& old) override {
        const bool isStacked = old.FImpartire == imORIZONTAL;
        TDimImpartLat lines(size_t(NumarBandouri(old)));
        for (int i = 0; i < NumarBandouri(old); ++i) {
            const TOchi& before = *old.Ochiuri()[i];
            const TOchi& after = *old.Ochiuri()[i + 1];
            TImpartLat& line = lines[size_t(i)];
            line.Dim = isStacked ? before.FHeight : before.FWidth;
            line.Unghi1 = 90;
            line.Profil = ProfilBandou(old, i);
            // The 1000 only gives the line its direction; it is no length, and the opening may be
            // larger or smaller.
            line.DreaptaImp = isStacked ? EcuatieDreapta({0, after.Top()}, {1000, after.Top()})
                                        : EcuatieDreapta({after.Left(), 0}, {after.Left(), 1000});
        }
        // The exception gives up the whole twin, since a window that lost its divisions must not
        // replace one that has them.
        if (!ImparteOchiNeregDupaNr(*opening.FParinteFereastraUsa, opening.FNrOchi,
                                    std::move(lines), tinDreapta))
            throw Exception(opening.FOVEng.RS().rsSauPierdutImpartiriLaRefacereaFerestrei);
        std::vector<TOchi*> children = opening.Ochiuri().ToVector();
        // The division may hand out the children in the opposite order. Only this copy of the list
        // is sorted, top to bottom or left to right as the old children are; the opening keeps its
        // own order, which SelectMullionOf has to allow for.
        std::ranges::stable_sort(children, {}, isStacked ? &TOchi::Top : &TOchi::Left);
        return children;
    }

    // Each side names the position it stands for, and takes the profile that the old sash had
    // there.
    void GiveSashProfiles(TFormaNereg& shape, const TRama& old) override {
        for (TLatura* side : shape.Laturi())
            side->FProfil = old.Ochi()->ProfilLatura(side->PozObligatorieProfil());
    }

    void CompleteSash(TOchi& opening, const TOchi& old) override {
        TRama& sash = *opening.Rama();
        CopyFields(opening, old, &TOchi::FCuloareFixaFeronerie, &TOchi::FDesenFeronerieV8);
        CopyFields(sash, *old.Rama(), &TRama::FPlanCcv, &TRama::FAreFaltSubStulp);
        SetProfilLacrimar(sash, old.Rama()->FProfilLacrimar);
    }
};

// An order that needed this is read-only, so nothing would bring back what the calculation, the
// production and the making of its windows left there.

void TakeResults(TFereastraUsa& window, const TFereastraUsa& old) {
    using W = TFereastraUsa;
    CopyFields(window, old, &W::FVariabileAdausuri, &W::FDataCalcConsum, &W::FDateCalcConsum,
               &W::FDateCreare, &W::FMateriale_Pret_Elm, &W::FMateriale_GreutateKg_Elm,
               &W::FMateriale_Pret_Elm_Montaj, &W::FMateriale_GreutateKg_Elm_Montaj,
               &W::FTransmitanta_Uw, &W::FTransmitantaSuprafataUf_DinScript, &W::FswVerificatIy);
    CopyFields(window, old, &W::FTipImbColt, &W::FTipImbColtDorita, &W::FDenCuloarePlc,
               &W::FSubPozitie, &W::FSubPozitie2, &W::FCodFormaPredef, &W::FCodFormaPredefBlocata,
               &W::FswSaListatProductie, &W::FswSaOptimizat, &W::FSertarV2FerUsa,
               &W::FCaruciorV2FerUsa);
    CopyFields(window, old, &W::FMesajeCalculareConsum, &W::FMsgErr, &W::FMsgErr_Rezistenta,
               &W::FMsgBlockReports, &W::FMsgBlockReports_Rezistenta, &W::FReportsMsg,
               &W::FReportsMsg_Rezistenta);
}

void TakeResults(TOchi& opening, const TOchi& old) {
    using O = TOchi;
    CopyFields(opening, old, &O::FGrosimeTermopanDinConsum, &O::FCodBaghetaDinConsum,
               &O::FDenBaghetaDinConsum, &O::FCodPrSupBaghetaDinConsum,
               &O::FDenPrSupBaghetaDinConsum, &O::FCodGarnituraGeamDinConsum,
               &O::FPretUnitarDinConsum, &O::FPretUnitarDinConsum_Valuta);
    CopyFields(
        opening, old, &O::FMesajeIntroducereSetFeronerie, &O::FMsgBlockSave_IntroducereSetFeronerie,
        &O::FMsgBlockReports_IntroducereSetFeronerie, &O::FMsgReports_IntroducereSetFeronerie);
}

void TakeResults(TRama& frame, const TRama& old) {
    using R = TRama;
    CopyFields(frame, old, &R::FGramaj, &R::FSertarCcv, &R::FSertarRama, &R::FSertarV2Rama,
               &R::FCaruciorV2Rama, &R::FRezultatVerifCCV);
}

// The order of the steps matters: the division needs the outline, accessories and handles need the
// finished openings and sashes, and the results come last so that no rebuilding step can overwrite
// them.
std::unique_ptr<TFereastraUsa> ShapedTwinOf(const TFereastraUsa& old) {
    using W = TFereastraUsa;
    auto window = BuildWindow(old.FOVEng, DescriptionOf(old),
                              FormaDinOchi(*old.Toc()->Ochi(), EsteUsaDeOriceTip(old)));
    TakePlaceOf(*window, old);
    TRectanglesToShapes().Run(*window, old);
    window->FProfileSupOLD->Assign(*old.FProfileSupOLD, false);
    TakeCommonFields(*window, old);
    CopyFields(*window, old, &W::FPermiteImbTehnoHFL, &W::FTipInversareTocIntExt);
    Seteaza_TLatura_LBaza_si_LTocPeCareSta(*window);
    CalculeazaPuncteInterioareFormeNereg(*window);
    TakeAccessories(*window, old);
    PostAddAll(window->Accesorii());

    // The sets stay as they were made, and tell where the handles are.
    AnuleazaSetFeroTrebuieRefacut(*window);
    for (TRama* sash : window->Cercevele()) {
        Seteaza_FerAreManer(*sash->FParinteOchi);
        Seteaza_PozLaturaManer(*sash);
    }
    RefaceAccAsociateCuTermopaneDacaTrebuie(*window);

    TakeResults(*window, old);
    // Openings are paired by number, not by their place in the list, and a number that the twin
    // lacks is passed over. Where the twin's opening has a parent frame, the old one of that
    // number must have one too, as it is read without a check.
    for (const TOchi* model : old.FOchiuri)
        if (TOchi* opening = window->OchiDupaNr(model->FNrOchi)) {
            TakeResults(*opening, *model);
            if (opening->FParinteRama)
                TakeResults(*opening->FParinteRama, *model->FParinteRama);
        }
    return window;
}

/// The same mullion, although the children of a shaped opening may stand in the opposite order.
void SelectMullionOf(TFereastraUsa& window, const TFereastraUsa& old) {
    // Mullion i lies between children i and i + 1. Their new places are looked up by opening
    // number, and the smaller one is the new index. If children 0, 1, 2 now stand as 2, 1, 0,
    // mullion 0 lies between places 2 and 1 and becomes mullion 1.
    const TOchi& oldParent = *OchiParinteBandouSelectat(old);
    const int index = old.FSelection.BandouSelectat.IndexBandou;
    const TOchi& parent = *window.OchiDupaNr(oldParent.FNrOchi);
    const auto placeOf = [&](int child) {
        return window.OchiDupaNr(oldParent.Ochiuri()[child]->FNrOchi)->IndexInOchiParinte();
    };
    SetBandouSelectat(window,
                      {window.IndexOchi(&parent), std::min(placeOf(index), placeOf(index + 1)),
                       window.IndexRama(parent.RamaInCareEste())});
}

// For an arch, a valid mullion selection is carried over; otherwise the root is selected first and
// then the top side of its shape. Without an arch the selected opening keeps its number.
void TakeSelection(TFereastraUsa& window, const TFereastraUsa& old, bool forArch) {
    if (!forArch) {
        SelecteazaOchi(window, old.FSelection.OchiSel);
    } else if (BandouSelectatValid(old)) {
        SelectMullionOf(window, old);
    } else {
        SelecteazaRadacina(window);
        window.FormaNereg()->SetLaturaSelectata(window.FormaNereg()->LaturaSus());
    }
}

} // namespace

TFereastraUsa* SchimbaInFormaNereg(TFereastraUsa& window, bool selecteazaPtBolta) {
    // These three refusals are silent; only a failure further down is logged.
    if (!window.FOVEng.BazaDateDisponibila() || !window.Toc() || window.FormaNereg())
        return nullptr;
    try {
        std::unique_ptr<TFereastraUsa> shaped = ShapedTwinOf(window);
        TakeSelection(*shaped, window, selecteazaPtBolta);
        // Everything that is read from the old window has been read by now. Callers must go on
        // with the returned window.
        return &PutInPlaceOf(window, std::move(shaped));
    } catch (const Exception& error) {
        window.FOVEng.AddToLog(FormateazaDenumire(window) + ": " + error.Message());
        return nullptr;
    }
}
