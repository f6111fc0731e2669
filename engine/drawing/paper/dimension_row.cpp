#include "engine/drawing/paper/dimension_row.h"

#include "foundation/numbers/rounding.h"

#include <QLocale>

namespace {

constexpr double HalfTick = 1.5; // millimetres on paper

} // namespace

TChain::TChain(double from, double to, double tolerance) : FPlaces{from}, FTolerance(tolerance) {
    Add(to);
}

void TChain::Add(double place) {
    const auto next = std::ranges::lower_bound(FPlaces, place - FTolerance);
    if (std::isfinite(place) && (next == FPlaces.end() || *next > place + FTolerance))
        FPlaces.insert(next, place);
}

TDimensionRow TDimensionRow::Below(const TSheet& sheet, const TBounds& box, double distance) {
    return {sheet, false, sheet.Y(box.YMax) + distance * sheet.PaperMM};
}

TDimensionRow TDimensionRow::Beside(const TSheet& sheet, const TBounds& box, double distance,
                                    double room) {
    return {sheet, true, sheet.RightOf(box) + distance * sheet.PaperMM,
            (room - distance) * sheet.PaperMM};
}

TPointD TDimensionRow::At(double place) const {
    return FIsUpright ? TPointD{FLevel, FSheet.Y(place)} : TPointD{FSheet.X(place), FLevel};
}

void TDimensionRow::Tick(double place) const {
    const double reach = HalfTick * FSheet.PaperMM;
    const TPointD across = FIsUpright ? TPointD{reach, 0} : TPointD{0, reach};
    FSheet.Stroke(At(place) - across, At(place) + across);
}

void TDimensionRow::Span(double from, double to) const {
    Lines(TChain(from, to));
}

void TDimensionRow::Lines(const TChain& chain) const {
    FSheet.Stroke(At(chain.From()), At(chain.To()));
    for (int i = 0; i <= chain.Links(); ++i)
        Tick(chain[i]);
}

/// One that would be cut off is smaller, by a quarter at most, and then steps back.
void TDimensionRow::Label(double from, double to, const QString& text) const {
    TVCLFontEml& font = FSheet.Canvas.DAROzer;
    const int size = font.GetSize();
    if (const double share = 2 * FTextRoom / FSheet.SizeOf(text).X; share < 1)
        font.SetSize(std::max(ClampedInt(size * std::max(share, 0.75)), 1));
    const double beyond = std::max(FSheet.SizeOf(text).X / 2 - FTextRoom, 0.0);
    FSheet.WriteCentred(Middle(from, to) - TPointD{beyond, 0}, text);
    font.SetSize(size);
}

void TDimensionRow::Measure(double from, double to, int decimals) const {
    Span(from, to);
    Label(from, to, FSheet.Definitions.DimToText(to - from, decimals));
}

void TDimensionRow::Chain(const TChain& chain, int decimals, double leastShare) const {
    Lines(chain);
    TVCLFontEml& font = FSheet.Canvas.DAROzer;
    const int size = font.GetSize();
    for (int i = 0; i < chain.Links(); ++i) {
        const double length = chain[i + 1] - chain[i];
        const QString text = FSheet.Definitions.DimToText(length, decimals);
        const TPointD needed = FSheet.SizeOf(text);
        const double share = length * FSheet.Zoom / std::max(FIsUpright ? needed.Y : needed.X, 1.0);
        if (share < 1)
            font.SetSize(
                std::max({ClampedInt(std::floor(size * share)), ClampedInt(size * leastShare), 1}));
        Label(chain[i], chain[i + 1], text);
        font.SetSize(size);
    }
}

TEditCota TDimensionRow::Edit(TEditKind kind, double from, double to) const {
    const TPointD middle = Middle(from, to);
    return {.Kind = kind,
            .Place = {ClampedInt(middle.X), ClampedInt(middle.Y)},
            .Value = to - from,
            .SistemImperial = FSheet.Definitions.swDesenInSistemImperial};
}

void DeseneazaCotaIntreDouaPuncte(const TSheet& sheet, const TPointD& p1, const TPointD& p2) {
    sheet.SetPen(Ink::Red);
    sheet.Line(p1, p2);
    sheet.SetPen(Ink::Red, 2);
    for (const auto& [end, other] : {std::pair(p1, p2), std::pair(p2, p1)}) {
        const TPointD along =
            PunctPeDreaptaLaDistanta(end, other, HalfTick * sheet.PaperMM / sheet.Zoom);
        sheet.Line(RotestePunctMinus90(along, end), RotestePunctPlus90(along, end));
    }
}

QString WithOneDecimal(double value) {
    return QString::number(ClampedInt(value * 10) / 10.0, 'g', 12)
        .replace('.', QLocale().decimalPoint());
}
