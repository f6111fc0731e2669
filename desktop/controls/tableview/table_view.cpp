/*
 * Adds ordering, grouping, summaries and the box of active groups and filters to the grid. Views
 * of columns are changed through SetColumnViews, where OrderRows sets the dataset's order before
 * RowsChanged builds FGroups and LayOut places the lines. That order matters, because groups are
 * runs of neighbouring rows. LineCount, RowOfLine and LineOfRow translate between rows and lines,
 * which are the same while FGroups is empty. ShowGroupByBox and PlaceMargins look after what
 * stands above and below the rows.
 */
#include "desktop/controls/tableview/table_view.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/tableview/internal/footer.h"
#include "desktop/controls/tableview/internal/groups.h"
#include "desktop/controls/tableview/internal/summary.h"

#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QPushButton>

TTableView::TTableView(QWidget* parent)
    : TDBGrid(parent), FGroups(new TGroups), FGroupByBox(new QWidget(this)),
      FFooter(new TFooter(*this)) {
    new QHBoxLayout(FGroupByBox);
    FGroupByBox->layout()->setContentsMargins(4, 2, 4, 2);
    connect(this, &TDBGrid::TitleClicked, this, &TTableView::OrderByTitle);
    connect(this, &TDBGrid::ColumnsPlaced, FFooter, qOverload<>(&QWidget::update));
    // Comes last, since it already uses the groups, the box with its layout and the footer.
    SetOptions({});
}

TTableView::~TTableView() {
    // Done in the body, while this class's overrides and members still exist. Virtual calls from
    // the base destructor would no longer reach them.
    SetDataSet(nullptr); // which lays out the lines once more
}

TColumnView TTableView::ColumnView(const QString& fieldName) const {
    // Keys are in upper case, so names are found whatever their case. A column that was never set
    // gets a default view.
    return FViews.value(fieldName.toUpper());
}

void TTableView::SetColumnView(const QString& fieldName, const TColumnView& view) {
    QHash<QString, TColumnView> views = FViews;
    views[fieldName.toUpper()] = view;
    SetColumnViews(views);
}

void TTableView::SetColumnViews(const QHash<QString, TColumnView>& views) {
    // OrderRows reads the views from FViews, so the new ones must be in place before it runs. If
    // it throws, the old ones come back and the box isn't rebuilt.
    QHash<QString, TColumnView> old = std::exchange(FViews, {});
    for (auto view = views.begin(); view != views.end(); ++view)
        FViews[view.key().toUpper()] = view.value();
    try {
        OrderRows();
    } catch (...) {
        FViews = old;
        throw;
    }
    ShowGroupByBox();
}

void TTableView::SetOptions(const TViewOptions& options) {
    FOptions = options;
    // The first argument is false for None and Horizontal, the second for None and Vertical. Other
    // values turn on both.
    SetGridLines(
        options.GridLines != TGridLines::None && options.GridLines != TGridLines::Horizontal,
        options.GridLines != TGridLines::None && options.GridLines != TGridLines::Vertical);
    FFooter->setVisible(options.Footer);
    ShowGroupByBox();
    RowsChanged();
    LayOut();
}

// Order

std::vector<QString> TTableView::GroupFields() const {
    std::vector<QString> fields;
    for (const TGridColumn& column : Columns()) {
        // Needs a dataset as soon as a column is grouped, so callers check for one first. Columns
        // whose field the dataset lacks are left out.
        if (ColumnView(column.FieldName).GroupIndex >= 0 && DataSet()->FindField(column.FieldName))
            fields.push_back(column.FieldName);
    }
    std::sort(fields.begin(), fields.end(), [this](const QString& a, const QString& b) {
        return ColumnView(a).GroupIndex < ColumnView(b).GroupIndex;
    });
    return fields;
}

/// Groups first, and the order of the titles within them.
void TTableView::OrderRows() {
    if (!DataSet() || !DataSet()->Active())
        return;
    std::vector<QString> names = GroupFields();
    const size_t groups = names.size();
    for (const TGridColumn& column : Columns()) {
        const TColumnView view = ColumnView(column.FieldName);
        // A grouped column is already in the list, so its own SortIndex plays no part here.
        if (view.SortIndex >= 0 && view.GroupIndex < 0 && DataSet()->FindField(column.FieldName))
            names.push_back(column.FieldName);
    }
    // Only the names behind the groups are sorted, and the groups stay in front. A group on A and
    // a descending title B give "A;B DESC".
    std::sort(names.begin() + ptrdiff_t(groups), names.end(),
              [this](const QString& a, const QString& b) {
                  return ColumnView(a).SortIndex < ColumnView(b).SortIndex;
              });
    QStringList order;
    for (const QString& name : names)
        order += ColumnView(name).Descending ? name + " DESC" : name;
    DataSet()->RecordCount(); // groups and summaries are of all rows
    DataSet()->SetIndexFieldNames(order.join(';'));
    RowsChanged();
    LayOut();
}

void TTableView::OrderByTitle(const QString& fieldName, Qt::KeyboardModifiers modifiers) {
    // Works on a copy, so the shown views stay as they are if the new order fails.
    QHash<QString, TColumnView> views = FViews;
    TColumnView& view = views[fieldName.toUpper()];
    int last = 0;
    for (TColumnView& other : views) {
        // Without Ctrl the clicked title replaces the order of the others, except that of group
        // columns. With Ctrl it is added: after the indexes 0 and 1 it gets 2.
        if (&other != &view && !(modifiers & Qt::ControlModifier) && other.GroupIndex < 0)
            other.SortIndex = -1;
        last = std::max(last, other.SortIndex + 1);
    }
    // Repeated clicks go from ascending to descending to no order. A group column can't lose its
    // order and just switches between the two directions.
    if (view.SortIndex < 0 && view.GroupIndex < 0) {
        view.SortIndex = last;
        view.Descending = false;
    } else if (!view.Descending) {
        view.Descending = true;
    } else {
        view.SortIndex = -1;
        view.Descending = false;
    }
    Attempt(this, [&] { SetColumnViews(views); });
}

// Lines

void TTableView::RowsChanged() {
    FFooter->update();
    if (!DataSet() || !DataSet()->Active())
        return FGroups->Clear();
    if (!FFilters.empty() && !DataSet()->Filtered()) { // the program has ended them
        FFilters.clear();
        ShowGroupByBox();
    }
    TGroups::TGrouping grouping{*DataSet(), GroupFields(), FOptions.GroupFooters};
    for (const TGridColumn& column : Columns()) {
        const TColumnView view = ColumnView(column.FieldName);
        const TField* field = DataSet()->FindField(column.FieldName);
        if (!field || (!view.SortByGroupSummary && !view.SortByGroupFooterSummary))
            continue;
        const TSummaryKind kind = view.SortByGroupSummary ? view.GroupRow : view.GroupFooter;
        // Holds grouping by reference, which is fine because Build uses it before this method
        // returns. If several columns ask for ranking, the last one counts.
        grouping.Rank = [this, field, kind, &grouping](const TGroup& group) {
            const double value =
                SummaryValue(*DataSet(), *field, kind, group.FirstRow, group.EndRow).value_or(0);
            // Groups are sorted with the smallest rank first, so descending negates: sums 5 and 8
            // become −5 and −8, and 8 leads. A group without a value ranks as 0.
            return ColumnView(grouping.Fields[size_t(group.Level)]).Descending ? -value : value;
        };
    }
    FGroups->Build(grouping);
}

int TTableView::LineCount() const {
    return FGroups->IsEmpty() ? TDBGrid::LineCount() : int(FGroups->Lines.size());
}

/// The line of a closed group stands for its first row, so that keys reach it.
int TTableView::RowOfLine(int line) const {
    if (FGroups->IsEmpty())
        return line;
    const TGroups::TLine& shown = FGroups->Lines[size_t(line)];
    const bool isClosed = shown.Group >= 0 && !FGroups->Groups[size_t(shown.Group)].IsOpen;
    // Open group rows and footers give −1, as they stand for no row.
    return isClosed ? FGroups->Groups[size_t(shown.Group)].FirstRow : shown.Row;
}

int TTableView::LineOfRow(int row) const {
    // A row outside the known range, such as −1, comes back unchanged.
    const bool isKnown = row >= 0 && row < int(FGroups->LinesOfRows.size());
    return FGroups->IsEmpty() || !isKnown ? row : FGroups->LinesOfRows[size_t(row)];
}

void TTableView::ToggleGroup(int group) {
    // Copied, because RowsChanged builds the groups anew. Closed goes by path and so outlives
    // that.
    const QString path = FGroups->Groups[size_t(group)].Path;
    if (!FGroups->Closed.remove(path))
        FGroups->Closed.insert(path);
    RowsChanged();
    LayOut();
}

void TTableView::keyPressEvent(QKeyEvent* event) {
    const bool isPlus = event->key() == Qt::Key_Plus;
    if (FGroups->IsEmpty() || IsEditingCell() || (!isPlus && event->key() != Qt::Key_Minus))
        return TDBGrid::keyPressEvent(event);
    // The innermost group around the current row that the key can change
    const int row = DataSet()->RecNo() - 1;
    int found = -1;
    for (size_t i = 0; i < FGroups->Groups.size(); ++i) {
        const TGroup& group = FGroups->Groups[i];
        const bool hasRow = group.FirstRow <= row && row < group.EndRow;
        // Outer groups come before inner ones in the list, so for minus the last match is the
        // innermost. If that one is already closed, minus closes the open group around it. Plus
        // finds the closed group that hides the row, since nothing inside a closed group is
        // listed.
        if (hasRow && group.IsOpen != isPlus && (found < 0 || !isPlus))
            found = int(i);
    }
    if (found >= 0)
        ToggleGroup(found);
}

void TTableView::mousePressEvent(QMouseEvent* event) {
    const int line = LineAt(event->position().toPoint().y());
    // Clicks on rows and beside the lines belong to the grid. On a group's own lines the left
    // button toggles the group, but a footer ignores it.
    if (line < 0 || FGroups->IsEmpty() || FGroups->Lines[size_t(line)].Row >= 0)
        return TDBGrid::mousePressEvent(event);
    if (event->button() == Qt::LeftButton && !FGroups->Lines[size_t(line)].IsFooter)
        ToggleGroup(FGroups->Lines[size_t(line)].Group);
}

// What stands around the rows

void TTableView::PlaceMargins() {
    // isHidden() rather than isVisible(), which is false until the window itself is shown and
    // would leave no room for the box.
    const int box = FGroupByBox->isHidden() ? 0 : Look().ControlHeight + 4;
    const int footer = FOptions.Footer ? fontMetrics().height() + 2 * Look().CellPadding + 2 : 0;
    setViewportMargins(0, box, 0, footer);
    // Read after the margins are set, since they move the viewport that the box and the footer are
    // placed by.
    const QRect lines = viewport()->geometry();
    FGroupByBox->setGeometry(lines.left(), lines.top() - box, lines.width(), box);
    // The + 1 is needed because QRect::bottom() is the last line inside the rectangle.
    FFooter->setGeometry(lines.left(), lines.bottom() + 1, lines.width(), footer);
}

void TTableView::resizeEvent(QResizeEvent* event) {
    PlaceMargins();
    TDBGrid::resizeEvent(event);
}

void TTableView::changeEvent(QEvent* event) {
    TDBGrid::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        ShowGroupByBox();
}

/// A button for each group column and each filter, which ends it. Filters are always seen.
void TTableView::ShowGroupByBox() {
    auto& layout = static_cast<QHBoxLayout&>(*FGroupByBox->layout());
    while (QLayoutItem* item = layout.takeAt(0)) {
        // The stretch at the end has no widget, and deleting null does nothing.
        delete item->widget();
        delete item;
    }
    const auto addLabel = [&](const char* text) {
        auto* label = new QLabel(Tradus(text));
        label->setForegroundRole(QPalette::PlaceholderText);
        layout.addWidget(label);
    };
    const auto addButton = [&](QString text, std::function<void()> end) {
        // A single & would mark a shortcut letter in a button, so it is doubled to be shown.
        auto* button = new QPushButton(text.replace('&', "&&") + "  ×");
        // The grid keeps the keyboard when a button is clicked.
        button->setFocusPolicy(Qt::NoFocus);
        layout.addWidget(button);
        // Later, since the button goes with what it ends.
        connect(
            button, &QPushButton::clicked, this, [this, end] { Attempt(this, end); },
            Qt::QueuedConnection);
    };
    // GroupFields looks fields up in the dataset, so without an active one the list stays empty.
    const std::vector<QString> fields =
        DataSet() && DataSet()->Active() ? GroupFields() : std::vector<QString>();
    if (!fields.empty())
        addLabel("Grupat după:");
    for (const QString& name : fields) {
        // The name is captured by value, since the click comes long after the local list is gone.
        addButton(TitluCamp(DataSet()->FieldByName(name)), [this, name] {
            TColumnView view = ColumnView(name);
            view.GroupIndex = -1;
            SetColumnView(name, view);
        });
    }
    if (!FFilters.empty())
        addLabel("Filtrat după:");
    for (const TFilter& filter : FFilters)
        addButton(filter.Text, [this, name = filter.FieldName] { SetFilter({name, {}, {}}); });
    // The hint appears only when there is neither a group nor a filter.
    if (layout.count() == 0)
        addLabel("Click dreapta pe un titlu: filtrare, grupare, totaluri");
    layout.addStretch();
    FGroupByBox->setVisible(FOptions.GroupByBox || !FFilters.empty());
    // Must follow setVisible(), as the height of the box depends on it.
    PlaceMargins();
}
