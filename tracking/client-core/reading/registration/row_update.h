#pragma once

#include "tracking/client-core/reading/found/found_element.h"

/// Sets columns of the rows that share a key.
class TRowUpdate {
public:
    explicit TRowUpdate(const TRowKey& key) : FKey(key), FValues(key.Values) {}

    void Set(const QString& column, const QVariant& value) { SetSQL(column, Place(value)); }
    /// To an expression. MySQL reads columns that were set before it as they are then, other
    /// servers as they were.
    void SetSQL(const QString& column, const QString& expression) {
        FChanges.append(column + '=' + expression);
    }
    /// Where an expression has this value.
    QString Place(const QVariant& value) {
        FValues.append(value);
        return ':' + QString::number(FValues.size());
    }

    /// Answers how many rows there were.
    int Execute(TDbConnection& db) const { return db.Execute(SQL(), FValues); }
    /// In a transaction, for whoever doesn't ask that.
    void ExecuteLater(TDbConnection& db) const { db.ExecuteLater(SQL(), FValues); }

private:
    QString SQL() const {
        return "UPDATE " + FKey.Table + " SET " + FChanges.join(", ") + " WHERE " + FKey.Condition;
    }

    const TRowKey& FKey;
    QStringList FChanges;
    QVariantList FValues;
};
