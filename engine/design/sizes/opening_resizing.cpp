/*
 * Resizes and moves rectangular openings together with their children, sashes and glazing bars.
 * Width and height share one set of functions, which get a TAxis that says which fields to use.
 * SetSize works downwards and lets the contents limit the result, so callers must read back the
 * size that was really taken. ChangeSize works upwards from a user's wish: it trades with a
 * neighbour, or passes the change on to the parent, the opening that holds the sash, or the
 * window. SetStartAndSize is the plain way down, which shares out a size without asking for
 * limits.
 */
#include "engine/design/sizes/opening_resizing.h"

#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/joints/sash_fit.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/window.h"
#include "foundation/numbers/rounding.h"

#include <numeric>

namespace {

/// Width or height: the same rules hold for both.
struct TAxis {
    // Pointers to members let one function serve both directions: `opening.*axis.Size` is FWidth
    // for one and FHeight for the other.
    double TOchi::*Start;
    double TOchi::*Size;
    TProfil TOchi::*Near; ///< the left or top profile
    TProfil TOchi::*Far;
    TImpartire InARow; ///< the division whose children follow each other along it
};

// Functions compare the address of their axis with these two constants, so pass them by reference;
// a copy would not be recognised.
constexpr TAxis acrossAxis{&TOchi::FLeft, &TOchi::FWidth, &TOchi::FProfilSt, &TOchi::FProfilDr,
                           imVERTICAL};
constexpr TAxis downAxis{&TOchi::FTop, &TOchi::FHeight, &TOchi::FProfilSus, &TOchi::FProfilJos,
                         imORIZONTAL};

// The depths of the two profiles together are the limit: with 70 on each side nothing goes below
// 140.
double SmallestSize(const TOchi& opening, const TAxis& axis) {
    return (opening.*axis.Near).C_Total + (opening.*axis.Far).C_Total;
}

// The opening must have a sash. The profiles are those of the sash's own opening, not of the one
// around it.
TSashBars BarsOfSash(const TOchi& opening) {
    TOchi& sash = *opening.FRama->FOchi;
    return {sash.FProfilSt, sash.FProfilSus, sash.FProfilDr, sash.FProfilJos};
}

/// From the near and from the far side of an opening to its sash.
std::pair<double, double> SashInsets(const TOchi& opening, const TAxis& axis) {
    const TDecalajeCercevea insets = CalculeazaDecalajeCercevea(opening, BarsOfSash(opening));
    return &axis == &acrossAxis ? std::pair(insets.St, insets.Dr)
                                : std::pair(insets.Sus, insets.Jos);
}

// Everything below moves by the same difference, so distances inside stay as they were. Glazing
// bars aren't recalculated here, unlike in PlaceAlong.
void MoveAlong(TOchi& opening, const TAxis& axis, double difference) {
    opening.FParinteFereastraUsa->MarkChanged();
    opening.*axis.Start += difference;
    for (TOchi* child : opening.Ochiuri())
        MoveAlong(*child, axis, difference);
    if (opening.FRama)
        MoveAlong(*opening.FRama->FOchi, axis, difference);
}

// Children shift by the difference: from 100 to 150, a child at 400 goes to 450. The sash is
// placed anew from its insets instead, so it also comes right if it wasn't in its place before.
void PlaceAlong(TOchi& opening, const TAxis& axis, double start) {
    const double difference = start - std::exchange(opening.*axis.Start, start);
    if (opening.FRama)
        PlaceAlong(*opening.FRama->FOchi, axis, start + SashInsets(opening, axis).first);
    for (TOchi* child : opening.Ochiuri())
        PlaceAlong(*child, axis, child->*axis.Start + difference);
    RecalculeazaSprosurile(opening);
}

void SetSize(TOchi& opening, const TAxis& axis, double value);

/// The opening follows what its sash accepts.
void SetSizeWithSash(TOchi& opening, const TAxis& axis, double value) {
    // The sash is sized first, and the opening is then built around what it accepted. With an
    // opening of 800 and a sash of 740 the margin is 60; if 100 is asked and the sash stops at
    // 140, the opening becomes 200.
    TOchi& sash = *opening.FRama->FOchi;
    const double margin = opening.*axis.Size - sash.*axis.Size;
    SetSize(sash, axis, value - margin);
    opening.*axis.Size = sash.*axis.Size + margin;

    // The insets are read only after this call, with the opening at its new size. The sash is then
    // moved and sized to them, while the opening keeps its size.
    ModificaC_LuftSupCcv(opening, opening.FModDeschidere, false, BarsOfSash(opening));
    const auto [nearInset, farInset] = SashInsets(opening, axis);
    MoveAlong(sash, axis, opening.*axis.Start + nearInset - sash.*axis.Start);
    SetSize(sash, axis, opening.*axis.Size - nearInset - farInset);
}

/// Children that lie side by side across the axis all get the size that the least yielding accepts.
void SetSizeOfAll(TOchi& opening, const TAxis& axis, double value) {
    double largest = value;
    for (TOchi* child : opening.Ochiuri()) {
        SetSize(*child, axis, value);
        largest = std::max(largest, child->*axis.Size);
    }
    // The first pass has already set the earlier children to the smaller value, so all need a
    // second one. If 300 is asked and one child stops at 350, every child is asked for 350.
    if (largest > value)
        for (TOchi* child : opening.Ochiuri())
            SetSize(*child, axis, largest);
    opening.*axis.Size = largest;
}

/// The part of each child that grows with its parent: lights that are equal stay so, and a fixed
/// height stays as it is.
std::vector<double> StretchingParts(const TOchi& opening, const TAxis& axis) {
    // There must be at least one child. Across, lights within 2 of the first count as equal and
    // become the weights, so growth is split almost evenly even if profiles make the children's
    // widths differ. Otherwise the widths are the weights.
    const double firstLight = Lumina_Width(*opening.Ochiuri().front());
    const bool equalLights = std::ranges::all_of(opening.Ochiuri(), [&](const TOchi* child) {
        return std::abs(Lumina_Width(*child) - firstLight) <= 2;
    });
    std::vector<double> parts;
    for (const TOchi* child : opening.Ochiuri())
        parts.push_back(&axis == &downAxis ? (child->FFixHeight ? 0 : child->FHeight)
                        : equalLights      ? Lumina_Width(*child)
                                           : child->FWidth);
    return parts;
}

void ShareSize(TOchi& opening, const TAxis& axis, double value) {
    const std::vector<double> parts = StretchingParts(opening, axis);
    const double allParts = std::accumulate(parts.begin(), parts.end(), 0.0);
    // When every height is fixed or 0, no child can take the difference, so the opening keeps its
    // height. Across, the same sum of 0 leads to equal shares instead.
    if (allParts == 0 && &axis == &downAxis)
        return;
    // Only the difference is shared. From 1200 to 1500 with parts of 400 and 800, the growth of
    // 300 is split into 100 and 200.
    const double growth = value - opening.*axis.Size;
    double sum = 0;
    for (size_t i = 0; TOchi * child : opening.Ochiuri()) {
        const double share = allParts == 0 ? 1.0 / double(parts.size()) : parts[i] / allParts;
        SetSize(*child, axis, child->*axis.Size + growth * share);
        // The first child keeps its start and the others follow it at the sum of the sizes really
        // taken. A child that stops at its limit thus pushes the next ones on instead of
        // overlapping them, and the opening ends up larger than asked.
        if (i++ > 0)
            PlaceAlong(*child, axis, opening.Ochiuri().front()->*axis.Start + sum);
        sum += child->*axis.Size;
    }
    opening.*axis.Size = sum;
}

// Shaped openings, an unchanged size and values that aren't finite are passed over, though the
// window is marked even then. A sash is handled before any division, because it limits the opening
// around it. At the end the list of division sizes is renewed from what the children took.
void SetSize(TOchi& opening, const TAxis& axis, double value) {
    opening.FParinteFereastraUsa->MarkChanged();
    if (opening.FFormaNereg || value == opening.*axis.Size || !std::isfinite(value))
        return;
    if (opening.FRama)
        SetSizeWithSash(opening, axis, value);
    else if (!opening.EOchiImpartit())
        opening.*axis.Size = std::max(value, SmallestSize(opening, axis));
    else if (opening.FImpartire == axis.InARow)
        ShareSize(opening, axis, value);
    else
        SetSizeOfAll(opening, axis, value);
    RefaceDimImpartire(opening);
}

/// The next child gives or takes the difference; for the last child the one before it does.
void TradeWithNeighbour(TOchi& opening, const TAxis& axis, double value) {
    const TPointers<TOchi> row = opening.FParinteOchi->Ochiuri();
    const bool isLast = &opening == row.back();
    // The index must stay in the row: an only child has no partner, and the trade is then left
    // out.
    TOchi* partner = ItemAt(row, opening.IndexInOchiParinte() + (isLast ? -1 : 1));
    value = std::max(value, SmallestSize(opening, axis));
    const double before = opening.*axis.Size;
    // All or nothing at this point: a partner of 400 with profiles of 140 can give up to 260, and
    // a wish for more changes nothing.
    if (!partner || value - before > partner->*axis.Size - SmallestSize(*partner, axis))
        return;
    const double partnerBefore = partner->*axis.Size;
    SetSize(opening, axis, value);
    // The partner's contents may stop it earlier, so the opening is set again to what was really
    // given. From 600 to 700 beside a partner of 400 that stops at 350, the opening ends at 650
    // and their sum stays 1000.
    SetSize(*partner, axis, partnerBefore - (opening.*axis.Size - before));
    const double partnerGrowth = partner->*axis.Size - partnerBefore;
    SetSize(opening, axis, before - partnerGrowth);
    // Only the edge between the two moves. In that example the partner starts 50 further on; if
    // the opening is the last one, its own start moves back by 50 instead.
    MoveAlong(isLast ? opening : *partner, axis, isLast ? partnerGrowth : -partnerGrowth);
}

bool ChangeSize(TOchi& opening, const TAxis& axis, double value) {
    if (opening.FFormaNereg)
        return true;
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const double growth = value - opening.*axis.Size;
    if (TOchi* parent = opening.FParinteOchi) {
        window.MarkChanged();
        bool fits = true;
        // In a row the neighbour can make up for the change. Children lying across share their
        // parent's size, so there the parent itself has to change, which may climb further up.
        if (parent->FImpartire == axis.InARow)
            TradeWithNeighbour(opening, axis, value);
        else
            fits = ChangeSize(*parent, axis, value);
        RefaceDimImpartire(*parent);
        RecalculeazaSprosurile(*parent);
        // The hardware is renewed on the way back up, after sizes and glazing bars are settled. It
        // stands before `&&` so that it runs even when a level above has answered false.
        return ReintroduceSeturiFeronerie(*parent) && fits;
    }
    // The opening of a sash has no parent opening. The one that holds the sash takes the same
    // growth, not the same size.
    if (TOchi* holder = opening.HolderOfSash())
        return ChangeSize(*holder, axis, holder->*axis.Size + growth);
    if (&axis == &acrossAxis)
        SetWidth(window, window.FWidth + growth);
    else
        SetHeight(window, window.FHeight + growth);
    return true;
}

void SetStartAndSize(TOchi& opening, const TAxis& axis, double start, double size) {
    opening.FParinteFereastraUsa->MarkChanged();
    const double oldSize = opening.*axis.Size;
    double sum = 0;
    for (size_t i = 0; TOchi * child : opening.Ochiuri()) {
        if (opening.FImpartire != axis.InARow) {
            SetStartAndSize(*child, axis, start, size);
            continue;
        }
        double& part = opening.FDimImpartire.at(i++);
        // `part` refers to the stored list, so this also updates it. From 1000 to 1500 with parts
        // of 300 and 700, the first gets 450 and the last the remaining 1050; giving the last one
        // the rest keeps the sum exact.
        part = child == opening.Ochiuri().back() ? size - sum : ClampedInt(size * part / oldSize);
        SetStartAndSize(*child, axis, start + sum, part);
        sum += part;
    }
    if (opening.FRama) {
        TOchi& sash = *opening.FRama->FOchi;
        // The sash keeps its distances to the opening, which are taken from the old start and
        // size. That is why the opening's own fields are written last.
        SetStartAndSize(sash, axis, start + sash.*axis.Start - opening.*axis.Start,
                        size + sash.*axis.Size - oldSize);
    }
    opening.*axis.Size = size;
    opening.*axis.Start = start;
}

void RefitGlazingBars(TOchi& opening) {
    TSprosuri& bars = *opening.FSprosuri;
    TFormaNereg& light = *bars.FormaC_Total();
    // The old size has to be taken before the corners move, as the scaling below needs it.
    const TPointD oldSize = light.DeterminaDimensiuni();
    const std::vector<TPointD> corners = CornersOfLight(opening);
    for (size_t i = 0; i < corners.size(); ++i)
        light.LaturaDupaNr(int(i))->SetP1(corners[i]);
    const TPointD size = light.DeterminaDimensiuni();
    // With a side of almost no length the factors would be useless or a division by zero, so the
    // bars stay unscaled.
    if (std::min({bars.WidthT(), bars.HeightT(), size.X, size.Y}) <= 1e-5)
        return;
    bars.ScaleazaSprosuri({size.X / bars.WidthT(), size.Y / bars.HeightT()}, oldSize);
    bars.CalculeazaInt1Int2();
}

} // namespace

void SeteazaWidth(TOchi& opening, double value) {
    SetSize(opening, acrossAxis, value);
}

void SeteazaHeight(TOchi& opening, double value) {
    SetSize(opening, downAxis, value);
}

bool ChangeWidth(TOchi& opening, double value) {
    return ChangeSize(opening, acrossAxis, value);
}

bool ChangeHeight(TOchi& opening, double value) {
    return ChangeSize(opening, downAxis, value);
}

void ChangeLeft(TOchi& opening, double difference) {
    MoveAlong(opening, acrossAxis, difference);
}

void ChangeTop(TOchi& opening, double difference) {
    MoveAlong(opening, downAxis, difference);
}

void SetLeft(TOchi& opening, double value) {
    PlaceAlong(opening, acrossAxis, value);
}

void SetTop(TOchi& opening, double value) {
    PlaceAlong(opening, downAxis, value);
}

// Sizes are taken as given, each child starting where the one before it ends: from 0, sizes of 400
// and 600 start at 0 and 400. Surplus sizes are ignored, children without one stay, and the
// opening's own size isn't adapted to the sum.
void ModificaDimensiunile(TOchi& opening, std::vector<double> sizes) {
    opening.FParinteFereastraUsa->SetswReConsum(true);
    const TAxis& axis = opening.FImpartire == imVERTICAL ? acrossAxis : downAxis;
    double start = opening.*axis.Start;
    for (size_t i = 0; i < std::min(opening.FDimImpartire.size(), sizes.size()); ++i) {
        SetStartAndSize(*opening.FOchiuri.at(i), axis, start, sizes[i]);
        opening.FDimImpartire[i] = sizes[i];
        start += sizes[i];
    }
}

void SeteazaLeftWidth(TOchi& opening, double left, double width) {
    SetStartAndSize(opening, acrossAxis, left, width);
}

void SeteazaTopHeight(TOchi& opening, double top, double height) {
    SetStartAndSize(opening, downAxis, top, height);
}

// An opening without a division keeps its list, but its window is marked all the same.
void RefaceDimImpartire(TOchi& opening) {
    opening.FParinteFereastraUsa->MarkChanged();
    if (opening.FImpartire == imNU)
        return;
    opening.FDimImpartire.clear();
    for (const TOchi* child : opening.Ochiuri())
        opening.FDimImpartire.push_back(opening.FImpartire == imVERTICAL ? child->FWidth
                                                                         : child->FHeight);
}

// Children come first. With a sash, the search goes on inside it and the opening's own bars are
// left alone; bars in a shaped opening aren't refitted either.
void RecalculeazaSprosurile(TOchi& opening) {
    for (TOchi* child : opening.Ochiuri())
        RecalculeazaSprosurile(*child);
    if (opening.FRama)
        RecalculeazaSprosurile(*opening.FRama->FOchi);
    else if (opening.FSprosuri && !opening.FFormaNereg)
        RefitGlazingBars(opening);
}
