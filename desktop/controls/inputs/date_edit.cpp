#include "desktop/controls/inputs/date_edit.h"

#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/base/look.h"

#include <QAction>
#include <QCalendarWidget>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLocale>
#include <QPainter>
#include <QPushButton>
#include <QScreen>

namespace {

/// The region's short format, with all digits of the year.
QString DateFormat() {
    QString format = QLocale().dateFormat(QLocale::ShortFormat);
    if (!format.contains("yyyy"))
        format.replace("yy", "yyyy");
    return format.contains("MMM") ? "dd.MM.yyyy" : format;
}

QIcon CalendarIcon() {
    QPixmap picture(32, 32);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setPen(QPen(Look().MutedText, 2));
    painter.drawRect(5, 7, 22, 20);
    painter.fillRect(5, 7, 22, 6, Look().MutedText);
    for (const int x : {10, 16, 22})
        painter.drawLine(x, 18, x, 22);
    return picture;
}

} // namespace

TDateEdit::TDateEdit(bool withTime, QWidget* parent) : QLineEdit(parent), FWithTime(withTime) {
    QAction* open = addAction(CalendarIcon(), QLineEdit::TrailingPosition);
    connect(open, &QAction::triggered, this, &TDateEdit::ShowCalendar);
}

QDateTime TDateEdit::Value() const {
    return DateFromTypedText(text(), FWithTime);
}

void TDateEdit::SetValue(const QDateTime& value) {
    if (!value.isValid())
        return clear();
    const QString date = value.date().toString(DateFormat());
    setText(FWithTime ? date + ' ' + value.time().toString("HH:mm") : date);
}

void TDateEdit::ShowCalendar() {
    auto* popup = new QFrame(this, Qt::Popup);
    popup->setAttribute(Qt::WA_DeleteOnClose);
    popup->setFrameShape(QFrame::StyledPanel);
    auto* calendar = new QCalendarWidget;
    calendar->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    auto* today = new QPushButton(Tradus(FWithTime ? "Acum" : "Azi"));
    auto* none = new QPushButton(Tradus("Șterge"));
    auto* layout = new QVBoxLayout(popup);
    auto* buttons = new QHBoxLayout;
    layout->addWidget(calendar);
    layout->addLayout(buttons);
    buttons->addWidget(today);
    buttons->addWidget(none);

    QDateTime value;
    try {
        value = Value();
    } catch (const std::exception&) {
        // what can't be read is replaced
    }
    if (value.isValid())
        calendar->setSelectedDate(value.date());
    const auto choose = [this, popup](const QDateTime& chosen) {
        popup->close();
        SetValue(chosen);
        setFocus();
    };
    const auto chooseDay = [choose, value](const QDate& day) {
        choose(QDateTime(day, value.time()));
    };
    connect(calendar, &QCalendarWidget::clicked, this, chooseDay);
    connect(calendar, &QCalendarWidget::activated, this, chooseDay);
    connect(today, &QPushButton::clicked, this, [choose] { choose(QDateTime::currentDateTime()); });
    connect(none, &QPushButton::clicked, this, [choose] { choose({}); });

    const QRect screen = this->screen()->availableGeometry();
    QRect place(mapToGlobal(QPoint(0, height())), popup->sizeHint());
    if (place.bottom() > screen.bottom())
        place.moveBottom(mapToGlobal(QPoint(0, 0)).y());
    place.moveRight(std::min(place.right(), screen.right()));
    popup->move(place.topLeft());
    popup->show();
    calendar->setFocus();
}

void TDateEdit::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Down && event->modifiers() & Qt::AltModifier)
        return ShowCalendar();
    QLineEdit::keyPressEvent(event);
}
