#pragma once

#include "engine/plans/bar_plan.h"

#include <functional>
#include <map>

class TDataSet;
class TDbConnection;
class TStringList;

/// Saved plans that were read, so that one that serves several offers is unpacked once.
class TCacheOptimizari {
public:
    const TArrayOfTListaProfile& Add(const QString& key, const QByteArray& zippedPlan);
    const TArrayOfTListaProfile* GetOpti(const QString& key) const; ///< null when it wasn't added

private:
    std::map<QString, TArrayOfTListaProfile> FLista;
};

struct TAdjustmentOptions {
    TStringList* Log = nullptr;        ///< is told of plans that can't be read
    TCacheOptimizari* Cache = nullptr; ///< to share among calls
    std::function<bool(const QString& table)> TableExists = {}; ///< else the database is asked
};

/// Scales the metres ("Cantitate") of each profile and colour ("CodSimplu", "Culoare") to the
/// offer's share of the bars that the workshop's plans of the last six months really took, less the
/// offcuts that went into the stock.
void AjusteazaConsumCuOptimizariFinale_ResturiIncluse(TDataSet& consumption, int codUnicOferta,
                                                      TDbConnection& designDatabase,
                                                      const TAdjustmentOptions& options = {});
