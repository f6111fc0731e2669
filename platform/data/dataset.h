#pragma once

#include "platform/data/database_error.h"
#include "platform/data/field.h"

#include <QStringList>
#include <QVariantList>

#include <functional>
#include <memory>

class TRowStore;
class TRowView;

enum class TDataSetState { Inactive, Browse, Edit, Insert };

/// What has changed, for grids and other controls.
enum class TDataSetNotice {
    Opened,
    Closed,
    Scrolled, ///< another row is current
    Record,   ///< a value of the current row
    Rows,     ///< rows came, went or stand in another order
    State,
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
    int RecordCount(); ///< rows that pass the filter; fetches them all
    int RecNo() const; ///< from 1; 0 without a row
    void SetRecNo(int recNo);

    // Finding. Several fields are separated by ";". Without a match the cursor stays.
    bool Locate(const QString& fieldNames, const QVariantList& values, TLocateOptions options = {});
    bool Locate(const QString& fieldName, const QVariant& value, TLocateOptions options = {}) {
        return Locate(fieldName, QVariantList{value}, options);
    }
    TBookmark Bookmark() const;
    bool BookmarkValid(const TBookmark& bookmark) const;
    void GotoBookmark(const TBookmark& bookmark); ///< raises EDatabaseError when the row is gone

    // Columns, without regard to letter case
    int FieldCount() const;
    TField& Field(int index) const;
    TField* FindField(const QString& name) const; ///< null when missing
    TField& FieldByName(const QString& name) const; ///< raises EDatabaseError when missing

    /// A row by its place, 0 first, without moving the cursor: for painters. It holds until the
    /// rows change.
    TRowView RowAt(int index) const;

    // Editing. Moving the cursor posts a changed row.
    TDataSetState State() const;
    bool IsEditing() const { return State() == TDataSetState::Edit || State() == TDataSetState::Insert; }
    bool Modified() const; ///< a value was set since Edit or Append
    void Append(); ///< a new row at the end
    void Insert(); ///< a new row before the current one
    void Edit();
    void Post();
    void Cancel();
    void Delete();
    bool ReadOnly() const;
    void SetReadOnly(bool readOnly);

    // The filter is an expression such as "Cod_Mag <> 'XY' AND Lungime >= 100".
    const QString& Filter() const;
    void SetFilter(const QString& expression); ///< raises EDatabaseError when it can't be understood
    bool Filtered() const;
    void SetFiltered(bool filtered);
    /// Applied together with the filter text while Filtered; sees the row as the current one.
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
    TEvent BeforeInsert, OnNewRecord, BeforeEdit, BeforePost, AfterPost, AfterCancel;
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

    void SetFields(const TFieldDefs& defs);
    TRowStore& Rows();
    void UseRows(std::shared_ptr<TRowStore> rows); ///< shares the rows of another dataset

private:
    friend class TField;
    struct TCursor;
    std::unique_ptr<TCursor> FCursor;
    QString FName;
};

/// Suspends a dataset's controls for a scope.
class TControlsDisabler {
public:
    explicit TControlsDisabler(TDataSet& dataSet) : FDataSet(dataSet) { FDataSet.DisableControls(); }
    ~TControlsDisabler() { FDataSet.EnableControls(); }
    TControlsDisabler(const TControlsDisabler&) = delete;
    TControlsDisabler& operator=(const TControlsDisabler&) = delete;

private:
    TDataSet& FDataSet;
};
