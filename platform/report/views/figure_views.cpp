/*
 * Turns figure views into painter calls: lines with arrow heads, outlined shapes, gradients, check
 * marks and a grey frame for unknown views. The helpers at the top compute geometry from a view's
 * fields, and the drawing methods then set pen and brush and paint it. Lines and shapes override
 * Draw as a whole, so they apply their frame's pen themselves, while the other figures paint in
 * DrawContent. SplitAt answers with a clone for the height that is left, or with nothing when the
 * figure can't go on. AddFigureClasses ties class and property names to these types.
 */
#include "platform/report/views/figure_views.h"

#include "platform/data/field.h"
#include "platform/report/template/report_template.h"

#include <QPainter>
#include <QPainterPath>

namespace {

// The tip is at p2, so the direction of the line matters. ArrowWidth is laid off on both sides,
// which makes the head twice as wide: a line from (0, 0) to (100, 0) with length 20 and width 5
// gives the points (80, 5), (100, 0) and (80, -5). The caller sets the pen first, since the brush
// takes its colour.
void DrawArrowHead(QPainter& painter, const QLineF& towardsTip, const TLineView& view) {
    // A line without length has no direction, and the next step would divide by zero.
    if (towardsTip.length() == 0)
        return;
    const QPointF along = (towardsTip.p2() - towardsTip.p1()) / towardsTip.length();
    const QPointF base = towardsTip.p2() - along * view.ArrowLength;
    const QPointF across = QPointF(-along.y(), along.x()) * view.ArrowWidth;
    const QPointF head[] = {base + across, towardsTip.p2(), base - across};
    painter.setBrush(painter.pen().color());
    if (view.ArrowSolid)
        painter.drawPolygon(head, 3);
    else
        painter.drawPolyline(head, 3);
}

// Every outline comes from the view's box, so the same path serves for the fill and for the
// stroke.
QPainterPath OutlineOf(const TShapeView& view) {
    const QRectF box = view.Box();
    const QPointF middle = box.center();
    // A polygon added to a path stays open until it is closed. With two points, as for Rising and
    // Falling, the path runs there and back and encloses no area, so the fill adds nothing to the
    // diagonal.
    const auto through = [](const QPolygonF& points) {
        QPainterPath path;
        path.addPolygon(points);
        path.closeSubpath();
        return path;
    };
    QPainterPath path;
    switch (view.Shape) {
    case TShapeKind::Rectangle:
        path.addRect(box);
        break;
    case TShapeKind::RoundRectangle: {
        // Curve counts in steps of 5 units. At zero or below, the radius is an eighth of the
        // shorter side: 5 for a box of 80 by 40, the same as Curve 1.
        const double radius =
            view.Curve > 0 ? view.Curve * 5.0 : std::min(view.Width, view.Height) / 8;
        path.addRoundedRect(box, radius, radius);
        break;
    }
    case TShapeKind::Ellipse:
        path.addEllipse(box);
        break;
    case TShapeKind::Triangle:
        return through({box.bottomLeft(), {middle.x(), box.top()}, box.bottomRight()});
    case TShapeKind::Diamond:
        return through({{middle.x(), box.top()},
                        {box.right(), middle.y()},
                        {middle.x(), box.bottom()},
                        {box.left(), middle.y()}});
    case TShapeKind::Rising:
        return through({box.bottomLeft(), box.topRight()});
    case TShapeKind::Falling:
        return through({box.topLeft(), box.bottomRight()});
    }
    return path;
}

/// The strokes of a box's mark, in a square from −1 to 1.
QList<QLineF> StrokesOf(const TCheckBoxView& view) {
    // Coordinates grow downwards, so a y of 0.9 in the check mark is its lowest point.
    const QList<QLineF> cross = {{-1, -1, 1, 1}, {-1, 1, 1, -1}};
    if (view.Checked && view.CheckStyle == TCheckStyle::Check)
        return {{-1, 0.1, -0.3, 0.9}, {-0.3, 0.9, 1, -0.9}};
    if (view.Checked && view.CheckStyle == TCheckStyle::Plus)
        return {{-1, 0, 1, 0}, {0, -1, 0, 1}};
    if (!view.Checked && view.UncheckStyle == TUncheckStyle::Minus)
        return {{-1, 0, 1, 0}};
    // What is left here is a checked box with Cross or LineCross, which look the same, and an
    // unchecked one that isn't Minus. Only an unchecked Empty box has no strokes.
    return view.Checked || view.UncheckStyle != TUncheckStyle::Empty ? cross : QList<QLineF>();
}

} // namespace

// The rest of a slanted line would have to begin at another x, so only straight ones are split; a
// diagonal of zero width is upright and counts as straight. A height of 100 split at 30 gives a
// rest of 70, and this view's own height stays 100.
std::unique_ptr<TReportView> TLineView::SplitAt(double height) {
    if (Diagonal && Width != 0)
        return {};
    auto rest = CloneOf(*this);
    rest->Height -= height;
    return rest;
}

void TLineView::Draw(const TViewCanvas& canvas) const {
    // This is the slanted case; a straight line gets another end point below.
    QLineF line(Left, Top, Left + Width, Top + Height);
    TFrameLine pen = Frame.Pen();
    if (!Diagonal) {
        // A stretched horizontal line stays at its top; a slanted box lies along its longer side.
        const bool isUpright = Frame.Sides == TReportFrame::Left ||
                               (Frame.Sides != TReportFrame::Top && Height > Width);
        line.setP2(isUpright ? QPointF(Left, Top + Height) : QPointF(Left + Width, Top));
        // An upright line is drawn with the pen of entry 0 and a level one with that of entry 2,
        // not with the frame's common pen.
        pen = Frame.Lines[isUpright ? 0 : 2];
    }
    // This comes before the arrow heads, which read the colour from the painter's pen.
    canvas.Painter.setPen(FramePen(pen));
    canvas.Painter.drawLine(line);
    if (ArrowEnd)
        DrawArrowHead(canvas.Painter, line, *this);
    // The ends are swapped so that the tip falls on the line's start.
    if (ArrowStart)
        DrawArrowHead(canvas.Painter, {line.p2(), line.p1()}, *this);
}

std::unique_ptr<TReportView> TShapeView::SplitAt(double height) {
    // Only one that frames a band goes on with it.
    if (StretchMode != TStretchMode::MaxHeight && Align != TViewAlign::Client)
        return {};
    auto rest = CloneOf(*this);
    rest->Height -= height;
    return rest;
}

void TShapeView::Draw(const TViewCanvas& canvas) const {
    const QPainterPath outline = OutlineOf(*this);
    // The fill goes first, or it would cover the inner half of the outline.
    FillFigure(canvas.Painter, outline, Fill);
    canvas.Painter.strokePath(outline, FramePen(Frame.Pen()));
}

// Each strip paints all that remains of the box, not just its own band, and the next one covers
// the inner part again. So no gaps can show between neighbours.
void TGradientView::DrawContent(const TViewCanvas& canvas) const {
    // In strips, which every device and file format knows.
    constexpr int Strips = 64;
    const QColor begin = ReportColour(BeginColor), end = ReportColour(EndColor);
    canvas.Painter.setRenderHint(QPainter::Antialiasing, false);
    canvas.Painter.setPen(Qt::NoPen);
    // This is strip 0, hence the loop begins at 1. It also leaves the corners around an ellipse in
    // the first colour.
    canvas.Painter.fillRect(Box(), begin);
    for (int strip = 1; strip < Strips; ++strip) {
        // Colours divide by 63, so that the last strip has exactly the end colour. Positions
        // divide by 64, so that this strip still has some extent: in a width of 128 it starts at
        // 126.
        const float part = float(strip) / (Strips - 1);
        const auto mixed = [&](float from, float to) { return from + (to - from) * part; };
        canvas.Painter.setBrush(QColor::fromRgbF(mixed(begin.redF(), end.redF()),
                                                 mixed(begin.greenF(), end.greenF()),
                                                 mixed(begin.blueF(), end.blueF())));
        const double x = Width * strip / Strips, y = Height * strip / Strips;
        // Margins are left, top, right and bottom, one row for each TGradientStyle in the order of
        // the enum, which is the index. Horizontal means level strips, with the colour changing
        // from top to bottom.
        const QMarginsF covered[] = {{0, y, 0, 0},
                                     {x, 0, 0, 0},
                                     {x / 2, y / 2, x / 2, y / 2},
                                     {x / 2, y / 2, x / 2, y / 2},
                                     {x / 2, 0, x / 2, 0},
                                     {0, y / 2, 0, y / 2}};
        const QRectF rest = Box().marginsRemoved(covered[size_t(Style)]);
        if (Style == TGradientStyle::Elliptic)
            canvas.Painter.drawEllipse(rest);
        else
            canvas.Painter.drawRect(rest);
    }
}

// A bound field wins over the expression; with neither, Checked keeps its value.
void TCheckBoxView::GetData(IViewData& data) {
    if (const TField* field = BoundField(data))
        Checked = TScriptValue::FromVariant(field->Value()).OrEmpty().AsBoolean(data.Locale());
    else if (!Expression.isEmpty())
        Checked = data.Evaluate(Expression).OrEmpty().AsBoolean(data.Locale());
}

void TCheckBoxView::DrawContent(const TViewCanvas& canvas) const {
    // The unit square of the strokes is scaled to 60% of the shorter side: a box of 20 by 20 has a
    // reach of 6 and a pen 2 wide. A negative size would make the pen width negative, hence the
    // absolute value.
    const double reach = std::min(Width, Height) * 0.3;
    canvas.Painter.setPen(
        QPen(ReportColour(CheckColor), std::abs(reach) / 3, Qt::SolidLine, Qt::RoundCap));
    for (const QLineF& stroke : StrokesOf(*this))
        canvas.Painter.drawLine(
            QLineF(stroke.p1() * reach, stroke.p2() * reach).translated(Box().center()));
}

void TUnknownView::DrawContent(const TViewCanvas& canvas) const {
    canvas.Painter.setPen(QPen(Qt::gray, 0.5));
    // Without this, a brush left in the painter would fill the frame.
    canvas.Painter.setBrush(Qt::NoBrush);
    canvas.Painter.drawRect(Box());
}

void AddFigureClasses(TReportClasses& classes) {
    classes.Add<TLineView>("TfrxLineView", "TfrxStretcheable")
        .Property("Diagonal", &TLineView::Diagonal)
        .Property("ArrowStart", &TLineView::ArrowStart)
        .Property("ArrowEnd", &TLineView::ArrowEnd)
        .Property("ArrowSolid", &TLineView::ArrowSolid)
        .Property("ArrowLength", &TLineView::ArrowLength)
        .Property("ArrowWidth", &TLineView::ArrowWidth);
    // A second name for the same C++ type.
    classes.Add<TLineView>("TfrxDMPLineView", "TfrxLineView");
    // The names stand in the order of TShapeKind, so skDiagonal1 is Rising and skDiagonal2 is
    // Falling. A new kind needs its name at the same position.
    classes.Add<TShapeView>("TfrxShapeView", "TfrxStretcheable")
        .Choice("Shape",
                {"skRectangle", "skRoundRectangle", "skEllipse", "skTriangle", "skDiamond",
                 "skDiagonal1", "skDiagonal2"},
                &TShapeView::Shape)
        .Property("Curve", &TShapeView::Curve);
    classes.Add<TGradientView>("TfrxGradientView", "TfrxView")
        .Property("BeginColor", &TGradientView::BeginColor)
        .Property("EndColor", &TGradientView::EndColor)
        .Choice("Style",
                {"gsHorizontal", "gsVertical", "gsElliptic", "gsRectangle", "gsVertCenter",
                 "gsHorizCenter"},
                &TGradientView::Style);
    classes.Add<TCheckBoxView>("TfrxCheckBoxView", "TfrxView")
        .Property("Checked", &TCheckBoxView::Checked)
        .Property("Expression", &TCheckBoxView::Expression)
        .Property("CheckColor", &TCheckBoxView::CheckColor)
        .Choice("CheckStyle", {"csCross", "csCheck", "csLineCross", "csPlus"},
                &TCheckBoxView::CheckStyle)
        .Choice("UncheckStyle", {"usEmpty", "usCross", "usLineCross", "usMinus"},
                &TCheckBoxView::UncheckStyle);
    classes.Add<TSubreportView>("TfrxSubreport", "TfrxView")
        .Property("Page", &TSubreportView::Page)
        .Property("PrintOnParent", &TSubreportView::PrintOnParent);
    classes.Add<TUnknownView>(UnknownViewClass, "TfrxView");
}
