#include "engine/calc/consumption/tests/pricing.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/totals/item_areas.h"
#include "engine/design/totals/item_prices.h"
#include "engine/model/tests/outlines.h"

namespace {

using TTotals = std::map<QString, double>;

/// The quantities by article; with `byPosition`, those of each position apart.
TTotals TotalsOf(TDataSet& rows, bool byPosition) {
    TTotals totals;
    const TCurrentRow row(rows);
    for (rows.First(); !rows.Eof(); rows.Next()) {
        totals[(byPosition ? row.Text("Pozitie") : "") + "/" + row.Text("Categorie") + "/" +
               row.Text("Cod_Mag")] += row.Real("Cantitate");
    }
    return totals;
}

void ExpectSameTotals(const TTotals& found, const TTotals& expected, double tolerance = 1e-8) {
    EXPECT_EQ(found.size(), expected.size());
    for (const auto& [key, total] : expected)
        EXPECT_NEAR(found.contains(key) ? found.at(key) : -1, total, tolerance) << qPrintable(key);
}

TTotals PricesOf(const TComandaCFU& order) {
    TTotals prices;
    for (const TObjComanda* item : order.Obiecte())
        prices[item->FAmplasare] = PretFaraTVA(*item);
    return prices;
}

struct TLook {
    const char* Name;
    TOrderDefaults Defaults;
};

void PrintTo(const TLook& look, std::ostream* out) {
    *out << look.Name;
}

class Gallery : public TPricing, public testing::WithParamInterface<TLook> {
protected:
    Gallery() { Settings.Write_ExToateCulAplDinOptiPtConsum(SamplePvcSeries, true); }

    std::unique_ptr<TComandaCFU> OrderOf(const QStringList& names) {
        auto order = NewOrder(Engine, GetParam().Defaults);
        order->SetTipMontaj("Replacement");
        for (const QString& name : names)
            AddGalleryItem(*order, name);
        return order;
    }
};

} // namespace

TEST_P(Gallery, EveryItemGetsItsMaterialsAndAPrice) {
    Order = OrderOf(GalleryNames());
    AddWindow(*Order, {.Width = 1000, .Height = 1000, .Outline = LOutline()});
    EXPECT_EQ(Calculate(), "");
    EXPECT_FALSE(swReConsumNecesarInConsum(*Order));
    for (const TObjComanda* item : Order->Obiecte()) {
        SCOPED_TRACE(qPrintable(item->FAmplasare));
        const double perSquareMetre = PretTamplarie(*item) / SuprafataTamplarieMPBrutTotal(*item);
        EXPECT_GT(perSquareMetre, 70);
        EXPECT_LT(perSquareMetre, 600);
        EXPECT_GT(PretMontaj(*item), 10);
    }
    ExpectSameTotals(TotalsOf(Order->FConsumElement, true), TotalsOf(Order->FConsum, true));

    // What is paid for, less its loss, is what the saw cuts, which is rounded to its hundredths.
    // Shells are paid for as their bar's list says: by its length, without the tips of slanted
    // cuts.
    TTotals consumed, cut;
    TDataSet& rows = Order->FConsum;
    TDataSet& pieces = Order->FcdsDimDebGen;
    const TCurrentRow row(rows), piece(pieces);
    for (rows.First(); !rows.Eof(); rows.Next()) {
        if (row.Text("Categorie") == "Profiles") {
            consumed[row.Text("Pozitie") + "/" + row.Text("CodSimplu")] +=
                row.Real("Cantitate") / (1 + row.Real("ProcentPierdere") / 100);
        }
    }
    for (pieces.First(); !pieces.Eof(); pieces.Next()) {
        if (piece.Whole("Ordine") < 10) {
            cut[piece.Text("PozObiect") + "/" + piece.Text("CodP")] +=
                piece.Real(piece.Text("RO_TipProfil") == "ProfilPlacare" ? "LungP" : "LungPTotal") *
                piece.Real("NrBucati") / 1000;
        }
    }
    ExpectSameTotals(consumed, cut, 1e-4);
}

TEST_P(Gallery, CostsTheSameAgainAndInAnotherOrder) {
    QStringList names = GalleryNames();
    Order = OrderOf(names);
    Calculate();
    const TTotals quantities = TotalsOf(Order->FConsum, false), prices = PricesOf(*Order);

    CalculateAgain();
    ExpectSameTotals(TotalsOf(Order->FConsum, false), quantities);
    ExpectSameTotals(PricesOf(*Order), prices);

    std::ranges::reverse(names);
    Order = OrderOf(names);
    Calculate();
    ExpectSameTotals(TotalsOf(Order->FConsum, false), quantities);
    ExpectSameTotals(PricesOf(*Order), prices);
}

INSTANTIATE_TEST_SUITE_P(
    Looks, Gallery,
    testing::Values(
        TLook{"White", {}},
        TLook{"FoiledTriple", {.SubSeries = "Thermo", .Colour = {"White", "", "Anthracite", ""}}},
        TLook{"Aluminium", {.Series = SampleAluminiumSeries, .Glass = "33.1-14-4 Safety"}}),
    testing::PrintToStringParamName());
