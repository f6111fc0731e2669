#pragma once

#include "platform/base/errors.h"
#include "platform/script/value.h"

#include <atomic>
#include <functional>
#include <optional>
#include <typeindex>

// Users' scripts, in the Pascal that docs/scripts.md describes. A host fills a TScriptLibrary
// (library.h), makes a TScript of it, compiles a text, and runs it or calls its routines.

class TScriptLibrary;
namespace Scripting {
class TInstance;
struct TShared;
} // namespace Scripting

struct TScriptPlace {
    QString Unit; ///< empty for the main text
    int Line = 0;
    int Column = 0;
    QString Position() const; ///< "10:4"; empty without a line
};

/// An error that the script didn't catch, with the statement that failed.
class EScriptError : public Exception {
public:
    EScriptError(const QString& message, TScriptPlace place, QString className = "Exception")
        : Exception(message), Place(std::move(place)), ClassName(std::move(className)) {}
    TScriptPlace Place;
    QString ClassName;
};

/// The first error in a text.
class EScriptCompileError : public EScriptError {
public:
    using EScriptError::EScriptError;
};

/// A limit was reached, or a stop requested. No script catches it, and all scripts of the runtime
/// that are under way end with it, even where a host between them does. (But see TScriptWork.)
class EScriptAborted : public EScriptError {
public:
    using EScriptError::EScriptError;
};

struct TScriptLimits {
    /// Of one call by the host, with all that it calls. A statement is a step, and so are 8 bytes
    /// of new data.
    qint64 Steps = 100'000'000;
    int Depth = 1000;         ///< of calls
    qint64 Size = 16'000'000; ///< characters of a text, items of an array or a list
};

/// What the scripts of one thread share: limits, locale, and the programs compiled so far. It
/// outlives them.
class TScriptRuntime {
public:
    TScriptRuntime();
    ~TScriptRuntime();

    TScriptLimits Limits;
    TScriptLocale Locale;
    std::function<void(const QString&)> OnShowMessage;
    /// Set from any thread: ends what runs, and refuses what comes, until it is cleared.
    std::atomic<bool> StopRequested = false;
    std::function<bool()> IsHostStopping; ///< the same, for a host that wants to be asked

    int CompileCount() const; ///< texts that were not found among the compiled programs

private:
    friend class Scripting::TInstance;
    friend class TScriptWork;
    std::unique_ptr<Scripting::TShared> FShared;
};

/// One piece of a host's work, such as a calculation that calls the same routines again and again.
/// What has run out of steps within it gets a thousandth of them from then on, and when these are
/// used up, only that call ends, with a plain EScriptError: its caller goes on.
class TScriptWork {
public:
    explicit TScriptWork(TScriptRuntime& runtime);
    ~TScriptWork();
    TScriptWork(const TScriptWork&) = delete;
    TScriptWork& operator=(const TScriptWork&) = delete;

private:
    Scripting::TShared& FShared;
};

enum class TScriptKind { Variant, Integer, Real, Boolean, Text, Array, Object };

struct TScriptRoutineInfo {
    struct TParameter {
        QString Name;
        TScriptKind Kind;
    };
    QString Name;
    std::vector<TParameter> Parameters;
    int RequiredCount = 0;
    bool IsFunction = false;
};

/// A program with its globals and its objects. Names are found without regard to letter case. It
/// may be re-entered from the host's routines, but neither compiled nor destroyed from there.
class TScript {
public:
    TScript(std::shared_ptr<const TScriptLibrary> library, TScriptRuntime& runtime);
    ~TScript();

    /// The text of a unit that `uses` names; nothing when there is none.
    std::function<std::optional<QString>(const QString& name)> OnUnit;
    /// For reports. With it `<Orders."Qty">` is a value, asked for by what stands between the
    /// brackets; so is a name in Evaluate's expression that nobody declares, or that is only an
    /// object of the host's: it answers the object when it knows no value.
    std::function<TScriptValue(const QString& name)> OnValue;

    /// A global of the host, for the texts that are compiled from now on.
    void DeclareVariable(const QString& name, const QString& type, TScriptValue value = {});
    /// Replaces the program and starts its globals. Raises EScriptCompileError, and has no program
    /// then.
    void Compile(const QString& text);
    bool IsCompiled() const;
    void Restart(); ///< gives the globals their first values, and frees the script's own objects

    // Running; these raise EScriptError.
    void Run(); ///< the main blocks
    /// Empty for a procedure. Parameters with defaults may be left out.
    TScriptValue Call(const QString& routine, std::vector<TScriptValue> arguments = {});
    /// The same, and `var` parameters change the arguments.
    TScriptValue CallInPlace(const QString& routine, std::vector<TScriptValue>& arguments);
    /// Sees the globals and routines, works without a program too, and compiles each text once.
    TScriptValue Evaluate(const QString& expression);

    const TScriptRoutineInfo* FindRoutine(const QString& name) const; ///< null when missing
    std::vector<TScriptRoutineInfo> Routines() const;                 ///< the script's own
    TScriptValue Variable(const QString& name) const;          ///< or constant; Null when missing
    void SetVariable(const QString& name, TScriptValue value); ///< creates a missing one
    std::optional<TScriptKind> VariableKind(const QString& name) const; ///< as declared

    // Objects reach a script as handles, which are checked for class and life at each use; a null
    // pointer is nil. The class is the library's most derived one for the object, or the named one.

    /// Good until the innermost TScriptLoan ends. Every call of a script is one, unless one is
    /// open.
    template <class T>
    TScriptValue Lend(T* object, const QString& className = {}) {
        return Handle({object, typeid(T), className, {}}, false);
    }
    /// Good until it is forgotten.
    template <class T>
    TScriptValue Keep(T* object, const QString& className = {}) {
        return Handle({object, typeid(T), className, {}}, true);
    }
    /// The script's own, which it may free.
    template <class T>
    TScriptValue Give(std::unique_ptr<T> object, const QString& className = {}) {
        T* pointer = object.get();
        TRemember remember = nullptr;
        if constexpr (std::copyable<T>)
            remember = [](void* given) -> std::function<void()> {
                return [own = static_cast<T*>(given), before = *static_cast<T*>(given)] {
                    *own = before;
                };
            };
        return Handle({pointer, typeid(T), className, std::move(object), remember}, true);
    }
    void Forget(const TScriptValue& handle);
    /// Null for nil; raises for a handle that is dead, forged or of another class.
    template <class T>
    T* Object(const TScriptValue& handle) const {
        return static_cast<T*>(Pointer(handle, typeid(T)));
    }

    TScriptRuntime& Runtime() const;

    /// Answers what puts an object's present content back.
    using TRemember = std::function<void()> (*)(void* object);
    struct TNewObject {
        const void* Pointer;
        std::type_index Type;
        QString ClassName;
        std::shared_ptr<void> Owned;
        TRemember Remember = nullptr;
    };

private:
    friend class Scripting::TInstance;
    friend class TScriptLoan;
    friend class TScriptUndo;
    friend class TScriptCall;
    TScriptValue Handle(TNewObject object, bool lasts);
    void* Pointer(const TScriptValue& handle, std::type_index type) const;

    std::unique_ptr<Scripting::TInstance> FInstance;
};

/// The handles of objects that are first lent within it die when it ends.
class TScriptLoan {
public:
    explicit TScriptLoan(TScript& script);
    ~TScriptLoan();
    TScriptLoan(const TScriptLoan&) = delete;
    TScriptLoan& operator=(const TScriptLoan&) = delete;

private:
    TScript& FScript;
    size_t FMark;
};

/// For calls of which only the answer counts: when it ends, the program's globals and the script's
/// own lists are as they were. Only the rows of a table that the script has made stay.
class TScriptUndo {
public:
    explicit TScriptUndo(TScript& script);
    ~TScriptUndo();
    TScriptUndo(const TScriptUndo&) = delete;
    TScriptUndo& operator=(const TScriptUndo&) = delete;

private:
    Scripting::TInstance& FInstance;
    std::vector<TScriptValue> FGlobals;
};
