#include "desktop/controls/tableview/internal/summary.h"

#include "desktop/controls/base/form_controls.h"

#include <QLocale>

QString SummaryText(const TDataSet& dataSet, const TField& field, TSummaryKind kind, int first,
                    int end) {
    if (kind == TSummaryKind::None)
        return {};
    const int index = field.Index();
    const bool isNumber = IsNumberKind(field.Kind());
    int count = 0;
    double sum = 0;
    int smallest = -1; // rows
    int largest = -1;
    const auto isLess = [&](int a, int b) {
        const TRowView left = dataSet.RowAt(a);
        const TRowView right = dataSet.RowAt(b);
        return isNumber ? left.AsFloat(index) < right.AsFloat(index)
                        : left.AsDateTime(index) < right.AsDateTime(index);
    };
    for (int row = first; row < end; ++row) {
        const TRowView values = dataSet.RowAt(row);
        if (values.IsNull(index))
            continue;
        ++count;
        if (kind == TSummaryKind::Sum || kind == TSummaryKind::Average)
            sum += values.AsFloat(index);
        if (kind == TSummaryKind::Min && (smallest < 0 || isLess(row, smallest)))
            smallest = row;
        if (kind == TSummaryKind::Max && (largest < 0 || isLess(largest, row)))
            largest = row;
    }
    const bool isWhole = IsWholeNumberKind(field.Kind()) && kind == TSummaryKind::Sum;
    QLocale locale;
    locale.setNumberOptions(QLocale::OmitGroupSeparator);
    switch (kind) {
    case TSummaryKind::Count:
        return QString::number(count);
    case TSummaryKind::Sum:
        return locale.toString(sum, 'f', isWhole ? 0 : 2);
    case TSummaryKind::Average:
        return count ? locale.toString(sum / count, 'f', 2) : QString();
    default:
        const int row = std::max(smallest, largest);
        return row < 0 ? QString() : field.DisplayText(dataSet.RowAt(row));
    }
}

std::vector<TSummaryKind> SummaryKinds(const TField& field) {
    using enum TSummaryKind;
    if (IsNumberKind(field.Kind()))
        return {None, Sum, Min, Max, Count, Average};
    if (IsDateTimeKind(field.Kind()))
        return {None, Min, Max, Count};
    return {None, Count};
}

QString SummaryName(TSummaryKind kind) {
    const char* names[] = {"Fără", "Sumă", "Minim", "Maxim", "Număr", "Medie"};
    return Tradus(QString::fromUtf8(names[size_t(kind)]));
}
