/*
 * Puts a zoom slider and buttons above a page view and keeps them in step with it. A change of the
 * slider goes to the page and out as ZoomChanged; the page's Scrolled signal comes back to enable
 * or disable the four buttons. Until a zoom is given or chosen, FHasZoom is false and the page is
 * fitted again at each load and resize. The slider's range limits the zoom in both cases.
 */
#include "desktop/controls/preview/preview.h"

#include "desktop/controls/base/look.h"
#include "desktop/controls/preview/page_view.h"

#include <QSlider>
#include <QToolButton>
#include <QVBoxLayout>

namespace {

// The slider cuts values to this range, so a fit that would need 30 gives 50 and the page has to
// be scrolled.
constexpr int SmallestZoom = 50, LargestZoom = 150; // percent

} // namespace

TFormPreviewImg::TFormPreviewImg(int zoom)
    : FPage(new TPageView), TrackBar1(new QSlider), FHasZoom(zoom > 0) {
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(2);
    auto* bar = new QHBoxLayout;
    bar->setSpacing(2);
    layout->addLayout(bar);
    layout->addWidget(FPage, 1);

    TrackBar1->setOrientation(Qt::Horizontal);
    TrackBar1->setRange(SmallestZoom, LargestZoom);
    TrackBar1->setValue(FHasZoom ? zoom : 100);
    // Takes the value back from the slider, which may have cut it: a zoom of 400 arrives as 150.
    // The slider isn't connected yet, so this neither emits ZoomChanged nor counts as a choice.
    FPage->SetZoom(TrackBar1->value());
    TrackBar1->setPageStep(10);
    TrackBar1->setToolTip("Zoom");
    TrackBar1->setFocusPolicy(Qt::NoFocus);
    TrackBar1->setMinimumWidth(60);
    const auto add = [&](const char* text, const char* toolTip, auto action) {
        auto* button = new QToolButton;
        button->setText(text);
        button->setToolTip(toolTip);
        QFont sign = button->font();
        // The signs grow with the buttons: a height of 22 gives 12 pixels.
        sign.setPixelSize(Look().ControlHeight * 6 / 11);
        button->setFont(sign);
        button->setFocusPolicy(Qt::NoFocus);
        button->setFixedSize(Look().ControlHeight, Look().ControlHeight);
        connect(button, &QToolButton::clicked, this, action);
        bar->addWidget(button);
        return button;
    };
    bar->addWidget(TrackBar1, 1);
    // Goes through the slider, so a fit that changes its value counts as a chosen zoom and is
    // announced like one.
    add("↔", "Zoom pe lățime", [this] { TrackBar1->setValue(FPage->ZoomToFit(false)); });
    add("↕", "Zoom pe pagină", [this] { TrackBar1->setValue(FPage->ZoomToFit(true)); });
    FFirst = add("⤒", "Prima pagină", [this] { FPage->First(); });
    FPrior = add("↑", "Pagina anterioară", [this] { FPage->Prior(); });
    FNext = add("↓", "Pagina următoare", [this] { FPage->Next(); });
    FLast = add("⤓", "Ultima pagină", [this] { FPage->Last(); });

    connect(TrackBar1, &QSlider::valueChanged, this, [this](int percent) {
        // From here on FitUnlessZoomed leaves the zoom alone, whatever page is loaded.
        FHasZoom = true;
        FPage->SetZoom(percent);
        emit ZoomChanged(percent);
    });
    connect(FPage, &TPageView::Scrolled, this, &TFormPreviewImg::ShowWhereItIs);
    // Nothing has been scrolled yet, so the buttons get their first state here.
    ShowWhereItIs();
}

void TFormPreviewImg::ShowWhereItIs() {
    FFirst->setEnabled(FPage->CanGoBack());
    FPrior->setEnabled(FPage->CanGoBack());
    FNext->setEnabled(FPage->CanGoOn());
    FLast->setEnabled(FPage->CanGoOn());
}

void TFormPreviewImg::LoadImage(const QByteArray& stream) {
    FPage->ShowPage(stream);
    FitUnlessZoomed();
}

void TFormPreviewImg::resizeEvent(QResizeEvent*) {
    FitUnlessZoomed();
}

void TFormPreviewImg::FitUnlessZoomed() {
    if (FHasZoom || FPage->IsEmpty())
        return;
    // Blocked, or the automatic fit would set FHasZoom and be the last one. The page then doesn't
    // hear of the value either and is told directly.
    const QSignalBlocker blocker(TrackBar1);
    // Pages are made smaller to fit but not larger: 72 stays 72, 130 becomes 100.
    TrackBar1->setValue(std::min(FPage->ZoomToFit(false), 100));
    FPage->SetZoom(TrackBar1->value());
}

void TFormPreviewImg::PgUp() {
    FPage->Prior();
}

void TFormPreviewImg::PgDown() {
    FPage->Next();
}
