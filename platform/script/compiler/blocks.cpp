#include "platform/script/compiler/compiler.h"
#include "platform/script/internal/variables.h"

namespace Scripting {
namespace {

constexpr int DeepestNesting = 150;
constexpr int MostOperationsInAStatement = 2000;

TExpression FixedArrayCode(std::shared_ptr<std::vector<TRange>> ranges) {
    return [ranges](TFrame& frame) {
        std::vector<qint64> bounds;
        for (const TRange& range : *ranges) {
            const qint64 first = range.From(frame).AsInt32();
            bounds.push_back(range.To ? first : 0);
            bounds.push_back(range.To ? range.To(frame).AsInt32() : first - 1);
        }
        return NewArray(bounds, frame.Instance.Meter);
    };
}

bool HaveTheSameShape(const TRoutine& a, const TRoutine& b) {
    const auto isSame = [](const TRoutine::TParameter& x, const TRoutine::TParameter& y) {
        return x.Reference == y.Reference && x.Type.Kind == y.Type.Kind;
    };
    return a.Result.Kind == b.Result.Kind && std::ranges::equal(a.Parameters, b.Parameters, isSame);
}

} // namespace

TSharedProgram CompileProgram(const TInstance& instance, const QString& text) {
    return TCompiler(instance, text).WholeProgram();
}

TSharedProgram CompileExpression(const TInstance& instance, const QString& text) {
    return TCompiler(instance, text).WholeExpression();
}

std::optional<TType> FindType(const TDeclarations& declarations, const QString& key) {
    using enum TScriptKind;
    static const QHash<QString, TScriptKind> kinds = {
        {"INTEGER", Integer},  {"BYTE", Integer},   {"WORD", Integer},    {"LONGINT", Integer},
        {"CARDINAL", Integer}, {"TCOLOR", Integer}, {"INT64", Integer},   {"EXTENDED", Real},
        {"DOUBLE", Real},      {"REAL", Real},      {"SINGLE", Real},     {"CURRENCY", Real},
        {"TDATETIME", Real},   {"TDATE", Real},     {"TTIME", Real},      {"BOOLEAN", Boolean},
        {"STRING", Text},      {"CHAR", Text},      {"VARIANT", Variant}, {"POINTER", Variant},
        {"TBOOKMARK", Variant}};
    if (const auto kind = kinds.constFind(key); kind != kinds.cend())
        return TType{*kind};
    const int index = declarations.FindClass(key);
    return index < 0 ? std::nullopt : std::optional(TType{Object, index});
}

TCompiler::TCompiler(const TInstance& instance, const QString& text)
    : FInstance(instance), FDeclarations(instance.Declarations),
      FLexer(text, {}), FScopes{{instance.HostSymbols}, {}} {}

TCompiler::TNesting::TNesting(TCompiler& compiler) : FCompiler(compiler) {
    if (++compiler.FNesting > DeepestNesting)
        compiler.FLexer.Fail("The text is nested too deeply");
}

void TCompiler::CountOperation() {
    if (++FOperations > MostOperationsInAStatement)
        FLexer.Fail("The expression is too long");
}

const TScriptPlace* TCompiler::Keep(const TScriptPlace& place) {
    return &FProgram->Places.emplace_back(place);
}

void TCompiler::Fail(const QString& message, const TScriptPlace& place) {
    throw EScriptCompileError(message, place);
}

TSharedProgram TCompiler::WholeProgram() {
    ParseUnit();
    FProgram->Globals = FScopes.back().Symbols;
    return FProgram;
}

TSharedProgram TCompiler::WholeExpression() {
    if (FInstance.Program)
        FScopes.back().Symbols = FInstance.Program->Globals;
    FAsksHostForNames = bool(FInstance.Script.OnValue);
    FContext.Routine = &FProgram->Routines.emplace_back();
    FProgram->Expression = ReadCode(ParseExpression());
    if (FLexer.Token().Kind != TToken::TKind::End)
        FLexer.Fail("End of the expression expected");
    return FProgram;
}

void TCompiler::ParseUnit() {
    const TNesting nesting(*this);
    if (FLexer.Token().Kind == TToken::TKind::End)
        return;
    if (FLexer.Accept(u"PROGRAM")) {
        FLexer.ExpectName();
        FLexer.Expect(u";");
    }
    while (FLexer.Accept(u"USES"))
        ParseUses();
    FContext = {&FProgram->Routines.emplace_back()};
    FProgram->MainBlocks.push_back(FContext.Routine);
    ParseBlock();
    if (!FLexer.Is(u".")) // what follows it isn't read
        FLexer.Fail("'.' expected");
}

void TCompiler::ParseUses() {
    do {
        if (FLexer.Token().Kind != TToken::TKind::Literal || !FLexer.Token().Value.IsText())
            FLexer.Fail("The name of a unit expected, in quotes");
        const QString name = FLexer.Token().Value.Text();
        if (!FUnitsSeen.contains(KeyOf(name))) {
            FUnitsSeen.insert(KeyOf(name));
            const auto& supply = FInstance.Script.OnUnit;
            const std::optional<QString> text = supply ? supply(name) : std::nullopt;
            if (!text)
                FLexer.Fail(QString("Unit not found: '%1'").arg(name));
            FProgram->Units.emplace_back(name, *text);
            const TLexer user = std::exchange(FLexer, TLexer(*text, name));
            const int userUnit = std::exchange(FUnit, int(FUnitsSeen.size()));
            ParseUnit();
            FLexer = user;
            FUnit = userUnit;
        }
        FLexer.Take();
    } while (FLexer.Accept(u","));
    FLexer.Expect(u";");
}

void TCompiler::ParseBlock() {
    while (!FLexer.Is(u"BEGIN")) {
        if (FLexer.Accept(u"CONST"))
            while (FLexer.IsName())
                ParseConstant();
        else if (FLexer.Accept(u"VAR"))
            while (FLexer.IsName())
                ParseVariables();
        else if (FLexer.Is(u"PROCEDURE") || FLexer.Is(u"FUNCTION"))
            ParseRoutine();
        else
            break;
    }
    FLexer.Expect(u"BEGIN");
    for (const auto& [routine, name] : FContext.Forwards)
        if (!routine->Body)
            Fail(QString("Unsatisfied forward declaration: '%1'").arg(name.Text), name.Place);
    FContext.Routine->Body = ParseStatements();
    FLexer.Expect(u"END");
}

TCompiler::TName TCompiler::ParseName() {
    const TScriptPlace place = FLexer.Place();
    return {FLexer.ExpectName(), place};
}

std::vector<TCompiler::TName> TCompiler::ParseNames() {
    std::vector<TName> names;
    do
        names.push_back(ParseName());
    while (FLexer.Accept(u","));
    FLexer.Expect(u":");
    return names;
}

TType TCompiler::ParseTypeName() {
    const TName name = ParseName();
    const std::optional<TType> type = FindType(FDeclarations, KeyOf(name.Text));
    if (!type)
        Fail(QString("Unknown type: '%1'").arg(name.Text), name.Place);
    return *type;
}

TCompiler::TTypeText TCompiler::ParseType() {
    if (!FLexer.Accept(u"ARRAY"))
        return {ParseTypeName()};
    std::shared_ptr<std::vector<TRange>> bounds;
    if (FLexer.Accept(u"[")) {
        bounds = std::make_shared<std::vector<TRange>>(ParseRanges());
        FLexer.Expect(u"]");
    }
    FLexer.Expect(u"OF");
    const TType element = ParseTypeName();
    return {{TScriptKind::Array, element.Class, element.Kind, bounds ? int(bounds->size()) : 1},
            bounds};
}

void TCompiler::Declare(TSymbols& symbols, const TName& name, TSymbol symbol) const {
    const QString key = KeyOf(name.Text);
    if (const auto earlier = symbols.constFind(key);
        earlier != symbols.cend() && earlier->Unit == FUnit)
        Fail(QString("Identifier redeclared: '%1'").arg(name.Text), name.Place);
    symbol.Unit = FUnit;
    symbols.insert(key, symbol);
}

/// A global that bears the name of a host's variable is that variable, for all units.
TAddress TCompiler::NewAddress(const TName& name, bool isConstant) {
    TRoutine& routine = *FContext.Routine;
    if (routine.Level > 0)
        return {TAddress::TSpace::Local, routine.SlotCount++, routine.Level};
    const auto ofHost = FInstance.HostSymbols.constFind(KeyOf(name.Text));
    return isConstant || ofHost == FInstance.HostSymbols.cend()
               ? TAddress{TAddress::TSpace::Global, FProgram->GlobalCount++}
               : ofHost->Address;
}

TOperand TCompiler::DeclareVariable(const TName& name, TType type, bool isConstant) {
    const TAddress address = NewAddress(name, isConstant);
    Declare(FScopes.back().Symbols, name, {type, address, nullptr, isConstant});
    return VariableOperand({type, address});
}

void TCompiler::ParseConstant() {
    FOperations = 0;
    const TName name = ParseName();
    const bool isTyped = FLexer.Accept(u":");
    TType type = isTyped ? ParseType().Type : TType();
    FLexer.Expect(u"=");
    TOperand value = ParseValueFor(type);
    if (!isTyped)
        type = value.Type;
    FContext.Routine->Starts.push_back(
        AssignmentCode(DeclareVariable(name, type, true), std::move(value), Keep(name.Place)));
    FLexer.Expect(u";");
}

void TCompiler::ParseVariables() {
    FOperations = 0;
    const std::vector<TName> names = ParseNames();
    const TTypeText type = ParseType();
    TOperand value = FLexer.Accept(u"=") ? ParseValueFor(type.Type)
                     : type.Bounds       ? TOperand{type.Type, FixedArrayCode(type.Bounds)}
                                         : TOperand{type.Type, ZeroOf(type.Type.Kind)};
    for (const TName& name : names) {
        TOperand variable = DeclareVariable(name, type.Type, false);
        TOperand nextValue{type.Type, TVariablePath{variable.As<TVariablePath>()->Address}};
        FContext.Routine->Starts.push_back(AssignmentCode(
            std::move(variable), std::exchange(value, std::move(nextValue)), Keep(name.Place)));
    }
    FLexer.Expect(u";");
}

void TCompiler::ParseRoutine() {
    const TNesting nesting(*this);
    TRoutine head;
    head.Info.IsFunction = FLexer.Take().Key == u"FUNCTION";
    head.Level = FContext.Routine->Level + 1;
    const TName name = ParseName();
    head.Info.Name = name.Text;
    TSymbols parameters;
    ParseHead(head, parameters);
    TRoutine& routine = PlaceRoutine(name, std::move(head));

    if (FLexer.Accept(u"FORWARD"))
        FContext.Forwards.emplace_back(&routine, name);
    else {
        TSymbols result;
        if (routine.Info.IsFunction)
            result["RESULT"] = {routine.Result, {TAddress::TSpace::Local, 0, routine.Level}};
        FScopes.push_back({result});
        FScopes.push_back({parameters});
        TContext outer = std::exchange(FContext, {&routine});
        ParseBlock();
        FContext = std::move(outer);
        FScopes.resize(FScopes.size() - 2);
    }
    FLexer.Expect(u";");
}

/// A new routine, or the one that was announced under this name.
TRoutine& TCompiler::PlaceRoutine(const TName& name, TRoutine head) {
    for (const auto& [announced, announcedName] : FContext.Forwards)
        if (!announced->Body && KeyOf(announcedName.Text) == KeyOf(name.Text)) {
            if (!HaveTheSameShape(*announced, head))
                Fail(QString("'%1' differs from its forward declaration").arg(name.Text),
                     name.Place);
            return *announced;
        }
    TRoutine& routine = FProgram->Routines.emplace_back(std::move(head));
    Declare(FScopes.back().Symbols, name, {routine.Result, {}, &routine});
    return routine;
}

void TCompiler::ParseHead(TRoutine& routine, TSymbols& parameters) {
    // Defaults are computed in the routine's own frame, but don't see its parameters.
    TRoutine* outer = std::exchange(FContext.Routine, &routine);
    if (FLexer.Accept(u"(") && !FLexer.Accept(u")")) {
        do
            ParseParameters(routine, parameters);
        while (FLexer.Accept(u";"));
        FLexer.Expect(u")");
    }
    if (FLexer.Accept(u":"))
        routine.Result = ParseType().Type;
    FContext.Routine = outer;
    FLexer.Expect(u";");
}

void TCompiler::ParseParameters(TRoutine& routine, TSymbols& parameters) {
    FOperations = 0;
    const bool byReference = !FLexer.Accept(u"CONST") && FLexer.Accept(u"VAR");
    const std::vector<TName> names = ParseNames();
    TRoutine::TParameter parameter{ParseType().Type};
    if (FLexer.Accept(u"="))
        parameter.Default = std::make_shared<TExpression>(ReadCode(ParseValueFor(parameter.Type)));
    for (const TName& name : names) {
        TAddress address{TAddress::TSpace::Local, routine.SlotCount++, routine.Level};
        if (byReference) {
            parameter.Reference = routine.ReferenceCount++;
            address = {TAddress::TSpace::Reference, parameter.Reference, routine.Level};
        }
        Declare(parameters, name, {parameter.Type, address});
        routine.Parameters.push_back(parameter);
        routine.Info.Parameters.push_back({name.Text, parameter.Type.Kind});
        if (!parameter.Default)
            routine.Info.RequiredCount = int(routine.Parameters.size());
    }
}

} // namespace Scripting
