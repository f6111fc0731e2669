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
    TParam& Add(const QString& name, TFieldKind kind, const QVariant& value); ///< or changes it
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
    /// Reads the current row again by its key; raises EDatabaseError (NotFound) when it is gone.
    void RefreshRecord();

    // Posting. The table and its key (names separated by ";") tell which row to change. A post that
    // finds no row raises EDatabaseError (NotFound), and one that finds several is refused. The
    // rows are read-only until there is a table or updates are cached.
    void SetUpdateTable(const QString& table, const QString& keyFields);
    /// The column whose value the server makes, read back after an insert.
    void SetGeneratedKey(const QString& fieldName);

    // Cached updates: posts stay here until they are applied, in one transaction.
    void SetCachedUpdates(bool cached); ///< closes the query
    bool UpdatesPending() const;
    /// Rows of which `waits` says so stay as they are, and pending.
    void ApplyUpdates(const std::function<bool(const TRowView& row)>& waits = {});
    void CancelUpdates();

    /// Rows to fetch at a time, while the user looks at the first ones; 0 fetches all. The server
    /// keeps the others for the query, whatever else runs on the connection. Within a transaction,
    /// with cached updates, on SQL Server and SQLite all are fetched at once.
    void SetFetchRows(int rows);

protected:
    void OpenRows() override;
    void CloseRows() override;
    bool FetchMoreRows() override;
    void StoreRow() override;
    void StoreDeletion() override;

private:
    struct TLiveRows;
    std::unique_ptr<TLiveRows> FLive;
};
