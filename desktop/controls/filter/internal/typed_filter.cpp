#include "desktop/controls/filter/internal/typed_filter.h"

#include "desktop/controls/inputs/date_edit.h"
#include "foundation/text/conversions.h"

namespace {

using K = TComparison;

TCondition Between(const QString& field, const QVariant& from, K endComparison,
                   const QVariant& end) {
    return TCondition::All({{field, K::GreaterOrEqual, from}, {field, endComparison, end}});
}

TCondition NumberCondition(const QString& field, TFilterKind kind, const QString& from,
                           const QString& to) {
    if (kind == TFilterKind::WholeNumber) {
        const qint64 first = TextInInt64(from);
        const qint64 last = TextInInt64(to);
        return first == last ? TCondition(field, K::Equal, first)
                             : Between(field, first, K::LessOrEqual, last);
    }
    const double sameNumber = 1e-10; // what is stored was rounded on its way
    return Between(field, TextInRealCuSetari(from) - sameNumber, K::LessOrEqual,
                   TextInRealCuSetari(to) + sameNumber);
}

TCondition DateCondition(const QString& field, TFilterKind kind, const QString& from,
                         const QString& to) {
    const QDate first = DateFromTypedText(from).date();
    const QDate last = DateFromTypedText(to).date();
    if (kind == TFilterKind::Day)
        return first == last ? TCondition(field, K::Equal, first)
                             : Between(field, first, K::Less, last);
    const QTime midnight(0, 0);
    return Between(field, QDateTime(first, midnight), K::Less,
                   QDateTime(last.addDays(1), midnight));
}

} // namespace

bool TTypedFilter::IsEmpty() const {
    return Comparison != K::Empty && Comparison != K::NotEmpty && From.isEmpty() && To.isEmpty();
}

TFilterKind FilterKind(const TFieldDef& field) {
    if (field.Calculate)
        return TFilterKind::None;
    if (IsTextKind(field.Kind))
        return TFilterKind::Text;
    if (IsNumberKind(field.Kind))
        return IsWholeNumberKind(field.Kind) ? TFilterKind::WholeNumber : TFilterKind::RealNumber;
    if (field.Kind == TFieldKind::Date)
        return TFilterKind::Day;
    const bool isMoment = field.Kind == TFieldKind::DateTime || field.Kind == TFieldKind::TimeStamp;
    return isMoment ? TFilterKind::Moment : TFilterKind::None;
}

TCondition ConditionOf(const QString& field, TFilterKind kind, const TTypedFilter& typed) {
    if (typed.IsEmpty() || kind == TFilterKind::None)
        return {};
    if (kind == TFilterKind::Text)
        return TCondition(field, typed.Comparison, typed.To);
    const QString& from = typed.From.isEmpty() ? typed.To : typed.From;
    const QString& to = typed.To.isEmpty() ? typed.From : typed.To;
    return kind == TFilterKind::Day || kind == TFilterKind::Moment
               ? DateCondition(field, kind, from, to)
               : NumberCondition(field, kind, from, to);
}
