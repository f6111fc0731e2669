/*
 * Draws and tabulates a position in the constructor, so that its pictures and tables are ready as
 * plain bytes. Marked and Cut draw a single piece on request, from the same design and colour. The
 * design is held by reference, so the position must outlive this object.
 */
#include "samples/content/window_content.h"

#include "samples/content/drawings/profile_drawing.h"
#include "samples/content/drawings/surface.h"
#include "samples/content/drawings/window_drawing.h"
#include "samples/content/shown_tables.h"

namespace sample {

namespace {

constexpr QSize PictureSize(420, 340);

QByteArray Draw(const TWindowDrawing& drawing) {
    return AsMetafile(PictureSize, [&](TVCLCanvasEml& canvas) {
        // A margin of 4 on each side leaves 412 by 332 of the 420 by 340 picture.
        DrawWindow(canvas, QRectF(QPointF(4, 4), PictureSize - QSize(8, 8)), drawing);
    });
}

} // namespace

TWindowContent::TWindowContent(const TOrder& order, const TPosition& position)
    : FWindow(position.Design), FColour(QRgb(ProfileColours()[order.Colour].RgbInside)) {
    const TGlassKind& glass = GlassKinds()[order.Glass];
    TWindowDrawing drawing{FWindow, FColour};
    Window = Draw(drawing);
    // Set only after the plain window is drawn, as both pictures come from this one drawing.
    drawing.HasHardware = true;
    Hardware = Draw(drawing);
    Section = AsPng(PictureSize, [&](TVCLCanvasEml& canvas) {
        DrawSection(canvas, QRectF(QPointF(4, 4), PictureSize - QSize(8, 8)), FWindow.Profiles(),
                    glass, FColour);
    });
    // The order is that of Tab1 to Tab5, so a table's index is its tab's number less one.
    Tables = {PieceTable(FWindow), HardwareTable(FWindow), AccessoryTable(order, position.NrFer),
              SteelTable(FWindow), GlassTable(FWindow, glass)};
}

QByteArray TWindowContent::Marked(const TPiece& piece) const {
    TWindowDrawing drawing{FWindow, FColour};
    drawing.Marked = &piece;
    return Draw(drawing);
}

QByteArray TWindowContent::Cut(const TPiece& piece) const {
    return AsMetafile(PictureSize, [&](TVCLCanvasEml& canvas) {
        DrawPiece(canvas, QRectF(QPointF(), PictureSize), FWindow, piece, FColour);
    });
}

} // namespace sample
