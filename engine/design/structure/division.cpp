/*
 * Empties a single opening or cuts it into children: a rectangle by sizes along one direction, a
 * shape by directed lines across its outline. For a shape, the lines are placed and ordered, get
 * their axes, are oriented and then get the ends of their faces; only after that are they stored
 * in the shape, from which each child's outline is cut. Each stage reads what the one before wrote
 * into the line, so their order is fixed. The opening owns its children, while listing them in the
 * window is left to the caller. Grouped lines are kept apart from the dividing ones and matched by
 * their group number.
 */
#include "engine/design/structure/division.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/openings/contours.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/shapes/lines.h"
#include "engine/design/shapes/region.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/structure.h"
#include "engine/design/structure/window_profiles.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/model_state.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

#include <numeric>

namespace {

// The children and the sash are destroyed here, so the window's lists, which hold plain pointers
// to them, must have let go of them before. Both hardware tables go with the sash, and the opening
// counts as fixed again.
void DropContents(TOchi& opening) {
    opening.FParinteFereastraUsa->MarkChanged();
    opening.FOchiuri.clear();
    opening.FRama.reset();
    opening.FSprosuri.reset();
    opening.FcdsSetFer.reset();
    opening.FcdsSetFerOrig.reset();
    opening.FModDeschidere = mdFIX;
}

/// A mullion can't rest on a French one; the user is told.
bool RestsOnFrenchMullion(const TOchi& opening, const TProfil& atOneEnd,
                          const TProfil& atOtherEnd) {
    const bool rests = RO_ProfilStulp(atOneEnd.TipProfil) || RO_ProfilStulp(atOtherEnd.TipProfil);
    if (rests)
        opening.FOVEng.ShowMessage("Împărțirea nu se poate face pe ștulp!");
    return rests;
}

/// Nor on the profiles that its own rules out.
bool RestsOnExcludedProfile(const TOchi& opening, const TProfil& mullion, const TProfil& side) {
    const bool rests = CreeazaListaDinText(mullion.PrindereBndProfileEx).Contains(side.Cod);
    if (rests)
        opening.FOVEng.ShowMessage(FormatText(
            "Împărțirea cu bandoul %s nu se poate face pe profilul %s!", {mullion.Cod, side.Cod}));
    return rests;
}

// Both end sides are dereferenced at once, so FindAxis must have succeeded for the line. The chain
// stops at the first failure: the room test comes after the total faces are found, and the user
// gets a message about a profile only for a line that fits geometrically. An end on a collinear
// profile is exempt from the list of excluded profiles.
bool CanStand(const TOchi& opening, TImpartLat& line) {
    TFormaNereg& shape = *opening.FFormaNereg;
    const TProfil& atEnd1 = line.LatInt1->FProfil;
    const TProfil& atEnd2 = line.LatInt2->FProfil;
    return FindFaceEnds(line, shape, cpTotal) && !AFaceHasNoRoom(line) &&
           FindFaceEnds(line, shape, cpGeam) && !RestsOnFrenchMullion(opening, atEnd1, atEnd2) &&
           (line.Int1PeProfileColiniare() ||
            !RestsOnExcludedProfile(opening, line.Profil, atEnd1)) &&
           (line.Int2PeProfileColiniare() || !RestsOnExcludedProfile(opening, line.Profil, atEnd2));
}

// A grouped line takes its axis from the line that the window keeps for its group, and fails when
// there is none. Any other line is placed from a side of the shape.
bool FindAxis(TOchi& opening, TImpartLat& line) {
    TFormaNereg& shape = *opening.FFormaNereg;
    if (line.IDGrupa != 0) {
        const TImpartLat* group = ImpartLatGrupa(*opening.FParinteFereastraUsa, line.IDGrupa);
        return group && FindAxisEnds(line, *shape.Latura(), *group);
    }
    // ImparteOchiNereg has cleared FLaturaImp just before, so without this flag the lines are
    // placed from the side that Latura() gives.
    if (shape.FImpartireInainteDeVer6)
        shape.FLaturaImp = shape.FLaturaSelectata;
    return FindAxisEnds(line, shape.FLaturaImp ? *shape.FLaturaImp : *shape.Latura());
}

/// Where a mullion lies across a corner, the piece of outline beside it is hidden under it: its
/// face meets the side beyond. Answers the places of such pieces.
std::vector<size_t> HiddenEdges(const TRegion& region) {
    const size_t count = region.size();
    std::vector<size_t> hidden;
    for (size_t i = 0; i < count; ++i) {
        // The region is a closed ring. Adding the count before subtracting keeps the unsigned
        // index from wrapping: with 4 edges, the one before edge 0 is (0 + 4 - 1) % 4 = 3.
        const TRegionEdge& before = region[(i + count - 1) % count];
        const TRegionEdge& after = region[(i + 1) % count];
        // An edge that runs backward follows its line from end 2 to end 1, so its own end is the
        // line's end 1. Forward and at its end gives LatInt2; backward and at its end gives
        // LatInt1.
        const auto faceEndsOn = [](const TRegionEdge& mullion, bool atItsEnd) -> const TLatura* {
            const TLineEnds& face = FaceEnds(*mullion.Line, mullion.Backward, cpTotal);
            return atItsEnd != mullion.Backward ? face.LatInt2 : face.LatInt1;
        };
        // Only a piece of outline can be hidden, never a mullion. It is tested from both
        // directions, since the mullion may come before it or after it.
        if (region[i].Side &&
            ((before.Line && after.Side && faceEndsOn(before, true) == after.Side) ||
             (after.Line && before.Side && faceEndsOn(after, false) == before.Side)))
            hidden.push_back(i);
    }
    return hidden;
}

/// Without it there would be no area left.
bool IsIndispensable(const TLatura& side) {
    // Two straight sides enclose nothing, so a triangle can lose a side only when one of the two
    // that remain is arched.
    const int count = side.FParinteFormaN->NrLaturi();
    return count < 3 || (count == 3 && side.LSt()->NuAreBolta() && side.LDr()->NuAreBolta());
}

// Side i of the new shape is made from edge i of the region, and both the profiles and the hidden
// places rely on that. The sides are therefore collected and given their profiles before the first
// one is excluded.
std::unique_ptr<TFormaNereg> ShapeOfChild(const TFormaNereg& parent, int child) {
    const TRegion region = RegionOfChild(parent, child, cp0);
    std::unique_ptr<TFormaNereg> shape = ShapeOfRegion(parent.FOVEng, region, cp0);
    const std::vector<TLatura*> sides = shape->Laturi().ToVector();
    for (size_t i = 0; i < sides.size(); ++i) {
        sides[i]->FProfil = region[i].Profil();
        if (region[i].Side)
            sides[i]->SetLBaza(*region[i].Side);
    }
    // The test is repeated for each side because the count falls meanwhile. Of two candidates in a
    // straight quadrilateral the first goes, and the second then belongs to a triangle and stays.
    for (const size_t hidden : HiddenEdges(region))
        if (!IsIndispensable(*sides[hidden]))
            ExcludeLatura(*sides[hidden]);
    // Sides shorter than 1 are dropped in a second pass over a fresh list, since the first pass
    // may have changed both the sides and their lengths. The list is a copy, so deleting doesn't
    // disturb the loop.
    for (TLatura* side : shape->Laturi().ToVector())
        if (side->Length() < 1 && !IsIndispensable(*side))
            shape->StergeLatura(*side);
    return shape;
}

} // namespace

void GolesteOchi(TOchi& opening) {
    DropContents(opening);
    opening.FImpartire = imNU;
    opening.FDimImpartire.clear();
    opening.FProfilTeuri.clear();
}

// The contours are rebuilt at once for the undivided opening: a shaped sash is fitted to the inner
// one right after the emptying.
void GolesteOchiNereg(TOchi& opening) {
    DropContents(opening);
    opening.FFormaNereg->FDimImpartLat.clear();
    opening.FFormaNereg->FDimImpartLatGrupa.clear();
    Reface_FormaNCote(opening);
}

bool ImparteOchi(TOchi& opening, TImpartire direction, std::vector<TProfil> mullions,
                 std::vector<double> sizes, int primulNr) {
    GolesteOchi(opening);
    if (direction == imNU || mullions.empty() || sizes.size() < mullions.size())
        return false;
    const bool stacked = direction == imORIZONTAL;
    if (RestsOnFrenchMullion(opening, opening.ProfilLatura(stacked ? ppSt : ppSus),
                             opening.ProfilLatura(stacked ? ppDr : ppJos)))
        return false;
    // Surplus sizes are cut off and the last child gets the remainder. For a width of 1000 with
    // one mullion and the sizes 400 and 900, the 900 is dropped and the children measure 400 and
    // 600. No gap is left for the mullion, so the children's rectangles touch.
    sizes.resize(mullions.size());
    sizes.push_back((stacked ? opening.FHeight : opening.FWidth) -
                    std::accumulate(sizes.begin(), sizes.end(), 0.0));
    // Written as a negation so that a NaN is refused as well as zero and less.
    if (!(sizes.back() > 0))
        return false;

    // The two children beside a mullion each take a copy of its profile, so it must have its ids
    // before the children are made.
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    for (TProfil& mullion : mullions)
        window.GenereazaIDuriProfil(mullion);
    TRectangle place{opening.FLeft, opening.FTop, opening.FWidth, opening.FHeight};
    for (size_t i = 0; i < sizes.size(); ++i) {
        TSideProfiles profiles{opening.FProfilSt, opening.FProfilSus, opening.FProfilDr,
                               opening.FProfilJos};
        // The outer children keep the opening's own profiles at the ends. With two mullions one
        // above the other, the middle child has mullion 0 as its Sus and mullion 1 as its Jos.
        if (i > 0)
            (stacked ? profiles.Sus : profiles.St) = mullions[i - 1];
        if (i < mullions.size())
            (stacked ? profiles.Jos : profiles.Dr) = mullions[i];
        (stacked ? place.Height : place.Width) = sizes[i];
        opening.FOchiuri.push_back(std::make_unique<TOchi>(
            window,
            TNewOpening{primulNr + int(i), &opening, nullptr, opening.FTipSipciSiGarnituri,
                        window.FTermopanImplicit},
            place, std::move(profiles)));
        (stacked ? place.Top : place.Left) += sizes[i];
    }
    opening.FImpartire = direction;
    opening.FDimImpartire = std::move(sizes);
    opening.FProfilTeuri = std::move(mullions);
    return true;
}

// The lines are taken by value, so the emptying below may clear the shape's own list even when
// they came from it.
bool ImparteOchiNereg(TOchi& opening, TTipImpNereg kind, TDimImpartLat lines, int nrBaza) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    window.MarkChanged();
    if (lines.empty() || !opening.FFormaNereg)
        return false;
    TFormaNereg& shape = *opening.FFormaNereg;
    // Once placed on the selected side these lines are ordinary straight ones, and the shape
    // records them as such.
    if (kind == TTipImpNereg::tinLaturaUnghi) {
        PlaceLinesOnSelectedSide(shape, lines);
        kind = TTipImpNereg::tinDreapta;
    }
    OrderParallelLines(shape, lines);
    for (const TImpartLat& line : lines)
        VerificaSiRefaceUltimulIDGrupaBandou(window, line.IDGrupa);

    GolesteOchiNereg(opening);
    shape.FLaturaImp = nullptr;
    shape.FTipImpNereg = kind;
    if (kind == TTipImpNereg::tinNu)
        return false;
    for (TImpartLat& line : lines)
        window.GenereazaIDuriProfil(line.Profil);
    // Three separate passes: orienting compares the lines with each other and needs all the axes,
    // and the faces are looked for on lines that already have their final direction. A refusal at
    // any pass leaves the shape without lines, since they are stored only afterwards.
    if (!std::ranges::all_of(lines, [&](TImpartLat& line) { return FindAxis(opening, line); }) ||
        !OrientLines(lines) ||
        !std::ranges::all_of(lines, [&](TImpartLat& line) { return CanStand(opening, line); }))
        return false;
    std::ranges::for_each(lines, MeasureEndAngles);

    shape.FDimImpartLat = std::move(lines);
    // There is one child more than there are lines. With `nrBaza` 5 and two lines the children are
    // numbered 6, 7 and 8. ShapeOfChild reads the lines from the shape, so they have to be stored
    // by now.
    for (int child = 0; child <= int(shape.FDimImpartLat.size()); ++child)
        opening.FOchiuri.push_back(
            std::make_unique<TOchi>(window,
                                    TNewOpening{nrBaza + child + 1, &opening, nullptr,
                                                opening.FTipSipciSiGarnituri, opening.FTermopan},
                                    ShapeOfChild(shape, child)));
    // These contours were made for the undivided opening when it was emptied.
    opening.FFormaNC_Int.reset();
    opening.FFormaNC_Geam.reset();
    opening.FFormaNC_Total.reset();
    RefaceImbinariBandouriNereg(opening);
    return RecalculeazaIntersectiiBandouri(opening);
}

bool RecalculeazaIntersectiiBandouri(TOchi& opening) {
    if (!opening.FFormaNereg)
        return true;
    TFormaNereg& shape = *opening.FFormaNereg;
    if (std::ranges::all_of(shape.FDimImpartLat,
                            [&](TImpartLat& line) { return FindAllEnds(line, shape); }) &&
        std::ranges::all_of(shape.FDimImpartLatGrupa,
                            [&](TImpartLat& line) { return FindFaceEnds(line, shape, cpTotal); })) {
        for (TOchi* child : opening.Ochiuri())
            Reface_FormaNCote(*child);
        return true;
    }
    // This goes through the window because the children may already be in its lists. A caller that
    // lists children afterwards then finds none.
    GolesteOchiulDupaNr(*opening.FParinteFereastraUsa, opening.FNrOchi);
    return false;
}

void RefaceImbinariBandouriNereg(TOchi& opening) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    for (int i = 0; i < opening.Ochiuri().size() - 1; ++i) {
        // The second kind of meeting is tried before the first, and a mullion with neither leaves
        // the joints as they are.
        TLatura* after = BandouPeTocSiPragL(opening, i, 2);
        if (!after)
            after = BandouPeTocSiPragL(opening, i, 1);
        if (!after)
            continue;
        TLatura* before = after->LSt();
        TProfil& mullion = *opening.PProfilBandou(i);
        // The tables and the series are the same for each mullion, so without them there is no
        // point in going on to the next.
        TBazaDateCDS* tables = opening.FOVEng.VarDefO().FTab.get();
        if (!tables || !tables->SeteazaSerie(window.FSerieProfile))
            return;
        const TCornerOptions options{.InverseazaP1P2 = EOchiInTocCuDescExt(opening)};
        // The mullion splits one corner into two joints: from the side before it to the mullion,
        // and from the mullion to the side after it. The two side profiles are then applied to the
        // whole window, so that other pieces of the same bars agree with them.
        SeteazaImbinarileLaColturiP1P2(*tables->cdsImbinariColt, before->FProfil, mullion, options);
        SeteazaImbinarileLaColturiP1P2(*tables->cdsImbinariColt, mullion, after->FProfil, options);
        AplicaTProfilInToataFerestra(window, before->FProfil);
        AplicaTProfilInToataFerestra(window, after->FProfil);
        CalculeazaPuncteInterioare(opening);
    }
}

// Grouped lines

bool RecalculeazaLiniiGrupate(TOchi& opening, TTipImpNereg kind, TDimImpartLat& lines) {
    if (!opening.FFormaNereg)
        return false;
    TFormaNereg& shape = *opening.FFormaNereg;
    // The work is done on a copy, so that a line that misses the opening leaves both the caller's
    // lines and the stored groups untouched.
    TDimImpartLat placed = lines;
    if (kind == TTipImpNereg::tinLaturaUnghi)
        PlaceLinesOnSelectedSide(shape, placed);
    for (TImpartLat& line : placed)
        if (!FindAxisEnds(line, *shape.Latura()) || !FindFaceEnds(line, shape, cpTotal))
            return false;

    // `lines` may be the very list of groups, as it is when all are recalculated. The loop
    // therefore runs over `placed`, which adding to the groups can't move.
    lines = placed;
    TDimImpartLat& groups = shape.FDimImpartLatGrupa;
    for (const TImpartLat& line : placed) {
        // A group number occurs once in the list. With groups 1 and 2 stored, a line of group 2
        // replaces the second and one of group 3 is added.
        const auto same = std::ranges::find(groups, line.IDGrupa, &TImpartLat::IDGrupa);
        (same == groups.end() ? groups.emplace_back() : *same) = line;
    }
    return true;
}

// They are passed as straight lines, so they aren't placed on the selected side a second time.
bool RecalculeazaImpartireNeregGrupata(TOchi& opening) {
    return opening.FFormaNereg && RecalculeazaLiniiGrupate(opening, TTipImpNereg::tinDreapta,
                                                           opening.FFormaNereg->FDimImpartLatGrupa);
}

void Copiaza_DimImpartLatGrupa(TOchi& opening, const TFormaNereg& source) {
    if (!opening.FFormaNereg)
        return;
    opening.FFormaNereg->CopiazaDimImpartLatGrupa(source);
    RecalculeazaImpartireNeregGrupata(opening);
}

void Seteaza_DimImpartLatGrupa_DreaptaImp(TFereastraUsa& window, int idGrupa,
                                          TEcuatieDreapta line) {
    for (TOchi* opening : window.FOchiuri) {
        TImpartLat* grouped = GroupLineOf(*opening, idGrupa);
        if (!grouped)
            continue;
        grouped->DreaptaImp = line;
        RecalculeazaImpartireNeregGrupata(*opening);
    }
}
