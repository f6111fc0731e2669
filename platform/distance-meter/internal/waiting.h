#pragma once

#include <QDeadlineTimer>
#include <QEventLoop>
#include <QTimer>

#include <functional>

/// Handles this thread's events until the condition holds or the time is over. Bluetooth sockets
/// have no waiting functions of their own.
inline void HandleEventsUntil(const std::function<bool()>& condition, int milliseconds) {
    const QDeadlineTimer deadline(milliseconds);
    QEventLoop loop;
    QTimer tick;
    tick.start(10);
    while (!condition() && !deadline.hasExpired())
        loop.processEvents(QEventLoop::WaitForMoreEvents);
}
