#pragma once

#include "platform/script/internal/instance.h"

#include <variant>

// What the parser has read, before it is known whether it will be read, written or handed on as a
// `var` argument; and the code for each of these.
namespace Scripting {

struct TVariablePath {
    TAddress Address;
    bool IsConstant = false;
    std::vector<TExpression> Indexes = {};
};

struct TMemberUse {
    std::optional<TMember> Member; ///< none where the class shows only when the program runs
    QString Name;
    std::vector<TExpression> Arguments; ///< the object, then the indexes
    const TScriptPlace* Place;
};

/// A text with all that is added to it.
struct TJoin {
    std::vector<TExpression> Pieces;
    std::vector<bool> AreQuoted; ///< of each, whether it is a text in the script itself
    bool BeginsWithSum;          ///< the first piece is one
};

struct TOperand {
    TType Type;
    std::variant<TScriptValue, TExpression, TVariablePath, TMemberUse, TJoin> Form;
    bool IsSum = false; ///< `a + b` or `a - b`, without brackets

    TScriptKind Kind() const { return Type.Kind; }
    template <class T>
    T* As() {
        return std::get_if<T>(&Form);
    }
    bool IsVariable() const;
    bool IsQuoted() const; ///< a text in quotes, or a constant for one
    bool IsWritable() const;
};

TOperand LiteralOperand(const TScriptValue& value);
TOperand IndexedOperand(TOperand array, TExpression index);

TExpression ReadCode(TOperand operand);
TStatement AssignmentCode(TOperand target, TOperand source, const TScriptPlace* place);

/// One for each of the first parameters of a script's routine.
TExpression RoutineCallCode(const TRoutine& routine, int callerLevel,
                            std::vector<TOperand> arguments);
/// One for each parameter.
TExpression NativeCallCode(int index, const TNative& native, bool isMember,
                           std::vector<TOperand> arguments, const TScriptPlace* place);

/// IIF(test, a, b) runs only the side that is chosen, so that it can guard a division.
TExpression ChoiceCode(std::vector<TOperand> arguments);

/// The label of a `case`, a member of a set, or the bounds of an array.
struct TRange {
    TExpression From;
    TExpression To = {}; ///< none for a single value
};
bool IsAmong(const TScriptValue& value, const std::vector<TRange>& ranges, TFrame& frame);

} // namespace Scripting
