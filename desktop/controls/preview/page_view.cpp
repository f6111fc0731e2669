/*
 * Shows one picture as a page that can be zoomed, scrolled and dragged. ShowPage keeps the stream
 * and the loaded picture, Prepare makes a copy in the size needed for the zoom and the screen,
 * LayOut sets the scroll bars, and painting draws the result at their values. The bars hold the
 * only record of the position; steps, wheel and dragging just set them. Scrolled is emitted when
 * they move or their ranges are set anew, so that a listener can ask CanGoBack and CanGoOn again.
 */
#include "desktop/controls/preview/page_view.h"

#include "desktop/controls/base/look.h"

#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>

namespace {

constexpr int WheelStep = 30;
constexpr int Overlap = 23; ///< of two steps through a page

} // namespace

TPageView::TPageView(QWidget* parent) : QAbstractScrollArea(parent) {
    viewport()->setCursor(Qt::SizeAllCursor);
    setFocusPolicy(Qt::ClickFocus);
}

void TPageView::ShowPage(const QByteArray& stream) {
    // Kept beside the picture because Prepare draws an EMF again from its stream at each new size.
    FStream = stream;
    FPicture = {};
    LayOut(); // nothing of the page before stays when this one can't be read
    FPicture = LoadBitmapFromStream(stream);
    Prepare();
    horizontalScrollBar()->setValue(0);
    First();
}

void TPageView::SetZoom(int percent) {
    if (std::exchange(FZoom, percent) != percent)
        Prepare();
}

int TPageView::ZoomToFit(bool wholePage) const {
    // Without a picture its width is 0 and would be divided by.
    if (IsEmpty())
        return FZoom;
    // Room for the vertical bar is always taken off, shown or not, so the answer doesn't change
    // when the bar appears. The division rounds down to keep the page inside: 583 of room for 800
    // pixels gives 72, a page 576 wide.
    const QSize room = maximumViewportSize() - QSize(verticalScrollBar()->sizeHint().width(), 0);
    const int width = 100 * room.width() / FPicture.Image.width();
    return wholePage
               ? std::min(width, 100 * maximumViewportSize().height() / FPicture.Image.height())
               : width;
}

QSize TPageView::PageSize() const {
    const QSizeF size = QSizeF(FPicture.Image.size()) * FZoom / 100;
    return size.toSize();
}

// FShown stays null when the picture can be painted as it is. A bitmap 1000 wide at zoom 50 needs
// 750 pixels at a ratio of 1.5 and is scaled down; at a ratio of 2 it needs all 1000 and isn't.
void TPageView::Prepare() {
    FShown = {};
    const QSize pixels = (QSizeF(PageSize()) * FPixelRatio).toSize();
    if (FPicture.Type == itEMF && pixels != FPicture.Image.size()) {
        FShown = QImage(pixels, QImage::Format_RGB32);
        FShown.fill(Qt::white);
        QPainter painter(&FShown);
        DeseneazaImagineDinStream(FStream, painter, FShown.rect(), false);
    } else if (pixels.width() < FPicture.Image.width()) {
        FShown = FPicture.Image.scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    }
    LayOut();
}

// A page 1200 high in a view of 500 gives a range of 0 to 700; one that fits gives 0 to 0.
// Scrolled is emitted even if no value moved, since a new range alone can change what CanGoOn
// answers.
void TPageView::LayOut() {
    const QSize hidden = PageSize() - viewport()->size();
    horizontalScrollBar()->setPageStep(viewport()->width());
    horizontalScrollBar()->setRange(0, std::max(hidden.width(), 0));
    verticalScrollBar()->setPageStep(viewport()->height());
    verticalScrollBar()->setRange(0, std::max(hidden.height(), 0));
    viewport()->update();
    emit Scrolled();
}

// Going through a page

void TPageView::First() {
    verticalScrollBar()->setValue(0);
}

void TPageView::Prior() {
    QScrollBar& bar = *verticalScrollBar();
    bar.setValue(bar.value() - bar.pageStep() + Overlap);
}

// In a view of 500 a step is 477. The bar keeps values in its range, so from 477 the next step
// ends at 700 on a page of 1200.
void TPageView::Next() {
    QScrollBar& bar = *verticalScrollBar();
    bar.setValue(bar.value() + bar.pageStep() - Overlap);
}

void TPageView::Last() {
    verticalScrollBar()->setValue(verticalScrollBar()->maximum());
}

bool TPageView::CanGoBack() const {
    return verticalScrollBar()->value() > 0;
}

bool TPageView::CanGoOn() const {
    return verticalScrollBar()->value() < verticalScrollBar()->maximum();
}

// The view

void TPageView::paintEvent(QPaintEvent*) {
    const double ratio = devicePixelRatioF();
    if (std::exchange(FPixelRatio, ratio) != ratio)
        Prepare(); // for the screen that it is on now
    QPainter painter(viewport());
    painter.fillRect(viewport()->rect(), Look().Window);
    if (IsEmpty())
        return;
    QRect page(QPoint(-horizontalScrollBar()->value(), -verticalScrollBar()->value()), PageSize());
    // Only a page narrower than the view is centred, and only across; a short one stays at the
    // top.
    if (page.width() < viewport()->width())
        page.moveLeft((viewport()->width() - page.width()) / 2);
    painter.fillRect(page, Qt::white);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    // In the screen's own pixels: between two of them a picture is blurred.
    painter.scale(1 / ratio, 1 / ratio);
    painter.drawImage(
        QRect((QPointF(page.topLeft()) * ratio).toPoint(), (QSizeF(page.size()) * ratio).toSize()),
        FShown.isNull() ? FPicture.Image : FShown);
}

// The prepared picture depends on zoom and screen, not on the view's size, so only the bars are
// set again.
void TPageView::resizeEvent(QResizeEvent*) {
    LayOut();
}

void TPageView::scrollContentsBy(int, int) {
    viewport()->update();
    emit Scrolled();
}

void TPageView::wheelEvent(QWheelEvent* event) {
    const int delta = event->angleDelta().y();
    QScrollBar& bar = *verticalScrollBar();
    // A fixed step for each event, however large its delta; a purely sideways one moves nothing.
    bar.setValue(bar.value() - (delta > 0 ? WheelStep : delta < 0 ? -WheelStep : 0));
    event->accept();
}

void TPageView::mousePressEvent(QMouseEvent* event) {
    // Remembered in the page's coordinates, so the same point stays under the mouse. Grabbed at
    // 200 with the bar at 100, it is 300; with the mouse at 150 the bar goes to 150.
    FGrabbed = event->pos() + QPoint(horizontalScrollBar()->value(), verticalScrollBar()->value());
}

void TPageView::mouseMoveEvent(QMouseEvent* event) {
    const QPoint place = FGrabbed - event->pos();
    horizontalScrollBar()->setValue(place.x());
    verticalScrollBar()->setValue(place.y());
}
