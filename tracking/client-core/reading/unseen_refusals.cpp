#include "tracking/client-core/reading/unseen_refusals.h"

void TUnseenRefusals::BeginCode() {
    if (FRead.hasExpired())
        FCodes.clear();
}

QStringList TUnseenRefusals::EndCode(const QString& code, bool isRefused) {
    FRead.setRemainingTime(TimeToRead);
    FCodes.removeAll(code); // it has a new answer
    // Their ends are enough to find the labels again, and one of them may be a badge.
    QStringList ends;
    for (const QString& earlier : std::as_const(FCodes))
        ends.append("…" + earlier.right(4));
    if (isRefused)
        FCodes.append(code);
    return ends;
}
