/*
 * Turns statements into nested closures: each parser reads its words once and answers a TStatement
 * that can run many times. What a statement answers steers the ones around it: anything but Next
 * stops a list, loops take Break and Continue, and Exit goes on outwards. While the program runs,
 * `At` holds the place for errors, and lists and loop passes charge the meter. FContext.Loops and
 * FScopes describe what surrounds the words being read, so a parser that changes them restores
 * them after the body.
 */
#include "platform/script/compiler/compiler.h"
#include "platform/script/internal/variables.h"

namespace Scripting {
namespace {

TStatement FlowCode(TFlow flow) {
    return [flow](TFrame&) { return flow; };
}

/// One pass of a loop's body: nothing when the loop goes on, else how the loop itself ends.
std::optional<TFlow> RunPass(const TStatement& body, const TScriptPlace* loop, TFrame& frame) {
    // Break ends the loop but not what follows it, so the loop answers Next, while Exit goes on
    // outwards. Continue and Next both lead to a further pass.
    const TFlow flow = body(frame);
    if (flow == TFlow::Break || flow == TFlow::Exit)
        return flow == TFlow::Exit ? TFlow::Exit : TFlow::Next;
    // The body left `At` on one of its own statements, but what fails between two passes belongs
    // to the loop. Charging each pass makes a loop with an empty body spend too.
    frame.Instance.At = loop;
    frame.Instance.Meter.Spend(1);
    return {};
}

/// Runs a statement; answers its error unless that is one that no script may catch.
std::exception_ptr RunCatching(const TStatement& body, TFrame& frame, TFlow& flow) {
    try {
        flow = body(frame);
        return nullptr;
    } catch (const EScriptAborted&) {
        // Goes past `except` and `finally` alike, so neither part runs when the script is aborted.
        throw;
    } catch (const std::exception& error) {
        frame.Instance.NoteCaught(error);
        return std::current_exception();
    }
}

} // namespace

TStatement TCompiler::ParseStatements() {
    std::vector<TStatement> statements;
    // The closing word is not taken, as the caller expects the one that fits it. The end of the
    // text stops the list too, which leaves a missing END to the caller.
    const auto isAtEnd = [&] {
        return FLexer.Is(u"END") || FLexer.Is(u"UNTIL") || FLexer.Is(u"FINALLY") ||
               FLexer.Is(u"EXCEPT") || FLexer.Token().Kind == TToken::TKind::End;
    };
    while (!isAtEnd()) {
        if (FLexer.Accept(u";"))
            continue;
        const qsizetype start = FLexer.Token().Start;
        statements.push_back(ParseStatement());
        // ParseStatement takes no word when it finds no statement. In `if a then b; else c` the
        // list comes to ELSE this way, since the semicolon has already ended the `if`.
        if (FLexer.Token().Start == start)
            FLexer.Fail(FLexer.Is(u"ELSE") ? "';' is not allowed before 'ELSE'"
                                           : "Statement expected");
        if (!isAtEnd())
            FLexer.Expect(u";");
    }
    if (statements.size() == 1)
        return std::move(statements.front());
    return [statements = std::move(statements)](TFrame& frame) {
        // Charged for the whole list before it starts, even if a `break` or `exit` cuts it short.
        frame.Instance.Meter.Spend(std::ssize(statements));
        for (const TStatement& statement : statements)
            if (const TFlow flow = statement(frame); flow != TFlow::Next)
                return flow;
        return TFlow::Next;
    };
}

TStatement TCompiler::ParseStatement() {
    static const QHash<QString, TStatement (TCompiler::*)()> parsers = {
        {"IF", &TCompiler::ParseIf},         {"CASE", &TCompiler::ParseCase},
        {"WHILE", &TCompiler::ParseWhile},   {"REPEAT", &TCompiler::ParseRepeat},
        {"FOR", &TCompiler::ParseFor},       {"TRY", &TCompiler::ParseTry},
        {"WITH", &TCompiler::ParseWith},     {"BREAK", &TCompiler::ParseJump},
        {"CONTINUE", &TCompiler::ParseJump}, {"EXIT", &TCompiler::ParseJump}};
    const TNesting nesting(*this);
    // The count of operations starts anew here, so it bears on a single statement and not on the
    // whole script.
    FOperations = 0;
    if (FLexer.IsName())
        return ParseSimpleStatement();
    if (const auto parse = parsers.value(FLexer.Token().Key))
        return (this->*parse)();
    // A bracket may open a path such as `(a as TItem).Run`. Anything else is an empty statement
    // that takes no word, as between THEN and `;`.
    if (!FLexer.Accept(u"BEGIN"))
        return FLexer.Is(u"(") ? ParseSimpleStatement() : FlowCode(TFlow::Next);
    TStatement block = ParseStatements();
    FLexer.Expect(u"END");
    return block;
}

TStatement TCompiler::ParseSimpleStatement() {
    const TScriptPlace* place = Keep(FLexer.Place());
    TOperand target = ParsePath();
    if (!FLexer.Accept(u":=")) {
        if (target.As<TVariablePath>() || target.As<TScriptValue>())
            FLexer.Fail("':=' expected");
        return [call = ReadCode(std::move(target)), place](TFrame& frame) {
            frame.Instance.At = place;
            call(frame);
            return TFlow::Next;
        };
    }
    if (!target.IsWritable())
        Fail("Left side cannot be assigned to", *place);
    // The host's properties convert what they get.
    TOperand source = ParseValueFor(target.IsVariable() ? target.Type : TType());
    return AssignmentCode(std::move(target), std::move(source), place);
}

TCode<bool> TCompiler::ParseCondition() {
    FOperations = 0;
    const TScriptPlace* place = Keep(FLexer.Place());
    return [value = ReadCode(ParseExpression()), place](TFrame& frame) {
        frame.Instance.At = place;
        return IsTrue(value(frame), frame.Instance.Locale);
    };
}

TStatement TCompiler::ParseIf() {
    // A chain of `else if` is a list, however long it is.
    std::vector<std::pair<TCode<bool>, TStatement>> branches;
    TStatement otherwise;
    // Each turn reads one `if ... then`, so a chain adds no nesting. A branch that is itself an
    // `if` takes the ELSE first, which thus belongs to the nearest one.
    while (FLexer.Accept(u"IF")) {
        TCode<bool> condition = ParseCondition();
        FLexer.Expect(u"THEN");
        branches.emplace_back(std::move(condition), ParseStatement());
        if (!FLexer.Accept(u"ELSE"))
            break;
        if (!FLexer.Is(u"IF")) {
            otherwise = ParseStatement();
            break;
        }
    }
    return [branches = std::move(branches), otherwise = std::move(otherwise)](TFrame& frame) {
        for (const auto& [condition, branch] : branches)
            if (condition(frame))
                return branch(frame);
        frame.Instance.Meter.Spend(std::ssize(branches));
        return otherwise ? otherwise(frame) : TFlow::Next;
    };
}

TStatement TCompiler::ParseCase() {
    const TScriptPlace* place = Keep(FLexer.Place());
    FLexer.Take();
    TExpression selector = ReadCode(ParseExpression());
    FLexer.Expect(u"OF");
    std::vector<std::pair<std::vector<TRange>, TStatement>> branches;
    const auto isAtEnd = [&] { return FLexer.Is(u"ELSE") || FLexer.Is(u"END"); };
    while (!isAtEnd()) {
        std::vector<TRange> labels = ParseRanges();
        FLexer.Expect(u":");
        branches.emplace_back(std::move(labels), ParseStatement());
        if (!isAtEnd())
            FLexer.Expect(u";");
        while (FLexer.Accept(u";")) {
        }
    }
    TStatement otherwise = FLexer.Accept(u"ELSE") ? ParseStatements() : FlowCode(TFlow::Next);
    FLexer.Expect(u"END");
    return [selector = std::move(selector), branches = std::move(branches),
            otherwise = std::move(otherwise), place](TFrame& frame) {
        frame.Instance.At = place;
        const TScriptValue value = selector(frame);
        // Tried in the order written, and the first match wins: with `1..5` before `3`, the value
        // 3 runs the first branch. The selector itself runs only once.
        for (const auto& [labels, branch] : branches)
            if (IsAmong(value, labels, frame))
                return branch(frame);
        return otherwise(frame);
    };
}

TStatement TCompiler::ParseWhile() {
    const TScriptPlace* place = Keep(FLexer.Place());
    FLexer.Take();
    TCode<bool> condition = ParseCondition();
    FLexer.Expect(u"DO");
    // Raised only while the body is read: it tells ParseJump whether a `break` there has a loop to
    // leave.
    ++FContext.Loops;
    TStatement body = ParseStatement();
    --FContext.Loops;
    return [condition = std::move(condition), body = std::move(body), place](TFrame& frame) {
        while (condition(frame))
            if (const auto end = RunPass(body, place, frame))
                return *end;
        return TFlow::Next;
    };
}

TStatement TCompiler::ParseRepeat() {
    const TScriptPlace* place = Keep(FLexer.Place());
    FLexer.Take();
    ++FContext.Loops;
    TStatement body = ParseStatements();
    --FContext.Loops;
    FLexer.Expect(u"UNTIL");
    // The condition is parsed here, in the capture list, right after UNTIL and no longer inside
    // the loop's count.
    return [body = std::move(body), condition = ParseCondition(), place](TFrame& frame) {
        do {
            if (const auto end = RunPass(body, place, frame))
                return *end;
        } while (!condition(frame));
        return TFlow::Next;
    };
}

TStatement TCompiler::ParseFor() {
    const TScriptPlace* place = Keep(FLexer.Place());
    FLexer.Take();
    const TScriptPlace counterPlace = FLexer.Place();
    TOperand counter = ParsePathStart();
    if (!counter.IsVariable())
        Fail("A variable expected", counterPlace);
    FLexer.Expect(u":=");
    TExpression first = ReadCode(ParseExpression());
    const int step = FLexer.Accept(u"DOWNTO") ? -1 : 1;
    if (step > 0)
        FLexer.Expect(u"TO");
    TExpression last = ReadCode(ParseExpression());
    FLexer.Expect(u"DO");
    ++FContext.Loops;
    TStatement body = ParseStatement();
    --FContext.Loops;

    // The body may change the counter: the next pass goes on from there.
    return
        [address = counter.As<TVariablePath>()->Address, kind = counter.Kind(), step, place,
         first = std::move(first), last = std::move(last), body = std::move(body)](TFrame& frame) {
            TInstance& instance = frame.Instance;
            instance.At = place;
            // The counter is resolved and both limits are worked out once, before the first pass,
            // so a body that changes what `last` was made of doesn't move the limit.
            const TReference variable = ReferenceTo(frame, address, {});
            qint64 count = first(frame).AsInteger(instance.Locale);
            const qint64 end = last(frame).AsInteger(instance.Locale);
            for (;;) {
                // Stored before the test, so the counter ends one step past the limit: 4 after
                // `for i := 1 to 3`. After `for i := 5 to 3` it is 5, and the body has not run.
                StoreAt(variable, Stored(count, kind, instance.Locale), instance);
                if (step > 0 ? count > end : count < end)
                    return TFlow::Next;
                if (const auto flow = RunPass(body, place, frame))
                    return *flow;
                // Read back from the variable: after `i := 7` in the body, an upward loop goes on
                // with 8.
                count = ElementOf(*variable.Root, variable.Path).AsInteger(instance.Locale);
                // Past the last 64-bit value there is no next step; the loop ends and the counter
                // keeps its value.
                if (__builtin_add_overflow(count, step, &count))
                    return TFlow::Next;
            }
        };
}

TStatement TCompiler::ParseTry() {
    FLexer.Take();
    TStatement body = ParseStatements();
    const bool isFinally = FLexer.Accept(u"FINALLY");
    if (!isFinally)
        FLexer.Expect(u"EXCEPT");
    TStatement part = ParseStatements();
    FLexer.Expect(u"END");
    return [body = std::move(body), part = std::move(part), isFinally](TFrame& frame) {
        TFlow flow = TFlow::Next;
        const std::exception_ptr error = RunCatching(body, frame, flow);
        if (!isFinally)
            return error ? part(frame) : flow;
        const TScriptPlace* failed = frame.Instance.At;
        // Runs after a `break` or `exit` in the body too, because these come back as flows and not
        // as exceptions.
        const TFlow ownFlow = part(frame);
        if (error) {
            // The `finally` part has moved `At`, so the place of the failure is put back. The
            // error goes on even if that part ended in `exit`.
            frame.Instance.At = failed;
            std::rethrow_exception(error);
        }
        // A jump in the `finally` part replaces the one the body made.
        return ownFlow == TFlow::Next ? flow : ownFlow;
    };
}

TStatement TCompiler::ParseWith() {
    const TNesting nesting(*this);
    FLexer.Take(); // `with`, or the comma before a further object
    const TScriptPlace* place = Keep(FLexer.Place());
    TOperand object = ParsePath();
    if (object.Kind() != TScriptKind::Object)
        Fail("An object expected", *place);
    TRoutine& routine = *FContext.Routine;
    // The object is worked out once into a hidden local slot, so the body keeps it even after
    // assigning to the path it came from. Each object of a `with` takes its own slot.
    const TSymbol holder{object.Type,
                         {TAddress::TSpace::Local, routine.SlotCount++, routine.Level}};
    TStatement start = AssignmentCode(VariableOperand(holder), std::move(object), place);

    // Pushed only after the object was read, which therefore isn't looked up among its own
    // members. In `with a, b do` the second is read inside the first one's scope, so `b` may be a
    // member of `a`.
    FScopes.push_back({{}, holder});
    const bool hasMore = FLexer.Is(u",");
    if (!hasMore)
        FLexer.Expect(u"DO");
    TStatement body = hasMore ? ParseWith() : ParseStatement();
    FScopes.pop_back();
    return [start = std::move(start), body = std::move(body)](TFrame& frame) {
        start(frame);
        return body(frame);
    };
}

TStatement TCompiler::ParseJump() {
    // Outside a loop, `break` and `continue` leave the routine.
    const QString word = FLexer.Take().Key;
    if (FLexer.Accept(u"("))
        FLexer.Expect(u")");
    if (word == u"EXIT" || FContext.Loops == 0)
        return FlowCode(TFlow::Exit);
    return FlowCode(word == u"BREAK" ? TFlow::Break : TFlow::Continue);
}

} // namespace Scripting
