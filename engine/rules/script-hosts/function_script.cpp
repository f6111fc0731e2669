/*
 * Compiles the functions of a catalogue file into one script and calls them by name with text
 * parameters. Execute checks the name and the parameter count, sets the script's variables, lets
 * Run make the call, and collects the value and the messages. All calls share that script, so a
 * call within a call saves the outer one's variables and context and puts them back. Compile
 * replaces the script and reads the name lists beside it, while Restart keeps the script and
 * resets its state.
 */
#include "engine/rules/script-hosts/function_script.h"

#include "engine/core/engine_base.h"
#include "engine/model/order.h"
#include "engine/rules/script-hosts/script_messages.h"
#include "engine/rules/script-library/func_script_val.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/translation/messages.h"
#include "platform/script/formatting.h"

namespace {

constexpr char FunctionsFile[] = "ScriptFunctii.txt";
constexpr char ConditionsFile[] = "ScriptFunctii_PlusIf.txt";

// Ties each message variable of the script to its field in the result. StartScript declares them,
// CallVariables empties them and Run reads them back, all from this one table.
const std::array<std::pair<QString, QString TScriptFunctionResult::*>, 5>& MessageVariables() {
    static const std::array<std::pair<QString, QString TScriptFunctionResult::*>, 5> variables = {{
        {"BlockSaveMsg", &TScriptFunctionResult::MsgBlockSave},
        {"BlockReportsMsg", &TScriptFunctionResult::MsgBlockReports},
        {"ErrorMsg", &TScriptFunctionResult::MsgErr},
        {"WarnMsg", &TScriptFunctionResult::MsgWarn},
        {"ReportsMsg", &TScriptFunctionResult::MsgReports},
    }};
    return variables;
}

/// Those that the host sets before each call.
TScriptVariables CallVariables(const TScriptValue& val) {
    // The messages start empty, so that a call does not report what the call before it left in
    // them.
    TScriptVariables variables = {{"OVEngine", "1"}, {"OVParentReport", 0}, {"Val", val}};
    for (const auto& message : MessageVariables())
        variables.emplace_back(message.first, QString());
    return variables;
}

// Parameters arrive as text, and those meant for a Real parameter are turned into numbers here:
// "2.5" becomes 2.5. There must be no more of them than the routine declares, which CountError
// checks beforehand.
std::vector<TScriptValue> ArgumentsFor(const TScriptRoutineInfo& routine,
                                       const QStringList& params) {
    std::vector<TScriptValue> arguments(params.begin(), params.end());
    for (size_t i = 0; i < arguments.size(); ++i)
        if (routine.Parameters[i].Kind == TScriptKind::Real)
            arguments[i] = arguments[i].AsReal();
    return arguments;
}

/// How a table of the order was sorted before a script had it.
struct TTableOrder {
    // The two index texts are read from Table when the entry is made, so Table must stay the first
    // member, and the entry must be made before the script runs.
    TClientDataSet& Table;
    QString IndexName = Table.IndexName();
    QString IndexFieldNames = Table.IndexFieldNames();

    void Restore() const {
        // A filter is not remembered: the table comes back unfiltered, even if it was filtered
        // before the call.
        if (Table.Filtered())
            Table.SetFiltered(false);
        if (Table.IndexName() == IndexName && Table.IndexFieldNames() == IndexFieldNames)
            return;
        // A client dataset sorts either by a named index or by field names, and setting one clears
        // the other, so only the one that was in use is set.
        if (IndexName.isEmpty())
            Table.SetIndexFieldNames(IndexFieldNames);
        else
            Table.SetIndexName(IndexName);
    }
};

std::vector<TTableOrder> OrdersOfTables(TComandaCFU* order) {
    if (!order)
        return {};
    return {{order->FConsum}, {order->FConsumElement}, {order->FcdsDimDebGen}};
}

} // namespace

bool TScriptFunctionResult::IsTrue() const {
    // Null is turned into an empty text and so counts as false. Among texts, "", "FALSE" and "0.0"
    // are false and "2" is true; numbers are read with a point.
    const TScriptValue value = TScriptValue::FromVariant(Value).OrEmpty();
    if (value.IsArray())
        return true;
    if (!value.IsText())
        return value.AsBoolean();
    const QString& text = value.Text();
    return !text.isEmpty() && text.compare(u"False", Qt::CaseInsensitive) != 0 &&
           Pascal::ParseFloat(text, u'.') != 0.0;
}

TScriptFunctii::TScriptFunctii(TOVEngineBase& engine)
    : FOVEng(engine), FLibrary(engine.ScriptFunctions().NewLibrary()) {
    AddArticleFunctions();
    AddRuleFunctions();
    AddCatalogueTables();
    AddOrderFunctions();
    AddPersistentValues();
    // The library is complete by now, as each script is made from it. Without a catalogue an empty
    // script is still made, so FScriptEng is not null and a lookup simply finds no routine.
    if (engine.BazaDateDisponibila())
        Compile();
    else
        StartScript();
}

void TScriptFunctii::StartScript() {
    FErrorLog = {};
    FScriptEng = FOVEng.ScriptFunctions().NewScript(FLibrary);
    FScriptEng->DeclareVariable("Val", "TFuncScriptVal");
    for (const auto& message : MessageVariables())
        FScriptEng->DeclareVariable(message.first, "Variant");
}

TScriptFunctii::TCompileResult TScriptFunctii::Compile() {
    // StartScript destroys the old script, which must not happen while one of its functions is
    // still on the call stack.
    if (FContext)
        return {"A script can't be compiled while it runs", {}};
    StartScript();
    TCompileResult result;
    TFolderCache& files = FOVEng.DateCache();
    // Without the file the script stays uncompiled and the result has no error. A failed compile
    // also leaves the new script in place, so the old functions are gone either way.
    if (files.FileExists(FunctionsFile))
        try {
            const QString text = files.OpenStrings(FunctionsFile).Text();
            FScriptEng->Compile(FOVEng.ScriptFunctions().Translated(text).Text());
        } catch (const EScriptError& error) {
            result = {error.Message(), error.Place.Position()};
            FErrorLog.Add(FOVEng, FunctionsFile, error);
        }
    ReadNameLists(FScriptEng->IsCompiled() && !FOVEng.BazaDeDateBlocata());
    return result;
}

void TScriptFunctii::Restart() {
    OV_ClearPersistentVal();
    try {
        FScriptEng->Restart();
    } catch (const EScriptError& error) {
        FErrorLog.Add(FOVEng, FunctionsFile, error);
    }
}

void TScriptFunctii::ReadNameLists(bool mayWriteConditions) {
    TFolderCache& files = FOVEng.DateCache();
    // The list is written once, with all routine names, and an existing file is left as it is. It
    // must not be written from a script that failed to compile, as that would fix a wrong list for
    // good.
    if (mayWriteConditions && !files.FileExists(ConditionsFile)) {
        TStringList names;
        for (const TScriptRoutineInfo& routine : FScriptEng->Routines())
            names.Add(routine.Name);
        files.SaveFile(ConditionsFile, names.Text().toUtf8());
    }
    // A missing file gives an empty list, so the matching Este function answers false for each
    // name.
    const auto read = [&](const QString& file) {
        TStringList names;
        if (files.FileExists(file))
            for (const QString& name : files.OpenStrings(file))
                names.Add(name);
        return names;
    };
    FFunctiiDebitare = read("ScriptFunctii_Debitare.txt");
    FFunctiiOtel = read("ScriptFunctii_Otel.txt");
    // Read after the step above, so that a list just written takes effect at once.
    FFunctiiPlusIf = read(ConditionsFile);
}

TScriptFunctionResult TScriptFunctii::Execute(const QString& functionName,
                                              const QStringList& params,
                                              const TScriptFunctionContext& context) {
    TScriptFunctionResult result;
    if (functionName.isEmpty())
        return result;
    const TScriptRoutineInfo* routine = FScriptEng->FindRoutine(functionName);
    // A missing routine or a wrong count ends the call here, before any variable is touched, with
    // Value still true.
    result.MsgErr = routine ? CountError(*routine, functionName, int(params.size()))
                            : FormatText(FOVEng.RS().rsNuExistaFunctiaX, {functionName});
    if (!result.MsgErr.isEmpty())
        return result;

    // Each step gets its own try, so a function that fails still has the caller's variables and
    // the tables put back after it.
    const auto attempt = [&](const auto& step) {
        try {
            step();
        } catch (const Exception& error) {
            result.MsgErr = QString("Script Exception (TScriptFunctii)(%1): %2")
                                .arg(functionName, error.Message());
        }
    };
    const TScriptLoan loan(*FScriptEng);
    TScriptVariables variables = CallVariables(FScriptEng->Lend(&context.Val));
    // Filled only for a call within a call. The inner call overwrites the same script variables,
    // so the outer one's messages and Val would be lost without this copy.
    TScriptVariables callers;
    if (FContext)
        for (const auto& variable : variables)
            callers.emplace_back(variable.first, FScriptEng->Variable(variable.first));
    const std::vector<TTableOrder> tables = OrdersOfTables(context.CFU);

    // These go back by themselves on any way out, which also makes the outer call's context
    // current again.
    const QScopedValueRollback innermost(FContext, &context);
    // Once a question, always a question further in: a plain call made from a question still has
    // FIsAsking true, so it can't change the order's accessories.
    const QScopedValueRollback asking(FIsAsking, FIsAsking || context.IsQuestion);
    const QScopedValueRollback showing(FScriptEng->Runtime().OnShowMessage);
    if (context.IsQuestion)
        FScriptEng->Runtime().OnShowMessage = {};
    attempt([&] {
        SetVariables(*FScriptEng, variables);
        Run(*routine, params, result);
    });
    // Comes after Run, which has already copied this call's messages into the result.
    attempt([&] { SetVariables(*FScriptEng, callers); });
    for (const TTableOrder& table : tables)
        attempt([&] { table.Restore(); });
    return result;
}

QString TScriptFunctii::CountError(const TScriptRoutineInfo& routine, const QString& name,
                                   int count) const {
    // The texts take the name as their second value and the limit as their third; the first is
    // left empty.
    const auto error = [&](const QString& text, qsizetype limit) {
        return FormatText(text, {QString(), name, QString::number(limit)});
    };
    // A routine with three parameters, one of them required, accepts one to three.
    if (count < routine.RequiredCount)
        return error(FOVEng.RS().rsXFunctiaXNecesitaMinimXParametrii, routine.RequiredCount);
    if (count > std::ssize(routine.Parameters))
        return error(FOVEng.RS().rsXFunctiaXNecesitaMaximXParametrii,
                     std::ssize(routine.Parameters));
    return {};
}

void TScriptFunctii::Run(const TScriptRoutineInfo& routine, const QStringList& params,
                         TScriptFunctionResult& result) {
    try {
        const TScriptValue value = FScriptEng->Call(routine.Name, ArgumentsFor(routine, params));
        // A procedure has no value to take, so the result keeps its initial true.
        if (routine.IsFunction)
            result.Value = value.ToVariant();
    } catch (const EScriptError& error) {
        FErrorLog.Add(FOVEng, FunctionsFile, error);
        // What the function has blocked stays blocked.
        result.MsgBlockSave = TextOfVariable(*FScriptEng, "BlockSaveMsg");
        result.MsgBlockReports = TextOfVariable(*FScriptEng, "BlockReportsMsg");
        // Execute turns the exception into MsgErr. The warning and report texts are not read in
        // this case and stay empty.
        throw;
    }
    // ErrorMsg is among them, so a function that ends normally can still report an error.
    for (const auto& [name, message] : MessageVariables())
        result.*message = TextOfVariable(*FScriptEng, name);
}

const TScriptFunctionContext& TScriptFunctii::Context() const {
    // FContext is set only while Execute runs, so this catches library functions that are called
    // at any other time.
    if (!FContext)
        throw Exception("This works only within a function that a link list calls");
    return *FContext;
}

bool TScriptFunctii::ExistaFunctie(const QString& name) const {
    return FScriptEng->FindRoutine(name);
}

QVariant TScriptFunctii::ScriptVar(const QString& name) const {
    return FScriptEng->Variable(name).ToVariant();
}

double TScriptFunctii::ScriptVarDouble(const QString& name) const {
    return RealOfVariable(*FScriptEng, name);
}

void TScriptFunctii::ModificaCodInScript(const QString& codV, const QString& codN) {
    TFolderCache& files = FOVEng.DateCache();
    if (!files.FileExists(FunctionsFile))
        return;
    // Quotes are part of the search, so changing P1 leaves 'P10' alone. An apostrophe within a
    // code is doubled, as in a Pascal literal: O'B is looked for as 'O''B'.
    const auto quoted = [](QString code) {
        return ('\'' + code.replace("'", "''") + '\'').toUtf8();
    };
    // Only the file changes: the loaded script keeps the old code until the next Compile.
    files.SaveFile(FunctionsFile,
                   files.OpenFile(FunctionsFile).replace(quoted(codV), quoted(codN)));
}
