#pragma once

#include "engine/model/fwd.h"

#include <QVariant>

#include <functional>
#include <vector>

// What reports read from the design database and write into it. Without one they find nothing, and
// nothing is written.

// The queries that templates print from. The first and the last answer whether they have a row.
bool OpenReportedOffer(TOVEngineBase& engine, TComandaCFU* order);
void OpenReportedOrders(TOVEngineBase& engine, const std::vector<TComandaCFU*>& orders,
                        TComandaCFU* only);
bool OpenReportedClient(TOVEngineBase& engine, const TComandaCFU* order); ///< enters a new one

/// Where offers are kept as files, their rows and their clients' are written for each report.
void CopyOffersIntoDatabase(TOVEngineBase& engine, const std::vector<TComandaCFU*>& orders);

void StoreOfferTotal(const TComandaCFU& order);
/// Into those of the plant's own fields that name a variable of the script; Null leaves one as it
/// is.
void StoreReportedFields(const TComandaCFU& order,
                         const std::function<QVariant(const QString& variable)>& valueOf);

struct TDealerAddress {
    QString Address;         ///< empty when none is known
    bool KeyIsKnown = false; ///< a dealer has the installation that made the order
};
TDealerAddress FindDealerAddress(const TComandaCFU& order);
