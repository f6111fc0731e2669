#include "engine/calc/consumption/object_markups.h"
#include "engine/calc/consumption/tests/pricing.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/sizes/pieces.h"
#include "engine/design/totals/item_prices.h"

namespace {

class Markups : public TPricing {
protected:
    /// What its text makes of profiles that cost 200.
    double PriceOfItem(TObjComanda& item) {
        TClientDataSet& costs = item.FcdsPretPerCat;
        costs.EmptyDataSet();
        costs.Append();
        costs.FieldByName("Categorie").SetValue("Profiles");
        costs.FieldByName("PretCuTaxe").SetValue(200);
        costs.Post();
        TCalculareAdausuriObj(Engine).Calculeaza(item);
        return PretTamplarie(item);
    }

    void AddGlobalValue(const QString& code, const QString& name, double value) {
        TDataSet& values = Order->FValoriGlobale;
        values.Append();
        values.FieldByName("Cod").SetValue(code);
        values.FieldByName("Denumire").SetValue(name);
        values.FieldByName("Valoare").SetValue(value);
        values.Post();
    }
};

} // namespace

TEST_F(Markups, TheOffersMarkupRaisesTheCosts) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "fixed");
    Order->SetAdausuri("PretTamplarie = Profiles");
    Order->SetAdausSuplimentar(10);
    EXPECT_EQ(PriceOfItem(window), 220);
    Order->SetAdausSuplimentar(-10);
    EXPECT_EQ(PriceOfItem(window), 200);
    Settings.PermiteAdausNegativ = true;
    EXPECT_EQ(PriceOfItem(window), 180);
    Settings.AdausulNuSeAplica = true;
    EXPECT_EQ(PriceOfItem(window), 200);
}

TEST_F(Markups, AWindowOfAnotherSeriesFollowsItsPanel) {
    auto& panel = static_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    TFereastraUsa& window = *panel.FereastraUsa(0);
    Order->SetAdausuri("PretTamplarie = 1");
    panel.SetAdausuri("PretTamplarie = 2");
    EXPECT_EQ(PriceOfItem(window), 1);
    window.FSerieProfile = SampleAluminiumSeries;
    EXPECT_EQ(PriceOfItem(window), 2);
    window.SetAdausuri("PretTamplarie = 3");
    EXPECT_EQ(PriceOfItem(window), 3);
}

TEST_F(Markups, NamesAndValuesArriveIntact) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "mullion-and-sash");
    Settings.ConsumSiOferta_sedtPrecizieAdausuri = 8;
    Settings.FormarePret_cbxVarDimMax = Settings.FormarePret_cbxVarNrBuc = true;
    const QString name = R"(3" rod; a = b)";
    AddGlobalValue("Tiny", name, 0.00000125);
    AddGlobalValue("Huge", "", 2e15);
    AddGlobalValue("1st", "no name for a formula", 1);
    Order->SetAdausuri("PretTamplarie = Tiny * Huge + DimMax * NrBuc");
    EXPECT_EQ(PriceOfItem(window), 2.5e9 + 1500 * 2);
    EXPECT_EQ(std::ranges::count(window.FVariabileAdausuri, name, &TVariabila::DenLung), 1);
}

TEST_F(Markups, AnItemWhoseTextFailsHasNoPriceAndStaysDue) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "fixed");
    Order->SetAdausuri("PretTamplarie = Profiles / OV_Rabat");
    EXPECT_SAYS(Calculate(), "Eroare în formarea prețului:  Expresie eronată");
    EXPECT_TRUE(window.FVariabileAdausuri.empty());
    EXPECT_TRUE(window.swReConsum());

    SetNrBucati(window, 0);
    Calculate();
    EXPECT_FALSE(swReConsumNecesarInConsum(*Order)) << "each saving would price it all anew";
}

TEST_F(Markups, TheCataloguesTextsMayBeTakenAgain) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "fixed");
    Calculate();
    const double retail = PretTamplarie(window);
    window.SetAdausuri("PretTamplarie = 3");
    Order->FDenSetAdausuri = "Dealer";
    Settings.ConsumSiOferta_cbxPreiaAdausuriOrigLaReConsum = true;
    Calculate();
    EXPECT_NEAR(PretTamplarie(window), retail / 1.35 * 1.15, 0.002);

    // A series that has only another set takes that one, and leaves the order its own.
    Change("Serii.cds", "DenumireSet = 'Dealer' AND Serie = 'Vultur 65'", {{"Serie", "Gone"}});
    TFereastraUsa& other = AddGalleryWindow(*Order, "fixed");
    other.FSerieProfile = SampleAluminiumSeries;
    for (int time = 0; time < 2; ++time) {
        Order->SeteazaSwReconsumLaToateElementele();
        Calculate();
        EXPECT_EQ(Order->FDenSetAdausuri, "Dealer");
        EXPECT_NEAR(PretTamplarie(window), retail / 1.35 * 1.15, 0.002);
        EXPECT_TRUE(other.FAdausuri.contains("1.35"));
    }
}
