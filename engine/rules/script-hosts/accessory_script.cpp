#include "engine/rules/script-hosts/accessory_script.h"

#include "engine/core/engine_base.h"
#include "engine/markups/markup_text.h"
#include "engine/model/accessories.h"
#include "engine/model/model_state.h"
#include "engine/rules/script-hosts/accessory_cache.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/drawing/canvas.h"
#include "foundation/translation/translation_engine.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

namespace {

constexpr char CommonUnitName[] = "CommonUnit";
constexpr char AccessoryErrorPrefix[] = "Script Exception (TScriptAccesorii): ";

/// Looked up at each use: a callback may have changed the list.
TAccesoriu& EntryOf(const TAccessoryRun& run) {
    return Existing(run.Accesorii->PAccesoriu(run.IndexAcc), "accessory at this index");
}

TAccScriptCache& CacheOf(const TAccessoryRun& run) {
    return EntryOf(run).Cache(run.Script.Kind);
}

/// A parameter's value as a variable of that kind can take it.
TScriptValue AdjustedTo(std::optional<TScriptKind> kind, const TScriptValue& value) {
    if (kind == TScriptKind::Integer || kind == TScriptKind::Real)
        return value.IsNumber() || value.IsBoolean() ? value : 0;
    if (kind == TScriptKind::Text && value.IsNull())
        return QString();
    if (kind == TScriptKind::Boolean && value.IsText())
        return !value.Text().isEmpty();
    return value;
}

std::vector<TTipFiltruInternDesenAcc> SidesOf(TTipFiltruDesenAcc filter) {
    using enum TTipFiltruInternDesenAcc;
    switch (filter) {
    case TTipFiltruDesenAcc::Int:
        return {Int};
    case TTipFiltruDesenAcc::Ext:
        return {Ext};
    case TTipFiltruDesenAcc::IntExt:
        return {Int, Ext};
    case TTipFiltruDesenAcc::ExtInt:
        return {Ext, Int};
    default:
        return {Nedefinit};
    }
}

/// Nothing for a drawing of no size, or of an absurd one.
std::optional<double> ZoomToFit(const TAccScriptCache& cache, const TAccessoryDrawingArea& area) {
    const auto isSane = [](float size) { return size >= 0.1f && size <= 1e6f; };
    if (!isSane(cache.CacheWidth) || !isSane(cache.CacheHeight))
        return {};
    const double scaledWidth = cache.InWidth * cache.OutScale;
    const double scaledHeight = cache.InHeight * cache.OutScale;
    const bool isScaled = scaledWidth != 0 && scaledHeight != 0;
    const double zoom = std::min(area.MaxDrawW / (isScaled ? scaledWidth : cache.CacheWidth),
                                 area.MaxDrawH / (isScaled ? scaledHeight : cache.CacheHeight));
    return std::isfinite(zoom) ? std::optional(zoom) : std::nullopt;
}

} // namespace

class TScriptAccesorii::TOneRun {
public:
    TOneRun(TScriptAccesorii& host, const TAccessoryRun& run, QList<TOVNameValuePair> parameters)
        : FHost(host), FEngine(host.FOVEng), FFunctions(FEngine.ScriptFunctions()), FRequest(run),
          FParameters(std::move(parameters)),
          FMethods(FEngine, host,
                   run.Accesorii ? TAccessoryMethods::TTarget() : host.Target(false)) {}

    TScriptMessages Execute() {
        const QScopedValueRollback innermost(FHost.FRun, this);
        if (FRequest.Accesorii) {
            EntryOf(FRequest).swModificat = true;
            CacheOf(FRequest).OutScriptCache.clear();
        }
        TScriptMessages messages = Compile();
        if (messages.ErrorMsg.isEmpty())
            messages = RunCompiled();
        if (FRequest.Accesorii && FRequest.Accesorii->PAccesoriu(FRequest.IndexAcc)) {
            TAccScriptCache& cache = CacheOf(FRequest);
            cache.OutErrorMsg = messages.ErrorMsg;
            cache.OutErrorPos = messages.ErrorPos;
            cache.OutErrorUnit = messages.ErrorUnit;
            cache.OutWarningMsg = messages.WarningMsg;
            cache.swReScript |= !messages.ErrorMsg.isEmpty();
        }
        return messages;
    }

    TScriptValue CallMethod(TScriptCall& call) {
        constexpr int stepsOfACall = 200;
        call.Spend(stepsOfACall);
        TCacheScriptCall record{call.Name, {}};
        for (const TScriptValue& argument : call.Arguments)
            record.Params << argument.ToVariant();
        const TScriptValue answer = FMethods.Perform(record, call.Place());
        FCalls.push_back(std::move(record));
        return answer;
    }

private:
    TScriptVariables HostVariables() const {
        return {{"FinalPrice", 0},
                {"UgValue", 0},
                {"U_Value", 0},
                {"Description", QString()},
                {"MaxDrawW", FHost.FArea.MaxDrawW},
                {"MaxDrawH", FHost.FArea.MaxDrawH},
                {"CanvasDPI", FHost.FCanvasDPI},
                {"ViewFromInside", FRequest.Script.Kind != TTipScriptAcc::DesenVExt},
                {"WarningMsg", QString()},
                {"ErrorMsg", QString()}};
    }

    void StartScript() {
        FHost.FScriptEng = FScript = FFunctions.NewScript(FHost.FLibrary);
        DeclareVariables(*FScript, HostVariables());
        for (const char* name :
             {"Scale", "rho_FactorReflexieExt", "tau_FactorTransmisieExt", "OffsetX", "OffsetY"})
            FScript->DeclareVariable(name, "Variant", TScriptValue::Null());
        QStringList names = ComputedAccessoryParameterNames();
        for (const TOVNameValuePair& parameter : std::as_const(FParameters))
            names << parameter.Name;
        for (const QString& name : std::as_const(names))
            if (!FScript->VariableKind(name) && !FHost.FLibrary->Declares(name))
                FScript->DeclareVariable(name, "Variant");
    }

    TScriptMessages Compile() {
        const QString commonUnit = FFunctions.Translated(FRequest.Script.CommonUnit).Text();
        if (FRequest.swPtDebug)
            try {
                StartScript();
                FScript->Compile(commonUnit);
            } catch (const EScriptError& error) {
                return {error.Message(), error.Place.Position(), CommonUnitName, {}};
            }
        FFunctions.Tables.ClearUsed();
        FCalls.clear();
        StartScript();
        FScript->OnUnit = [commonUnit](const QString& name) {
            const bool isCommon = name.compare(CommonUnitName, Qt::CaseInsensitive) == 0;
            return isCommon ? std::optional(commonUnit) : std::nullopt;
        };
        try {
            TStringList lines = FFunctions.Translated(FRequest.Script.Text);
            TCalculareAdausuriText::PreiaPriceVarScript(lines, FRequest.TextAdausuri);
            FScript->Compile(lines.Text());
            return {};
        } catch (const EScriptError& error) {
            return TScriptMessages::Of(error);
        } catch (const Exception& error) {
            return {error.Message(), {}, {}, {}};
        }
    }

    TScriptMessages RunCompiled() {
        TSelectedAcc& selected = FEngine.VarDefO().SelectedAcc;
        const QScopedValueRollback keepSelection(selected);
        if (FRequest.Accesorii) {
            selected.Ochi = FRequest.Accesorii->OchiDeCareApartine(FRequest.IndexAcc);
            selected.Ochi2 = FRequest.Accesorii->Ochi2DeCareApartine(FRequest.IndexAcc);
        }
        try {
            PassParameters();
            SetVariables(*FScript, HostVariables());
            FScript->Run();
            FHost.FArea.MaxDrawW = FScript->Variable("MaxDrawW").OrEmpty().AsInt32();
            FHost.FArea.MaxDrawH = FScript->Variable("MaxDrawH").OrEmpty().AsInt32();
            const TScriptMessages messages{TextOfVariable(*FScript, "ErrorMsg"),
                                           {},
                                           {},
                                           TextOfVariable(*FScript, "WarningMsg")};
            if (FRequest.Accesorii) {
                StoreResults();
                TakeBackParameters();
            }
            return messages;
        } catch (const EScriptError& error) {
            return TScriptMessages::Of(error, AccessoryErrorPrefix);
        } catch (const Exception& error) {
            return {AccessoryErrorPrefix + error.Message(), {}, {}, {}};
        }
    }

    void PassParameters() {
        for (const auto& [name, value] : std::as_const(FParameters))
            try {
                FScript->SetVariable(name, AdjustedTo(FScript->VariableKind(name),
                                                      TScriptValue::FromVariant(value)));
            } catch (const Exception& error) {
                FEngine.ShowMessage(
                    QString(
                        "Eroare la scrierea in script a parametrului %1 cu valoarea \"%2\".\r\n%3")
                        .arg(name, value.toString(), error.Message()));
            }
    }

    void StoreResults() {
        const auto real = [&](const char* name) { return RealOfVariable(*FScript, name); };
        const TAccessoryScript& script = FRequest.Script;
        TAccScriptCache cache = CacheOf(FRequest);
        if (!script.Text.isEmpty() && !script.CommonUnit.isEmpty())
            cache.swReScript = false;
        cache.DataModifScript = script.DataModifScript;
        cache.DataCalcul = QDateTime::currentDateTime();
        RememberScriptInputs(cache, FParameters);
        cache.OutUsedScriptTablesList = FFunctions.Tables.UsedList();
        cache.CacheWidth = FMethods.Width();
        cache.CacheHeight = FMethods.Height();
        cache.OutMaxDrawW = FHost.FArea.MaxDrawW;
        cache.OutMaxDrawH = FHost.FArea.MaxDrawH;
        cache.OutScale = real("Scale");
        cache.OutFinalPrice = real("FinalPrice");
        cache.OutU_Value = real("U_Value") != 0 ? real("U_Value") : real("UgValue");
        cache.Out_rho_FactorReflexieExt = real("rho_FactorReflexieExt");
        cache.Out_tau_FactorTransmisieExt = real("tau_FactorTransmisieExt");
        cache.SetOutDescription(FEngine.TrsEng().LangASCIIName(),
                                TextOfVariable(*FScript, "Description"));
        cache.OutOffsetX = FScript->Variable("OffsetX").ToVariant();
        cache.OutOffsetY = FScript->Variable("OffsetY").ToVariant();
        cache.OutScriptCache = std::exchange(FCalls, {});
        if (script.Kind == TTipScriptAcc::DesenVExt)
            MirrorScriptCalls(cache.OutScriptCache, cache.CacheWidth, FScript->Runtime().Locale);
        CacheOf(FRequest) = std::move(cache);
    }

    /// A script may change its own parameters, or compute one in a function of its name.
    void TakeBackParameters() {
        QList<TOVNameValuePair> own = EntryOf(FRequest).ScriptParams;
        for (auto& [name, value] : own)
            try {
                const TScriptRoutineInfo* routine = FScript->FindRoutine(name);
                const bool isComputed =
                    routine && routine->IsFunction && routine->RequiredCount == 0;
                value = (isComputed ? FScript->Call(name) : FScript->Variable(name)).ToVariant();
            } catch (const EScriptAborted&) {
                throw;
            } catch (const Exception&) {
                FEngine.ShowMessage("Eroare la citirea parametrului " + name +
                                    " din script.\r\n"
                                    "Dacă acest parametru este definit ca funcție atunci trebuie "
                                    "luat în considerare ca în acest moment scriptul nu a execuat "
                                    "încă blocul principal begin...end.\r\n");
            }
        EntryOf(FRequest).ScriptParams = own;
    }

    TScriptAccesorii& FHost;
    TOVEngineBase& FEngine;
    TFunctions& FFunctions;
    const TAccessoryRun& FRequest;
    QList<TOVNameValuePair> FParameters;
    TAccessoryMethods FMethods;
    std::shared_ptr<TScript> FScript;
    TScriptCacheCalls FCalls;
};

TScriptAccesorii::TScriptAccesorii(TOVEngineBase& engine)
    : FOVEng(engine), FLibrary(engine.ScriptFunctions().NewLibrary()) {
    for (const QString& declaration : TAccessoryMethods::Declarations())
        FLibrary->Add(declaration, [this](TScriptCall& call) {
            return Existing(FRun, "accessory script under way").CallMethod(call);
        });
}

void TScriptAccesorii::InitDrawing(TVCLCanvasEml* canvas, const TAccessoryDrawingArea& area) {
    FZDCanvas = canvas;
    FArea = area;
    FCanvasDPI = canvas ? canvas->CanvasDPI() : 96;
}

TAccessoryMethods::TTarget TScriptAccesorii::Target(bool isReplay) const {
    return {
        FZDCanvas, {FArea.DepX + FArea.Border, FArea.DepY + FArea.Border}, FCacheZoom, isReplay};
}

bool TScriptAccesorii::TrebuieRecalculatScriptul(TTipScriptAcc kind, TAccesorii& accessories,
                                                 int index,
                                                 const QDateTime& dataModifScript) const {
    const QList<TOVNameValuePair> parameters = AccessoryScriptParameters(accessories, index, false);
    return IsScriptCacheStale(FOVEng, accessories.PAccesoriu(index)->Cache(kind), kind,
                              dataModifScript, parameters);
}

TAccessoryRunResult TScriptAccesorii::Execute(const TAccessoryRun& run) {
    if (FZDCanvas) {
        FZDCanvas->RAREziva.SetStyle(bsSolid);
        FZDCanvas->RAREziva.SetColor(Qt::black);
        FZDCanvas->RARAze.SetStyle(psSolid);
        FZDCanvas->RARAze.SetColor(Qt::black);
    }
    const QList<TOVNameValuePair> parameters =
        run.Accesorii ? AccessoryScriptParameters(*run.Accesorii, run.IndexAcc, run.ParamsInit)
                      : run.ScriptParams;
    TScriptMessages messages;
    const bool mustRun = run.swPtDebug || !run.Accesorii ||
                         IsScriptCacheStale(FOVEng, CacheOf(run), run.Script.Kind,
                                            run.Script.DataModifScript, parameters);
    if (mustRun) {
        const auto tell = [&](bool isUnderWay) {
            if (run.ProcSetIgnoraScript)
                run.ProcSetIgnoraScript(isUnderWay);
        };
        tell(true);
        const auto tellEnd = qScopeGuard([&] { tell(false); });
        FCacheZoom = 1;
        messages = TOneRun(*this, run, parameters).Execute();
    }
    if (messages.ErrorMsg.isEmpty())
        Replay(run, messages);
    if (!messages.ErrorMsg.isEmpty() && FZDCanvas) {
        FZDCanvas->RAREziva.SetStyle(bsClear); // or the text would stand black on black
        FZDCanvas->TextOut(FArea.DepX, FArea.DepY, messages.ErrorMsg);
    }
    return {messages, mustRun};
}

void TScriptAccesorii::Replay(const TAccessoryRun& run, TScriptMessages& messages) {
    messages = {};
    if (!run.Accesorii)
        return;
    const TAccScriptCache cache = CacheOf(run);
    messages = {cache.OutErrorMsg, cache.OutErrorPos, cache.OutErrorUnit, cache.OutWarningMsg};
    if (run.Script.Kind == TTipScriptAcc::Desen || run.Script.Kind == TTipScriptAcc::DesenVExt) {
        const std::optional<double> zoom = ZoomToFit(cache, FArea);
        if (!zoom)
            return;
        FCacheZoom = *zoom;
    }
    TAccessoryMethods methods(FOVEng, *this, Target(true));
    QStringList warnings = {messages.WarningMsg};
    for (TTipFiltruInternDesenAcc side : SidesOf(run.Filtru)) {
        methods.FFiltruDesen = side;
        for (const TCacheScriptCall& call : cache.OutScriptCache)
            try {
                methods.Perform(call);
            } catch (const EBadScriptCall& error) {
                warnings << error.Message();
            }
    }
    warnings.removeAll(QString());
    warnings.removeDuplicates();
    messages.WarningMsg = warnings.join("\r\n");
}
