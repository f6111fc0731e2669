/*
 * Reads and writes the size of a window or of its selected opening, for an order and for a panel
 * with the same code. The public functions find the holder and the dimension, and the helpers
 * above them do the work. A rectangular window is resized in place, while a shaped one is built
 * anew by the engine's operations and put back at its position. After such a write, pointers to
 * the old window must not be used any more.
 */
#include "engine/design/sizes/item_sizes.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/operations.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/sizes/opening_resizing.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/model/order.h"

namespace {

double TotalWidthOrNone(const TFereastraUsa* window) {
    return window ? window->TotalWidth() : -1;
}

double TotalHeightOrNone(const TFereastraUsa* window) {
    return window ? window->TotalHeight() : -1;
}

// Positions from 1000 on give no window here, so an order answers −1 for them: 999 is looked up,
// 1000 isn't. The setters don't pass through this check.
const TFereastraUsa* WindowOutsidePanels(const TComandaCFU& order, int pozitie) {
    return pozitie < 1000 ? order.FereastraUsaDupaPozitie(pozitie) : nullptr;
}

/// A size that isn't given stays.
template <class THolder>
bool ResizeWindowAt(THolder& holder, int pozitie, std::optional<double> width,
                    std::optional<double> height) {
    TFereastraUsa* window = holder.FereastraUsaDupaPozitie(pozitie);
    if (!window)
        return true;
    // The rebuilding needs both sizes, so the one that isn't given is filled in from the present
    // total.
    if (window->FormaNereg()) {
        auto rebuilt = holder.FOVEng.Operations().ModificaDimFerUsaNereg(
            *window, width.value_or(window->TotalWidth()), height.value_or(window->TotalHeight()));
        SetFereastraUsaDupaPozitie(holder, pozitie, std::move(rebuilt));
        return true;
    }
    // SetWidth and SetHeight take the size without what the total adds to it. With FWidth 1200 and
    // FTotalWidth 1250, a wanted total of 1450 becomes 1450 − 1250 + 1200 = 1400.
    bool fits = true;
    if (width)
        fits = SetWidth(*window, *width - window->FTotalWidth + window->FWidth);
    // SetHeight stands before `&&`, so the height is set even when the width has already answered
    // false.
    if (height)
        fits = SetHeight(*window, *height - window->FTotalHeight + window->FHeight) && fits;
    return fits;
}

// The pointer to member picks FWidth or FHeight. No window and no selected opening both read as
// −1.
double SizeOfSelectedOpening(const TFereastraUsa* window, double TOchi::*size) {
    const TOchi* opening = window ? window->OchiSelectat() : nullptr;
    return opening ? opening->*size : -1;
}

// A selected panel goes first. If it has no selected window the answer is −1, even if the order
// has one selected.
double SizeOfSelectedOpening(const TComandaCFU& order, double TOchi::*size) {
    const TPanou* panel = order.PanouSelectat();
    return SizeOfSelectedOpening(
        panel ? panel->FereastraUsaSelectata() : order.FereastraUsaSelectata(), size);
}

/// False when a rectangular opening didn't take the size.
template <class THolder>
bool ResizeSelectedOpening(THolder& holder, double TOchi::*size, double value) {
    TFereastraUsa* window = holder.FereastraUsaSelectata();
    TOchi* opening = window ? window->OchiSelectat() : nullptr;
    if (!opening)
        return true;
    // The same pointer to member tells which dimension is meant, so `size` must be one of FWidth
    // and FHeight: anything but FWidth is handled as the height.
    const bool isWidth = size == &TOchi::FWidth;
    if (!window->FormaNereg())
        return isWidth ? ChangeWidth(*opening, value) : ChangeHeight(*opening, value);

    // The position is kept before the rebuilding, because the new window has to go to the place of
    // the old one. The dimension that isn't changed is passed on as it is.
    const int position = window->FPozitie;
    auto rebuilt = holder.FOVEng.Operations().ModificaDimOchiFerUsaNereg(
        *window, *opening, isWidth ? value : opening->FWidth, isWidth ? opening->FHeight : value);
    SetFereastraUsaDupaPozitie(holder, position, std::move(rebuilt));
    return true;
}

} // namespace

// In an order

double TotalWidthFerUsaPoz(const TComandaCFU& order, int pozitie) {
    return TotalWidthOrNone(WindowOutsidePanels(order, pozitie));
}

double TotalHeightFerUsaPoz(const TComandaCFU& order, int pozitie) {
    return TotalHeightOrNone(WindowOutsidePanels(order, pozitie));
}

// The empty argument stands for the height, which then stays.
bool SetTotalWidthFerUsaPoz(TComandaCFU& order, int pozitie, double value) {
    return ResizeWindowAt(order, pozitie, value, {});
}

bool SetTotalHeightFerUsaPoz(TComandaCFU& order, int pozitie, double value) {
    return ResizeWindowAt(order, pozitie, {}, value);
}

bool SetTotalWidthAndHeightFerUsaPoz(TComandaCFU& order, int pozitie, double width, double height) {
    return ResizeWindowAt(order, pozitie, width, height);
}

double TotalWidthFerUsaSel(const TComandaCFU& order) {
    return TotalWidthOrNone(order.FereastraUsaSelectata());
}

double TotalHeightFerUsaSel(const TComandaCFU& order) {
    return TotalHeightOrNone(order.FereastraUsaSelectata());
}

// Goes by the selected position rather than by the selected window. If no window is there, nothing
// changes and the answer is true.
bool SetTotalWidthFerUsaSel(TComandaCFU& order, double value) {
    return SetTotalWidthFerUsaPoz(order, order.FSelection.PozFereastraUsaSel, value);
}

bool SetTotalHeightFerUsaSel(TComandaCFU& order, double value) {
    return SetTotalHeightFerUsaPoz(order, order.FSelection.PozFereastraUsaSel, value);
}

double WidthOchiSel(const TComandaCFU& order) {
    return SizeOfSelectedOpening(order, &TOchi::FWidth);
}

double HeightOchiSel(const TComandaCFU& order) {
    return SizeOfSelectedOpening(order, &TOchi::FHeight);
}

// True also when no opening is selected, so the answer alone doesn't tell that something was
// changed.
bool SetWidthOchiSel(TComandaCFU& order, double value) {
    return ResizeSelectedOpening(order, &TOchi::FWidth, value);
}

bool SetHeightOchiSel(TComandaCFU& order, double value) {
    return ResizeSelectedOpening(order, &TOchi::FHeight, value);
}

// In a panel

double TotalWidthFerUsaPoz(const TPanou& panel, int pozitie) {
    return TotalWidthOrNone(panel.FereastraUsaDupaPozitie(pozitie));
}

double TotalHeightFerUsaPoz(const TPanou& panel, int pozitie) {
    return TotalHeightOrNone(panel.FereastraUsaDupaPozitie(pozitie));
}

bool SetTotalWidthFerUsaPoz(TPanou& panel, int pozitie, double value) {
    return ResizeWindowAt(panel, pozitie, value, {});
}

bool SetTotalHeightFerUsaPoz(TPanou& panel, int pozitie, double value) {
    return ResizeWindowAt(panel, pozitie, {}, value);
}

bool SetTotalWidthAndHeightFerUsaPoz(TPanou& panel, int pozitie, double width, double height) {
    return ResizeWindowAt(panel, pozitie, width, height);
}

double TotalWidthFerUsaSel(const TPanou& panel) {
    return TotalWidthOrNone(panel.FereastraUsaSelectata());
}

double TotalHeightFerUsaSel(const TPanou& panel) {
    return TotalHeightOrNone(panel.FereastraUsaSelectata());
}

// As in an order, the position kept in the panel's own selection decides which window changes.
bool SetTotalWidthFerUsaSel(TPanou& panel, double value) {
    return SetTotalWidthFerUsaPoz(panel, panel.FSelection.PozFereastraUsaSel, value);
}

bool SetTotalHeightFerUsaSel(TPanou& panel, double value) {
    return SetTotalHeightFerUsaPoz(panel, panel.FSelection.PozFereastraUsaSel, value);
}

double WidthOchiSel(const TPanou& panel) {
    return SizeOfSelectedOpening(panel.FereastraUsaSelectata(), &TOchi::FWidth);
}

double HeightOchiSel(const TPanou& panel) {
    return SizeOfSelectedOpening(panel.FereastraUsaSelectata(), &TOchi::FHeight);
}

bool SetWidthOchiSel(TPanou& panel, double value) {
    return ResizeSelectedOpening(panel, &TOchi::FWidth, value);
}

bool SetHeightOchiSel(TPanou& panel, double value) {
    return ResizeSelectedOpening(panel, &TOchi::FHeight, value);
}
