/*
 * Paints the tile of a window, a coloured cell and a progress cell. TTileLayout divides a tile
 * into caption, picture and steps; LocImagine and DeseneazaFereastra both use it, so a picture
 * made for the room that the first reports fits where the second draws it. The public drawing
 * functions save and restore the painter, whereas the helpers leave their font, pen and brush set
 * and rely on those callers to undo it.
 */
#include "tracking/client-core/view/internal/drawing.h"

#include <QPainter>

namespace {

constexpr int Margin = 4;
constexpr int SmallestCaption = 11; // pixels
constexpr QColor Ink(0x26, 0x2B, 0x33);
constexpr QColor FaintInk(0x8A, 0x92, 0x9E);
constexpr QColor Frame(0xD3, 0xD8, 0xDF);
constexpr QColor Selection(0x1F, 0x6F, 0xEB);
constexpr QColor Alarm(0xC6, 0x28, 0x28);

constexpr QColor NotRead(0xEC, 0xEF, 0xF3);

/// Readable on the colour.
QColor TextColour(const QColor& background) {
    // An approximate brightness: each channel is made linear, then weighted by how bright it
    // looks. White gives 1 and gets dark text; a grey of 0.5 gives about 0.22 and gets white text.
    const auto linear = [](double part) { return std::pow(part, 2.2); };
    const double light = 0.2126 * linear(background.redF()) + 0.7152 * linear(background.greenF()) +
                         0.0722 * linear(background.blueF());
    return light > 0.3 ? Ink : Qt::white;
}

QColor Mixed(const QColor& a, const QColor& b, double shareOfB) {
    // A share of 0 gives a and 1 gives b. A channel of 0.2 mixed with white at 0.85 becomes 0.88.
    const auto mix = [=](float x, float y) { return float(x + (y - x) * shareOfB); };
    return QColor::fromRgbF(mix(a.redF(), b.redF()), mix(a.greenF(), b.greenF()),
                            mix(a.blueF(), b.blueF()));
}

QFont FontOf(const QPainter& painter, int pixels, bool isBold = false) {
    QFont font = painter.font();
    font.setPixelSize(pixels);
    font.setBold(isBold);
    return font;
}

void DrawLine(QPainter& painter, const QRect& rectangle, const QString& text, int flags) {
    // The text is shortened by the metrics of the painter's current font, so the font must be set
    // before the call.
    painter.drawText(rectangle, flags | Qt::AlignVCenter | Qt::TextSingleLine,
                     painter.fontMetrics().elidedText(text, Qt::ElideRight, rectangle.width()));
}

/// Where the parts of a window's tile stand.
struct TTileLayout {
    // In a rectangle of 100 by 120 at the origin, Line is 15, the caption takes rows 4 to 19, the
    // picture 22 to 96 and the steps 100 to 113. QRect's bottom is the last row inside, hence the
    // odd corrections by one or two.
    explicit TTileLayout(const QRect& rectangle)
        : Line(std::clamp(rectangle.height() / 8, 12, 20)), Tile(rectangle.adjusted(2, 2, -2, -2)) {
        const QRect inside = Tile.adjusted(Margin, 2, -Margin, -Margin);
        Caption = QRect(inside.topLeft(), QSize(inside.width(), Line + 1));
        Steps = QRect(inside.left(), inside.bottom() - Line + 2, inside.width(), Line - 1);
        Picture = QRect(QPoint(inside.left(), Caption.bottom() + 3),
                        QPoint(inside.right(), Steps.top() - 4));
    }

    int Line; ///< height of a line of text
    QRect Tile, Caption, Picture, Steps;
};

void DrawCaption(QPainter& painter, QRect rectangle, const TDesenFereastra& window) {
    const int size = std::min(rectangle.height() * 4 / 5, 13);
    painter.setFont(FontOf(painter, size));
    if (!window.Locatie.isEmpty()) {
        // One more, as the advance is rounded: a part of a pixel would cut letters off.
        const int width = std::min(painter.fontMetrics().horizontalAdvance(window.Locatie) + 1,
                                   rectangle.width() / 2);
        painter.setPen(FaintInk);
        DrawLine(painter, rectangle.adjusted(rectangle.width() - width, 0, 0, 0), window.Locatie,
                 Qt::AlignRight);
        // The title gets what the location leaves. As the location takes half the width at most, a
        // long one can't push the title out.
        rectangle.setRight(rectangle.right() - width - Margin);
    }
    // The window's measures stand at the end of its name.
    for (int smaller = size; smaller >= std::min(size, SmallestCaption); --smaller) {
        // The bold title shrinks pixel by pixel until it fits, down to 11. A caption that starts
        // smaller, such as 10 for a height of 13, gets one pass. The last font stays set for
        // drawing, and DrawLine shortens what is still too wide.
        painter.setFont(FontOf(painter, smaller, true));
        if (painter.fontMetrics().horizontalAdvance(window.Titlu) <= rectangle.width())
            break;
    }
    painter.setPen(window.AreDefect ? Alarm : Ink);
    DrawLine(painter, rectangle, window.Titlu, Qt::AlignLeft);
}

void DrawSteps(QPainter& painter, const QRect& rectangle,
               const std::vector<TDesenFereastra::TPas>& steps) {
    constexpr int gap = 2;
    // One gap is added because each box gives up one at its right, the last included. For a width
    // of 88 and three steps, this makes 90 and boxes at 0 to 28, 30 to 58 and 60 to 88.
    // Multiplying before dividing spreads the remainder, and without steps the division isn't
    // reached.
    const int count = int(steps.size()), width = rectangle.width() + gap;
    painter.setFont(FontOf(painter, rectangle.height() * 3 / 4, true));
    for (int i = 0; i < count; ++i) {
        const TDesenFereastra::TPas& step = steps[size_t(i)];
        const int left = width * i / count, right = width * (i + 1) / count - gap;
        const QRect box(rectangle.left() + left, rectangle.top(), right - left, rectangle.height());
        painter.setPen(Qt::NoPen);
        painter.setBrush(step.Citita ? step.Culoare : NotRead);
        painter.drawRoundedRect(box, 2, 2);
        painter.setPen(step.Citita ? TextColour(step.Culoare) : FaintInk);
        const QString number = QString::number(step.Post);
        // In a box too narrow for its number, the colour alone has to do.
        if (painter.fontMetrics().horizontalAdvance(number) <= box.width())
            painter.drawText(box, Qt::AlignCenter, number);
    }
}

} // namespace

QRect LocImagine(const QRect& rectangle) {
    return TTileLayout(rectangle).Picture;
}

void DeseneazaFereastra(QPainter& painter, const QRect& rectangle, const TDesenFereastra& window) {
    const TTileLayout layout(rectangle);
    painter.save();
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter.setPen(QPen(window.Selectata ? Selection : Frame, window.Selectata ? 2 : 1));
    painter.setBrush(Qt::white);
    // Half a pixel inwards, so that a thin line lies on the centres of pixels and isn't blurred
    // over two.
    painter.drawRoundedRect(QRectF(layout.Tile).adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
    DrawCaption(painter, layout.Caption, window);
    if (!window.Imagine.isNull())
        painter.drawImage(layout.Picture, window.Imagine);
    DrawSteps(painter, layout.Steps, window.Pasi);
    painter.restore();
}

void DeseneazaCelulaColorata(QPainter& painter, const QRect& rectangle, const QColor& colour,
                             const QString& text) {
    painter.save();
    painter.fillRect(rectangle, colour);
    painter.setPen(TextColour(colour));
    DrawLine(painter, rectangle.adjusted(Margin, 0, -Margin, 0), text, Qt::AlignLeft);
    painter.restore();
}

void DeseneazaProgres(QPainter& painter, const QRect& rectangle, const QColor& colour, qint64 left,
                      qint64 total) {
    // The clamp keeps the bar inside the cell even if left is negative or exceeds total; a total
    // of 0 counts as done. With 3 of 12 left in a cell 80 wide, done is 0.75, the bar takes 60 and
    // the rest 20.
    const double done = total > 0 ? 1 - std::clamp(double(left) / double(total), 0.0, 1.0) : 1;
    const QRect bar = rectangle.adjusted(0, 0, -qRound(rectangle.width() * (1 - done)), 0);
    const QRect rest = rectangle.adjusted(bar.width(), 0, 0, 0);
    const QColor tint = Mixed(colour, Qt::white, 0.85);
    const QString text = left > 0 ? QString::number(left) : "✓";
    // The number may stand on the bar's end.
    for (const auto& [part, background] : {std::pair(bar, colour), std::pair(rest, tint)}) {
        painter.save();
        // The whole text is drawn in both passes at the same place, each clipped to its part, so a
        // digit across the boundary is readable on both sides. Intersecting respects a clip that
        // the caller has set, and the restore below frees the second pass from the first one's
        // clip.
        painter.setClipRect(part, Qt::IntersectClip);
        painter.fillRect(part, background);
        painter.setPen(TextColour(background));
        DrawLine(painter, rectangle.adjusted(Margin, 0, -Margin, 0), text, Qt::AlignRight);
        painter.restore();
    }
}
