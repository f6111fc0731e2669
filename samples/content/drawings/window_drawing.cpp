/*
 * Draws a window to scale: glass, profiles, opening lines or hardware, numbers and dimensions.
 * DrawWindow builds a TWindowPainter for one drawing; its constructor works out scale and origin,
 * and Draw paints from back to front. Shapes are given in the window's millimetres and pass
 * through At, while fonts, dimension distances and tick marks are pixels and keep their size at
 * any scale. The pen is shared canvas state, so a method that changes it sets it back for those
 * that follow.
 */
#include "samples/content/drawings/window_drawing.h"

namespace sample {

namespace {

constexpr double DimensionSpace = 46; ///< pixels for the lines below and on the right
const QColor GlassColour(206, 227, 240), Reflection(228, 241, 249), MarkColour(245, 150, 40),
    LineColour(60, 60, 60), HardwareColour(190, 40, 40);

/// The shape of a piece, whose ends are cut at its angles. Those of a frame follow each other
/// clockwise: each begins where the one before ends.
std::vector<TPointD> OutlineOf(const TPiece& piece) {
    const QRectF& area = piece.Area;
    const double left = area.left(), right = area.right(), top = area.top(), bottom = area.bottom();
    // The shorter side of the area is the profile's width, and a cut of 45 degrees moves the inner
    // corner in by just that much. A piece at the top, 1000 by 70 from 0,0 with both ends at 45,
    // gets the corners 0,0 and 1000,0 and 930,70 and 70,70.
    const double width = std::min(area.width(), area.height());
    const double first = piece.LeftAngle == 45 ? width : 0;
    const double last = piece.RightAngle == 45 ? width : 0;
    if (piece.Position == "Sus")
        return {{left, top}, {right, top}, {right - last, bottom}, {left + first, bottom}};
    // Going clockwise, the left angle belongs to the upper end here, to the right end for "Jos"
    // and to the lower end for "St".
    if (piece.Position == "Dr")
        return {{right, top}, {right, bottom}, {left, bottom - last}, {left, top + first}};
    if (piece.Position == "Jos")
        return {{right, bottom}, {left, bottom}, {left + last, top}, {right - first, top}};
    if (piece.Position == "St")
        return {{left, bottom}, {left, top}, {right, top + last}, {right, bottom - first}};
    // Any other position gets a plain rectangle, whatever its angles are.
    return {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
}

class TWindowPainter {
public:
    TWindowPainter(TVCLCanvasEml& canvas, const QRectF& box, const TWindowDrawing& drawing)
        : FCanvas(canvas), FDrawing(drawing), FWindow(drawing.Window) {
        // The dimensions lie below and on the right, so their space is taken off the room but not
        // added to the origin. A box of 705 by 400 leaves 659 by 354; a window of 1400 by 1200
        // gets the smaller of 0.471 and 0.295, is 413 pixels wide and has 123 free on its left.
        // The window's sizes have to be greater than zero, and the box larger than the space.
        const double space = drawing.HasDimensions ? DimensionSpace : 2;
        const QSizeF room = box.size() - QSizeF(space, space);
        FScale = std::min(room.width() / FWindow.Width, room.height() / FWindow.Height);
        FOrigin = box.topLeft() + QPointF((room.width() - FWindow.Width * FScale) / 2,
                                          (room.height() - FWindow.Height * FScale) / 2);
        SetPen(LineColour);
    }

    void Draw() {
        // The glass comes first, so the profiles cover any part of it that they share.
        for (const TField& field : FWindow.Fields)
            DrawGlass(field);
        for (const TPiece& piece : PiecesOf(FWindow)) {
            const bool isBead = piece.Kind == TProfileKind::Bagheta;
            Fill(OutlineOf(piece), isBead ? FDrawing.Colour.darker(107) : FDrawing.Colour);
        }
        // Painted once more over all the pieces, so no neighbour can cover the mark. The piece has
        // to belong to this window, because its area is placed with this window's scale.
        if (FDrawing.Marked)
            Fill(OutlineOf(*FDrawing.Marked), MarkColour);
        for (const TField& field : FWindow.Fields) {
            // A field with NrRama 0 has no sash and gets just its number.
            if (field.NrRama > 0 && FDrawing.HasHardware)
                DrawHardware(field);
            else if (field.NrRama > 0)
                DrawOpening(field);
            DrawNumber(field);
        }
        if (FDrawing.HasDimensions)
            DrawDimensions();
    }

private:
    TPointD At(double x, double y) const {
        return {FOrigin.x() + x * FScale, FOrigin.y() + y * FScale};
    }
    void SetPen(const QColor& colour, int width = 1) {
        FCanvas.RARAze.SetColor(colour);
        FCanvas.RARAze.SetWidth(width);
    }
    void Line(double x1, double y1, double x2, double y2) {
        const TPointD a = At(x1, y1), b = At(x2, y2);
        FCanvas.Line(a.X, a.Y, b.X, b.Y);
    }
    // Works on its own copy of the points, which it turns from millimetres into pixels in place.
    void Fill(std::vector<TPointD> points, const QColor& colour) {
        for (TPointD& point : points)
            point = At(point.X, point.Y);
        FCanvas.RAREziva.SetColor(colour);
        FCanvas.PolygonF(points);
    }
    void FillRect(double x, double y, double width, double height, const QColor& colour) {
        Fill({{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}}, colour);
    }

    void DrawGlass(const TField& field) {
        const QRectF glass = FWindow.GlassOf(field);
        const double x = glass.left(), y = glass.top();
        FillRect(x, y, glass.width(), glass.height(), GlassColour);
        // With a third of the shorter side, the stripe reaches two thirds along the top and left
        // edges at most and stays within the glass.
        const double band = std::min(glass.width(), glass.height()) / 3;
        // Without a pen the reflection has no outline. The shapes that follow need the solid pen
        // again.
        FCanvas.RARAze.SetStyle(psClear);
        Fill({{x + band, y}, {x + 2 * band, y}, {x, y + 2 * band}, {x, y + band}}, Reflection);
        FCanvas.RARAze.SetStyle(psSolid);
    }

    /// The lines meet at the side that opens: at the handle, or above when the sash tilts.
    void DrawOpening(const TField& field) {
        const QRectF glass = FWindow.GlassOf(field);
        // Rabatant gets just the tilting lines and Batant just the turning ones. Any other kind
        // passes both tests and gets both.
        if (field.Kind != TOpeningKind::Rabatant) {
            const double hinges = field.HingesLeft ? glass.left() : glass.right();
            const double handle = field.HingesLeft ? glass.right() : glass.left();
            Line(hinges, glass.top(), handle, glass.center().y());
            Line(hinges, glass.bottom(), handle, glass.center().y());
        }
        if (field.Kind != TOpeningKind::Batant) {
            Line(glass.left(), glass.bottom(), glass.center().x(), glass.top());
            Line(glass.right(), glass.bottom(), glass.center().x(), glass.top());
        }
        DrawHandle(field);
    }

    void DrawHandle(const TField& field) {
        const QRectF sash = FWindow.SashOf(field), glass = FWindow.GlassOf(field);
        // The handle is placed by the strip between sash edge and glass: with 80 it is 28 thick
        // and, on the left, lies from 28 to 56.
        const double width = glass.left() - sash.left(), thick = width * 0.35;
        if (field.Kind == TOpeningKind::Rabatant)
            return FillRect(sash.center().x() - 60, sash.top() + thick, 120, thick, Qt::gray);
        const double x = field.HingesLeft ? glass.right() + thick : sash.left() + thick;
        // Reaches from 20 above the middle of the sash to 110 below it.
        FillRect(x, sash.center().y() - 20, thick, 130, Qt::gray);
    }

    /// The espagnolette with its locking points, and the hinges.
    void DrawHardware(const TField& field) {
        const QRectF sash = FWindow.SashOf(field).adjusted(14, 14, -14, -14);
        const double handle = field.HingesLeft ? sash.right() : sash.left();
        const double hinges = field.HingesLeft ? sash.left() : sash.right();
        SetPen(HardwareColour, 2);
        Line(handle, sash.top(), handle, sash.bottom());
        // Kinds other than Batant tilt too, so the line goes on along the top.
        if (field.Kind != TOpeningKind::Batant)
            Line(sash.left(), sash.top(), sash.right(), sash.top());
        SetPen(HardwareColour);
        // Two points at least, and one more for each full 700 millimetres. Each is centred in an
        // equal part of the height: 1372 gives 3 points, at 1/6, 1/2 and 5/6, and the 25 taken off
        // is half a point's length.
        const int count = 2 + int(sash.height() / 700);
        for (int i = 0; i < count; ++i)
            FillRect(handle - 12, sash.top() + sash.height() * (i + 0.5) / count - 25, 24, 50,
                     HardwareColour);
        // Hinges and handle are outlined in the usual colour again, and so are the fields and
        // dimensions drawn later.
        SetPen(LineColour);
        for (const double y : {sash.top() + 20, sash.bottom() - 100})
            FillRect(hinges - 16, y, 32, 80, Qt::darkGray);
        DrawHandle(field);
    }

    void SetFont(int size) {
        FCanvas.DAROzer.SetSize(size);
        FCanvas.DAROzer.SetColor(LineColour);
        FCanvas.RAREziva.SetStyle(bsClear);
    }

    void DrawNumber(const TField& field) {
        const QRectF glass = FWindow.GlassOf(field);
        // The corner is turned into pixels first, so the gap between number and glass edge is the
        // same at any scale.
        const TPointD corner = At(glass.left(), glass.bottom());
        SetFont(8);
        FCanvas.TextOut(int(corner.X) + 3, int(corner.Y) - FCanvas.TextHeight("T") - 1,
                        QString("T%1").arg(field.NrTermopan));
    }

    /// Each field's, from the middle of the mullions, and the whole.
    void DrawDimensions() {
        // The borders between dimensions: 0, the middle of each mullion, the far edge. A vertical
        // mullion at 700 in a width of 1400 gives 0, 700 and 1400, so two dimensions of 700.
        // Nothing is sorted here, so the mullions have to come from left to right and from top to
        // bottom.
        std::vector<double> columns = {0}, rows = {0};
        for (const TMullion& mullion : FWindow.Mullions) {
            const QPointF middle = mullion.Area.center();
            (mullion.IsVertical ? columns : rows)
                .push_back(mullion.IsVertical ? middle.x() : middle.y());
        }
        columns.push_back(FWindow.Width);
        rows.push_back(FWindow.Height);
        SetFont(9);
        for (size_t i = 1; i < columns.size(); ++i)
            DrawWidth(columns[i - 1], columns[i], 8);
        // More than two borders mean at least one mullion; without one, the total would repeat the
        // only dimension. DimensionSpace has to hold this outer line, 26 pixels away, and its
        // number.
        if (columns.size() > 2)
            DrawWidth(0, FWindow.Width, 26);
        for (size_t i = 1; i < rows.size(); ++i)
            DrawHeight(rows[i - 1], rows[i], 8);
        if (rows.size() > 2)
            DrawHeight(0, FWindow.Height, 26);
    }

    // The ends are in millimetres, the distance from the window's lower edge in pixels. The number
    // is the real difference, rounded, and not the drawn length.
    void DrawWidth(double from, double to, int distance) {
        const TPointD a = At(from, FWindow.Height), b = At(to, FWindow.Height);
        const double y = a.Y + distance;
        FCanvas.Line(a.X, y, b.X, y);
        for (const double x : {a.X, b.X})
            FCanvas.Line(x - 3, y + 3, x + 3, y - 3);
        const QString text = QString::number(qRound(to - from));
        FCanvas.TextOut(int((a.X + b.X - FCanvas.TextWidth(text)) / 2), int(y) + 1, text);
    }

    // The counterpart of DrawWidth on the window's right side, with the number turned.
    void DrawHeight(double from, double to, int distance) {
        const TPointD a = At(FWindow.Width, from), b = At(FWindow.Width, to);
        const double x = a.X + distance;
        FCanvas.Line(x, a.Y, x, b.Y);
        for (const double y : {a.Y, b.Y})
            FCanvas.Line(x - 3, y + 3, x + 3, y - 3);
        FCanvas.AfiseazaTextRotit90(int(x) + 9, int((a.Y + b.Y) / 2),
                                    QString::number(qRound(to - from)), true);
    }

    TVCLCanvasEml& FCanvas;
    const TWindowDrawing& FDrawing;
    const TWindowDesign& FWindow;
    double FScale = 1; ///< pixels for a millimetre
    // The window's top left corner, in pixels.
    QPointF FOrigin;
};

} // namespace

// The painter keeps references to the canvas and the drawing, so it lives just for this statement.
void DrawWindow(TVCLCanvasEml& canvas, const QRectF& box, const TWindowDrawing& drawing) {
    TWindowPainter(canvas, box, drawing).Draw();
}

} // namespace sample
