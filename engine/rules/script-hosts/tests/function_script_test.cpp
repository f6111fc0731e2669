/*
 * Tests the host of the script functions that rules call by name. Load writes a script file and
 * compiles it, and Call executes one of its functions with text parameters in a context that
 * carries the values, callbacks and order tables it may use. The tests follow what comes back: a
 * value, messages, articles passed to callbacks, and the state left for the next call. Several
 * calls in a test share one host, so leftovers of an earlier call would show in a later one.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/settings/settings.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/rules/script-hosts/function_script.h"
#include "engine/rules/script-library/func_script_val.h"
#include "engine/rules/tests/script_engine.h"

#include <gmock/gmock.h>

namespace {

// A test that does not call Load works with the functions of the sample catalogue.
class FunctionScript : public testing::Test {
protected:
    // The closing block goes on a line of its own after the routines, so positions in error
    // messages count from the start of the text given here.
    TScriptFunctii::TCompileResult Load(const QString& routines) {
        Engine.WriteFile("ScriptFunctii.txt", routines + "\nbegin end.");
        return Host.Compile();
    }
    TScriptFunctionResult Call(const QString& name, const QStringList& params = {}) {
        return Host.Execute(name, params, Context);
    }

    TScriptEngine Engine;
    TScriptFunctii Host{Engine};
    // Context is built from Val, so Val comes first. Tests change Val afterwards and expect the
    // next call to see it.
    TFuncScriptVal Val;
    TScriptFunctionContext Context{Val};
};

TEST_F(FunctionScript, RunsTheSampleCataloguesConditions) {
    // 60,600 grams are 60.6 in the unit of the parameter, just between the two limits tried below.
    Val.WeightGr = 60'600;
    EXPECT_TRUE(Host.EsteFunctiePlusIf("IFGLASSABOVE"));
    EXPECT_FALSE(Host.EsteFunctiePlusIf("ForSubSeries"));
    EXPECT_TRUE(Call("IfGlassAbove", {"60.5"}).IsTrue());
    EXPECT_FALSE(Call("IfGlassAbove", {"60.7"}).IsTrue());
}

// A condition that cannot be evaluated counts as true, so an error never silently passes for "no".
// Two takes 2 or 3 values because C has a default, and "2,5" fails since parameters need a decimal
// point.
TEST_F(FunctionScript, WhatGoesWrongIsAMessageAndCountsAsTrue) {
    Load(R"(function Two(A, B: Double; C: String = ''): Boolean; begin end;
            function Fails: Boolean;
            begin BlockSaveMsg := 'blocked'; WarnMsg := 'lost'; RaiseException('broken') end;)");
    const std::tuple<QString, QStringList, QString> cases[] = {
        {"Gone", {}, "Nu există funcția Gone"},
        {"Two", {"1"}, " - Funcția Two necesită minim 2 parametrii !"},
        {"Two", {"1", "2", "3", "4"}, " - Funcția Two necesită maxim 3 parametrii !"},
        {"Two",
         {"1", "2,5"},
         "Script Exception (TScriptFunctii)(Two): Could not convert '2,5' to a number"},
        {"Fails", {}, "Script Exception (TScriptFunctii)(Fails): broken"}};
    for (const auto& [name, params, error] : cases) {
        const TScriptFunctionResult result = Call(name, params);
        EXPECT_EQ(result.MsgErr, error);
        EXPECT_TRUE(result.IsTrue());
    }
    // RaiseException stands on the third line of the text; its column 65 includes the 12 spaces of
    // indentation.
    EXPECT_EQ(Engine.Log().last(), "ScriptFunctii.txt (3:65): broken");
    // After an error the blocking message is still delivered, while the warning is dropped.
    EXPECT_EQ(Call("Fails").MsgBlockSave, "blocked");
    EXPECT_EQ(Call("Fails").MsgWarn, "");
}

// Maybe first returns True and then leaves Result alone, so a value left from the first call would
// be noticed. Empty text, "0" and Null count as false; a procedure, having no result, counts as
// true.
TEST_F(FunctionScript, AResultStartsAsZeroAtEachCall) {
    Load(R"(function Maybe(N: Integer): Boolean; begin if N > 0 then Result := True end;
            function Echo(V: String): String; begin Result := V end;
            function Nothing: Variant; begin Result := Null end;
            procedure Quiet; begin end;)");
    EXPECT_TRUE(Call("Maybe", {"1"}).IsTrue());
    EXPECT_FALSE(Call("Maybe", {"0"}).IsTrue());
    EXPECT_FALSE(Call("Echo", {""}).IsTrue());
    EXPECT_FALSE(Call("Echo", {"0"}).IsTrue());
    EXPECT_TRUE(Call("Echo", {"OZ.30x28"}).IsTrue());
    EXPECT_FALSE(Call("Nothing").IsTrue());
    EXPECT_TRUE(Call("Quiet").IsTrue());
}

TEST_F(FunctionScript, HandsArticlesAndRuleCallsOn) {
    Load(R"(procedure Add; begin
              WarnMsg := FloatToStr(OV_AddItem('A', 2.5, 2, 'Alb', '', '', 'R', 9, 'Hinge') + OV_AddItem('', 1));
              OV_AddCutItem('B', 1200, 2, 1, 45, 90, 0, '', '', '', 'R', True, 'U');
              OV_AddCutItem2('C', 800);
              ExecFunc('BucPerArt', 'A1', '', 2.5);
              ProfilExp('P', 'Alb', 0.5);
            end;
            procedure BadTable; begin OV_AddItem('A', 1, 9) end;)");
    QStringList calls;
    Context.AddItem = [&](const TScriptItem& item) {
        EXPECT_EQ(item.SourceTable, TTipTabelScriptFunctii::Feronerie);
        calls << QString("%1 %2 %3 %4 %5 %6")
                     .arg(item.Code)
                     .arg(item.Quantity)
                     .arg(item.BaseColor, item.RabbetApplColor)
                     .arg(item.Price)
                     .arg(item.Description);
        // The warning shows the sum of both OV_AddItem calls. The one with an empty code never
        // arrives here and adds 0, so the text is "1,5".
        return 1.5;
    };
    Context.AddCutItem = [&](const TScriptCutItem& item) {
        calls << QString("%1 %2 %3 %4 %5 %6|%7|%8")
                     .arg(item.Code)
                     .arg(item.Length)
                     .arg(item.NumberOfPieces)
                     .arg(item.NumberOfCutedPieces)
                     .arg(item.Angle1)
                     .arg(item.RabbetApplColor, item.OptimizationNeeded, item.Positioning);
        return 0.0;
    };
    // Rule calls arrive as text with a decimal point, whatever the script's own number format.
    // ProfilExp comes under its name in capitals, with the values the script left out filled in.
    Host.ExecutaFunctie = [&](const QString& name, const QStringList& params) {
        calls << name + ':' + params.join(';');
        return true;
    };
    EXPECT_EQ(Call("Add").MsgWarn, "1,5");
    EXPECT_THAT(calls, testing::ElementsAre("A 2.5 Alb R 9 Hinge", "B 1200 2 1 45 R|X|U",
                                            "C 800 1 0 90 ||", "BucPerArt:A1;;2.5",
                                            "PROFILEXP:P;Alb;0.5;1;;-1;-1;;90;90"));
    // A source table of 9 is refused with an error that names the parameter, whereas the 2 used
    // above reaches the callback as Feronerie.
    EXPECT_TRUE(Call("BadTable").MsgErr.contains("SourceTable"));
}

// The script declares Val and WarnMsg as its own globals, so both calls use the same variables.
// Inner must start with an empty WarnMsg and its own Val, and Outer must then find "before " and
// its own values again.
TEST_F(FunctionScript, ANestedCallLeavesTheCallerItsOwn) {
    Load(R"(var Val: TFuncScriptVal; WarnMsg: String;
            procedure Inner; begin WarnMsg := WarnMsg + Val.CallerCode; OV_AddItem('lost', 1) end;
            procedure Outer; begin
              WarnMsg := 'before ';
              ExecFunc('Rule', 1);
              WarnMsg := WarnMsg + Val.CallerCode; OV_AddItem('kept', 1)
            end;)");
    Host.ExecutaFunctie = [&](const QString&, const QStringList&) {
        TFuncScriptVal other;
        other.CallerCode = "inner";
        // This context has no AddItem, so the article "lost" must not end up in the outer call's
        // list.
        EXPECT_EQ(Host.Execute("Inner", {}, {other}).MsgWarn, "inner");
        return true;
    };
    QStringList added;
    Context.AddItem = [&](const TScriptItem& item) { return added << item.Code, 0.0; };
    Val.CallerCode = "outer";
    EXPECT_EQ(Call("Outer").MsgWarn, "before outer");
    EXPECT_EQ(added, QStringList{"kept"});
}

// The loop's empty except block would swallow an ordinary error, yet the step limit must still end
// it. Keep stores Val in a global, but the object is lent for one call only, so Stale is refused.
TEST_F(FunctionScript, AfterAnEndlessLoopOrAForgedHandleTheNextCallWorks) {
    Engine.SetariOV().Scripts_MaxSteps = 100'000;
    Load(R"(var Kept: TFuncScriptVal;
            procedure Endless; begin while True do try except end end;
            procedure Forged; begin TZDClientDataSet(Val).First end;
            procedure Keep; begin Kept := Val end;
            procedure Stale; begin Kept.Left := 1 end;
            function Fine: Integer; begin Result := 7 end;)");
    EXPECT_TRUE(Call("Endless").MsgErr.contains("too many steps"));
    EXPECT_TRUE(Call("Forged").MsgErr.contains("typecast"));
    Call("Keep");
    EXPECT_TRUE(Call("Stale").MsgErr.contains("no longer"));
    EXPECT_EQ(Call("Fine").Value, 7);
    // Comes last because from here on every call is stopped.
    Engine.ServiceTerminated = [] { return true; };
    EXPECT_TRUE(Call("Fine").MsgErr.contains("stopped"));
}

// The stored value outlives a call: the second result is the first, "V65", followed by "B70" from
// the other series. After clearing, only "B70" is left.
TEST_F(FunctionScript, ReadsTheCatalogueOfItsSeriesAndKeepsValues) {
    Load(R"(function FirstCode: String; begin
              cdsProfileOpen; cdsProfile.Locate('Tip_Profil', 'Toc');
              Result := VarToStr(OV_GetPersistentVal('last')) + Copy(cdsProfile.FieldByName('Cod_Mag').AsString, 1, 3);
              OV_SetPersistentVal('last', Result)
            end;)");
    Val.PrSeries = SampleAluminiumSeries;
    EXPECT_EQ(Call("FirstCode").Value, "V65");
    Val.PrSeries = SamplePvcSeries;
    EXPECT_EQ(Call("FirstCode").Value, "V65B70");
    Host.OV_ClearPersistentVal();
    EXPECT_EQ(Call("FirstCode").Value, "B70");
}

// The script raises after changing both tables, so the order's settings must come back on failure
// too. One table is sorted by a named index and the other by field names, as each has to be
// restored in its own way.
TEST_F(FunctionScript, PutsTheOrdersTablesBack) {
    Load(R"(procedure Sort; begin
              cdsCons.IndexFieldNames := 'B'; cdsCons.Filter := 'A > 1'; cdsCons.Filtered := True;
              cdsCutDim.IndexFieldNames := 'B'; RaiseException('')
            end;)");
    TComandaCFU order(Engine);
    // Replaces the tables' columns with two plain ones, so the test does not depend on an order's
    // real fields.
    for (TZDClientDataSet* table : {&order.FConsum, &order.FcdsDimDebGen}) {
        table->Close();
        table->SetIndexFieldNames({});
        table->FieldDefs() = {{"A", TFieldKind::Int32}, {"B", TFieldKind::Int32}};
        table->CreateDataSet();
    }
    order.FConsum.AddIndex("ByA", "A");
    order.FConsum.SetIndexName("ByA");
    order.FcdsDimDebGen.SetIndexFieldNames("A");
    Context.CFU = &order;
    EXPECT_EQ(Call("Sort").MsgErr, "Script Exception (TScriptFunctii)(Sort): ");
    EXPECT_FALSE(order.FConsum.Filtered());
    EXPECT_EQ(order.FConsum.IndexName(), "ByA");
    EXPECT_EQ(order.FcdsDimDebGen.IndexFieldNames(), "A");
}

// SILL is deleted before the error about NET ends the call, and it stays deleted; the error does
// not undo earlier changes.
TEST_F(FunctionScript, DeletesAnAccessoryAndIsToldOfAnUnknownOne) {
    Load(R"(procedure Change; begin
              OV_AddAccessory('NET', 1);
              OV_DeleteAccessory('SILL');
              OV_AddOrModifyAccessory('NET', 1)
            end;)");
    EXPECT_EQ(Call("Change").MsgErr, ""); // without an order nothing happens
    TComandaCFU order(Engine);
    order.FAccesorii->FAccesorii.emplace_back().CodInitial = "SILL";
    Context.CFU = &order;
    EXPECT_EQ(Call("Change").MsgErr, "Script Exception (TScriptFunctii)(Change): În lista de "
                                     "accesorii nu există \"NET\" !");
    EXPECT_EQ(order.FAccesorii->Count(), 0);
}

// A failed compile offers no functions and writes no list of conditions. The position 1:20 is
// where Oops begins.
TEST_F(FunctionScript, OnlyAScriptThatCompilesListsItsFunctionsAsConditions) {
    Engine.FswBazaDeDateBlocata = false;
    Engine.DateCache().DeleteFile("ScriptFunctii_PlusIf.txt");
    EXPECT_EQ(Load("procedure A; begin Oops end;").ErrorPos, "1:20");
    EXPECT_TRUE(Engine.Log().last().contains("Undeclared identifier: 'Oops'"));
    EXPECT_FALSE(Host.ExistaFunctie("A"));
    EXPECT_FALSE(Engine.DateCache().FileExists("ScriptFunctii_PlusIf.txt"));

    Load("procedure A; begin end; function B: String; begin Result := 'T70' + 'T70b' end;");
    EXPECT_EQ(Engine.DateCache().OpenFile("ScriptFunctii_PlusIf.txt"), "A\r\nB\r\n");
    EXPECT_TRUE(Host.EsteFunctiePlusIf("b"));

    // Replaces only a literal that matches as a whole, so 'T70b' stays. The apostrophe has to be
    // written so that the script still compiles, and the change is compiled before the call.
    Host.ModificaCodInScript("T70", "it's");
    Host.Compile();
    EXPECT_EQ(Call("B").Value, "it'sT70b");
}

} // namespace
