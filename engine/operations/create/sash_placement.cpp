/*
 * Builds the prepared sash into the window and, where a French mullion stands beside it, a
 * matching leaf into the neighbouring opening. The bars are extracted from the lists or from a
 * named set, the default hardware colour is adapted, and the first leaf is inserted. The second
 * leaf is then made with the same object, by moving the window's selection and the opening mode to
 * the neighbour. Because OchiS() follows that selection, anything that concerns the first leaf
 * must be done before the move or through a reference to its opening. The final adjustment of the
 * window waits until both are in.
 */
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/hardware-choice/window_hardware.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/contours.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/parts/selection.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/design/structure/structure.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/hardware/set_table.h"
#include "engine/operations/create/sash_creation.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

namespace {

bool IsFrenchMullion(const TProfil& bar) {
    return RO_ProfilStulp(bar.TipProfil);
}

/// Along the inner edges of the selected opening.
std::unique_ptr<TFormaNereg> CreeazaFormaCcv(TOchi& opening, const TSideProfiles& profiles) {
    // A divided opening is emptied first, and its inner contour is computed anew before it is
    // copied.
    if (opening.EOchiImpartit())
        GolesteOchiulSelectat(*opening.FParinteFereastraUsa);
    Reface_FormaNC_Int(opening);
    std::unique_ptr<TFormaNereg> shape = CopieForma(*opening.FFormaNC_Int);
    // All sides first get the upper bar, so that sides of an irregular shape other than the
    // bottom, left and right keep it. The inner points come last, as they must fit the final bars.
    SchimbaProfile(*shape, profiles.Sus);
    shape->LaturaJos()->FProfil = profiles.Jos;
    shape->LaturaSt()->FProfil = profiles.St;
    shape->LaturaDr()->FProfil = profiles.Dr;
    shape->CalculeazaPuncteInterioare();
    return shape;
}

/// What the table's current profile says under that name in its column "Diverse".
QString ReversedSashOf(const TDataSet& profiles) {
    return IncarcaListaNumeValoare(TCurrentRow(profiles).Text("Diverse")).Value("CerceveaInversor");
}

/// "CODE, VARIANT", or a code in a colour category.
bool LocateReversedSash(TDataSet& profiles, const QString& name, const QString& category) {
    // Only the first comma separates: "A, B,C" looks for code "A" with variant "B,C", without the
    // blanks around them.
    const qsizetype comma = name.indexOf(',');
    return comma < 0 ? profiles.Locate("Cod_Mag;CategorieCuloare", {name.trimmed(), category})
                     : profiles.Locate("Cod_Mag;Varianta",
                                       {name.left(comma).trimmed(), name.mid(comma + 1).trimmed()});
}

} // namespace

bool TCreareCercevea::PuneCerceveaua(const TOldHardwareSet& old) {
    // An empty sash list is acceptable if a set is named, since the set may find its bars once the
    // list is filtered differently.
    if ((FcdsCercevea.IsEmpty() && FSetPrCcv.isEmpty()) ||
        (!DeschidereExteriorPermisa() && !DeschidereInteriorPermisa())) {
        const QString setting = // which the series' outward sashes may lack
            FDeschidereExteriorPermisa ? ""
                                       : " (" + FFereastraUsa.FSerieProfile + "_DescExtDoarInToc)";
        FOVEng.ShowMessage(FormateazaDenumire(FFereastraUsa) + ": " +
                           FOVEng.RS().rsCcvNuPoateFiPusa + setting);
        return false;
    }
    const bool isActive = EsteCerceveaActiva();
    const std::optional<TLeafProfiles> profiles = PregatesteProfileCcv(isActive);
    if (!profiles)
        return false;
    // Done before the insertion, while the selection still stands on the first opening, whose
    // direction decides the colour.
    FollowWithHardwareColour();

    // Copies, since these may be the tables of the opening that is emptied.
    const auto oldSet = CopyOfHardwareSet(old.cdsSetFer);
    const auto oldOriginal = CopyOfHardwareSet(old.cdsSetFerOrig);
    TRama* sash = InsertLeaf(
        *profiles, isActive,
        {oldSet.get(), oldOriginal.get(), old.AuFostSchimbariManuale, old.CuloareFeronerieAleasa});
    if (!sash)
        return false;
    // The initial -1 means that no plane was chosen, and planes count from 1.
    if (FPlanCcv > 0)
        SetPlanCcv(*sash, FPlanCcv);
    // The opening is reached through the new sash, because placing the second leaf moves the
    // selection away from it.
    if (IsHinged(FModDeschidere) && FModDeschidere != mdCF)
        PuneCerceveauaPereche(*sash->FParinteOchi, *profiles);
    AjusteazaDupaCreareaCompleta(FFereastraUsa);
    return true;
}

// Of two leaves at a French mullion, the first one placed becomes the active one: the second finds
// an active neighbour and gets false. mdCF skips this test, and so do mdCD and mdCS when the
// setting asks for it.
bool TCreareCercevea::EsteCerceveaActiva() const {
    const bool slides = FModDeschidere == mdCD || FModDeschidere == mdCS;
    if (FModDeschidere == mdCF || (slides && FOVEng.SetariOV().CreareImpl_FeroCX_DoarActiv))
        return true;
    const auto hasActiveLeaf = [](const TProfil& between, const TOchi* neighbour) {
        return IsFrenchMullion(between) && neighbour && neighbour->FActiv &&
               neighbour->EOchiCuCcv();
    };
    const TOchi& opening = OchiS();
    return !hasActiveLeaf(opening.ProfilSt(), opening.OchiStanga()) &&
           !hasActiveLeaf(opening.ProfilDr(), opening.OchiDreapta());
}

/// Unless the user has chosen one, it goes with the face on which the handle will be.
void TCreareCercevea::FollowWithHardwareColour() {
    const auto colourFor = [this](bool opensInward) {
        return CuloareFeronerieImplicita(FFereastraUsa.ProfilToc().GetCulori(), *FTab.cdsCuloriApl,
                                         *FTab.cdsCulori, opensInward);
    };
    // A colour equal to the inward default counts as not chosen. For an inward sash in a frame
    // without outward ones the same colour is simply set again.
    if (FFereastraUsa.FCuloareFeronerieImplicita == colourFor(true))
        SetCuloareFeronerieImplicita(
            FFereastraUsa,
            colourFor(!AreDeschidereExtInToc(FFereastraUsa) && swDeschidereInterior()));
}

TRama* TCreareCercevea::InsertLeaf(TLeafProfiles profiles, bool isActive,
                                   const TOldHardwareSet& old) {
    const QString code = CodDeschidere_RO(FModDeschidere);
    // The sash keeps its real mode, but an outward one looks for its hardware under the code of
    // the opposite side, since left and right swap when seen from the other face.
    const TNewSash sash{.TipDeschidere = FModDeschidere,
                        .DeschidereInt = swDeschidereInterior(),
                        .Activ = isActive,
                        .GrupaFeronerie = FFeronerie_Grupa,
                        .Feronerie = {swDeschidereInterior() ? code : DeschidereOpusaStDr_RO(code),
                                      FFeronerie_FU, FFeronerie_Marca, FFeronerie_Set},
                        .SetVechi = old};
    TOchi& opening = OchiS();
    TDataSet& joints = *FTab.cdsImbinariColt;
    // An irregular opening needs a shape of its own for the sash, with joints set on that shape;
    // otherwise four bars with their joints are enough.
    if (TFormaNereg* outline = opening.FormaNereg()) {
        std::unique_ptr<TFormaNereg> shape = CreeazaFormaCcv(opening, profiles);
        SeteazaImbinarileLaColturi(joints, *shape, false, false);
        outline->SetLaturaSelectata(DeterminaLaturaBalamale(*outline, FModDeschidere));
        // The hinge side is determined twice, because the opening's outline and the sash's shape
        // each have their own sides. This pointer stays valid when the shape is moved below, as
        // only its ownership passes on.
        TLatura* hinges = DeterminaLaturaBalamale(*shape, FModDeschidere);
        IntroduceRamaNereg(FFereastraUsa, sash, std::move(shape), outline->FLaturaSelectata,
                           hinges);
    } else {
        SeteazaImbinarileLaColturi(joints, profiles.St, profiles.Dr, profiles.Sus, profiles.Jos);
        IntroduceRama(FFereastraUsa, sash, profiles);
    }
    // The opening has no sash if the insertion failed. The null returned then makes PuneCerceveaua
    // answer false.
    if (opening.Rama() && !profiles.Lacrimar.IsEmpty())
        SetProfilLacrimar(*opening.Rama(), profiles.Lacrimar);
    return opening.Rama();
}

// The bars

std::optional<TCreareCercevea::TLeafProfiles> TCreareCercevea::PregatesteProfileCcv(bool isActive) {
    const bool wantsDripProfile = FswProfilLacrimar; // moving the list proposes it anew
    TLeafProfiles profiles;
    if (FSetPrCcv.isEmpty()) {
        // One row serves all four sides; a sash mullion, if wanted and available, then replaces
        // the bottom bar only.
        profiles.St = profiles.Dr = profiles.Sus = profiles.Jos =
            ExtrageProfilCcv(FcdsCercevea, &FcdsOtel);
        if (FswBandouJos && !FcdsBandouJos.IsEmpty())
            profiles.Jos = ExtrageProfilCcv(FcdsBandouJos, nullptr);
    } else {
        const TControlsDisabler quiet(FcdsCercevea);
        // The setting lets a set use profiles that the display filter hides. The list is therefore
        // widened for the search and narrowed again right after it, before the result is tested,
        // so that a failure also restores it.
        if (FOVEng.SetariOV().Read_cbxSetImpl_IgnoraExVizaulizare(FFereastraUsa.FSerieProfile))
            SeteazaFiltruProfil(false);
        const std::optional<TSideProfiles> ofSet = ProfilesOfSet(isActive);
        SeteazaFiltruProfil(true);
        // Searching for the bars moves the sash list, which may have changed this switch; the wish
        // noted at the start is put back.
        FswProfilLacrimar = wantsDripProfile;
        if (!ofSet)
            return std::nullopt;
        static_cast<TSideProfiles&>(profiles) = *ofSet;
    }
    // The drip profile follows the colour category of the left bar, so the bars must be complete
    // by now.
    if (wantsDripProfile && !FcdsLacrimar.IsEmpty())
        ExtrageProfilLacrimarDinTabel(FOVEng, profiles.Lacrimar, FTab.ForProfile(FcdsLacrimar),
                                      {FFereastraUsa.FSerieProfile, FCuloare},
                                      profiles.St.CulBaza.CategorieCuloare);
    return profiles;
}

// Gives either a whole set or nothing: a closed table, an unknown name or one bar that can't be
// found ends the search.
std::optional<TSideProfiles> TCreareCercevea::ProfilesOfSet(bool isActive) {
    TDataSet& sets = *FTab.cdsSeturiPrCcv;
    if (!LocateIfOpen(sets, "Denumire", {FSetPrCcv}))
        return std::nullopt;
    const auto take = [&](TProfil& bar, const QString& side, TDataSet& list) {
        // An inactive leaf has its own columns, so its left bar comes from "CodStInactiv" and that
        // of an active leaf from "CodSt". The steel column is the same for both.
        const QString code = CitesteCampString(sets, "Cod" + side + (isActive ? "" : "Inactiv"));
        if (!SeteazaProfilulImplicit(*FTab.cdsProfile, list, code))
            return false;
        // The steels depend on the row just found, so they are filled anew for each bar before one
        // is picked. A set that names no steel gets the default one.
        FTab.FillSteels(FcdsOtel, list, FCuloare, FFereastraUsa.FTip);
        const QString steel = CitesteCampString(sets, "CodArmatura" + side);
        SeteazaProfilulImplicit(*FTab.cdsProfile, FcdsOtel,
                                steel.isEmpty() ? DefaultSteel() : steel);
        bar = ExtrageProfilCcv(list, &FcdsOtel);
        return true;
    };
    // The bottom bar is sought among the sashes first and only then among the sash mullions.
    TSideProfiles bars;
    if (take(bars.St, "St", FcdsCercevea) && take(bars.Dr, "Dr", FcdsCercevea) &&
        take(bars.Sus, "Sus", FcdsCercevea) &&
        (take(bars.Jos, "Jos", FcdsCercevea) || take(bars.Jos, "Jos", FcdsBandouJos)))
        return bars;
    return std::nullopt;
}

/// Without a list of steels it gets the first of its own.
TProfil TCreareCercevea::ExtrageProfilCcv(TDataSet& list, TDataSet* steels) {
    // Declared out here because the steels pointer may refer to it until the profile has been
    // extracted.
    TZDClientDataSet ownSteels;
    if (!steels && TCurrentRow(list).IsMarked("Armaturi")) {
        SelProfil_CreazaTabelOtel(ownSteels);
        FTab.FillSteels(ownSteels, list, FCuloare, FFereastraUsa.FTip);
        steels = &ownSteels;
    }
    TProfil profile = FTab.ProfileFrom(list, steels,
                                       {FFereastraUsa.FSerieProfile, FCuloare,
                                        FFereastraUsa.FCuloarePlc, FFereastraUsa.FCuloarePlcObs});
    // Without steels the profile must not keep a reinforcement. The corner joints are cleared in
    // any case, since InsertLeaf sets them for the finished leaf.
    if (!steels)
        profile.ReseteazaArmatura();
    profile.ReseteazaImbColt();
    return profile;
}

// The second leaf

void TCreareCercevea::PuneCerceveauaPereche(TOchi& first, const TLeafProfiles& profiles) {
    // The left side wins if French mullions stand on both sides. Without one, or without an
    // opening behind it, the first leaf stays alone.
    const bool isOnLeft = IsFrenchMullion(first.ProfilSt());
    if (!isOnLeft && !IsFrenchMullion(first.ProfilDr()))
        return;
    TOchi* neighbour = isOnLeft ? first.OchiStanga() : first.OchiDreapta();
    if (!neighbour)
        return;

    // Of two tilt-and-turn leaves the second only turns, unless the hardware lets both tilt.
    const bool tilts = FModDeschidere == (isOnLeft ? mdOBD : mdOBS);
    // Read while FModDeschidere and the hardware group are still those of the first leaf. Example:
    // with the mullion on its left, a first leaf in mdOBD gives the neighbour mdOS, or the
    // opposite mode if this column is set.
    const bool bothTilt =
        LocateDefaultHardware() &&
        CitesteCampBoolean(*FTab.cdsSetariFeronerieImplicita, "AmbeleDescStulpDuble");
    const TModDeschidere opposite = DeschidereOpusa_StDr(FModDeschidere);
    // An existing leaf is replaced only if both would tilt, that is, if the first does and the
    // neighbour has the opposite mode. Other leaves stay as they are.
    const bool needsLeaf =
        !neighbour->EOchiCuCcv() || (tilts && neighbour->FModDeschidere == opposite);
    if (needsLeaf)
        PuneCerceveauaInOchi(*neighbour, tilts && !bothTilt ? (isOnLeft ? mdOS : mdOD) : opposite,
                             first, profiles);
    // The first leaf's hardware is put in again once its neighbour is settled. It is left alone
    // only when an existing leaf on the left was kept.
    if (needsLeaf || !isOnLeft)
        IntroduceSetFeronerieCuReincercareCotaManer(first);
}

void TCreareCercevea::PuneCerceveauaInOchi(TOchi& neighbour, TModDeschidere mode,
                                           const TOchi& first, TLeafProfiles profiles) {
    // Examines the hardware of the first leaf, which must therefore be in place already.
    const bool isActive = TSetModDeschidere{mdCBD, mdCBS, mdCRD, mdCRS}.Contains(mode) &&
                          !cdsSetFer_AreArticoleInactive(first);
    // From here on OchiS() means the neighbour, for the hardware lookup, the mullion's bar and the
    // insertion alike.
    SetOchiSel(FFereastraUsa, neighbour.FNrOchi);
    // Assigned directly, since SetModDeschidere would choose another profile set. The name and the
    // table's filter stay those of the first leaf, and the new mode remains after the return.
    FModDeschidere = mode;
    if (!FSetPrCcv.isEmpty()) {
        // The bars of the first leaf came from the active or inactive columns as it required, so
        // those of the set are read anew from the inactive ones. If they can't be found, the
        // neighbour gets no leaf.
        const std::optional<TLeafProfiles> ofInactiveLeaf = PregatesteProfileCcv(false);
        if (!ofInactiveLeaf)
            return;
        profiles = *ofInactiveLeaf;
    }
    // The group stays, but brand and set are looked up again for the new mode and opening.
    GrupaFeronerieChange(FFeronerie_Grupa);
    AplicaCerceveaInversor(profiles);
    InsertLeaf(std::move(profiles), isActive, {});
}

/// Some French mullions are part of the second leaf: its bar on that side is a special one.
void TCreareCercevea::AplicaCerceveaInversor(TSideProfiles& profiles) {
    // Seen from the second leaf, so a mullion on its right changes its right bar.
    const bool isOnRight = IsFrenchMullion(OchiS().ProfilDr());
    const TProfil& mullion = isOnRight ? OchiS().ProfilDr() : OchiS().ProfilSt();
    if (!IsFrenchMullion(mullion))
        return;
    // A list of its own, because the search moves it twice while the sash list must stay on the
    // row whose name and colour category are read.
    TZDClientDataSet all;
    FTab.OpenList(all, "Cod_Mag;Varianta");
    const QString name = ReversedSashOf(FcdsCercevea);
    // Both the sash and the mullion must name a reversed sash, but the sash's name is the one
    // used. The order matters: the mullion's entry is read while the list stands on it, and only
    // then does the list move on to the special bar. If a step fails, the ordinary bar stays.
    if (!name.isEmpty() && all.Locate("Cod_Mag;Varianta", {mullion.Cod, mullion.Varianta}) &&
        !ReversedSashOf(all).isEmpty() &&
        LocateReversedSash(all, name, TCurrentRow(FcdsCercevea).Text("CategorieCuloare")))
        (isOnRight ? profiles.Dr : profiles.St) = ExtrageProfilCcv(all, nullptr);
}
