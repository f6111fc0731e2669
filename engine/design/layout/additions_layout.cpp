/*
 * Places the extra bars along the sides of a window or panel and works out what they add to its
 * size. Edits lead to Recalculeaza, which fits the grille bars, notes where the edges of
 * neighbouring lists cross, picks each bar's corners from these crossings by its overlaps, and
 * sums up the totals last. The steps pass their results on in the bars themselves, so their order
 * matters. A window whose total size changes makes its panel follow, and the panel then comes
 * through Recalculeaza for its own bars.
 */
#include "engine/design/layout/additions_layout.h"

#include "engine/core/engine_base.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/angles.h"
#include "engine/model/model_state.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_corners.h"
#include "engine/vocabulary/sides.h"

namespace {

/// The edge of a bar that is further from the side; for 0, the side itself.
TDreaptaSauCerc FarEdge(const TProfileSupLatura& list, int index) {
    const double width = list.C_TotalPart(index);
    return list.FLatura->DreaptaSauCercDr(list.FSpreInterior ? width : -width);
}

/// Whether a side all but continues the one before it.
bool RunsOnFromLeft(const TLatura& side) {
    // Corners from 169 to 191 degrees count as running on.
    constexpr double mostDegrees = 11;
    return std::abs(side.UnghiCuLatSt() - 180) <= mostDegrees;
}

/// Where an edge meets the line that halves the corner at the start of a side.
std::optional<TPointD> OnBisector(const TDreaptaSauCerc& edge, const TLatura& side) {
    TDreaptaSauCerc bisector;
    bisector.P1 = side.P1();
    // The side's direction, turned about the corner by half its angle: 45 degrees for a square
    // corner, 90 where the sides form a straight line.
    bisector.P2 =
        RotestePunct(side.PunctPeTangentaLaP1(), side.P1(), Radians(side.UnghiCuLatSt() / 2));
    return IntersectiaCeaMaiApropiata(edge, bisector, side.P1());
}

TCerc CircleOrNone(const TDreaptaSauCerc& edge) {
    return edge.EsteCerc() ? edge.Cerc() : TCerc{};
}

/// A grille across the whole top or bottom of a window stops short of the bars beside it.
void FitGrille(const TProfileSupLatura& list, TProfilSupLatura& bar) {
    const TAccesoriu* grille = AccesoriulGrilei(*list.FParinteObj, bar);
    if (!grille)
        return;
    const TTipSelectieOchi sizedBy = grille->TipSelectieOchiAcc();
    const TPozitieProfilSDSJ place = PozProfilDinPozitieProfilRO(grille->PozitieFataDeFer);
    if ((sizedBy != tsoOchiRadacina && sizedBy != tsoDimTotaleFer) ||
        (place != ppSus && place != ppJos))
        return;
    // An overlap above 0 takes the bar across its neighbour's bars, so their whole width comes off
    // again: with 40 there, it starts 40 later. FindCorners applies these two values.
    bar.FProfil.C_Bandou1 = bar.FSuprSt > 0 ? list.PrSupSt()->C_Total() : 0;
    bar.FProfil.C_Bandou2 = bar.FSuprDr > 0 ? list.PrSupDr()->C_Total() : 0;
}

/// Tells the bars at the corner where a list starts where each of their edges crosses each edge of
/// the other side. Where sides run on into each other these cross far away, if at all, and all bars
/// end on the line that halves the corner.
void FindCrossingsAtStart(TProfileSupLatura& list) {
    const TProfileSupLatura& left = *list.PrSupSt_CelMaiDinStColiniar();
    const TLatura& side = *list.FLatura;
    // Edge k is the far edge of bar k and the near edge of bar k + 1, and edge 0 is the side
    // itself. Two bars thus have edges 0 to 2, and the outermost ones border on a single bar.
    for (int k = 0; k <= list.Count(); ++k) {
        const TDreaptaSauCerc own = FarEdge(list, k);
        TProfilSupLatura* inside = list.GetProfile(k);
        TProfilSupLatura* outside = list.GetProfile(k + 1);
        if (inside)
            inside->FCercExt = CircleOrNone(own);
        if (outside)
            outside->FCercInt = CircleOrNone(own);

        // Both lists are filled at once: FI1 of a bar here is indexed by the neighbour's edge, FI2
        // of the neighbour's bar by the edge here. A bar's FI2 therefore waits for the list after
        // it.
        for (int j = 0; j <= left.Count(); ++j) {
            const TDreaptaSauCerc theirs = FarEdge(left, j);
            std::optional<TPointD> crossing;
            if (!RunsOnFromLeft(side))
                crossing =
                    NearestCrossing(theirs, own, list.Count() > 0 ? own.P1 : theirs.P2, side);
            const TPointD ownEnd = crossing ? *crossing : OnBisector(own, side).value_or(own.P1);
            const TPointD theirEnd =
                crossing ? *crossing : OnBisector(theirs, side).value_or(theirs.P2);
            if (inside)
                inside->FI1Ext.Set(j, ownEnd);
            if (outside)
                outside->FI1Int.Set(j, ownEnd);
            if (TProfilSupLatura* bar = left.GetProfile(j))
                bar->FI2Ext.Set(k, theirEnd);
            if (TProfilSupLatura* bar = left.GetProfile(j + 1))
                bar->FI2Int.Set(k, theirEnd);
        }
    }
}

void FindCorners(const TProfileSupLatura& list, int index) {
    TProfilSupLatura& bar = *list.GetProfile(index);
    const int atStart = bar.FSuprSt;
    const int atEnd = bar.FSuprDr;
    const TProfilSupLatura* left = list.PrSupSt_CelMaiDinStColiniar()->GetProfile(atStart);
    const TProfilSupLatura* right = list.PrSupDr_SarindIntaiPesteColiniare()->GetProfile(atEnd);
    const bool mitredAtStart =
        left && left->FSuprDr == atStart && list.ProfileleDedesuptAuSuprStMaiMicDecat(index);
    const bool mitredAtEnd =
        right && right->FSuprSt == atEnd && list.ProfileleDedesuptAuSuprDrMaiMicDecat(index);

    // With an overlap of 1, a mitred start takes crossing 0 for the near edge and crossing 1 for
    // the far one, which slants the end; otherwise both edges stop at crossing 1. An overlap of 0
    // can't be mitred, as bars count from 1, and this keeps the index from reaching -1.
    bar.FP1 = bar.FI1Int[mitredAtStart ? atStart - 1 : atStart];
    bar.FP2 = bar.FI1Ext[atStart];
    bar.FP3 = bar.FI2Ext[atEnd];
    bar.FP4 = bar.FI2Int[mitredAtEnd ? atEnd - 1 : atEnd];

    bar.FP1 = PunctPeDreaptaLaDistanta(bar.FP1, bar.FP4, bar.FProfil.C_Bandou1);
    bar.FP2 = PunctPeDreaptaLaDistanta(bar.FP2, bar.FP3, bar.FProfil.C_Bandou1);
    bar.FP4 = PunctPeDreaptaLaDistanta(bar.FP4, bar.FP1, bar.FProfil.C_Bandou2);
    bar.FP3 = PunctPeDreaptaLaDistanta(bar.FP3, bar.FP2, bar.FProfil.C_Bandou2);

    // The crossings go by near and far, the finished bar by inner and outer, so the swap comes
    // last. FindCrossingsAtStart has to set the circles afresh before each run, or a second swap
    // would turn them back.
    if (list.FSpreInterior) { // its near edge is the outer one
        std::swap(bar.FP1, bar.FP2);
        std::swap(bar.FP3, bar.FP4);
        std::swap(bar.FCercInt, bar.FCercExt);
    }
}

/// A bar that is longer than its side doesn't make the item larger that way.
TBounds BoundsWithBars(const TFormaNereg& shape) {
    TBounds box = shape.DeterminaMargini();
    for (const TProfileSupLatura* list : ListaProfileSupLat(shape)) {
        const TLatura& side = *list->FLatura;
        for (const TProfilSupLatura* bar : list->ListaProfile()) {
            // FP2 to FP3 is the outer edge, known only after FindCorners. A slanted side can widen
            // the box both ways.
            const TBounds edge = LimiteArc(bar->FP2, bar->FP3, bar->FCercExt, side.FDirBolta);
            if (!side.EsteDreaptaOrizontala()) {
                box.XMin = std::min(box.XMin, edge.XMin);
                box.XMax = std::max(box.XMax, edge.XMax);
            }
            if (!side.EsteDreaptaVerticala()) {
                box.YMin = std::min(box.YMin, edge.YMin);
                box.YMax = std::max(box.YMax, edge.YMax);
            }
        }
    }
    return box;
}

void RecalculeazaTotaluri(TProfileSupPeLaturi& additions) {
    const TFormaNereg* shape = additions.FormaNereg();
    if (!shape)
        return;
    const bool isInward = additions.SpreInterior();
    const auto inwards = [&](const TLatura* side) {
        return isInward && side->FProfileSupLatura ? side->FProfileSupLatura->C_Total() : 0;
    };
    additions.FC_TotalIntSt = inwards(shape->LaturaSt());
    additions.FC_TotalIntDr = inwards(shape->LaturaDr());
    additions.FC_TotalIntSus = inwards(shape->LaturaSus());
    additions.FC_TotalIntJos = inwards(shape->LaturaJos());

    const TBounds frame = shape->DeterminaMargini();
    // Inward bars leave the outer totals at 0. With a frame from 0 to 1000 and outward bars
    // reaching -30 and 1020, these are 30 and 20, and a window 1000 wide totals 1050.
    const TBounds all = isInward ? frame : BoundsWithBars(*shape);
    additions.FC_TotalExtSt = frame.XMin - all.XMin;
    additions.FC_TotalExtDr = all.XMax - frame.XMax;
    additions.FC_TotalExtSus = frame.YMin - all.YMin;
    additions.FC_TotalExtJos = all.YMax - frame.YMax;

    if (auto* window = dynamic_cast<TFereastraUsa*>(additions.FParinteObj)) {
        window->FTotalWidth = window->FWidth + additions.FC_TotalExtSt + additions.FC_TotalExtDr;
        window->FTotalHeight =
            window->FHeight + additions.FC_TotalExtSus + additions.FC_TotalExtJos;
        // FSizeInPanel still holds the size at the panel's last layout. The panel needs it to see
        // which coupling profiles matched this window, until PlaceParts renews it.
        if (window->FSizeInPanel != TPointD{window->FTotalWidth, window->FTotalHeight})
            FollowInPanel(*window);
    } else if (auto* panel = dynamic_cast<TPanou*>(additions.FParinteObj)) {
        PlaceParts(*panel);
    }
}

} // namespace

const TAccesoriu* AccesoriulGrilei(const TObjComanda& owner, const TProfilSupLatura& bar) {
    const auto* window = dynamic_cast<const TFereastraUsa*>(&owner);
    if (!window || !bar.FEsteAcc || !bar.EsteVertical() || bar.FCercInt.r != 0 ||
        bar.FCercExt.r != 0)
        return nullptr;
    return window->PrSup().AccesoriuDupaIDProfil(bar.FProfil.IDUnicProfil);
}

void Recalculeaza(TProfileSupPeLaturi& additions) {
    if (!additions.FormaNereg())
        return;
    // Comes first, because the bars are placed along the sides of this outline.
    if (auto* panel = dynamic_cast<TPanou*>(additions.FParinteObj))
        AjusteazaFormaNereg(*panel);
    additions.CreazaProfileSupLatura();
    for (const TProfileSupLatura* list : additions.Liste())
        for (TProfilSupLatura* bar : list->ListaProfile())
            FitGrille(*list, *bar);

    additions.FParinteObj->MarkChanged();
    // Two passes, because a bar's crossings at its end are written by the list after it, and
    // because FindCorners uses the overlaps as indices, which CorecteazaSuprapuneri may still have
    // to settle.
    const std::vector<TProfileSupLatura*> lists = ListaProfileSupLat(*additions.FormaNereg());
    for (TProfileSupLatura* list : lists) {
        FindCrossingsAtStart(*list);
        list->CorecteazaSuprapuneri(false);
    }
    for (const TProfileSupLatura* list : lists)
        for (int index = 1; index <= list->Count(); ++index)
            FindCorners(*list, index);
    RecalculeazaTotaluri(additions);
}

// Edits

void CopiazaProfileSupLatura(TProfileSupPeLaturi& additions, const TFormaNereg& source,
                             bool genereazaIDUnicProfil) {
    additions.CreazaProfileSupLatura();
    // Sides are matched by number; one without a counterpart that has a list keeps its own bars.
    for (TProfileSupLatura* list : additions.Liste())
        if (const TLatura* original = ItemAt(source.Laturi(), list->FLatura->NrLatura());
            original && original->FProfileSupLatura)
            list->Assign(*original->FProfileSupLatura, genereazaIDUnicProfil);
    Recalculeaza(additions);
}

void SetSpreInterior(TProfileSupPeLaturi& additions, bool value) {
    if (value == additions.SpreInterior() || !additions.FormaNereg())
        return;
    additions.FParinteObj->MarkChanged();
    for (TProfileSupLatura* list : additions.Liste())
        list->FSpreInterior = value;
    Recalculeaza(additions);
}

bool Delete(TProfileSupLatura& list, int index, bool stergeOriceTip) {
    const TProfilSupLatura* bar = list.GetProfile(index);
    if (!bar)
        return false;
    TObjComanda& owner = *list.FParinteObj;
    const bool isOrphan =
        bar->FEsteAcc && !owner.PrSup().AccesoriuDupaIDProfil(bar->FProfil.IDUnicProfil);
    if (!stergeOriceTip && !isOrphan && !bar->EsteProfil())
        return false;
    owner.MarkChanged();
    list.FProfile.erase(list.FProfile.begin() + index - 1);
    Recalculeaza(owner.PrSup());
    return true;
}

void DeleteAll(TProfileSupLatura& list) {
    TObjComanda& owner = *list.FParinteObj;
    owner.MarkChanged();
    list.FProfile.clear();
    // While this flag is set, the corners and totals stay as they were, although the bars are
    // gone.
    if (!owner.FOVEng.VarDefO().swSeDeschideCFU)
        Recalculeaza(owner.PrSup());
}

void StergePrSupCaAccDacaAccNuMaiExista(TObjComanda& item) {
    if (!AsPanel(item) && AsWindow(item).InCursDeModificare)
        return;
    for (TProfileSupLatura* list : item.PrSup().Liste()) {
        // Counts down because Delete closes the gap: going up, with bars 2 and 3 both to go, bar 3
        // would become 2 and be passed over.
        for (int index = list->Count(); index >= 1; --index) {
            const TProfilSupLatura& bar = *list->GetProfile(index);
            if (bar.FEsteAcc && !item.PrSup().AccesoriuDupaIDProfil(bar.FProfil.IDUnicProfil))
                Delete(*list, index, true);
        }
    }
}
