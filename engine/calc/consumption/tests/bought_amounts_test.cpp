/*
 * Checks how calculated quantities are brought to the amounts that are bought: whole bars, whole
 * units, minimum quantities and sheets of glass. The first group fills small consumption tables by
 * hand, runs the functions on them and reads sums back by position or code. The second needs no
 * table, and checks the loss of a bar plan and the reading of sheet sizes.
 */
#include "engine/calc/consumption/order/bought_amounts.h"
#include "engine/calc/consumption/order/optimising.h"
#include "engine/calc/consumption/tests/pricing.h"
#include "engine/core/tables/working_tables.h"
#include "engine/plans/bar_plan.h"
#include "foundation/translation/messages.h"

namespace {

void AppendRow(TDataSet& table, const QVariantMap& values) {
    table.Append();
    for (const auto& [column, value] : values.asKeyValueRange())
        table.FieldByName(column).SetValue(value);
    table.Post();
}

/// Rows of one article, at the positions 1, 2, …
struct TRowsOfArticle : TClientDataSet {
    TRowsOfArticle(const QString& code, const QList<double>& quantities, double loss = 0) {
        CreazaTabelConsum(*this);
        for (const double quantity : quantities) {
            // The count is read before the row is added, so positions start at 1.
            AppendRow(*this, {{"Pozitie", RecordCount() + 1},
                              {"CodSimplu", code},
                              {"Cod_Mag", code},
                              {"Cod_Mag_Initial2", code},
                              {"Cantitate", quantity},
                              {"ProcentPierdere", loss}});
        }
    }
    double At(int position, const QString& column = "Cantitate") {
        return SumOf(*this, QString("Pozitie = %1").arg(position), column);
    }
    // The code goes into the filter as it is, so rows of a code with an apostrophe are read by
    // position.
    double Of(const QString& code) { return SumOf(*this, "Cod_Mag = '" + code + "'"); }
};

} // namespace

// The rows make 12.2, as the P_Loss row of 9 isn't counted. A total of 12.7 is too far off and
// changes nothing; 12 is near, and the 0.2 comes off the larger row. The apostrophe shows that
// such codes are found too.
TEST(BoughtAmounts, TheLargestRowTakesASmallDifferenceToTheBars) {
    TRowsOfArticle rows("D'A", {4, 8.2});
    AppendRow(rows,
              {{"Pozitie", 3}, {"CodSimplu", "D'A"}, {"Categorie", "P_Loss"}, {"Cantitate", 9}});
    AjusteazaTotalProfil(rows, {"D'A"}, 12.7);
    EXPECT_DOUBLE_EQ(rows.At(2), 8.2);
    AjusteazaTotalProfil(rows, {"D'A"}, 12);
    EXPECT_NEAR(rows.At(2), 8, 1e-12);
    EXPECT_NEAR(rows.At(2, "CantitateInit"), 8, 1e-12);
    EXPECT_EQ(rows.At(1) + rows.At(3), 13);
}

// The bars make 6, and the missing 0.25 goes to the highest IDUnicProfil, which is neither the
// first row nor the last.
TEST(BoughtAmounts, OfEqualRowsTheLaterBarTakesIt) {
    TClientDataSet rows;
    CreazaTabelConsumElement(rows);
    for (const int id : {5, 9, 7})
        AppendRow(rows, {{"CodSimplu", "P"}, {"IDUnicProfil", id}, {"Cantitate", 2}});
    AjusteazaTotalProfil(rows, {"P"}, 6.25);
    EXPECT_DOUBLE_EQ(SumOf(rows, "IDUnicProfil = 9"), 2.25);
}

TEST(BoughtAmounts, RoundsUpToWholeUnitsAndCountsTheRestAsLoss) {
    TRowsOfArticle rows("P", {4.5, 10}, 45); // 10 m without the loss
    RotunjesteLaUnitate(rows, {"P"}, 6);
    // The 14.5 become three units of 6, and each row grows in proportion, this one to about 5.59.
    // Against 10 m without loss, 18 m are a loss of 80%.
    EXPECT_DOUBLE_EQ(rows.At(1), 4.5 * 18 / 14.5);
    EXPECT_DOUBLE_EQ(rows.Of("P"), 18);
    EXPECT_NEAR(rows.At(1, "ProcentPierdere"), 80, 1e-9);

    // None of these calls changes the 18: it is already a multiple of 6, a unit of 0 rounds
    // nothing, and a minimum of 17 is exceeded.
    RotunjesteLaUnitate(rows, {"P"}, 6);
    RotunjesteLaUnitate(rows, {"P"}, 0);
    RotunjesteLaUnitate(rows, {"P", "Oak"}, 25);
    AjusteazaLaCantitateMinima(rows, "P", 17);
    EXPECT_DOUBLE_EQ(rows.Of("P"), 18);
    AjusteazaLaCantitateMinima(rows, "P", 30);
    EXPECT_DOUBLE_EQ(rows.Of("P"), 30);
    // Raising the total to 30 counts as loss as well: 30 against 10 is 200%.
    EXPECT_NEAR(rows.At(2, "ProcentPierdere"), 200, 1e-9);
}

// The shares are 2 and 4. What rounding of the fractions leaves over mustn't land on the row of 0.
TEST(BoughtAmounts, GivesNothingToARowThatWasRemoved) {
    TRowsOfArticle rows("P", {0.1, 0.2, 0}); // shares of 6 that don't quite add up
    RotunjesteLaUnitate(rows, {"P"}, 6);
    EXPECT_EQ(rows.At(3), 0);
    EXPECT_DOUBLE_EQ(rows.Of("P"), 6);
}

// A total of 0 gives no proportion to share by, so quantities and losses stay as they were.
TEST(BoughtAmounts, LeavesRowsThatAddUpToNothing) {
    TRowsOfArticle rows("P", {2, -2});
    RotunjesteLaUnitate(rows, {"P"}, 6);
    AjusteazaLaCantitateMinima(rows, "P", 6);
    EXPECT_EQ(rows.At(1), 2);
    EXPECT_EQ(rows.At(1, "ProcentPierdere"), 0);
}

// The 3.9 are first brought to 4, and the 0.1 goes to the larger row. The sheets' amounts then
// move to their codes; with 2 of A and 0.5 of B, 1.5 stay under G.
TEST(BoughtAmounts, GlassGoesUnderTheCodesOfItsSheets) {
    const struct {
        const char* Sheets;
        double Glass, A, B;
    } cases[] = {
        {"", 4, 0, 0}, {"A=4;", 0, 4, 0}, {"A=3;B=1;", 0, 3, 1}, {"A=2;B=0.5;", 1.5, 2, 0.5}};
    const TOVTrsStringsV2 rs;
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.Sheets);
        TRowsOfArticle rows("G", {1, 2.9});
        AjusteazaTotalGeam(rows, "G", 4, expected.Sheets, rs);
        EXPECT_NEAR(rows.Of("G"), expected.Glass, 1e-9);
        EXPECT_NEAR(rows.Of("A"), expected.A, 1e-9);
        EXPECT_NEAR(rows.Of("B"), expected.B, 1e-9);
        // Position 1 keeps its total of 1, whichever codes it is now under.
        EXPECT_NEAR(rows.At(1), 1, 1e-9);
    }
    TRowsOfArticle rows("G", {4});
    // A sheet may not have the code of the glass that it replaces.
    EXPECT_THROW(AjusteazaTotalGeam(rows, "G", 4, "G=4;", rs), Exception);
}

// Both glasses end as sheet A in one position, and neither amount may be lost: 4 + 2.
TEST(BoughtAmounts, TwoGlassesOfAPositionMayShareTheirSheets) {
    TRowsOfArticle rows("G", {4});
    AppendRow(rows, {{"Pozitie", 1}, {"CodSimplu", "H"}, {"Cod_Mag", "H"}, {"Cantitate", 2}});
    const TOVTrsStringsV2 rs;
    AjusteazaTotalGeam(rows, "G", 4, "A=4;", rs);
    AjusteazaTotalGeam(rows, "H", 2, "A=2;", rs);
    EXPECT_EQ(SumOf(rows, "CodSimplu = 'A'"), 6);
}

TEST(Losses, PiecesLeftOutOfAPlanCountAsWholeBars) {
    TListaProfile plan;
    plan.LungBaraMax = 6000;
    EXPECT_FALSE(LossOfBars(plan));
    plan.ExOpti.emplace_back().LungTotal = 4500;
    // The 4500 mm piece needs a bar of 6000, so a third more than its length is taken.
    EXPECT_NEAR(LossOfBars(plan)->Pierdere, 33.33328, 1e-9);
    EXPECT_EQ(LossOfBars(plan)->LungTotalIntrat, 6000);

    // Now the pieces left out fill exactly one bar of 6000, and the planned bar of 2000 is fully
    // used: no loss on 8000.
    plan.ExOpti.emplace_back().LungTotal = 1500;
    plan.Opti.emplace_back().Lung = 2000;
    plan.Opti[0].Profile.emplace_back().LungTotal = 2000;
    EXPECT_EQ(LossOfBars(plan)->Pierdere, 0);
    EXPECT_EQ(LossOfBars(plan)->LungTotalIntrat, 8000);
}

// Sizes may be parted by semicolons or commas, and their sides by x or an asterisk with spaces.
// Blank, wordy and three-sided entries are dropped. B doesn't move up to the second sheet, whose
// code stays empty.
TEST(Losses, ReadsTheSheetsOfTheCatalogue) {
    const TArrayOfTCoala sheets = SheetsOfCatalogue("3210x2250; ;abc;1x2x3,2250 * 1605", "A,,B");
    ASSERT_EQ(sheets.size(), 2u);
    EXPECT_EQ(std::tuple(sheets[0].X, sheets[0].Y, sheets[0].CodCoala),
              std::tuple(3210, 2250, "A"));
    EXPECT_EQ(std::tuple(sheets[1].X, sheets[1].Y, sheets[1].CodCoala), std::tuple(2250, 1605, ""));
}
