/*
 * Runs Pascal scripts through the glass and cutting hosts and checks what comes back: prices,
 * messages, error texts and positions. The glass tests share a fixture that wraps a code and a
 * text in a one-row table and passes it to the host, which keeps compiled scripts between calls.
 * The cutting test runs one script over several windows and reads the rows that it appended.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/design/tests/window_of_outline.h"
#include "engine/rules/script-hosts/cutting_script.h"
#include "engine/rules/script-hosts/glass_script.h"
#include "engine/rules/tests/script_engine.h"

namespace {

class GlassScript : public testing::Test {
protected:
    TGlassScriptResult Run(const QString& code, const QString& text,
                           const TGlassScriptInput& pane = {}) {
        // Built anew for each call, so whatever carries over from one Run to the next is held by
        // Host.
        TClientDataSet row;
        row.FieldDefs() = {{"Cod", TFieldKind::WideString, 20}, {"Script", TFieldKind::WideMemo}};
        row.CreateDataSet();
        row.Append();
        row.FieldByName("Cod").SetValue(code);
        row.FieldByName("Script").SetValue(text);
        return Host.Execute(row, &Glasses, pane, Callbacks);
    }

    // Must stay above Host and Glasses: members are built in order of declaration, and both take
    // something from Engine.
    TScriptEngine Engine;
    TScriptTermopan Host{Engine};
    TDataSet& Glasses = *Engine.TabConsDeb().cdsTipuriUmplutura;
    TGlassScriptCallbacks Callbacks;
};

TEST_F(GlassScript, PricesByTheSampleCataloguesScript) {
    TDataSet& scripts = *Engine.TabConsDeb().cdsScriptPretTermopan;
    ASSERT_TRUE(scripts.Locate("Cod", "Oversize"));
    const auto price = [&](int width, int shape) {
        return Host
            .Execute(scripts, nullptr,
                     {.Price = 10, .Width = width, .Height = 2000, .Shape = shape}, {})
            .FinalPrice;
    };
    // 1000 by 2000 mm is 2 square metres, at a price of 10.
    EXPECT_DOUBLE_EQ(price(1000, 1), 20);
    EXPECT_DOUBLE_EQ(price(2000, 2), 4 * 10 * 1.25 * 1.3);
    EXPECT_EQ(Engine.ScriptFunctions().Runtime().CompileCount(), 1);
}

TEST_F(GlassScript, ReachesItsRowItsCallbacksAndItsMessages) {
    ASSERT_TRUE(Glasses.Locate("Denumire", "4-16-4 LowE"));
    const QString text = R"(var FinalPrice: Double; begin
        FinalPrice := OV_AddItem('EDGE', 2) + ConvertToBaseCurrency(GlassTableField('Grosime'), 'EUR');
        if Width > 0 then BlockSaveMsg := OVScriptCode;
        SquareRemark := SquareRemark + '!' end.)";
    // Without a currency callback the script's error leaves Execute as an exception and doesn't
    // end up in ErrorMsg.
    EXPECT_THROW(Run("ab", text), EScriptError);
    Callbacks.ConvertToBaseCurrency = [](double value, const QString&) { return value * 5; };
    const TGlassScriptResult first = Run("ab", text, {.Width = 1, .SquareRemark = "mind"});
    // The thickness 24 times 5; OV_AddItem adds 0 while it has no callback.
    EXPECT_EQ(first.FinalPrice, 120);
    EXPECT_EQ(first.BlockSaveMsg, "ab");
    EXPECT_EQ(first.SquareRemark, "mind!");

    Callbacks.AddItem = [](const TScriptPlace&, const QString&, double quantity) {
        return quantity;
    };
    // The cache goes by the code without regard to case, so "AB" still runs the first text: 120 +
    // 2. The new text counts only after ResetCache.
    const TGlassScriptResult second = Run("AB", "begin end.");
    EXPECT_EQ(second.FinalPrice, 122);
    EXPECT_EQ(second.BlockSaveMsg, "");
    Host.ResetCache();
    EXPECT_EQ(Run("AB", "begin end.").FinalPrice, 0);
}

TEST_F(GlassScript, TellsACompileErrorEachTime) {
    // The second round shows that a failed compile is reported again and the remark still passes
    // through.
    for (int i = 0; i < 2; ++i) {
        const TGlassScriptResult result = Run("bad", "begin\nOops end.", {.SquareRemark = "stays"});
        EXPECT_EQ(result.ErrorMsg + result.ErrorPos + result.SquareRemark,
                  "Undeclared identifier: 'Oops'2:1stays");
    }
}

TEST(CuttingScript, SeesEachWindowAndTheTables) {
    TScriptEngine engine;
    TScriptDebitare host(engine);
    TZDClientDataSet cuts;
    cuts.FieldDefs() = {{"Lung", TFieldKind::Float}};
    cuts.CreateDataSet();
    const QString text = R"(var Window, cdsCut, Runs: Integer; begin
        Inc(Runs);
        with TDataSet(cdsCut) do begin
          Append; FieldByName('Lung').AsFloat := TFereastraUsa(Window).Width + Runs; Post
        end;
        if RO_ProfilToc('Toc') and not RO_ProfilCcv('Toc') then WarningMsg := 'frame'
      end.)";
    for (double width : {1000, 700}) {
        const auto window = WindowOfOutline(engine, RectangleOutline(width, 1200));
        const TScriptMessages messages = host.Execute(text, window.get(), nullptr, &cuts);
        EXPECT_EQ(messages.ErrorMsg + messages.WarningMsg, "frame");
    }
    // Runs keeps its value between calls, so the second window gives 700 + 2.
    EXPECT_EQ(cuts.FieldByName("Lung").AsFloat(), 702);
    EXPECT_EQ(host.Execute(text, nullptr, nullptr, &cuts).ErrorMsg,
              "Script Exception (TScriptDebitare): The object is nil");
    // Column 72 of the script's fourth line is where Width is read from the nil window.
    EXPECT_EQ(engine.Log().last(), "Debitare_Script (4:72): The object is nil");
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(host.Execute("begin Oops end.", nullptr, nullptr, nullptr).ErrorPos, "1:7");
}

} // namespace
