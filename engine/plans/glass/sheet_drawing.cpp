/*
 * Draws one sheet of a plan on a canvas. Tipareste walks the steps with their places: a step with
 * a pane gets labels and notes its cuts, one without is labelled as an offcut or dotted as waste.
 * The cuts are painted after the walk and their coordinates last, so that nothing covers them.
 * TSheetPainter turns millimetres from the sheet's lower left corner into pixels from the canvas's
 * upper left one, and its drawing methods work on the pixel boxes that Box answers.
 */
#include "engine/plans/glass/glass_plans.h"
#include "foundation/drawing/canvas.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

namespace {

QStringList LinesOnPane(const PanluxBaza::TDeOptimizat& pane, TTipAfisIdentificare kind) {
    // Number and letter, as in "7-A"; without a letter the dash stays, as in "7-". Where it is
    // shown it comes last, because Tipareste sets the last line bold and larger.
    const QString number =
        QString::number(pane.NrCrt) + "-" + (pane.Fata.isNull() ? QString() : QString(pane.Fata));
    switch (kind) {
    case taiNumeComDesc1Desc2:
        return {pane.NumeCom, pane.Descriere, pane.Descriere2};
    case taiNumeComDesc1NrCrtFata:
        return {pane.NumeCom, pane.Descriere, number};
    case taiNumeCom_Desc1_Desc2_NrCrtFata:
        return {pane.NumeCom, pane.Descriere, pane.Descriere2, number};
    case taiNrCrtFata:
        break;
    }
    return {number};
}

/// Draws in a sheet's millimetres, whose Y grows upwards.
class TSheetPainter {
public:
    // The zoom is in pixels for a millimetre: 96 dpi at a scale of 1 gives about 3.78. The height
    // is the sheet's and is needed to turn Y over.
    TSheetPainter(const TPanluxBaza& plans, TVCLCanvasEml& canvas, int dpi, double scale,
                  int height)
        : FPlans(plans), FCanvas(canvas), FDpi(dpi), FZoom(dpi / 25.4 * scale), FHeight(height) {}

    /// In pixels.
    QRect Box(double left, double bottom, double width, double height) const {
        // Each edge is converted by itself instead of adding a rounded width to a rounded left, so
        // two boxes that meet in millimetres also meet in pixels.
        const auto pixel = [&](double mm) { return std::clamp(ClampedInt(mm * FZoom), -Far, Far); };
        // At half a pixel for a millimetre, a pane 950 high at the bottom of a sheet of 1000 runs
        // from pixel 25 down to 500. The corners given to QRect belong to it, so right() and
        // bottom() are the edges themselves.
        return {QPoint(pixel(left), pixel(FHeight - bottom - height)),
                QPoint(pixel(left + width), pixel(FHeight - bottom))};
    }

    void Outline(const QRect& box) {
        FCanvas.RAREziva.SetStyle(bsClear);
        // Rectangle leaves out its right and bottom limits, so one is added to bring the border
        // onto the edge.
        FCanvas.Rectangle(box.left(), box.top(), box.right() + 1, box.bottom() + 1);
    }

    void Kerf(const QRect& box) {
        FCanvas.RAREziva.SetColor(QColor(192, 192, 192));
        FCanvas.Rectangle(box.left(), box.top(), box.right() + 1, box.bottom() + 1);
    }

    void Waste(const QRect& box) {
        // Rows lie 2 pixels apart and dots 10; each row starts 2 further right and the pattern
        // repeats after five, with offsets 1, 3, 5, 7, 9, which gives slanting lines. The steps
        // are in pixels, so the density is the same at every scale, and the dots stay inside the
        // border.
        for (int y = box.top() + 1, row = 0; y < box.bottom(); y += 2, ++row) {
            for (int x = box.left() + 1 + row % 5 * 2; x < box.right(); x += 10)
                FCanvas.SetPixel(x, y, Qt::black);
        }
    }

    /// The lines from `firstBold` on are bold; the last one may be larger.
    void Label(const QRect& box, const QStringList& lines, int firstBold, int lastLarger) {
        // Selects the line's font and answers its height. It is needed in both passes, since
        // measuring leaves the font of the last line selected.
        const auto useFontOf = [&](int line) {
            UseFont(FPlans.FFontDesc, line + 1 == lines.size() ? lastLarger : 0, line >= firstBold);
            return FCanvas.TextHeight("X");
        };
        // The total comes first because the block of lines is centred as a whole and its lines may
        // differ in height.
        int height = 0;
        for (int line = 0; line < lines.size(); ++line)
            height += useFontOf(line);
        FCanvas.RAREziva.SetStyle(bsClear);
        for (int line = 0, y = box.center().y() - height / 2; line < lines.size(); ++line) {
            const int lineHeight = useFontOf(line);
            FCanvas.CanvasTextRect(box, box.center().x() - FCanvas.TextWidth(lines[line]) / 2, y,
                                   lines[line]);
            y += lineHeight;
        }
    }

    // The width stands centred just above the lower edge, the height beside the left edge halfway
    // up, turned when the setting asks for it.
    void Sizes(const QRect& pane, int width, int height) {
        UseFont(FPlans.FFontDim);
        FCanvas.RAREziva.SetStyle(bsClear);
        const QString across = QString::number(width), up = QString::number(height);
        const int textHeight = FCanvas.TextHeight(across);
        FCanvas.TextOut(pane.center().x() - FCanvas.TextWidth(across) / 2,
                        pane.bottom() - textHeight - 1, across);
        if (FPlans.FFontDimRotit90)
            FCanvas.AfiseazaTextRotit90(pane.left() + 2 + textHeight / 2, pane.center().y(), up,
                                        true);
        else
            FCanvas.TextOut(pane.left() + 3, pane.center().y() - textHeight / 2, up);
    }

    /// On the cut itself, a quarter along, where no pane's size stands.
    void Coordinate(const QRect& cut, bool isUpright, qint64 mm) {
        UseFont(FPlans.FFontDim);
        // A white ground keeps the number readable on the grey of the cut.
        FCanvas.RAREziva.SetColor(Qt::white);
        const QString text = QString::number(mm);
        // Upright cuts carry the number a quarter up from their lower end, level ones a quarter in
        // from the left.
        const QPoint at = isUpright ? QPoint(cut.left(), cut.bottom() - cut.height() / 4)
                                    : QPoint(cut.left() + cut.width() / 4, cut.bottom());
        if (isUpright && FPlans.FFontDimRotit90) {
            FCanvas.AfiseazaTextRotit90(at.x(), at.y(), text, true);
        } else {
            FCanvas.TextOut(at.x() - FCanvas.TextWidth(text) / 2,
                            at.y() - FCanvas.TextHeight(text) / 2, text);
        }
    }

private:
    // Holds pixel coordinates to a range in which the additions made to them cannot overflow,
    // whatever the zoom.
    static constexpr int Far = 30000;

    // Sets name, size and style every time, so nothing bold or larger carries over from the text
    // before. The size follows the dpi but not the scale: 8 at 192 dpi on a canvas of 96 becomes
    // 16.
    void UseFont(const TPanluxBaza::TFont& font, int larger = 0, bool bold = false) {
        FCanvas.DAROzer.SetName(font.Name);
        FCanvas.DAROzer.SetSize(
            ClampedInt(double(FDpi) * (font.Size + larger) / FCanvas.CanvasDPI()));
        FCanvas.DAROzer.SetStyle(bold ? fsBold : TFontStyles());
    }

    const TPanluxBaza& FPlans;
    TVCLCanvasEml& FCanvas;
    int FDpi;
    double FZoom;
    int FHeight;
};

} // namespace

void TPanluxBaza::Tipareste(int indiceCod, int indiceCoala, TVCLCanvasEml& suprafata, int dpi,
                            double scara, TTipAfisIdentificare identificare) const {
    // As size_t a negative index becomes huge, so one comparison covers both ends. The glass is
    // tested first because the second test already uses it.
    if (size_t(indiceCod) >= ListaGeamuri.size() ||
        size_t(indiceCoala) >= ListaGeamuri[indiceCod].Opti.size())
        return;
    const PanluxBaza::TSetariProfile& setari = ListaGeamuri[indiceCod].Setari;
    const PanluxBaza::TOptimizat& sheet = ListaGeamuri[indiceCod].Opti[indiceCoala];
    suprafata.RARAze = {};
    suprafata.DAROzer.SetColor(Qt::black);
    TSheetPainter painter(*this, suprafata, dpi, scara, sheet.Y);
    painter.Outline(painter.Box(0, 0, sheet.X, sheet.Y));

    struct TCut {
        QRect Box;
        bool IsUpright;
        qint64 Coordinate;
    };
    std::vector<TCut> cuts;
    for (const auto& [step, left, bottom] : PlacesOfSteps(sheet, setari.Kerf())) {
        // Three cases for a step without a pane: big enough to keep, waste that has an area, or
        // nothing left at all, which draws nothing.
        if (!step->Geam) {
            const QRect box = painter.Box(left, bottom, step->X, step->Y);
            if (setari.IsOffcut(step->X, step->Y)) {
                painter.Label(box,
                              {FRS.rsRest.toUpper(), QString("(%1)").arg(step->CodRest),
                               QString("(%1x%2)").arg(step->X).arg(step->Y)},
                              0, 0);
            } else if (step->X > 0 && step->Y > 0) {
                painter.Waste(box);
            }
            continue;
        }
        // Where the pane ends and the saw begins, measured from the sheet's left and lower edges.
        // The sums are made in 64 bits so that extreme sizes cannot overflow.
        const qint64 right = qint64(left) + step->XGeam(), top = qint64(bottom) + step->YGeam();
        const bool isUpright = step->PrimaTaiere == dtVERT;
        // A pane that fills the step's width needs no upright cut. The first cut crosses the whole
        // step and the second just the part beside the pane. With pane 800 × 950 on 2000 × 1000
        // and an upright first cut, that is a cut at 800 of length 1000, then one at 950 of length
        // 800.
        if (step->XGeam() < step->X) {
            const int length = isUpright ? step->Y : step->YGeam();
            cuts.push_back({painter.Box(right, bottom, setari.GrosimeDisc, length), true, right});
        }
        if (step->YGeam() < step->Y) {
            const int length = isUpright ? step->XGeam() : step->X;
            cuts.push_back({painter.Box(left, top, length, setari.GrosimeDisc), false, top});
        }
        const QRect pane = painter.Box(left, bottom, step->XGeam(), step->YGeam());
        const QStringList lines = LinesOnPane(*step->Geam, identificare);
        painter.Label(pane, lines, int(lines.size()) - 1, 2);
        if (swAfiseazaDim)
            painter.Sizes(pane, step->XGeam(), step->YGeam());
    }
    for (const TCut& cut : cuts)
        painter.Kerf(cut.Box);
    if (swAfiseazaCoord) {
        // A second loop, because a cut painted later could run across a number already written.
        for (const TCut& cut : cuts)
            painter.Coordinate(cut.Box, cut.IsUpright, cut.Coordinate);
    }
}
