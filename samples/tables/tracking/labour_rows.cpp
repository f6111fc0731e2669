/*
 * Writes the labour that an order's windows take into the consumption table of the order's year.
 * Every position is combined with every kind of labour, and each pair becomes one row whose
 * quantity is a time in minutes. Columns that labour has no use for get fixed values.
 */
#include "foundation/schema/period_names.h"
#include "samples/tables/tracking/tracking_rows.h"

namespace sample {

namespace {

/// What the windows of a position take of one kind of labour.
struct TLabourRow {
    const TOrder& Order;
    const TPosition& Position;
    const TLabour& Labour;

    // The time for one window: a fixed part plus a part for each sash and one more. With MinuteFix
    // 10, MinuteRama 5 and two sashes this is 10 + 5 * 3 = 25; without sashes it is 15.
    double Minutes() const {
        return Labour.MinuteFix + Labour.MinuteRama * (Position.Design.SashCount() + 1);
    }
};

const TColumnValues<TLabourRow>& LabourColumns() {
    using TRow = const TLabourRow&;
    // Quantities are for a single window, and only MinuteNormareTotal counts the whole position:
    // 25 minutes and four windows give 100. Pret is the price of a minute, matching the unit
    // "min".
    static const TColumnValues<TLabourRow> columns = {
        {"CodUnicOferta", [](TRow row) { return row.Order.CodUnicOferta; }},
        {"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
        {"PrimulCodUnicElement", [](TRow row) { return row.Position.FirstCode; }},
        {"NrBucTotalElement", [](TRow row) { return row.Position.Count; }},
        {"Pozitie", [](TRow row) { return row.Position.NrFer; }},
        {"SubPozitie", [](TRow) { return ""; }},
        {"SubPozitie2", [](TRow) { return ""; }},
        {"OrdineCat", [](TRow) { return 90; }},
        {"Categorie", [](TRow) { return "Manoperă"; }},
        {"Cod_Mag", [](TRow row) { return row.Labour.Cod; }},
        {"CodSimplu", [](TRow row) { return row.Labour.Cod; }},
        {"CodCuloare", [](TRow) { return ""; }},
        {"Denumire", [](TRow row) { return row.Labour.Denumire; }},
        {"CantitateInit", [](TRow row) { return row.Minutes(); }},
        {"Cantitate", [](TRow row) { return row.Minutes(); }},
        {"NrBuc", [](TRow) { return 1; }},
        {"UM", [](TRow) { return "min"; }},
        {"Pret", [](TRow row) { return row.Labour.PretMinut; }},
        {"PretCuTaxe", [](TRow row) { return row.Labour.PretMinut; }},
        {"ProcentPierdere", [](TRow) { return 0; }},
        {"MinuteNormare", [](TRow row) { return row.Minutes(); }},
        {"MinuteNormareTotal", [](TRow row) { return row.Minutes() * row.Position.Count; }},
    };
    return columns;
}

} // namespace

void WriteLabour(TRowWriter& writer, const TOVTarkonTableNames& names, const TOrder& order) {
    const QString table = YearlyName(names.ConsumElement, order.Year());
    // Three positions and four kinds of labour give twelve rows. Each row only refers to its parts
    // and lives as long as the call that writes it.
    for (const TPosition& position : order.Positions)
        for (const TLabour& labour : Labour())
            writer.Add(table, LabourColumns(), {order, position, labour});
}

} // namespace sample
