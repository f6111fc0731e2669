/*
 * Changes calculated consumption into what has to be bought. Rows are picked as groups of
 * bookmarks; then either one row takes a small rounding difference, or all rows are scaled to a
 * greater total and the increase is booked as loss. Glass rows may also be split among sheets with
 * their own codes. Both tables of an order go through the same steps, and each step starts from
 * the quantities that the one before has left. CountRoundingAsCalculated repeats the rounding on
 * copies, to tell it from what the user has edited.
 */
#include "engine/calc/consumption/order/bought_amounts.h"

#include "engine/core/engine_base.h"
#include "engine/functions/tables.h"
#include "engine/model/item.h"
#include "engine/model/order.h"
#include "engine/vocabulary/units.h"
#include "foundation/data/copying.h"
#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"

#include <QScopeGuard>

#include <map>

namespace {

using TRowGroup = std::vector<TBookmark>;
using TColumnTexts = std::vector<std::pair<const char*, QStringList>>;

/// In each column one of its texts.
TRowGroup RowsWith(const TDataSet& table, const TColumnTexts& texts) {
    std::vector<int> columns;
    for (const auto& [name, text] : texts)
        columns.push_back(table.FieldByName(name).Index());
    // Bookmarks are gathered before anything is edited, so callers can change or add rows without
    // disturbing the group. RowAt reads by place and leaves the cursor alone.
    TRowGroup group;
    for (int place = 0; place < table.RowCount(); ++place) {
        const TRowView row = table.RowAt(place);
        size_t equal = 0;
        while (equal < texts.size() && texts[equal].second.contains(row.AsString(columns[equal])))
            ++equal;
        if (equal == texts.size())
            group.push_back(table.BookmarkAt(place));
    }
    return group;
}

TRowGroup RowsOfArticle(const TDataSet& table, const TConsumedArticle& article) {
    return RowsWith(table, {{"CodSimplu", {article.CodSimplu}},
                            {"Culoare", QStringList(article.Culoare) + article.OtherColours},
                            {"SufixCod", {article.SufixCod}}});
}

/// In the row that is being edited, as if it had been calculated so.
void SetCalculatedQuantity(TDataSet& table, double quantity) {
    // The two columns have to move together: CountRoundingAsCalculated takes CantitateInit for the
    // calculated amount, and a difference between them for rounding or an edit.
    table.FieldByName("Cantitate").SetValue(quantity);
    table.FieldByName("CantitateInit").SetValue(quantity);
}

/// Of equal rows the one with the greater `tieColumn` takes it. A large difference has another
/// cause than rounding, and stays.
void AbsorbDifference(TDataSet& table, const TRowGroup& group, double total,
                      const QString& tieColumn) {
    constexpr double largestDifference = 0.3;
    if (group.empty())
        return;
    TBookmark largest = group.front();
    double sum = 0, largestQuantity = -1e9;
    int largestTie = 0;
    for (const TBookmark& row : group) {
        table.GotoBookmark(row);
        const double quantity = TCurrentRow(table).Real("Cantitate");
        const int tie = CitesteCampInteger(table, tieColumn);
        sum += quantity;
        // Quantities within 1e-10 count as equal, so noise in the last digits doesn't decide which
        // row is chosen.
        if (quantity > largestQuantity || (quantity > largestQuantity - 1e-10 && tie > largestTie))
            std::tie(largest, largestQuantity, largestTie) = std::tuple(row, quantity, tie);
    }
    // Rows of 2.4 and 3.5 against a total of 6 differ by 0.1, and the second becomes 3.6. Against
    // a total of 7 the difference is 1.1, and nothing changes.
    if (std::abs(total - sum) > largestDifference)
        return;
    table.GotoBookmark(largest);
    table.Edit();
    SetCalculatedQuantity(table, largestQuantity + (total - sum));
    table.Post();
}

/// Scales the rows to the total that is chosen for their sum; without one they stay.
void ScaleGroup(TDataSet& table, const TRowGroup& group,
                const std::function<std::optional<double>(double sum)>& totalFor) {
    const TCurrentRow current(table);
    double sum = 0, withoutLoss = 0;
    TBookmark last; // takes the remainder; what was removed by hand stays at 0
    for (const TBookmark& row : group) {
        table.GotoBookmark(row);
        if (current.Real("Cantitate") != 0)
            last = row;
        sum += current.Real("Cantitate");
        // Takes out the loss that the row already has: 11 with a loss of 10 % counts as 10. The
        // new loss is thus measured from the net amount, and repeated scaling doesn't lose the
        // earlier part.
        withoutLoss += current.Real("Cantitate") / (1 + current.Real("ProcentPierdere") / 100);
    }
    // A sum of 0 has no shares to scale by, and would be a divisor below.
    const std::optional<double> total = sum == 0 ? std::nullopt : totalFor(sum);
    if (!total)
        return;
    // Rows of 11 and 5.5, each with 10 % loss, have a sum of 16.5 and a net amount of 15. Scaled
    // to 18 they become 12 and 6, and the loss of both is 20 %.
    const double loss = (*total - withoutLoss) / withoutLoss * 100;
    double given = 0;
    for (const TBookmark& row : group) {
        table.GotoBookmark(row);
        const double share = current.Real("Cantitate") * (*total / sum);
        given += share;
        table.Edit();
        // The row's own share is already in `given`, so this adds just what floating point has
        // left, and the rows add up to the total. Rows after it in the group are 0 and add
        // nothing.
        table.FieldByName("Cantitate").SetValue(row == last ? share + (*total - given) : share);
        // With a net amount of 0 the loss is not a finite number, and the column keeps its value.
        if (std::isfinite(loss))
            table.FieldByName("ProcentPierdere").SetValue(share == 0 ? 0 : loss);
        table.Post();
    }
}

struct TCodedSheets {
    QString Code;
    double Area = 0;
};

// "A=7.2;B=3.6;" gives A with 7.2 and B with 3.6; the closing semicolon makes no third entry.
std::vector<TCodedSheets> SheetsOfText(const QString& text) {
    std::vector<TCodedSheets> sheets;
    for (const QString& part : text.trimmed().split(';', Qt::SkipEmptyParts))
        sheets.push_back({part.section('=', 0, 0), TextCuPunctInReal(part.section('=', 1))});
    return sheets;
}

/// The stock code that the current row gets under a sheet's. Where a position has a row for each
/// code, one that is taken gets a number.
QString StockCodeOfSheet(TDataSet& table, const QString& sheet) {
    const TCurrentRow row(table);
    const QString colour = row.Text("CodCuloare");
    const QString plain = colour.isEmpty() ? sheet : sheet + row.Text("SeparatorCodCul") + colour;
    if (table.FindField("SubPozitie2"))
        return plain;
    // Locate moves the cursor, so the place is kept to return to, and position and category are
    // read before the search.
    const TBookmark place = table.Bookmark();
    const QVariant position = table.FieldByName("Pozitie").Value();
    const QVariant category = table.FieldByName("OrdineCat").Value();
    QString code = plain;
    // If "A" is taken, "A_1" is tried, then "A_2", until a code is free within this position and
    // category.
    for (int n = 1; table.Locate("Pozitie;OrdineCat;Cod_Mag", {position, category, code}); ++n)
        code = plain + "_" + QString::number(n);
    table.GotoBookmark(place);
    return code;
}

enum class TSheetRow { Moved, Copied };

void PutUnderSheet(TDataSet& table, const QString& sheet, std::optional<double> quantity,
                   TSheetRow how) {
    // Has to come before the row is copied or opened for editing, because the search walks through
    // the table.
    const QString code = StockCodeOfSheet(table, sheet);
    if (how == TSheetRow::Copied) {
        DubleazaInregistrare(table);
        // The copy must not inherit these marks, which stay with the row it came from. Not each
        // table has the columns, hence FindField.
        for (const char* mark : {"ExportVidrel", "ExportOVTarkon"})
            if (TField* field = table.FindField(mark))
                field->Clear();
    } else {
        table.Edit();
    }
    table.FieldByName("CodSimplu").SetValue(sheet);
    table.FieldByName("Cod_Mag").SetValue(code);
    table.FieldByName("Cod_Mag_Initial").SetValue(QString(""));
    // AjusteazaLaCantitateMinima groups rows by this column, so a least quantity is later applied
    // under the sheet's code and not the glass's.
    table.FieldByName("Cod_Mag_Initial2").SetValue(code);
    if (quantity)
        SetCalculatedQuantity(table, *quantity);
    table.Post();
}

void ShareAmongSheets(TDataSet& table, const TBookmark& row,
                      const std::vector<TCodedSheets>& sheets, double area, double codedArea) {
    // For "A=7.2;B=3.6;" and an area of 10.8 all is coded: a row of 5.4 turns into A with 3.6, and
    // a copy for B gets 1.8. With an area of 14.4 the copies get 2.7 and 1.35, and the row keeps
    // 1.35 under the glass's code.
    const bool allAreCoded = std::abs(area - codedArea) <= 0.01;
    table.GotoBookmark(row);
    const double quantity = TCurrentRow(table).Real("Cantitate");
    // When nothing is left for the glass itself, the first sheet takes over the original row and
    // needs no copy.
    for (size_t i = allAreCoded ? 1 : 0; i < sheets.size(); ++i) {
        PutUnderSheet(table, sheets[i].Code, quantity * sheets[i].Area / area, TSheetRow::Copied);
        // Each copy has to be made from the original row, which is therefore changed last.
        table.GotoBookmark(row);
    }
    if (allAreCoded) {
        const double share = quantity * sheets[0].Area / area;
        // A single sheet takes the whole row, so both quantities stay exactly as they were.
        PutUnderSheet(table, sheets[0].Code,
                      sheets.size() > 1 ? std::optional(share) : std::nullopt, TSheetRow::Moved);
    } else {
        table.Edit();
        SetCalculatedQuantity(table, quantity * (area - codedArea) / area);
        table.Post();
    }
}

/// Each key with the first amount that it was given, in the order in which they came.
template <class TKey>
class TFirstAmounts : public std::vector<std::pair<TKey, double>> {
public:
    void Add(const TKey& key, double amount) {
        // The first amount wins, and a later, different one for the same key is dropped. Keys are
        // compared whole, for articles with OtherColours, so those may be filled in only after the
        // last Add.
        if (std::ranges::find(*this, key, &std::pair<TKey, double>::first) == this->end())
            this->emplace_back(key, amount);
    }
};

void RoundToUnits(const TConsumptionTables& tables, const TFirstAmounts<TConsumedArticle>& units) {
    for (const auto& [article, unit] : units)
        for (TDataSet* table : tables)
            RotunjesteLaUnitate(*table, article, unit);
}

TConsumedArticle ArticleOfRow(const TDataSet& table) {
    const TCurrentRow row(table);
    return {row.Text("CodSimplu"), row.Text("Culoare"), row.Text("SufixCod")};
}

} // namespace

QStringList ColoursStockedAs(const TConsumedArticle& article, const TDataSet& cutList,
                             TTipAjustareConsum mark) {
    const auto column = [&](const char* name) { return cutList.FieldByName(name).Index(); };
    const int code = column("CodP"), colour = column("CuloareP"), suffix = column("SufixCodP"),
              base = column("CulBaza"), shown = column("CuloareAfisata"),
              adjustment = column("OptiPtConsum");
    QStringList colours;
    for (int place = 0; place < cutList.RowCount(); ++place) {
        const TRowView row = cutList.RowAt(place);
        if (row.AsString(code) != article.CodSimplu || row.AsString(colour) != article.Culoare ||
            row.AsString(suffix) != article.SufixCod || row.AsInt64(adjustment) != int(mark))
            continue;
        // The list has room for 50 characters of what the order shows. The foils are the same.
        const QString inOrder = row.AsString(shown);
        // An equal text is the article's own colour and is no other one. For a Culoare of
        // "Brown;F" on the base "Brown", a row that shows "Oak;F" gives "Oak" and ";F". The end is
        // taken from the article, since the shown text may have been cut short.
        if (inOrder != article.Culoare.left(50))
            colours << inOrder.section(';', 0, 0) + article.Culoare.mid(row.AsString(base).size());
    }
    colours.removeDuplicates();
    return colours;
}

void AjusteazaTotalProfil(TDataSet& table, const TConsumedArticle& article, double metres) {
    TRowGroup group = RowsOfArticle(table, article);
    // Loss rows neither count towards the sum nor take the difference.
    std::erase_if(group, [&](const TBookmark& row) {
        table.GotoBookmark(row);
        return TCurrentRow(table).Text("Categorie").endsWith("_Loss");
    });
    AbsorbDifference(table, group, metres, "IDUnicProfil");
}

void AjusteazaTotalGeam(TDataSet& table, const QString& glass, double area, const QString& sheets,
                        const TOVTrsStringsV2& rs) {
    const TRowGroup group = RowsWith(table, {{"CodSimplu", {glass}}});
    if (group.empty())
        return;
    // Comes before the split, so that the sheets share the corrected quantity.
    AbsorbDifference(table, group, area, "NrTermopan");

    const std::vector<TCodedSheets> coded = SheetsOfText(sheets);
    double codedArea = 0;
    for (const TCodedSheets& sheet : coded) {
        // All codes are checked before the first row is split, so a wrong one doesn't leave the
        // glass half divided.
        if (sheet.Code == glass) {
            throw Exception(
                FormatText(rs.rsCodulUneiColiXTrebuieSaFieDiferitDeCodTermX, {sheet.Code, glass}));
        }
        codedArea += sheet.Area;
    }
    if (codedArea == 0 || area == 0)
        return;
    // If a step throws between Edit and Post, the table isn't left in editing. After a normal end
    // all rows have been posted.
    const auto cancelEdit = qScopeGuard([&] { table.Cancel(); });
    // The group was collected before the split, so the copies that are added here are not split
    // again.
    for (const TBookmark& row : group)
        ShareAmongSheets(table, row, coded, area, codedArea);
}

void RotunjesteLaUnitate(TDataSet& table, const TConsumedArticle& article, double unit) {
    if (unit > 0) {
        ScaleGroup(table, RowsOfArticle(table, article),
                   [&](double sum) { return unit * RotunjesteInSus(sum / unit); });
    }
}

void AjusteazaLaCantitateMinima(TDataSet& table, const QString& initialCode, double minimum) {
    // With a minimum of 10, rows that add up to 4 are scaled to 10, and rows that add up to 12
    // stay. An article that was removed altogether has a sum of 0 and isn't bought.
    ScaleGroup(table, RowsWith(table, {{"Cod_Mag_Initial2", {initialCode}}}),
               [&](double sum) { return minimum > sum ? std::optional(minimum) : std::nullopt; });
}

void AplicaPierderiProfile(TComandaCFU& order, TDataSet& losses) {
    for (losses.First(); !losses.Eof(); losses.Next()) {
        const double metres = TCurrentRow(losses).Real("LungTotalIntrat") / 1000;
        if (metres == 0) // its bars are another colour's
            continue;
        TConsumedArticle article = ArticleOfRow(losses);
        // The metres are those of the bars for all these colours together, so they must be
        // compared with the rows of all of them.
        article.OtherColours = ColoursStockedAs(article, order.FcdsDimDebGen, tacOptiPtConsum);
        for (TDataSet* table : ConsumptionOf(order))
            AjusteazaTotalProfil(*table, article, metres);
    }
}

void AplicaPierderiGeam(TComandaCFU& order, TDataSet& losses) {
    const TCurrentRow loss(losses);
    for (losses.First(); !losses.Eof(); losses.Next()) {
        for (TDataSet* table : ConsumptionOf(order)) {
            AjusteazaTotalGeam(*table, loss.Text("CodSimplu"), loss.Real("SupTotalIntratMP"),
                               loss.Text("ColiOptimizate"), order.FOVEng.RS());
        }
    }
}

namespace {

/// Such as glazing bars that are priced by the field.
bool IsCountedByThePiece(TDataSet& rows, const TConsumedArticle& article) {
    const TRowGroup group = RowsOfArticle(rows, article);
    if (group.empty())
        return false;
    // The unit of the first row stands for the whole group.
    rows.GotoBookmark(group.front());
    return IsPieceUnit(TCurrentRow(rows).Text("UM").toLower());
}

void RotunjesteLaBareIntregi(const TConsumptionTables& tables, TDataSet& list) {
    const TField& adjustment = list.FieldByName("OptiPtConsum");
    const TCurrentRow piece(list);
    TFirstAmounts<TConsumedArticle> bars;
    for (list.First(); !list.Eof(); list.Next()) {
        if (adjustment.AsInteger() == int(tacRotunjesteInSusLaBara)) {
            bars.Add({piece.Text("CodP"), piece.Text("CuloareP"), piece.Text("SufixCodP")},
                     piece.Real("LungBara") / 1000);
        }
    }
    // Filled in only now, because Add would otherwise take the same article for a new key.
    for (auto& [article, bar] : bars)
        article.OtherColours = ColoursStockedAs(article, list, tacRotunjesteInSusLaBara);
    // A quantity in pieces can't be rounded to metres: 3 pieces on bars of 6 m would become 6. The
    // first table decides for both.
    std::erase_if(bars,
                  [&](const auto& bar) { return IsCountedByThePiece(*tables[0], bar.first); });
    RoundToUnits(tables, bars);
}

void AplicaCantitatiMinime(const TConsumptionTables& tables) {
    TDataSet& rows = *tables[0];
    const TField& minimum = rows.FieldByName("MinOrderQty");
    TFirstAmounts<QString> minimums;
    for (rows.First(); !rows.Eof(); rows.Next())
        if (minimum.AsFloat() > 0)
            minimums.Add(TCurrentRow(rows).Text("Cod_Mag_Initial2"), minimum.AsFloat());
    // Scaling moves the cursor of the table that was just read, so the minimums are collected in
    // full before the first is applied.
    for (const auto& [code, quantity] : minimums)
        for (TDataSet* table : tables)
            AjusteazaLaCantitateMinima(*table, code, quantity);
}

void AplicaImpachetare(const TConsumptionTables& tables) {
    TDataSet& rows = *tables[0];
    const TField& isRounded = rows.FieldByName("RotunjesteLaImpachetare");
    const TField& pack = rows.FieldByName("Impachetare");
    TFirstAmounts<TConsumedArticle> packs;
    for (rows.First(); !rows.Eof(); rows.Next())
        if (isRounded.AsBoolean() && pack.AsFloat() > 0)
            packs.Add(ArticleOfRow(rows), pack.AsFloat());
    // These articles have no OtherColours, so each colour is packed by itself: with packs of 50, a
    // sum of 120 becomes 150.
    RoundToUnits(tables, packs);
}

void RotunjesteCeSeCumpara(const TConsumptionTables& tables, TDataSet& cutList) {
    // Packs come last because the other steps may break them. A sum of 7 with a minimum of 10 and
    // packs of 4 goes to 10 and then 12; with packs first it would go to 8 and end at 10, which is
    // no whole number of packs.
    RotunjesteLaBareIntregi(tables, cutList);
    AplicaCantitatiMinime(tables);
    AplicaImpachetare(tables);
}

/// In the order in which the rows were added, which copies of a table share.
void SetInEachRow(TDataSet& table, const char* column,
                  const std::function<QVariant(const TCurrentRow& row, int place)>& value) {
    // With an index on the edited column a row could move during the loop, and be skipped or met
    // twice. Insertion order also makes `place` mean the same row in a table and its copy.
    table.SetIndexFieldNames({});
    const TCurrentRow row(table);
    int place = 0;
    for (table.First(); !table.Eof(); table.Next()) {
        const QVariant next = value(row, place++);
        table.Edit();
        table.FieldByName(column).SetValue(next);
        table.Post();
    }
}

/// What is bought for the calculated quantities of the rows that have something in a column.
class TBoughtForCalculated {
public:
    TBoughtForCalculated(const TConsumptionTables& edited, const char* column, TDataSet& cutList) {
        for (size_t i = 0; i < edited.size(); ++i) {
            CopiazaCDS(FTables[i], *edited[i]);
            // Rows with 0 in the tested column are left out of this trial purchase; the others
            // start again from their calculated quantity. The test is read before Cantitate is
            // overwritten, so that column can itself be the tested one.
            SetInEachRow(FTables[i], "Cantitate", [&](const TCurrentRow& row, int) {
                return row.Real(column) == 0 ? 0 : row.Real("CantitateInit");
            });
        }
        RotunjesteCeSeCumpara({&FTables[0], &FTables[1]}, cutList);
    }

    TRowView RowAt(size_t table, int place) const { return FTables[table].RowAt(place); }

private:
    std::array<TClientDataSet, 2> FTables;
};

} // namespace

void RotunjesteCeSeCumpara(TComandaCFU& order) {
    RotunjesteCeSeCumpara(ConsumptionOf(order), order.FcdsDimDebGen);
}

void CountRoundingAsCalculated(const TConsumptionTables& edited, TDataSet& cutList) {
    // The last calculation bought whole bars for the rows that had a quantity then. They have a
    // loss, also where the user has removed them since, and what he has put back has none. Orders
    // of earlier versions keep the loss of what was removed, so today's quantities are tried, too.
    const TBoughtForCalculated today(edited, "Cantitate", cutList);
    const TBoughtForCalculated lastTime(edited, "ProcentPierdere", cutList);
    for (size_t i = 0; i < edited.size(); ++i) {
        const int quantity = edited[i]->FieldByName("Cantitate").Index();
        const TField& initial = edited[i]->FieldByName("CantitateInit");
        const auto withRounding = [&](const TCurrentRow& row, int place) -> QVariant {
            // Kept without an article, or removed.
            if (initial.IsNull() || row.Real("Cantitate") == 0)
                return initial.Value();
            const double calculated = row.Real("CantitateInit");
            const auto shareOf = [&](const TBoughtForCalculated& bought) {
                const double share = bought.RowAt(i, place).AsFloat(quantity);
                // A row that had no part in this trial falls back on its calculated quantity. A 0
                // would widen the range down to nothing, and each reduction by the user would pass
                // for rounding.
                return share == 0 ? calculated : share;
            };
            const auto [least, most] = std::minmax({calculated, shareOf(today), shareOf(lastTime)});
            // If 10 was calculated and 12 bought, a quantity of 12 makes the calculated one 12,
            // and no edit remains. A quantity of 15 also gives 12, so 3 remain as the user's; one
            // of 8 gives 10, so 2 remain as taken away.
            return std::clamp(row.Real("Cantitate"), least, most);
        };
        SetInEachRow(*edited[i], "CantitateInit", withRounding);
    }
}

void CalculeazaPretPerCategorie(TComandaCFU& order) {
    for (TObjComanda* item : order.ToateFerestreleSiPanourile())
        item->FcdsPretPerCat.EmptyDataSet();

    TDataSet& rows = order.FConsumElement;
    const TField &position = rows.FieldByName("PozitieFerUsa"),
                 &category = rows.FieldByName("Categorie"), &currency = rows.FieldByName("Valuta"),
                 &price = rows.FieldByName("PretCuTaxe"), &quantity = rows.FieldByName("Cantitate");
    // The currency is part of the key, so amounts in different currencies are never added up. Rows
    // of 2 at 10 and 4 at 5 in one currency and category make 40.
    std::map<std::tuple<int, QString, QString>, double> costs;
    for (rows.First(); !rows.Eof(); rows.Next()) {
        costs[{position.AsInteger(), category.AsString(), currency.AsString()}] +=
            price.AsFloat() * quantity.AsFloat();
    }
    for (const auto& [key, cost] : costs) {
        // Rows may stand at a position that belongs to no item, and their cost is then left out.
        TObjComanda* item = order.ObjComandaDupaOricePozitie(std::get<0>(key));
        if (!item)
            continue;
        TDataSet& prices = item->FcdsPretPerCat;
        prices.Append();
        prices.FieldByName("Categorie").SetValue(std::get<1>(key));
        prices.FieldByName("Valuta").SetValue(std::get<2>(key));
        prices.FieldByName("PretCuTaxe").SetValue(cost);
        prices.Post();
    }
}
