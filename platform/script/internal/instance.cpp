#include "platform/script/internal/instance.h"

#include "platform/data/database_error.h"
#include "platform/script/compiler/compile.h"
#include "platform/script/internal/variables.h"
#include "platform/script/library.h"

#include <QScopeGuard>

namespace Scripting {
namespace {

constexpr size_t ExceptionMessageSlot = 0;
constexpr size_t ExceptionClassSlot = 1;

QString MessageOf(const std::exception& error) {
    const auto* own = dynamic_cast<const Exception*>(&error);
    return own ? own->Message() : QString::fromUtf8(error.what());
}

QString ClassNameOf(const std::exception& error) {
    if (const auto* ofScript = dynamic_cast<const EScriptError*>(&error))
        return ofScript->ClassName;
    if (dynamic_cast<const EConvertError*>(&error))
        return "EConvertError";
    if (dynamic_cast<const EDatabaseError*>(&error))
        return "EDatabaseError";
    return dynamic_cast<const EFileError*>(&error) ? "EInOutError" : "Exception";
}

} // namespace

TInstance::TInstance(TScript& script, std::shared_ptr<const TScriptLibrary> library,
                     TScriptRuntime& runtime)
    : FLibrary(std::make_shared<TScriptLibrary>(*library)), Script(script), Runtime(runtime),
      Locale(runtime.Locale), Meter(runtime.FShared->Meter), Declarations(FLibrary->Declarations()),
      Objects(Declarations) {
    DeclareHostVariable("ExceptionMessage", {TScriptKind::Text});
    DeclareHostVariable("ExceptionClassName", {TScriptKind::Text});
}

const TSymbol* TInstance::FindSymbol(const QString& name) const {
    const QString key = KeyOf(name);
    if (Program)
        if (const auto symbol = Program->Globals.constFind(key); symbol != Program->Globals.cend())
            return &*symbol;
    const auto symbol = HostSymbols.constFind(key);
    return symbol == HostSymbols.cend() ? nullptr : &*symbol;
}

const TSymbol& TInstance::DeclareHostVariable(const QString& name, TType type) {
    FHostValues.push_back(ZeroOf(type.Kind));
    FHostSignature += QString("%1:%2:%3;").arg(KeyOf(name)).arg(int(type.Kind)).arg(type.Class);
    FExpressions.clear();
    return HostSymbols[KeyOf(name)] = {type, {TAddress::TSpace::Host, int(FHostValues.size()) - 1}};
}

TSharedProgram TInstance::FindOrCompile(const QString& text) {
    TShared& shared = *Runtime.FShared;
    const QString key = QString::fromLatin1(Declarations.Signature) + FHostSignature +
                        (Script.OnValue ? "<" : " ") + text;
    const auto isUnchanged = [&](const std::pair<QString, QString>& unit) {
        return Script.OnUnit && Script.OnUnit(unit.first) == unit.second;
    };
    if (const TSharedProgram* known = shared.Programs.object(key))
        if (TSharedProgram program = *known; std::ranges::all_of(program->Units, isUnchanged))
            return program;
    ++shared.CompileCount;
    TSharedProgram program = CompileProgram(*this, text);
    shared.Programs.insert(key, new TSharedProgram(program));
    return program;
}

void TInstance::Compile(const QString& text) {
    if (FEntries > 0)
        throw EScriptCompileError("A script can't be compiled while it runs", {});
    FExpressions.clear();
    Program.reset();
    Program = FindOrCompile(text);
    try {
        Start();
    } catch (const EScriptError& error) {
        FExpressions.clear();
        Program.reset();
        throw EScriptCompileError(error.Message(), error.Place, error.ClassName);
    }
}

void TInstance::Start() {
    Globals.assign(size_t(Program->GlobalCount), {});
    Enter([&] {
        for (const TRoutine* main : Program->MainBlocks)
            RunForHost(*main, [&] {
                TFrame frame(*this, *main, nullptr);
                for (const TStatement& start : main->Starts)
                    start(frame);
                return TScriptValue();
            });
        return TScriptValue();
    });
}

void TInstance::Run() {
    Enter([&] {
        if (!Program)
            throw Exception("The script isn't compiled");
        for (const TRoutine* main : Program->MainBlocks)
            RunForHost(*main, [&] {
                TFrame frame(*this, *main, nullptr);
                main->Body(frame);
                return TScriptValue();
            });
        return TScriptValue();
    });
}

TScriptValue TInstance::Call(const QString& name, std::vector<TScriptValue>& arguments) {
    return Enter([&] {
        const TSymbol* symbol = FindSymbol(name);
        if (!symbol || !symbol->Routine)
            throw Exception(QString("Undeclared identifier: '%1'").arg(name));
        const TRoutine& routine = *symbol->Routine;
        if (int(arguments.size()) < routine.Info.RequiredCount)
            throw Exception("Not enough actual parameters");
        if (arguments.size() > routine.Parameters.size())
            throw Exception("Too many actual parameters");

        TFrame frame(*this, routine, nullptr);
        for (size_t i = 0; i < arguments.size(); ++i)
            frame.Slots[qsizetype(i) + 1] =
                Stored(arguments[i], routine.Parameters[i].Type.Kind, Locale);
        TScriptValue result =
            RunForHost(routine, [&] { return Invoke(routine, frame, arguments.size()); });
        for (size_t i = 0; i < arguments.size(); ++i)
            if (routine.Parameters[i].Reference >= 0)
                arguments[i] = frame.Slots[qsizetype(i) + 1];
        return result;
    });
}

TScriptValue TInstance::Evaluate(const QString& expression) {
    if (!FExpressions.contains(expression))
        FExpressions.insert(expression, new TSharedProgram(CompileExpression(*this, expression)));
    const TSharedProgram program = *FExpressions.object(expression);
    return Enter([&] {
        TFrame frame(*this, program->Routines.front(), nullptr);
        return program->Expression(frame);
    });
}

TScriptValue TInstance::Enter(const std::function<TScriptValue()>& run) {
    std::optional<TScriptLoan> loan;
    if (!Objects.HasLoan())
        loan.emplace(Script);
    ++FEntries;
    const auto leave = qScopeGuard([this, outer = std::exchange(At, nullptr)] {
        At = outer;
        --FEntries;
    });
    const qint64 firstHandle = Objects.NextHandle();
    try {
        const TMeter::TLevel level(Meter);
        return run();
    } catch (EScriptError& error) {
        if (error.Place.Line == 0 && At)
            error.Place = *At;
        // An aborted script ran none of its `finally` parts.
        if (dynamic_cast<EScriptAborted*>(&error))
            Objects.FreeFrom(firstHandle);
        throw;
    } catch (const std::exception& error) {
        throw EScriptError(MessageOf(error), At ? *At : TScriptPlace(), ClassNameOf(error));
    }
}

TScriptValue TInstance::RunForHost(const TRoutine& routine,
                                   const std::function<TScriptValue()>& run) {
    TShared& shared = *Runtime.FShared;
    const qint64 shortRation = Runtime.Limits.Steps / 1000;
    const qint64 stepsLeft = Meter.StepsLeft();
    const qint64 firstHandle = Objects.NextHandle();
    std::optional<TMeter::TRation> ration;
    if (shared.RanOut.contains(&routine))
        ration.emplace(Meter, shortRation);
    try {
        return run();
    } catch (const EScriptAborted& error) {
        if (ration && ration->GiveBack()) {
            Objects.FreeFrom(firstHandle);
            throw EScriptError(error.Message(), error.Place);
        }
        // Neither who called the culprit nor whom it called last is to blame.
        if (shared.OpenWorks > 0 && Meter.HasRunOut() && Meter.StepsItTook(stepsLeft) > shortRation)
            shared.RanOut[&routine] = Program;
        throw;
    }
}

TScriptValue TInstance::Invoke(const TRoutine& routine, TFrame& frame, size_t argumentCount) {
    const TMeter::TLevel level(Meter);
    Meter.Spend(routine.SlotCount);
    const TScriptPlace* caller = At;
    for (size_t i = argumentCount; i < routine.Parameters.size(); ++i) {
        const TRoutine::TParameter& parameter = routine.Parameters[i];
        frame.Slots[qsizetype(i) + 1] =
            Stored((*parameter.Default)(frame), parameter.Type.Kind, Locale);
    }
    // A `var` parameter that was given no variable stands for its own slot.
    for (size_t i = 0; routine.ReferenceCount > 0 && i < routine.Parameters.size(); ++i)
        if (const int reference = routine.Parameters[i].Reference; reference >= 0)
            if (TScriptValue*& root = frame.References[size_t(reference)].Root; !root)
                root = &frame.Slots[qsizetype(i) + 1];
    frame.Slots[0] = ZeroOf(routine.Result.Kind);
    for (const TStatement& start : routine.Starts)
        start(frame);
    routine.Body(frame);
    At = caller;
    return std::move(frame.Slots[0]);
}

TScriptValue TInstance::CallNative(int index, std::span<TScriptValue> arguments, bool isMember) {
    const TNative& native = *Declarations.Natives[size_t(index)];
    for (const TScriptValue& argument : arguments)
        Meter.SpendOnReading(argument);
    TScriptCall call(Script, native.Key, arguments, isMember);
    TScriptValue result = native.Handler(call);
    Meter.Spend(4);
    if (result.IsText() && !result.SharesContent()) {
        Meter.CheckSize(result.Text().size());
        Meter.SpendOnText(result.Text().size());
    } else if (result.IsArray() && !result.SharesContent()) {
        Meter.CheckSize(std::ssize(result.Elements().Items));
        Meter.SpendOnItems(std::ssize(result.Elements().Items));
    }
    return result;
}

void TInstance::NoteCaught(const std::exception& error) {
    constexpr int stepsOfAnError = 500;
    Meter.Spend(stepsOfAnError);
    FHostValues[ExceptionMessageSlot] = MessageOf(error);
    FHostValues[ExceptionClassSlot] = ClassNameOf(error);
    Meter.SpendOnText(FHostValues[ExceptionMessageSlot].Text().size());
}

} // namespace Scripting
