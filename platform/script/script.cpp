/*
 * Connects the host's classes to the instance behind each script, which holds the program, the
 * globals, the objects and the meter. TScript mostly passes calls on to it, and converts values on
 * their way into globals. Loans, undos and works are scopes: their constructors note a state that
 * their destructors close or put back. The functions of TScriptCall let a library routine spend
 * steps and tie objects to the one it was called on.
 */
#include "platform/script/script.h"

#include "platform/script/call.h"
#include "platform/script/compiler/compile.h"
#include "platform/script/internal/variables.h"

QString TScriptPlace::Position() const {
    return Line > 0 ? QString("%1:%2").arg(Line).arg(Column) : QString();
}

TScriptRuntime::TScriptRuntime() : FShared(new Scripting::TShared{Scripting::TMeter(*this)}) {}

// Stands here because the header only names TShared, and deleting it needs the full type.
TScriptRuntime::~TScriptRuntime() = default;

int TScriptRuntime::CompileCount() const {
    return FShared->CompileCount;
}

TScriptWork::TScriptWork(TScriptRuntime& runtime) : FShared(*runtime.FShared) {
    ++FShared.OpenWorks;
}

TScriptWork::~TScriptWork() {
    // Works may be nested; what has run out is forgotten only when the outermost one ends.
    if (--FShared.OpenWorks == 0)
        FShared.RanOut.clear();
}

TScript::TScript(std::shared_ptr<const TScriptLibrary> library, TScriptRuntime& runtime)
    : FInstance(std::make_unique<Scripting::TInstance>(*this, std::move(library), runtime)) {}

TScript::~TScript() = default;

TScriptRuntime& TScript::Runtime() const {
    return FInstance->Runtime;
}

void TScript::DeclareVariable(const QString& name, const QString& type, TScriptValue value) {
    const auto known = Scripting::FindType(FInstance->Declarations, Scripting::KeyOf(type));
    if (!known)
        throw Exception(QString("Unknown type: '%1'").arg(type));
    const Scripting::TAddress address = FInstance->DeclareHostVariable(name, *known).Address;
    // An empty value leaves the variable with what its declaration gave it.
    if (!value.IsEmpty())
        FInstance->GlobalAt(address) =
            Scripting::Stored(std::move(value), known->Kind, FInstance->Locale);
}

void TScript::Compile(const QString& text) {
    FInstance->Compile(text);
}

bool TScript::IsCompiled() const {
    return bool(FInstance->Program);
}

void TScript::Restart() {
    // The old objects go first, so that none that the start of the globals may create is freed
    // with them.
    FInstance->Objects.FreeFrom(0);
    if (IsCompiled())
        FInstance->Start();
}

void TScript::Run() {
    FInstance->Run();
}

TScriptValue TScript::Call(const QString& routine, std::vector<TScriptValue> arguments) {
    // The arguments are this call's own copy, so what `var` parameters change in them is lost;
    // CallInPlace passes the caller's list instead.
    return FInstance->Call(routine, arguments);
}

TScriptValue TScript::CallInPlace(const QString& routine, std::vector<TScriptValue>& arguments) {
    return FInstance->Call(routine, arguments);
}

TScriptValue TScript::Evaluate(const QString& expression) {
    return FInstance->Evaluate(expression);
}

const TScriptRoutineInfo* TScript::FindRoutine(const QString& name) const {
    const Scripting::TSymbol* symbol = FInstance->FindSymbol(name);
    return symbol && symbol->Routine ? &symbol->Routine->Info : nullptr;
}

// Comparing addresses leaves out a routine whose name now leads to another symbol, so each one
// listed can be found by its name.
std::vector<TScriptRoutineInfo> TScript::Routines() const {
    std::vector<TScriptRoutineInfo> routines;
    if (FInstance->Program)
        for (const Scripting::TRoutine& routine : FInstance->Program->Routines)
            if (FindRoutine(routine.Info.Name) == &routine.Info)
                routines.push_back(routine.Info);
    return routines;
}

TScriptValue TScript::Variable(const QString& name) const {
    const Scripting::TSymbol* symbol = FInstance->FindSymbol(name);
    return symbol && !symbol->Routine ? FInstance->GlobalAt(symbol->Address) : TScriptValue::Null();
}

void TScript::SetVariable(const QString& name, TScriptValue value) {
    const Scripting::TSymbol* symbol = FInstance->FindSymbol(name);
    if (!symbol)
        symbol = &FInstance->DeclareHostVariable(name, {});
    // A value for a routine or a constant is dropped without an error.
    if (!symbol->Routine && !symbol->IsConstant)
        FInstance->GlobalAt(symbol->Address) =
            Scripting::Stored(std::move(value), symbol->Type.Kind, FInstance->Locale);
}

std::optional<TScriptKind> TScript::VariableKind(const QString& name) const {
    const Scripting::TSymbol* symbol = FInstance->FindSymbol(name);
    return symbol && !symbol->Routine ? std::optional(symbol->Type.Kind) : std::nullopt;
}

TScriptValue TScript::Handle(TNewObject object, bool lasts) {
    // Only objects that the script will own cost steps, and only while it runs. With the default
    // limit of 100,000,000 steps, one call can make at most a million. They are paid for before
    // the object enters the table.
    constexpr int stepsOfAnObject = 100;
    if (object.Owned && FInstance->Meter.IsRunning())
        FInstance->Meter.Spend(stepsOfAnObject);
    return FInstance->Objects.Add(std::move(object), lasts);
}

void TScript::Forget(const TScriptValue& handle) {
    FInstance->Objects.Remove(handle.AsInteger());
}

void* TScript::Pointer(const TScriptValue& handle, std::type_index type) const {
    // Handle 0 is nil and is answered without asking the table, so it fits any type.
    const qint64 number = handle.OrEmpty().AsInteger();
    return number == 0 ? nullptr : FInstance->Objects.Pointer(number, type);
}

// The mark has to go back to the same table, and inner loans must end before outer ones, as they
// do when they are local variables.
TScriptLoan::TScriptLoan(TScript& script)
    : FScript(script), FMark(script.FInstance->Objects.StartLoan()) {}

TScriptLoan::~TScriptLoan() {
    FScript.FInstance->Objects.EndLoan(FMark);
}

// The globals are copied when the scope starts, and the copy is what the destructor moves back.
TScriptUndo::TScriptUndo(TScript& script)
    : FInstance(*script.FInstance), FGlobals(FInstance.Globals) {
    FInstance.Objects.StartUndo();
}

TScriptUndo::~TScriptUndo() {
    // The globals must not have become fewer since the start, because each saved value is moved
    // into an existing place.
    FInstance.Objects.EndUndo();
    // Each in its place, since a call under way may hold one as a `var` argument.
    std::ranges::move(FGlobals, FInstance.Globals.begin());
}

Scripting::TInstance& Scripting::TInstance::Of(const TScriptCall& call) {
    return *call.Script.FInstance;
}

TScriptPlace TScriptCall::Place() const {
    return Script.FInstance->At ? *Script.FInstance->At : TScriptPlace();
}

void TScriptCall::CheckSize(qint64 size) const {
    Script.FInstance->Meter.CheckSize(size);
}

void TScriptCall::Spend(qint64 steps) const {
    Script.FInstance->Meter.Spend(steps);
}

std::optional<TScriptValue> TScriptCall::FindPart(const QString& key) const {
    if (!FIsMember)
        throw Exception("Only an object has parts");
    // The first argument of a member is its object. A part of 0 means that there is none under
    // that key.
    const qint64 part = Script.FInstance->Objects.FindPart(Arguments[0].AsInteger(), key);
    return part ? std::optional<TScriptValue>(part) : std::nullopt;
}

TScriptValue TScriptCall::AddPart(const QString& key, TScript::TNewObject part) {
    // The part is added as lasting, so that it doesn't end with the current loan, and is then tied
    // to the object under the key.
    const TScriptValue handle = Script.Handle(std::move(part), true);
    Script.FInstance->Objects.MakePart(Arguments[0].AsInteger(), key, handle.Integer());
    return handle;
}

TScriptValue TScriptCall::LendResult(TScript::TNewObject object) {
    Scripting::TObjectTable& objects = Script.FInstance->Objects;
    // Tells a new handle from one that the table already had: if the next is 8, an answer of 5 is
    // an object known before, and it stays as it was. Only a new one becomes a part, and only if
    // the object called on isn't the host's.
    const qint64 firstNew = objects.NextHandle();
    // The type belongs in the key, because an object and its first data member can have the same
    // address.
    const QString key = QString::number(quintptr(object.Pointer)) + object.Type.name();
    const qint64 handle = objects.Add(std::move(object), false);
    if (handle >= firstNew && FIsMember && !objects.IsHosts(Arguments[0].AsInteger()))
        objects.MakePart(Arguments[0].AsInteger(), key, handle);
    return handle;
}
