#pragma once

#include <QString>

#include <chrono>
#include <functional>

/// A program that runs as a service, under systemd or in a terminal. Its work is one function: it
/// sets up what the service needs, calls Started, and returns when Wait or WaitForRequest say so;
/// what it set up ends with it. To pause, it is left; to continue or restart, it is called again.
///
///     return TService::Run("TalloxSrv", [](TService& service) {
///         TWebServer server(port);
///         service.Started();
///         service.WaitForRequest();
///     });
///
/// | asked by | what |
/// |---|---|
/// | SIGTERM, Ctrl+C | stop |
/// | SIGHUP | restart, with the settings read anew; stop, when the terminal closes |
/// | SIGTSTP, SIGCONT | pause, continue (in a terminal, Ctrl+Z does as everywhere) |
class TService {
public:
    /// Answers the program's exit code: 0 after a stop, 1 when the work raised an error, whose
    /// message then stands in the journal. Needs a QCoreApplication; runs on its thread.
    static int Run(const QString& name, const std::function<void(TService&)>& work);

    /// Tells the service manager that the service is up.
    void Started();

    /// Handles events until the time is over (true) or the work has to return (false).
    bool Wait(std::chrono::milliseconds time);
    void WaitForRequest();

    /// Whether the work has to return. For long work between two waits; from any thread.
    bool Terminated() const;

    TService(const TService&) = delete;
    TService& operator=(const TService&) = delete;

private:
    explicit TService(const QString& name);
    ~TService();

    QString FName;
};
