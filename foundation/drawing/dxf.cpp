#include "foundation/drawing/dxf.h"

#include "foundation/drawing/canvas.h"
#include "foundation/drawing/internal/dxf_shapes.h"
#include "platform/base/errors.h"

#include <QPainterPath>

namespace {

/// What the commands do one after the other.
QTransform Combined(const QStringList& commands) {
    QTransform result;
    for (const QString& command : commands) {
        QTransform step;
        bool known = true;
        if (command == "X") {
            step = QTransform(-1, 0, 0, 1, 0, 0);
        } else if (command == "Y") {
            step = QTransform(1, 0, 0, -1, 0, 0);
        } else if (command == "D") {
            step = QTransform(0, 1, 1, 0, 0, 0);
        } else {
            const QStringList numbers = command.mid(1).split(',');
            bool first = false, second = false;
            step = QTransform::fromTranslate(numbers[0].toDouble(&first),
                                             numbers.value(1).toDouble(&second));
            known = command.startsWith('T') && numbers.size() == 2 && first && second;
        }
        if (!known)
            throw Exception(QString("Unknown TOVDXF.Add() transform command \"%1\"").arg(command));
        result *= step;
    }
    return result;
}

} // namespace

TRectDXF TOVDXF::GetLimits() const {
    TRectDXF limits;
    bool first = true;
    for (const TDXFEntity& entity : FEntities) {
        const QPainterPath path = PathOf(entity.Shape);
        if (path.isEmpty())
            continue;
        const QRectF box = path.boundingRect();
        const TRectDXF bounds{box.left(), -box.top(), box.right(), -box.bottom()};
        if (std::exchange(first, false))
            limits = bounds;
        limits = {std::min(limits.Left, bounds.Left), std::max(limits.Top, bounds.Top),
                  std::max(limits.Right, bounds.Right), std::min(limits.Bottom, bounds.Bottom)};
    }
    return limits;
}

void TOVDXF::Draw(TVCLCanvasEml& surface, double dpi, int x, int y, double originX, double originY,
                  double scale) const {
    const double zoom = dpi / 25.4 * scale;
    const QTransform toSurface = QTransform::fromTranslate(-originX, -originY) *
                                 QTransform::fromScale(zoom, zoom) *
                                 QTransform::fromTranslate(x, -y);
    for (const TDXFEntity& entity : FEntities)
        surface.DrawEntity({Transformed(entity.Shape, toSurface), entity.Colour});
}

void TOVDXF::Apply(const QTransform& transform) {
    for (TDXFEntity& entity : FEntities)
        entity.Shape = Transformed(entity.Shape, transform);
}

void TOVDXF::Translate(double dx, double dy) {
    Apply(QTransform::fromTranslate(dx, dy));
}

void TOVDXF::MirrorCenterX() {
    const TRectDXF limits = GetLimits();
    Apply(QTransform(-1, 0, 0, 1, limits.Left + limits.Right, 0));
}

void TOVDXF::MirrorCenterY() {
    const TRectDXF limits = GetLimits();
    Apply(QTransform(1, 0, 0, -1, 0, limits.Top + limits.Bottom));
}

void TOVDXF::Transform(const QStringList& commands) {
    Apply(Combined(commands));
}

void TOVDXF::CutPasteEntities(TOVDXF& source, const QStringList& commands) {
    source.Transform(commands);
    FEntities.insert(FEntities.end(), std::make_move_iterator(source.FEntities.begin()),
                     std::make_move_iterator(source.FEntities.end()));
    source.Clear();
}
