/*
 * Turns signals into requests that running work notices at its next wait, and reports its state to
 * a service manager through a datagram socket. A handler sets bits in Requests and writes a byte
 * into WakePipe; that byte ends the event loop in HandleEventsUntilSignal, and Wait then looks at
 * the bits. RunUntilStopped calls the work again as long as Again is set without Stop. The pipe
 * has to exist before the first handler is installed, since OnSignal writes to it.
 */
#include "platform/service/service.h"

#include <QCoreApplication>
#include <QEventLoop>
#include <QSocketNotifier>
#include <QTimer>

#include <array>
#include <atomic>
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

namespace {

enum TRequest { Stop = 1, Again = 2, Pause = 4 };

// What signal handlers may touch: the requests not met yet, and a pipe that wakes the event loop.
std::atomic<int> Requests = 0;
std::array<int, 2> WakePipe;

void OnSignal(int signal) {
    // write may change errno, and the signal may have come between a failed call and the
    // interrupted code's look at errno.
    const int error = errno;
    // SIGTSTP sets 4 | 2 = 6: Again makes the work return, Pause holds back its next call. SIGCONT
    // clears Pause alone, so the Again that is left starts the work anew.
    if (signal == SIGHUP)
        Requests |= Again;
    else if (signal == SIGTSTP)
        Requests |= Pause | Again;
    else if (signal == SIGCONT)
        Requests &= ~Pause;
    else
        Requests |= Stop;
    // The pipe doesn't block: when it is full the byte is lost, but those already in it wake the
    // loop just as well.
    [[maybe_unused]] const ssize_t written = write(WakePipe[1], "", 1);
    errno = error;
}

void Handle(int signal, int flags = 0) {
    struct sigaction action = {};
    action.sa_handler = OnSignal;
    action.sa_flags = SA_RESTART | flags;
    sigaction(signal, &action, nullptr);
}

/// The usual 1024 are used up by some 150 browsers, and Qt ends a program that runs out of them.
void AllowAllFileHandles() {
    rlimit handles = {};
    if (getrlimit(RLIMIT_NOFILE, &handles) != 0)
        return;
    handles.rlim_cur = handles.rlim_max;
    setrlimit(RLIMIT_NOFILE, &handles);
}

void HandleEventsUntilSignal(QDeadlineTimer end) {
    QEventLoop loop;
    QSocketNotifier signal(WakePipe[0], QSocketNotifier::Read);
    QObject::connect(&signal, &QSocketNotifier::activated, &loop, &QEventLoop::quit);
    QTimer timer;
    QObject::connect(&timer, &QTimer::timeout, &loop, &QEventLoop::quit);
    // A timer takes at most INT_MAX milliseconds, about 24.8 days; Wait loops for the rest.
    if (!end.isForever())
        timer.start(int(std::min<qint64>(end.remainingTime(), INT_MAX)));
    loop.exec();
    std::array<char, 64> woken;
    while (read(WakePipe[0], woken.data(), woken.size()) > 0) {
    }
}

} // namespace

TService::TService() : FManager(qgetenv("NOTIFY_SOCKET")) {
    qunsetenv("NOTIFY_SOCKET"); // not for the programs that this one starts
    if (pipe2(WakePipe.data(), O_CLOEXEC | O_NONBLOCK) != 0)
        qFatal("No pipe for signals");
    AllowAllFileHandles();
    Handle(SIGTERM);
    Handle(SIGINT, SA_RESETHAND);
    if (FManager.isEmpty())
        return;
    Handle(SIGHUP);
    Handle(SIGTSTP);
    Handle(SIGCONT);
}

int TService::Run(const QString& name, const std::function<void(TService&)>& work) {
    QCoreApplication::setApplicationName(name); // what logs and database servers call it
    TService service;
    try {
        service.RunUntilStopped(work);
        return 0;
    } catch (const std::exception& error) {
        // Put on one line, because a line break in a notification would begin another assignment.
        const QByteArray message = QByteArray(error.what()).simplified();
        service.Notify("STATUS=" + message);
        // The journal takes "<3>" for the mark of an error.
        fprintf(stderr, "%s%s: %s\n", service.FManager.isEmpty() ? "" : "<3>", qPrintable(name),
                message.constData());
        return 1;
    }
}

void TService::RunUntilStopped(const std::function<void(TService&)>& work) {
    do {
        // Cleared before the work and not after it, so that a SIGHUP that arrives during the work
        // still leads to another round.
        Requests &= ~Again;
        work(*this);
        if (Requests & Pause)
            Notify("STATUS=Paused");
        else if (Requests & Again)
            Notify("RELOADING=1");
        while ((Requests & Pause) && !(Requests & Stop))
            HandleEventsUntilSignal(QDeadlineTimer::Forever);
    } while ((Requests & Again) && !(Requests & Stop));
}

void TService::Started() {
    Notify("READY=1\nSTATUS=");
}

bool TService::Wait(QDeadlineTimer end) {
    while (!Terminated() && !end.hasExpired())
        HandleEventsUntilSignal(end);
    return !Terminated();
}

bool TService::Terminated() const {
    return Requests & (Stop | Again);
}

void TService::Notify(const QByteArray& state) const {
    sockaddr_un address = {};
    address.sun_family = AF_UNIX;
    if (FManager.isEmpty() || size_t(FManager.size()) >= sizeof address.sun_path)
        return;
    std::copy(FManager.begin(), FManager.end(), address.sun_path);
    if (address.sun_path[0] == '@') // a name outside of the file system
        address.sun_path[0] = 0;
    const int handle = socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    // The length counts only the bytes of the name: in an abstract name, the zeros after it would
    // count as part of it.
    sendto(handle, state.constData(), state.size(), MSG_NOSIGNAL,
           reinterpret_cast<const sockaddr*>(&address),
           socklen_t(offsetof(sockaddr_un, sun_path) + FManager.size()));
    close(handle);
}
