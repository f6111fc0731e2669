/*
 * Carries an old window over into a newly built one. The free functions copy what belongs to the
 * window as a whole and finally exchange the two in their order or panel, while TTreeRebuild
 * repeats the openings from the frame inwards. It walks the old and the new tree side by side and
 * fills glazed openings at once, but collects those with a sash in a list that Run works off
 * afterwards. Placing a sash continues the walk inside it, which can add to that list again. The
 * old window is read until the end and must outlive the rebuild.
 */
#include "engine/operations/rebuild/window_rebuild.h"

#include "engine/core/engine_base.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/openings/contours.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/copies.h"
#include "engine/design/structure/sashes.h"
#include "engine/model/accessories.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "foundation/translation/messages.h"

#include <QScopedValueRollback>

// The last profile identifier goes along too, so the new window continues from it instead of
// starting again.
TNewWindow DescriptionOf(const TFereastraUsa& old) {
    return {.Pozitie = old.FPozitie,
            .Width = old.FWidth,
            .Height = old.FHeight,
            .Tip = old.FTip,
            .NrBucati = old.FNrBucati,
            .SerieProfile = old.FSerieProfile,
            .SubSerieProfile = old.FSubSerieProfile,
            .Culoare = old.FCuloare,
            .TipSGToc = old.FTipSGTocImplicita,
            .TipSGCcv = old.FTipSGCcvImplicita,
            .CodTipScurgere = old.FCodTipScurgere,
            .TipScurgere = old.FTipScurgere,
            .GrupaFero = old.FGrupaFeronerieImplicita,
            .CuloareFero = old.FCuloareFeronerieImplicita,
            .Termopan = old.FTermopanImplicit,
            .UltimulIDUnicProfil = old.FUltimulIDUnicProfil};
}

void TakePlaceOf(TFereastraUsa& window, const TFereastraUsa& old) {
    using W = TFereastraUsa;
    AssignLeftTop(window, old);
    CopyFields(window, old, &W::FPozitie, &W::FTipMontaj, &W::FTipFereastra, &W::FAmplasare,
               &W::FParintePanou, &W::FParinteCustomComanda);
}

void TakeCommonFields(TFereastraUsa& window, const TFereastraUsa& old) {
    using W = TFereastraUsa;
    CopyFields(window, old, &W::FAdausuri, &W::FAdausuriMontaj, &W::FPretTamplarieFixat,
               &W::FPretMontajFixat, &W::FSetariTabelPret, &W::FCodObj, &W::FObservatii,
               &W::FInclusInComanda, &W::FCodUnicElement, &W::FExportatGeamOpti);
    CopyFields(window, old, &W::FDenTipSG, &W::FDenTipGarnituriBataie,
               &W::FDenTipGarnituriBataieInt, &W::FDenTipGarnituriBataieExt,
               &W::FDenTipGarnituriBataieFlt, &W::FCuloarePlc, &W::FCuloarePlcObs, &W::FDenCuloare,
               &W::FCuloareBaza, &W::FCuloareInt, &W::FCuloareExt);
    // The two equalising options are among these, so a rebuilt window still asks for equal
    // openings.
    CopyFields(window, old, &W::FBoltaCuplataCuProfileleAlaturate, &W::FOptiuniSel,
               &W::FCreataCaFiindCuDeschidereExterior, &W::FPunctSectiune, &W::FEgalizareToateOriz,
               &W::FEgalizareToateVert);
}

void TakeAccessories(TFereastraUsa& window, const TFereastraUsa& old, bool actualizeazaAcc) {
    for (const TAccesoriu& accessory : old.Accesorii().FAccesorii)
        window.Accesorii().AddSimple(accessory, actualizeazaAcc);
}

TFereastraUsa& PutInPlaceOf(TFereastraUsa& old, std::unique_ptr<TFereastraUsa> window) {
    // Taken before the pointer is moved away. The window itself stays where it is in memory, so
    // the reference remains good for the caller.
    TFereastraUsa& current = *window;
    const auto putInto = [&](auto* holder) {
        // A holder counts only if it has this very window at that position. Otherwise a window
        // that was built aside could push out another one that stands there.
        if (!holder || holder->FereastraUsaDupaPozitie(old.FPozitie) != &old)
            return false;
        SetFereastraUsaDupaPozitie(*holder, old.FPozitie, std::move(window));
        return true;
    };
    // The second holder is tried only if the first didn't take the window. After a success the
    // pointer is empty and the old window may be gone, so neither may be used again.
    if (!putInto(old.ParinteComanda()) && !putInto(old.FParintePanou))
        throw Exception("The window stands in no order");
    return current;
}

void TakeIdentifiers(TProfil& profile, const TProfil& old) {
    CopyFields(profile, old, &TProfil::IDUnicProfil, &TProfil::IDUnicProfilOtel,
               &TProfil::IDUnicProfilFunctii);
    // Identifiers of beads are cleared and not copied, since the profile has none that they could
    // belong to.
    profile.IDUnicProfilBagheta = profile.IDUnicProfilBaghetaSup =
        profile.IDUnicProfilBaghetaSupExt = 0;
}

// The tree

void TTreeRebuild::Run(TFereastraUsa& window, const TFereastraUsa& old) {
    // New openings get numbers that no old one has, until each takes that of its model.
    const int lastOldNumber = std::max(old.FNrUltimuluiOchi, CautaNrUltimuluiOchi(old));
    // The counter alone isn't relied on: if it says 7 while an opening has number 9, counting goes
    // on from 9.
    window.FNrUltimuluiOchi = lastOldNumber;
    window.FUltimulIDGrupaBandou = old.FUltimulIDGrupaBandou; // also of groups that divide nothing
    Repeat(*window.Toc()->Ochi(), *old.Toc()->Ochi());
    // PlaceSash may add sashes that lie inside the one it places, so the list is asked again after
    // each step instead of being walked once.
    while (!CcvDeRefacut.empty()) {
        auto next = std::ranges::find_if(CcvDeRefacut, &TOchi::Inactiv, &TCcvDeRefacut::OchiV);
        if (next == CcvDeRefacut.end())
            next = CcvDeRefacut.begin();
        // A copy, because erasing ends the iterator's validity and PlaceSash may make the list
        // grow.
        const TCcvDeRefacut sash = *next;
        CcvDeRefacut.erase(next);
        PlaceSash(*sash.OchiN, *sash.OchiV);
    }
    TakeIdentifiers(window.Toc()->FProfilLacrimar, old.Toc()->FProfilLacrimar);
    window.FIDuriPastrate.reset();
    // New openings without an old counterpart keep their temporary numbers, so the counter must
    // not fall below those either.
    window.FNrUltimuluiOchi = std::max(lastOldNumber, CautaNrUltimuluiOchi(window));
    // PlaceSash selects each opening that gets a sash. That selection means nothing to the user,
    // so callers that want one have to set it after Run.
    DeselecteazaOchi(window);
}

void TTreeRebuild::Repeat(TOchi& opening, const TOchi& old) {
    opening.SeteazaFortatNrOchi(old.FNrOchi);
    if (old.EOchiImpartit()) {
        const std::vector<TOchi*> children = Divide(opening, old);
        // Stops at the shorter of the two lists. With three new children for four old ones, the
        // fourth and all that was inside it is left out.
        for (int i = 0; i < std::min(int(children.size()), old.Ochiuri().size()); ++i)
            Repeat(*children[size_t(i)], *old.Ochiuri()[i]);
    } else if (old.EOchiCuCcv()) {
        opening.FModDeschidere = old.FModDeschidere; // the leaf beside it goes by that
        // Only noted here. The sash follows the opening's inner contour, which depends on bars
        // that may not be in place yet.
        CcvDeRefacut.push_back({&opening, &old});
    } else {
        Glaze(opening, old);
    }
    SetDifC_Geam(opening, old.FDifC_Geam);
    CopyFields(opening, old, &TOchi::FFixHeight, &TOchi::FObsOchi, &TOchi::FIDAccLegatDeTermopan);
}

void TTreeRebuild::Glaze(TOchi& opening, const TOchi& old) {
    SchimbaSimpluTermopan(opening, old.FTermopan);
    CopyFields(opening, old, &TOchi::FActiv, &TOchi::FDeschidereInterior);
    CopiazaSprosuri(opening, old);
}

void TTreeRebuild::PlaceSash(TOchi& opening, const TOchi& old) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    // Worked out afresh, as divisions made since may have changed the contour. An opening without
    // an inner contour has no room for a sash, which ends the whole rebuild.
    Reface_FormaNC_Int(opening);
    if (!opening.FFormaNC_Int)
        throw Exception(window.FOVEng.RS().rsCcvNuPoateFiPusa);
    // The sash gets a copy that it will own, while the opening keeps its contour.
    std::unique_ptr<TFormaNereg> shape = CopieForma(*opening.FFormaNC_Int);
    // The order matters: the inner points are calculated from sides that already have their
    // profiles.
    GiveSashProfiles(*shape, *old.Rama());
    shape->CalculeazaPuncteInterioare();
    // Points to a side within the copied shape. It stays valid when the shape is handed over
    // below, because only the ownership moves.
    TLatura* hinges = DeterminaLaturaBalamale(*shape, old.FModDeschidere);

    // The old sets are passed as bare pointers and still belong to the old opening.
    TNewSash sash{.TipDeschidere = old.FModDeschidere,
                  .DeschidereInt = old.FDeschidereInterior,
                  .Activ = old.FActiv,
                  .GrupaFeronerie = old.FGrupaFeronerie,
                  .Feronerie = old.FFeronerie,
                  .SetVechi = {old.FcdsSetFer.get(), old.FcdsSetFerOrig.get(),
                               old.FAuFostSchimbariManualeInCdsSetFer, CuloareFeronerieAleasa(old)},
                  .InaltimeManerDinSetVechi = InaltimeManerCerutaDinSet(*old.Rama())};
    AdaptSash(sash, *shape, old);
    // IntroduceRamaNereg is given the window but no opening, so the selection has to name the
    // place.
    SetOchiSel(window, opening.FNrOchi);
    {
        // The switch holds for this one insertion and gets its former value back even if an
        // exception leaves the block.
        const QScopedValueRollback later(window.FOVEng.VarDefO().swIntroduceRamaFaraSetFero, true);
        IntroduceRamaNereg(window, sash, std::move(shape),
                           DeterminaLaturaBalamale(*opening.FormaNereg(), old.FModDeschidere),
                           hinges);
    }
    // The insertion is judged by its result: without a sash on the opening it has failed.
    if (!opening.Rama())
        throw Exception(window.FOVEng.RS().rsCcvNuPoateFiPusa);
    TakeIdentifiers(opening.Rama()->FProfilLacrimar, old.Rama()->FProfilLacrimar);
    CompleteSash(opening, old);
    // Comes last, since the opening inside exists only with the sash. Sashes found in there go to
    // the list for Run.
    Repeat(*opening.Rama()->Ochi(), *old.Rama()->Ochi());
}
