#pragma once

#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/statements.h"
#include "engine/plans/bar_plan.h"
#include "foundation/schema/server_lock.h"

class TDateLoc;
class TOVEngineBase;

// The numbered stocks of profile bars and offcuts, and the numbered settings of the bar optimiser.
// 0 and less stand for 1. A table is made when it is first named; its query stays closed.

void SeteazaTabel_StocProfile(TDateLoc& db, int nr);                        ///< utStocProfile
void SeteazaTabel_SetariBarlux(TDateLoc& db, int nr);                       ///< uqSetariBarlux
QString SeteazaTabel_SetariBarluxInUQ(TDateLoc& db, int nr, TQuery& query); ///< answers the table
int NrTabel_StocProfile(const TDateLoc& db);
int NrTabel_SetariBarlux(const TDateLoc& db);

void utStocProfileBeforePost(TDataSet& stock);
void uqSetariBarluxBeforePost(const TDateLoc& db, TDataSet& settings);

struct TAddProfilInStocOpti_Params {
    QString SerieProfile = {};
    QString Cod = {};
    TCuloareSimplu Culoare = {};
    QString SufixCod = {};
    QString Denumire = {};
    int NrBuc = 0;
    QVariant Lung = {};
    bool Bara = false; ///< a whole bar, not an offcut
};
TRowValues StockRow(const TAddProfilInStocOpti_Params& bar);
void AddProfilInStocOpti(TDateLoc& db, TDataSet& stock, const TAddProfilInStocOpti_Params& bar);

/// Whoever asks what a stock lacks, or whether it is free, holds it until that is settled.
class TStockLock : public TServerLock {
public:
    TStockLock(TDbConnection& connection, int nrStoc);
};

// Who optimises on a stock leaves a mark in the table Variabile, and stamps the rows of the
// profiles that are used, so that others on the server wait.

/// Sets the mark, if none is there, and stamps the plan's profiles. The stock is busy when one of
/// them was used in the last two minutes, or, without `stock`, when it is marked: then the user is
/// asked, and false is for giving up.
bool SePoateFolosiStoculDeOptimizare(TDateLoc& db, int nrStoc, const TArrayOfTListaProfile& plan,
                                     TQuery* stock);
/// Stamps them with the server's time, or takes the stamp away.
void StampStock(TDateLoc& db, int nrStoc, const TArrayOfTListaProfile& plan, bool isInUse);
void UpdateVariabilaSeOptimizeazaXX(TDateLoc& db, int nrStoc); ///< over anybody's
void ReseteazaVariabilaSeOptimizeazaXX(TDateLoc& db, int nrStoc);
QString CaculatorPlusUserName(const TOVEngineBase& engine); ///< the mark: "PC7 (ana (Ana Pop))"
