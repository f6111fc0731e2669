#pragma once

#include "engine/model/fwd.h"
#include "platform/data/client_dataset.h"

/// What the items and accessories of a calculated order weigh, and in how many days their articles
/// are supplied. Both go into the row that is being entered.
class TElementWeights {
public:
    /// The filter chooses the categories that count; all do when it is empty.
    TElementWeights(TComandaCFU& order, const QString& categoryFilter);

    void Write(TDataSet& table, const TObjComanda& item);
    void Write(TDataSet& table, const TAccesorii& accessories, int index);

private:
    void Write(TDataSet& table, int position, const QString& elementFilter);

    TClientDataSet FElements;
    TClientDataSet FOfPosition; ///< a filter reads all rows of its table, so it gets only these
    QString FCategoryFilter;
};
