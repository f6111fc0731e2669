#include "engine/editing/glazing_bar_edits.h"

#include "engine/model/glazing-bars/glazing_bars.h"
#include "engine/model/windows/window.h"

#include <optional>

namespace {

double ExtentAcross(const TSprosuri& bars, const TSpros& bar) {
    return bar.Oriz ? bars.HeightT() : bars.WidthT();
}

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
    bars.CalculeazaInt1Int2Sp(bars.FNrSprosSel);
    bars.FParinteOchi->FParinteFereastraUsa->MarkChanged();
}

} // namespace

void EditCotaKeyDown(TSprosuri& bars, const TEditCota& edit, int value) {
    const int selected = bars.FNrSprosSel;
    if (!bars.ItemIndexInRange(selected) || value < 0)
        return;
    const TSpros& bar = bars.FItem[selected];
    if (edit.Kind == TEditKind::SprosMarg1) {
        if (value != bar.Marg1 && value < bar.Capat2() - bar.Int1)
            bars.SetMarg1(selected, value);
    } else if (edit.Kind == TEditKind::SprosMarg2) {
        if (value != bar.Marg2 && value < bar.Int2 - bar.Capat1())
            bars.SetMarg2(selected, value);
    } else if (const std::optional<double> axis = TypedAxis(bars, edit, value)) {
        MoveSelectedBar(bars, *axis);
    }
}

void ShortenToNextBar(TSprosuri& bars, bool firstEnd) {
    const int selected = bars.FNrSprosSel;
    if (!bars.ItemIndexInRange(selected))
        return;
    const TSpros& bar = bars.FItem[selected];
    constexpr double touching = 0.001;
    std::vector<double> crossings; // in the shape in which its ends count, as they do
    for (const TSpros& other : bars.FItem)
        if (other.Oriz != bar.Oriz && other.Cota > bar.Capat1() + touching &&
            other.Cota < bar.Capat2() - touching)
            crossings.push_back(other.Cota);
    if (crossings.empty())
        return;
    if (firstEnd)
        bars.SetMarg1(selected, std::ranges::min(crossings) - bar.Int1);
    else
        bars.SetMarg2(selected, bar.Int2 - std::ranges::max(crossings));
}
