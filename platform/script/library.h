#pragma once

#include "platform/script/internal/binding.h"

namespace Scripting {
struct TDeclarations;
}
template <class T>
class TScriptClass;

/// What a host offers its scripts. A new one holds the standard routines and classes; a later name
/// hides an earlier one. Copies are cheap.
///
///     library.Add("function Twice(X: Double; Times: Integer = 2): Double",
///                 [](double x, int times) { return x * times; });
///     library.AddClass<TMemo, TView>("TMemo", "TView")
///         .Property("Angle: Integer", &TMemo::Angle)
///         .Property("Text: String", &TMemo::Text, &TMemo::SetText)
///         .Method("function Fits(Width: Double): Boolean", [](TMemo& memo, double width) {…});
///
/// Parameters and results are bool, integers, enumerations (whose range the host checks), double,
/// QString, QDateTime, QVariant, TScriptValue (by reference for `var`), and objects: T* may be nil,
/// T& may not. Results may also be a QStringList, or a unique_ptr that the script then owns. A
/// lambda may take a TScriptCall& first; if it takes nothing else, it reads the arguments there.
/// A parameter of the type `Unevaluated` gets its argument's source text. A result of the type
/// `Number` is an Integer if the first argument is one, else a real. An event is a String property:
/// `@Name` is the routine's name. A declaration that is wrong raises Exception.
class TScriptLibrary {
public:
    TScriptLibrary();

    template <class F>
    void Add(const QString& declaration, F function) {
        AddRoutine(declaration, Scripting::Bind<void>(function));
    }
    void AddConstant(const QString& name, const TScriptValue& value);
    void AddEnumeration(const QStringList& names); ///< constants from 0 on

    /// TBase is the C++ class behind the ancestor, if that has one and it isn't T itself. An
    /// ancestor that is unknown, or the class itself, stands for TObject.
    template <class T, class TBase = T>
    TScriptClass<T> AddClass(const QString& name, const QString& ancestor = "TObject") {
        return {*this, DeclareClass(name, ancestor, typeid(T), Scripting::CastsOf<T, TBase>())};
    }
    /// To add members to a class that is there.
    template <class T>
    TScriptClass<T> Class(const QString& name) {
        return {*this, ClassIndex(name)};
    }

    bool Declares(const QString& name) const;
    const Scripting::TDeclarations& Declarations() const { return *FDeclarations; }

private:
    template <class T>
    friend class TScriptClass;
    struct TBare {};
    explicit TScriptLibrary(TBare);

    void AddRoutine(const QString& declaration, Scripting::TBinding binding);
    int DeclareClass(const QString& name, const QString& ancestor, std::type_index type,
                     Scripting::TClassCasts casts);
    int ClassIndex(const QString& name) const;
    void AddMethod(int owner, const QString& declaration, Scripting::TBinding binding);
    void AddProperty(int owner, const QString& declaration, Scripting::TBinding getter,
                     Scripting::TBinding setter);
    Scripting::TDeclarations& Changed(const QString& declaration);

    std::shared_ptr<Scripting::TDeclarations> FDeclarations;
};

/// Adds the members of one class. Lambdas take the object before their other parameters.
template <class T>
class TScriptClass {
public:
    TScriptClass(TScriptLibrary& library, int index) : FLibrary(library), FIndex(index) {}

    /// Also "constructor Create(Owner: TObject = nil)", which takes no object and answers a
    /// unique_ptr.
    template <class F>
    TScriptClass& Method(const QString& declaration, F function) {
        FLibrary.AddMethod(FIndex, declaration, Scripting::Bind<T>(function));
        return *this;
    }

    /// "Count: Integer", "Values[Name: String]: String", "Items[I: Integer]: String; default".
    /// Read-only, unless it is a data member that holds a value.
    template <class TGet>
    TScriptClass& Property(const QString& declaration, TGet get) {
        FLibrary.AddProperty(FIndex, declaration, Scripting::Bind<T>(get), SetterOf(get));
        return *this;
    }
    template <class TGet, class TSet>
    TScriptClass& Property(const QString& declaration, TGet get, TSet set) {
        FLibrary.AddProperty(FIndex, declaration, Scripting::Bind<T>(get), Scripting::Bind<T>(set));
        return *this;
    }

private:
    template <class TGet>
    static Scripting::TBinding SetterOf([[maybe_unused]] TGet get) {
        if constexpr (std::is_member_object_pointer_v<TGet>) {
            using V = std::remove_reference_t<std::invoke_result_t<TGet, T&>>;
            if constexpr (std::is_arithmetic_v<V> || std::is_enum_v<V> ||
                          Scripting::IsOneOf<V, QString, QVariant, QDateTime, TScriptValue>)
                return Scripting::Bind<T>([get](T& self, V value) { self.*get = value; });
        }
        return {};
    }

    TScriptLibrary& FLibrary;
    int FIndex;
};
