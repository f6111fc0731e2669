#include "engine/designdb/workshop/optimisations.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/designdb/database.h"
#include "engine/designdb/offers/actions.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/workshop/stock.h"
#include "foundation/data/editing.h"
#include "foundation/design-tables/tables.h"
#include "tracking/schema/tracking_database.h"

#include <QDir>
#include <QScopeGuard>

namespace {

bool PointAtOptimisations(TDateLoc& db, const QDateTime& month, const QString& ending) {
    TQuery& query = db.uqOptimizari;
    SalveazaInregistrare(query);
    query.Close();
    const QString table = NumeTabelOptimizari(month);
    if (!db.TableExistsNow(table))
        return false;
    query.SetSQL(
        "SELECT OptimizatDe, NrOpti, Data, CodCicluProd, NrFisierCNC, NrStoc, NumeComenzi, "
        "ResturiSterse, OptiPrExOpti, DenSetariMasini, CoduriUniceOferta, "
        "CoduriUniceComanda, EroriOVTarkon, EroriCNC FROM " +
        table + '\n' + ending);
    query.SetUpdateTable(table, "NrOpti");
    query.SetGeneratedKey("NrOpti");
    return true;
}

bool LocateOffcut(TDataSet& stock, qint64 idRest, qint64 idInStoc) {
    return (idRest > 0 && stock.Locate("IDRest", idRest)) ||
           (idInStoc > 0 && stock.Locate("ID", idInStoc));
}

void RemoveOffcutsOf(const TOptimizat& bar, TDataSet& stock) {
    if (!bar.swCeARamasEsteRest)
        return;
    if (LocateOffcut(stock, bar.IDRestRezultat, bar.ID_InStocRestRezultat))
        stock.Delete();
    if (bar.swRestulSeTaieInDoua &&
        LocateOffcut(stock, bar.IDRest2Rezultat, bar.ID_InStocRest2Rezultat))
        stock.Delete();
}

/// Others may have taken bars from the row since it was read. False when it is gone.
bool AddOneBar(TDateLoc& db, const QString& table, qint64 id) {
    return db.ucDL.Execute("UPDATE " + table + " SET NrBucati=COALESCE(NrBucati, 0)+1 WHERE ID=:1",
                           {id}) > 0;
}

/// Offcuts that are kept by hand never left the table: they were marked as used.
void GiveBack(TDateLoc& db, int nrStoc, const TListaProfile& profile, const TOptimizat& bar,
              TQuery& stock, bool offcutsByHand) {
    TRowValues row = StockRow({profile.Serie, profile.Cod, profile.Culoare, profile.SufixCod,
                               profile.Denumire, 1, bar.Lung, bar.Bara});
    if (bar.Bara) {
        if (!stock.Locate("Cod;Culoare;SufixCod;Lung;Bara",
                          {profile.Cod, profile.CuloareCompleta(), profile.SufixCod, bar.Lung, "X"},
                          TLocateOption::CaseInsensitive) ||
            !AddOneBar(db, NumeTabelStocProfile(nrStoc), stock.FieldByName("ID").AsInt64()))
            AppendRow(stock, row);
    } else if (!offcutsByHand) {
        AppendRow(stock, row + TRowValues{{"GrupaSertarRest", profile.Setari.GrupaSertarRest},
                                          {"SertarRest", bar.SertarRestIntrat},
                                          {"IDRest", bar.IDRestIntrat}});
    } else if (LocateOffcut(stock, bar.IDRestIntrat, bar.ID_InStoc)) {
        ChangeRow(stock, {{"RestFolosit", ""}, {"FolositInCicluProd", {}}});
    }
}

void DeleteTrackedPieces(TDateLoc& db, const TOptimizareSalvata& optimisation) {
    if (!db.FOVEng.DateOVTarkon.IsSet() || !db.FOVEng.DateOVTarkon().swBazaTarkonExista())
        return;
    TDateOVTarkon& tracking = db.FOVEng.DateOVTarkon();
    const QDate today = db.DataDePeServer().date();
    for (const QDate& year : {today, today.addYears(-1)}) {
        const QString table = tracking.CreazaNumeTabelX_An(tracking.TblNames().Profile, year);
        if (year == today || tracking.TableExists(table))
            db.ucDL.Execute("DELETE FROM " + table +
                                " WHERE NrOpti=:1 AND NrFisierCNC=:2 AND NOT NrRama IS NULL",
                            {optimisation.NrOpti, optimisation.NrFisierCNC});
    }
}

} // namespace

bool SeteazaSQLQueryOptimizari(TDateLoc& db, const QDateTime& month, const QString& orderBy,
                               bool createsMissing) {
    if (createsMissing)
        CreateTableIfMissing(db, TabelOptimizari().Named(NumeTabelOptimizari(month)));
    return PointAtOptimisations(db, month, orderBy);
}

bool SeteazaSQLQueryOptimizariCuNrOpti(TDateLoc& db, const QDateTime& month, int nrOpti) {
    if (!PointAtOptimisations(db, month, "WHERE NrOpti=:1"))
        return false;
    db.uqOptimizari.SetParam("1", nrOpti);
    return true;
}

TBlob SalveazaInStreamCampDinOptimizari(TDateLoc& db, const QDateTime& month, int nrOpti,
                                        const QString& column, TDataSet* rows) {
    if (rows && rows->FindField(column) && rows->FindField("NrOpti")) {
        if (!LocalizeazaInregistrare(*rows, "NrOpti", {nrOpti}))
            return {};
        return rows->FieldByName(column).AsBytes();
    }
    return ReadBlob(db, NumeTabelOptimizari(month), {"NrOpti", nrOpti}, column);
}

QString CreateTableFerOptiAnterior_DacaNuExista(TDateLoc& db, const QDateTime& year) {
    const QString table = NumeTabelFerOptiAnterior(year);
    CreateTableIfMissing(db, TabelFerOptiAnterior().Named(table));
    return table;
}

void StergeCompletOptimizarea(TDateLoc& db, const TOptimizareSalvata& optimisation,
                              const TArrayOfTListaProfile& plan, TQuery& stock,
                              const std::function<void()>& inregActiune) {
    const QString table = NumeTabelOptimizari(optimisation.Month);
    const bool offcutsByHand =
        db.FOVEng.SetariOV().Read_GestiuneManualaResturi(optimisation.NrStoc);
    const TActionLog actionsOfMonth(db); // for `inregActiune`

    auto forgetUndone = qScopeGuard([&stock] { stock.Close(); });
    TTransaction transaction(db.ucDL);
    if (DeleteRows(db.ucDL, table, {"NrOpti", optimisation.NrOpti}) == 0)
        throw EDatabaseError( // or two users would both give its bars back
            QString("%1 has no optimisation %2").arg(table).arg(optimisation.NrOpti),
            EDatabaseError::TKind::NotFound);
    db.ucDL.Execute("DELETE FROM Optimizari_Detalii WHERE FisierOpti=:1 AND NrOpti=:2",
                    {table, optimisation.NrOpti});

    stock.Active() ? stock.Refresh() : stock.Open();
    for (const TListaProfile& profile : plan)
        for (const TOptimizat& bar : profile.Opti)
            RemoveOffcutsOf(bar, stock);
    for (const TListaProfile& profile : plan)
        for (const TOptimizat& bar : profile.Opti)
            GiveBack(db, optimisation.NrStoc, profile, bar, stock, offcutsByHand);
    if (!plan.empty())
        DeleteTrackedPieces(db, optimisation);
    if (inregActiune)
        inregActiune();
    stock.Refresh();
    transaction.Commit();
    forgetUndone.dismiss();
}

QString NumeFisierInexistent(const QString& folder, const QString& prefix,
                             const QString& extension) {
    for (int number = 1;; ++number) {
        const QString path = folder + prefix + " (" + QString::number(number) + ")." + extension;
        if (!QFileInfo::exists(path))
            return path;
    }
}

void StergeFisiere(const QString& folder, const QString& prefix, const QString& extension) {
    QDir files(folder);
    for (const QString& name : files.entryList(QDir::Files))
        if (name.size() > prefix.size() + extension.size() &&
            name.startsWith(prefix, Qt::CaseInsensitive) &&
            name.endsWith('.' + extension, Qt::CaseInsensitive))
            files.remove(name);
}
