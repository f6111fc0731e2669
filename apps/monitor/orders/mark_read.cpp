#include "apps/monitor/orders/mark_read.h"

#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/view/tracking_view.h"
#include "tracking/schema/tables.h"

namespace {

constexpr int RightToMarkOrders = 43;
constexpr int LongestUser = 20; ///< as the tables hold them

} // namespace

bool PoateMarcaComenzi(const TOVConnection& connection) {
    return connection.HasRightOV(RightToMarkOrders);
}

int MarcheazaComandaCitita(TOVConnection& connection, const TVistelBaza& view,
                           const TDataSet& orders, const QString& campFinal) {
    const int post = TVistelBaza::NrPostDinCampFinal(campFinal);
    if (post == 0 || !PoateMarcaComenzi(connection) || !orders.Active() || orders.IsEmpty())
        return 0;
    const QDate year(orders.FieldByName("TableYear").AsInteger(), 1, 1);
    const QString table = view.NumeTabelDinCampFinal(campFinal, year);
    if (!connection.TableExists_Tarkon(table))
        return 0;
    const QString sql = QString("UPDATE %1 SET Post%2=:1,Post%2Data=%3 WHERE IDUnicOferta=:2 AND "
                                "Post%2='%4'")
                            .arg(table)
                            .arg(post)
                            .arg(connection.SQL_NOW(), PostNecitit);
    return connection.ucDL().Execute(sql, {connection.UserNameOV().left(LongestUser),
                                           orders.FieldByName("IDUnicOferta").AsString()});
}
