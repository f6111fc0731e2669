#pragma once

#include "platform/data/client_dataset.h"
#include "platform/data/packet/packet.h"

struct TNamedIndex {
    QString Name;
    QString FieldNames;
    QString DescendingFields;
    bool Unique = false;
    bool IgnoreCase = false;
    TRowOrder Order; ///< follows from the others
};

/// The master that a dataset follows.
struct TClientDataSet::TMaster {
    TDataSet* DataSet; ///< null when it has gone
    QString Fields;
    QVariantList Values; ///< of its current row, as the range has them
    TSubscription Subscription;
};

/// What clones share.
struct TClientDataSet::TTable {
    TPacket Packet;
    std::vector<TNamedIndex> Indexes;
    std::vector<int> NumberedFields; ///< those of the auto-increment kind
    qint64 LastNumber = -1; ///< of the auto-increment column; −1 until a new row needs one

    explicit TTable(TPacket packet);
    void AddIndex(const TNamedIndex& index); ///< raises EDatabaseError when a field is missing
    const TNamedIndex* FindIndex(const QString& name) const;
    /// The fields of a list of columns such as DEFAULT_ORDER.
    TRowOrder ListedFields(const char* property) const;
    qint64 NextNumber(int field); ///< for a new row's auto-increment column
    /// Properties and indexes of the same table with other columns, as far as those are still
    /// there.
    void TakeOver(const TTable& old);
};
