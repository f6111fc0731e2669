#include "apps/mobile-server/workers/remnants.h"

#include "apps/mobile-server/workers/scanned_element.h"
#include "engine/plans/saved_bar_plan.h"
#include "engine/plans/stock/stock_rows.h"
#include "foundation/files/zip.h"
#include "foundation/schema/server_lock.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/reading/data_module.h"

#include <QRegularExpression>

namespace {

constexpr char DoarResturi[] = "(Bara='' OR Bara IS NULL)";

} // namespace

int UrmatorulSertarLiber(const QList<TSertarFolosit>& used, int capacity, int pieces) {
    int last = 1;
    for (const TSertarFolosit& drawer : used) {
        if (drawer.Numar > last + 1)
            return last + 1;
        if (drawer.NrBucati + pieces <= capacity)
            return drawer.Numar;
        last = drawer.Numar;
    }
    return used.isEmpty() && pieces <= capacity ? 1 : last + 1;
}

TRaspunsMesaj TTarkonClientGestRest::PrelucreazaCodBare(const QString& code) {
    if (code.startsWith('O'))
        return CuReincercare([&] { return ScoateResturiOptimizare(code); });
    if (code.startsWith('R'))
        return CuReincercare([&] { return PuneRestInSertar(code); });
    return {FdmTarkonC.TS().rsCodBareNerecunoscut, mcRosu, {}};
}

// Offcuts that were used

TRaspunsMesaj TTarkonClientGestRest::ScoateResturiOptimizare(const QString& code) {
    const TOVTrsStringsV2& texts = FdmTarkonC.TS();
    static const QRegularExpression form("^O(\\d{4})(\\d{2})(\\d{1,9})$");
    const QRegularExpressionMatch parts = form.match(code);
    const QDate month(parts.captured(1).toInt(), parts.captured(2).toInt(), 1);
    if (!month.isValid())
        return {texts.rsCodBareNerecunoscut, mcRosu, {}};
    const int number = parts.captured(3).toInt();
    TDbConnection& db = FdmTarkonC.OVConn().ucDL();
    const QString table = FdmTarkonC.NumeTabelOptimizari(month);
    const TRowKey row{table, "NrOpti=:1", {number}};
    // The month's first optimisation may have made its table just now.
    const bool hasMonth = FdmTarkonC.OVConn().TableExists_DL(table) ||
                          FdmTarkonC.OVConn().TableExists_DL(table, true);
    const QByteArray archive = hasMonth ? ReadBlob(db, row, "Opti") : QByteArray();
    const auto file = archive.isEmpty() ? std::nullopt : CitestePrimulFisierDinZip(archive);
    if (!file)
        return {texts.rsOptimizareaNuEsteGasita, mcRosu, {}};
    const std::vector<TListaProfile> profiles = CitesteOptimizareProfile(file->Content);
    if (profiles.empty())
        return {FdmTarkonC.TrsEngV2().TranslateAnyText("Optimizarea nu spune ce resturi a folosit"),
                mcRosu,
                {}};

    TTransaction transaction(db);
    // Whoever marks it takes the offcuts out, so that nobody does it twice.
    const bool isFirst = db.Execute("UPDATE " + table +
                                        " SET ResturiSterse='X' WHERE NrOpti=:1 AND "
                                        "(ResturiSterse IS NULL OR ResturiSterse<>'X')",
                                    {number}) > 0;
    if (!isFirst && db.QueryValue("SELECT NrOpti FROM " + table + " WHERE NrOpti=:1", {number})
                        .isNull()) // it was being deleted
        return {texts.rsOptimizareaNuEsteGasita, mcRosu, {}};
    if (isFirst) {
        const QString stock = FdmTarkonC.NumeTabelStocProfile(profiles.front().NrStoc);
        // The unnamed ones first: their rows go with the last piece, which is named.
        for (const bool isNamed : {false, true})
            for (const TListaProfile& profile : profiles)
                for (const TOptimizat& bar : profile.Opti)
                    if (!bar.Bara && isNamed == (bar.IDRestIntrat >= 1 || bar.ID_InStoc >= 1))
                        ScoateRest(stock, profile, bar);
    }
    transaction.Commit();
    return {"OK. Resturile au fost scoase din stoc.", mcVerde, {}};
}

/// One piece, though several may be alike. One that has left the stock already is no error.
void TTarkonClientGestRest::ScoateRest(const QString& stock, const TListaProfile& profile,
                                       const TOptimizat& bar) {
    TDbConnection& db = FdmTarkonC.OVConn().ucDL();
    QString condition = QString(StockRowsOfProfile) +
                        " AND Lung=:4 AND COALESCE(SertarRest,0)=:5 AND "
                        "(COALESCE(SertarRest,0)=0 OR GrupaSertarRest=:6)";
    QVariantList values = StockKeyOf(profile) + QVariantList{bar.Lung, bar.SertarRestIntrat,
                                                             profile.Setari.GrupaSertarRest};
    if (bar.IDRestIntrat >= 1) {
        condition = "IDRest=:1";
        values = {bar.IDRestIntrat};
    } else if (bar.ID_InStoc >= 1) {
        condition = "ID=:1";
        values = {bar.ID_InStoc};
    }
    // An unnamed one comes from a row of several, or else from one that was taken for a plan.
    const QVariant id = db.QueryValue(
        "SELECT ID FROM " + stock + " WHERE " + condition + " AND " + DoarResturi +
            " ORDER BY CASE WHEN NrBucati>1 THEN 0 WHEN RestFolosit='X' THEN 1 ELSE 2 END, ID",
        values);
    if (!id.isNull())
        TakeOnePiece(db, stock, id);
}

// Offcuts that were left

TRaspunsMesaj TTarkonClientGestRest::PuneRestInSertar(const QString& code) {
    const TOVTrsStringsV2& texts = FdmTarkonC.TS();
    TDbConnection& db = FdmTarkonC.OVConn().ucDL();
    bool isNumber = false;
    const int id = code.mid(1).toInt(&isNumber);
    TQuery rest(db);
    rest.SetSQL("SELECT * FROM ResturiOpti WHERE IDRest=:1");
    rest.SetParam("1", id);
    rest.Open();
    if (!isNumber || rest.IsEmpty())
        return {"IDRest inexistent!", mcRosu, {}};
    const int stockNumber = rest.FieldByName("NrStocImplicit").AsInteger();
    const QString stock = FdmTarkonC.NumeTabelStocProfile(stockNumber);

    QSet<QString> readPlans;
    const auto refusal = [&]() -> std::optional<TRaspunsMesaj> {
        const bool isInStock =
            !db.QueryValue("SELECT ID FROM " + stock + " WHERE IDRest=:1", {id}).isNull();
        const auto plan = isInStock ? std::nullopt : PlanThatCuts(db, {{.IDRest = id}}, &readPlans);
        if (!plan)
            return {};
        return {{FormatText(texts.rsRestulEsteDebitatDeOptimizareaX, {*plan}), mcRosu, {}}};
    };
    if (const auto refused = refusal()) // Others needn't wait while it reads the older plans.
        return *refused;

    // Nobody else looks for a drawer until this one is taken.
    const TServerLock lock(db, "SertarRest " + stock, 30);
    TTransaction transaction(db);
    if (LockLabels(db, {id}) == 0) // its plan was deleted meanwhile
        return {"IDRest inexistent!", mcRosu, {}};
    TRowReader there(db, "SELECT SertarRest FROM " + stock + " WHERE IDRest=:1", {id});
    const bool isThere = there.Next();
    if (const auto refused = refusal()) // after looking, or a plan could still take it out unseen
        return *refused;
    const QVariant drawer = isThere ? there.Row().Value(0) : AdaugaInStoc(stock, rest);
    transaction.Commit();
    return {QString("%1: %2\r\n\r\n\r\n%3:  %4\r\n%5: %6")
                .arg(texts.rsSertar, drawer.toString(), texts.rsStoc, QString::number(stockNumber),
                     texts.rsGrupa, rest.FieldByName("GrupaSertarRest").AsString()),
            mcVerde,
            {}};
}

/// Answers the offcut's drawer.
QVariant TTarkonClientGestRest::AdaugaInStoc(const QString& stock, const TDataSet& rest) {
    const QVariant drawer = AlegeSertar(stock, rest.FieldByName("GrupaSertarRest").AsString());
    TQuery row(FdmTarkonC.OVConn().ucDL());
    row.SetSQL("SELECT * FROM " + stock + " WHERE 1=0");
    row.SetUpdateTable(stock, "ID");
    row.Open();
    row.Append();
    for (const char* column :
         {"SerieProfile", "Cod", "Culoare", "CulBaza", "CulAplInt", "CulAplExt", "CulAplFlt",
          "SufixCod", "Denumire", "Lung", "GrupaSertarRest", "IDRest"})
        row.FieldByName(column).SetValue(rest.FieldByName(column).Value());
    row.FieldByName("NrBucati").SetValue(1);
    row.FieldByName("Bara").SetValue("");
    row.FieldByName("SertarRest").SetValue(drawer);
    row.FieldByName("DataCreare").SetValue(FdmTarkonC.DataDePeServer());
    if (!drawer.isNull()) {
        row.FieldByName("CodCicluProdSertarRest")
            .SetValue(rest.FieldByName("CodCicluProd").Value());
        row.FieldByName("NrFisierCNCSertarRest").SetValue(rest.FieldByName("NrFisierCNC").Value());
    }
    row.Post();
    return drawer;
}

/// Null for offcuts of no group: they have no drawer.
QVariant TTarkonClientGestRest::AlegeSertar(const QString& stock, const QString& group) {
    if (group.isEmpty())
        return {};
    TDbConnection& db = FdmTarkonC.OVConn().ucDL();
    const QVariant capacity =
        db.QueryValue("SELECT ProfilePerSertar FROM GrupeSertarRest WHERE Grupa=:1", {group});
    QList<TSertarFolosit> used;
    TRowReader rows(db,
                    QString("SELECT SertarRest,SUM(NrBucati) FROM %1 WHERE GrupaSertarRest=:1 AND "
                            "SertarRest>0 AND %2 GROUP BY SertarRest ORDER BY SertarRest")
                        .arg(stock, DoarResturi),
                    {group});
    while (rows.Next())
        used.append({int(rows.Row().AsInt64(0)), int(rows.Row().AsInt64(1))});
    return UrmatorulSertarLiber(used, capacity.isNull() ? 1 : capacity.toInt());
}
