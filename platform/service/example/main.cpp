// A service that counts seconds aloud, to try out how services live:
//
//     example_service      in a terminal: Ctrl+C stops it
//     example_service N    can't start when N isn't a number; else counts from N

#include "platform/base/errors.h"
#include "platform/service/service.h"

#include <QCoreApplication>

#include <cstdio>

namespace {

void Say(const QString& text) {
    printf("%s\n", qPrintable(text));
    fflush(stdout);
}

/// What a service needs while it runs.
class TCounter {
public:
    explicit TCounter(const QString& start) {
        bool isNumber = false;
        FCount = start.toInt(&isNumber);
        if (!isNumber)
            throw EConvertError(QString("\"%1\" is no number").arg(start));
        Say("set up");
    }
    ~TCounter() { Say("cleaned up"); }

    void Count() { Say(QString::number(++FCount)); }

private:
    int FCount;
};

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    return TService::Run("example", [](TService& service) {
        TCounter counter(QCoreApplication::arguments().value(1, "0"));
        service.Started();
        while (service.Wait(std::chrono::seconds(1)))
            counter.Count();
    });
}
