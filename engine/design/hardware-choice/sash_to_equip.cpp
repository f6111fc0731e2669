/*
 * Describes one sash to the code that picks its hardware: its sizes and glass weight, the sides
 * that catalogue words refer to, and the values that conditions can ask for. The sizes and the
 * weight are worked out at construction. ValuesFor builds the complete values for a leaf and a
 * side, TellArticle overwrites those that depend on an article's place, and Holds hands them to
 * the rules. Handle heights and espagnolette codes are read at the time of the call, so they must
 * be set before conditions that use them are judged.
 */
#include "engine/design/hardware-choice/sash_to_equip.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/rules.h"
#include "engine/design/features/window_features.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "engine/vocabulary/hardware_types.h"
#include "engine/vocabulary/kinds.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"

namespace {

TLaturiFeronerie SidesOfMode(TModDeschidere mode) {
    // The handle's side comes first and the hinges' second; SideOf and ReferenceOf pass the pair
    // on in this order.
    return {PozitieLaturaManerDupaModDeschidere(mode), PozitieLaturaBalamale(mode)};
}

void TellSizes(TScriptValues& values, const TDimFaltPereche& sizes) {
    // Left, right, top, bottom: the order must match that of the three ties below, or lengths
    // would end up under the wrong names.
    const auto sides = [](const TDimFalt& of) { return std::tuple(of.St, of.Dr, of.Sus, of.Jos); };
    std::tie(values.Left, values.Right, values.Up, values.Down) = sides(sizes.Propriu);
    std::tie(values.LeftActive, values.RightActive, values.UpActive, values.DownActive) =
        sides(sizes.Activ);
    std::tie(values.LeftInactive, values.RightInactive, values.UpInactive, values.DownInactive) =
        sides(sizes.Inactiv);
}

// The values whose names begin with Pr describe the frame's profile here, not the sash's.
void TellFrameProfile(TScriptValues& values, const TProfil& profile) {
    values.FrameCode = profile.Cod;
    values.FramePrHeight = profile.C_Total;
    values.FramePrWidth = profile.C_Latime;
    // Both names get the same type, so conditions may use either one.
    values.FrameType = values.PrType = int(TipProfilSimpluConsDeb(profile));
    values.PrBaseColor = profile.CulBaza.Culoare;
    values.PrBaseColorCode = profile.CulBaza.CodCuloare;
    values.PrBaseColorCategory = profile.CulBaza.CategorieCuloare;
    values.PrIntAplColor = profile.CulAplInt.Culoare;
    values.PrIntAplColorCode = profile.CulAplInt.CodCuloare;
    values.PrExtAplColor = profile.CulAplExt.Culoare;
    values.PrExtAplColorCode = profile.CulAplExt.CodCuloare;
    values.PrRabbetAplColor = profile.CulAplFlt.Culoare;
    values.PrRabbetAplColorCode = profile.CulAplFlt.CodCuloare;
    values.PrExtPlatingColor = profile.CulPlcExt.Culoare;
}

void TellLeaf(TScriptValues& values, TOchi& leaf, TPozitieProfilSDSJ side) {
    // Without a side the top profile stands in, yet PrPosition below still reports that no side
    // was given.
    const TPozitieProfilSDSJ sideOrTop = side == ppNu ? ppSus : side;
    TellFrameProfile(values, leaf.ProfilLatura(sideOrTop));
    // An opening without a sash leaves the three sash values at their defaults.
    if (leaf.FRama) {
        const TProfil& sash = leaf.FRama->FOchi->ProfilLatura(sideOrTop);
        values.SashCode = sash.Cod;
        values.SashPrHeight = sash.C_Total;
        values.SashPrWidth = sash.C_Latime;
    }
    values.DownFrameCode = leaf.ProfilJos().Cod;
    // The bottom profile's code is told in any case; it is repeated as the threshold's only if the
    // profile is one.
    if (RO_ProfilPrag(leaf.ProfilJos().TipProfilConsDeb))
        values.ThresholdCode = values.DownFrameCode;
    if (const TProfil* frenchMullion = ProfilStulp(leaf)) {
        values.HasFalseMullion = true;
        values.FalseMullionCode = frenchMullion->Cod;
    }
    values.PrPosition = int(side);
    // The direction is a factor, so the height carries a sign: 80 with a direction of -1 becomes
    // -80.
    if (const TLatura* found = leaf.Side(side))
        values.PrArchHeight = found->FHBolta * found->FDirBolta;
    // The steel codes are worked out when a condition calls for them. Both functions refer to the
    // leaf itself, so the values mustn't be used after it is gone.
    values.ProcListaOtelCcv = [&leaf](TPozitieProfilSDSJ at) { return CoduriOtelCcv(leaf, at); };
    values.ProcListaOtelToc = [&leaf](TPozitieProfilSDSJ at) { return CoduriOtelToc(leaf, at); };
}

void TellWindow(TScriptValues& values, const TFereastraUsa& window) {
    values.PrSeries = window.FSerieProfile;
    values.PrSubSeries = window.FSubSerieProfile;
    values.WindowType = TipEN(window);
    values.WindowQty = window.NrBucatiTotal();
    values.WindowHardwareColor = window.FCuloareFeronerieImplicita;
    values.ProfilesInFrameAreTurned = ProfileInversateIntExt(window);
    // A window outside an order leaves the order's series at their defaults.
    if (const TComandaCFU* order = window.ParinteComanda()) {
        values.OrderPrSeries = order->FSerieProfile;
        values.OrderPrSubSeries = order->FSubSerieProfile;
    }
}

} // namespace

TSashToEquip::TSashToEquip(TOchi& opening, const QString& drainageCapsCode)
    : Opening(opening), RS(opening.FOVEng.RS()), Glass(GreutateTermopane(opening)),
      Largest(CalculeazaDimFaltMax(opening)), Sizes(CalculeazaDimFalt(opening)),
      FDrainageCapsCode(drainageCapsCode) {}

int TSashToEquip::HandleSideLength() const {
    // A handle that isn't on the right counts as left, also when the opening mode places it on
    // neither side.
    const bool isRight = PozitieLaturaManerDupaModDeschidere(Opening.FModDeschidere) == ppDr;
    return isRight ? Sizes.Propriu.Dr : Sizes.Propriu.St;
}

TOchi& TSashToEquip::LeafOf(bool inactive) const {
    TOchi* leaf = inactive ? Opening.OchiInactivOricare() : Opening.OchiActivOricare();
    // Where there is no such leaf the opening itself is answered, so callers needn't test for it.
    return leaf ? *leaf : Opening;
}

TModDeschidere TSashToEquip::ModeOf(bool inactiveLeaf) const {
    // The inactive leaf opens the opposite way, with left and right exchanged; its handle and
    // hinge sides follow from that.
    return inactiveLeaf ? DeschidereOpusa_StDr(Opening.FModDeschidere) : Opening.FModDeschidere;
}

TPozitieProfilSDSJ TSashToEquip::SideOf(const QString& word, bool inactiveLeaf) const {
    // The mode is used twice, for the word itself and for the pair of sides, and both must belong
    // to the same leaf.
    return PozitieLaturaDupaCampulLaturaFero(word, ModeOf(inactiveLeaf),
                                             SidesOfMode(ModeOf(inactiveLeaf)));
}

TPozitieProfilSDSJ TSashToEquip::ReferenceOf(const QString& word, TPozitieProfilSDSJ side,
                                             bool inactiveLeaf) const {
    return PozitieLaturaDupaCampulReferintaFero(word, side, SidesOfMode(ModeOf(inactiveLeaf)));
}

bool TSashToEquip::ArticolDepindeDeInaltimeManer(int height, const QString& type,
                                                 bool alsoMechanism,
                                                 TPozitieProfilSDSJ side) const {
    // An article at the top, at the bottom or without a side depends on the handle only in these
    // modes; on the left or right side the mode doesn't matter.
    constexpr TSetModDeschidere handleAtTheSide{mdOBD, mdOBS, mdOD,  mdOS, mdCBD,
                                                mdCBS, mdCRD, mdCRS, mdCD, mdCS};
    // A height of 0 means that none is set, so nothing depends on it. Mechanisms count just for
    // callers that ask for them.
    return height > 0 &&
           (TipArticol_RO_CremonSauBroasca(type) ||
            (alsoMechanism && TipArticol_RO_MecanismStulp(type))) &&
           (side == ppSt || side == ppDr ||
            handleAtTheSide.Contains(ModDeschidere_RO(Opening.OpeningType())));
}

// Conditions

TScriptValues TSashToEquip::ValuesFor(TOchi& leaf, TPozitieProfilSDSJ side) const {
    const TOchi& active = *Opening.OchiActivOricare();
    TScriptValues values;
    TellSizes(values, Sizes);
    TellLeaf(values, leaf, side);
    TellWindow(values, *Opening.FParinteFereastraUsa);
    values.OpeningType = Opening.OpeningType();
    // The opening's own set and the active leaf's are told separately, since the two can differ
    // when this opening is the inactive leaf.
    values.OpeningSet = Opening.OpeningSet();
    values.ActiveOpeningSet = active.OpeningSet();
    values.OutsideOpening = Opening.DeschidereExterior();
    // Colours come from the active leaf, also when the values are for the inactive one.
    values.HardwareColor = active.FCuloareFeronerieAleasa;
    values.HardwareFixedColor = active.FCuloareFixaFeronerie;
    values.WeightGr = Glass.GreutateTotalGrame;
    values.KgPerSqm = Glass.GreutateKgPerMP;
    values.DrainageCapsCode = FDrainageCapsCode;
    values.ActiveHandleHeight = HandleHeight;
    values.ActiveRequiredHandleHeight = RequiredHandleHeight;
    values.ActiveEspagCode = ActiveEspagCode;
    values.InactiveEspagCode = InactiveEspagCode;
    return values;
}

void TSashToEquip::TellArticle(TScriptValues& values, const TPlaceOfArticle& place,
                               const QString& colour) const {
    // Sizes are told again, so values that were built earlier get the present ones. The profile
    // values aren't touched and stay those of the side that ValuesFor was given.
    TellSizes(values, Sizes);
    values.HandleSideLength = HandleSideLength();
    // The length is taken from the leaf that carries the article, at the article's own side.
    values.RabbeteLength = (place.OnInactiveLeaf ? Sizes.Inactiv : Sizes.Propriu).Of(place.Side);
    values.PrPosition = int(place.Side);
    values.KgPerSqm = Glass.GreutateKgPerMP;
    values.ArticleColor = colour;
}

bool TSashToEquip::Holds(const QString& conditions, TOchi& leaf, TPozitieProfilSDSJ side,
                         const std::function<TScriptValues()>& values) const {
    // Blank conditions hold without the values being built, which spares that work for articles
    // that have none.
    if (conditions.trimmed().isEmpty())
        return true;
    // The values live until the rules have answered. Without a callback the rules get a null
    // pointer and not a set of defaults, so they can tell the two cases apart.
    const TScriptValues told = values ? values() : TScriptValues();
    return Opening.FOVEng.Rules().PrelucreazaLegaturiPlusIF(
        conditions, {&Opening, &leaf, side, values ? &told : nullptr});
}

// Messages

void TSashToEquip::AdaugaMesaj(const QString& text) const {
    // The text is both kept with the opening, one line per message in the order of the calls, and
    // shown at once.
    Opening.FMesajeIntroducereSetFeronerie += text + "\r\n";
    Opening.FOVEng.VarDefO().AfiseazaMesaj(text);
}

void TSashToEquip::AdaugaMesajAvertizare(const QString& text) const {
    // Warnings go into the same text as plain messages and carry no mark there; the difference is
    // just in how they are shown.
    Opening.FMesajeIntroducereSetFeronerie += text + "\r\n";
    Opening.FOVEng.VarDefO().AfiseazaMesajWarn(text);
}

QString TSashToEquip::WithWindow(const QString& text) const {
    return FormateazaDenumire(*Opening.FParinteFereastraUsa) + ": " + text;
}

QString TSashToEquip::FillNumber() const {
    // Counted within the whole window, with the top side as the place to look from.
    return QString::number(NrPrimeiUmpluturi(*Opening.FParinteFereastraUsa, &Opening, ppSus));
}
