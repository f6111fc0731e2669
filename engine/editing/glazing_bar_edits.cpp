/*
 * Moves the selected glazing bar of an opening or changes the margins at its ends. A typed
 * position becomes an axis in TypedAxis and is set by MoveSelectedBar, while margins, typed or
 * found from crossing bars, go through SetMargins. A value that doesn't fit is dropped silently,
 * and the window is marked as changed only when something was set. The helpers index FItem with
 * the selection unchecked, so the two public functions check it first.
 */
#include "engine/editing/glazing_bar_edits.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/functions/tables.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/window.h"
#include "engine/operations/create/series_tables.h"

#include <optional>

namespace {

double ExtentAcross(const TSprosuri& bars, const TSpros& bar) {
    return bar.Oriz ? bars.HeightT() : bars.WidthT();
}

// The distance may be typed from the start, from the far side, or from the bar numbered in Tag. In
// an extent of 1000, 300 from the far side gives 700; 150 from a bar at 400 gives 550 or 250.
std::optional<double> TypedAxis(const TSprosuri& bars, const TEditCota& edit, int value) {
    if (edit.Kind == TEditKind::SprosCota)
        return value;
    if (edit.Kind == TEditKind::SprosCota2)
        return ExtentAcross(bars, bars.FItem[bars.FNrSprosSel]) - value;
    if (!bars.ItemIndexInRange(edit.Tag))
        return std::nullopt;
    return bars.FItem[edit.Tag].CotaT + (edit.Kind == TEditKind::SprosCota1Sp ? value : -value);
}

void MoveSelectedBar(TSprosuri& bars, double axis) {
    TSpros& bar = bars.FItem[bars.FNrSprosSel];
    if (axis <= -1 || axis == bar.CotaT || axis >= ExtentAcross(bars, bar))
        return;
    bar.CotaT = axis;
    // SetMargins and ShortenToNextBar measure from Int1 and Int2, so these must follow the new
    // position.
    bars.CalculeazaInt1Int2Sp(bars.FNrSprosSel);
    bars.FParinteOchi->FParinteFereastraUsa->MarkChanged();
}

/// What is taken of a bar so that it fits between its ends.
double EndClearance(const TSprosuri& bars) {
    const bool areApplied = bars.FTip == tsAPLICAT;
    const TBazaDateCDS tables(
        {areApplied ? tabSprosuriAplicateProfile : tabSprosuriInterioareProfile},
        bars.FParinteOchi->FOVEng.DateCache());
    TDataSet* articles = areApplied ? tables.cdsSprAplPr : tables.cdsSprIntPr;
    // CotaCapat counts once for each end; an article that isn't found takes nothing.
    return LocateIfOpen(*articles, "Cod_Mag", {bars.FCod})
               ? 2 * TCurrentRow(*articles).Real("CotaCapat")
               : 0;
}

/// Unless nothing would be left of the bar.
void SetMargins(TSprosuri& bars, double first, double second) {
    constexpr double rounding = 1e-6;
    const TSpros& bar = bars.FItem[bars.FNrSprosSel];
    // What remains must exceed the clearance: from 0 to 500 with margins of 200 and 290, 10 is
    // left, which a clearance of 10 refuses.
    if ((first == bar.Marg1 && second == bar.Marg2) ||
        bar.Int2 - second - (bar.Int1 + first) <= EndClearance(bars) + rounding)
        return;
    bars.SetMarg1(bars.FNrSprosSel, first);
    bars.SetMarg2(bars.FNrSprosSel, second);
    bars.FParinteOchi->FParinteFereastraUsa->MarkChanged();
}

} // namespace

void EditCotaKeyDown(TSprosuri& bars, const TEditCota& edit, int value) {
    const int selected = bars.FNrSprosSel;
    if (!bars.ItemIndexInRange(selected) || value < 0)
        return;
    const TSpros& bar = bars.FItem[selected];
    if (edit.Kind == TEditKind::SprosMarg1)
        SetMargins(bars, value, bar.Marg2);
    else if (edit.Kind == TEditKind::SprosMarg2)
        SetMargins(bars, bar.Marg1, value);
    else if (const std::optional<double> axis = TypedAxis(bars, edit, value))
        MoveSelectedBar(bars, *axis);
}

void ShortenToNextBar(TSprosuri& bars, bool firstEnd) {
    const int selected = bars.FNrSprosSel;
    if (!bars.ItemIndexInRange(selected))
        return;
    const TSpros& bar = bars.FItem[selected];
    // A bar on which the end already rests is left out, so a further click goes on to the next
    // one.
    constexpr double touching = 0.001;
    std::vector<double> crossings; // in the shape in which its ends count, as they do
    for (const TSpros& other : bars.FItem)
        if (other.Oriz != bar.Oriz && other.Cota > bar.Capat1() + touching &&
            other.Cota < bar.Capat2() - touching)
            crossings.push_back(other.Cota);
    if (crossings.empty())
        return;
    // Margins count from Int1 and Int2: with Int1 at 100 and the nearest crossing at 350, the
    // first margin becomes 250.
    if (firstEnd)
        SetMargins(bars, std::ranges::min(crossings) - bar.Int1, bar.Marg2);
    else
        SetMargins(bars, bar.Marg1, bar.Int2 - std::ranges::max(crossings));
}
