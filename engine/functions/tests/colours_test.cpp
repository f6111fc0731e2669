/*
 * Checks how colours are validated, looked up and priced, mostly against tables of a few rows
 * whose cells decide the expected answer. Tests that need the catalogue run on the sample series,
 * where a lookup may move a table's current row, so several of them check the returned value and
 * the row together. Failures surface in three ways that the tests keep apart: an entry in
 * Messages, a line in the engine's log, or an exception.
 */
#include "engine/functions/accessories.h"
#include "engine/functions/colour_checks.h"
#include "engine/functions/colours.h"
#include "engine/functions/tables.h"
#include "engine/functions/tests/sample_series.h"

namespace {
using Colours = TSampleSeriesTest;
using AccessoryCatalogue = TSampleSeriesTest;
} // namespace

// A colour is written as base;inner;outer;rebate. Rules 1 and 4 let a face stay bare, while rule 2
// fills the three faces of a plain "W". A foil marked in ExVizualizare counts as absent: under
// rule 1 "Old" is emptied, under rule 5 it gives way to Oak.
TEST(ColourChecks, FoilsAreDroppedReplacedOrRequired) {
    const auto foils = SmallTable("Culoare ExVizualizare", {{""}, {"Old", "X"}, {"Oak"}, {"Nut"}});
    const struct {
        int Rule;
        const char *Given, *Valid;
    } cases[] = {
        {0, "W;Oak;Oak;Oak", "W"},       {1, "W;Nut;Old;", "W;Nut;;"},
        {2, "W", "W;Oak;Nut;Oak"},       {3, "W;Nut;Oak;Oak", "W;Nut;Nut;"},
        {4, "W;;Oak;Oak", "W;;Oak;"},    {5, "W;Old;Nut;Oak", "W;Oak;;"},
        {5, "W;;Oak;", "W;;Nut;"},       {5, "Hidden", "W"},
        {6, "Missing;;Oak;", "W;Oak;;"}, {7, "W;Oak;;Oak", "W;;Nut;"},
    };
    for (const auto& c : cases) {
        // Hidden comes first and carries rule 2, which would demand foils. The given "Hidden"
        // still ends as a bare "W", so the rule is read from the base that replaces it.
        const auto colours =
            SmallTable("Culoare #TipCuloriApl ExVizualizare", {{"Hidden", 2, "X"}, {"W", c.Rule}});
        TCuloareSimplu colour = TCuloareSimplu::FromStr(c.Given);
        // The list for the outer face holds NUT, which matches the row Nut in spite of its case.
        // That is why rule 2 puts Nut outside and Oak, the first usable row, on the other faces.
        ValideazaCuloareSimplu(colour, *colours, *foils, {{}, {"NUT"}, {}});
        EXPECT_EQ(colour.CuloareCompleta().toStdString(), c.Valid) << c.Rule << ' ' << c.Given;
    }
    TCuloareSimplu colour;
    EXPECT_THROW(
        ValideazaCuloareSimplu(colour, *SmallTable("Culoare #TipCuloriApl", {{"W", 8}}), *foils),
        Exception);
}

TEST_F(Colours, AMissingVariantOfTheCodeIsReportedOrRaised) {
    const auto colour = SmallTable("CodCuloare CodCuloare2", {{"01", "WE"}});
    EXPECT_EQ(VariantaCodCuloare(2, *colour), "WE");
    EXPECT_EQ(VariantaCodCuloare(*colour, *colour), "01");
    // There is no column CodCuloare3. With somewhere to report, the caller gets a placeholder and
    // one message; without it, the same gap raises.
    EXPECT_EQ(VariantaCodCuloare(3, *colour, {&Messages, "B70"}), "??");
    EXPECT_EQ(Messages.Count(), 1);
    EXPECT_THROW(VariantaCodCuloare(3, *colour), EDatabaseError);
}

TEST_F(Colours, BeadsAndHardwareGoWithTheirFace) {
    TDataSet &colours = *Tables().cdsCulori, &foils = *Tables().cdsCuloriApl;
    TProfil frame;
    frame.CulAplExt.Culoare = "Golden oak";
    const auto bead = [&](TLocBagheta place) {
        // The frame has no base colour of its own, so White can come only from the current row of
        // colours, which is therefore set before the call.
        colours.Locate("Culoare", "White");
        return DeterminaCulBazaBaghetaIntExt(frame, place, colours, foils, *Tables().cdsCuloriPlc)
            .Bagheta;
    };
    const TCuloriBazaFata inner{"White", "Culoare", {}, {}};
    EXPECT_EQ(bead(TLocBagheta::InCcv), inner);
    EXPECT_EQ(bead(TLocBagheta::InTocCuDescExt),
              (TCuloriBazaFata{"Golden oak", "CulBazaCeruta", "", "CulBazaCeruta2"}));
    // With this flag set, the bead that took the outer foil above falls back to the inner colour.
    frame.InversareIntExtBlocata = true;
    EXPECT_EQ(bead(TLocBagheta::InTocCuDescExt), inner);

    const TCuloareSimplu oakOutside{"White", "", "Golden oak", ""};
    // The last argument selects the face: true gives the bare inner base, false the outer foil.
    // Brown is not part of the colour passed in, so it has to be looked up.
    EXPECT_EQ(CuloareFeronerieImplicita(oakOutside, foils, colours, true), "White");
    EXPECT_EQ(CuloareFeronerieImplicita(oakOutside, foils, colours, false), "Brown");
}

// Prices are compared after the rebate: B costs 9 less 50 percent, 4.5, and loses to A at 5, while
// C at 6 beats A. An unknown second colour leaves the first as the answer, but an unknown first
// one gives no answer. These two cases account for the two messages.
TEST_F(Colours, AGlazingBarIsPricedByItsDearerColour) {
    const auto bars =
        SmallTable("Cod_Mag CategorieCuloare #Pret #ProcentRabat #ProcentVama #ProcentAlteTaxe",
                   {{"S", "A", 5}, {"S", "B", 9, 50}, {"S", "C", 6}});
    const auto dearer = [&](const QString& first, const QString& second) {
        std::pair<TCuloare, TCuloare> colours;
        colours.first.CategorieCuloare = first;
        colours.second.CategorieCuloare = second;
        const auto found =
            LocateSprosCuCuloareCuPretMaiMare(Engine, *bars, "S", colours, &Messages);
        // Joining both categories shows that the table is left on the row of the colour returned.
        return found ? found->CategorieCuloare + TCurrentRow(*bars).Text("CategorieCuloare") : "";
    };
    EXPECT_EQ(dearer("A", "B"), "AA");
    EXPECT_EQ(dearer("A", "C"), "CC");
    EXPECT_EQ(dearer("C", "D"), "CC");
    EXPECT_EQ(dearer("E", "A"), "");
    EXPECT_EQ(Messages.Count(), 2);
}

TEST_F(AccessoryCatalogue, TheVariantFollowsTheParentsColour) {
    TDataSet& accessories = *Tables().cdsAccesorii;
    const auto variant = [&](const char* code, const char* parent) {
        return CautaAccDupaCodSiCuloare(Engine, accessories, code, TCuloareSimplu::FromStr(parent));
    };
    EXPECT_EQ(variant("GLI.250", "White;Anthracite;Anthracite;"), "Anthracite");
    EXPECT_EQ(TCurrentRow(accessories).Text("Denumire"), "Inner sill 250, foiled");
    EXPECT_THROW(variant("GLI.250", "White;Anthracite;;"), EDoNotSendException);
    EXPECT_FALSE(variant("VENT", "White"));
    EXPECT_FALSE(variant("Gone", "White"));
    // Comparing the whole log also proves that VENT, which yields no colour either, was not logged
    // as an error.
    EXPECT_EQ(Engine.Log(), QStringList{"Nu există accesoriul cu codul Gone"});

    TZDClientDataSet colours;
    const TCuloareSimplu oak{"Golden oak", {}, {}, {}};
    EXPECT_TRUE(
        DeschideSiPozitioneazaTabelCuloriAcc(Engine, "Inner sill 250, foiled", oak, colours));
    // The plain sill does not come in oak, yet its colours are loaded and can be read after the
    // false answer.
    EXPECT_FALSE(DeschideSiPozitioneazaTabelCuloriAcc(Engine, "Inner sill 250", oak, colours));
    EXPECT_EQ(ColumnOf(colours, "Culoare"), "White");
}

TEST_F(AccessoryCatalogue, ALongExpressionChangesOnlyWhenItsSummaryIsEdited) {
    // The formula has 81 characters and EXP shows the first 50. Writing EXP back on every post
    // would therefore cut the stored expression, even when another field was edited.
    const QString formula = QString("X + ").repeated(20) + 'Y';
    Engine.ChangeRows("Accesorii.cds", "Cod_Mag='PLS'", {{"Expresie", formula}});
    const auto table = CreazaSiDeschideCdsAccesorii(Engine);
    const TCurrentRow row(*table);
    table->Locate("Cod_Mag", "RUL");
    EXPECT_EQ(row.Text("EXP"), "X=(600...2400), Y=(600...2400)");
    EXPECT_TRUE(table->FieldByName("PretCuTaxe").IsNull());

    table->Locate("Cod_Mag", "PLS");
    table->Edit();
    table->FieldByName("ProcentRabat").SetValue(50);
    table->Post();
    EXPECT_EQ(row.Real("PretCuTaxe"), 9);
    EXPECT_EQ(row.Text("EXP"), formula.left(50));
    EXPECT_EQ(row.Text("Expresie"), formula);

    table->Edit();
    table->SetEXP("X * Y");
    EXPECT_EQ(row.Text("EXP"), "X * Y");
    EXPECT_TRUE(table->PostOK());
    EXPECT_EQ(row.Text("Expresie"), "X * Y");
    EXPECT_FALSE(Tables().cdsAccesorii->FindField("EXP")); // other holders see nothing of it
}

TEST_F(AccessoryCatalogue, ARepeatedKeyIsExplained) {
    const auto table = CreazaSiDeschideCdsAccesorii(Engine);
    SeteazaIndexUnicCDS(Engine, *table, "Grupa", "Accesorii");
    ASSERT_EQ(Engine.Log().size(), 1);
    // The index on Grupa was refused with a logged line and no exception, so the same table can
    // now take one on Denumire.
    SeteazaIndexUnicCDS(Engine, *table, "Denumire");
    table->Append();
    table->FieldByName("Denumire").SetValue("Trickle vent");
    EXPECT_FALSE(table->PostOK());
    // The refused row stays in edit state, so its values can still be corrected.
    EXPECT_TRUE(table->IsEditing());
    EXPECT_TRUE(Engine.Log().last().endsWith("\"Cod Montaj\"\r\n\"Denumire\""));
}
