/*
 * Builds the declarations that scripts are compiled against, from texts that the host passes along
 * with C++ functions. Each addition first goes through Changed, which gives the library its own
 * copy of shared declarations and extends their signature. THeadReader then parses the text into a
 * TNative, and Finish joins it to its function. Names and members refer to constants, routines and
 * classes by their index in growing lists, so an entry that a later name hides stays in its list.
 */
#include "platform/script/library.h"

#include "platform/script/compiler/lexer.h"
#include "platform/script/internal/declarations.h"
#include "platform/script/standard/standard.h"

#include <QCryptographicHash>

namespace Scripting {
namespace {

/// Reads the host's declaration texts. Their defaults are literals and constants, and their types
/// may be classes that are yet to come.
class THeadReader {
public:
    // Keeps only a reference to the declarations, so the reader must not outlive the call that
    // made it.
    THeadReader(const QString& text, const TDeclarations& declarations)
        : FText(text), FLexer(text, text), FDeclarations(declarations) {}

    /// The head of a routine, or of a property with the parameters in square brackets.
    TNative Read(bool isMember, QStringView open, QStringView close) {
        TNative native{FLexer.Token().Key, {}, {}, {}};
        FLexer.ExpectWord();
        // The object itself is a member's first parameter, without a name in the text.
        if (isMember)
            native.Parameters.push_back({});
        // The brackets may be missing or empty; both give no further parameters.
        if (FLexer.Accept(open) && !FLexer.Accept(close)) {
            do
                ReadParameters(native.Parameters);
            while (FLexer.Accept(u";"));
            FLexer.Expect(close);
        }
        if (FLexer.Accept(u":"))
            native.Result = ReadType();
        FLexer.Accept(u";");
        return native;
    }

    bool Accept(QStringView word) { return FLexer.Accept(word); }

    // A negative arity accepts any number of parameters. Otherwise the object counts too: the
    // method "function Fits(Width: Double): Boolean" needs an arity of 2. The text must be used up
    // by now, so trailing words raise here.
    std::shared_ptr<const TNative> Finish(TNative native, TBinding binding) {
        const bool fits = binding.Arity < 0 || binding.Arity == int(native.Parameters.size());
        if (!fits || FLexer.Token().Kind != TToken::TKind::End)
            throw Exception("The declaration doesn't fit its function: " + FText);
        native.Handler = std::move(binding.Handler);
        return std::make_shared<const TNative>(std::move(native));
    }

private:
    void ReadParameters(std::vector<TNative::TParameter>& parameters) {
        TNative::TParameter parameter;
        parameter.ByReference = !FLexer.Accept(u"CONST") && FLexer.Accept(u"VAR");
        size_t count = 0;
        // The names are only counted. "A, B: Integer = 2" adds two equal parameters, which share
        // the type, the default and the way they are passed.
        do {
            FLexer.ExpectWord();
            ++count;
        } while (FLexer.Accept(u","));
        FLexer.Expect(u":");
        parameter.Type = ReadType();
        if (FLexer.Accept(u"="))
            parameter.Default = ReadDefault();
        parameters.insert(parameters.end(), count, parameter);
    }

    TTypeName ReadType() {
        const bool isArray = FLexer.Accept(u"ARRAY");
        if (isArray)
            FLexer.Expect(u"OF");
        return {KeyOf(FLexer.ExpectWord()), isArray};
    }

    TScriptValue ReadDefault() {
        const bool isNegative = FLexer.Accept(u"-");
        const TToken token = FLexer.Take();
        if (token.Kind == TToken::TKind::Literal && isNegative)
            return token.Value.IsInteger() ? TScriptValue(-token.Value.Integer())
                                           : TScriptValue(-token.Value.AsReal());
        if (token.Kind == TToken::TKind::Literal)
            return token.Value;
        // The constant is looked up now and its value copied, so it must be added before the
        // declaration that uses it, and a later constant of that name doesn't change the default.
        const auto name = FDeclarations.Names.constFind(token.Key);
        if (name == FDeclarations.Names.cend() ||
            name->Kind != TDeclarations::TName::TKind::Constant)
            throw Exception("A default is neither a literal nor a constant: " + FText);
        return FDeclarations.Constants[size_t(name->Index)];
    }

    QString FText;
    TLexer FLexer;
    const TDeclarations& FDeclarations;
};

template <class T>
int Appended(std::vector<T>& items, T item) {
    items.push_back(std::move(item));
    return int(items.size()) - 1;
}

} // namespace

int TDeclarations::FindClass(const QString& key) const {
    const auto name = Names.constFind(key);
    return name != Names.cend() && name->Kind == TName::TKind::Class ? name->Index : -1;
}

// Goes from the class up through its ancestors, so the nearest member hides those further up. An
// empty key finds the default property. The pointer leads into the class's own table, so it must
// not be kept across changes to the library.
const TMember* TDeclarations::FindMember(int owner, const QString& key) const {
    for (; owner >= 0; owner = Classes[size_t(owner)].Ancestor) {
        const QHash<QString, TMember>& members = Classes[size_t(owner)].Members;
        if (const auto member = members.constFind(key); member != members.cend())
            return &*member;
    }
    return nullptr;
}

// A class counts as its own descendant. An unknown ancestor, -1, has none.
bool TDeclarations::Descends(int heir, int ancestor) const {
    while (heir >= 0 && heir != ancestor)
        heir = Classes[size_t(heir)].Ancestor;
    return heir >= 0;
}

} // namespace Scripting

TScriptLibrary::TScriptLibrary(TBare)
    : FDeclarations(std::make_shared<Scripting::TDeclarations>()) {}

TScriptLibrary::TScriptLibrary() {
    // Built once, at the first use. It has to start from the bare constructor, since the default
    // one would enter this same initialization again.
    static const TScriptLibrary standard = [] {
        TScriptLibrary library(TBare{});
        Scripting::AddStandardLibrary(library);
        return library;
    }();
    FDeclarations = standard.FDeclarations;
}

Scripting::TDeclarations& TScriptLibrary::Changed(const QString& declaration) {
    // The standard library keeps its own reference, so the first addition to a new library copies
    // the declarations, and later ones don't unless the library was copied in between. References
    // taken from Declarations before a change may thus show the old state.
    if (FDeclarations.use_count() > 1)
        FDeclarations = std::make_shared<Scripting::TDeclarations>(*FDeclarations);
    // Each signature hashes the previous one with the new text, so it depends on every addition
    // and on their order.
    FDeclarations->Signature = QCryptographicHash::hash(
        FDeclarations->Signature + declaration.toUtf8(), QCryptographicHash::Sha256);
    return *FDeclarations;
}

bool TScriptLibrary::Declares(const QString& name) const {
    return FDeclarations->Names.contains(Scripting::KeyOf(name));
}

void TScriptLibrary::AddConstant(const QString& name, const TScriptValue& value) {
    using namespace Scripting;
    // The kind goes into the signature beside the text, so that the Integer 1 and the text "1"
    // differ.
    const QString text = value.IsNull() ? QString() : value.AsText();
    TDeclarations& all =
        Changed(QString("const %1 %2 %3").arg(name).arg(int(value.Kind())).arg(text));
    all.Names[KeyOf(name)] = {TDeclarations::TName::TKind::Constant,
                              Appended(all.Constants, value)};
}

void TScriptLibrary::AddEnumeration(const QStringList& names) {
    for (int i = 0; i < names.size(); ++i)
        AddConstant(names[i], i);
}

void TScriptLibrary::AddRoutine(const QString& declaration, Scripting::TBinding binding) {
    using namespace Scripting;
    // Changed must come first, because it may replace the declarations that the reader refers to.
    TDeclarations& all = Changed(declaration);
    THeadReader reader(declaration, all);
    if (!reader.Accept(u"FUNCTION"))
        reader.Accept(u"PROCEDURE");
    const auto native = reader.Finish(reader.Read(false, u"(", u")"), std::move(binding));
    all.Names[native->Key] = {TDeclarations::TName::TKind::Routine, Appended(all.Natives, native)};
}

int TScriptLibrary::DeclareClass(const QString& name, const QString& ancestor, std::type_index type,
                                 Scripting::TClassCasts casts) {
    using namespace Scripting;
    TDeclarations& all = Changed("class " + name + "(" + ancestor + ")");
    // Looked up before the name moves on to the new class, since the ancestor and the type table
    // below are compared with the class that it hides.
    const int hidden = all.FindClass(KeyOf(name));
    int parent = all.FindClass(KeyOf(ancestor));
    // Class 0, the first one declared, is the root for whatever names no other ancestor. That
    // first class itself gets -1.
    if (parent < 0 || parent == hidden)
        parent = all.Classes.empty() ? -1 : 0;
    // The casts hold only between T and the base they were made for, so they are dropped when the
    // parent stands for another C++ type.
    if (parent < 0 || all.Classes[size_t(parent)].Type != casts.Base)
        casts = {};

    const int index = Appended(all.Classes, TClass{name, parent, type, casts});
    if (parent >= 0)
        all.Classes[size_t(parent)].Heirs.push_back(index);
    all.Names[KeyOf(name)] = {TDeclarations::TName::TKind::Class, index};
    // A type keeps the first class declared for it, unless the new one hides just that class. If A
    // is 5 and B is 6 for the same type, the type leads to 5; a second A, at 7, takes over.
    if (int& first = all.ClassOfType.emplace(type, index).first->second; first == hidden)
        first = index;
    return index;
}

int TScriptLibrary::ClassIndex(const QString& name) const {
    const int index = FDeclarations->FindClass(Scripting::KeyOf(name));
    if (index < 0)
        throw Exception(QString("Unknown type: '%1'").arg(name));
    return index;
}

void TScriptLibrary::AddMethod(int owner, const QString& declaration, Scripting::TBinding binding) {
    using namespace Scripting;
    // The owner's index is part of the signature, so that the same method in two classes counts as
    // two different changes.
    TDeclarations& all = Changed(QString::number(owner) + declaration);
    THeadReader reader(declaration, all);
    const bool isConstructor = reader.Accept(u"CONSTRUCTOR");
    if (!isConstructor && !reader.Accept(u"FUNCTION"))
        reader.Accept(u"PROCEDURE");
    // A constructor has no object yet, so its parameters are just those in the text.
    const auto native = reader.Finish(reader.Read(!isConstructor, u"(", u")"), std::move(binding));
    all.Classes[size_t(owner)].Members[native->Key] = {isConstructor ? TMember::TKind::Constructor
                                                                     : TMember::TKind::Method,
                                                       Appended(all.Natives, native)};
}

void TScriptLibrary::AddProperty(int owner, const QString& declaration, Scripting::TBinding getter,
                                 Scripting::TBinding setter) {
    using namespace Scripting;
    // The sign tells a property with a setter from a read-only one, whose text may be the same.
    TDeclarations& all =
        Changed(QString::number(owner) + (setter.Handler ? "=" : ":") + declaration);
    THeadReader reader(declaration, all);
    TNative head = reader.Read(true, u"[", u"]");
    // Has to be read before Finish, which insists on the end of the text.
    const bool isDefault = reader.Accept(u"DEFAULT");
    TMember member{TMember::TKind::Property,
                   Appended(all.Natives, reader.Finish(head, std::move(getter)))};
    if (setter.Handler) {
        // The setter takes the new value last, in the property's type: "Values[Name: String]:
        // String" has two parameters for reading, the object and Name, and three for writing.
        head.Parameters.push_back({head.Result});
        member.Setter = Appended(all.Natives, reader.Finish(head, std::move(setter)));
    }
    all.Classes[size_t(owner)].Members[head.Key] = member;
    // A default property is stored twice, under its name and under the empty key, which no
    // declared word can take.
    if (isDefault)
        all.Classes[size_t(owner)].Members[{}] = member;
}
