/*
 * Combines a number edit with two optional buttons, one for the unit and one for a touch keyboard.
 * Value, unit and rounding live in the edit, and this widget passes them through, labels the unit
 * button and places the children by hand. An event filter on the edit turns its focus changes into
 * the signals Entered and Exited.
 */
#include "desktop/controls/dimensions/edit_inch.h"

#include "foundation/numbers/rounding.h"

#include <QEvent>
#include <QToolButton>

namespace {

constexpr int unitButtonWidth = 25;

QToolButton* NewFlatButton(QWidget* parent, const QString& name) {
    auto* button = new QToolButton(parent);
    button->setObjectName(name);
    button->setAutoRaise(true);
    // A click must not take the focus from the edit, or it would report Exited.
    button->setFocusPolicy(Qt::NoFocus);
    button->setStyleSheet("border: none; padding: 0");
    return button;
}

} // namespace

int WidthForText(const QLineEdit& edit, const QString& least) {
    constexpr int marginsAndCaret = 6;
    const QFontMetrics metrics = edit.fontMetrics();
    // An empty text still gets the width of the least one; if that is empty too, the margins
    // remain.
    return std::max(metrics.horizontalAdvance(edit.text()), metrics.horizontalAdvance(least)) +
           marginsAndCaret;
}

TEditInch::TEditInch(QWidget* parent)
    : QWidget(parent), FEdit(new TEditFloat(this)), FButton(NewFlatButton(this, "btn")),
      FButtonKeyboard(NewFlatButton(this, "btnKeyboard")) {
    setFocusProxy(FEdit);
    FEdit->installEventFilter(this);
    FButtonKeyboard->setText("⌨");
    // Called even when the unit stays the same, because it also writes the button's label.
    SetSistemImperial(SistemImperialImplicit);
    SetIntegerValues(true);
    resize(TEditInch::sizeHint());
    Realiniaza();

    connect(FButton, &QToolButton::clicked, this, [this] {
        SetSistemImperial(!SistemImperial());
        emit ButtonClick();
        FEdit->setFocus();
    });
    connect(FButtonKeyboard, &QToolButton::clicked, this, [this] {
        // The edit has the focus before listeners hear of the click, so a keyboard they open can
        // type into it.
        FEdit->setFocus();
        emit TouchKeyboardButton();
    });
}

int TEditInch::ValueMM() const {
    return ClampedInt(ValueMM_Double());
}

void TEditInch::SetValueMM(double value) {
    FEdit->SetNumericValue(value);
    if (AutoSizeWidth)
        resize(WidthForText(*FEdit) + WidthOfButtons(), height());
}

void TEditInch::SetSistemImperial(bool imperial) {
    FEdit->SetSistemImperial(imperial);
    FButton->setText(FEdit->MeasureUnit());
}

void TEditInch::SetButtonVisible(bool visible) {
    FButton->setVisible(visible);
    Realiniaza();
}

void TEditInch::SetButtonKeyboardVisible(bool visible) {
    FButtonKeyboard->setVisible(visible);
    Realiniaza();
}

int TEditInch::WidthOfButtons() const {
    // The two flags add up to 0, 1 or 2, and they count before the widget is on screen.
    return unitButtonWidth * (FButton->isVisibleTo(this) + FButtonKeyboard->isVisibleTo(this));
}

void TEditInch::Realiniaza() {
    // At a width of 70 with both buttons the edit gets 20, the unit button starts at 20 and the
    // keyboard button at 45. A hidden unit button shares the keyboard button's place.
    FEdit->setGeometry(0, 0, width() - WidthOfButtons(), height());
    FButton->setGeometry(FEdit->width(), 0, unitButtonWidth, height());
    FButtonKeyboard->setGeometry(width() - unitButtonWidth, 0, unitButtonWidth, height());
}

bool TEditInch::eventFilter(QObject* watched, QEvent* event) {
    if (event->type() == QEvent::FocusIn)
        emit Entered();
    else if (event->type() == QEvent::FocusOut)
        emit Exited();
    // The event is just observed and goes on to the edit.
    return QWidget::eventFilter(watched, event);
}
