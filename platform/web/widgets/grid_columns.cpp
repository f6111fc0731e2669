#include "platform/web/widgets/grid_columns.h"

#include "platform/web/web_session.h"

namespace {

bool HasRows(const TWebGrid& grid) {
    return grid.DataSet() && grid.DataSet()->Active();
}

QString CookieName(TWebGrid& grid, const QString& cookieName) {
    return cookieName.isEmpty() ? grid.Page()->Name() + "_" + grid.Name() : cookieName;
}

bool IsMark(const TField& field) {
    return (field.Kind() == TFieldKind::String || field.Kind() == TFieldKind::WideString) &&
           field.Size() == 1;
}

} // namespace

void TraduceColoaneGrid(TWebGrid& grid) {
    if (!HasRows(grid))
        return;
    const auto& translate = grid.Session().TranslateFieldName;
    for (TWebColumn& column : grid.Columns()) {
        TField* field = grid.DataSet()->FindField(column.FieldName);
        if (!field)
            continue;
        column.Title = translate ? translate(field->Name()) : field->Name();
        field->SetDisplayLabel(column.Title);
        if (IsMark(*field))
            column.Kind = TWebColumn::TKind::Check;
    }
    grid.ShowColumns();
}

void IncarcaColoaneGrid(TWebGrid& grid, const QStringList& hiddenFields,
                        const QString& cookieName) {
    if (!HasRows(grid))
        return;
    TraduceColoaneGrid(grid);
    const QString choice = grid.Session().Cookie(CookieName(grid, cookieName));
    const QStringList entries = choice.split('|');
    for (TWebColumn& column : grid.Columns()) {
        const QString entry = "Col." + column.FieldName + ".V=";
        if (choice.isEmpty() && hiddenFields.contains(column.FieldName, Qt::CaseInsensitive))
            column.Visible = false;
        for (const QString& value : entries)
            if (value.size() > entry.size() && value.startsWith(entry, Qt::CaseInsensitive))
                column.Visible = value.mid(entry.size()) == "1";
    }
}

void SalveazaColoaneGrid(TWebGrid& grid, const QString& cookieName) {
    if (!HasRows(grid))
        return;
    QString choice;
    for (const TWebColumn& column : grid.Columns())
        choice += QString("Col.%1.V=%2|").arg(column.FieldName).arg(int(column.Visible));
    const QString name = CookieName(grid, cookieName);
    if (grid.Session().Cookie(name) != choice)
        grid.Session().SetCookie(name, choice);
}
