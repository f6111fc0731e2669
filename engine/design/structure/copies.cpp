/*
 * Makes deep copies of windows, panels and outlines, where the new parts point to each other and
 * not into the source. A window is copied in layers: plain fields, the tree of frames and
 * openings, additional profiles, geometry calculated from that tree, and lastly accessories. A
 * panel copies its windows by the same path, then adds couplings, accessories, places and outline.
 * Throughout, one setting decides whether the unique element codes go along or are cleared, which
 * sets a faithful duplicate apart from a new item.
 */
#include "engine/design/structure/copies.h"

#include "engine/design/hardware-sets/handle.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/openings/contours.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/division.h"
#include "engine/design/structure/structure.h"
#include "engine/hardware/set_table.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/old_additions.h"

namespace {

// The bars are built for the new opening and get their own clone of the contour, or null where the
// source has none, so that the two never share one.
void CopyGlazingBars(TOchi& opening, const TSprosuri& source) {
    using S = TSprosuri;
    const TFormaNereg* light = source.FormaC_Total();
    opening.FSprosuri =
        std::make_unique<S>(opening, source.Articol(), light ? CopieForma(*light) : nullptr);
    CopyFields(*opening.FSprosuri, source, &S::FItem, &S::FC_Total, &S::FCuloare, &S::FCuloareInt,
               &S::FCuloareExt, &S::FMarginiT, &S::FMargini);
}

// Takes plain values and the two hardware sets only. Parents, children, shape, inner frame and
// bars are left out because TTreeCopier builds them anew; a field added to TOchi has to be listed
// here or it won't reach the copy.
void CopyOpeningFields(TOchi& copy, const TOchi& source) {
    using O = TOchi;
    CopyFields(copy, source, &O::FNrOchi, &O::FObsOchi, &O::FLeft, &O::FTop, &O::FWidth,
               &O::FHeight, &O::FFixHeight, &O::FImpartire, &O::FDimImpartire, &O::FProfilTeuri,
               &O::FProfilSus, &O::FProfilDr, &O::FProfilJos, &O::FProfilSt);
    CopyFields(copy, source, &O::FTermopan, &O::FTipSipciSiGarnituri, &O::FIDAccLegatDeTermopan,
               &O::FDifC_Geam, &O::FDifC_GeamAccSus, &O::FGrosimeTermopanDinConsum,
               &O::FCodBaghetaDinConsum, &O::FDenBaghetaDinConsum, &O::FCodPrSupBaghetaDinConsum,
               &O::FDenPrSupBaghetaDinConsum, &O::FCodGarnituraGeamDinConsum);
    CopyFields(
        copy, source, &O::FModDeschidere, &O::FDeschidereInterior, &O::FActiv, &O::FGrupaFeronerie,
        &O::FFeronerie, &O::FCuloareFixaFeronerie, &O::FCuloareFeronerieAleasa, &O::FFerAreManer,
        &O::FAuFostSchimbariManualeInCdsSetFer, &O::FMesajeIntroducereSetFeronerie,
        &O::FMsgBlockSave_IntroducereSetFeronerie, &O::FMsgBlockReports_IntroducereSetFeronerie,
        &O::FMsgReports_IntroducereSetFeronerie);
    // These sets are held by pointer, so each is cloned and not listed with the fields above.
    copy.FcdsSetFer = CopyOfHardwareSet(source.FcdsSetFer.get());
    copy.FcdsSetFerOrig = CopyOfHardwareSet(source.FcdsSetFerOrig.get());
}

/// Copies a window's tree, and lists each part at the place that its source has.
class TTreeCopier {
public:
    TTreeCopier(TFereastraUsa& copy, const TFereastraUsa& source) : FCopy(copy), FSource(source) {}

    // Both lists get their full length first, because the recursion fills slots by the source's
    // index and not in the order it visits the parts. They are handed to the copy once the tree is
    // complete.
    void Run() {
        FOpenings.resize(FSource.FOchiuri.size());
        FFrames.resize(FSource.FRame.size());
        if (FSource.FToc)
            FCopy.FToc = CopiazaRama(*FSource.FToc, nullptr);
        FCopy.FOchiuri = std::move(FOpenings);
        FCopy.FRame = std::move(FFrames);
    }

private:
    // Frames and openings call each other: a frame copies its root opening, which copies its
    // children and any frame set in it. `holder` is null for the outer frame. Each frame must have
    // a root opening, since it's dereferenced unchecked.
    std::unique_ptr<TRama> CopiazaRama(const TRama& source, TOchi* holder) {
        auto frame = std::make_unique<TRama>(FCopy);
        // An index of -1 would become a huge number here, and at() would then throw instead of
        // writing outside the list.
        FFrames.at(size_t(FSource.IndexRama(&source))) = frame.get();
        frame->FParinteOchi = holder;
        CopyFields(*frame, source, &TRama::FNrRama, &TRama::FProfilLacrimar, &TRama::FPlanCcv,
                   &TRama::FAreFaltSubStulp, &TRama::FMullionTooCloseToTheHandle);
        frame->FOchi = CopiazaOchi(*source.FOchi, nullptr, frame.get());
        return frame;
    }

    // One of `parent` and `rootOf` is null in each call: a root opening knows its frame, a child
    // knows the opening that it divides.
    std::unique_ptr<TOchi> CopiazaOchi(const TOchi& source, TOchi* parent, TRama* rootOf) {
        auto opening = std::make_unique<TOchi>(FCopy);
        // A source opening at index 3 lands in slot 3, so indexes into the source's list hold for
        // the copy too.
        FOpenings.at(size_t(FSource.IndexOchi(&source))) = opening.get();
        opening->FParinteOchi = parent;
        opening->FParinteRama = rootOf;
        CopyOpeningFields(*opening, source);
        if (source.FFormaNereg)
            opening->FFormaNereg = CopiazaFormaNereg(*source.FFormaNereg, opening.get());
        for (const TOchi* child : source.Ochiuri())
            opening->FOchiuri.push_back(CopiazaOchi(*child, opening.get(), nullptr));
        if (source.FRama)
            opening->FRama = CopiazaRama(*source.FRama, opening.get());
        if (source.FSprosuri)
            CopyGlazingBars(*opening, *source.FSprosuri);
        return opening;
    }

    TFereastraUsa& FCopy;
    const TFereastraUsa& FSource;
    std::vector<TOchi*> FOpenings;
    std::vector<TRama*> FFrames;
};

/// What windows and panels have in common.
void CopyItemFields(TObjComanda& copy, const TObjComanda& source, bool keepsCodes) {
    using I = TObjComanda;
    CopyFields(copy, source, &I::FDateCreare, &I::FNrBucati, &I::FAmplasare, &I::FSerieProfile,
               &I::FSubSerieProfile, &I::FCuloare, &I::FCuloarePlc, &I::FCuloarePlcObs,
               &I::FAdausuri, &I::FAdausuriMontaj, &I::FVariabileAdausuri, &I::FDataCalcConsum,
               &I::FCodObj, &I::FCodFormaPredef, &I::FCodFormaPredefBlocata, &I::FObservatii,
               &I::FPretTamplarieFixat, &I::FPretMontajFixat, &I::FUltimulIDUnicProfil);
    copy.FTipMontaj = source.TipMontaj();
    // Being included in the order goes with the codes, so a copy with new codes keeps its initial
    // value.
    if (keepsCodes)
        copy.FInclusInComanda = source.FInclusInComanda;
}

// The total sizes aren't among these; CopiazaFereastraUsa sets them after the additional profiles.
void CopyWindowFields(TFereastraUsa& copy, const TFereastraUsa& source) {
    using W = TFereastraUsa;
    CopyFields(copy, source, &W::FTip, &W::FNrUltimeiRame, &W::FNrUltimuluiOchi,
               &W::FUltimulIDGrupaBandou, &W::FLeft, &W::FTop, &W::FWidth, &W::FHeight);
    CopyFields(copy, source, &W::FDenCuloare, &W::FDenCuloarePlc, &W::FCuloareBaza, &W::FCuloareInt,
               &W::FCuloareExt, &W::FDenTipSG, &W::FDenTipGarnituriBataie,
               &W::FDenTipGarnituriBataieInt, &W::FDenTipGarnituriBataieExt,
               &W::FDenTipGarnituriBataieFlt);
    CopyFields(copy, source, &W::FTipSGTocImplicita, &W::FTipSGCcvImplicita, &W::FTermopanImplicit,
               &W::FGrupaFeronerieImplicita, &W::FCuloareFeronerieImplicita, &W::FCodTipScurgere,
               &W::FTipScurgere, &W::FTipFereastra, &W::FOptiuniSel);
    CopyFields(copy, source, &W::FPermiteImbTehnoHFL, &W::FTipInversareTocIntExt, &W::FTipImbColt,
               &W::FTipImbColtDorita, &W::FBoltaCuplataCuProfileleAlaturate,
               &W::FCreataCaFiindCuDeschidereExterior, &W::FEgalizareToateOriz,
               &W::FEgalizareToateVert);
    CopyFields(copy, source, &W::FExportatGeamOpti, &W::FswVerificatIy, &W::FMesajRezistentaStatica,
               &W::FPunctSectiune, &W::FSetariTabelPret, &W::FTransmitantaSuprafataUf_DinScript);
}

void CopyAdditionalProfiles(TObjComanda& copy, const TObjComanda& source, bool keepsCodes) {
    if (source.FN())
        CopiazaProfileSupLatura(copy.PrSup(), *source.FN(), false);
    // Copied profiles may bring their codes along, so clearing comes after the copying.
    if (!keepsCodes)
        copy.PrSup().ReseteazaCodUnicElement();
}

// Calculates what the tree copier leaves out. It needs the finished tree with both lists filled,
// and the contours come before the handle positions.
void RebuildDerivedGeometry(TFereastraUsa& window) {
    Seteaza_TLatura_LBaza_si_LTocPeCareSta(window);
    CalculeazaPuncteInterioareFormeNereg(window);
    // By index, since an opening whose mullion doesn't fit leaves its children out of the list.
    for (size_t i = 0; i < window.FOchiuri.size(); ++i)
        RecalculeazaIntersectiiBandouri(*window.FOchiuri[i]);
    for (TRama* frame : window.FRame) // the other openings have got their contours with that
        Reface_FormaNCote(*frame->Ochi());
    Seteaza_PozLaturaManer_LaToateCercevelele(window);
    window.ForgetReadingOrder();
}

// The accessory is taken by value, so clearing its code and cache leaves the source's list alone.
void AddCopyOfAccessory(TAccesorii& list, TAccesoriu accessory, bool keepsCodes) {
    if (!keepsCodes)
        accessory.CodUnicElement = 0;
    // The cached values came along with the copy and are dropped even when the code is kept.
    accessory.ResetCache();
    list.AddSimple(std::move(accessory));
}

void CopyAccessories(TFereastraUsa& copy, const TFereastraUsa& source,
                     const TCopyOptions& options) {
    // A window on its own holds its accessories. In a panel they're in the panel's list, marked
    // with the window's position: a window at position 2 takes just the entries with 2, and only
    // if the options ask for it.
    if (!source.InPanou()) {
        for (const TAccesoriu& accessory : source.Accesorii().FAccesorii)
            AddCopyOfAccessory(copy.Accesorii(), accessory, options.PastreazaCoduriUnice);
    } else if (options.AdaugaAccesoriiDinComanda) {
        for (const TAccesoriu& accessory : source.FParintePanou->Accesorii().FAccesorii)
            if (accessory.PozitieFerUsa == source.FPozitie)
                AddCopyOfAccessory(copy.Accesorii(), accessory, options.PastreazaCoduriUnice);
    }
}

std::unique_ptr<TProfilLegatura> CopyOfCoupling(TPanou& panel, const TProfilLegatura& source,
                                                bool keepsCodes) {
    using L = TProfilLegatura;
    auto copy = std::make_unique<L>(panel);
    CopyFields(*copy, source, &L::FProfil, &L::FPozitie, &L::FLungime, &L::FGrosime,
               &L::FLivrarePeFer, &L::FIndexFerPtLivrare);
    // The code sits inside the copied profile, so it can only be cleared after CopyFields.
    if (!keepsCodes)
        copy->FProfil.CodUnicElement = 0;
    return copy;
}

} // namespace

std::unique_ptr<TFormaNereg> CopiazaFormaNereg(const TFormaNereg& source, TOchi* parinteOchi) {
    // The constructor already makes the first side from this start point. That is why the loop
    // fills this side in and adds only the others; adding it too would double it.
    auto shape =
        std::make_unique<TFormaNereg>(source.FOVEng, source.Latura()->Start(), parinteOchi);
    for (const TLatura* side : source.Laturi()) {
        TLatura* copy =
            side == source.Latura() ? shape->Latura() : shape->AdaugaLatura(side->Start());
        CopyFields(*copy, *side, &TLatura::FProfil, &TLatura::FUnghi);
    }
    // These point to sides of the source, so they can't be copied as they are. Each goes through
    // its number: a role held by the source's third side goes to the copy's third side. All sides
    // must exist by now.
    for (const auto role : {&TFormaNereg::FLaturaBalamaleOchiCuCcv,
                            &TFormaNereg::FLaturaBalamaleCcv, &TFormaNereg::FLaturaImp})
        (*shape).*role = shape->LaturaDupaNr(source.NrLatura(source.*role));

    for (const TImpartLat& line : source.FDimImpartLat)
        shape->FDimImpartLat.push_back(shape->CopiazaImpartLat(line));
    shape->CopiazaDimImpartLatGrupa(source);
    CopyFields(*shape, source, &TFormaNereg::FTipImpNereg, &TFormaNereg::FImpartireInainteDeVer6);

    // Inner points are calculated from the copied sides and profiles, not taken from the source.
    // Those of the sash need its hinge side, which was set above.
    shape->CalculeazaPuncteInterioare();
    if (shape->FLaturaBalamaleCcv) {
        shape->CalculeazaPuncteInterioareCcv_DeLaCotaInt(*shape);
        CalculeazaPuncteOsciloBatant(*shape);
    }
    return shape;
}

// The copy gets no position, panel or order here; that is left to whoever takes it in. The unique
// code is copied only on request.
std::unique_ptr<TFereastraUsa> CopiazaFereastraUsa(const TFereastraUsa& source,
                                                   const TCopyOptions& options) {
    const bool keepsCodes = options.PastreazaCoduriUnice;
    auto copy = std::make_unique<TFereastraUsa>(source.FOVEng);
    CopyItemFields(*copy, source, keepsCodes);
    CopyWindowFields(*copy, source);
    copy->FParinteCustomComanda = source.FParinteCustomComanda;
    if (keepsCodes)
        copy->FCodUnicElement = source.FCodUnicElement;
    // Only the selected opening and mullion go along, not the selected piece.
    if (options.CopiazaSelectia)
        CopyFields(copy->FSelection, source.FSelection, &TWindowSelection::OchiSel,
                   &TWindowSelection::BandouSelectat);
    TTreeCopier(*copy, source).Run();

    copy->FProfileSupOLD->Assign(*source.FProfileSupOLD, false);
    // Assign comes first, as it would otherwise bring back codes that were already cleared.
    if (!keepsCodes)
        copy->FProfileSupOLD->ReseteazaCodUnicElement();
    CopyAdditionalProfiles(*copy, source, keepsCodes);
    // Taken over after the profiles, so the source's totals stand whatever copying the profiles
    // did to them.
    CopyFields(*copy, source, &TFereastraUsa::FTotalWidth, &TFereastraUsa::FTotalHeight);

    RebuildDerivedGeometry(*copy);
    CopyAccessories(*copy, source, options);
    return copy;
}

std::unique_ptr<TPanou> CopiazaPanou(const TPanou& source, bool pastreazaCoduriUnice) {
    auto copy = std::make_unique<TPanou>(source.FOVEng);
    CopyItemFields(*copy, source, pastreazaCoduriUnice);
    CopyFields(*copy, source, &TPanou::FTermopanImplicit, &TPanou::FVariabileAdausuriFaraFer);
    if (pastreazaCoduriUnice)
        copy->FInclusInComandaPrLegAdausTocAcc = source.FInclusInComandaPrLegAdausTocAcc;

    // Windows go in by the source's order, as the accessories copied below keep the window
    // position they refer to.
    for (const TFereastraUsa* window : source.FerestreUsi())
        AdaugaFereastraUsa(
            *copy, CopiazaFereastraUsa(*window, {.PastreazaCoduriUnice = pastreazaCoduriUnice}));
    for (const TProfilLegatura* coupling : source.ProfileLegatura())
        copy->FProfileLegatura.push_back(CopyOfCoupling(*copy, *coupling, pastreazaCoduriUnice));
    // The whole list is copied here, including the entries that belong to single windows.
    for (const TAccesoriu& accessory : source.Accesorii().FAccesorii)
        AddCopyOfAccessory(copy->Accesorii(), accessory, pastreazaCoduriUnice);
    // Places are taken once the windows and couplings are in the copy.
    TakePlacesOfParts(*copy, source);
    if (source.FFormaNereg)
        copy->FFormaNereg = CopiazaFormaNereg(*source.FFormaNereg);
    CopyAdditionalProfiles(*copy, source, pastreazaCoduriUnice);

    copy->SetParinteComanda(source.ParinteComanda()); // last, so that the order isn't marked
    copy->RaiseFlags();
    return copy;
}

std::unique_ptr<TObjComanda> CopiazaFereastraUsaSauPanou(const TObjComanda& source,
                                                         const TCopyOptions& options) {
    // A panel gets fresh codes here whatever the options say; none of them reach it.
    if (const auto* panel = AsPanel(source))
        return CopiazaPanou(*panel, false);
    // The caller's options are const, so the selection is switched off in a copy of them.
    TCopyOptions withoutSelection = options;
    withoutSelection.CopiazaSelectia = false;
    // The cast to a reference throws std::bad_cast if the item is neither a panel nor a window.
    return CopiazaFereastraUsa(dynamic_cast<const TFereastraUsa&>(source), withoutSelection);
}
