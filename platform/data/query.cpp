/*
 * Runs a statement, hands its rows to the data set in portions and writes changes back to a table.
 * TLiveRows holds what the methods share: the text, its parameters, the statement being read and
 * the writer. OpenRows starts the statement, FetchMoreRows reads from it until it is used up, and
 * CloseRows drops it. A post goes to the table at once through TTableWriter; with cached updates
 * it stays in the row store's log until ApplyUpdates sends the log in one transaction.
 */
#include "platform/data/query.h"

#include "platform/base/error_text.h"
#include "platform/data/internal/table_writer.h"
#include "platform/data/no_rows_error.h"
#include "platform/data/rows/row_store.h"
#include "platform/data/servers/server_values.h"
#include "platform/data/servers/statement_pool.h"

struct TQuery::TLiveRows {
    explicit TLiveRows(TDbConnection& connection) : Connection(connection) {}

    // A reference: the connection must outlive the query.
    TDbConnection& Connection;
    QString SQL;
    TParams Params;
    int FetchRows = 0;
    int Portion = 0;                            ///< of the rows that are being read; 0 for all
    std::unique_ptr<TRunningStatement> Reading; ///< while rows are left
    // As they were when the query was opened; Refresh compares the new ones with them.
    TFieldDefs Columns;

    QString Table, KeyFields, GeneratedKey;
    bool AreUpdatesCached = false;
    std::unique_ptr<TTableWriter> Writer; ///< made for the first change

    void Run();
    QVariantList Values(const QStringList& places);
    TTableWriter& TableWriter();
    /// Reading rows again would undo changes that aren't applied yet.
    static void CheckNothingPending(const TRowStore& rows) {
        if (rows.ChangeCount() > 0)
            throw EDatabaseError("Changes of the rows are waiting to be applied");
    }
};

QVariantList TQuery::TLiveRows::Values(const QStringList& places) {
    QVariantList values;
    values.reserve(places.size());
    for (const QString& place : places) {
        const TParam& param = Params.ByName(place);
        // A null is sent as a null of the parameter's kind, so that the server learns its type.
        values.append(IsNullValue(param.Value) ? NullOf(param.Kind) : param.Value);
    }
    return values;
}

void TQuery::TLiveRows::Run() {
    // Cached updates need the whole result, because the log of changes is switched on after the
    // last row.
    const int portion = FetchRows > 0 && !AreUpdatesCached && IsPlainSelect(SQL) ? FetchRows : 0;
    auto statement = std::make_unique<TRunningStatement>(Connection.Statements(), SQL);
    statement->Execute(Values(statement->Places()), portion);
    // Replaced only after Execute has succeeded: if it raises an error, the previous statement and
    // its portion stay.
    Reading = std::move(statement);
    Portion = portion;
}

TTableWriter& TQuery::TLiveRows::TableWriter() {
    if (Table.isEmpty())
        throw EDatabaseError("The rows belong to no table that could be changed");
    // Made with the table and key of this moment, so the setters that change those drop it.
    if (!Writer)
        Writer = std::make_unique<TTableWriter>(Connection, Table, KeyFields, GeneratedKey);
    return *Writer;
}

TQuery::TQuery(TDbConnection& connection) : FLive(std::make_unique<TLiveRows>(connection)) {
    SetReadOnly(true);
}

TQuery::~TQuery() = default;

TDbConnection& TQuery::Connection() const {
    return FLive->Connection;
}

void TQuery::SetSQL(const QString& sql) {
    Close();
    if (sql == FLive->SQL)
        return;
    FLive->SQL = sql;
    // Values move to the new list by name: after a change from ":Id, :Name" to ":id", the value of
    // Id stays and that of Name is gone. A place that comes twice gives one parameter.
    TParams old = std::exchange(FLive->Params, {});
    for (const QString& place : ParseStatement(sql, Connection().Dialect()).Places) {
        const TParam* known = old.Find(place);
        FLive->Params.Add(place, known ? known->Kind : TFieldKind::Unknown,
                          known ? known->Value : QVariant());
    }
}

const QString& TQuery::SQL() const {
    return FLive->SQL;
}

TParams& TQuery::Params() {
    return FLive->Params;
}

void TQuery::SetParam(const QString& name, const QVariant& value, TFieldKind kind) {
    TParam& param = FLive->Params.ByName(name);
    param.Value = value;
    // Without a kind, the one set earlier stays.
    if (kind != TFieldKind::Unknown)
        param.Kind = kind;
}

int TQuery::Execute() {
    Close();
    // Such statements go to the connection as plain text, without the parameters.
    if (!IsAboutRows(SQL()))
        return Connection().Execute(SQL());
    TRunningStatement statement(Connection().Statements(), SQL());
    return statement.Execute(FLive->Values(statement.Places()));
}

// Reading

void TQuery::SetFetchRows(int rows) {
    FLive->FetchRows = rows;
}

void TQuery::OpenRows() {
    FLive->Run();
    FLive->Columns = FLive->Reading->Columns();
    // Only the answer shows whether there are rows, so the statement has already run when this is
    // raised.
    if (FLive->Columns.Count() == 0)
        throw ENoRowsError();
    SetFields(FLive->Columns);
}

void TQuery::CloseRows() {
    FLive->Reading.reset();
}

// True means that a full portion was read and more may follow. With portions of 50, 120 rows take
// three calls: 50, 50, and 20 with false. For 100 rows the third call reads nothing and returns
// false. After false, Reading is empty until the statement runs again.
bool TQuery::FetchMoreRows() {
    TRowStore& store = Rows();
    TRowBuilder row = store.NewRow();
    for (int count = 0; FLive->Portion == 0 || count < FLive->Portion; ++count) {
        if (!FLive->Reading->Read(row)) {
            FLive->Reading.reset();
            // Switched on after the last row, or the rows being read would themselves be logged as
            // changes.
            store.SetLogsChanges(FLive->AreUpdatesCached);
            return false;
        }
        store.Append(row);
        row.Clear();
    }
    return true;
}

void TQuery::Refresh() {
    CheckActive();
    EndEditing();
    FLive->CheckNothingPending(Rows());
    // The key and the place have to be noted before the rows are replaced.
    QVariantList key;
    for (const int field : FieldIndexes(FLive->KeyFields))
        key.append(CurrentRow().Value(field));
    const int place = RecNo();
    const TControlsDisabler disabler(*this);
    FLive->Run();
    // With the same columns the store can be filled again. Otherwise the fields have to be
    // rebuilt, and Open runs the statement once more.
    if (FLive->Reading->Columns() == FLive->Columns) {
        // FetchMoreRows switches the log on again when it reaches the end.
        Rows().SetLogsChanges(false);
        FetchAgain();
    } else {
        Close();
        Open();
    }
    if (!key.isEmpty() && Locate(FLive->KeyFields, key))
        return;
    // Reached without key fields or when the row is gone. If the place was 10 and 7 rows are left,
    // the last one becomes current.
    SetRecNo(place);
    if (RecNo() != place)
        Last();
}

void TQuery::RefreshRecord() {
    CheckActive();
    EndEditing();
    FLive->CheckNothingPending(Rows());
    TRowStore& store = Rows();
    TRowBuilder row = store.NewRow();
    // The copy carries the key by which the row is read again.
    row.Load(CurrentRow());
    FLive->TableWriter().Reload(store.Fields(), row);
    // What the server returns is no change of the user's, so it must stay out of the log.
    store.SetLogsChanges(false);
    store.Replace(TRowId(Bookmark().Row), row);
    store.SetLogsChanges(FLive->AreUpdatesCached);
}

// Writing

void TQuery::SetUpdateTable(const QString& table, const QString& keyFields) {
    FLive->Table = table;
    FLive->KeyFields = keyFields;
    FLive->Writer.reset();
    SetReadOnly(table.isEmpty() && !FLive->AreUpdatesCached);
}

void TQuery::SetGeneratedKey(const QString& fieldName) {
    FLive->GeneratedKey = fieldName;
    FLive->Writer.reset();
}

void TQuery::StoreRow() {
    // Nothing to send: the row store logs the change, and ApplyUpdates writes it later.
    if (FLive->AreUpdatesCached)
        return;
    TTableWriter& writer = FLive->TableWriter();
    const TFieldDefs& fields = Rows().Fields();
    TRowBuilder& row = EditedRow();
    if (State() == TDataSetState::Edit)
        return writer.Update(fields, OldRow(), TRowView(row));
    const QVariant key = writer.Insert(fields, TRowView(row));
    // The row gets the server's key before it shows, so later updates can find it in the table.
    if (key.isValid())
        row.SetValue(fields.IndexOf(FLive->GeneratedKey), key);
}

void TQuery::StoreDeletion() {
    if (!FLive->AreUpdatesCached)
        FLive->TableWriter().Delete(Rows().Fields(), OldRow());
}

void TQuery::SetCachedUpdates(bool cached) {
    // The log starts at the end of a fetch, so the new setting takes effect when the query is
    // opened again.
    Close();
    FLive->AreUpdatesCached = cached;
    SetReadOnly(FLive->Table.isEmpty() && !cached);
}

bool TQuery::UpdatesPending() const {
    return Active() && Rows().ChangeCount() > 0;
}

void TQuery::ApplyUpdates(const std::function<bool(const TRowView& row)>& waits) {
    using TChangeKind = TRowStore::TChangeKind;
    CheckActive();
    EndEditing();
    if (!UpdatesPending())
        return;
    TRowStore& store = Rows();
    const TFieldDefs& fields = store.Fields();
    // Taken before the transaction begins, so a query without a table fails before anything is
    // started.
    TTableWriter& writer = FLive->TableWriter();
    // The store is changed only after the commit. If a statement fails before that, the changes
    // are all still pending, and the log isn't altered while the loop runs over it.
    std::vector<std::pair<TRowId, QVariant>> applied; // and the key that the server made
    TTransaction transaction(Connection());
    for (const TRowStore::TChange& change : store.Changes()) {
        const TRowView old(store.Layout(), change.Original);
        // A deleted row is shown with its original values, the others with their current ones.
        if (waits && waits(change.Kind == TChangeKind::Deleted ? old : store[change.Row]))
            continue;
        QVariant& newKey = applied.emplace_back(change.Row, QVariant()).second;
        if (change.Kind == TChangeKind::Inserted)
            newKey = writer.Insert(fields, store[change.Row]);
        else if (change.Kind == TChangeKind::Edited)
            writer.Update(fields, old, store[change.Row]);
        else
            writer.Delete(fields, old);
    }
    transaction.Commit();
    for (const auto& [id, newKey] : applied) {
        if (newKey.isValid()) {
            TRowBuilder row = store.NewRow();
            row.Load(store[id]);
            row.SetValue(fields.IndexOf(FLive->GeneratedKey), newKey);
            // Comes before ForgetChange, so that putting in the key doesn't leave the row pending.
            store.Replace(id, row);
        }
        store.ForgetChange(id);
    }
}

void TQuery::CancelUpdates() {
    CheckActive();
    // Drops the edit in progress first, then the posts that were waiting.
    Cancel();
    Rows().UndoChanges();
}
