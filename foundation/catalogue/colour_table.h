#pragma once

#include "foundation/records/colours.h"
#include "platform/data/dataset.h"

#include <functional>
#include <vector>

enum class TTipSortareCulori { CuloareTrs, CodCuloare, Ordine };

/// Which colours of a table a picker shows, and how.
struct TOptiuniListaCulori {
    TTipSortareCulori Sortare = TTipSortareCulori::CuloareTrs;
    bool CuPrimaVida = false; ///< an empty colour comes first
    QString FiltruZone;       ///< for tables that have a column `ZoneOf`; stays on the table
    QString CuloriAcceptate;  ///< names, one on each line; empty accepts all
    std::function<QString(const QString& name)> Traduce;
};

/// The colours that aren't excluded from view. None when the table is closed.
std::vector<TCuloareCompleta> ConstruiesteListaCulori(TDataSet& colours,
                                                      const TOptiuniListaCulori& options = {});

/// Goes to the first colour that isn't excluded from view and, when names are given, is among them.
bool ExistaCuloareVizibila(TDataSet& colours, const QStringList& names = {});
