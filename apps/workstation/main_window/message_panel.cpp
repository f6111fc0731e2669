#include "apps/workstation/main_window/message_panel.h"

#include "desktop/controls/base/look.h"

#include <QPainter>

namespace {

constexpr int SmallestLetters = 14, LargestLetters = 110; // pixels
constexpr int Flags = Qt::AlignCenter | Qt::TextWordWrap;

struct TColours {
    QColor Panel;
    QColor Text;
};

TColours ColoursOf(int outColor) {
    switch (outColor) {
    case 0:
        return {QColor(0, 128, 0), Qt::white};
    case 1:
        return {QColor(0, 0, 255), Qt::white};
    case 2:
        return {QColor(255, 0, 0), Qt::white};
    case 3:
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

/// The largest size at which the text fits, by halving.
int LettersThatFit(const QString& text, const QRect& room) {
    int fitting = SmallestLetters, tooLarge = LargestLetters + 1;
    while (tooLarge - fitting > 1) {
        const int size = (fitting + tooLarge) / 2;
        const QRect needed = QFontMetrics(Letters(size)).boundingRect(room, Flags, text);
        (room.contains(needed) ? fitting : tooLarge) = size;
    }
    return fitting;
}

} // namespace

TMessagePanel::TMessagePanel(QWidget* parent) : QWidget(parent) {
    setAttribute(Qt::WA_OpaquePaintEvent);
}

void TMessagePanel::ShowMessage(const TpnlMesajMare& message) {
    FMessage = message;
    update();
}

void TMessagePanel::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    const TColours colours = ColoursOf(FMessage.OutColor);
    painter.fillRect(rect(), colours.Panel);
    const QRect room = rect().adjusted(12, 4, -12, -4);
    painter.setFont(Letters(LettersThatFit(FMessage.Text, room)));
    painter.setPen(colours.Text);
    painter.drawText(room, Flags, FMessage.Text);
}
