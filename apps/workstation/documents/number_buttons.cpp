/*
 * Builds a column of checkable buttons whose ids are their numbers, and fits the digits to the
 * height. Clicks are passed on as Pressed, while SetDown only changes which button is down.
 */
#include "apps/workstation/documents/number_buttons.h"

#include <QButtonGroup>
#include <QToolButton>
#include <QVBoxLayout>

namespace {

constexpr int ButtonSize = 58, DigitSize = 37; // pixels, where there is room

} // namespace

TNumberButtons::TNumberButtons(int first, int last) : FGroup(new QButtonGroup(this)) {
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(2);
    for (int number = first; number <= last; ++number) {
        auto* button = new QToolButton;
        button->setText(QString::number(number));
        button->setCheckable(true);
        button->setFocusPolicy(Qt::NoFocus);
        // The buttons' own size hints don't count, so a low window can squeeze them evenly.
        button->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
        button->setMaximumHeight(ButtonSize);
        FGroup->addButton(button, number);
        layout->addWidget(button, 1);
    }
    // Takes the height left over once the buttons have reached their maximum.
    layout->addStretch();
    setFixedWidth(ButtonSize);
    connect(FGroup, &QButtonGroup::idClicked, this, &TNumberButtons::Pressed);
}

void TNumberButtons::resizeEvent(QResizeEvent*) {
    QFont digits = font();
    digits.setBold(true);
    // Ten buttons in 200 pixels get 20 each and digits of 13; in 600 pixels the result of 40 is
    // cut to 37. There must be at least one button.
    digits.setPixelSize(
        std::clamp(height() / int(FGroup->buttons().size()) * 2 / 3, 10, DigitSize));
    for (QAbstractButton* button : FGroup->buttons())
        button->setFont(digits);
}

bool TNumberButtons::SetDown(int number) {
    QAbstractButton* button = FGroup->button(number);
    if (button)
        button->setChecked(true);
    return button;
}
