/*
 * A proxy over Qt's Fusion style that paints buttons, frames, scroll bars and closed combo boxes
 * itself and derives sizes from one control height. The measuring overrides settle how much room a
 * control gets, and the drawing overrides fill that room through the helpers at the top. Colours
 * and measures are read from Look() at each call, so the style keeps no copy of them. What an
 * override doesn't handle goes on to QProxyStyle.
 */
#include "desktop/controls/base/internal/look_style.h"

#include "desktop/controls/base/look.h"

#include <QPainter>
#include <QStyleFactory>
#include <QStyleOption>

namespace {

void DrawSurface(QPainter& painter, const QRect& rectangle, const QColor& fill,
                 const QColor& line) {
    // Restored at the end, so that the pen, the brush and the smoothing don't leak into what the
    // caller paints next.
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(line);
    painter.setBrush(fill);
    // A line one pixel wide lies half on each side of its path. The inset of half a pixel keeps it
    // sharp and inside: for a width of 100 the path runs from 0.5 to 99.5 and the line covers 0 to
    // 100.
    painter.drawRoundedRect(QRectF(rectangle).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
    painter.restore();
}

void DrawButton(QPainter& painter, const QStyleOption& option, bool isDefault) {
    const TLook& look = Look();
    const bool isEnabled = option.state & QStyle::State_Enabled;
    const bool isFocused = isEnabled && option.state & QStyle::State_HasFocus;
    // The colour comes from the option's palette and not from the look, so a button that was given
    // its own palette keeps its colour.
    QColor fill = isEnabled ? option.palette.color(QPalette::Button) : look.Window;
    // Pressed or checked wins over the mouse standing above. This test doesn't ask for isEnabled,
    // so a checked button can still be told from an unchecked one when it is disabled.
    if (option.state & (QStyle::State_Sunken | QStyle::State_On))
        fill = look.Selection;
    else if (isEnabled && option.state & QStyle::State_MouseOver)
        fill = look.Title;
    DrawSurface(painter, option.rect, fill,
                isFocused || (isEnabled && isDefault) ? look.Accent : look.Border);
}

void DrawScrollBar(const QStyle& style, const QStyleOptionSlider& option, QPainter& painter,
                   const QWidget* widget) {
    const TLook& look = Look();
    const auto part = [&](QStyle::SubControl control) {
        return style.subControlRect(QStyle::CC_ScrollBar, &option, control, widget);
    };
    painter.fillRect(option.rect, look.Window);
    // Equal limits mean that there is nothing to scroll: the bare groove stays, without slider and
    // arrows.
    if (option.minimum == option.maximum)
        return;
    // The state belongs to the whole bar, and activeSubControls names the part concerned. Both are
    // needed, or the slider would also light up while an arrow is pressed.
    const bool isHeld = option.activeSubControls & QStyle::SC_ScrollBarSlider &&
                        option.state & (QStyle::State_Sunken | QStyle::State_MouseOver);
    DrawSurface(painter, part(QStyle::SC_ScrollBarSlider).adjusted(2, 2, -2, -2),
                isHeld ? look.MutedText : look.Border, isHeld ? look.MutedText : look.Border);
    const bool isUpright = option.orientation == Qt::Vertical;
    const std::pair<QStyle::SubControl, QStyle::PrimitiveElement> arrows[] = {
        {QStyle::SC_ScrollBarSubLine,
         isUpright ? QStyle::PE_IndicatorArrowUp : QStyle::PE_IndicatorArrowLeft},
        {QStyle::SC_ScrollBarAddLine,
         isUpright ? QStyle::PE_IndicatorArrowDown : QStyle::PE_IndicatorArrowRight},
    };
    for (const auto& [control, element] : arrows) {
        // The copy keeps the state and the palette of the bar but gets its own rectangle, ten
        // pixels square, centred in the arrow's button.
        QStyleOption arrow = option;
        arrow.rect = QRect(0, 0, 10, 10);
        arrow.rect.moveCenter(part(control).center());
        style.drawPrimitive(element, &arrow, &painter, widget);
    }
}

} // namespace

// QProxyStyle takes ownership of the style that is handed to it.
TLookStyle::TLookStyle() : QProxyStyle(QStyleFactory::create("fusion")) {}

int TLookStyle::pixelMetric(PixelMetric metric, const QStyleOption* option,
                            const QWidget* widget) const {
    // The divisions are whole-numbered. A control height of 44 gives scroll bars and indicators of
    // 26 (132 / 5), a slider of at least 66 and splitters of 11.
    const int height = Look().ControlHeight;
    switch (metric) {
    case PM_ScrollBarExtent:
        return height * 3 / 5;
    case PM_ScrollBarSliderMin:
        return height * 3 / 2;
    case PM_IndicatorWidth:
    case PM_IndicatorHeight:
    case PM_ExclusiveIndicatorWidth:
    case PM_ExclusiveIndicatorHeight:
        return height * 3 / 5;
    case PM_SplitterWidth:
        return height / 4;
    default:
        return QProxyStyle::pixelMetric(metric, option, widget);
    }
}

int TLookStyle::styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                          QStyleHintReturn* answer) const {
    if (hint == SH_ComboBox_Popup || // a list below the box, not a menu over it
        hint == SH_DialogButtonBox_ButtonsHaveIcons)
        return 0;
    return QProxyStyle::styleHint(hint, option, widget, answer);
}

QSize TLookStyle::sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& size,
                                   const QWidget* widget) const {
    // The base's size is the starting point, and heights are only ever raised. A large font or a
    // tall content therefore still fits. At a control height of 44, a push button becomes 14 wider
    // and at least 44 high, a menu bar item at least 33 high, and a menu item 44 wider and at
    // least 42 high.
    QSize result = QProxyStyle::sizeFromContents(type, option, size, widget);
    const int height = Look().ControlHeight;
    switch (type) {
    case CT_PushButton:
        result.rwidth() += height / 3;
        [[fallthrough]];
    case CT_ComboBox:
    case CT_LineEdit:
    case CT_SpinBox:
    case CT_ToolButton:
        result.setHeight(std::max(result.height(), height));
        break;
    case CT_MenuBarItem:
        result.setHeight(std::max(result.height(), height * 3 / 4));
        break;
    case CT_MenuItem:
        // Leaves the switch early, so a separator keeps the base's size instead of growing to the
        // height of an entry.
        if (const auto* item = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
            item && item->menuItemType == QStyleOptionMenuItem::Separator)
            break;
        result.rwidth() += height; // the room for marks grows with the height
        [[fallthrough]];
    case CT_CheckBox:
    case CT_RadioButton:
    case CT_TabBarTab:
        result.setHeight(std::max(result.height(), height - 2));
        break;
    default:
        break;
    }
    return result;
}

void TLookStyle::drawPrimitive(PrimitiveElement element, const QStyleOption* option,
                               QPainter* painter, const QWidget* widget) const {
    switch (element) {
    case PE_PanelButtonCommand: {
        // The cast gives null for an option of another type; such a button is drawn as not being
        // the default one.
        const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
        DrawButton(*painter, *option,
                   button && button->features & QStyleOptionButton::DefaultButton);
        break;
    }
    case PE_FrameLineEdit: {
        const bool isFocused = option->state & State_HasFocus;
        // Nothing is filled, because the field's background is painted before its frame and would
        // be covered.
        DrawSurface(*painter, option->rect, Qt::transparent,
                    isFocused ? Look().Accent : Look().Border);
        break;
    }
    case PE_FrameTabWidget: // pages look like any other window
        painter->fillRect(option->rect, Look().Window);
        painter->setPen(Look().Border);
        // drawRect reaches one pixel beyond the rectangle's width and height; without the −1 the
        // right and bottom lines would fall outside.
        painter->drawRect(option->rect.adjusted(0, 0, -1, -1));
        break;
    case PE_FrameFocusRect: // the line around a control tells
        // Qt sets this state once the focus was moved by keyboard, so a mouse click alone brings
        // no focus rectangle.
        if (option->state & State_KeyboardFocusChange)
            QProxyStyle::drawPrimitive(element, option, painter, widget);
        break;
    default:
        QProxyStyle::drawPrimitive(element, option, painter, widget);
    }
}

void TLookStyle::drawComplexControl(ComplexControl control, const QStyleOptionComplex* option,
                                    QPainter* painter, const QWidget* widget) const {
    // Sliders and dials come with the same option type, so the control has to be compared as well.
    if (const auto* scrollBar = qstyleoption_cast<const QStyleOptionSlider*>(option);
        scrollBar && control == CC_ScrollBar)
        return DrawScrollBar(*this, *scrollBar, *painter, widget);
    const auto* comboBox = qstyleoption_cast<const QStyleOptionComboBox*>(option);
    // An editable box holds a text field of its own and is left to the base style.
    if (control != CC_ComboBox || !comboBox || comboBox->editable)
        return QProxyStyle::drawComplexControl(control, option, painter, widget);
    // Just the surface and the arrow are painted here; Qt draws the chosen text as a separate
    // element.
    DrawButton(*painter, *option, false);
    QStyleOption arrow = *option;
    arrow.rect = subControlRect(CC_ComboBox, comboBox, SC_ComboBoxArrow, widget);
    // Centres a square of 12: with the centre at x = 100 it starts at 94 and ends at 105.
    arrow.rect = QRect(0, 0, 12, 12).translated(arrow.rect.center() - QPoint(6, 6));
    QProxyStyle::drawPrimitive(PE_IndicatorArrowDown, &arrow, painter, widget);
}
