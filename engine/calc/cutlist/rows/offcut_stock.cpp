#include "engine/calc/cutlist/rows/offcut_stock.h"

#include "engine/core/engine_base.h"
#include "engine/designdb/database.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/statements.h"
#include "foundation/data/field_values.h"

namespace {

/// The first value that a statement about these bars answers; 0 without one or without the table.
int FirstLengthOf(TDateLoc& db, const QString& table, const QString& sql, const TBarKind& bars) {
    TQuery query(db.ucDL);
    return db.TableExists(table) && OpenQuery(query, sql.arg(table), {bars.Cod, bars.Culoare})
               ? query.Field(0).AsInteger()
               : 0;
}

} // namespace

TOffcutStock OffcutStockOf(TOVEngineBase& engine, const TDataSet* machineSettings) {
    TOffcutStock stock;
    if (!machineSettings || !engine.DateLoc.IsSet())
        return stock;
    TDateLoc& db = engine.DateLoc();
    if (const int number = CitesteCampInteger(*machineSettings, "NrStoc"); number > 0)
        stock.ShortestOffcut = [&db, number](const TBarKind& bars) {
            return FirstLengthOf(db, NumeTabelStocProfile(number),
                                 "SELECT MIN(Lung) FROM %1 WHERE Cod=:1 AND Culoare=:2 "
                                 "AND (Bara='' OR Bara IS NULL)",
                                 bars);
        };
    if (const int number = CitesteCampInteger(*machineSettings, "NrSetariOpti"); number > 0)
        stock.ShortestUseful = [&db, number](const TBarKind& bars) {
            return FirstLengthOf(db, NumeTabelSetariBarlux(number),
                                 "SELECT LungMinCapeti FROM %1 "
                                 "WHERE LOWER(Cod)=LOWER(:1) AND LOWER(Culoare)=LOWER(:2)",
                                 bars);
        };
    return stock;
}
