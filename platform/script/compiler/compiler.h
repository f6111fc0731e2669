#pragma once

#include "platform/script/compiler/compile.h"
#include "platform/script/compiler/lexer.h"
#include "platform/script/compiler/operand.h"
#include "platform/script/internal/operators.h"

#include <QSet>

namespace Scripting {

/// Reads a text from top to bottom, once, and makes its code on the way.
class TCompiler {
public:
    TCompiler(const TInstance& instance, const QString& text);

    TSharedProgram WholeProgram();
    TSharedProgram WholeExpression();

private:
    // Declarations: blocks.cpp
    struct TTypeText {
        TType Type;
        std::shared_ptr<std::vector<TRange>> Bounds = {}; ///< of a fixed array
    };
    struct TName {
        QString Text;
        TScriptPlace Place;
    };
    void ParseUnit();
    void ParseUses();
    void ParseBlock();
    void ParseConstant();
    void ParseVariables();
    void ParseRoutine();
    void ParseHead(TRoutine& routine, TSymbols& parameters);
    void ParseParameters(TRoutine& routine, TSymbols& parameters);
    TRoutine& PlaceRoutine(const TName& name, TRoutine head);
    TName ParseName();
    std::vector<TName> ParseNames();
    TTypeText ParseType();
    TType ParseTypeName();
    TAddress NewAddress(const TName& name, bool isConstant);
    TOperand DeclareVariable(const TName& name, TType type, bool isConstant);
    void Declare(TSymbols& symbols, const TName& name, TSymbol symbol) const;

    // Statements: statements.cpp
    TStatement ParseStatements();
    TStatement ParseStatement();
    TStatement ParseSimpleStatement();
    TStatement ParseIf();
    TStatement ParseCase();
    TStatement ParseWhile();
    TStatement ParseRepeat();
    TStatement ParseFor();
    TStatement ParseTry();
    TStatement ParseWith();
    TStatement ParseJump();
    TCode<bool> ParseCondition();

    // Expressions: expressions.cpp
    TOperand ParseExpression();
    TOperand ParseArgument(TType type);
    TOperand ParseValueFor(TType type); ///< an expression that may be stored in that type
    TOperand ParseRelation(TOperand left);
    TOperand ParseSum();
    TOperand ParseTerm();
    TOperand ParseFactor();
    TOperand ParseArrayLiteral();
    std::vector<TRange> ParseRanges();
    TOperand Combine(TOperator operation, TOperand left, TOperand right);

    // Names, members and calls: paths.cpp
    TOperand ParsePath();
    TOperand ParsePathStart();
    std::optional<TOperand> ParseScopedName(const TName& name);
    TOperand ParseTypeUse(TType type);
    TOperand ParseMember(TOperand object, const TName& name);
    TOperand ParseKnownMember(TOperand object, TMember member, const TName& name);
    TOperand ParseIndexes(TOperand array);
    TOperand ParseRoutineCall(const TRoutine& routine);
    TOperand ParseNativeCall(int index, std::optional<TOperand> object, const TName& name);
    void ParseList(QStringView open, QStringView close, const std::function<void()>& parseItem);
    TOperand VariableOperand(const TSymbol& symbol) const;
    TOperand HostValueOperand(const QString& name);
    TType TypeOf(const TTypeName& name) const;
    int ParseClassName();

    const TScriptPlace* Keep(const TScriptPlace& place);
    [[noreturn]] static void Fail(const QString& message, const TScriptPlace& place);

    /// Parsing, running and freeing all recurse along the tree, so its height is bounded.
    class TNesting {
    public:
        explicit TNesting(TCompiler& compiler);
        ~TNesting() { --FCompiler.FNesting; }

    private:
        TCompiler& FCompiler;
    };
    void CountOperation();

    struct TScope {
        TSymbols Symbols;
        std::optional<TSymbol> WithObject = {}; ///< a `with` has its object in a local
    };
    /// The routine or main block whose text is being read.
    struct TContext {
        TRoutine* Routine = nullptr;
        int Loops = 0;
        std::vector<std::pair<TRoutine*, TName>> Forwards = {};
    };

    const TInstance& FInstance;
    const TDeclarations& FDeclarations;
    std::shared_ptr<TProgram> FProgram = std::make_shared<TProgram>();
    TLexer FLexer;
    std::vector<TScope> FScopes; ///< the host's variables, the globals, then inwards
    TContext FContext;
    QSet<QString> FUnitsSeen;
    int FUnit = 0;
    int FNesting = 0;
    int FOperations = 0; ///< in the current statement
    bool FAsksHostForNames = false;
    bool FWantsObject = false; ///< an argument that is being read
};

} // namespace Scripting
