#include "platform/script/standard/standard.h"

#include "platform/script/internal/operators.h"
#include "platform/script/internal/variables.h"

namespace Scripting {
namespace {

/// What `TObject.Create` makes.
struct TPlainObject {};
struct TPersistentObject {};

int VariantType(const TScriptValue& value) {
    constexpr int varArray = 0x2000;
    // In the order of TScriptValue::TKind.
    constexpr int types[] = {0, 1, 11, 3, 5, 7, 256, varArray + 12};
    return types[int(value.Kind())];
}

void SetLength(TScriptCall& call, TScriptValue& value, qint64 length) {
    TMeter& meter = TInstance::Of(call).Meter;
    length = std::max<qint64>(length, 0);
    meter.CheckSize(length);
    if (value.IsText()) {
        meter.SpendOnText(length);
        value.Text().resize(length, u' ');
        return;
    }
    if (!value.IsArray())
        value = TScriptValue::Array({});
    const qint64 present = std::ssize(value.Elements().Items);
    meter.SpendOnItems(std::max<qint64>(length - present, 0) +
                       (value.SharesContent() ? present : 0));
    value.OwnElements().Items.resize(size_t(length));
}

TScriptValue VarArrayCreate(TScriptCall& call, const TScriptValue& bounds, int) {
    if (!bounds.IsArray() || bounds.Elements().Items.empty() || bounds.Elements().Items.size() % 2)
        throw Exception("The bounds of the array are invalid");
    std::vector<qint64> numbers;
    for (const TScriptValue& bound : bounds.Elements().Items)
        numbers.push_back(bound.AsInt32(call.Locale()));
    return NewArray(numbers, TInstance::Of(call).Meter);
}

void AddBasicConstants(TScriptLibrary& library) {
    library.AddConstant("True", true);
    library.AddConstant("False", false);
    library.AddConstant("nil", 0);
    library.AddConstant("Null", TScriptValue::Null());
    library.AddConstant("Unassigned", {});
    library.AddEnumeration({"varEmpty", "varNull", "varSmallint", "varInteger", "varSingle",
                            "varDouble", "varCurrency", "varDate", "varOleStr", "varDispatch",
                            "varError", "varBoolean", "varVariant"});
    library.AddConstant("varString", 256);
    library.AddEnumeration(
        {"mrNone", "mrOk", "mrCancel", "mrAbort", "mrRetry", "mrIgnore", "mrYes", "mrNo"});
}

void AddValueRoutines(TScriptLibrary& library) {
    library.Add(
        "function Length(V: Variant): Integer", [](TScriptCall& call, const TScriptValue& v) {
            return v.IsArray() ? std::ssize(v.Elements().Items) : v.AsText(call.Locale()).size();
        });
    library.Add("procedure SetLength(var V: Variant; N: Integer)", SetLength);
    library.Add("function VarArrayCreate(Bounds: Variant; Kind: Integer): Variant", VarArrayCreate);
    library.Add("function VarType(V: Variant): Integer", VariantType);
    library.Add(
        "function VarToStr(V: Variant): String",
        [](TScriptCall& call, const TScriptValue& v) { return v.OrEmpty().AsText(call.Locale()); });
    library.Add(
        "function IIF(Test: Boolean; IfTrue, IfFalse: Variant): Variant",
        [](bool test, const TScriptValue& a, const TScriptValue& b) { return test ? a : b; });
    library.Add("procedure RaiseException(Message: String)",
                [](const QString& message) { throw Exception(message); });
    library.Add("procedure ShowMessage(V: Variant)", [](TScriptCall& call, const TScriptValue& v) {
        if (const auto& show = call.Script.Runtime().OnShowMessage)
            show(v.OrEmpty().AsText(call.Locale()));
    });
    library.Add("function CreateOleObject(ClassName: String): Variant", [](const QString& name) {
        throw Exception(QString("Automation objects are not available: '%1'").arg(name));
    });
}

void AddRootClasses(TScriptLibrary& library) {
    library.AddClass<TPlainObject>("TObject")
        .Method("constructor Create", [] { return std::make_unique<TPlainObject>(); })
        .Method("procedure Free",
                [](TScriptCall& call, const TScriptValue& self) {
                    TInstance::Of(call).Objects.Free(self.OrEmpty().AsInteger());
                })
        .Method("function ClassName: String", [](TScriptCall& call, qint64 self) {
            const TInstance& instance = TInstance::Of(call);
            return instance.Declarations.Classes[size_t(instance.Objects.ClassOf(self))].Name;
        });

    // Heirs that can be assigned declare their own Assign, which this one finds.
    library.AddClass<TPersistentObject>("TPersistent")
        .Method("procedure Assign(Source: TPersistent)", [](TScriptCall& call) {
            TInstance& instance = TInstance::Of(call);
            const TDeclarations& all = instance.Declarations;
            const int owner = instance.Objects.ClassOf(call.Arguments[0].AsInteger());
            const TMember* own = all.FindMember(owner, call.Name);
            if (!own || own == all.FindMember(all.FindClass("TPERSISTENT"), call.Name) ||
                all.Natives[size_t(own->Getter)]->Parameters.size() != call.Arguments.size())
                throw EConvertError("Cannot assign to a " + all.Classes[size_t(owner)].Name);
            instance.CallNative(own->Getter, call.Arguments, true);
        });
}

} // namespace

int SetOf(const TScriptValue& value) {
    if (!value.IsArray())
        return value.AsInt32();
    int members = 0;
    for (const TScriptValue& item : value.Elements().Items)
        members |= item.AsInt32();
    return members;
}

size_t CheckedIndex(qint64 index, size_t count) {
    if (index < 0 || quint64(index) >= count)
        throw EScriptError(QString("List index out of bounds (%1)").arg(index), {}, "EListError");
    return size_t(index);
}

void AddStandardLibrary(TScriptLibrary& library) {
    AddBasicConstants(library);
    AddValueRoutines(library);
    AddTextRoutines(library);
    AddNumberRoutines(library);
    AddDateRoutines(library);
    AddRootClasses(library);
    AddListClasses(library);
    AddDataClasses(library);
    AddGraphicsClasses(library);
}

} // namespace Scripting
