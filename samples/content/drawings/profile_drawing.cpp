/*
 * Draws two views of window profiles: a single cut piece with its length and angles, and a section
 * through frame, sash and glass. DrawPiece works directly in pixels and isn't to scale along the
 * piece, since a piece of any length spans the box. DrawSection works in millimetres through
 * TSectionPainter, which fits the section into the box. Later shapes cover earlier ones, so the
 * order of the calls is part of the picture.
 */
#include "samples/content/drawings/profile_drawing.h"

namespace sample {

namespace {

const QColor SectionLineColour(60, 60, 60), SteelColour(120, 130, 140),
    SectionGlassColour(190, 218, 235), GasketColour(40, 40, 40);

// The clear brush keeps text free of a background, so a fill that follows has to give the brush a
// colour first.
void SetFont(TVCLCanvasEml& canvas, int size, bool bold = false) {
    canvas.DAROzer.SetSize(size);
    canvas.DAROzer.SetStyle(bold ? fsBold : TFontStyles());
    canvas.RAREziva.SetStyle(bsClear);
}

// Centres on x by the text's width in the current font, so the font has to be set before.
void TextInMiddle(TVCLCanvasEml& canvas, double x, double y, const QString& text) {
    canvas.TextOut(int(x) - canvas.TextWidth(text) / 2, int(y), text);
}

/// Profiles have walls, chambers between them and steel in the widest one. Millimetres become
/// pixels; heights grow upwards.
class TSectionPainter {
public:
    // The smaller ratio lets the whole section fit, and the rest is shared evenly: 100 by 100
    // millimetres in a box of 200 by 300 pixels get a scale of 2, with 50 pixels free above and
    // below. Both sizes have to be greater than zero.
    TSectionPainter(TVCLCanvasEml& canvas, const QRectF& box, const QSizeF& size)
        : FCanvas(canvas),
          FScale(std::min(box.width() / size.width(), box.height() / size.height())),
          FLeft(box.center().x() - size.width() * FScale / 2),
          FBottom(box.center().y() + size.height() * FScale / 2) {
        canvas.RARAze.SetColor(SectionLineColour);
    }

    void Rect(double x, double y, double width, double height, const QColor& colour) {
        const double left = FLeft + x * FScale, bottom = FBottom - y * FScale;
        const double right = left + width * FScale, top = bottom - height * FScale;
        FCanvas.RAREziva.SetColor(colour);
        FCanvas.PolygonF({{left, top}, {right, top}, {right, bottom}, {left, bottom}});
    }

    // Fills the outline, then cuts out the chambers in white, so the walls are what remains of the
    // colour. Five chambers have six walls, and the shares add up to 1: a depth of 70 leaves 70 -
    // 15 = 55, split into 8.8, 7.7, 22, 7.7 and 8.8.
    void Profile(double x, double y, double depth, double height, const QColor& colour) {
        constexpr double wall = 2.5;
        Rect(x, y, depth, height, colour);
        const double chambers[] = {0.16, 0.14, 0.4, 0.14, 0.16};
        double left = x + wall;
        for (const double share : chambers) {
            const double width = share * (depth - 6 * wall);
            Rect(left, y + wall, width, height - 2 * wall, Qt::white);
            // Of the shares just the middle 0.4 passes, which puts the steel in the widest
            // chamber.
            if (share > 0.3)
                Rect(left + 1, y + 2 * wall, width - 2, height - 4 * wall, SteelColour);
            left += width + wall;
        }
    }

private:
    TVCLCanvasEml& FCanvas;
    double FScale, FLeft, FBottom;
};

} // namespace

void DrawPiece(TVCLCanvasEml& canvas, const QRectF& box, const TWindowDesign& window,
               const TPiece& piece, const QColor& colour) {
    const TProfileArticle& article =
        window.Profiles().Article(piece.Kind, window.Kind == TWindowKind::Usa);
    SetFont(canvas, 16, true);
    canvas.TextOut(int(box.left()) + 10, int(box.top()) + 8, article.Cod + "  " + article.Denumire);

    const double left = box.left() + 30, right = box.right() - 30, height = 54;
    const double top = box.center().y() - height / 2, bottom = top + height;
    // A cut of 45 degrees moves in as far as the piece is high, here 54 pixels. Other angles are
    // drawn square.
    const double leftCut = piece.LeftAngle == 45 ? height : 0;
    const double rightCut = piece.RightAngle == 45 ? height : 0;
    canvas.RARAze.SetColor(SectionLineColour);
    canvas.RAREziva.SetColor(colour);
    canvas.PolygonF(
        {{left, bottom}, {right, bottom}, {right - rightCut, top}, {left + leftCut, top}});
    // At 0.3 of the height below the top, a slanted end has come in by 0.7 of its cut, so the line
    // stops exactly at both ends.
    canvas.Line(left + leftCut * 0.7, top + height * 0.3, right - rightCut * 0.7,
                top + height * 0.3);

    canvas.Line(left, bottom + 18, right, bottom + 18);
    for (const double x : {left, right})
        canvas.Line(x, bottom + 6, x, bottom + 24);
    SetFont(canvas, 20, true);
    TextInMiddle(canvas, box.center().x(), bottom + 22, QString::number(piece.Length, 'f', 1));
    SetFont(canvas, 12);
    TextInMiddle(canvas, left + 24, top - 24, QString("%1°").arg(piece.LeftAngle));
    TextInMiddle(canvas, right - 24, top - 24, QString("%1°").arg(piece.RightAngle));
    const QString frame =
        piece.NrRama == 0 ? QString("Toc") : QString("Cercevea %1").arg(piece.NrRama);
    canvas.TextOut(int(box.left()) + 10, int(box.bottom()) - 24, frame + ", " + piece.Position);
}

void DrawSection(TVCLCanvasEml& canvas, const QRectF& box, const TProfileSeries& series,
                 const TGlassKind& glass, const QColor& colour) {
    const double depth = series.Depth, frame = series.Toc.Width, sash = series.Cercevea.Width;
    constexpr double overlap = 8, seenGlass = 60, pane = 4;
    TSectionPainter section(canvas, box, {depth + 12, frame + sash + seenGlass});
    section.Profile(0, 0, depth, frame, colour);
    section.Rect(depth - 4, frame - 2, 4, 6, GasketColour);
    // The sash sits 8 further to the right and begins 4 below the top of the frame, whose edge it
    // covers.
    section.Profile(8, frame - overlap + 4, depth, sash, colour);

    // The top of the sash, from which glass, bead and gaskets are placed.
    const double above = frame + sash - overlap + 4;
    const double glassLeft = 8 + (depth - glass.Thickness) * 0.6;
    // Above 30 millimetres the unit gets three panes. The gaps share what the panes leave: 24
    // gives (24 - 8) / 1 = 16, and 36 gives (36 - 12) / 2 = 12.
    const int panes = glass.Thickness > 30 ? 3 : 2;
    const double gap = (glass.Thickness - panes * pane) / (panes - 1);
    // The panes reach 14 into the sash and are drawn after it, or its colour would hide their
    // lower ends.
    for (int i = 0; i < panes; ++i)
        section.Rect(glassLeft + i * (pane + gap), above - 14, pane, seenGlass + 8,
                     SectionGlassColour);
    // Each spacer fills the gap to the left of pane i, beginning where the pane before it ends.
    for (int i = 1; i < panes; ++i)
        section.Rect(glassLeft + i * (pane + gap) - gap, above - 12, gap, 8, SteelColour);
    // The bead ends 2 before the glass, and the gasket drawn next fills that strip.
    section.Rect(8, above, glassLeft - 10, series.Bagheta.Width, colour.darker(107));
    section.Rect(glassLeft - 2, above, 2, series.Bagheta.Width - 4, GasketColour);
    section.Rect(glassLeft + glass.Thickness, above - 10, 3, 14, GasketColour);

    SetFont(canvas, 11);
    canvas.TextOut(int(box.left()) + 4, int(box.top()) + 2, series.Name);
    canvas.TextOut(int(box.left()) + 4, int(box.top()) + 20, glass.Denumire);
}

} // namespace sample
