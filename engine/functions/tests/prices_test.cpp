/*
 * Checks the way from a listed price to the one charged: rebate and taxes, the price of a profile
 * by its colours, conversion between currencies, and the set of markups. The first and third steps
 * are plain arithmetic on small tables. The others run on the sample series, changing its rows
 * first and then reading both the result and the reports left in Messages, the warnings or the
 * log.
 */
#include "engine/core/settings/settings.h"
#include "engine/functions/prices/currencies.h"
#include "engine/functions/prices/markups.h"
#include "engine/functions/prices/taxes.h"
#include "engine/functions/tests/sample_series.h"

namespace {
using Prices = TSampleSeriesTest;
} // namespace

TEST(Taxes, OptionalColumnsCountWhereTheyExist) {
    const QString required = "#Pret #ProcentRabat #ProcentVama #ProcentAlteTaxe";
    // 100 less 10 percent is 90, and with 5 and then 2 percent on top it is 96.39. The optional
    // tax of 10 percent makes that 106.029, and the fixed 1.5 is added last, untaxed.
    EXPECT_DOUBLE_EQ(PretCuTaxe(*SmallTable(required, {{100, 10, 5, 2}})), 96.39);
    EXPECT_DOUBLE_EQ(PretCuTaxe(*SmallTable(required + " #ProcentAlteTaxe3 #AdaosFix",
                                            {{100, 10, 5, 2, 10, 1.5}})),
                     107.529);
    EXPECT_THROW(PretCuTaxe(*SmallTable("#Pret", {{100}})), EDatabaseError);
}

TEST_F(Prices, OfAProfileByItsColours) {
    Engine.ChangeRows("B70ProfilePreturi.cds", "Pret=7.14", {{"PretCulAplDiferite", 8}});
    const auto price = [&](const TCheiePretProfil& key) {
        return PretCuTaxeProfile(Engine, *Tables().cdsProfilePreturi, key,
                                 {&Messages, "F1", "Toc"});
    };
    EXPECT_DOUBLE_EQ(price({"B70.101"}).Pret, 4.2 * 0.9);
    EXPECT_DOUBLE_EQ(price({"B70.101", "Alb", "", "Folie", "", true}).Pret, 5.88 * 0.9);
    // The flag is also true in the case above, but there one face alone has foil. With foil on
    // both, the 8 set at the start replaces the row's 7.14.
    EXPECT_DOUBLE_EQ(price({"B70.101", "Alb", "Folie", "Folie", "", true}).Pret, 8 * 0.9);
    EXPECT_EQ(price({"B70.101", "Color"}).Valuta, "EUR");
    EXPECT_FALSE(Messages.HasChildren());
    EXPECT_EQ(price({"B70.101", "Color", "Folie"}), (TPretInValuta{0, "!!!"}));
    EXPECT_EQ(Messages.Count(), 1);
}

TEST(Currencies, ConvertUnlessOneIsUnknownOrWorthless) {
    const auto rates = SmallTable("Denumire #Valoare", {{"RON", 1}, {"EUR", 4.9}, {"NIL", 0}});
    const auto converted = [&](const char* from, const char* to) {
        double amount = 10;
        // A failed conversion comes back negated, so -10 proves both the refusal and that the
        // amount was left as it was.
        return ConversieValuta(*rates, from, amount, to) ? amount : -amount;
    };
    EXPECT_DOUBLE_EQ(converted("EUR", "RON"), 49);
    // Equal names need no rate, so even an unknown currency converts to itself.
    EXPECT_EQ(converted("XXX", "XXX"), 10);
    EXPECT_EQ(converted("eur", "RON"), -10);
    EXPECT_EQ(converted("EUR", "NIL"), -10);
}

TEST_F(Prices, ATableIsBroughtIntoTheMainCurrencyWhenTheBaseIsUnknown) {
    // C has no real currency and is left alone. D is warned about for its zero price, but E is
    // not, since its quantity is 0. G and H both have a negative quantity, and the category
    // Glass_Opti spares H the warning.
    const auto rows =
        SmallTable("Cod_Mag Denumire Valuta #PretCuTaxe #PretFaraFormarePret #Cantitate Categorie",
                   {{"A", "a", "RON", 50, 25, 1},
                    {"B", "b", "USD", 10, {}, 1},
                    {"C", "c", "0", 0, {}, 1},
                    {"D", "d", "USD", 0, {}, 1},
                    {"E", "e", "USD", 0, {}, 0},
                    {"F", "f", "XXX", 3, {}, 1},
                    {"G", "g", "EUR", 2, {}, -1, "Glass"},
                    {"H", "h", "EUR", 2, {}, -1, "Glass_Opti"}});
    // Valuta is both the sort key and the field being rewritten, so stepping to the next row after
    // a conversion could miss rows or meet them twice.
    rows->SetIndexFieldNames("Valuta"); // rows move as they are converted
    TDataSet& rates = *Tables().cdsValutaEx;
    rates.Last();
    TStringTreeNode warnings("");
    TransformaInValutaPrincipala(Engine, *rows, rates, "Gone", {&Messages, &warnings});
    rows->SetIndexFieldNames({});
    EXPECT_EQ(ColumnOf(*rows, "Valuta"), "EUR|EUR|0|EUR|EUR|XXX|EUR|EUR");
    EXPECT_EQ(ColumnOf(*rows, "PretCuTaxe"), "10|9|0|0|0|3|2|2");
    EXPECT_EQ(ColumnOf(*rows, "PretFaraFormarePret"), "5|||||||");
    // One message and two warnings make 12. It is an assertion because the children are read by
    // position next.
    ASSERT_EQ(Messages.Count() * 10 + warnings.Count(), 12);
    EXPECT_EQ(Messages.Child(0)->Text(), "F f: Nu Există XXX în tabelul de valută!");
    QStringList warned{warnings.Child(0)->Text(), warnings.Child(1)->Text()};
    warned.sort(); // rows moved
    EXPECT_TRUE(warned[0].startsWith("D, d are prețul 0"));
    EXPECT_TRUE(warned[1].startsWith("G, g lowers the price"));
}

TEST_F(Prices, TheOnlySetOfMarkupsInTheZoneIsTakenOver) {
    Engine.ChangeRows("Serii.cds", "DenumireSet='Dealer'", {{"ZoneOf", "B"}, {"Adausuri", "d"}});
    Engine.ChangeRows("Serii.cds", "DenumireSet='Retail'", {{"Adausuri", "r"}});
    QString set = "Dealer";
    EXPECT_EQ(CautaAdausPentruPreluareOrig(Engine, set, SamplePvcSeries), "d");
    Engine.SetariOV().SetZoneOfertare("A");
    EXPECT_EQ(CautaAdaus(Engine, set, SamplePvcSeries), "");
    // The apostrophes must remain part of the series name; read as filter syntax, the condition
    // would hold for every row.
    EXPECT_EQ(CautaAdaus(Engine, "Retail", "x' OR 'a'='a"), "");
    EXPECT_EQ(Engine.Log().size(), 2);
    EXPECT_EQ(CautaAdausPentruPreluareOrig(Engine, set, SamplePvcSeries), "r");
    // The name is passed by reference and now holds the set that was taken instead of Dealer.
    EXPECT_EQ(set, "Retail");
}
