/*
 * Draws what report views have in common and registers their classes. Draw paints the shadow and
 * fill, lets DrawContent add what is particular to the view, and puts the frame on top; FillFigure
 * and FramePen turn fills and frame lines into Qt terms. TDevicePixels lets code work in whole
 * pixels of the device for as long as it lives. AddViewClasses sets up the base classes and then
 * calls on each kind of view to add its own.
 */
#include "platform/report/views/view.h"

#include "platform/data/dataset.h"
#include "platform/painting/hatching.h"
#include "platform/report/template/report_template.h"
#include "platform/report/views/barcode_view.h"
#include "platform/report/views/figure_views.h"
#include "platform/report/views/picture_view.h"
#include "platform/report/views/text/rich_view.h"
#include "platform/report/views/text/text_view.h"

#include <QPainter>
#include <QPainterPath>
#include <QScopeGuard>

namespace {

// The second line of a double frame lies two widths further in, which leaves a gap of one width
// between them. For the left side, outwards is (-1, 0), so it moves right.
void DrawFrameSide(QPainter& painter, const TFrameLine& line, const QLineF& side,
                   const QPointF& outwards) {
    painter.setPen(FramePen(line));
    painter.drawLine(side);
    if (line.Style == TFrameStyle::Double)
        painter.drawLine(side.translated(outwards * -2 * line.Width));
}

} // namespace

// Undoes the canvas scale until the destructor restores the painter. Saves and restores made in
// between must balance, or the wrong state comes back.
TDevicePixels::TDevicePixels(const TViewCanvas& canvas) : FCanvas(canvas) {
    canvas.Painter.save();
    canvas.Painter.scale(1 / canvas.Scale, 1 / canvas.Scale);
}

TDevicePixels::~TDevicePixels() {
    FCanvas.Painter.restore();
}

// Rounds edges rather than sizes, so boxes that touch still do so in pixels: at a scale of 2, a
// box from 0.3 to 1.3 covers 1 to 3, and its neighbour starts at 3. The limit of 1e9 keeps the
// differences within an int too.
QRect TDevicePixels::Of(const QRectF& box) const {
    const auto pixel = [&](double units) {
        return int(std::clamp(std::nearbyint(units * FCanvas.Scale), -1e9, 1e9));
    };
    return {pixel(box.left()), pixel(box.top()), pixel(box.right()) - pixel(box.left()),
            pixel(box.bottom()) - pixel(box.top())};
}

// Styles is indexed by TFrameStyle and must follow its order. Without a valid colour, the pen
// draws nothing.
QPen FramePen(const TFrameLine& line) {
    static constexpr Qt::PenStyle Styles[] = {Qt::SolidLine,   Qt::DashLine,       Qt::DotLine,
                                              Qt::DashDotLine, Qt::DashDotDotLine, Qt::SolidLine,
                                              Qt::DotLine,     Qt::DotLine};
    constexpr double Hairline = 0.25; // thinner lines are lost on paper
    const QColor colour = ReportColour(line.Color);
    if (!colour.isValid())
        return Qt::NoPen;
    // Square caps reach half a width past the ends, which fills the corners where sides meet.
    QPen pen(colour, std::clamp(line.Width, Hairline, 1000.0), Styles[size_t(line.Style)],
             Qt::SquareCap, Qt::MiterJoin);
    if (pen.style() != Qt::SolidLine) {
        // Dashes are measured in the pen's width: those of a thin one would run together.
        QList<qreal> dashes = pen.dashPattern();
        // At a width of 0.25, a dash of 4 widths becomes 16, which is 4 units long. Pens of 1 or
        // wider keep their pattern.
        for (qreal& dash : dashes)
            dash /= std::min(pen.widthF(), 1.0);
        pen.setDashPattern(dashes);
        // Square caps would lengthen each dash by a width and eat into the gaps.
        pen.setCapStyle(Qt::FlatCap);
    }
    return pen;
}

// The back colour is laid down first and the hatching over it, so without a valid back colour
// there is no hatching either.
void FillFigure(QPainter& painter, const QPainterPath& figure, const TReportFill& fill) {
    static constexpr Qt::BrushStyle Hatchings[] = {
        Qt::NoBrush,      Qt::NoBrush,      Qt::HorPattern,   Qt::VerPattern,
        Qt::FDiagPattern, Qt::BDiagPattern, Qt::CrossPattern, Qt::DiagCrossPattern};
    const QColor back = ReportColour(fill.BackColor);
    if (!back.isValid() || fill.Style == TFillStyle::Clear)
        return;
    painter.fillPath(figure, back);
    if (fill.Style != TFillStyle::Solid)
        FillHatched(painter, figure, {ReportColour(fill.ForeColor), Hatchings[size_t(fill.Style)]},
                    1);
}

// Gives null if the view isn't bound to a field or its data set isn't found; callers must check.
TField* TReportView::BoundField(IViewData& data) const {
    if (DataField.isEmpty() || DataSetName.isEmpty())
        return nullptr;
    const TDataSet* dataSet = data.DataSet(DataSetName);
    return dataSet ? &dataSet->FieldByName(DataField) : nullptr;
}

void TReportView::Draw(const TViewCanvas& canvas) const {
    DrawBackground(canvas);
    canvas.Painter.save();
    // Runs however DrawContent ends, even by an exception. The painter is restored first, so that
    // clipping or rotation of the content doesn't touch the frame.
    const auto restore = qScopeGuard([&] {
        canvas.Painter.restore();
        DrawFrame(canvas);
    });
    DrawContent(canvas);
}

void TReportView::DrawBackground(const TViewCanvas& canvas) const {
    // Two strips outside the box make the shadow. For a box of 100 by 20 at the origin and a
    // shadow of 4, they cover x 100 to 104, y 4 to 24, and x 4 to 104, y 20 to 24. It shows even
    // if the box has no fill.
    if (Frame.DropShadow) {
        const double shadow = Frame.ShadowWidth;
        const QColor colour = ReportColour(Frame.ShadowColor);
        canvas.Painter.fillRect(QRectF(Left + Width, Top + shadow, shadow, Height), colour);
        canvas.Painter.fillRect(QRectF(Left + shadow, Top + Height, Width, shadow), colour);
    }
    if (Fill.BackColor == NoReportColour)
        return;
    QPainterPath box;
    box.addRect(Box());
    FillFigure(canvas.Painter, box, Fill);
}

void TReportView::DrawFrame(const TViewCanvas& canvas) const {
    const QRectF box = Box();
    // The order is that of the bits in Frame.Sides and of Frame.Lines: left 1, right 2, top 4,
    // bottom 8. Sides of 5 draws left and top.
    const std::pair<QLineF, QPointF> sides[] = {{{box.topLeft(), box.bottomLeft()}, {-1, 0}},
                                                {{box.topRight(), box.bottomRight()}, {1, 0}},
                                                {{box.topLeft(), box.topRight()}, {0, -1}},
                                                {{box.bottomLeft(), box.bottomRight()}, {0, 1}}};
    for (size_t side = 0; side < std::size(sides); ++side) {
        if (Frame.Sides & (1 << side))
            DrawFrameSide(canvas.Painter, Frame.Lines[side], sides[side].first, sides[side].second);
    }
}

void AddViewClasses(TReportClasses& classes) {
    using T = TReportView;
    classes.Add<T>("TfrxView", "TfrxReportComponent")
        .Choice("Align",
                {"baNone", "baLeft", "baRight", "baCenter", "baWidth", "baBottom", "baClient"},
                &T::Align)
        .Choice("ShiftMode", {"smDontShift", "smAlways", "smWhenOverlapped"}, &T::ShiftMode)
        .Property("Printable", &T::Printable)
        .Property("Visibility", &T::Visibility)
        .Property("DataSetName", &T::DataSetName)
        .Property("DataField", &T::DataField);
    // Added before the calls below, as the text classes name it as their parent.
    classes.Add<T>("TfrxStretcheable", "TfrxView")
        .Choice("StretchMode", {"smDontStretch", "smActualHeight", "smMaxHeight"}, &T::StretchMode);
    AddTextClasses(classes);
    AddRichClass(classes);
    AddFigureClasses(classes);
    AddPictureClass(classes);
    AddBarcodeClasses(classes);
}
