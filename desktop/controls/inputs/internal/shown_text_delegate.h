/*
 * Replaces an item's text only in the style option used for drawing and measuring, so the model
 * keeps its own.
 */
#pragma once

#include <QStyledItemDelegate>

#include <functional>

/// Shows the items of a list under other texts than their own.
class TShownTextDelegate : public QStyledItemDelegate {
public:
    TShownTextDelegate(QObject* parent, std::function<QString(int)> shownText)
        : QStyledItemDelegate(parent), FShownText(std::move(shownText)) {}

protected:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override {
        // Goes first, as it fills in the model's text.
        QStyledItemDelegate::initStyleOption(option, index);
        option->text = FShownText(index.row());
        // Without this flag an item that has no text of its own would show none.
        option->features |= QStyleOptionViewItem::HasDisplay;
    }

private:
    std::function<QString(int)> FShownText;
};
