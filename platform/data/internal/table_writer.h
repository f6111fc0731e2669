#pragma once

#include "platform/data/connection.h"
#include "platform/data/row_view.h"

/// Writes single rows into a table of the server. Each change meets exactly one row, or it raises
/// EDatabaseError and changes none. Of the fields of the rows, those count that the table has.
class TTableWriter {
public:
    /// Key fields are separated by ";". The generated key may be empty.
    TTableWriter(TDbConnection& connection, const QString& table, const QString& keyFields,
                 const QString& generatedKey);

    /// Answers the generated key; invalid when there is none or the row brings its own.
    QVariant Insert(const TFieldDefs& fields, const TRowView& row);
    void Update(const TFieldDefs& fields, const TRowView& old, const TRowView& row);
    void Delete(const TFieldDefs& fields, const TRowView& old);
    /// Reads the row with the key that it has again.
    void Reload(const TFieldDefs& fields, TRowBuilder& row);

private:
    /// "Cod=:4 AND An=:5", with the row's key put behind the values that are there.
    QString KeyCondition(const TFieldDefs& fields, const TRowView& row, QVariantList& values) const;
    [[noreturn]] void RaiseGone() const;
    void ChangeOne(const QString& sql, const QVariantList& values);
    std::vector<int> TableFields(const TFieldDefs& fields);

    TDbConnection& FConnection;
    QString FTable;
    QStringList FKeyFields;
    QString FGeneratedKey;
    TFieldDefs FColumns; ///< of the table; read for the first change
};
