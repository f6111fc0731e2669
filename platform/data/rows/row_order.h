#pragma once

#include "platform/data/rows/row_layout.h"

#include <QVariant>

/// Rows in the order of several fields' values. Null comes first; a null text is an empty one.
struct TOrderField {
    int Field = 0;
    bool Descending = false;
    bool IgnoreCase = false;
    bool operator==(const TOrderField&) const = default;
};
using TRowOrder = std::vector<TOrderField>;

/// Negative when a comes first, 0 when the fields have the same values.
int CompareRecords(const TRowLayout& layout, const TRowOrder& order, const char* a, const char* b);

/// A number that is never greater for a record that comes first: what the order's first field
/// begins with. It tells most records apart without a look at them.
quint64 OrderKey(const TRowLayout& layout, const TRowOrder& order, const char* record);

/// One value to compare with those of a column.
class TColumnKey {
public:
    /// Raises EConvertError when no value of the column could be compared with it.
    TColumnKey(const TColumn& column, const QVariant& value);

    /// Whether the stored value comes before (negative) or after the key.
    int Compare(QByteArrayView stored, bool ignoreCase = false) const;
    bool Equals(QByteArrayView stored) const;
    bool IsNull() const { return FKind == TKind::Null; }
    bool IsText() const { return FKind == TKind::Text; }
    quint64 OrderKey() const; ///< to compare with those of records in ascending order
    /// For texts: the stored one begins with the key.
    bool Begins(QByteArrayView stored, bool ignoreCase) const;

private:
    enum class TKind : quint8 { Null, Whole, Real, Text, Bytes };

    const TColumn* FColumn;
    TKind FKind = TKind::Null;
    qint64 FWhole = 0;
    double FReal = 0;
    QString FText;
    QByteArray FBytes;
};
