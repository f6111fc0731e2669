/*
 * Puts a thin frame and a narrow button around an inch edit whose own buttons are hidden. Keys and
 * clicks are passed on as signals first, and then the mouse pointer is moved to the button. The
 * children are placed by hand, so whatever changes the size or the button's visibility must lead
 * to Realiniaza().
 */
#include "desktop/controls/dimensions/edit_button_right.h"

#include <QPainter>
#include <QPushButton>

namespace {

constexpr int rightButtonWidth = 10;

} // namespace

TEditButtonRight::TEditButtonRight(QWidget* parent)
    : QWidget(parent), FEdit(new TEditInch(this)), FButton(new QPushButton(">", this)) {
    setFocusProxy(FEdit);
    FEdit->Edit().setFrame(false);
    FEdit->SetButtonVisible(false);
    FEdit->SetButtonKeyboardVisible(false);
    FButton->setFocusPolicy(Qt::NoFocus);
    resize(FEdit->sizeHint());
    // Qt holds back the resize event of a hidden widget until it is shown, so the first placing is
    // done here.
    Realiniaza();

    connect(&FEdit->Edit(), &TEditFloat::KeyDown, this, [this](int key) {
        // Listeners may move the box, so the pointer follows after the signal.
        emit KeyDown(key);
        BringPointerToButton();
    });
    connect(FButton, &QPushButton::clicked, this, [this] {
        emit ButtonClick();
        BringPointerToButton();
        FEdit->setFocus();
    });
}

void TEditButtonRight::SetValueMM(double value) {
    FEdit->SetValueMM(value);
    AjusteazaLatimea();
}

void TEditButtonRight::SetDegreeValue(double value) {
    FEdit->Edit().SetDegreeValue(value);
    AjusteazaLatimea();
}

bool TEditButtonRight::ButtonVisible() const {
    // Unlike isVisible(), this is already true before the box itself is on screen.
    return FButton->isVisibleTo(this);
}

void TEditButtonRight::SetButtonVisible(bool visible) {
    FButton->setVisible(visible);
    Realiniaza();
}

void TEditButtonRight::AjusteazaLatimea() {
    // A text 40 pixels wide gives 40 + 6 for the edit, 2 for the frame and 10 for the button: 58.
    if (AutoSizeWidth)
        resize(WidthForText(FEdit->Edit(), "000") + 2 + (ButtonVisible() ? rightButtonWidth : 0),
               height());
}

void TEditButtonRight::Realiniaza() {
    FEdit->setGeometry(1, 1, width() - (ButtonVisible() ? rightButtonWidth : 2), height() - 2);
    FButton->setGeometry(width() - rightButtonWidth, 0, rightButtonWidth, height());
}

void TEditButtonRight::BringPointerToButton() {
    if (FButton->isVisible())
        QCursor::setPos(FButton->mapToGlobal(FButton->rect().center()));
}

void TEditButtonRight::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    painter.setPen(Qt::lightGray);
    // A one-pixel pen draws the right and bottom lines just outside the rectangle, hence the -1.
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
}
