#include "desktop/controls/filter/internal/column_filter.h"

#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/inputs/date_edit.h"

#include <QKeyEvent>
#include <QPushButton>

namespace {

/// The ways to compare a text, in the order that the button goes through. A mark stands for the
/// caption where that has no room.
struct TCaption {
    TComparison Comparison;
    const char* Caption;
    const char* Mark;
};
constexpr TCaption Captions[] = {
    {TComparison::Contains, "avand inclus", "…a…"}, {TComparison::Ends, "terminadu-se cu", "…a"},
    {TComparison::Lacks, "diferit de", "≠"},        {TComparison::Empty, "vid", "∅"},
    {TComparison::NotEmpty, "non vid", "≠∅"},       {TComparison::Begins, "incepand cu", "a…"},
};

size_t PlaceOf(TComparison comparison) {
    size_t place = 0;
    while (Captions[place].Comparison != comparison)
        ++place;
    return place;
}

bool NeedsText(TComparison comparison) {
    return comparison != TComparison::Empty && comparison != TComparison::NotEmpty;
}

QLineEdit* NewField(TFilterKind kind, QWidget* parent) {
    const bool isDate = kind == TFilterKind::Day || kind == TFilterKind::Moment;
    return isDate ? new TDateEdit(false, parent) : new QLineEdit(parent);
}

void Colour(QWidget& field, const QColor& surface) {
    QPalette palette = field.palette();
    palette.setColor(QPalette::Base, surface);
    palette.setColor(QPalette::Button, surface);
    field.setPalette(palette);
}

} // namespace

TColumnFilter::TColumnFilter(TFilterKind kind, bool isSimple, QWidget* parent)
    : QWidget(parent), FKind(kind) {
    if (kind == TFilterKind::Text && !isSimple) {
        FComparisonButton = new QPushButton(this);
        FComparisonButton->setFocusPolicy(Qt::NoFocus);
        FComparisonButton->setFlat(true);
        connect(FComparisonButton, &QPushButton::clicked, this, &TColumnFilter::NextComparison);
    } else if (!isSimple) {
        FFrom = NewField(kind, this);
    }
    FTo = NewField(kind, this);
    for (QLineEdit* field : {FFrom, FTo}) {
        if (!field)
            continue;
        field->installEventFilter(this);
        connect(field, &QLineEdit::textChanged, this, &TColumnFilter::Changed);
    }
    ShowComparison();
}

int TColumnFilter::HeightFor(const QWidget& widget, bool isSimple) {
    const int field = widget.fontMetrics().height() + 2 * Look().CellPadding + 2;
    return isSimple ? field : 2 * field + 1;
}

TTypedFilter TColumnFilter::Typed() const {
    return {FComparison, FFrom ? FFrom->text().trimmed() : QString(), FTo->text().trimmed()};
}

void TColumnFilter::Clear() {
    const QSignalBlocker blocker(this);
    if (FFrom)
        FFrom->clear();
    FTo->clear();
    if (!NeedsText(FComparison))
        FComparison = TComparison::Contains;
    ShowComparison();
}

bool TColumnFilter::SetDates(const QDate& from, const QDate& to) {
    auto* first = qobject_cast<TDateEdit*>(FFrom);
    auto* last = qobject_cast<TDateEdit*>(FTo);
    if (!first || !last)
        return false;
    const QSignalBlocker blocker(this);
    first->SetValue(from.startOfDay());
    last->SetValue(to.startOfDay());
    return true;
}

void TColumnFilter::ShowApplied(const TTypedFilter& applied, const QString& error) {
    const TTypedFilter typed = Typed();
    const bool isApplied = !typed.IsEmpty() && typed == applied;
    const QColor surface = !error.isEmpty() ? Look().ErrorSurface
                           : isApplied      ? Look().Selection
                                            : Look().Surface;
    for (QWidget* field : {static_cast<QWidget*>(FFrom), static_cast<QWidget*>(FTo)}) {
        if (!field)
            continue;
        Colour(*field, surface);
        field->setToolTip(error);
    }
}

void TColumnFilter::ShowComparison() {
    FTo->setVisible(NeedsText(FComparison));
    if (!FComparisonButton)
        return;
    const TCaption& shown = Captions[PlaceOf(FComparison)];
    const QString caption = Tradus(QString::fromUtf8(shown.Caption));
    const bool hasRoom = fontMetrics().horizontalAdvance(caption) + 8 <= width();
    FComparisonButton->setText(hasRoom ? caption : QString::fromUtf8(shown.Mark));
    FComparisonButton->setToolTip(caption);
}

void TColumnFilter::NextComparison() {
    FComparison = Captions[(PlaceOf(FComparison) + 1) % std::size(Captions)].Comparison;
    ShowComparison();
    if (NeedsText(FComparison))
        FTo->setFocus();
    emit Changed();
}

void TColumnFilter::resizeEvent(QResizeEvent*) {
    QWidget* upper = FFrom ? static_cast<QWidget*>(FFrom) : FComparisonButton;
    const int field = HeightFor(*this, true);
    if (upper)
        upper->setGeometry(0, 0, width(), field);
    FTo->setGeometry(0, upper ? field + 1 : 0, width(), field);
    ShowComparison();
}

void TColumnFilter::changeEvent(QEvent* event) {
    QWidget::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        ShowComparison();
}

bool TColumnFilter::eventFilter(QObject* object, QEvent* event) {
    if (event->type() == QEvent::FocusIn)
        emit Focused();
    if (event->type() != QEvent::KeyPress)
        return false;
    const auto* key = static_cast<QKeyEvent*>(event);
    if (key->modifiers() & Qt::AltModifier)
        return false;
    switch (key->key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (object == FTo)
            emit Entered();
        else
            FTo->setFocus();
        return true;
    case Qt::Key_Down:
        FTo->setFocus();
        return true;
    case Qt::Key_Up:
        if (FFrom)
            FFrom->setFocus();
        return true;
    case Qt::Key_Escape:
        emit Cancelled();
        return true;
    default:
        return false;
    }
}
