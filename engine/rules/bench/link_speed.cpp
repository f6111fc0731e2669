// What an article of a link list costs, in a small catalogue and in a large one. The aim is 20 µs
// in both.

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/tables/working_tables.h"
#include "engine/rules/links/link_rules.h"
#include "engine/rules/script-library/script_functions.h"
#include "engine/testing/model_engine.h"
#include "engine/testing/sample_installation.h"
#include "foundation/catalogue/price_table.h"

#include <QCoreApplication>
#include <QElapsedTimer>

#include <cstdio>

namespace {

constexpr int ArticlesOfAList = 50;
constexpr int Windows = 200;

void AddArticles(TModelEngine& engine, int count) {
    QString codes = "| Cod_Mag |\n";
    for (int i = 0; i < count; ++i)
        codes += QString("| A%1 |\n").arg(i);
    engine.AddRows("B70Profile.cds", "UM: buc\nGramaj: 5\nCategorieConsum: Parts\n" + codes);
    engine.AddRows("B70ProfilePreturi.cds", "Pret: 1\nValuta: EUR\n" + codes);
}

/// Microseconds for an article, when each comes so many times in a window.
double TimeOfArticle(TModelEngine& engine, int catalogueSize, int repeats) {
    TBazaDateCDS& tables = engine.TabConsDeb();
    tables.SeteazaSerie(SamplePvcSeries);
    TClientDataSet rows, elements, sums;
    CreazaTabelConsum(rows);
    rows.SetIndexFieldNames("OrdineCat;Cod_Mag");
    CreazaTabelConsumElement(elements);
    elements.SetIndexFieldNames("SubPozitie2;OrdineCat;Cod_Mag");
    InitTabelPretCuTaxe(sums);
    TLegaturi links(engine);
    links.cdsCnsPart = &rows;
    links.cdsCnsElmPart = &elements;
    links.cdsPretPerCatPart = &sums;

    QString list;
    for (int i = 0; i < ArticlesOfAList; ++i)
        list += QString("BucPerArt(A%1, 2)\n").arg(i * (catalogueSize / ArticlesOfAList));
    const TProfileLinks bar{
        .Table = tables.cdsProfile, .TablePreturi = tables.cdsProfilePreturi, .NrBuc = 1};
    links.PrelucreazaLegaturiProfile(list, {}, bar); // the tables make their indexes

    QElapsedTimer timer;
    timer.start();
    for (int window = 0; window < Windows; ++window) {
        rows.EmptyDataSet();
        elements.EmptyDataSet();
        for (int i = 0; i < repeats; ++i)
            links.PrelucreazaLegaturiProfile(list, {}, bar);
    }
    return double(timer.nsecsElapsed()) / 1000 / (Windows * repeats * ArticlesOfAList);
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    for (const int size : {100, 20'000}) {
        TModelEngine engine;
        TFunctions functions(engine);
        engine.ScriptFunctions.Set(&functions);
        AddArticles(engine, size);
        std::printf("%6d articles: %5.1f µs for a new row, %5.1f µs where each comes 8 times\n",
                    size, TimeOfArticle(engine, size, 1), TimeOfArticle(engine, size, 8));
    }
}
