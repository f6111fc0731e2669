/*
 * Empties and divides the openings of a window while keeping its lists of openings and frames, and
 * its last opening number, in step with them. Emptying first takes the contents out of the lists
 * and then destroys them; dividing empties, cuts, and then lists the new children. A grouped
 * division first records its lines on a base opening and then runs them through the glazed
 * openings below it. After a change of shape, the sides of the openings can be linked again to the
 * whole frame sides or mullion faces that they are pieces of.
 */
#include "engine/design/structure/structure.h"

#include "engine/design/accessories/window_accessories.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/openings/contours.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/design/structure/division.h"

namespace {

/// After a division, with or without success.
bool ListChildren(TOchi& opening) {
    // It must run once after each cut, since the children were numbered from the window's last
    // number on. With 5 as the last, three children are 6, 7 and 8 and the last becomes 8. A
    // refused cut has no children and changes no number.
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    for (TOchi* child : opening.Ochiuri())
        window.FOchiuri.push_back(child);
    window.FNrUltimuluiOchi += opening.Ochiuri().size();
    window.ForgetReadingOrder();
    return opening.EOchiImpartit();
}

// The opening must hold neither children nor a sash that the window still lists, because the cut
// destroys its contents without touching the lists.
bool DivideGlazed(TOchi& opening, TTipImpNereg kind, const TDimImpartLat& lines) {
    ImparteOchiNereg(opening, kind, lines, opening.FParinteFereastraUsa->FNrUltimuluiOchi);
    return ListChildren(opening);
}

/// Puts a distance in place of one of the two marks; false without a mark.
bool ResolveMarkedDistance(TImpartLat& line, const TLatura& selected) {
    // The distance leaves room for both bars. With 80 for the mullion and 70 for the neighbouring
    // side, the start mark becomes 150; on a side 1000 long the end mark becomes 1000 - 80 - 70 =
    // 850.
    if (line.Dim == DimLaInceputulLaturii)
        line.Dim = line.Profil.C_Total + selected.LSt()->FProfil.C_Total;
    else if (line.Dim == DimLaSfarsitulLaturii)
        line.Dim = selected.Length() - line.Profil.C_Total - selected.LDr()->FProfil.C_Total;
    else
        return false;
    return true;
}

// The marks are tried as they stand first, and only when that fails is the first line's mark
// turned into a distance. The first attempt works on a copy of the lines and leaves the opening
// empty, so the second starts from the same state. Without a mark there is no second attempt.
bool DivideAnew(TOchi& opening, TTipImpNereg kind, TDimImpartLat lines) {
    GolesteOchiulDupaNr(*opening.FParinteFereastraUsa, opening.FNrOchi);
    if (DivideGlazed(opening, kind, lines))
        return true;
    const TLatura* selected = opening.FFormaNereg->FLaturaSelectata;
    return selected && !lines.empty() && ResolveMarkedDistance(lines.front(), *selected) &&
           DivideGlazed(opening, kind, lines);
}

/// Answers whether the lines crossed any.
bool DivideAllGlazedBelow(TOchi& opening, const TDimImpartLat& lines) {
    // A sash is passed through to the opening within it. Only openings with neither sash nor
    // children are cut, and the children made by that aren't visited again.
    if (opening.FRama)
        return DivideAllGlazedBelow(*opening.FRama->Ochi(), lines);
    if (!opening.EOchiImpartit())
        return DivideGlazed(opening, tinDreapta, lines);
    bool isDivided = false;
    // `|=` evaluates its right side each time, unlike `||`, so a child that was cut doesn't keep
    // the line from its siblings.
    for (TOchi* child : opening.Ochiuri())
        isDivided |= DivideAllGlazedBelow(*child, lines);
    return isDivided;
}

bool HoldsOtherGlass(const TOchi& opening) {
    return std::ranges::any_of(
        ListaTermopaneDimPeste0mm(opening, tctToate),
        [&](const TTermopan& glass) { return glass.Denumire != opening.DenTermopan(); });
}

void RemoveGroup(TFereastraUsa& window, int nrOchi, int idGrupa) {
    const auto isOfGroup = [idGrupa](const TImpartLat& line) { return line.IDGrupa == idGrupa; };
    const auto isDividedByIt = [&](const TOchi& opening) {
        return std::ranges::any_of(opening.FFormaNereg->FDimImpartLat, isOfGroup);
    };
    // The search starts over after each emptying, because that takes openings out of the list
    // being searched. It ends because an emptied opening no longer has any dividing lines.
    while (const TOchi* divided = FirstThat(window.FOchiuri, isDividedByIt)) {
        if (HoldsOtherGlass(*divided)) // a new line that is only tried out changes no glass
            NoteHardwareAsDue(*divided);
        GolesteOchiulDupaNr(window, divided->FNrOchi);
    }
    // Looked up only now, since the emptying above may have removed this opening too.
    if (const TOchi* keeper = window.OchiDupaNr(nrOchi))
        std::erase_if(keeper->FFormaNereg->FDimImpartLatGrupa, isOfGroup);
}

TTermopan FirstGlassIn(const TOchi& opening, TTipCautareTermopan where, const TTermopan& orElse) {
    const std::vector<TTermopan> found = ListaTermopaneDimPeste0mm(opening, where);
    return found.empty() ? orElse : found.front();
}

/// Where the glass of fixed openings differs from that of sashes, a full change converts it.
void EmptyAndGlazeAgain(TFereastraUsa& window, TOchi& opening) {
    // Everything about the old contents is read before the emptying destroys them.
    const bool hasOffsets = !DecalajeGeamToc(window).isEmpty();
    const bool isInOuterFrame = opening.EOchiInToc();
    const bool heldSash = opening.EOchiCuCcv();
    const TTermopan standard = window.FTermopanImplicit;
    // With offsets, the glass in sashes and that in the frame are looked up separately, and a
    // missing frame glass stays empty so that it can be told apart below. Without offsets the
    // first glass found serves for both.
    const TTermopan ofSash = FirstGlassIn(opening, hasOffsets ? tctInCcv : tctToate, standard);
    const TTermopan ofFrame = hasOffsets ? FirstGlassIn(opening, tctInToc, {}) : ofSash;

    GolesteOchiulDupaNr(window, opening.FNrOchi);
    NoteHardwareAsDue(opening); // its own glass may weigh more than that of its parts
    // Within a sash the glass found there is simply put back. In the outer frame, glass from a
    // removed sash needs the full change when offsets exist; otherwise the frame's own glass is
    // kept, and the window's standard one is used when none was found.
    if (!isInOuterFrame)
        SchimbaSimpluTermopan(opening, ofSash);
    else if (heldSash && hasOffsets)
        SchimbaTermopan(opening, ofSash);
    else if (!ofFrame.Cod.isEmpty())
        SchimbaSimpluTermopan(opening, ofFrame);
    else
        SchimbaTermopan(opening, standard);
}

// Pieces of one bar share its unique id, which is how a side of an opening finds the frame side
// that it was cut from.
const TLatura* FrameSideWithSameBar(const TFereastraUsa& window, const TLatura& piece) {
    for (const TRama* frame : window.FRame)
        for (const TLatura* side : frame->FormaNereg()->Laturi())
            if (side->FProfil.IDUnicProfil == piece.FProfil.IDUnicProfil)
                return side;
    return nullptr;
}

/// A side on a mullion is a piece of the longest side on the same face of that mullion.
void LinkToMullionFace(TLatura& piece, const TOchi& opening) {
    // The two faces of a mullion have the same id, so the centres of gravity decide: both openings
    // must lie on the same side of the piece. The walk goes from the nearest parent outward and
    // doesn't stop at a match, so the outermost one is what remains.
    const TPointD centre = CentruDeGreutate(opening);
    for (const TOchi* parent = opening.FParinteOchi; parent; parent = parent->FParinteOchi)
        for (const TOchi* child : parent->Ochiuri())
            for (const TLatura* side : child->FFormaNereg->Laturi())
                if (side->FProfil.IDUnicProfil == piece.FProfil.IDUnicProfil &&
                    DeAceeasiParteADreptei(centre, CentruDeGreutate(*child), piece.P1(),
                                           piece.P2()))
                    piece.SetLBaza(*side);
}

} // namespace

void GolesteOchiulDupaNr(TFereastraUsa& window, int nrOchi) {
    window.RaiseFlags();
    TOchi* opening = window.OchiDupaNr(nrOchi);
    if (!opening)
        return;
    // The lists hold plain pointers, so the children and the sash leave them before they are
    // destroyed below.
    for (const TOchi* child : opening->Ochiuri())
        window.ScoateOchiDinListe(child->FNrOchi);
    if (opening->FRama)
        window.ScoateRamaDinListe(opening->FRama->FNrRama);
    if (opening->FFormaNereg)
        GolesteOchiNereg(*opening);
    else
        GolesteOchi(*opening);
    window.ForgetReadingOrder();
}

void GolesteOchiulSelectat(TFereastraUsa& window) {
    window.RaiseFlags();
    TOchi* opening = window.OchiSelectat();
    if (!opening)
        return;
    // An opening with nothing but glass keeps that glass and needs no new accessories.
    if (EOchiCuGeam(*opening))
        return GolesteOchiulDupaNr(window, opening->FNrOchi);
    EmptyAndGlazeAgain(window, *opening);
    AjusteazaDupaCreareaCompleta(window);
}

bool ImparteOchiDupaNr(TFereastraUsa& window, int nrOchi, TRectangularDivision division) {
    TOchi* opening = window.OchiDupaNr(nrOchi);
    if (!opening || opening->FFormaNereg)
        return false;
    GolesteOchiulDupaNr(window, nrOchi);
    // ImparteOchi takes the first number to give out, whereas ImparteOchiNereg takes the one
    // before it. The result is judged by the children that are listed next.
    ImparteOchi(*opening, division.TipImpartire, std::move(division.ProfilTeuri),
                std::move(division.DimImp), window.FNrUltimuluiOchi + 1);
    return ListChildren(*opening);
}

bool ImparteOchiSelectat(TFereastraUsa& window, TRectangularDivision division) {
    window.RaiseFlags();
    return ImparteOchiDupaNr(window, window.FSelection.OchiSel, std::move(division));
}

bool ImparteOchiNeregDupaNr(TFereastraUsa& window, int nrOchi, TDimImpartLat lines,
                            TTipImpNereg tipImpartire, bool impartireGrupata) {
    // The old lines of these groups go first, and the opening is looked up only afterwards, since
    // their removal destroys openings.
    if (impartireGrupata)
        StergeBandouGrupatLaOchiNr(window, nrOchi, lines);
    TOchi* opening = window.OchiDupaNr(nrOchi);
    if (!opening || !opening->FFormaNereg)
        return false;
    const bool isDivided = impartireGrupata
                               ? ImparteOchiNeregGrupat(*opening, std::move(lines), tipImpartire)
                               : DivideAnew(*opening, tipImpartire, std::move(lines));
    // Also after a refusal, which may have left the opening emptied.
    CalculeazaPuncteInterioareFormeNereg(window);
    return isDivided;
}

bool ImparteOchiNeregSelectat(TFereastraUsa& window, TDimImpartLat lines, TTipImpNereg tipImpartire,
                              bool impartireGrupata) {
    window.RaiseFlags();
    return ImparteOchiNeregDupaNr(window, window.FSelection.OchiSel, std::move(lines), tipImpartire,
                                  impartireGrupata);
}

bool ImparteOchiNeregGrupat(TOchi& ochiBaza, TDimImpartLat lines, TTipImpNereg tipImpartire) {
    // The first call writes the ends that it finds into `lines`, and the second cuts with these.
    // If a line misses the base opening, nothing below it is touched.
    return RecalculeazaLiniiGrupate(ochiBaza, tipImpartire, lines) &&
           DivideAllGlazedBelow(ochiBaza, lines);
}

void StergeBandouGrupatLaOchiNr(TFereastraUsa& window, int nrOchi, TDimImpartLat lines) {
    window.RaiseFlags();
    if (!window.OchiDupaNr(nrOchi) || !window.FormaNereg())
        return;
    // Group 0 marks a line without a group; removing it as a group would take out the ungrouped
    // divisions too.
    for (const TImpartLat& line : lines)
        if (line.IDGrupa > 0)
            RemoveGroup(window, nrOchi, line.IDGrupa);
}

void StergeBandouGrupatLaOchiSelectat(TFereastraUsa& window, TDimImpartLat lines) {
    StergeBandouGrupatLaOchiNr(window, window.FSelection.OchiSel, std::move(lines));
}

void CalculeazaPuncteInterioareFormeNereg(TFereastraUsa& window) {
    for (TOchi* opening : window.FOchiuri)
        CalculeazaPuncteInterioare(*opening);
}

void Seteaza_TLatura_LBaza_si_LTocPeCareSta(TFereastraUsa& window) {
    if (!window.FormaNereg())
        return;
    for (const TOchi* opening : window.FOchiuri) {
        for (TLatura* side : opening->FFormaNereg->Laturi()) {
            // The frame comes first: the search among mullions is only for a side whose bar isn't
            // in any frame.
            if (const TLatura* whole = FrameSideWithSameBar(window, *side))
                side->SetLBaza(*whole);
            else
                LinkToMullionFace(*side, *opening);
        }
    }
    for (TRama* sash : window.Cercevele())
        Seteaza_TLatura_LTocPeCareSta(*sash);
}
