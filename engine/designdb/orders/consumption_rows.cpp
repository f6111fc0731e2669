/*
 * Replaces the rows that an order has in three tables of one year: its consumption with labour,
 * its whole consumption and its elements. RefreshLabourMinutes first works on the order's own
 * dataset, so the order in memory can change too, and ConsumptionRowsOf then copies that dataset.
 * All rows are ready before the transaction opens, which keeps it short and lets the three tables
 * change together.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/designdb/database.h"
#include "engine/designdb/orders/element_rows.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/model/order.h"

namespace {

/// Totals follow the catalogue's minutes, but for those that were set by hand.
void RefreshLabourMinutes(TComandaCFU& order) {
    const TBazaDateCDS tables({tabManopera}, order.FOVEng.DateCache());
    TDataSet& labour = *tables.cdsManopera;
    // Without an open labour table, or one that has this column, the order keeps the minutes that
    // it has.
    if (!labour.Active() || !labour.FindField("MinuteNormare"))
        return;
    TDataSet& rows = order.FConsumElement;
    const TField& code = rows.FieldByName("Cod_Mag");
    const TField& pieces = rows.FieldByName("NrBuc");
    const TField& minutes = rows.FieldByName("MinuteNormare");
    const TField& total = rows.FieldByName("MinuteNormareTotal");
    for (rows.First(); !rows.Eof(); rows.Next()) {
        // With 4 pieces of 2.5 minutes, a total of 10 counts as calculated and one of 12 as set by
        // hand, as it is more than 0.1 off. A total of 0 was never set.
        const bool isByHand =
            total.AsFloat() != 0 &&
            std::abs(pieces.AsFloat() * minutes.AsFloat() - total.AsFloat()) > 0.1;
        if (isByHand || !labour.Locate("Cod_Mag", code.AsString()))
            continue;
        const double now = labour.FieldByName("MinuteNormare").AsFloat();
        if ((now > 0 || total.AsFloat() > 0) && std::abs(minutes.AsFloat() - now) > 0.001)
            ChangeRow(rows, {{"MinuteNormareTotal", pieces.AsFloat() * now}});
    }
}

struct TConsumptionRows {
    std::vector<TRowValues> All;
    std::vector<TRowValues> WithLabour;
};

TConsumptionRows ConsumptionRowsOf(TComandaCFU& order) {
    TDataSet& rows = order.FConsumElement;
    // Looks each column up once, before the loop. The pointers then read whatever row the dataset
    // stands on.
    const auto fields = [&](const QStringList& names) {
        std::vector<const TField*> found;
        for (const QString& name : names)
            found.push_back(&rows.FieldByName(name));
        return found;
    };
    const auto texts = fields(
        {"SubPozitie", "SubPozitie2", "Categorie", "CodSimplu", "CodCuloare", "Denumire", "UM"});
    // NrBucTotalElement must stay first, because the loop takes the number of pieces from
    // wholes.front().
    const auto wholes =
        fields({"NrBucTotalElement", "PrimulCodUnicElement", "Pozitie", "OrdineCat"});
    const auto reals = fields({"PretCuTaxe", "PretFaraFormarePret", "ProcentPierdere"});
    // The dataset holds these for all pieces of the element, the table for one: a quantity of 12
    // for 4 pieces is stored as 3. With no pieces it is 0, which avoids a division by zero.
    const auto perPiece = fields({"CantitateInit", "Cantitate", "NrBuc"});
    const auto labour = fields({"MinuteNormare", "MinuteNormareTotal"});
    // These go through Value() rather than a conversion to text or number, unlike the groups
    // above.
    const auto asStored = fields({"MinuteNormare", "MinuteNormareTotal", "Pret", "Gramaj",
                                  "IDUnicProfil", "NrRama", "NrTermopan", "FisaMontaj",
                                  "TermenAprovizionare", "GrupaCentraliz0", "GrupaCentraliz1"});
    const TField& code = rows.FieldByName("Cod_Mag_Initial2");

    TConsumptionRows result;
    for (rows.First(); !rows.Eof(); rows.Next()) {
        TRowValues row{{"IDUnicOferta", order.FIDUnicOferta},
                       {"CodUnicOferta", order.FDateOferta.CodUnicOferta},
                       {"Cod_Mag", code.AsString()}};
        const int pieces = wholes.front()->AsInteger();
        for (const TField* field : texts)
            row.append({field->Name(), field->AsString()});
        for (const TField* field : wholes)
            row.append({field->Name(), field->AsInteger()});
        for (const TField* field : reals)
            row.append({field->Name(), field->AsFloat()});
        for (const TField* field : perPiece)
            row.append({field->Name(), pieces == 0 ? 0.0 : field->AsFloat() / pieces});
        for (const TField* field : asStored)
            row.append({field->Name(), field->Value()});
        result.All.push_back(row);
        // One of the two minute columns above zero is enough. Such a row goes into both lists, so
        // WithLabour is a part of All.
        if (std::ranges::any_of(labour, [](const TField* field) { return field->AsFloat() > 0; }))
            result.WithLabour.push_back(row);
    }
    return result;
}

} // namespace

// Does nothing, and reports nothing, for SQLite, for an invalid date or when the year has no
// consumption table.
void SalveazaInDateLocConsumElement(TComandaCFU& order, const QDateTime& year) {
    TDateLoc& db = order.FOVEng.DateLoc();
    if (db.IsSqlite() || !year.isValid() || !db.TableExistsNow(NumeTabelConsumElement(year)))
        return;
    // Rows hidden by a filter would be skipped by both loops and so be lost from the tables.
    order.FConsumElement.SetFiltered(false);
    RefreshLabourMinutes(order);
    const TConsumptionRows consumption = ConsumptionRowsOf(order);
    const std::vector<TRowValues> elements = ElementRows(order);

    // Between the delete and the insert a table has no rows for this offer. The transaction hides
    // that state from others and ends with all three tables replaced.
    TTransaction transaction(db.ucDL);
    const auto replace = [&](const QString& table, const std::vector<TRowValues>& rows) {
        // Deleting by offer first lets the same order be saved again without duplicates, and
        // clears old rows even when there are no new ones.
        DeleteRows(db.ucDL, table, {"IDUnicOferta", order.FIDUnicOferta});
        TTableRows(db, table).InsertAll(db.ucDL, rows);
    };
    replace(NumeTabelConsumElement(year), consumption.WithLabour);
    replace(NumeTabelConsumElementComplet(year), consumption.All);
    replace(NumeTabelElemente(year), elements);
    transaction.Commit();
}
