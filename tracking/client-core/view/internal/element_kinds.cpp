/*
 * Matches a column's name against "Final", the suffix of a kind and a workstation's number,
 * ignoring letter case.
 */
#include "tracking/client-core/view/internal/element_kinds.h"

#include "tracking/schema/tables.h"

TCampFinal CampFinal(const QString& fieldName) {
    constexpr char beginning[] = "Final";
    if (!fieldName.startsWith(beginning, Qt::CaseInsensitive))
        return {};
    const QString rest = fieldName.mid(int(sizeof beginning) - 1);
    for (const TFelElement& kind : FeluriElemente) {
        const QString suffix = kind.Sufix;
        // Anything but a number gives 0 and fails the range check.
        const int post = rest.mid(suffix.size()).toInt();
        if (rest.startsWith(suffix, Qt::CaseInsensitive) && post >= 1 && post <= NrMaximPosturi)
            return {&kind, post};
    }
    return {};
}
