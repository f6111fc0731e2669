#include "apps/workstation/main_window/message_panel.h"

#include "desktop/controls/base/look.h"

#include <QPainter>

namespace {

constexpr int SmallestLetters = 14; // pixels
constexpr int Margin = 24;

struct TColours {
    QColor Panel;
    QColor Text;
};

TColours ColoursOf(int outColor) {
    switch (outColor) {
    case TMessagePanel::Green:
        return {QColor(0, 128, 0), Qt::white};
    case TMessagePanel::Blue:
        return {QColor(0, 0, 255), Qt::white};
    case TMessagePanel::Red:
        return {QColor(255, 0, 0), Qt::white};
    case TMessagePanel::White:
        return {Qt::white, Qt::black};
    default:
        return {Look().Window, Look().MutedText};
    }
}

QFont Letters(int size) {
    QFont font;
    font.setFamilies({"Arial", "Liberation Sans", "DejaVu Sans"});
    font.setPixelSize(size);
    font.setBold(true);
    return font;
}

/// The largest size at which the text fits, found by halving.
int LettersThatFit(const QString& text, const QRect& room, int flags, int largest) {
    int fitting = SmallestLetters, tooLarge = largest + 1;
    while (tooLarge - fitting > 1) {
        const int size = (fitting + tooLarge) / 2;
        const QRect needed = QFontMetrics(Letters(size)).boundingRect(room, flags, text);
        (room.contains(needed) ? fitting : tooLarge) = size;
    }
    return fitting;
}

/// Answers the size of the letters. Lines are broken only where it becomes much larger for that.
int DrawToFit(QPainter& painter, const QRect& room, Qt::Alignment alignment, int largest,
              const QString& text) {
    const int whole = int(alignment), broken = whole | Qt::TextWordWrap;
    int size = LettersThatFit(text, room, whole, largest);
    if (size < largest * 3 / 4) {
        if (const int larger = LettersThatFit(text, room, broken, largest); larger > size * 4 / 3)
            size = larger;
    }
    painter.setFont(Letters(size));
    painter.drawText(room, broken, text);
    return size;
}

} // namespace

TMessagePanel::TMessagePanel(QWidget* parent) : QWidget(parent) {
    setAttribute(Qt::WA_OpaquePaintEvent);
    hide();
}

void TMessagePanel::ShowMessage(const TpnlMesajMare& message) {
    FMessage = message;
    setMinimumHeight(message.InParteaDeJos ? StripHeight : 0);
    setMaximumHeight(message.InParteaDeJos ? StripHeight : QWIDGETSIZE_MAX);
    setVisible(message.Visible);
    update();
}

void TMessagePanel::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    const TColours colours = ColoursOf(FMessage.OutColor);
    painter.fillRect(rect(), colours.Panel);
    painter.setPen(colours.Text);
    const QString text = QString(FMessage.Text).remove('\r');
    const QString headline = text.section('\n', 0, 0), details = text.section('\n', 1);
    const QRect room = rect().adjusted(Margin, 2, -Margin, -2);
    const int largest = FMessage.InParteaDeJos ? StripHeight : width() / 13;
    if (details.isEmpty()) {
        DrawToFit(painter, room, Qt::AlignCenter, largest, headline);
    } else if (FMessage.InParteaDeJos) { // side by side
        const int half = (room.width() + Margin) / 2;
        const int size = DrawToFit(painter, room.adjusted(0, 0, -half, 0),
                                   Qt::AlignLeft | Qt::AlignVCenter, largest, headline);
        DrawToFit(painter, room.adjusted(half, 0, 0, 0), Qt::AlignRight | Qt::AlignVCenter,
                  std::min(size, largest * 2 / 3), details);
    } else {
        const int upper = room.height() * 11 / 20;
        DrawToFit(painter, room.adjusted(0, Margin, 0, upper - room.height()),
                  Qt::AlignHCenter | Qt::AlignBottom, largest, headline);
        DrawToFit(painter, room.adjusted(0, upper + Margin, 0, -Margin),
                  Qt::AlignHCenter | Qt::AlignTop, largest * 2 / 5, details);
    }
}
