/*
 * Keeps a list of checkable items whose stored text can differ from the text that is drawn. The
 * delegate asks ItemTextToShow() for the translation and the colour callback for squares to put
 * before it, while CheckedItemsText() and SelectedItemText() read the items themselves. The
 * setters for translation and colours lay the items out again, because both change how wide an
 * item is.
 */
#include "desktop/controls/inputs/check_list_box.h"

#include "desktop/controls/inputs/internal/shown_text_delegate.h"
#include "foundation/translation/process_translator.h"

#include <QPainter>

namespace {

/// Draws the colours between the check mark and the text.
class TColouredItemDelegate : public TShownTextDelegate {
public:
    TColouredItemDelegate(QObject* parent, std::function<QString(int)> shownText,
                          const TItemColours& colours)
        : TShownTextDelegate(parent, std::move(shownText)), FColours(colours) {}

protected:
    // The base class fills the option first; the squares are then added as its icon. With a text
    // height of 16, two colours make a 32x16 pixmap whose second square starts at x = 16. Without
    // a callback or colours the option stays as it was.
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override {
        TShownTextDelegate::initStyleOption(option, index);
        const QList<QColor> colours = FColours ? FColours(index.row()) : QList<QColor>();
        if (colours.isEmpty())
            return;
        const int side = option->fontMetrics.height();
        QPixmap squares(side * int(colours.size()), side);
        squares.fill(Qt::transparent);
        QPainter painter(&squares);
        painter.setPen(Qt::gray);
        for (int i = 0; i < colours.size(); ++i) {
            painter.setBrush(colours[i]);
            // The outline adds a pixel to each side, so side - 1 fills the square exactly.
            painter.drawRect(i * side, 0, side - 1, side - 1);
        }
        // Painting has to end before the pixmap is copied into the icon.
        painter.end();
        option->icon = QIcon(squares);
        // Without its own size the icon would be fitted into the view's usual icon size, and a row
        // of squares would shrink.
        option->decorationSize = squares.size();
        option->features |= QStyleOptionViewItem::HasDecoration;
    }

private:
    // Refers to the list's FOnGetColors, so a callback set later is used without a new delegate.
    const TItemColours& FColours;
};

} // namespace

TZDCheckListBox::TZDCheckListBox(QWidget* parent) : QListWidget(parent) {
    setItemDelegate(new TColouredItemDelegate(
        this, [this](int index) { return ItemTextToShow(index); }, FOnGetColors));
}

void TZDCheckListBox::AddItem(const QString& text, bool checked) {
    auto* item = new QListWidgetItem(text, this);
    item->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable);
    // Qt draws a check box only for an item that has a check state, so unchecked items need one
    // too.
    item->setCheckState(checked ? Qt::Checked : Qt::Unchecked);
}

// The index must be one of an existing item, as item() returns null for others; SetChecked() needs
// the same.
bool TZDCheckListBox::Checked(int index) const {
    return item(index)->checkState() == Qt::Checked;
}

void TZDCheckListBox::SetChecked(int index, bool checked) {
    item(index)->setCheckState(checked ? Qt::Checked : Qt::Unchecked);
}

void TZDCheckListBox::SetAllChecked(bool checked) {
    for (int i = 0; i < count(); ++i)
        SetChecked(i, checked);
}

QStringList TZDCheckListBox::CheckedItemsText() const {
    QStringList texts;
    for (int i = 0; i < count(); ++i) {
        if (Checked(i))
            texts += item(i)->text();
    }
    return texts;
}

QString TZDCheckListBox::SelectedItemText() const {
    return currentItem() ? currentItem()->text() : QString();
}

void TZDCheckListBox::SetDrawTranslated_CodGrupa(TCategorieTraducereBazaDate category) {
    FDrawTranslated_CodGrupa = category;
    doItemsLayout();
}

void TZDCheckListBox::SetExt_TraduceLocal(TItemTranslator translate) {
    FExt_TraduceLocal = std::move(translate);
    doItemsLayout();
}

void TZDCheckListBox::SetOnGetColors(TItemColours colours) {
    FOnGetColors = std::move(colours);
    doItemsLayout();
}

QString TZDCheckListBox::ItemTextToShow(int index) const {
    if (index < 0 || index >= count())
        return {};
    const QString text = item(index)->text();
    // The callback goes before the category and gets trimmed text, while TranslateItem() gets the
    // text as stored.
    if (FExt_TraduceLocal)
        return FExt_TraduceLocal(index, text.trimmed());
    return FDrawTranslated_CodGrupa == ttNu ? text.trimmed()
                                            : TranslateItem(FDrawTranslated_CodGrupa, text);
}

void TZDCheckListBox::SetSeveralColumns(bool severalColumns) {
    setFlow(QListView::TopToBottom);
    setWrapping(severalColumns);
    // Adjust lays the items out again when the list is resized, so the columns follow its height.
    setResizeMode(severalColumns ? QListView::Adjust : QListView::Fixed);
}
