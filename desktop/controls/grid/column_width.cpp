/*
 * Works out column widths in pixels from the grid's font, the field's kind and size, the title and
 * the first rows. LatimeImplicitaColoana gives a default width for one field, while
 * FitColumnsToValues changes a copy of the columns and hands it back to the grid. Both turn a
 * length in characters into pixels by the width of the digit 0.
 */
#include "desktop/controls/grid/column_width.h"

#include "desktop/controls/grid/grid.h"

#include <QLocale>
#include <QSet>

namespace {

/// Characters that the field's values need.
int ValueLength(const TField& field) {
    switch (field.Kind()) {
    case TFieldKind::Memo:
    case TFieldKind::WideMemo:
        return 20;
    case TFieldKind::Date:
        return 10;
    case TFieldKind::DateTime:
    case TFieldKind::TimeStamp:
        // How long a short date and time gets depends on the locale, so a sample with two-digit
        // day, month and hour is measured.
        return std::max(15,
                        int(QLocale()
                                .toString(QDateTime({2028, 12, 28}, {20, 48}), QLocale::ShortFormat)
                                .size()));
    default:
        if (IsNumberKind(field.Kind()))
            return IsWholeNumberKind(field.Kind()) ? 7 : 11;
        return field.Size();
    }
}

/// On as many lines as the grid's titles have.
int TitleWidth(const TDBGrid& grid, const QString& title) {
    const QFontMetrics metrics = grid.fontMetrics();
    const int height = grid.LinesRectangle().top();
    const int onOneLine = metrics.horizontalAdvance(title);
    // Takes the first width at which the wrapped title stays within the title height. A title 100
    // wide is tried at 50, 54 and so on up to 98, and otherwise gets its full 100.
    for (int width = onOneLine / 2; width < onOneLine; width += 4) {
        const QRect room(0, 0, width, height);
        if (room.contains(metrics.boundingRect(room, Qt::TextWordWrap, title)))
            return width;
    }
    return onOneLine;
}

/// Of the widest value in the first rows; 0 when they have none.
int ValuesWidth(const TDBGrid& grid, const TGridColumn& column, const TField& field) {
    const int lookedAt = std::min(grid.DataSet()->RowCount(), 200);
    // A set, so that a text repeated in many rows is measured once.
    QSet<QString> texts;
    for (int row = 0; row < lookedAt; ++row)
        texts.insert(CellText({{}, column, field, grid.DataSet()->RowAt(row), false, {}}));
    int width = 0;
    for (const QString& text : texts)
        width = std::max(width, grid.fontMetrics().horizontalAdvance(text));
    return width;
}

} // namespace

int LatimeUtila(const TDBGrid& grid) {
    return grid.isVisible() ? grid.viewport()->width() : 1000;
}

int LatimeImplicitaColoana(const TField* field, const TDBGrid& grid) {
    const int room = LatimeUtila(grid);
    int width = 70;
    if (field) {
        const QFontMetrics metrics = grid.fontMetrics();
        const int title = metrics.horizontalAdvance(TitluCamp(*field)) + 18;
        width = std::max(ValueLength(*field) * metrics.horizontalAdvance('0') + 9, title);
    }
    // With a room of 600 the limit is 200, with 1000 it is 300. The 5 keeps the width positive in
    // a tiny room.
    return std::max(std::min({width, room / 3, 300, room - 30}), 5);
}

void FitColumnsToValues(TDBGrid& grid) {
    const int digit = grid.fontMetrics().horizontalAdvance('0');
    std::vector<TGridColumn> columns = grid.Columns();
    for (int i = 0; i < int(columns.size()); ++i) {
        TGridColumn& column = columns[size_t(i)];
        const TField* field = grid.DataSet()->FindField(column.FieldName);
        if (!field || column.FirstWidth > 0)
            continue;
        const int values = ValuesWidth(grid, column, *field);
        const int least = IsTextKind(field->Kind()) ? 12 : 6; // for what later rows may bring
        // With digits 7 wide, a text field of size 40 whose widest value takes 50 gets 84: 57 is
        // less than 12 digits.
        const int needed =
            values > 0 ? std::clamp(values + digit, std::min(ValueLength(*field), least) * digit,
                                    30 * digit)
                       : std::min(ValueLength(*field), 16) * digit;
        column.FirstWidth = std::max(needed, TitleWidth(grid, grid.TitleOf(i))) + 12;
        // Zero makes LayOut take FirstWidth.
        column.Width = 0;
    }
    grid.SetColumns(std::move(columns));
}
