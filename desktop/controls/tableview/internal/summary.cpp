/*
 * Computes a summary over a range of rows and writes it as text. Both public functions go through
 * Summarise, which passes the rows once and skips nulls. SummaryText then either lets the field
 * display the row that holds the extreme, or puts the number through Formatted.
 */
#include "desktop/controls/tableview/internal/summary.h"

#include "desktop/controls/base/form_controls.h"

#include <QLocale>
#include <QRegularExpression>

namespace {

/// Dates count by their milliseconds.
double NumberAt(const TDataSet& dataSet, const TField& field, int row) {
    const TRowView values = dataSet.RowAt(row);
    return IsNumberKind(field.Kind()) ? values.AsFloat(field.Index())
           : IsDateTimeKind(field.Kind())
               ? double(values.AsDateTime(field.Index()).toMSecsSinceEpoch())
               : 0;
}

struct TSummary {
    std::optional<double> Value;
    int Row = -1; ///< of the smallest or largest value
};

TSummary Summarise(const TDataSet& dataSet, const TField& field, TSummaryKind kind, int first,
                   int end) {
    using enum TSummaryKind;
    TSummary extreme;
    int count = 0;
    double sum = 0;
    // Values 3, null, 7 give a count of 2, a sum of 10, an average of 5 and, for Max, 7 with its
    // row. The comparison is strict, so among equal values the first row stays.
    for (int row = first; row < end; ++row) {
        if (dataSet.RowAt(row).IsNull(field.Index()))
            continue;
        const double number = NumberAt(dataSet, field, row);
        if (++count == 1 || (kind == Min ? number < extreme.Value : number > extreme.Value))
            extreme = {number, row};
        sum += number;
    }
    // Without any values Sum and Count are 0, while Average, Min and Max have no value.
    switch (kind) {
    case None:
        return {};
    case Count:
        return {count};
    case Sum:
        return {sum};
    case Average:
        return count ? TSummary{sum / count} : TSummary();
    default:
        return extreme;
    }
}

QString Formatted(double number, const QString& format) {
    // The first group is the whole part, the second the required decimals, the third the optional
    // ones. The lookahead lets a format begin with the decimal point.
    static const QRegularExpression digits(R"((,?[#0][#0,]*|(?=\.[#0]))(?:\.(0*)(#*))?)");
    static const QRegularExpression quotes("['\"]");
    const QRegularExpressionMatch found = digits.match(format);
    QLocale locale;
    locale.setNumberOptions(found.captured(1).contains(',') ? QLocale::DefaultNumberOptions
                                                            : QLocale::OmitGroupSeparator);
    const qsizetype optional = found.capturedLength(3);
    // All decimals are written first and the optional zeros cut off after. With "#,##0.##", 1234.5
    // becomes "1,234.50" and then "1,234.5" where the comma separates thousands. 1234 loses both
    // zeros and then the bare point.
    QString text = locale.toString(number, 'f', int(found.capturedLength(2) + optional));
    for (qsizetype i = 0; i < optional && text.endsWith('0'); ++i)
        text.chop(1);
    if (text.endsWith(locale.decimalPoint()))
        text.chop(1);
    if (!found.hasMatch())
        return text;
    return QString(format)
        .replace(found.capturedStart(), found.capturedLength(), text)
        .remove(quotes);
}

} // namespace

std::optional<double> SummaryValue(const TDataSet& dataSet, const TField& field, TSummaryKind kind,
                                   int first, int end) {
    return Summarise(dataSet, field, kind, first, end).Value;
}

QString SummaryText(const TDataSet& dataSet, const TField& field, TSummaryKind kind, int first,
                    int end, const QString& format) {
    const TSummary summary = Summarise(dataSet, field, kind, first, end);
    if (!summary.Value)
        return {};
    // Only Min and Max carry a row. Dates take this way even with a format, since their number is
    // just milliseconds.
    if (summary.Row >= 0 && (format.isEmpty() || !IsNumberKind(field.Kind())))
        return field.DisplayText(dataSet.RowAt(summary.Row));
    const bool isWhole = kind == TSummaryKind::Count ||
                         (kind == TSummaryKind::Sum && IsWholeNumberKind(field.Kind()));
    // Counts and sums of whole numbers get no decimals by default, the others two.
    return Formatted(*summary.Value, !format.isEmpty() ? format : isWhole ? "0" : "0.00");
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
    // Indexed by the enum's value, so the names must stay in the order of TSummaryKind.
    const char* names[] = {"Fără", "Sumă", "Minim", "Maxim", "Număr", "Medie"};
    return Tradus(QString::fromUtf8(names[size_t(kind)]));
}
