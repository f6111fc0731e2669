/*
 * Draws group lines and the footer, and supplies the summary texts for both. PaintLine hands data
 * rows to PaintRow and draws the name or the footer of a group itself. PaintSummaries serves group
 * footers and the footer widget alike, with −1 standing for all rows. Both get their texts from
 * Summary, which keeps them beside the groups.
 */
#include "desktop/controls/base/look.h"
#include "desktop/controls/tableview/internal/footer.h"
#include "desktop/controls/tableview/internal/groups.h"
#include "desktop/controls/tableview/internal/summary.h"

#include <QPainter>

/// The text is kept, since its rows may be many.
QString TTableView::Summary(const QString& fieldName, TSummaryKind kind, const QString& format,
                            int group) const {
    const TField* field = DataSet()->FindField(fieldName);
    if (!field || kind == TSummaryKind::None)
        return {};
    // A sum of all rows of Nr written as "0.0" has the key "1 -1 Nr 0.0". The key says nothing of
    // the values, so a kept text holds only as long as the rows and groups stay as they are.
    const QString key = QString("%1 %2 ").arg(int(kind)).arg(group) + fieldName + ' ' + format;
    auto known = FGroups->Summaries.find(key);
    if (known == FGroups->Summaries.end()) {
        // EndRow is one past the group's last row, as RowCount is for the whole table.
        const int first = group < 0 ? 0 : FGroups->Groups[size_t(group)].FirstRow;
        const int end = group < 0 ? DataSet()->RowCount() : FGroups->Groups[size_t(group)].EndRow;
        known = FGroups->Summaries.insert(
            key, SummaryText(*DataSet(), *field, kind, first, end, format));
    }
    return *known;
}

void TTableView::PaintLine(QPainter& painter, int line, const QRect& rectangle) {
    // Without groups, a line's number is its row's number.
    if (FGroups->IsEmpty())
        return PaintRow(painter, line, rectangle);
    const TGroups::TLine& shown = FGroups->Lines[size_t(line)];
    if (shown.Row >= 0)
        return PaintRow(painter, shown.Row, rectangle);
    const TGroup& group = FGroups->Groups[size_t(shown.Group)];
    const TField* field = DataSet()->FindField(FGroups->Fields[size_t(group.Level)]);
    if (!field || group.EndRow > DataSet()->RowCount()) // it has gone, and nobody was told yet
        return;
    const TLook& look = Look();
    // RecNo counts from 1 and rows from 0. A closed group from row 2 up to 4 is highlighted at
    // RecNo 3 or 4, since the current row has no line of its own then.
    const int row = DataSet()->RecNo() - 1;
    const bool hidesCurrentRow = !group.IsOpen && group.FirstRow <= row && row < group.EndRow;
    painter.fillRect(rectangle, hidesCurrentRow ? look.Selection : look.Window);
    painter.setPen(look.Line);
    painter.drawLine(rectangle.bottomLeft(), rectangle.bottomRight());
    painter.setPen(look.Text);
    if (shown.IsFooter) {
        PaintSummaries(painter, rectangle, shown.Group);
        return;
    }
    // The four texts go into one call of arg, as chained calls would also replace a "%3" standing
    // in a title or value. The first row can speak for the group because its rows share the value.
    QString text = QString("%1  %2: %3 (%4)")
                       .arg(group.IsOpen ? "▾" : "▸", TitluCamp(*field),
                            field->DisplayText(DataSet()->RowAt(group.FirstRow)),
                            QString::number(group.EndRow - group.FirstRow));
    // Hidden columns have their say here too, since this text doesn't stand under their titles.
    for (int i = 0; i < int(Columns().size()); ++i) {
        const QString& name = Columns()[size_t(i)].FieldName;
        const TColumnView view = ColumnView(name);
        const QString summary = Summary(name, view.GroupRow, view.GroupFormat, shown.Group);
        if (!summary.isEmpty())
            text += QString("   %1 %2: %3").arg(SummaryName(view.GroupRow), TitleOf(i), summary);
    }
    // Names are indented by level: 6 pixels for level 0, 24 for level 1.
    painter.drawText(rectangle.adjusted(6 + 18 * group.Level, 0, 0, 0),
                     Qt::AlignVCenter | Qt::TextSingleLine, text);
}

/// Of a group, or of all rows for −1, each under its column.
void TTableView::PaintSummaries(QPainter& painter, const QRect& rectangle, int group) const {
    for (size_t i = 0; i < Columns().size(); ++i) {
        const TGridColumn& column = Columns()[i];
        const QRect title = TitleRectangle(int(i));
        const TColumnView view = ColumnView(column.FieldName);
        const TSummaryKind kind = group < 0 ? view.Footer : view.GroupFooter;
        // A column whose title takes no room has no place for its summary.
        if (kind == TSummaryKind::None || title.isEmpty())
            continue;
        // For a title at 100 that is 80 wide, the cell starts at 104 and is 71 wide, which leaves
        // 4 pixels free on the left and 5 on the right.
        const QRect cell(title.left() + 4, rectangle.top(), title.width() - 9, rectangle.height());
        const QString text = Summary(column.FieldName, kind,
                                     group < 0 ? view.FooterFormat : view.GroupFooterFormat, group);
        // Text that is too wide loses its beginning, so the last digits and the unit stay lined
        // up, and the dots show that it was cut.
        painter.drawText(cell, Qt::AlignVCenter | Qt::AlignRight | Qt::TextSingleLine,
                         painter.fontMetrics().elidedText(text, Qt::ElideLeft, cell.width()));
    }
}

void TTableView::TFooter::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    painter.fillRect(rect(), Look().Title);
    painter.setPen(Look().Text);
    // Without open data just the background is drawn, as summaries need rows.
    if (FView.DataSet() && FView.DataSet()->Active())
        FView.PaintSummaries(painter, rect(), -1);
}
