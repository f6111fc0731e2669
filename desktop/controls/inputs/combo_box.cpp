/*
 * Shows a translation of each item in a combo box while the items keep their source text.
 * ShownText() translates for the popup's delegate and for WidestText(), which sets the width of
 * both the box and its popup; paintEvent() draws the closed box itself, because Qt would draw the
 * source text. Plain arrow keys and the wheel don't change the selection.
 */
#include "desktop/controls/inputs/combo_box.h"

#include "desktop/controls/base/look.h"
#include "desktop/controls/inputs/internal/shown_text_delegate.h"
#include "foundation/translation/process_translator.h"

#include <QAbstractItemView>
#include <QKeyEvent>
#include <QScreen>
#include <QStylePainter>

TZDComboBox::TZDComboBox(QWidget* parent) : QComboBox(parent) {
    setItemDelegate(new TShownTextDelegate(this, [this](int index) { return ShownText(index); }));
    // activated is sent when the user chooses an item, not when code sets the index, so only a
    // user's choice counts as a change.
    connect(this, &QComboBox::activated, this, [this] {
        FHasChanged = true;
        update();
    });
}

void TZDComboBox::SetDrawTranslated_CodGrupa(TCategorieTraducereBazaDate category) {
    FDrawTranslated_CodGrupa = category;
    // sizeHint() depends on the translated texts, so the layout has to ask for it again.
    updateGeometry();
    update();
}

void TZDComboBox::SetExt_TraduceLocal(TItemTranslator translate) {
    FExt_TraduceLocal = std::move(translate);
    updateGeometry();
    update();
}

void TZDComboBox::SetDropDownFixedWidth(int width) {
    FDropDownFixedWidth = width;
}

void TZDComboBox::SetShowFocusRectAfterChange(bool shown) {
    FShowFocusRectAfterChange = shown;
    update();
}

void TZDComboBox::SetMarkText(bool marked) {
    FMarkText = marked;
    // A default palette sets no colours of its own, so an unmarked box takes those of its
    // surroundings again.
    QPalette palette = marked ? this->palette() : QPalette();
    if (marked)
        palette.setColor(QPalette::Button, Look().Mark);
    setPalette(palette);
}

QString TZDComboBox::ShownText(int index) const {
    if (index < 0 || index >= count())
        return {};
    const QString text = itemText(index);
    if (FExt_TraduceLocal)
        return FExt_TraduceLocal(index, text);
    return FDrawTranslated_CodGrupa == ttNu ? text : TranslateItem(FDrawTranslated_CodGrupa, text);
}

int TZDComboBox::WidestText() const {
    int width = 0;
    for (int i = 0; i < count(); ++i)
        width = std::max(width, fontMetrics().horizontalAdvance(ShownText(i)));
    return width;
}

QSize TZDComboBox::sizeHint() const {
    QStyleOptionComboBox option;
    initStyleOption(&option);
    // Leaves room for at least seven average characters, so an empty box doesn't collapse.
    const QSize text(std::max(WidestText(), fontMetrics().averageCharWidth() * 7),
                     fontMetrics().height());
    return style()->sizeFromContents(QStyle::CT_ComboBox, &option, text, this);
}

// The row count and width must be set before QComboBox::showPopup(), which places the popup by
// them. On a screen 1040 high, rows of 20 give 1040 / 20 - 1 = 51 visible items.
void TZDComboBox::showPopup() {
    const QRect screen = this->screen()->availableGeometry();
    // An empty list has no row to measure and gives -1; at least 1 keeps the division below valid.
    const int rowHeight = std::max(view()->sizeHintForRow(0), 1);
    setMaxVisibleItems(std::max(screen.height() / rowHeight - 1, 1));
    const int scrollBar = style()->pixelMetric(QStyle::PM_ScrollBarExtent);
    // A fixed width above 0 wins. Otherwise a widest text of 200 and a scroll bar of 17 give 233,
    // limited to 8 less than the screen's width.
    const int width = FDropDownFixedWidth > 0 ? FDropDownFixedWidth : WidestText() + 16 + scrollBar;
    ItemWidth = std::min(width, screen.width() - 8);
    view()->setMinimumWidth(ItemWidth);
    QComboBox::showPopup();
}

void TZDComboBox::paintEvent(QPaintEvent*) {
    QStylePainter painter(this);
    QStyleOptionComboBox option;
    initStyleOption(&option);
    option.currentText = currentIndex() < 0 ? placeholderText() : TextTradus();
    // A marked box keeps its mark colour even after a change.
    if (FHasChanged && FShowFocusRectAfterChange && !FMarkText) {
        option.palette.setBrush(QPalette::Button, option.palette.highlight());
        option.palette.setBrush(QPalette::ButtonText, option.palette.highlightedText());
    }
    painter.drawComplexControl(QStyle::CC_ComboBox, option);
    // Set after the frame is drawn, so that it colours only the placeholder's text.
    if (currentIndex() < 0)
        option.palette.setBrush(QPalette::ButtonText, option.palette.placeholderText());
    painter.drawControl(QStyle::CE_ComboBoxLabel, option);
}

void TZDComboBox::keyPressEvent(QKeyEvent* event) {
    const int key = event->key();
    const bool isArrow =
        key == Qt::Key_Up || key == Qt::Key_Down || key == Qt::Key_Left || key == Qt::Key_Right;
    // Arrows without Alt end here, so they can't change the value by accident; Alt+Down still
    // opens the popup.
    if (!isArrow || event->modifiers() & Qt::AltModifier)
        QComboBox::keyPressEvent(event);
}

void TZDComboBox::wheelEvent(QWheelEvent* event) {
    event->ignore(); // what the box stands in may scroll
}
