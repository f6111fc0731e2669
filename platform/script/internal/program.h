#pragma once

#include "platform/script/script.h"

#include <QHash>
#include <QVarLengthArray>

#include <deque>

// A compiled program is a tree of closures. It holds no state: globals are the instance's, locals
// a frame's.
namespace Scripting {

struct TFrame;

/// Like std::function, but it is only moved, and called in one hop.
template <class TResult>
class TCode {
public:
    TCode() = default;
    template <class F>
    requires(!std::same_as<F, TCode> && std::invocable<const F&, TFrame&>) TCode(F function)
        : FBody(new TBody<F>(std::move(function))) {}

    TResult operator()(TFrame& frame) const { return FBody->Run(frame); }
    explicit operator bool() const { return bool(FBody); }

private:
    struct IBody {
        virtual ~IBody() = default;
        virtual TResult Run(TFrame& frame) const = 0;
    };
    template <class F>
    struct TBody final : IBody {
        explicit TBody(F&& function) : Function(std::move(function)) {}
        TResult Run(TFrame& frame) const override { return Function(frame); }
        F Function;
    };
    std::unique_ptr<IBody> FBody;
};

enum class TFlow { Next, Break, Continue, Exit };
using TExpression = TCode<TScriptValue>;
using TStatement = TCode<TFlow>;

/// What the compiler knows of a value.
struct TType {
    TScriptKind Kind = TScriptKind::Variant;
    int Class = -1; ///< of an object, or of an array's elements
    TScriptKind ElementKind = TScriptKind::Variant;
    int Rank = 0; ///< dimensions of an array
};

struct TRoutine {
    struct TParameter {
        TType Type;
        int Reference = -1; ///< of a `var` parameter: which of the frame's
        std::shared_ptr<TExpression> Default = {};
    };
    TScriptRoutineInfo Info;
    std::vector<TParameter> Parameters;
    TType Result;
    int Level = 0;     ///< 0 for a main block, 1 for a routine beside it, more for nested ones
    int SlotCount = 1; ///< the result, the parameters, the locals
    int ReferenceCount = 0;
    std::vector<TStatement> Starts; ///< give variables and constants their first values
    TStatement Body;
};

struct TAddress {
    enum class TSpace { Local, Reference, Global, Host } Space = TSpace::Local;
    int Index = 0;
    int Level = 0; ///< of the frame: counted from the main block in a symbol, outwards in code
};

struct TSymbol {
    TType Type;
    TAddress Address = {};
    TRoutine* Routine = nullptr; ///< else it is a variable or a constant
    bool IsConstant = false;
    int Unit = 0;
};
using TSymbols = QHash<QString, TSymbol>;

struct TProgram {
    TSymbols Globals;
    int GlobalCount = 0;
    std::deque<TRoutine> Routines;
    std::vector<const TRoutine*> MainBlocks;        ///< those of units before their users'
    std::vector<std::pair<QString, QString>> Units; ///< name and text
    std::deque<TScriptPlace> Places;
    TExpression Expression; ///< of a program that is a single expression
};

using TIndexes = QVarLengthArray<qint64, 4>;

/// A variable or an element of it. The way is walked at each use, since the array may change.
struct TReference {
    TScriptValue* Root = nullptr;
    TIndexes Path = {};
};

struct TFrame {
    TFrame(TInstance& instance, const TRoutine& routine, TFrame* outer)
        : Instance(instance), Outer(outer), Slots(routine.SlotCount),
          References(size_t(routine.ReferenceCount)) {}

    TInstance& Instance;
    TFrame* Outer; ///< of the routine that this one is nested in
    QVarLengthArray<TScriptValue, 6> Slots;
    std::vector<TReference> References;

    TFrame& Outwards(int levels) {
        TFrame* frame = this;
        while (levels-- > 0)
            frame = frame->Outer;
        return *frame;
    }
};

} // namespace Scripting
