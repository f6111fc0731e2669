/*
 * Paints the title bar of an inner window: the background, the shortened title, then a sign for
 * each button that applies now. The style says where each part lies, while DrawTitleBar decides
 * from the option which buttons to show and leaves their signs to DrawSign.
 */
#include "desktop/controls/base/internal/title_bar.h"

#include "desktop/controls/base/look.h"

#include <QPainter>
#include <QStyleOption>

namespace {

/// What a button does, as a sign of a few lines.
void DrawSign(QPainter& painter, QStyle::SubControl button, const QRect& sign) {
    switch (button) {
    case QStyle::SC_TitleBarCloseButton:
        painter.drawLine(sign.topLeft(), sign.bottomRight());
        painter.drawLine(sign.topRight(), sign.bottomLeft());
        break;
    case QStyle::SC_TitleBarMinButton:
        painter.drawLine(sign.bottomLeft(), sign.bottomRight());
        break;
    case QStyle::SC_TitleBarMaxButton:
        painter.drawRect(sign);
        break;
    default: // back to its usual size
        // Two windows, one behind the other. In a sign from (0,0) to (8,8), the front one spans
        // (0,3) to (5,8), and of the rear one only the line (3,0), (8,0), (8,5) is seen.
        painter.drawRect(sign.adjusted(0, 3, -3, 0));
        painter.drawPolyline(QPolygon(
            {sign.topLeft() + QPoint(3, 0), sign.topRight(), sign.bottomRight() - QPoint(0, 3)}));
    }
}

} // namespace

void DrawTitleBar(const QStyle& style, const QStyleOptionTitleBar& option, QPainter& painter,
                  const QWidget* widget) {
    const TLook& look = Look();
    const bool isActive = option.titleBarState & QStyle::State_Active;
    const QColor text = isActive ? look.AccentText : look.Text;
    const auto place = [&](QStyle::SubControl part) {
        return style.subControlRect(QStyle::CC_TitleBar, &option, part, widget);
    };
    painter.save();
    painter.fillRect(option.rect, isActive ? look.Accent : look.Title);
    painter.setPen(text);
    // Keeps four pixels between the title and what follows it.
    QRect label = place(QStyle::SC_TitleBarLabel).adjusted(0, 0, -4, 0);
    label.setLeft(option.rect.left() + 7); // no icon stands there
    painter.drawText(label, Qt::AlignVCenter | Qt::AlignLeft | Qt::TextSingleLine,
                     painter.fontMetrics().elidedText(option.text, Qt::ElideRight, label.width()));
    painter.setPen(QPen(text, 1.6));
    painter.setRenderHint(QPainter::Antialiasing);
    // titleBarState holds bits of Qt::WindowState together with the style's State_Active, hence
    // the tests against both enumerations.
    const bool isMinimized = option.titleBarState & Qt::WindowMinimized;
    const bool isMaximized = option.titleBarState & Qt::WindowMaximized;
    // The last value tells whether the button makes sense in the present state: a minimized window
    // offers its usual size instead of minimizing. For that button either of the two hints is
    // enough, as the flags are tested for any common bit.
    const std::tuple<QStyle::SubControl, Qt::WindowFlags, bool> buttons[] = {
        {QStyle::SC_TitleBarMinButton, Qt::WindowMinimizeButtonHint, !isMinimized},
        {QStyle::SC_TitleBarMaxButton, Qt::WindowMaximizeButtonHint, !isMaximized},
        {QStyle::SC_TitleBarNormalButton, Qt::WindowMinMaxButtonsHint, isMinimized || isMaximized},
        {QStyle::SC_TitleBarCloseButton, Qt::WindowCloseButtonHint, true},
    };
    for (const auto& [button, flags, isOffered] : buttons) {
        const QRect box = place(button);
        // A button also needs to be asked for in the option, allowed by the window's flags and
        // given a place by the style.
        if (!isOffered || !(option.subControls & button) || !(option.titleBarFlags & flags) ||
            box.isEmpty())
            continue;
        if (option.activeSubControls & button)
            painter.fillRect(box, look.MutedText);
        // An odd side has a middle pixel, so the sign can sit evenly around the centre of the box.
        QRect sign(0, 0, 9, 9);
        sign.moveCenter(box.center());
        DrawSign(painter, button, sign);
    }
    painter.restore();
}
