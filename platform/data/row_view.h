#pragma once

#include "platform/data/field_defs.h"

#include <QVariant>

class TRowStore;

/// Reads the values of one row in place, by column index. It holds until the rows change.
class TRowView {
public:
    TRowView(const TRowStore& rows, qint64 row) : FRows(&rows), FRow(row) {}

    bool IsNull(int field) const;
    QVariant Value(int field) const;
    QString AsString(int field) const;
    qint64 AsInt64(int field) const;
    double AsFloat(int field) const;
    bool AsBoolean(int field) const;

private:
    const TRowStore* FRows;
    qint64 FRow;
};
