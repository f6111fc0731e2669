#include "engine/designdb/orders/saving.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/calculation.h"
#include "engine/core/seams/listing.h"
#include "engine/core/settings/settings.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/blobs.h"
#include "engine/designdb/offers/locks.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/designdb/orders/element_rows.h"
#include "engine/designdb/orders/grouping.h"
#include "engine/designdb/orders/order_columns.h"
#include "engine/designdb/orders/permissions.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/tables.h"
#include "engine/model/functions/opening_functions.h"
#include "engine/model/order-changes/element_codes.h"
#include "engine/model/order/names.h"
#include "engine/model/order/order.h"
#include "engine/order-file/order_file.h"
#include "engine/order-file/statistics.h"
#include "foundation/files/files.h"
#include "foundation/translation/messages.h"
#include "platform/base/files.h"

#include <QFileInfo>
#include <QScopeGuard>

namespace {

using TSavingStatements = std::optional<std::vector<TBoundSQL>>;

QString WhyItMayNotBeSaved(TComandaCFU& order, bool evenIfReadOnly) {
    TDateLoc& db = order.FOVEng.DateLoc();
    const TOVTrsStringsV2& rs = order.FOVEng.RS();
    if (OferteReadOnly(db, order.FDateCreare.NumeUtilizator))
        return FormatText(rs.rsXNuAreDreptulDeAModificaOferteleAltuia, {db.UserName()});
    if (evenIfReadOnly)
        order.FIsReadOnly = false;
    else
        PuneOfertaPeReadOnlyDacaEsteCazul(order);
    if (const QString refusal = WhyMarksForbidChanges(order); !refusal.isEmpty())
        return refusal;
    if (order.FIsReadOnly || order.DeschisDinListaDeComenziEx())
        return rs.rsFisierReadOnly;
    if (const auto window = AreCCVDescExtSiOchiFixInTocSiNuEstePermis(order))
        return rs.rsNuSuntPermiseDescExtSiOchiuriFixeInToc + "\r\n" + *window + "\r\n" +
               rs.rsFisierulNuPoateFiSalvat;
    return {};
}

/// Checks it, and completes its codes and its consumption.
bool MakeReadyForSaving(TComandaCFU& order, bool evenIfReadOnly) {
    TOVEngineBase& engine = order.FOVEng;
    QString refusal = WhyItMayNotBeSaved(order, evenIfReadOnly);
    if (refusal.isEmpty()) {
        GenereazaCodUnicElement(order, true);
        if (!engine.Calculation().CalculeazaConsumDacaEsteNecesar(order, true, true))
            return false;
        if (!order.AreMsgBlockSave())
            return true;
        refusal = engine.RS().rsFisierulNuPoateFiSalvat + "\r\n\r\n" + order.MsgBlockSaveText();
    }
    engine.ShowMessage(refusal);
    return false;
}

QString StandardPathOf(const TComandaCFU& order) {
    return ExtrageCaleFisier(order.FFisierComanda) + NumeFisierSalvat(order);
}

TRowValues StampOfSaving(TDateLoc& db) {
    const QString line =
        db.DataDePeServer().toString("yyyy-MM-dd HH:mm:ss") + ' ' + db.UserName() + "\r\n";
    return {ServerNow(db.Dialect(), "DataModificare"), Appended(db.Dialect(), "Salvari", line)};
}

TRowValues FilesOf(TComandaCFU& order, IGenericProgressBar* progress) {
    return {{"Fisier", Salveaza(order, {.Progress = progress})},
            {"VarStatistica", CreazaTabelVariabileStatisticaInStreamCriptat(order)}};
}

bool HasEditedConsumption(TDateLoc& db, int codUnic) {
    const QString sql =
        "SELECT " + SQL_LENGTH(db.Dialect(), "ConsumEditat") + " FROM Comenzi WHERE CodUnic=:1";
    return db.ucDL.QueryValue(sql, {codUnic}).toLongLong() > 0;
}

TSavingStatements StatementsOfOrder(TComandaCFU& order, IGenericProgressBar* progress) {
    TOVEngineBase& engine = order.FOVEng;
    TDateLoc& db = engine.DateLoc();
    if (!VerificaCodIntern(order))
        return {};
    order.SetFisierComanda(StandardPathOf(order));
    const std::optional<QString> elements = ElementeActuale(order);
    order.FElementeLaSalvare = elements.value_or(order.FElementeLaSalvare);
    const QByteArray consumption = PackedConsumption(order);
    TRowValues values = FilesOf(order, progress);
    values += StampOfSaving(db) + EditedColumns(order) + OrderSummaryColumns(order);
    values = Completed(values, AdaugaCampuriSupCuParametriPtScriere(order, "Comenzi"));
    if (elements)
        values.append({"Elemente", *elements});

    const TTableRows orders(db, "Comenzi");
    const TColumnValue key{"CodUnic", order.FCodUnic};
    std::vector statements{orders.Update(values, key)};
    const bool wasEdited = HasEditedConsumption(db, order.FCodUnic);
    if (wasEdited && order.FswOptiAModificatPierdereaInConsum)
        engine.ShowMessage(engine.RS().rsOptiModificarileLaConsumulActualSeVorPierde);
    if (!wasEdited || order.FswOptiAModificatPierdereaInConsum)
        statements.push_back(orders.Update({{"Consum", consumption}, {"ConsumEditat", {}}}, key));
    engine.UI_Globals.RefreshNecesar_Comenzi = true;
    return statements;
}

TSavingStatements StatementsOfOffer(TComandaCFU& order, IGenericProgressBar* progress) {
    TOVEngineBase& engine = order.FOVEng;
    TDateLoc& db = engine.DateLoc();
    if (!VerificaCodIntern(order) || !SeteazaTabelOferte(db, order.FDataTabelOferta, false))
        return {};
    if (engine.SetariOV().Rapoarte_cbxTabelOferte_TotalPret && engine.Listing.IsSet() &&
        !engine.Listing().GenereazaRaportOferta(order).TabelOferte_TotalPret_CALCULAT) {
        engine.ShowMessage(engine.RS().rsPretulDinRaportulDeOfertaNuPoateFiCalculat);
        return {};
    }
    if (!engine.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf)
        order.SetFisierComanda(StandardPathOf(order));

    const QString offers = NumeTabelOferte(order.FDataTabelOferta);
    const TRowValues noPath{{"CaleFisier", ""}};
    const TRowValues files = FilesOf(order, progress) + noPath;
    const TRowValues values =
        Completed(StampOfSaving(db) + EditedColumns(order) + OfferSummaryColumns(order) + noPath,
                  AdaugaCampuriSupCuParametriPtScriere(order, offers));
    const TColumnValue key{"IDUnicOferta", order.FIDUnicOferta};
    engine.UI_Globals.RefreshNecesar_Oferte = true;
    return std::vector{TTableRows(db, offers).Update(values, key),
                       TTableRows(db, NumeTabelOferte2(order.FDataTabelOferta)).Update(files, key)};
}

bool SaveToDisk(TComandaCFU& order, const TOptiuniSalvare& options) {
    const QString previous = order.FFisierComanda;
    QString path = StandardPathOf(order);
    if (options.CereCaleSiNumeSalvare &&
        (path != previous || !QFileInfo(ExtrageCaleFisier(previous)).isDir())) {
        order.SetFisierComanda(path); // for the host to propose
        const auto restore = qScopeGuard([&] { order.FFisierComanda = previous; });
        path = options.CereCaleSiNumeSalvare();
    } else if (QFileInfo::exists(path) && QFileInfo(path) != QFileInfo(previous)) {
        path = previous; // that name is another order's
    }
    if (ExtrageCaleFisier(path).isEmpty())
        return false;

    order.SetFisierComanda(path);
    auto restore = qScopeGuard([&] { order.FFisierComanda = previous; });
    const QByteArray file = Salveaza(order, {.Progress = options.Progress});
    ReplaceFile(path, file);
    restore.dismiss();
    if (path != previous && !ExtrageCaleFisier(previous).isEmpty()) {
        QFile::remove(previous);
        if (!QFileInfo::exists(path)) // both were names of one file
            ReplaceFile(path, file);
    }
    return true;
}

TSavingStatements StoreOrPrepare(TComandaCFU& order, const TOptiuniSalvare& options) {
    if (order.DeschisDinListaDeComenzi())
        return StatementsOfOrder(order, options.Progress);
    if (order.EsteOferta())
        return StatementsOfOffer(order, options.Progress);
    return SaveToDisk(order, options) ? TSavingStatements(std::in_place) : std::nullopt;
}

/// Opened from a file, while the database has the offer itself, which may be open, too.
bool IsCopyOfOffer(const TComandaCFU& order) {
    return order.FTipListaLaDeschidere == tlNu && order.FDataTabelOferta.isValid() &&
           !order.FOVEng.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf &&
           OfertaExistaInListaOferteDupaDataTabelOferta(order);
}

/// What others have done to it since it was opened, or while it was being saved.
QString WhyItMayNoLongerBeSaved(const TComandaCFU& order) {
    TDateLoc& db = order.FOVEng.DateLoc();
    QString holder;
    if (order.DeschisDinListaDeComenzi())
        holder = DeschisDeAltul(db, "Comenzi", {"CodUnic", order.FCodUnic});
    else if (order.EsteOferta())
        holder = DeschisDeAltul(db, OfferKeyOf(order).Table, {"IDUnicOferta", order.FIDUnicOferta});
    return holder.isEmpty()
               ? WhyMarksForbidChanges(order)
               : FormatText(order.FOVEng.RS().rsEsteDeschisDeXNuPoateFiModificat, {holder});
}

/// Answers why that was refused.
QString Store(TComandaCFU& order, const std::vector<TBoundSQL>& statements) {
    TTransaction transaction(order.FOVEng.DateLoc().ucDL);
    RunSavingStatements(order, statements);
    // Now that its row is changed, nobody can come between any more.
    if (const QString refusal = WhyItMayNoLongerBeSaved(order); !refusal.isEmpty())
        return refusal;
    if (!order.DeschisDinListaDeComenzi() && !IsCopyOfOffer(order))
        SalveazaInDateLocConsumElement(order, order.FDataTabelOferta);
    transaction.Commit();
    return {};
}

/// It has no file anywhere, and no other user is about to save one.
bool WasNeverSaved(TDateLoc& db, const TOfferKey& offer) {
    TQuery row(db.ucDL);
    if (!OpenQuery(row,
                   "SELECT A.DeschisDe, " + SQL_LENGTH(db.Dialect(), "B.Fisier") +
                       " AS Lungime, A.CaleFisier, B.CaleFisier AS CaleFisier2 FROM " +
                       offer.Table + " AS A JOIN " + NumeTabelOferte2DinOferte(offer.Table) +
                       " AS B ON A.IDUnicOferta = B.IDUnicOferta WHERE B.IDUnicOferta=:1",
                   {offer.IDUnicOferta}))
        return false;
    const QString holder = row.Field(0).AsString();
    return (holder.isEmpty() || holder == db.UserName()) && row.Field(1).AsInt64() == 0 &&
           !HoldsPath(row.Field(2).AsString()) && !HoldsPath(row.Field(3).AsString());
}

/// Entered together with the offer, only to try something.
bool HasMakeshiftClient(const TComandaCFU& order) {
    const TDateClient& client = order.FDateClient;
    return client.CodClient.isEmpty() &&
           (client.Nume1.isEmpty() || client.Nume1 == order.FOVEng.RS().rsOfertaDeTest) &&
           order.FIDUnicOferta.left(10) == order.FIDUnicClient.left(10);
}

} // namespace

bool SalveazaComanda(TComandaCFU& order, const TOptiuniSalvare& options) {
    const TSavingStatements statements = GenereazaSQLPentruSalvareComanda(order, options);
    if (!statements)
        return false;
    if (const QString refusal = Store(order, *statements); !refusal.isEmpty()) {
        order.FOVEng.ShowMessage(refusal);
        return false;
    }
    order.SetswModificat(false);
    order.FEsteNouaSiNesalvata = false;
    return true;
}

TSavingStatements GenereazaSQLPentruSalvareComanda(TComandaCFU& order,
                                                   const TOptiuniSalvare& options) {
    order.FEsteInSalvare = true;
    const auto atEnd = qScopeGuard([&order] { order.FEsteInSalvare = false; });
    TSavingStatements statements;
    if (MakeReadyForSaving(order, options.ChiarDacaEsteReadOnly))
        statements = StoreOrPrepare(order, options);
    if (statements)
        SalvarePartialDateOfertaInTabel(order);
    PuneOfertaPeReadOnlyDacaEsteCazul(order);
    return statements;
}

void RunSavingStatements(const TComandaCFU& order, const std::vector<TBoundSQL>& statements) {
    for (const TBoundSQL& statement : statements)
        if (statement.Run(order.FOVEng.DateLoc().ucDL) == 0)
            throw EDatabaseError(
                FormatText(order.FOVEng.RS().rsFisierulXNuExista, {DoarFisierComanda(order)}),
                EDatabaseError::TKind::NotFound);
}

void InchideCFU(const TComandaCFU& order) {
    TDateLoc& db = order.FOVEng.DateLoc();
    if (order.DeschisDinListaDeComenzi())
        return MarcheazaInchisInComenzi(db, order.FCodUnic);
    if (order.DeschisDinListaDeComenziEx() || !order.FDataTabelOferta.isValid() ||
        IsCopyOfOffer(order) || !SeteazaTabelOferte(db, order.FDataTabelOferta, false))
        return;
    const TOfferKey offer = OfferKeyOf(order);
    if (!WasNeverSaved(db, offer))
        return MarcheazaInchisInOferte(db, offer);

    TTransaction transaction(db.ucDL);
    DeleteRowsOfOffer(db, offer);
    const TColumnValue client{"IDUnicClient", order.FIDUnicClient};
    if (HasMakeshiftClient(order) && !RowExists(db.ucDL, offer.Table, client))
        DeleteRows(db.ucDL, "Clienti", client);
    transaction.Commit();
}
