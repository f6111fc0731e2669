#include "apps/workstation/documents/number_buttons.h"

#include "desktop/controls/base/look.h"

#include <QButtonGroup>
#include <QGridLayout>
#include <QToolButton>

TNumberButtons::TNumberButtons(int first, int last, int columns) : FGroup(new QButtonGroup(this)) {
    auto* layout = new QGridLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(2);
    const int rows = (last - first + columns) / columns;
    for (int number = first; number <= last; ++number) {
        auto* button = new QToolButton;
        button->setText(QString::number(number));
        button->setCheckable(true);
        button->setFocusPolicy(Qt::NoFocus);
        QFont font = button->font();
        font.setPixelSize(Look().ControlHeight / 2);
        font.setBold(true);
        button->setFont(font);
        button->setFixedWidth(Look().ControlHeight);
        button->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Expanding);
        button->setMaximumHeight(2 * Look().ControlHeight);
        FGroup->addButton(button, number);
        const int place = number - first;
        layout->addWidget(button, place % rows, place / rows);
    }
    layout->setRowStretch(rows, 1);
    connect(FGroup, &QButtonGroup::idClicked, this, &TNumberButtons::Pressed);
}

bool TNumberButtons::SetDown(int number) {
    QAbstractButton* button = FGroup->button(number);
    if (button)
        button->setChecked(true);
    return button;
}
