// What a script function is told of the context, as `Val`.

#include "engine/rules/links/script_values.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/panel_features.h"
#include "engine/design/features/window_features.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/parts/positions.h"
#include "engine/design/parts/side_in_window.h"
#include "engine/design/shapes/division_cutting.h"
#include "engine/design/totals/order_totals.h"
#include "engine/model/accessories.h"
#include "engine/model/frame.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/side_additions.h"
#include "engine/rules/links/link_rules.h"
#include "engine/rules/links/table_rows.h"
#include "engine/vocabulary/kinds.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/numbers/rounding.h"

namespace {

int WholeMillimetres(double length) {
    return ClampedInt(double(TrunchiazaPrecis(length)));
}

int NearestMillimetres(double length) {
    return ClampedInt(double(RotunjesteLaIntreg(length)));
}

void TellParts(TFuncScriptVal& val, const TLinkContext& c) {
    val.FPozitie = c.IPozitie;
    val.FCom = c.IComanda;
    val.SetFerUsa(c.IFereastra);
    val.SetPanou(c.IPanou);
    val.SetAccesorii(c.IAccesorii);
    val.FLatura = c.ILatura;
    val.FPProfil = &c.IProfil;
    val.FIndexBnd = c.IIndexBnd;
    val.FPrSupLat = c.IPrSupLat;
    if (TLatura* side = c.ILatura)
        val.ProcListaOtelLatura = [side] { return CoduriOtel(*side); };
    val.FLegT1 = c.ILegT1;
}

void TellFrameProfile(TFuncScriptVal& val, const TProfil& profile) {
    val.FramePrHeight = profile.C_Total;
    val.FramePrWidth = profile.C_Latime;
    val.FrameCode = profile.Cod;
    val.FrameType = int(TipProfilSimpluConsDeb(profile));
}

void TellFrenchMullion(TFuncScriptVal& val, const TOchi& opening) {
    const TProfil* mullion = ProfilStulp(opening);
    val.HasFalseMullion = mullion != nullptr;
    val.FalseMullionCode = mullion ? mullion->Cod : QString();
}

void TellSash(TFuncScriptVal& val, TOchi& holder) {
    val.OpeningType = holder.OpeningType();
    val.OpeningSet = holder.OpeningSet();
    val.ActiveOpeningSet = holder.OchiActivOricare()->OpeningSet();
    val.HasActiveOpening = holder.FActiv;
    TellFrenchMullion(val, holder);
    const TRowKeeper setRow(cdsSetFerOchiActiv(holder));
    val.ActiveEspagCode = TextIn(LocateCremonSauBroasca(*holder.Rama()), "Cod");
    val.InactiveEspagCode = TextIn(LocateMecanismStulp(*holder.Rama()), "Cod");
    val.ProcListaOtelCcv = [&holder](auto side) { return CoduriOtelCcv(holder, side); };
    val.ProcListaOtelToc = [&holder](auto side) { return CoduriOtelToc(holder, side); };
}

void TellBaseProfile(TFuncScriptVal& val, const TLinkContext& c, const TOchi& opening) {
    const TFormaNereg* shape = opening.FormaNereg();
    const TLatura* side = c.ILatura;
    if (!side && !c.IImpartLat && shape)
        side = shape->LaturaDupaPozitie(c.IPozitie);
    if (!side && !c.IImpartLat)
        return;
    const TProfil& profile = side ? side->FProfil : c.IImpartLat->Profil;
    val.BasePrCode = profile.Cod;
    val.BasePrType = int(TipProfilSimpluConsDeb(profile));
    val.BasePrWidth = profile.C_Latime;
    val.BasePrHeight = profile.C_Total;
    val.BasePrTotalInternalHeight = profile.C_Int + profile.C_BuzaBaza;
    val.FIDUnicProfilBaza = profile.IDUnicProfil;
}

/// That of the outer frame, or of the opening around the sash, on the context's side.
const TProfil& FrameProfileOf(const TLinkContext& c, const TOchi& opening, const TOchi* holder) {
    if (holder)
        return c.ILatura && c.ILatura->FLTocPeCareSta ? c.ILatura->FLTocPeCareSta->FProfil
                                                      : holder->ProfilLatura(c.IPozitie);
    return opening.FParinteRama && c.ILatura ? c.ILatura->FProfil : ProfilGol();
}

void TellOpening(TFuncScriptVal& val, const TLinkContext& c, TOchi& opening) {
    val.SetOchi(&opening);
    TOchi* holder = opening.HolderOfSash();
    if (const TFormaNereg* shape = opening.FormaNereg()) {
        val.Left = WholeMillimetres(shape->LaturaSt()->LengthProfile());
        val.Right = WholeMillimetres(shape->LaturaDr()->LengthProfile());
        val.Up = WholeMillimetres(shape->LaturaSus()->LengthProfile());
        val.Down = WholeMillimetres(shape->LaturaJos()->LengthProfile());
    }
    val.DownFrameCode = (holder ? *holder : opening).ProfilJos().Cod;
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    if (const TProfil& bottom = window.Toc()->ProfilPrag(); RO_ProfilPrag(bottom.TipProfilConsDeb))
        val.ThresholdCode = bottom.Cod;

    const TOchi& activeLeaf = *opening.OchiActivOricare();
    val.WindowHardwareColor = window.FCuloareFeronerieImplicita;
    val.HardwareColor = CuloareFeronerieAleasa(activeLeaf);
    val.HardwareFixedColor = activeLeaf.FCuloareFixaFeronerie;
    TellFrenchMullion(val, opening);
    if (holder || opening.Rama())
        TellSash(val, holder ? *holder : opening);
    TellBaseProfile(val, c, opening);
    TellFrameProfile(val, FrameProfileOf(c, opening, holder));
}

void TellItem(TFuncScriptVal& val, const TLinkContext& c) {
    const TObjComanda* item = c.FerUsaSauPanouCurent();
    if (!item)
        return;
    val.PrSeries = item->FSerieProfile;
    val.PrSubSeries = item->FSubSerieProfile;
    if (const TFereastraUsa* window = c.IFereastra) {
        val.OutsideOpening = OpensOutward(*window);
        val.ProfilesInFrameAreTurned = ProfileInversateIntExt(*window);
        val.WindowQty = window->NrBucatiTotal();
        val.WindowType = TipEN(*window);
    } else {
        val.OutsideOpening = AreDeschidereExtInToc(*item) ||
                             AreFerUsaCreataCaFiindCuDeschidereExteriorSiNuAreCcv(*c.IPanou);
        val.Left = val.Right = WholeMillimetres(item->Height());
        val.Up = val.Down = WholeMillimetres(item->Width());
    }
    val.PanelQty = c.IPanou ? c.IPanou->FNrBucati : 0;
    if (const TComandaCFU* order = item->ParinteComanda()) {
        val.OfferWindowsQty = NrTotalFerestreUsi(*order, mnfuToate);
        val.OrderPrSeries = order->FSerieProfile;
        val.OrderPrSubSeries = order->FSubSerieProfile;
    }
}

void TellProfileOrItemColours(TFuncScriptVal& val, const TLinkContext& c) {
    if (const TProfil& profile = c.IProfil; !profile.Cod.isEmpty()) {
        if (val.PrSeries.isEmpty())
            val.PrSeries = profile.Serie;
        TellTypeAndColourCodes(val, profile);
        TellColourNames(val, profile.GetCulori());
        val.PrBaseColorCategory = profile.CulBaza.CategorieCuloare;
        val.PrExtPlatingColor = profile.CulPlcExt.Culoare;
    } else if (const TObjComanda* item = c.FerUsaSauPanouCurent()) {
        TellColourNames(val, item->FCuloare);
        val.PrExtPlatingColor = item->FCuloarePlc;
    }
    if (c.IPAcc)
        val.PrBaseColor = c.IPAcc->Culoare;
}

void TellAddedBar(TFuncScriptVal& val, const TLinkContext& c) {
    const TProfilSupLatura& bar = *c.IPrSupLat;
    const TLatura* side = c.ILatura;
    for (const TObjComanda* owner : std::array<const TObjComanda*, 2>{c.IFereastra, c.IPanou})
        if (!side && owner)
            side = LaturaPrSupLat(*owner, bar);
    if (side && side->FProfileSupLatura) {
        const TProfileSupLatura& list = *side->FProfileSupLatura;
        val.PrAngle1 = Unghi1Pr(list, list.IndexProfil(&bar), true);
        val.PrAngle2 = Unghi2Pr(list, list.IndexProfil(&bar), true);
    }
    val.PrWeld1 = bar.FSuduraSt;
    val.PrWeld2 = bar.FSuduraDr;
    val.FIDUnicProfilBaza = bar.FProfil.IDUnicProfil;
}

void TellCuts(TFuncScriptVal& val, const TLinkContext& c) {
    if (c.IPrSupLat) {
        TellAddedBar(val, c);
    } else if (const TLatura* side = c.ILatura) {
        val.PrArchHeight = side->FDirBolta * side->FHBolta;
        val.PrAngle1 = UnghiDebitareSt(*side, true);
        val.PrAngle2 = UnghiDebitareDr(*side, true);
        val.PrWeld1 = !side->FProfil.PrindereMecSt;
        val.PrWeld2 = !side->FProfil.PrindereMecDr;
        val.FIDUnicProfilBaza = side->FProfil.IDUnicProfil;
    } else if (const TImpartLat* line = c.IImpartLat) {
        const TUnghiuriDebBandou angles = UnghiuriDebitare(*line);
        val.PrArchHeight = line->DirBolta * line->HBolta;
        val.PrAngle1 = angles.Unghi1;
        val.PrAngle2 = angles.Unghi2;
        val.PrWeld1 = val.PrWeld2 = false;
        val.FIDUnicProfilBaza = line->Profil.IDUnicProfil;
    }
}

/// Left, right, top, bottom.
std::tuple<int, int, int, int> RebateLengthsOf(const TOchi* leaf) {
    const auto length = [&](TPozitieProfilSDSJ side) {
        return leaf ? WholeMillimetres(FaltLength(*leaf, side)) : 0;
    };
    return {length(ppSt), length(ppDr), length(ppSus), length(ppJos)};
}

void TellHandle(TFuncScriptVal& val, const TOchi& activeLeaf) {
    const TRama* sash = activeLeaf.Rama();
    if (!sash)
        return;
    const TRowKeeper setRow(cdsSetFerOchiActiv(activeLeaf));
    val.ActiveHandleHeight = NearestMillimetres(InaltimeManer(*sash, cmFaltCcv));
    val.ActiveRequiredHandleHeight = InaltimeManerCerutaDinSet(*sash);
    if (const TLatura* side = LaturaManerChiarSiFaraManer(*sash))
        val.HandleSideLength = NearestMillimetres(side->LengthC_Buza());
}

} // namespace

bool OpensOutward(const TFereastraUsa& window) {
    return AreDeschidereExtInToc(window) || CreataCaFiindCuDeschidereExteriorSiNuAreCcv(window);
}

void TellTypeAndColourCodes(TScriptValues& val, const TProfil& profile) {
    val.PrType = int(TipProfilSimpluConsDeb(profile));
    val.PrBaseColorCode = profile.CulBaza.CodCuloare;
    val.PrIntAplColorCode = profile.CulAplInt.CodCuloare;
    val.PrExtAplColorCode = profile.CulAplExt.CodCuloare;
    val.PrRabbetAplColorCode = profile.CulAplFlt.CodCuloare;
}

void TellColourNames(TScriptValues& val, const TCuloareSimplu& colour) {
    val.PrBaseColor = colour.Baza;
    val.PrIntAplColor = colour.AplInt;
    val.PrExtAplColor = colour.AplExt;
    val.PrRabbetAplColor = colour.AplFlt;
}

void TLegaturi::IncarcaValoriScript() {
    const TLinkContext& c = Context;
    TFuncScriptVal& val = IFuncScriptVal;
    Context.ValuesDue = TScriptValuesDue::None;
    val.Reset();
    val.FTab = FTab;
    TellParts(val, c);
    if (TOchi* opening = c.IOchi || !c.IFereastra ? c.IOchi : ItemAt(c.IFereastra->FOchiuri, 0))
        TellOpening(val, c, *opening);
    TellItem(val, c);
    TellProfileOrItemColours(val, c);
    TellCuts(val, c);
    val.GlassWidth = c.IWidthGeam;
    val.GlassHeight = c.IHeightGeam;
    val.PrLength = c.ILungime;
    val.PrPosition = val.CallerPosition = int(c.IPozitie);
    val.CallerQty = c.ICant;
    val.CallerPcs = c.INrBuc;
    val.WithInstallation = swCuMontaj;
    val.SalesAreas = FOVEng.SetariOV().ZoneOfertare();
}

void TLegaturi::IncarcaValoriScriptFeronerie() {
    IncarcaValoriScript();
    const TOchi* leaf = Context.IOchi;
    if (!leaf)
        return;
    TFuncScriptVal& val = IFuncScriptVal;
    const TOchi* active = leaf->OchiActivOricare();
    std::tie(val.Left, val.Right, val.Up, val.Down) = RebateLengthsOf(leaf);
    std::tie(val.LeftActive, val.RightActive, val.UpActive, val.DownActive) =
        RebateLengthsOf(active);
    std::tie(val.LeftInactive, val.RightInactive, val.UpInactive, val.DownInactive) =
        RebateLengthsOf(leaf->OchiInactivOricare());
    TellHandle(val, *active);

    const TProfil& sash =
        leaf->Rama() ? leaf->Rama()->Ochi()->ProfilLatura(Context.IPozitie) : ProfilGol();
    val.SashPrHeight = sash.C_Total;
    val.SashPrWidth = sash.C_Latime;
    val.SashCode = sash.Cod;
    TellFrameProfile(val, leaf->ProfilLatura(Context.IPozitie));
    val.OutsideOpening = !leaf->FDeschidereInterior;
    if (Context.TellChoice && *Context.TellChoice)
        (*Context.TellChoice)(val);
}

void TLegaturi::LoadDueScriptValues() {
    if (Context.ValuesDue == TScriptValuesDue::Hardware)
        IncarcaValoriScriptFeronerie();
    else if (Context.ValuesDue == TScriptValuesDue::Plain)
        IncarcaValoriScript();
}
