#include "apps/monitor/grids/columns.h"

#include "desktop/controls/grid/grid.h"
#include "tracking/client-core/view/grid_titles.h"

namespace {

/// Characters of usual values; 0: as many as the field has room for.
int UsualLength(const QString& fieldName) {
    static const QHash<QString, int> lengths{
        {"CodIntern", 10},    {"Nume", 28},         {"Denumire", 32},    {"Locatie", 12},
        {"Pachet", 12},       {"Culoare", 16},      {"Dealer", 18},      {"SerieProfile", 14},
        {"IDUnicOferta", 20}, {"NrFisiereCNC", 12}, {"TermCodBare", 16}, {"TermLocatie", 12},
        {"TermDenumire", 32}, {"CodIntern2", 10},   {"CodClient", 10},   {"Defect_Info", 24},
    };
    return NrPostDinCampPost(fieldName) > 0 ? 22 : lengths.value(fieldName);
}

} // namespace

void SetFirstWidths(TDBGrid& grid) {
    const QFontMetrics metrics = grid.fontMetrics();
    std::vector<TGridColumn> columns = grid.Columns();
    for (TGridColumn& column : columns) {
        const int length = UsualLength(column.FieldName);
        const TField* field = grid.DataSet()->FindField(column.FieldName);
        if (!field || (length == 0 && column.Title.isEmpty()))
            continue;
        const QString title = column.Title.isEmpty() ? TitluCamp(*field) : column.Title;
        const int width = std::max(length * metrics.horizontalAdvance('0'),
                                   metrics.horizontalAdvance(title) + 10) +
                          8;
        if (column.FirstWidth != width)
            column.Width = 0;
        column.FirstWidth = width;
    }
    grid.SetColumns(std::move(columns));
}

void LabelFieldsLikeColumns(const TDBGrid& grid) {
    for (const TGridColumn& column : grid.Columns()) {
        if (TField* field =
                column.Title.isEmpty() ? nullptr : grid.DataSet()->FindField(column.FieldName))
            field->SetDisplayLabel(column.Title);
    }
}
