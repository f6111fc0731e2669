/*
 * Applies changes to all windows of an order: one gives them another kind of muntin, the other
 * divides outline sides that are too long for the stock bars. For the latter, the bars are counted
 * for each side, the sides are divided in a copy, and the copy is rebuilt before it replaces the
 * window.
 */
#include "engine/operations/change/order_operations.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/copies.h"
#include "engine/model/order.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/window_change.h"
#include "foundation/numbers/rounding.h"

#include <numbers>

namespace {

/// Of the current row's profile, in millimetres.
double LongestStockBar(const TDataSet& profiles) {
    double longest = 0;
    // Reads LungBara, LungBara2, LungBara3 and so on up to the first column that doesn't exist. A
    // length of 6.5 becomes 6500; without any length the answer is 0.
    for (int nr = 1; const TField* length = profiles.FindField(
                         "LungBara" + (nr == 1 ? QString() : QString::number(nr)));
         ++nr)
        longest = std::max(longest, double(TrunchiazaPrecis(length->AsFloat() * 1000)));
    return longest;
}

int BarsNeededFor(const TLatura& side, TDataSet& profiles, double weld) {
    if (side.AreBolta() ||
        !profiles.Locate("COD_MAG;Varianta", {side.FProfil.Cod, side.FProfil.Varianta}))
        return 1;
    const double stock = LongestStockBar(profiles);
    const std::optional<TCuttingLengths> cut =
        CuttingLengths(side, false, weld / std::numbers::sqrt2);
    // With a stock of 6500, a cut of 6500 needs one bar, 7200 needs two and 13100 needs three. A
    // stock of 0 is ruled out before the division.
    return cut && stock > 0 && cut->LungT > stock ? ClampedInt(std::ceil(cut->LungT / stock)) : 1;
}

/// The sides are cut in a copy, so that a window which can't be rebuilt stays whole.
void SplitLongSides(TFereastraUsa& window, TDataSet& profiles) {
    const double weld = window.FOVEng.SetariOV().Read_CotaSudura(window.FSerieProfile);
    std::vector<int> bars;
    for (const TLatura* side : window.FormaNereg()->Laturi())
        bars.push_back(BarsNeededFor(*side, profiles, weld));
    // When one bar does for each side, the window isn't copied or rebuilt.
    if (std::ranges::max(bars) < 2)
        return;

    const auto copy = CopiazaFereastraUsa(window, {.PastreazaCoduriUnice = true});
    TakePlaceOf(*copy, window);
    // The sides are taken as a vector before the first cut, so that pieces added on the way aren't
    // visited and the index stays in step with bars.
    for (size_t i = 0; TLatura * side : copy->FormaNereg()->Laturi().ToVector()) {
        const int count = bars[i++];
        // Measured before cutting, so the pieces come out equal: 12000 over three bars gives 4000,
        // with two cuts, the second made in the side that the first one answers.
        const double piece = side->Length() / count;
        for (int cut = 1; cut < count; ++cut)
            side = ImparteInDoua(*side, piece);
    }
    // The colour can be empty because opSchimbProfil doesn't use it. If the rebuilding is refused,
    // only the copy is lost.
    if (auto rebuilt = SchimbaCuloareFerUsa(*copy, {}, opSchimbProfil, nullptr))
        PutInPlaceOf(window, std::move(rebuilt));
}

} // namespace

void SchimbaTipSprosuri(TComandaCFU& order, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours) {
    for (TFereastraUsa* window : order.ToateFerestrele())
        SchimbaTipSprosuri(*window, article, cTotal, colours);
}

void ImparteProfileTocDacaSuntMaiLungiDecatBara(TComandaCFU& order) {
    TOVEngineBase& engine = order.FOVEng;
    if (!engine.BazaDateDisponibila())
        return;
    TBazaDateCDS tables({tabProfile}, engine.DateCache());
    // The setting is read by series, so one order may have windows that are divided and others
    // that aren't. The tables move to a window's series only after the checks that don't need
    // them.
    for (TFereastraUsa* window : order.ToateFerestrele())
        if (window->swReConsum() && window->FormaNereg() &&
            engine.SetariOV().Read_ImparteProfileTocDacaSuntMaiLungiDecatBara(
                window->FSerieProfile) &&
            tables.SeteazaSerie(window->FSerieProfile) && tables.cdsProfile->Active())
            SplitLongSides(*window, *tables.cdsProfile);
}
