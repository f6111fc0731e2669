#pragma once

#include "platform/data/dataset.h"
#include "platform/web/widgets/widget.h"

#include <memory>
#include <vector>

/// A column of a grid.
struct TWebColumn {
    enum class TKind {
        Text,
        Lines,  ///< several lines; the grid's rows get higher
        Check,  ///< "X" for checked
        Choice, ///< edited by choosing one of Choices
    };

    QString FieldName;
    QString Title = {}; ///< the field's display label when empty
    int Width = 0;      ///< in pixels; 0: a share of what is left, by the length of its texts
    bool Visible = true;
    bool Editable = false;
    bool Sortable = false;
    bool Filterable = false;
    TKind Kind = TKind::Text;
    QStringList Choices = {};
};

/// The rows of a dataset. The grid follows the dataset's current row, and a row that users touch
/// becomes the current one; rows reach the browser in portions, as they are looked at. Users choose
/// which columns they see, and how wide.
///
/// What users change in a cell is posted at once; a new row when the dataset leaves it.
class TWebGrid : public TWebWidget {
public:
    explicit TWebGrid(const QString& name = {});
    ~TWebGrid() override;

    TDataSet* DataSet() const { return FDataSet; }
    /// Without columns of its own the grid shows all fields. The dataset has to outlive the grid,
    /// or be taken away with null.
    void SetDataSet(TDataSet* dataSet);

    std::vector<TWebColumn>& Columns() { return FColumns; } ///< call ShowColumns after a change
    const std::vector<TWebColumn>& Columns() const { return FColumns; }
    void SetColumns(std::vector<TWebColumn> columns);
    void ShowColumns();
    TWebColumn* FindColumn(const QString& fieldName);

    void EditRow() { Act("edit"); } ///< puts the user into the current row's first cell
    /// Posts what stands in a cell that the user hasn't left: for a page's Leave.
    void PostTyped();

    /// The background of a cell; an invalid colour leaves the theme's.
    std::function<QColor(const TRowView& row, const TField& field)> CellColor;

    /// The user asked for another order. Unset: the dataset is ordered by that column, and the
    /// other way round at the second time.
    std::function<void(const TWebColumn&)> OnSort;
    /// The user typed into the filter of a column; an empty value ends it.
    std::function<void(const TWebColumn&, const QString& value)> OnFilter;
    std::function<void()> OnClearFilters;
    std::function<void()> OnClick; ///< on the current row
    std::function<void()> OnOpen;  ///< it was clicked twice, or Enter was pressed

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
    void Prepare(TWebBatch& batch) override;
    QJsonObject Describe(TWebBatch& batch) override;

private:
    struct TRows;

    void MakeColumns();
    void SendRows(TWebBatch& batch, int from, int count);
    std::vector<const TField*> Fields() const;
    QJsonArray DescribeCells(const TRowView& row, const std::vector<const TField*>& fields) const;
    int FindRow(const QJsonObject& details) const;
    QJsonObject DescribeRow(const TRowView& row, const std::vector<const TField*>& fields) const;
    void ChangeView(const QJsonObject& details);
    void Sort(const TWebColumn& column);
    void Enter(int index, const QString& text);

    TDataSet* FDataSet = nullptr;
    std::vector<TWebColumn> FColumns;
    bool FHasOwnColumns = false; ///< that the program has set
    std::unique_ptr<TRows> FRows;
};

/// Buttons that insert, delete, post, cancel and refresh rows of a dataset.
class TWebNavigator : public TWebWidget {
public:
    explicit TWebNavigator(const QString& name = {});

    void SetDataSet(TDataSet* dataSet);
    void SetPostButtons(bool shown) { FHasPostButtons = shown; } ///< post and cancel
    /// There is a new row.
    std::function<void()> OnInsert;
    std::function<void()> OnRefresh; ///< there is no such button without it

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
    void Prepare(TWebBatch& batch) override;

private:
    TDataSet* FDataSet = nullptr;
    bool FHasPostButtons = true;
    TSubscription FSubscription;
};
