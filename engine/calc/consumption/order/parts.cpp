#include "engine/calc/consumption/order/parts.h"

#include "engine/calc/consumption/order/run.h"
#include "engine/design/totals/item_materials.h"
#include "engine/functions/prices/currencies.h"

#include <map>
#include <set>

namespace {

/// Goes to the row that has the other's values in these columns.
bool FindRowLike(const TDataSet& sample, TDataSet& table, const QString& columns) {
    QVariantList values;
    for (const QString& column : columns.split(';'))
        values << sample.FieldByName(column).Value();
    return table.Locate(columns, values);
}

/// Finds the new row of each old one by what the two share. Where several share it, such as the
/// beads of a bar, the n-th has the n-th, or the last where there are fewer.
class TNewRows {
public:
    TNewRows(const TDataSet& part, const TDataSet& edited, const QString& columns) {
        std::vector<int> ofPart;
        for (const QString& column : columns.split(';')) {
            ofPart.push_back(part.FieldByName(column).Index());
            FColumns.push_back(edited.FieldByName(column).Index());
        }
        for (int place = 0; place < part.RowCount(); ++place)
            FRows[Key(part.RowAt(place), ofPart)].Rows.push_back(part.BookmarkAt(place));
    }

    /// To be asked for each old row once; none without such a row.
    TBookmark Next(const TRowView& old) {
        const auto found = FRows.find(Key(old, FColumns));
        if (found == FRows.end())
            return {};
        auto& [rows, next] = found->second;
        return rows[std::min(next++, rows.size() - 1)];
    }

private:
    struct TAlike {
        std::vector<TBookmark> Rows;
        size_t Next = 0;
    };
    static QStringList Key(const TRowView& row, const std::vector<int>& columns) {
        QStringList key;
        for (const int column : columns)
            key << row.AsString(column);
        return key;
    }

    std::vector<int> FColumns;
    std::map<QStringList, TAlike> FRows;
};

/// Deletes an article that was kept as the user had left it.
bool DeleteKept(const TDataSet& edited, TDataSet& orderRows, const QString& columns) {
    if (!FindRowLike(edited, orderRows, columns) ||
        !orderRows.FieldByName("CantitateInit").IsNull())
        return false;
    orderRows.Delete();
    return true;
}

/// The articles at the place of a sample row.
std::set<QString> ArticlesLike(const TRowView& sample, const TDataSet& sampled,
                               const TDataSet& table, const QStringList& place) {
    std::set<QString> codes;
    const int code = table.FieldByName("Cod_Mag").Index();
    for (int i = 0; i < table.RowCount(); ++i) {
        const TRowView row = table.RowAt(i);
        if (std::ranges::all_of(place, [&](const QString& column) {
                return row.AsString(table.FieldByName(column).Index()) ==
                       sample.AsString(sampled.FieldByName(column).Index());
            }))
            codes.insert(row.AsString(code));
    }
    return codes;
}

/// Whether the place of the edited row's article has one that it didn't have before.
bool IsReplaced(const TDataSet& edited, const TDataSet& part, const QString& place) {
    const QStringList columns = place.split(';', Qt::SkipEmptyParts);
    const auto at = [&](const TDataSet& table) {
        return ArticlesLike(edited.CurrentRow(), edited, table, columns);
    };
    return !std::ranges::includes(at(edited), at(part));
}

/// Adds what the user had added to the quantity, or taken off it. That is the whole quantity where
/// the old row was itself kept without an article.
void CorrectRow(TDataSet& row, const TDataSet& old, double correction) {
    row.Edit();
    if (old.FieldByName("CantitateInit").IsNull())
        row.FieldByName("Cantitate").SetValue(correction);
    else
        AddToColumn(row, "Cantitate", correction);
    row.Post();
}

/// Keeps an old row that has no article any more, for when it comes back: the whole quantity, or
/// only the correction where another article has taken its place. What was set to 0 stays so.
void KeepRow(TDataSet& part, const TDataSet& old, bool isReplaced) {
    part.AppendCopyOf(old.CurrentRow());
    TField& initial = part.FieldByName("CantitateInit");
    TField& quantity = part.FieldByName("Cantitate");
    if (quantity.AsFloat() != 0 && initial.AsFloat() != 0) {
        if (isReplaced) {
            quantity.SetValue(quantity.AsFloat() - initial.AsFloat());
            initial.SetValue(0.0);
        } else {
            initial.Clear();
        }
    }
    part.Post();
}

/// Takes over what the user had changed in the old rows of a position. The correction goes to the
/// same article, or to its like in the new colour; what was set to 0 stays there. An article that
/// is merely gone is kept; of one whose place another has taken, only the correction is.
///
/// Final lists may make such an article after all. They pass the order's rows, from which what was
/// kept then goes.
void PreiaModificariManuale(int pozitie, TDataSet& edited, TDataSet& part, TDataSet* orderRows) {
    if (!edited.Active())
        return;
    const QString place =
        edited.FindField("SubPozitie2") ? "Pozitie;SubPozitie2;OrdineCat;" : "Pozitie;OrdineCat;";
    edited.SetIndexFieldNames("Pozitie");
    if (!edited.Locate("Pozitie", pozitie))
        return;
    TNewRows byCode(part, edited, place + "Cod_Mag"), byName(part, edited, place + "Denumire"),
        byPlainCode(part, edited, place + "CodSimplu");
    std::set<qint64> removed, left; // the new rows of those that were set to 0, and of the others
    const TCurrentRow old(edited);
    for (; !edited.Eof() && old.Whole("Pozitie") == pozitie; edited.Next()) {
        TBookmark made = byCode.Next(edited.CurrentRow());
        // A glass stands under the code of its sheets, which the new row gets later.
        if (!made.IsValid() && old.IsMarked("Denumire"))
            made = byName.Next(edited.CurrentRow());
        const TBookmark recoloured =
            made.IsValid() ? TBookmark() : byPlainCode.Next(edited.CurrentRow());
        const double correction = old.Real("Cantitate") - old.Real("CantitateInit");
        if (std::abs(correction) <= 1e-5) {
            left.insert(made.Row);
            continue;
        }
        // The rest was settled with the position.
        if (orderRows && !(made.IsValid() && DeleteKept(edited, *orderRows, place + "Cod_Mag")))
            continue;
        // An element whose place stays empty does as its position, or the two would differ.
        const bool isReplaced = !made.IsValid() && (IsReplaced(edited, part, place) ||
                                                    IsReplaced(edited, part, "Pozitie;OrdineCat"));
        if (isReplaced)
            made = recoloured;
        if (!made.IsValid()) {
            KeepRow(part, edited, isReplaced);
            continue;
        }
        part.GotoBookmark(made);
        CorrectRow(part, edited, correction);
        (old.Real("Cantitate") == 0 ? removed : left).insert(made.Row);
    }
    for (const qint64 row : removed) {
        if (!left.contains(row)) {
            part.GotoBookmark({row});
            part.Edit();
            part.FieldByName("Cantitate").SetValue(0.0);
            part.Post();
        }
    }
}

double QuantityAt(int pozitie, TDataSet& rows, int category, const QString& column,
                  const QString& code) {
    double quantity = 0;
    const TCurrentRow row(rows);
    for (rows.Locate("Pozitie", pozitie); !rows.Eof() && row.Whole("Pozitie") == pozitie;
         rows.Next())
        if (row.Whole("OrdineCat") == category && row.Text(column) == code)
            quantity += row.Real("Cantitate");
    return quantity;
}

/// A position takes what its elements do, whatever became of them and of their share in whole bars.
/// It doesn't if the user had changed it apart from them.
void FollowElements(TConsumptionRun& run) {
    if (!run.ConsElmVechi.Active())
        return;
    const TCurrentRow row(run.Part);
    for (run.Part.First(); !run.Part.Eof(); run.Part.Next()) {
        const int category = row.Whole("OrdineCat");
        const auto quantityIn = [&](TDataSet& rows, const QString& column) {
            return QuantityAt(run.Pozitie, rows, category, column, row.Text(column));
        };
        const auto hadWhatElementsHad = [&] {
            // The old rows may have another colour, or the code of another series.
            for (const char* column : {"Cod_Mag", "CodSimplu", "Denumire"})
                if (run.ConsElmVechi.Locate(QString("Pozitie;OrdineCat;") + column,
                                            {run.Pozitie, category, row.Text(column)}))
                    return std::abs(quantityIn(run.ConsVechi, column) -
                                    quantityIn(run.ConsElmVechi, column)) <= 1e-3;
            return false;
        };
        if (!hadWhatElementsHad())
            continue;
        const double quantity = quantityIn(run.ElementPart, "Cod_Mag");
        run.Part.Edit();
        run.Part.FieldByName("Cantitate").SetValue(quantity);
        run.Part.Post();
    }
}

/// Hands over the rows that hold something, as they came, and empties the table.
void TakeRows(TClientDataSet& part, const std::function<void()>& take) {
    const QString order = part.IndexFieldNames();
    const auto restore = qScopeGuard([&] { part.SetIndexFieldNames(order); });
    part.SetIndexFieldNames({});
    const TField& initial = part.FieldByName("CantitateInit");
    const TField& quantity = part.FieldByName("Cantitate");
    const TField& isAccessory = part.FieldByName("EsteAccesoriu");
    for (part.First(); !part.Eof(); part.Next())
        if (initial.AsFloat() != 0 || quantity.AsFloat() != 0 || isAccessory.AsBoolean())
            take();
    part.EmptyDataSet();
}

void AdaugaConsumPartLaComanda(TClientDataSet& part, TClientDataSet& rows) {
    if (rows.IndexName() != "IndexPrimar")
        rows.SetIndexName("IndexPrimar");
    const TCurrentRow row(part);
    TakeRows(part, [&] {
        if (rows.FindKey({row.Whole("Pozitie"), row.Whole("OrdineCat"), row.Text("Cod_Mag")})) {
            rows.Edit();
            AddWithWaste(rows, row.Real("Cantitate"), row.Real("ProcentPierdere"),
                         row.Real("Gramaj"));
            for (const char* column : {"CantitateInit", "NrBuc"})
                AddToColumn(rows, column, row.Real(column));
            if (const double painted = row.Real("SuprafataVopsire"); painted > 0)
                AddToColumn(rows, "SuprafataVopsire", painted);
        } else {
            rows.AppendCopyOf(part.CurrentRow());
        }
        rows.Post();
    });
}

void AdaugaConsumElmPartLaComanda(TClientDataSet& part, TDataSet& rows) {
    TakeRows(part, [&] {
        rows.AppendCopyOf(part.CurrentRow());
        rows.Post();
    });
}

} // namespace

void ToBaseCurrency(TConsumptionRun& run, TClientDataSet& priced) {
    TransformaInValutaPrincipala(run.Engine, priced, run.Order.FTabelValute, run.Order.FValutaBaza,
                                 {run.NodTreeGeneral, run.NodTreeWarnGeneral});
}

void MovePartIntoOrder(TConsumptionRun& run, TPartOf part) {
    ToBaseCurrency(run, run.Part);
    ToBaseCurrency(run, run.ElementPart);
    const bool isLate = part == TPartOf::FinalOptions;
    TClientDataSet &rows = run.Order.FConsum, &elementRows = run.Order.FConsumElement;
    PreiaModificariManuale(run.Pozitie, run.ConsVechi, run.Part, isLate ? &rows : nullptr);
    PreiaModificariManuale(run.Pozitie, run.ConsElmVechi, run.ElementPart,
                           isLate ? &elementRows : nullptr);
    if (!isLate) // the order has what was kept of these elements
        FollowElements(run);
    AdaugaConsumPartLaComanda(run.Part, rows);
    AdaugaConsumElmPartLaComanda(run.ElementPart, elementRows);
}

double AddToColumn(TDataSet& table, const char* column, double amount) {
    TField& field = table.FieldByName(column);
    const double sum = field.AsFloat() + amount;
    field.SetValue(sum);
    return sum;
}
