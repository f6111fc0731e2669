/*
 * Turns an offer into production orders, and splits an existing order in two. For the first,
 * TPassage opens and calculates the offer, prepares the statements for its orders in memory, and
 * then runs them in one transaction, led by an update that marks the offer only if nobody changed
 * it meanwhile. For the second, ImparteComanda opens the same file twice, leaves each copy its
 * part of the elements, and writes both in one transaction. In both, a refusal ends the
 * transaction before the user is told.
 */
#include "engine/designdb/orders/production.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/calculation.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/element_codes.h"
#include "engine/design/orders/element_list.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/blobs.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/offers/actions.h"
#include "engine/designdb/offers/locks.h"
#include "engine/designdb/offers/new_offer.h"
#include "engine/designdb/offers/saves.h"
#include "engine/designdb/orders/element_rows.h"
#include "engine/designdb/orders/grouping.h"
#include "engine/designdb/orders/opening.h"
#include "engine/designdb/orders/order_columns.h"
#include "engine/designdb/orders/saving.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/order-file/order_file.h"
#include "foundation/progress/progress.h"
#include "foundation/translation/messages.h"

namespace {

/// One offer on its way. All that takes time or may ask the user is done before the transaction.
class TPassage {
public:
    TPassage(TOVEngineBase& engine, const TOfferKey& offer, const TOptiuniTrecere& options)
        : FEngine(engine), FDb(engine.DateLoc()), FSettings(engine.SetariOV()), FOffer(offer),
          FOptions(options) {}

    std::vector<TCodUnicSiElemente> Run();

private:
    bool Open();
    bool Calculate();
    void ExportConsumption();
    void MakeOrders();
    TRowValues ValuesOfOffer() const;
    bool Write();
    bool Refuse(const QString& message) const; ///< answers false

    QString Text(const char* column) const { return FRow.FieldByName(column).AsString(); }
    TColumnValue Key() const { return {"IDUnicOferta", FOffer.IDUnicOferta}; }
    QString FilesTable() const { return NumeTabelOferte2DinOferte(FOffer.Table); }
    // A date that is null becomes an empty text, because in SQL a comparison with null is never
    // true. Open reads this expression and Write compares it again, so both must use the same one.
    QString WhenPassedSQL() const {
        return "COALESCE(" + DateAsTextSQL(FDb.Dialect(), "DataTrecutInProd") + ", '')";
    }
    QByteArray Stored(const char* column) const {
        return SalveazaInStreamCampDinOferte2(FDb, FilesTable(), FOffer.IDUnicOferta, column)
            .value_or(QByteArray());
    }

    TOVEngineBase& FEngine;
    TDateLoc& FDb;
    const TSetariOV& FSettings;
    const TOfferKey& FOffer;
    const TOptiuniTrecere& FOptions;
    // Read once, so that the offer and all of its orders carry the same time. Members are
    // initialised in the order they are declared: FDb must stay above this one and FRow.
    const QDateTime FNow = FDb.DataDePeServer();
    qint64 FSaves = 0;   ///< how long the offer's list of saves was,
    QString FWhenPassed; ///< and when it had passed before
    TQuery FRow{FDb.ucDL};
    std::unique_ptr<TComandaCFU> FOrder;
    std::vector<TCodUnicSiElemente> FOrders;
    // Run in the order they were added: first the offer's file, then one insert for each order.
    std::vector<TBoundSQL> FStatements;
};

// Each step needs the one before: the orders are made of a calculated offer, and nothing is marked
// until they are all prepared. The codes are answered only after the commit, so a caller never
// gets those of orders that weren't written.
std::vector<TCodUnicSiElemente> TPassage::Run() {
    if (!Open())
        return {};
    // Remembered until the calculation has succeeded, since the element rows are written again
    // only for an offer that can go on.
    const bool codesChanged = GenereazaCodUnicElement(*FOrder, false);
    if (!Calculate())
        return {};
    if (const QString& centre = FSettings.Liste_cbxCentruProdImplicit; !centre.isEmpty())
        TTableRows(FDb, FOffer.Table).Update({{"CP_Cod", centre}}, Key()).Run(FDb.ucDL);
    if (codesChanged)
        SalveazaInDateLocConsumElement(*FOrder, DataTabelDinNume(FOffer.Table));
    ExportConsumption();
    MakeOrders();
    return Write() ? FOrders : std::vector<TCodUnicSiElemente>();
}

// Answers false so that a caller can refuse and return in one statement. With a list given nothing
// is shown, so many offers can pass without stopping at each message.
bool TPassage::Refuse(const QString& message) const {
    FOptions.ListaMesaje ? FOptions.ListaMesaje->append(message) : FEngine.ShowMessage(message);
    return false;
}

// Reads the length of the list of saves and the earlier passing date before the row and the file.
// Write compares both again, so whatever another user saves after this point makes the mark fail
// instead of being overwritten.
bool TPassage::Open() {
    if (!FDb.TableExistsNow(FOffer.Table))
        return false;
    FSaves = LungimeSalvari(FDb, {FOffer.Table, Key()}); // before its file is read
    FWhenPassed = FDb.ucDL
                      .QueryValue("SELECT " + WhenPassedSQL() + " FROM " + FOffer.Table +
                                      " WHERE IDUnicOferta=:1",
                                  {FOffer.IDUnicOferta})
                      .toString();
    if (!OpenRow(FRow, FOffer.Table, Key()))
        return false;
    QStringList lost;
    FOrder = DeschideFisierDinStream(FEngine, Stored("Fisier"),
                                     {.TipVerificare = tvcComplet,
                                      .TipLista = tlOferte,
                                      .Progress = FOptions.Progress,
                                      .Sterse = &lost})
                 .Comanda;
    if (FOptions.Progress)
        FOptions.Progress->HidePB();
    if (!FOrder)
        return Refuse(FEngine.RS().rsFisierulNuPoateFiDeschis);
    // An order was opened, but with something reported as deleted from the database, so it would
    // be produced incomplete.
    if (!lost.isEmpty())
        return Refuse(FormatText(FEngine.RS().rsXNuPoateFiProdusCuBazaDeDate, {lost.join(", ")}));
    // The file has to belong to the row it was stored under. Going on with another offer's file
    // would mark one offer and produce the other, so this raises and isn't merely refused.
    if (FOrder->FIDUnicOferta != FOffer.IDUnicOferta ||
        FOrder->FDateOferta.CodUnicOferta != FRow.FieldByName("CodUnicOferta").AsInteger())
        throw Exception(FEngine.RS().rsEroareInterna);
    return true;
}

/// What is still due afterwards would be produced without material: saving the file deletes it.
bool TPassage::Calculate() {
    // Everything is calculated again if the setting asks for it, if the file was last saved by a
    // version before 12.0.59, or if a single item has no consumption. A file saved by 12.0.58 is
    // thus recalculated in any case, one saved by 12.0.59 only for the other two reasons.
    if (FSettings.ConsumSiOferta_cbxReConsumInProd ||
        FOrder->FVer_OrvantaLaUltimaSalvare.LowerThan({12, 0, 59}) ||
        !ToatePozitiileAuConsum(*FOrder))
        FOrder->SeteazaSwReconsumLaToateElementele();
    FEngine.Calculation().CalculatieConsum(
        *FOrder, FSettings.OptiPtNecesarObligatoriuLaTrecereInProd, FOptions.AfiseazaMesajeTree);
    const TOVTrsStringsV2& rs = FEngine.RS();
    const QString due = ItemsThatAreDue(*FOrder);
    // An empty list answers true without calling Refuse; otherwise the message names what is due
    // and adds that the offer did not pass.
    return due.isEmpty() || Refuse(FormatText(rs.rsXNuPoateFiCalculat, {due}) + "\r\n" +
                                   rs.rsOfertaNuATrecutInProductie);
}

// Does nothing for settings other than 2 and 3, or when the caller gave no export. The sum has to
// be calculated first, as it is handed over from the engine's shared list and not from the order.
// A failure is only logged, so the offer passes even if the export did not succeed.
void TPassage::ExportConsumption() {
    constexpr int ofOrder = 2, summed = 3;
    const int kind = FSettings.ExportConsum_ExAutoLaTrecereaInProd;
    if (!FOptions.ExportaConsum || (kind != ofOrder && kind != summed))
        return;
    try {
        if (kind == summed)
            FEngine.Calculation().CalculatieConsumInsumat(
                *FOrder, FSettings.FormatExportConsum_cbxExportConsum_InsumeazaStrictDupaCod,
                FOptions.AfiseazaMesajeTree);
        FOptions.ExportaConsum(DoarFisierComanda(*FOrder),
                               kind == summed ? FEngine.DateList().cdsConsum : FOrder->FConsum,
                               *FOrder, kind == summed);
    } catch (const Exception& error) {
        FEngine.AddToLog(error.Message());
    }
}

/// What all its orders have alike.
TRowValues TPassage::ValuesOfOffer() const {
    // The delivery date goes into two columns: DataLivrare, and DataLivrareInitiala, which starts
    // out equal to it.
    TRowValues values{{"TrecutInProdDe", FDb.UserName()},
                      {"DataTrecutInProd", FNow},
                      {"DataLivrareInitiala", FRow.FieldByName("DataLivrare").Value()},
                      {"InLucru", ""},
                      {"Salvari", ""},
                      {"Consum", PackedConsumption(*FOrder)},
                      {"VarStatistica", Stored("VarStatistica")}};
    for (const char* column :
         {"IDUnicOferta",     "CodUnicOferta", "NrOferta",   "CodIntern",    "CodIntern2",
          "CreatDe",          "InregistratDe", "TrimisDe",   "IDUnicClient", "Obs",
          "CodPunctOfertare", "Dealer",        "DZ_Cod",     "CP_Cod",       "FT_Cod",
          "Div1_Cod",         "DataLivrare",   "DataMontaj", "OrasLivrare",  "JudetLivrare",
          "TaraLivrare"})
        values.append({column, FRow.FieldByName(column).Value()});
    return values;
}

// One order object serves for the offer and then, changed in each round, for every order made of
// it. The offer's own file must therefore be saved before the loop, which gives the object another
// code, file name, list type and set of elements. Nothing is written to the lists here: the
// statements wait for Write.
void TPassage::MakeOrders() {
    TComandaCFU& order = *FOrder;
    const QStringList lists = ElementListsOfOrders(order);
    const TRowValues ofOffer = ValuesOfOffer();
    const TRowValues copied = CopiereCampuriSupDinTabelInTabel(FDb, ttcsOfCom, FRow);
    FStatements.push_back(TTableRows(FDb, FilesTable())
                              .Update({{"Fisier", Salveaza(order)}, {"CaleFisier", ""}}, Key()));

    // Asked while the object is still the offer. Each round puts the answer back into the field,
    // so all the orders follow the offer.
    const bool hidesWindows = order.AscundeFerUsi();
    for (const QString& list : lists) {
        order.FCodUnic = GenereazaCodUnicComanda(FDb);
        order.SetFisierComanda(NumeFisierSalvat(order));
        order.SetTipListaLaDeschidere(tlComenzi);
        order.FAscundeFerUsi = hidesWindows;
        SeteazaElementeleComenzii(order, list);
        // With compulsory optimisation the material is worked out anew for the elements of this
        // order alone, before its file and columns are taken from it.
        if (FSettings.FolosesteOptimizareaPtNecesar &&
            FSettings.OptiPtNecesarObligatoriuLaTrecereInProd)
            FEngine.Calculation().CalculatieConsum(order, true, FOptions.AfiseazaMesajeTree);

        TRowValues row{
            {"CodUnic", order.FCodUnic}, {"Elemente", list}, {"Fisier", Salveaza(order)}};
        row += ofOffer + OrderSummaryColumns(order);
        row = Completed(row, AdaugaCampuriSupCuParametriPtScriere(order, "Comenzi") + copied);
        FStatements.push_back(TTableRows(FDb, "Comenzi").Insert(row));
        FOrders.push_back({order.FCodUnic, list});
    }
}

// The mark goes first and serves as the guard: it changes a row only if the saves and the passing
// date are still those that Open read. Two users passing the same offer can't both get through,
// since the first one changes the date that the second compares.
bool TPassage::Write() {
    QStringList codes;
    for (const TCodUnicSiElemente& order : FOrders)
        codes.append(QString::number(order.CodUnic));
    TBoundSQL mark = UnlessSavedSince(TTableRows(FDb, FOffer.Table)
                                          .Update({{"TrecutInProductie", "X"},
                                                   {"TrecutInProdDe", FDb.UserName()},
                                                   {"DataTrecutInProd", FNow},
                                                   {"CaleFisier", ""}},
                                                  Key()),
                                      FDb.Dialect(), FSaves);
    // The value is appended before its number is taken from the size. With six values bound
    // already, it becomes the seventh and the text ends in "=:7".
    mark.Values.append(FWhenPassed);
    mark.SQL += " AND " + WhenPassedSQL() + "=:" + QString::number(mark.Values.size());

    const TActionLog actions(FDb);
    std::optional<TTransaction> transaction(FDb.ucDL);
    if (mark.Run(FDb.ucDL) == 0) {
        // The transaction ends before the message, which may wait for the user, so nothing stays
        // locked in the meantime.
        transaction.reset();
        return Refuse(
            FormatText(FEngine.RS().rsOfertaXSAModificatIntreTimp, {DoarFisierComanda(*FOrder)}));
    }
    for (const TBoundSQL& statement : FStatements)
        statement.Run(FDb.ucDL);
    actions.Write({FEngine.RS().rsTreceInProductie, FOrder->FDateOferta.CodUnicOferta, 0,
                   FOffer.IDUnicOferta, Text("CodIntern"), Text("CodIntern2"), Text("NumeFisier"),
                   "CodUnicComanda=" + codes.join(',')});
    // An exception in any statement above skips this, and then neither the orders nor the mark
    // remain.
    transaction->Commit();
    return true;
}

/// But for its lock.
TRowValues CopyOfOrderRow(const TDataSet& row) {
    TRowValues values;
    for (int index = 0; index < row.FieldCount(); ++index) {
        // Null fields are left out of the insert. The lock's columns are recognised whatever the
        // case of their names, because the new order must not appear to be open by the user who
        // split the old one.
        const TField& field = row.Field(index);
        if (!field.IsNull() && IsIdentifier(field.Name()) &&
            !QStringList{"DeschisDe", "DataDeschisDe"}.contains(field.Name(), Qt::CaseInsensitive))
            values.append({field.Name(), field.Value()});
    }
    return values;
}

} // namespace

std::vector<TCodUnicSiElemente> TreceOfertaInProductie(TOVEngineBase& engine,
                                                       const TOfferKey& offer,
                                                       const TOptiuniTrecere& options) {
    // The passage keeps references to the offer and the options, and so must not outlive this
    // call.
    return TPassage(engine, offer, options).Run();
}

TComandaImpartita ImparteComanda(TOVEngineBase& engine, int codUnic,
                                 const TProcImpartireElementeComanda& choose, bool takesLock,
                                 IGenericProgressBar* progress) {
    TDateLoc& db = engine.DateLoc();
    // Returns before the guard below exists, so a lock held by another user isn't released.
    if (takesLock && !MarcheazaDeschisInComenzi(db, codUnic, true))
        return {-2};
    // Covers every return from here on, but releases only a lock taken here: a caller that brought
    // its own keeps it.
    const TLockGuard unlock(db, [&] {
        if (takesLock)
            MarcheazaInchisInComenzi(db, codUnic);
    });
    TQuery row(db.ucDL);
    if (!OpenRow(row, "Comenzi", {"CodUnic", codUnic}))
        return {-3};
    // Two separate objects of one file, because each is cut down to its own elements and saved by
    // itself.
    const auto stays = DeschideFisierComanda(engine, codUnic).Comanda;
    const auto moves = DeschideFisierComanda(engine, codUnic).Comanda;
    if (!stays || !moves)
        return {-4};

    const QString elements = AjusteazaElementeLaV12(*stays, row.FieldByName("Elemente").AsString());
    const QString chosen = choose(*stays, elements);
    SeteazaElementeleComenzii(*stays, elements); // a host marks what is chosen on the order
    const TElementeImpartite parts = SplitElementList(*stays, elements, chosen);
    if (parts.Refusal != 0)
        return {parts.Refusal};

    SeteazaElementeleComenzii(*stays, parts.ElmV);
    SeteazaElementeleComenzii(*moves, parts.ElmN);
    // The new code must be set before the statements are generated, or they would be those of the
    // old order.
    moves->FCodUnic = GenereazaCodUnicComanda(db);
    const TOptiuniSalvare saving{.Progress = progress, .ChiarDacaEsteReadOnly = true};
    const auto ofNew = GenereazaSQLPentruSalvareComanda(*moves, saving);
    // Skipped if the new order's statements failed, so the one test below covers both. Nothing has
    // been written yet at that point.
    const auto ofOld = ofNew ? GenereazaSQLPentruSalvareComanda(*stays, saving) : std::nullopt;
    if (!ofOld)
        return {-9};

    const TTableRows orders(db, "Comenzi");
    std::optional<TTransaction> transaction(db.ucDL);
    row.Refresh(); // others may have launched it while the user was choosing
    // The copied row also holds the old order's CodUnic and Elemente; the new values are given
    // first and the copy fills in the other columns.
    orders
        .Insert(Completed({{"CodUnic", moves->FCodUnic}, {"Elemente", parts.ElmN}},
                          CopyOfOrderRow(row)))
        .Run(db.ucDL);
    orders.Update({{"Elemente", parts.ElmV}}, {"CodUnic", codUnic}).Run(db.ucDL);
    QString refusal = RunSavingStatements(*moves, *ofNew);
    // The old order is saved only if the new one was accepted. Either refusal undoes the inserted
    // row and the changed list of elements as well.
    if (refusal.isEmpty())
        refusal = RunSavingStatements(*stays, *ofOld);
    if (!refusal.isEmpty()) {
        transaction.reset();
        engine.ShowMessage(refusal);
        return {-9};
    }
    transaction->Commit();
    return {moves->FCodUnic, parts.ElmV, parts.ElmN};
}
