#pragma once

#include <QDeadlineTimer>
#include <QString>

#include <functional>

/// A program that runs as a service: under systemd (`Type=notify`), or in a terminal. Its work is
/// one function, which sets up what the service needs, calls Started, and returns once Wait is
/// false. To pause, the work is left; to continue or restart, it is called again.
///
///     return TService::Run("TalloxSrv", [](TService& service) {
///         TWebServer server(ReadPort());
///         service.Started();
///         service.Wait();
///     });
///
/// Stop: SIGTERM or Ctrl+C (Ctrl+C again ends the program at once). Restart: SIGHUP. Pause and
/// continue: SIGTSTP and SIGCONT. The last three only under systemd; elsewhere they act as usual.
class TService {
public:
    /// Answers the exit code: 0 after a stop, 1 after an error, whose message then stands in the
    /// journal. For the thread of the QCoreApplication.
    static int Run(const QString& name, const std::function<void(TService&)>& work);

    void Started(); ///< tells the service manager that the service is up

    /// Handles events until the time is over; false as soon as the work has to return.
    bool Wait(QDeadlineTimer end = QDeadlineTimer::Forever);

    /// Whether the work has to return: for long work between two waits, in any thread.
    bool Terminated() const;

    TService(const TService&) = delete;
    TService& operator=(const TService&) = delete;

private:
    TService();

    void RunUntilStopped(const std::function<void(TService&)>& work);
    void Notify(const QByteArray& state) const;

    QByteArray FManager; ///< the service manager's socket; empty without one
};
