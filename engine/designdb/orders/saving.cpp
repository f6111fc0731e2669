/*
 * Stores an order where it was opened from: the list of orders, that of offers, or a file.
 * SalveazaComanda first settles what an interrupted save has left open, then has the order
 * checked, given its codes and calculated. A file is written at that point already, while for a
 * list only statements are prepared, which StoreInList runs in one transaction. FKnownRow carries
 * what is known of the row from one save to the next: the first statement is bound to the known
 * length of Salvari, so a save by somebody else in between is noticed and not overwritten.
 * InchideCFU ends the work on an order and gives its lock back.
 */
#include "engine/designdb/orders/saving.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/calculation.h"
#include "engine/core/seams/listing.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/window_features.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/element_codes.h"
#include "engine/design/orders/order_features.h"
#include "engine/design/orders/order_messages.h"
#include "engine/designdb/database.h"
#include "engine/designdb/offers/locks.h"
#include "engine/designdb/offers/new_offer.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/designdb/offers/saves.h"
#include "engine/designdb/orders/element_rows.h"
#include "engine/designdb/orders/grouping.h"
#include "engine/designdb/orders/order_columns.h"
#include "engine/designdb/orders/permissions.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/tables.h"
#include "engine/model/order.h"
#include "engine/order-file/order_file.h"
#include "engine/order-file/statistics.h"
#include "foundation/data/copying.h"
#include "foundation/files/files.h"
#include "foundation/translation/messages.h"
#include "platform/base/files.h"

#include <QFileInfo>
#include <QScopeGuard>

namespace {

using TStatements = std::optional<std::vector<TBoundSQL>>;

// Answers the text of the refusal, or an empty one when the order may be saved. The user's rights
// come first, as no later step can make up for them.
QString WhyItMayNotBeSaved(TComandaCFU& order, bool evenIfReadOnly) {
    TDateLoc& db = order.FOVEng.DateLoc();
    const TOVTrsStringsV2& rs = order.FOVEng.RS();
    if (OferteReadOnly(db, order.FDateCreare.NumeUtilizator))
        return FormatText(rs.rsXNuAreDreptulDeAModificaOferteleAltuia, {db.UserName()});
    // Clearing the flag lets the system's own changes past the read-only test below;
    // GenereazaSQLPentruSalvareComanda determines it afresh when it is done.
    if (evenIfReadOnly)
        order.FIsReadOnly = false;
    else
        PuneOfertaPeReadOnlyDacaEsteCazul(order);
    // Asked before the flag, so that the user hears which mark stands in the way and not just that
    // the file is read-only.
    if (const QString refusal = WhyMarksForbidChanges(order); !refusal.isEmpty())
        return refusal;
    // A finished order is refused here even when the flag has just been cleared.
    if (order.FIsReadOnly || order.DeschisDinListaDeComenziEx())
        return rs.rsFisierReadOnly;
    if (const auto window = AreCCVDescExtSiOchiFixInTocSiNuEstePermis(order))
        return rs.rsNuSuntPermiseDescExtSiOchiuriFixeInToc + "\r\n" + *window + "\r\n" +
               rs.rsFisierulNuPoateFiSalvat;
    return {};
}

/// Whether a save whose connection was lost at its end has succeeded after all.
void SettleUncertainSave(TComandaCFU& order) {
    // StoreInList notes the stamp of its save before the commit and clears it afterwards. If it is
    // still here, the commit raised an error and its outcome is unknown.
    TKnownRow& known = order.FKnownRow;
    if (known.SalvareNesigura.isEmpty())
        return;
    TDateLoc& db = order.FOVEng.DateLoc();
    const TRowKey row = RowKeyOf(order);
    const qint64 length = LungimeSalvari(db, row); // before its end: another may save meanwhile
    // Our stamp is the last one, so the save did arrive. Without the new length the next save
    // would take it for somebody else's and be refused. If it did not arrive, the old length is
    // still right.
    if (UltimaSalvare(db, row) == known.SalvareNesigura)
        known.LungimeSalvari = length;
    known.SalvareNesigura.clear();
}

/// Saving deletes the rows of items that are due. One without pieces had none.
bool WouldLoseMaterial(const TComandaCFU& order, TDataSet& consumption) {
    // Called after the calculation, with the rows from before it: an item that is still due was
    // not calculated, and if it had rows, these would be lost. An empty panel that stays due had
    // none, so it holds nothing up.
    return FirstThat(order.ObiecteInListe(), [&](const TObjComanda& item) {
        return item.swReConsum() && consumption.Locate("Pozitie", item.FPozitie);
    });
}

/// Checks it, and completes its codes and its consumption.
bool MakeReadyForSaving(TComandaCFU& order, bool evenIfReadOnly, TSavingStatements& saving) {
    TOVEngineBase& engine = order.FOVEng;
    const TOVTrsStringsV2& rs = engine.RS();
    QString refusal = WhyItMayNotBeSaved(order, evenIfReadOnly);
    if (refusal.isEmpty()) {
        // Offers and files may lose material here; the copies below are made just for placed
        // orders.
        const bool isPlaced = order.DeschisDinListaDeComenzi();
        // In production, only what its user has changed may lose its material.
        const bool keepsMaterial = isPlaced && (evenIfReadOnly || !order.swReConsum());
        const TConsumptionTables material = ConsumptionOf(order);
        std::array<TClientDataSet, 2> before;
        for (size_t i = 0; keepsMaterial && i < before.size(); ++i)
            CopiazaCDS(before[i], *material[i]);
        // The other orders of the same offer count on with the same codes, so a placed order needs
        // the server lock, which `saving` holds until its statements have run. Either way codes
        // come before the calculation, since a new code can make an item due.
        if (isPlaced)
            saving.Codes = GiveCodesOfOffer(order);
        else
            GenereazaCodUnicElement(order, true);
        if (!engine.Calculation().CalculeazaConsumDacaEsteNecesar(order, true, true))
            return false;
        // The calculation can report success and still leave items due, so its answer alone is not
        // enough.
        if (keepsMaterial && WouldLoseMaterial(order, before[0])) {
            refusal = FormatText(rs.rsXNuPoateFiCalculat, {ItemsThatAreDue(order)}) + "\r\n" +
                      rs.rsFisierulNuPoateFiSalvat;
            // The next attempt mustn't take it for changed, nor for one that had no material.
            order.SetswReConsum(false);
            // Puts the rows from before the calculation back, so that the opened order shows its
            // material again after the refusal.
            for (size_t i = 0; i < before.size(); ++i)
                CopiazaInregistrariDupaNume(*material[i], before[i]);
        } else if (AreMsgBlockSave(order)) {
            refusal = rs.rsFisierulNuPoateFiSalvat + "\r\n\r\n" + MsgBlockSaveText(order);
        } else {
            return true;
        }
    }
    engine.ShowMessage(refusal);
    return false;
}

// Keeps the folder and renews the name, which follows from the order's data and so may differ from
// the present one.
QString StandardPathOf(const TComandaCFU& order) {
    return ExtrageCaleFisier(order.FFisierComanda) + NumeFisierSalvat(order);
}

// Adds a line with the server's time and the user to Salvari instead of replacing it. The text
// grows with each save, which is why its length is enough to tell whether somebody has saved
// since.
TRowValues StampOfSaving(TDateLoc& db) {
    const QString line =
        db.DataDePeServer().toString("yyyy-MM-dd HH:mm:ss") + ' ' + db.UserName() + "\r\n";
    return {ServerNow(db.Dialect(), "DataModificare"), Appended(db.Dialect(), "Salvari", line)};
}

// Packs the order as it stands at this moment, so whatever belongs in the file must be set before
// the call.
TRowValues FilesOf(TComandaCFU& order, IGenericProgressBar* progress) {
    return {{"Fisier", Salveaza(order, {.Progress = progress})},
            {"VarStatistica", CreazaTabelVariabileStatisticaInStreamCriptat(order)}};
}

// Asks for the length so that the content needn't be fetched. NULL counts as 0, thus as not
// edited.
bool HasEditedConsumption(TDateLoc& db, int codUnic) {
    const QString sql =
        "SELECT " + SQL_LENGTH(db.Dialect(), "ConsumEditat") + " FROM Comenzi WHERE CodUnic=:1";
    return db.ucDL.QueryValue(sql, {codUnic}).toLongLong() > 0;
}

// Nothing is written yet: the answer is what StoreInList is to run, or nothing when the order's
// internal code is refused.
TStatements StatementsOfOrder(TComandaCFU& order, IGenericProgressBar* progress) {
    TOVEngineBase& engine = order.FOVEng;
    TDateLoc& db = engine.DateLoc();
    if (!VerificaCodIntern(order))
        return {};
    order.SetFisierComanda(StandardPathOf(order));
    order.FElementeLaSalvare = ElementeActuale(order);
    const QByteArray consumption = PackedConsumption(order);
    TRowValues values = FilesOf(order, progress);
    values +=
        StampOfSaving(db) + OnlyChanged(order, EditedColumns(order)) + OrderSummaryColumns(order);
    values = Completed(values, AdaugaCampuriSupCuParametriPtScriere(order, "Comenzi"));
    values.append({"Elemente", order.FElementeLaSalvare});

    const TTableRows orders(db, "Comenzi");
    const TColumnValue key{"CodUnic", order.FCodUnic};
    // The guarded update of the order's own row must stay the first: RunSavingStatements takes a
    // first statement that changes no row for a save by somebody else.
    std::vector statements{
        UnlessSavedSince(orders.Update(values, key), db.Dialect(), order.FKnownRow.LungimeSalvari)};
    // Three cases: a consumption that nobody edited is replaced; an edited one stays as it is,
    // with Consum too; but once the order is flagged as changed in a way that affects it, the user
    // is warned and the new consumption replaces both.
    const bool wasEdited = HasEditedConsumption(db, order.FCodUnic);
    if (wasEdited && order.FswOptiAModificatPierdereaInConsum)
        engine.ShowMessage(engine.RS().rsOptiModificarileLaConsumulActualSeVorPierde);
    if (!wasEdited || order.FswOptiAModificatPierdereaInConsum)
        statements.push_back(orders.Update({{"Consum", consumption}, {"ConsumEditat", {}}}, key));
    engine.UI_Globals.RefreshNecesar_Comenzi = true;
    return statements;
}

// An offer has two rows under one key, one with the columns of the list and one with its files,
// and both are written in the same transaction.
TStatements StatementsOfOffer(TComandaCFU& order, IGenericProgressBar* progress) {
    TOVEngineBase& engine = order.FOVEng;
    TDateLoc& db = engine.DateLoc();
    if (!VerificaCodIntern(order) || !SeteazaTabelOferte(db, order.FDataTabelOferta, false))
        return {};
    // Where the list shows the price of the report, an offer whose report yields no price is
    // refused, as the column would otherwise not match the report.
    if (engine.SetariOV().Rapoarte_cbxTabelOferte_TotalPret && engine.Listing.IsSet() &&
        !engine.Listing().GenereazaRaportOferta(order).TabelOferte_TotalPret_CALCULAT) {
        engine.ShowMessage(engine.RS().rsPretulDinRaportulDeOfertaNuPoateFiCalculat);
        return {};
    }
    if (!engine.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf)
        order.SetFisierComanda(StandardPathOf(order));

    const QString offers = NumeTabelOferte(order.FDataTabelOferta);
    // The path is emptied in both rows, for here the file is in the database.
    const TRowValues noPath{{"CaleFisier", ""}};
    const TRowValues day{{"CreatIn", CreatInDinID(order.FIDUnicOferta)}};
    const TRowValues files = FilesOf(order, progress) + noPath;
    const TRowValues values =
        Completed(StampOfSaving(db) + OnlyChanged(order, EditedColumns(order)) +
                      OfferSummaryColumns(order) + noPath + day,
                  AdaugaCampuriSupCuParametriPtScriere(order, offers));
    const TColumnValue key{"IDUnicOferta", order.FIDUnicOferta};
    engine.UI_Globals.RefreshNecesar_Oferte = true;
    // As for orders, the guarded row comes first, so the file is not replaced when the list row
    // has been saved by somebody else.
    return std::vector{UnlessSavedSince(TTableRows(db, offers).Update(values, key), db.Dialect(),
                                        order.FKnownRow.LungimeSalvari),
                       TTableRows(db, NumeTabelOferte2(order.FDataTabelOferta)).Update(files, key)};
}

// Answers false without writing when no folder is known, as when the user gives up the choice of a
// path. A failure to write raises an error and leaves the order with its previous path.
bool SaveToDisk(TComandaCFU& order, const TOptiuniSalvare& options) {
    const QString previous = order.FFisierComanda;
    QString path = StandardPathOf(order);
    // The host is asked when the name has changed or the old folder is gone. An order saved again
    // under its own name in an existing folder goes on without a question.
    if (options.CereCaleSiNumeSalvare &&
        (path != previous || !QFileInfo(ExtrageCaleFisier(previous)).isDir())) {
        order.SetFisierComanda(path); // for the host to propose
        // Takes the proposal back as soon as the host has answered, also when it raises an error.
        const auto restore = qScopeGuard([&] { order.FFisierComanda = previous; });
        path = options.CereCaleSiNumeSalvare();
    } else if (QFileInfo::exists(path) && QFileInfo(path) != QFileInfo(previous)) {
        path = previous; // that name is another order's
    }
    if (ExtrageCaleFisier(path).isEmpty())
        return false;

    // From here the order carries the new path, also while it is packed; the guard undoes that
    // unless the file has been written.
    order.SetFisierComanda(path);
    auto restore = qScopeGuard([&] { order.FFisierComanda = previous; });
    const QByteArray file = Salveaza(order, {.Progress = options.Progress});
    ReplaceFile(path, file);
    restore.dismiss();
    // The old file goes last, so that at each moment at least one complete file exists. A previous
    // path without a folder names nothing to remove.
    if (path != previous && !ExtrageCaleFisier(previous).isEmpty()) {
        QFile::remove(previous);
        // Where upper and lower case don't matter, "offer" and "Offer" are one file, so removing
        // the old name has removed the new file as well. It is written again from memory.
        if (!QFileInfo::exists(path)) // both were names of one file
            ReplaceFile(path, file);
    }
    return true;
}

// An empty list of statements and no list differ: the first means that a file has been written and
// nothing is left to run, the second that saving was refused.
TStatements StoreOrPrepare(TComandaCFU& order, const TOptiuniSalvare& options) {
    if (order.DeschisDinListaDeComenzi())
        return StatementsOfOrder(order, options.Progress);
    if (order.EsteOferta())
        return StatementsOfOffer(order, options.Progress);
    return SaveToDisk(order, options) ? TStatements(std::in_place) : std::nullopt;
}

/// Opened from a file, while the database has the offer itself, which may be open, too.
bool IsCopyOfOffer(const TComandaCFU& order) {
    // Such a copy must leave the offer's element rows and its lock alone, as SalveazaComanda and
    // InchideCFU see to.
    return order.FTipListaLaDeschidere == tlNu && order.FDataTabelOferta.isValid() &&
           !order.FOVEng.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf &&
           OfertaExistaInListaOferteDupaDataTabelOferta(order);
}

/// What others have done to it since it was opened, or while it was being saved.
QString WhyItMayNoLongerBeSaved(const TComandaCFU& order) {
    const TRowKey row = RowKeyOf(order);
    const QString holder = DeschisDeAltul(order.FOVEng.DateLoc(), row.Table, row.Key);
    return holder.isEmpty()
               ? WhyMarksForbidChanges(order)
               : FormatText(order.FOVEng.RS().rsEsteDeschisDeXNuPoateFiModificat, {holder});
}

/// Answers why that was refused.
QString StoreInList(TComandaCFU& order, const TSavingStatements& statements) {
    // Each early return leaves the transaction without a commit, so a refusal at any step undoes
    // the partial data as well.
    TDateLoc& db = order.FOVEng.DateLoc();
    TTransaction transaction(db.ucDL);
    SalvarePartialDateOfertaInTabel(order); // first, so that all take the rows in the same order
    QString refusal = RunSavingStatements(order, statements);
    if (refusal.isEmpty()) // Now that its row is changed, nobody can come between any more.
        refusal = WhyItMayNoLongerBeSaved(order);
    if (!refusal.isEmpty())
        return refusal;
    if (order.EsteOferta())
        SalveazaInDateLocConsumElement(order, order.FDataTabelOferta);

    const TRowKey row = RowKeyOf(order);
    // Noted before the commit: if the connection breaks during it, SettleUncertainSave can find
    // out by this stamp whether the save arrived.
    order.FKnownRow.SalvareNesigura = UltimaSalvare(db, row);
    // Read inside the transaction, while the row is still ours, but kept only once the commit has
    // succeeded; a failed one must not change the length that the next save compares with.
    const qint64 length = LungimeSalvari(db, row);
    transaction.Commit();
    order.FKnownRow.LungimeSalvari = length;
    order.FKnownRow.SalvareNesigura.clear();
    RememberAsStored(order);
    return {};
}

/// It has no file anywhere, and no other user is about to save one.
bool WasNeverSaved(TDateLoc& db, const TOfferKey& offer) {
    // An offer locked by another user doesn't count as never saved, or closing it here would
    // delete what that user is working on. COALESCE makes a NULL lock equal to an empty one.
    return !OferteFaraFisier(db, offer.Table,
                             "A.IDUnicOferta=:1 AND COALESCE(DeschisDe, '') IN ('', :2)",
                             {offer.IDUnicOferta, db.UserName()})
                .isEmpty();
}

/// Entered together with the offer, only to try something.
bool HasMakeshiftClient(const TComandaCFU& order) {
    // All three must hold: no client code, no name or just that of a test offer, and the same
    // first ten characters in both IDs.
    const TDateClient& client = order.FDateClient;
    return client.CodClient.isEmpty() &&
           (client.Nume1.isEmpty() || client.Nume1 == order.FOVEng.RS().rsOfertaDeTest) &&
           order.FIDUnicOferta.left(10) == order.FIDUnicClient.left(10);
}

} // namespace

bool SalveazaComanda(TComandaCFU& order, const TOptiuniSalvare& options) {
    // Must come before the statements are made, as they are bound to the length that this may
    // correct.
    SettleUncertainSave(order);
    // Held until the function returns, and with it the lock on the codes, so that no other order
    // of the offer takes the same codes before the commit.
    const auto statements = GenereazaSQLPentruSalvareComanda(order, options);
    if (!statements)
        return false;
    if (!RetinutPeserver(order)) {
        if (!IsCopyOfOffer(order))
            SalveazaInDateLocConsumElement(order, order.FDataTabelOferta);
    } else if (const QString refusal = StoreInList(order, *statements); !refusal.isEmpty()) {
        order.FOVEng.ShowMessage(refusal);
        return false;
    }
    // Reached only after success; a refused or failed save leaves the order marked as changed.
    order.SetswModificat(false);
    order.FEsteNouaSiNesalvata = false;
    return true;
}

std::optional<TSavingStatements> GenereazaSQLPentruSalvareComanda(TComandaCFU& order,
                                                                  const TOptiuniSalvare& options) {
    order.FEsteInSalvare = true;
    const auto atEnd = qScopeGuard([&order] { order.FEsteInSalvare = false; });
    TSavingStatements saving;
    TStatements statements;
    if (MakeReadyForSaving(order, options.ChiarDacaEsteReadOnly, saving))
        statements = StoreOrPrepare(order, options);
    // Also after a refusal, because the check may have cleared the flag for a change by the
    // system.
    PuneOfertaPeReadOnlyDacaEsteCazul(order);
    if (!statements)
        return {};
    saving.Statements = std::move(*statements);
    return saving;
}

QString RunSavingStatements(const TComandaCFU& order, const TSavingStatements& statements) {
    TDateLoc& db = order.FOVEng.DateLoc();
    const TOVTrsStringsV2& rs = order.FOVEng.RS();
    for (const TBoundSQL& statement : statements.Statements) {
        if (statement.Run(db.ucDL) > 0)
            continue;
        // No row changed can mean two things. If the row still has a last save, its length no
        // longer fits: known as 40, now 65, so somebody has saved, which is a refusal. Without
        // one, or at a later statement, the row is gone, which is an error.
        const bool isItsRow = &statement == &statements.Statements.front();
        if (const QString last = UltimaSalvare(db, RowKeyOf(order)); isItsRow && !last.isEmpty())
            return FormatText(rs.rsFisierulAFostSalvatIntreTimpX, {last});
        throw EDatabaseError(FormatText(rs.rsFisierulXNuExista, {DoarFisierComanda(order)}),
                             EDatabaseError::TKind::NotFound);
    }
    return {};
}

void InchideCFU(const TComandaCFU& order) {
    TDateLoc& db = order.FOVEng.DateLoc();
    if (order.DeschisDinListaDeComenzi())
        return MarcheazaInchisInComenzi(db, order.FCodUnic);
    // These hold no lock of their own: finished orders, orders without a table, and copies, whose
    // lock may belong to the offer that is open elsewhere.
    if (order.DeschisDinListaDeComenziEx() || !order.FDataTabelOferta.isValid() ||
        IsCopyOfOffer(order) || !SeteazaTabelOferte(db, order.FDataTabelOferta, false))
        return;
    const TOfferKey offer = OfferKeyOf(order);
    if (!WasNeverSaved(db, offer))
        return MarcheazaInchisInOferte(db, offer);

    TTransaction transaction(db.ucDL);
    DeleteRowsOfOffer(db, offer);
    const TColumnValue client{"IDUnicClient", order.FIDUnicClient};
    // Asked after the offer's rows are deleted, so that its own row doesn't count as a use of the
    // client. One that another offer of this table uses stays.
    if (HasMakeshiftClient(order) && !RowExists(db.ucDL, offer.Table, client))
        DeleteRows(db.ucDL, "Clienti", client);
    transaction.Commit();
}
