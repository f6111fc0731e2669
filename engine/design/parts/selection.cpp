/*
 * What is picked in a window is kept in its FSelection: an opening with others beside it or a
 * mullion, and also a piece and up to two glazing bars. SetOchiSel and SetBandouSelectat each
 * clear what the other sets, so an opening and a mullion aren't selected together through them.
 * These picks are numbers and indexes that are looked up again at each use, so they can outlive a
 * change of structure and then give null. The selected side is different: the outline itself holds
 * it as a pointer.
 */
#include "engine/design/parts/selection.h"

#include "engine/design/parts/hit_tests.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/places.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/mullions_by_id.h"
#include "engine/model/shape_queries.h"

namespace {

// The number is stored even if no opening has it, so a miss also drops the earlier opening and
// mullion. Looking it up afterwards tells whether there was a hit.
bool SelectOpening(TFereastraUsa& window, int nrOchi) {
    SetOchiSel(window, nrOchi);
    return window.OchiSelectat() != nullptr;
}

bool SelectWithOtherLeaf(TFereastraUsa& window, int nrOchi) {
    if (!SelectOpening(window, nrOchi))
        return false;
    // The leaf that was hit stays the main selection and its partner joins as a further one. This
    // has to follow SelectOpening, which empties OchiuriSel.
    if (const TOchi* partner = window.OchiSelectat()->OchiLangaStulp())
        window.FSelection.OchiuriSel = {partner->FNrOchi};
    return true;
}

bool PickSecondBar(TFereastraUsa& window, const TPointD& point, bool isLevel) {
    const TPickedBar first = window.FSelection.SprosSel1;
    for (const TOchi* opening : OpeningsWithBarsAt(window, point)) {
        // Only a bar that runs the same way as the first will do, because AlignGlazingBar measures
        // both along one axis.
        if (!opening->FSprosuri->SelecteazaSpros(point, false, isLevel, !isLevel))
            continue;
        const TPickedBar second{opening->FNrOchi, opening->FSprosuri->FNrSprosSel};
        // Hitting the first bar again isn't a second pick, but the first stays picked and the user
        // can try once more.
        if (second.NrOchi == first.NrOchi && second.NrSpros == first.NrSpros)
            return false;
        window.FSelection.SprosSel2 = second;
        return true;
    }
    // A miss lets both picks go, so the next call starts with a first bar again.
    DeselecteazaSprosuri(window);
    return false;
}

} // namespace

void DeselecteazaTotul(TFereastraUsa& window) {
    DeselecteazaOchi(window);
    DeselecteazaSprosuri(window);
}

// Openings

void SetOchiSel(TFereastraUsa& window, int nrOchi) {
    window.FSelection.OchiSel = nrOchi;
    DeselecteazaOchiuriPtEgalizare(window);
    DeselecteazaBandou(window);
}

void SelecteazaOchi(TFereastraUsa& window, int nrOchi) {
    // An unknown number leaves the selection as it was, whereas SetOchiSel would store it and lose
    // the old one.
    if (window.OchiDupaNr(nrOchi))
        SetOchiSel(window, nrOchi);
}

void SelecteazaRadacina(TFereastraUsa& window) {
    if (!window.FOchiuri.empty())
        SetOchiSel(window, window.FOchiuri.front()->FNrOchi);
}

TOchi* SelecteazaOchiParinte(TFereastraUsa& window) {
    const TOchi* selected = window.OchiSelectat();
    if (!selected)
        return nullptr;
    TOchi* parent = selected->OpeningAbove();
    // At the root there is nothing above, so the root stays selected and the caller gets null.
    if (parent)
        SetOchiSel(window, parent->FNrOchi);
    return parent;
}

void SelecteazaToateOchiurileDinOchiul(TFereastraUsa& window, const TOchi& parent) {
    const TPointers<TOchi> children = parent.Ochiuri();
    if (children.size() < 2)
        return;
    // This comes before the loop because it empties OchiuriSel. Children 4, 5 and 6 end up as
    // OchiSel 4 and OchiuriSel {5, 6}.
    SetOchiSel(window, children.front()->FNrOchi);
    for (int i = 1; i < children.size(); ++i)
        window.FSelection.OchiuriSel.push_back(children[i]->FNrOchi);
}

bool Selecteaza(TFereastraUsa& window, const TPointD& point, bool doarOchiuri) {
    // A mullion near the point takes precedence over the opening there, unless only openings are
    // wanted.
    if (doarOchiuri || !VerificaBandouApropiat(window, point, true))
        return SelectOpening(window, NrOchiNeimpartitLaPunct(window, point));
    // The mullion is already stored; setting it again clears the selected openings, which
    // VerificaBandouApropiat leaves alone.
    SetBandouSelectat(window, window.FSelection.BandouSelectat);
    return true;
}

bool SelecteazaCercevea(TFereastraUsa& window, const TPointD& point) {
    return SelectOpening(window, NrOchiCuCerceveaLaPunct(window, point));
}

bool SelecteazaOchiCuTermopan(TFereastraUsa& window, const TPointD& point) {
    return SelectOpening(window, NrOchiCuTermopanLaPunct(window, point));
}

bool SelecteazaOchiInToc(TFereastraUsa& window, const TPointD& point) {
    return SelectOpening(window, NrOchiInTocLaPunct(window, point));
}

bool SelecteazaOchiCuCercevea(TFereastraUsa& window, const TPointD& point) {
    return SelectWithOtherLeaf(window, NrOchiCuRamaLaPunct(window, point));
}

bool SelecteazaToculCompletSauOchiNeimpartitPeToculDeJos(TFereastraUsa& window,
                                                         const TPointD& point) {
    return SelectWithOtherLeaf(window, NrOchiPeToculDeJosLaPunct(window, point));
}

int OchiuriSel(const TFereastraUsa& window, int index) {
    const std::vector<int>& numbers = window.FSelection.OchiuriSel;
    return index >= 0 && index < int(numbers.size()) ? numbers[size_t(index)] : -1;
}

void OchiuriSel_SelectSauDeselect(TFereastraUsa& window, int nrOchi) {
    // std::erase returns how many it removed, so the number is added only if it wasn't there.
    if (std::erase(window.FSelection.OchiuriSel, nrOchi) == 0)
        window.FSelection.OchiuriSel.push_back(nrOchi);
}

void DeselecteazaOchiuriPtEgalizare(TFereastraUsa& window) {
    window.FSelection.OchiuriSel.clear();
}

// The mullion

void SetBandouSelectat(TFereastraUsa& window, const TBandouSelectat& mullion) {
    window.FSelection.BandouSelectat = mullion;
    window.FSelection.OchiSel = -1;
    DeselecteazaOchiuriPtEgalizare(window);
}

void DeselecteazaBandou(TFereastraUsa& window) {
    // This is enough to deselect: the functions that read the mullion find it through
    // OchiParinteBandouSelectat, which needs a valid opening. IndexBandou keeps its old value and
    // means nothing by itself.
    window.FSelection.BandouSelectat.IndexOchi = -1;
}

bool VerificaBandouApropiat(TFereastraUsa& window, const TPointD& point, bool selecteaza) {
    const std::optional<TBandouSort> mullion = BandouLaPunct(window, point);
    // When selecting, the old mullion goes even if no new one is found; without `selecteaza` this
    // is a mere test that changes nothing.
    if (selecteaza)
        DeselecteazaBandou(window);
    if (selecteaza && mullion) {
        window.FSelection.BandouSelectat.IndexOchi = window.IndexOchi(mullion->Ochi);
        window.FSelection.BandouSelectat.IndexBandou = mullion->IndexBnd;
    }
    return mullion.has_value();
}

TOchi* OchiParinteBandouSelectat(const TFereastraUsa& window) {
    const TBandouSelectat& mullion = window.FSelection.BandouSelectat;
    TOchi* opening = ItemAt(window.FOchiuri, mullion.IndexOchi);
    // Both indexes are checked against the window as it is now, since mullions may have gone since
    // the pick.
    const bool hasIt =
        opening && mullion.IndexBandou >= 0 && mullion.IndexBandou < NumarBandouri(*opening);
    return hasIt ? opening : nullptr;
}

bool BandouSelectatValid(const TFereastraUsa& window) {
    return OchiParinteBandouSelectat(window) != nullptr;
}

TImpartLat* ImpLatSelectat(const TFereastraUsa& window) {
    const TOchi* opening = OchiParinteBandouSelectat(window);
    return opening ? PImpartLatNereg(*opening, window.FSelection.BandouSelectat.IndexBandou)
                   : nullptr;
}

TImpartLat* ImpLatSelectatSauGrupa(const TFereastraUsa& window) {
    TImpartLat* line = ImpLatSelectat(window);
    // A line with an IDGrupa above 0 is only a part, so the line of its group is returned in its
    // place.
    return line && line->IDGrupa > 0 ? ImpartLatGrupa(window, line->IDGrupa) : line;
}

const TProfil& ProfilBandouSelectat(const TFereastraUsa& window) {
    const TOchi* opening = OchiParinteBandouSelectat(window);
    // The empty profile spares callers a test for null.
    return opening ? ProfilBandou(*opening, window.FSelection.BandouSelectat.IndexBandou)
                   : ProfilGol();
}

TOchi* OchiStBandouSelectat(const TFereastraUsa& window) {
    return OchiStBandou(window, ProfilBandouSelectat(window).IDUnicProfil);
}

TOchi* OchiDrBandouSelectat(const TFereastraUsa& window) {
    return OchiDrBandou(window, ProfilBandouSelectat(window).IDUnicProfil);
}

// The side

TLatura* LaturaSelectata(const TFereastraUsa& window) {
    return window.FormaNereg() ? window.FormaNereg()->FLaturaSelectata : nullptr;
}

void SelecteazaLaturaAnterioara(TFereastraUsa& window) {
    if (LaturaSelectata(window))
        window.FormaNereg()->SelecteazaLaturaAnterioara();
}

void SelecteazaLaturaUrmatoare(TFereastraUsa& window) {
    if (LaturaSelectata(window))
        window.FormaNereg()->SelecteazaLaturaUrmatoare();
}

bool SelecteazaPunctApropiat(TFereastraUsa& window, const TPointD& point, double distCaptura) {
    TFormaNereg* outline = window.FormaNereg();
    if (!outline)
        return false;
    // Only the start of each side is measured, because its end is the start of the next one.
    const auto distance = [&](const TLatura* side) { return Distanta(side->P1(), point); };
    // The outline must have at least one side, or there would be nothing to dereference. Of
    // equally near corners the first wins.
    TLatura* nearest = *std::ranges::min_element(outline->Laturi(), {}, distance);
    // A corner exactly at `distCaptura` is already too far, and the side selected before stays
    // selected.
    if (distance(nearest) >= distCaptura)
        return false;
    outline->FLaturaSelectata = nearest;
    return true;
}

double XPunctLaturaSelectata(const TFereastraUsa& window) {
    const TLatura* side = LaturaSelectata(window);
    return side ? side->FX : 0;
}

double YPunctLaturaSelectata(const TFereastraUsa& window) {
    const TLatura* side = LaturaSelectata(window);
    return side ? side->FY : 0;
}

double UnghiLaturaSelectata(const TFereastraUsa& window) {
    const TLatura* side = LaturaSelectata(window);
    return side ? side->FUnghi : 0;
}

// The piece

double LeftSel(const TFereastraUsa& window) {
    return Left(window, window.FSelection.NrBucataSel);
}

double TopSel(const TFereastraUsa& window) {
    return Top(window, window.FSelection.NrBucataSel);
}

double RightSel(const TFereastraUsa& window) {
    // Without a valid piece its left edge counts as 0, so this gives the total width and not 0.
    return Right(window, window.FSelection.NrBucataSel);
}

double BottomSel(const TFereastraUsa& window) {
    return Bottom(window, window.FSelection.NrBucataSel);
}

double LeftSel_Privitor(const TFereastraUsa& window) {
    return Left_Privitor(window, window.FSelection.NrBucataSel);
}

// Glazing bars

/// The glazing bars that a picked one belongs to, as long as it is there.
TSprosuri* BarsOfPick(const TFereastraUsa& window, const TPickedBar& pick) {
    const TOchi* opening = window.OchiDupaNr(pick.NrOchi);
    TSprosuri* bars = opening ? opening->FSprosuri.get() : nullptr;
    return bars && bars->ItemIndexInRange(pick.NrSpros) ? bars : nullptr;
}

std::vector<TOchi*> OpeningsWithBarsAt(const TFereastraUsa& window, const TPointD& point) {
    return AllThat(window.FOchiuri, [&](const TOchi& opening) {
        const TFormaNereg* light = opening.FSprosuri ? opening.FSprosuri->FormaC_Total() : nullptr;
        return light && PunctInterior(*light, point);
    });
}

bool SelecteazaSprosuriPtAliniere(TFereastraUsa& window, const TPointD& point) {
    TPickedBar& first = window.FSelection.SprosSel1;
    // A first bar that still exists makes this the second pick. If it has gone in the meantime,
    // the call picks a first one afresh.
    if (const TSprosuri* bars = BarsOfPick(window, first))
        return PickSecondBar(window, point, bars->FItem[size_t(first.NrSpros)].Oriz);
    const std::vector<TOchi*> openings = OpeningsWithBarsAt(window, point);
    for (const TOchi* opening : openings) {
        opening->FSprosuri->SelecteazaSpros(point, false);
        // Where several openings lie under the point, the last one's bar is kept.
        first = {opening->FNrOchi, opening->FSprosuri->FNrSprosSel};
    }
    // True says that the point is in an opening with bars. Whether a bar was hit shows at the next
    // call, when BarsOfPick checks its index.
    return !openings.empty();
}

void AliniazaSprosuri(TFereastraUsa& window) {
    const TPickedBar moved = window.FSelection.SprosSel1, model = window.FSelection.SprosSel2;
    TSprosuri* bars = BarsOfPick(window, moved);
    const TSprosuri* modelBars = BarsOfPick(window, model);
    // Unless both bars still exist, nothing moves. The picks themselves are kept.
    if (bars && modelBars)
        AlignGlazingBar(*bars, moved.NrSpros, *modelBars, model.NrSpros);
}

// CotaT counts from the edge of a bar's own opening, so the two are compared in the panel's
// coordinates. A model at 300 in an opening that starts at 1000 has its target at 1300; in an
// opening that starts at 1200 the moved bar gets CotaT 100. An index out of range throws.
void AlignGlazingBar(TSprosuri& bars, int index, const TSprosuri& modelBars, int modelIndex) {
    const TSpros& model = modelBars.FItem.at(size_t(modelIndex));
    // The model's direction chooses the axis for both: Y for level bars, X for upright ones.
    const auto low = model.Oriz ? &TBounds::YMin : &TBounds::XMin;
    const auto high = model.Oriz ? &TBounds::YMax : &TBounds::XMax;
    const TBounds light = bars.MarginiTInPanou();
    const double target = modelBars.MarginiTInPanou().*low + model.CotaT;
    // The target must keep FC_Total from both edges, or the bar stays where it is. In an opening
    // from 1200 to 1800 with FC_Total 20, it may lie from 1220 to 1780.
    if (target < light.*low + bars.FC_Total || target > light.*high - bars.FC_Total)
        return;
    bars.FItem.at(size_t(index)).CotaT = target - light.*low;
    bars.CalculeazaInt1Int2Sp(index);
    // Reached only after a move, so a refused one doesn't flag the window.
    bars.FParinteOchi->FParinteFereastraUsa->RaiseFlags();
}

void DeselecteazaSprosuri(TFereastraUsa& window) {
    for (const TOchi* opening : window.FOchiuri)
        if (opening->FSprosuri)
            opening->FSprosuri->DeselecteazaSpros();
    // The bars remember their own picked one as well, so both records have to be cleared together.
    window.FSelection.SprosSel1 = window.FSelection.SprosSel2 = {};
}
