/*
 * Draws and handles a frame around a form: a title with tabs, a box that fills the desk and, if
 * allowed, a close box. Painting and mouse presses both ask TabRectangles, ButtonRectangle and
 * CloseRectangle, so what is drawn is also what reacts. A press on the title may start a move,
 * which mouse moves carry out and the release reports. The frame only emits signals about tabs,
 * moves, sizes and closing; acting on them is left to whoever is connected.
 */
#include "apps/workstation/desk/window_frame.h"

#include "desktop/controls/base/look.h"

#include <QMouseEvent>
#include <QPainter>
#include <QSizeGrip>

#include <numeric>

namespace {

constexpr int TabMargin = 12;
constexpr int ButtonWidth = 44;
constexpr int GripSize = 16;
constexpr int Slip = 30; ///< pixels that a glove may slide on a title without moving the window

QFont TitleFont(bool isOnTwoLines) {
    QFont font;
    font.setPixelSize(isOnTwoLines ? 13 : 15);
    font.setBold(true);
    return font;
}

int WidthOnOneLine(const QString& title) {
    return QFontMetrics(TitleFont(false)).horizontalAdvance(title) + 2 * TabMargin;
}

int WidthOnTwoLines(const QString& title) {
    // Tries a break at one blank after another and keeps the narrowest result, where the longer of
    // the two lines counts. A title without a blank keeps its full width.
    const QFontMetrics metrics(TitleFont(true));
    int width = metrics.horizontalAdvance(title);
    for (qsizetype blank = title.indexOf(' '); blank > 0; blank = title.indexOf(' ', blank + 1))
        width = std::min(width, std::max(metrics.horizontalAdvance(title.left(blank)),
                                         metrics.horizontalAdvance(title.mid(blank + 1))));
    return width + TabMargin;
}

/// The corners of a square: turned outwards to fill the desk, inwards to go back.
void DrawFillSign(QPainter& painter, const QRect& button, bool isFilling) {
    painter.save();
    painter.setPen(QPen(Look().MutedText, 2, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
    painter.translate(button.center());
    // The corner lies at 3 with arms out to 8, or at 7 with arms back to 2. Four quarter turns
    // make the whole sign from this one corner.
    const int corner = isFilling ? 3 : 7, end = isFilling ? 8 : 2;
    for (int i = 0; i < 4; ++i) {
        painter.drawPolyline(QPolygon({{end, corner}, {corner, corner}, {corner, end}}));
        painter.rotate(90);
    }
    painter.restore();
}

} // namespace

TWindowFrame::TWindowFrame(QWidget* form, QWidget* desk)
    : QWidget(desk, Qt::SubWindow), FForm(form), FTabs{this} {
    setAutoFillBackground(true);
    // Qt no longer clears the background first, so paintEvent has to cover the area it is asked
    // for.
    setAttribute(Qt::WA_OpaquePaintEvent);
    setMinimumSize(160, 100);
    // The form becomes a child before the grip is made, which leaves the grip on top of it in the
    // corner.
    form->setParent(this);
    // A title can also stand as a tab in other frames, so all of the desk's frames are repainted,
    // not just this one.
    connect(form, &QWidget::windowTitleChanged, desk, [desk] {
        for (TWindowFrame* frame : desk->findChildren<TWindowFrame*>())
            frame->update();
    });
    FGrip = new QSizeGrip(this);
    FGrip->installEventFilter(this);
}

void TWindowFrame::SetPlace(const QRect& place) {
    // While the desk is filled, a new place is only remembered and takes effect on going back.
    if (FillsDesk())
        FUsualPlace = place;
    else
        setGeometry(place);
}

void TWindowFrame::SetFillsDesk(bool fills) {
    // Must be read before FUsualPlace changes, because Place() depends on it. Filling twice
    // therefore keeps the first remembered place.
    const QRect place = Place();
    FUsualPlace = fills ? std::optional(place) : std::nullopt;
    setGeometry(fills ? parentWidget()->rect() : place);
    FGrip->setVisible(!fills);
    update();
}

// The title

void TWindowFrame::SetTabs(const QList<TWindowFrame*>& frames) {
    // The list is never empty, which TabRectangles relies on when it divides by the number of
    // tabs.
    FTabs = frames.isEmpty() ? QList{this} : frames;
    update();
}

/// Where one line hasn't room for all titles, they get two.
bool TWindowFrame::IsCrowded() const {
    int width = 0;
    for (const TWindowFrame* tab : FTabs)
        width += WidthOnOneLine(tab->FForm->windowTitle());
    return width > CloseRectangle().left();
}

QList<QRect> TWindowFrame::TabRectangles() const {
    const bool isCrowded = IsCrowded();
    QList<int> widths;
    for (const TWindowFrame* tab : FTabs)
        widths.append((isCrowded ? WidthOnTwoLines : WidthOnOneLine)(tab->FForm->windowTitle()));
    // What is left over, or missing when negative, is spread evenly over crowded tabs. Widths of
    // 100, 120 and 140 in a room of 300 leave -60, so each tab loses 20.
    const int spare = CloseRectangle().left() - std::reduce(widths.begin(), widths.end());
    QList<QRect> tabs;
    int left = 0;
    for (const int width : widths) {
        tabs.append({left, 0, width + (isCrowded ? spare / int(widths.size()) : 0), TitleHeight});
        left += tabs.last().width();
    }
    return tabs;
}

QRect TWindowFrame::ButtonRectangle() const {
    return {width() - ButtonWidth, 0, ButtonWidth, TitleHeight};
}

QRect TWindowFrame::CloseRectangle() const {
    // Without a close box this has no width and begins where the fill button does, so its left
    // edge marks the end of the tabs' room either way.
    const int own = FIsClosable ? ButtonWidth : 0;
    return {width() - ButtonWidth - own, 0, own, TitleHeight};
}

void TWindowFrame::paintEvent(QPaintEvent* event) {
    QPainter painter(this);
    painter.fillRect(event->rect(), Look().Window);
    if (event->rect().top() < TitleHeight)
        PaintTitle(painter);
    painter.setPen(Look().Border);
    // Drawn last, so that the title's fill doesn't cover the border.
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
}

void TWindowFrame::PaintTitle(QPainter& painter) {
    const TLook& look = Look();
    painter.fillRect(0, 0, width(), TitleHeight, look.Title);
    painter.setFont(TitleFont(IsCrowded()));
    const QList<QRect> tabs = TabRectangles();
    for (int i = 0; i < tabs.size(); ++i) {
        // A frame that stands alone isn't accented. The thin line separates only neighbours that
        // are both other frames' tabs, as the accent already sets off the own one.
        const bool isOwn = FTabs[i] == this, isChosen = isOwn && tabs.size() > 1;
        if (isChosen)
            painter.fillRect(tabs[i], look.Accent);
        else if (i + 1 < tabs.size() && FTabs[i + 1] != this)
            painter.fillRect(tabs[i].right(), 10, 1, TitleHeight - 20, look.Border);
        painter.setPen(isChosen ? look.AccentText : isOwn ? look.Text : look.MutedText);
        painter.drawText(tabs[i].adjusted(4, 0, -4, 0), Qt::AlignCenter | Qt::TextWordWrap,
                         FTabs[i]->FForm->windowTitle());
    }
    DrawFillSign(painter, ButtonRectangle(), FillsDesk());
    if (FIsClosable) {
        const QPoint middle = CloseRectangle().center();
        painter.setPen(QPen(look.MutedText, 2));
        for (const QPoint arm : {QPoint(6, 6), QPoint(6, -6)})
            painter.drawLine(middle - arm, middle + arm);
    }
}

void TWindowFrame::resizeEvent(QResizeEvent*) {
    // Leaves the title free above and one pixel for the border at the other sides.
    FForm->setGeometry(rect().adjusted(1, TitleHeight, -1, -1));
    FGrip->setGeometry(width() - GripSize, height() - GripSize, GripSize, GripSize);
}

// Moving and sizing

void TWindowFrame::mousePressEvent(QMouseEvent* event) {
    raise();
    if (FIsClosable && CloseRectangle().contains(event->pos()))
        return emit CloseChosen();
    if (ButtonRectangle().contains(event->pos())) {
        // Using the fill button also counts as choosing this frame, and listeners hear of it
        // before the size changes.
        emit TabChosen(this);
        return SetFillsDesk(!FillsDesk());
    }
    const QList<QRect> tabs = TabRectangles();
    for (int i = 0; i < tabs.size(); ++i) {
        if (!tabs[i].contains(event->pos()))
            continue;
        emit TabChosen(FTabs[i]);
        // A press on another frame's tab ends here and holds nothing. One on the own tab goes on,
        // so that the frame can be dragged by it.
        if (FTabs[i] != this)
            return;
    }
    if (event->pos().y() < TitleHeight && !FillsDesk())
        FGrabbed = event->pos();
}

/// Enough of the title stays on the desk to take hold of it again.
void TWindowFrame::mouseMoveEvent(QMouseEvent* event) {
    if (!FGrabbed)
        return;
    // Positions are relative to the frame, which moves along, so the held point stays the same
    // during the whole move.
    const QPoint way = event->pos() - *FGrabbed;
    // Once set, it stays set until the release, and then small steps count too. A way of (20, 15)
    // has length 35, which is over 30 and starts the move.
    FIsMoving |= way.manhattanLength() > Slip;
    const QSize desk = parentWidget()->size();
    if (FIsMoving)
        move(std::clamp(x() + way.x(), 3 * ButtonWidth - width(), desk.width() - 2 * ButtonWidth),
             std::clamp(y() + way.y(), 0, desk.height() - TitleHeight));
}

void TWindowFrame::mouseReleaseEvent(QMouseEvent*) {
    FGrabbed.reset();
    // A press that never passed the slip limit emits nothing.
    if (std::exchange(FIsMoving, false))
        emit Moved();
}

bool TWindowFrame::eventFilter(QObject*, QEvent* gripEvent) {
    if (gripEvent->type() == QEvent::MouseButtonRelease)
        emit Sized();
    // The grip still gets the release and can finish its own work.
    return false;
}
