/*
 * Lists the articles needed for mounting, taken from the consumption of one order or of several.
 * The consumption is summed first, then its rows that come from mounting articles are copied into
 * two listing tables. The first table gets either these sums or the selected order's own rows item
 * by item, the second gets the sums in both cases. The summed consumption is a shared working
 * table that is emptied once both have been filled.
 */
#include "engine/core/engine_base.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/names/display_names.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/reports/tables/rows.h"
#include "engine/reports/tables/table_builder.h"
#include "foundation/translation/messages.h"

namespace {

/// Calls `visit` with a cursor of its own on each row that comes from the installation's articles.
void ForEachMountingArticle(TClientDataSet& consumption,
                            const std::function<void(const TDataSet&)>& visit) {
    TClientDataSet row;
    // The clone reads the same rows but has its own position and index, so the caller's cursor
    // stays where it was.
    row.CloneCursor(consumption, true);
    // Sorting by position first keeps the rows of an item together, which
    // ListMountingArticlesByItem relies on.
    row.SetIndexFieldNames("Pozitie;OrdineCat;Cod_Mag");
    const TField& isForMounting = row.FieldByName("Origine_cdsArticoleMontaj");
    for (row.First(); !row.Eof(); row.Next()) {
        if (isForMounting.AsBoolean())
            visit(row);
    }
}

/// Leaves the new row open.
void AppendMountingArticle(TDataSet& table, const TDataSet& source, const TOVEngineBase& engine,
                           const QString& orderFile) {
    table.Append();
    CopyCells(table, source,
              "Pozitie Produs Categorie DenCategorie CodSimplu Cod_Mag Culoare CodCuloare Denumire "
              "CantitateStr Cantitate Marca Valuta FisaMontaj MaterialeMontaj Gramaj "
              "ProcentPierdere");
    // The price is left out while the database is locked.
    if (!engine.BazaDeDateBlocata())
        CopyCells(table, source, "PretCuTaxe");
    // "Imagine" starts as "-1", meaning no drawing. The row is still open, so the listing by item
    // can replace this before it posts.
    SetCells(table, {{"FisierComanda", orderFile},
                     {"OrdineCategorie", 0},
                     {"UM", engine.RS().TraduceUM_DinRO(TCurrentRow(source).Text("UM"))},
                     {"Imagine", "-1"},
                     {"ListaAccScriptIndex", -1},
                     {"LivrarePeFer", MarkOf(source.FieldByName("LivrarePeFer").AsBoolean())}});
}

// Remembers the item and its drawing from row to row and looks them up again only when the
// position changes. Rows at positions 1, 1 and 2 therefore add two drawings, not three.
void ListMountingArticlesByItem(TDataSet& table, TComandaCFU& order, const QString& orderFile) {
    // Empty at first, so the first row counts as a change whatever its position is.
    std::optional<int> position;
    TObjComanda* item = nullptr;
    int drawing = -1;
    ForEachMountingArticle(order.FConsum, [&](const TDataSet& source) {
        if (const int next = TCurrentRow(source).Whole("Pozitie"); position != next) {
            position = next;
            item = order.ObiectDupaPozitie(next);
            drawing = item ? AddDrawnObject(*item) : -1;
        }
        // The order's own accessories have a position without an item and follow their own switch.
        // At other positions a row needs an item that is not excluded from listing.
        if (position == TComandaCFU::PozitieAccesorii ? order.FAccesorii->ExcluseToateLaListare()
                                                      : !item || item->ExclusLaListare())
            return;

        AppendMountingArticle(table, source, order.FOVEng, orderFile);
        if (item)
            SetCells(table, {{"CodObiect", item->FCodObj},
                             {"Amplasare", item->FAmplasare},
                             {"Imagine", QString::number(drawing)}});
        if (item && order.FswSeFolosesteCodifElemente)
            SetCells(table, {{"Produs", ProdusText(*item)}});
        table.Post();
    });
}

} // namespace

QString TCreareTableleListare::CreazaTabelListareConsumMontaj(TComandaCFU* selected,
                                                              const TOrders& orders, bool insumat) {
    // Leaves before the tables are emptied, so they keep their rows when there is nothing to list.
    if (insumat ? orders.empty() : !selected)
        return {};
    const QString currency =
        SumConsumption(insumat ? orders : TOrders{selected}, Consum_InsumeazaStrictDupaCod);
    // Sums over several orders belong to no single file, so the name is filled in only for one
    // order.
    const QString orderFile = orders.size() == 1 ? DoarFisierComanda(*orders[0]) : QString();

    TDateList& tables = FOVEng.DateList();
    const auto listSums = [&](TDataSet& table) {
        ForEachMountingArticle(tables.cdsConsum, [&](const TDataSet& source) {
            AppendMountingArticle(table, source, FOVEng, orderFile);
            table.Post();
        });
    };
    tables.cdsListareConsum.EmptyDataSet();
    tables.cdsListConsInsumat.EmptyDataSet();
    if (insumat)
        listSums(tables.cdsListareConsum);
    else
        ListMountingArticlesByItem(tables.cdsListareConsum, *selected, orderFile);
    listSums(tables.cdsListConsInsumat);
    // Only now, because both calls of listSums read from it.
    tables.cdsConsum.EmptyDataSet();
    return currency;
}
