/*
 * Builds the library of script functions and classes that all scripts of an engine share, and
 * makes scripts that run on it. The TFunctions constructor fills FLibrary and FHelp once, through
 * one TFunctionList; NewLibrary then hands out copies for a host to extend, and NewScript joins
 * such a library to the shared runtime. Limits and locale are brought up to date in Runtime, which
 * NewScript goes through for each script. Many registered functions hold the engine by reference,
 * so the engine has to outlive the libraries, copies included.
 */
#include "engine/rules/script-library/script_functions.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/report_definitions.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/model/frame.h"
#include "engine/model/model_state.h"
#include "engine/model/opening.h"
#include "engine/rules/script-library/func_script_val.h"
#include "engine/rules/script-library/function_list.h"
#include "engine/rules/script-library/object_model.h"
#include "foundation/text/lists.h"
#include "foundation/translation/design_data.h"
#include "platform/base/code_pages.h"

namespace {

constexpr char AccessoryCategory[] = "OrvantaAcc";

/// Common units serve dialogs and calculations alike, so every script must know these names.
void AddReportPlaceholders(TFunctionList& list) {
    // Takes the raw call and reads no arguments, so one handler fits heads with different
    // parameters.
    const auto nothing = [](TScriptCall&) { return TScriptValue::Null(); };
    list.Add(EngineCategory,
             "function OV_LoadImage(OVEngine, AfrxComponent, AImageFile: String; "
             "MessageIfFileDoesNotExist: Boolean = True)",
             nothing);
    list.Add(EngineCategory,
             "function OV_LoadImage2(AfrxComponent, AImageFile: String; MessageIfFileDoesNotExist: "
             "Boolean = True)",
             nothing);
    list.Add(AccessoryCategory, "procedure OV_DrawSelectedAcc(AfrxImageControl: String)", nothing);
    // False and not Null, since the head promises a Boolean that scripts test in conditions.
    list.Add(EngineCategory, "function OV_ValueExists(ValueName: String): Boolean",
             [](TScriptCall&) { return false; });
}

// These functions answer for the accessory that is selected in the engine at the moment of the
// call.
void AddAccessoryFunctions(TFunctionList& list, TOVEngineBase& engine) {
    // Looked up anew in each call, because the selection changes while the library stays the same.
    // The result can be empty, so it is tested before use.
    const auto holder = [&engine] { return OpeningWithSash(engine.VarDefO().SelectedAcc.Ochi); };
    list.Add(AccessoryCategory, "function OV_HardwareItemQty(ItemCode: String): Double",
             [holder](const QString& code) {
                 return holder() ? CantitateArtFeroInSet(*holder(), code) : 0;
             });
    list.Add(AccessoryCategory, "function OV_HardwareItemTypeQty(ItemType: String): Double",
             [holder](const QString& type) {
                 return holder() ? CantitateTipArtFeroInSet(*holder(), type, ppNu) : 0;
             });
    list.Add(AccessoryCategory, "function OV_FalseMullion: Boolean", [holder] {
        // Each link may be missing: the opening, its sash, or the mullion profile of the sash. A
        // profile with an empty Cod also counts as no mullion.
        const TRama* sash = holder() ? holder()->Rama() : nullptr;
        const TProfil* mullion = sash ? sash->PProfilStulp() : nullptr;
        return mullion && !mullion->Cod.isEmpty();
    });
    list.Add(AccessoryCategory,
             "function OV_AccScriptParamValue(AListaAccScriptIndex: Integer; AParamName: String): "
             "Variant",
             [&engine](int index, const QString& name) {
                 const std::vector<TAccCuScript>& entries = engine.DefRapoarte().ListaAccScript;
                 // The index comes from a script, so both ends are checked before the cast: -1
                 // would otherwise become a huge size_t. With three entries, 0 to 2 are valid and
                 // 3 gives a null Variant.
                 return index >= 0 && index < std::ssize(entries)
                            ? ValoareAccScript(entries[size_t(index)], name)
                            : QVariant::fromValue(nullptr);
             });
}

void AddCatalogueFunctions(TFunctionList& list, TOVEngineBase& engine) {
    list.Add(EngineCategory, "function OV_GalerixDataBase: Boolean",
             [&engine] { return engine.BazaDeDateBlocata(); });
    list.Add(EngineCategory, "function OV_AddFieldListOfCodeValues(AFieldName: String): String",
             [&engine](const QString& field) {
                 // A field without a list gives a null pointer here, which the script sees as an
                 // empty text.
                 const TListaCodDen* values =
                     engine.StrLists().ListeCodDenCampuriSup.ItemByName(field);
                 return values ? values->ListaCod().Text() : QString();
             });
    list.Add(EngineCategory, "function OV_TranslateTableField(Text: String): String",
             [&engine](const QString& text) {
                 return engine.TradDate().TraduceBazaDeDate(ttTabeleScript, text);
             });
}

} // namespace

// The table functions receive this object and keep references to it and to Tables. It must
// therefore stay at its address and outlive the libraries copied from FLibrary.
TFunctions::TFunctions(TOVEngineBase& engine) : Tables(engine), FEngine(engine) {
    FRuntime.OnShowMessage = [&engine](const QString& text) { engine.ShowMessage(text); };
    // ServiceTerminated is an optional callback: where it is not set, the host never counts as
    // stopping.
    FRuntime.IsHostStopping = [&engine] {
        return engine.ServiceTerminated && engine.ServiceTerminated();
    };
    AddModelClasses(FLibrary);
    AddScriptValuesClass(FLibrary);
    TFunctionList list{FLibrary, FHelp};
    AddValueFunctions(list);
    AddReportPlaceholders(list);
    AddAccessoryFunctions(list, engine);
    AddCatalogueFunctions(list, engine);
    AddTableFunctions(list, engine, *this);
}

// A copy, so that what one host adds or declares again reaches neither FLibrary nor the library of
// another host.
std::shared_ptr<TScriptLibrary> TFunctions::NewLibrary() const {
    return std::make_shared<TScriptLibrary>(FLibrary);
}

// Limits are copied from the settings on each call, so a changed setting holds from the next call
// on. The locale is rebuilt only when the engine's format settings differ from those in FLocale.
// FLocale starts empty, and an empty optional differs from every value, so the first call always
// builds it.
TScriptRuntime& TFunctions::Runtime() {
    const TSetariOV& settings = FEngine.SetariOV();
    FRuntime.Limits = {settings.Scripts_MaxSteps, settings.Scripts_MaxDepth,
                       settings.Scripts_MaxSize};
    if (FLocale != FEngine.VarOV().AFormatSettings) {
        FLocale = FEngine.VarOV().AFormatSettings;
        FRuntime.Locale = TScriptLocale::From(*FLocale);
        // Has to follow the line above, which replaces the whole Locale and would wipe out a code
        // page set earlier.
        FRuntime.Locale.CodePage = InstalledCodePage;
    }
    return FRuntime;
}

// Passes Runtime() and not FRuntime, which would leave the script with the limits and locale of
// some earlier call.
std::unique_ptr<TScript> TFunctions::NewScript(std::shared_ptr<const TScriptLibrary> library) {
    auto script = std::make_unique<TScript>(std::move(library), Runtime());
    // Scripts only hand these on: each function knows its engine.
    script->DeclareVariable("OVEngine", "Variant", "1");
    script->DeclareVariable("OVParentReport", "Variant", 0);
    return script;
}

// The translation changes the list in place; the caller's script text stays as it was.
TStringList TFunctions::Translated(const QString& script) const {
    TStringList lines = CreeazaListaDinText(script);
    FEngine.TradDate().TraduceTrsTextScript(lines);
    return lines;
}
