/*
 * Works out what the parts of a filter come to: it compares two values, calculates with them and
 * finds functions by name. Comparing settles texts first, then nulls, then dates, and takes the
 * rest as numbers, so the type of one side can decide how the other is read. FindFilterFunction
 * searches a fixed table whose entries take a list of arguments; OfText and OfTime wrap functions
 * of one text or one time into that form.
 */
#include "platform/data/filter/functions.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/database_error.h"
#include "platform/data/internal/errors.h"
#include "platform/data/rows/field_value.h"
#include "platform/data/rows/text_order.h"

namespace {

bool IsDate(const QVariant& value) {
    const int type = value.typeId();
    return type == QMetaType::QDateTime || type == QMetaType::QDate || type == QMetaType::QTime;
}

bool IsText(const QVariant& value) {
    return value.typeId() == QMetaType::QString;
}

template <class T>
int Compare(const T& a, const T& b) {
    // Gives −1, 0 or 1, as the bool of b < a becomes 0 or 1. T needs no operator but <.
    return a < b ? -1 : b < a;
}

/// Cuts white space from one end.
QString TrimEnd(QString text, bool left) {
    qsizetype count = 0;
    // For "  ab ", left counts 2 and leaves "ab ", right counts 1 and leaves "  ab". A text of
    // nothing but white space stops at its size and comes out empty.
    while (count < text.size() && text[left ? count : text.size() - count - 1].isSpace())
        ++count;
    return left ? text.mid(count) : text.chopped(count);
}

template <class TGet>
TFilterFunction OfText(TGet get) {
    return [get](const QVariantList& arguments) -> QVariant {
        return get(VariantToText(arguments[0]));
    };
}

template <class TGet>
TFilterFunction OfTime(TGet get) {
    return [get](const QVariantList& arguments) -> QVariant {
        const QDateTime time = VariantToDateTime(arguments[0]);
        // Without a valid time the function isn't called at all, and the result is null.
        return time.isValid() ? QVariant(get(time)) : QVariant::fromValue(nullptr);
    };
}

} // namespace

std::optional<int> CompareFilterValues(const QVariant& a, const QVariant& b) {
    if (IsText(a) && IsText(b))
        return CompareTexts(TStoredText(a.toString()), TStoredText(b.toString()));
    // Two texts have been dealt with by now. A null beside a text is compared as text; the call
    // repeats just once, as both values are texts then. Beside another kind, a null has no order.
    if (a.isNull() || b.isNull())
        return IsText(a) || IsText(b) ? CompareFilterValues(VariantToText(a), VariantToText(b))
                                      : std::optional<int>();
    try {
        // One date is enough for the other value to be read as a date, too.
        if (IsDate(a) || IsDate(b))
            return Compare(VariantToDateTime(a), VariantToDateTime(b));
        return Compare(VariantToFloat(a), VariantToFloat(b));
    } catch (const EConvertError&) {
        return {}; // a text that isn't what the other value is
    }
}

bool FilterValuesEqual(const QVariant& a, const QVariant& b) {
    // Two nulls are equal here, although CompareFilterValues gives none for them. None isn't equal
    // to 0, so null and 5 differ, and so do values that can't be converted.
    if (a.isNull() && b.isNull())
        return true;
    return CompareFilterValues(a, b) == 0;
}

QVariant FilterArithmetic(TFilterNode::TKind operation, const QVariant& a, const QVariant& b) {
    // Has to come before the null test: with a text on either side, Add joins texts even when the
    // other value is null, while 2 + null is null.
    if (operation == TFilterNode::TKind::Add && (IsText(a) || IsText(b)))
        return QVariant(VariantToText(a) + VariantToText(b));
    if (a.isNull() || b.isNull())
        return QVariant::fromValue(nullptr);
    // Unlike in CompareFilterValues, a conversion that fails isn't caught here and reaches the
    // caller.
    const double left = VariantToFloat(a);
    const double right = VariantToFloat(b);
    switch (operation) {
    case TFilterNode::TKind::Add:
        return left + right;
    case TFilterNode::TKind::Subtract:
        return left - right;
    case TFilterNode::TKind::Multiply:
        return left * right;
    // Stands for Divide, so callers may pass only the four kinds of arithmetic. Dividing by 0
    // gives null.
    default:
        return right == 0 ? QVariant::fromValue(nullptr) : QVariant(left / right);
    }
}

TFilterFunction FindFilterFunction(const QString& name, int argumentCount) {
    static const struct {
        const char* Name;
        int ArgumentCount;
        TFilterFunction Function;
    } functions[] = {
        {"LOWER", 1, OfText([](const QString& text) { return text.toLower(); })},
        {"UPPER", 1, OfText([](const QString& text) { return text.toUpper(); })},
        {"PLAIN", 1, OfText(PlainText)},
        {"TRIM", 1, OfText([](const QString& text) { return text.trimmed(); })},
        {"TRIMLEFT", 1, OfText([](const QString& text) { return TrimEnd(text, true); })},
        {"TRIMRIGHT", 1, OfText([](const QString& text) { return TrimEnd(text, false); })},
        {"SUBSTRING", 3,
         [](const QVariantList& arguments) -> QVariant {
             // The clamps come before the step from counting by 1 to counting by 0. A first
             // character of −3 is taken as 1 without shortening the count, and a negative count
             // gives an empty text.
             const auto first = std::clamp<qint64>(VariantToInt64(arguments[1]), 1, INT_MAX);
             const auto count = std::clamp<qint64>(VariantToInt64(arguments[2]), 0, INT_MAX);
             return VariantToText(arguments[0]).mid(first - 1, count);
         }},
        {"CONTAINS", 2,
         [](const QVariantList& arguments) -> QVariant {
             const QString text = VariantToText(arguments[0]);
             const QString part = VariantToText(arguments[1]);
             return ContainsText(TStoredText(text), TStoredText(part));
         }},
        {"YEAR", 1, OfTime([](const QDateTime& time) { return time.date().year(); })},
        {"MONTH", 1, OfTime([](const QDateTime& time) { return time.date().month(); })},
        {"DAY", 1, OfTime([](const QDateTime& time) { return time.date().day(); })},
        {"HOUR", 1, OfTime([](const QDateTime& time) { return time.time().hour(); })},
        {"MINUTE", 1, OfTime([](const QDateTime& time) { return time.time().minute(); })},
        {"SECOND", 1, OfTime([](const QDateTime& time) { return time.time().second(); })},
        {"DATE", 1, OfTime([](const QDateTime& time) { return time.date(); })},
        {"TIME", 1, OfTime([](const QDateTime& time) { return time.time(); })},
        {"GETDATE", 0,
         [](const QVariantList&) -> QVariant { return QDateTime::currentDateTime(); }},
    };
    for (const auto& function : functions) {
        // The name must be in capitals, as this comparison heeds case. Since the number of
        // arguments has to fit as well, the functions index their arguments without checking.
        if (name == function.Name && argumentCount == function.ArgumentCount)
            return function.Function;
    }
    throw FilterError(
        ErrorText("there is no function %s of %s values", {name, QString::number(argumentCount)}));
}
