/*
 * Shows the date as text in a line edit and lets a popup calendar replace it. The text is the only
 * place the value is kept: Value() parses it on each call, and SetValue() writes it in the same
 * region format. The button or Alt and the down arrow open ShowCalendar(), whose choices all end
 * in SetValue(). Each change of text or size then leads to ShowButton().
 */
#include "desktop/controls/inputs/date_edit.h"

#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/base/look.h"

#include <QAction>
#include <QCalendarWidget>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QPainter>
#include <QPushButton>
#include <QScreen>
#include <QTextCharFormat>
#include <QToolButton>

namespace {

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

QCalendarWidget* NewCalendar() {
    auto* calendar = new QCalendarWidget;
    calendar->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    QTextCharFormat weekend;
    weekend.setForeground(Look().MutedText);
    calendar->setWeekdayTextFormat(Qt::Saturday, weekend);
    calendar->setWeekdayTextFormat(Qt::Sunday, weekend);
    for (const auto& [name, text] :
         {std::pair("qt_calendar_prevmonth", "‹"), std::pair("qt_calendar_nextmonth", "›")}) {
        // The arrow buttons belong to Qt's own calendar and are found by object name; one that
        // isn't found is passed over. The text shows only once the icon is gone.
        if (auto* button = calendar->findChild<QToolButton*>(name)) {
            button->setIcon({});
            button->setText(text);
            QPalette palette = button->palette();
            palette.setColor(QPalette::ButtonText, Look().AccentText);
            button->setPalette(palette);
        }
    }
    return calendar;
}

} // namespace

TDateEdit::TDateEdit(bool withTime, QWidget* parent) : QLineEdit(parent), FWithTime(withTime) {
    FButton = addAction(CalendarIcon(), QLineEdit::TrailingPosition);
    connect(FButton, &QAction::triggered, this, &TDateEdit::ShowCalendar);
    connect(this, &QLineEdit::textChanged, this, &TDateEdit::ShowButton);
}

/// In a narrow field the button makes room for the date.
void TDateEdit::ShowButton() {
    const int button = 28;
    // An empty field keeps its button at any width. At a width of 100, a text of 72 still leaves
    // room for it (72 + 28), one of 73 hides it.
    FButton->setVisible(text().isEmpty() ||
                        fontMetrics().horizontalAdvance(text()) + button <= width());
}

void TDateEdit::resizeEvent(QResizeEvent* event) {
    QLineEdit::resizeEvent(event);
    ShowButton();
}

QSize TDateEdit::sizeHint() const {
    const QString widest = FWithTime ? "00.00.0000 00:00" : "00.00.0000";
    // The 36 is more than the 28 that ShowButton() asks for, so at this width a text as wide as
    // the sample keeps its button.
    return {fontMetrics().horizontalAdvance(widest) + 36, QLineEdit::sizeHint().height()};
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
    QCalendarWidget* calendar = NewCalendar();
    auto* today = new QPushButton(Tradus(FWithTime ? "Acum" : "Azi"));
    auto* none = new QPushButton(Tradus("Șterge"));
    auto* layout = new QVBoxLayout(popup);
    auto* buttons = new QHBoxLayout;
    layout->addWidget(calendar);
    layout->addLayout(buttons);
    buttons->addWidget(today);
    buttons->addWidget(none);

    QDateTime value;
    // Value() raises for a half-typed date, which must not keep the calendar from opening. The
    // value then stays invalid, and the calendar stands on today.
    try {
        value = Value();
    } catch (const std::exception&) {
        // what can't be read is replaced
    }
    if (value.isValid())
        calendar->setSelectedDate(value.date());
    const auto choose = [this, popup](const QDateTime& chosen) {
        // Closing deletes the popup only later, from the event loop, so the button or calendar
        // whose signal is being handled still lives until this returns.
        popup->close();
        SetValue(chosen);
        setFocus();
    };
    const auto chooseDay = [choose, value](const QDate& day) {
        // Another day keeps the time: picking the 5th for 3 December 07:05 gives 5 December 07:05.
        // Without a readable value the time is midnight.
        choose(QDateTime(day, value.time()));
    };
    connect(calendar, &QCalendarWidget::clicked, this, chooseDay);
    // The mouse sends clicked, Enter sends activated.
    connect(calendar, &QCalendarWidget::activated, this, chooseDay);
    connect(today, &QPushButton::clicked, this, [choose] { choose(QDateTime::currentDateTime()); });
    connect(none, &QPushButton::clicked, this, [choose] { choose({}); });

    PlaceBelow(*popup);
    calendar->setFocus(); // before it is shown, so that this field only lends the focus
    popup->show();
}

/// Or above the field, where the screen ends.
void TDateEdit::PlaceBelow(QWidget& popup) const {
    const QRect screen = this->screen()->availableGeometry();
    QRect place(mapToGlobal(QPoint(0, height())), popup.sizeHint());
    // With the screen ending at 1079 and the field at 1000 to 1024, a popup 250 high would end at
    // 1273, so its bottom moves up to 1000.
    if (place.bottom() > screen.bottom())
        place.moveBottom(mapToGlobal(QPoint(0, 0)).y());
    place.moveRight(std::min(place.right(), screen.right()));
    popup.move(place.topLeft());
}

void TDateEdit::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Down && event->modifiers() & Qt::AltModifier)
        return ShowCalendar();
    QLineEdit::keyPressEvent(event);
}
