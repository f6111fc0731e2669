#include "desktop/controls/grid/cell_text.h"

#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/grid_column.h"
#include "foundation/translation/process_translator.h"

#include <QPainter>

QString TitluCamp(const TField& field) {
    const QString label = field.DisplayLabel();
    return label == field.Name() ? NumeCampTradus(label) : label;
}

QString CellText(const TGridCell& cell) {
    const TGridColumn& column = cell.Column;
    QString text = column.ShownText ? column.ShownText(-1, cell.Row.AsString(cell.Field.Index()))
                                    : cell.Field.DisplayText(cell.Row);
    if (text.size() > 1000) // no cell has room for more
        text.truncate(1000);
    return text.replace("\r\n", ", ").replace('\n', ", ");
}

void DeseneazaTextCelula(QPainter& painter, const TGridCell& cell, const QString& text,
                         const TCellColours& colours) {
    painter.fillRect(cell.Rectangle, colours.Brush.value_or(cell.Background));
    if (text.isEmpty())
        return;
    painter.setPen(colours.Font.value_or(Look().Text));
    const TFieldKind kind = cell.Field.Kind();
    const bool isNumber = IsNumberKind(kind) && !cell.Column.ShownText;
    const QRect rectangle = cell.Rectangle.adjusted(4, 0, -4, 0);
    const QFontMetrics metrics = painter.fontMetrics();
    QString line = text;
    line.replace("\r\n", ", ").replace('\n', ", ");
    if (!isNumber)
        line = metrics.elidedText(line, Qt::ElideRight, rectangle.width());
    else if (metrics.horizontalAdvance(line) > rectangle.width())
        line =
            QString(rectangle.width() / metrics.horizontalAdvance('#'), '#'); // none is half read
    painter.drawText(
        rectangle,
        Qt::AlignVCenter | (isNumber ? Qt::AlignRight : Qt::AlignLeft) | Qt::TextSingleLine, line);
}
