/*
 * Writes what cutting the profiles leaves in the design database: optimisations with their
 * details, whole bars with their settings, remnants and drawer groups. WriteStock builds a
 * TBarStock from the plant, walks the cycles side by side with its plans, and then passes it on
 * for the bars and the remnants. How recent a cycle is decides much of the content: the latest
 * optimisations still count as open, and a remnant used by one of them is still in stock. Cycles
 * are expected to be numbered from 1 without gaps, as their numbers are compared with the count
 * and used as positions.
 */
#include "samples/tables/design/stock_rows.h"

#include "foundation/schema/period_names.h"
#include "samples/content/bar_plans.h"

#include <set>

namespace sample {

namespace {

// Serves as the value of stock columns and as the number in the names of stock tables, which have
// to agree.
constexpr int Stock = 1;
/// So many of the latest optimisations still have in the stock what they used.
constexpr int OpenOptimisations = 2;

QString TableOf(const TProductionCycle& cycle) {
    return MonthlyName("Optimizari", cycle.Launched.date());
}

/// An optimisation of the plant, with its plan when that is still there.
struct TOptimisationRow {
    const TPlant& Plant;
    const TProductionCycle& Cycle;
    // Null when the stock has no plan for the cycle; the columns made from it are then empty.
    const TOptimisation* Plan;

    bool IsOpen() const {
        // With 10 cycles, numbers 9 and 10 are open. The cast keeps the subtraction signed: a
        // single cycle gives 1 > -1 and is open, where an unsigned size would wrap around.
        return Cycle.CodCicluProd > int(Plant.Cycles.size()) - OpenOptimisations;
    }
    // Goes through the orders in the plant's own sequence, so the names, offer codes and order
    // codes of a cycle line up with each other.
    QStringList Collect(QString (*value)(const TPlant& plant, const TOrder& order)) const {
        QStringList list;
        for (const TOrder& order : Plant.Orders)
            if (order.CodCicluProd == Cycle.CodCicluProd)
                list.append(value(Plant, order));
        return list;
    }
};

/// "|12|13|"
QString CodeList(const QStringList& codes) {
    // The bars at both ends let a search for "|12|" find that code without matching 112. An empty
    // list gives "||".
    return '|' + codes.join('|') + '|';
}

// ResturiSterse is empty exactly for open optimisations, and that is the mark by which
// TCodeFinder::FindOptimisation finds one.
const TColumnValues<TOptimisationRow>& OptimisationColumns() {
    using TRow = const TOptimisationRow&;
    static const TColumnValues<TOptimisationRow> columns = {
        {"OptimizatDe", [](TRow) { return "Dumbravă"; }},
        {"Data", [](TRow row) { return row.Cycle.Launched; }},
        {"NumeComenzi",
         [](TRow row) {
             return row.Collect([](auto& plant, auto& order) { return plant.FileName(order); })
                 .join(", ");
         }},
        {"CoduriUniceOferta",
         [](TRow row) {
             return CodeList(row.Collect(
                 [](auto&, auto& order) { return QString::number(order.CodUnicOferta); }));
         }},
        {"CoduriUniceComanda",
         [](TRow row) {
             return CodeList(row.Collect(
                 [](auto&, auto& order) { return QString::number(order.CodUnicComanda); }));
         }},
        {"CodCicluProd", [](TRow row) { return row.Cycle.CodCicluProd; }},
        {"NrFisierCNC", [](TRow row) { return row.Cycle.NrFisierCNC; }},
        {"NrStoc", [](TRow) { return Stock; }},
        {"ResturiSterse", [](TRow row) { return row.IsOpen() ? "" : "X"; }},
        {"OptiPrExOpti", [](TRow) { return "X"; }},
        {"DenSetariMasini", [](TRow) { return "Ferăstrău cu două capete"; }},
        {"Opti", [](TRow row) { return row.Plan ? ZippedPlan(*row.Plan) : QByteArray(); }},
        {"Opti_NDR", [](TRow row) { return row.Plan ? BarReport(*row.Plan) : QByteArray(); }},
        {"Opti2_PDF", [](TRow row) { return row.Plan ? TotalsReport(*row.Plan) : QByteArray(); }},
    };
    return columns;
}

/// A profile of an optimisation.
struct TDetailRow {
    const TProductionCycle& Cycle;
    const TBarList& List;
    // Worked out once when the row is made, since many columns read it. It has to stay below List,
    // from which it is initialised.
    const TBarTotals Totals = List.Totals();
};

// The share of remnants is a percentage of the total length: 650 kept of 13000 give 5. It divides
// by that total, so a list without any length must not get here.
const TColumnValues<TDetailRow>& DetailColumns() {
    using TRow = const TDetailRow&;
    static const TColumnValues<TDetailRow> columns = {
        {"FisierOpti", [](TRow row) { return TableOf(row.Cycle); }},
        {"NrOpti", [](TRow row) { return row.Cycle.NrOpti; }},
        {"OptimizatDe", [](TRow) { return "Dumbravă"; }},
        {"Data", [](TRow row) { return row.Cycle.Launched; }},
        {"CodCicluProd", [](TRow row) { return row.Cycle.CodCicluProd; }},
        {"NrFisierCNC", [](TRow row) { return row.Cycle.NrFisierCNC; }},
        {"NrStoc", [](TRow) { return Stock; }},
        {"SerieProfile", [](TRow row) { return row.List.Kind.SerieProfile; }},
        {"Cod", [](TRow row) { return row.List.Kind.Cod; }},
        {"Culoare", [](TRow row) { return ProfileColours()[row.List.Kind.Colour].Name; }},
        {"SufixCod", [](TRow) { return ""; }},
        {"Denumire", [](TRow row) { return row.List.Kind.Denumire; }},
        {"CodCuloare", [](TRow row) { return ProfileColours()[row.List.Kind.Colour].Cod; }},
        {"Lung", [](TRow) { return WholeBar; }},
        {"Cantitate", [](TRow row) { return row.Totals.Bars; }},
        {"DetO_vLungUtil", [](TRow row) { return row.Totals.Used; }},
        {"DetO_vLungCapeti", [](TRow row) { return row.Totals.Kept; }},
        {"DetO_vLungTotal", [](TRow row) { return row.Totals.All; }},
        {"DetO_vNrCapetiIn", [](TRow row) { return row.Totals.RemnantsIn; }},
        {"DetO_vNrCapetiOut", [](TRow row) { return row.Totals.RemnantsOut; }},
        {"DetO_vNrBare", [](TRow row) { return row.Totals.Bars; }},
        {"DetO_vProcentPierdere", [](TRow row) { return row.Totals.LossPercent; }},
        {"DetO_vProcentCapeti", [](TRow row) { return 100 * row.Totals.Kept / row.Totals.All; }},
        {"DetO_NrExOpti", [](TRow) { return 0; }},
    };
    return columns;
}

/// The columns that tell a profile and its colour; `kindOf` finds them in the source.
template <class TSource>
TColumnValues<TSource> KindColumns(const TBarKind& (*kindOf)(const TSource& source)) {
    // Makes a column function for one text of the colour, chosen by a pointer to member. The inner
    // function copies both kindOf and `part`, because it is called long after this one has
    // returned.
    const auto colour = [kindOf](QString TProfileColour::*part) {
        return [kindOf, part](const TSource& source) {
            return ProfileColours()[kindOf(source).Colour].*part;
        };
    };
    return {
        {"Cod", [kindOf](const TSource& source) { return kindOf(source).Cod; }},
        {"Denumire", [kindOf](const TSource& source) { return kindOf(source).Denumire; }},
        {"SerieProfile", [kindOf](const TSource& source) { return kindOf(source).SerieProfile; }},
        {"Culoare", colour(&TProfileColour::Name)},
        {"CulBaza", colour(&TProfileColour::CulBaza)},
        {"CulAplInt", colour(&TProfileColour::CulAplInt)},
        {"CulAplExt", colour(&TProfileColour::CulAplExt)},
        {"CulAplFlt", [](const TSource&) { return ""; }},
        {"SufixCod", [](const TSource&) { return ""; }},
        {"GrupaSertarRest", [kindOf](const TSource& source) { return kindOf(source).GrupaSertar; }},
    };
}

// Returns a reference into the remnant, as KindColumns expects, so no kind is copied for each
// column.
const TBarKind& KindOfRemnant(const TRemnant& remnant) {
    return remnant.Kind;
}

void WriteRemnants(TRowWriter& writer, const TPlant& plant, const std::vector<TRemnant>& remnants) {
    using TRow = const TRemnant&;
    // `made` describes a remnant as the result of its cycle, `stored` as a piece lying in a
    // drawer. They share the profile columns and differ in the rest.
    TColumnValues<TRemnant> made = KindColumns(KindOfRemnant);
    made.insert(made.end(), {{"Lung", [](TRow remnant) { return remnant.Length; }},
                             {"CodCicluProd", [](TRow remnant) { return remnant.CodCicluProd; }},
                             {"NrFisierCNC",
                              [&plant](TRow remnant) {
                                  // Cycle 1 is at position 0. A remnant must name the cycle it
                                  // came from, because 0 would point outside the list.
                                  return plant.Cycles[size_t(remnant.CodCicluProd) - 1].NrFisierCNC;
                              }},
                             {"VechimeRest", [](TRow) { return 0; }},
                             {"NrStocImplicit", [](TRow) { return Stock; }},
                             {"NrSetariCNCImplicit", [](TRow) { return 1; }}});
    TColumnValues<TRemnant> stored = KindColumns(KindOfRemnant);
    stored.insert(
        stored.end(),
        {{"Lung", [](TRow remnant) { return remnant.Length; }},
         {"Bara", [](TRow) { return ""; }},
         {"NrBucati", [](TRow) { return 1; }},
         {"SertarRest", [](TRow remnant) { return remnant.Drawer; }},
         {"CodCicluProdSertarRest", [](TRow remnant) { return remnant.CodCicluProd; }},
         {"IDRest", [](TRow remnant) { return remnant.IDRest; }},
         {"RestFolosit", [](TRow remnant) { return remnant.UsedIn ? "X" : ""; }},
         {"FolositInCicluProd",
          [](TRow remnant) { return remnant.UsedIn ? QVariant(remnant.UsedIn) : QVariant(); }},
         {"DataCreare", [&plant](TRow remnant) {
              return plant.Cycles[size_t(remnant.CodCicluProd) - 1].Launched.addDays(1);
          }}});
    for (const TRemnant& remnant : remnants) {
        writer.Add("ResturiOpti", made, remnant);
        // With 10 cycles, a remnant used in cycle 8 has been cut up and is gone, while one used in
        // cycle 9 is still in stock with RestFolosit set. UsedIn is 0 for a remnant that no cycle
        // has taken.
        const bool wasCutUp =
            remnant.UsedIn > 0 && remnant.UsedIn <= int(plant.Cycles.size()) - OpenOptimisations;
        // A remnant without a drawer is not in stock either. It keeps its row in ResturiOpti, and
        // such rows are what FindSampleCodes looks through for its Offcut.
        if (remnant.Drawer > 0 && !wasCutUp)
            writer.Add(NumberedName("StocProfile", Stock), stored, remnant);
    }
}

/// Whole bars of everything that was cut lately, and how they are optimised.
void WriteBars(TRowWriter& writer, const TBarStock& stock) {
    using TRow = const TBarKind&;
    // The kind is its own source here. The return type has to be spelled out, as the lambda would
    // otherwise return a copy and not fit the function pointer.
    TColumnValues<TBarKind> bars = KindColumns<TBarKind>([](TRow kind) -> TRow { return kind; });
    // Copied before the stock columns are added to `bars`, so that length and number of pieces
    // stay out of the settings.
    TColumnValues<TBarKind> settings = bars;
    // The settings have no suffix and keep the series under another name, Serie, which is added
    // below.
    std::erase_if(settings, [](const auto& column) {
        return column.first == "SerieProfile" || column.first == "SufixCod";
    });
    settings.insert(settings.end(), {{"Serie", [](TRow kind) { return kind.SerieProfile; }},
                                     {"LungPierdCapeti", [](TRow) { return 150; }},
                                     {"LungMinCapeti", [](TRow) { return 900; }},
                                     {"ComandaUtilaje", [](TRow) { return "X"; }},
                                     {"ModificatDe", [](TRow) { return "administrator"; }}});
    // The number of pieces lies between 40 and 199. It comes from the code with a fixed seed, so
    // all colours of a profile get the same number.
    bars.insert(bars.end(),
                {{"Lung", [](TRow) { return WholeBar; }},
                 {"Bara", [](TRow) { return "X"; }},
                 {"NrBucati", [](TRow kind) { return 40 + int(qHash(kind.Cod, 0) % 160); }}});
    // Several optimisations may cut the same profile. The key is code and colour, so each pair is
    // written once, from the first list that has it.
    std::set<std::pair<QString, int>> written;
    for (const TOptimisation& optimisation : stock.Optimisations)
        for (const TBarList& list : optimisation.Profiles)
            if (written.insert({list.Kind.Cod, list.Kind.Colour}).second) {
                writer.Add(NumberedName("StocProfile", Stock), bars, list.Kind);
                writer.Add(NumberedName("SetariBarlux", Stock), settings, list.Kind);
            }
}

} // namespace

void WriteStock(TRowWriter& writer, const TPlant& plant) {
    const TBarStock stock(plant);
    // Moves on only when a cycle has matched, so the plans must follow the order of the cycles. If
    // the plans begin at cycle 4, it waits there through cycles 1 to 3; a plan out of turn would
    // block all those behind it.
    auto plan = stock.Optimisations.begin();
    for (const TProductionCycle& cycle : plant.Cycles) {
        const bool hasPlan =
            plan != stock.Optimisations.end() && plan->Cycle.CodCicluProd == cycle.CodCicluProd;
        writer.Add(TableOf(cycle), OptimisationColumns(),
                   {plant, cycle, hasPlan ? &*plan : nullptr});
        // Details need the plan's lists of bars, so cycles without a plan have just their row in
        // the monthly table.
        if (hasPlan) {
            for (const TBarList& list : plan->Profiles)
                writer.Add("Optimizari_Detalii", DetailColumns(), {cycle, list});
            ++plan;
        }
    }
    WriteBars(writer, stock);
    WriteRemnants(writer, plant, stock.Remnants);
    const TColumnValues<QString> drawers = {
        {"Grupa", [](const QString& group) { return group; }},
        {"ProfilePerSertar", [](const QString&) { return RemnantsOfDrawer; }}};
    // Naming the type turns each literal into the QString that the column functions take.
    for (const QString group : {"TOC", "CCV", "DIV"})
        writer.Add("GrupeSertarRest", drawers, group);
}

} // namespace sample
