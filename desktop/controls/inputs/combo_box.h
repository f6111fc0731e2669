#pragma once

#include "foundation/translation/text_category.h"

#include <QComboBox>

#include <functional>

/// Makes what users read out of an item's own text.
using TItemTranslator = std::function<QString(int index, const QString& text)>;

/// A box whose items keep their source text, Romanian or a code, while users read a translation.
/// Its list is as wide as its texts, and the arrow keys and the wheel change nothing while it is
/// closed: a choice is never changed in passing.
class TZDComboBox : public QComboBox {
    Q_OBJECT
public:
    explicit TZDComboBox(QWidget* parent = nullptr);

    /// Which translations the items' texts are looked up in.
    void SetDrawTranslated_CodGrupa(TCategorieTraducereBazaDate category);
    /// Takes the category's place.
    void SetExt_TraduceLocal(TItemTranslator translate);
    void SetDropDownFixedWidth(int width); ///< 0: as wide as the texts
    int ItemWidth = 0;                     ///< of the list, when it was last dropped down
    void SetMarkText(bool marked);         ///< the box catches the eye
    /// Once the user has chosen something, the box stays highlighted, also without the focus.
    void SetShowFocusRectAfterChange(bool shown);

    QString ShownText(int index) const;
    QString TextTradus() const { return ShownText(currentIndex()); }

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
    void showPopup() override;

protected:
    void paintEvent(QPaintEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    int WidestText() const;

    TCategorieTraducereBazaDate FDrawTranslated_CodGrupa = ttNu;
    TItemTranslator FExt_TraduceLocal;
    int FDropDownFixedWidth = 0;
    bool FMarkText = false;
    bool FShowFocusRectAfterChange = false;
    bool FHasChanged = false; ///< by the user
};
