/*
 * Draws text records and fits each line to the width it was recorded with, since the font at hand
 * may differ from the recorded one. PlayText decodes a record, fills its rectangle and sets its
 * clip. DrawString then makes a font for the target's scale, lets Fitted choose between stretching
 * the letters and spacing them, and places the line by the alignment in FContext. The painter is
 * moved, turned and stretched for the line, so places within it are in the line's own axes.
 */
#include "platform/metafile/internal/emf_format.h"
#include "platform/metafile/internal/player.h"

#include <QFontMetricsF>
#include <QPainter>

#include <cmath>
#include <numeric>

namespace {

// Stands in for a font height of 0, in logical units.
constexpr double UsualHeight = 12;
constexpr double MaxFontSize = 2000;
constexpr double MaxStretch = 10;

// One such letter is enough. Fitted then keeps the line in one piece, since letters drawn one by
// one from the left would lose their order and their joined forms.
bool IsRightToLeft(const QString& text) {
    return std::any_of(text.begin(), text.end(), [](QChar c) {
        return c.direction() == QChar::DirR || c.direction() == QChar::DirAL;
    });
}

/// Where the character after the one at the place starts, with the marks that join it.
qsizetype NextCharacter(const QString& text, qsizetype place) {
    // Moves on by at least one, so a loop over the text ends even if it starts with a mark.
    do
        ++place;
    while (place < text.size() && (text[place].isLowSurrogate() || text[place].isMark()));
    return place;
}

// Makes the font for the given device, so that measuring and drawing agree. Pixels become points
// by the device's resolution: 24 pixels at 96 dpi are 18 points.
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

/// A height above 0 is that of a line, with the room above its letters.
QFont FontAtScale(const TEmfFont& font, double scale, const QPaintDevice* device) {
    double size = std::abs(font.Height ? font.Height : UsualHeight) * scale;
    // The font is measured at 100 pixels to learn how its line compares to its size: if the line
    // is 125 high, a wanted height of 50 needs a size of 40. A negative height is the size of the
    // letters already.
    if (font.Height > 0)
        size *= 100 / QFontMetricsF(MakeFont(font, 100, device), device).height();
    return MakeFont(font, size, device);
}

/// How long a line of text is.
struct TLineLength {
    double Stretch;
    double Width;          ///< before it is stretched
    bool IsSpaced = false; ///< there is room between the letters
};

/// Gives a line its recorded width, if there is one.
TLineLength Fitted(TLineLength line, const QString& text, double recordedWidth) {
    // The line is measured before stretching, so the recorded width is brought to the same terms.
    // Without recorded advances it is 0, and just the limits below apply.
    const double wanted = recordedWidth / line.Stretch;
    if (line.Width > 0 && wanted > 0) {
        // Another font than the recorded one may be too wide; more room is spacing.
        if (wanted < line.Width || IsRightToLeft(text)) {
            // At a width of 100, a wanted 80 takes the stretch down to 0.8 of what it was. Width
            // stays 100, because it is the width before stretching.
            line.Stretch *= wanted / line.Width;
        } else if (wanted > 1.02 * line.Width) {
            line.Width = wanted;
            line.IsSpaced = true;
        }
    }
    // DrawString divides by the stretch, so the lower limit also keeps that division sound.
    line.Stretch = std::clamp(line.Stretch, 1 / MaxStretch, MaxStretch);
    return line;
}

/// Where the line's letters begin, from its reference point on.
QPointF StartOfLine(quint32 align, double width, const QFontMetricsF& metrics) {
    // Centre is compared as a whole value and first, because it shares a bit with right; the same
    // goes for baseline and bottom below. The width is the unstretched one, as the painter
    // stretches this offset too.
    const double x = (align & Emf::AlignCentre) == Emf::AlignCentre ? -width / 2
                     : align & Emf::AlignRight                      ? -width
                                                                    : 0;
    // Letters are drawn from their baseline and y grows downwards: text hung by its top moves down
    // by the ascent, text standing on its bottom moves up by the descent.
    const double y = (align & Emf::AlignBaseline) == Emf::AlignBaseline ? 0
                     : align & Emf::AlignBottom                         ? -metrics.descent()
                                                                        : metrics.ascent();
    return {x, y};
}

} // namespace

bool TEmfPlayer::PlayText(const TEmfRecord& record) {
    if (record.Type() == Emf::SmallTextOut) {
        const quint32 count = record.UInt(16);
        const quint32 options = record.UInt(20);
        // The text follows 36 bytes of head, or 52 if the 16 bytes of a rectangle come before it.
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
    // Comes before the test for an empty text, as a record without characters can still paint its
    // rectangle.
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
        // A pair holds a horizontal and a vertical step; just the first is used.
        const int step = options & Emf::TextPairs ? 8 : 4;
        // Read only for its check: a table that doesn't fit in the record raises the error before
        // the loop begins.
        record.Bytes(advancesAt, qsizetype(count) * step);
        for (quint32 i = 0; i < count; ++i)
            advances.push_back(record.Int(advancesAt + qsizetype(i) * step));
    }

    FPainter.save();
    if (options & Emf::TextClipped) {
        QPainterPath path;
        path.addRect(rectangle);
        // The rectangle narrows the clip that is already set, and the restore below takes it away
        // again.
        FPainter.setClipPath(ToTarget().map(path), Qt::IntersectClip);
    }
    DrawString(text, record.Point(36), advances);
    FPainter.restore();
    return true;
}

// The advances are in logical units and must be empty or have one entry for each UTF-16 unit of
// the text, since recordedWidth adds them up by places in the text.
void TEmfPlayer::DrawString(const QString& text, QPointF reference,
                            const std::vector<double>& advances) {
    const bool moves = FContext.TextAlign & Emf::AlignUpdatePosition;
    if (moves)
        reference = FContext.Position;
    const QTransform toTarget = ToTarget();
    // The lengths of the mapped axes, which stay right when the mapping turns.
    const double scaleX = std::hypot(toTarget.m11(), toTarget.m12());
    const double scaleY = std::hypot(toTarget.m21(), toTarget.m22());
    // Both scales are divisors further down, so a mapping that flattens an axis draws nothing.
    if (scaleX < 1e-9 || scaleY < 1e-9)
        return;

    const TEmfFont& description = FContext.Font;
    const QFont font = FontAtScale(description, scaleY, FPainter.device());
    const QFontMetricsF metrics(font, FPainter.device());
    const auto recordedWidth = [&](qsizetype from, qsizetype to) {
        return std::accumulate(advances.begin() + from, advances.begin() + to, 0.0) * scaleX;
    };
    const bool hasLetterWidth = description.Width > 0 && metrics.averageCharWidth() > 0;
    // A recorded letter width is compared with the font's average one. Without it the stretch
    // makes up for uneven axes: the font's size follows scaleY, so scales of 3 across and 2 down
    // need 1.5.
    const double stretch =
        hasLetterWidth ? description.Width * scaleX / metrics.averageCharWidth() : scaleX / scaleY;
    const TLineLength line = Fitted({stretch, metrics.horizontalAdvance(text)}, text,
                                    recordedWidth(0, std::ssize(advances)));

    FPainter.save();
    FPainter.translate(toTarget.map(reference));
    const QTransform& world = FContext.World;
    // Letters are never mirrored, but a mirror turns their line the other way.
    const int mirror = toTarget.determinant() < 0 ? -1 : 1;
    const int mirrorOfMapping = world.determinant() < 0 ? -mirror : mirror;
    // rotate turns clockwise for positive angles, whereas the font's angle counts the other way,
    // hence the minus.
    FPainter.rotate(mirrorOfMapping * qRadiansToDegrees(std::atan2(world.m12(), world.m11())) -
                    mirror * description.Angle);
    // Scaling after the rotation stretches along the line of text and not along the target's
    // horizontal axis.
    FPainter.scale(line.Stretch, 1);
    QPointF place = StartOfLine(FContext.TextAlign, line.Width, metrics);
    if (FContext.Opaque)
        FPainter.fillRect(
            QRectF(place.x(), place.y() - metrics.ascent(), line.Width, metrics.height()),
            FContext.BkColor);
    FPainter.setPen(FContext.TextColor);
    FPainter.setFont(font);
    if (!line.IsSpaced)
        FPainter.drawText(place, text);
    // Spaced lines are drawn character by character. The painter multiplies each step by the
    // stretch, so it is divided out here: at a stretch of 1.5, a recorded 30 moves the place by
    // 20.
    for (qsizetype i = 0, next; line.IsSpaced && i < text.size(); i = next) {
        next = NextCharacter(text, i);
        FPainter.drawText(place, text.mid(i, next - i));
        place.rx() += recordedWidth(i, next) / line.Stretch;
    }
    FPainter.restore();
    // Width times Stretch is the drawn width in target units; dividing by scaleX returns it to the
    // logical units of the position.
    if (moves)
        FContext.Position.rx() += line.Width * line.Stretch / scaleX;
}
