#include "apps/workstation/desk/desk.h"

#include "apps/workstation/documents/document_window.h"
#include "apps/workstation/documents/picture_windows.h"
#include "apps/workstation/tracking/tracking_window.h"
#include "apps/workstation/windows/tables/table_windows.h"
#include "apps/workstation/windows/texts/questions_window.h"
#include "apps/workstation/windows/texts/text_windows.h"

#include <QCloseEvent>
#include <QGuiApplication>
#include <QMdiSubWindow>
#include <QStyle>

namespace {

constexpr int AfterCode = 200; ///< ms that windows wait for the rest of a code
constexpr int QuietTime = 400; ///< ms without a code, before slow windows are shown anew

/// Settings tell which windows there are: nobody closes or loses one in passing.
class TFrame : public QMdiSubWindow {
protected:
    void closeEvent(QCloseEvent* event) override { event->ignore(); }
};

/// Where windows stand that nobody has moved, in hundredths of the desk. Those that share a place
/// lie there like a hand of cards: the title of each is in sight, and a click brings it to the
/// front.
constexpr QRect Left(0, 0, 45, 56), LowerLeft(0, 56, 20, 44), Middle(20, 56, 25, 44),
    Upper(45, 0, 27, 36), UpperRight(72, 0, 28, 36), Right(45, 36, 55, 64);
constexpr QRect DefaultPlaces[DeskWindowCount] = {
    Upper,      // Imagine1
    UpperRight, // Imagine2
    Left,       // Document
    Middle,     // Tabel
    Middle,     // Tabel3Acc
    Middle,     // TabelBuffer
    LowerLeft,  // Text
    LowerLeft,  // ModifText20
    Middle,     // FerRamase
    Right,      // Urmarire
    Right,      // Centralizator
    Middle,     // ContorCitiri
    LowerLeft,  // WndCode
    Right,      // Formular
};
constexpr int Jitter = 12; ///< pixels that a click may move a window by

bool IsSlow(TDeskWindow window) {
    return window == TDeskWindow::Urmarire || window == TDeskWindow::Centralizator;
}

bool IsSeen(const QWidget& form) {
    return form.isVisible() && !form.visibleRegion().isEmpty();
}

} // namespace

TWorkDesk::TWorkDesk(TDataModuleTarkonClient& data, TWorkstationSettings& settings, int roomBelow)
    : FData(data), FSettings(settings), FRoomBelow(roomBelow) {
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setOption(DontMaximizeSubWindowOnActivation);
    FNext.setSingleShot(true);
    connect(&FNext, &QTimer::timeout, this, &TWorkDesk::RefreshNext);
    FArrange.setSingleShot(true);
    connect(&FArrange, &QTimer::timeout, this, &TWorkDesk::BringActiveToFront);
    connect(this, &QMdiArea::subWindowActivated, this, [this] {
        FArrange.start(0);
        GoOn();
    });
    FSinceCode.start();
}

TWorkDesk::~TWorkDesk() = default;

// Windows

TWorkWindow* TWorkDesk::NewForm(TDeskWindow window) {
    switch (window) {
    case TDeskWindow::Imagine1:
        return new TFormImagine1(FData, FSettings);
    case TDeskWindow::Imagine2:
        return new TFormImagine2(FData, FSettings);
    case TDeskWindow::Document:
        return new TFormDocument(FData, FSettings);
    case TDeskWindow::Tabel:
        return new TFormTabel(FData, FSettings);
    case TDeskWindow::Tabel3Acc:
        return new TFormTabel3Acc(FData, FSettings);
    case TDeskWindow::TabelBuffer:
        return new TFormTabelBuffer(FData, FSettings);
    case TDeskWindow::Text:
        return new TFormText(FData, FSettings);
    case TDeskWindow::ModifText20:
        return new TFormModifText20(FData, FSettings);
    case TDeskWindow::FerRamase:
        return new TFormTabFerRamase(FData, FSettings);
    case TDeskWindow::Urmarire:
        return new TFormUrmarire(FData, FSettings);
    case TDeskWindow::Centralizator:
        return new TFormCentralizator(FData, FSettings);
    case TDeskWindow::ContorCitiri:
        return new TFormTabelContorCitiri(FData, FSettings);
    case TDeskWindow::WndCode:
        return new TFormWndCode(FData, FSettings);
    case TDeskWindow::Formular:
        return new TFormFormular(FData, FSettings);
    }
    return nullptr;
}

/// Lays out the windows that share a place and that nobody has moved, the last one in front.
void TWorkDesk::Arrange(const QRect& part) {
    std::vector<TState*> windows;
    for (size_t i = 0; i < FWindows.size(); ++i) {
        TState& state = FWindows[i];
        if (!state.Form || DefaultPlaces[i] != part || !state.IsInPlace)
            continue;
        const QWidget& frame = *state.Form->parentWidget();
        const bool isMoved = !state.Place.isNull() &&
                             (frame.size() != state.Place.size() ||
                              (frame.pos() - state.Place.topLeft()).manhattanLength() > Jitter);
        if (!isMoved)
            windows.push_back(&state);
    }
    std::sort(windows.begin(), windows.end(),
              [](const TState* a, const TState* b) { return a->Order < b->Order; });
    const int title = style()->pixelMetric(QStyle::PM_TitleBarHeight) +
                      style()->pixelMetric(QStyle::PM_MdiSubWindowFrameWidth);
    const auto x = [this](int hundredths) { return hundredths * FRoom.width() / 100; };
    const auto y = [this](int hundredths) { return hundredths * FRoom.height() / 100; };
    int top = y(part.top());
    for (TState* state : windows) {
        state->Place =
            QRect(QPoint(x(part.left()), top),
                  QPoint(x(part.left() + part.width()) - 1, y(part.top() + part.height()) - 1));
        state->Form->parentWidget()->setGeometry(state->Place);
        top += title;
    }
}

void TWorkDesk::BringToFront(TDeskWindow window) {
    setActiveSubWindow(static_cast<QMdiSubWindow*>(Find<QWidget>(window)->parentWidget()));
}

void TWorkDesk::BringActiveToFront() {
    if (QGuiApplication::mouseButtons()) // it may be about to be moved
        return FArrange.start(50);
    for (size_t i = 0; i < FWindows.size(); ++i) {
        TState& state = FWindows[i];
        if (!state.Form || state.Form->parentWidget() != activeSubWindow() ||
            state.Form->parentWidget()->isMaximized() || state.Order == FLastOrder)
            continue;
        state.Order = ++FLastOrder;
        Arrange(DefaultPlaces[i]);
    }
}

void TWorkDesk::OpenWindow(TDeskWindow window) {
    if (IsOpen(window))
        return;
    TState& state = FWindows[size_t(window)];
    const TDeskWindowInfo& info = DeskWindows[size_t(window)];
    state.Form = NewForm(window);
    state.Form->setObjectName(info.Component);
    state.Form->setWindowTitle(info.Title);
    state.Form->setMinimumSize(120, 60); // as small as its place
    auto* frame = new TFrame;
    frame->setWidget(state.Form);
    addSubWindow(frame,
                 Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowMaximizeButtonHint);
    if (FRoom.isEmpty())
        FRoom = size() - QSize(0, FRoomBelow);
    state.Order = ++FLastOrder;
    const QRect& stored = FSettings.Places[size_t(window)];
    state.IsInPlace = stored.isNull() || !rect().intersects(stored);
    if (state.IsInPlace) {
        Arrange(DefaultPlaces[size_t(window)]);
    } else {
        state.Place = stored;
        frame->setGeometry(stored);
    }
    emit WindowOpened(state.Form);
    frame->show();
    Changed({window});
}

void TWorkDesk::CloseWindow(TDeskWindow window) {
    TState& state = FWindows[size_t(window)];
    if (!state.Form)
        return;
    SavePlace(window);
    Try([&] { state.Form->SaveLayout(); });
    delete state.Form->parentWidget();
    state = {};
    Arrange(DefaultPlaces[size_t(window)]);
}

/// A place that nobody has changed isn't stored.
void TWorkDesk::SavePlace(TDeskWindow window) {
    const TState& state = FWindows[size_t(window)];
    const QWidget& frame = *state.Form->parentWidget();
    if (frame.geometry() != state.Place)
        FSettings.Places[size_t(window)] = frame.geometry();
}

void TWorkDesk::SaveLayouts() {
    for (size_t i = 0; i < FWindows.size(); ++i) {
        if (!FWindows[i].Form)
            continue;
        SavePlace(TDeskWindow(i));
        Try([&] { FWindows[i].Form->SaveLayout(); });
    }
}

void TWorkDesk::ClearWindows() {
    for (TState& state : FWindows) {
        if (!state.Form)
            continue;
        state.HasChanged = false;
        Try([&] { state.Form->Clear(); });
    }
}

/// Files of layouts that can't be written keep nobody from working.
void TWorkDesk::Try(const std::function<void()>& action) {
    try {
        action();
    } catch (const Exception& error) {
        emit Failed(error.Message());
    }
}

// Showing what has changed

void TWorkDesk::Changed(std::initializer_list<TDeskWindow> windows) {
    for (const TDeskWindow window : windows)
        FWindows[size_t(window)].HasChanged = true;
    GoOn();
}

void TWorkDesk::ShowsAlready(TDeskWindow window) {
    FWindows[size_t(window)].HasChanged = false;
}

void TWorkDesk::Pause() {
    FSinceCode.start();
    if (FNext.isActive())
        FNext.start(AfterCode);
}

void TWorkDesk::GoOn() {
    FNext.start(0);
}

TWorkDesk::TState* TWorkDesk::NextChanged(bool slow) {
    for (size_t i = 0; i < FWindows.size(); ++i) {
        TState& state = FWindows[i];
        if (state.Form && state.HasChanged && IsSlow(TDeskWindow(i)) == slow && IsSeen(*state.Form))
            return &state;
    }
    return nullptr;
}

void TWorkDesk::RefreshNext() {
    TState* next = NextChanged(false);
    if (!next) {
        next = NextChanged(true);
        if (!next)
            return;
        if (const qint64 quiet = FSinceCode.elapsed(); quiet < QuietTime)
            return FNext.start(int(QuietTime - quiet));
    }
    next->HasChanged = false;
    try {
        next->Form->Refresh();
    } catch (const Exception& error) {
        Try([&] { next->Form->Clear(); }); // it may show another element
        if (!FData.OVConn().Connected())
            ClearWindows(); // each of them would wait for the server
        emit Failed(error.Message());
    }
    FNext.start(0);
}
