/*
 * Checks the records' small rules on objects built in place, without a catalogue or files. The
 * cases sit on the edges: the first and last identifier of a block, halves in rounding, names in
 * another letter case, values that are missing. Several tests change one object step by step, so
 * the order of their lines matters. The welding settings are read from a data set made in memory.
 */
#include "engine/records/accessory.h"
#include "engine/records/base_variables.h"
#include "engine/records/order_data.h"
#include "engine/records/side_profile.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(Profile, OwnsItsBlocksOfIdentifiers) {
    TProfil profile;
    profile.IDUnicProfil = 7;
    // Both blocks still start at 0 here; if that counted as a start, 5 would fall inside them.
    EXPECT_FALSE(profile.AreIDUnicProfilOricare(5)) << "a block that isn't reserved";
    profile.IDUnicProfilOtel = 100;
    profile.IDUnicProfilFunctii = 200;
    // The first and last identifiers of each block, 10 from 100 and 50 from 200; the next loop
    // takes their neighbours just outside.
    for (int id : {7, 100, 109, 200, 249})
        EXPECT_TRUE(profile.AreIDUnicProfilOricare(id)) << id;
    for (int id : {99, 110, 199, 250})
        EXPECT_FALSE(profile.AreIDUnicProfilOricare(id)) << id;
}

TEST(Profile, SplitsSteelCodeFromItsDrawing) {
    const struct {
        // In turn: a function that itself holds '>', one in the wrong letter case, none at all,
        // and a '>' with no code before it.
        QString Text, Code, Function;
    } cases[] = {{"OT1>DXF(A>B)", "OT1", "DXF(A>B)"},
                 {"OT1>dxf(A)", "OT1", ""},
                 {"OT1", "OT1", ""},
                 {">DXF(A)", ">DXF(A)", ""}};
    for (const auto& test : cases) {
        TProfil profile;
        // An old function shows that a text without one clears it.
        profile.FuncDXFOtel = "DXF(old)";
        profile.SetCodOtelCuFunctieDXF(test.Text);
        EXPECT_EQ(profile.CodOtel, test.Code);
        EXPECT_EQ(profile.FuncDXFOtel, test.Function);
    }
}

TEST(Profile, SteelStandsBackByTheJointThenByTheCut) {
    TProfil profile;
    profile.C_Otel = 55;
    profile.UnghiIntregDr = true;
    // Only the right end is cut square, so the left one falls back to C_Otel.
    EXPECT_EQ(profile.CotaOtelSt(), 55);
    EXPECT_EQ(profile.CotaOtelDr(), 1);
    profile.CotaOtelImbDr = 20;
    // The right end is still cut square, but the joint's 20 goes before the 1 for the cut.
    EXPECT_EQ(profile.CotaOtelDr(), 20);
    profile.ReseteazaImbColt();
    // The reset takes away both the joint's measure and the square cut, which leaves the general
    // 55.
    EXPECT_EQ(profile.CotaOtelDr(), 55);
    EXPECT_FALSE(profile.AreImbinariColt());
}

TEST(Profile, WidensTheAirGapOnlyAsFarAsTheHardwareNeeds) {
    TProfil sash;
    // The gap is 1 + 1 from the sash and 2 from the frame, so 1 is missing to the 5 that the
    // hardware needs.
    sash.C_LuftSupCcv = sash.C_LuftSpreToc = 1;
    sash.C_LuftCcvMinCerutDeFero = 5;
    EXPECT_TRUE(sash.AjusteazaLuftulCaSaCorespundaCuCeeaCeCereFeroneria(2));
    // The first call closed the gap, so a second one adds nothing and the user's part stays 1.
    EXPECT_FALSE(sash.AjusteazaLuftulCaSaCorespundaCuCeeaCeCereFeroneria(2));
    EXPECT_EQ(sash.C_LuftSupCcvUser, 1);
}

TEST(Profile, ColourCodeTakesItsSuffixOnlyWithFoils) {
    TProfil profile;
    profile.CulBaza.CodCuloare = "W";
    profile.SufixCodCuloareApl = "-F";
    EXPECT_EQ(profile.CodCuloareCompleta(), "W");
    profile.CulAplExt.Culoare = "Oak";
    profile.CulAplExt.CodCuloare = "51";
    EXPECT_EQ(profile.CodCuloareCompleta(), "W51-F");
    // A single foil has no other to differ from.
    EXPECT_FALSE(profile.CulAplDiferite());
    profile.CulAplFlt.Culoare = "Walnut";
    EXPECT_TRUE(profile.CulAplDiferite());
}

TEST(FixingPoints, AreWrittenToOneDecimalAndReadBack) {
    const QString text = LegTInText({{12.34, 15, 90, "B1"}, {0.25, 0.75, -45, ""}});
    // 0.25 and 0.75 both lie halfway and go to the even digit, 0.2 and 0.8. The empty code still
    // leaves its comma.
    EXPECT_EQ(text, "12.3,15,90,B1;0.2,0.8,-45,;");
    EXPECT_EQ(TextInLegT(text), (TArrayOfLegT{{12.3, 15, 90, "B1"}, {0.2, 0.8, -45, ""}}));
    // "x" isn't a number and reads as 0; the angle and the code are missing altogether.
    EXPECT_EQ(TextInLegT("x,7;"), (TArrayOfLegT{{0, 7, 0, ""}}));
}

TEST(Accessory, CountsPiecesByItsUnitAndSizes) {
    const struct {
        QString Unit;
        double Quantity, X;
        // A quantity of 2.5 "ml" without a size is one piece, but with an X the quantity is the
        // count. The last case keeps a tiny shortfall in a computed quantity from costing a piece.
        int Pieces;
    } cases[] = {
        {"ml", 2.5, 0, 1}, {"BUC", 2.5, 0, 2}, {"ml", 4, 300, 4}, {"script", 2.99999999999, 0, 3}};
    for (const auto& test : cases) {
        TAccesoriu accessory;
        accessory.UM = test.Unit;
        accessory.Cantitate = test.Quantity;
        accessory.X = test.X;
        EXPECT_EQ(accessory.NrBucIntegerDinCantitate(), test.Pieces) << test.Quantity;
    }
}

TEST(Accessory, ColourStandsInOnlyForItsOwnParameter) {
    TAccesoriu accessory;
    accessory.Culoare = "Alb";
    EXPECT_EQ(accessory.ScriptParamAsString("acccolor"), "Alb");
    // The accessory's colour stands in for AccColor alone, not for a name that merely starts like
    // it.
    EXPECT_TRUE(accessory.ScriptParam("AccColorCode").isNull());
    EXPECT_TRUE(accessory.ScriptParam("Motor").isNull());
    // A parameter of its own goes before the colour, whatever its letter case.
    accessory.ScriptParams = {{"ACCCOLOR", "Maro"}};
    EXPECT_EQ(accessory.ScriptParamAsString("AccColor"), "Maro");
}

TEST(Accessory, PriceIsTheLastVariableOfThatName) {
    TAccesoriu accessory;
    // The second line wins as the later variable in another letter case; the third is plain text,
    // so its 99 doesn't count.
    accessory.VariabileAdausuri = {{true, "PretTotal", "", "", "", 10},
                                   {true, "PRETTOTAL", "", "", "", 12},
                                   {false, "PretTotal", "", "", "", 99}};
    EXPECT_EQ(accessory.PretDinAdausuri(), 12);
    EXPECT_EQ(accessory.PretMontajDinAdausuri(), 0);
}

TEST(CreationStamp, ReadsItsVersion) {
    TDateCreare stamp;
    EXPECT_EQ(stamp.MajorVersion(), 0);
    EXPECT_EQ(stamp.Version(), 0);
    stamp.VersiuneOV = "5.12.3.7";
    EXPECT_EQ(stamp.MajorVersion(), 5);
    // 5 * 1000000 + 12 * 1000 + 3; the build number, 7, is left out.
    EXPECT_EQ(stamp.Version(), 5012003);
    stamp.VersiuneOV = "v5";
    EXPECT_THROW(stamp.MajorVersion(), EConvertError);
}

TEST(SideProfile, LipFollowsTheEngineAndCopyForgetsThePrice) {
    TVariabile_OV_Baza variables;
    TProfilSupLatura lip(variables, 2, TTipProfilSupLatura::BuzaToc, false);
    lip.FProfil.C_Total = 40;
    lip.FMateriale_Pret_Elm = 12.5;
    // Made as a plain profile on another side, to show that Assign() brings the lip's kind along
    // but not its side.
    TProfilSupLatura copy(variables, 3, TTipProfilSupLatura::Profil, false);
    copy.Assign(lip);
    EXPECT_FALSE(copy.Vizibil());
    variables.swBuzaTocVizibila = true;
    EXPECT_TRUE(copy.Vizibil());
    // Its flag was never set on the lip: whatever isn't a profile counts as delivered mounted.
    EXPECT_TRUE(copy.LivrarePeFer());
    // C_Total is 40, yet a lip isn't a profile and so doesn't count as widening the frame.
    EXPECT_FALSE(copy.EstePrAdaus());
    EXPECT_EQ(copy.FNrLatura, 3);
    EXPECT_EQ(copy.FMateriale_Pret_Elm, 0);
}

TEST(WeldingSettings, ComeFromTheColumnsThatTheMachineHas) {
    TClientDataSet machine;
    // Only three columns exist, so the other settings must cope with a machine that lacks theirs.
    machine.FieldDefs().Add("NrCapete_SuduraX", TFieldKind::Int32);
    machine.FieldDefs().Add("DoarBndV_SuduraX", TFieldKind::String, 1);
    machine.FieldDefs().Add("PerechiBndToc_SuduraX", TFieldKind::Memo);
    machine.CreateDataSet();
    machine.Append();
    machine.FieldByName("DoarBndV_SuduraX").SetValue("X");
    machine.FieldByName("PerechiBndToc_SuduraX").SetValue("B1, T1\r\nB2,T2,T3\r\n");
    machine.Post();

    TSetariSuduraX settings;
    settings.Set_SetariCNC_Sudura(&machine);
    // The column is there but the row leaves it empty, so 4 is the default.
    EXPECT_EQ(settings.NrCapete_SuduraX, 4);
    EXPECT_TRUE(settings.DoarBndV_SuduraX);
    EXPECT_TRUE(settings.DimRamaMin_SuduraX.isNull());
    // The blank after the comma in "B1, T1" is ignored, and a line of three codes makes no pair.
    EXPECT_TRUE(settings.PerechiBndToc_SuduraX_InLista("B1", "T1"));
    EXPECT_FALSE(settings.PerechiBndToc_SuduraX_InLista("B2", "T2"));
    settings.Set_SetariCNC_Sudura(nullptr);
    // Without a machine, even the pair refused above is accepted.
    EXPECT_TRUE(settings.PerechiBndToc_SuduraX_InLista("B2", "T2"));
}
