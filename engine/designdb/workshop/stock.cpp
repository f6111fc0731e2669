/*
 * Keeps the numbered tables of stock and settings for the bar optimiser, and settles who may
 * optimise on a stock. One part points the queries at a table, creates it when it is missing, and
 * completes rows before they are posted. The other is an agreement between programs on one server:
 * a mark with the holder's name in Variabile, and an OptiTime stamp on the stock rows of the
 * profiles in use. SePoateFolosiStoculDeOptimizare tests and sets both under a TStockLock;
 * StampStock with false and ReseteazaVariabilaSeOptimizeazaXX take them back.
 */
#include "engine/designdb/workshop/stock.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/statements.h"
#include "engine/plans/stock/stock_rows.h"
#include "foundation/data/marks.h"
#include "foundation/design-tables/tables.h"
#include "foundation/schema/period_names.h"
#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"

#include <QSysInfo>

namespace {

// A stamp that nobody cleared stops counting after this time, so it can't keep a profile busy for
// good.
constexpr int RecentUseMs = 120000;

// Reads the number back from the text behind the base name. A statement that ends in StocProfile3
// gives 3; one that ends in StocProfile leaves an empty text, which toInt turns into 0 and max
// into 1.
int NumberOfTable(const TQuery& query, const QString& base) {
    return std::max(query.SQL().section(base, 1).toInt(), 1);
}

QString MarkOfStock(int nrStoc) {
    return NumberedName("SeOptimizeaza", nrStoc);
}

bool WasUsedRecently(TDateLoc& db, int nrStoc, const TArrayOfTListaProfile& plan) {
    // The stamps carry the server's time, so the limit is taken from its clock too and not from
    // this computer's.
    const QDateTime recently = db.DataDePeServer().addMSecs(-RecentUseMs);
    return std::ranges::any_of(plan, [&](const TListaProfile& profile) {
        if (profile.Setari.IgnoraMsgFolosit)
            return false;
        // MAX answers a row even when no stock row matches; its null then means that the profile
        // isn't in use.
        TRowReader used(db.ucDL,
                        "SELECT MAX(OptiTime) FROM " + NumeTabelStocProfile(nrStoc) + " WHERE " +
                            StockRowsOfProfile,
                        StockKeyOf(profile));
        return used.Next() && !used.Row().IsNull(0) && used.Row().AsDateTime(0) > recently;
    });
}

/// False when another was faster.
bool TakeFreeMark(TDateLoc& db, const QString& mark, bool hasRow) {
    TDbConnection& connection = db.ucDLUpdateOpti_Connect();
    const TTableRows marks(db, "Variabile");
    const TColumnValue holder{"Valoare", CaculatorPlusUserName(db.FOVEng)};
    // The condition on Valoare decides a race: if another program filled the mark after it was
    // read, no row matches and the answer is false.
    if (hasRow)
        return marks.Update({holder}, {"Cod", mark}, "Valoare='' OR Valoare IS NULL")
                   .Run(connection) > 0;
    try {
        return marks.Insert({holder, {"Cod", mark}}).Run(connection) > 0;
    } catch (const EDatabaseError& error) {
        // A key violation means that another program inserted the same mark first. Other database
        // errors go on to the caller.
        if (error.Kind() != EDatabaseError::TKind::KeyViolation)
            throw;
        return false;
    }
}

TAnswer AskAboutBusyStock(TDateLoc& db, const QString& holder) {
    TAnswers answers{TAnswer::Abort, TAnswer::Retry};
    if (IsCurrentUserRigthTrue(db, UserRight::OptimiseBesideOthers))
        answers.append(TAnswer::Ignore);
    const TAnswer answer = db.FOVEng.Ask(FormatText(db.FOVEng.RS().rsCinevaEsteInOpti, {holder}),
                                         TMessageKind::Warning, answers);
    // An answer that wasn't offered counts as Abort, so Ignore can't come from a user without the
    // right to it.
    return answers.contains(answer) ? answer : TAnswer::Abort;
}

} // namespace

void SeteazaTabel_StocProfile(TDateLoc& db, int nr) {
    const QString table = NumeTabelStocProfile(nr);
    CreateTableIfMissing(db, TabelStocProfile().Named(table));
    SelectWholeTable(db.utStocProfile, table, "ID;Cod;SufixCod;Culoare;Lung");
    db.utStocProfile.SetGeneratedKey("ID");
}

void SeteazaTabel_SetariBarlux(TDateLoc& db, int nr) {
    SeteazaTabel_SetariBarluxInUQ(db, nr, db.uqSetariBarlux);
}

QString SeteazaTabel_SetariBarluxInUQ(TDateLoc& db, int nr, TQuery& query) {
    const QString table = NumeTabelSetariBarlux(nr);
    CreateTableIfMissing(db, TabelSetariBarlux().Named(table));
    SelectWholeTable(query, table, "Cod;Culoare");
    return table;
}

// The query's own statement is the record of which stock is selected, so this follows the last
// SeteazaTabel_StocProfile.
int NrTabel_StocProfile(const TDateLoc& db) {
    return NumberOfTable(db.utStocProfile, "StocProfile");
}

int NrTabel_SetariBarlux(const TDateLoc& db) {
    return NumberOfTable(db.uqSetariBarlux, "SetariBarlux");
}

void utStocProfileBeforePost(TDataSet& stock) {
    TField& isBar = stock.FieldByName("Bara");
    // Whatever text was typed becomes the standard mark; blanks alone count as no bar.
    isBar.SetValue(MarkIf(!isBar.AsString().trimmed().isEmpty()));
    // In SQL a NULL equals nothing, not even '', so a search for an empty colour or suffix would
    // miss the row.
    for (const char* column : {"Culoare", "SufixCod"})
        if (TField& field = stock.FieldByName(column); field.IsNull())
            field.SetValue("");
}

void uqSetariBarluxBeforePost(const TDateLoc& db, TDataSet& settings) {
    TField& changedBy = settings.FieldByName("ModificatDe");
    // The column may be closed to the user's edits; it is opened for this one write and then gets
    // back the state it had.
    const bool wasReadOnly = changedBy.ReadOnly();
    changedBy.SetReadOnly(false);
    changedBy.SetValue(db.UserName());
    changedBy.SetReadOnly(wasReadOnly);
}

TRowValues StockRow(const TAddProfilInStocOpti_Params& bar) {
    return {{"SerieProfile", bar.SerieProfile},
            {"Cod", bar.Cod},
            {"Culoare", bar.Culoare.CuloareCompleta()},
            {"CulBaza", bar.Culoare.Baza},
            {"CulAplInt", bar.Culoare.AplInt},
            {"CulAplExt", bar.Culoare.AplExt},
            {"CulAplFlt", bar.Culoare.AplFlt},
            {"SufixCod", bar.SufixCod},
            {"Denumire", bar.Denumire},
            {"NrBucati", bar.NrBuc},
            {"Lung", bar.Lung},
            {"Bara", MarkIf(bar.Bara)}};
}

void AddProfilInStocOpti(TDateLoc& db, TDataSet& stock, const TAddProfilInStocOpti_Params& bar) {
    AppendRow(stock, StockRow(bar) << TColumnValue{"DataCreare", db.DataDePeServer()});
}

// The name holds the database as well, so stocks of the same number in two databases of a server
// don't wait for each other.
TStockLock::TStockLock(TDbConnection& connection, int nrStoc)
    : TServerLock(connection,
                  NumeTabelStocProfile(nrStoc) + " of " + connection.Settings().Database, 60) {}

// Stamps profiles with IgnoraMsgFolosit too, though WasUsedRecently passes over them in its own
// plan: another user's plan may not ignore them.
void StampStock(TDateLoc& db, int nrStoc, const TArrayOfTListaProfile& plan, bool isInUse) {
    const QString statement = "UPDATE " + NumeTabelStocProfile(nrStoc) +
                              " SET OptiTime=" + (isInUse ? SQL_NOW(db.Dialect()) : "NULL") +
                              " WHERE " + StockRowsOfProfile;
    for (const TListaProfile& profile : plan)
        db.ucDLUpdateOpti_Connect().Execute(statement, StockKeyOf(profile));
}

bool SePoateFolosiStoculDeOptimizare(TDateLoc& db, int nrStoc, const TArrayOfTListaProfile& plan,
                                     TQuery* stock) {
    // Nothing is marked or stamped here, and `stock` is neither opened nor refreshed.
    if (db.IsSqlite())
        return true;
    const QString mark = MarkOfStock(nrStoc);
    TDbConnection& connection = db.ucDLUpdateOpti_Connect();
    for (TAnswer answer = TAnswer::Retry; answer != TAnswer::Abort;) {
        QString holder;
        {
            // Held from the test to the stamping, and released before the user is asked, so an
            // open question doesn't hold up others.
            const TStockLock lock(connection, nrStoc);
            TQuery row(connection);
            const bool hasRow = OpenRow(row, "Variabile", {"Cod", mark});
            holder = row.FieldByName("Valoare").AsString();
            // With `stock`, a name in the mark isn't enough: if the stamps are five minutes old,
            // the caller gets in and the old name stays.
            const bool isBusy =
                hasRow && (stock ? WasUsedRecently(db, nrStoc, plan) : !holder.isEmpty());
            // When the mark can't be taken, the loop runs again with the same answer and reads the
            // new holder.
            if (!isBusy || answer == TAnswer::Ignore) {
                // The design program knows no lock, and may have been faster.
                if (holder.isEmpty() && !TakeFreeMark(db, mark, hasRow))
                    continue;
                StampStock(db, nrStoc, plan, true);
                // Read under the lock, so the caller plans with the rows as they are now.
                if (stock)
                    stock->Active() ? stock->Refresh() : stock->Open();
                return true;
            }
        }
        answer = AskAboutBusyStock(db, holder);
    }
    return false;
}

void UpdateVariabilaSeOptimizeazaXX(TDateLoc& db, int nrStoc) {
    TTableRows(db, "Variabile")
        .Update({{"Valoare", CaculatorPlusUserName(db.FOVEng)}}, {"Cod", MarkOfStock(nrStoc)})
        .Run(db.ucDLUpdateOpti_Connect());
}

// The row stays with an empty value, which TakeFreeMark later fills by an update. Whose mark it
// was isn't checked.
void ReseteazaVariabilaSeOptimizeazaXX(TDateLoc& db, int nrStoc) {
    db.ucDL.Execute("UPDATE Variabile SET Valoare='' WHERE Cod=:1", {MarkOfStock(nrStoc)});
}

QString CaculatorPlusUserName(const TOVEngineBase& engine) {
    const TVariabile_OV& variables = engine.VarOV();
    const QString& fullName = variables.sUserName_Nume;
    return QSysInfo::machineHostName() + " (" + variables.sUserName +
           (fullName.isEmpty() ? "" : " (" + fullName + ')') + ')';
}
