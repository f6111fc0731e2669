#pragma once

#include "desktop/controls/inputs/combo_box.h"

#include <QListWidget>

/// The colours that stand before an item of a list.
using TItemColours = std::function<QList<QColor>(int index)>;

/// A list with a check mark for each item, and up to two colours. Items keep their source text,
/// while users read a translation.
class TZDCheckListBox : public QListWidget {
    Q_OBJECT
public:
    explicit TZDCheckListBox(QWidget* parent = nullptr);

    void AddItem(const QString& text, bool checked);
    bool Checked(int index) const;
    void SetChecked(int index, bool checked);
    void SetAllChecked(bool checked);
    QStringList CheckedItemsText() const; ///< source texts
    QString SelectedItemText() const;     ///< its source text; empty without a selected item

    void SetDrawTranslated_CodGrupa(TCategorieTraducereBazaDate category);
    void SetExt_TraduceLocal(TItemTranslator translate);
    void SetOnGetColors(TItemColours colours);
    QString ItemTextToShow(int index) const;

    /// Shows the items in as many columns as the width has room for.
    void SetSeveralColumns(bool severalColumns);

private:
    TCategorieTraducereBazaDate FDrawTranslated_CodGrupa = ttNu;
    TItemTranslator FExt_TraduceLocal;
    TItemColours FOnGetColors;
};
