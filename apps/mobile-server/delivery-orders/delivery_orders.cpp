#include "apps/mobile-server/delivery-orders/delivery_orders.h"

#include "apps/mobile-server/delivery-orders/rights.h"
#include "foundation/data/editing.h"
#include "foundation/log/log.h"
#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/reading/data_module.h"

TDispLivBaza::TDispLivBaza(TDataModuleTarkonClient& dm)
    : FdmTarkonC(dm),
      FuqDispLiv(dm.OVConn().ucDL(), std::bind_front(&TDispLivBaza::WriteDeliveryOrder, this)),
      FuqOferte(dm.OVConn().ucDL()), FuqFer(dm.OVConn().ucDL(), ElementGuard(TElementKind::Window)),
      FuqAcc(dm.OVConn().ucDL(), ElementGuard(TElementKind::Accessory)),
      FuqTerm(dm.OVConn().ucDL(), ElementGuard(TElementKind::GlassUnit)) {
    FuqOferte.AfterScroll = [this](TDataSet&) { DeschideElementeOfertaSel(); };
    for (const TElementKind kind : AllElementKinds)
        Elements(kind).AddCalculatedField(
            {.Name = "UltimaScanare",
             .Kind = TFieldKind::WideString,
             .Size = 75,
             .Calculate = [this](const TRowView& row) { return UltimaScanare(row); }});
}

TDispLivBaza::~TDispLivBaza() {
    try {
        ExecutaPost();
    } catch (const Exception& error) {
        TOVLog::SalveazaInLog("A change of a delivery order is lost: " + error.Message());
    }
}

void TDispLivBaza::ExecutaPost() {
    for (TQuery* rows : {&FuqDispLiv, &FuqFer, &FuqAcc, &FuqTerm})
        SalveazaInregistrare(*rows);
}

// The list

void TDispLivBaza::DeschideTabele() {
    TOVConnection& connection = FdmTarkonC.OVConn();
    FPosturi.clear();
    TRowReader posts(connection.ucDL(), "SELECT Cod,Nume FROM " + connection.TblNames().Posturi);
    while (posts.Next())
        FPosturi.insert(int(posts.Row().AsInt64(0)), posts.Row().AsString(1));

    const QString& orders = connection.TblNames().DispLivrare;
    const bool onlyOwn = !SeesAllDeliveryOrders(connection);
    FuqDispLiv.SetSQL("SELECT * FROM " + orders + " WHERE CreatIn>:Since" +
                      (onlyOwn ? " AND CreatDe=:CreatDe" : "") + " ORDER BY Numar DESC");
    FuqDispLiv.SetParam("Since", QDate::currentDate().addMonths(-12).toString("yyyyMMdd").toInt());
    if (onlyOwn)
        FuqDispLiv.SetParam("CreatDe", connection.UserNameOV());
    FuqDispLiv.SetUpdateTable(orders, "Numar");
    FuqDispLiv.Open();
}

void TDispLivBaza::WriteDeliveryOrder(TDataSet& row, const TGuardedQuery::TWrite& write) {
    TTransaction transaction(FdmTarkonC.OVConn().ucDL());
    CheckMayChangeOrders(FdmTarkonC, {row.FieldByName("Numar").AsInteger()});
    write();
    transaction.Commit();
}

// The one that is being edited

void TDispLivBaza::SetNrDispLiv(int number) {
    CloseOffers();
    FNrDispLiv = number;
    FFaraDispLivrare = FDoarDispCurenta = false;
}

/// Raises when somebody has deleted it.
QVariant TDispLivBaza::ValueOfDeliveryOrder(const QString& column) {
    TOVConnection& connection = FdmTarkonC.OVConn();
    TRowReader rows(connection.ucDL(),
                    "SELECT " + column + " FROM " + connection.TblNames().DispLivrare +
                        " WHERE Numar=:1",
                    {FNrDispLiv});
    if (!rows.Next())
        throw EDoNotSendException(FdmTarkonC.TS().rsDispozitieLivrareInexistenta);
    return rows.Row().Value(0);
}

bool TDispLivBaza::DispLivrareLivrata() {
    return !ValueOfDeliveryOrder("Livrat").isNull();
}

bool TDispLivBaza::EditareBlocata() {
    return DispLivrareLivrata() && !MayChangeDeliveredOrders(FdmTarkonC.OVConn());
}
