#pragma once

#include "platform/script/internal/meter.h"
#include "platform/script/internal/objects.h"
#include "platform/script/internal/program.h"

#include <QCache>

namespace Scripting {

using TSharedProgram = std::shared_ptr<const TProgram>;

/// The inside of a TScriptRuntime.
struct TShared {
    TMeter Meter;
    QCache<QString, TSharedProgram> Programs{500};
    int CompileCount = 0;

    int OpenWorks = 0; ///< of TScriptWork
    /// What has run out of steps meanwhile.
    std::map<const TRoutine*, TSharedProgram> RanOut = {};
};

/// The inside of a TScript: all that a running program reads and changes beside its frames.
class TInstance {
public:
    TInstance(TScript& script, std::shared_ptr<const TScriptLibrary> library,
              TScriptRuntime& runtime);

    static TInstance& Of(const TScriptCall& call);

    void Compile(const QString& text);
    void Start(); ///< the program anew, without its main blocks
    void Run();
    TScriptValue Call(const QString& name, std::vector<TScriptValue>& arguments);
    TScriptValue Evaluate(const QString& expression);

    const TSymbol* FindSymbol(const QString& name) const; ///< the program's, else the host's
    const TSymbol& DeclareHostVariable(const QString& name, TType type);
    TScriptValue& GlobalAt(TAddress address) {
        const auto index = size_t(address.Index);
        return address.Space == TAddress::TSpace::Global ? Globals[index] : FHostValues[index];
    }

    /// Runs a routine whose frame holds its first arguments.
    TScriptValue Invoke(const TRoutine& routine, TFrame& frame, size_t argumentCount);
    TScriptValue CallNative(int index, std::span<TScriptValue> arguments, bool isMember);
    void NoteCaught(const std::exception& error); ///< for an `except` part

private:
    std::shared_ptr<const TScriptLibrary> FLibrary;

public:
    TScript& Script;
    TScriptRuntime& Runtime;
    const TScriptLocale& Locale;
    TMeter& Meter;
    const TDeclarations& Declarations;
    TObjectTable Objects;
    TSharedProgram Program;
    std::vector<TScriptValue> Globals;
    TSymbols HostSymbols;
    /// The statement or call under way. An error leaves it where it happened.
    const TScriptPlace* At = nullptr;

private:
    TSharedProgram FindOrCompile(const QString& text);
    /// The border between host and script: what leaves it is an EScriptError with its place.
    TScriptValue Enter(const std::function<TScriptValue()>& run);
    /// Runs a routine of the program that the host has asked for. One that has run out of steps is
    /// kept short, and only it ends when it does so again.
    TScriptValue RunForHost(const TRoutine& routine, const std::function<TScriptValue()>& run);

    std::deque<TScriptValue> FHostValues;
    QString FHostSignature;
    QCache<QString, TSharedProgram> FExpressions{5000};
    int FEntries = 0;
};

} // namespace Scripting
