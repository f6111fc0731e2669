/*
 * Registers the file of an order made elsewhere as an offer in this database and, if wanted, as a
 * placed order too. TCopyRegistration checks the copy, prepares and calculates it, writes all its
 * rows in one transaction, and then looks at the price, which needs the stored offer. RowOfOffer
 * builds the row for new, updated and temporary offers alike. The functions at the end open the
 * shared queries on the row that belongs to an order, or on one in Oferte_Temp that is made for it
 * on the spot.
 */
#include "engine/designdb/orders/registering.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/calculation.h"
#include "engine/core/seams/listing.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/element_codes.h"
#include "engine/design/orders/element_list.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/lists/list_queries.h"
#include "engine/designdb/offers/actions.h"
#include "engine/designdb/offers/new_offer.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/designdb/orders/element_rows.h"
#include "engine/designdb/orders/opening.h"
#include "engine/designdb/orders/order_columns.h"
#include "engine/designdb/orders/permissions.h"
#include "engine/designdb/people/clients.h"
#include "engine/designdb/schema/tables.h"
#include "engine/model/model_state.h"
#include "engine/model/order_tables.h"
#include "engine/order-file/order_file.h"
#include "foundation/progress/progress.h"
#include "foundation/settings/setari_date.h"
#include "foundation/translation/messages.h"
#include "platform/base/files.h"

#include <QScopeGuard>

namespace {

// Holds rows that exist only to be read by a query. RowOfOffer compares against this name to
// accept an order without an identifier.
constexpr char TemporaryOffers[] = "Oferte_Temp";

/// Only the plant's own columns: a file from outside can name any.
TRowValues ExtraValuesOfFile(const TComandaCFU& order, const QString& table) {
    TRowValues values;
    // Goes through the columns the database knows, not those the file names, so an unknown name is
    // passed over. Empty values are left out.
    for (const TCampSup& field : CampuriSup(order.FOVEng.DateLoc(), table))
        if (const QString text = order.FDateOferta.ValoareCampSup(field.Nume); !text.isEmpty())
            values.append({field.Nume, field.InColumn(text)});
    return values;
}

/// What the rows of a copy have alike, in the lists of offers and of orders.
TRowValues ColumnsOfCopy(const TComandaCFU& order, const TExpeditorOferta& sender,
                         int codUnicOferta) {
    TRowValues values{{"IDUnicOferta", order.FIDUnicOferta},
                      {"CodUnicOferta", codUnicOferta},
                      {"CreatDe", CreatorOfCopy(order)},
                      {"NrOferta", order.FDateOferta.NrOfertaClient},
                      {"DZ_Cod", order.FDateOferta.DZ_Cod},
                      {"Dealer", sender.Dealer},
                      {"Salvari", ""}};
    // Left out when unknown, instead of being written as an empty text.
    if (!sender.CodPunctOfertare.isEmpty())
        values.append({"CodPunctOfertare", sender.CodPunctOfertare});
    return Completed(values, EditedColumns(order));
}

QString Stamped(const QString& text) {
    // Takes the clock and the default locale of this computer, whereas the dates in the rows come
    // from the server.
    return QLocale().toString(QDateTime::currentDateTime(), QLocale::ShortFormat) + ": " + text;
}

// Serves for one registration. The steps pass their findings on through FResult and FElements: if
// FElements is empty, the copy becomes an offer only, otherwise an order as well.
class TCopyRegistration {
public:
    explicit TCopyRegistration(TComandaCFU& order)
        : FEngine(order.FOVEng), FDb(FEngine.DateLoc()), FOrder(order) {}

    TCopieInregistrata Run(const QString& nrCheiePrimire);

private:
    void Tell(const QString& text) { FResult.Erori.append(Stamped(text)); }
    TResultInregCopieOf Check(const QString& nrCheiePrimire);
    bool Prepare();
    TExpeditorOferta Sender() const;
    TRowValues RowOfOrder(int codUnic);
    void Write();
    bool HasPrice();

    TOVEngineBase& FEngine;
    TDateLoc& FDb;
    TComandaCFU& FOrder;
    QString FElements; ///< of the order that it also becomes
    TCopieInregistrata FResult;
};

TCopieInregistrata TCopyRegistration::Run(const QString& nrCheiePrimire) {
    CreatInDinID(FOrder.FIDUnicOferta); // raises before anything is done
    // This one date picks the tables for the offer's row and for its file, so both end up together
    // even if the registration runs past a change of day or year.
    FResult.DataTabOf = FOrder.FDataTabelOferta = FDb.DataDePeServer();
    SeteazaTabelOferte(FDb, FResult.DataTabOf, true);
    FResult.Rezultat = Check(nrCheiePrimire);
    if (FResult.Rezultat != ricoOK)
        return FResult;
    // Stops before Write, so no row of the copy is in the lists yet.
    if (!Prepare()) {
        FResult.Rezultat = ricoNedefinit;
        return FResult;
    }
    Write();
    // Comes after Write because it may open the stored offer. Without a price the offer stays
    // registered: only the result changes, a message is added, and the rows of its elements are
    // not written.
    if (HasPrice()) {
        SalveazaInDateLocConsumElement(FOrder, FResult.DataTabOf);
    } else {
        FResult.Rezultat = ricoTotalPret0;
        FResult.Erori.append(FEngine.RS().rsPretulDinRaportulDeOfertaNuPoateFiCalculat);
    }
    return FResult;
}

// Tests in order of cost to the caller's trust in the file: first its date and internal codes,
// then whether the offer is already here. The first failure decides the result and the message.
TResultInregCopieOf TCopyRegistration::Check(const QString& nrCheiePrimire) {
    const TOVTrsStringsV2& rs = FEngine.RS();
    FResult.IDUnicOferta = FOrder.FIDUnicOferta;
    // A missing date has the year 0 in Qt and fails, as does any up to 1900; 1901 is the first
    // year accepted.
    const bool hasDate = FOrder.FDateOferta.DataCreare.date().year() > 1900;
    if (!hasDate || !VerificaCodIntern(FOrder)) {
        Tell(nrCheiePrimire + " - " + FormatText(rs.rsXNuEsteOCopie, {FOrder.FFisierComanda}));
        // Both failures give the same text, and only the result tells them apart. The codes aren't
        // even checked when the date is missing.
        return hasDate ? ricoCodInternRespins : ricoDataCreare0;
    }
    if (!OfertaEsteInListaDeOferte(FDb, FOrder.FIDUnicOferta).isEmpty()) {
        Tell(rs.rsOfertaExistaDeja + " (ID=" + FOrder.FIDUnicOferta + ')');
        return ricoExistaDeja;
    }
    return ricoOK;
}

/// False when it would become an order without material.
bool TCopyRegistration::Prepare() {
    TComandaCFU& order = FOrder;
    TDateOferta& offer = order.FDateOferta;
    // Depending on the setting, the copy keeps the code it had before or draws a new one from this
    // database.
    offer.CodUnicOferta =
        FDb.SetariDateLoc().ReadValBool("InregistrareCFU", "PastreazaCodUnicOfertaAnterior")
            ? offer.CodUnicOfertaAnterior
            : GenereazaCodUnicOferta(FDb);
    // Taken before the client may be replaced below, so the result shows the name that stood in
    // the file.
    FResult.NumeClient = order.FDateClient.Nume1;
    // A client with the same CIF is not registered twice: the copy takes over the identifier and
    // the data of the known one. The message only informs and doesn't stop the registration.
    if (FEngine.SetariOV().MediuDeLucru_cbxCIFClientUnic)
        if (const auto known = CIFClientExistentSQL(FDb, order.FDateClient.CIF)) {
            Tell(FormatText(FEngine.RS().rsExistaUnClientCuAcelasiCIF_X, {order.FDateClient.CIF}));
            SeteazaIDUnicClientSiCitesteDateClientDinTabel(order, *known);
        }

    // With the switch off, a list of elements in the file is ignored and the copy becomes an offer
    // only.
    if (FEngine.VarOV().swInregistrareCopieInComenzi)
        FElements = ExtrageDinCdsDiverse_String(order, "ElementeComanda");
    if (!FElements.isEmpty())
        SeteazaElementeleComenzii(order, FElements);

    GenereazaCodUnicElement(order, true);
    order.SetFisierComanda(NumeFisierSalvat(order));
    const bool becomesOrder = !FElements.isEmpty();
    // An order must have its material, so one item without consumption has everything calculated
    // again. A mere offer isn't forced to.
    if (becomesOrder && !ToatePozitiileAuConsum(order))
        order.SeteazaSwReconsumLaToateElementele();
    FEngine.Calculation().CalculeazaConsumDacaEsteNecesar(order, false, false);
    // What can't be calculated is reported in both cases, but it stops only a copy that would go
    // straight to production.
    if (const QString due = ItemsThatAreDue(order); !due.isEmpty()) {
        Tell(FormatText(FEngine.RS().rsXNuPoateFiCalculat, {due}));
        if (becomesOrder)
            return false;
    }
    // Removed before saving, so that the stored file no longer carries the list. The same saved
    // bytes then go into the row of the offer and that of the order.
    StergeDinCdsDiverse(order, "ElementeComanda");
    FResult.Fisier = Salveaza(order);
    return true;
}

TExpeditorOferta TCopyRegistration::Sender() const {
    TQuery dealer(FDb.ucDL);
    OpenRow(dealer, "Dealer", {"NrCheie", FOrder.FDateCreare.NrCheie});
    return {dealer.FieldByName("Dealer").AsString(),
            dealer.FieldByName("CodPunctOfertare").AsString()};
}

TRowValues TCopyRegistration::RowOfOrder(int codUnic) {
    TComandaCFU& order = FOrder;
    // Only as a placed order does it count just the elements of its list.
    order.SetTipListaLaDeschidere(tlComenzi);
    // Runs on every way out, an exception included. It sets tlNu and doesn't restore an earlier
    // value, so the steps that follow see the order as belonging to no list.
    const auto restore = qScopeGuard([&order] { order.SetTipListaLaDeschidere(tlNu); });
    const TExpeditorOferta sender = Sender();
    // The time of day is dropped: 5 May 14:30 is stored as 5 May 00:00. The initial delivery date
    // starts out equal to the current one.
    const QDateTime delivery = order.FDateOferta.DataLivrare.date().startOfDay();
    const TRowValues own{{"CodUnic", codUnic},
                         {"Elemente", FElements},
                         {"Fisier", FResult.Fisier},
                         {"CodPunctOfertare", sender.CodPunctOfertare},
                         {"TrimisDe", ""},
                         {"TrecutInProdDe", ""},
                         {"InLucru", ""},
                         {"DataTrecutInProd", FResult.DataTabOf},
                         {"DataLivrareInitiala", delivery},
                         {"DataLivrare", delivery},
                         {"DataMontaj", order.FDateOferta.DataMontaj.date().startOfDay()}};
    // What is known of the order itself comes first; the columns it shares with the offer complete
    // the row.
    return Completed(own + OrderSummaryColumns(order),
                     ColumnsOfCopy(order, sender, order.FDateOferta.CodUnicOferta));
}

// The client, the offer, its file, the logged action and the order are written together or not at
// all, so an offer can't be left without its file.
void TCopyRegistration::Write() {
    TComandaCFU& order = FOrder;
    const int codUnicOferta = order.FDateOferta.CodUnicOferta;
    // 0 stands for "no order": it is logged as such and skips the insert into Comenzi below.
    const int codUnic = FElements.isEmpty() ? 0 : GenereazaCodUnicComanda(FDb);
    const TActionLog actions(FDb);

    TTransaction transaction(FDb.ucDL);
    InregistreazaClientInBazaDeDate(FDb, order.FIDUnicClient, order.FDateClient, false);
    InregistreazaDoarInTabelOferte(order, NumeTabelOferte(FResult.DataTabOf), Sender(),
                                   codUnicOferta);
    TTableRows(FDb, NumeTabelOferte2(FResult.DataTabOf))
        .Insert({{"IDUnicOferta", order.FIDUnicOferta}, {"Fisier", FResult.Fisier}})
        .Run(FDb.ucDL);
    actions.Write({FEngine.RS().rsInregistrareOferta, codUnicOferta, codUnic, order.FIDUnicOferta,
                   order.FCodInternComanda, order.FCodIntern2Comanda, DoarFisierComanda(order)});
    if (codUnic > 0)
        TTableRows(FDb, "Comenzi").Insert(RowOfOrder(codUnic)).Run(FDb.ucDL);
    transaction.Commit();
}

/// Where an offer's price is the one that its report computes.
bool TCopyRegistration::HasPrice() {
    // There is nothing to check if the setting is off, if no listing is available to make the
    // report, or if the file brought a total other than 0.
    if (!FEngine.SetariOV().Rapoarte_cbxTabelOferte_TotalPret || !FEngine.Listing.IsSet() ||
        FOrder.FDateOferta.TotalPret != 0)
        return true;
    const auto stored = DeschideFisierDinListaOferte(FEngine, OfferKeyOf(FOrder)).Comanda;
    // A stored offer that can't be opened counts as one without a price.
    return stored &&
           FEngine.Listing().GenereazaRaportOferta(*stored).TabelOferte_TotalPret_CALCULAT;
}

// False either because the query couldn't be set or because there is no such row. In the second
// case it stays open and empty, which OpenOnOwnRow leaves as it is when the database isn't SQLite.
bool OpenOnOffer(TDateLoc& db, TQuery& query, const TOfferKey& offer) {
    if (!SeteazaSQLQueryOferteXCuID(db, query, offer.Table, offer.IDUnicOferta))
        return false;
    query.Open();
    return !query.IsEmpty();
}

// Replaces the row left by an earlier call with one made from the order as it is now. The query is
// opened before the commit, so it reads the row just inserted and not one that another user puts
// under the same empty identifier.
void OpenOnTemporaryRow(TDateLoc& db, TQuery& query, TComandaCFU& order) {
    const TOfferKey offer{TemporaryOffers, order.FIDUnicOferta};
    TTransaction transaction(db.ucDL); // another user's order may lack an identifier, too
    DeleteRows(db.ucDL, offer.Table, {"IDUnicOferta", offer.IDUnicOferta});
    InregistreazaDoarInTabelOferte(order, offer.Table, {}, 0);
    OpenOnOffer(db, query, offer);
    transaction.Commit();
}

void OpenOnOwnRow(TDateLoc& db, TQuery& query, TComandaCFU& order) {
    // The order's own row is preferred. Only on SQLite does a missing one get a temporary row in
    // its place.
    if (!OpenOnOffer(db, query, OfferKeyOf(order)) && db.IsSqlite())
        OpenOnTemporaryRow(db, query, order);
}

} // namespace

TCopieInregistrata InregistreazaCopieInBazaDeDate(TOVEngineBase& engine, const QByteArray& file,
                                                  const QString& nrCheiePrimire) {
    const auto& newProgress = engine.VarDefO().GetProgress;
    // Without a function that makes one, the progress is null and the file is opened without
    // showing any.
    const std::unique_ptr<IGenericProgressBar> progress = newProgress ? newProgress() : nullptr;
    const auto [order, message] =
        DeschideFisierDinStream(engine, file, {.Progress = progress.get()});
    // A file that gives no order answers a default result. The message is added below in either
    // case, since an order can be opened and still have something to report.
    TCopieInregistrata result =
        order ? InregistreazaCopieInBazaDeDate(*order, nrCheiePrimire) : TCopieInregistrata();
    if (!message.isEmpty())
        result.Erori.append(Stamped(message));
    return result;
}

TCopieInregistrata InregistreazaCopieInBazaDeDate(TComandaCFU& opened,
                                                  const QString& nrCheiePrimire) {
    return TCopyRegistration(opened).Run(nrCheiePrimire);
}

TResultInregCopieOf InregistreazaCopieDinFisier(TOVEngineBase& engine, const QString& fileName) {
    // Only the outcome is answered; the messages in Erori are dropped.
    return InregistreazaCopieInBazaDeDate(engine, ReadWholeFile(fileName)).Rezultat;
}

static TRowValues RowOfOffer(TComandaCFU& order, const QString& table,
                             const TExpeditorOferta& sender, int codUnicOferta) {
    TDateLoc& db = order.FOVEng.DateLoc();
    const TDateOferta& offer = order.FDateOferta;
    // Reports are also made of orders that have no identifier yet.
    const bool hasDay = table != TemporaryOffers || !order.FIDUnicOferta.isEmpty();
    // Only a temporary row without an identifier gets 0 in CreatIn. For the real tables the
    // identifier is always evaluated, even an empty one, so a bad one shows up there. The time of
    // registration is the database server's.
    const TRowValues own{ServerNow(db.Dialect(), "DataInregistrare"),
                         {"CreatIn", hasDay ? CreatInDinID(order.FIDUnicOferta) : 0},
                         {"InregistratDe", db.UserName()},
                         {"Container", db.FOVEng.VarOV().Path.sNumeContainerDate()},
                         {"DataCreare", offer.DataCreare},
                         {"DataModificare", offer.DataModificare},
                         {"StradaLivrare", offer.StradaLivrare},
                         {"CodPostalLivrare", offer.CodPostalLivrare},
                         {"OrasLivrare", offer.OrasLivrare},
                         {"JudetLivrare", offer.JudetLivrare},
                         {"TaraLivrare", offer.TaraLivrare},
                         {"ComandaFerma", offer.ComandaFerma},
                         {"NrFisiereCNC", ""},
                         {"CoduriUniceComanda", ""},
                         {"CoduriCicluProd", ""},
                         {"NrDispLivrare", ""}};
    // The file's values for the plant's own columns come last and only complete the row.
    return Completed(own + ColumnsOfCopy(order, sender, codUnicOferta) + OfferSummaryColumns(order),
                     ExtraValuesOfFile(order, table));
}

void InregistreazaDoarInTabelOferte(TComandaCFU& order, const QString& table,
                                    const TExpeditorOferta& sender, int codUnicOferta) {
    TDateLoc& db = order.FOVEng.DateLoc();
    TTableRows(db, table).Insert(RowOfOffer(order, table, sender, codUnicOferta)).Run(db.ucDL);
}

bool ActualizeazaInTabelOferte(TComandaCFU& order, const QString& table, int codUnicOferta) {
    TDateLoc& db = order.FOVEng.DateLoc();
    // Built just like a new row but with an empty sender, so it contains blanks for things that
    // the order can't know. These have to be taken out before the update, or they would erase what
    // the row has gathered.
    TRowValues values = RowOfOffer(order, table, {}, codUnicOferta);
    values.removeIf([](const TColumnValue& value) {
        static const QStringList ofRow{"Salvari",         "Dealer",
                                       "NrFisiereCNC",    "CoduriUniceComanda",
                                       "CoduriCicluProd", "NrDispLivrare"};
        // Only an empty offering point is dropped; one that the order does supply is written.
        const bool isUnknown =
            value.Column == "CodPunctOfertare" && value.Value.toString().isEmpty();
        return isUnknown || ofRow.contains(value.Column);
    });
    // False when no row has this identifier: nothing is inserted then.
    return TTableRows(db, table)
               .Update(values, {"IDUnicOferta", order.FIDUnicOferta})
               .Run(db.ucDL) > 0;
}

void SeteazaSQLQueryOferteBCuID_Temp(TOVEngineBase& engine, TComandaCFU* order) {
    TDateLoc& db = engine.DateLoc();
    db.uqOferteB.Close(); // not the offer before
    if (order)
        OpenOnOwnRow(db, db.uqOferteB, *order);
    else
        OpenOnOffer(db, db.uqOferteB, {NumeTabelOferte(db.DataDePeServer()), "---"});
}

void SeteazaSQLQueryTabelSursaOferta(TOVEngineBase& engine, TComandaCFU* order) {
    if (!order)
        return SeteazaSQLQueryOferteBCuID_Temp(engine, nullptr);
    TDateLoc& db = engine.DateLoc();
    TQuery& query = db.uqTabelSursaOferta;
    query.Close();
    // Used by the two lists of orders only, where the row is found by the order's code and not by
    // the offer's identifier.
    const TListFilter itsRow{"CodUnic=:1", {{"1", order->FCodUnic}}};
    switch (order->FTipListaLaDeschidere) {
    case tlNu:
        // An order from no list has no row of its own to look for, so it gets a temporary one on
        // any database, unlike an offer from the list.
        return OpenOnTemporaryRow(db, query, *order);
    case tlOferte:
        return OpenOnOwnRow(db, query, *order);
    case tlComenzi:
        SeteazaSQLQueryComenzi(db, query, itsRow);
        break;
    case tlComenziEx:
        // These orders are spread over tables by date, so the order's own table date is needed
        // along with its code.
        SeteazaSQLQueryComenziExX(db, query, order->FDataTabelComenziEx, itsRow, 0, true);
    }
    // Reached for the lists of orders; the first two cases have already opened the query and
    // returned.
    query.Open();
}
