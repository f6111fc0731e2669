#include "apps/mobile-server/delivery-pages/column_filter.h"

#include "foundation/sql/text.h"
#include "foundation/translation/messages.h"
#include "platform/data/condition.h"

namespace {

using TTypedFilters = QMap<QString, QString>; ///< by field name

/// A typed text is looked for as it is: "%" is a percent sign.
QString FiltruColoana(const TField& field, const QString& typed, const TUniMainModule& module) {
    if (!IsNumberKind(field.Kind()))
        return "CONTAINS(" + field.Name() + ',' + TextPentruFiltru(typed) + ')';
    bool isNumber = false;
    const double number = typed.toDouble(&isNumber);
    if (!isNumber || !std::isfinite(number))
        throw EDoNotSendException(
            FormatText(module.Translate("Filtrul coloanei \"%s\" trebuie să fie un număr."),
                       {module.Session.TranslateFieldName(field.Name())}));
    return TCondition(field.Name(), TComparison::Equal, number).Filter();
}

/// What can't be understood stays among the filters, as it stays in its box, until it is changed.
void AplicaFiltruColoana(TDataSet& rows, TTypedFilters& filters, const QString& fieldName,
                         const QString& typed, const TUniMainModule& module) {
    if (typed.isEmpty())
        filters.remove(fieldName);
    else
        filters.insert(fieldName, typed);
    QStringList conditions;
    for (const auto& [name, text] : filters.asKeyValueRange())
        conditions.append(FiltruColoana(rows.FieldByName(name), text, module));
    rows.SetFilter(conditions.join(" AND "));
    rows.SetFiltered(true);
}

} // namespace

void FilterAndSortByColumns(TWebGrid& grid, const TUniMainModule& module) {
    TDataSet& rows = *grid.DataSet();
    rows.SetFiltered(false);
    rows.SetIndexFieldNames({});
    const auto filters = std::make_shared<TTypedFilters>();
    grid.OnFilter = [&rows, &module, filters](const TWebColumn& column, const QString& typed) {
        if (rows.Active())
            AplicaFiltruColoana(rows, *filters, column.FieldName, typed, module);
    };
    grid.OnClearFilters = [&rows, filters] {
        filters->clear();
        rows.SetFiltered(false);
    };
    grid.OnSort = [&rows](const TWebColumn& column) { rows.SetIndexFieldNames(column.FieldName); };
}
