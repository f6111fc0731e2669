/*
 * Ties a dataset to a scrolled table: its notices arrive in OnNotice, which renews columns, layout
 * and scroll position and closes an editor that no longer fits the current row. LayOut is where
 * most changes end up; it settles the column widths, then the scroll ranges, then asks for rows
 * that are about to be seen. The vertical scroll bar counts lines and the horizontal one pixels,
 * and the rectangles of titles and cells are derived from both. Rows count from 0 but RecNo from
 * 1, hence the steps of one between them.
 */
#include "desktop/controls/grid/grid.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/column_width.h"
#include "desktop/controls/grid/internal/grid_state.h"
#include "foundation/translation/process_translator.h"

#include <QEvent>
#include <QScrollBar>

TDBGrid::TDBGrid(QWidget* parent) : QAbstractScrollArea(parent) {
    setFocusPolicy(Qt::StrongFocus);
    setFrameShape(QFrame::StyledPanel);
    viewport()->setMouseTracking(true);
    horizontalScrollBar()->setSingleStep(20);
}

TDBGrid::~TDBGrid() = default;

// What was typed into an open cell is dropped, not stored. The closing notice is sent by hand,
// also for a null dataset, so that a new dataset and a reopened one go through the same reset.
void TDBGrid::SetDataSet(TDataSet* dataSet) {
    if (dataSet == FDataSet)
        return;
    CloseEditor();
    FDataSet = dataSet;
    FSubscription = {};
    if (dataSet)
        FSubscription = dataSet->Subscribe([this](TDataSetNotice notice) { OnNotice(notice); });
    OnNotice(TDataSetNotice::Opened);
}

void TDBGrid::OnNotice(TDataSetNotice notice) {
    switch (notice) {
    case TDataSetNotice::Destroyed:
        FDataSet = nullptr;
        [[fallthrough]];
    case TDataSetNotice::Closed:
    case TDataSetNotice::Opened:
        CloseEditor();
        FCanFetch = true;
        // No current row has this number, so the check at the end scrolls to the current one.
        FShownRecNo = 0;
        if (!FHasOwnColumns && FDataSet && FDataSet->Active())
            SetColumnsFromFields();
        RowsChanged();
        LayOut();
        verticalScrollBar()->setValue(0);
        break;
    case TDataSetNotice::Rows:
        RowsChanged();
        LayOut();
        break;
    default:
        break;
    }
    // FDataSet can be null here after Destroyed, but then CloseEditor has already emptied FEditing
    // and the comparison isn't reached.
    if (FEditing && FEditing->RecNo != FDataSet->RecNo())
        CloseEditor();
    // Compared with the row scrolled to last, so that other notices don't undo the user's own
    // scrolling.
    if (FDataSet && FDataSet->Active() && FDataSet->RecNo() != FShownRecNo)
        ShowCurrentCell();
    viewport()->update();
}

// Columns

void TDBGrid::SetColumns(std::vector<TGridColumn> columns) {
    // The order matters: the selected name is read before the columns are replaced, and the widths
    // are laid out before SelectField scrolls to the column. If that field is gone or hidden, the
    // clamped index stays: 5 becomes 2 when three columns are left.
    FHasOwnColumns = true;
    CloseEditor();
    FDrag.reset();
    const QString selected = SelectedFieldName();
    FColumns = std::move(columns);
    FCurrentColumn = std::clamp(FCurrentColumn, 0, std::max(int(FColumns.size()) - 1, 0));
    LayOut();
    SelectField(selected);
}

// A new column goes right behind that of the field before it. With columns B, A and fields A, B,
// C, the new C follows B, which gives B, C, A. Hidden fields get no new column, but one that is
// there already stays.
void TDBGrid::SetColumnsFromFields() {
    const bool hadOwnColumns = FHasOwnColumns;
    std::vector<TGridColumn> columns = FColumns;
    const auto find = [&](const QString& name) {
        return std::find_if(columns.begin(), columns.end(),
                            [&](const TGridColumn& column) { return column.Is(name); });
    };
    std::erase_if(columns, [this](const TGridColumn& column) {
        return !FDataSet || !FDataSet->FindField(column.FieldName);
    });
    auto behind = columns.begin(); // the column of the field before
    for (int i = 0; FDataSet && i < FDataSet->FieldCount(); ++i) {
        const QString& name = FDataSet->Field(i).Name();
        const auto known = find(name);
        if (known == columns.end() && !FDataSet->Field(i).Visible())
            continue;
        // An insertion may move the vector's storage, so the position is taken anew from what
        // insert returns.
        behind = (known == columns.end() ? columns.insert(behind, {name}) : known) + 1;
    }
    SetColumns(std::move(columns));
    // SetColumns has marked the columns as the caller's own; without this, the next dataset opened
    // would no longer bring its fields along.
    FHasOwnColumns = hadOwnColumns;
}

// Null while the dataset is closed or lacks the field. The column must be a valid index.
const TField* TDBGrid::FieldOf(int column) const {
    return FDataSet && FDataSet->Active() ? FDataSet->FindField(FColumns[size_t(column)].FieldName)
                                          : nullptr;
}

QString TDBGrid::TitleOf(int column) const {
    const TGridColumn& shown = FColumns[size_t(column)];
    if (!shown.Title.isEmpty())
        return shown.Title;
    const TField* field = FieldOf(column);
    return field ? TitluCamp(*field) : NumeCampTradus(shown.FieldName);
}

QString TDBGrid::SelectedFieldName() const {
    return FColumns.empty() ? QString() : FColumns[size_t(FCurrentColumn)].FieldName;
}

// Goes through GoToColumn, which first commits an open cell and stays where it is if that is
// refused.
void TDBGrid::SelectField(const QString& fieldName) {
    for (size_t i = 0; i < FColumns.size(); ++i) {
        if (FColumns[i].Is(fieldName) && FColumns[i].Visible)
            return GoToColumn(int(i));
    }
}

// Places

int TDBGrid::LineHeight() const {
    return fontMetrics().height() + 2 * Look().CellPadding + 1;
}

QRect TDBGrid::LinesRectangle() const {
    // The first title line is at least as high as a control, and further ones add just the line
    // spacing: with 21, 26 and 16, two lines take 26 + 16 = 42.
    const int titles = std::max(LineHeight(), Look().ControlHeight) +
                       (FTitleLines - 1) * fontMetrics().lineSpacing();
    return viewport()->rect().adjusted(StripWidth, titles, 0, 0);
}

int TDBGrid::ColumnLeft(int column) const {
    int left = StripWidth - horizontalScrollBar()->value();
    for (int i = 0; i < column; ++i)
        left += FColumns[size_t(i)].Visible ? FColumns[size_t(i)].Width : 0;
    return left;
}

QRect TDBGrid::TitleRectangle(int column) const {
    const TGridColumn& shown = FColumns[size_t(column)];
    return shown.Visible ? QRect(ColumnLeft(column), 0, shown.Width, LinesRectangle().top())
                         : QRect();
}

QRect TDBGrid::CellRectangle(int row, int column) const {
    QRect rectangle = TitleRectangle(column);
    const int line = LineOfRow(row) - verticalScrollBar()->value();
    rectangle.moveTop(LinesRectangle().top() + line * LineHeight());
    rectangle.setHeight(LineHeight());
    return rectangle;
}

void TDBGrid::SetTitleLines(int count) {
    FTitleLines = count;
    LayOut();
}

void TDBGrid::SetRoomBehindColumns(int width) {
    if (std::exchange(FRoomBehindColumns, width) != width)
        LayOut();
}

int TDBGrid::LineAt(int y) const {
    const int below = y - LinesRectangle().top();
    const int line = verticalScrollBar()->value() + below / LineHeight();
    // Division rounds towards zero, so 5 pixels above the lines would count as the first visible
    // one without the test of below.
    return below >= 0 && line < LineCount() ? line : -1;
}

int TDBGrid::ColumnAt(int x) const {
    for (size_t i = 0; i < FColumns.size() && x >= StripWidth; ++i) {
        const QRect title = TitleRectangle(int(i));
        if (!title.isEmpty() && x >= title.left() && x <= title.right())
            return int(i);
    }
    return -1;
}

// 0 without a pick list, which leaves the field's own width to decide in LayOut. The texts
// measured are those users read, not the stored values.
int TDBGrid::WidestChoice(const TGridColumn& column) const {
    int width = 0;
    for (const QString& value : column.PickList) {
        const QString text = column.ShownText ? column.ShownText(-1, value) : value;
        width = std::max(width, fontMetrics().horizontalAdvance(text) + 10 + LineHeight());
    }
    return width;
}

void TDBGrid::LayOut() {
    int width = 0;
    for (size_t i = 0; i < FColumns.size(); ++i) {
        TGridColumn& column = FColumns[i];
        // A width that is set wins, then the first width, then one worked out from the field.
        // While there is no field the width stays 0, and a later layout tries again.
        if (column.Width <= 0)
            column.Width = column.FirstWidth;
        if (const TField* field = column.Width <= 0 ? FieldOf(int(i)) : nullptr)
            column.Width = std::max(LatimeImplicitaColoana(field, *this), WidestChoice(column));
        width += column.Visible ? column.Width : 0;
    }
    const QRect lines = LinesRectangle();
    width += FRoomBehindColumns;
    horizontalScrollBar()->setPageStep(lines.width());
    horizontalScrollBar()->setRange(0, std::max(width - lines.width(), 0));
    const int fitting = std::max(lines.height() / LineHeight(), 1);
    verticalScrollBar()->setPageStep(fitting);
    // With 100 lines and room for 12, the last scroll position is 88.
    verticalScrollBar()->setRange(0, std::max(LineCount() - fitting, 0));
    FetchSeenRows();
    viewport()->update();
    emit ColumnsPlaced();
}

/// Later, since the dataset may be telling of a change right now.
void TDBGrid::FetchSeenRows() {
    const int seen = verticalScrollBar()->value() + 2 * verticalScrollBar()->pageStep();
    if (!FCanFetch || !FDataSet || FDataSet->AllFetched() || seen <= FDataSet->RowCount())
        return;
    const auto fetch = [this, seen] {
        // FCanFetch stays false while a fetch is waiting or running, so notices that come
        // meanwhile don't queue another. An error leaves it false, which keeps the same failure
        // from being told over and over.
        FCanFetch = FDataSet && FDataSet->Active() &&
                    Attempt(this, [&] { FDataSet->FetchRows(seen + FetchedAhead); });
        // The user may have scrolled on while the fetch was waiting.
        FetchSeenRows();
    };
    FCanFetch = false;
    QMetaObject::invokeMethod(this, fetch, Qt::QueuedConnection);
}

void TDBGrid::ShowCurrentCell() {
    FShownRecNo = FDataSet->RecNo();
    const int line = LineOfRow(FShownRecNo - 1);
    QScrollBar& bar = *verticalScrollBar();
    if (line >= bar.maximum() + bar.pageStep())
        LayOut(); // a row that is being entered has no room yet
    if (line >= 0 && line < bar.value())
        bar.setValue(line);
    else if (line >= bar.value() + bar.pageStep())
        bar.setValue(line - bar.pageStep() + 1);
}

void TDBGrid::scrollContentsBy(int dx, int) {
    if (FEditing)
        FEditing->Editor.Widget->setGeometry(EditorRectangle());
    FetchSeenRows();
    viewport()->update();
    if (dx)
        emit ColumnsPlaced();
}

/// What is seen of the current row stays in view, with what is being typed there.
void TDBGrid::resizeEvent(QResizeEvent*) {
    const QScrollBar& bar = *verticalScrollBar();
    const int line = FDataSet && FDataSet->Active() ? LineOfRow(FDataSet->RecNo() - 1) : -1;
    // Asked before LayOut, which changes the page step and so what counts as seen.
    const bool isSeen = line >= bar.value() && line < bar.value() + bar.pageStep();
    LayOut();
    if (isSeen)
        ShowCurrentCell();
    if (FEditing)
        FEditing->Editor.Widget->setGeometry(EditorRectangle());
}

void TDBGrid::changeEvent(QEvent* event) {
    QAbstractScrollArea::changeEvent(event);
    if (event->type() == QEvent::FontChange || event->type() == QEvent::StyleChange)
        LayOut();
}

// Lines of a plain grid

int TDBGrid::LineCount() const {
    return FDataSet ? FDataSet->RowCount() : 0;
}

// Lines and rows are the same here. A grid that overrides one of these mappings must keep it in
// step with the other and with LineCount, since scrolling and cell places rely on them.
int TDBGrid::RowOfLine(int line) const {
    return line;
}

int TDBGrid::LineOfRow(int row) const {
    return row;
}
