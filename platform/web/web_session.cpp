/*
 * Names the themes and runs a session's timers on QTimer, with ticks going through the session's
 * Guard.
 */
#include "platform/web/web_session.h"

#include <QTimer>

QStringList TWebSession::Themes() {
    return {"crisp", "graphite", "midnight", "neptune"};
}

struct TWebTimer::TTimer {
    QTimer Timer;
};

TWebTimer::TWebTimer(TWebSession& session, int milliseconds, std::function<void()> tick)
    : FTimer(std::make_unique<TTimer>()) {
    FTimer->Timer.setInterval(milliseconds);
    // The session is held by reference, so it must outlive the timer.
    FTimer->Timer.callOnTimeout([&session, tick = std::move(tick)] { session.Guard(tick); });
}

TWebTimer::~TWebTimer() = default;

void TWebTimer::Start() {
    FTimer->Timer.start();
}

void TWebTimer::Stop() {
    FTimer->Timer.stop();
}

bool TWebTimer::Active() const {
    return FTimer->Timer.isActive();
}
