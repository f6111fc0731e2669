/*
 * Reads a name and what follows it, such as members, indexes, arguments and `as` casts, into an
 * operand that leaves open how it will be used. The first name is looked up in the scopes from the
 * inside out, then among natives and constants, then types, and last at the host. Each suffix then
 * wraps the operand read so far. ReadCode makes code of an operand as soon as only its value is
 * wanted, while variables and properties stay in a form that an assignment can still write to.
 */
#include "platform/script/compiler/compiler.h"

namespace Scripting {
namespace {

/// `Integer(x)`, `String(x)` and the like.
TExpression ConversionCode(TExpression value, TScriptKind kind) {
    return [value = std::move(value), kind](TFrame& frame) -> TScriptValue {
        const TScriptLocale& locale = frame.Instance.Locale;
        switch (kind) {
        case TScriptKind::Integer:
            return value(frame).AsInteger(locale);
        case TScriptKind::Real:
            return value(frame).AsReal(locale);
        case TScriptKind::Boolean:
            return value(frame).AsBoolean(locale);
        case TScriptKind::Text:
            return value(frame).AsText(locale);
        default:
            return value(frame);
        }
    };
}

TOperand CheckedCastOperand(TOperand object, int wanted) {
    return {{TScriptKind::Object, wanted},
            TExpression([object = ReadCode(std::move(object)), wanted](TFrame& frame) {
                const qint64 handle = object(frame).OrEmpty().AsInteger();
                const TInstance& instance = frame.Instance;
                // A handle of 0 passes without a check: the `&&` keeps it from being looked up
                // among the objects at all.
                if (handle &&
                    !instance.Declarations.Descends(instance.Objects.ClassOf(handle), wanted))
                    throw EScriptError("Invalid class typecast", {}, "EInvalidCast");
                return TScriptValue(handle);
            })};
}

/// What a routine answers that gives back a whole number for one.
TType TypeOfNumber(TScriptKind argument) {
    const bool isKept = argument == TScriptKind::Integer || argument == TScriptKind::Variant;
    return {isKept ? argument : TScriptKind::Real};
}

QString Undeclared(const QString& name) {
    return QString("Undeclared identifier: '%1'").arg(name);
}

} // namespace

// Reads suffixes until none fits, so `list.Items[1] as TItem` ends as a cast around an index
// around a member. CountOperation is the loop's step: it runs once per suffix, not for a bare
// name.
TOperand TCompiler::ParsePath() {
    TOperand operand = ParsePathStart();
    for (;; CountOperation()) {
        if (FLexer.Accept(u".")) {
            const TScriptPlace place = FLexer.Place();
            operand = ParseMember(std::move(operand), {FLexer.ExpectWord(), place});
        } else if (FLexer.Is(u"["))
            operand = ParseIndexes(std::move(operand));
        else if (FLexer.Accept(u"AS"))
            operand = CheckedCastOperand(std::move(operand), ParseClassName());
        else
            return operand;
    }
}

TOperand TCompiler::ParsePathStart() {
    if (FLexer.Accept(u"(")) {
        TOperand inner = ParseExpression();
        FLexer.Expect(u")");
        const TType type = inner.Type;
        // Brackets leave only a value: the operand becomes a plain expression, so `(a)` is no
        // variable path any more, and `IsSum` falls back to false.
        return {type, ReadCode(std::move(inner))};
    }
    const TName name = ParseName();
    if (std::optional<TOperand> operand = ParseScopedName(name))
        return std::move(*operand);

    const QString key = KeyOf(name.Text);
    if (const auto known = FDeclarations.Names.constFind(key);
        known != FDeclarations.Names.cend()) {
        if (known->Kind == TDeclarations::TName::TKind::Routine)
            return ParseNativeCall(known->Index, {}, name);
        if (known->Kind == TDeclarations::TName::TKind::Constant)
            return LiteralOperand(FDeclarations.Constants[size_t(known->Index)]);
    }
    // A type's name counts as one only before a bracket or a dot; elsewhere the same word may
    // still be a value of the host.
    if (FLexer.Is(u"(") || FLexer.Is(u"."))
        if (const std::optional<TType> type = FindType(FDeclarations, key))
            return ParseTypeUse(*type);
    if (!FAsksHostForNames || FLexer.Is(u"("))
        Fail(Undeclared(name.Text), name.Place);
    return HostValueOperand(name.Text);
}

/// What the script or the host's variables declare, or a member of the object of a `with`.
std::optional<TOperand> TCompiler::ParseScopedName(const TName& name) {
    const QString key = KeyOf(name.Text);
    for (size_t i = FScopes.size(); i-- > 0;) {
        const TScope& scope = FScopes[i];
        if (scope.WithObject) {
            const TMember* member = FDeclarations.FindMember(scope.WithObject->Type.Class, key);
            if (member && member->Kind != TMember::TKind::Constructor)
                return ParseKnownMember(VariableOperand(*scope.WithObject), *member, name);
        }
        const auto symbol = scope.Symbols.constFind(key);
        if (symbol == scope.Symbols.cend())
            continue;
        // An object in the outermost scope may share its name with a value of the host. Before a
        // dot, or where an object is wanted, the object is meant; otherwise the host is asked.
        const bool isHostsObject = i == 0 && symbol->Type.Kind == TScriptKind::Object;
        if (FAsksHostForNames && isHostsObject && !FWantsObject && !FLexer.Is(u"."))
            return HostValueOperand(name.Text); // the value of that name goes first
        const TRoutine* routine = symbol->Routine;
        if (!routine)
            return VariableOperand(*symbol);
        // Directly inside a function, its own name before `:=` is the result, kept in local slot
        // 0. In `Fact := Fact(n - 1)` the first is that slot, the second a recursive call.
        if (routine == FContext.Routine && routine->Info.IsFunction && FLexer.Is(u":="))
            return VariableOperand({routine->Result, {TAddress::TSpace::Local, 0, routine->Level}});
        return ParseRoutineCall(*routine);
    }
    return {};
}

TOperand TCompiler::VariableOperand(const TSymbol& symbol) const {
    TAddress address = symbol.Address;
    // A symbol holds the level of the routine that declares it, an operand the number of levels to
    // go outwards from the code being read: at level 2, a variable of level 1 gets 1 and an own
    // local 0.
    address.Level = FContext.Routine->Level - address.Level;
    return {symbol.Type, TVariablePath{address, symbol.IsConstant}};
}

TOperand TCompiler::HostValueOperand(const QString& name) {
    return {{}, TExpression([name](TFrame& frame) { return frame.Instance.Script.OnValue(name); })};
}

/// A cast, or the call of a constructor. A handle's class is checked where it is used.
TOperand TCompiler::ParseTypeUse(TType type) {
    if (FLexer.Accept(u"(")) {
        TExpression value = ReadCode(ParseExpression());
        FLexer.Expect(u")");
        return {type, ConversionCode(std::move(value), type.Kind)};
    }
    FLexer.Expect(u".");
    const TName name = ParseName();
    const TMember* member = FDeclarations.FindMember(type.Class, KeyOf(name.Text));
    if (!member || member->Kind != TMember::TKind::Constructor)
        Fail(Undeclared(name.Text), name.Place);
    // Only the form is taken from the call: the type is the class written before the dot, whatever
    // result the native declares.
    return {type, ParseNativeCall(member->Getter, {}, name).Form};
}

int TCompiler::ParseClassName() {
    const TScriptPlace place = FLexer.Place();
    const TType type = ParseTypeName();
    if (type.Kind != TScriptKind::Object)
        Fail("A class expected", place);
    return type.Class;
}

TOperand TCompiler::ParseMember(TOperand object, const TName& name) {
    if (object.Kind() == TScriptKind::Object) {
        const TMember* member = FDeclarations.FindMember(object.Type.Class, KeyOf(name.Text));
        if (!member || member->Kind == TMember::TKind::Constructor)
            Fail(Undeclared(name.Text), name.Place);
        return ParseKnownMember(std::move(object), *member, name);
    }
    if (object.Kind() != TScriptKind::Variant && object.Kind() != TScriptKind::Integer)
        Fail("An object expected", name.Place);
    // With a Variant or an Integer the class is not known yet, so the member goes on by name, to
    // be found when the program runs.
    TMemberUse use{{}, name.Text, {}, Keep(name.Place)};
    use.Arguments.push_back(ReadCode(std::move(object)));
    const auto parseArgument = [&] { use.Arguments.push_back(ReadCode(ParseExpression())); };
    if (FLexer.Is(u"["))
        ParseList(u"[", u"]", parseArgument);
    else
        ParseList(u"(", u")", parseArgument);
    return {{}, std::move(use)};
}

TOperand TCompiler::ParseKnownMember(TOperand object, TMember member, const TName& name) {
    if (member.Kind == TMember::TKind::Method)
        return ParseNativeCall(member.Getter, std::move(object), name);
    // The getter's parameters are the object and then the indexes, so their number says how many
    // indexes to expect: three parameters need two, as in `Cells[1, 2]`. With the object alone,
    // empty round brackets are allowed.
    const TNative& getter = *FDeclarations.Natives[size_t(member.Getter)];
    TMemberUse use{member, name.Text, {}, Keep(name.Place)};
    use.Arguments.push_back(ReadCode(std::move(object)));
    if (getter.Parameters.size() > 1)
        ParseList(u"[", u"]", [&] { use.Arguments.push_back(ReadCode(ParseExpression())); });
    else if (FLexer.Accept(u"("))
        FLexer.Expect(u")");
    if (use.Arguments.size() != getter.Parameters.size())
        Fail("Wrong number of indexes", name.Place);
    return {TypeOf(getter.Result), std::move(use)};
}

TOperand TCompiler::ParseIndexes(TOperand array) {
    const TScriptPlace place = FLexer.Place();
    // An object is indexed through the member that its class has under an empty name.
    // ParseKnownMember reads the brackets itself, so this must come before `[` is taken.
    if (array.Kind() == TScriptKind::Object)
        if (const TMember* member = FDeclarations.FindMember(array.Type.Class, {}))
            return ParseKnownMember(std::move(array), *member, {{}, place});
    FLexer.Expect(u"[");
    do {
        using enum TScriptKind;
        // Checked again for each index, since each one wraps the operand: `a[1, 2]` is read as
        // `a[1][2]`, so `a[1]` must be an array, a text or a variant too.
        if (array.Kind() != Array && array.Kind() != Text && array.Kind() != Variant)
            Fail("An array expected", place);
        CountOperation();
        TExpression index = ReadCode(ParseExpression());
        array = IndexedOperand(std::move(array), std::move(index));
    } while (FLexer.Accept(u","));
    FLexer.Expect(u"]");
    return array;
}

void TCompiler::ParseList(QStringView open, QStringView close,
                          const std::function<void()>& parseItem) {
    // A missing list and an empty one such as `()` both end here without an item; the caller
    // decides whether none is enough.
    if (!FLexer.Accept(open) || FLexer.Accept(close))
        return;
    do
        parseItem();
    while (FLexer.Accept(u","));
    FLexer.Expect(close);
}

TOperand TCompiler::ParseRoutineCall(const TRoutine& routine) {
    const TScriptPlace place = FLexer.Place();
    std::vector<TOperand> arguments;
    ParseList(u"(", u")", [&] {
        // Must come before `arguments.size()` is used as an index below, which is in range only
        // while a parameter is left.
        if (arguments.size() == routine.Parameters.size())
            FLexer.Fail("Too many actual parameters");
        arguments.push_back(ParseValueFor(routine.Parameters[arguments.size()].Type));
    });
    if (int(arguments.size()) < routine.Info.RequiredCount)
        Fail("Not enough actual parameters", place);
    return {routine.Result,
            RoutineCallCode(routine, FContext.Routine->Level, std::move(arguments))};
}

TOperand TCompiler::ParseNativeCall(int index, std::optional<TOperand> object, const TName& name) {
    const TNative& native = *FDeclarations.Natives[size_t(index)];
    std::vector<TOperand> arguments;
    if (object)
        arguments.push_back(std::move(*object));
    ParseList(u"(", u")", [&] {
        if (arguments.size() == native.Parameters.size())
            FLexer.Fail("Too many actual parameters");
        const qsizetype start = FLexer.Token().Start;
        TOperand argument = ParseArgument(TypeOf(native.Parameters[arguments.size()].Type));
        // The argument is parsed all the same, which finds its end; then its source text takes its
        // place as a constant.
        if (native.Parameters[arguments.size()].Type.Key == u"UNEVALUATED")
            argument = LiteralOperand(FLexer.SourceFrom(start));
        arguments.push_back(std::move(argument));
    });
    while (arguments.size() < native.Parameters.size()) {
        const std::optional<TScriptValue>& value = native.Parameters[arguments.size()].Default;
        if (!value)
            Fail("Not enough actual parameters", name.Place);
        arguments.push_back(LiteralOperand(*value));
    }
    // `object` still has a value although its content was moved out above, so it tells a member's
    // call from a plain one here and below. IIF needs code that runs only one side.
    if (!object && arguments.size() == 3 && KeyOf(name.Text) == u"IIF")
        return {TType(), ChoiceCode(std::move(arguments))};
    // Worked out before the arguments are moved into the call. A native with the result NUMBER
    // needs a first parameter, whose kind decides the type.
    const TType type = native.Result.Key == u"NUMBER" ? TypeOfNumber(arguments.front().Kind())
                                                      : TypeOf(native.Result);
    return {type, NativeCallCode(index, native, object.has_value(), std::move(arguments),
                                 Keep(name.Place))};
}

TType TCompiler::TypeOf(const TTypeName& name) const {
    // A name that FindType doesn't know gives the default type, not an error. For an array, the
    // type found describes the elements.
    const TType type = FindType(FDeclarations, name.Key).value_or(TType());
    return name.IsArray ? TType{TScriptKind::Array, type.Class, type.Kind, 1} : type;
}

} // namespace Scripting
