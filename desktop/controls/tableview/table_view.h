#pragma once

#include "desktop/controls/grid/grid.h"
#include "platform/data/condition.h"

#include <QHash>

class QMenu;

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
    // How those three are written when they are numbers, such as "#,##0.0 h"; empty as usual
    QString FooterFormat = {};
    QString GroupFooterFormat = {};
    QString GroupFormat = {};
    // Groups stand in the order of that summary instead of that of their names.
    bool SortByGroupFooterSummary = false;
    bool SortByGroupSummary = false;

    bool operator==(const TColumnView&) const = default;
};

struct TViewOptions {
    bool Footer = true;
    bool GroupByBox = true; ///< names the columns that rows are grouped by
    bool GroupFooters = false;
    TGridLines GridLines = TGridLines::Both;

    // Saved and restored with a layout, for the programs that share its file. This view draws all
    // its rows alike, with one summary for each column.
    int GroupRowHeight = 0;
    int GroupRowStyle = 0;
    bool GroupFooterMultiSummaries = false;
};

/// A grid whose rows the user orders, filters, groups and sums up. A click on a title orders, first
/// up, then down, then not at all; the menus of titles, cells and the footer have the rest, and
/// that of cells also the widget's own actions. "+" and "-" open and close the current row's group.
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
    void changeEvent(QEvent* event) override;

private:
    struct TGroups;
    class TFooter;
    /// What the user asks of a column's values.
    struct TFilter {
        QString FieldName;
        QString Text; ///< as the user reads it
        TCondition Condition;
    };

    std::vector<QString> GroupFields() const; ///< by GroupIndex
    void OrderRows();
    void OrderByTitle(const QString& fieldName, Qt::KeyboardModifiers modifiers);
    void ToggleGroup(int group);
    void SetFilters(std::vector<TFilter> filters);
    void SetFilter(const TFilter& filter); ///< one without a condition ends that of its column
    void FilterByCell();
    void AddSearchField(QMenu& menu, const QString& fieldName);
    void AddSummaryMenus(QMenu& menu, const QString& fieldName);
    void AddViewMenus(QMenu& menu);
    void ShowTitleMenu(const QString& fieldName, const QPoint& place);
    void ShowCellMenu(const QPoint& place);
    void ShowSummaries(const TColumnView& view);
    QString Summary(const QString& fieldName, TSummaryKind kind, const QString& format,
                    int group) const;
    void PaintSummaries(QPainter& painter, const QRect& rectangle, int group) const;
    void PlaceMargins();
    void ShowGroupByBox();

    QHash<QString, TColumnView> FViews; ///< by upper-case field name
    TViewOptions FOptions;
    std::vector<TFilter> FFilters;
    std::unique_ptr<TGroups> FGroups;
    QWidget* FGroupByBox; ///< also names the filters
    TFooter* FFooter;
};
