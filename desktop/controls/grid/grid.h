#pragma once

#include "desktop/controls/grid/cell_text.h"
#include "desktop/controls/grid/grid_column.h"
#include "platform/data/dataset.h"

#include <QAbstractScrollArea>
#include <QElapsedTimer>

/// A dataset as a table. The dataset's current row is the grid's; only what is seen is read, and
/// rows are fetched as they are scrolled to. It starts read-only.
///
/// Arrows, page keys, Home, End and with Ctrl the ends of the table move; Ctrl+C copies the cell.
/// Where the grid may be edited, typing, F2 or Enter open the cell, Enter and Tab keep the change,
/// and Esc takes back first the cell's and then the row's. Delete empties the cell, and Space turns
/// a check box.
class TDBGrid : public QAbstractScrollArea {
    Q_OBJECT
public:
    explicit TDBGrid(QWidget* parent = nullptr);
    ~TDBGrid() override;

    /// Not owned. A dataset that is destroyed takes itself out of the grid.
    void SetDataSet(TDataSet* dataSet);
    TDataSet* DataSet() const { return FDataSet; }

    // Columns, in their order from the left. Change a copy and hand it back. A grid whose columns
    // were never set has one for each field of the dataset.
    const std::vector<TGridColumn>& Columns() const { return FColumns; }
    void SetColumns(std::vector<TGridColumn> columns);
    /// One for each field. Those that were there keep their order and settings.
    void SetColumnsFromFields();
    QString TitleOf(int column) const; ///< what users read above it

    // Places in the viewport, also of what is scrolled out of sight; empty for a hidden column.
    QRect TitleRectangle(int column) const;
    QRect CellRectangle(int row, int column) const;
    QRect LinesRectangle() const; ///< all but the titles and the strip at the left
    /// Lets the last columns be scrolled that much further, from below what lies over them.
    void SetRoomBehindColumns(int width);

    QString SelectedFieldName() const; ///< of the current cell; empty without columns
    void SelectField(const QString& fieldName);
    void ShowCurrentCell(); ///< scrolls back to its row

    void SetReadOnly(bool readOnly);
    bool ReadOnly() const { return FReadOnly; }
    void SetRowSelect(bool rowSelect); ///< whole rows are marked instead of cells
    bool RowSelect() const { return FRowSelect; }

    void SetGridLines(bool vertical, bool horizontal);
    void SetTitleLines(int count); ///< for long titles above narrow columns

    // Editing
    bool IsEditingCell() const { return FEditing != nullptr; }
    bool IsCellChanged() const; ///< whether something was typed into the open one
    void EditCell();            ///< opens the current cell, unless it can't be changed
    bool CommitCell();          ///< false when the text isn't accepted: the cell stays open
    void CancelCell();
    /// Writes the open cell and its row; a row in which nothing was changed is let go. Raises what
    /// keeps them from being written.
    void Post();

    /// Paints over a cell that the grid has drawn.
    std::function<void(QPainter& painter, const TGridCell& cell)> OnDrawCell;
    /// Gets each key first; true keeps it from the grid.
    std::function<bool(QKeyEvent& event)> OnKeyDown;
    std::function<void(const QString& fieldName)> OnEditButtonClick;
    /// Comes before the user changes the current cell; what it raises is told, and keeps him from
    /// it.
    std::function<void()> BeforeChangeCell;

    QSize sizeHint() const override { return {480, 240}; }

signals:
    void TitleClicked(const QString& fieldName, Qt::KeyboardModifiers modifiers);
    void FieldSelected(); ///< the current cell may be in another column
    void CellClicked(const QString& fieldName);
    void CellDoubleClicked(const QString& fieldName);
    void ColumnMoved();
    void ColumnsPlaced(); ///< columns changed their places or widths, or were scrolled

protected:
    // A line shows a row, or something about rows: for grids that show both.
    virtual int LineCount() const;
    virtual int RowOfLine(int line) const; ///< −1 when it shows none
    virtual int LineOfRow(int row) const;
    virtual void PaintLine(QPainter& painter, int line, const QRect& rectangle);
    virtual void RowsChanged() {} ///< before they are painted anew

    void PaintRow(QPainter& painter, int row, const QRect& rectangle);
    void PaintTitles(QPainter& painter);
    int LineAt(int y) const;   ///< −1 above and below the lines
    int ColumnAt(int x) const; ///< −1 beside the columns
    int LineHeight() const;
    void LayOut(); ///< after what changes places or the number of lines

    bool viewportEvent(QEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;
    bool focusNextPrevChild(bool next) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void scrollContentsBy(int dx, int dy) override;
    void changeEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    struct TEditing;
    struct TDrag;
    void OnNotice(TDataSetNotice notice);
    void FetchSeenRows();
    const TField* FieldOf(int column) const;
    bool CanEdit(int column) const;
    int ColumnLeft(int column) const; ///< also of the place behind the last one
    void GoToLine(int line);
    void GoToRow(int row); ///< raises what posting a changed row raises
    void GoToColumn(int column);
    int VisibleColumn(int column, int step) const;
    bool ComesLate(const QKeyEvent& key);
    bool GoToNextCell(int step);
    void CopyCell() const;
    void PressCell(const QMouseEvent& event);
    int BorderAt(const QPoint& point) const; ///< the column whose width it changes, or −1
    int SeenWidth(int column) const;
    int WidestChoice(const TGridColumn& column) const;
    void ChangeCell(const QVariant& value);
    void StoreEditor();
    void OpenEditor(const QString& typed);
    QRect EditorRectangle() const;
    void RefuseCell(std::exception_ptr error);
    void CloseEditor();

    TDataSet* FDataSet = nullptr;
    TSubscription FSubscription;
    std::vector<TGridColumn> FColumns;
    std::vector<const TField*> FPaintedFields; ///< of the columns, while painting
    bool FHasOwnColumns = false;
    int FCurrentColumn = 0;
    int FRoomBehindColumns = 0;
    int FTitleLines = 1;
    int FShownRecNo = 0; ///< scrolled to last
    bool FReadOnly = true;
    bool FRowSelect = false;
    bool FVerticalLines = true;
    bool FHorizontalLines = true;
    bool FCanFetch = true;              ///< false after an error, until the dataset is opened again
    std::unique_ptr<TEditing> FEditing; ///< the cell that is open
    std::unique_ptr<TDrag> FDrag;       ///< the title that is being moved or made wider
    QElapsedTimer FPressed;             ///< since a key was pressed
    quint64 FPressTime = 0;             ///< by the keys' own clock
};
