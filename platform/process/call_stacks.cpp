#include "platform/process/call_stacks.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QMutex>

#include <array>
#include <atomic>
#include <backtrace.h>
#include <csignal>
#include <ctime>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <semaphore.h>
#include <sys/syscall.h>
#include <typeinfo>
#include <unistd.h>

namespace {

struct TStack {
    std::array<void*, 64> Frames;
    int Count = 0;

    void Take() { Count = backtrace(Frames.data(), int(Frames.size())); }
};

struct TRaised {
    TStack Stack;
    const std::type_info* Type = nullptr;
};
thread_local TRaised LastRaised;

QString Demangled(const char* name) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> text(
        abi::__cxa_demangle(name, nullptr, nullptr, &status), free);
    return status == 0 ? text.get() : name;
}

/// Adds a line for a function at an address: several when some were built into others.
int Describe(void* text, uintptr_t, const char* file, int line, const char* function) {
    if (function)
        *static_cast<QString*>(text) += QString("    %1 (%2:%3)\n")
                                            .arg(Demangled(function), QString::fromLocal8Bit(file))
                                            .arg(line);
    return 0;
}

/// Without debug information, what the program's own tables tell.
QString DescribedByOffset(void* address) {
    Dl_info place = {};
    if (dladdr(address, &place) == 0)
        return {};
    const QString module = QFileInfo(QFile::decodeName(place.dli_fname)).fileName();
    return QString("    %1 (%2+0x%3)\n")
        .arg(place.dli_sname ? Demangled(place.dli_sname) : "?", module)
        .arg(quintptr(address) - quintptr(place.dli_fbase), 0, 16);
}

QString Described(const TStack& stack) {
    const auto ignoreError = [](void*, const char*, int) {};
    static backtrace_state* const state = backtrace_create_state(nullptr, 1, ignoreError, nullptr);
    QString text;
    for (int i = 0; i < stack.Count; ++i) {
        const uintptr_t call = uintptr_t(stack.Frames[i]) - 1; // a frame tells where it returns to
        QString lines;
        backtrace_pcinfo(state, call, Describe, ignoreError, &lines);
        text += lines.isEmpty() ? DescribedByOffset(stack.Frames[i]) : lines;
    }
    return text;
}

// A thread tells its stack from within a signal handler: the request lies in Wanted, and whoever
// takes it out (the thread, or the asker who waits no longer) has it for himself.

struct TRequest {
    pid_t Thread = 0;
    TStack Stack;
};
TRequest Request;
std::atomic<TRequest*> Wanted = nullptr;
sem_t Answered;

void AnswerRequest(int) {
    const int error = errno;
    TRequest* request = Wanted;
    if (request && request->Thread == pid_t(syscall(SYS_gettid)) &&
        Wanted.compare_exchange_strong(request, nullptr)) {
        request->Stack.Take();
        sem_post(&Answered);
    }
    errno = error;
}

bool IsAnsweredSoon() {
    timespec end = {};
    clock_gettime(CLOCK_REALTIME, &end);
    end.tv_nsec += 200'000'000;
    end.tv_sec += end.tv_nsec / 1'000'000'000;
    end.tv_nsec %= 1'000'000'000;
    return TEMP_FAILURE_RETRY(sem_timedwait(&Answered, &end)) == 0;
}

/// False for a thread that blocks the signal, or has ended.
bool Listens(pid_t thread, int signal) {
    QFile status(QString("/proc/self/task/%1/status").arg(thread));
    const QString lines = status.open(QIODevice::ReadOnly) ? status.readAll() : QByteArray();
    const QString blocked = lines.section("SigBlk:", 1).section('\n', 0, 0).trimmed();
    return !blocked.isEmpty() && !(blocked.toULongLong(nullptr, 16) >> (signal - 1) & 1);
}

/// On a busy machine, where reports are wanted most, a thread may get its turn late.
QString StackOf(pid_t thread, int signal, const QDeadlineTimer& patience) {
    Request = {thread, {}};
    Wanted = &Request;
    syscall(SYS_tgkill, getpid(), thread, signal);
    while (!IsAnsweredSoon()) {
        if ((patience.hasExpired() || !Listens(thread, signal)) && Wanted.exchange(nullptr))
            return "    no answer\n";
    }
    return Described(Request.Stack);
}

} // namespace

/// Stands before the C++ library's routine of this name, in every program that links this folder:
/// notes where an error is raised, then lets the library raise it. Costs a microsecond or two.
extern "C" [[noreturn]] void __cxa_throw(void* error, void* type, void (*destroy)(void*)) {
    using TThrow = void (*)(void*, void*, void (*)(void*));
    static const auto original = reinterpret_cast<TThrow>(dlsym(RTLD_NEXT, "__cxa_throw"));
    LastRaised.Stack.Take();
    LastRaised.Type = static_cast<const std::type_info*>(type);
    original(error, type, destroy);
    abort();
}

QString CallStacks() {
    static QMutex mutex;
    const QMutexLocker lock(&mutex);

    QString text;
    if (LastRaised.Type)
        text += "Last error of this thread: " + Demangled(LastRaised.Type->name()) + '\n' +
                Described(LastRaised.Stack);

    TStack().Take(); // loads what the handler needs, which it couldn't do itself
    sem_init(&Answered, 0, 0);
    const int signal = SIGRTMAX - 1;
    struct sigaction handler = {};
    handler.sa_handler = AnswerRequest;
    handler.sa_flags = SA_RESTART | SA_NODEFER; // who is answering still listens
    sigaction(signal, &handler, nullptr);
    const QDeadlineTimer patience(10'000); // for all of them
    for (const QString& thread :
         QDir("/proc/self/task").entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        QFile name("/proc/self/task/" + thread + "/comm");
        name.open(QIODevice::ReadOnly);
        text += "Thread " + thread + ' ' + name.readAll();
        text += StackOf(thread.toInt(), signal, patience);
    }
    return text;
}
