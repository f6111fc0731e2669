#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/filter/internal/filter_parts.h"
#include "foundation/data/editing.h"
#include "platform/base/errors.h"

namespace {

QString Both(const QString& filter1, const QString& filter2) {
    if (filter1.trimmed().isEmpty())
        return filter2;
    return filter2.trimmed().isEmpty() ? filter1 : '(' + filter1 + ") AND (" + filter2 + ')';
}

/// Leaves the filter that was in force when the dataset refuses the new one.
void SetFilter(TDataSet& dataSet, const QString& filter) {
    const bool isFiltered = !filter.trimmed().isEmpty();
    if (dataSet.Filtered() == isFiltered && dataSet.Filter() == filter)
        return;
    const TControlsDisabler disabler(dataSet);
    const TBookmark bookmark = dataSet.Bookmark();
    const QString old = dataSet.Filter();
    dataSet.SetFilter(filter);
    try {
        dataSet.SetFiltered(isFiltered);
    } catch (...) {
        dataSet.SetFilter(old);
        throw;
    }
    if (dataSet.BookmarkValid(bookmark))
        dataSet.GotoBookmark(bookmark);
}

} // namespace

/// What can't be understood is marked in its field and left out.
TCondition TDBGridFilter::TypedCondition(const QString& alias) const {
    std::vector<TCondition> conditions;
    for (const TParts::TColumn& column : FParts->Columns) {
        const QString field = alias.isEmpty() ? column.FieldName : alias + '.' + column.FieldName;
        try {
            conditions.push_back(ConditionOf(field, column.Fields->Kind(), column.Fields->Typed()));
        } catch (const EConvertError&) {
            // ShowFieldStates tells
        }
    }
    return TCondition::All(std::move(conditions));
}

TCondition TDBGridFilter::Conditie() const {
    return TypedCondition(TableSQLAlias);
}

void TDBGridFilter::AplicaFiltru() {
    if (!Active())
        return;
    // A program that is refused a condition may open the list anew with the one before it.
    const std::vector<TParts::TColumn> before = FParts->Columns;
    const bool done = Attempt(this, [this] {
        TDataSet& dataSet = *FParts->DataSet;
        SalveazaInregistrare(dataSet);
        const TCondition condition = Conditie();
        const bool isLocal = !InainteDeFiltrare || InainteDeFiltrare(condition);
        if (Active() && isLocal && FiltrareLocalaPeCDS)
            ApplyLocalFilter();
        else if (Active())
            SetFilter(dataSet, {});
        if (DupaFiltrare)
            DupaFiltrare(condition);
    });
    for (TParts::TColumn& column : FParts->Columns) {
        const auto known = std::ranges::find(before, column.FieldName, &TParts::TColumn::FieldName);
        column.Applied = done                    ? column.Fields->Typed()
                         : known == before.end() ? TTypedFilter()
                                                 : known->Applied;
    }
    ShowFieldStates();
}

void TDBGridFilter::ApplyLocalFilter() {
    const QString filter =
        Both(Both(TypedCondition({}).Filter(), FParts->ExtraFilter1), FParts->ExtraFilter2);
    SetFilter(*FParts->DataSet, filter);
    FParts->Advanced->setText(filter);
}

void TDBGridFilter::ShowFieldStates() {
    for (const TParts::TColumn& column : FParts->Columns) {
        QString error;
        try {
            ConditionOf(column.FieldName, column.Fields->Kind(), column.Fields->Typed());
        } catch (const EConvertError& notUnderstood) {
            error = notUnderstood.Message();
        }
        column.Fields->ShowApplied(column.Applied, error);
    }
}

void TDBGridFilter::AnuleazaFiltru() {
    for (const TParts::TColumn& column : FParts->Columns)
        column.Fields->Clear();
    AplicaFiltru();
}

void TDBGridFilter::ApplyAdvanced() {
    if (!Active())
        return;
    const QString filter = FParts->Advanced->text();
    AnuleazaFiltru();
    FParts->Advanced->setText(filter);
    Attempt(this, [&] { SetFilter(*FParts->DataSet, filter); });
}

void TDBGridFilter::SeteazaFiltreSuplimentare(const QString& filter1, const QString& filter2) {
    const QString old1 = std::exchange(FParts->ExtraFilter1, filter1);
    const QString old2 = std::exchange(FParts->ExtraFilter2, filter2);
    if (!Active() || !FiltrareLocalaPeCDS)
        return;
    try {
        ApplyLocalFilter();
    } catch (...) {
        FParts->ExtraFilter1 = old1;
        FParts->ExtraFilter2 = old2;
        throw;
    }
}

void TDBGridFilter::SeteazaData(int month, int year, const QString& fieldName) {
    TParts::TColumn* column = FParts->Find(fieldName);
    if (!Active() || !column)
        return;
    const QDate first(year, month, 1);
    // A range of days ends before its last one.
    const bool isMoment = column->Fields->Kind() == TFilterKind::Moment;
    const QDate last = isMoment ? first.addMonths(1).addDays(-1) : first.addMonths(1);
    if (column->Fields->SetDates(first, last))
        AplicaFiltru();
}

void TDBGridFilter::DeseteazaData(const QString& fieldName) {
    TParts::TColumn* column = FParts->Find(fieldName);
    if (column && column->Fields->SetDates({}, {}))
        AplicaFiltru();
}
