#include "tracking/client-core/reading/unseen_refusals.h"

#include "tracking/client-core/reading/data_module.h"

void TUnseenRefusals::BeginCode() {
    if (FRead.hasExpired())
        FScans.clear();
}

void TUnseenRefusals::AddWndCode(const QString& code) {
    if (!code.isEmpty())
        FScans.append({FElement, code, true});
}

QStringList TUnseenRefusals::EndCode(const QString& code, bool isAboutElement, bool isRefused) {
    FRead.setRemainingTime(TimeToRead);
    // A badge leaves the element to the next worker. Its prefix may stand in labels, too.
    if (!isAboutElement && (IsLabel(code) || !FMayHoldBadge(code)))
        FElement = code;
    const TScan scan{isAboutElement ? FElement : QString(), code};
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
    constexpr int longest = 20; // the tables hold no longer ones, and rubbish would fill the screen
    const auto name = [&](const QString& code) {
        const bool isKnown = (IsLabel(code) || IsElementKeyword(code)) && !FMayHoldBadge(code);
        const bool isShown = scan.IsWndCode && code == scan.Code;
        return (isKnown || isShown) && code.size() <= longest ? code : "…" + code.right(4);
    };
    return scan.Element.isEmpty() ? name(scan.Code) : name(scan.Element) + ' ' + name(scan.Code);
}
