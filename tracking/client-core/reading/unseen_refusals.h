#pragma once

#include <QDeadlineTimer>
#include <QStringList>

#include <functional>

/// Codes that weren't registered, and whose answer the next one has covered before anybody could
/// read it. Answers go on naming them until one has stayed long enough.
class TUnseenRefusals {
public:
    explicit TUnseenRefusals(std::function<bool(const QString& code)> mayHoldBadge)
        : FMayHoldBadge(std::move(mayHoldBadge)) {}

    void BeginCode(); ///< the last answer goes from the screen
    /// A window's code that nobody has saved, if there is one. It was shown, so it is no secret.
    void AddWndCode(const QString& code);
    /// The answer to the code is on the screen. Returns what is to be told of the codes before it.
    QStringList EndCode(const QString& code, bool isAboutElement, bool isRefused);

    /// In milliseconds. Tests change it, so that it doesn't matter how fast their machine is.
    static inline int TimeToRead = 1000;

private:
    struct TScan {
        QString Element; ///< that the code was about
        QString Code;
        bool IsWndCode = false;
        bool operator==(const TScan& other) const {
            return Element == other.Element && Code == other.Code;
        }
    };
    QString Name(const TScan& scan) const;

    const std::function<bool(const QString& code)> FMayHoldBadge;
    QString FElement;
    QList<TScan> FScans;
    QDeadlineTimer FRead;
};
