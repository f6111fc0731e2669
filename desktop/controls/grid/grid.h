#pragma once

#include "desktop/controls/grid/cell_text.h"
#include "desktop/controls/grid/grid_column.h"
#include "platform/data/dataset.h"

#include <QAbstractScrollArea>
#include <QPointer>

/// A dataset as a table. The dataset's current row is the grid's; only what is seen is read, and
/// rows are fetched as they are scrolled to. It starts read-only.
///
/// Arrows, page keys, Home, End and with Ctrl the ends of the table move; Ctrl+C copies the cell.
/// Where the grid may be edited, typing, F2 or Enter open the cell, Enter and Tab keep the change,
/// and Esc takes back first the cell's and then the row's.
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
    /// One for each field, in the fields' order; columns that were there keep their settings.
    void SetColumnsFromFields();
    /// Where a column stands in the grid, also when it is scrolled out of sight; empty when hidden.
    QRect TitleRectangle(int column) const;
    QRect CellRectangle(int row, int column) const;

    QString SelectedFieldName() const; ///< of the current cell; empty without columns
    void SelectField(const QString& fieldName);

    void SetReadOnly(bool readOnly);
    bool ReadOnly() const { return FReadOnly; }
    void SetRowSelect(bool rowSelect); ///< whole rows are marked instead of cells
    bool RowSelect() const { return FRowSelect; }

    // Editing
    bool IsEditingCell() const { return FEditor; }
    void EditCell();   ///< opens the current cell, unless it can't be changed
    bool CommitCell(); ///< false when the text isn't accepted: the cell stays open
    void CancelCell();

    /// Paints over a cell that the grid has drawn.
    std::function<void(QPainter& painter, const TGridCell& cell)> OnDrawCell;
    /// Gets each key first; true keeps it from the grid.
    std::function<bool(QKeyEvent& event)> OnKeyDown;
    std::function<void(const QString& fieldName)> OnEditButtonClick;

    QSize sizeHint() const override { return {480, 240}; }

signals:
    void TitleClicked(const QString& fieldName, Qt::KeyboardModifiers modifiers);
    void CellClicked(const QString& fieldName);
    void CellDoubleClicked(const QString& fieldName);
    void ColumnMoved();
    void ColumnsPlaced(); ///< columns changed their places or widths, or were scrolled

protected:
    // A line shows a row, or something about rows. These three are for grids that show both.
    virtual int LineCount() const;
    virtual int RowOfLine(int line) const; ///< −1 without a row
    virtual int LineOfRow(int row) const;
    virtual void PaintLine(QPainter& painter, int line, const QRect& rectangle);
    virtual void RowsChanged() {} ///< before they are painted anew

    void PaintRow(QPainter& painter, int row, const QRect& rectangle);
    void GoToRow(int row);     ///< raises what posting a changed row raises
    int LineAt(int y) const;   ///< −1 above and below the lines
    int ColumnAt(int x) const; ///< −1 beside the columns
    int LineHeight() const;
    QRect LinesRectangle() const; ///< the viewport without titles and the strip at the left
    void LayOut();                ///< after anything that changes places or the number of lines

    bool event(QEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void scrollContentsBy(int dx, int dy) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    struct TDrag;
    void OnNotice(TDataSetNotice notice);

    TDataSet* FDataSet = nullptr;
    TSubscription FSubscription;
    std::vector<TGridColumn> FColumns;
    bool FHasOwnColumns = false;
    int FCurrentColumn = 0;
    bool FReadOnly = true;
    bool FRowSelect = false;
    QPointer<QWidget> FEditor;
    std::unique_ptr<TDrag> FDrag; ///< a title that is moved or made wider
};
