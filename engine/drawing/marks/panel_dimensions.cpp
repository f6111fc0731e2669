#include "engine/design/parts/view.h"
#include "engine/drawing/marks/marks.h"
#include "engine/drawing/paper/dimension_row.h"
#include "engine/model/additions.h"
#include "engine/model/panel.h"
#include "engine/vocabulary/profile_types.h"

namespace {

/// The edges of the openings in the outer frame and the mullions of the others, where they are
/// level or upright. `frame` is where the window's frame begins in the panel.
void AddEdgesOfOpenings(TChain& x, TChain& y, const TFereastraUsa& window, const TPointD& frame) {
    for (const TOchi* opening : window.FOchiuri) {
        const auto counts = [&](TPozitieProfilSDSJ position, bool (TLatura::*isSquare)() const) {
            const TFormaNereg* shape = opening->FormaNereg();
            return (opening->EOchiInToc() ||
                    RO_ProfilBandou(opening->ProfilLatura(position).TipProfilConsDeb)) &&
                   (!shape || (shape->LaturaDupaPozitie(position)->*isSquare)());
        };
        if (counts(ppSt, &TLatura::EsteVerticala))
            x.Add(frame.X + opening->Left());
        if (counts(ppDr, &TLatura::EsteVerticala))
            x.Add(frame.X + opening->Right());
        if (counts(ppSus, &TLatura::EsteOrizontala))
            y.Add(frame.Y + opening->Top());
        if (counts(ppJos, &TLatura::EsteOrizontala))
            y.Add(frame.Y + opening->Bottom());
    }
}

void AddBoth(TChain& chain, double start, double size) {
    chain.Add(start);
    chain.Add(start + size);
}

} // namespace

void DeseneazaCotePanou(const TPanou& panel, const TSheet& sheet, const TDrawingOptions& options) {
    const TBounds box{0, panel.TotalWidth(), 0, panel.TotalHeight()};
    TChain windowsX(0, box.XMax), windowsY(0, box.YMax);
    TChain allX = windowsX, allY = windowsY;
    for (const TFereastraUsa* window : panel.FerestreUsi()) {
        for (size_t piece = 0; piece < std::min(window->FLeft.size(), window->FTop.size());
             ++piece) {
            const TPointD corner{window->FLeft[piece], window->FTop[piece]};
            const TPointD frame =
                corner + TPointD{window->PrSup().FC_TotalExtSt, window->PrSup().FC_TotalExtSus};
            for (TChain* x : {&windowsX, &allX})
                AddBoth(*x, corner.X, window->TotalWidth());
            for (TChain* y : {&windowsY, &allY})
                AddBoth(*y, corner.Y, window->TotalHeight());
            AddBoth(allX, frame.X, window->Width());
            AddBoth(allY, frame.Y, window->Height());
            AddEdgesOfOpenings(allX, allY, *window, frame);
        }
    }
    for (const TProfilLegatura* coupling : panel.ProfileLegatura()) {
        AddBoth(allX, coupling->FLeft, coupling->Width());
        AddBoth(allY, coupling->FTop, coupling->Height());
    }

    constexpr double leastShare = 0.6; // a coupling profile's width is to be read too
    const auto tellsMore = [](const TChain& windows, const TChain& all) {
        return windows.Links() > 1 && windows.Links() < all.Links();
    };
    sheet.SetDefaultFont();
    sheet.SetBrush(Ink::White);
    sheet.SetPen(options.Color ? Ink::Red : Ink::Black, sheet.LineWidth(options));
    TDimensionRow::Below(sheet, box, 4.5).Chain(allX, 0, leastShare);
    TDimensionRow::Beside(sheet, box, 4.5).Chain(allY, 0, leastShare);
    if (tellsMore(windowsX, allX))
        TDimensionRow::Below(sheet, box, 8.5).Chain(windowsX, 0, leastShare);
    if (tellsMore(windowsY, allY))
        TDimensionRow::Beside(sheet, box, 12.5).Chain(windowsY, 0, leastShare);
    if (windowsX.Links() > 0)
        TDimensionRow::Below(sheet, box, 12.5).Measure(0, box.XMax, 0);
    if (windowsY.Links() > 0)
        TDimensionRow::Beside(sheet, box, 20.5, CoteWidthMM(panel)).Measure(0, box.YMax, 0);
}
