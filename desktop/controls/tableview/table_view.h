#pragma once

#include "desktop/controls/grid/grid.h"

#include <QHash>

/// What is told about the values of a column. The numbers stand in layout files.
enum class TSummaryKind { None, Sum, Min, Max, Count, Average };
enum class TGridLines { Both, None, Vertical, Horizontal };

/// What a table view does with a column besides showing it.
struct TColumnView {
    int GroupIndex = -1; ///< rows are grouped by it: its place among such columns
    int SortIndex = -1;  ///< its place among the columns of the order within groups
    bool Descending = false;
    TSummaryKind Footer = TSummaryKind::None;      ///< of all rows
    TSummaryKind GroupFooter = TSummaryKind::None; ///< below each group
    TSummaryKind GroupRow = TSummaryKind::None;    ///< beside the group's name

    bool operator==(const TColumnView&) const = default;
};

struct TViewOptions {
    bool Footer = true;
    bool GroupByBox = true; ///< names the columns that rows are grouped by
    bool GroupFooters = false;
    TGridLines GridLines = TGridLines::Both;
};

/// A grid whose rows the user orders, groups and sums up. A click on a title orders, first up, then
/// down, then not at all; the menus of titles, cells and the footer have the rest, and that of
/// cells also the widget's own actions. "+" and "-" open and close the current row's group.
class TTableView : public TDBGrid {
    Q_OBJECT
public:
    explicit TTableView(QWidget* parent = nullptr);
    ~TTableView() override;

    TColumnView ColumnView(const QString& fieldName) const;
    /// Raises what the dataset raises when rows can't be ordered by the field.
    void SetColumnView(const QString& fieldName, const TColumnView& view);
    void SetColumnViews(const QHash<QString, TColumnView>& views); ///< of all columns

    const TViewOptions& Options() const { return FOptions; }
    void SetOptions(const TViewOptions& options);

protected:
    int LineCount() const override;
    int RowOfLine(int line) const override;
    int LineOfRow(int row) const override;
    void PaintLine(QPainter& painter, int line, const QRect& rectangle) override;
    void RowsChanged() override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    struct TGroups;
    class TFooter;

    std::vector<QString> GroupFields() const; ///< by GroupIndex
    void OrderRows();
    void OrderByTitle(const QString& fieldName, Qt::KeyboardModifiers modifiers);
    void ToggleGroup(int group);
    void FilterByCell();
    void ShowTitleMenu(const QString& fieldName, const QPoint& place);
    void ShowCellMenu(const QPoint& place);
    void ShowSummaries(const TColumnView& view);
    QString Summary(const QString& fieldName, TSummaryKind kind, int group) const;
    void PaintSummaries(QPainter& painter, const QRect& rectangle, int group) const;
    void PlaceMargins();
    void ShowGroupByBox();

    QHash<QString, TColumnView> FViews; ///< by upper-case field name
    TViewOptions FOptions;
    std::unique_ptr<TGroups> FGroups;
    QWidget* FGroupByBox;
    TFooter* FFooter;
};
