/*
 * Finds where an offer is stored, tells whether it has become an order, and deletes offers. Offers
 * lie in one table for each year, so a search walks back from the server's current year, and a
 * TOfferKey carries the table along with the identifier. StergeOferta takes the lock, asks for the
 * rights and then deletes in a transaction. StergeOferteAbandonate clears old entries without a
 * lock and shares DeleteRowsOfOffer with it.
 */
#include "engine/designdb/offers/offer_state.h"

#include "engine/core/engine_base.h"
#include "engine/designdb/database.h"
#include "engine/designdb/offers/actions.h"
#include "engine/designdb/offers/locks.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/statements.h"
#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"

QString OfertaEsteInListaDeOferte(TDateLoc& db, const QString& idUnicOferta) {
    const QDateTime now = db.DataDePeServer();
    // The first missing table before this year ends the search. With tables for this year and the
    // two before it, the third step back returns empty; older tables behind such a gap aren't
    // reached.
    for (QDateTime year = now;; year = year.addYears(-1)) {
        const QString table = NumeTabelOferte(year);
        if (!db.TableExistsNow(table) && year != now) // a new year may have no offer yet
            return {};
        if (db.TableExists(table) && OfertaEsteInTabelul(db, {table, idUnicOferta}))
            return table;
    }
}

// An offer may have the number 0, where offers are kept as files. Test whether there is a value,
// not whether it is other than 0.
std::optional<int> OfertaEsteInTabelul(TDateLoc& db, const TOfferKey& offer) {
    TQuery row(db.ucDL);
    if (!OpenQuery(
            row, "SELECT CodUnicOferta FROM " + CheckedName(offer.Table) + " WHERE IDUnicOferta=:1",
            {offer.IDUnicOferta}))
        return {};
    return row.Field(0).AsInteger();
}

QStringList TablesOfOrders(TDateLoc& db) {
    QStringList tables{"Comenzi"};
    const QDateTime now = db.DataDePeServer();
    // This year and the five before it, so at most six tables join "Comenzi".
    for (int years = 0; years <= 5; ++years)
        if (const QString table = NumeTabelComenziEx(now.addYears(-years));
            db.TableExistsNow(table))
            tables.append(table);
    return tables;
}

bool OfertaEsteInLucruSauExecutata(TDateLoc& db, const QString& idUnicOferta) {
    return std::ranges::any_of(TablesOfOrders(db), [&](const QString& table) {
        return RowExists(db.ucDL, table, {"IDUnicOferta", idUnicOferta});
    });
}

// The condition is joined with AND and gets no brackets here, so one with an OR at its top must
// bring its own. A path of '?' counts as none, like an empty one. An offer without a row in the
// second table isn't listed, because of the JOIN.
QStringList OferteFaraFisier(TDateLoc& db, const QString& table, const QString& condition,
                             const QVariantList& values) {
    const QString files = NumeTabelOferte2DinOferte(table);
    if (!db.TableExistsNow(table) || !db.TableExistsNow(files))
        return {};
    TRowReader rows(db.ucDL,
                    QString("SELECT A.IDUnicOferta FROM %1 AS A JOIN %2 AS B ON A.IDUnicOferta = "
                            "B.IDUnicOferta WHERE %3 AND %4=0 AND COALESCE(A.CaleFisier, '') IN "
                            "('', '?') AND COALESCE(B.CaleFisier, '') IN ('', '?')")
                        .arg(table, files, condition, SQL_LENGTH(db.Dialect(), "B.Fisier")),
                    values);
    QStringList offers;
    while (rows.Next())
        offers.append(rows.Row().AsString(0));
    return offers;
}

// The right is asked first, so a user without it gets that message even when the offer is also in
// work. One refusal shows one message.
bool OfertaPoateFiStearsa(TDateLoc& db, const QString& creator, const QString& idUnicOferta,
                          const QString& fileName) {
    const TOVTrsStringsV2& rs = db.FOVEng.RS();
    if (creator != db.UserName() && !IsCurrentUserRigthTrue(db, UserRight::DeleteOthersOffers))
        db.FOVEng.ShowMessage(
            FormatText(rs.rsXNuAreDreptulDeAStergeOferteleAltuia, {db.UserName()}));
    else if (OfertaEsteInLucruSauExecutata(db, idUnicOferta))
        db.FOVEng.ShowMessage(FormatText(rs.rsOfertaXEsteInLucruSauExecutata, {fileName}));
    else
        return true;
    return false;
}

bool StergeOferta(TDateLoc& db, const TDataSet& list) {
    if (!list.Active() || list.IsEmpty())
        return false;
    const auto text = [&](const char* column) { return list.FieldByName(column).AsString(); };
    const TOfferKey offer{text("SourceTable"), text("IDUnicOferta")};
    if (!MarcheazaDeschisInOferte(db, offer, true))
        return false;
    // Stands before the check, so that a refusal gives the lock back as well. As it is declared
    // before the transaction, it is destroyed after it, and the lock is held until the deletion is
    // over.
    const TLockGuard unlock(db, [&] { MarcheazaInchisInOferte(db, offer); });
    if (!OfertaPoateFiStearsa(db, text("CreatDe"), offer.IDUnicOferta, text("NumeFisier")))
        return false;

    const TActionLog actions(db);
    TTransaction transaction(db.ucDL);
    DeleteRowsOfOffer(db, offer);
    actions.Write({db.FOVEng.RS().rsStergereOferta, list.FieldByName("CodUnicOferta").AsInteger(),
                   0, offer.IDUnicOferta, text("CodIntern"), text("CodIntern2"),
                   text("NumeFisier")});
    transaction.Commit();
    return true;
}

// The year is taken from the name of the offer's table and gives the names of the other four. A
// table that doesn't exist is skipped. It opens no transaction itself; both callers here have one
// running.
void DeleteRowsOfOffer(TDateLoc& db, const TOfferKey& offer) {
    const QDateTime year = DataTabelDinNume(offer.Table);
    for (const auto nameOf : {NumeTabelOferte, NumeTabelOferte2, NumeTabelConsumElement,
                              NumeTabelConsumElementComplet, NumeTabelElemente})
        if (db.TableExistsNow(nameOf(year)))
            DeleteRows(db.ucDL, nameOf(year), {"IDUnicOferta", offer.IDUnicOferta});
}

void StergeOferteAbandonate(TDateLoc& db) {
    constexpr int daysOfDrawing = 30;
    const QDateTime now = db.DataDePeServer();
    const QString neverSaved = SQL_LENGTH(db.Dialect(), "Salvari") + "=0";
    // Last year's table too: an offer entered in December reaches its thirty days in January.
    for (const QString& table : {NumeTabelOferte(now), NumeTabelOferte(now.addYears(-1))}) {
        // The brackets keep the OR apart from the other conditions. The age counts from the time
        // of the lock, or from the entry where that is NULL.
        const QStringList offers =
            OferteFaraFisier(db, table,
                             neverSaved + " AND (DeschisDe <> '' OR DataDeschisDe IS NOT NULL) AND "
                                          "COALESCE(DataDeschisDe, DataInregistrare) < :1",
                             {now.addDays(-daysOfDrawing)});
        for (const QString& offer : offers) {
            TTransaction transaction(db.ucDL);
            // The list may be out of date by now, so the row is deleted on condition that it is
            // still unsaved, and the count of deleted rows decides about the other tables. Each
            // offer has its own transaction, so an error leaves the earlier ones deleted.
            if (db.ucDL.Execute("DELETE FROM " + table + " WHERE IDUnicOferta=:1 AND " + neverSaved,
                                {offer}) > 0) // else its first save has just come
                DeleteRowsOfOffer(db, {table, offer});
            transaction.Commit();
        }
    }
}
