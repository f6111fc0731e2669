#include "desktop/controls/base/errors.h"
#include "desktop/controls/grid/internal/grid_state.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QScrollBar>

void TDBGrid::GoToRow(int row) {
    FDataSet->FetchRows(row + 1);
    row = std::clamp(row, 0, FDataSet->RowCount() - 1);
    if (row + 1 != FDataSet->RecNo())
        FDataSet->GotoBookmark(FDataSet->BookmarkAt(row));
}

/// Lines without a row are passed over, on the way that the current row came.
void TDBGrid::GoToLine(int line) {
    if (!FDataSet || !FDataSet->Active() || FDataSet->IsEmpty() || !CommitCell())
        return;
    Attempt(this, [&] {
        FDataSet->FetchRows(line + 1);
        const int step = line < LineOfRow(FDataSet->RecNo() - 1) ? -1 : 1;
        line = std::clamp(line, 0, LineCount() - 1);
        while (line >= 0 && line < LineCount() && RowOfLine(line) < 0)
            line += step;
        if (line >= 0 && line < LineCount())
            GoToRow(RowOfLine(line));
    });
    if (FDataSet && FDataSet->Active())
        ShowCurrentCell();
}

void TDBGrid::GoToColumn(int column) {
    if (column < 0 || column >= int(FColumns.size()) || !CommitCell())
        return;
    FCurrentColumn = column;
    const QRect title = TitleRectangle(column);
    const QRect area = LinesRectangle();
    QScrollBar& bar = *horizontalScrollBar();
    if (title.left() < area.left())
        bar.setValue(bar.value() + title.left() - area.left());
    else if (title.right() > area.right())
        bar.setValue(bar.value() +
                     std::min(title.right() - area.right(), title.left() - area.left()));
    viewport()->update();
    emit FieldSelected();
}

/// The first visible column from there on, to the right or left; −1 when there is none.
int TDBGrid::VisibleColumn(int column, int step) const {
    const int count = int(FColumns.size());
    while (column >= 0 && column < count && !FColumns[size_t(column)].Visible)
        column += step;
    return column < count ? column : -1;
}

/// The next cell to the right or left, or else in the next row; false at the ends of the table.
bool TDBGrid::GoToNextCell(int step) {
    const int beside = VisibleColumn(FCurrentColumn + step, step);
    if (beside >= 0) {
        GoToColumn(beside);
        return true;
    }
    const int line = LineOfRow(FDataSet->RecNo() - 1) + step;
    if (line < 0 || line >= LineCount())
        return false;
    GoToLine(line);
    GoToColumn(VisibleColumn(step > 0 ? 0 : int(FColumns.size()) - 1, step));
    return true;
}

/// Tab walks through the cells where they can be changed, and leaves other grids.
bool TDBGrid::focusNextPrevChild(bool next) {
    const bool isWalking =
        !FReadOnly && !FRowSelect && FDataSet && FDataSet->Active() && !FDataSet->IsEmpty();
    if (isWalking && (!CommitCell() || GoToNextCell(next ? 1 : -1)))
        return true;
    return QAbstractScrollArea::focusNextPrevChild(next);
}

void TDBGrid::CopyCell() const {
    QStringList texts;
    for (size_t i = 0; i < FColumns.size(); ++i) {
        const TField* field = FieldOf(int(i));
        const bool isWanted = FRowSelect ? FColumns[i].Visible : int(i) == FCurrentColumn;
        if (isWanted && field && !FDataSet->IsEmpty())
            texts += CellText({{}, FColumns[i], *field, FDataSet->CurrentRow(), false, {}});
    }
    if (!texts.isEmpty())
        QGuiApplication::clipboard()->setText(texts.join('\t'));
}

/// Whether a held key has repeated while rows were still read. From a far server they take longer
/// than the key, and the grid would go on for long after it was let go.
bool TDBGrid::ComesLate(const QKeyEvent& key) {
    constexpr int patience = 100; // ms
    if (!key.isAutoRepeat() || !FPressed.isValid()) {
        FPressed.start();
        FPressTime = key.timestamp();
    }
    const qint64 held = quint32(key.timestamp() - FPressTime); // 0 on Wayland, where none pile up
    return held > 0 && FPressed.elapsed() - held > patience;
}

void TDBGrid::keyPressEvent(QKeyEvent* event) {
    if ((OnKeyDown && OnKeyDown(*event)) || ComesLate(*event))
        return;
    if (!FDataSet || !FDataSet->Active())
        return event->ignore();
    const bool hasCtrl = event->modifiers() & Qt::ControlModifier;
    const int line = LineOfRow(FDataSet->RecNo() - 1);
    const int page = std::max(verticalScrollBar()->pageStep() - 1, 1);
    if (event->matches(QKeySequence::Copy))
        return CopyCell();
    switch (event->key()) {
    case Qt::Key_Up:
        return GoToLine(line - 1);
    case Qt::Key_Down:
        return GoToLine(line + 1);
    case Qt::Key_PageUp:
        return GoToLine(line - page);
    case Qt::Key_PageDown:
        return GoToLine(line + page);
    case Qt::Key_Home:
        if (hasCtrl || FRowSelect)
            return GoToLine(0);
        return GoToColumn(VisibleColumn(0, 1));
    case Qt::Key_End:
        if (hasCtrl || FRowSelect) {
            Attempt(this, [&] { FDataSet->RecordCount(); });
            return GoToLine(LineCount() - 1);
        }
        return GoToColumn(VisibleColumn(int(FColumns.size()) - 1, -1));
    case Qt::Key_Left:
    case Qt::Key_Right: {
        const int step = event->key() == Qt::Key_Left ? -1 : 1;
        QScrollBar& bar = *horizontalScrollBar();
        if (FRowSelect)
            bar.setValue(bar.value() + step * bar.singleStep());
        else
            GoToColumn(VisibleColumn(FCurrentColumn + step, step));
        return;
    }
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_F2:
        if (!CanEdit(FCurrentColumn))
            return event->ignore(); // the window may have a use for it
        return EditCell();
    case Qt::Key_Space:
        if (CanEdit(FCurrentColumn) && FColumns[size_t(FCurrentColumn)].CheckBox)
            return EditCell();
        break;
    case Qt::Key_Delete:
        if (hasCtrl || !CanEdit(FCurrentColumn) || FColumns[size_t(FCurrentColumn)].EditButton)
            return event->ignore();
        return ChangeCell({});
    case Qt::Key_Escape:
        if (!FDataSet->IsEditing())
            return event->ignore();
        Attempt(this, [&] { FDataSet->Cancel(); });
        return;
    default:
        break;
    }
    const bool isTyping = !event->text().isEmpty() && event->text()[0].isPrint() && !hasCtrl &&
                          !(event->modifiers() & Qt::AltModifier);
    if (!isTyping || !CanEdit(FCurrentColumn))
        return event->ignore();
    OpenEditor(event->text());
}
