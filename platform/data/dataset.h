#pragma once

#include "platform/base/code_pages.h"
#include "platform/data/database_error.h"
#include "platform/data/field.h"
#include "platform/data/row_view.h"

#include <QStringList>
#include <QVariantList>

#include <functional>
#include <memory>

class TRowBuilder;
class TRowStore;
class TShownRows;
struct TOrderField;

enum class TDataSetState { Inactive, Browse, Edit, Insert };

/// What has changed, for grids and other controls.
enum class TDataSetNotice {
    Opened,
    Closed,
    Scrolled, ///< another row is current
    Record,   ///< a value of the current row
    Rows,     ///< rows came, went or stand in another order
    State,
    Destroyed, ///< the dataset is gone after this: only forget it
};

enum class TLocateOption { CaseInsensitive = 1, PartialKey = 2 };
Q_DECLARE_FLAGS(TLocateOptions, TLocateOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TLocateOptions)

/// Stays on its row while others come and go.
struct TBookmark {
    qint64 Row = -1;
    bool IsValid() const { return Row >= 0; }
    bool operator==(const TBookmark&) const = default;
};

/// Ends the subscription when it goes.
class TSubscription {
public:
    TSubscription() = default;
    explicit TSubscription(std::function<void()> end) : FEnd(std::move(end)) {}
    TSubscription(TSubscription&& other) noexcept { std::swap(FEnd, other.FEnd); }
    TSubscription& operator=(TSubscription&& other) noexcept {
        std::swap(FEnd, other.FEnd);
        return *this;
    }
    ~TSubscription() {
        if (FEnd)
            FEnd();
    }

private:
    std::function<void()> FEnd;
};

/// Everything tabular: rows with a cursor, a filter and an order. The rows are in memory, or come
/// to it in portions; what lies behind them (a file, a server) is a matter of the derived class.
/// Used by one thread at a time.
class TDataSet {
public:
    TDataSet();
    virtual ~TDataSet();
    TDataSet(const TDataSet&) = delete;
    TDataSet& operator=(const TDataSet&) = delete;

    /// What errors call it.
    const QString& Name() const { return FName; }
    void SetName(const QString& name) { FName = name; }

    // Opening
    void Open();
    void Close();
    bool Active() const;
    void SetActive(bool active);

    // Walking. Before the first row and behind the last one the nearest row stays current.
    void First();
    void Last();
    void Next();
    void Prior();
    int MoveBy(int rows); ///< how far it came
    bool Bof() const;
    bool Eof() const;
    bool IsEmpty() const;
    int RecordCount(); ///< rows that pass the filter; fetches them all, and leaves out a new one
    int RecNo() const; ///< from 1; 0 without a row
    void SetRecNo(int recNo);

    // Finding. Several fields are separated by ";". Without a match the cursor stays.
    bool Locate(QAnyStringView fieldNames, const QVariantList& values, TLocateOptions options = {});
    bool Locate(QAnyStringView fieldName, const QVariant& value, TLocateOptions options = {}) {
        return Locate(fieldName, QVariantList{value}, options);
    }
    TBookmark Bookmark() const;
    bool BookmarkValid(const TBookmark& bookmark) const;
    void GotoBookmark(const TBookmark& bookmark); ///< raises EDatabaseError when the row is gone

    // Columns, without regard to letter case
    int FieldCount() const;
    TField& Field(int index) const;
    TField* FindField(QAnyStringView name) const;   ///< null when missing
    TField& FieldByName(QAnyStringView name) const; ///< raises EDatabaseError when missing

    /// A column that isn't stored: its def tells how it is calculated from a row's others. It
    /// stands behind the stored ones from the next opening on.
    void AddCalculatedField(const TFieldDef& def);

    // Rows by their place, 0 first, without moving the cursor: for painters. The row that is being
    // edited or entered stands among them. A view holds until the rows change.
    int RowCount() const; ///< those that are here already
    /// Brings further rows until there are that many, or no more: for lists that scroll.
    void FetchRows(qsizetype count);
    bool AllFetched() const;
    TRowView RowAt(int index) const;
    TBookmark BookmarkAt(int index) const; ///< none for a row that is being entered
    TRowView CurrentRow() const;           ///< all null in an empty dataset

    // Editing. Moving the cursor posts a changed row.
    TDataSetState State() const;
    bool IsEditing() const {
        return State() == TDataSetState::Edit || State() == TDataSetState::Insert;
    }
    bool Modified() const; ///< a value was set since Edit or Append
    void Append();         ///< a new row at the end
    void Insert();         ///< a new row before the current one
    /// A new row that begins with another's values, column by column. The other isn't one that this
    /// dataset is editing.
    void AppendCopyOf(const TRowView& row);
    void Edit();
    void Post();
    void Cancel();
    void Delete();
    bool ReadOnly() const;
    void SetReadOnly(bool readOnly);

    // The filter is an expression such as "Cod_Mag <> 'XY' AND Lungime >= 100".
    const QString& Filter() const;
    // While it is on, a change goes to the first row, and one that can't be understood raises
    // EDatabaseError and leaves the old filter.
    void SetFilter(const QString& expression);
    bool Filtered() const;
    void SetFiltered(bool filtered);
    /// Applied together with the filter text; fields read the row that is being tested.
    void SetFilterFunction(std::function<bool(const TRowView&)> accepts);

    /// The order: names separated by ";", each with " DESC" behind it to turn it round. Empty: as
    /// the rows came.
    const QString& IndexFieldNames() const;
    virtual void SetIndexFieldNames(const QString& fieldNames);

    // While controls are disabled nobody is notified; calls nest.
    void DisableControls();
    void EnableControls();
    bool ControlsDisabled() const;
    [[nodiscard]] TSubscription Subscribe(std::function<void(TDataSetNotice)> notify);

    // What the owner of the dataset hangs on to it.
    using TEvent = std::function<void(TDataSet&)>;
    TEvent BeforeOpen, AfterOpen, BeforeClose, AfterClose;
    TEvent BeforeScroll, AfterScroll;
    TEvent BeforeInsert, AfterInsert, BeforeEdit, BeforePost, AfterPost, AfterCancel;
    TEvent OnNewRecord; ///< fills in what doesn't count as a change
    TEvent BeforeDelete, AfterDelete;

protected:
    /// Defines the columns with SetFields and adds the first rows to the store.
    virtual void OpenRows() = 0;
    virtual void CloseRows() {}
    /// Adds a further portion of rows to the store; false when none are left.
    virtual bool FetchMoreRows() { return false; }
    /// Called before a changed row (TDataSetState says which change) or a deletion takes effect.
    /// Raising refuses it; FieldByName reads the new values, and generated ones can be set.
    virtual void StoreRow() {}
    virtual void StoreDeletion() {}
    /// Gives a new row its first values, before OnNewRecord.
    virtual void FillNewRow() {}

    // For OpenRows: a store of its own, to be filled by way of Rows().NewRow(), or a shared one.
    void SetFields(const TFieldDefs& defs, int codePage = InstalledCodePage);
    void UseRows(std::shared_ptr<TRowStore> rows);
    const TFieldDefs& CalculatedFields() const;
    TRowStore& Rows() const;

    // For StoreRow and StoreDeletion.
    TRowBuilder& EditedRow(); ///< also sets read-only fields
    TRowView OldRow() const;  ///< as it was before the edit

    // For further ways to find and choose rows.
    TShownRows& ShownRows() const;
    void EndEditing(); ///< posts what was changed; an unchanged edit or new row is cancelled
    void GoTo(qsizetype place);
    void FetchAgain();    ///< forgets the rows, and has the first ones fetched anew
    void ShowOtherRows(); ///< tells of a new choice of rows, and goes to the first
    std::vector<int> FieldIndexes(QAnyStringView fieldNames) const; ///< raises EDatabaseError
    void CheckActive() const;
    /// Understands IndexFieldNames; raises EDatabaseError.
    std::vector<TOrderField> OrderOf(const QString& fieldNames) const;
    void SetOrder(const std::vector<TOrderField>& order);
    virtual void ApplyRange() {} ///< chooses rows by the leading fields of a new order
    virtual void ApplyOrder();   ///< what IndexFieldNames says, unless the dataset has other orders

private:
    friend class TField;
    struct TCursor;
    void SetFieldValue(const TField& field, const QVariant& value);
    void ChangeFilter(bool isEffective);
    void ApplyFilter();
    template <class TMove>
    void Scroll(const TMove& move); ///< with its events and notices
    void StartNewRow(bool atEnd);
    void ChangeRows(const std::function<void(TRowStore&)>& change);
    void FinishEditing();
    void CheckRequiredFields() const;
    void CheckWritable() const;
    void Reset();

    std::unique_ptr<TCursor> FCursor;
    QString FName;
};

/// Suspends a dataset's controls for a scope.
class TControlsDisabler {
public:
    explicit TControlsDisabler(TDataSet& dataSet) : FDataSet(dataSet) {
        FDataSet.DisableControls();
    }
    ~TControlsDisabler() { FDataSet.EnableControls(); }
    TControlsDisabler(const TControlsDisabler&) = delete;
    TControlsDisabler& operator=(const TControlsDisabler&) = delete;

private:
    TDataSet& FDataSet;
};
