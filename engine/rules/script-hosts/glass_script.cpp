/*
 * Runs the script that prices a glass unit and returns its price, remark and messages. Execute
 * takes the compiled script from FCache or builds it, fills its variables from the pane, runs it
 * and reads the results from those same variables; TryExecute wraps this and turns a script error
 * into a result. The functions offered to scripts are registered once and reach the current call's
 * data through FRun, which is set only while Execute is active. FCurrent holds on to the script
 * used last, so that its variables can be read afterwards.
 */
#include "engine/rules/script-hosts/glass_script.h"

#include "engine/core/engine_base.h"
#include "engine/rules/script-hosts/script_messages.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/text/string_list.h"
#include "platform/data/dataset.h"

#include <QScopedValueRollback>

namespace {

// Pairs each message variable with the result field it fills. Both GlassVariables and Execute walk
// this table, so a message added here is declared, cleared and read back without further code.
constexpr std::pair<const char*, QString TGlassScriptResult::*> GlassMessages[] = {
    {"WarningMsg", &TGlassScriptResult::WarningMsg},
    {"ErrorMsg", &TGlassScriptResult::ErrorMsg},
    {"BlockSaveMsg", &TGlassScriptResult::BlockSaveMsg},
    {"BlockReportsMsg", &TGlassScriptResult::BlockReportsMsg},
    {"ReportsMsg", &TGlassScriptResult::ReportsMsg}};

// Serves for declaring as well as for setting, which keeps the two lists of names identical.
// FinalPrice and the messages are outputs; they are listed so that each run starts them at 0 and
// empty.
TScriptVariables GlassVariables(const TGlassScriptInput& pane) {
    TScriptVariables variables = {{"GlazingCode", pane.GlazingCode},
                                  {"GlazingName", pane.GlazingName},
                                  {"GlazingThickness", pane.GlazingThickness},
                                  {"Price", pane.Price},
                                  {"PriceOfMaterials", pane.PriceOfMaterials},
                                  {"LossPercent", pane.LossPercent},
                                  {"Width", pane.Width},
                                  {"Height", pane.Height},
                                  {"Shape", pane.Shape},
                                  {"HasArc", pane.HasArc},
                                  {"MinSurface", pane.MinSurface},
                                  {"Weight", pane.Weight},
                                  {"CanSpin", pane.CanSpin},
                                  {"LeftPrCode", pane.LeftPrCode},
                                  {"RightPrCode", pane.RightPrCode},
                                  {"TopPrCode", pane.TopPrCode},
                                  {"BottomPrCode", pane.BottomPrCode},
                                  {"ProfileSeries", pane.ProfileSeries},
                                  {"SalesAreas", pane.SalesAreas},
                                  {"PriceFormattingSet", pane.PriceFormattingSet},
                                  {"HasInternalSashBars", pane.HasInternalSashBars},
                                  {"HasAppliedSashBars", pane.HasAppliedSashBars},
                                  {"SquareRemark", pane.SquareRemark},
                                  {"FinalPrice", 0}};
    for (const auto& message : GlassMessages)
        variables.emplace_back(message.first, QString());
    return variables;
}

} // namespace

// Error stays beside the script, so one that failed to compile reports the same error again from
// the cache without a second attempt.
struct TScriptTermopan::TCompiled {
    std::unique_ptr<TScript> Script;
    TScriptMessages Error = {};
};

// Only refers to the arguments of one Execute call, so it must not outlive that call.
struct TScriptTermopan::TRun {
    const TDataSet* Glass;
    const TGlassScriptCallbacks& Callbacks;
};

// The functions capture this and look at FRun when they are called, not when they are registered,
// because a cached script is run again later with other data and callbacks.
TScriptTermopan::TScriptTermopan(TOVEngineBase& engine)
    : FOVEng(engine), FLibrary(engine.ScriptFunctions().NewLibrary()) {
    FLibrary->Add("function OV_AddItem(Code: String; Quantity: Double): Double",
                  [this](TScriptCall& call, const QString& code, double quantity) {
                      // Spent before the callback is looked up, so a dropped article costs the
                      // script as much as one that is taken.
                      call.Spend(200);
                      return FRun && FRun->Callbacks.AddItem
                                 ? FRun->Callbacks.AddItem(call.Place(), code, quantity)
                                 : 0;
                  });
    FLibrary->Add(
        "function GlassTableField(AFieldN: String): Variant", [this](const QString& name) {
            const TField* field = FRun && FRun->Glass ? &FRun->Glass->FieldByName(name) : nullptr;
            return field && !field->IsNull() ? field->Value() : QVariant::fromValue(nullptr);
        });
    FLibrary->Add("function ConvertToBaseCurrency(AValue: Double; const ACurrency: String): Double",
                  [this](double value, const QString& currency) {
                      if (!FRun || !FRun->Callbacks.ConvertToBaseCurrency)
                          throw Exception("No currency can be converted here");
                      return FRun->Callbacks.ConvertToBaseCurrency(value, currency);
                  });
}

std::shared_ptr<TScriptTermopan::TCompiled>
TScriptTermopan::CompiledScript(const TDataSet& cdsScript) {
    const QString code = cdsScript.FieldByName("Cod").AsString();
    // Only the code is compared, not the script's text: changed text under a known code takes
    // effect after ResetCache.
    if (const auto known = FCache.value(code.toUpper()))
        return known;
    TFunctions& functions = FOVEng.ScriptFunctions();
    const auto compiled = std::make_shared<TCompiled>(TCompiled{functions.NewScript(FLibrary)});
    DeclareVariables(*compiled->Script, GlassVariables({}));
    compiled->Script->DeclareVariable("OVScriptCode", "String", code);
    try {
        compiled->Script->Compile(
            functions.Translated(cdsScript.FieldByName("Script").AsString()).Text());
    } catch (const EScriptError& error) {
        compiled->Error = TScriptMessages::Of(error);
    }
    // Stored after a failed compile too; Execute recognises that case by IsCompiled.
    FCache.insert(code.toUpper(), compiled);
    return compiled;
}

TGlassScriptResult TScriptTermopan::Execute(const TDataSet& cdsScript, const TDataSet* cdsTermopan,
                                            const TGlassScriptInput& pane,
                                            const TGlassScriptCallbacks& callbacks) {
    const TRun run{cdsTermopan, callbacks};
    // Puts the previous FRun back on return and on an exception, so if a callback starts another
    // script, the outer one finds its own glass and callbacks again.
    const QScopedValueRollback innermost(FRun, &run);
    // The local pointer keeps the script alive through the run even if a callback resets the cache
    // or replaces FCurrent. FCurrent is set before the compile check, so it can also be a script
    // that did not compile.
    const std::shared_ptr<TCompiled> compiled = FCurrent = CompiledScript(cdsScript);
    TScript& script = *compiled->Script;

    TGlassScriptResult result;
    result.SquareRemark = pane.SquareRemark;
    result.ErrorMsg = compiled->Error.ErrorMsg;
    result.ErrorPos = compiled->Error.ErrorPos;
    if (!script.IsCompiled())
        return result;
    // Globals survive between runs, so all the variables are set anew; otherwise a message or
    // price of the previous pane would show up in this one.
    SetVariables(script, GlassVariables(pane));
    script.Run();
    result.FinalPrice = RealOfVariable(script, "FinalPrice");
    result.SquareRemark = TextOfVariable(script, "SquareRemark");
    for (const auto& [name, message] : GlassMessages)
        result.*message = TextOfVariable(script, name);
    return result;
}

// A failed run gives a fresh result: messages the script had set before the error are lost, and
// the remark is the pane's own.
TGlassScriptResult TScriptTermopan::TryExecute(const TDataSet& cdsScript,
                                               const TDataSet* cdsTermopan,
                                               const TGlassScriptInput& pane,
                                               const TGlassScriptCallbacks& callbacks) {
    try {
        return Execute(cdsScript, cdsTermopan, pane, callbacks);
    } catch (const EScriptError& error) {
        TGlassScriptResult failed;
        failed.SquareRemark = pane.SquareRemark;
        failed.ErrorMsg = error.Message();
        failed.ErrorPos = error.Place.Position();
        return failed;
    }
}

void TScriptTermopan::ResetCache() {
    FCache.clear();
    FCurrent.reset();
}

TScript* TScriptTermopan::ScriptEng() const {
    return FCurrent ? FCurrent->Script.get() : nullptr;
}

// Gives Null before the first script and after ResetCache, where ScriptVarDouble gives 0.
QVariant TScriptTermopan::ScriptVar(const QString& name) const {
    return (ScriptEng() ? ScriptEng()->Variable(name) : TScriptValue::Null()).ToVariant();
}

double TScriptTermopan::ScriptVarDouble(const QString& name) const {
    return ScriptEng() ? RealOfVariable(*ScriptEng(), name) : 0;
}
