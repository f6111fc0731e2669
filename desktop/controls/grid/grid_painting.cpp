#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/internal/grid_state.h"

#include <QHelpEvent>
#include <QPainter>
#include <QScrollBar>
#include <QStyleOption>
#include <QToolTip>

namespace {

QPolygon Triangle(const QPoint& centre, int size, bool pointsUp) {
    const int up = pointsUp ? -size - 1 : size + 1;
    return QPolygon({centre + QPoint(-size, -up / 2), centre + QPoint(size, -up / 2),
                     centre + QPoint(0, up / 2)});
}

/// Which place a field has in an order, from 1, and whether it turns the order round.
struct TOrderMark {
    int Place = 0;
    int Count = 0;
    bool Descending = false;
};

TOrderMark OrderMark(const TDataSet& dataSet, const QString& fieldName) {
    TOrderMark mark;
    for (const QString& item : dataSet.IndexFieldNames().split(';', Qt::SkipEmptyParts)) {
        ++mark.Count;
        const QString name = item.trimmed();
        const bool descending = name.compare(fieldName + " DESC", Qt::CaseInsensitive) == 0;
        if (descending || name.compare(fieldName, Qt::CaseInsensitive) == 0) {
            mark.Place = mark.Count;
            mark.Descending = descending;
        }
    }
    return mark;
}

/// A field of one character says yes, and should be seen from afar.
bool IsMark(const TGridCell& cell) {
    return IsTextKind(cell.Field.Kind()) && cell.Field.Size() == 1 &&
           IsChecked(cell.Row.AsString(cell.Field.Index()));
}

void PaintValue(QPainter& painter, const TGridCell& cell, const QWidget& grid) {
    if (!cell.Column.CheckBox) {
        DeseneazaTextCelula(painter, cell, CellText(cell));
        if (IsMark(cell))
            painter.fillRect(cell.Rectangle.adjusted(cell.Rectangle.width() - 5, 0, 0, 0),
                             Look().Accent);
        return;
    }
    painter.fillRect(cell.Rectangle, cell.Background);
    QStyleOptionButton box;
    box.palette = grid.palette();
    box.state =
        QStyle::State_Enabled |
        (IsChecked(cell.Row.AsString(cell.Field.Index())) ? QStyle::State_On : QStyle::State_Off);
    const int side = grid.style()->pixelMetric(QStyle::PM_IndicatorWidth);
    box.rect.setSize({side, side});
    box.rect.moveCenter(cell.Rectangle.center());
    grid.style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, &painter);
}

/// Tells that the cell opens a dialog or a list.
void PaintButton(QPainter& painter, const TGridCell& cell) {
    if (!cell.Column.EditButton && cell.Column.PickList.isEmpty())
        return;
    const QRect button = EditButtonRectangle(cell.Rectangle);
    painter.fillRect(button, Look().Accent);
    painter.setPen(Look().AccentText);
    painter.setBrush(Look().AccentText);
    if (cell.Column.EditButton)
        painter.drawText(button, Qt::AlignCenter, "…");
    else
        painter.drawPolygon(Triangle(button.center(), 4, false));
}

/// On several lines where they have room, else shortened.
void PaintTitleText(QPainter& painter, const QRect& room, const QString& title) {
    const int wrapped = Qt::AlignVCenter | Qt::TextWordWrap;
    const QFontMetrics metrics = painter.fontMetrics();
    const QRect needed = metrics.boundingRect(room, wrapped, title);
    if (needed.width() <= room.width() && needed.height() <= room.height())
        painter.drawText(room, wrapped, title);
    else
        painter.drawText(room, Qt::AlignVCenter | Qt::TextSingleLine,
                         metrics.elidedText(title, Qt::ElideRight, room.width()));
}

} // namespace

void TDBGrid::paintEvent(QPaintEvent* event) {
    QPainter painter(viewport());
    painter.fillRect(event->rect(), Look().Surface);
    FPaintedFields.clear();
    for (size_t i = 0; i < FColumns.size(); ++i)
        FPaintedFields.push_back(FieldOf(int(i)));

    const QRect area = LinesRectangle();
    const int height = LineHeight();
    painter.setClipRect(viewport()->rect().adjusted(0, area.top(), 0, 0));
    const int first = verticalScrollBar()->value();
    const int end = std::min(LineCount(), first + area.height() / height + 1);
    for (int line = first; line < end; ++line) {
        const QRect rectangle(0, area.top() + (line - first) * height, viewport()->width(), height);
        if (rectangle.intersects(event->rect()))
            PaintLine(painter, line, rectangle);
    }
    painter.setClipping(false);
    if (event->rect().top() < area.top())
        PaintTitles(painter);
}

void TDBGrid::PaintLine(QPainter& painter, int line, const QRect& rectangle) {
    PaintRow(painter, line, rectangle);
}

void TDBGrid::PaintRow(QPainter& painter, int row, const QRect& rectangle) {
    if (row >= FDataSet->RowCount()) // it has gone, and nobody was told yet
        return;
    const TLook& look = Look();
    const bool isCurrent = row + 1 == FDataSet->RecNo();
    const QColor selection = hasFocus() || FEditing ? look.Selection : look.SelectionWithoutFocus;
    const QRect area = LinesRectangle();
    painter.save();
    painter.setClipRect(rectangle.intersected(area));
    const TRowView values = FDataSet->RowAt(row);
    for (size_t i = 0; i < FColumns.size(); ++i) {
        QRect cell = TitleRectangle(int(i));
        if (cell.isEmpty() || cell.right() < area.left() || cell.left() > area.right())
            continue;
        cell = QRect(cell.left(), rectangle.top(), cell.width() - 1, rectangle.height() - 1);
        const bool isSelected = isCurrent && (FRowSelect || int(i) == FCurrentColumn);
        const QColor background = isSelected  ? selection
                                  : isCurrent ? look.SelectionWithoutFocus
                                              : look.Surface;
        if (!FPaintedFields[i]) {
            painter.fillRect(cell, background);
            continue;
        }
        const TGridCell shown{cell,   FColumns[i], *FPaintedFields[i],
                              values, isSelected,  background};
        PaintValue(painter, shown, *this);
        if (OnDrawCell) {
            painter.save();
            painter.setClipRect(cell.intersected(area));
            OnDrawCell(painter, shown);
            painter.restore();
        }
        if (isSelected && !FRowSelect && hasFocus()) {
            painter.setPen(look.Accent);
            painter.setBrush(Qt::NoBrush);
            painter.drawRect(cell.adjusted(0, 0, -1, -1));
        }
        if (isCurrent && int(i) == FCurrentColumn && CanEdit(FCurrentColumn))
            PaintButton(painter, shown);
        painter.setPen(FVerticalLines ? look.Line : background);
        painter.drawLine(cell.right() + 1, cell.top(), cell.right() + 1, cell.bottom());
    }
    painter.restore();

    painter.setPen(FHorizontalLines ? look.Line : look.Surface);
    painter.drawLine(0, rectangle.bottom(), rectangle.right(), rectangle.bottom());
    if (!isCurrent)
        return;
    // The strip tells that the row is current, and whether a change waits to be kept.
    const QRect strip(0, rectangle.top(), StripWidth - 1, rectangle.height() - 1);
    painter.fillRect(strip, FDataSet->IsEditing() ? look.Mark : selection);
    if (FDataSet->IsEditing()) {
        painter.setPen(look.Text);
        painter.drawText(strip, Qt::AlignCenter,
                         FDataSet->State() == TDataSetState::Insert ? "+" : "*");
    }
}

void TDBGrid::PaintTitles(QPainter& painter) {
    const TLook& look = Look();
    const int height = LinesRectangle().top();
    painter.fillRect(0, 0, viewport()->width(), height, look.Title);
    painter.save();
    painter.setClipRect(StripWidth, 0, viewport()->width(), height);
    for (size_t i = 0; i < FColumns.size(); ++i) {
        const QRect title = TitleRectangle(int(i));
        if (title.isEmpty() || title.right() < StripWidth || title.left() > viewport()->width())
            continue;
        QRect text = title.adjusted(4, 0, -5, 0);
        const TOrderMark order =
            FDataSet ? OrderMark(*FDataSet, FColumns[i].FieldName) : TOrderMark();
        painter.setPen(look.Text);
        if (order.Place > 0) {
            painter.setBrush(look.Accent);
            painter.save();
            painter.setPen(Qt::NoPen);
            painter.drawPolygon(
                Triangle({text.right() - 5, title.center().y()}, 5, !order.Descending));
            painter.restore();
            text.setRight(text.right() - 13);
            if (order.Count > 1) {
                const QString place = QString::number(order.Place);
                painter.drawText(text, Qt::AlignVCenter | Qt::AlignRight, place);
                text.setRight(text.right() - painter.fontMetrics().horizontalAdvance(place) - 3);
            }
        }
        PaintTitleText(painter, text, TitleOf(int(i)));
        painter.setPen(look.Border);
        painter.drawLine(title.right(), 4, title.right(), height - 5);
    }
    if (FDrag && FDrag->To >= 0)
        painter.fillRect(ColumnLeft(FDrag->To) - 2, 0, 3, height, look.Accent);
    painter.restore();
    painter.setPen(look.Border);
    painter.drawLine(0, height - 1, viewport()->width(), height - 1);
}

/// What doesn't fit is read in a tool tip.
bool TDBGrid::viewportEvent(QEvent* event) {
    if (event->type() != QEvent::ToolTip)
        return QAbstractScrollArea::viewportEvent(event);
    const auto* help = static_cast<QHelpEvent*>(event);
    const int column = ColumnAt(help->pos().x());
    const int line = LineAt(help->pos().y());
    QString text;
    int room = 0;
    if (column >= 0 && help->pos().y() < LinesRectangle().top()) {
        text = TitleOf(column);
        room = TitleRectangle(column).width() - 9;
    } else if (const int row = column >= 0 && line >= 0 ? RowOfLine(line) : -1; row >= 0) {
        if (const TField* field = FieldOf(column)) {
            text =
                CellText({{}, FColumns[size_t(column)], *field, FDataSet->RowAt(row), false, {}});
            room = TitleRectangle(column).width() - 9;
        }
    }
    if (fontMetrics().horizontalAdvance(text) > room)
        QToolTip::showText(help->globalPos(), "<p>" + text.toHtmlEscaped() + "</p>", viewport());
    else
        QToolTip::hideText();
    return true;
}
