#include "apps/workstation/main_window/bottom_bar.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>

TBottomBar::TBottomBar()
    : lblNumeUser(new QLabel), lblNrFerAzi(new QLabel), lblCodCurent(new QLabel),
      edtCititor(new QLineEdit), cbxManual(new QCheckBox("Introducere manuală (F12)")) {
    setFixedHeight(45);
    setAutoFillBackground(true);
    QFont bold = font();
    bold.setPixelSize(16);
    bold.setBold(true);
    for (QWidget* widget : std::initializer_list<QWidget*>{lblNrFerAzi, lblCodCurent, edtCititor})
        widget->setFont(bold);
    for (QLabel* label : {lblNumeUser, lblNrFerAzi, lblCodCurent})
        label->setTextFormat(Qt::PlainText);
    lblNumeUser->setMinimumWidth(1); // the names of two users give way to the rest
    lblCodCurent->setMaximumWidth(200);
    edtCititor->setFixedSize(190, 35);
    cbxManual->setFocusPolicy(Qt::NoFocus);

    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(10, 0, 10, 0);
    layout->setSpacing(20);
    layout->addWidget(lblNumeUser);
    layout->addWidget(lblNrFerAzi);
    layout->addStretch();
    layout->addWidget(lblCodCurent);
    layout->addWidget(edtCititor);
    layout->addWidget(cbxManual);
}

void TBottomBar::ShowUser(const QString& caption, bool isLoggedIn) {
    lblNumeUser->setText(caption);
    lblNrFerAzi->clear(); // it counted for somebody else
    QPalette colours;
    colours.setColor(QPalette::Window, isLoggedIn ? QColor(0, 204, 0) : Qt::red);
    colours.setColor(QPalette::WindowText, isLoggedIn ? Qt::black : Qt::white);
    setPalette(colours);
}
