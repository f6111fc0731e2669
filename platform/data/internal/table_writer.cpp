/*
 * Writes single rows of a dataset to a table, building the SQL from the fields that the table
 * really has. Insert, Update and Reload get those fields from TableFields; Update, Delete and
 * Reload find their row by KeyCondition. Values go into a list beside the SQL, and each
 * placeholder is the position of its value in that list, counted from 1, so both must grow
 * together. Update and Delete run through ChangeOne, which accepts exactly one changed row.
 */
#include "platform/data/internal/table_writer.h"

#include "platform/base/error_text.h"
#include "platform/data/row_reader.h"
#include "platform/data/rows/row_builder.h"
#include "platform/data/servers/server_values.h"
#include "platform/data/spelling.h"

TTableWriter::TTableWriter(TDbConnection& connection, const QString& table,
                           const QString& keyFields, const QString& generatedKey)
    : FConnection(connection), FTable(table), FKeyFields(keyFields.split(';', Qt::SkipEmptyParts)),
      FGeneratedKey(generatedKey) {}

std::vector<int> TTableWriter::TableFields(const TFieldDefs& fields) {
    // The columns are asked for once and kept, so a writer doesn't notice later changes to the
    // table.
    if (FColumns.Count() == 0)
        FColumns = FConnection.Columns(FTable);
    std::vector<int> result;
    for (int i = 0; i < fields.Count(); ++i) {
        if (!fields[i].Calculate && FColumns.IndexOf(fields[i].Name) >= 0)
            result.push_back(i);
    }
    return result;
}

QString TTableWriter::KeyCondition(const TFieldDefs& fields, const TRowView& row,
                                   QVariantList& values) const {
    QStringList conditions;
    for (const QString& name : FKeyFields) {
        const int field = fields.IndexOf(name.trimmed());
        if (field < 0)
            throw EDatabaseError(QString("%1: key field '%2' not found").arg(FTable, name),
                                 EDatabaseError::TKind::FieldNotFound);
        if (row.IsNull(field)) {
            // In SQL a comparison with null is never true, so "=" would miss the row. No value is
            // added, and the numbering of the others stays in step.
            conditions.append(name + " IS NULL");
            continue;
        }
        values.append(row.Value(field));
        // The numbering goes on from the values that are already in the list: after two changes in
        // Update, the first key field is ":3".
        conditions.append(name + "=:" + QString::number(values.size()));
    }
    // Without a condition, the statement would not be limited to one row.
    if (conditions.isEmpty())
        throw EDatabaseError(QString("%1 has no key fields").arg(FTable));
    return conditions.join(" AND ");
}

void TTableWriter::RaiseGone() const {
    throw EDatabaseError(ErrorText("The row is no longer there"), EDatabaseError::TKind::NotFound,
                         FTable);
}

void TTableWriter::ChangeOne(const QString& sql, const QVariantList& values) {
    TTransaction transaction(FConnection);
    const int changed = FConnection.Execute(sql, values);
    // Both counts are tested before Commit, so neither a missing row nor a key shared by several
    // rows leads to a commit.
    if (changed == 0)
        RaiseGone();
    if (changed > 1)
        throw EDatabaseError(QString("%1: %2 rows have the same %3")
                                 .arg(FTable)
                                 .arg(changed)
                                 .arg(FKeyFields.join(", ")));
    transaction.Commit();
}

QVariant TTableWriter::Insert(const TFieldDefs& fields, const TRowView& row) {
    const int generated = fields.IndexOf(FGeneratedKey);
    // A generated key is left to the server only while it is null; one that was filled in is
    // inserted like other fields, and the result is then empty.
    const bool isGenerated = generated >= 0 && row.IsNull(generated);
    QStringList names;
    QStringList places;
    QVariantList values;
    for (const int field : TableFields(fields)) {
        // A field that was never assigned is left out, so the column's default applies; one that
        // was set to null is sent as a null.
        if (row.NeverAssigned(field) || (field == generated && isGenerated))
            continue;
        names.append(QuotedName(FConnection.Dialect(), fields[field].Name));
        values.append(row.IsNull(field) ? NullOf(fields[field].Kind) : row.Value(field));
        places.append(':' + QString::number(values.size()));
    }
    const TDialect dialect = FConnection.Dialect();
    QString sql = "INSERT INTO " + FTable;
    if (!names.isEmpty() || dialect == TDialect::MySql)
        sql += " (" + names.join(',') + ')';
    // SQL Server wants OUTPUT between the columns and the values, so it can't be added at the end
    // as RETURNING is below.
    if (isGenerated && dialect == TDialect::SqlServer)
        sql += " OUTPUT INSERTED." + FGeneratedKey;
    // Without any columns, MySQL takes "() VALUES ()" and the others DEFAULT VALUES.
    sql += names.isEmpty() && dialect != TDialect::MySql ? " DEFAULT VALUES"
                                                         : " VALUES (" + places.join(',') + ')';
    if (!isGenerated) {
        FConnection.Execute(sql, values);
        return {};
    }
    if (dialect == TDialect::MySql) {
        FConnection.Execute(sql, values);
        // The number belongs to the connection, so it has to be asked for on the same one, right
        // after the insert.
        return FConnection.QueryValue("SELECT LAST_INSERT_ID()");
    }
    if (dialect != TDialect::SqlServer)
        sql += " RETURNING " + FGeneratedKey;
    return FConnection.QueryValue(sql, values);
}

void TTableWriter::Update(const TFieldDefs& fields, const TRowView& old, const TRowView& row) {
    QStringList changes;
    QVariantList values;
    for (const int field : TableFields(fields)) {
        // Nulls are compared as well, because the raw values alone may not tell a null from a real
        // value.
        if (old.Raw(field) == row.Raw(field) && old.IsNull(field) == row.IsNull(field))
            continue;
        values.append(row.IsNull(field) ? NullOf(fields[field].Kind) : row.Value(field));
        changes.append(QuotedName(FConnection.Dialect(), fields[field].Name) +
                       "=:" + QString::number(values.size()));
    }
    // Nothing is sent when no field differs, so a row that has gone isn't noticed then.
    if (changes.isEmpty())
        return;
    // Uses the old row, as the key itself may be among the changes, and comes after them so that
    // its placeholders follow theirs.
    const QString key = KeyCondition(fields, old, values);
    ChangeOne("UPDATE " + FTable + " SET " + changes.join(',') + " WHERE " + key, values);
}

void TTableWriter::Delete(const TFieldDefs& fields, const TRowView& old) {
    QVariantList values;
    const QString key = KeyCondition(fields, old, values);
    ChangeOne("DELETE FROM " + FTable + " WHERE " + key, values);
}

void TTableWriter::Reload(const TFieldDefs& fields, TRowBuilder& row) {
    const std::vector<int> tableFields = TableFields(fields);
    QStringList names;
    for (const int field : tableFields)
        names.append(QuotedName(FConnection.Dialect(), fields[field].Name));
    QVariantList values;
    const QString key = KeyCondition(fields, TRowView(row), values);
    // The columns are selected in the order of tableFields, which lets the loop below put result i
    // into field tableFields[i]. Fields that the table doesn't have keep their values.
    TRowReader rows(FConnection, "SELECT " + names.join(',') + " FROM " + FTable + " WHERE " + key,
                    values);
    if (!rows.Next())
        RaiseGone();
    for (int i = 0; i < int(tableFields.size()); ++i)
        row.SetValue(tableFields[size_t(i)], rows.Row().Value(i));
}
