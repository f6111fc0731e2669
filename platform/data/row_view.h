#pragma once

#include <QByteArray>
#include <QDateTime>
#include <QString>
#include <QVariant>

class TRowBuilder;
class TRowLayout;

/// Reads the values of one row in place, by column index. It holds until the rows change.
class TRowView {
public:
    TRowView(const TRowLayout& layout, const char* record) : FLayout(&layout), FRecord(record) {}
    explicit TRowView(const TRowBuilder& row);

    // A null reads as an empty text, 0, false or an invalid date.
    bool IsNull(int field) const;
    QVariant Value(int field) const;
    QString AsString(int field) const;
    qint64 AsInt64(int field) const;
    double AsFloat(int field) const;
    bool AsBoolean(int field) const;
    QDateTime AsDateTime(int field) const;
    QByteArray AsBytes(int field) const;

    /// The value as it is stored; null when the field is.
    QByteArrayView Raw(int field) const;
    bool NeverAssigned(int field) const; ///< null since the row was made
    const TRowLayout& Layout() const { return *FLayout; }
    const char* Record() const { return FRecord; } ///< null while the row is being edited

private:
    const TRowLayout* FLayout;
    const char* FRecord = nullptr;
    const TRowBuilder* FBuilder = nullptr; ///< the row is still being put together
};
