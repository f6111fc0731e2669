/*
 * Hands out element codes that stay unique across all orders of one offer. GiveCodesOfOffer first
 * finds out whether codes are needed, then takes a lock for the offer, reads the highest free code
 * from the stored files of its orders, and numbers from there. The caller must keep the returned
 * lock until the order is stored, as the new codes can't be seen by others before that.
 */
#include "engine/designdb/orders/new_codes.h"

#include "engine/core/engine_base.h"
#include "engine/design/orders/element_codes.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/blobs.h"
#include "engine/designdb/offers/offer_state.h"
#include "engine/designdb/orders/opening.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/order-file/order_file.h"
#include "foundation/translation/messages.h"
#include "tracking/schema/tracking_database.h"

namespace {

constexpr int SecondsToWait = 60;

/// Above all codes of the orders that the offer became. One that can't be opened has some, too.
int FreeCodeOfOffer(TOVEngineBase& engine, const QString& idUnicOferta) {
    TDateLoc& db = engine.DateLoc();
    int free = 1;
    for (const QString& table : TablesOfOrders(db)) {
        TQuery orders(db.ucDL);
        OpenQuery(orders, "SELECT CodUnic FROM " + table + " WHERE IDUnicOferta=:1",
                  {idUnicOferta});
        for (; !orders.Eof(); orders.Next()) {
            const QString files =
                table == "Comenzi" ? table : NumeTabelComenziEx2DinComenziEx(table);
            // Orders of the yearly tables keep their files in a companion table, while "Comenzi"
            // holds its own.
            const TBlob file =
                ReadBlob(db, files, {"CodUnic", orders.Field(0).AsInteger()}, "Fisier");
            const auto [order, error] = DeschideFisierDinStream(engine, file.value_or(QByteArray()),
                                                                {.TipDeschidere = tdcfuPtPreview});
            if (!order)
                throw EDoNotSendException(QString("%1\r\n%2 %3: %4")
                                              .arg(engine.RS().rsFisierulNuPoateFiSalvat, table,
                                                   orders.Field(0).AsString(), error));
            free = std::max(free, order->FCodUnicElementLiber);
        }
    }
    return free;
}

} // namespace

std::unique_ptr<TServerLock> GiveCodesOfOffer(TComandaCFU& order) {
    TOVEngineBase& engine = order.FOVEng;
    QHash<int, int> known = order.FKnownRow.Pieces;
    if (engine.DateOVTarkon.IsSet() && engine.DateOVTarkon().OfertaExista(order.FIDUnicOferta))
        for (int& pieces : known)
            pieces = std::numeric_limits<int>::max(); // those that tracking has never change
    // Without new codes, neither the lock nor the slow reading of the other orders is needed.
    if (!ResetNewCodes(order, known))
        return {};
    // The lock must come before the reading: two orders that both read 15 as free would otherwise
    // both use it.
    auto lock = std::make_unique<TServerLock>(
        engine.DateLoc().ucDL, "element codes of " + order.FIDUnicOferta, SecondsToWait);
    // With 12 as its own free code and 15 and 9 in the others, the order continues from 15.
    order.FCodUnicElementLiber =
        std::max(order.FCodUnicElementLiber, FreeCodeOfOffer(engine, order.FIDUnicOferta));
    GenereazaCodUnicElement(order, false);
    order.SetswReConsum(true);
    return lock;
}
