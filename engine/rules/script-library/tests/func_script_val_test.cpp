/*
 * Checks what a script reads and writes through a TFuncScriptVal, which the fixture declares to
 * the script under the name Val. The tests fill its fields in C++ and read them back as script
 * expressions with Text, or assign them in a script with Run and then look at the fields. The
 * later tests build small windows by hand and point Val at one of their openings with SetOchi, so
 * that the answers come from the window itself.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/design/tests/hand_made_window.h"
#include "engine/rules/script-library/func_script_val.h"
#include "engine/rules/tests/script_engine.h"

#include <gtest/gtest.h>

namespace {

class ScriptVal : public testing::Test {
protected:
    ScriptVal() { Script->DeclareVariable("Val", "TFuncScriptVal", Script->Keep(&Val)); }

    QString Text(const QString& expression) {
        return Script->Evaluate(expression).OrEmpty().AsText();
    }
    void Run(const QString& statements) {
        // The with block lets the statements name Val's properties bare, and the inner begin and
        // end take several statements parted by semicolons.
        Script->Compile("begin with Val do begin " + statements + " end end.");
        Script->Run();
    }

    TScriptEngine Engine;
    TFuncScriptVal Val;
    // Declared last because its initialiser uses Engine. It is therefore destroyed first, while
    // Val, whose address it was given, still exists.
    std::unique_ptr<TScript> Script =
        Engine.ScriptFunctions().NewScript(Engine.ScriptFunctions().NewLibrary());
};

TEST_F(ScriptVal, WithoutAContextEverythingReadsAsNothing) {
    // The list is split at spaces further down, so a call with arguments must be written without a
    // space inside it.
    const QString names =
        "ActiveHandlesCodes ActiveHandlesNames LeftFrameCode LeftFrameType "
        "MullionTooCloseToTheHandle "
        "WeightGr OpeningTypeList OpeningMark PrLength_Int PrWithKeyCylinder PrWithHandle "
        "PrWithHinge "
        "PrWithDoorHinge PrWithMullionOnIt BasePrTotalDim PrArchRadius PrAllMullionPositions "
        "End1OnArch "
        "End2OnArch OfferArchCount SquareHasArch InstallationType MaxGlassThickness DelivCountry "
        "DelivDistKm WindowWeightKg PanelWeightKg HasAdditionalProfilesWithWeldingOnFrame InSash "
        "SashWeight OVOrder SteelCode(0) GlassTableField('Pret') HardwareItemQty('A') "
        "HardwareItemTypeQty('A',True) PositionsLength WindowDoorPanel Square Side FrameSide";
    // -1 is no index at all, and 0 is an index with no window behind it; both must read as
    // nothing.
    for (int mullion : {-1, 0}) {
        Val.FIndexBnd = mullion;
        for (const QString& name : names.split(' '))
            EXPECT_TRUE(QStringList({"", "0", "False"}).contains(Text("Val." + name)))
                << name.toStdString();
    }
    // Unlike the names above, an index into the empty list of positions raises a script error.
    EXPECT_THROW(Text("Val.Positions(0)"), EScriptError);
}

TEST_F(ScriptVal, ColoursAreMarkedWhenChangedAndOtherAnswersWhenWritten) {
    Val.PrBaseColorCode = "01";
    // PrBaseColorCode gets the value it already has and stays unmarked, while PrIntAplColorCode
    // changes and is marked. SupplyTerm is marked by the writing alone, even though it is given 0.
    // The negative KgPerSqm reads back as 0.
    Run("PrBaseColorCode := '01'; PrIntAplColorCode := '52'; SupplyTerm := 0; OutOpening := True; "
        "KgPerSqm := -2");
    EXPECT_FALSE(Val.PrBaseColorCode_Modif);
    EXPECT_TRUE(Val.PrIntAplColorCode_Modif && Val.SupplyTerm_Modif && Val.OutsideOpening);
    EXPECT_FALSE(Val.MinOrderQty_Modif);
    EXPECT_EQ(Text("Val.KgPerSqm"), "0");

    Val.SalesAreas = "AB";
    Val.HasActiveOpening = false;
    // Reset keeps SalesAreas, but it empties PrIntAplColorCode, takes back the mark of SupplyTerm
    // and turns HasActiveOpening on again. The four parts below are thus "AB", "", "False" and
    // "True".
    Val.Reset();
    EXPECT_EQ(Text("Val.SalesAreas + Val.PrIntAplColorCode + VarToStr(Val.SupplyTerm_Modif) + "
                   "VarToStr(Val.HasActiveOpening)"),
              "ABFalseTrue");
}

TEST_F(ScriptVal, ASteelListIsBuiltOnceForEachCallback) {
    int calls = 0;
    const auto steels = [&](TPozitieProfilSDSJ side) {
        TCodOtelDXF steel;
        // The running number in the code tells which call of the callback made the list.
        steel.Cod = TFuncScriptVal::PrPositionFomStr(side) + QString::number(++calls);
        return TArrayOfTCodOtelDXF{steel};
    };
    Val.PrPosition = int(ppJos);
    Val.ProcListaOtelToc = steels;
    // Both reads of index 0 give "D1", so the callback ran once. Indexes 1 and -1 lie outside the
    // list of one steel and add nothing, nor does the sash, which has no callback.
    EXPECT_EQ(Text("Val.FrameSteelCode(0) + Val.FrameSteelCode(0) + Val.FrameSteelCode(1) + "
                   "Val.FrameSteelCode(-1) + Val.SashSteelCode(0)"),
              "D1D1");
    // Setting the callback again, even to the same function, drops the list it had built, so the
    // next read calls it a second time.
    Val.ProcListaOtelToc = steels;
    EXPECT_EQ(Val.FrameSteelCode(0), "D2");
}

TEST_F(ScriptVal, LeadsThroughAWindowWithASash) {
    THandMadeWindow made(Engine);
    TOchi& root = made.Make(1200.5, 1400);
    ASSERT_TRUE(made.Divide(root, imVERTICAL, {600}));
    TOchi& holder = *root.Ochiuri()[0];
    TRama* sash = made.Hang(holder);
    ASSERT_TRUE(sash);
    // The mark is put on the opening that holds the sash and the remark on the opening inside the
    // sash. Val is set to the inner one and must find both.
    holder.FFeronerie[2] = "Mark";
    sash->Ochi()->FObsOchi = "mind";
    Val.SetOchi(sash->Ochi());
    Val.FPozitie = ppJos;
    Val.FLegT1 = {{.Cota = 600.5, .Cod = {}, .Tip = tltPiesaFero}};

    // The window is 1200.5 wide and its frame takes 100 of that, which leaves 1100.5. Positions(0)
    // is 600.5 and PositionsType(0) is the ordinal 2, so their sum is 602.5. Squares(99) shows
    // that an index out of range gives nil here, not an error.
    const std::pair<QString, QString> cases[] = {
        {"Val.InSash and not Val.SquareRemark_Modif", "True"},
        {"Val.SquareRemark + Val.OpeningMark + Val.LeftFrameCode", "mindMarkBandou"},
        {"Val.Square.ParentFrame.ParentSquare.Frame.Square = Val.Square", "True"},
        {"Val.Square.ParentFrame.LeftPrCode + Val.WindowDoor.Frames(0).TopPrCode", "CerceveaToc"},
        {"Val.WindowDoor.Frames(0).Square.InternalWidth", "1100.5"},
        {"Val.WindowDoor.Frames(0).Square.Frame = nil", "True"},
        {"Val.WindowDoor.Squares(99) = nil", "True"},
        {"Val.WindowDoorPanel is TOVWindowDoor", "True"},
        {"Val.WindowDoorPanel.SquaresWithGlassCount", "2"},
        {"Val.FrameSide.Angle", "90"},
        {"Val.Positions(0) + Val.PositionsType(0)", "602.5"}};
    for (const auto& [expression, expected] : cases)
        EXPECT_EQ(Text(expression), expected) << expression.toStdString();

    // The right half holds no sash, so nothing of the left one may linger in the answers.
    Val.SetOchi(root.Ochiuri()[1]);
    EXPECT_EQ(Text("Val.InSash or (Val.FrameSide <> nil) or (Val.OpeningMark <> '')"), "False");
}

TEST_F(ScriptVal, ReadsTheRowOfItsGlassWithoutMovingTheTable) {
    THandMadeWindow made(Engine);
    TOchi& opening = made.Make(1000, 1000);
    Val.SetOchi(&opening);
    Val.FTab = &Engine.TabConsDeb();
    TDataSet& glasses = *Val.FTab->cdsTipuriUmplutura;
    // The cursor is parked on the last row, so a lookup that moved it would show in RecNo at the
    // end.
    glasses.Last();
    EXPECT_TRUE(Val.GlassTableField("Cod_Mag").isNull());
    opening.FTermopan.Denumire = "4-16-4 LowE";
    EXPECT_EQ(Text("Val.GlassTableField('Cod_Mag')"), "T24.LE");
    EXPECT_EQ(glasses.RecNo(), glasses.RecordCount());
}

TEST_F(ScriptVal, CountsTheHardwareOfTheSashesOnItsProfile) {
    THandMadeWindow made(Engine);
    TOchi& root = made.Make(1400, 1400);
    ASSERT_TRUE(made.Divide(root, imVERTICAL, {700}));
    TOchi& left = *root.Ochiuri()[0];
    ASSERT_TRUE(made.Hang(left) && made.Hang(*root.Ochiuri()[1]));
    const QString handle = "Maner";
    Val.SetOchi(&left);
    EXPECT_EQ(Val.HardwareItemTypeQty(handle, false), 1);

    left.FFeronerie[0] = "OS";
    // The right side of the root touches the right sash alone, which gives "OBS". The bottom side
    // runs under both, and their types come from left to right, parted by a comma.
    Val.FLatura = root.Side(ppDr);
    EXPECT_EQ(Val.OpeningTypeList(), "OBS");
    Val.FLatura = root.Side(ppJos);
    EXPECT_EQ(Val.OpeningTypeList(), "OS,OBS");

    // A bar of the frame belongs to no one opening: both sashes lie on the bottom one.
    Val.SetOchi(nullptr);
    Val.FPProfil = &root.ProfilJos();
    EXPECT_EQ(Val.HardwareItemTypeQty(handle, false), 2);
    EXPECT_EQ(Val.HardwareItemTypeQty(handle, true), 0);
}

} // namespace
