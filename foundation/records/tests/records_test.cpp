/*
 * Pins down the small record types: their text forms, the foil rules, contrast colours, category
 * filters, the taking over of named values and the consumption marks. The tests share no state and
 * need no order. Several inputs sit right at a limit, so a changed comparison shows up at once.
 */
#include "foundation/records/border.h"
#include "foundation/records/colours.h"
#include "foundation/records/name_values.h"
#include "foundation/records/profiles.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(Records, BorderAsText) {
    EXPECT_EQ(TOVBorder("10 5 3 2"), TOVBorder(10, 5, 3, 2));
    EXPECT_EQ(TOVBorder(10, 5, 3, 2).AsString(), QString("10 5 3 2"));
    // The empty part between the two blanks counts as Right, so 5 lands in Top.
    EXPECT_EQ(TOVBorder("10  5"), TOVBorder(10, 0, 5, 0));
    // A part that is no number gives 0 without disturbing its neighbours.
    EXPECT_EQ(TOVBorder("a 5"), TOVBorder(0, 5, 0, 0));
    EXPECT_EQ(TOVBorder(QString()), TOVBorder(0));
    EXPECT_EQ(TOVBorder(5).Width(), 10);
}

// Covers both forms of the text, the bare base and the four joined parts, and reads each back to
// an equal colour.
TEST(Records, ColourAsText) {
    const TCuloareSimplu plain{"Alb", "", "", ""};
    const TCuloareSimplu foiled{"Alb", "", "Nuc", ""};
    EXPECT_EQ(plain.CuloareCompleta(), QString("Alb"));
    EXPECT_EQ(foiled.CuloareCompleta(), QString("Alb;;Nuc;"));
    for (const TCuloareSimplu& colour : {plain, foiled})
        EXPECT_EQ(TCuloareSimplu::FromStr(colour.CuloareCompleta()), colour);
}

TEST(Records, FoilsThatABaseColourDoesNotTake) {
    const struct {
        TTipCuloriApl Rule;
        // What remains of a colour that starts with a base and three foils, as CuloareCompleta
        // writes it. With no foil left the semicolons vanish too.
        QString Left;
    } cases[] = {
        {TTipCuloriApl::Nu, "B"},
        {TTipCuloriApl::Permite, "B;I;E;F"},
        {TTipCuloriApl::Obligatoriu, "B;I;E;F"},
        {TTipCuloriApl::ObligIntExtFaraFalt, "B;I;E;"},
        {TTipCuloriApl::IntExt, "B;I;E;"},
        {TTipCuloriApl::OriIntOriExtOriFara, "B;I;;"},
        {TTipCuloriApl::DoarIntOblig, "B;I;;"},
        {TTipCuloriApl::DoarExtOblig, "B;;E;"},
    };
    for (const auto& c : cases) {
        TCuloareSimplu colour{"B", "I", "E", "F"};
        CurataCuloriNeaplicabile(c.Rule, colour);
        EXPECT_EQ(colour.CuloareCompleta(), c.Left) << int(c.Rule);
    }
    // The table has both foils present, where the outer one gives way; alone it has to stay.
    TCuloareSimplu outerOnly{"B", "", "E", ""};
    CurataCuloriNeaplicabile(TTipCuloriApl::OriIntOriExtOriFara, outerOnly);
    EXPECT_EQ(outerOnly.AplExt, QString("E"));
    // The ordinals run from 0 to 7, so 8 is the first that no case handles.
    EXPECT_THROW(CurataCuloriNeaplicabile(TTipCuloriApl(8), outerOnly), Exception);
}

TEST(Records, ColourHelpers) {
    // Red 0xC8 is 200, exactly the limit from which a colour counts as light.
    EXPECT_EQ(CuloareContrastanta(0x0000C8), 0);
    // Blue 0x64 and red 0x63 add up to 199, one below the limit.
    EXPECT_EQ(CuloareContrastanta(0x640063), clAlb);

    TCuloareCompleta colour;
    colour.Cat1Filtru = "RAL";
    colour.Cat3Filtru = "Mat";
    // The order of the categories doesn't matter, nor does the second filter being empty.
    EXPECT_TRUE(colour.CategoriiFiltruOK({"Mat", "RAL"}));
    EXPECT_TRUE(colour.CategoriiFiltruOK({}));
    // One match isn't enough: "Lemn" is in none of the three filters.
    EXPECT_FALSE(colour.CategoriiFiltruOK({"Mat", "Lemn"}));
}

TEST(Records, NamedValuesTakenOver) {
    // One target for each kind of empty value, and "Kept", which has a source.
    QList<TOVNameValuePair> targets = {{"Width", 5.5},
                                       {"Side", "left"},
                                       {"Mirrored", true},
                                       {"Kept", 1},
                                       {"Date", QDate(2024, 1, 1)}};
    // Two sources match "Kept" when case is ignored, and the first, 7, wins. "Other" has no target
    // and is not added to the list.
    AtribuieValoriPerechi({{"KEPT", 7}, {"kept", 8}, {"Other", 9}}, targets);
    EXPECT_EQ(targets[0].Value, QVariant(0.0));
    EXPECT_EQ(targets[1].Value, QVariant(QString()));
    EXPECT_EQ(targets[2].Value, QVariant(false));
    EXPECT_EQ(targets[3].Value, QVariant(7));
    // A date has no zero of its own type here, so it becomes null.
    EXPECT_TRUE(targets[4].Value.isNull());
}

TEST(Records, ConsumptionMark) {
    EXPECT_EQ(MarcajXBInValoare(""), TTipAjustareConsum::tacNu);
    EXPECT_EQ(MarcajXBInValoare("B"), TTipAjustareConsum::tacRotunjesteInSusLaBara);
    EXPECT_EQ(MarcajXBInValoare("X"), TTipAjustareConsum::tacOptiPtConsum);
}
