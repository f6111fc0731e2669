/*
 * Finds saved optimisations in their monthly tables and deletes them together with their effects
 * on the stock. A deletion takes away the offcuts that the plan left, gives back the bars and
 * offcuts that it cut and removes its tracked pieces, all in one transaction. It refuses when
 * another plan has cut one of those offcuts, and asks this once before the transaction and once
 * after taking them out. The stock query that callers pass in is shared by these steps: it is
 * refreshed on success and closed on failure. Two helpers at the end find free file names and
 * delete files by prefix and extension.
 */
#include "engine/designdb/workshop/optimisations.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/designdb/database.h"
#include "engine/designdb/offers/actions.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/workshop/stock.h"
#include "engine/plans/stock/stock_rows.h"
#include "foundation/data/editing.h"
#include "foundation/design-tables/tables.h"
#include "foundation/translation/messages.h"
#include "tracking/schema/tracking_database.h"

#include <QDir>
#include <QScopeGuard>

#include <set>

namespace {

bool PointAtOptimisations(TDateLoc& db, const QDateTime& month, const QString& ending) {
    TQuery& query = db.uqOptimizari;
    // Pending edits are saved first, as the query is about to be closed and pointed at another
    // table.
    SalveazaInregistrare(query);
    query.Close();
    const QString table = NumeTabelOptimizari(month);
    // The query is left closed in this case, with the SQL that it had before.
    if (!db.TableExistsNow(table))
        return false;
    // The plan itself, in the column Opti, isn't among these. It is read one at a time by
    // SalveazaInStreamCampDinOptimizari.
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
    // The label goes first, and the row number helps when there is no label or no row carries it.
    // Zero means that the plan doesn't know the number.
    return (idRest > 0 && stock.Locate("IDRest", idRest)) ||
           (idInStoc > 0 && stock.Locate("ID", idInStoc));
}

QList<TOffcut> OffcutsLeftBy(const TArrayOfTListaProfile& plan, int nrStoc) {
    QList<TOffcut> offcuts;
    for (const TListaProfile& profile : plan) {
        for (const TOptimizat& bar : profile.Opti) {
            if (bar.swCeARamasEsteRest)
                offcuts.append({bar.IDRestRezultat, nrStoc, bar.ID_InStocRestRezultat});
            // What remained of a bar may have been cut in two, so one bar can leave two offcuts.
            if (bar.swCeARamasEsteRest && bar.swRestulSeTaieInDoua)
                offcuts.append({bar.IDRest2Rezultat, nrStoc, bar.ID_InStocRest2Rezultat});
        }
    }
    // With neither a label nor a row number there is nothing to find them by.
    offcuts.removeIf([](const TOffcut& offcut) { return !offcut.IDRest && !offcut.ID_InStoc; });
    return offcuts;
}

/// Of the offcuts that it left, and of those that it cut.
std::set<qint64> LabelsOf(const TArrayOfTListaProfile& plan) {
    // A set, since several bars may name the same label. Bars without one add a 0.
    std::set<qint64> labels;
    for (const TListaProfile& profile : plan)
        for (const TOptimizat& bar : profile.Opti)
            labels.insert({bar.IDRestRezultat, bar.IDRest2Rezultat, bar.IDRestIntrat});
    return labels;
}

/// Its label, too, stands for nothing now.
void RemoveOffcut(TDateLoc& db, const TOffcut& offcut, TDataSet& stock) {
    // Takes a single piece, because the row may count more than this one. When the row is gone,
    // the label is still deleted.
    if (LocateOffcut(stock, offcut.IDRest, offcut.ID_InStoc))
        TakeOnePiece(db.ucDL, NumeTabelStocProfile(offcut.NrStoc), stock.FieldByName("ID").Value());
    if (offcut.IDRest > 0)
        DeleteRows(db.ucDL, "ResturiOpti", {"IDRest", offcut.IDRest});
}

/// Others may have taken bars from the row since it was read. False when it is gone.
bool AddOneBar(TDateLoc& db, const QString& table, qint64 id) {
    // The sum is made by the database, so pieces taken in the meantime stay taken. A missing count
    // is treated as 0.
    return db.ucDL.Execute("UPDATE " + table + " SET NrBucati=COALESCE(NrBucati, 0)+1 WHERE ID=:1",
                           {id}) > 0;
}

/// One without a label is known by its row alone, whose number other plans name.
void PutBackOffcut(TDateLoc& db, const QString& table, const TOptimizat& bar, TQuery& stock,
                   const TRowValues& row) {
    const TColumnValue number{"ID", bar.ID_InStoc};
    // An ordinary new row will do when a label identifies the offcut, when the plan knows no row
    // number, or when that number is in use. Otherwise the old number is restored: if an earlier
    // plan left row 2, it can be deleted later only if it finds row 2.
    if (bar.IDRestIntrat > 0 || bar.ID_InStoc <= 0 || RowExists(db.ucDL, table, number))
        AppendRow(stock, row);
    else
        TTableRows(db, table).InsertNumbered(number, row).Run(db.ucDL);
}

/// Offcuts that are kept by hand are marked as used, and leave the table when they are fetched.
void GiveBack(TDateLoc& db, int nrStoc, const TListaProfile& profile, const TOptimizat& bar,
              TQuery& stock, bool offcutsAreThere) {
    const QString table = NumeTabelStocProfile(nrStoc);
    TRowValues row = StockRow({profile.Serie, profile.Cod, profile.Culoare, profile.SufixCod,
                               profile.Denumire, 1, bar.Lung, bar.Bara});
    // Three cases: a whole bar is counted back into a matching row, an offcut that has left the
    // table is added again, and an offcut that is still there only loses its marks.
    if (bar.Bara) {
        // Letter case is ignored, so "Alb" finds a row of "ALB". A new row is added when none
        // matches, or when the one found was deleted before it could be counted up.
        if (!stock.Locate("Cod;Culoare;SufixCod;Lung;Bara",
                          {profile.Cod, profile.CuloareCompleta(), profile.SufixCod, bar.Lung, "X"},
                          TLocateOption::CaseInsensitive) ||
            !AddOneBar(db, table, stock.FieldByName("ID").AsInt64()))
            AppendRow(stock, row);
    } else if (!offcutsAreThere) {
        PutBackOffcut(db, table, bar, stock,
                      row + TRowValues{{"GrupaSertarRest", profile.Setari.GrupaSertarRest},
                                       {"SertarRest", bar.SertarRestIntrat},
                                       {"IDRest", bar.IDRestIntrat}});
    } else if (LocateOffcut(stock, bar.IDRestIntrat, bar.ID_InStoc)) {
        // An offcut that should be there but can't be found is not replaced.
        ChangeRow(stock, {{"RestFolosit", ""}, {"FolositInCicluProd", {}}});
    }
}

/// The plan's own ones: another month has an optimisation of that number, and maybe of that file.
void DeleteTrackedPieces(TDateLoc& db, const TOptimizareSalvata& optimisation,
                         const TArrayOfTListaProfile& plan) {
    if (!db.FOVEng.DateOVTarkon.IsSet() || !db.FOVEng.DateOVTarkon().swBazaTarkonExista())
        return;
    // The same piece can appear more than once in a plan. The set keeps one DELETE for each
    // combination.
    std::set<std::tuple<QString, int, int, int>> pieces;
    const auto add = [&](const TDeOptimizat& piece) {
        pieces.insert({piece.IDUnicOferta, piece.CodUnicElement, piece.IDUnicProfil,
                       piece.IDUnicProfilBazaOricare()});
    };
    for (const TListaProfile& profile : plan) {
        // The pieces in ExOpti belong to the plan as well, beside those placed on its bars.
        std::ranges::for_each(profile.ExOpti, add);
        for (const TOptimizat& bar : profile.Opti)
            std::ranges::for_each(bar.Profile, add);
    }
    // The order of the values follows the parameters :1 to :6 of the statement below.
    std::vector<QVariantList> rows;
    for (const auto& [offer, element, profile, base] : pieces)
        rows.push_back(
            {optimisation.NrOpti, optimisation.NrFisierCNC, offer, element, profile, base});

    TDateOVTarkon& tracking = db.FOVEng.DateOVTarkon();
    const QDate today = db.DataDePeServer().date();
    // Tracked pieces are kept by year, so those of an optimisation made in December may be in last
    // year's table. That table is used only if it exists.
    for (const QDate& year : {today, today.addYears(-1)}) {
        const QString table = tracking.CreazaNumeTabelX_An(tracking.TblNames().Profile, year);
        if (year == today || tracking.TableExists(table))
            db.ucDL.ExecuteMany(
                "DELETE FROM " + table +
                    " WHERE NrOpti=:1 AND NrFisierCNC=:2 AND NOT NrRama IS NULL AND "
                    "IDUnicOferta=:3 AND CodUnicElement=:4 AND "
                    "(IDUnicProfil IS NULL OR IDUnicProfil IN (:5,:6))",
                rows);
    }
}

} // namespace

bool SeteazaSQLQueryOptimizari(TDateLoc& db, const QDateTime& month, const QString& orderBy,
                               bool createsMissing) {
    // Has to come first, since PointAtOptimisations gives up on a table that isn't there.
    if (createsMissing)
        CreateTableIfMissing(db, TabelOptimizari().Named(NumeTabelOptimizari(month)));
    return PointAtOptimisations(db, month, orderBy);
}

bool SeteazaSQLQueryOptimizariCuNrOpti(TDateLoc& db, const QDateTime& month, int nrOpti) {
    // The query is left closed with its parameter set, and the caller opens it.
    if (!PointAtOptimisations(db, month, "WHERE NrOpti=:1"))
        return false;
    db.uqOptimizari.SetParam("1", nrOpti);
    return true;
}

TBlob SalveazaInStreamCampDinOptimizari(TDateLoc& db, const QDateTime& month, int nrOpti,
                                        const QString& column, TDataSet* rows) {
    // Rows that the caller already has are used if they contain both columns. A number missing
    // from them gives an empty result and doesn't lead to the database.
    if (rows && rows->FindField(column) && rows->FindField("NrOpti")) {
        if (!LocalizeazaInregistrare(*rows, "NrOpti", {nrOpti}))
            return {};
        return rows->FieldByName(column).AsBytes();
    }
    return ReadBlob(db, NumeTabelOptimizari(month), {"NrOpti", nrOpti}, column);
}

// Returns the name of the table, which exists from then on, so callers can use it in their
// statements at once.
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
    const QList<TOffcut> offcuts = OffcutsLeftBy(plan, optimisation.NrStoc);
    // Kept across both calls of refuseIfCut, which ask the same question at different moments.
    QSet<QString> readPlans;
    const auto refuseIfCut = [&] {
        if (const auto later = PlanThatCuts(db.ucDL, offcuts, &readPlans))
            throw Exception(FormatText(db.FOVEng.RS().rsOptimizareaXDebiteazaRestulEi, {*later}));
    };
    // Refuses the usual case early, before anything is locked or changed.
    refuseIfCut();

    // Declared before the transaction and therefore destroyed after it. On an exception the stock
    // is closed once the transaction has ended, so it can't go on showing rows that were undone.
    auto forgetUndone = qScopeGuard([&stock] { stock.Close(); });
    TTransaction transaction(db.ucDL);
    // Whoever puts its offcuts into drawers, fetches them, or deletes it too, is done by then or
    // waits.
    LockLabels(db.ucDL, LabelsOf(plan));
    const TColumnValue key{"NrOpti", optimisation.NrOpti};
    // Changes nothing, but takes the lock on the optimisation's row. A second deletion waits here
    // and then finds no row, and ResturiSterse can't change between being read and being used.
    db.ucDL.Execute("UPDATE " + table + " SET ResturiSterse=ResturiSterse WHERE NrOpti=:1",
                    {key.Value});
    const TBlob fetched = ReadBlob(db, table, key, "ResturiSterse");
    // Raised before the stock is touched, so deleting twice doesn't give the bars back twice.
    if (!fetched)
        throw EDatabaseError(
            QString("%1 has no optimisation %2").arg(table).arg(optimisation.NrOpti),
            EDatabaseError::TKind::NotFound);
    // Read only after the locks are held, so that offcuts committed by those who were waited for
    // are seen.
    stock.Active() ? stock.Refresh() : stock.Open();
    for (const TOffcut& offcut : offcuts)
        RemoveOffcut(db, offcut, stock);
    refuseIfCut(); // A plan that was stored meanwhile had taken them before.
    DeleteRows(db.ucDL, table, key);
    db.ucDL.Execute("DELETE FROM Optimizari_Detalii WHERE FisierOpti=:1 AND NrOpti=:2",
                    {table, optimisation.NrOpti});

    // A blank ResturiSterse means that nobody has fetched the offcuts. Where they are kept by
    // hand, they are then still rows of the stock.
    const bool offcutsAreThere = offcutsByHand && fetched->trimmed().isEmpty();
    for (const TListaProfile& profile : plan)
        for (const TOptimizat& bar : profile.Opti)
            GiveBack(db, optimisation.NrStoc, profile, bar, stock, offcutsAreThere);
    if (!plan.empty())
        DeleteTrackedPieces(db, optimisation, plan);
    // Inside the transaction, so an exception from the callback undoes the whole deletion.
    if (inregActiune)
        inregActiune();
    stock.Refresh();
    transaction.Commit();
    // Reached only after the commit, so the caller keeps an open stock with the new counts.
    forgetUndone.dismiss();
}

QString NumeFisierInexistent(const QString& folder, const QString& prefix,
                             const QString& extension) {
    // Gives the lowest free number, so a gap is filled again. The folder must end with a
    // separator, because the parts are simply joined. Nothing is created here: until the caller
    // makes the file, the same name is returned again.
    for (int number = 1;; ++number) {
        const QString path = folder + prefix + " (" + QString::number(number) + ")." + extension;
        if (!QFileInfo::exists(path))
            return path;
    }
}

void StergeFisiere(const QString& folder, const QString& prefix, const QString& extension) {
    QDir files(folder);
    // The length check leaves room for the dot and keeps prefix and extension from sharing
    // characters. With "Saw" and "ncx" a name needs more than 6 characters, so "Saw.ncx" with 7
    // goes, and so does "Saw (2).ncx", as anything may stand between the two.
    for (const QString& name : files.entryList(QDir::Files))
        if (name.size() > prefix.size() + extension.size() &&
            name.startsWith(prefix, Qt::CaseInsensitive) &&
            name.endsWith('.' + extension, Qt::CaseInsensitive))
            files.remove(name);
}
