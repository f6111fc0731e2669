#include "tracking/client-core/reading/unseen_refusals.h"

#include <QRegularExpression>

void TUnseenRefusals::BeginCode() {
    if (FRead.hasExpired())
        FCodes.clear();
}

QStringList TUnseenRefusals::EndCode(const QString& code, bool isRefused) {
    FRead.setRemainingTime(TimeToRead);
    FCodes.removeAll(code); // it has a new answer
    QStringList names;
    for (const QString& earlier : std::as_const(FCodes))
        names.append(Name(earlier));
    if (isRefused)
        FCodes.append(code);
    return names;
}

/// A label is found again by its whole code: many orders share the end, which is the window's
/// number and the piece. Of anything else, which may be a badge, the end has to do.
QString TUnseenRefusals::Name(const QString& code) const {
    static const QRegularExpression label("^T?\\d{12,}\\z");
    return label.match(code).hasMatch() && !FMayHoldBadge(code) ? code : "…" + code.right(4);
}
