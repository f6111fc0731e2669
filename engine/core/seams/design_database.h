#pragma once

#include "engine/records/order_data.h"

#include <optional>
#include <vector>

class TComandaCFU;
class TDataSet;
class TQuery;
class TSetariDateCDS;

/// What the lower rooms ask of the database of offers and orders. The host plugs it in, so ask
/// IsSet where an engine can do without.
class IDesignDatabase {
public:
    virtual ~IDesignDatabase() = default;

    virtual bool Connected() const = 0;
    virtual QDateTime DataDePeServer() = 0;
    virtual TSetariDateCDS& SetariDateLoc() = 0; ///< the settings that its users share

    // For order files. A database without clients and offers keeps these answers.
    virtual std::optional<TDateClient> DateClient(const QString& /*idUnicClient*/) { return {}; }
    /// Refreshes an order's offer and client from their rows; answers whether the offer has one.
    virtual bool CitesteDateDinTabele(TComandaCFU&) { return false; }

    // For scripts.
    virtual TQuery& UniQueryFR(int number) = 0; ///< the free queries, 1 to 3
    /// By the names that templates know them under.
    virtual std::vector<std::pair<QString, TDataSet*>> ReportDataSets() = 0;
    TDataSet* ReportDataSet(const QString& userName);   ///< in any letter case; null when missing
    virtual bool TableExists(const QString& table) = 0; ///< by the list that is kept
};

inline TDataSet* IDesignDatabase::ReportDataSet(const QString& userName) {
    for (const auto& [name, dataSet] : ReportDataSets()) {
        if (name.compare(userName, Qt::CaseInsensitive) == 0)
            return dataSet;
    }
    return nullptr;
}
