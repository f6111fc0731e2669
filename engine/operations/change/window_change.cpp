/*
 * Builds a changed window beside the old one, which is only read until CommitChange puts the new
 * one in its place. NewFrame makes the outer frame, from an outline or from four bars, and Fill
 * then rebuilds the tree of openings, with Divide, Glaze, GiveSashProfiles and CompleteSash
 * supplying the steps of the inherited rebuild. Profiles and glasses pass through the virtual
 * mappings on their way, so a derived class alters the result without touching the walk. The free
 * functions at the end finish a window: its lips, series settings, hardware and exchange.
 */
#include "engine/operations/change/window_change.h"

#include "engine/core/engine_base.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-choice/window_hardware.h"
#include "engine/design/items/new_windows.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/frame_additions.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/design/structure/copies.h"
#include "engine/design/structure/division.h"
#include "engine/design/structure/structure.h"
#include "engine/model/additions.h"
#include "engine/model/old_additions.h"
#include "engine/operations/create/series_tables.h"
#include "foundation/translation/messages.h"

namespace {

/// What a line is given; all else is computed when it divides an opening.
TImpartLat BareLine(const TImpartLat& source) {
    using L = TImpartLat;
    // Profil isn't among the copied fields, so the caller has to set it.
    L line;
    CopyFields(line, source, &L::Dim, &L::Unghi1, &L::HBolta, &L::DirBolta, &L::DreaptaImp,
               &L::IDGrupa, &L::P1, &L::P2);
    return line;
}

/// Which end of a line is its first depends on the sides that it meets, and the children of the
/// opening are counted from there.
bool RunsTheOtherWay(const TImpartLat& line, const TImpartLat& old) {
    // The dot product is negative when the directions oppose. With old running (0,0) to (1000,0)
    // and line (980,0) to (0,0) it is -980000, far below the limit of about -9800, so the result
    // is true. The small margin keeps nearly perpendicular lines from counting as reversed through
    // rounding.
    const TPointD now = line.P2 - line.P1, before = old.P2 - old.P1;
    return now.X * before.X + now.Y * before.Y < -0.01 * line.LungAx() * old.LungAx();
}

} // namespace

// The old window is held by reference, so it must outlive this object.
TWindowChange::TWindowChange(const TFereastraUsa& old, TStringTreeNode* messages)
    : FOVEng(old.FOVEng), FOld(old), FMessages(messages) {}

TProfil TWindowChange::MappedProfile(const TProfil& old, const TProfilePlace&) {
    return old;
}

void TWindowChange::LoseDivision(const TOchi&, const QString& reason) {
    AddMessage(FMessages, reason);
}

// The frame

std::unique_ptr<TFormaNereg> TWindowChange::MappedOutline(const TFormaNereg& source) {
    std::unique_ptr<TFormaNereg> outline = OutlineOf(source);
    for (TLatura* side : outline->Laturi())
        side->FProfil = MappedProfile(side->FProfil, {side->PozitieProfil(), FOld.Toc()->Ochi()});
    // OutlineOf computed the inner points from the old profiles. They are computed again now that
    // the sides have the mapped ones, and corners are joined only after that.
    outline->CalculeazaPuncteInterioare();
    JoinCorners(*outline, false);
    return outline;
}

std::unique_ptr<TFereastraUsa> TWindowChange::NewFrame(const TNewWindow& description,
                                                       std::unique_ptr<TFormaNereg> outline) {
    std::unique_ptr<TFereastraUsa> window;
    if (outline) {
        window = BuildWindow(FOVEng, description, std::move(outline));
    } else {
        const TRama& frame = *FOld.Toc();
        // The bars go in the order left, top, right, bottom. Each gets an empty place, so an
        // override can't tell from it which side it is mapping.
        TSideProfiles bars{
            MappedProfile(frame.ProfilSt(), {}), MappedProfile(frame.ProfilSus(), {}),
            MappedProfile(frame.ProfilDr(), {}), MappedProfile(frame.ProfilJos(), {})};
        JoinCornersOfRectangle(bars);
        window = BuildWindow(FOVEng, description, std::move(bars));
    }
    TakePlaceOf(*window, FOld);
    return window;
}

void TWindowChange::Fill(TFereastraUsa& window, bool actualizeazaAcc) {
    // The tree comes first, so that the accessories and additional profiles are taken by a window
    // that already has its openings and sashes.
    Run(window, FOld);
    TakeAccessories(window, FOld, actualizeazaAcc);
    TakeAdditionalProfiles(window);
    TakeCommonFields(window, FOld);
    CopyFields(window, FOld, &TFereastraUsa::FDateCreare, &TFereastraUsa::FTipImbColtDorita,
               &TFereastraUsa::FPermiteImbTehnoHFL, &TFereastraUsa::FTipInversareTocIntExt);
    Seteaza_TLatura_LBaza_si_LTocPeCareSta(window);
}

void TWindowChange::TakeAdditionalProfiles(TFereastraUsa& window) {
    // Without an outline the additional profiles are in FProfileSupOLD, else in lists by side.
    // Past this point the old window must have an outline too.
    if (!window.FormaNereg())
        return window.FProfileSupOLD->Assign(*FOld.FProfileSupOLD, false);
    CopiazaProfileSupLatura(window.PrSup(), *FOld.FormaNereg(), false);
    for (TProfilSupLatura* bar : window.PrSup().ProfileSupLaturi())
        if (bar->EsteProfil())
            bar->FProfil = MappedProfile(bar->FProfil, {.IsAddition = true});
    // This has to follow the mapping, since it replaces the profile of a lip with one derived from
    // the side that it stands on.
    FitFrameLips(window);
}

// The tree

std::vector<TOchi*> TWindowChange::Divide(TOchi& opening, const TOchi& old) {
    if (opening.FormaNereg())
        DivideShape(opening, old);
    else
        DivideRectangle(opening, old);

    // This is a copy of the list, so reversing it changes the order in which children are paired
    // with the old ones, not the order in the opening.
    std::vector<TOchi*> children = opening.Ochiuri().ToVector();
    if (children.empty())
        return children;
    // If the old line ran down and the new one runs up, the children are counted from the opposite
    // side. Reversing them keeps each beside its old counterpart; otherwise sashes and glass would
    // change places.
    if (opening.FormaNereg() && RunsTheOtherWay(opening.FormaNereg()->FDimImpartLat.front(),
                                                old.FormaNereg()->FDimImpartLat.front()))
        std::ranges::reverse(children);
    return children;
}

void TWindowChange::DivideRectangle(TOchi& opening, const TOchi& old) {
    TRectangularDivision division{old.FImpartire, old.FDimImpartire, old.FProfilTeuri};
    // Mullion n is mapped with old child n, so three children with two mullions use children 0 and
    // 1. There must be at least as many children as mullions.
    for (int child = 0; TProfil & mullion : division.ProfilTeuri)
        mullion = MappedProfile(mullion, {.Ochi = old.Ochiuri()[child++]});
    if (!ImparteOchiDupaNr(*opening.FParinteFereastraUsa, opening.FNrOchi, std::move(division)))
        LoseDivision(opening, FOVEng.RS().rsSauPierdutImpartiriLaRefacereaFerestrei);
}

void TWindowChange::DivideShape(TOchi& opening, const TOchi& old) {
    TFormaNereg& shape = *opening.FormaNereg();
    const TFormaNereg& oldShape = *old.FormaNereg();
    shape.FImpartireInainteDeVer6 = oldShape.FImpartireInainteDeVer6;
    // The reference side is found again by its number. If there is none, only a tinLaturaUnghi
    // division is given up, and the opening then stays undivided; other kinds go on without it.
    if (TLatura* reference = shape.LaturaDupaNr(oldShape.NrLatura(oldShape.FLaturaImp)))
        shape.SetLaturaSelectata(reference);
    else if (oldShape.FTipImpNereg == tinLaturaUnghi)
        return LoseDivision(opening, FOVEng.RS().rsNuAFostCreatInVer23);

    TDimImpartLat lines;
    for (int child = 0; const TImpartLat& line : oldShape.FDimImpartLat)
        lines.emplace_back(BareLine(line)).Profil =
            MappedProfile(line.Profil, {.Ochi = ItemAt(old.Ochiuri(), child++)});
    // Lines are moved before they divide the opening, because the rest of their data is computed
    // from these values during the division.
    MoveLines(lines, opening, old);
    ImparteOchiNeregDupaNr(*opening.FParinteFereastraUsa, opening.FNrOchi, std::move(lines),
                           oldShape.FTipImpNereg);
    // Comparing the number of children also reports a division that succeeded only in part. If
    // LoseDivision returns, the groups are still rebuilt below.
    if (opening.Ochiuri().size() != old.Ochiuri().size())
        LoseDivision(opening, FOVEng.RS().rsSauPierdutImpartiriLaRefacereaFerestrei);
    RefaceBandouriGrupate(opening, old);
}

void TWindowChange::RefaceBandouriGrupate(TOchi& opening, const TOchi& old) {
    if (old.FormaNereg()->FDimImpartLatGrupa.empty())
        return;
    TFormaNereg& shape = *opening.FormaNereg();
    shape.CopiazaDimImpartLatGrupa(*old.FormaNereg());
    // The copied groups still have the measures of the old opening, so they are moved before the
    // grouped division is recalculated from them.
    MoveLines(shape.FDimImpartLatGrupa, opening, old);
    RecalculeazaImpartireNeregGrupata(opening);
}

void TWindowChange::Glaze(TOchi& opening, const TOchi& old) {
    TTreeRebuild::Glaze(opening, old);
    // The base step has already glazed the opening as the old one was. The glass is exchanged only
    // if the mapping really changed it.
    if (TTermopan glass = MappedGlass(old.FTermopan); glass != old.FTermopan)
        SchimbaSimpluTermopan(opening, std::move(glass));
}

void TWindowChange::GiveSashProfiles(TFormaNereg& shape, const TRama& old) {
    const TFormaNereg& oldShape = *old.FormaNereg();
    for (TLatura* side : shape.Laturi()) {
        // Each side takes its profile from its counterpart in the old sash, which must exist. The
        // order is that of MappedOutline: profiles, inner points, corners.
        const TLatura& oldSide = *oldShape.LaturaPereche(*side);
        side->FProfil = MappedProfile(oldSide.FProfil, {oldSide.PozitieProfil()});
    }
    shape.FImpartireInainteDeVer6 = oldShape.FImpartireInainteDeVer6;
    shape.CalculeazaPuncteInterioare();
    JoinCorners(shape, true);
}

void TWindowChange::CompleteSash(TOchi& opening, const TOchi& old) {
    SetProfilLacrimar(*opening.Rama(), MappedProfile(old.Rama()->FProfilLacrimar, {}));
    opening.Rama()->FPlanCcv = old.Rama()->FPlanCcv;
    RefaceBandouriGrupate(opening, old);
}

// Free steps

std::unique_ptr<TFormaNereg> OutlineOf(const TFormaNereg& source) {
    // The constructor makes the first side, and each further one is added at its start point, so a
    // rectangle takes one construction and three additions. Profile and angle are then copied side
    // by side.
    auto outline = std::make_unique<TFormaNereg>(source.FOVEng, source.Latura()->Start());
    for (const TLatura* side : source.Laturi()) {
        TLatura* copy =
            side == source.Latura() ? outline->Latura() : outline->AdaugaLatura(side->Start());
        CopyFields(*copy, *side, &TLatura::FProfil, &TLatura::FUnghi);
    }
    outline->FImpartireInainteDeVer6 = source.FImpartireInainteDeVer6;
    outline->CalculeazaPuncteInterioare();
    return outline;
}

void FitFrameLips(TFereastraUsa& window) {
    for (TProfileSupLatura* list : window.PrSup().Liste()) {
        TProfilSupLatura* first = list->GetProfile(1);
        // Only a lip in the first place of a list is fitted; lists that begin with anything else
        // are left alone.
        if (!first || !first->FEsteBuzaToc)
            continue;
        // A side whose profile has no lip loses the entry if it stands alone. With C_Buza 0 and
        // two entries it stays, and with C_Buza 20 it stays in either case, with a profile made
        // from its side.
        if (list->FLatura->FProfil.C_Buza <= 0 && list->Count() == 1) {
            Delete(*list, 1, true);
        } else { // below an extension it keeps its place, be it 0 wide
            const TProfil old =
                std::exchange(first->FProfil, list->FLatura->ProfilBuzaFictivCaAdausToc());
            // The new profile describes the lip of this frame, but keeps the identifiers of the
            // one that it replaces.
            TakeIdentifiers(first->FProfil, old);
        }
    }
    AdaugaAdausTocInLocDeBuzaToc(window);
}

bool HasHandlesInside(const TFereastraUsa& window) {
    // Only a window that opens outward and nowhere inward gives false. One with both kinds, or
    // with no sash at all, gives true.
    return AreDeschidereIntInToc(window) || !AreDeschidereExtInToc(window);
}

void TakeSeriesSettings(TFereastraUsa& window, const TSeriesTables& tables) {
    window.FPermiteImbTehnoHFL = tables.IsSet("PermiteImbTehnoHFL");
    window.FTipInversareTocIntExt =
        TTipInversareTocIntExt(tables.Setting("TipInversareTocIntExt").toInt());
}

void FillHardwareSets(TFereastraUsa& window, const TFereastraUsa& named) {
    // A true result here means failure, so it becomes the exception.
    if (RefaceSeturiFeronerieDacaTrebuie(window))
        throw Exception(FormateazaDenumire(named) + ": " + window.FOVEng.RS().rsCcvNuPoateFiPusa);
}

TFereastraUsa& CommitChange(TFereastraUsa& old, std::unique_ptr<TFereastraUsa> window) {
    // Callers should go on with the returned reference. The accessories of the glass are redone
    // only once the window is in its final place.
    TFereastraUsa& current = PutInPlaceOf(old, std::move(window));
    RefaceAccAsociateCuTermopaneDacaTrebuie(current);
    return current;
}
