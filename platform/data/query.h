#pragma once

#include "platform/data/connection.h"
#include "platform/data/dataset.h"

/// A value for a place `:Name` or `:1` of a statement.
struct TParam {
    QString Name;
    TFieldKind Kind = TFieldKind::Unknown; ///< tells a null's type to the server
    QVariant Value;
};

/// The named values of a statement, found without regard to letter case.
class TParams {
public:
    TParam& Add(const QString& name, TFieldKind kind, const QVariant& value);
    TParam& ByName(const QString& name); ///< raises EDatabaseError when missing
    TParam* Find(const QString& name);
    void Clear() { FItems.clear(); }
    int Count() const { return int(FItems.size()); }
    TParam& operator[](int index) { return FItems[size_t(index)]; }
    const TParam& operator[](int index) const { return FItems[size_t(index)]; }

private:
    std::vector<TParam> FItems;
};

/// Rows of a database, live: a posted row is written to its table before it shows.
class TQuery : public TDataSet {
public:
    explicit TQuery(TDbConnection& connection);
    ~TQuery() override;

    TDbConnection& Connection() const;

    /// Closes the query. The places of the text (`:Nume`, `:1`) become Params, which keep their
    /// values where the names stay.
    void SetSQL(const QString& sql);
    const QString& SQL() const;
    TParams& Params();
    /// A value for a place of the statement.
    void SetParam(const QString& name, const QVariant& value,
                  TFieldKind kind = TFieldKind::Unknown);

    /// Runs a statement that answers no rows; returns how many it changed.
    int Execute();

    /// Runs the statement again and stays on the current row, found by the key fields.
    void Refresh();
    /// Reads the current row again by its key.
    void RefreshRecord();

    // Posting. The table and its key tell which row to change; a post that changes no row raises
    // EDatabaseError (NotFound). Without a table the rows are read-only.
    void SetUpdateTable(const QString& table, const QString& keyFields);
    /// The column whose value the server makes, read back after an insert.
    void SetGeneratedKey(const QString& fieldName);

    // Cached updates: posts stay here until they are applied, in one transaction.
    void SetCachedUpdates(bool cached);
    bool UpdatesPending() const;
    void ApplyUpdates();
    void CancelUpdates();

    /// Rows to fetch at a time; 0 fetches all when opening.
    void SetFetchRows(int rows);
    /// Reads forward only, without keeping rows in memory on the client library's side. Another
    /// statement on the same connection ends it: for long lists read in one go.
    void SetForwardOnly(bool forwardOnly);

protected:
    void OpenRows() override;
    void CloseRows() override;
    bool FetchMoreRows() override;
    void StoreRow() override;
    void StoreDeletion() override;

private:
    struct TStatementState;
    std::unique_ptr<TStatementState> FStatement;
};
