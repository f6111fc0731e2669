#include "engine/design/sizes/item_sizes.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/operations.h"
#include "engine/design/sizes/opening_resizing.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"

namespace {

double TotalWidthOrNone(const TFereastraUsa* window) {
    return window ? window->TotalWidth() : -1;
}

double TotalHeightOrNone(const TFereastraUsa* window) {
    return window ? window->TotalHeight() : -1;
}

const TFereastraUsa* WindowOutsidePanels(const TComandaCFU& order, int pozitie) {
    return pozitie < 1000 ? order.FereastraUsaDupaPozitie(pozitie) : nullptr;
}

/// A size that isn't given stays.
template <class THolder>
void ResizeWindowAt(THolder& holder, int pozitie, std::optional<double> width,
                    std::optional<double> height) {
    TFereastraUsa* window = holder.FereastraUsaDupaPozitie(pozitie);
    if (!window)
        return;
    if (window->FormaNereg()) {
        auto rebuilt = holder.FOVEng.Operations().ModificaDimFerUsaNereg(
            *window, width.value_or(window->TotalWidth()), height.value_or(window->TotalHeight()));
        holder.SetFereastraUsaDupaPozitie(pozitie, std::move(rebuilt));
        return;
    }
    if (width)
        window = &SetTotalWidth(*window, *width);
    if (height)
        SetTotalHeight(*window, *height);
}

double SizeOfSelectedOpening(const TFereastraUsa* window, double TOchi::*size) {
    const TOchi* opening = window ? window->OchiSelectat() : nullptr;
    return opening ? opening->*size : -1;
}

double SizeOfSelectedOpening(const TComandaCFU& order, double TOchi::*size) {
    const TPanou* panel = order.PanouSelectat();
    return SizeOfSelectedOpening(
        panel ? panel->FereastraUsaSelectata() : order.FereastraUsaSelectata(), size);
}

/// Answers whether a rectangular opening took the size; nothing about any other.
template <class THolder>
std::optional<bool> ResizeSelectedOpening(THolder& holder, double TOchi::*size, double value) {
    TFereastraUsa* window = holder.FereastraUsaSelectata();
    TOchi* opening = window ? window->OchiSelectat() : nullptr;
    if (!opening)
        return std::nullopt;
    const bool isWidth = size == &TOchi::FWidth;
    if (!window->FormaNereg())
        return isWidth ? ChangeWidth(*opening, value) : ChangeHeight(*opening, value);

    const int position = window->FPozitie;
    auto rebuilt = holder.FOVEng.Operations().ModificaDimOchiFerUsaNereg(
        *window, *opening, isWidth ? value : opening->FWidth, isWidth ? opening->FHeight : value);
    holder.SetFereastraUsaDupaPozitie(position, std::move(rebuilt));
    return std::nullopt;
}

} // namespace

// In an order

double TotalWidthFerUsaPoz(const TComandaCFU& order, int pozitie) {
    return TotalWidthOrNone(WindowOutsidePanels(order, pozitie));
}

double TotalHeightFerUsaPoz(const TComandaCFU& order, int pozitie) {
    return TotalHeightOrNone(WindowOutsidePanels(order, pozitie));
}

void SetTotalWidthFerUsaPoz(TComandaCFU& order, int pozitie, double value) {
    ResizeWindowAt(order, pozitie, value, {});
}

void SetTotalHeightFerUsaPoz(TComandaCFU& order, int pozitie, double value) {
    ResizeWindowAt(order, pozitie, {}, value);
}

void SetTotalWidthAndHeightFerUsaPoz(TComandaCFU& order, int pozitie, double width, double height) {
    ResizeWindowAt(order, pozitie, width, height);
}

double TotalWidthFerUsaSel(const TComandaCFU& order) {
    return TotalWidthOrNone(order.FereastraUsaSelectata());
}

double TotalHeightFerUsaSel(const TComandaCFU& order) {
    return TotalHeightOrNone(order.FereastraUsaSelectata());
}

void SetTotalWidthFerUsaSel(TComandaCFU& order, double value) {
    SetTotalWidthFerUsaPoz(order, order.FSelection.PozFereastraUsaSel, value);
}

void SetTotalHeightFerUsaSel(TComandaCFU& order, double value) {
    SetTotalHeightFerUsaPoz(order, order.FSelection.PozFereastraUsaSel, value);
}

double WidthOchiSel(const TComandaCFU& order) {
    return SizeOfSelectedOpening(order, &TOchi::FWidth);
}

double HeightOchiSel(const TComandaCFU& order) {
    return SizeOfSelectedOpening(order, &TOchi::FHeight);
}

void SetWidthOchiSel(TComandaCFU& order, double value) {
    if (const auto fits = ResizeSelectedOpening(order, &TOchi::FWidth, value))
        order.FOVEng.VarDefO().swEroare = !*fits;
}

void SetHeightOchiSel(TComandaCFU& order, double value) {
    if (const auto fits = ResizeSelectedOpening(order, &TOchi::FHeight, value))
        order.FOVEng.VarDefO().swEroare = !*fits;
}

// In a panel

double TotalWidthFerUsaPoz(const TPanou& panel, int pozitie) {
    return TotalWidthOrNone(panel.FereastraUsaDupaPozitie(pozitie));
}

double TotalHeightFerUsaPoz(const TPanou& panel, int pozitie) {
    return TotalHeightOrNone(panel.FereastraUsaDupaPozitie(pozitie));
}

void SetTotalWidthFerUsaPoz(TPanou& panel, int pozitie, double value) {
    ResizeWindowAt(panel, pozitie, value, {});
}

void SetTotalHeightFerUsaPoz(TPanou& panel, int pozitie, double value) {
    ResizeWindowAt(panel, pozitie, {}, value);
}

void SetTotalWidthAndHeightFerUsaPoz(TPanou& panel, int pozitie, double width, double height) {
    ResizeWindowAt(panel, pozitie, width, height);
}

double TotalWidthFerUsaSel(const TPanou& panel) {
    return TotalWidthOrNone(panel.FereastraUsaSelectata());
}

double TotalHeightFerUsaSel(const TPanou& panel) {
    return TotalHeightOrNone(panel.FereastraUsaSelectata());
}

void SetTotalWidthFerUsaSel(TPanou& panel, double value) {
    SetTotalWidthFerUsaPoz(panel, panel.FSelection.PozFereastraUsaSel, value);
}

void SetTotalHeightFerUsaSel(TPanou& panel, double value) {
    SetTotalHeightFerUsaPoz(panel, panel.FSelection.PozFereastraUsaSel, value);
}

double WidthOchiSel(const TPanou& panel) {
    return SizeOfSelectedOpening(panel.FereastraUsaSelectata(), &TOchi::FWidth);
}

double HeightOchiSel(const TPanou& panel) {
    return SizeOfSelectedOpening(panel.FereastraUsaSelectata(), &TOchi::FHeight);
}

void SetWidthOchiSel(TPanou& panel, double value) {
    ResizeSelectedOpening(panel, &TOchi::FWidth, value);
}

void SetHeightOchiSel(TPanou& panel, double value) {
    ResizeSelectedOpening(panel, &TOchi::FHeight, value);
}
