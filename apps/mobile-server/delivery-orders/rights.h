#pragma once

#include <QList>

class TDataModuleTarkonClient;
class TOVConnection;
struct TRowKey;

// What the logged user of the design program may do with delivery orders.

bool MayEditDeliveryOrders(const TOVConnection& connection);
bool SeesAllDeliveryOrders(const TOVConnection& connection); ///< otherwise only their own
bool MayChangeDeliveredOrders(const TOVConnection& connection);

// Checks for the transaction that writes. They ask the database, since a hand-held may complete an
// order at any moment, and keep it from doing so until the transaction ends. Both raise
// EDoNotSendException.

void CheckMayChangeOrders(TDataModuleTarkonClient& dm, QList<int> numbers);
/// The same for the delivery orders that these elements are in.
void CheckMayChangeElements(TDataModuleTarkonClient& dm, const TRowKey& elements);
