#include "desktop/controls/grid/cell_text.h"

#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/grid_column.h"
#include "foundation/translation/process_translator.h"

#include <QLocale>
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

QString NumberThatFits(const QString& text, const QFontMetrics& metrics, int width) {
    QLocale locale;
    locale.setNumberOptions(QLocale::OmitGroupSeparator);
    bool isNumber = false;
    const double number = locale.toDouble(text, &isNumber);
    const qsizetype point = isNumber ? text.indexOf(locale.decimalPoint()) : -1;
    QString shown = text;
    for (qsizetype decimals = point < 0 ? 0 : text.size() - point - 1;
         metrics.horizontalAdvance(shown) > width;) {
        if (--decimals < 1)
            return QString(std::max(width, 0) / metrics.horizontalAdvance('#'), '#');
        shown = locale.toString(number, 'f', int(decimals));
    }
    return shown;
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
    line = isNumber ? NumberThatFits(line, metrics, rectangle.width())
                    : metrics.elidedText(line, Qt::ElideRight, rectangle.width());
    const Qt::AlignmentFlag alignment =
        cell.Column.Alignment.value_or(isNumber ? Qt::AlignRight : Qt::AlignLeft);
    painter.drawText(rectangle, Qt::AlignVCenter | alignment | Qt::TextSingleLine, line);
}

void DeseneazaBaraCelula(QPainter& painter, const TGridCell& cell, QColor colour, double part) {
    QRect bar = cell.Rectangle.adjusted(1, 1, -1, -1);
    bar.setWidth(qRound(bar.width() * std::clamp(part, 0.0, 1.0)));
    colour.setAlphaF(0.28F);
    painter.fillRect(bar, colour);
}
