#include "platform/metafile/internal/emf_format.h"
#include "platform/metafile/internal/player.h"

#include <QFontMetricsF>
#include <QPainter>

#include <cmath>
#include <numeric>

namespace {

constexpr double UsualHeight = 12;
constexpr double MaxFontSize = 2000;
constexpr double MaxStretch = 10;

bool IsRightToLeft(const QString& text) {
    return std::any_of(text.begin(), text.end(), [](QChar c) {
        return c.direction() == QChar::DirR || c.direction() == QChar::DirAL;
    });
}

/// Where the character after the one at the place starts, with the marks that join it.
qsizetype NextCharacter(const QString& text, qsizetype place) {
    do
        ++place;
    while (place < text.size() && (text[place].isLowSurrogate() || text[place].isMark()));
    return place;
}

QFont MakeFont(const TEmfFont& font, double pixelSize, const QPaintDevice* device) {
    QFont result(font.Name);
    // Points take fractions, pixels don't.
    result.setPointSizeF(std::clamp(pixelSize, 0.1, MaxFontSize) * 72 / device->logicalDpiY());
    result.setWeight(font.Weight > 0 ? QFont::Weight(std::clamp(font.Weight, 1, 1000))
                                     : QFont::Normal);
    result.setItalic(font.Italic);
    result.setUnderline(font.Underline);
    result.setStrikeOut(font.StrikeOut);
    return QFont(result, device);
}

} // namespace

bool TEmfPlayer::PlayText(const TEmfRecord& record) {
    if (record.Type() == Emf::SmallTextOut) {
        const quint32 count = record.UInt(16);
        const quint32 options = record.UInt(20);
        const qsizetype offset = options & Emf::TextNoRect ? 36 : 52;
        if (options & Emf::TextGlyphIndexes)
            return true;
        DrawString(options & Emf::TextSmallChars ? QString::fromLatin1(record.Bytes(offset, count))
                                                 : record.Utf16(offset, count),
                   record.Point(8), {});
        return true;
    }
    if (record.Type() != Emf::ExtTextOutA && record.Type() != Emf::ExtTextOutW)
        return false;

    const quint32 count = record.UInt(44);
    const quint32 offset = record.UInt(48);
    const quint32 options = record.UInt(52);
    const QRectF rectangle = record.Rect(56);
    if (options & Emf::TextOpaque) {
        QPainterPath path;
        path.addRect(rectangle);
        FPainter.fillPath(ToTarget().map(path), FContext.BkColor);
    }
    // Glyph indexes mean nothing without the very font.
    if (count == 0 || options & Emf::TextGlyphIndexes)
        return true;
    const QString text = record.Type() == Emf::ExtTextOutW
                             ? record.Utf16(offset, count)
                             : QString::fromLatin1(record.Bytes(offset, count));
    std::vector<double> advances;
    if (const quint32 advancesAt = record.UInt(72)) {
        const int step = options & Emf::TextPairs ? 8 : 4;
        record.Bytes(advancesAt, qsizetype(count) * step);
        for (quint32 i = 0; i < count; ++i)
            advances.push_back(record.Int(advancesAt + qsizetype(i) * step));
    }

    FPainter.save();
    if (options & Emf::TextClipped) {
        QPainterPath path;
        path.addRect(rectangle);
        FPainter.setClipPath(ToTarget().map(path), Qt::IntersectClip);
    }
    DrawString(text, record.Point(36), advances);
    FPainter.restore();
    return true;
}

void TEmfPlayer::DrawString(const QString& text, QPointF reference,
                            const std::vector<double>& advances) {
    const bool moves = FContext.TextAlign & Emf::AlignUpdatePosition;
    if (moves)
        reference = FContext.Position;
    const QTransform toTarget = ToTarget();
    const double scaleX = std::hypot(toTarget.m11(), toTarget.m12());
    const double scaleY = std::hypot(toTarget.m21(), toTarget.m22());
    if (scaleX < 1e-9 || scaleY < 1e-9)
        return;

    const TEmfFont& description = FContext.Font;
    const QPaintDevice* device = FPainter.device();
    double size = std::abs(description.Height ? description.Height : UsualHeight) * scaleY;
    if (description.Height > 0) {
        const QFontMetricsF metrics(MakeFont(description, 100, device), device);
        size *= 100 / metrics.height();
    }
    const QFont font = MakeFont(description, size, device);
    const QFontMetricsF metrics(font, device);

    // Lengths from here on are along the line of the text, before it is stretched to its width.
    double stretch = scaleX / scaleY;
    if (description.Width > 0 && metrics.averageCharWidth() > 0)
        stretch = description.Width * scaleX / metrics.averageCharWidth();
    double width = metrics.horizontalAdvance(text);
    bool spaced = false;
    if (!advances.empty() && width > 0) {
        const double wanted =
            std::accumulate(advances.begin(), advances.end(), 0.0) * scaleX / stretch;
        // Another font than the recorded one may be too wide; more room is spacing.
        if (wanted > 0 && (wanted < width || IsRightToLeft(text)))
            stretch *= wanted / width;
        else if (wanted > 1.02 * width)
            spaced = true, width = wanted;
    }
    stretch = std::clamp(stretch, 1 / MaxStretch, MaxStretch);

    const quint32 align = FContext.TextAlign;
    const double x = (align & Emf::AlignCentre) == Emf::AlignCentre ? -width / 2
                     : align & Emf::AlignRight                      ? -width
                                                                    : 0;
    const double y = (align & Emf::AlignBaseline) == Emf::AlignBaseline ? 0
                     : align & Emf::AlignBottom                         ? -metrics.descent()
                                                                        : metrics.ascent();
    FPainter.save();
    FPainter.translate(toTarget.map(reference));
    const QTransform& world = FContext.World;
    // Letters are never mirrored, but a mirror turns their line the other way.
    const int mirror = toTarget.determinant() < 0 ? -1 : 1;
    const int mirrorOfMapping = world.determinant() < 0 ? -mirror : mirror;
    FPainter.rotate(mirrorOfMapping * qRadiansToDegrees(std::atan2(world.m12(), world.m11())) -
                    mirror * description.Angle);
    FPainter.scale(stretch, 1);
    if (FContext.Opaque)
        FPainter.fillRect(QRectF(x, y - metrics.ascent(), width, metrics.height()),
                          FContext.BkColor);
    FPainter.setPen(FContext.TextColor);
    FPainter.setFont(font);
    if (spaced) {
        double start = x;
        for (qsizetype i = 0, next; i < text.size(); i = next) {
            next = NextCharacter(text, i);
            FPainter.drawText(QPointF(start, y), text.mid(i, next - i));
            start += std::accumulate(advances.begin() + i, advances.begin() + next, 0.0) * scaleX /
                     stretch;
        }
    } else {
        FPainter.drawText(QPointF(x, y), text);
    }
    FPainter.restore();
    if (moves)
        FContext.Position.rx() += width * stretch / scaleX;
}
