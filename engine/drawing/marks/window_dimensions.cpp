#include "engine/design/parts/view.h"
#include "engine/drawing/marks/marks.h"
#include "engine/drawing/paper/dimension_row.h"
#include "engine/model/additions.h"
#include "engine/model/window.h"
#include "foundation/numbers/rounding.h"

namespace {

struct TWindowChains {
    TChain X;
    TChain Y;

    void Add(const TBounds& box) {
        for (const TPointD& corner : {TPointD{box.XMin, box.YMin}, TPointD{box.XMax, box.YMax}})
            Add(corner);
    }
    void Add(const TPointD& point) {
        X.Add(point.X);
        Y.Add(point.Y);
    }
};

/// An end is measured along the side on which it rests.
void AddEndsOfMullion(TWindowChains& chains, const TImpartLat& line, bool alsoSlanted) {
    if (!line.LatInt1 || !line.LatInt2)
        return;
    const TPozitieProfil direction = line.PozitieStrictaProfilOV();
    const TPozitieProfil firstSide = line.LatInt1->PozProfilOV();
    for (const auto& [end, side] : {std::pair(line.P1, line.LatInt1), {line.P2, line.LatInt2}}) {
        if (firstSide != ppORIZONTAL && (alsoSlanted || direction == ppORIZONTAL) &&
            !side->EsteOrizontala())
            chains.Y.Add(end.Y);
        if (firstSide != ppVERTICAL && (alsoSlanted || direction == ppVERTICAL) &&
            !side->EsteVerticala())
            chains.X.Add(end.X);
    }
}

TWindowChains ChainsOfWindow(const TFereastraUsa& window, TTipDesenCoteFU kind) {
    const TBounds total = TotalBox(window);
    TWindowChains chains{{total.XMin, total.XMax}, {total.YMin, total.YMax}};
    chains.Add(TBounds{0, window.FWidth, 0, window.FHeight});
    if (const TProfileSupPeLaturi& additions = window.PrSup(); additions.SpreInterior())
        chains.Add(TBounds{additions.FC_TotalIntSt, window.FWidth - additions.FC_TotalIntDr,
                           additions.FC_TotalIntSus, window.FHeight - additions.FC_TotalIntJos});
    if (window.FormaNereg() && kind != TTipDesenCoteFU::Simplu)
        for (const TLatura* side : window.FormaNereg()->Laturi())
            chains.Add(side->P1());

    for (const TBandouSort& mullion : window.Bandouri()) {
        if (const TImpartLat* line = mullion.PImpLat())
            AddEndsOfMullion(chains, *line, kind == TTipDesenCoteFU::Complet);
        else if (mullion.Ochi->FImpartire == imVERTICAL)
            chains.X.Add(mullion.Ochi2()->Left());
        else
            chains.Y.Add(mullion.Ochi2()->Top());
    }
    return chains;
}

enum class TWriting { AlongLevelRow, AcrossUprightRow, AlongUprightRow };

void WriteLength(const TSheet& sheet, const TPointD& middle, const QString& text, TWriting way) {
    if (way == TWriting::AlongUprightRow)
        sheet.Canvas.AfiseazaTextRotit90(ClampedInt(middle.X), ClampedInt(middle.Y), text, true);
    else
        sheet.WriteCentred(middle, text);
}

/// A text that is longer than its link is smaller. Written along the row it also steps aside,
/// unless the one before it did.
void DrawStaggeredChain(const TSheet& sheet, const TDimensionRow& row, const TChain& chain,
                        TWriting way) {
    row.Lines(chain);
    TVCLFontEml& font = sheet.Canvas.DAROzer;
    const int size = font.GetSize();
    bool isAside = false;
    for (int i = 0; i < chain.Links(); ++i) {
        const double length = chain[i + 1] - chain[i];
        const QString text = sheet.Definitions.DimToText(length, 1);
        const bool isTight = length * sheet.Zoom < sheet.SizeOf(text).X && !isAside;
        isAside = isTight && way != TWriting::AcrossUprightRow;
        if (isTight)
            font.SetSize(std::max(size * 3 / 4, 1));
        const double step = isAside ? sheet.SizeOf(text).Y : 0;
        const TPointD aside =
            way == TWriting::AlongLevelRow ? TPointD{0, 0.8 * step} : TPointD{1.2 * step, 0};
        WriteLength(sheet, row.Middle(chain[i], chain[i + 1]) - aside, text, way);
        font.SetSize(size);
    }
}

/// As an edit, or as a text where the chain doesn't tell it already.
void DrawTotal(const TSheet& sheet, const TDimensionRow& row, const TChain& chain, TWriting way,
               TListaEditCote* edits) {
    if (!edits && chain.Links() < 2)
        return;
    row.Span(chain.From(), chain.To());
    TEditCota edit =
        row.Edit(way == TWriting::AlongLevelRow ? TEditKind::TotalWidth : TEditKind::TotalHeight,
                 chain.From(), chain.To());
    edit.MaxNumberOfDigits = 1;
    const QString text = sheet.Definitions.DimToText(edit.Value, 1);
    if (edits)
        edits->Add(edit);
    else if (way == TWriting::AlongUprightRow)
        WriteLength(sheet, row.Middle(chain.From(), chain.To()), text, way);
    else
        row.Label(chain.From(), chain.To(), text);
}

} // namespace

TBounds TotalBox(const TFereastraUsa& window) {
    const double left = -window.PrSup().FC_TotalExtSt, top = -window.PrSup().FC_TotalExtSus;
    return {left, left + window.TotalWidth(), top, top + window.TotalHeight()};
}

void DeseneazaCoteFerUsa(const TFereastraUsa& window, const TSheet& sheet,
                         const TDrawingOptions& options) {
    TListaEditCote* edits = options.EditCote;
    if (edits)
        DeseneazaCoteOchiSelectat(window, sheet, *edits);
    const TBounds box = TotalBox(window);
    const TWindowChains chains = ChainsOfWindow(window, options.DeseneazaCote);
    const bool isCompact = sheet.Definitions.swInghesuieCotele;
    const TWriting upright = isCompact ? TWriting::AlongUprightRow : TWriting::AcrossUprightRow;

    sheet.SetDefaultFont();
    sheet.SetBrush(Ink::White);
    sheet.SetPen(options.Color ? Ink::Red : Ink::Black, sheet.LineWidth(options));
    DrawStaggeredChain(sheet, TDimensionRow::Below(sheet, box, 3.5), chains.X,
                       TWriting::AlongLevelRow);
    DrawStaggeredChain(sheet, TDimensionRow::Beside(sheet, box, isCompact ? 3.5 : 6.5), chains.Y,
                       upright);

    if (edits && options.Color)
        sheet.SetPen(Ink::Blue, sheet.LineWidth(options));
    DrawTotal(sheet, TDimensionRow::Below(sheet, box, edits ? 8.5 : 7.5), chains.X,
              TWriting::AlongLevelRow, edits);
    const double distance = edits ? 15.5 : isCompact ? 7.5 : 16.5;
    DrawTotal(sheet, TDimensionRow::Beside(sheet, box, distance, CoteWidthMM(window)), chains.Y,
              upright, edits);
}
