/*
 * Reads one set's rows from the series' hardware table, splits them into size ranges and articles,
 * and sorts the articles. The constructor copies some columns and keeps a bookmark to reach the
 * others. Row and Article move the object's two cursors, so what either of them returned before
 * shows other data after its next call.
 */
#include "engine/design/hardware-choice/catalogue_set.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/vocabulary/hardware_types.h"
#include "engine/vocabulary/opening_codes.h"

namespace {

/// The table keeps this order, so that a set is found among thousands without a search.
TClientDataSet* InOrderOfSets(TClientDataSet& table) {
    const QString order = "Deschidere;FU;Marca;SetF";
    if (table.IndexFieldNames() != order)
        table.SetIndexFieldNames(order);
    return &table;
}

TCatalogueSetRow CurrentCatalogueRow(const TDataSet& table) {
    const TCurrentRow row(table);
    return {.Bookmark = table.Bookmark(),
            .Cod = row.Text("Cod_Mag"),
            .Latura = row.Text("Latura"),
            .Functii = row.Text("Functii"),
            .Culoare = row.Text("Culoare"),
            .MinX = row.Whole("MinX"),
            .MaxX = row.Whole("MaxX"),
            .MinY = row.Whole("MinY"),
            .MaxY = row.Whole("MaxY"),
            .GreutateMax = row.Real("GreutateMax"),
            .CanatInactiv = row.IsMarked("CanatInactiv")};
}

} // namespace

TCatalogueSet::TCatalogueSet(TBazaDateCDS& series, TBazaDateCDS& consumption, const TFeronerie& key)
    : FRows(InOrderOfSets(*series.cdsFeronerie)), FArticles(consumption.cdsArticoleFeronerie) {
    const QString eitherHand = DeschidereStDrX_RO(key[0]);
    // The converted code ends in X where it stands for both hands, so the hand has to come from
    // the last letter of the original code.
    if (eitherHand.endsWith('X'))
        StDr = key[0].right(1);
    if (!FRows.Active())
        return;
    const QVariantList wanted{eitherHand, key[1], key[2], key[3]};
    // A range works on the index fields, so the order must be set first. Equal bounds leave just
    // the rows of this one set.
    FRows.SetIndexFieldNames(series.cdsFeronerie->IndexFieldNames());
    FRows.SetRange(wanted, wanted);
    // Rows marked for the other hand are dropped here; the code "XY" tells a size range from an
    // article.
    ForEachSetRow(&FRows, [&](const TCurrentRow& row) {
        if (!row.IsMarked("StDr") || row.Text("StDr") == StDr)
            (row.Text("Cod_Mag") == "XY" ? Ranges : Articles).push_back(CurrentCatalogueRow(FRows));
    });
    NumeroteazaArticoleSet();
}

void TCatalogueSet::NumeroteazaArticoleSet() {
    using TRank = std::tuple<int, double, bool, int>;
    std::vector<std::pair<TRank, TCatalogueSetRow>> ranked;
    for (TCatalogueSetRow& row : Articles) {
        const TDataSet* article = Article(row.Cod);
        const QString type = article ? TCurrentRow(*article).Text("TipArticol") : QString();
        const int kind = TipArticol_RO_CremonSauBroasca(type) ? 1
                         : TipArticol_RO_MecanismStulp(type)  ? 2
                                                              : 3;
        const TCurrentRow columns(Row(row));
        const TRank rank{kind, row.GreutateMax, !columns.IsMarked("VerifDiagGreutate"),
                         columns.Whole("OrdineDesenare")};
        ranked.emplace_back(rank, std::move(row));
    }
    // Compares the ranks alone, and rows of equal rank keep the table's order. Among
    // espagnolettes, a class of 80 kg comes before one of 130 kg, and 0 comes before both.
    std::ranges::stable_sort(ranked, {}, &decltype(ranked)::value_type::first);
    for (size_t i = 0; i < ranked.size(); ++i)
        Articles[i] = std::move(ranked[i].second);
}

const TDataSet& TCatalogueSet::Row(const TCatalogueSetRow& row) {
    FRows.GotoBookmark(row.Bookmark);
    return FRows;
}

const TDataSet* TCatalogueSet::Article(const QString& code) {
    return FArticles.Find("Cod_Mag", {code}) ? &FArticles : nullptr;
}

QString OwnOrArticles(const TDataSet& row, const TDataSet& article, const QString& column) {
    return TCurrentRow(TCurrentRow(row).IsMarked(column) ? row : article).Text(column);
}
