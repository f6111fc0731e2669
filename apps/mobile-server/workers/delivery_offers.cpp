#include "apps/mobile-server/workers/delivery_offers.h"

#include "foundation/sql/text.h"
#include "platform/data/condition.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/reading/registration/row_update.h"

namespace {

constexpr int LongestOrderList = 255;

constexpr char Columns[] =
    "o.IDUnicOferta,o.NumeFisier,o.CodClient,o.Nume,o.DataLivrare,o.OrasLivrare,o.TaraLivrare,"
    "o.CodIntern,o.CodIntern2,o.Dealer,o.SerieProfile,o.StradaLivrare,o.TotalFerestreUsi,"
    "o.CoduriUniceComanda,o.DataTrecutInProd,o.CodUnicOferta,o.CreatIn";

QString ElementCondition(TDataModuleTarkonClient& dm, const TFiltruOferte& filter) {
    if (filter.FaraDispozitie)
        return "(NrDispLivrare=0 OR NrDispLivrare IS NULL)";
    if (filter.NrDispLivrare >= 1)
        return "NrDispLivrare=" + QString::number(filter.NrDispLivrare);
    if (filter.GrupaDispLivrare >= 1)
        return FiltruGrupaDispLivrare(dm, filter.GrupaDispLivrare);
    // Offers' identifiers begin with their year and month.
    const QDate since = filter.DeLa.isValid() ? filter.DeLa.addMonths(-1) : QDate(1900, 1, 1);
    return "DataLivrare IS NULL AND IDUnicOferta>='" + since.toString("yyyyMM") + "'";
}

/// "12, 15"; elements that are in no delivery order add an empty entry at the end.
QString DispozitiileOfertei(TDataModuleTarkonClient& dm, const QDate& year,
                            const QString& idUnicOferta) {
    QStringList selects;
    for (const QString& table :
         {dm.NumeTabelFerestre(year), dm.NumeTabelAccesorii(year), dm.NumeTabelTermopane(year)})
        if (dm.OVConn().TableExists_Tarkon(table))
            selects.append("SELECT DISTINCT NrDispLivrare FROM " + table +
                           " WHERE IDUnicOferta=:1");
    QStringList numbers;
    TRowReader rows(dm.OVConn().ucDL(), selects.join(" UNION ") + " ORDER BY 1", {idUnicOferta});
    while (rows.Next())
        numbers.append(rows.Row().AsString(0));
    std::ranges::stable_partition(numbers, std::not_fn(&QString::isEmpty)); // servers differ
    return numbers.join(", ").left(LongestOrderList);
}

} // namespace

void SchimbaElementeleOfertei(TDataModuleTarkonClient& dm, int year, const QString& idUnicOferta,
                              const std::function<void()>& change) {
    TDbConnection& db = dm.OVConn().ucDL();
    const QDate date(year, 1, 1);
    const TRowKey offer{dm.NumeTabelOferte(date), "IDUnicOferta=:1", {idUnicOferta}};
    TTransaction transaction(db);
    TRowUpdate lock(offer);
    lock.SetSQL("NrDispLivrare", "NrDispLivrare");
    lock.Execute(db);
    change();
    TRowUpdate update(offer);
    update.Set("NrDispLivrare", DispozitiileOfertei(dm, date, idUnicOferta));
    update.Execute(db);
    transaction.Commit();
}

QString FiltruGrupaDispLivrare(TDataModuleTarkonClient& dm, int group) {
    QList<qint64> numbers;
    TRowReader rows(dm.OVConn().ucDL(),
                    "SELECT Numar FROM " + dm.OVConn().TblNames().DispLivrare + " WHERE Grupa=:1",
                    {group});
    while (rows.Next())
        numbers.append(rows.Row().AsInt64(0));
    return ConditieINIntregi("NrDispLivrare", numbers);
}

void AdaugaSelectOferte(TDataModuleTarkonClient& dm, TQuery& query, int year,
                        const TFiltruOferte& filter) {
    const QDate date(year, 1, 1);
    const QString offers = dm.NumeTabelOferte(date);
    QStringList elements;
    const QString windows = dm.NumeTabelFerestre(date);
    const QString condition = ElementCondition(dm, filter);
    // What is left to deliver: things that are mounted on a window go with it.
    const bool areLeft =
        filter.FaraDispozitie || (filter.NrDispLivrare < 1 && filter.GrupaDispLivrare < 1);
    for (const QString& table : {windows, dm.NumeTabelAccesorii(date), dm.NumeTabelTermopane(date)})
        if (dm.OVConn().TableExists_Tarkon(table))
            elements.append("SELECT IDUnicOferta FROM " + table + " WHERE " + condition +
                            (areLeft && table != windows ? NotMounted : ""));
    if (elements.isEmpty() || !dm.OVConn().TableExists_DL(offers))
        return;

    QString where;
    if (filter.DeLa.isValid()) {
        const bool byMonth = dm.OVTarkonVersion().Major < 7;
        AdaugaConditieAND(where,
                          "o.CreatIn>=" + filter.DeLa.toString(byMonth ? "yyyyMM" : "yyyyMMdd"));
    }
    const auto typed = [](const char* column, TComparison comparison, const QString& text) {
        return text.isEmpty() ? TCondition() : TCondition(column, comparison, text);
    };
    const TConditionSQL search =
        TCondition::All({typed("o.TaraLivrare", TComparison::Begins, filter.Tara),
                         typed("o.NumeFisier", TComparison::Contains, filter.NumeFisier)})
            .SQL(dm.OVConn().ucDL().Dialect());
    AdaugaConditieAND(where, search.Text);

    const QString select =
        QString("SELECT %1,%2 AS AnOferta FROM %3 o JOIN (%4) e "
                "ON e.IDUnicOferta=o.IDUnicOferta%5")
            .arg(Columns, QString::number(year), offers, elements.join(" UNION "),
                 where.isEmpty() ? QString() : " WHERE " + where);
    query.SetSQL(query.SQL().isEmpty() ? select : query.SQL() + "\r\nUNION ALL\r\n" + select);
    for (int i = 0; i < search.Values.size(); ++i)
        query.SetParam(QString::number(i + 1), search.Values[i]);
}
