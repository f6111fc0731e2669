#include "tracking/client-core/reading/unseen_refusals.h"

#include "tracking/client-core/reading/data_module.h"

#include <QRegularExpression>

void TUnseenRefusals::BeginCode() {
    if (FRead.hasExpired())
        FScans.clear();
}

QStringList TUnseenRefusals::EndCode(const QString& code, bool isRefused) {
    FRead.setRemainingTime(TimeToRead);
    const bool isKeyword = IsElementKeyword(code);
    if (!isKeyword && !FMayHoldBadge(code)) // another worker goes on with the same element
        FElement = code;
    const TScan scan{isKeyword ? FElement : QString(), code};
    FScans.removeAll(scan); // it has a new answer
    QStringList names;
    for (const TScan& earlier : std::as_const(FScans))
        names.append(Name(earlier));
    if (isRefused)
        FScans.append(scan);
    return names;
}

/// A label is found again by its whole code: many orders share the end, which is the window's
/// number and the piece. Of anything else but keywords, which may be a badge, the end has to do.
QString TUnseenRefusals::Name(const TScan& scan) const {
    static const QRegularExpression label("^T?\\d{12,}\\z");
    constexpr int longest = 20; // the tables hold no longer ones, and rubbish would fill the screen
    const auto name = [&](const QString& code) {
        const bool isKnown = label.match(code).hasMatch() || IsElementKeyword(code);
        return isKnown && code.size() <= longest && !FMayHoldBadge(code) ? code
                                                                         : "…" + code.right(4);
    };
    return scan.Element.isEmpty() ? name(scan.Code) : name(scan.Element) + ' ' + name(scan.Code);
}
