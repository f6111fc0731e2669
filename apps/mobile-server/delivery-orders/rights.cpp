#include "apps/mobile-server/delivery-orders/rights.h"

#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/reading/data_module.h"

namespace {

enum TRight { ChangeDelivered = 0, EditDeliveryOrders = 26, SeeAllDeliveryOrders = 27 };

bool IsDispatcher(const TOVConnection& connection) {
    return connection.UserNameOV() == "livrare";
}

/// One that isn't delivered stays so until the transaction ends: an update that changes nothing
/// locks its row on every server.
bool IsDelivered(TOVConnection& connection, int number) {
    const QString& orders = connection.TblNames().DispLivrare;
    TDbConnection& db = connection.ucDL();
    if (db.Execute("UPDATE " + orders + " SET Grupa=Grupa WHERE Numar=:1 AND Livrat IS NULL",
                   {number}) > 0)
        return false;
    return db.QueryValue("SELECT Numar FROM " + orders + " WHERE Numar=:1", {number}).isValid();
}

} // namespace

bool MayEditDeliveryOrders(const TOVConnection& connection) {
    return IsDispatcher(connection) || connection.HasRightOV(EditDeliveryOrders);
}

bool SeesAllDeliveryOrders(const TOVConnection& connection) {
    return IsDispatcher(connection) || connection.HasRightOV(SeeAllDeliveryOrders);
}

bool MayChangeDeliveredOrders(const TOVConnection& connection) {
    return connection.HasRightOV(ChangeDelivered);
}

void CheckMayChangeOrders(TDataModuleTarkonClient& dm, QList<int> numbers) {
    if (!MayEditDeliveryOrders(dm.OVConn()))
        throw EDoNotSendException(dm.TS().rsNuAvetiDreptulDeAModificaDispozitiileDeLivrare);
    if (MayChangeDeliveredOrders(dm.OVConn()))
        return;
    std::ranges::sort(numbers); // everybody locks them in one order
    for (const int number : numbers)
        if (number > 0 && IsDelivered(dm.OVConn(), number))
            throw EDoNotSendException(
                FormatText(dm.TS().rsDispozitiaXEsteLivrata, {QString::number(number)}));
}

void CheckMayChangeElements(TDataModuleTarkonClient& dm, const TRowKey& elements) {
    QList<int> numbers;
    TRowReader rows(dm.OVConn().ucDL(),
                    "SELECT DISTINCT NrDispLivrare FROM " + elements.Table + " WHERE " +
                        elements.Condition,
                    elements.Values);
    while (rows.Next())
        numbers.append(int(rows.Row().AsInt64(0)));
    CheckMayChangeOrders(dm, numbers);
}
