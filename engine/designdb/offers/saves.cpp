/*
 * Finds the row that holds an order and reads its list of saves, so that an update can be tied to
 * the state that was read before. A caller takes the length with LungimeSalvari first and hands it
 * to UnlessSavedSince, whose condition makes the update match no row once the list has another
 * length.
 */
#include "engine/designdb/offers/saves.h"

#include "engine/designdb/database.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/model/order.h"

namespace {

QVariant ValueOfRow(TDateLoc& db, const TRowKey& row, const QString& expression) {
    return db.ucDL.QueryValue("SELECT " + expression + " FROM " + CheckedName(row.Table) +
                                  " WHERE " + row.Key.Column + "=:1",
                              {row.Key.Value});
}

} // namespace

TRowKey RowKeyOf(const TComandaCFU& order) {
    if (order.DeschisDinListaDeComenzi())
        return {"Comenzi", {"CodUnic", order.FCodUnic}};
    return {OfferKeyOf(order).Table, {"IDUnicOferta", order.FIDUnicOferta}};
}

qint64 LungimeSalvari(TDateLoc& db, const TRowKey& row) {
    return ValueOfRow(db, row, SQL_LENGTH(db.Dialect(), "Salvari")).toLongLong();
}

QString UltimaSalvare(TDateLoc& db, const TRowKey& row) {
    return ValueOfRow(db, row, "Salvari").toString().trimmed().section('\n', -1);
}

TBoundSQL UnlessSavedSince(TBoundSQL update, TDialect dialect, qint64 lungimeSalvari) {
    update.Values.append(lungimeSalvari);
    // The placeholder takes its number after the append: with two values bound before, the length
    // becomes :3. The statement must already end in a WHERE condition that this AND can join.
    update.SQL +=
        " AND " + SQL_LENGTH(dialect, "Salvari") + "=:" + QString::number(update.Values.size());
    return update;
}
